// How something is unlocked: by paying, by meeting conditions, by both, or for nothing. Its owner decides when to ask.
#pragma once

#include <string>
#include <vector>

#include "economy/condition.h"
#include "economy/cost.h"

struct UnlockRequirement {
    std::vector<CostCount> costs;
    std::vector<ConditionCount> unlock_conditions;

    bool IsFree() const { return !HasCost() && !HasUnlockConditions(); }

    bool HasCost() const { return !costs.empty(); }
    bool CanPayCost() const { return CanPayAll(costs); }
    bool PayCost() const;  // all, or nothing
    std::vector<IconAndLabel> GetCostText() const;
    std::string GetCostTextString() const;  // a line each

    bool HasUnlockConditions() const { return !unlock_conditions.empty(); }
    bool HasMetUnlockConditions() const;
    bool HasUnlockConditionsThatAreMet() const { return HasUnlockConditions() && HasMetUnlockConditions(); }
    const std::vector<ConditionCount>& GetUnlockConditions() const { return unlock_conditions; }
    std::string GetUnlockConditionsTextString() const;  // a line each

    // --- For the designer

    void AddUnlockCondition(const ConditionCount& condition_count) { unlock_conditions.push_back(condition_count); }
    void RemoveUnlockCondition(const ConditionCount& condition_count);
    bool HasInvalidCostsOrConditions() const;

    void Fields(FieldList& field);
};
