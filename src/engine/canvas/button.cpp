/*
 * Turns the pointer calls of Widget into events. The two buttons that can be held let Widget
 * handle a press first and go on only if it then counts as held. is_down_ remembers that, so an
 * onPointerUp is raised only after an onPointerDown.
 */
#include "engine/canvas/button.h"

#include "engine/scene/frame_time.h"

void Button::OnClick(const PointerEvent&) {
    on_click();
}

void HoldButton::OnPointerDown(const PointerEvent& event) {
    Widget::OnPointerDown(event);
    if (!is_held())
        return;
    is_down_ = true;
    onPointerDown();
}

void HoldButton::OnPointerUp(const PointerEvent& event) {
    Widget::OnPointerUp(event);
    Release();
}

void HoldButton::Disabled() {
    Widget::Disabled();
    Release();
}

void HoldButton::Release() {
    // The flag falls before the event, so a listener that disables the button doesn't raise it
    // twice.
    if (std::exchange(is_down_, false))
        onPointerUp();
}

void LongPressButton::OnPointerDown(const PointerEvent& event) {
    Widget::OnPointerDown(event);
    if (!is_held())
        return;
    is_down_ = true;
    pressed_at_ = FrameTime::Now();
    onPointerDown();
}

void LongPressButton::OnPointerUp(const PointerEvent& event) {
    // Asked before Widget handles the release, which may end the hold.
    const bool is_over = is_held() && is_finger_over();
    Widget::OnPointerUp(event);
    if (!std::exchange(is_down_, false))
        return;
    if (event.is_drag)
        onPointerUpDragging();
    else if (is_over && IsUsable() && FrameTime::Now() - pressed_at_ < kLongPress)
        onShortPress();
    onPointerUp();
}
