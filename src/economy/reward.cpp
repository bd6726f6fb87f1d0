/*
 * Hands out gains and tells how to show them. Rewards goes through its list in order and passes
 * grants and questions on to the Reward of an entry, together with that entry's requirement and
 * count. RewardCurrency is the way to give money: it finds the currency behind the requirement and
 * adds the amount there.
 */
#include "economy/reward.h"

#include "economy/currency.h"
#include "engine/core/format.h"

void Reward::Fields(FieldList& field) {
    field("id", id);
    field.Optional("type", type);
    field("_display_in_ui", _display_in_ui);
}

void RewardCount::Items(FieldList& item) {
    item(reward);
    item(requirement);
    item(count);
}

bool Rewards::CanGrantReward() const {
    // An empty list gives true. Gains are asked one at a time, so the answer does not add up what
    // they need together; NumInventorySpaceRequired does that for slots.
    return std::ranges::all_of(_rewards_pair, &RewardCount::CanGrantReward);
}

int Rewards::NumInventorySpaceRequired() const {
    int slots = 0;
    for (const RewardCount& gain : _rewards_pair)
        slots += gain.NumInventorySpaceRequired();
    return slots;
}

void Rewards::GrantRewards() const {
    for (const RewardCount& gain : _rewards_pair)
        gain.GrantReward();
}

Sprite* Rewards::GetIcon() const {
    return _rewards_pair.empty() ? nullptr : _rewards_pair.front().Icon();
}

std::vector<IconAndLabel> Rewards::GetRewardsDisplay() const {
    return DisplayOf(_rewards_pair);
}

std::string Rewards::GetText() const {
    return JoinTexts(_rewards_pair, ", ", [](const RewardCount& gain) { return gain.reward->name(); });
}

void RewardCurrency::GrantReward(Requirement* requirement, float count) const {
    // The count goes through GetValue first, so a count of 6 in an exponential currency adds a
    // million.
    if (auto* money = dynamic_cast<RequirementCurrency*>(requirement))
        money->currency()->Add(money->GetValue(count), _overflow_currency_cap);
}

Sprite* RewardCurrency::GetIcon(Requirement* requirement) const {
    return CurrencyOf(requirement) ? requirement->Icon() : nullptr;
}

std::string RewardCurrency::GetLabel(Requirement*, float count) const {
    return Format("{0}", count);
}

void RewardCurrency::Fields(FieldList& field) {
    Reward::Fields(field);
    field("_overflow_currency_cap", _overflow_currency_cap);
}

ASSET_CLASS(RewardType);
ASSET_CLASS(Reward);
ASSET_CLASS(SharedRewards);
ASSET_CLASS(RewardCurrency);
