// The base scene: what lives as long as the game runs, whatever world the player is in.
#include "app/app_manager.h"
#include "app/data_asset_loader.h"
#include "app/save_manager.h"
#include "audio/audio_managers.h"
#include "audio/background_music.h"
#include "economy/currency.h"
#include "engine/scene/scenes.h"
#include "framework/game_events_manager.h"
#include "framework/loggers.h"
#include "framework/resettable_assets.h"
#include "input/player_data.h"
#include "persistence/game_clock.h"
#include "persistence/scene_loader.h"
#include "scenes/app/loading.h"
#include "scenes/app/settings.h"
#include "scenes/kit/sounds.h"
#include "scenes/services/ads.h"
#include "scenes/services/analytics.h"
#include "scenes/services/notices.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/services.h"
#include "scenes/wiring.h"
#include "services/backend_manager.h"
#include "services/notices/notifications.h"
#include "services/server_time.h"
#include "texts/settings.h"
#include "ui/panels/loading_screen.h"
#include "ui/texts/translations.h"
#include "worlds/world_manager.h"
#include "worlds/worlds.h"

namespace {

// The pooled listeners are bare objects: the template adds nothing to them.
const Template kListener("Listener", [](SceneObject&) {});

// First come the managers, then what they need of each other, then the events. A manager has to be
// put into the scene before the lines that hand it on, so a new one belongs in the first block.
// Within one When, the Then steps run in the order written; separate When lines for the same event
// promise no order here.
const Scene kApp("App", [](SceneObject& scene) {
    Put<DebugLoggerHub>(scene, "DebugLoggerHub");
    auto& app = Put<AppManager>(scene, "AppManager");
    auto& saves = Put<SaveManager>(scene, "SaveManager");
    auto& worlds = Put<WorldManager>(scene, "WorldManager");
    auto& scenes = Put<SceneLoader>(scene, "SceneLoader");
    // After the app manager: a save that is retried at a return must still count as one in the background.
    auto& data = Put<DataAssetLoader>(scene, "DataAssetLoader");
    auto& currencies = Put<CurrenciesLoader>(scene, "CurrenciesLoader");
    auto& clock = Put<TimeKeeper>(scene, "TimeKeeper");
    auto& languages = Put<LanguageManager>(scene, "LanguageManager");
    auto& backend = Put<BackendManager>(scene, "BackendManager");
    auto& backend_time = Put<BackendTimeManager>(scene, "BackendTimeManager");

    auto& loading = AddLoadingScreen(scene);
    GiveSharedAssets(loading);
    // Kept because the chain at app_loaded needs both the sounds and the music.
    const GameSounds::Managers audio = GameSounds::Add(scene);

    app._backend_manager = backend;
    saves._backend_manager = backend;
    saves._td_save_failed = td_save_failed;
    data._currencies_loader = currencies;
    data._player_data = Assets::Get<PlayerData>("player_data");
    currencies._currencies = Assets::All<Currency>();
    currencies._currencies_prestige = {boost_gems, talent_tokens, prestige_gems};

    auto& events = Put<GameEventsManager>(scene, "GameEventsManager");
    // The pool sits on an object below the events manager, but the listeners it makes go directly
    // under the manager's own object.
    events._object_pooler_listeners = Put<ObjectPoolerWorld>(events.object());
    events._object_pooler_listeners->Setup(&kListener, &events.object());

    // --- The player's data

    When(send_loaded_user_data, app, &AppManager::ReceiveCloudSaveData);
    When(send_loaded_user_data_specific, app, &AppManager::ReceiveCloudSaveDataSpecific);
    When(send_loaded_user_server_side_data, app, &AppManager::ReceiveServerSideData);
    When(force_download_cloud_save_data, app, &AppManager::LoadCloudSaveDataAndForceOverwrite);
    // This one goes the other way: the data leaves through the backend, while the four events
    // above end in the app manager.
    When(send_cloud_save_data, backend, &BackendManager::UpdateUserData);
    When(user_loaded, languages, &LanguageManager::Check);
    AddPlayerSettings(scene);
    AddNoticesToApp(scene);
    // The saves come first, and the world's containers are loaded before the current world.
    // Setting up the notifications any earlier would write them in a language the player may not
    // have chosen.
    When(app_loaded, saves, &SaveManager::Load)
        .Then(audio.sounds, &AudioManagerFloat::HandleAppLoaded)
        .Then(audio.music, &BackgroundMusicManager::HandleAppLoaded)
        .Then(worlds, &WorldManager::LoadWorldContainers)
        .Then(worlds, &WorldManager::LoadCurrentWorld)
        .Then(local_notifications, &Notifications::Setup);  // with the world has come the player's language
    // Saving is stopped before the scenes go, so that no save is begun while the objects it would
    // read are being taken down.
    When(reload_app, saves, &SaveManager::StopSaving).Then(scenes, &SceneLoader::Reload);

    AddAdNetwork(scene);
    AddAnalyticsServices(scene);

    // --- Saving

    When(request_local_save, saves, &SaveManager::RequestLocalSave);
    When(request_cloud_save, saves, &SaveManager::RequestCloudSave);
    When(save_specific, saves, &SaveManager::SaveSpecificFileName);
    When(load_specific, saves, &SaveManager::LoadSpecificFileName);
    // An ordinary save has three parts, each with its own listener: the assets, the clock and the
    // server time. Whatever else is to be kept with them needs a line of its own here.
    When(save_notification, data, &DataAssetLoader::Save);
    When(save_notification, clock, &TimeKeeper::Save);
    When(save_notification, backend_time, &BackendTimeManager::SaveServerTime);
    // The prestige save has two parts only; the server time has no share in it.
    When(save_notification_prestige, data, &DataAssetLoader::SavePrestigeData);
    When(save_notification_prestige, clock, &TimeKeeper::SavePrestige);

    // --- Worlds

    When(go_to_world, worlds, &WorldManager::GoToWorld);
    When(reset_current_world, worlds, &WorldManager::ResetCurrentWorld);
    When(load_data_assets, data, &DataAssetLoader::Load);
    // These three wait for the loaded assets and not for load_data_assets, which merely asks for
    // them.
    When(data_assets_loaded, saves, &SaveManager::GameIsLoading);
    When(data_assets_loaded, clock, &TimeKeeper::InitiateTimer);
    When(data_assets_loaded, backend_time, &BackendTimeManager::GetTime);
    When(show_loading_screen, loading, &LoadingPanelController::Show);
    // The assets are reset before the reload, so that the new scene starts from the reset values.
    // The scene itself is the listener, as the first step belongs to an asset. Unlike reload_app,
    // this doesn't stop the saving.
    When(reload_game_level, scene)
        .Then(state_data_asset_reseter, &StateDataAssetReseter::ResetAssetsPrestige)
        .Then(scenes, &SceneLoader::Reload);
    When(pause_game_event, clock, &TimeKeeper::Pause);
});

}  // namespace
