/*
 * Tracks play in two ways: by distinct UTC days, noted in the save when a session starts, and by
 * seconds, added in fixed steps while the logging routine runs. Both raise events at set
 * milestones. Playtime's Load and Save only move its counters from and to the save's data.
 */
#include "services/play_time.h"

#include "engine/core/rounding.h"
#include "framework/event_channels.h"
#include "persistence/save_containers.h"

void PlayerSessionManager::Started() {
    _data_persistent->data->IsLoaded({this, &PlayerSessionManager::CheckForListSessions});
}

void PlayerSessionManager::CheckForListSessions() {
    auto& days = _data_persistent->data->List_sessions.Value();
    // Add fails for a day already noted, so later starts on the same day raise nothing.
    if (!days.Add(Clock::UtcNow().Date(), {1}))
        return;
    // On the fourth distinct day the size is 4, which gives 3, one of the default triggers.
    int days_after_first = int(days.size()) - 1;
    if (days_after_first > 0 &&
        std::find(_days_to_trigger.begin(), _days_to_trigger.end(), days_after_first) != _days_to_trigger.end())
        _day_played_string->Raise(name(), std::to_string(days_after_first));
}

void Playtime::Load() {
    _time_played = _data_persistent->data->floats.Get("time_played");
    // A negative index would become a huge one in CountStep's cast to size_t.
    _curr_index = std::max(_data_persistent->data->ints.Get("time_played_index"), 0);
}

void Playtime::Save() {
    _data_persistent->data->floats.Set("time_played", _time_played);
    _data_persistent->data->ints.Set("time_played_index", _curr_index);
}

void Playtime::StartLogging(Component* host) {
    _logging.Stop();
    _logging = host->StartRoutine([this]() -> Routine {
        while (true) {
            co_await Wait::RealSeconds(_wait_interval);
            CountStep();
        }
    });
}

void Playtime::CountStep() {
    _time_played += _wait_interval;
    if (ToInt(_time_played) % 60 == 0)
        _playtime_one_minute->Raise(name());
    // One milestone at most is told per step; if several have been passed, the next steps catch up
    // one by one.
    if (_curr_index < int(_intervals.size()) && _time_played >= float(60 * _intervals[size_t(_curr_index)])) {
        _playtime_time_played->Raise(name(), std::to_string(ToInt(time_played_minutes())));
        ++_curr_index;
    }
}

void Playtime::Fields(FieldList& field) {
    field("_intervals", _intervals);
    field("_wait_interval", _wait_interval);
    field("_playtime_one_minute", _playtime_one_minute);
    field("_playtime_time_played", _playtime_time_played);
    field("_data_persistent", _data_persistent);
}

ASSET_CLASS(Playtime);
