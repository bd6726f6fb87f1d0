/*
 * Runs a state for one character: its actions one after the other, then its transitions. DoActions
 * fills the queue, DoNextAction starts one action with a callback, and ActionCompleted starts the
 * next or asks the questions. Progress is kept in the FSMController, because the states are
 * shared. An action that completes at once leads through these methods again before its Act
 * returns.
 */
#include "workers/states.h"

#include <algorithm>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/render/sprite.h"
#include "ui/texts/translations.h"
#include "workers/fsm_controller.h"

void FSMAction::Interrupt(FSMController&) {
    Log::Message(name() + " Cannot interrupt", this);
}

std::string State::translated_name() const {
    return TextOr(_td_name, display_name);
}

bool State::is_right_to_left() const {
    return _td_name && _td_name->is_right_to_left;
}

void State::DoActions(FSMController& fsm_controller) {
    // Makes callbacks of earlier runs stale: one that captured run 4 does nothing once the count
    // is 5.
    ++fsm_controller.state_runs;
    fsm_controller.action_is_complete.clear();
    fsm_controller.actions_queue = actions;
    // With no action there is nobody to report completion, so the questions are asked directly.
    if (actions.empty())
        return CheckTransitions(fsm_controller);
    // The list must be whole before the first action starts. If that one completed at once, a
    // partial list could look finished.
    for (FSMAction* action : actions)
        fsm_controller.action_is_complete.emplace_back(action, false);
    DoNextAction(fsm_controller);
}

void State::DoNextAction(FSMController& fsm_controller) {
    std::vector<FSMAction*>& queue = fsm_controller.actions_queue;
    if (queue.empty())
        return;
    FSMAction* action = queue.front();
    // Taken off before Act, which may come back here for the next action.
    queue.erase(queue.begin());
    auto completed = [this, &fsm_controller, action, run = fsm_controller.state_runs] {
        if (run == fsm_controller.state_runs)
            ActionCompleted(fsm_controller, action);
    };
    action->Act(fsm_controller, Callback<>(&fsm_controller, completed));
}

void State::ActionCompleted(FSMController& fsm_controller, FSMAction* action) {
    bool all_are_complete = true;
    for (auto& [each, is_complete] : fsm_controller.action_is_complete) {
        is_complete |= each == action;
        all_are_complete &= is_complete;
    }
    if (all_are_complete)
        CheckTransitions(fsm_controller);
    else
        DoNextAction(fsm_controller);
}

void State::CheckTransitions(FSMController& fsm_controller) {
    // Later questions are not asked after a yes, so what they would do on a yes does not happen
    // either.
    for (const Transition& transition : transitions)
        if (transition.decision->Decide(fsm_controller))
            return fsm_controller.TransitionToState(transition.state);
    if (fallback_state)
        fsm_controller.TransitionToState(fallback_state);
}

void State::Interrupt(FSMController& fsm_controller) {
    Log::Message(Format("{0} Interrupt {1} {2}", name(), fsm_controller.name(), fsm_controller.current_state), this);
    // Actions still waiting in the queue are incomplete too and are interrupted with the running
    // one.
    for (auto [action, is_complete] : fsm_controller.action_is_complete)
        if (!is_complete)
            action->Interrupt(fsm_controller);
}

void State::Fields(FieldList& field) {
    field("key", key);
    field("actions", actions);
    field("transitions", transitions);
    field.Optional("fallback_state", fallback_state);
    field("display_name", display_name);
    field.Optional("_td_name", _td_name);
    field.Optional("icon", icon);
    field("requires_target", requires_target);
}

ASSET_CLASS(FSMAction);
ASSET_CLASS(FSMDecision);
ASSET_CLASS(State);
ASSET_CLASS(States);
