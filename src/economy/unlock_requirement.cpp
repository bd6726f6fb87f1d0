/*
 * Answers whether the costs and conditions of an unlock are fulfilled, takes the payment, and
 * writes both lists out as text. The two are kept apart: PayCost does not look at the conditions,
 * and HasMetUnlockConditions does not look at the costs, so an owner that wants both has to ask
 * both.
 */
#include "economy/unlock_requirement.h"

bool UnlockRequirement::PayCost() const {
    // Tested for the whole list before the first Pay, or a price that fails late would leave the
    // earlier ones spent.
    if (!CanPayCost())
        return false;
    for (const CostCount& price : costs)
        price.Pay();
    return true;
}

std::vector<IconAndLabel> UnlockRequirement::GetCostText() const {
    std::vector<IconAndLabel> shown;
    for (const CostCount& price : costs)
        shown.push_back({price.Icon(), price.ProgressText()});
    return shown;
}

std::string UnlockRequirement::GetCostTextString() const {
    return JoinTexts(costs, "", [](const CostCount& price) { return price.ProgressText() + "\n"; });
}

bool UnlockRequirement::HasMetUnlockConditions() const {
    // True for an empty list; HasUnlockConditionsThatAreMet tells that case apart.
    return std::ranges::all_of(unlock_conditions, &ConditionCount::IsMet);
}

std::string UnlockRequirement::GetUnlockConditionsTextString() const {
    return JoinTexts(unlock_conditions, "\n", &ConditionCount::GetDescription);
}

void UnlockRequirement::RemoveUnlockCondition(const ConditionCount& condition_count) {
    // Takes out the first equal entry; a duplicate stays, and no match changes nothing.
    if (auto found = std::ranges::find(unlock_conditions, condition_count); found != unlock_conditions.end())
        unlock_conditions.erase(found);
}

bool UnlockRequirement::HasInvalidCostsOrConditions() const {
    return std::ranges::any_of(costs, [](const CostCount& each) { return !each.cost || !each.requirement; }) ||
           std::ranges::any_of(unlock_conditions,
                               [](const ConditionCount& each) { return !each.condition || !each.requirement; });
}

void UnlockRequirement::Fields(FieldList& field) {
    field("costs", costs);
    field("unlock_conditions", unlock_conditions);
}
