// Scene objects: the tree that holds the garden, its people and every screen. What an object does is up to its
// components.
#pragma once

#include <string>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/vectors.h"
#include "engine/scene/component.h"
#include "engine/scene/layers.h"

class Placement;
class Template;

class SceneObject final : public Thing {
public:
    // Without a parent it stands in the active scene. It is awake at once if its parent is.
    static SceneObject& New(std::string name, SceneObject* parent = nullptr);

    const std::string& name() const override { return name_; }
    void SetName(std::string name);

    // Its own switch. It is awake when all its ancestors are active too. What sleeps is not drawn, takes no pointer and
    // runs no routines.
    bool active() const { return active_; }
    bool awake() const { return awake_; }
    void SetActive(bool active);

    // --- The tree

    SceneObject* parent() const;
    SceneObject& root();
    // A list of its own: destroying or moving the children while walking it is fine.
    std::vector<SceneObject*> children() const;
    int ChildCount() const { return int(children_.size()) - gaps_; }
    SceneObject& Child(int index) const { return *OwnChildren()[size_t(index)]; }
    // Keeps the place in the parent's space, or in the world.
    void SetParent(SceneObject* parent, bool keep_world_place = false);
    // One that stands nowhere yet, or no longer, is the first and stays so.
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void MoveToEnd();
    bool IsBelow(const SceneObject& ancestor) const;  // or the ancestor itself

    // --- Where it is. Without "local": in the world.

    Vec3 position() const;
    Quat rotation() const;
    Vec3 scale() const;
    void SetPosition(Vec3 position);
    void SetRotation(Quat rotation);

    Vec3 local_position() const;
    Quat local_rotation() const { return local_rotation_; }
    Vec3 local_scale() const { return local_scale_; }
    void SetLocalPosition(Vec3 position);
    void SetLocalRotation(Quat rotation);
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vec3(scale)); }

    Vec3 euler() const;
    void SetEuler(Vec3 degrees);
    Vec3 local_euler() const;
    void SetLocalEuler(Vec3 degrees);

    Vec3 right() const;
    Vec3 up() const;
    Vec3 forward() const;
    // About one of its own axes.
    void Turn(Vec3 axis, float degrees);
    void LookAt(Vec3 point);
    void LookAtFlat(Vec3 point);  // only about the vertical

    const Mat4& matrix() const;  // own space to world
    Vec3 ToWorld(Vec3 own_point) const;
    Vec3 ToOwn(Vec3 world_point) const;

    // --- What it is

    const std::string& tag() const { return tag_; }
    void SetTag(std::string tag);
    Layer layer() const { return layer_; }
    void SetLayer(Layer layer);
    void SetLayerBelow(Layer layer);  // with all that it holds
    // None when it was not copied from one.
    const Template* made_from() const { return made_from_; }

    // --- Components. T may be a base class or an interface. Searches go depth first and start with the object itself.

    // On an awake object the new one is created and enabled before this returns: to set its fields first, add it to a
    // sleeping one.
    template <class T>
    T& Add();
    template <class T>
    T* Get() const;
    template <class T>
    std::vector<T*> GetAll() const;
    template <class T>
    T* GetBelow(bool also_sleeping = false) const;
    template <class T>
    std::vector<T*> GetAllBelow(bool also_sleeping = false) const;
    template <class T>
    T* GetAbove() const;
    template <class T>
    T& GetOrAdd();

    SceneObject* FindBelow(std::string_view name);
    std::vector<SceneObject*> FindTaggedBelow(std::string_view tag);  // without sleeping ones
    const std::vector<Component*>& components() const { return components_; }

    // The place has to be worked out anew: what places it has changed.
    void PlaceChanged();
    Placement* placement() const { return placement_; }

private:
    friend class Component;
    friend class LifeCycle;
    friend class Placement;
    friend class Scenes;
    friend class Template;

    explicit SceneObject(std::string name);
    ~SceneObject() override;

    void Attach(Component& component, Places places);
    void TellWatchers();
    void TellChildrenChanged();

    // A child that leaves only leaves a gap, or emptying a parent of thousands would take their square.
    const std::vector<SceneObject*>& OwnChildren() const {
        if (gaps_)
            CloseGaps();
        return children_;
    }
    void CloseGaps() const;
    void JoinParent(SceneObject& parent);
    void LeaveParent();

    std::string name_;
    std::string tag_;
    SceneObject* parent_ = nullptr;
    mutable std::vector<SceneObject*> children_;  // with gaps: read it through OwnChildren
    mutable int gaps_ = 0;
    int place_ = 0;  // in the parent's children_
    std::vector<Component*> components_;
    const Template* made_from_ = nullptr;
    Placement* placement_ = nullptr;

    Vec3 local_position_{0};
    Quat local_rotation_ = kNoRotation;
    Vec3 local_scale_{1};
    mutable Mat4 matrix_{1};
    mutable bool matrix_is_valid_ = false;  // never while the parent's is not

    Layer layer_ = kDefaultLayer;
    bool active_ = true;
    bool awake_ = false;
    bool is_watched_ = false;
    bool is_scene_ = false;  // holds a scene's objects, and is nobody's parent to the outside
    bool is_going_ = false;
};

// A component that places its object by other means than the object's own numbers: the rectangles of the interface.
class Placement : public Component {
public:
    virtual Vec3 LocalPosition() const = 0;
    virtual void SetLocalPosition(Vec3 position) = 0;

protected:
    Placement();

    // A child came, went, woke, fell asleep or changed its place among the others.
    virtual void ChildrenChanged() {}
    // A component of its object began to work, or ceased to.
    virtual void WorkChanged() {}
    // Where the object stood before it got this.
    Vec3 FormerPosition() const { return object().local_position_; }

private:
    friend class LifeCycle;
    friend class SceneObject;
};

// Gone at once: its hooks run, and every reference to it and to all below it reads as none, before this returns. Its
// memory stays until the end of the frame, so it may go in the middle of its own method. None, or one that is gone
// already, does nothing.
void Destroy(SceneObject* object);
void Destroy(Component* component);
void Destroy(SceneObject* object, double after_seconds);
void Destroy(Component* component, double after_seconds);

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
T* ComponentAs(Component* component) {
    if constexpr (std::is_base_of_v<Component, T>) {
        if (typeid(*component) == typeid(T))
            return static_cast<T*>(component);
    }
    return dynamic_cast<T*>(component);
}

template <class T>
T& SceneObject::Add() {
    Component::object_of_next = this;
    T* component = new T;
    if constexpr (requires { T::kPlaces; })
        Attach(*component, T::kPlaces);
    else
        Attach(*component, {});
    return *component;
}

template <class T>
T* SceneObject::Get() const {
    for (Component* component : components_)
        if (T* found = ComponentAs<T>(component))
            return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAll() const {
    std::vector<T*> found;
    for (Component* component : components_)
        if (T* one = ComponentAs<T>(component))
            found.push_back(one);
    return found;
}

template <class T>
T* SceneObject::GetBelow(bool also_sleeping) const {
    if (!awake_ && !also_sleeping)
        return nullptr;
    if (T* found = Get<T>())
        return found;
    for (SceneObject* child : OwnChildren())
        if (T* found = child->GetBelow<T>(also_sleeping))
            return found;
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetAllBelow(bool also_sleeping) const {
    std::vector<T*> found;
    auto search = [&](auto& search, const SceneObject& object) -> void {
        if (!object.awake_ && !also_sleeping)
            return;
        for (Component* component : object.components_)
            if (T* one = ComponentAs<T>(component))
                found.push_back(one);
        for (SceneObject* child : object.OwnChildren())
            search(search, *child);
    };
    search(search, *this);
    return found;
}

template <class T>
T* SceneObject::GetAbove() const {
    for (const SceneObject* object = this; object; object = object->parent_)
        if (T* found = object->Get<T>())
            return found;
    return nullptr;
}

template <class T>
T& SceneObject::GetOrAdd() {
    T* found = Get<T>();
    return found ? *found : Add<T>();
}
