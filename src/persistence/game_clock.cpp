/*
 * Counts played time and tells listeners about it. Each frame TimeKeeper passes the frame's length
 * to TimeData, unless that is paused; TimeData scales it, adds it to both totals and runs its
 * actions. InitiateTimer has to come first, because the scale is 0 until then. The totals go to
 * and from the save as doubles, under keys made from the object's name.
 */
#include "persistence/game_clock.h"

#include "engine/scene/frame_time.h"
#include "framework/shared_values.h"
#include "persistence/save_containers.h"

namespace {

constexpr float _one_second = 1;
constexpr float _sixty_seconds = 60;

}  // namespace

void TimeData::SetTimeInSeconds(double current, double lifetime) {
    _time_in_seconds = current;
    _time_in_seconds_lifetime = lifetime;
    // The part intervals start afresh, so a jump in time runs OnTimeChanged but not a burst of the
    // two interval actions.
    _time_since_last_notification1s = 0;
    _time_since_last_notification1m = 0;
    OnTimeChanged.Run();
}

void TimeData::IncrementTimeInSeconds(float increment) {
    float scaled = _time_scale * increment;
    _time_in_seconds += scaled;
    _time_in_seconds_lifetime += scaled;
    _time_since_last_notification1s += scaled;
    _time_since_last_notification1m += scaled;
    // One interval is taken off per call and the rest is kept. From 0, a scaled step of 2.5 runs
    // the action once and leaves 1.5, which is enough for another run next frame.
    if (_time_since_last_notification1s > _one_second) {
        OnTimeChanged1s.Run();
        _time_since_last_notification1s -= _one_second;
    }
    if (_time_since_last_notification1m > _sixty_seconds) {
        OnTimeChanged1m.Run();
        _time_since_last_notification1m -= _sixty_seconds;
    }
    OnTimeChanged.Run();
}

void TimeData::ResetUnconditional() {
    OnTimeChanged.Clear();
    OnTimeChanged1s.Clear();
    OnTimeChanged1m.Clear();
}

// The times aren't listed: TimeKeeper stores them in the world's save instead.
void TimeData::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("icon", icon);
}

void TimeKeeper::InitiateTimer() {
    _time_data->SetPaused(false);
    _time_data->SetTimeScale(1);
    if (_shared_time_scale) {
        // Fetches the present value at once; the subscription only reports later changes.
        UpdateTimeScale();
        _shared_time_scale->OnValueChanged.AddOnce(this, &TimeKeeper::UpdateTimeScale);
    }
    if (_save_and_load_time)
        Load();
}

void TimeKeeper::UpdateTimeScale() {
    _time_data->SetTimeScale(_shared_time_scale->Value());
}

void TimeKeeper::Update() {
    if (!_time_data->paused())
        _time_data->IncrementTimeInSeconds(FrameTime::Length());
}

void TimeKeeper::Load() {
    auto& doubles = _data_world->data->doubles;
    _time_data->SetTimeInSeconds(doubles.Get(name() + "_current_time"), doubles.Get(name() + "_lifetime_time"));
}

void TimeKeeper::Save() {
    auto& doubles = _data_world->data->doubles;
    doubles.Set(name() + "_current_time", _time_data->GetTimeInSeconds());
    doubles.Set(name() + "_lifetime_time", _time_data->GetTimeInSecondsLifetime());
}

// The current time is left out, so only the lifetime is carried into the prestige data.
void TimeKeeper::SavePrestige() {
    _prestige_data_world->data->doubles.Set(name() + "_lifetime_time", _time_data->GetTimeInSecondsLifetime());
}

void TimeKeeper::SetTime(float days, float hours, float minutes) {
    // 1 day, 2 hours and 30 minutes make 86400 + 7200 + 1800 = 95400 seconds, for the current time
    // and the lifetime alike.
    float seconds = days * 86400 + hours * 3600 + minutes * 60;
    _time_data->SetTimeInSeconds(seconds, seconds);
}

void TimeKeeper::Destroyed() {
    // Otherwise the shared value would keep a callback into a destroyed component.
    if (_shared_time_scale)
        _shared_time_scale->OnValueChanged.Remove(this, &TimeKeeper::UpdateTimeScale);
}

ASSET_CLASS(TimeData);
