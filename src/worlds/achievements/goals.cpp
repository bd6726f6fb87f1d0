/*
 * Decides when an achievement's goal is met and reports it. Setup ties UpdateGoalProgress to
 * whatever can change the answer: the run's actions for a RunStatSheetGoal, the two joined goals
 * for a ConditionalGoal. Each call then asks GoalMet and runs either OnGoalAchieved or OnProgress,
 * so news from a part travels up to the goal that combines it. RunStatSheetGoal checks the world
 * first and leaves the real question to IsReached in its subclasses.
 */
#include "worlds/achievements/goals.h"

#include "flora/kinds/catalogue.h"
#include "persistence/game_clock.h"
#include "ui/texts/translations.h"
#include "worlds/run_statistics.h"
#include "worlds/worlds.h"

// Drops the listeners of both actions, including those a ConditionalGoal has put on its parts, so
// Setup has to run again before progress travels on.
void AchievementGoal::ResetUnconditional() {
    OnGoalAchieved.Clear();
    OnProgress.Clear();
}

std::string AchievementGoal::GetDescription() const {
    return TextOr(_td_description, description);
}

void AchievementGoal::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("target_count", target_count);
    field("description", description);
    field.Optional("_td_description", _td_description);
}

bool ConditionalGoal::GoalMet() {
    // Both parts are asked before the operator is looked at, since GoalMet may refresh a part's
    // count; a short-circuit could leave the second one stale.
    const bool first = _first_goal->GoalMet(), second = _second_goal->GoalMet();
    auto note = [this](bool is_met) {
        _current_count = is_met ? 1 : 0;
        return is_met;
    };
    switch (_conditional_operator) {
        case GoalConditionalOperator::Both: return note(first && second);
        case GoalConditionalOperator::Either: return note(first || second);
        case GoalConditionalOperator::Before: return note(first && !second);
    }
    return false;
}

void ConditionalGoal::Setup() {
    for (AchievementGoal* goal : {_first_goal, _second_goal}) {
        goal->Setup();
        goal->OnProgress.AddOnce(this, &AchievementGoal::UpdateGoalProgress);
        goal->OnGoalAchieved.AddOnce(this, &AchievementGoal::UpdateGoalProgress);
    }
}

void ConditionalGoal::Fields(FieldList& field) {
    AchievementGoal::Fields(field);
    field("_first_goal", _first_goal);
    field("_second_goal", _second_goal);
    field("_conditional_operator", _conditional_operator);
}

bool RunStatSheetGoal::IsValidWorld() const {
    // Worlds are matched by key, not by pointer.
    return _worlds_active_for.empty() ||
           std::ranges::count(_worlds_active_for, _current_run->key(), &WorldData::key) > 0;
}

void RunStatSheetGoal::Setup() {
    if (IsValidWorld())
        for (RunStatSheetAction* action : _check_for_progress_on_action)
            action->Setup({this, &AchievementGoal::UpdateGoalProgress});
}

void RunStatSheetGoal::Breakdown() {
    // The same test as in Setup, so this has to run while _current_run still has the key it had
    // then; otherwise the actions keep calling this goal.
    if (IsValidWorld())
        for (RunStatSheetAction* action : _check_for_progress_on_action)
            action->Breakdown({this, &AchievementGoal::UpdateGoalProgress});
}

void RunStatSheetGoal::Fields(FieldList& field) {
    AchievementGoal::Fields(field);
    field("_current_run", _current_run);
    field("_check_for_progress_on_action", _check_for_progress_on_action);
    field("_worlds_active_for", _worlds_active_for);
}

bool FloraDiscoveredGoal::IsReached() {
    return _flora_data->Discovered();
}

void FloraDiscoveredGoal::Fields(FieldList& field) {
    RunStatSheetGoal::Fields(field);
    field("_flora_data", _flora_data);
}

bool FloraLineDiscoveredGoal::IsReached() {
    // One discovered kind in each line is enough, and an empty list counts as reached.
    return std::ranges::all_of(_flora_lines, [](const FloraLine* line) { return line->NumFloraDiscovered() > 0; });
}

void FloraLineDiscoveredGoal::Fields(FieldList& field) {
    RunStatSheetGoal::Fields(field);
    field("_flora_lines", _flora_lines);
}

bool FloraRankDiscoveredGoal::IsReached() {
    return std::ranges::all_of(_flora_ranks, [this](const FloraRank* rank) {
        return std::ranges::any_of(_flora_datas->Value(),
                                   [=](const FloraData* kind) { return kind->rank == rank && kind->Discovered(); });
    });
}

void FloraRankDiscoveredGoal::Fields(FieldList& field) {
    RunStatSheetGoal::Fields(field);
    field("_flora_ranks", _flora_ranks);
    field("_flora_datas", _flora_datas);
}

bool MapUnlockedGoal::IsReached() {
    const auto& records = _map_unlocked_info->Value();
    // The highest recorded value decides: 1, 4 and 2 reach an _index of 3. No records count as 0,
    // because max may not be asked of an empty range.
    return (records.empty() ? 0 : std::ranges::max(records, {}, &IntInfo::value).value) >= _index;
}

void MapUnlockedGoal::Fields(FieldList& field) {
    RunStatSheetGoal::Fields(field);
    field("_index", _index);
    field("_map_unlocked_info", _map_unlocked_info);
}

bool TimeCompleteGoal::IsReached() {
    // The clock is copied into the count, so progress shows in seconds. In a world that is not
    // valid GoalMet stops earlier and the count stays as it was.
    _current_count = _time_data->GetTimeInSeconds();
    return _current_count >= target_count;
}

void TimeCompleteGoal::Fields(FieldList& field) {
    RunStatSheetGoal::Fields(field);
    field("_time_data", _time_data);
}

ASSET_CLASS(AchievementGoal);
ASSET_CLASS(ConditionalGoal);
ASSET_CLASS(FloraDiscoveredGoal);
ASSET_CLASS(FloraLineDiscoveredGoal);
ASSET_CLASS(FloraRankDiscoveredGoal);
ASSET_CLASS(MapUnlockedGoal);
ASSET_CLASS(TimeCompleteGoal);
