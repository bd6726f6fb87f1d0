#include "game.h"

#include <stdexcept>

#include "engine/core/content.h"
#include "engine/data/asset.h"
#include "engine/data/text_assets.h"
#include "engine/device/audio.h"
#include "engine/engine.h"
#include "engine/platform/platform.h"
#include "engine/scene/scenes.h"
#include "scenes/shared_assets.h"

void Game::Start(const std::string& scene) {
    if (!platform.device)
        platform = LocalPlatform();
    AudioClip::Load(ContentFolder() + "sounds");
    TextAssets::Load(ContentFolder() + "texts");
    Assets::Load(ContentFolder() + "assets");
    CheckSharedAssets();
    if (Scenes::LoadAlone(scene).IsDone())  // it is unknown, which the log has told
        throw std::runtime_error("The game can't start without a scene");
}

void Game::End() {
    Engine::Clear();
    Assets::Forget();
    TextAssets::Forget();
    platform = {};
}
