#include "game.h"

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
    Scenes::LoadAlone(scene);
}

void Game::End() {
    Engine::Clear();
    Assets::Forget();
    TextAssets::Forget();
    platform = {};
}
