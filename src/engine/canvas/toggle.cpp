#include "engine/canvas/toggle.h"

void Toggle::SetOn(bool on) {
    if (on == is_on_)
        return;
    is_on_ = on;
    SetSelected(on);
    on_change(on);
}
