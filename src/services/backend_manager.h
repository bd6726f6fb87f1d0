// The game's only way to its server: the player's account with his records, and what the server has for all players. It
// reads nothing of what it fetches, but passes it on.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/platform/backend.h"
#include "engine/scene/component.h"
#include "engine/scene/routine.h"
#include "framework/shared_values.h"
#include "persistence/update_user_data_request.h"

class GameEvent;
class GameEventData;

class SharedPlayerStatisticResult : public Shared<PlayerStatistics> {};

class BackendManager : public Component {
public:
    Action<> OnLoginSuccess;
    Action<> OnLoginFailure;
    Action<> OnDataReceivedSuccess;
    Action<> OnDataReceivedError;  // or there are no records yet

    // BackendRecords: the player's own, another player's, and the player's own when only the server's part matters.
    GameEventData* _send_loaded_user_data = nullptr;
    GameEventData* _send_loaded_user_data_specific = nullptr;
    GameEventData* _send_loaded_user_server_side_data = nullptr;
    GameEventData* _send_title_data = nullptr;  // TextMap
    GameEventData* _send_title_news = nullptr;  // std::vector<NewsItem>
    GameEvent* backend_login_successful = nullptr;
    SharedStringAdvanced* backend_player_id = nullptr;
    SharedPlayerStatisticResult* _player_statistics = nullptr;

    SharedBool* social_account_is_linked = nullptr;
    GameEvent* _show_cloud_save_overwrite_confirmation_panel = nullptr;
    GameEvent* _force_download_cloud_save_data = nullptr;
    GameEvent* logout_of_social_account = nullptr;
    NEEDS(_send_loaded_user_data, _send_loaded_user_data_specific, _send_loaded_user_server_side_data, _send_title_data,
          _send_title_news, backend_login_successful, backend_player_id, _player_statistics, social_account_is_linked,
          _show_cloud_save_overwrite_confirmation_panel, _force_download_cloud_save_data, logout_of_social_account);

    float _max_server_wait_time = 20;  // seconds

    // Ends in one of the first two actions; then come the records and what all players get.
    void Login();
    std::string GetDeviceID() const;
    void HandleOnLoginFailure();
    void StopSlowInternetRoutine() { _slow_internet.Stop(); }

    // Whether the player's account takes records now. It takes none before the game has seen those that it holds, and
    // none in a run in which a login has failed: they may be newer than what the game has loaded.
    bool TakesRecords() const;
    // False for the rest of a run that has begun without the account.
    bool HasSeenRecords() const { return !_login_failed && _account_seen; }
    // Dropped when it takes none.
    void UpdateUserData(const UpdateUserDataRequestData& request);
    // The records that follow belong together. The callback runs when all of them have arrived, and else never.
    void BeginUpload(Callback<> arrived);

    void DownloadServerSideData();
    void GetSpecificUserData(const std::string& player_id);
    void GetUserStatistics();
    void GetTitleNews();

    // --- The social login. One request at a time: others are dropped meanwhile.

    // Also when the server takes too long. Not when the chosen save is loaded instead: that begins the world anew.
    Action<bool> OnSocialRequestEnded;  // whether it went well

    // Only once the last upload has arrived: the player relies on what the linked account holds. When another account
    // has the social login already, the player chooses which save to keep.
    void LinkSocialAccount() { BeginLink(false); }
    void UnlinkSocialAccount();
    // A look into that other account, which changes nothing.
    void GetSocialAccountRecords(Callback<const BackendRecords&> then);
    void LinkDeviceToExistingSocialAccountAndOverwriteLocalData();
    void LinkDeviceToExistingSocialAccountAndOverwriteCloudData() { BeginLink(true); }

    // The server may give the device to the chosen account without the game hearing of it, so the choice outlasts the
    // run. Forget it when records have been loaded: it is kept unless they were that account's.
    bool IsInChosenAccount() const;
    void ForgetChosenAccount();

private:
    struct Upload {
        Callback<> arrived;
        int records_on_their_way = 0;  // or lost
        bool has_failed = false;
        Callback<> ended;  // either way
    };

    void HandleSlowInternet();
    void HandleLogin(const BackendLogin& login);
    void HandleLoginError();
    void GetUserData(GameEventData* receiver);
    void GetTitleData();

    void BeginLink(bool force);
    void AfterUpload(Callback<> then);
    void SendLink(bool force);
    void LinkDevice();
    void TakeChosenSave();
    void EnterOwnAccount(Callback<> then, Backend::Failed failed);
    void EnterSocialAccount(Callback<> then);
    bool BeginSocialRequest();
    void StopSocialRequest();
    void EndSocialRequest(bool has_succeeded);
    // Does nothing once the present request is over.
    template <class... Args>
    Callback<Args...> InTime(Callback<Args...> step);
    Backend::Failed Failure();

    bool _waits_for_login = false;
    bool _login_failed = false;
    std::string _account;                      // the player's id in the one that is logged in
    std::optional<std::string> _account_seen;  // the one whose records the game has loaded
    std::shared_ptr<Upload> _upload = std::make_shared<Upload>();
    Routine _slow_internet, _slow_social_request;
    bool _has_social_request = false;
    int _social_requests_ended = 0;
    bool _may_be_in_social_account = false;
};
