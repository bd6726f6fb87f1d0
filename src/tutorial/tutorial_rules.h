// Waiting for a step of the tutorial.
#pragma once

#include "economy/watched_condition.h"

class SharedTutorialStates;
class TutorialStateData;

class RequirementTutorial : public NamedRequirement {
public:
    TutorialStateData* tutorial_state = nullptr;
    void Fields(FieldList& field) override;
};

class ConditionTutorialState : public WatchedCondition {
public:
    bool _on_state_exit = true;  // the step is done; else: it is showing
    SharedTutorialStates* _active_states = nullptr;
    SharedDictionaryStringBool* _state_status = nullptr;  // by the steps' keys: completed
    SharedDictionaryStringBool* _state_entered = nullptr;

    bool IsMet(Requirement* requirement, float count) const override;
    int Progress(Requirement* requirement, float count) const override;
    int Goal(Requirement*, float) const override { return 1; }

    void Fields(FieldList& field) override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
    bool FiresWithoutTest() const override { return true; }
    bool HasListener() const override { return false; }
};
