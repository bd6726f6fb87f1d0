// Animations that draw the player's eye to something in the world or on the screen. Each goes on until it is cancelled,
// and a new one takes the place of the old one.
#pragma once

#include <functional>

#include "engine/scene/routine.h"
#include "engine/scene/tween.h"

// What both kinds have in common.
class RepeatedAnimations : public Component {
public:
    Ease _up_ease{}, _down_ease{};
    float _up_duration = 0, _down_duration = 0;        // seconds
    float _between_interval = 0, _after_interval = 0;  // rests at the top and at the end
    float _distance = 0;                               // the size that a pulse reaches, or the height of a jump
    Color _blink_color{0, 0, 0, 0};

    void Pulse();
    void Bounce();
    void BounceAfterDelay();

    // It jumps to the end of its present round. One that was to begin just now doesn't come.
    virtual void CancelAnimation();
    // It stops where it is.
    virtual void KillAnimation() { _animation.Kill(); }
    virtual bool AnimationIsActive() const { return _animation.IsAlive(); }

protected:
    // Once the old animation has come to rest, and only while this works.
    void BeginSoon(std::function<void()> begin);
    void Repeat(Tween& running, std::function<Sequence()> round);
    static void Cancel(Tween& running);
    // Of a material or a picture.
    template <class Colored>
    Sequence OneBlink(Colored& colored);
    Sequence OneBounce();

    Tween _animation;

private:
    Sequence OnePulse();

    Routine _beginning;
};

class ObjectAnimations3D : public RepeatedAnimations {
public:
    float _rotate_duration = 0;  // seconds for half a turn

    void Blink();
    void BounceAndRotate();

    void CancelAnimation() override;  // it gets back its natural size, too
    void KillAnimation() override;
    bool AnimationIsActive() const override { return _animation.IsAlive() || _animation_rotate.IsAlive(); }

private:
    Sequence OneRotation();

    Tween _animation_rotate;
};

class ButtonAnimations : public RepeatedAnimations {
public:
    Ref<SceneObject> _sheen;  // a stripe of light that runs over the button; may be missing

    void Blink();
    void Sheen();

protected:
    void Started() override;

private:
    Sequence OneSheen();
    void MoveSheenToStart();
    float SheenReach() const;
};
