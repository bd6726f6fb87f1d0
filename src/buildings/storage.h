// The jars: together they say how much lumen the player can hold, and show how much he has.
#pragma once

#include <memory>

#include "buildings/buildable_object.h"

class Material;
class StatsController;

class ResourceStorageController : public BuildableObject {
public:
    BuildingTypeStorage* building_type_storage = nullptr;  // its own copy
    float curr_resource_value = 0;                         // its share of the lumen: never saved
    Ref<StatsController> stats_controller;
    GameEventString* _building_upgraded = nullptr;
    GameEventData* _resource_storage_controller_register = nullptr;
    GameEventData* _resource_storage_controller_deregister = nullptr;
    GameEvent* _resource_storage_controller_upgraded = nullptr;
    Ref<BuildingUpgradeAvailableHighlightController> upgradeAvailableHighlightController;
    NEEDS(stats_controller, _building_upgraded, _resource_storage_controller_register,
          _resource_storage_controller_deregister, _resource_storage_controller_upgraded,
          upgradeAvailableHighlightController);

    void Load(BuildingData* data) override;
    void Setup() override;
    void Sell();
    void Destroy() override;

    // --- Its level

    int level() const { return building_type_storage->ia_level()->GetCascadeLevel(); }  // from 0
    void UpdateLevel(int level);
    // After its panel has bought one.
    void LevelUp();
    void NotifyLevelUp();
    void Refresh();
    void RefreshStats();

    // --- What it holds

    float capacity() const;
    bool IsFull() const { return curr_resource_value >= capacity(); }
    bool IsEmpty() const { return curr_resource_value <= 0; }
    float AddResource(float value);     // gives what overflows
    float RemoveResource(float value);  // gives what it lacked
};

class ResourceStorageControllers : public SharedObservableList<Ref<ResourceStorageController>> {};

// Keeps the cap at what all jars hold, and all jars at one level. Lumen fills them from the first, and drains from the
// last.
class ResourceStorageManager : public Component {
public:
    Action<> on_change;  // a jar came or went
    bool is_loaded = false;
    Currency* _currency_to_effect = nullptr;
    ResourceStorageControllers* _controllers = nullptr;
    std::shared_ptr<Material> _fill_material;  // of the light in all jars
    NEEDS(_currency_to_effect, _controllers, _fill_material);

    float total_capacity() const;

    void RegisterController(const Payload& my_object);
    void DeregisterController(const Payload& my_object);
    void ControllerUpdated();
    void BuildingsLoaded();

    void AddResource(double value);
    void RemoveResource(double value);
    void UpdateMaterialFill();

private:
    void Destroyed() override;
};
