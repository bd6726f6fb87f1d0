// Small signs that something is new, goes on, or takes time.
#pragma once

#include <vector>

#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"
#include "ui/panels/panels.h"

// Pops up on a button behind which there is something new.
class NotificationDot : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    float _duration = 0.3f;  // seconds
    NEEDS(_canvas_group_controller);

    void SetActive(bool active);
    void KillAnimation() { _animation.Kill(); }

protected:
    void Created() override;

private:
    bool _active = false;
    Tween _animation;
    Vec3 _default_scale{1};
};

// Dots that light up one by one and fade together, while something loads.
class LoadingEllipses : public Component {
public:
    std::vector<Ref<Image>> _circles;
    float _fade_duration = 0.25f;  // seconds
    float _step_duration = 0.3f;

    void AnimateEllipses();
    void KillAnimation();
    void ResetEllipses();
    void AnimateNextCircle();

private:
    int _curr_index = 0;
    Routine _animation;
};

// Fills up in a given time, then it goes.
class Timer : public Component {
public:
    Ref<Image> _timer_fill_image;
    Ref<CanvasGroupController> _canvas_group_controller;
    bool _show_hide_is_instant = false;
    NEEDS(_timer_fill_image, _canvas_group_controller);

    void StartTimer(float duration);
    void KillTimer();
    void HideTimer() { _canvas_group_controller->SetActive(false, _show_hide_is_instant); }

private:
    Tween _timer_animation;
};

// A clock that ticks round by quarters, again and again. Switched off, it stops where it is.
class TimerIcon : public Component {
public:
    Ref<Image> _interior;
    float _animation_duration = 0.25f;  // seconds; a round takes 14 times as long
    NEEDS(_interior);

    void SetActive(bool active);

protected:
    void Started() override;

private:
    Tween _animation;
    bool _active = false;
};

// "v. 1.0.0"
class VersionNumberText : public Component {
public:
    Ref<Label> _text;
    NEEDS(_text);

protected:
    void Started() override;
};
