// When the player has left the game alone for some minutes, it becomes a screensaver.
#pragma once

#include "engine/core/date_time.h"
#include "engine/scene/component.h"

class ExecutionState;
class GameEvent;
class SharedBool;
class SharedBools;
class SharedDateTime;
class SharedFloat;
class UserDataPersistentContainer;

// It also keeps the player's settings about that.
class PlayerAwayController : public Component {
public:
    static constexpr const char* _away_screen_enabled_save_key = "away_screen_enabled";
    static constexpr const char* _player_phone_sleep_enabled_key = "phone_sleep_enabled";
    static constexpr const char* _away_screen_threshold_mins_save_key = "away_screen_threshold_mins";

    bool _away_screen_enabled_default_state = true;
    bool _player_phone_sleep_enabled_default_state = true;
    float _away_screen_threshold_mins_default = 6;
    SharedBool* _away_screen_enabled = nullptr;
    SharedBool* _player_phone_sleep_enabled = nullptr;
    SharedFloat* _player_away_threshold_mins = nullptr;
    SharedDateTime* _input_mouse_down_time = nullptr;
    SharedBools* _saving_blockers = nullptr;  // what keeps the game from saving keeps the screensaver away, too
    SharedBool* _flora_rotation_animation_active = nullptr;  // something has taken the garden's place already
    ExecutionState* _state = nullptr;
    GameEvent* _show_flora_rotation_random = nullptr;
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    NEEDS(_away_screen_enabled, _player_phone_sleep_enabled, _player_away_threshold_mins, _input_mouse_down_time,
          _saving_blockers, _flora_rotation_animation_active, _state, _show_flora_rotation_random,
          _user_data_persistent);

    void IsLoaded();
    void LoadSettings();
    void SaveSettings();
    void CheckAwayScreen();
    void SetAwayScreenActive();

protected:
    void Started() override;
    void AppPaused(bool) override { NoteArrival(); }

private:
    // Who has just opened the game is there, though he hasn't touched it yet.
    void NoteArrival();

    bool _is_loaded = false;
    DateTime _arrived;
};
