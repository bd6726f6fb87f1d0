// A window onto something larger, which the player drags under it.
#pragma once

#include "engine/canvas/graphic.h"
#include "engine/canvas/pointer_events.h"

// It takes the drags of all that lies in it; a component that has drags of its own can hand them on to it. What it
// holds glides on when let go, and comes back softly from beyond its ends.
//
//     Rectangle& rows = card.New("List").Fill(28).Add<ScrollView>().content().AsColumn(22);
//     rows.New("Quest").SetHeight(330);
class ScrollView : public Graphic, public DragHandler, public WheelHandler {
public:
    ScrollView();

    Rectangle& viewport() const { return rectangle(); }
    // As wide as the viewport, and as high as its layout wants to be. One that scrolls sideways is set up with
    // content().AlongLeft(0).FitWidth().
    Rectangle& content() const { return *content_; }
    bool horizontal = false, vertical = true;

    // 1 is the upper end, and the right one. Setting stops the glide.
    float vertical_position() const { return Position(1); }
    float horizontal_position() const { return Position(0); }
    void SetVerticalPosition(float position) { SetPosition(1, position); }
    void SetHorizontalPosition(float position) { SetPosition(0, position); }

    void OnInitializePotentialDrag(const PointerEvent&) override;
    bool Follows(Vec2 way) const override;
    bool IsRolling() const override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;
    void OnWheel(float amount) override;

private:
    void Update() override;
    void Disabled() override { fingers_.clear(); }

    float Position(int axis) const;
    void SetPosition(int axis, float position);
    void Move(Vec2 by);

    // From the lower edge of the viewport up to that of the content, and from the left one to the right.
    Vec2 Offset() const;
    Vec2 HiddenSize() const { return content_->size() - viewport().size(); }
    // From where the content is to where it may rest.
    Vec2 WayBack() const;

    Ref<Rectangle> content_;
    std::vector<int> fingers_;  // that drag it
    Vec2 dragged_by_{0};        // in this frame
    Vec2 speed_{0};             // units a second
};
