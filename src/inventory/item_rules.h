// Items and loot as what is asked for, paid and given. All of it is about the player's bag.
#pragma once

#include "economy/cost.h"
#include "economy/reward.h"
#include "economy/watched_condition.h"
#include "inventory/loot.h"

class InventorySpace;
class ItemByWorld;
class ItemsRuntimeFlora;
class SharedInt;

class RequirementItem : public Requirement {
public:
    Item* _item = nullptr;

    virtual Item* item() const { return _item; }

    std::string GetName() const override;
    Sprite* Icon() const override;
    void Fields(FieldList& field) override;
};

class RequirementItemByWorld : public RequirementItem {
public:
    ItemByWorld* _item_by_world = nullptr;

    Item* item() const override;
    void Fields(FieldList& field) override;
};

// None for a requirement of another kind.
Item* ItemOf(const Requirement* requirement);

// In a file: "_loot": ["loot_coin", 5]
class RequirementLoot : public Requirement {
public:
    std::string _display_name;
    ::Loot _loot;

    const ::Loot& Loot() const { return _loot; }

    std::string GetName() const override { return _loot.data()->key; }
    void Fields(FieldList& field) override;
};

// --- Costs

class CostItem : public Cost {
public:
    SharedInventorySpace* _shared_is_player = nullptr;

    void Pay(Requirement* requirement, float count) const override;
    bool CanPay(Requirement* requirement, float count) const override;
    Sprite* GetIcon(Requirement* requirement) const override;
    std::string GetLabel(Requirement* requirement, float count) const override;
    float PercentageComplete(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;

protected:
    virtual Item* ItemToPay(const Requirement* requirement) const { return ItemOf(requirement); }
    // Warns where there is none.
    Item* ItemFor(const char* purpose, const Requirement* requirement) const;
    InventorySpace& _inventory() const;
};

// So many plants of a kind that were dug up.
class CostItemFlora : public CostItem {
public:
    ItemsRuntimeFlora* _items_runtime_flora = nullptr;

    std::string GetLabel(Requirement*, float) const override { return {}; }

    void Fields(FieldList& field) override;

private:
    Item* ItemToPay(const Requirement* requirement) const override;
};

// --- Rewards

// An item, or a plant as if it were dug up.
class RewardItem : public Reward {
public:
    SharedInventorySpace* _shared_is_player = nullptr;
    ItemsRuntimeFlora* _items_runtime_flora = nullptr;

    void GrantReward(Requirement* requirement, float count) const override;
    bool CanGrantReward(Requirement* requirement, float count) const override;
    int NumInventorySpaceRequired(Requirement* requirement, float count) const override;
    Sprite* GetIcon(Requirement* requirement) const override { return requirement ? requirement->Icon() : nullptr; }
    std::string GetLabel(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;

private:
    Item* ItemToGive(const Requirement* requirement) const;
};

// The requirement's loot, count times.
class RewardLoot : public Reward {
public:
    void GrantReward(Requirement* requirement, float count) const override;
    bool CanGrantReward(Requirement* requirement, float count) const override;
    int NumInventorySpaceRequired(Requirement* requirement, float count) const override;
    Sprite* GetIcon(Requirement* requirement) const override;
    std::string GetLabel(Requirement* requirement, float count) const override;
};

// --- Conditions. They know themselves how many they want; the count that they are given is only shown as the goal.

class ConditionHasItem : public WatchedCondition {
public:
    SharedInventorySpace* _shared_is_player = nullptr;
    int count = 1;

    bool IsMet(Requirement* requirement, float) const override;
    int Progress(Requirement* requirement, float) const override;
    std::string GetDescription(Requirement* requirement, float) const override;
    std::string ProgressText(Requirement* requirement, float goal) const override {
        return GetDescription(requirement, goal);
    }

    void Fields(FieldList& field) override;

private:
    bool Watch(Requirement* requirement, float, ConditionWatch& watch) const override;
};

// The bag holds so many, and has room for as many more. It can't be waited for.
class ConditionHasItemCount : public Condition {
public:
    SharedInventorySpace* _shared_is_player = nullptr;
    SharedInt* _count = nullptr;

    bool HasSpace(const Item* item) const;
    bool HasCount(const Item* item) const;

    bool IsMet(Requirement* requirement, float) const override;
    int Progress(Requirement* requirement, float) const override;
    std::string GetDescription(Requirement* requirement, float) const override;
    std::string ProgressText(Requirement* requirement, float goal) const override {
        return GetDescription(requirement, goal);
    }

    void Fields(FieldList& field) override;
};
