/*
 * Changes the speed of the game through one shared value, which Pause and SpeedUpButton both
 * write. Pause remembers the speed it found and puts it back, while the button keeps its own speed
 * and sets it together with its looks.
 */
#include "framework/game_speed.h"

#include "engine/core/format.h"
#include "engine/core/log.h"

void Pause::TogglePause() {
    if (disabled)
        return;
    paused = !paused;
    // Only on the way into a pause: on the way out the value is 0, and the speed would be lost.
    if (paused)
        _previous_time_scale = _time_scale->Value();
    _time_scale->SetValue(paused ? 0 : _previous_time_scale);
}

void Pause::EnableGame() {
    _time_scale->SetValue(_previous_time_scale);
    disabled = false;
}

void Pause::DisableGame() {
    _time_scale->SetValue(0);
    disabled = true;
}

void SpeedUpButton::Started() {
    // Must come before the first Show, which replaces these sprites and needs them to go back.
    _main_sprite = _image->sprite();
    _main_button_image = _button_image->sprite();
    _main_sprite_state = _button->sprites();
    _time_scale->SetValue(1);
}

void SpeedUpButton::UpdateTimeScale() {
    // Any speed below 1.5 counts as normal, so _speed must be at least 1.5 for the button to
    // switch back.
    bool fast = _curr_time_scale < 1.5f;
    Log::Message(Format("{0} UpdateTimeScale {1}", this, fast), this);
    Show(fast);
}

void SpeedUpButton::ReloadTimeScale() {
    bool was_fast = _curr_time_scale > 1;
    // After the reset the speed is 1, so the switch below can only lead to the faster one.
    ResetTimeScale();
    if (was_fast)
        UpdateTimeScale();
}

void SpeedUpButton::Show(bool fast) {
    _curr_time_scale = fast ? _speed : 1;
    _image->SetSprite(fast ? _alt_sprite : _main_sprite);
    _button_image->SetSprite(fast ? _alt_button_image : _main_button_image);
    _button->SetSprites(fast ? _alt_sprite_state : _main_sprite_state);
    _time_scale->SetValue(_curr_time_scale);
}

void PauseGameManager::Pause(bool status) {
    Log::Message(Format("{0} pause {1}", this, status), this);
    _pause_game_event->Raise(name(), status);
}
