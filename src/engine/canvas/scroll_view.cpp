#include "engine/canvas/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/scene/frame_time.h"

namespace {

constexpr float kGlide = 2.5f;       // how fast a glide fades, per second
constexpr float kReturn = 10;        // and the way back from beyond an end
constexpr float kLeastSpeed = 20;    // units a second
constexpr float kRolling = 200;      // the same: so fast that nobody aims at what is on it
constexpr float kStretch = 0.5f;     // what is left of a drag just beyond an end
constexpr float kWheelNotch = 1600;  // units for each 1 of the wheel, which is ten notches

}  // namespace

ScrollView::ScrollView() {
    object().GetOrAdd<Mask>();
    content_ = rectangle().New("Content").AlongTop(0).FitHeight();
}

// --- Where it is

Vec2 ScrollView::Offset() const {
    return Vec2(content_->LocalPosition()) + content_->rect().min - viewport().rect().min;
}

Vec2 ScrollView::WayBack() const {
    Vec2 low = Offset(), hidden = HiddenSize(), high = low + hidden, way(0);
    if (horizontal)
        way.x = hidden.x <= 0 || low.x > 0 ? -low.x : std::max(-high.x, 0.0f);
    if (vertical)
        way.y = hidden.y <= 0 || high.y < 0 ? -high.y : std::min(-low.y, 0.0f);
    return way;
}

float ScrollView::Position(int axis) const {
    float hidden = HiddenSize()[axis];
    return hidden > 0 ? -Offset()[axis] / hidden : float(axis);
}

void ScrollView::SetPosition(int axis, float position) {
    Layout::UpdateAll();  // else it would count with the size from before the last change
    float hidden = HiddenSize()[axis];
    if (hidden <= 0)
        position = float(axis);  // at the top, or at the left
    Vec2 by(0);
    by[axis] = -std::clamp(position, 0.0f, 1.0f) * hidden - Offset()[axis];
    Move(by);
    speed_[axis] = 0;
}

void ScrollView::Move(Vec2 by) {
    content_->SetAnchoredPosition(content_->anchored_position() + by);
}

// --- The player's hand

void ScrollView::OnInitializePotentialDrag(const PointerEvent&) {
    speed_ = Vec2(0);
}

bool ScrollView::Follows(Vec2 way) const {
    return std::abs(way.x) > std::abs(way.y) ? horizontal : vertical;
}

bool ScrollView::IsRolling() const {
    return glm::length(speed_) > kRolling;
}

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    fingers_.push_back(event.finger);
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (std::ranges::find(fingers_, event.finger) == fingers_.end())
        return;
    Vec2 by = viewport().FromPointer(event.position) - viewport().FromPointer(event.position - event.movement);
    by *= Vec2(horizontal, vertical);
    Vec2 old_way = WayBack();
    Move(by);
    // Beyond the ends it follows the finger less and less.
    Vec2 way = WayBack(), too_far(0);
    for (int axis = 0; axis < 2; ++axis)
        if (std::abs(way[axis]) > std::abs(old_way[axis])) {
            float stretched = std::abs(way[axis]) / std::max(viewport().size()[axis], 1.0f);
            too_far[axis] = (way[axis] - old_way[axis]) * (1 - kStretch * std::max(1 - stretched, 0.0f));
        }
    Move(too_far);
    dragged_by_ += by + too_far;
}

void ScrollView::OnEndDrag(const PointerEvent& event) {
    std::erase(fingers_, event.finger);
}

void ScrollView::OnWheel(float amount) {
    speed_ = Vec2(0);
    Move(vertical ? Vec2(0, -amount * kWheelNotch) : Vec2(amount * kWheelNotch, 0));
    Move(WayBack());
}

void ScrollView::Update() {
    float seconds = FrameTime::Length();
    if (!fingers_.empty() || dragged_by_ != Vec2(0)) {  // the finger may have moved and lifted in one frame
        if (seconds > 0)
            speed_ = glm::mix(speed_, dragged_by_ / seconds, std::min(seconds * 15, 1.0f));
        dragged_by_ = Vec2(0);
        return;
    }
    Vec2 way = WayBack();
    if (way == Vec2(0) && speed_ == Vec2(0))
        return;
    Vec2 by = speed_ * seconds;
    for (int axis = 0; axis < 2; ++axis)
        if (way[axis] != 0) {
            speed_[axis] *= std::exp(-2 * kReturn * seconds);
            by[axis] += std::abs(way[axis]) < 0.5f ? way[axis] : way[axis] * (1 - std::exp(-kReturn * seconds));
        } else {
            speed_[axis] *= std::exp(-kGlide * seconds);
        }
    if (glm::length(speed_) < kLeastSpeed)
        speed_ = Vec2(0);
    Move(by);
}
