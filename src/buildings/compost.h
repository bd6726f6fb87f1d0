// The compost: what the player throws in is turned into loot, the lightest things within a minute, and also while he is
// away.
#pragma once

#include <vector>

#include "buildings/buildable_object.h"
#include "engine/scene/routine.h"
#include "inventory/loot.h"

class Boost;
class FaceCamera;
class IdleMaturity;
class InventorySlot;
class InventorySpace;
class ItemType;
class RisingTextDisplay;

// It gains value as long as something lies in it. An item whose weight that value covers is gone, and drops its loot.
class CompostBuildingController : public BuildableObject {
public:
    BuildingTypeCompost* building_type_compost = nullptr;  // its own copy
    InventorySpace* inventory_space = nullptr;             // its own copy
    GameEvent* _compost_controller_upgraded = nullptr;
    GameEventString* _building_upgraded = nullptr;
    GameEventData* _spawn_loot = nullptr;
    Ref<BuildingUpgradeAvailableHighlightController> _highlight_controller;
    InventorySpace* _inventory_space_copy = nullptr;
    std::vector<ItemType*> _compostable_item_types;
    Ref<SceneObject> _particle_system;
    IdleMaturity* _idle_maturity = nullptr;
    float _cycle_time_in_seconds = 60;  // in which it gains its rate once
    SharedFloat* _current_boost_value = nullptr;
    Boost* _compost_boost = nullptr;
    Ref<RisingTextDisplay> _rising_text_display;
    Ref<FaceCamera> _face_camera;
    NEEDS(_compost_controller_upgraded, _building_upgraded, _spawn_loot, _highlight_controller, _inventory_space_copy,
          _particle_system, _idle_maturity, _current_boost_value, _compost_boost, _rising_text_display, _face_camera);

    void Load(BuildingData* data) override;
    void Save() override;
    void Destroy() override;
    void LevelUp();
    void Sell() {}

    // --- Asking

    const std::vector<ItemType*>& compostable_item_types() const { return _compostable_item_types; }
    float stored_compost_value() const { return _stored_compost_value; }
    bool CanAddToCompost(const InventorySlot& inventory_slot) const;
    Item* NextCompostItem() const;  // none when it is empty
    int GetCurrentInventorySpaceWeight() const;
    int GetFullCycles(float seconds) const;

    // --- Working

    void CheckCompostingStatus();
    // Catches up with the time away, when the player collects for that.
    void ProcessIdleCompost(bool boosted);
    void ShowResourceValueAndImage(double value, float delay, bool is_bonus);
    void OutputList(const std::vector<Loot>& loot_list) const;

private:
    void TurnTextsToCamera();
    Routine CompostRoutine();
    void GainValue();
    // Of those that the waiting reward is for.
    float WarmMinutesAway() const;
    std::string value_key() const { return GetSaveKey() + "_stored_value"; }
    std::string warmth_key() const { return GetSaveKey() + "_warm_minutes_uncollected"; }
    InventorySlot* FirstOrganicSlot() const;
    std::vector<Loot> ProcessCompost();
    void ProcessCompostCycles(int cycles);
    void SpawnLoot(const std::vector<Loot>& loot);

    float _stored_compost_value = 0;
    DateTime _warm_until;          // as it was at the load: a boost that is bought later didn't warm the time away
    float _warm_minutes_kept = 0;  // of a reward that was left lying
    Routine _compost_routine;
};
