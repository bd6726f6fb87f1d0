/*
 * Keeps a clock that follows the server's time, or the device's time plus the last known
 * difference when the server gives none. GetTime starts it: the first time it waits for the save
 * and asks the server, and once an answer is held it reckons from that by uptime. Answer, failure
 * and timeout each end in Setup and then KeepTime, which moves the value on. Actions handed to
 * IsSetup or IsServerTimeReceived wait until Setup releases them.
 */
#include "services/server_time.h"

#include "engine/platform/backend.h"
#include "engine/platform/platform.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "persistence/save_containers.h"

void ServerTime::Setup(DateTime time, bool is_from_server) {
    _server_time_received = is_from_server;
    if (is_from_server) {
        _value = time;
        // Server 12:00 and device 11:50 give +10 minutes; a later start offline at 13:00 then
        // counts as 13:10.
        difference_between_server_and_local_utc = time - Clock::UtcNow();
        std::exchange(_on_server_time_received, {}).Run();
    } else {
        _value = time + difference_between_server_and_local_utc;
    }
    // Set before the waiting actions run, so one that calls IsSetup again is served at once.
    _is_setup = true;
    std::exchange(_on_setup, {}).Run();
}

bool ServerTime::IsSetup(const Callback<>& action) {
    if (_is_setup)
        action();
    else
        _on_setup.Add(action);
    return _is_setup;
}

bool ServerTime::IsServerTimeReceived(const Callback<>& action) {
    if (_server_time_received)
        action();
    else
        _on_server_time_received.Add(action);
    return _server_time_received;
}

void ServerTime::ResetUnconditional() {
    _is_setup = false;
    _server_time_received = false;
    _on_setup.Clear();
    _on_server_time_received.Clear();
}

void ServerTime::ResetConditional() {
    difference_between_server_and_local_utc = {};
    _value = {};
}

void BackendTimeManager::GetTime() {
    if (_time_received_from_server) {
        // Moved along with the value, or the next tick would add time that the new value already
        // contains.
        _uptime_at_value = Clock::Uptime();
        _server_time->Setup(_time_result + (_uptime_at_value - _uptime_at_result), true);
    } else {
        _user_data_persistent->data->IsLoaded({this, &BackendTimeManager::RequestTime});
    }
}

void BackendTimeManager::RequestTime() {
    _keeping_time.Stop();
    // Has to come before UseTimeOfDevice, whose Setup adds this difference.
    _server_time->Load(_user_data_persistent->data->doubles.Get(SaveKey()));
    if (!platform.backend->IsLoggedIn())
        return UseTimeOfDevice();
    _waiting_for_server.Stop();
    _waiting_for_server = RoutineHelpers::DoAfterDelay(this, _max_server_wait_time, [this] { UseTimeOfDevice(); });
    platform.backend->GetTime({this, &BackendTimeManager::HandleTime}, {this, &BackendTimeManager::UseTimeOfDevice});
}

void BackendTimeManager::UseTimeOfDevice() {
    _server_time->Setup(Clock::UtcNow(), false);
    KeepTime();
}

void BackendTimeManager::HandleTime(DateTime time) {
    _time_received_from_server = true;
    _time_result = time;
    _uptime_at_result = Clock::Uptime();
    _server_time->Setup(time, true);
    backend_time_received->Raise(name());
    KeepTime();
}

void BackendTimeManager::KeepTime() {
    _waiting_for_server.Stop();
    _keeping_time.Stop();
    _uptime_at_value = Clock::Uptime();
    _keeping_time = RoutineHelpers::DoEvery(this, _frequency_of_updates, [this] {
        // Adds the uptime that has really passed, not the nominal interval: a tick that comes
        // after 1.3 seconds adds 1.3.
        const TimeSpan before = std::exchange(_uptime_at_value, Clock::Uptime());
        _server_time->SetValue(_server_time->Value() + (_uptime_at_value - before));  // with a pause, if there was one
    });
}

void BackendTimeManager::SaveServerTime() {
    // The key contains the component's name, so renaming it loses the stored difference.
    _user_data_persistent->data->doubles.Set(SaveKey(),
                                             _server_time->difference_between_server_and_local_utc.TotalSeconds());
}

ASSET_CLASS(ServerTime);
