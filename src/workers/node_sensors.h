// Senses that no character has at present: for trees and rocks alone, and for what might distract him.
#pragma once

#include <vector>

#include "workers/sensors.h"

class NodeController;
class NodeType;
class NPCController;
class State;

// Notices trees and rocks at which nobody works.
// In no scene: the game uses InteractionColliderInteractableObject.
class NodeSensor : public Sensor {
public:
    std::vector<Ref<SceneObject>> game_objects;
    std::vector<Ref<SceneObject>> unccupied_valid_game_objects;

    bool HasNextSceneObject();
    // The nearest of what HasNextSceneObject has just found.
    SceneObject* GetNextSceneObject() const;

protected:
    virtual bool IsValid(const NodeController&) const { return true; }
    void Entered(Collider& collider) override;
    void Left(Collider& collider) override;

    Action<SceneObject*> _action_on_enter, _action_on_exit;
};

// Only those of certain kinds.
// In no scene: the game uses InteractionColliderInteractableObject.
class InteractionCollider : public NodeSensor {
public:
    std::vector<NodeType*> valid_nodes;

    void Setup(std::string new_tag, float new_radius, NPCController* npc_controller);

protected:
    bool IsValid(const NodeController& node) const override;

private:
    Ref<NPCController> _npc_controller;
};

// Tells what comes and goes.
// In no scene: the game uses InteractionColliderInteractableObject.
class InteractionColliderGeneric : public NodeSensor {
public:
    void AddActionOnEnter(const Callback<SceneObject*>& action) { _action_on_enter.Add(action); }
    void AddActionOnExit(const Callback<SceneObject*>& action) { _action_on_exit.Add(action); }
};

class Distraction : public Asset {
public:
    State* state_to_transition_to = nullptr;
    State* state_to_return_to = nullptr;
    float strength = 0;

    void Fields(FieldList& field) override;
};

struct IPointOfInterest {
    virtual ~IPointOfInterest() = default;
    virtual void Interact(NPCController& npc_controller) = 0;
    virtual Vec3 GetPosition() const = 0;
};

// Beside a point of interest: knows the characters who are near it. None of them lets himself be distracted.
// In no scene.
class PointOfInterestInteractionCollider : public Component {
public:
    Ref<SphereCollider> _sphere_collider;
    bool _pulse = false;  // else it notices nobody

    const std::vector<Ref<NPCController>>& npcs_in_sphere() const { return _npcs_in_sphere; }

protected:
    void Started() override { _point_of_interest = object().Get<IPointOfInterest>(); }
    void Entered(Collider& collider) override;
    void Left(Collider& collider) override;

private:
    NPCController* CharacterOf(const Collider& collider) const;

    Ref<IPointOfInterest> _point_of_interest;
    std::vector<Ref<NPCController>> _npcs_in_sphere;
};
