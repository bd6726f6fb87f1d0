/*
 * Guides the player through breathing by scaling a ring, turning a point around it and fading
 * words in and out, all in one tween sequence. The controller takes the data, switches the view
 * on, arranges its closing and then sets up the panel, which starts the sequence after a delay.
 * Each new setup and each switch of the panel goes through ResetDefaults, so no older sequence or
 * pending start survives. The lock is kept in the panel and stops only the close button.
 */
#include "flora_screens/breathing_circle.h"

#include <algorithm>

#include "engine/canvas/canvas_tweens.h"
#include "flora_screens/showing.h"
#include "framework/routines.h"
#include "framework/shared_values.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"

namespace {

constexpr float kRestingScale = 0.85f;
constexpr double kFade = 0.5;

// Turns the ratio of in to out into a share of both: 0.65 gives 0.65 / 1.65, about 0.39. The ratio
// must not be -1.
float PartOfBreathingIn(float breath_ratio) {
    return breath_ratio / (breath_ratio + 1);
}

}  // namespace

void MeditationCirclePanel::Started() {
    SetClick(*_close_button, this, &MeditationCirclePanel::HandleCloseButton);
    SetActive(false);
}

void MeditationCirclePanel::SetActive(bool active) {
    ResetDefaults();
    _canvas_group_controller->SetActive(active);
}

void MeditationCirclePanel::ResetDefaults() {
    // This also drops a start that is still waiting for its delay; otherwise it would begin an
    // animation on a panel already reset.
    StopAllRoutines();
    _animation.Kill();
    _overall_circle->SetLocalScale(Vec3(kRestingScale));
    _active_point->SetLocalEuler(Vec3(0));
    _text->SetAlpha(0);
    _is_locked = false;
}

void MeditationCirclePanel::Setup(const MeditationCircleData& data) {
    ResetDefaults();
    // Set after the reset, which would clear it again.
    _is_locked = data.lock_interaction;
    SetBackground(data.background, data.use_house_camera);
    SetupRestingPoint(data.breath_ratio);
    // The lambda holds its own copy of the data, as the caller's may be gone when the delay is
    // over.
    RoutineHelpers::DoAfterDelay(this, data.delay, [=, this] { StartAnimation(data); });
}

void MeditationCirclePanel::SetBackground(const Sprite* background, bool disable_background) {
    _background_image->SetSprite(background);
    Showing::Only(_background_image, background && !disable_background);
}

void MeditationCirclePanel::SetupRestingPoint(float breath_ratio) {
    // The mark sits where breathing in ends: a share of 0.39 turns it by about -142 degrees.
    _resting_points[1]->SetLocalEuler({0, 0, -360 * PartOfBreathingIn(breath_ratio)});
}

void MeditationCirclePanel::StartAnimation(const MeditationCircleData& data) {
    const double rest = double(data.rest_duration);
    // With a loop of 10, rests of 1 and a ratio of 0.65, 8 seconds are left for breathing: about
    // 3.15 in and 4.85 out. Rests longer than the loop leave 0, not a negative time.
    const double breathing = std::max(double(data.loop_duration) - 2 * rest, 0.0);
    const double in = double(PartOfBreathingIn(data.breath_ratio)) * breathing, out = breathing - in;

    Sequence breath;
    breath.Append(Tweens::Scale(*_overall_circle, 1, in));
    breath.Join(Tweens::LocalRotation(*_active_point, _resting_points[1]->local_rotation(), in));
    breath.Append(Tweens::Scale(*_overall_circle, 1.025f, rest));
    breath.Append(Tweens::Scale(*_overall_circle, kRestingScale, out));
    breath.Join(Tweens::LocalEuler(*_active_point, _resting_points[0]->local_euler(), out));
    breath.Interval(rest);
    // Inserted at 0, the words run beside the movement and not after it.
    breath.Insert(0, Words(in, out, rest));
    if (data.loops) {
        // A duration of 35 with a loop of 10 gives 3 whole breaths. Without a finite duration
        // longer than one loop the sequence repeats endlessly, until a reset kills it.
        const bool is_counted =
            data.loop_duration > 0 && data.duration > data.loop_duration && std::isfinite(data.duration);
        breath.Loops(is_counted ? int(data.duration / data.loop_duration) : kEndless);
    }
    _animation = breath;
}

Sequence MeditationCirclePanel::Words(double in, double out, double rest) {
    Sequence words;
    auto say = [&](const TranslationData* what, double seconds) {
        words.Call(this, [=, this] { Showing::Text(_text, what->text, what); });
        words.Append(Tweens::Alpha(*_text, 1, kFade));
        words.Interval(std::max(seconds, 0.0));
        words.Append(Tweens::Alpha(*_text, 0, kFade));
    };
    // Each word adds two fades, and the rest's word starts two fades early to be readable when the
    // rest begins. So four are taken off here: 3.15 seconds of breathing in hold the word for
    // 1.15. It stays in step only if in and out last at least 2 seconds each.
    say(_breath_in_td, in - 4 * kFade);
    say(_rest_td, rest);
    say(_breathe_out_td, out - 4 * kFade);
    say(_rest_td, rest);
    return words;
}

void MeditationCirclePanel::HandleCloseButton() {
    if (!_is_locked)
        on_close_tapped();
}

void MeditationCircleController::Started() {
    _panel->on_close_tapped.Add(this, &MeditationCircleController::HandlePlayerTappedClose);
    _camera->SetActive(false);
}

void MeditationCircleController::Show(const Payload& data_object) {
    const auto* data = data_object.As<MeditationCircleData>();
    if (!data)
        return;
    SetActive(true);
    if (data->use_house_camera)
        _set_house_camera_active->Raise(name(), true);
    CloseAfter(data->duration, data->on_complete);
    // Setup comes last, since switching the panel on resets it and would drop the lock and the
    // waiting start.
    _panel->Setup(*data);
}

void MeditationCircleController::ShowExample() {
    Show(MeditationCircleData::Builder().WithDuration(30).WithLoop(10).WithRestDuration(1).Build());
}

void MeditationCircleController::SetActive(bool active) {
    if (!Switch(active))
        return;
    if (active)
        _flora_rotation_animation_active->SetValue(true);
    else
        _set_house_camera_active->Raise(name(), false);
    _panel->SetActive(active);
}
