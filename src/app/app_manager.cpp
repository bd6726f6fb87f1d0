#include "app/app_manager.h"

#include "engine/device/preferences.h"
#include "engine/device/window.h"
#include "engine/platform/backend.h"
#include "engine/scene/tween.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "framework/shared_values.h"
#include "input/external_data.h"
#include "persistence/save_containers.h"
#include "persistence/user_data_manager.h"
#include "services/backend_manager.h"

namespace {

const std::string kForceCloudDownload = "force_cloud_download";

// None when the account holds nothing: that must not count as a save.
const BackendRecords* RecordsIn(const Payload& payload) {
    auto* records = payload.As<BackendRecords>();
    return records && !records->texts.empty() ? records : nullptr;
}

}  // namespace

void AppManager::Created() {
    _data_manager->Reset();
    _force_cloud_download = Preferences::GetInt(kForceCloudDownload);
}

void AppManager::Started() {
    Window::SetVSyncCount(0);
    Window::SetTargetFrameRate(60);  // until the player's choice is loaded, which may be at once
    if (_external_data->enable_cloud_save)
        LoadWithCloudSaveData();
    else
        Load();
}

void AppManager::LoadWithCloudSaveData() {
    _app_loading->Raise(name());
    LoadBackend();
}

void AppManager::LoadBackend() {
    _backend_manager->OnLoginFailure.Add(this, &AppManager::Load);
    _backend_manager->OnDataReceivedError.Add(this, &AppManager::Load);
    _backend_manager->Login();
}

void AppManager::LeaveBackend() {
    _backend_manager->OnLoginFailure.Remove(this, &AppManager::Load);
    _backend_manager->OnDataReceivedError.Remove(this, &AppManager::Load);
}

void AppManager::Load() {
    LeaveBackend();
    _app_loading->Raise(name());
    if (_backend_manager->TakesRecords())  // the account has answered, and holds nothing that could win
        SetForceCloudDownload(false);
    _data_manager->Load();
    _user_loaded->Raise(name());
    LoadComplete();
}

void AppManager::ReceiveCloudSaveData(const Payload& payload) {
    const BackendRecords* records = RecordsIn(payload);
    if (!records) {
        Load();
        return;
    }
    LeaveBackend();
    _data_manager->Load(records, awaits_cloud_save());
    SetForceCloudDownload(false);
    _user_loaded->Raise(name());
    LoadComplete();
    _data_manager->RefreshCloudSaveData(records);
}

void AppManager::ReceiveCloudSaveDataSpecific(const Payload& payload) {
    const BackendRecords* records = RecordsIn(payload);
    if (!records)
        return;
    _data_manager->Load(records, true);
    SetForceCloudDownload(false);
    _user_loaded->Raise(name());
    LoadComplete();
}

void AppManager::ReceiveServerSideData(const Payload& payload) {
    if (const BackendRecords* records = RecordsIn(payload))
        _data_manager->RefreshCloudSaveData(records);
}

void AppManager::LoadCloudSaveDataAndForceOverwrite() {
    if (!_external_data->enable_cloud_save)
        return;
    SetForceCloudDownload(true);
    LoadWithCloudSaveData();
}

bool AppManager::awaits_cloud_save() const {
    return _force_cloud_download || _backend_manager->IsInChosenAccount();
}

// It outlasts the run, or the save that the player has given up could replace the one that he has chosen.
void AppManager::SetForceCloudDownload(bool force) {
    if (!force)
        _backend_manager->ForgetChosenAccount();
    if (std::exchange(_force_cloud_download, force) != force)
        Preferences::Set(kForceCloudDownload, int(force));
}

void AppManager::LoadComplete() {
    if (_data_persistent->data->List_sessions.Value().empty())
        StartRoutine(RaiseFirstLoadAfterDelay());
    _app_loaded->Raise(name());
}

Routine AppManager::RaiseFirstLoadAfterDelay() {
    co_await Yielders::Get(5);
    _app_loaded_first->Raise(name());
    _data_persistent->data->dates.Set("first_opened", Clock::UtcNow());
}

void AppManager::AppPaused(bool paused) {
    if (!_data_manager)
        return;
    if (paused) {
        _paused_at = Clock::UtcNow();
        _on_application_pause->Raise(name());
        _request_local_save->Raise(name());
        return;
    }
    DateTime now = Clock::UtcNow();
    // While a world loads, the saved date is still that of his last visit.
    TimeSpan away = now - std::max(_data_persistent->data->dates.Get("last_played", now), _paused_at);
    if (away.TotalMinutes() <= _reload_after_x_minutes)
        return;
    if (_save_has_failed->Value())  // he may have made room meanwhile
        _request_local_save->Raise(name());
    if (_save_has_failed->Value())  // better to go on without the absence than from an older save
        return;
    Tweens::KillAll();
    _reload_app->Raise(name());
}

void AppManager::AppFocused(bool focused) {
    if (!focused)
        _request_local_save->Raise(name());
}

void AppManager::AppQuitting() {
    _on_application_quit->Raise(name());
}
