// What fingers do to things on the screen besides pressing them, and where such things are put.
#pragma once

#include "engine/canvas/element.h"
#include "engine/canvas/pointer_events.h"
#include "engine/core/payload.h"
#include "engine/scene/tween.h"

class Button;
class Camera;
class Image;

// Follows the finger over everything else, and goes back when it is let go.
// In no scene.
class DraggableItem : public Element, public DragHandler {
public:
    Ref<Image> _image;
    NEEDS(_image);

    // Where it goes instead. Whatever it is dropped on can call this.
    void SetParentAfterDrag(SceneObject* parent) { _parent_after_drag = parent; }

    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

private:
    Ref<SceneObject> _parent_after_drag;
};

// Beside a button: it shrinks under the finger and springs back.
class TapReleaseAnimator : public Element, public PressHandler {
public:
    Ref<Button> _button;  // what shrinks; without one, this object itself
    float _tap_scale = 0.9f;
    float _duration = 0.06f;  // seconds
    Ease _ease = Ease::kInOutCubic;

    // Its size at rest.
    void SetDefaultScale(Vec3 scale) { _default_scale = scale; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

protected:
    void Created() override { _default_scale = graphic().local_scale(); }

private:
    SceneObject& graphic() const;
    void ScaleTo(Vec3 scale);

    Tween _animation;
    Vec3 _default_scale{1};
};

struct PositionAndRotation {
    Vec3 position{0};
    Vec3 rotation{0};  // degrees
};

// Goes where channels send it. All take a PositionAndRotation.
class PositionAndRotateOnScreen : public Component {
public:
    Ref<Camera> _camera;

    void SetPositionAndRotationFromScreenPosition(const Payload& place);
    void SetPositionAndRotationFromScreenPositionLocal(const Payload& place);
    void SetPositionAndRotationFromWorldPosition(const Payload& place);  // over something in the world
};
