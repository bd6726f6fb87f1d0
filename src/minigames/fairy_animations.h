// How a visitor moves: she grows out of nothing, floats about, ducks under a finger, and pops when it lets go.
#pragma once

#include "engine/scene/tween.h"

class TreasureGoblinAnimationController : public Component {
public:
    // When no release follows, she soon floats on.
    virtual void OnMouseButtonDown();
    // The action runs when nothing is left of her.
    virtual void OnMouseButtonUp(Callback<> action_on_complete);

protected:
    void Enabled() override { StartScaleInAnimation(); }
    void Disabled() override { KillAnimations(); }

    // What moves: an object below this one.
    virtual SceneObject& body() const = 0;
    virtual Vec3 full_scale() const { return Vec3(1); }
    virtual void StartLoopingAnimation() = 0;
    static Vec3 PointNearby();

    Tween _animation_sequence, _rotation_sequence, _movement_sequence;

private:
    void StartScaleInAnimation();
    void Recover();
    void PopAnimation(Callback<> action_on_complete);
    void KillAnimations();

    bool _is_pressed = false;
};

// It pulses, spins and drifts.
// In no scene: the game uses LumenFairyAnimationController.
class BallOfLightAnimationController : public TreasureGoblinAnimationController {
public:
    Ref<SceneObject> _lumen;
    NEEDS(_lumen);

private:
    SceneObject& body() const override { return *_lumen; }
    void StartLoopingAnimation() override;
    void DoMovementSequence();
};

// She turns to a point nearby, flies there, and rests.
class LumenFairyAnimationController : public TreasureGoblinAnimationController {
public:
    Ref<SceneObject> _lumen_fairy;
    NEEDS(_lumen_fairy);

private:
    void Created() override { _starting_scale = _lumen_fairy->local_scale(); }
    SceneObject& body() const override { return *_lumen_fairy; }
    Vec3 full_scale() const override { return _starting_scale; }
    void StartLoopingAnimation() override { DoMovementSequence(); }
    void DoMovementSequence();

    Vec3 _starting_scale{1};
};
