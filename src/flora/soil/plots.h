// Plots: the tilled soil that all plants begin in. The player marks a cell, a worker tills it, and it holds one seed or
// plant at a time. It sinks while the plant grows, and is gone when the plant is ripe.
#pragma once

#include <string>

#include "engine/scene/tween.h"
#include "flora/soil/soil_jobs.h"
#include "framework/shared_collections.h"

class ExecutionState;
class ItemType;
class MinigameController;
class MinigameInfo;
class ObjectPoolerWorld;
class SkinController;
class Template;
class Tile;
class TileGridManager;
class Tiles;
struct TilledPlotSaveData;

class TilledPlotController : public SoilJob {
public:
    using ReturnCallback = Callback<TilledPlotController*, bool>;  // with whether the cell becomes grass again

    Ref<SceneObject> _tilled_dirt;
    Ref<SceneObject> _tilled_dirt_outline;  // shown while it waits for a worker
    float _unmatured_y_position = 0.06f;    // of the soil, under a new plant and under a ripe one
    float _matured_y_position = -0.06f;
    ParticleEffectDataTemplate* _effect_npc_till = nullptr;
    Sound* _sound_tilling = nullptr;
    GameEvent* _tilled_plot = nullptr;
    MinigameInfo* _tilling_minigame = nullptr;  // without one, all plots are left to the workers
    Ref<SkinController> _skin_controller;
    WorldContainer* _current_world = nullptr;
    NEEDS(_tilled_dirt, _tilled_dirt_outline, _effect_npc_till, _sound_tilling, _tilled_plot, _skin_controller,
          _current_world);

    // A minigame on the plot keeps these.
    bool ignore_standard_input = false;
    Ref<MinigameController> minigame_controller;

    // The one at this place, or none.
    static TilledPlotController* Find(Vec3 position, LayerSet layers);

    // --- Coming into the garden
    using InteractableObject::Setup;
    void Setup(ReturnCallback return_tilled_plot, Callback<> status_changed, bool skip_minigame);
    void Load(const std::string& key, const TilledPlotSaveData& record);
    void LoadMinigame();
    void Save();

    bool tilled() const { return _tilled; }
    bool is_being_untilled() const { return _is_being_untilled; }
    bool is_being_interacted_on() const { return _is_being_interacted_on; }
    bool occupied() const { return _current_object_in_plot; }
    bool can_plant() const { return _tilled && !occupied() && !_is_being_untilled && !has_left(); }
    const Sprite* icon() const;

    // --- As a worker's job
    using InteractableObject::Interact;
    float GetPriority() const override { return 25; }
    float GetInteractTime() const override { return InteractTimeFor(_till_duration_remaining); }
    float GetAnimationSpeed() const override { return AnimationSpeedToFit(); }
    void Interact(const Completion& action_on_complete) override;
    void TillPlot() { TillPlot(GetInteractTime()); }
    void TillPlot(float duration);
    void TillPlot(const Completion& action_on_complete, float interact_time_override);
    void FinishTilling();
    void QueueForUntilling();
    void UnTillPlot();
    void FinishUnTilling();

    // --- What lies or grows on it. Both answer whether it was done.
    bool RegisterObject(SceneObject* scene_object, const Callback<>& status_changed = {});
    bool UnRegisterObject(SceneObject* scene_object, const Callback<>& status_changed = {});
    void SetMaturityPercentage(float percentage, bool animate);

    // --- Leaving
    // Takes back what the player has ordered: a marked cell is grass again, and a plot that was to be untilled stays.
    void Remove();
    // Once the soil has come to rest.
    void Return(bool return_land);

private:
    static constexpr float _till_duration = 2.8f;  // seconds

    void SetVisualRepresentation();
    void SetSoilHeight(float height);
    // A time below 0 starts a new one.
    void SpawnTillingMinigame(float time_remaining);
    void Dig(float duration, void (TilledPlotController::*finish)());
    void CallOffUntilling();
    Routine ReturnAfterAnimation(bool return_land);
    void ReturnTilledPlot(bool return_land) { _return_tilled_plot(this, return_land); }

    bool _tilled = false;
    bool _is_being_untilled = false;
    bool _is_being_interacted_on = false;
    float _till_duration_remaining = _till_duration;
    float _maturity_pct = 0;
    Tween _maturity_animation;
    Ref<SceneObject> _current_object_in_plot;
    ReturnCallback _return_tilled_plot;
    Action<> _status_changed;
};

// All plots of the garden, the oldest first. OnInternalItemUpdated tells when one is tilled, taken or freed.
class TilledPlotControllers : public SharedObservableList<Ref<TilledPlotController>> {};

class TilledPlotManager : public Component {
public:
    const Template* _controller_model = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    Tile* _tilled_land_tile = nullptr;
    Tiles* _valid_placement_tiles = nullptr;
    TilledPlotControllers* _tilled_plot_controllers = nullptr;
    GameEvent* _tilled_plot_spawned = nullptr;
    NEEDS(_controller_model, _tile_grid_manager, _tilled_land_tile, _valid_placement_tiles, _tilled_plot_controllers,
          _tilled_plot_spawned);

    // Takes a TillRequest.
    void SpawnTilledLandVector3(const Payload& request);
    // None where the cell can't take one.
    TilledPlotController* SpawnTilledLand(Vec3 position, bool skip_minigame, bool force_auto_till);
    // The same for one out of a save, which nobody tills.
    TilledPlotController* Restore(Vec3 position) { return Place(position, true); }
    TilledPlotController* GetControllerAtPosition(Vec3 position);
    void ReturnController(TilledPlotController* plot, bool restore_land);

    // For developers.
    void ToggleAutoTill() { _auto_till = !_auto_till; }
    void TillAllTiles();

protected:
    void Started() override;

private:
    bool IsValidPlacement(Vec3 position) const;
    TilledPlotController* Place(Vec3 position, bool skip_minigame);

    Ref<ObjectPoolerWorld> _object_pooler;
    bool _auto_till = false;
};

class TilledPlotLoader : public Component {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    Ref<TilledPlotManager> _tilled_plot_manager;
    GameEvent* _tilled_land_loaded = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_user_data_world_container, _tilled_plot_manager, _tilled_land_loaded, _execution_state);

    void LoadPlots();

protected:
    void Created() override;
};

// Offers what can be planted on a free plot, and the undo on one that waits for a worker.
class TilledPlotInteractionManager : public SoilJobInteractionManager<TilledPlotController> {
public:
    ItemUseType* _inventory_item_use_type = nullptr;
    ItemUseType* _undo_use_type = nullptr;
    TutorialStateData* _allow_undo_after_tutorial_state = nullptr;  // may be none
    ItemType* _item_type_until_undo = nullptr;  // all that a free plot offers until then: filling in is an undo too
    NEEDS(_inventory_item_use_type, _undo_use_type);

    bool IsInteractionAllowed(TilledPlotController& plot) override { return !plot.is_being_interacted_on(); }
    const Sprite* GetSprite(TilledPlotController& plot) override { return plot.icon(); }
    void HandleObjectTapped(TilledPlotController& plot, const InteractionModeAction& action) override;

private:
    bool IsUndoAllowed() const;
};
