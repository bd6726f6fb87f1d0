// The speed of the game: a shared value that the game's clock follows. Tweens and panels keep their own pace.
#pragma once

#include "engine/canvas/button.h"
#include "framework/event_channels.h"
#include "framework/shared_values.h"

// Stops the game, and goes on at the speed it had.
class Pause : public Component {
public:
    SharedFloat* _time_scale = nullptr;
    bool paused = false;
    bool disabled = false;  // the toggle does nothing
    NEEDS(_time_scale);

    void TogglePause();
    void EnableGame();
    void DisableGame();

protected:
    void Started() override { EnableGame(); }

private:
    float _previous_time_scale = 1;
};

// Switches between the normal speed and a faster one, and looks like it.
class SpeedUpButton : public Component {
public:
    Ref<Image> _image;
    Ref<Image> _button_image;  // behind it
    Ref<Button> _button;
    SharedFloat* _time_scale = nullptr;
    float _speed = 2;
    // How they look at the faster speed.
    const Sprite* _alt_sprite = nullptr;
    const Sprite* _alt_button_image = nullptr;
    LookSprites _alt_sprite_state;
    NEEDS(_image, _button_image, _button, _time_scale);

    void UpdateTimeScale();
    void ResetTimeScale() { Show(false); }
    // For when somebody else has set the speed: makes it again what the button shows.
    void ReloadTimeScale();
    float curr_time_scale() const { return _curr_time_scale; }

protected:
    void Started() override;

private:
    void Show(bool fast);

    float _curr_time_scale = 1;
    const Sprite* _main_sprite = nullptr;
    const Sprite* _main_button_image = nullptr;
    LookSprites _main_sprite_state;
};

// In no scene: the game uses Pause.
class PauseGameManager : public Component {
public:
    GameEvent* _pause_game_event = nullptr;
    NEEDS(_pause_game_event);

    void Pause(bool status = true);
    void Resume() { Pause(false); }
};
