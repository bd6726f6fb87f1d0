/*
 * Loads what designers say about scattered objects, and runs the nodes and decorations that stand
 * in the garden. Setup must come first: it hides the model and fills the state that the later
 * calls use. Reveal then shows the model after a delay, and QueueForRemoval opens a node to
 * workers. Interact and Collect are two ways to the same end, Remove, which runs the callback
 * given to Setup. On the way, Collect passes each harvest on to the model's parts, which sway and
 * drop out as the value falls.
 */
#include "gridmap/terrain_objects.h"

#include "economy/currency.h"
#include "engine/physics/collider.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/world_tweens.h"
#include "engine/scene/template.h"
#include "flora/kinds/catalogue.h"
#include "framework/event_channels.h"
#include "framework/garden_layers.h"
#include "framework/routines.h"
#include "ui/texts/translations.h"

ASSET_CLASS(TerrainObjectBase);
ASSET_CLASS(TerrainObject);
ASSET_CLASS(FloraTerrainObject);
ASSET_CLASS(TerrainObjectGroup);
ASSET_CLASS(NodeType);
ASSET_CLASS(NodeData);
ASSET_CLASS(NodeVisualControllerSettings);

namespace {

// Gives the holder's first child.
SceneObject& Hide(SceneObject& holder) {
    holder.SetLayerBelow(kHiddenLayer);
    // The model must already hang below the holder, as it is the child taken here.
    return holder.Child(0);
}

void SetSway(Material& material, float bend_strength, float speed, Vec4 direction) {
    material.Set("_bend_strength", bend_strength);
    material.Set("_speed", speed);
    material.Set("_direction", direction);
}

}  // namespace

// The values go by position, so the order of these calls is the order in the file.
void TerrainObjectModel::Items(FieldList& item) {
    item(model);
    item(weight);
}

// The index is pulled into the list: of three models, 7 gives the third and -1 the first. The list
// must not be empty, or at(0) throws.
TerrainObjectModel TerrainObjectBase::GetModelAtIndex(int index) const {
    const std::vector<TerrainObjectModel> models = GetModels();
    return models.at(size_t(std::max(std::min(index, int(models.size()) - 1), 0)));
}

void TerrainObjectBase::Fields(FieldList& field) {
    field("min_scale", min_scale);
    field("max_scale", max_scale);
    field("min_rotation", min_rotation);
    field("max_rotation", max_rotation);
}

void TerrainObject::Fields(FieldList& field) {
    TerrainObjectBase::Fields(field);
    field("_models", _models);
}

std::vector<TerrainObjectModel> FloraTerrainObject::GetModels() const {
    std::vector<TerrainObjectModel> models;
    for (const FloraData* kind : _flora)
        models.push_back({kind->GetModel()});
    return models;
}

void FloraTerrainObject::Fields(FieldList& field) {
    TerrainObjectBase::Fields(field);
    field("_flora", _flora);
}

float TerrainObjectWeighted::WeightAt(float distance_from_center) const {
    return use_weight_by_distance ? weight_by_distance_from_center.At(distance_from_center) : weight;
}

void TerrainObjectWeighted::Fields(FieldList& field) {
    field("weight", weight);
    field("weight_by_distance_from_center", weight_by_distance_from_center);
    field("use_weight_by_distance", use_weight_by_distance);
    field("terrain_object", terrain_object);
}

void TerrainObjectGroup::Fields(FieldList& field) {
    field("density", density);
    field("terrain_objects", terrain_objects);
}

std::string NodeType::translated_name() const {
    return TextOr(_td_display_name, display_name);
}

std::string NodeType::translated_description() const {
    return TextOr(_td_description, _description);
}

bool NodeType::text_is_right_to_left() const {
    return _td_display_name && _td_display_name->is_right_to_left;
}

void NodeType::Fields(FieldList& field) {
    field("display_name", display_name);
    field("_description", _description);
    field("icon", icon);
    field.Optional("currency", currency);
    field.Optional("_td_display_name", _td_display_name);
    field.Optional("_td_description", _td_description);
}

void NodeData::Fields(FieldList& field) {
    field("key", key);
    field("type", type);
    field("terrain_object_group", terrain_object_group);
    field("curr_value", curr_value);
    field("max_value", max_value);
    field.Optional("effect_on_collect", effect_on_collect);
    field.Optional("effect_on_empty", effect_on_empty);
    field.Optional("node_to_leave_behind_on_empty", node_to_leave_behind_on_empty);
    field("node_to_leave_behind_scale_factor", node_to_leave_behind_scale_factor);
    field("overlap_allowance_factor", overlap_allowance_factor);
    field("time_to_remove", time_to_remove);
    field("clearable", clearable);
    field("holder_model", holder_model);
}

void NodeController::Setup(const Callback<>& action_on_complete, int terrain_object_index, int model_index,
                           SceneObject& design_scene_object) {
    InteractableObject::Setup();
    // The value grows with size as a power. With the modifier at 0.35, a max_value of 10 becomes
    // 10^1.35, about 22, at scale 1 and 10^1.7, about 50, at scale 2. A max_value of 1 stays 1 at
    // any size.
    curr_value = max_value = std::pow(Node_data->max_value, _exponential_modifier * object().local_scale().x + 1);
    _model_index = model_index;
    _terrain_object_index = terrain_object_index;
    _design_scene_object = design_scene_object;
    _return_to_pool = action_on_complete;
    // A holder may have been used before, so nothing of its last life may remain: a set
    // _is_removed would make Collect give 0 and Interact end at once.
    _is_occupied = _queued_for_removal = _is_removed = false;
    _node_save_data.reset();

    _node_visuals.clear();
    for (NodeVisualController* part : object().GetAllBelow<NodeVisualController>(true)) {
        _node_visuals.push_back(part);
        // Parts that RemoveNodeVisual switched off in an earlier use come back.
        part->object().SetActive(true);
    }
    _first_child = Hide(object());
}

void NodeController::Reveal(float delay) {
    RoutineHelpers::DoAfterDelay(this, delay, [this] { SetLayersForReveal(); });
}

void NodeController::SetLayersForReveal() {
    _first_child->SetLayerBelow(kDefaultLayer);
    // The child's own layer comes after the sweep below it, so that the sweep cannot undo it.
    _first_child->SetLayer(kTerrainObjectsLayer);
    object().SetLayer(kNodesLayer);
}

void NodeController::QueueForRemoval() {
    SetColliderActive(false);  // workers notice only what enters their reach
    // Set while the collider is off, so that IsInteractable already agrees when a worker notices
    // the node.
    _queued_for_removal = true;
    SetColliderActive(true);
}

// Dividing by the modifier shortens the work, but not below one second: 5 seconds at a modifier of
// 2 take 2.5, and at 10 they take 1, not 0.5.
float NodeController::GetInteractTime() const {
    return std::max(Node_data->time_to_remove / GetSpeedActionModifier(), 1.0f);
}

void NodeController::Interact(const Completion& action_on_complete) {
    SetCompleteAction(action_on_complete);
    // The caller must hear of an end even if the node went before it came, so the action runs at
    // once.
    if (_is_removed)
        return CompleteAction();
    FinishInteractionAfterDuration(Callback<>(this, &NodeController::Remove), GetInteractTime());
}

void NodeController::Remove() {
    // Set before the callbacks, so that whoever asks is_removed meanwhile gets the truth. Each
    // action is moved out before it runs, so one that a new Setup puts in during the call is not
    // wiped afterwards.
    _is_removed = true;
    std::exchange(_return_to_pool, {})();
    CompleteAction();
    std::exchange(on_remove, {}).Run();
}

float NodeController::Collect(float amount) {
    if (_is_removed)
        return 0;
    const float taken = std::min(amount, curr_value);
    curr_value -= taken;
    // The share that is gone, from 0 to 1: with 20 at first and 5 left it is 0.75, and parts with
    // a cutoff of up to 0.75 go. max_value must not be 0 here.
    const float used_up = 1 - curr_value / max_value;
    for (NodeVisualController* part : _node_visuals)
        if (part->percentage_depleted_cutoff() <= used_up)
            part->RemoveNodeVisual();
    for (NodeVisualController* part : _node_visuals)
        part->Collect();
    // The harvest that empties the node shows the effect for empty instead of the one for
    // collecting. What was taken is still returned after Remove.
    if (curr_value <= 0)
        NotifyEmpty();
    else
        SpawnParticleEffect(Node_data->effect_on_collect, object());
    return taken;
}

void NodeController::NotifyEmpty() {
    // The successor is asked for before Remove, while this holder still has its place and size. A
    // node of scale 1.2 with a factor of 0.5 leaves one of 0.6.
    if (NodeData* left_behind = Node_data->node_to_leave_behind_on_empty) {
        const float scale = _design_scene_object->local_scale().x * Node_data->node_to_leave_behind_scale_factor;
        _spawn_node->Raise(name(), NodeSpawnRequest{left_behind, object().position(), scale});
    }
    SpawnParticleEffect(Node_data->effect_on_empty, object());
    Remove();
}

bool NodeController::TryToOccupy(SceneObject* npc) {
    if (_is_occupied)
        return false;
    _curr_active_npc = npc;
    return _is_occupied = true;
}

void NodeController::Unoccupy() {
    _is_occupied = false;
    _curr_active_npc = nullptr;
}

void NodeController::SpawnParticleEffect(const ParticleEffectDataTemplate* effect_data, SceneObject& target) {
    if (effect_data)
        _spawn_particle_effect->Raise(name(), ParticleEffectManagerData(effect_data->template_, &target));
}

void NodeController::SaveNode() {
    // This part is taken at the first save and reused until the next Setup; the values below it
    // are renewed each time.
    if (!_node_save_data)
        _node_save_data = {.node_key = Node_data->key,
                           .position = object().position(),
                           .terrain_object_index = _terrain_object_index,
                           .model_index = _model_index,
                           .scale_factor = _design_scene_object->local_scale().x,
                           .rotation = ToEuler(_design_scene_object->local_rotation())};
    // A node that a worker cleared still has its curr_value, so the flag must decide.
    _node_save_data->current_value = _is_removed ? 0 : curr_value;
    _node_save_data->max_value = max_value;
    _node_save_data->queued_for_removal = _queued_for_removal;
    // Filed under the object's name, so nodes in one world need different names.
    _user_data_world_container->data->nodes.Set(name(), *_node_save_data);
}

void DesignNodeController::Setup(const Callback<>& action_on_complete) {
    _action_on_complete = action_on_complete;
    _first_child = Hide(object());
}

void DesignNodeController::Reveal(float delay) {
    RoutineHelpers::DoAfterDelay(this, delay, [this] { SetLayersForReveal(); });
}

void DesignNodeController::SetLayersForReveal() {
    _first_child->SetLayerBelow(kDefaultLayer);
    object().SetLayer(kNodesLayer);
}

void DesignNodeController::Remove() {
    std::exchange(_action_on_complete, {})();
}

void NodeVisualControllerSettings::Fields(FieldList& field) {
    field("percentage_depleted_cutoff", percentage_depleted_cutoff);
    field("collect_bend_strength", collect_bend_strength);
    field("collect_speed", collect_speed);
    field("collect_direction", collect_direction);
    field("duration", duration);
    field("default_bend_strength", default_bend_strength);
    field("default_speed", default_speed);
    field("default_direction", default_direction);
}

void NodeVisualController::Created() {
    _renderer = object().GetBelow<MeshRenderer>(true);
}

void NodeVisualController::Collect() {
    if (!_renderer)
        return;
    Material& material = _renderer->own_material();
    SetSway(material, _settings->collect_bend_strength, _settings->collect_speed, _settings->collect_direction);
    // Without this, the last harvest's tweens would go on writing to the same three properties.
    _animation.Kill();
    Sequence calm;
    calm.Append(Tweens::Set(material, "_bend_strength", _settings->default_bend_strength, _settings->duration));
    calm.Join(Tweens::Set(material, "_speed", _settings->default_speed, _settings->duration));
    calm.Join(Tweens::Set(material, "_direction", _settings->default_direction, _settings->duration));
    _animation = calm;
}

void NodeVisualController::RemoveNodeVisual() {
    if (!object().awake() || !_transition_particle_effect.particle_effect || _transition_particle_effect.duration <= 0)
        return object().SetActive(false);
    // The effect is tied to the object two levels up, not to the part, which is switched off 0.2
    // seconds later. Both levels must exist.
    _spawn_particle_effect->Raise(name(),
                                  ParticleEffectManagerData(_transition_particle_effect, object().parent()->parent()));
    RoutineHelpers::DoAfterDelay(this, 0.2f, [this] { object().SetActive(false); });
}

void NodeVisualController::SetRendererDefaults() {
    if (_renderer)
        SetSway(_renderer->own_material(), _settings->default_bend_strength, _settings->default_speed,
                _settings->default_direction);
}
