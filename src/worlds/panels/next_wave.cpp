/*
 * Runs the time until the next wave, with one shared countdown and two ways of showing it. TurnOn
 * goes through SetTime, which works out the speed of the bar, and then StartCountdown, whose
 * routine lowers currValue once a frame and ends in TurnOff. A click on the main button ends the
 * countdown early and raises _call_next_wave; running out does not raise it. The base class
 * decides when the view changes, and the button and the marker supply the looks through their
 * overrides. The marker also needs a target before it can place itself.
 */
#include "worlds/panels/next_wave.h"

#include "engine/canvas/canvas_tweens.h"
#include "engine/core/log.h"
#include "engine/core/rounding.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/scene/frame_time.h"
#include "ui/panels/panels.h"
#include "ui/view/off_screen.h"
#include "ui/widgets/repeated_animations.h"

namespace {

constexpr float kFull = 100;
constexpr double kStep = 0.5;  // seconds of each move

}  // namespace

void WaveCountdown::Started() {
    currValue = kFull;
    _time_left_before_next_wave->object().SetActive(false);
    // Has to be taken before the first pulse, because SetActive and TurnOff write this colour back
    // through RestoreColor.
    _original_enemy_image_color = enemy_image().color();
    _stop_wave_button->on_click.Add(this, &WaveCountdown::StopAutoCall);
    _main_button->on_click.Add(this, &WaveCountdown::CallNextWave);
    _main_button->on_click.Add(this, &WaveCountdown::CancelSoftPush);
}

void WaveCountdown::SetTime(float seconds) {
    const int whole_seconds = ToInt(double(seconds));
    currValue = 0;
    // A length that rounds to 0 must not become the divisor.
    speed = whole_seconds > 0 ? int(kFull) / whole_seconds : 0;
    _time_till_next_wave = seconds;
}

void WaveCountdown::StartCountdown() {
    _main_button->SetInteractable(true);  // the last call has locked it
    SetActive(true);
    // Two countdowns at once would both take from currValue and empty the bar at double speed.
    _countdown.Stop();
    _countdown = StartRoutine(CountDown());
    SetWaveCountdownView();
}

Routine WaveCountdown::CountDown() {
    currValue = kFull;
    while (currValue > 0) {
        co_await Wait::EndOfFrame();
        currValue -= FrameTime::Length() * float(speed);
        _time_till_next_wave -= FrameTime::Length();
        // Rounded up, so 4.2 seconds left read as 5. The label is switched on only after its text
        // is set, which keeps an old number from showing.
        _time_left_before_next_wave->SetText(std::to_string(ToInt(std::ceil(double(_time_till_next_wave)))));
        _time_left_before_next_wave->object().SetActive(true);
        ShowShare(currValue / maxValue);
    }
    // This stops all routines, the present one included, so nothing that matters may come after
    // it.
    TurnOff();
}

void WaveCountdown::ShowShare(float share) {
    _percent_time_remaining->SetValue(share);
}

void WaveCountdown::TurnOnStatic() {
    _main_button->SetInteractable(true);
    currValue = kFull;
    SetActive(true);
    SetWavePendingView();
}

void WaveCountdown::TurnOff() {
    _is_active = false;
    StopAllRoutines();
    RestoreColor();
    _time_left_before_next_wave->object().SetActive(false);
    SetAutoCallOnlyView();
}

// Starts the wait for the reminder anew each time, so turning on twice still gives one reminder,
// kPatience seconds after the second.
void WaveCountdown::SetActive(bool active) {
    _is_active = active;
    RestoreColor();
    _push.Stop();
    if (active)
        _push = StartRoutine(PushLater());
}

Routine WaveCountdown::PushLater() {
    co_await Wait::RealSeconds(kPatience);
    if (_is_active)
        DoSoftPush();
}

void WaveCountdown::CallNextWave() {
    Log::Message("Clicked Next Wave", this);
    _main_button->SetInteractable(false);
    // Comes before the event, because a listener that starts the next countdown at once would
    // otherwise have it stopped again here.
    TurnOff();
    _call_next_wave->Raise(name());
}

void WaveCountdown::PulseImage(Image& my_image, int duration_in_seconds) {
    _my_sequence.Kill();
    // Two tints of 0.5 seconds make a loop of one second, so 20 loops last 20 seconds. The way
    // back leads to the colour the image has at this moment, so a pulse must not begin while the
    // image is still half tinted.
    _my_sequence = Sequence()
                       .Append(Tweens::Tint(my_image, pulse_color(), kStep))
                       .Append(Tweens::Tint(my_image, my_image.color(), kStep))
                       .Loops(duration_in_seconds);
}

void WaveCountdown::RestoreColor() {
    _my_sequence.Kill();
    enemy_image().SetColor(_original_enemy_image_color);
}

// --- The button

void NextWaveButton::TurnOn(const NextWaveData& my_object) {
    start_gold = my_object.start_gold;
    SetTime(my_object.time_between_waves);
    TurnOn();
}

void NextWaveButton::SetActive(bool active) {
    _canvas_group->SetAlpha(active ? 1 : 0);
    // Alpha alone would leave the hidden button open to clicks.
    _canvas_group->interactable = _canvas_group->takes_pointer = active;
    WaveCountdown::SetActive(active);
    // Has to follow the base call, which kills the running pulse and restores the colour that the
    // new one returns to.
    if (active)
        PulseImage(*_enemy_image, kPatience);
}

Sequence NextWaveButton::ResizeHolder(float height) {
    Sequence change;
    change.Append(Tweens::Size(*Rectangle::Of(object()), {250, height}, kStep));
    // Keeps the new sequence and kills the one it replaces, so two changes never pull at the size
    // together. The new one is returned for callers to add further steps.
    std::exchange(_view_change, change).Kill();
    return change;
}

Sequence NextWaveButton::Unfold(float image_size) {
    return ResizeHolder(300)
        .Call(&_enemy_image->object(), &SceneObject::SetActive, true)
        .Append(Tweens::Size(_enemy_image->rectangle(), Vec2(image_size), kStep));
}

void NextWaveButton::SetWavePendingView() {
    _stop_wave_button->object().SetActive(false);
    _toggle_auto_call_area->SetActive(true, true);
    Unfold(150);
    _time_left_before_next_wave->object().SetActive(false);
}

void NextWaveButton::SetWaveCountdownView() {
    Unfold(100).Call(&_time_left_before_next_wave->object(), &SceneObject::SetActive, true);
    _toggle_auto_call_area->SetActive(false, true);
    _stop_wave_button->object().SetActive(true);
}

void NextWaveButton::SetAutoCallOnlyView() {
    _enemy_image->object().SetActive(false);
    _stop_wave_button->object().SetActive(false);
    _toggle_auto_call_area->SetActive(true, true);
    // Also kills an Unfold that is still under way, which would otherwise switch the image on
    // again after it was hidden above.
    ResizeHolder(140);
}

void NextWaveButton::DoSoftPush() {
    _skull_animations->Bounce();
}

void NextWaveButton::CancelSoftPush() {
    _skull_animations->CancelAnimation();
    _button_animations->CancelAnimation();
}

// --- The marker

void NextWaveIndicator::Created() {
    _screen_center = Vec3(Vec2(Window::Size()) / 2.0f, 0);
    // A window of 1920 by 1080 has its centre at (960, 540); with an offset of 0.9 the bounds are
    // (864, 486). Both are worked out once, so a later change of window size does not reach them.
    _screen_bounds = Vec2(_screen_center) * _screen_bound_offset;
}

void NextWaveIndicator::Started() {
    WaveCountdown::Started();
    // The place given by the scene, kept before SetPosition can move the marker away from it.
    _default_position = object().position();
}

void NextWaveIndicator::TurnOn() {
    SetTime(_time_between_waves->Value());
    StartCountdown();
}

void NextWaveIndicator::TurnOff() {
    // Leaves the bar full instead of at the share where the countdown was stopped.
    ShowShare(1);
    WaveCountdown::TurnOff();
}

void NextWaveIndicator::SetActive(bool active) {
    _canvas_group->SetActive(active);
    WaveCountdown::SetActive(active);
    if (active) {
        _overall_animations->Pulse();
        _overall_animations->Sheen();
    }
}

void NextWaveIndicator::ShowShare(float share) {
    WaveCountdown::ShowShare(share);
    _progress_bar->SetFill(share);
}

void NextWaveIndicator::StopAutoCall() {
    _auto_call_wave_toggle->SetValue(false);
}

void NextWaveIndicator::SetWavePendingView() {
    _stop_wave_button->object().SetActive(false);
    _time_left_before_next_wave->object().SetActive(false);
    _icon->object().SetActive(true);
}

void NextWaveIndicator::SetWaveCountdownView() {
    _icon->object().SetActive(false);
    _stop_wave_button->object().SetActive(true);
}

void NextWaveIndicator::SetAutoCallOnlyView() {
    _icon->object().SetActive(false);
    _stop_wave_button->object().SetActive(false);
    _canvas_group->SetActive(false);
}

void NextWaveIndicator::DoSoftPush() {
    _icon_animations->Bounce();
}

void NextWaveIndicator::CancelSoftPush() {
    _icon_animations->CancelAnimation();
    _overall_animations->CancelAnimation();
}

void NextWaveIndicator::SetTarget(const Payload& target) {
    _target = target.As<SceneObject>();
    SetPosition();
}

// Puts the marker on its target when that is in view, and otherwise turns the arrow towards it.
// Without a target it only asks for one and moves nothing; SetTarget calls this again when the
// answer comes.
void NextWaveIndicator::SetPosition() {
    if (!_target)
        return _get_next_wave_indicator_target->Raise(name());

    // In the order left, top, right, bottom, which is not the order of the fields in the header.
    const Margins padding{_left_padding, _top_padding, _right_padding, _bottom_padding};
    const Vec3 pixel = OffScreen::GetScreenPosition(*_camera, _target->position());
    const bool is_in_view = OffScreen::IsVisibleWithinBounds(pixel, padding);
    Rectangle& screen = *Rectangle::Of(_canvas->object());
    // The places are in screen pixels, while the object wants a world position, so they go through
    // the rectangle of the canvas.
    auto move_to = [&](Vec3 place) { object().SetPosition(screen.InWorld(screen.SpotUnder(Vec2(place)))); };
    _directional_arrow->SetAlpha(is_in_view ? 0 : 1);
    if (is_in_view)
        return move_to(pixel);

    float degrees = 0;
    if (_static_position) {
        // Moved first, because the angle below is measured from where the marker now stands.
        object().SetPosition(_default_position);
        degrees = OffScreen::GetAngleRelativeToPosition(Vec3(Rectangle::Of(object())->ToPointer(Vec2(0)), 0), pixel);
    } else {
        const auto edge = OffScreen::GetPositionAndAngleForIndicator(pixel, _screen_center, _screen_bounds, padding);
        move_to(edge.position);
        // The angle comes in radians, and a quarter turn is taken off: pi/2 gives 90 - 90 = 0, an
        // arrow that is not rotated.
        degrees = glm::degrees(edge.angle) - 90;
    }
    _directional_arrow->object().SetLocalRotation(FromEuler({0, 0, degrees}));
}

void NextWaveIndicatorTarget::Started() {
    _set_next_wave_indicator_target->Raise(name(), &object());
}
