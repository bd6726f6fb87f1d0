// How characters behave is the designer's data: states with things to do one after the other, and questions that lead
// on to other states. All characters share them; how far each one has got is kept by his FSMController.
#pragma once

#include <string>
#include <vector>

#include "framework/shared_collections.h"

class FSMController;
class State;
class TranslationData;

// Something to do. The kinds are in state_steps.cpp.
class FSMAction : public Asset {
public:
    virtual void Act(FSMController& fsm_controller, const Callback<>& action_on_complete) = 0;
    virtual void Interrupt(FSMController& fsm_controller);
};

// A question. Some do something when their answer is yes.
class FSMDecision : public Asset {
public:
    virtual bool Decide(FSMController& fsm_controller) = 0;
};

struct Transition {
    FSMDecision* decision = nullptr;
    State* state = nullptr;

    void Items(FieldList& item) {
        item(decision);
        item(state);
    }
};

class State : public Asset {
public:
    std::string key;                      // in the saves
    std::vector<FSMAction*> actions;      // each at most once
    std::vector<Transition> transitions;  // when all is done: the first yes counts
    State* fallback_state = nullptr;      // without one he stays, doing nothing
    std::string display_name;
    TranslationData* _td_name = nullptr;
    const Sprite* icon = nullptr;  // in his bubble when it begins
    bool requires_target = false;  // after a restart he goes on with it only if he finds his target again

    std::string translated_name() const;
    bool is_right_to_left() const;

    void Begin(FSMController& fsm_controller) { DoActions(fsm_controller); }
    void DoActions(FSMController& fsm_controller);
    void DoNextAction(FSMController& fsm_controller);
    void ActionCompleted(FSMController& fsm_controller, FSMAction* action);
    void CheckTransitions(FSMController& fsm_controller);
    void NoActionsRemaining(FSMController& fsm_controller) { CheckTransitions(fsm_controller); }
    void Interrupt(FSMController& fsm_controller);

    void Fields(FieldList& field) override;
};

class States : public SharedAssetList<State> {};
