/*
 * Lets other content wait for a tutorial step, until it is completed or while it is showing. The
 * condition casts the requirement to find its step, looks the step's key up in shared dictionaries
 * for the answer, and ties its watch to the step's own start or exit action. A requirement of
 * another type gives a null step, which is never met.
 */
#include "tutorial/tutorial_rules.h"

#include "tutorial/tutorial_state.h"

namespace {

TutorialStateData* StepOf(const Requirement* requirement) {
    auto* step = dynamic_cast<const RequirementTutorial*>(requirement);
    return step ? step->tutorial_state : nullptr;
}

bool IsMarked(const SharedDictionaryStringBool& marks, const TutorialStateData* step) {
    const bool* mark = step ? marks.Value().Find(step->key) : nullptr;
    return mark && *mark;
}

}  // namespace

void RequirementTutorial::Fields(FieldList& field) {
    NamedRequirement::Fields(field);
    field("tutorial_state", tutorial_state);
}

bool ConditionTutorialState::IsMet(Requirement* requirement, float) const {
    TutorialStateData* step = StepOf(requirement);
    // To be showing, a step needs both its place in the active list and a true mark in the entered
    // dictionary.
    return _on_state_exit ? IsMarked(*_state_status, step)
                          : _active_states->value.Contains(step) && IsMarked(*_state_entered, step);
}

int ConditionTutorialState::Progress(Requirement* requirement, float) const {
    return IsMarked(*_state_status, StepOf(requirement));
}

bool ConditionTutorialState::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    TutorialStateData* step = StepOf(requirement);
    // Without a step there is nothing to hear, so the result is false.
    return step && watch.Hear(_on_state_exit ? step->OnStateExit : step->OnStateStart);
}

void ConditionTutorialState::Fields(FieldList& field) {
    Condition::Fields(field);
    field("_on_state_exit", _on_state_exit);
    field("_active_states", _active_states);
    field("_state_status", _state_status);
    field("_state_entered", _state_entered);
}

ASSET_CLASS(RequirementTutorial);
ASSET_CLASS(ConditionTutorialState);
