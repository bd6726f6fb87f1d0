// A quest as what has to be done first: ["condition_quest_progression", "req_quest_05"]
#pragma once

#include "economy/watched_condition.h"

class QuestInfo;
class SharedQuestMap;

// Carries a quest through the general condition code, which knows only Requirement.
class RequirementQuest : public Requirement {
public:
    // GetName needs it set; the condition treats a missing one as unmet.
    QuestInfo* quest_info = nullptr;

    std::string GetName() const override;
    void Fields(FieldList& field) override;
};

// Its rewards have been collected.
class ConditionQuestProgression : public WatchedCondition {
public:
    TranslationData* _td_quest = nullptr;
    SharedQuestMap* _shared_quest_map = nullptr;

    bool IsMet(Requirement* requirement, float) const override;
    // True becomes 1, so progress reads 0 of 1 until the quest is FINISHED and 1 of 1 after that.
    int Progress(Requirement* requirement, float count) const override { return IsMet(requirement, count); }
    int Goal(Requirement*, float) const override { return 1; }
    std::string GetDescription(Requirement* requirement, float) const override;

    void Fields(FieldList& field) override;

private:
    bool Watch(Requirement* requirement, float, ConditionWatch& watch) const override;
    bool HasListener() const override { return false; }
};
