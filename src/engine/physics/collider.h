// Colliders give objects a shape by which they are tapped, found and sensed. There are no forces.
#pragma once

#include "engine/physics/shape.h"
#include "engine/scene/scene_object.h"

struct TriggerState;

class Collider : public Component {
public:
    // Along the world's axes. Right at once after a change, also while it is off or asleep, and for templates.
    Box extent() const { return shape().Extent(); }

    // A trigger is not found by queries. Instead it tells the components of its object (Entered, Left) what comes and
    // goes, once a fixed step. It feels every layer, but no other trigger. What was switched off and on again leaves
    // and enters anew, even within one call; what was destroyed just isn't there any more.
    bool is_trigger() const { return is_trigger_; }
    void SetTrigger(bool is_trigger);

    // In the object's own space.
    void SetCenter(Vec3 center);

    // The object whose layer speaks for this collider: the nearest one above that has a Body, or its own.
    SceneObject& body() const;

protected:
    Collider() { WatchObject(); }
    // With the object's scale in it.
    virtual void Measure(Vec3 scale, Vec3& half, float& radius) const = 0;
    void Changed();

private:
    friend class Physics;

    ColliderShape shape() const;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;
    void ObjectChanged() override { Changed(); }

    Vec3 center_{0};
    bool is_trigger_ = false;
    int slot_ = -1;                    // among those that queries find
    TriggerState* trigger_ = nullptr;  // while it works as one
};

class BoxCollider : public Collider {
public:
    Vec3 size() const { return size_; }
    void SetSize(Vec3 size);

private:
    void Measure(Vec3 scale, Vec3& half, float& radius) const override;
    Vec3 size_{1};
};

class SphereCollider : public Collider {
public:
    float radius() const { return radius_; }
    void SetRadius(float radius);

private:
    void Measure(Vec3 scale, Vec3& half, float& radius) const override;
    float radius_ = 0.5f;
};

// Upright, with half a sphere at each end.
class CapsuleCollider : public Collider {
public:
    float radius() const { return radius_; }
    float height() const { return height_; }
    void SetRadius(float radius);
    void SetHeight(float height);

private:
    void Measure(Vec3 scale, Vec3& half, float& radius) const override;
    float radius_ = 0.5f;
    float height_ = 2;
};

// Marks the object whose layer speaks for all colliders below it.
class Body : public Component {};
