/*
 * Turns a finger's place along the rectangle into a value, and shows that value as bar fill and
 * knob position. Presses, drags and changed bounds all go through SetValue, which redraws before
 * it tells listeners of a real change. A press keeps the earlier value, so losing it can undo the
 * move.
 */
#include "engine/canvas/slider.h"

#include <algorithm>
#include <cmath>

void Slider::SetValue(float value) {
    if (whole_)
        value = std::round(value);
    // The lowest wins if the bounds cross for a while: raising it to 5 under a highest of 1 gives
    // 5.
    value = std::max(std::min(value, highest_), lowest_);
    const bool has_changed = value != value_;
    value_ = value;
    Show();
    if (has_changed)
        on_change(value);
}

void Slider::SetLowest(float lowest) {
    lowest_ = lowest;
    SetValue(value_);
}

void Slider::SetHighest(float highest) {
    highest_ = highest;
    SetValue(value_);
}

void Slider::SetWhole(bool whole) {
    whole_ = whole;
    SetValue(value_);
}

void Slider::SetParts(Image* bar, Rectangle* knob) {
    bar_ = bar;
    knob_ = knob;
    Show();
}

void Slider::Show() {
    // A value of 3 between 2 and 6 gives 0.25; an empty range gives 0 instead of dividing by zero.
    const float range = highest_ - lowest_, part = range > 0 ? (value_ - lowest_) / range : 0;
    if (bar_)
        bar_->SetFill(part);
    if (knob_)
        knob_->SetAnchors({part, 0.5f});
}

void Slider::OnPointerDown(const PointerEvent& event) {
    Widget::OnPointerDown(event);
    value_before_press_ = value_;
    MoveTo(event);
}

void Slider::OnPressLost(const PointerEvent& event) {
    if (is_held())
        SetValue(value_before_press_);
    Widget::OnPressLost(event);
}

bool Slider::Follows(Vec2 way) const {
    return std::abs(way.x) > std::abs(way.y);
}

void Slider::OnDrag(const PointerEvent& event) {
    MoveTo(event);
}

void Slider::MoveTo(const PointerEvent& event) {
    if (!is_held() || !IsUsable())
        return;
    const Rect rect = rectangle().rect();
    const float part = (rectangle().FromPointer(event.position).x - rect.min.x) / std::max(rect.Size().x, 1.f);
    SetValue(lowest_ + std::clamp(part, 0.f, 1.f) * (highest_ - lowest_));
}
