// The player's finger on the world, on the camera's object: it drags the ground along, zooms, and taps what stands
// there.
#pragma once

#include "engine/core/action.h"
#include "engine/scene/tween.h"

class Camera;
class Collider;

class Hand : public Component {
public:
    float nearest = 12, farthest = 120;  // from the middle of the view

    // What was tapped, and where. Colliders stand for what can be tapped.
    Action<SceneObject&, Vec3> tapped;

    void LookAt(Vec3 point);
    void SetDistance(float distance);
    void FlyTo(Vec3 point, float distance);

protected:
    void Started() override;
    void Update() override;

private:
    void Zoom(float factor);
    void Drag();
    void Tap();
    // Where a pixel meets the ground.
    Vec3 GroundAt(Vec2 pixel) const;
    void Place();

    Ref<Camera> camera_;
    Vec3 middle_{0};
    float distance_ = 34;
    Tween flight_;
    Vec3 held_{0};  // the place on the ground under the finger
    Vec2 pressed_at_{0};
    bool is_down_ = false, is_dragging_ = false;
};
