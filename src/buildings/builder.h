// How buildings come to stand in the garden: from the save, as a world's first ones, or bought and placed by the
// player.
#pragma once

#include <string>
#include <vector>

#include "buildings/buildable_object.h"
#include "persistence/records/building_save_data.h"

class BuildingMovementData;
class CurrentInteractionMode;
class InteractionMode;
class SharedHouseController;
class TileGridManager;

// What load_building_data carries.
struct SavedBuilding {
    std::string key;
    BuildingData* building_data = nullptr;
    BuildingSaveData building_save_data;
};

// What building_placed carries.
struct PlacedBuilding {
    BuildingData* building_data = nullptr;
    bool is_loading = false;
};

// Reads what is bought and what stands, and has the builder put it up.
class BuildingLoader : public Component {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    UserDataWorldContainer* _user_data_prestige = nullptr;
    GameEventData* _load_building_data = nullptr;
    GameEvent* _buildings_loaded = nullptr;
    std::vector<BuildingDatas*> _valid_buildings;
    BuildableObjects* _curr_buildable_objects = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_user_data_world_container, _user_data_prestige, _load_building_data, _buildings_loaded, _valid_buildings,
          _curr_buildable_objects, _execution_state);

    void Load();
    void LoadData();
    void LoadBuildings();
    void Save();
    void SavePrestige();

private:
    void Created() override;
};

class BuildingBuilder : public Component {
public:
    Action<> OnBaseControllersUpdated;  // a house came
    std::vector<Ref<HouseBuildingController>> house_controllers;
    BuildableObjects* curr_buildable_objects = nullptr;
    Ref<SceneObject> _building_panel;  // there while the ghost is
    GameEventData* _clear_nodes_around_position = nullptr;
    GameEventData* _building_placed = nullptr;
    GameEvent* _base_setup_finished = nullptr;
    GameEventString* _building_placed_analytics = nullptr;
    BuildingType* _main_house_type = nullptr;
    SharedHouseController* _shared_default_house_controller = nullptr;
    InteractionMode* _build_interaction_mode = nullptr;
    CurrentInteractionMode* _current_interaction_mode = nullptr;
    WorldContainer* _curr_world_container = nullptr;
    BuildingMovementData* _building_movement_data = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(curr_buildable_objects, _building_panel, _clear_nodes_around_position, _building_placed, _base_setup_finished,
          _building_placed_analytics, _main_house_type, _shared_default_house_controller, _build_interaction_mode,
          _current_interaction_mode, _curr_world_container, _building_movement_data, _tile_grid_manager,
          _execution_state);

    // --- When a world loads

    void LoadBuilding(const Payload& my_object);  // a SavedBuilding
    void LoadBuildingAtPosition(const std::string& key, BuildingData* building_data,
                                const BuildingSaveData& building_save_data);
    void BuildingsLoaded();
    // Puts up those of the world's starting buildings that don't stand, as a gift.
    void CheckForFreshGame();

    // --- When the player builds. One that he doesn't place stays bought.

    void Build(const Payload& my_object);  // a BuildingData
    void BuildConfirmed();
    void BuildCanceled();
    void BuildAtStoredPosition();
    void ClearBuildMenu();
    bool CanBuildAtPosition(Vec3 position, const BuildingData* building_data, int rotation) const;
    bool BuildAtPosition(Vec3 position, int rotation);
    void Remove(const Payload& my_object);  // a BuildableObject

    // None as long as no house of the main kind stands.
    HouseBuildingController* GetDefaultHouseController();
    float GetBaseSaleQuantityModifier() const { return 0; }

private:
    void Started() override;
    // None where the cells are taken.
    BuildableObject* BuildBuildableObjectAtPosition(Vec3 position, BuildingData* building_data, int y_rotation,
                                                    const std::string& save_name, bool is_loading);
    void AddToControllers(BuildableObject& buildable_object);

    bool _is_building = false;
    Ref<HouseBuildingController> _default_house_controller;
    BuildingData* _building_data = nullptr;
};
