/*
 * Holds the tree of objects, their places in the world and their components. Parents own their
 * children, and the scene's own root object is at the top but is hidden from `parent()`. The world
 * matrix is worked out when somebody asks and kept until PlaceChanged marks it, and those below
 * it, as out of date. Changes to the tree or to being active end in LifeCycle::Settle, which wakes
 * or puts to sleep what is affected.
 */
#include "engine/scene/scene_object.h"

#include <algorithm>
#include <utility>

#include <glm/gtc/matrix_inverse.hpp>

#include "engine/scene/life_cycle.h"
#include "engine/scene/scenes.h"

SceneObject::SceneObject(std::string name) : name_(std::move(name)) {
    ++LifeCycle::living;
}

SceneObject::~SceneObject() {
    for (Component* component : components_)
        delete component;
    // The list may have gaps, and deleting none does nothing. Children that were destroyed singly
    // have left it before.
    for (SceneObject* child : children_)
        delete child;
    --LifeCycle::living;
}

// The parent owns the new object; without one given, the active scene does.
SceneObject& SceneObject::New(std::string name, SceneObject* parent) {
    auto* object = new SceneObject(std::move(name));
    object->SetParent(parent);
    return *object;
}

void SceneObject::SetName(std::string name) {
    name_ = std::move(name);
}

void SceneObject::SetActive(bool active) {
    if (active_ == active)
        return;
    active_ = active;
    // Under a sleeping parent this changes nothing yet. The flag is read when the parent wakes.
    LifeCycle::Settle(*this);
    if (parent_)
        parent_->TellChildrenChanged();
}

// --- The tree

SceneObject* SceneObject::parent() const {
    return parent_ && !parent_->is_scene_ ? parent_ : nullptr;
}

SceneObject& SceneObject::root() {
    SceneObject* object = this;
    while (SceneObject* parent = object->parent())
        object = parent;
    return *object;
}

std::vector<SceneObject*> SceneObject::children() const {
    return OwnChildren();
}

// Without a parent the object goes to the active scene. Nothing happens if it is there already, is
// being destroyed, or would come to be below itself.
void SceneObject::SetParent(SceneObject* parent, bool keep_world_place) {
    if (!parent)
        parent = &Scenes::ActiveRoot();
    if (parent == parent_ || is_going_ || parent->IsBelow(*this))
        return;
    // A child can't outlive its parent, so one given to a destroyed parent goes too.
    if (!parent->life().IsAlive()) {
        Destroy(this);
        return;
    }
    Vec3 old_position{0}, old_scale{1};
    Quat old_rotation = kNoRotation;
    // Read before the move, as all three are worked out through the old parent.
    if (keep_world_place) {
        old_position = position();
        old_scale = scale();
        old_rotation = rotation();
    }
    LeaveParent();
    JoinParent(*parent);
    PlaceChanged();
    if (keep_world_place) {
        // A world scale of 6 under a parent of 2 becomes a local scale of 3. Where the parent's is
        // 0 there is nothing to divide by, and the value stays.
        Vec3 parent_scale = parent->scale();
        for (int i = 0; i < 3; ++i)
            if (parent_scale[i] != 0)
                old_scale[i] /= parent_scale[i];
        SetLocalScale(old_scale);
        SetRotation(old_rotation);
        SetPosition(old_position);
    }
    parent->TellChildrenChanged();
    // Comes last, so that the hooks it runs find the object in its new place.
    LifeCycle::Settle(*this);
}

void SceneObject::JoinParent(SceneObject& parent) {
    parent_ = &parent;
    place_ = int(parent.children_.size());
    parent.children_.push_back(this);
}

// Leaves a gap instead of moving up the siblings behind it, whose `place_` stays right that way.
// Gaps are closed once they outnumber the children, so taking many out one by one stays cheap.
void SceneObject::LeaveParent() {
    SceneObject* parent = std::exchange(parent_, nullptr);
    if (!parent)
        return;
    if (parent->children_.back() == this) {
        parent->children_.pop_back();
    } else {
        parent->children_[size_t(place_)] = nullptr;
        if (++parent->gaps_ > parent->ChildCount())
            parent->CloseGaps();
    }
    place_ = 0;
    parent->TellChildrenChanged();
}

void SceneObject::CloseGaps() const {
    std::erase(children_, nullptr);
    gaps_ = 0;
    for (int place = 0; SceneObject * child : children_)
        child->place_ = place++;
}

// `place_` counts gaps too, so they must be closed before it can serve as an index.
int SceneObject::SiblingIndex() const {
    if (parent_ && parent_->gaps_)
        parent_->CloseGaps();
    return place_;
}

void SceneObject::SetSiblingIndex(int index) {
    if (!parent_)
        return;
    index = std::clamp(index, 0, parent_->ChildCount() - 1);
    // SiblingIndex has also closed the gaps, so `place_` and `index` mean the same slots from here
    // on.
    if (index == SiblingIndex())
        return;
    auto& siblings = parent_->children_;
    siblings[size_t(place_)] = nullptr;
    // Its old slot is still there as a gap. In A B C D, moving B to 3 inserts it at 4, and closing
    // the gap gives A C D B. Moving D to 1 inserts it at 1, since the gap is behind.
    siblings.insert(siblings.begin() + index + (index > place_), this);
    parent_->CloseGaps();
    parent_->TellChildrenChanged();
}

// Settle isn't called, so the object stays awake or asleep and no hooks of waking run.
void SceneObject::MoveToEnd() {
    SceneObject* parent = parent_;
    if (!parent || parent->children_.back() == this)
        return;
    LeaveParent();
    JoinParent(*parent);
    parent->TellChildrenChanged();
}

// An object counts as below itself, which keeps SetParent from making it its own parent.
bool SceneObject::IsBelow(const SceneObject& ancestor) const {
    for (const SceneObject* object = this; object; object = object->parent_)
        if (object == &ancestor)
            return true;
    return false;
}

void SceneObject::TellChildrenChanged() {
    if (placement_)
        placement_->ChildrenChanged();
}

// --- Where it is

const Mat4& SceneObject::matrix() const {
    if (matrix_is_valid_)
        return matrix_;
    glm::mat3 turned = glm::mat3_cast(local_rotation_);
    // The columns are the turned axes, each stretched by its scale, and then the position: a point
    // is scaled first, then turned, then moved.
    Mat4 own(Vec4(turned[0] * local_scale_.x, 0), Vec4(turned[1] * local_scale_.y, 0),
             Vec4(turned[2] * local_scale_.z, 0), Vec4(local_position(), 1));
    // Asking the parent makes the matrices above valid too. PlaceChanged relies on this: where one
    // is out of date, none below it is valid.
    matrix_ = parent_ && !parent_->is_scene_ ? parent_->matrix() * own : own;
    matrix_is_valid_ = true;
    return matrix_;
}

void SceneObject::PlaceChanged() {
    if (!matrix_is_valid_)
        return;  // nobody has looked since the last change, neither here nor below
    matrix_is_valid_ = false;
    // Watchers hear of the first change only, until somebody asks for the matrix again.
    TellWatchers();
    for (SceneObject* child : OwnChildren())
        child->PlaceChanged();
}

void SceneObject::TellWatchers() {
    if (is_watched_)
        for (size_t i = 0; i < components_.size(); ++i)
            if (components_[i]->watches_object_)
                components_[i]->ObjectChanged();
}

Vec3 SceneObject::position() const {
    return matrix()[3];
}

// Multiplied up from the local rotations, since the matrix has the scale mixed in.
Quat SceneObject::rotation() const {
    Quat rotation = local_rotation_;
    for (const SceneObject* object = parent(); object; object = object->parent())
        rotation = object->local_rotation_ * rotation;
    return rotation;
}

// Multiplied axis by axis; rotations between the objects don't enter into it.
Vec3 SceneObject::scale() const {
    Vec3 scale = local_scale_;
    for (const SceneObject* object = parent(); object; object = object->parent())
        scale *= object->local_scale_;
    return scale;
}

void SceneObject::SetPosition(Vec3 position) {
    SetLocalPosition(parent() ? parent()->ToOwn(position) : position);
}

// Takes the parent's rotation off from the left, so that `rotation()` puts it back on.
void SceneObject::SetRotation(Quat rotation) {
    SetLocalRotation(parent() ? glm::inverse(parent()->rotation()) * rotation : rotation);
}

Vec3 SceneObject::local_position() const {
    return placement_ ? placement_->LocalPosition() : local_position_;
}

void SceneObject::SetLocalPosition(Vec3 position) {
    // A placement decides on the position itself, and `local_position_` is left as it is.
    if (placement_) {
        placement_->SetLocalPosition(position);
    } else if (position != local_position_) {
        local_position_ = position;
        PlaceChanged();
    }
}

void SceneObject::SetLocalRotation(Quat rotation) {
    if (rotation == local_rotation_)
        return;
    local_rotation_ = rotation;
    PlaceChanged();
}

void SceneObject::SetLocalScale(Vec3 scale) {
    if (scale == local_scale_)
        return;
    local_scale_ = scale;
    PlaceChanged();
}

Vec3 SceneObject::euler() const {
    return ToEuler(rotation());
}
void SceneObject::SetEuler(Vec3 degrees) {
    SetRotation(FromEuler(degrees));
}
Vec3 SceneObject::local_euler() const {
    return ToEuler(local_rotation_);
}
void SceneObject::SetLocalEuler(Vec3 degrees) {
    SetLocalRotation(FromEuler(degrees));
}

Vec3 SceneObject::right() const {
    return rotation() * Vec3(1, 0, 0);
}
Vec3 SceneObject::up() const {
    return rotation() * Vec3(0, 1, 0);
}
Vec3 SceneObject::forward() const {
    return rotation() * Vec3(0, 0, 1);
}

// Multiplied from the right, so the axis is one of the object's own. It must have length 1.
// Normalizing keeps rounding errors from building up over many turns.
void SceneObject::Turn(Vec3 axis, float degrees) {
    SetLocalRotation(glm::normalize(local_rotation_ * glm::angleAxis(glm::radians(degrees), axis)));
}

void SceneObject::LookAt(Vec3 point) {
    // At the object's own position there is no direction to look in, and the rotation stays.
    if (Vec3 forward = Normalized(point - position()); forward != Vec3(0))
        SetRotation(LookRotation(forward));
}

// Looks at the point as if it were at the object's own height, so the object doesn't tilt.
void SceneObject::LookAtFlat(Vec3 point) {
    LookAt({point.x, position().y, point.z});
}

Vec3 SceneObject::ToWorld(Vec3 own_point) const {
    return matrix() * Vec4(own_point, 1);
}

// Needs a scale other than 0 on each axis, here and above, since the matrix has no inverse
// otherwise.
Vec3 SceneObject::ToOwn(Vec3 world_point) const {
    return glm::affineInverse(matrix()) * Vec4(world_point, 1);
}

// --- What it is

void SceneObject::SetTag(std::string tag) {
    tag_ = std::move(tag);
    TellWatchers();
}

void SceneObject::SetLayer(Layer layer) {
    layer_ = layer;
    TellWatchers();
}

// Reaches children that are switched off as well.
void SceneObject::SetLayerBelow(Layer layer) {
    SetLayer(layer);
    for (SceneObject* child : OwnChildren())
        child->SetLayerBelow(layer);
}

// --- Components

void SceneObject::Attach(Component& component, Places places) {
    component.places_ = places;
    components_.push_back(&component);
    // On a sleeping object the hooks wait until Wake, which also sorts by the places. On one that
    // is awake they run right here, in the order of attaching.
    if (!awake_)
        return;
    LifeCycle::Create(component);
    LifeCycle::BeginWork(component);
}

// Starts with the object itself and follows each branch to its end before the next. Sleeping
// objects are found too.
SceneObject* SceneObject::FindBelow(std::string_view name) {
    if (name_ == name)
        return this;
    for (SceneObject* child : OwnChildren())
        if (SceneObject* found = child->FindBelow(name))
            return found;
    return nullptr;
}

std::vector<SceneObject*> SceneObject::FindTaggedBelow(std::string_view tag) {
    std::vector<SceneObject*> found;
    auto search = [&](auto& search, SceneObject& object) -> void {
        // Unlike FindBelow, leaves out sleeping objects along with what is below them.
        if (!object.awake_)
            return;
        if (object.tag_ == tag)
            found.push_back(&object);
        for (SceneObject* child : object.OwnChildren())
            search(search, *child);
    };
    search(search, *this);
    return found;
}

// From here on the object's position comes from the placement, so a matrix worked out before is
// out of date.
Placement::Placement() {
    object().placement_ = this;
    object().PlaceChanged();
}
