/*
 * Turns presses and switches into one look and draws the sprite for it. The pointer handlers go
 * through SetHeld(), the setters store their flag, and both end in UpdateLook(), which alone sets
 * look_ and tells listeners when it differs.
 */
#include "engine/canvas/widget.h"

#include "engine/canvas/canvas.h"

void Widget::SetInteractable(bool interactable) {
    interactable_ = interactable;
    UpdateLook();
}

bool Widget::IsUsable() const {
    return interactable_ && working() && CanvasGroup::LeaveInteractable(object());
}

void Widget::SetSelected(bool selected) {
    selected_ = selected;
    UpdateLook();
}

void Widget::SetSprites(const LookSprites& sprites) {
    sprites_ = sprites;
    rectangle().Changed();
}

// --- The finger

void Widget::OnPointerDown(const PointerEvent&) {
    if (IsUsable())
        SetHeld(true, true);
}

void Widget::OnPointerMove(const PointerEvent& event) {
    // Keeps is_held_ as it was, so a press that began while the widget was unusable doesn't take
    // hold by moving.
    SetHeld(is_held_, event.is_over_pressed);
}

void Widget::OnPointerUp(const PointerEvent&) {
    SetHeld(false, false);
}

void Widget::OnPressLost(const PointerEvent&) {
    SetHeld(false, false);
}

bool Widget::TakesPointerAt(Vec2 own_point) const {
    const Rect rect = rectangle().rect();
    // Each side grows to at least 104 around the centre: 40 by 200 takes touches over 104 by 200.
    return takes_pointer && Rect::Around(rect.Center(), glm::max(rect.Size(), Vec2(kLeastTouch))).Contains(own_point);
}

// --- Its look

void Widget::SetHeld(bool held, bool finger_over) {
    is_held_ = held;
    is_finger_over_ = finger_over;
    UpdateLook();
}

void Widget::UpdateLook() {
    WidgetLook look = selected_ ? WidgetLook::kSelected : WidgetLook::kNormal;
    // Disabled wins over held, and held over selected.
    if (!interactable_)
        look = WidgetLook::kDisabled;
    else if (is_held_)
        look = is_finger_over_ ? WidgetLook::kPressed : WidgetLook::kHighlighted;
    if (look == look_)
        return;
    look_ = look;
    rectangle().Changed();
    on_look_change(look);
}

const Sprite* Widget::ShownSprite() const {
    const Sprite* of_looks[] = {nullptr, sprites_.highlighted, sprites_.pressed, sprites_.selected, sprites_.disabled};
    const Sprite* shown = of_looks[int(look_)];
    if (!shown && selected_)
        shown = sprites_.selected;
    return shown ? shown : sprite();
}

void Widget::Draw(FlatBatch& batch) const {
    if (const Sprite* shown = ShownSprite())
        Image::Draw(batch, shown);
}
