/*
 * Supplies the defaults that conditions fall back on, and the calls through which features use
 * them. A ConditionCount hands its own requirement and count to the condition, which keeps
 * neither; with no condition set it answers as met, with empty texts and zero progress. Among the
 * defaults, DoIfMet rests on IsMet, and the percentage and the progress text rest on Progress and
 * Goal, so a kind of condition that overrides those gets the others with them.
 */
#include "economy/condition.h"

#include "engine/core/log.h"
#include "engine/core/rounding.h"
#include "framework/number_display.h"
#include "ui/texts/translations.h"

std::string Condition::GetDescription(Requirement*, float) const {
    Log::Warning(name() + " GetDescription not implemented", this);
    return {};
}

bool Condition::IsMet(Requirement*, float) const {
    Log::Warning(name() + " IsMet not implemented", this);
    return false;
}

// This default neither keeps nor calls the callbacks, so whoever waits on it waits for good. The
// empty result means there is nothing to end.
Callback<> Condition::SetupTrigger(Requirement*, float, Callback<>, Callback<>) const {
    Log::Warning(name() + " SetupTrigger not implemented", this);
    return {};
}

Callback<> Condition::SetupListener(Requirement*, float, Callback<>) const {
    Log::Warning(name() + " SetupListener not implemented", this);
    return {};
}

bool Condition::DoIfMet(Requirement* requirement, float count, const Callback<>& on_met) const {
    if (!IsMet(requirement, count))
        return false;
    on_met();
    return true;
}

int Condition::Goal(Requirement*, float count) const {
    return ToInt(count);
}

// Takes the progress uncapped: 7 with a goal of 5 gives 1.4, while ProgressText holds the same
// case to 5 of 5.
float Condition::PercentageComplete(Requirement* requirement, float count) const {
    return float(Progress(requirement, count)) / float(Goal(requirement, count));
}

std::string Condition::ProgressText(Requirement* requirement, float count) const {
    using DisplayNumberConverter::ConvertNumber;
    return ConvertNumber(ProgressToGoal(requirement, count), 10) + " / " + ConvertNumber(Goal(requirement, count), 10);
}

int Condition::ProgressToGoal(Requirement* requirement, float count) const {
    return std::min(Progress(requirement, count), Goal(requirement, count));
}

std::string Condition::action_text() const {
    return TextOr(_td_action);
}

void Condition::Fields(FieldList& field) {
    field("id", id);
    field.Optional("_td_action", _td_action);
    field("_display_in_ui", _display_in_ui);
}

bool ConditionCount::IsMet() const {
    return !condition || condition->IsMet(requirement, count);
}

bool ConditionCount::DoIfMet(const Callback<>& on_met) const {
    return !condition || condition->DoIfMet(requirement, count, on_met);
}

Callback<> ConditionCount::SetupTrigger(Callback<> on_triggered, Callback<> on_progress) const {
    return condition ? condition->SetupTrigger(requirement, count, on_triggered, on_progress) : Callback<>();
}

Callback<> ConditionCount::SetupListener(Callback<> on_progress) const {
    return condition ? condition->SetupListener(requirement, count, on_progress) : Callback<>();
}

std::string ConditionCount::GetDescription() const {
    return condition ? condition->GetDescription(requirement, count) : "";
}

std::string ConditionCount::ProgressText() const {
    return condition ? condition->ProgressText(requirement, count) : "";
}

int ConditionCount::Progress() const {
    return condition ? condition->Progress(requirement, count) : 0;
}

// Goal and Progress are both 0 without a condition, so a caller that divides one by the other has
// to ask IsValid first.
int ConditionCount::Goal() const {
    return condition ? condition->Goal(requirement, count) : 0;
}

Sprite* ConditionCount::Icon() const {
    return condition ? condition->GetIcon(requirement) : nullptr;
}

// Read by position: this order is the order of the list in the files, and changing it would
// misread them.
void ConditionCount::Items(FieldList& item) {
    item(condition);
    item(requirement);
    item(count);
}

ASSET_CLASS(Condition);
