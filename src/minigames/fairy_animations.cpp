/*
 * Drives a fairy's tweens through three shared slots: one for scale, one for turning and one for
 * movement. Enabling her starts the growth, which hands over to the subclass's endless loop. A
 * press clears the slots and starts a timer, and either the release or that timer decides what
 * follows. KillAnimations must run before a new phase, or the old tweens would go on pulling at
 * the same body.
 */
#include "minigames/fairy_animations.h"

#include "engine/core/random.h"

namespace {

constexpr double kLongestTap = 1.2;  // seconds

}  // namespace

// Runs at each enabling, so a reused fairy begins at zero again, whatever size the pop left her.
// The loop starts after 1.5 seconds.
void TreasureGoblinAnimationController::StartScaleInAnimation() {
    body().SetLocalScale(0);
    _animation_sequence = Sequence()
                              .Append(Tweens::Scale(body(), full_scale(), 1).Eased(Ease::kInOutCubic))
                              .Interval(0.5)
                              .OnComplete(this, &TreasureGoblinAnimationController::StartLoopingAnimation);
}

void TreasureGoblinAnimationController::OnMouseButtonDown() {
    KillAnimations();
    // Set after KillAnimations, which clears it.
    _is_pressed = true;
    _animation_sequence = Tweens::Scale(body(), body().local_scale() * 0.9f, 0.2).Eased(Ease::kInOutCubic);
    // The movement slot serves as a timer here. A release in time ends it through PopAnimation, so
    // Recover doesn't run.
    _movement_sequence = Sequence().Interval(kLongestTap).OnComplete(this, &TreasureGoblinAnimationController::Recover);
}

// The finger only dragged the garden. Pressed while she was still growing, she would even stay too small to be seen.
void TreasureGoblinAnimationController::Recover() {
    _is_pressed = false;
    _animation_sequence = Tweens::Scale(body(), full_scale(), 0.3)
                              .OnComplete(this, &TreasureGoblinAnimationController::StartLoopingAnimation);
}

// A release within the 0.2 seconds of the duck waits for its end, and a later one pops her at
// once.
void TreasureGoblinAnimationController::OnMouseButtonUp(Callback<> action_on_complete) {
    // Without a press before it, what plays may be endless.
    if (_is_pressed && _animation_sequence.IsAlive())
        _animation_sequence.OnComplete(this, [=, this] { PopAnimation(action_on_complete); });
    else
        PopAnimation(action_on_complete);
}

void TreasureGoblinAnimationController::PopAnimation(Callback<> action_on_complete) {
    KillAnimations();
    // Sizes are relative to the present one: ducked from 1 to 0.9, she swells to 1.8 and then
    // shrinks to 0. The action runs after 0.8 seconds.
    _animation_sequence = Sequence()
                              .Append(Tweens::Scale(body(), body().local_scale() * 2.0f, 0.4).Eased(Ease::kInOutCubic))
                              .Append(Tweens::Scale(body(), 0, 0.4).Eased(Ease::kInOutCubic))
                              .OnComplete(std::move(action_on_complete));
}

void TreasureGoblinAnimationController::KillAnimations() {
    _is_pressed = false;
    // Each slot is emptied before its tween is killed, so it no longer holds the old tween while
    // Kill runs.
    for (Tween* animation : {&_animation_sequence, &_rotation_sequence, &_movement_sequence})
        std::exchange(*animation, {}).Kill();
}

Vec3 TreasureGoblinAnimationController::PointNearby() {
    return {Random::Range(-0.5f, 0.5f), Random::Range(-0.25f, 0.25f), Random::Range(-0.5f, 0.5f)};
}

void BallOfLightAnimationController::StartLoopingAnimation() {
    _animation_sequence = Sequence()
                              .Append(Tweens::Scale(*_lumen, 1.4f, 2.4).Eased(Ease::kInOutCubic))
                              .Interval(0.2)
                              .Append(Tweens::Scale(*_lumen, 1, 1.6).Eased(Ease::kInOutCubic))
                              .Interval(2.1)
                              .Loops(kEndless);
    // Linear, so that the speed stays at 36 degrees a second across the seam between two turns.
    _rotation_sequence = Tweens::Turn(*_lumen, {360, 0, 0}, 10).Eased(Ease::kLinear).Loops(kEndless);
    DoMovementSequence();
}

void BallOfLightAnimationController::DoMovementSequence() {
    // Chained through OnComplete instead of looped, because each leg needs a fresh random point.
    _movement_sequence = Sequence()
                             .Append(Tweens::LocalPosition(*_lumen, PointNearby(), 10))
                             .Interval(0.25)
                             .OnComplete(this, &BallOfLightAnimationController::DoMovementSequence);
}

void LumenFairyAnimationController::DoMovementSequence() {
    Vec3 goal = PointNearby();
    // Face gets the goal in world space and LocalPosition gets it in the parent's space, hence the
    // conversion. One leg takes 6.25 seconds, 4 of them at rest.
    _movement_sequence = Sequence()
                             .Append(Tweens::Face(*_lumen_fairy, _lumen_fairy->parent()->ToWorld(goal), 0.25))
                             .Append(Tweens::LocalPosition(*_lumen_fairy, goal, 2))
                             .Interval(4)
                             .OnComplete(this, &LumenFairyAnimationController::DoMovementSequence);
}
