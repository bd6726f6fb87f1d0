#include "quests/actions/holding_actions.h"

#include "buildings/buildable_object.h"
#include "buildings/building_data.h"
#include "engine/core/format.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_list.h"
#include "ui/texts/translations.h"

// --- Plants

bool HaveFloraQuestAction::_any_flora_valid() const {
    return std::ranges::count(_required, _any_flora, &FloraCount::flora);
}

int HaveFloraQuestAction::GetCountPlanted(const FloraCount& entry) const {
    if (_force_action_complete)
        return entry.count;
    return _any_flora_valid() ? _active_flora->GetCount()
                              : _active_flora->GetNumActiveControllersOfType(entry.flora, _mature_flora_required);
}

void HaveFloraQuestAction::FloraUpdated(const std::string& flora_key) {
    auto lists_it = [&](const FloraCount& entry) { return entry.flora->key == flora_key; };
    if (is_live() && (_any_flora_valid() || std::ranges::any_of(_required, lists_it)))
        UpdateStateAndCheck();
}

std::string HaveFloraQuestAction::StatusLine(const FloraCount& entry, double amount) const {
    return Format("{0} {1}/{2} {3}{4}", action_text(), amount, entry.count,
                  _mature_flora_required ? _td_mature->text + " " : "", entry.flora->flora_type->GetName());
}

// --- Buildings

void HaveBuildingQuestAction::InitializeQuestStepAction(const Assignment& assignment) {
    QuestAction::InitializeQuestStepAction(assignment);
    _active_buildings->value.Updated.Add(this, &HaveBuildingQuestAction::ListChanged);
}

void HaveBuildingQuestAction::Breakdown() {
    _active_buildings->value.Updated.Remove(this, &HaveBuildingQuestAction::ListChanged);
}

void HaveBuildingQuestAction::ListChanged() {
    if (is_live())
        UpdateStateAndCheck();
}

int HaveBuildingQuestAction::GetCountBuilding(const BuildingCount& entry) const {
    return _force_action_complete ? entry.count : _active_buildings->GetNumActiveByBuildingData(entry.building);
}

std::string HaveBuildingQuestAction::StatusLine(const BuildingCount& entry, double amount) const {
    return Format("{0} {1}/{2} {3}", action_text(), amount, entry.count, entry.building->type->translated_name());
}

// --- Conditions

void ConditionQuestAction::SetupRequirements(const std::vector<RequirementCount>& requirements) {
    _conditions.clear();
    for (const RequirementCount& entry : requirements)
        _conditions.push_back({_condition, entry.requirement, entry.count});
    for (const ConditionCount& condition : _conditions)
        _breakdowns.push_back(condition.SetupListener({this, &ConditionQuestAction::OnProgress}));
    if (AllConditionsAreMet())
        FinishQuestStepAction();
}

void ConditionQuestAction::Breakdown() {
    for (const Callback<>& cancel : std::exchange(_breakdowns, {}))
        cancel();
}

bool ConditionQuestAction::AllConditionsAreMet() const {
    return std::ranges::all_of(_conditions, &ConditionCount::IsMet);
}

void ConditionQuestAction::OnProgress() {
    UpdateState();
    if (AllConditionsAreMet())
        FinishQuestStepAction();
    else
        FailQuestStepAction();
}

void ConditionQuestAction::CheckIfStepIsFinished() {
    UpdateState();
    if (AllConditionsAreMet())
        FinishQuestStepAction();
}

ProgressAndGoal ConditionQuestAction::GetProgressAndGoal() const {
    ProgressAndGoal sums;
    for (const ConditionCount& condition : _conditions) {
        sums.progress += condition.Progress();
        sums.goal += condition.Goal();
    }
    return sums;
}

std::string ConditionQuestAction::GetStatus() const {
    // Some conditions give only their numbers: then the action has the words.
    const std::string words = _td() ? action_text() + " " : "";
    return JoinTexts(_conditions, "\n", [&](const ConditionCount& one) { return words + one.ProgressText(); });
}

DoneLines ConditionQuestAction::GetDoneLines() const {
    DoneLines done;
    for (size_t line = 0; line < std::min(_conditions.size(), done.size()); ++line)
        done[line] = _conditions[line].IsMet();
    return done;
}
