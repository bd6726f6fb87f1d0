/*
 * Drives small signs with tweens and a repeating routine. Each running animation is held in a
 * member, so that a new start or a kill can end it before anything else touches the same object.
 * The dot and the timer are shown and hidden through their canvas group controller, while tweens
 * change scale, alpha or fill.
 */
#include "ui/widgets/indicators.h"

#include "engine/canvas/canvas_tweens.h"
#include "engine/device/facts.h"
#include "framework/routines.h"

// --- The dot

void NotificationDot::Created() {
    if (!_active)  // told to show while its object slept, it is on its way already
        _default_scale = object().local_scale();
}

void NotificationDot::SetActive(bool active) {
    if (active == _active)
        return;
    _active = active;
    _canvas_group_controller->_start_active = active;  // in case it has not woken yet
    _animation.Kill();
    Sequence pop;
    auto scale = [&](Vec3 to, float seconds) {
        pop.Append(Tweens::Scale(object(), to, double(seconds)).Eased(Ease::kInOutCubic));
    };
    if (active) {
        object().SetLocalScale(0);
        _canvas_group_controller->SetActive(true, true);
        // With a _duration of 0.3 it grows for 0.24 s, overshoots to 1.25 times its size for 0.06
        // s and settles for 0.06 s: 0.36 s in all, against 0.3 s for hiding.
        scale(_default_scale, 0.8f * _duration);
        scale(_default_scale * 1.25f, 0.2f * _duration);
        scale(_default_scale, 0.2f * _duration);
    } else {
        scale(Vec3(0), _duration);
        // Comes last in the sequence, so that the group stays visible until the dot has shrunk to
        // nothing.
        pop.Call(this, [this] { _canvas_group_controller->SetActive(false, true); });
    }
    _animation = pop;
}

// --- Loading

void LoadingEllipses::AnimateEllipses() {
    if (_circles.empty())
        return;
    _animation.Stop();
    ResetEllipses();
    AnimateNextCircle();
    _animation = RoutineHelpers::DoEvery(this, _step_duration, [this] { AnimateNextCircle(); });
}

void LoadingEllipses::KillAnimation() {
    _animation.Stop();
    ResetEllipses();
}

void LoadingEllipses::ResetEllipses() {
    for (const Ref<Image>& circle : _circles) {
        // A fade still under way would go on changing the alpha after it is set to 0.
        Tweens::KillAllOf(circle->object());
        circle->SetAlpha(0);
    }
    _curr_index = 0;
}

// One call is one step. With three circles, calls 1 to 3 light one each, and the fourth fades them
// together and sets the index back to 0.
void LoadingEllipses::AnimateNextCircle() {
    if (_curr_index < int(_circles.size())) {
        Tweens::Alpha(*_circles[size_t(_curr_index++)], 1, double(_fade_duration));
        return;
    }
    for (const Ref<Image>& circle : _circles)
        Tweens::Alpha(*circle, 0, double(_fade_duration));
    _curr_index = 0;
}

// --- Time

void Timer::StartTimer(float duration) {
    // Else the end of an earlier run would hide the timer in the middle of this one.
    _timer_animation.Kill();
    _timer_fill_image->SetFill(0);
    _timer_animation = Tweens::Fill(*_timer_fill_image, 1, double(duration)).OnComplete(this, &Timer::HideTimer);
    _canvas_group_controller->SetActive(true, _show_hide_is_instant);
}

void Timer::KillTimer() {
    _timer_animation.Kill();
    HideTimer();
}

void TimerIcon::Started() {
    const double step = double(_animation_duration);
    _interior->SetFill(0);
    Sequence round;
    // Each quarter rests for two steps and fills for one, which makes 12 steps; the swell and
    // shrink below add 2.
    for (float fill : {0.25f, 0.5f, 0.75f, 1.0f}) {
        round.Interval(2 * step);
        round.Append(Tweens::Fill(*_interior, fill, step));
    }
    round.Append(Tweens::Scale(object(), 1.1f, step));
    round.Append(Tweens::Scale(object(), 1, step));
    round.Call(_interior.get(), &Image::SetFill, 0.0f);
    _animation = round.Loops(kEndless);
    // SetActive may have come before the animation existed, so the flag it left decides here.
    if (!_active)
        _animation.Pause();
}

void TimerIcon::SetActive(bool active) {
    _active = active;
    active ? _animation.Play() : _animation.Pause();
}

void VersionNumberText::Started() {
    _text->SetText("v. " + Facts::Get().app_version);
}
