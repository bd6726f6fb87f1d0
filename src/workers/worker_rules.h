// Conditions about the people of the garden: who is there, who is still lost, who rests.
#pragma once

#include "economy/watched_condition.h"

class NPCController;
class NPCControllers;
class NPCDataTemplate;

class RequirementNPC : public Requirement {
public:
    NPCDataTemplate* npc_data_template = nullptr;

    std::string GetName() const override;
    Sprite* Icon() const override;
    void Fields(FieldList& field) override;
};

// There are at least so many in all, and this one is among them.
class ConditionNPC : public ConditionSharedObservableList<NPCController> {
public:
    TranslationData* td_tenders = nullptr;  // what they are called where the requirement names none
    bool require_lost_state = false;
    bool is_lost = false;

    bool IsMet(Requirement* requirement, float count) const override;
    int Progress(Requirement* requirement, float count) const override { return IsMet(requirement, count); }
    std::string GetDescription(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
    bool TriggerReportsProgress() const override { return true; }
    std::string NameOf(Requirement* requirement) const;
};

// Only one who is there when the wait begins is watched.
class ConditionNPCResting : public WatchedCondition {
public:
    TranslationData* _td_rest = nullptr;
    NPCControllers* _npc_controllers = nullptr;

    NPCController* GetController(Requirement* requirement) const;

    bool IsMet(Requirement* requirement, float count) const override;
    int Progress(Requirement*, float) const override { return 0; }
    int Goal(Requirement*, float) const override { return 1; }
    std::string GetDescription(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
    bool HasListener() const override { return false; }
};
