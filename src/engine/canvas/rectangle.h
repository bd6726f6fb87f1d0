// Where interface objects sit in their parent, and how large they are. A panel is written as it will look:
//
//     Rectangle& card = screen.New("Quests").Fill({28, 196, 28, 296});
//     card.New("Title").AlongTop(152, {40, 0, 160, 0}).Add<Label>().SetText("Quests");
//     card.New("Close").At(Spot::kTopRight, {104, 104}, {24, 24}).Add<Button>();
//     Rectangle& list = card.New("List").Fill({28, 152, 28, 28}).AsColumn(22);
//     list.New("Quest").SetHeight(330);
#pragma once

#include "engine/scene/scene_object.h"

class Element;

// Points of a rectangle: x from its left edge to the right one, y from the lower edge to the upper one.
namespace Spot {
inline constexpr Vec2 kTopLeft{0, 1}, kTop{0.5f, 1}, kTopRight{1, 1};
inline constexpr Vec2 kLeft{0, 0.5f}, kCenter{0.5f, 0.5f}, kRight{1, 0.5f};
inline constexpr Vec2 kBottomLeft{0, 0}, kBottom{0.5f, 0}, kBottomRight{1, 0};
}  // namespace Spot

// One number for all sides, or those of the sides and of top and bottom, or all four.
struct Margins {
    constexpr Margins(float all = 0) : Margins(all, all) {}
    constexpr Margins(float sides, float top_and_bottom) : Margins(sides, top_and_bottom, sides, top_and_bottom) {}
    constexpr Margins(float left, float top, float right, float bottom)
        : left(left), top(top), right(right), bottom(bottom) {}
    bool operator==(const Margins&) const = default;

    float left, top, right, bottom;
};

// All lengths are canvas units. A new rectangle fills its parent. Its size is right at once, whatever was changed; only
// what a layout does comes at the end of the frame, or with Layout::UpdateAll.
class Rectangle final : public Placement {
public:
    Rectangle();
    // None for an object of the world.
    static Rectangle* Of(const SceneObject& object) { return static_cast<Rectangle*>(object.placement()); }

    // --- To lay out a screen. Each gives the rectangle back.

    Rectangle& New(std::string name);  // a child
    template <class T>
    T& Add() {
        return object().Add<T>();
    }

    Rectangle& Fill(Margins margins = 0);
    // In a corner, at an edge or in the middle. The distance counts inwards from the edges that it touches, and where
    // it touches none, to the right and up.
    Rectangle& At(Vec2 spot, Vec2 size, Vec2 distance = Vec2(0));
    // A strip along one edge. The margin on the other side of it has no meaning.
    Rectangle& AlongTop(float height, Margins margins = 0);
    Rectangle& AlongBottom(float height, Margins margins = 0);
    Rectangle& AlongLeft(float width, Margins margins = 0);
    Rectangle& AlongRight(float width, Margins margins = 0);

    // Its children follow one another. Where a child fills its parent, it gets the whole width or height, or a share of
    // what the others leave; else it keeps its size.
    Rectangle& AsRow(float spacing = 0, Margins padding = 0, Vec2 align = Spot::kLeft);
    Rectangle& AsColumn(float spacing = 0, Margins padding = 0, Vec2 align = Spot::kTop);
    Rectangle& AsGrid(Vec2 cell_size, Vec2 spacing = Vec2(0), Margins padding = 0, Vec2 align = Spot::kTop);

    // So large from now on, whatever its parent does. It grows away from the edge at which it hangs.
    Rectangle& SetWidth(float width);
    Rectangle& SetHeight(float height);
    Rectangle& SetSize(Vec2 size);
    // As large as its text, or as its children in their layout. A WidthLimit breaks long texts.
    Rectangle& FitWidth() { return FitContent(0); }
    Rectangle& FitHeight() { return FitContent(1); }
    Rectangle& Fit() { return FitWidth().FitHeight(); }
    // The layout of its parent leaves it out.
    Rectangle& StandFree();

    // --- What it is

    Vec2 size() const;
    float width() const { return size().x; }
    float height() const { return size().y; }
    // In its own space, where the pivot is the origin.
    Rect rect() const;
    bool Contains(Vec2 own_point) const { return rect().Contains(own_point); }
    Vec3 InWorld(Vec2 spot) const;  // a corner, say
    // The own point under a pixel of the screen, and back. Seen from the side it has none, and gives one far away.
    Vec2 FromPointer(Vec2 pixel) const;
    Vec2 ToPointer(Vec2 own_point) const;
    Vec2 SpotUnder(Vec2 pixel) const;
    Vec2 Under(const Ray& ray) const;

    // --- How it hangs in its parent

    // Points of the parent, as parts of its size. Where the two are apart, it grows with its parent.
    Vec2 anchor_min() const { return anchor_min_; }
    Vec2 anchor_max() const { return anchor_max_; }
    void SetAnchors(Vec2 min, Vec2 max);
    void SetAnchors(Vec2 spot) { SetAnchors(spot, spot); }
    // The spot that it is placed, turned and scaled by: the middle, as long as nobody says otherwise.
    Vec2 pivot() const { return pivot_; }
    void SetPivot(Vec2 spot);
    // From the anchors to the pivot.
    Vec2 anchored_position() const { return position_; }
    void SetAnchoredPosition(Vec2 position);
    // How much larger it is than the space between the anchors.
    Vec2 size_delta() const { return size_delta_; }
    void SetSizeDelta(Vec2 size);
    // From the lower left anchor to its own lower left corner, and the same at the upper right.
    Vec2 offset_min() const { return position_ - pivot_ * size_delta_; }
    Vec2 offset_max() const { return position_ + (Vec2(1) - pivot_) * size_delta_; }
    void SetOffsets(Vec2 min, Vec2 max);

    // None when its object's parent has no rectangle.
    Rectangle* parent() const;
    Vec3 LocalPosition() const override;
    void SetLocalPosition(Vec3 position) override;

    // --- For what lays out and draws

    // What it holds would like another size.
    void ContentChanged();
    // It looks different, or something below it does.
    void Changed();
    bool HasChanged() const { return changed_before_ == next_drawing_; }
    bool HasChangedSince(uint32_t drawing) const { return changed_before_ >= drawing; }
    static uint32_t NextDrawing() { return next_drawing_; }
    static void AllAreDrawn() { ++next_drawing_; }

    // The working element of this kind on its object; of several, the first.
    template <class T>
    T* Find() const;
    // All of them.
    template <class T, class Function>
    void ForEach(Function function) const;
    // It has a canvas, and that is off.
    bool IsSwitchedOff() const;
    // It is one of those that its parent's layout places.
    bool IsLaidOut() const { return PlacedBy(); }

private:
    friend class Element;
    friend class Layout;
    friend class Line;

    void Destroyed() override;
    void ChildrenChanged() override;
    void WorkChanged() override;
    void ObjectChanged() override { Changed(); }

    Rectangle& Hang(Vec2 anchor_min, Vec2 anchor_max, Vec2 offset_min, Vec2 offset_max);
    void MovePivot(int axis, float to);  // and nothing else
    Rectangle& SetFixed(int axis, float size);
    Rectangle& FitContent(int axis);
    Vec2 AnchorPoint() const;  // in the parent's space
    void Place(Vec2 position, Vec2 size_delta);
    void SizeChanged(bool width, bool height);

    bool IsStretched(int axis) const { return anchor_min_[axis] != anchor_max_[axis]; }
    Rectangle* PlacedBy() const;  // the parent, if it has a layout that takes this one
    void TellLayout();            // that the size was set by somebody else
    bool HangsOnContent(int axis) const;
    // The size that suits it, if there is so much width.
    Vec2 Measure(float room);
    void WaitForLayout();
    void LayOut();

    static constexpr float kNotMeasured = -1;
    static inline uint32_t next_drawing_ = 1;

    Vec2 anchor_min_{0}, anchor_max_{1};
    Vec2 pivot_{0.5f};
    Vec2 position_{0};
    Vec2 size_delta_{0};
    float z_ = 0;

    bool fits_[2] = {false, false};
    bool stands_free_ = false;
    bool waits_for_layout_ = false;
    uint32_t changed_before_ = 0;
    uint32_t children_changes_ = 1;
    float measured_room_ = kNotMeasured;
    Vec2 measured_{0};

    Element* elements_ = nullptr;  // of its object, in the order of their making
    uint32_t element_kinds_ = 0;
};
