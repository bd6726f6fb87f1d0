// Seeds. One lies on its plot as a ghost until a worker sows it, goes through its stages, and makes way for its plant.
#pragma once

#include <string>
#include <vector>

#include "engine/core/date_time.h"
#include "engine/scene/tween.h"
#include "flora/soil/soil_jobs.h"

class ExecutionState;
class FloraDatas;
class GameEventString;
class ItemSeed;
class ItemsReference;
class ObjectPoolerWorld;
class SharedFloraControllers;
class Template;
class Tile;
class TileGridManager;
struct SeedSaveData;

struct SeedTypeStage {
    float duration = 0;  // seconds
    Ref<SceneObject> game_object;
    Vec3 start_position{0}, end_position{0};  // in the seed's space
    bool rotate = false;
    bool grow = false;
};

class SeedType : public Asset {
public:
    const Template* seed_model = nullptr;

    void Fields(FieldList& field) override;
};

class SeedController : public Planting {
public:
    Ref<SceneObject> _seed_outline_model;  // the ghost
    std::vector<SeedTypeStage> _seed_evolution;
    Vec3 _default_scale{1};
    GameEvent* _seed_planted = nullptr;                // the worker is done
    GameEventString* _seed_planted_string = nullptr;   // it has sprouted, into this kind
    SharedInventorySpace* _shared_is_tools = nullptr;  // may be none
    ExecutionState* _es_quests_broadcast = nullptr;    // it doesn't sprout before the quests can count it
    NEEDS(_seed_outline_model, _seed_planted, _seed_planted_string, _es_quests_broadcast);

    // --- Coming into the garden
    using InteractableObject::Setup;
    void Setup(Callback<SeedController*> return_seed_plot, ItemSeed* item_seed, TilledPlotController* plot,
               bool fast_plant);
    void Load(const std::string& key, const SeedSaveData& record);
    void Save();
    const Sprite* icon() const;

    // --- As a worker's job
    using InteractableObject::Interact;
    float GetPriority() const override { return 25; }
    float Cost() const override;
    float GetInteractTime() const override { return InteractTimeFor(_sprout_duration); }
    float GetAnimationSpeed() const override { return AnimationSpeedToFit(); }
    void Interact(const Completion& action_on_complete) override;
    void FinishInteract();
    // From wherever the time since its sowing has brought it.
    Routine StartEvolution();

    // --- Leaving
    bool CanRemove() const;
    // The undo: the player gets the seed and its price back.
    void Remove();
    void ForceReturn() { ReturnSeed(); }
    void ReturnSeed();

private:
    static constexpr float _sprout_duration = 3;  // seconds of sowing

    // The tools have it without end, so there is nothing to give back.
    bool IsEndless() const;
    void HideLooks();
    void ShowStage(const SeedTypeStage& stage, float seconds);
    void Sprout();

    ItemSeed* _item_seed = nullptr;
    bool _fast_plant = false;
    DateTime _time_sprouting_initiated = DateTime::kMax;  // the last date until it is sown
    Callback<SeedController*> _return_seed_plot;
    std::vector<Tween> _motions;  // of the ghost, or of the stage that shows
};

class SeedManager : public Component {
public:
    const Template* _controller_model = nullptr;
    Tile* _seed_tile = nullptr;
    Tile* _tilled_land_tile = nullptr;
    SharedFloraControllers* _active_flora = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    LayerSet _tilled_plot_layer_mask;
    bool _auto_plant = false;
    NEEDS(_controller_model, _seed_tile, _tilled_land_tile, _active_flora, _tile_grid_manager);

    // Takes a SeedRequest.
    void SpawnItemSeedVector3(const Payload& request);
    // None where there is no free plot.
    SeedController* SpawnSeed(ItemSeed* item, Vec3 position);
    // The same for one out of a save, which nobody sows.
    SeedController* Restore(ItemSeed* item, Vec3 position);
    TilledPlotController* FindTilledPlot(Vec3 position) const;
    void ReturnController(SeedController* seed);
    const std::vector<Ref<SeedController>>& seed_controllers() const { return _seed_controllers; }

    // For developers.
    void ToggleAutoPlant() { _auto_plant = !_auto_plant; }

protected:
    void Started() override;

private:
    static constexpr float return_delay = 0.1f;  // seconds

    std::vector<Ref<SeedController>> _seed_controllers;
    Ref<ObjectPoolerWorld> _object_pooler;
};

class SeedLoader : public Component {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    FloraDatas* _valid_flora_datas = nullptr;
    ItemsReference* _items_reference = nullptr;
    Ref<SeedManager> _seed_manager;
    GameEvent* _seeds_loaded = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_user_data_world_container, _valid_flora_datas, _items_reference, _seed_manager, _seeds_loaded,
          _execution_state);

    void LoadSeeds();

protected:
    void Created() override;

private:
    // By the key of an item, or of a kind of plant.
    ItemSeed* FindSeedItem(const std::string& key) const;
};

// Offers the undo on a seed that is not sown yet.
class SeedInteractionManager : public SoilJobInteractionManager<SeedController> {
public:
    ItemUseType* _undo_use_type = nullptr;
    NEEDS(_undo_use_type);

    bool IsInteractionAllowed(SeedController& seed) override { return seed.IsInteractable(); }
    const Sprite* GetSprite(SeedController& seed) override { return seed.icon(); }
    void HandleObjectTapped(SeedController& seed, const InteractionModeAction& action) override;
};
