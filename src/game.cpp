/*
 * Starts and ends the whole program. Start claims the saves, settles the platform, checks the
 * font, loads the content and then the first scene; a step that throws keeps the later ones from
 * running. End takes these things down again, beginning with the engine.
 */
#include "game.h"

#include <stdexcept>

#include "engine/core/content.h"
#include "engine/core/log.h"
#include "engine/data/asset.h"
#include "engine/data/text_assets.h"
#include "engine/device/audio.h"
#include "engine/device/files.h"
#include "engine/engine.h"
#include "engine/platform/platform.h"
#include "engine/render/font.h"
#include "engine/render/sprite.h"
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

// What is wrong with the lists of pictures and models, which are read when the first of them is looked up.
std::string WrongPictures() {
    std::string wrong;
    const auto reading = Log::Written().Add([&](const LogLine& line) {
        if (line.level == LogLevel::kError)
            wrong += "\n" + line.text;
    });
    Sprites::Find("");
    // The listener holds a reference to the local string, so it has to be removed before the
    // function returns.
    Log::Written().Remove(reading);
    return wrong;
}

void CheckFonts() {
    FontFile* letters = Fonts::Default().FileFor('a');
    if (!letters || !letters->Has('a'))
        throw std::runtime_error("There are no letters to write with. Install the package fonts-quicksand");
}

}  // namespace

void Game::LoadContent() {
    AudioClip::Load(Folder("sounds"));
    TextAssets::Load(Folder("texts"));
    // Read ahead of the assets, so that errors in the lists are caught here and can explain why
    // the assets failed.
    const std::string wrong_pictures = WrongPictures();
    try {
        Assets::Load(Folder("assets"));
    } catch (const AssetError&) {
        if (wrong_pictures.empty())
            throw;
        throw AssetError("The assets may miss what stands in these files:" + wrong_pictures);
    }
    SharedAssets::Check();
}

void Game::Start(const std::string& scene) {
    if (!Files::ClaimDataFolder())
        throw std::runtime_error("The game is running already with the saves in " + Files::DataFolder() +
                                 ". Close it first, or set XDG_DATA_HOME to another folder.");
    if (!platform.device)
        platform = LocalPlatform();
    CheckFonts();
    LoadContent();
    if (Scenes::LoadAlone(scene).IsDone())  // it is unknown, which the log has told
        throw std::runtime_error("The game can't start without a scene");
}

bool Game::IsLoading() {
    const auto* screen = Scenes::Find<LoadingPanelController>();
    // Loading lasts until es_final has completed and the screen's canvas group is no longer
    // active; one of the two is not enough.
    return screen && (!es_final->has_completed() || screen->_canvas_group_controller->is_active());
}

void Game::End() {
    Engine::Clear();
    Assets::Forget();
    TextAssets::Forget();
    platform = {};
    // Given up last, so that no other copy can claim the saves while this one is still being taken
    // down.
    Files::ReleaseDataFolder();
}
