/*
 * Copies the world's time into the race time until Stop, and from then on repeats the saved
 * stopping time, also after a reload.
 */
#include "worlds/race_clock.h"

#include "persistence/execution_states.h"
#include "persistence/game_clock.h"
#include "persistence/save_containers.h"

namespace {

constexpr char kStoppedKey[] = "race_decided_at";

}  // namespace

void RaceClock::Created() {
    _stopped_at = _data_world->data->doubles.Get(kStoppedKey, -1);
    Follow();
    _execution_state->HasStarted(name(), {this, &RaceClock::Run});
}

void RaceClock::Destroyed() {
    _time_data->OnTimeChanged.Remove(this, &RaceClock::Follow);
}

void RaceClock::Run() {
    _time_data->OnTimeChanged.Add(this, &RaceClock::Follow);
}

void RaceClock::Follow() {
    const double seconds = _stopped_at < 0 ? _time_data->GetTimeInSeconds() : _stopped_at;
    _race_time->SetTimeInSeconds(seconds, seconds);
}

void RaceClock::Stop() {
    // Taken from the race time, not the world's, so that a second call keeps the first result.
    _stopped_at = _race_time->GetTimeInSeconds();
    _data_world->data->doubles.Set(kStoppedKey, _stopped_at);
}
