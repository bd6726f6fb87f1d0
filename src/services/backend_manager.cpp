#include "services/backend_manager.h"

#include "engine/platform/device.h"
#include "engine/platform/platform.h"
#include "engine/platform/social.h"
#include "framework/event_channels.h"
#include "framework/routines.h"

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
    _account = login.player_id;
    social_account_is_linked->SetValue(login.has_social_login);
    OnLoginSuccess.Run();
    GetUserData(_send_loaded_user_data);
    GetTitleData();
    backend_player_id->SetValue(login.player_id);
    backend_login_successful->Raise(name());
}

void BackendManager::GetUserData(GameEventData* receiver) {
    auto fail = [this] { OnDataReceivedError.Run(); };
    platform.backend->GetRecords({this,
                                  [=, this, account = _account](const BackendRecords& records) {
                                      if (receiver == _send_loaded_user_data)
                                          _account_seen = account;
                                      if (records.texts.empty()) {
                                          fail();
                                          return;
                                      }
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
    return !_login_failed && _account_seen == _account && platform.backend->IsLoggedIn();
}

void BackendManager::UpdateUserData(const UpdateUserDataRequestData& request) {
    if (!TakesRecords())
        return;
    ++_upload->records_on_their_way;
    platform.backend->StoreRecord(request.user_data.first, request.user_data.second, request.permission,
                                  {this, [upload = _upload] {
                                       if (--upload->records_on_their_way == 0)
                                           upload->arrived();
                                   }});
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

void BackendManager::LinkSocialAccount(bool force) {
    platform.backend->LinkSocialLogin(platform.social->Token(), force,
                                      {this, [this] { social_account_is_linked->SetValue(true); }},
                                      {this, [this](const ServiceError& error) {
                                           if (error.code == Backend::kSocialLoginIsTaken)
                                               _show_cloud_save_overwrite_confirmation_panel->Raise(name());
                                       }});
}

void BackendManager::LinkDeviceToExistingSocialAccountAndOverwriteLocalData() {
    platform.backend->LogInWithSocialToken(platform.social->Token(), {this, &BackendManager::LinkDevice});
}

void BackendManager::LinkDevice(const BackendLogin& login) {
    _account = login.player_id;
    platform.backend->LinkDevice(GetDeviceID(),
                                 {this,
                                  [this] {
                                      social_account_is_linked->SetValue(true);
                                      _force_download_cloud_save_data->Raise(name());
                                  }},
                                 {this, &BackendManager::ReturnToOwnAccount});
}

void BackendManager::ReturnToOwnAccount() {
    platform.backend->LogInWithDevice(GetDeviceID(),
                                      {this, [this](const BackendLogin& login) { _account = login.player_id; }});
}

void BackendManager::UnlinkSocialAccount() {
    platform.backend->UnlinkSocialLogin({this, [this] {
                                             logout_of_social_account->Raise(name());
                                             social_account_is_linked->SetValue(false);
                                         }});
}

ASSET_CLASS(SharedPlayerStatisticResult);
