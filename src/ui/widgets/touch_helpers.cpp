/*
 * Moves and scales things in answer to pointers and to places sent as payloads. A drag lifts the
 * item to the topmost rectangle and gives it a parent again at its end; a press shrinks a graphic
 * and the release restores it.
 */
#include "ui/widgets/touch_helpers.h"

#include "engine/canvas/button.h"
#include "engine/render/camera.h"

void DraggableItem::OnBeginDrag(const PointerEvent&) {
    // Remembered before the parent changes. Without a call to SetParentAfterDrag the item returns
    // here.
    _parent_after_drag = object().parent();
    Rectangle* top = &rectangle();
    while (Rectangle* above = top->parent())
        top = above;
    object().SetParent(&top->object(), true);
    _image->takes_pointer = false;  // so that what lies below gets the drop
}

void DraggableItem::OnDrag(const PointerEvent& event) {
    object().SetPosition(Vec3(event.position, 0));
}

void DraggableItem::OnEndDrag(const PointerEvent&) {
    // A drop target that wants the item must have called SetParentAfterDrag by now.
    object().SetParent(_parent_after_drag, true);
    _image->takes_pointer = true;
}

SceneObject& TapReleaseAnimator::graphic() const {
    return _button ? _button->object() : object();
}

void TapReleaseAnimator::OnPointerDown(const PointerEvent&) {
    // Scales from the size at rest and not from the present one, so quick taps don't shrink it
    // further and further. Only the press asks whether the button is interactable: one disabled
    // under the finger still springs back.
    if (!_button || _button->interactable())
        ScaleTo(_tap_scale * _default_scale);
}

void TapReleaseAnimator::OnPointerUp(const PointerEvent&) {
    const Vec3 away = graphic().local_scale() - _default_scale;
    // The squared distance is compared, so 1e-10 means a difference of 0.00001 in scale.
    if (glm::dot(away, away) >= 1e-10f || _animation.IsAlive())  // a short tap ends before it has begun to shrink
        ScaleTo(_default_scale);
}

void TapReleaseAnimator::ScaleTo(Vec3 scale) {
    _animation.Kill();
    _animation = Tweens::Scale(graphic(), scale, _duration).Eased(_ease);
}

void PositionAndRotateOnScreen::SetPositionAndRotationFromScreenPosition(const Payload& place) {
    const auto& [position, rotation] = place.Get<PositionAndRotation>();
    object().SetPosition(position);
    object().SetEuler(rotation);
}

void PositionAndRotateOnScreen::SetPositionAndRotationFromScreenPositionLocal(const Payload& place) {
    const auto& [position, rotation] = place.Get<PositionAndRotation>();
    object().SetLocalPosition(position);
    object().SetLocalEuler(rotation);
}

void PositionAndRotateOnScreen::SetPositionAndRotationFromWorldPosition(const Payload& place) {
    const auto& [position, rotation] = place.Get<PositionAndRotation>();
    // Only the position is projected; the rotation passes through unchanged.
    SetPositionAndRotationFromScreenPosition(PositionAndRotation{_camera->WorldToScreen(position), rotation});
}
