// Actions that save nothing, and look at the garden as it is: so many plants, so many buildings, or any condition.
#pragma once

#include "quests/actions/listed_actions.h"

class BuildableObjects;

// Once completed it stays so, whatever becomes of what it has counted.
template <class Count>
class HoldingQuestAction : public ListedQuestAction<Count> {
public:
    std::string GetState() const override { return {}; }
    void SetActionAsCompleted() override {
        _force_action_complete = true;
        this->UpdateState();
    }

protected:
    void ResetData() override { _force_action_complete = false; }
    void SetQuestStepActionState(const std::string&) override { this->InitializeData(); }

    bool _force_action_complete = false;
};

class HaveFloraQuestAction : public FloraQuestAction<HoldingQuestAction<FloraCount>> {
public:
    SharedFloraControllers* _active_flora = nullptr;
    TranslationData* _td_mature = nullptr;
    bool _mature_flora_required = false;
    NEEDS(_active_flora, _td_mature);

    void FloraUpdated(const std::string& flora_key);
    // Where one entry stands for any plant, all of them count every plant, ripe or not.
    int GetCountPlanted(const FloraCount& entry) const;

private:
    bool _any_flora_valid() const;
    double AmountOf(const FloraCount& entry) const override { return GetCountPlanted(entry); }
    std::string StatusLine(const FloraCount& entry, double amount) const override;
};

class HaveBuildingQuestAction : public HoldingQuestAction<BuildingCount> {
public:
    BuildableObjects* _active_buildings = nullptr;
    NEEDS(_active_buildings);

    void InitializeQuestStepAction(const Assignment& assignment) override;
    void ListChanged();
    int GetCountBuilding(const BuildingCount& entry) const;

private:
    void Breakdown() override;
    double AmountOf(const BuildingCount& entry) const override { return GetCountBuilding(entry); }
    std::string StatusLine(const BuildingCount& entry, double amount) const override;
};

// One condition, for each of its requirements. It is completed only as long as they all hold.
class ConditionQuestAction : public QuestAction {
public:
    Condition* _condition = nullptr;  // without one it is completed at once

    void OnProgress();
    bool AllConditionsAreMet() const;

    bool IsCompleted() const override { return AllConditionsAreMet(); }
    void CheckIfStepIsFinished() override;
    void SetActionAsCompleted() override { UpdateState(); }
    ProgressAndGoal GetProgressAndGoal() const override;
    const Sprite* GetIcon() const override { return _conditions.empty() ? nullptr : _conditions.front().Icon(); }
    std::string GetStatus() const override;
    DoneLines GetDoneLines() const override;
    std::string GetState() const override { return {}; }

private:
    void SetupRequirements(const std::vector<RequirementCount>& requirements) override;
    void ResetData() override {}
    void SetQuestStepActionState(const std::string&) override { UpdateState(); }
    void Breakdown() override;

    std::vector<ConditionCount> _conditions;
    std::vector<Callback<>> _breakdowns;
};
