// Gains: a sum of a currency, items, a discovery, a skin. Features hold a list of them, ask whether there is room, and
// then grant it.
#pragma once

#include <string>
#include <vector>

#include "economy/requirement.h"

// A category of rewards.
class RewardType : public Asset {};

// A way to give. With a requirement of another kind than it expects it gives nothing, and shows nothing.
class Reward : public Asset {
public:
    std::string id;
    RewardType* type = nullptr;
    bool _display_in_ui = true;

    virtual void GrantReward(Requirement* requirement, float count) const = 0;
    virtual bool CanGrantReward(Requirement* requirement, float count) const = 0;
    virtual int NumInventorySpaceRequired(Requirement*, float) const { return 0; }
    virtual Sprite* GetIcon(Requirement* requirement) const = 0;
    virtual std::string GetLabel(Requirement* requirement, float count) const = 0;
    bool ShouldDisplay() const { return _display_in_ui; }

    void Fields(FieldList& field) override;
};

// One gain. In a file: ["reward_currency", "req_gold", 20]
struct RewardCount {
    Reward* reward = nullptr;
    Requirement* requirement = nullptr;
    float count = 0;

    void GrantReward() const { reward->GrantReward(requirement, count); }
    bool CanGrantReward() const { return reward->CanGrantReward(requirement, count); }
    int NumInventorySpaceRequired() const { return reward->NumInventorySpaceRequired(requirement, count); }
    Sprite* Icon() const { return reward->GetIcon(requirement); }
    std::string Label() const { return reward->GetLabel(requirement, count); }
    std::string DisplayName() const { return requirement->GetName(); }
    bool ShouldDisplay() const { return reward->ShouldDisplay(); }

    void Items(FieldList& item);
};

// All that something gives. Files have it as a plain list: field("rewards", rewards._rewards_pair).
struct Rewards {
    std::vector<RewardCount> _rewards_pair;

    int Count() const { return int(_rewards_pair.size()); }
    const std::vector<RewardCount>& rewards_pair() const { return _rewards_pair; }
    void AddReward(const RewardCount& reward_pair) { _rewards_pair.push_back(reward_pair); }

    bool CanGrantReward() const;
    int NumInventorySpaceRequired() const;
    void GrantRewards() const;  // without asking

    Sprite* GetIcon() const;  // of the first
    std::vector<IconAndLabel> GetRewardsDisplay() const;
    std::string GetText() const;  // for the log
};

class SharedRewards : public SharedAssetList<Reward> {};

class RewardCurrency : public Reward {
public:
    bool _overflow_currency_cap = false;  // else what is above the cap is lost

    void GrantReward(Requirement* requirement, float count) const override;
    bool CanGrantReward(Requirement*, float) const override { return true; }
    Sprite* GetIcon(Requirement* requirement) const override;
    std::string GetLabel(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;
};
