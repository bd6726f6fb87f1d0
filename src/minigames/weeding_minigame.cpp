/*
 * Runs the weeding game: a press takes hold of the weed, drag changes turn into power, and a drag
 * that reaches the full power counts as one pull. OnDragValueChanged applies and releases the
 * pull, and once no power remains it frees the weed and has it removed. The game itself then ends
 * only when the finger lifts, which _end_minigame_on_mouse_up remembers. One line renderer serves
 * both the player's pull and the guide, so KillAnimations has to stop the one before the other
 * draws.
 */
#include "minigames/weeding_minigame.h"

#include "engine/core/random.h"
#include "engine/render/camera.h"
#include "engine/render/line_renderer.h"
#include "engine/render/world_tweens.h"
#include "flora/plants/flora_controller.h"
#include "framework/event_channels.h"
#include "persistence/save_containers.h"
#include "ui/messages/alerts.h"
#include "ui/widgets/fill_bars.h"

namespace {

constexpr int kGuideLoops = 3;
// Factors on _default_scale: the first widens x by a tenth and narrows z by a tenth, the second
// does the reverse.
constexpr Vec3 kPinched{1.1f, 1, 0.9f}, kPinchedAcross{0.9f, 1, 1.1f};

}  // namespace

void WeedRemovalMinigame::Destroyed() {
    CellMinigame::Destroyed();
    _drag_direction->OnValueChanged.Remove(this, &WeedRemovalMinigame::OnDragValueChanged);
}

// --- Waiting

void WeedRemovalMinigame::StartMinigame(SceneObject* game_object, MinigameInfo* minigame_info, bool alert) {
    _flora_controller = game_object->Get<FloraController>();
    // Checked before the base class starts, so an object without a FloraController leaves the
    // widget's game unstarted.
    if (!_flora_controller)
        return;
    CellMinigame::StartMinigame(game_object, minigame_info, alert);
    Reset();
    _flora_controller->minigame_controller = this;
    _flora_controller->ignore_standard_input = true;
    // Should somebody else take the weed out, its object will serve another plant.
    _flora_controller->on_remove.Add(this, &WeedRemovalMinigame::EndMinigame);
    WaitOver(*game_object);
    _tutorial_disabled = _user_data_world_container->data->bools.Get(guide_key());
    if (!_tutorial_disabled)
        StartTutorialLineRenderer(kGuideLoops, _tutorial_line_renderer_short);
    _drag_direction->OnValueChanged.AddOnce(this, &WeedRemovalMinigame::OnDragValueChanged);
}

void WeedRemovalMinigame::Reset() {
    _randomized_ratio = Random::Range(0.8f, 1.4f);
    _remaining_power_required = _power_required_default;
    _pull_initiated = _end_minigame_on_mouse_up = false;
    StopPlaying();
}

void WeedRemovalMinigame::ShowThatItWaits() {
    _flora_controller->PlayInteractionAnimation();
}

void WeedRemovalMinigame::Save() {
    // After a win the weed is gone while the finger may still be down. A save in that moment would
    // write back what RemoveSaveData has just cleared.
    if (_flora_controller)
        CellMinigame::Save();
}

// --- Pulling

void WeedRemovalMinigame::OnObjectSelected(const Payload& data) {
    if (!IsTarget(data) || _pull_started)  // one press may be told twice
        return;
    if (!_minigame_is_active)
        StartMinigameAction();
    else if (_minigame_info->additional_alert)
        AlertSystem::Show(*_minigame_info->additional_alert);
    // A snap back from the last pull would hide the new line when it ends, and a running guide
    // would move its end.
    KillAnimations();
    _pull_started = true;
    const Vec3 hold = _input_mouse_down_position->Value();
    SetLineRenderer(hold, hold, _low_power_color, false);
    _pinch_animation = Tweens::Scale(*_target_object, _default_scale * kPinched, 0.25);
}

void WeedRemovalMinigame::StartMinigameAction() {
    CellMinigame::StartMinigameAction();
    StartPulling();
}

void WeedRemovalMinigame::StartPulling() {
    ShowControls(true);
    ShowPower(0, false);
}

void WeedRemovalMinigame::ShowControls(bool pulling) {
    _fill_bar->object().parent()->SetActive(pulling);
    _exit_button->object().SetActive(pulling);
}

void WeedRemovalMinigame::OnDragValueChanged() {
    if (!_pull_started)
        return;
    _pull_initiated = true;
    const ScreenArea screen = _camera->view().area;
    // On a screen of 1600 by 1200 the diagonal is 2000, so a drag of 500 reaches 0.25. A ratio of
    // 1.25 turns that into 0.2 on the curve: the higher the ratio, the longer the drag for the
    // same power.
    const float reach = glm::length(_drag_screen_direction->Value()) / std::hypot(screen.width, screen.height);
    const float power = std::min(_resistance.At(reach / _randomized_ratio), _maximum_power_default);
    ShowPower(power, false);
    const Vec3 hold = _input_mouse_down_position->Value();
    // The line runs against the drag and lags behind it as the power grows: at power 0 it is as
    // long as the drag, at 0.5 three quarters of it.
    SetLineRenderer(hold, hold - (1 - 0.5f * power) * _drag_direction->Value(), ColorOf(power), true);
    if (power < _maximum_power_default)
        return;
    ApplyPull();
    // This clears _pull_started, so further drag changes do nothing until the weed is pressed
    // again, and one long drag can't count twice.
    ReleasePull();
    if (_remaining_power_required <= 0)
        OnPowerRequiredFulfilled(_drag_direction->Value());
}

// With thresholds of 2 and 6 and a maximum of 10, a power of 4 lies halfway from low to medium and
// 8 halfway from high to highest. At 6 the color jumps from medium to high instead of blending.
// Below 2, and at 10 itself, it is the low color.
Color WeedRemovalMinigame::ColorOf(float power) const {
    auto between = [=](float from, float to) { return (power - from) / (to - from); };
    if (power < _low_power_threshold || power >= _maximum_power_default)
        return _low_power_color;
    if (power < _high_power_threshold)
        return Lerp(_low_power_color, _medium_power_color, between(_low_power_threshold, _high_power_threshold));
    return Lerp(_high_power_color, _highest_power_color, between(_high_power_threshold, _maximum_power_default));
}

void WeedRemovalMinigame::ShowPower(float power, bool animate) {
    _fill_bar->SetColor(ColorOf(power), ColorOf(power));
    SetFillBar(power, _power_required_default, animate);
}

void WeedRemovalMinigame::ApplyPull() {
    // Each pull takes off the full amount whatever is left, so with 2.5 required and 1 a pull, the
    // third one wins.
    _remaining_power_required -= _maximum_power_default;
    _flora_controller->PlayInteractionAnimation();
}

void WeedRemovalMinigame::ReleasePull() {
    _pull_started = false;
    KillAnimations();
    SnapBackLineRenderer();
    _pinch_animation = Sequence()
                           .Append(Tweens::Scale(*_target_object, _default_scale * kPinchedAcross, 0.15))
                           .Append(Tweens::Scale(*_target_object, _default_scale * kPinched, 0.15))
                           .Append(Tweens::Scale(*_target_object, _default_scale, 0.25));
    if (_remaining_power_required > 0)
        ShowPower(0, true);
}

void WeedRemovalMinigame::OnMouseButtonUp() {
    if (_end_minigame_on_mouse_up)
        return EndMinigame();
    if (!_pull_started)
        return;
    ReleasePull();
    // The guide waits for the snap back, since both move the end of the same line. Whoever has
    // dragged once in this game doesn't get it again here.
    if (!_pull_initiated && !_tutorial_disabled)
        _snap_back_tween.OnComplete(this,
                                    [this] { StartTutorialLineRenderer(kGuideLoops, _tutorial_line_renderer_long); });
}

void WeedRemovalMinigame::ExitMinigame() {
    if (_end_minigame_on_mouse_up)
        return EndMinigame();  // there is no weed left to wait over
    CellMinigame::ExitMinigame();
}

void WeedRemovalMinigame::StopPlaying() {
    _pull_started = false;
    KillAnimations();
    StopPendingAnimation();
    HideLine();
    ShowControls(false);
}

// --- Ending

// The weed is let go at once: by the time the finger lifts, its pooled object may be another plant.
void WeedRemovalMinigame::OnPowerRequiredFulfilled(Vec3 direction) {
    _end_minigame_on_mouse_up = true;
    _canvas_group_controller->SetActive(false);
    _pinch_animation.Kill();
    StopPendingAnimation();
    // Kept as a reference because ReleaseTarget clears _flora_controller. The release must come
    // before RemoveWeed: EndMinigame is then no longer subscribed to on_remove, and the game stays
    // open until the finger lifts.
    FloraController& weed = *_flora_controller;
    ReleaseTarget();
    // StartTutorialLineRenderer stops when there is no target, so no guide can start over the
    // empty place.
    _target_object = nullptr;
    RemoveSaveData();
    weed.RemoveWeed(direction, _minigame_info->existing_loot_multiplier);
    _minigame_info->increase_focus_boost->Raise(name());
    _user_data_world_container->data->bools.Set(guide_key(), true);
}

void WeedRemovalMinigame::DismissMinigame() {
    // Remembered before the end, since ReleaseTarget sets _flora_controller to null.
    FloraController* weed = _flora_controller;
    EndMinigame();
    if (weed)
        weed->RemoveWeed(1);
}

void WeedRemovalMinigame::EndMinigame() {
    _drag_direction->OnValueChanged.Remove(this, &WeedRemovalMinigame::OnDragValueChanged);
    _end_minigame_on_mouse_up = false;
    CellMinigame::EndMinigame();
}

void WeedRemovalMinigame::ReleaseTarget() {
    // The exchange makes a second call harmless. After a win the weed is already released, so
    // ending the game later can't touch an object that has become another plant.
    if (FloraController* weed = std::exchange(_flora_controller, nullptr)) {
        weed->on_remove.Remove(this, &WeedRemovalMinigame::EndMinigame);
        weed->minigame_controller = nullptr;
        weed->ignore_standard_input = false;
    }
}

// --- The line

void WeedRemovalMinigame::SetLineRenderer(Vec3 starting_position, Vec3 ending_position, const Color& color,
                                          bool animate) {
    _line_renderer->object().SetActive(true);
    _line_renderer->SetPoints({InFront(starting_position), InFront(ending_position)});
    // Each drag change starts a new fade, so the one before must not go on working on the same
    // color.
    _color_animation.Kill();
    _color_animation = Tweens::EndColor(*_line_renderer, color, animate ? 0.25 : 0);
}

// At the same place of the screen, but clear of the ground and the plants.
Vec3 WeedRemovalMinigame::InFront(Vec3 point) const {
    // A quarter of the way to the camera: a point 20 units away is drawn at 15, on the same line
    // of sight.
    return glm::mix(point, _camera->object().position(), 0.25f);
}

Tween WeedRemovalMinigame::MoveEndOfLine(Vec3 end, double seconds) {
    // The line has two points, so the last one read here is the point 1 that is written. The end
    // must already have gone through InFront; the snap back takes it from the line itself, where
    // that is done.
    return Tweens::Value(
        *_line_renderer, [](LineRenderer& line) { return line.points().back(); },
        [](LineRenderer& line, Vec3 point) { line.SetPoint(1, point); }, end, seconds);
}

void WeedRemovalMinigame::SnapBackLineRenderer() {
    _snap_back_tween = Sequence()
                           .Append(MoveEndOfLine(_line_renderer->points().front(), 0.25).Eased(Ease::kOutCubic))
                           .Call(this, &WeedRemovalMinigame::HideLine);
}

// One pass at a time, since the camera may have moved in between.
void WeedRemovalMinigame::StartTutorialLineRenderer(int loops, Vec3 scale) {
    if (loops <= 0 || !_target_object)
        return;
    const Vec3 weed = _target_object->position();
    SetLineRenderer(weed, weed + 0.1f * scale, Color(), false);
    // A guide 1.5 units long at 2 seconds a unit takes 3 s to draw. With the two intervals a pass
    // lasts 5.75 s, and then the next begins with one loop less until none is left.
    const float seconds = glm::length(scale) * _tutorial_line_renderer_default_duration;
    _tutorial_line_renderer = Sequence()
                                  .Append(MoveEndOfLine(InFront(weed + scale), seconds).Eased(Ease::kInOutCubic))
                                  .Interval(0.25)
                                  .Call(this, &WeedRemovalMinigame::HideLine)
                                  .Interval(2.5)
                                  .OnComplete(this, [=, this] { StartTutorialLineRenderer(loops - 1, scale); });
}

void WeedRemovalMinigame::HideLine() {
    _line_renderer->object().SetActive(false);
}

void WeedRemovalMinigame::KillAnimations() {
    // Killing the guide's tween also ends its remaining loops, since each pass is started by the
    // one before.
    for (Tween* animation : {&_color_animation, &_pinch_animation, &_tutorial_line_renderer, &_snap_back_tween})
        animation->Kill();
}
