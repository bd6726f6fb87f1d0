// The time until the next wave, and the means to call it early: as a button of the screen, or as a marker over the map.
// All of it runs in real time. No world is played in waves.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/toggle.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"

class ButtonAnimations;
class Camera;
class Canvas;
class CanvasGroup;
class CanvasGroupController;
class GameEvent;
class GameEventData;
class Payload;
class SharedBool;
class SharedFloat;

struct NextWaveData {
    float start_gold = 0;
    float time_between_waves = 0;  // seconds
};

// What both have in common.
// In no scene.
class WaveCountdown : public Component {
public:
    float currValue = 0;  // the bar, from 100 down to 0
    int speed = 0;        // of the bar, in a second
    float maxValue = 100;
    Ref<Label> _time_left_before_next_wave;
    GameEvent* _call_next_wave = nullptr;
    SharedFloat* _percent_time_remaining = nullptr;
    Ref<Button> _stop_wave_button, _main_button;
    NEEDS(_time_left_before_next_wave, _call_next_wave, _percent_time_remaining, _stop_wave_button, _main_button);

    void TurnOnStatic();  // waits for the player
    virtual void TurnOff();
    virtual void SetActive(bool active);
    void CallNextWave();

    virtual void SetWavePendingView() = 0;
    virtual void SetWaveCountdownView() = 0;
    virtual void SetAutoCallOnlyView() = 0;

    // There and back in a second.
    void PulseImage(Image& my_image, int duration_in_seconds);
    virtual void DoSoftPush() = 0;  // reminds a player who takes long
    virtual void CancelSoftPush() = 0;

protected:
    static constexpr int kPatience = 20;  // seconds

    void Started() override;
    void SetTime(float seconds);
    void StartCountdown();
    virtual void ShowShare(float share);

    virtual Image& enemy_image() const = 0;
    virtual Color pulse_color() const = 0;
    virtual void StopAutoCall() = 0;

private:
    Routine CountDown();
    Routine PushLater();
    void RestoreColor();

    bool _is_active = false;
    Tween _my_sequence;
    Routine _countdown, _push;
    float _time_till_next_wave = 0;
    Color _original_enemy_image_color;
};

// In no scene.
class NextWaveButton : public WaveCountdown {
public:
    float start_gold = 0;
    Ref<CanvasGroup> _canvas_group;
    Ref<Image> _enemy_image;
    Color _pulse_color;
    Ref<CanvasGroupController> _toggle_auto_call_area;
    Ref<Toggle> _auto_call_wave_toggle;
    Ref<ButtonAnimations> _skull_animations, _button_animations;
    NEEDS(_canvas_group, _enemy_image, _toggle_auto_call_area, _auto_call_wave_toggle, _skull_animations,
          _button_animations);

    void TurnOn(const NextWaveData& my_object);
    void TurnOn() { StartCountdown(); }
    void SetActive(bool active) override;

    void SetWavePendingView() override;
    void SetWaveCountdownView() override;
    void SetAutoCallOnlyView() override;
    void DoSoftPush() override;
    void CancelSoftPush() override;

private:
    Image& enemy_image() const override { return *_enemy_image; }
    Color pulse_color() const override { return _pulse_color; }
    void StopAutoCall() override { _auto_call_wave_toggle->SetOn(false); }
    // Ends the change of view that may be under way.
    Sequence ResizeHolder(float height);
    Sequence Unfold(float image_size);

    Tween _view_change;
};

// Lies on the place that the wave comes from, or points at it when that is out of view.
// In no scene.
class NextWaveIndicator : public WaveCountdown {
public:
    bool _static_position = true;  // else it follows the edge of the screen
    float _screen_bound_offset = 0.9f;
    float _top_padding = 0, _bottom_padding = 0, _left_padding = 0, _right_padding = 0;
    Ref<Image> _directional_arrow, _progress_bar, _icon;
    Ref<ButtonAnimations> _icon_animations, _overall_animations;
    Ref<Camera> _camera;
    Ref<CanvasGroupController> _canvas_group;
    Ref<Canvas> _canvas;
    SharedBool* _auto_call_wave_toggle = nullptr;
    SharedFloat* _time_between_waves = nullptr;
    GameEvent* _get_next_wave_indicator_target = nullptr;
    NEEDS(_directional_arrow, _progress_bar, _icon, _icon_animations, _overall_animations, _camera, _canvas_group,
          _canvas, _auto_call_wave_toggle, _time_between_waves, _get_next_wave_indicator_target);

    void TurnOn();
    void TurnOff() override;
    void SetActive(bool active) override;

    void SetWavePendingView() override;
    void SetWaveCountdownView() override;
    void SetAutoCallOnlyView() override;
    void DoSoftPush() override;
    void CancelSoftPush() override;

    void SetTarget(const Payload& target);
    void SetPosition();

protected:
    void Created() override;
    void Started() override;

private:
    Image& enemy_image() const override { return *_icon; }
    Color pulse_color() const override { return {0, 0, 0, 0}; }
    void StopAutoCall() override;
    void ShowShare(float share) override;

    Ref<SceneObject> _target;
    Vec3 _screen_center{0};
    Vec2 _screen_bounds{0};
    Vec3 _default_position{0};
};

// Where waves come from.
// In no scene.
class NextWaveIndicatorTarget : public Component {
public:
    GameEventData* _set_next_wave_indicator_target = nullptr;
    NEEDS(_set_next_wave_indicator_target);

protected:
    void Started() override;
};
