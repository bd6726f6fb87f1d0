// A value that the player chooses by dragging a knob, or one that is only shown.
#pragma once

#include "engine/canvas/widget.h"

// Not interactable, it is a display.
class Slider : public Widget, public DragHandler {
public:
    // Kept between the lowest and the highest.
    float value() const { return value_; }
    void SetValue(float value);
    float lowest() const { return lowest_; }
    void SetLowest(float lowest);
    float highest() const { return highest_; }
    void SetHighest(float highest);
    bool whole() const { return whole_; }
    void SetWhole(bool whole);  // only whole numbers
    // Whoever has changed it.
    Event<float> on_change;

    // What shows the value: the image fills up to it, and the middle of the knob stands there. Each can be missing.
    void SetParts(Image* bar, Rectangle* knob);

    void OnPointerDown(const PointerEvent& event) override;
    // An upright swipe is meant for the list that it lies in, and a lost finger has chosen nothing.
    void OnPressLost(const PointerEvent& event) override;
    bool Follows(Vec2 way) const override;
    void OnDrag(const PointerEvent& event) override;

private:
    void MoveTo(const PointerEvent& event);
    void Show();

    float value_ = 0, lowest_ = 0, highest_ = 1;
    float value_before_press_ = 0;
    bool whole_ = false;
    Ref<Image> bar_;
    Ref<Rectangle> knob_;
};
