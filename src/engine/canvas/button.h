// Buttons: to tap, to hold, and to tell a tap from a long press.
#pragma once

#include "engine/canvas/widget.h"

class Button : public Widget, public ClickHandler {
public:
    Event<> on_click;

    bool TakesClicks() const override { return interactable(); }
    void OnClick(const PointerEvent&) override;
};

// Something happens as long as a finger is down on it.
class HoldButton : public Widget {
public:
    Event<> onPointerDown;
    Event<> onPointerUp;  // also when it goes while it is held

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

protected:
    void Disabled() override;

private:
    void Release();
    bool is_down_ = false;
};

class LongPressButton : public Widget {
public:
    static constexpr double kLongPress = 0.5;  // seconds

    Event<> onPointerDown;
    Event<> onShortPress;  // let go on it before it was a long press, and without a drag
    Event<> onPointerUp;
    Event<> onPointerUpDragging;  // before the usual one

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;

private:
    bool is_down_ = false;
    double pressed_at_ = 0;
};
