// Starts the game: loads what the player has saved, from this device or from his account, and tells everybody once it
// is there. Also passes on when the player leaves the game and comes back.
#pragma once

#include "engine/core/date_time.h"
#include "engine/scene/component.h"
#include "engine/scene/routine.h"

class BackendManager;
class ExternalData;
class GameEvent;
class Payload;
class SharedBool;
class UserDataManager;
class UserDataPersistentContainer;
struct BackendRecords;

class AppManager : public Component {
public:
    GameEvent* _app_loading = nullptr;
    GameEvent* _app_loaded = nullptr;
    GameEvent* _app_loaded_first = nullptr;  // a little later, and only in the player's first session
    GameEvent* _reload_app = nullptr;        // the player was away for long
    GameEvent* _user_loaded = nullptr;
    GameEvent* _on_application_pause = nullptr;
    GameEvent* _on_application_quit = nullptr;
    GameEvent* _request_local_save = nullptr;
    SharedBool* _save_has_failed = nullptr;
    UserDataManager* _data_manager = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;
    ExternalData* _external_data = nullptr;
    Ref<BackendManager> _backend_manager;
    float _reload_after_x_minutes = 5;
    NEEDS(_app_loading, _app_loaded, _app_loaded_first, _reload_app, _user_loaded, _on_application_pause,
          _on_application_quit, _request_local_save, _save_has_failed, _data_manager, _data_persistent, _external_data,
          _backend_manager);

    // Its creation drops whoever waits for the saved data, its start runs the whole load.
    static constexpr Places kPlaces{.created = -100, .started = 100};

    // From this device alone. Whatever goes wrong with the player's account ends here.
    void Load();
    void LoadWithCloudSaveData();
    // The account's records win, however old they are: now, or at the first start at which they can be had.
    void LoadCloudSaveDataAndForceOverwrite();
    bool awaits_cloud_save() const;

    // What the account has sent: the player's records, those of another account that he has chosen instead, and news
    // from the server. No records: there are none.
    void ReceiveCloudSaveData(const Payload& payload);
    void ReceiveCloudSaveDataSpecific(const Payload& payload);
    void ReceiveServerSideData(const Payload& payload);

protected:
    void Created() override;
    void Started() override;
    void AppPaused(bool paused) override;
    void AppFocused(bool focused) override;
    void AppQuitting() override;

private:
    void LoadBackend();
    void LeaveBackend();
    void LoadComplete();
    void SetForceCloudDownload(bool force);
    Routine RaiseFirstLoadAfterDelay();

    bool _force_cloud_download = false;
    DateTime _paused_at;
};
