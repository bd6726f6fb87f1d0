// The time that a world has been played. It stands still while the game is paused, and goes faster when the player
// speeds the game up.
#pragma once

#include "engine/core/action.h"
#include "engine/scene/component.h"
#include "framework/resettable_assets.h"

class SharedFloat;
class Sprite;
class UserDataWorldContainer;

class TimeData : public StateDataAsset {
public:
    Sprite* icon = nullptr;

    Action<> OnTimeChanged;  // every frame
    // At most once a frame: after a long one they catch up.
    Action<> OnTimeChanged1s;
    Action<> OnTimeChanged1m;

    double GetTimeInSeconds() const { return _time_in_seconds; }
    double GetTimeInSecondsLifetime() const { return _time_in_seconds_lifetime; }
    void SetTimeInSeconds(double current, double lifetime);
    void IncrementTimeInSeconds(float increment);
    void ResetTime() { _time_in_seconds = 0; }

    void SetTimeScale(float scale) { _time_scale = scale; }
    bool paused() const { return _paused; }
    void SetPaused(bool status) { _paused = status; }

    void ResetUnconditional() override;
    void ResetConditional() override {}
    void Fields(FieldList& field) override;

private:
    double _time_in_seconds = 0;
    double _time_in_seconds_lifetime = 0;  // goes on through prestiges
    float _time_scale = 0;                 // until the timer is initiated
    bool _paused = false;
    float _time_since_last_notification1s = 0;
    float _time_since_last_notification1m = 0;
};

// Runs the clock, and keeps it in the world's save under the name of its object.
class TimeKeeper : public Component {
public:
    TimeData* _time_data = nullptr;
    SharedFloat* _shared_time_scale = nullptr;  // without one the speed is 1
    UserDataWorldContainer* _data_world = nullptr;
    UserDataWorldContainer* _prestige_data_world = nullptr;
    bool _save_and_load_time = true;
    NEEDS(_time_data, _data_world, _prestige_data_world);

    void InitiateTimer();
    void Pause(bool status) { _time_data->SetPaused(status); }

    void Load();
    void Save();
    void SavePrestige();

    double GetTimeInSeconds() const { return _time_data->GetTimeInSeconds(); }
    void SetTime(float days, float hours, float minutes);
    void Reset() { _time_data->ResetTime(); }

protected:
    void Update() override;
    void Destroyed() override;

private:
    void UpdateTimeScale();
};
