/*
 * Collects rectangles whose content, size or children have changed, then sizes and arranges them
 * in one go. Changes drop old measurements where needed and queue the rectangles, parents before
 * their children. UpdateAll lets those in the queue fit their content and place their children,
 * which may queue these in turn. Measuring goes down from a rectangle through its layout to the
 * graphics, and the last result is kept until the content changes.
 */
#include "engine/canvas/layout.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/canvas/graphic.h"
#include "engine/scene/life_cycle.h"

namespace {

constexpr float kAnySize = std::numeric_limits<float>::infinity();

std::vector<Ref<Rectangle>> waiting;

Vec2 Around(const Margins& padding) {
    return {padding.left + padding.right, padding.top + padding.bottom};
}

}  // namespace

// --- All layouts

const std::vector<Rectangle*>& Layout::children() {
    // The list is only gathered again when the rectangle's counter has moved on, which
    // ChildrenChanged sees to.
    if (known_children_ == rectangle().children_changes_)
        return children_;
    known_children_ = rectangle().children_changes_;
    children_.clear();
    for (int i = 0; i < object().ChildCount(); ++i) {
        SceneObject& child = object().Child(i);
        auto* rectangle = Rectangle::Of(child);
        if (rectangle && child.active() && !rectangle->stands_free_)
            children_.push_back(rectangle);
    }
    return children_;
}

void Layout::PlaceChild(Rectangle& child, Vec2 from_top_left, Vec2 size) {
    Vec2 room = rectangle().size();
    // Turns a distance from the top into one from the bottom: in a room 100 high, a child of 20
    // that is 10 from the top has its corner at 70.
    Vec2 corner(from_top_left.x, room.y - from_top_left.y - size.y);
    // A child's position counts from this point between its anchors, and its size from their span.
    // So one stretched over 300 that gets 280 is placed with -20, and still stretches.
    Vec2 anchor = glm::mix(child.anchor_min_, child.anchor_max_, child.pivot_) * room;
    child.Place(corner + child.pivot_ * size - anchor, size - (child.anchor_max_ - child.anchor_min_) * room);
}

// --- Rows and columns

Line::Room Line::Divide(Vec2 inner) {
    // Three children have two gaps. The 1 keeps the unsigned count from wrapping round when there
    // are none.
    Room room{.taken = spacing_ * float(std::max<size_t>(children().size(), 1) - 1)};
    for (Rectangle* child : children())
        if (child->IsStretched(axis_))
            ++room.sharers;
        else
            room.taken += child->Measure(inner.x)[axis_];
    room.left = std::max(inner[axis_] - room.taken, 0.0f);
    return room;
}

Vec2 Line::SizeOf(Rectangle& child, Vec2 inner, Room& room) {
    if (!child.IsStretched(axis_))
        return child.Measure(inner.x);
    // Not a division by zero: Divide has counted this child among the sharers.
    float share = room.left / float(room.sharers);
    // Nothing can be shared out then, so the child gets what it needs, and in a row the next one
    // is measured with what is left.
    if (child.HangsOnContent(axis_)) {  // the line is as long as it needs to be
        Vec2 size = child.Measure(axis_ == 0 ? room.left : inner.x);
        room.left -= size[axis_];
        return size;
    }
    Vec2 size = child.Measure(axis_ == 0 ? share : inner.x);
    size[axis_] = share;
    return size;
}

Vec2 Line::Measure(float width) {
    Vec2 inner = Vec2(width, kAnySize) - Around(padding()), size(0);
    Room room = Divide(inner);
    for (Rectangle* child : children()) {
        Vec2 own = SizeOf(*child, inner, room);
        size[1 - axis_] = std::max(size[1 - axis_], own[1 - axis_]);
        // Divide leaves stretched children out of what is taken, so they are added here once their
        // size is known.
        if (child->HangsOnContent(axis_) && child->IsStretched(axis_))
            room.taken += own[axis_];
    }
    size[axis_] = room.taken;
    return size + Around(padding());
}

void Line::Arrange() {
    Vec2 inner = rectangle().size() - Around(padding());
    Room room = Divide(inner);
    Vec2 align(this->align().x, 1 - this->align().y);  // places count from the upper left here
    Vec2 place(padding().left, padding().top);
    // With sharers there is nothing to spare, as they fill the line.
    if (room.sharers == 0)
        place[axis_] += room.left * align[axis_];
    int across = 1 - axis_;
    for (Rectangle* child : children()) {
        Vec2 size = SizeOf(*child, inner, room);
        if (child->IsStretched(across))
            size[across] = inner[across];
        Vec2 own = place;
        // A child of 40 in 100 starts at 30 when it is centred.
        own[across] += (inner[across] - size[across]) * align[across];
        PlaceChild(*child, own, size);
        place[axis_] += size[axis_] + spacing_;
    }
}

// --- Grids

int Grid::ColumnsIn(float inner_width) {
    // One more gap is added because the last cell has none behind it: for cells of 100 with gaps
    // of 10, a width of 320 gives 330 / 110 = 3 columns. The hundredth makes up for rounding.
    float fitting = std::floor((inner_width + spacing_.x + 0.01f) / std::max(cell_size_.x + spacing_.x, 1.0f));
    // Without a limit to the width, all children stand in one row; this also makes infinity a
    // number that an int can hold.
    return int(std::clamp(fitting, 1.0f, float(std::max<size_t>(children().size(), 1))));
}

Vec2 Grid::Measure(float width) {
    int columns = ColumnsIn(width - Around(padding()).x);
    // Rounded up: 7 cells in 3 columns need 3 rows.
    int rows = (int(children().size()) + columns - 1) / columns;
    // An empty grid has no rows, and would otherwise be a gap less than nothing high.
    return glm::max(Vec2(columns, rows) * (cell_size_ + spacing_) - spacing_, Vec2(0)) + Around(padding());
}

void Grid::Arrange() {
    Vec2 spare = rectangle().size() - Measure(rectangle().width());
    Vec2 start = Vec2(padding().left, padding().top) + glm::max(spare, Vec2(0)) * Vec2(align().x, 1 - align().y);
    int columns = ColumnsIn(rectangle().width() - Around(padding()).x);
    for (int i = 0; i < int(children().size()); ++i)
        PlaceChild(*children()[size_t(i)], start + Vec2(i % columns, i / columns) * (cell_size_ + spacing_),
                   cell_size_);
}

void WidthLimit::SetWidth(float width) {
    width_ = width;
    rectangle().ContentChanged();
}

// --- What rectangles have to do with layouts

void Layout::UpdateAll() {
    // Counted by index, as joining may move the vector's storage.
    for (size_t i = 0; i < waiting.size(); ++i)  // what is placed may have children to place: it joins the end
        if (Rectangle* rectangle = waiting[i]) {
            LifeCycle::Try(*rectangle, "laid out", [=] { rectangle->LayOut(); });
            // Only cleared afterwards, so that what the rectangle reports about itself while it is
            // laid out doesn't queue it again.
            rectangle->waits_for_layout_ = false;
        }
    waiting.clear();
}

void Rectangle::LayOut() {
    if (!object().awake())
        return;
    // Its own size comes first, because Arrange divides it among the children. Where a parent's
    // layout places it, that one decides the size.
    if ((fits_[0] || fits_[1]) && !PlacedBy()) {
        Vec2 content = Measure(fits_[0] ? kAnySize : width());
        Place(position_, {fits_[0] ? content.x : size_delta_.x, fits_[1] ? content.y : size_delta_.y});
    }
    if (Layout* layout = Find<Layout>())
        layout->Arrange();
}

void Rectangle::WaitForLayout() {
    if (waits_for_layout_ || !object().awake() || !(fits_[0] || fits_[1] || Find<Layout>()))
        return;
    waits_for_layout_ = true;
    waiting.push_back(*this);
}

void Rectangle::ContentChanged() {
    measured_room_ = kNotMeasured;
    // Parents first: what they give their children may be all that these need.
    if (Rectangle* parent = PlacedBy(); parent && (HangsOnContent(0) || HangsOnContent(1)))
        parent->ContentChanged();
    WaitForLayout();
}

// Only stretched children change along with it, and only on the axes that have changed; the others
// keep their size, and so does all below them.
void Rectangle::SizeChanged(bool width, bool height) {
    WaitForLayout();
    for (int i = 0; i < object().ChildCount(); ++i)
        if (auto* child = Rectangle::Of(object().Child(i)))
            if (bool wider = width && child->IsStretched(0), higher = height && child->IsStretched(1); wider || higher)
                child->SizeChanged(wider, higher);
}

void Rectangle::ChildrenChanged() {
    ++children_changes_;
    Changed();
    ContentChanged();
}

void Rectangle::WorkChanged() {
    Changed();
    ContentChanged();
}

Vec2 Rectangle::Measure(float room) {
    Vec2 size(IsStretched(0) ? 0 : size_delta_.x, IsStretched(1) ? 0 : size_delta_.y);
    bool hangs[2] = {HangsOnContent(0), HangsOnContent(1)};
    if (!hangs[0] && !hangs[1])
        return size;
    // With a width of its own, that one decides where a text breaks, and not the one on offer.
    if (!hangs[0] && !IsStretched(0))
        room = size_delta_.x;
    if (WidthLimit* limit = Find<WidthLimit>())
        room = std::min(room, limit->width());
    // One result is kept, for one width. Asking with another measures again.
    if (room != measured_room_) {
        Vec2 content(0);
        if (Layout* layout = Find<Layout>())
            content = layout->Measure(room);
        else
            ForEach<Graphic>([&](Graphic& graphic) { content = glm::max(content, graphic.ContentSize(room)); });
        // Whole units, so that sums are exact. Else a text could miss the room for its last word by a hair.
        measured_ = glm::ceil(content);
        measured_room_ = room;
    }
    for (int axis = 0; axis < 2; ++axis)
        if (hangs[axis])
            size[axis] = measured_[axis];
    return size;
}

Rectangle* Rectangle::PlacedBy() const {
    Rectangle* parent = stands_free_ ? nullptr : this->parent();
    return parent && parent->Find<Layout>() ? parent : nullptr;
}

// For changes to the place it takes up among its siblings; its own measurement stays valid.
void Rectangle::TellLayout() {
    if (Rectangle* parent = PlacedBy())
        parent->ContentChanged();
}

// A stretched axis depends on the parent's. So the question goes up until one that isn't stretched
// answers, or one that no layout places, which says no.
bool Rectangle::HangsOnContent(int axis) const {
    if (!IsStretched(axis))
        return fits_[axis];
    const Rectangle* parent = PlacedBy();
    return parent && parent->HangsOnContent(axis);
}
