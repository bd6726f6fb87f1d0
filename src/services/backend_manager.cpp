/*
 * Logs the device in to the server, fetches and stores the player's records, and ties a social
 * login to the account. Login leads through HandleLogin to GetUserData, whose reply marks the
 * account as seen; before that, UpdateUserData sends nothing. The social requests are chains of
 * callbacks that start at BeginSocialRequest and lapse through InTime once StopSocialRequest has
 * run. Some of them visit another account and must come back, which _account and
 * _may_be_in_social_account keep track of.
 */
#include "services/backend_manager.h"

#include "engine/device/preferences.h"
#include "engine/platform/device.h"
#include "engine/platform/platform.h"
#include "engine/platform/social.h"
#include "framework/event_channels.h"
#include "framework/routines.h"

namespace {

const std::string kChosenAccount = "chosen_account";

}  // namespace

void BackendManager::Login() {
    _waits_for_login = true;
    _account_seen.reset();
    platform.backend->LogInWithDevice(GetDeviceID(), {this, &BackendManager::HandleLogin},
                                      {this, &BackendManager::HandleLoginError});
    _slow_internet.Stop();
    _slow_internet = RoutineHelpers::DoAfterDelay(this, _max_server_wait_time, [this] { HandleSlowInternet(); });
}

std::string BackendManager::GetDeviceID() const {
    return platform.device->Id();
}

void BackendManager::HandleSlowInternet() {
    // A login that still arrives finds this false and is ignored by HandleLogin.
    _waits_for_login = false;
    HandleOnLoginFailure();
}

void BackendManager::HandleOnLoginFailure() {
    _login_failed = true;
    OnLoginFailure.Run();
}

void BackendManager::HandleLoginError() {
    _waits_for_login = false;
    StopSlowInternetRoutine();
    HandleOnLoginFailure();
}

void BackendManager::HandleLogin(const BackendLogin& login) {
    if (!std::exchange(_waits_for_login, false))
        return;  // too late: the game has started without it
    StopSlowInternetRoutine();
    // Set before GetUserData, which captures it as the account that the reply belongs to.
    _account = login.player_id;
    _may_be_in_social_account = false;
    social_account_is_linked->SetValue(login.has_social_login);
    OnLoginSuccess.Run();
    GetUserData(_send_loaded_user_data);
    GetTitleData();
    backend_player_id->SetValue(login.player_id);
    backend_login_successful->Raise(name());
}

// The reply, the error and the delay share one flag, and the first of them decides. With a limit
// of 20 seconds, records that come after 21 find the flag false and are dropped.
void BackendManager::GetUserData(GameEventData* receiver) {
    auto waits = std::make_shared<bool>(true);  // too late, they would be loaded over a running game
    auto fail = [this, waits] {
        if (std::exchange(*waits, false))
            OnDataReceivedError.Run();
    };
    RoutineHelpers::DoAfterDelay(this, _max_server_wait_time, fail);
    platform.backend->GetRecords({this,
                                  [=, this, account = _account](const BackendRecords& records) {
                                      if (!*waits)
                                          return;
                                      // Set even when there are no records, since an empty account
                                      // holds nothing that storing could overwrite. The
                                      // server-side fetch doesn't count.
                                      if (receiver == _send_loaded_user_data)
                                          _account_seen = account;
                                      if (records.texts.empty()) {
                                          fail();
                                          return;
                                      }
                                      *waits = false;
                                      receiver->Raise(name(), records);
                                      OnDataReceivedSuccess.Run();
                                  }},
                                 {this, fail});
}

void BackendManager::DownloadServerSideData() {
    if (platform.backend->IsLoggedIn())
        GetUserData(_send_loaded_user_server_side_data);
}

void BackendManager::GetSpecificUserData(const std::string& player_id) {
    platform.backend->GetRecordsOf(player_id, {this, [this](const BackendRecords& records) {
                                                   _send_loaded_user_data_specific->Raise(name(), records);
                                               }});
}

void BackendManager::GetTitleData() {
    if (platform.backend->IsLoggedIn())
        platform.backend->GetTitleData({this, [this](const TextMap& data) { _send_title_data->Raise(name(), data); }});
}

bool BackendManager::TakesRecords() const {
    // During a visit to another account _account differs from _account_seen, which keeps this
    // player's records out of it.
    return HasSeenRecords() && _account_seen == _account && platform.backend->IsLoggedIn();
}

void BackendManager::UpdateUserData(const UpdateUserDataRequestData& request) {
    if (!TakesRecords())
        return;
    // Three records count up to 3, and their replies bring it to 2, 1 and 0, where arrived runs. A
    // lost record isn't subtracted, so the count then stays above 0. Each lambda holds its own
    // batch, so a late reply doesn't touch one begun since.
    ++_upload->records_on_their_way;
    auto stored = [upload = _upload] {
        if (--upload->records_on_their_way > 0)
            return;
        upload->arrived();
        std::exchange(upload->ended, {})();
    };
    auto failed = [upload = _upload] {
        upload->has_failed = true;
        std::exchange(upload->ended, {})();
    };
    platform.backend->StoreRecord(request.user_data.first, request.user_data.second, request.permission, {this, stored},
                                  {this, failed});
}

void BackendManager::BeginUpload(Callback<> arrived) {
    _upload = std::make_shared<Upload>();
    _upload->arrived = std::move(arrived);
}

void BackendManager::GetUserStatistics() {
    if (platform.backend->IsLoggedIn())
        platform.backend->GetStatistics(
            {this, [this](const PlayerStatistics& statistics) { _player_statistics->SetValue(statistics); }});
}

void BackendManager::GetTitleNews() {
    if (platform.backend->IsLoggedIn())
        platform.backend->GetNews(
            {this, [this](const std::vector<NewsItem>& news) { _send_title_news->Raise(name(), news); }});
}

// --- The social login

bool BackendManager::BeginSocialRequest() {
    if (std::exchange(_has_social_request, true))
        return false;
    _slow_social_request =
        RoutineHelpers::DoAfterDelay(this, _max_server_wait_time, [this] { EndSocialRequest(false); });
    return true;
}

void BackendManager::StopSocialRequest() {
    _has_social_request = false;
    ++_social_requests_ended;
    _slow_social_request.Stop();
}

void BackendManager::EndSocialRequest(bool has_succeeded) {
    // Stopped first, so that a listener can begin a new request at once.
    StopSocialRequest();
    if (_may_be_in_social_account)
        EnterOwnAccount({}, {});
    OnSocialRequestEnded.Run(has_succeeded);
}

// Compares the number of ended requests at wrapping with that at the call. A step wrapped at 4
// runs while the number is 4; once StopSocialRequest makes it 5, the step is dropped, even if a
// new request is under way.
template <class... Args>
Callback<Args...> BackendManager::InTime(Callback<Args...> step) {
    return {this, [this, step, ended = _social_requests_ended](Args... args) {
                if (ended == _social_requests_ended)
                    step(args...);
            }};
}

Backend::Failed BackendManager::Failure() {
    return InTime(Backend::Failed([this] { EndSocialRequest(false); }));
}

void BackendManager::EnterOwnAccount(Callback<> then, Backend::Failed failed) {
    if (!_may_be_in_social_account && platform.backend->IsLoggedIn())
        return then();
    auto enter = [this, then = InTime(then)](const BackendLogin& login) {
        // Noted even when the request is over, because the login has happened all the same; only
        // the next step lapses.
        _account = login.player_id;
        // Cleared before IsInChosenAccount is asked, which is false as long as this is set.
        _may_be_in_social_account = false;
        IsInChosenAccount() ? TakeChosenSave() : then();
    };
    platform.backend->LogInWithDevice(GetDeviceID(), {this, enter}, failed);
}

void BackendManager::EnterSocialAccount(Callback<> then) {
    auto enter = [this, then = InTime(then)](const BackendLogin& login) {
        _account = login.player_id;
        _may_be_in_social_account = true;
        // When the request has ended before this reply, the login has still changed the account,
        // so the way leads back.
        _has_social_request ? then() : EnterOwnAccount({}, {});
    };
    platform.backend->LogInWithSocialToken(platform.social->Token(), {this, enter}, Failure());
}

void BackendManager::BeginLink(bool force) {
    if (BeginSocialRequest())
        AfterUpload({this, &BackendManager::SendLink, force});
}

// Failure is asked first, because a lost record keeps the count above 0. After the wait everything
// is checked again, since another upload may have begun meanwhile.
void BackendManager::AfterUpload(Callback<> then) {
    if (_upload->has_failed)
        EndSocialRequest(false);
    else if (_upload->records_on_their_way == 0)
        then();
    else
        _upload->ended = InTime(Callback<>([=, this] { AfterUpload(then); }));
}

void BackendManager::SendLink(bool force) {
    auto linked = [this, end = InTime(Callback<>([this] { EndSocialRequest(true); }))] {
        // Outside InTime: the server has made the link even if the reply comes late.
        social_account_is_linked->SetValue(true);
        end();
    };
    const Backend::Failed refused = InTime(Backend::Failed([this](const ServiceError& error) {
        if (error.code != Backend::kSocialLoginIsTaken)
            return EndSocialRequest(false);
        // Ended before the panel is raised, so that the player's choice there can begin a request
        // of its own.
        EndSocialRequest(true);
        _show_cloud_save_overwrite_confirmation_panel->Raise(name());
    }));
    EnterOwnAccount(
        [=, this] {
            platform.backend->LinkSocialLogin(platform.social->Token(), force, {this, linked}, refused);
        },
        Failure());
}

void BackendManager::UnlinkSocialAccount() {
    if (!BeginSocialRequest())
        return;
    auto unlinked = [this, end = InTime(Callback<>([this] { EndSocialRequest(true); }))] {
        logout_of_social_account->Raise(name());
        social_account_is_linked->SetValue(false);
        end();
    };
    EnterOwnAccount([=, this] { platform.backend->UnlinkSocialLogin({this, unlinked}, Failure()); }, Failure());
}

// Enters the social account, reads its records and returns to the player's own before handing them
// over. A failure on the way ends the request with false, and the callback doesn't run.
void BackendManager::GetSocialAccountRecords(Callback<const BackendRecords&> then) {
    if (!BeginSocialRequest())
        return;
    const Callback<const BackendRecords&> come_back = [=, this](const BackendRecords& records) {
        EnterOwnAccount(
            [=, this] {
                EndSocialRequest(true);
                then(records);
            },
            Failure());
    };
    EnterSocialAccount([=, this] { platform.backend->GetRecords(InTime(come_back), Failure()); });
}

void BackendManager::LinkDeviceToExistingSocialAccountAndOverwriteLocalData() {
    if (BeginSocialRequest())
        EnterSocialAccount({this, &BackendManager::LinkDevice});
}

void BackendManager::LinkDevice() {
    // Written before the request, so that a link whose reply is lost is still recognised: Failure
    // leads through EndSocialRequest to EnterOwnAccount, where the device login brings this same
    // id and TakeChosenSave runs.
    Preferences::Set(kChosenAccount, _account);
    platform.backend->LinkDevice(GetDeviceID(), {this, &BackendManager::TakeChosenSave}, Failure());
}

void BackendManager::TakeChosenSave() {
    StopSocialRequest();
    social_account_is_linked->SetValue(true);
    // During a login no download is forced, as HandleLogin fetches the records itself.
    if (!_waits_for_login)
        _force_download_cloud_save_data->Raise(name());
}

bool BackendManager::IsInChosenAccount() const {
    // ForgetChosenAccount stores an empty text, which a run without a login would match if an
    // empty _account were let through.
    return !_may_be_in_social_account && !_account.empty() && _account == Preferences::GetText(kChosenAccount);
}

void BackendManager::ForgetChosenAccount() {
    if (IsInChosenAccount())
        Preferences::Set(kChosenAccount, std::string());
}

ASSET_CLASS(SharedPlayerStatisticResult);
