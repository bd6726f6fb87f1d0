// Trees and rocks, called nodes. Each blocks one cell, is hidden until that is lit, and can be paid for, so that a
// worker comes and clears it. Decorations are scattered like them, but block nothing.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "effects/particle_effects.h"
#include "engine/scene/tween.h"
#include "persistence/records/node_save_data.h"
#include "workers/interactable_object.h"

class Currency;
class FloraData;
class GameEventData;
class MeshRenderer;
class NodeVisualController;
class Sprite;
class TranslationData;
class UserDataWorldContainer;

// --- What the designer says

// In files: [model, weight].
struct TerrainObjectModel {
    const Template* model = nullptr;
    float weight = 1;

    void Items(FieldList& item);
};

// Looks that come in the same sizes and turns.
class TerrainObjectBase : public Asset {
public:
    float min_scale = 1;
    float max_scale = 1;
    Vec3 min_rotation{0};
    Vec3 max_rotation{0};

    virtual std::vector<TerrainObjectModel> GetModels() const = 0;
    // An index that is not there gives the nearest.
    TerrainObjectModel GetModelAtIndex(int index) const;

    void Fields(FieldList& field) override;
};

class TerrainObject : public TerrainObjectBase {
public:
    std::vector<TerrainObjectModel> _models;

    std::vector<TerrainObjectModel> GetModels() const override { return _models; }
    void Fields(FieldList& field) override;
};

// Looks like plants, in the skins that they wear.
class FloraTerrainObject : public TerrainObjectBase {
public:
    std::vector<FloraData*> _flora;

    FloraData* flora() const { return _flora.at(0); }
    std::vector<TerrainObjectModel> GetModels() const override;
    void Fields(FieldList& field) override;
};

struct TerrainObjectWeighted {
    float weight = 1;
    KeyedCurve weight_by_distance_from_center;
    bool use_weight_by_distance = false;
    TerrainObjectBase* terrain_object = nullptr;

    float WeightAt(float distance_from_center) const;
    void Fields(FieldList& field);
};

class TerrainObjectGroup : public Asset {
public:
    float density = 0;  // the chance at each point, where the noise is at its highest
    std::vector<TerrainObjectWeighted> terrain_objects;

    void Fields(FieldList& field) override;
};

// What the player is told about it, and what workers and tools tell apart.
class NodeType : public Asset {
public:
    std::string display_name;
    std::string _description;
    Sprite* icon = nullptr;
    Currency* currency = nullptr;
    TranslationData* _td_display_name = nullptr;
    TranslationData* _td_description = nullptr;

    std::string translated_name() const;
    std::string translated_description() const;
    bool text_is_right_to_left() const;

    void Fields(FieldList& field) override;
};

class NodeData : public Asset {
public:
    std::string key;  // saves know the kind by it
    NodeType* type = nullptr;
    TerrainObjectGroup* terrain_object_group = nullptr;
    float curr_value = 0;
    float max_value = 1;  // above 0, or saves would take it for cleared
    ParticleEffectDataTemplate* effect_on_collect = nullptr;
    ParticleEffectDataTemplate* effect_on_empty = nullptr;
    NodeData* node_to_leave_behind_on_empty = nullptr;
    float node_to_leave_behind_scale_factor = 0;
    float overlap_allowance_factor = 1;  // with 0 it keeps as far from others as it is large
    float time_to_remove = 5;            // seconds
    bool clearable = false;
    const Template* holder_model = nullptr;

    void Fields(FieldList& field) override;
};

// Asks for one that nobody has scattered: what a used-up one leaves behind.
struct NodeSpawnRequest {
    NodeData* node_data = nullptr;
    Vec3 position{0};
    float scale = 1;
};

// --- What stands in the garden: a holder, and below it the model

class NodeController : public InteractableObject {
public:
    NodeData* Node_data = nullptr;
    float curr_value = 0;  // left to collect
    float max_value = 0;
    GameEventData* _spawn_particle_effect = nullptr;
    GameEventData* _spawn_node = nullptr;
    UserDataWorldContainer* _user_data_world_container = nullptr;
    float _exponential_modifier = 0.35f;
    NEEDS(interaction_collider, _spawn_particle_effect, _spawn_node, _user_data_world_container);

    Action<> on_remove;  // once

    // Hides it. The action runs when it has been cleared or used up.
    using InteractableObject::Setup;
    void Setup(const Callback<>& action_on_complete, int terrain_object_index, int model_index,
               SceneObject& design_scene_object);
    void Reveal(float delay);
    void SetLayersForReveal();

    // --- Clearing it

    // It has been paid for: workers may come.
    void QueueForRemoval();
    bool queued_for_removal() const { return _queued_for_removal; }
    bool is_removed() const { return _is_removed; }
    float GetPriority() const override { return 40; }
    bool IsInteractable() const override { return _queued_for_removal && !_is_occupied && !_is_removed; }
    float GetInteractTime() const override;
    using InteractableObject::Interact;
    void Interact(const Completion& action_on_complete) override;
    void Remove();

    // --- Using it up

    // Gives what it could take.
    float Collect(float amount);
    void NotifyEmpty();
    bool TryToOccupy(SceneObject* npc);
    void Unoccupy();
    bool IsOccupied() const { return _is_occupied; }
    void SpawnParticleEffect(const ParticleEffectDataTemplate* effect_data, SceneObject& target);

    // One that is gone is saved with nothing left of it.
    void SaveNode();

private:
    Callback<> _return_to_pool;
    Ref<SceneObject> _curr_active_npc;
    bool _is_occupied = false;
    std::vector<Ref<NodeVisualController>> _node_visuals;
    int _model_index = 0;
    int _terrain_object_index = 0;
    Ref<SceneObject> _first_child;
    Ref<SceneObject> _design_scene_object;
    std::optional<NodeSaveData> _node_save_data;
    bool _queued_for_removal = false;
    bool _is_removed = false;
};

// Its template is there, but no land has any: the game uses DecorationSpawner.
class DesignNodeController : public Component {
public:
    // Hides it. The action runs when it is removed.
    void Setup(const Callback<>& action_on_complete);
    void Reveal(float delay);
    void SetLayersForReveal();
    void Remove();

private:
    Callback<> _action_on_complete;
    Ref<SceneObject> _first_child;
};

class NodeVisualControllerSettings : public Asset {
public:
    float percentage_depleted_cutoff = 0;  // the part goes once this share is used up
    float collect_bend_strength = 0;
    float collect_speed = 0;
    Vec4 collect_direction{0};
    float duration = 0;  // seconds until it stands still again
    float default_bend_strength = 0;
    float default_speed = 0;
    Vec4 default_direction{0};

    void Fields(FieldList& field) override;
};

// A part of a model that sways when something is collected, and goes while the whole is used up.
// In no scene.
class NodeVisualController : public Component {
public:
    GameEventData* _spawn_particle_effect = nullptr;
    ParticleEffectData _transition_particle_effect;
    NodeVisualControllerSettings* _settings = nullptr;
    NEEDS(_spawn_particle_effect, _settings);

    float percentage_depleted_cutoff() const { return _settings->percentage_depleted_cutoff; }
    void Collect();
    void RemoveNodeVisual();
    void SetRendererDefaults();

private:
    void Created() override;

    Ref<MeshRenderer> _renderer;
    Tween _animation;
};
