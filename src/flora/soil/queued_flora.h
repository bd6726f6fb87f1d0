// Plants that were dug up and are to go into the ground again. One stands on its plot as a ghost until a worker has
// planted it, and then begins its life anew.
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "flora/soil/soil_jobs.h"

class ExecutionState;
class FloraData;
class FloraDatas;
class Material;
class MeshRenderer;
class ObjectPoolerWorld;
class Template;
class Tile;
class TileGridManager;
struct QueuedFloraSaveData;

class QueuedFloraController : public Planting {
public:
    using ReturnCallback = Callback<QueuedFloraController*, SceneObject*>;  // with its visual model

    FloraData* flora_data = nullptr;
    float _priority = 25;
    LayerSet _tilled_plot_layer_mask;
    std::shared_ptr<Material> _outline_material;
    Vec3 _ghost_position{0};  // in its own space
    NEEDS(_outline_material);

    // --- Coming into the garden
    using InteractableObject::Setup;
    void Setup(FloraData* kind, SceneObject* visual_model, ReturnCallback return_queued_flora);
    void Load(const std::string& key, const QueuedFloraSaveData& record);
    void Save();

    // --- As a worker's job
    using InteractableObject::Interact;
    float GetPriority() const override { return _priority; }
    float Cost() const override;
    float GetInteractTime() const override;
    void Interact(const Completion& action_on_complete) override;
    void FinishInteract();

    // --- Leaving
    bool CanRemove() const;
    // The undo: the player gets the plant back.
    void Remove();
    void Return();
    void RevertToOriginalMaterials();

private:
    ReturnCallback _return_queued_flora;
    Ref<SceneObject> _visual_game_object;
    std::vector<std::pair<Ref<MeshRenderer>, std::shared_ptr<Material>>> _reverting_material_dict;
};

class QueuedFloraManager : public Component {
public:
    const Template* _controller_model = nullptr;
    Tile* _flora_tile = nullptr;
    Tile* _tilled_land_tile = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    bool _auto_plant = false;
    NEEDS(_controller_model, _flora_tile, _tilled_land_tile, _tile_grid_manager);

    // Takes a ReplantRequest.
    void SpawnQueuedFloraDataVector3(const Payload& request);
    // None where the cell can't take a plant.
    QueuedFloraController* SpawnQueuedFlora(FloraData* flora_data, Vec3 position);
    // The same for one out of a save, which nobody plants.
    QueuedFloraController* Restore(FloraData* flora_data, Vec3 position);
    void ReturnFlora(QueuedFloraController* controller, SceneObject* visual_model);
    const std::vector<Ref<QueuedFloraController>>& queued_flora_controllers() const {
        return _queued_flora_controllers;
    }

    // For developers.
    void ToggleAutoPlant() { _auto_plant = !_auto_plant; }

protected:
    void Started() override;

private:
    std::vector<Ref<QueuedFloraController>> _queued_flora_controllers;
    Ref<ObjectPoolerWorld> _object_pooler;
};

class QueuedFloraLoader : public Component {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    FloraDatas* _valid_flora_datas = nullptr;
    Ref<QueuedFloraManager> _queued_flora_manager;
    GameEvent* _queued_flora_loaded = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_user_data_world_container, _valid_flora_datas, _queued_flora_manager, _queued_flora_loaded,
          _execution_state);

    void LoadQueuedFlora();

protected:
    void Created() override;
};

// Offers the undo on one that no worker has begun with.
class QueuedFloraInteractionManager : public SoilJobInteractionManager<QueuedFloraController> {
public:
    ItemUseType* _queued_flora_interaction_type = nullptr;
    NEEDS(_queued_flora_interaction_type);

    bool IsInteractionAllowed(QueuedFloraController& queued) override { return queued.IsInteractable(); }
    const Sprite* GetSprite(QueuedFloraController& queued) override;
    void HandleObjectTapped(QueuedFloraController& queued, const InteractionModeAction& action) override;
};
