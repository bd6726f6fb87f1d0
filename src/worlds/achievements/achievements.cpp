/*
 * Loads, checks and saves the achievements of a world, gives their rewards and opens what depends
 * on them. Setup of an achievement waits for its execution state; then Load restores it and, if it
 * is still open, listens to its goals and requirements. A goal's event leads to CheckIfAchieved,
 * which tells the listeners and saves, while rewards wait for GiveRewards. Achievements have to be
 * set up before the gates and requirements that listen to them, because their Setup drops
 * listeners.
 */
#include "worlds/achievements/achievements.h"

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/core/text.h"
#include "engine/render/sprite.h"
#include "persistence/execution_states.h"
#include "worlds/achievements/goals.h"
#include "worlds/numbered_list.h"
#include "worlds/worlds.h"

// --- What has to come first

void AchievementRequirement::UpdateRequirementProgress() {
    // Asks again about the whole condition: with two of three required achievements done, nothing
    // is announced.
    if (RequirementMet())
        OnRequirementMet.Run();
}

void PreviousAchievementRequirement::Setup() {
    for (Achievement* required : _required_achievements)
        required->OnAchieved.AddOnce(this, &PreviousAchievementRequirement::HandleAchieved);
}

bool PreviousAchievementRequirement::RequirementMet() const {
    // An empty list counts as met.
    return std::ranges::all_of(_required_achievements, &Achievement::achieved);
}

void PreviousAchievementRequirement::HandleAchieved(Achievement* achievement) {
    // Stops listening to this one only; those still open go on reporting.
    achievement->Unsubscribe({this, &PreviousAchievementRequirement::HandleAchieved});
    UpdateRequirementProgress();
}

void PreviousAchievementRequirement::Fields(FieldList& field) {
    AchievementRequirement::Fields(field);
    field("_required_achievements", _required_achievements);
}

// --- What it gives

void CurrencyReward::GiveReward() {
    // Adds the amount at every call. That it happens once is ensured by GiveRewards of the
    // achievement.
    _currency->Add(reward_amount);
}

Sprite* CurrencyReward::GetRewardIcon() const {
    return _currency->type->icon;
}

std::string CurrencyReward::GetDescription() const {
    return Format("{0}{1}", reward_amount, _currency->type->sprite_string());
}

void CurrencyReward::Fields(FieldList& field) {
    AchievementReward::Fields(field);
    field("_currency", _currency);
}

void AchievementsStubReward::Fields(FieldList& field) {
    AchievementReward::Fields(field);
    field("description", description);
}

// --- They themselves

void Achievement::Setup(const Callback<Achievement*>& on_achieved) {
    // Has to come before the next line, or the new listener would be dropped with the old ones.
    ResetUnconditional();
    OnAchieved.Add(on_achieved);
    // Until Load has run, achieved and reward_collected still hold their former values.
    _execution_state->HasCompleted(name(), {this, &Achievement::Load});
}

void Achievement::Load() {
    const UserDataWorld& saved = *_data_world->data;
    // The keys are made from the asset's name: one named Harvest is kept under Harvest_achieved.
    // Renaming the asset therefore loses what was saved for it.
    achieved = saved.achievement_status.Get(KeyOf("achieved"));
    reward_collected = saved.achievement_status.Get(KeyOf("reward_collected"));
    // Done before the early return below, so that an achieved one gets its counts back as well.
    for (AchievementGoal* goal : _goals)
        goal->Load(saved.achievement_goal_progress.Get(KeyOf(goal->name())));
    // Nothing can change for it any more, so it needs no listeners.
    if (achieved)
        return;
    for (AchievementGoal* goal : _goals) {
        goal->Setup();
        goal->OnGoalAchieved.AddOnce(this, &Achievement::CheckIfAchieved);
        goal->OnProgress.AddOnce(this, &Achievement::UpdateProgress);
    }
    for (AchievementRequirement* requirement : _requirements) {
        requirement->Setup();
        requirement->OnRequirementMet.AddOnce(this, &Achievement::CheckIfRequirementsMet);
    }
}

// Writes the same keys that Load reads. Here it is called on achieving and on collecting; other
// callers can use it to keep counts in between.
void Achievement::Save() {
    UserDataWorld& saved = *_data_world->data;
    saved.achievement_status.Set(KeyOf("achieved"), achieved);
    saved.achievement_status.Set(KeyOf("reward_collected"), reward_collected);
    for (const AchievementGoal* goal : _goals)
        saved.achievement_goal_progress.Set(KeyOf(goal->name()), goal->current_count());
}

void Achievement::CheckIfAchieved() {
    // Runs for each goal that is reached, so with two of three met it only returns.
    if (!AreGoalsMet())
        return;
    // Must be set before the listeners run: HandleAchieved and UpdateStatus read this flag and
    // would otherwise miss the achievement that has just been reached.
    achieved = true;
    OnAchieved.Run(this);
    OnAchievedEvent.Run();
    // From here on the goals are no longer heard, so further progress cannot achieve it a second
    // time.
    for (AchievementGoal* goal : _goals) {
        goal->OnGoalAchieved.Remove(this, &Achievement::CheckIfAchieved);
        goal->OnProgress.Remove(this, &Achievement::UpdateProgress);
        goal->Breakdown();
    }
    Save();
}

void Achievement::CheckIfRequirementsMet() {
    // Only announces that the requirements are met. Achieving does not depend on it, as
    // CheckIfAchieved asks the goals alone.
    if (!RequirementsMet())
        return;
    OnRequirementsMet.Run(this);
    for (AchievementRequirement* requirement : _requirements)
        requirement->OnRequirementMet.Remove(this, &Achievement::CheckIfRequirementsMet);
}

void Achievement::GiveRewards() {
    // The flag is saved, so the rewards are not given again after a restart either. Whether it has
    // been achieved at all is for the caller to check.
    if (reward_collected)
        return;
    std::ranges::for_each(_rewards, &AchievementReward::GiveReward);
    reward_collected = true;
    Save();
}

bool Achievement::RequirementsMet() const {
    return std::ranges::all_of(_requirements, &AchievementRequirement::RequirementMet);
}

bool Achievement::AreGoalsMet() const {
    return std::ranges::all_of(_goals, &AchievementGoal::GoalMet);
}

bool Achievement::IsValidForCurrentWorld() const {
    // Worlds are compared by key, so the saved data needs no pointer to its WorldData.
    return _worlds_active_for.empty() ||
           std::ranges::count(_worlds_active_for, _data_world->data->key, &WorldData::key) > 0;
}

std::string Achievement::GetGoalDescriptions() const {
    // A single goal stands without a number; several are listed.
    return _goals.size() == 1 ? _goals.front()->GetDescription() : NumberedList(_goals);
}

std::string Achievement::GetRewardText() const {
    return JoinTexts(_rewards, ", ", &AchievementReward::GetDescription);
}

// Drops the listeners only; what has been achieved and collected stays.
void Achievement::ResetUnconditional() {
    OnAchieved.Clear();
    OnProgress.Clear();
    OnRequirementsMet.Clear();
    OnAchievedEvent.Clear();
}

void Achievement::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("title", title);
    field("show_notification", show_notification);
    field.Optional("icon", icon);
    field("visibility", visibility);
    field("_goals", _goals);
    field("_requirements", _requirements);
    field("_rewards", _rewards);
    field("_worlds_active_for", _worlds_active_for);
    field("_data_world", _data_world);
    field("_execution_state", _execution_state);
}

int AchievementGroup::CurrIndex() const {
    const auto& ladder = achievements->Value();
    const auto open = std::ranges::find_if(ladder, [](auto* one) { return !one->achieved || !one->reward_collected; });
    // With four in the ladder, two of them collected, this gives 2. When all are collected the
    // search ends at 4 and is cut to 3. An empty ladder gives -1, for which At returns null.
    return std::min(int(open - ladder.begin()), TotalCount() - 1);
}

Achievement* AchievementGroup::At(int index) const {
    return index >= 0 && index < TotalCount() ? achievements->Value()[size_t(index)] : nullptr;
}

void AchievementGroup::Fields(FieldList& field) {
    field("display_name", display_name);
    field("achievements", achievements);
}

// --- What they open

void AchievementGatedIdleAttribute::Setup() {
    for (Achievement* achievement : _achievements)
        achievement->OnAchieved.AddOnce(this, &AchievementGatedIdleAttribute::UpdateStatus);
    // Sets the lock at once from what is achieved so far, without waiting for an event.
    UpdateStatus();
}

void AchievementGatedIdleAttribute::UpdateStatus() {
    const bool all_achieved = std::ranges::all_of(_achievements, &Achievement::achieved);
    // is_locked still has its former value here, so the level comes only with the step from locked
    // to open. Setting the lock first would lose it.
    if (all_achieved && _idle_attribute->is_locked && _grant_on_unlock && _idle_attribute->CanLevelUp())
        _idle_attribute->LevelUp();
    // Made anew at each update, also when the attribute is already open.
    _idle_attribute->unlock_description = JoinTexts(_achievements, " & ", &Achievement::GetGoalDescriptions);
    _idle_attribute->is_locked = !all_achieved;
}

void AchievementGatedIdleAttribute::Fields(FieldList& field) {
    field("_idle_attribute", _idle_attribute);
    field("_achievements", _achievements);
    field("_grant_on_unlock", _grant_on_unlock);
}

void AchievementGatedManager::Setup(const std::vector<AchievementGatedIdleAttribute*>& gated_achievements) {
    std::ranges::for_each(gated_achievements, &AchievementGatedIdleAttribute::Setup);
}

void AchievementGatedManager::Fields(FieldList& field) {
    field("achievement_gated_idle_attributes", achievement_gated_idle_attributes);
}

ASSET_CLASS(AchievementRequirement);
ASSET_CLASS(PreviousAchievementRequirement);
ASSET_CLASS(AchievementReward);
ASSET_CLASS(CurrencyReward);
ASSET_CLASS(AchievementsStubReward);
ASSET_CLASS(Achievement);
ASSET_CLASS(Achievements);
ASSET_CLASS(AchievementGroup);
ASSET_CLASS(AchievementGroups);
ASSET_CLASS(AchievementGatedIdleAttribute);
ASSET_CLASS(AchievementGatedManager);
