// The server's time. Whatever comes once a day hangs on it, since the player can turn his own clock.
#pragma once

#include "engine/scene/component.h"
#include "engine/scene/routine.h"
#include "framework/shared_values.h"

class GameEvent;
class UserDataPersistentContainer;

// Its value goes on by itself, second by second.
class ServerTime : public SharedDateTime {
public:
    TimeSpan difference_between_server_and_local_utc;

    void Load(double seconds) { difference_between_server_and_local_utc = TimeSpan::FromSeconds(seconds); }
    // With the server's time, or with this device's, which is then corrected by the difference as it last was.
    void Setup(DateTime time, bool is_from_server);

    // Runs the action at once, or as soon as it is so far. Tells which.
    bool IsSetup(const Callback<>& action = {});
    bool IsServerTimeReceived(const Callback<>& action = {});
    bool server_time_received() const { return _server_time_received; }

    // Until the next setup.
    void AddHours(double hours) { SetValue(Value() + TimeSpan::FromHours(hours)); }

    void ResetUnconditional() override;
    void ResetConditional() override;

private:
    bool _is_setup = false;
    bool _server_time_received = false;
    Action<> _on_setup;
    Action<> _on_server_time_received;
};

// Asks the server once a run, and remembers by how much this device's clock is wrong, for starts without a network.
class BackendTimeManager : public Component {
public:
    ServerTime* _server_time = nullptr;
    float _frequency_of_updates = 1;   // seconds
    float _max_server_wait_time = 20;  // seconds; then the device's clock serves, until an answer comes after all
    GameEvent* backend_time_received = nullptr;
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    NEEDS(_server_time, backend_time_received, _user_data_persistent);

    // After each load of a world.
    void GetTime();
    void SaveServerTime();
    void SetServerTime(DateTime time, double seconds) { _server_time->SetValue(time.AddSeconds(seconds)); }

private:
    void RequestTime();
    void UseTimeOfDevice();
    void HandleTime(DateTime time);
    void KeepTime();
    std::string SaveKey() const { return name() + "_server_local_utc_differential"; }

    bool _time_received_from_server = false;
    TimeSpan _uptime_at_value;  // when the server's time was last moved on
    DateTime _time_result;
    TimeSpan _uptime_at_result;
    Routine _keeping_time, _waiting_for_server;
};
