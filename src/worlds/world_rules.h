// Rules about what lies beyond the garden: other worlds, skins, and the statistics of a run.
#pragma once

#include "economy/reward.h"
#include "economy/watched_condition.h"

class FloraTypeAndCostInfos;
class RunStatSheetAction;
class SkinData;
class SkinDatas;
class SkinType;
class WorldData;

class RequirementWorld : public Requirement {
public:
    WorldData* world_data = nullptr;

    std::string GetName() const override;
    Sprite* Icon() const override;
    void Fields(FieldList& field) override;
};

// What opens the world holds, whether or not it has been marked as open yet.
class ConditionWorldUnlocked : public YesOrNoCondition {
public:
    bool IsMet(Requirement* requirement, float count) const override;
    std::string GetDescription(Requirement* requirement, float count) const override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
};

// Gives the skin of its kind to whatever the requirement names.
class RewardSkinData : public Reward {
public:
    SkinType* _skin_type = nullptr;
    SkinDatas* _skin_datas = nullptr;

    SkinType* skin_type() const { return _skin_type; }

    void GrantReward(Requirement* requirement, float count) const override;
    bool CanGrantReward(Requirement* requirement, float) const override { return FindSkin(requirement); }
    Sprite* GetIcon(Requirement* requirement) const override;
    std::string GetLabel(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;

private:
    SkinData* FindSkin(const Requirement* requirement) const;  // warns where there is none
};

// By itself it is never met.
class ConditionRunStatSheet : public WatchedCondition {
public:
    std::vector<RunStatSheetAction*> _check_for_progress_on_action;
    TranslationData* _td_description = nullptr;

    bool IsMet(Requirement*, float) const override { return false; }
    int Progress(Requirement*, float) const override { return 0; }
    int Goal(Requirement*, float) const override { return 1; }
    std::string GetDescription(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override {
        return GetDescription(requirement, count);
    }

    void Fields(FieldList& field) override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
    bool TriggerReportsProgress() const override { return true; }
    bool FiresAtOnceIfMet() const override { return true; }
};

// So many plants were planted in this run.
class ConditionRSSFloraPlanted : public ConditionRunStatSheet {
public:
    FloraTypeAndCostInfos* _flora_planted = nullptr;
    Requirement* _requirement_flora_any = nullptr;

    int GetNumFloraInRun(Requirement* requirement) const;

    bool IsMet(Requirement* requirement, float count) const override {
        return float(GetNumFloraInRun(requirement)) >= count;
    }
    int Progress(Requirement* requirement, float) const override { return GetNumFloraInRun(requirement); }
    int Goal(Requirement* requirement, float count) const override { return Condition::Goal(requirement, count); }
    std::string GetDescription(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;
};
