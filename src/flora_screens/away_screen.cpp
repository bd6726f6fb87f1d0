/*
 * Raises the event for the random flora rotation once the player has been idle for a set number of
 * minutes. A repeating check compares the clock with the last press and the last arrival. The
 * settings live in shared values, filled from the saved data and written back to it; neither that
 * check nor saving has any effect before IsLoaded has run.
 */
#include "flora_screens/away_screen.h"

#include <algorithm>

#include "framework/event_channels.h"
#include "framework/routines.h"
#include "framework/shared_collections.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"

void PlayerAwayController::Started() {
    NoteArrival();
    _state->HasCompleted(name(), {this, &PlayerAwayController::IsLoaded});
    RoutineHelpers::DoEvery(this, 30, [this] { CheckAwayScreen(); });
}

// Pausing leads here as well as the start, so time spent outside the app doesn't count as idling
// in it.
void PlayerAwayController::NoteArrival() {
    _arrived = Clock::UtcNow();
}

void PlayerAwayController::IsLoaded() {
    _user_data_persistent->data->IsLoaded({this, &PlayerAwayController::LoadSettings});
    _is_loaded = true;
}

void PlayerAwayController::LoadSettings() {
    UserDataPersistent& saved = *_user_data_persistent->data;
    _away_screen_enabled->SetValue(saved.bools.Get(_away_screen_enabled_save_key, _away_screen_enabled_default_state));
    _player_phone_sleep_enabled->SetValue(
        saved.bools.Get(_player_phone_sleep_enabled_key, _player_phone_sleep_enabled_default_state));
    _player_away_threshold_mins->SetValue(
        saved.floats.Get(_away_screen_threshold_mins_save_key, _away_screen_threshold_mins_default));
}

void PlayerAwayController::SaveSettings() {
    // Before loading, the shared values needn't be the player's own, and would overwrite what he
    // had saved.
    if (!_is_loaded)
        return;
    UserDataPersistent& saved = *_user_data_persistent->data;
    saved.bools.Set(_away_screen_enabled_save_key, _away_screen_enabled->Value());
    saved.bools.Set(_player_phone_sleep_enabled_key, _player_phone_sleep_enabled->Value());
    saved.floats.Set(_away_screen_threshold_mins_save_key, _player_away_threshold_mins->Value());
}

void PlayerAwayController::CheckAwayScreen() {
    // The later moment counts: with a threshold of 6, a press 10 minutes ago and an arrival 2
    // minutes ago give 2, so nothing shows.
    const TimeSpan away = Clock::UtcNow() - std::max(_input_mouse_down_time->Value(), _arrived);
    if (_is_loaded && away.TotalMinutes() >= double(_player_away_threshold_mins->Value()))
        SetAwayScreenActive();
}

void PlayerAwayController::SetAwayScreenActive() {
    const bool is_blocked =
        std::ranges::any_of(_saving_blockers->value, [](const SharedBool* blocker) { return blocker->Value(); });
    if (!is_blocked && !_flora_rotation_animation_active->Value() && _away_screen_enabled->Value())
        _show_flora_rotation_random->Raise(name());
}
