/*
 * Tracks what is inside a sensor and picks the nearest free node from it. Entered and Left keep
 * the full list and tell listeners; HasNextSceneObject filters that list into candidates, and
 * GetNextSceneObject reads just those, so without a fresh filtering it works on old results. The
 * point-of-interest collider keeps a similar list of characters.
 */
#include "workers/node_sensors.h"

#include <algorithm>

#include "gridmap/terrain_objects.h"
#include "workers/npc_controllers.h"
#include "workers/states.h"

bool NodeSensor::HasNextSceneObject() {
    // Cleaned here as well as in Left, so an object that vanished or fell asleep inside the sensor
    // is not offered.
    std::erase_if(game_objects, [](SceneObject* listed) { return !listed || !listed->awake(); });
    unccupied_valid_game_objects.clear();
    for (SceneObject* listed : game_objects)
        if (auto* node = listed->Get<NodeController>(); node && !node->IsOccupied() && IsValid(*node))
            unccupied_valid_game_objects.emplace_back(listed);
    return !unccupied_valid_game_objects.empty();
}

SceneObject* NodeSensor::GetNextSceneObject() const {
    if (unccupied_valid_game_objects.empty())
        return nullptr;
    // The distance is the sort key, and on a tie the one listed first wins.
    return std::ranges::min(unccupied_valid_game_objects, {}, [here = object().position()](Ref<SceneObject> node) {
        return glm::distance(node->position(), here);
    });
}

void NodeSensor::Entered(Collider& collider) {
    if (!Notices(collider))
        return;
    game_objects.emplace_back(collider.object());
    _action_on_enter(&collider.object());
}

void NodeSensor::Left(Collider& collider) {
    if (!Notices(collider))
        return;
    std::erase(game_objects, &collider.object());
    _action_on_exit(&collider.object());
}

void InteractionCollider::Setup(std::string new_tag, float new_radius, NPCController* npc_controller) {
    Sensor::Setup(std::move(new_tag), new_radius);
    _npc_controller = npc_controller;
}

bool InteractionCollider::IsValid(const NodeController& node) const {
    // An empty valid_nodes accepts nothing.
    return std::ranges::count(valid_nodes, node.Node_data->type) > 0;
}

void Distraction::Fields(FieldList& field) {
    field("state_to_transition_to", state_to_transition_to);
    field("state_to_return_to", state_to_return_to);
    field("strength", strength);
}

NPCController* PointOfInterestInteractionCollider::CharacterOf(const Collider& collider) const {
    const SceneObject& other = collider.object();
    // The tag is tested before the search upward, so a collider that is not a character's costs no
    // lookup.
    return _pulse && other.tag() == NPCController::kTag ? other.GetAbove<NPCController>() : nullptr;
}

void PointOfInterestInteractionCollider::Entered(Collider& collider) {
    if (NPCController* character = CharacterOf(collider))
        _npcs_in_sphere.emplace_back(character);
}

void PointOfInterestInteractionCollider::Left(Collider& collider) {
    if (NPCController* character = CharacterOf(collider))
        std::erase(_npcs_in_sphere, character);
}

ASSET_CLASS(Distraction);
