// Plants as what is asked for, paid and given.
#pragma once

#include "economy/cost.h"
#include "economy/reward.h"

// Ties the general requirement, cost and reward types to plants. A requirement holds the kind or
// the rank; the cost and the reward hold neither and read the kind from the requirement passed to
// them, through FloraKindOf. One cost or reward object can thus serve many kinds.
class FloraData;
class FloraRank;
class SharedFloraControllers;

class RequirementFlora : public Requirement {
public:
    FloraData* flora_data = nullptr;  // none in the one that stands for any plant
    TranslationData* _td_mature = nullptr;

    std::string GetName() const override;
    Sprite* Icon() const override;
    void Fields(FieldList& field) override;
};

// Asks for a rank instead of one kind. FloraKindOf gives null for it, so CostFlora can't be paid
// with it.
class RequirementFloraRank : public Requirement {
public:
    FloraRank* flora_rank = nullptr;
    SharedFloraControllers* _active_flora_controllers = nullptr;
    SharedFloraControllers* _flora_controllers_selected_for_consumption = nullptr;
    TranslationData* _td_mature = nullptr;

    std::string GetName() const override;
    Sprite* Icon() const override;
    void Fields(FieldList& field) override;
};

// None for a requirement of another kind.
FloraData* FloraKindOf(const Requirement* requirement);
// A RequirementFlora gives null here even though its kind has a rank, because only the class of
// the requirement is looked at.
FloraRank* FloraRankOf(const Requirement* requirement);

// It can be paid when the garden has the plants; it takes those that the player has picked.
class CostFlora : public Cost {
public:
    SharedFloraControllers* _active_flora_controllers = nullptr;
    SharedFloraControllers* _flora_controllers_selected_for_consumption = nullptr;
    // Passed on both when counting and when paying, so the two go by the same rule. It also
    // decides whether RequirementText says anything.
    bool _mature_required = true;
    TranslationData* _td_mature = nullptr;
    TranslationData* _td_discover = nullptr;

    void Pay(Requirement* requirement, float count) const override;
    bool CanPay(Requirement* requirement, float count) const override;
    Sprite* GetIcon(Requirement* requirement) const override;
    std::string GetLabel(Requirement* requirement, float count) const override;
    float PercentageComplete(Requirement* requirement, float count) const override;
    std::string SubtitleText(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override;
    std::string RequirementText(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;

private:
    // CanPay, PercentageComplete and ProgressText all count through this, so they agree with one
    // another. They test the kind for null before they call it.
    int CountInGarden(const FloraData* kind) const;
};

class RewardFloraDiscovery : public Reward {
public:
    TranslationData* _td_discover = nullptr;

    void GrantReward(Requirement* requirement, float count) const override;
    // A kind that is already known is no obstacle: GrantReward then simply does nothing.
    bool CanGrantReward(Requirement*, float) const override { return true; }
    Sprite* GetIcon(Requirement* requirement) const override;
    std::string GetLabel(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;
};
