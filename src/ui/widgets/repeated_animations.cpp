/*
 * Plays animations round after round. A public method hands its start to BeginSoon, which cancels
 * what runs, waits a moment and then calls Repeat; Repeat builds a round as a sequence and builds
 * the next when that one completes. A round reads the object's present place, size or colour as
 * its state of rest, so the one before must have ended properly. That is why cancelling completes
 * a round instead of stopping it halfway.
 */
#include "ui/widgets/repeated_animations.h"

#include "engine/canvas/canvas_tweens.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/world_tweens.h"
#include "framework/routines.h"

namespace {

constexpr float kMoment = 0.1f;  // seconds

}  // namespace

void RepeatedAnimations::BeginSoon(std::function<void()> begin) {
    // A virtual call: for ObjectAnimations3D it ends the rotation and resets the scale as well.
    CancelAnimation();
    if (working())
        _beginning = RoutineHelpers::DoAfterDelay(this, kMoment, std::move(begin));
}

void RepeatedAnimations::Repeat(Tween& running, std::function<Sequence()> round) {
    running = round();
    // running is captured by reference and used long after this call returns, so it must be a
    // member of this object and never a local. round is copied, and called anew for each round.
    running.OnComplete(this, [=, this, &running] { Repeat(running, round); });
}

void RepeatedAnimations::Cancel(Tween& running) {
    // Takes the callback away first. Otherwise completing the tween would set off Repeat and start
    // another round.
    running.OnComplete();
    running.Complete();
}

void RepeatedAnimations::CancelAnimation() {
    _beginning.Stop();
    Cancel(_animation);
}

void RepeatedAnimations::Pulse() {
    BeginSoon([this] { Repeat(_animation, [this] { return OnePulse(); }); });
}

void RepeatedAnimations::Bounce() {
    BeginSoon([this] { Repeat(_animation, [this] { return OneBounce(); }); });
}

void RepeatedAnimations::BounceAfterDelay() {
    // Stops a waiting start but lets a running animation go on until Bounce cancels it. Bounce
    // waits a moment of its own, so the jump begins after about 0.2 s.
    _beginning.Stop();
    if (working())
        _beginning = RoutineHelpers::DoAfterDelay(this, kMoment, [this] { Bounce(); });
}

Sequence RepeatedAnimations::OnePulse() {
    Sequence pulse;
    pulse.Append(Tweens::Scale(object(), _distance, _up_duration).Eased(_up_ease));
    pulse.Interval(_between_interval);
    // The scale is read now, while the sequence is being built and before the object has grown, so
    // this leads back to the size at rest.
    pulse.Append(Tweens::Scale(object(), object().local_scale(), _down_duration).Eased(_down_ease));
    pulse.Interval(_after_interval);
    return pulse;
}

Sequence RepeatedAnimations::OneBounce() {
    // Read before the jump. Built in mid-air, a round would take that height for the ground, and
    // the object would climb from round to round.
    const float ground = object().local_position().y;
    Sequence bounce;
    // Squashes, leaps, lands, makes a small hop and lands again: with a _distance of 10 it rises
    // by 10 and then by 3. The scales are absolute, so a round ends at scale 1 whatever the size
    // was before.
    bounce.Append(Tweens::Scale(object(), {1.1f, 0.9f, 1}, _up_duration).Eased(_up_ease));
    bounce.Append(Tweens::LocalY(object(), ground + _distance, _up_duration).Eased(_up_ease));
    bounce.Join(Tweens::Scale(object(), {0.9f, 1.1f, 1}, _up_duration).Eased(_up_ease));
    bounce.Interval(_between_interval);
    bounce.Append(Tweens::LocalY(object(), ground, _down_duration).Eased(_down_ease));
    bounce.Join(Tweens::Scale(object(), {1.05f, 0.95f, 1}, _down_duration).Eased(_down_ease));
    bounce.Append(Tweens::LocalY(object(), ground + 0.3f * _distance, 0.5 * _up_duration).Eased(_up_ease));
    bounce.Join(Tweens::Scale(object(), 1, 0.7 * _up_duration).Eased(_down_ease));
    bounce.Append(Tweens::LocalY(object(), ground, 0.7 * _down_duration).Eased(_up_ease));
    bounce.Interval(_after_interval);
    return bounce;
}

// Defined here and not in the header, so it can be instantiated only where this body is visible,
// as in the two Blink methods below.
template <class Colored>
Sequence RepeatedAnimations::OneBlink(Colored& colored) {
    Sequence blink;
    blink.Append(Tweens::Tint(colored, _blink_color, _up_duration).Eased(_up_ease));
    blink.Append(Tweens::Tint(colored, colored.color(), _down_duration).Eased(_up_ease));
    return blink;
}

void ObjectAnimations3D::Blink() {
    BeginSoon([this] {
        if (auto* renderer = object().Get<MeshRenderer>())
            Repeat(_animation, [=, this] { return OneBlink(renderer->own_material()); });
    });
}

void ObjectAnimations3D::BounceAndRotate() {
    BeginSoon([this] {
        // Two tweens that repeat on their own: their rounds may differ in length and drift apart.
        Repeat(_animation_rotate, [this] { return OneRotation(); });
        Repeat(_animation, [this] { return OneBounce(); });
    });
}

Sequence ObjectAnimations3D::OneRotation() {
    Sequence rotation;
    rotation.Append(Tweens::Rotation(object(), FromEuler({0, 180, 0}), _rotate_duration).Eased(_up_ease));
    // Goes back to no rotation at all, not to the one the object had before.
    rotation.Append(Tweens::Rotation(object(), kNoRotation, _rotate_duration).Eased(_up_ease));
    return rotation;
}

void ObjectAnimations3D::CancelAnimation() {
    RepeatedAnimations::CancelAnimation();
    Cancel(_animation_rotate);
    // After the completions, since these set a scale of their own.
    object().SetLocalScale(1);
}

void ObjectAnimations3D::KillAnimation() {
    RepeatedAnimations::KillAnimation();
    _animation_rotate.Kill();
}

void ButtonAnimations::Started() {
    if (_sheen)
        MoveSheenToStart();
}

void ButtonAnimations::Blink() {
    BeginSoon([this] {
        if (auto* image = object().Get<Image>())
            Repeat(_animation, [=, this] { return OneBlink(*image); });
    });
}

void ButtonAnimations::Sheen() {
    BeginSoon([this] {
        if (_sheen)
            Repeat(_animation, [this] { return OneSheen(); });
    });
}

Sequence ButtonAnimations::OneSheen() {
    _sheen->SetActive(true);
    // The last round left the stripe on the far side.
    MoveSheenToStart();
    Sequence sheen;
    sheen.Append(Tweens::LocalX(*_sheen, SheenReach(), 0.6).Eased(Ease::kInOutQuad));
    sheen.Interval(2);
    return sheen;
}

void ButtonAnimations::MoveSheenToStart() {
    Vec3 place = _sheen->local_position();
    place.x = -SheenReach();
    _sheen->SetLocalPosition(place);
}

// Half of the way the stripe travels. A button 200 wide gives 250, so it runs from -250 to 250.
// The width is read again in each round.
float ButtonAnimations::SheenReach() const {
    return object().Get<Rectangle>()->width() + 50;
}
