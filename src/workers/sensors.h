// What a character notices around him, and which job he likes best.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/physics/collider.h"
#include "workers/interactable_object.h"

// A sphere that notices colliders of one tag. It sits right below its character.
class Sensor : public Component {
public:
    Ref<SphereCollider> _sphere_collider;
    NEEDS(_sphere_collider);

    void Setup(std::string new_tag, float new_radius);
    void SetInteractionColliderRadius(float value) { _sphere_collider->SetRadius(value); }

protected:
    bool Notices(const Collider& collider) const { return !_tag.empty() && collider.object().tag() == _tag; }

    std::string _tag;
    bool _is_setup = false;
};

// Notices jobs. It finds nothing before it is set up.
class InteractionColliderInteractableObject : public Sensor {
public:
    using Jobs = std::vector<Ref<InteractableObject>>;

    Jobs interactable_objects;                   // all in the sphere
    Jobs unoccupied_valid_interactable_objects;  // those that he could take when he last looked

    // It looks at everything in the sphere: not for every frame.
    bool HasNextObject();
    // The best of what HasNextObject has just found.
    InteractableObject* GetNextObject() const;

    bool HasAnyObject();
    // One of the farthest, workable or not: somewhere to stroll to.
    InteractableObject* GetAnyRandomObject();
    InteractableObject* GetObjectWithName(std::string_view name);

    // How much better the second one is: 0.1 for a tenth.
    float GetPriorityDifference(const InteractableObject& interactable_object1,
                                const InteractableObject& interactable_object2) const;
    // Its priority, and up to six times as much from close by.
    static float GetPriorityAndDistanceFromPosition(const InteractableObject& interactable_object, Vec3 position);

protected:
    void Entered(Collider& collider) override;
    void Left(Collider& collider) override;
    void Disabled() override { interactable_objects.clear(); }  // all enters anew when it wakes

private:
    void CleanNodes();
};
