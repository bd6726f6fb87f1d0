#include "game.h"

#include <stdexcept>

#include "engine/core/content.h"
#include "engine/data/asset.h"
#include "engine/data/text_assets.h"
#include "engine/device/audio.h"
#include "engine/device/files.h"
#include "engine/engine.h"
#include "engine/platform/platform.h"
#include "engine/scene/scenes.h"
#include "persistence/execution_states.h"
#include "scenes/shared/app.h"
#include "ui/panels/loading_screen.h"

namespace {

std::string Folder(const char* name) {
    std::string folder = ContentFolder() + name;
    if (!Files::FolderExists(folder))
        throw std::runtime_error(folder + " is missing. The game's files are not complete: fetch them again");
    return folder;
}

}  // namespace

void Game::LoadContent() {
    AudioClip::Load(Folder("sounds"));
    TextAssets::Load(Folder("texts"));
    Assets::Load(Folder("assets"));
    SharedAssets::Check();
}

void Game::Start(const std::string& scene) {
    if (!Files::ClaimDataFolder())
        throw std::runtime_error("The game is running already with the saves in " + Files::DataFolder() +
                                 ". Close it first, or set XDG_DATA_HOME to another folder.");
    if (!platform.device)
        platform = LocalPlatform();
    LoadContent();
    if (Scenes::LoadAlone(scene).IsDone())  // it is unknown, which the log has told
        throw std::runtime_error("The game can't start without a scene");
}

bool Game::IsLoading() {
    const auto* screen = Scenes::Find<LoadingPanelController>();
    return screen && (!es_final->has_completed() || screen->_canvas_group_controller->is_active());
}

void Game::End() {
    Engine::Clear();
    Assets::Forget();
    TextAssets::Forget();
    platform = {};
    Files::ReleaseDataFolder();
}
