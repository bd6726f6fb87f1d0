/*
 * Works out where an interface object sits and how large it is from its anchors in the parent, its
 * pivot, a distance and a size delta, and reports when one of these changes. Neither the size nor
 * the place is stored: size() and AnchorPoint() ask the parent anew at each call. Fill, At and the
 * strips all come down to Hang, while fixed and fitted sizes go through SetFixed, and both use the
 * public setters. A setter compares, then stores, and then tells the object, the drawing and,
 * where the size is concerned, the layout. Elements hang in a linked list at the rectangle of
 * their object.
 */
#include "engine/canvas/rectangle.h"

#include <cmath>

#include <glm/gtc/matrix_inverse.hpp>

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/render/camera.h"

namespace {

// Under() gives this for both coordinates when there is no point to give, so that Contains() says
// no for a rectangle of any usual size.
constexpr float kFarAway = 1e9f;

// None for what lies flat on the screen.
Camera* CameraFor(const SceneObject& object) {
    return object.GetAbove<ScreenCanvas>() ? nullptr : Camera::Base();
}

// An object that has such a layout already keeps it and gets new values, so AsRow may be called
// again. The concrete kind comes back because AsGrid still has to set the cell size.
template <class Kind, class Spacing>
Kind& SetLayout(SceneObject& object, Spacing spacing, Margins padding, Vec2 align) {
    Kind& layout = object.GetOrAdd<Kind>();
    layout.SetSpacing(spacing);
    layout.SetPadding(padding);
    layout.SetAlign(align);
    return layout;
}

}  // namespace

// SetLocalPosition takes off the anchor point that LocalPosition() adds, so the object reports the
// same place as before it got a rectangle.
Rectangle::Rectangle() {
    WatchObject();
    SetLocalPosition(FormerPosition());
    if (Rectangle* parent = this->parent())
        parent->ChildrenChanged();
}

void Rectangle::Destroyed() {
    if (Rectangle* parent = this->parent())
        parent->ChildrenChanged();
}

void Rectangle::Changed() {
    // Whoever is above one that is marked already has been told too.
    for (SceneObject* object = &this->object(); object; object = object->parent())
        if (auto* rectangle = Rectangle::Of(*object)) {
            if (rectangle->HasChanged())
                return;
            // The mark is the number of the next drawing. AllAreDrawn() counts that up, and so all
            // marks expire at once without a walk through the tree.
            rectangle->changed_before_ = next_drawing_;
        }
}

// The first canvas in the list decides. Without one the answer is no, whatever the other elements
// do.
bool Rectangle::IsSwitchedOff() const {
    for (Element* element = elements_; element; element = element->next_)
        if (element->kind_ == Canvas::kKind)
            return !element->working();
    return false;
}

Element::Element(Kind kind) : rectangle_(object().GetOrAdd<Rectangle>()), kind_(kind) {
    // Appended at the end, so that the list keeps the order of making, on which "the first of
    // several" rests.
    Element** end = &rectangle_->elements_;
    while (*end)
        end = &(*end)->next_;
    *end = this;
    rectangle_->element_kinds_ |= 1u << kind;
}

Element::~Element() {
    Rectangle* rectangle = rectangle_;
    if (!rectangle)
        return;  // the whole object goes
    // The constructor has put this element into the list, so the search needs no test for the end.
    Element** link = &rectangle->elements_;
    while (*link != this)
        link = &(*link)->next_;
    *link = next_;
}

// --- To lay out a screen

Rectangle& Rectangle::New(std::string name) {
    return SceneObject::New(std::move(name), &object()).Add<Rectangle>();
}

Rectangle& Rectangle::Hang(Vec2 anchor_min, Vec2 anchor_max, Vec2 offset_min, Vec2 offset_max) {
    // Whoever hangs it anew gives it a size, so it stops fitting its content. The pivot comes
    // before the offsets, since SetOffsets reckons with it.
    fits_[0] = fits_[1] = false;
    SetAnchors(anchor_min, anchor_max);
    SetPivot(Spot::kCenter);
    SetOffsets(offset_min, offset_max);
    return *this;
}

Rectangle& Rectangle::Fill(Margins margins) {
    return Hang({0, 0}, {1, 1}, {margins.left, margins.bottom}, {-margins.right, -margins.top});
}

// The offsets count from the one anchor point. At the top right with size 104 and distance 24, the
// distance becomes -24, and the offsets are -128 and -24 on both axes.
Rectangle& Rectangle::At(Vec2 spot, Vec2 size, Vec2 distance) {
    for (int axis = 0; axis < 2; ++axis)
        if (spot[axis] == 1)
            distance[axis] = -distance[axis];
    Vec2 offset_min = distance - spot * size;
    return Hang(spot, spot, offset_min, offset_min + size);
}

Rectangle& Rectangle::AlongTop(float height, Margins margins) {
    return Hang({0, 1}, {1, 1}, {margins.left, -margins.top - height}, {-margins.right, -margins.top});
}

Rectangle& Rectangle::AlongBottom(float height, Margins margins) {
    return Hang({0, 0}, {1, 0}, {margins.left, margins.bottom}, {-margins.right, margins.bottom + height});
}

Rectangle& Rectangle::AlongLeft(float width, Margins margins) {
    return Hang({0, 0}, {0, 1}, {margins.left, margins.bottom}, {margins.left + width, -margins.top});
}

Rectangle& Rectangle::AlongRight(float width, Margins margins) {
    return Hang({1, 0}, {1, 1}, {-margins.right - width, margins.bottom}, {-margins.right, -margins.top});
}

Rectangle& Rectangle::AsRow(float spacing, Margins padding, Vec2 align) {
    SetLayout<Row>(object(), spacing, padding, align);
    return *this;
}

Rectangle& Rectangle::AsColumn(float spacing, Margins padding, Vec2 align) {
    SetLayout<Column>(object(), spacing, padding, align);
    return *this;
}

Rectangle& Rectangle::AsGrid(Vec2 cell_size, Vec2 spacing, Margins padding, Vec2 align) {
    SetLayout<Grid>(object(), spacing, padding, align).SetCellSize(cell_size);
    return *this;
}

// The position moves along with the pivot, so the edges stay where they are, provided that both
// anchors are the same on this axis. At a width of 100, going from 0.5 to 0 takes 50 off the
// position.
void Rectangle::MovePivot(int axis, float to) {
    Vec2 pivot = pivot_, position = position_;
    pivot[axis] = to;
    position[axis] += (to - pivot_[axis]) * size()[axis];
    SetPivot(pivot);
    SetAnchoredPosition(position);
}

Rectangle& Rectangle::SetFixed(int axis, float size) {
    if (fits_[axis])
        MovePivot(axis, 0.5f);
    fits_[axis] = false;
    Vec2 anchor_min = anchor_min_, anchor_max = anchor_max_, size_delta = size_delta_, position = position_;
    // The two anchors become one, at the part of their span where the pivot sits. The position
    // then makes up for the new size: hung at the right edge with its pivot in the middle, growing
    // from 104 to 204 moves it by -50, and the right edge stands still. The old size must be read
    // before the setters run.
    float anchor = glm::mix(anchor_min[axis], anchor_max[axis], pivot_[axis]);
    position[axis] += (pivot_[axis] - anchor) * (size - this->size()[axis]);
    anchor_min[axis] = anchor_max[axis] = anchor;
    size_delta[axis] = size;
    SetAnchors(anchor_min, anchor_max);
    SetSizeDelta(size_delta);
    SetAnchoredPosition(position);
    return *this;
}

Rectangle& Rectangle::FitContent(int axis) {
    // Freezes the present size first, which also brings the anchors together as MovePivot needs
    // it. SetFixed clears the flag, so it is set only afterwards.
    SetFixed(axis, size()[axis]);
    MovePivot(axis, anchor_min_[axis]);  // from here on its size changes by itself, about the pivot
    fits_[axis] = true;
    ContentChanged();
    return *this;
}

Rectangle& Rectangle::SetWidth(float width) {
    return SetFixed(0, width);
}

Rectangle& Rectangle::SetHeight(float height) {
    return SetFixed(1, height);
}

Rectangle& Rectangle::SetSize(Vec2 size) {
    return SetWidth(size.x).SetHeight(size.y);
}

Rectangle& Rectangle::StandFree() {
    stands_free_ = true;
    if (Rectangle* parent = this->parent())
        parent->ChildrenChanged();
    return *this;
}

// --- What it is

Vec2 Rectangle::size() const {
    // With the anchors together the parent does not matter, which ends the climb early. Otherwise
    // a delta of -200 in a parent 1000 wide, stretched from 0 to 1, gives 800.
    Vec2 span = anchor_max_ - anchor_min_;
    if (span == Vec2(0))
        return size_delta_;
    const Rectangle* parent = this->parent();
    return parent ? size_delta_ + span * parent->size() : size_delta_;
}

Rect Rectangle::rect() const {
    Vec2 size = this->size(), corner = -pivot_ * size;
    return {corner, corner + size};
}

Vec3 Rectangle::InWorld(Vec2 spot) const {
    return object().ToWorld(Vec3((spot - pivot_) * size(), 0));
}

Vec2 Rectangle::FromPointer(Vec2 pixel) const {
    return Under(Canvas::RayThrough(pixel, CameraFor(object())));
}

Vec2 Rectangle::ToPointer(Vec2 own_point) const {
    Vec3 place = object().ToWorld(Vec3(own_point, 0));
    Camera* camera = CameraFor(object());
    // Under a screen canvas there is no camera, and the place is in pixels already.
    return camera ? camera->WorldToScreen(place) : place;
}

Vec2 Rectangle::SpotUnder(Vec2 pixel) const {
    return pivot_ + FromPointer(pixel) / size();
}

Vec2 Rectangle::Under(const Ray& ray) const {
    Mat4 to_own = glm::affineInverse(object().matrix());
    Vec3 origin = to_own * Vec4(ray.origin, 1), direction = to_own * Vec4(ray.direction, 0);
    // Where the ray meets the plane z = 0 of the rectangle. A ray along the plane divides by zero
    // and is caught as not finite, and a negative distance means that the plane lies behind.
    float distance = -origin.z / direction.z;
    if (!std::isfinite(distance) || distance < 0)
        return Vec2(kFarAway);
    return origin + direction * distance;
}

// --- How it hangs in its parent

void Rectangle::SetAnchors(Vec2 min, Vec2 max) {
    if (min == anchor_min_ && max == anchor_max_)
        return;
    anchor_min_ = min;
    anchor_max_ = max;
    object().PlaceChanged();
    Changed();
    SizeChanged(true, true);
    TellLayout();
}

// The distance from the anchors stays the same, so the rectangle itself shifts. MovePivot is for
// those who want it to stay.
void Rectangle::SetPivot(Vec2 spot) {
    if (spot == pivot_)
        return;
    pivot_ = spot;
    object().PlaceChanged();
    Changed();
}

void Rectangle::SetAnchoredPosition(Vec2 position) {
    Place(position, size_delta_);
}

void Rectangle::SetSizeDelta(Vec2 size) {
    if (size == size_delta_)
        return;
    Place(position_, size);
    TellLayout();
}

void Rectangle::SetOffsets(Vec2 min, Vec2 max) {
    // The size comes first, because the position is reckoned from the stored delta. Offsets of 40
    // and -160 give a delta of -200 and, with the pivot in the middle, a position of -60.
    SetSizeDelta(max - min);
    SetAnchoredPosition(min + pivot_ * size_delta_);
}

Rectangle* Rectangle::parent() const {
    SceneObject* parent = object().parent();
    return parent ? Rectangle::Of(*parent) : nullptr;
}

Vec2 Rectangle::AnchorPoint() const {
    const Rectangle* parent = this->parent();
    // Measured from the parent's pivot, the origin of its space. Anchored at the right edge of a
    // parent 400 wide with its pivot in the middle, that is 200.
    return parent ? parent->size() * (glm::mix(anchor_min_, anchor_max_, pivot_) - parent->pivot_) : Vec2(0);
}

Vec3 Rectangle::LocalPosition() const {
    return Vec3(AnchorPoint() + position_, z_);
}

void Rectangle::SetLocalPosition(Vec3 position) {
    // Place() knows nothing of the depth, so a change of it is reported here.
    if (position.z != z_) {
        z_ = position.z;
        object().PlaceChanged();
    }
    SetAnchoredPosition(Vec2(position) - AnchorPoint());
}

void Rectangle::Place(Vec2 position, Vec2 size_delta) {
    bool new_width = size_delta.x != size_delta_.x, new_height = size_delta.y != size_delta_.y;
    if (!new_width && !new_height && position == position_)
        return;
    // Both are stored before anybody is told, since size() reckons with them.
    position_ = position;
    size_delta_ = size_delta;
    object().PlaceChanged();
    Changed();
    if (new_width || new_height)
        SizeChanged(new_width, new_height);
}
