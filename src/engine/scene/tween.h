// Tweens: values that move by themselves for a while, and sequences of them.
//
//     fade = Tweens::Alpha(group, 0, 0.25).OnComplete(this, &Panel::HandleHidden);
//
//     Sequence pop;
//     pop.Append(Tweens::Scale(sign, 1.1f, 0.3).Eased(Ease::kInOutCubic));
//     pop.Join(Tweens::LocalY(sign, 0.1f, 0.3));
//     pop.Call(this, &Sign::ShowPrice);
//     pop.Append(Tweens::Scale(sign, 1, 0.3).Delay(0.5));
//     animation = pop.OnComplete(this, &Sign::HandleShown);
#pragma once

#include <functional>
#include <memory>
#include <type_traits>

#include "engine/core/action.h"
#include "engine/scene/ease.h"
#include "engine/scene/scene_object.h"

class Wait;
struct TweenState;

enum class Loop { kRestart, kBackAndForth, kAdd };  // kAdd: each pass goes on from the end of the one before
inline constexpr int kEndless = -1;

// A handle to a tween or a sequence. It plays from the frame on in which it was made, also on a sleeping object, until
// it ends or its target is gone. One that has ended can be started again as long as somebody holds a handle.
class Tween {
public:
    Tween() = default;              // reads as ended
    Tween(const Tween&) = default;  // never moved out of a NewTween, which still has something to do
    Tween& operator=(const Tween&) = default;

    // --- How it plays. Without an ease a tween slows down towards its end (kOutQuad), and a sequence runs evenly.

    Tween& Eased(Ease ease);
    Tween& Delay(double seconds);
    Tween& Loops(int times, Loop loop = Loop::kRestart);
    // Takes what a Callback is made of, in place of what was set before; nothing takes that off. It is called in a
    // frame's step for tweens, never inside the call that makes the tween. A lambda must not hold the tween itself.
    template <class... What>
    Tween& OnComplete(What&&... what) {
        return SetOnComplete(Callback<>(std::forward<What>(what)...));
    }

    // --- All of this is safe inside the tween's own callbacks, and does nothing to one that is gone.

    Tween& Pause();
    Tween& Play();
    // From the beginning, but from the values as they are now.
    void Restart();
    // Stops where it is, for good. OnComplete is not called.
    void Kill();
    // Jumps to its end, with all that was to happen until then.
    void Complete();

    // In a sequence it ends when it has played once, or with the sequence.
    bool IsAlive() const;    // neither ended nor killed
    bool IsPlaying() const;  // alive and not paused
    // So that a routine can wait for the end of it: co_await fade;
    operator Wait() const;

protected:
    explicit Tween(std::shared_ptr<TweenState> state);
    std::shared_ptr<TweenState> state_;

private:
    friend class Sequence;
    Tween& SetOnComplete(Callback<> callback);
};

// Tweens, pauses and calls on one time line. It takes the tweens over; an endless one plays once in it. Eased and Loops
// then go for the whole.
class Sequence : public Tween {
public:
    Sequence();

    Sequence& Append(const Tween& step);  // after the latest end so far
    Sequence& Join(const Tween& step);    // beside what was last appended
    Sequence& Insert(double at, const Tween& step);
    Sequence& Interval(double seconds);
    // Take what a Callback is made of.
    template <class... What>
    Sequence& Call(What&&... what) {
        return Append(NewCall(Callback<>(std::forward<What>(what)...)));
    }
    template <class... What>
    Sequence& CallAt(double at, What&&... what) {
        return Insert(at, NewCall(Callback<>(std::forward<What>(what)...)));
    }

private:
    static Tween NewCall(Callback<> callback);
};

// Where a value stands at each moment of its tween. Each kind of tween derives from this.
class Motion {
public:
    virtual ~Motion() = default;
    // Its time has come: reads where the value stands. `adds`: it goes on from there by as much as the last time.
    virtual void Begin(bool adds) = 0;
    // From 0 to 1, and further in passes that add.
    virtual void Show(double progress) = 0;
};

// What the functions below give. Without a length, the value is set at the end of the statement that makes the tween,
// unless it was put into a sequence there.
class NewTween : public Tween {
public:
    NewTween(Thing& target, std::unique_ptr<Motion> motion, double seconds);
    NewTween(const NewTween&) = delete;
    ~NewTween();
};

struct PerSecond {
    double units;
};
// How long it takes: some seconds, or as long as the way from here needs at PerSecond{speed}.
class Pace {
public:
    Pace(double seconds) : seconds_(seconds) {}
    Pace(PerSecond speed) : speed_(speed.units) {}
    double Seconds(double way) const { return speed_ > 0 ? way / speed_ : seconds_; }

private:
    double seconds_ = 0;
    double speed_ = 0;
};

namespace Tweens {

// Any value of a component, an object or an asset: by what reads and what sets it, which are methods, or functions that
// take the owner; or simply a public member.
//     Tweens::Value(health, &Health::value, &Health::SetValue, 12, 0.5)
//     Tweens::Value(camera, &Camera::half_height, 12, 0.5)
template <class Owner, class Get, class Set>
NewTween Value(Owner& owner, Get get, Set set, std::decay_t<std::invoke_result_t<Get&, Owner&>> end, Pace pace);
template <class Owner, class Class, class V>
NewTween Value(Owner& owner, V Class::*member, std::type_identity_t<V> end, Pace pace) {
    return Value(
        owner, member, [member](Owner& owner, const V& value) { owner.*member = value; }, end, pace);
}

// --- Where an object is. Without "local": in the world.

NewTween Position(SceneObject& object, Vec3 end, Pace pace);
NewTween X(SceneObject& object, float end, Pace pace);
NewTween Y(SceneObject& object, float end, Pace pace);
NewTween Z(SceneObject& object, float end, Pace pace);
NewTween LocalPosition(SceneObject& object, Vec3 end, Pace pace);
NewTween LocalX(SceneObject& object, float end, Pace pace);
NewTween LocalY(SceneObject& object, float end, Pace pace);
NewTween LocalZ(SceneObject& object, float end, Pace pace);
NewTween Scale(SceneObject& object, Vec3 end, double seconds);
NewTween Scale(SceneObject& object, float end, double seconds);

// The shortest way.
NewTween Rotation(SceneObject& object, Quat end, double seconds);
NewTween LocalRotation(SceneObject& object, Quat end, double seconds);
// Through the angles as given, also beyond 180 and 360. It starts from angles between 0 and 360.
NewTween LocalEuler(SceneObject& object, Vec3 degrees, double seconds);
// By so much from where it stands, about its own axes.
NewTween Turn(SceneObject& object, Vec3 degrees, double seconds);
// Towards a point, only about the vertical.
NewTween Face(SceneObject& object, Vec3 point, double seconds);
// Hops to a place in its parent's space.
NewTween Jump(SceneObject& object, Vec3 end, float height, int jumps, double seconds);

// --- There and back again. One that is killed leaves the object where it is at that moment.

// Out by the full amount, then as many swings as there are vibrations, ever smaller. Elasticity is how far those to the
// other side go: with 0 they end where it stood.
NewTween PunchScale(SceneObject& object, Vec3 amount, double seconds, int vibrations, float elasticity);
NewTween PunchPosition(SceneObject& object, Vec3 amount, double seconds, int vibrations, float elasticity);
NewTween PunchRotation(SceneObject& object, Vec3 degrees, double seconds, int vibrations, float elasticity);
// As many swings, fading out. Randomness, from 0 to 1, is how much of it is left to chance, for each axis.
NewTween ShakeScale(SceneObject& object, double seconds, float strength, int vibrations, float randomness);
// So many turns about the vertical, outwards by `speed` a second and up to `height` for half of the time, then back.
NewTween Spiral(SceneObject& object, double seconds, float speed, float turns, float height);

// --- All of them

// Those that move this object or something on it, also paused ones. What else their sequences do goes on.
void KillAllOf(const SceneObject& object);
void KillAll();
// How many play.
int Count();
// The frame's step.
void Run();

}  // namespace Tweens

// ---------------------------------------------------------------------------------------------------------------------

namespace tween_values {

template <class V>
V Between(const V& from, const V& to, double t) {
    return t == 1 ? to : from + (to - from) * float(t);
}
inline Color Between(const Color& from, const Color& to, double t) {
    return t == 1 ? to : Lerp(from, to, float(t));
}
template <class V>
double Way(const V& from, const V& to) {
    if constexpr (std::is_same_v<V, Color>)
        return 0;  // colours have no speed
    else
        return glm::distance(from, to);
}

template <class Owner, class Get, class Set, class V>
class ValueMotion final : public Motion {
public:
    ValueMotion(Owner& owner, Get get, Set set, V end) : owner_(owner), get_(get), set_(set), start_(end), end_(end) {}

    void Begin(bool adds) override {
        V now = std::invoke(get_, owner_);
        if constexpr (requires { end_ += now - start_; })
            if (adds)
                end_ += now - start_;
        start_ = now;
    }
    void Show(double progress) override { std::invoke(set_, owner_, Between(start_, end_, progress)); }

private:
    Owner& owner_;  // a tween whose target is gone is not played
    Get get_;
    Set set_;
    V start_, end_;
};

}  // namespace tween_values

template <class Owner, class Get, class Set>
NewTween Tweens::Value(Owner& owner, Get get, Set set, std::decay_t<std::invoke_result_t<Get&, Owner&>> end,
                       Pace pace) {
    using Value = std::decay_t<std::invoke_result_t<Get&, Owner&>>;
    double way = tween_values::Way<Value>(std::invoke(get, owner), end);
    return NewTween(owner, std::make_unique<tween_values::ValueMotion<Owner, Get, Set, Value>>(owner, get, set, end),
                    pace.Seconds(way));
}
