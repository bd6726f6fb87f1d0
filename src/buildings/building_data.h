// The catalogue of buildings: what each costs in each world, when it is offered, and how many the player has bought.
#pragma once

#include <string>
#include <vector>

#include "buildings/building_types.h"
#include "economy/condition.h"
#include "engine/scene/component.h"
#include "framework/per_world_assets.h"
#include "framework/screenshotable.h"

class ExecutionState;
class ParticleEffectDataTemplate;
class Tile;

// One entry of the build menu. The number bought is the level of its prices, so each costs more than the last.
class BuildingData : public Asset, public IScreenshotable {
public:
    std::string key;
    const Template* controller_model = nullptr;  // has a BuildableObject
    Vec3 size{1};                                // the ghost snaps to the grid by it
    BuildingType* type = nullptr;                // placed buildings are counted by this very asset
    OrderedMap<WorldData*, std::vector<IdleAttribute*>> costs_by_world;
    ParticleEffectDataTemplate* building_effect = nullptr;
    bool start_unlocked = false;
    Action<> on_unlocked;
    ConditionCount empty_condition;
    OrderedMap<WorldData*, ConditionCount> unlock_condition_by_world;
    Tile* tile = nullptr;  // of the cells under it
    WorldContainer* _curr_world = nullptr;

    // --- Whether it is offered

    const ConditionCount& unlock_condition() const;
    // Asks the condition. The saved flag only remembers that on_unlocked has run.
    bool IsUnlocked() const { return unlock_condition().IsMet(); }
    bool unlocked() const { return _unlocked; }
    void Unlock();

    // --- Buying

    // Of the current world: none where it is not sold.
    const std::vector<IdleAttribute*>& costs() const;
    bool Enough() const;
    bool HasMoreLevels() const;
    int CurrLevel() const;  // so many are bought
    int MaxLevel() const;
    // All prices or none.
    bool Purchase();
    void Refund() { RefundCurrencies(costs()); }
    void RefundCurrencies(const std::vector<IdleAttribute*>& costs_purchased);
    // These three cost nothing.
    void LevelUp();
    void LevelDown();
    void RankCostUp(int rank);

    // --- Saving

    virtual void Load(UserDataWorldContainer* user_data_world_container);
    virtual void Save(UserDataWorldContainer* user_data_world_container) const;
    virtual void SavePrestige(UserDataWorldContainer* user_data_world_container) const;

    // --- Showing

    Sprite* GetIcon() const override { return type->icon; }
    virtual std::string GetName() const { return type->translated_name(); }
    virtual std::string GetDescription() const { return type->translated_description(); }
    virtual bool IsRightToLeft() const { return type->text_is_right_to_left(); }
    virtual std::string GetDescriptionLong() const { return type->translated_descrption_long(); }
    const Template* GetModel() const override { return type->GetModel(); }
    void SetIcon(Sprite* icon) override { type->icon = icon; }
    std::string GetFileName() const override { return name(); }

    void Fields(FieldList& field) override;

private:
    bool _unlocked = false;
};

class BuildingDatas : public SharedAssetList<BuildingData> {
public:
    void Load(UserDataWorldContainer* user_data_world_container);
    void Save(UserDataWorldContainer* user_data_world_container);
    void SavePrestige(UserDataWorldContainer* user_data_world_container);
};

class BuildingDatasByWorld : public AssetByWorld<BuildingDatas*> {};

// The entries of all these lists, in their order.
std::vector<BuildingData*> AllOf(const std::vector<BuildingDatas*>& lists);

// Unlocks each building as soon as its condition is met.
class BuildingUnlockManager : public Component {
public:
    std::vector<BuildingDatas*> _valid_buildings;
    UserDataWorldContainer* _user_data_world = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_valid_buildings, _user_data_world, _execution_state);

    void SetupUnlocks();
    void Setup();
    void Refresh();
};
