// Layouts place the children of their rectangle: those that are awake, in their order. They run at the end of a frame,
// once, and only after something has changed.
//
//     class Stairs : public Layout {
//         void Arrange() override {
//             Vec2 place(padding().left, padding().top);
//             for (Rectangle* child : children()) {
//                 PlaceChild(*child, place, child->size());
//                 place += child->size();
//             }
//         }
//     };
#pragma once

#include <vector>

#include "engine/canvas/element.h"

class Layout : public Element {
public:
    static constexpr Kind kKind = kLayout;

    const Margins& padding() const { return padding_; }
    void SetPadding(Margins padding) { Change(padding_, padding); }
    // Where the children are when there is room to spare.
    Vec2 align() const { return align_; }
    void SetAlign(Vec2 spot) { Change(align_, spot); }

    // Does at once what all layouts have to do.
    static void UpdateAll();

protected:
    explicit Layout(Vec2 align = Spot::kTop) : Element(kLayout), align_(align) {}

    // Calls PlaceChild for each of the children.
    virtual void Arrange() = 0;
    // The size that suits the children, with the padding, if there is this much width. For rectangles that fit them.
    virtual Vec2 Measure(float) { return rectangle().size(); }

    const std::vector<Rectangle*>& children();
    // Counted from the upper left corner. A child that fills its parent still does so afterwards, with margins.
    void PlaceChild(Rectangle& child, Vec2 from_top_left, Vec2 size);

    template <class Value>
    void Change(Value& value, const Value& to) {
        if (value == to)
            return;
        value = to;
        rectangle().ContentChanged();
    }

private:
    friend class Rectangle;

    Margins padding_;
    Vec2 align_;
    std::vector<Rectangle*> children_;
    uint32_t known_children_ = 0;
};

// Children one after the other; see Rectangle::AsRow.
class Line : public Layout {
public:
    float spacing() const { return spacing_; }
    void SetSpacing(float spacing) { Change(spacing_, spacing); }

protected:
    Line(int axis, Vec2 align) : Layout(align), axis_(axis) {}

private:
    Vec2 Measure(float room) override;
    void Arrange() override;

    struct Room {
        float taken = 0;  // by children that have a size, and by the gaps
        float left = 0;
        int sharers = 0;  // those that fill the line
    };
    Room Divide(Vec2 inner);
    Vec2 SizeOf(Rectangle& child, Vec2 inner, Room& room);

    int axis_;
    float spacing_ = 0;
};

struct Row : Line {
    Row() : Line(0, Spot::kLeft) {}
};
struct Column : Line {
    Column() : Line(1, Spot::kTop) {}
};

// Cells of one size, from left to right and from top to bottom, as many beside one another as there is room for.
class Grid : public Layout {
public:
    Vec2 cell_size() const { return cell_size_; }
    void SetCellSize(Vec2 size) { Change(cell_size_, size); }
    Vec2 spacing() const { return spacing_; }
    void SetSpacing(Vec2 spacing) { Change(spacing_, spacing); }

private:
    Vec2 Measure(float room) override;
    void Arrange() override;
    int ColumnsIn(float inner_width);

    Vec2 cell_size_{100};
    Vec2 spacing_{0};
};

// Breaks the text of a rectangle that fits it, while it is switched on. Narrower ones stay as they are.
class WidthLimit : public Element {
public:
    static constexpr Kind kKind = kWidthLimit;
    WidthLimit() : Element(kWidthLimit) {}

    float width() const { return width_; }
    void SetWidth(float width);

private:
    float width_ = 600;
};
