/*
 * Flips its state at each click but a double tap, and reports real changes.
 */
#include "engine/canvas/toggle.h"

void Toggle::OnClick(const PointerEvent&) {
    if (!PointerEvents::IsDoubleTap())
        SetOn(!is_on_);
}

void Toggle::SetOn(bool on) {
    if (on == is_on_)
        return;
    is_on_ = on;
    SetSelected(on);
    on_change(on);
}
