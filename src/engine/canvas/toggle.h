// Switches and tick boxes.
#pragma once

#include "engine/canvas/widget.h"

// While it is on, it has the selected look.
class Toggle : public Widget, public ClickHandler {
public:
    bool is_on() const { return is_on_; }
    void SetOn(bool on);
    // Whoever has changed it.
    Event<bool> on_change;

    bool TakesClicks() const override { return interactable(); }
    void OnClick(const PointerEvent&) override;

private:
    bool is_on_ = false;
};
