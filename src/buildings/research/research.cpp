/*
 * Runs the study of plant kinds in the greenhouse's slots and decides which kinds may be listed
 * and started. A slot keeps only the kind it studies and a ready flag; its quest is looked up
 * through that kind, and progress arrives as events from the quest hub. Starting or loading sets
 * the kind and then its quest, the hub's reports move the fill and raise the ready flag, and a
 * finished or canceled quest empties the slot. The manager holds no state of a study: it filters
 * the shared list of kinds by discovery, recipes, cost and the level of the slot's building.
 */
#include "buildings/research/research.h"

#include <algorithm>

#include "buildings/research/greenhouse.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "framework/event_channels.h"
#include "framework/game_events_manager.h"
#include "inventory/inventory_space.h"
#include "quests/quest.h"
#include "ui/messages/tooltips.h"
#include "ui/texts/translations.h"

ASSET_CLASS(ResearchSlot);
ASSET_CLASS(ResearchManager);

// --- A slot

void ResearchSlot::Setup(ResearchBuildingController& building, ResearchFillObjectController* fill_object,
                         bool is_unlocked) {
    _research_building_controller = building;
    _research_fill_object_controller = fill_object;
    unlocked = is_unlocked;
    Vacate();

    QuestEvents& hub = *QuestHub();
    // Setup runs at every load of the greenhouse, so the old subscription is taken off first.
    // Otherwise each report from the hub would be handled once per load.
    hub.on_quest_state_change.Remove(this, &ResearchSlot::CheckResearchQuestForCompletion);
    hub.on_quest_state_change.Add(this, &ResearchSlot::CheckResearchQuestForCompletion);
    hub.on_quest_step_state_change.Remove(this, &ResearchSlot::UpdateResearchQuestStepProgress);
    hub.on_quest_step_state_change.Add(this, &ResearchSlot::UpdateResearchQuestStepProgress);
}

void ResearchSlot::LoadResearch(FloraData* flora_to_research, DateTime start_time) {
    StartQuest(flora_to_research);
    if (start_time < DateTime::kMax || flora_to_research->Discovered())
        SkipSteps();
}

// Forces each step from the current one to the last. At step 1 of 3 the loop runs for 1 and 2. It
// does nothing once the rewards are waiting, so a late discovery can't push a completed quest
// further.
void ResearchSlot::SkipSteps() {
    Quest* running = quest();
    if (!running || research_quest_completed)
        return;
    for (int step = running->current_quest_step_index(); step < running->total_steps(); ++step) {
        running->ForceCompleteCurrQuestStep();
        QuestHub()->AdvanceQuest(running->info->id, false);
    }
}

void ResearchSlot::Unlock(bool status) {
    // Only the change from locked to unlocked raises the event. Unlocking twice, or locking, is
    // silent.
    if (std::exchange(unlocked, status) != status && status)
        OnResearchUnlocked();
}

// Looked up by id on each call rather than kept, so it follows flora_being_researched: that has to
// be set before a quest is started and cleared only after the quest was last needed. Null also for
// a kind that has no research quest.
Quest* ResearchSlot::quest() const {
    if (!_research_building_controller || !IsOccupied() || !flora_being_researched->research_quest)
        return nullptr;
    return _research_building_controller->shared_quest_map->GetQuestById(flora_being_researched->research_quest->id);
}

bool ResearchSlot::IsQuestStepComplete() const {
    const Quest* running = quest();
    return running && running->IsCurrentQuestStepWaitingForCompletion();
}

// Compares pointers, so a null kind would match any empty slot.
bool ResearchSlot::IsFloraAlreadyBeingResearch(const FloraData* flora_to_research) const {
    return _research_building_controller &&
           std::ranges::count(_research_building_controller->research_slots, flora_to_research,
                              &ResearchSlot::flora_being_researched);
}

bool ResearchSlot::IsResearchBuildingRankSufficientToShowFloraRank(const FloraData* flora) const {
    // At level 2 a kind that requires 3 is shown, as 2 + 1 >= 3, but the stricter test below still
    // refuses it.
    return _research_building_controller &&
           _research_building_controller->CurrBuildingLevel() + 1 >= flora->research_building_level_required;
}

bool ResearchSlot::IsResearchBuildingRankSufficientForFloraRank(const FloraData* flora) const {
    return _research_building_controller &&
           _research_building_controller->CurrBuildingLevel() >= flora->research_building_level_required;
}

void ResearchSlot::StartResearch(FloraData* flora_to_research, bool force) {
    // Comes before the payment, so an occupied slot costs the player nothing.
    if (IsOccupied())
        return;
    if (!force)
        flora_to_research->PayResearchCost();
    StartQuest(flora_to_research);
    OnResearchStarted();
    _research_building_controller->NotifyResearchStarted(*this);
}

void ResearchSlot::StartQuest(FloraData* flora) {
    // Set before anything touches the hub, because quest() and IsAbout() find the quest through
    // it, even for events raised while it starts.
    flora_being_researched = flora;
    flora->on_discover.Add(this, &ResearchSlot::SkipSteps);  // a quest may reveal it first
    research_quest_completed = false;
    ShowProgress(0);
    Quest* running = quest();
    // The slot stays occupied at zero progress then. CancelResearch can still empty it, since it
    // doesn't need a quest.
    if (!running)
        return Log::Warning(name() + " has no quest to research " + flora->key, this);
    if (!running->is_active())  // one from the save goes on as it is
        QuestHub()->StartQuest(running->info->id);

    // A quest resumed from a save may have no change to report, so its progress and state are read
    // by hand here. One that was already waiting to be collected becomes ready at once.
    const int step = running->current_quest_step_index();
    if (const QuestStepState* state = running->GetQuestStepState(step))
        UpdateResearchQuestStepProgress(running->info->id, step, *state);
    CheckResearchQuestForCompletion(*running);
}

// The hub reports on all quests, and each slot listens. This keeps a slot from reacting to
// another's quest, and is false for an empty slot.
bool ResearchSlot::IsAbout(const std::string& quest_id) const {
    const Quest* running = quest();
    return running && running->info->id == quest_id;
}

void ResearchSlot::UpdateResearchQuestStepProgress(const std::string& id, int, const QuestStepState& quest_step_state) {
    if (!IsAbout(id))
        return;
    const int goal = quest_step_state.progress_goal;
    // The fill is that of the current step, not of the whole quest: 3 of 12 gives 0.25. A goal of
    // 0 shows as empty instead of dividing by it.
    ShowProgress(goal > 0 ? float(quest_step_state.progress) / float(goal) : 0);
}

void ResearchSlot::CheckResearchQuestForCompletion(Quest& quest) {
    if (!IsAbout(quest.info->id))
        return;
    if (quest.state == QuestState::FINISHED)
        return HandleFinished();
    // The flag is exchanged only when the quest can finish, so the ready events go out once per
    // study, however often the hub repeats that state.
    if (quest.state != QuestState::CAN_FINISH || std::exchange(research_quest_completed, true))
        return;
    ShowProgress(1);
    OnResearchReadyForCompletion();
    _research_ready_for_completion->Raise(name());
}

void ResearchSlot::ShowProgress(float fraction) {
    if (!_research_fill_object_controller)
        return;
    _research_fill_object_controller->object().SetActive(true);
    _research_fill_object_controller->UpdateFillAmount(fraction);
}

void ResearchSlot::FinishQuestStep() {
    if (const Quest* running = quest())
        QuestHub()->CompleteQuestStep(running->info->id);
}

// Needs a quest: callers check quest() first.
int ResearchSlot::SpaceRequired() const {
    return quest()->info->rewards.NumInventorySpaceRequired();
}

void ResearchSlot::TellOutOfSpace(const std::string& how_much) const {
    ToolTipSystem::ShowWithDelayShort(_td_out_of_space->text + " (" + how_much + ")", _td_menu_title_inventory->text);
}

bool ResearchSlot::CanFinishResearch() {
    if (!quest())
        return false;
    const bool has_room = _shared_is_player->Value()->HasEnoughEmptySlots(SpaceRequired());
    if (has_room && quest()->CanGrantReward())
        return true;
    // With room enough, something else holds the reward back, so a count of slots would mislead
    // and "?" is shown.
    TellOutOfSpace(has_room ? "?" : std::to_string(SpaceRequired()));
    return false;
}

void ResearchSlot::FinishResearch() {
    if (!quest())
        return;
    // Asked again rather than relying on an earlier CanFinishResearch, as the inventory may have
    // changed since. The slot isn't emptied here but in HandleFinished, when the hub reports the
    // quest as FINISHED.
    if (!quest()->CanGrantReward() || !_shared_is_player->Value()->HasEnoughEmptySlots(SpaceRequired()))
        return TellOutOfSpace(std::to_string(SpaceRequired()));
    QuestHub()->FinishQuest(quest()->info->id);
}

// Vacate comes last, because discovery, the listeners and the greenhouse all still need the kind.
void ResearchSlot::HandleFinished() {
    research_quest_completed = false;
    flora_being_researched->Discover(false);  // unless the quest has just revealed it
    OnResearchFinished();
    _research_building_controller->FinishResearch(*flora_being_researched);
    Vacate();
}

void ResearchSlot::CancelResearch() {
    if (!IsOccupied())
        return;
    research_quest_completed = false;
    // The quest has to be canceled before Vacate, after which quest() finds nothing. Unlike
    // OnResearchFinished, OnResearchCanceled is raised when the slot is already empty.
    if (const Quest* running = quest())
        QuestHub()->CancelQuest(running->info->id);
    _research_building_controller->CancelResearch(*flora_being_researched);
    Vacate();
    OnResearchCanceled();
}

void ResearchSlot::Vacate() {
    // Must happen while the kind is still known. A subscription left behind would let a later
    // discovery of the old kind skip the steps of whatever is studied here next.
    if (flora_being_researched)
        flora_being_researched->on_discover.Remove(this, &ResearchSlot::SkipSteps);
    flora_being_researched = nullptr;
    research_quest_completed = false;
    if (_research_fill_object_controller)
        _research_fill_object_controller->object().SetActive(false);
}

void ResearchSlot::ForceCompleteResearchStep() {
    if (Quest* running = quest())
        running->ForceCompleteCurrQuestStep();
}

void ResearchSlot::ForceAdvanceResearch() {
    ForceCompleteResearchStep();
    if (const Quest* running = quest())
        QuestHub()->AdvanceQuest(running->info->id, true);
}

void ResearchSlot::Fields(FieldList& field) {
    field("unlock_level", unlock_level);
    field("_td_menu_title_inventory", _td_menu_title_inventory);
    field("_td_out_of_space", _td_out_of_space);
    field("_shared_is_player", _shared_is_player);
    field("_research_ready_for_completion", _research_ready_for_completion);
}

// --- What can be researched

std::vector<FloraData*> ResearchManager::GetValidFloraToResearch(const ResearchSlot* current_research_slot) const {
    std::vector<FloraData*> listed = _valid_flora->Value();
    std::erase_if(listed, [&](const FloraData* flora) { return !IsValid(current_research_slot, flora); });
    // Sorts a copy, so the shared list keeps its order. The rank is negated to put high ranks
    // first in an ascending sort: rank 5 with order 1, rank 5 with order 2, then rank 3.
    std::ranges::stable_sort(
        listed, {}, [](const FloraData* flora) { return std::pair(-flora->rank_value(), flora->line->display_order); });
    return listed;
}

bool ResearchManager::IsValid(const ResearchSlot* current_research_slot, const FloraData* flora) const {
    return !FloraAlreadyDiscovered(flora) && PrereqsAndRequirementsMet(flora) &&
           current_research_slot->IsResearchBuildingRankSufficientToShowFloraRank(flora);
}

bool ResearchManager::CanResearch(const ResearchSlot* current_research_slot, const FloraData* flora) const {
    return !flora->Discovered() && !current_research_slot->IsFloraAlreadyBeingResearch(flora) &&
           flora->CanPayResearchCost();
}

// The first slot answers for all, since the level belongs to their building. IsValid admits kinds
// one level early, so the exact level is asked as well. No slots means false.
bool ResearchManager::AnyValidFloraCanResearch(const std::vector<ResearchSlot*>& research_slots) const {
    return !research_slots.empty() && std::ranges::any_of(_valid_flora->Value(), [&](const FloraData* flora) {
        return IsValid(research_slots.front(), flora) && CanResearch(research_slots.front(), flora) &&
               research_slots.front()->IsResearchBuildingRankSufficientForFloraRank(flora) &&
               !std::ranges::count(research_slots, flora, &ResearchSlot::flora_being_researched);
    });
}

bool ResearchManager::IsAllResearched() const {
    // Kinds that need no research count as done, and an empty list gives true.
    return std::ranges::all_of(_valid_flora->Value(), FloraAlreadyDiscovered);
}

bool ResearchManager::FloraAlreadyDiscovered(const FloraData* flora) {
    return flora->Discovered() || flora->Directly_plantable() || !flora->Require_discovery_for_merge();
}

bool ResearchManager::PrereqsAndRequirementsMet(const FloraData* flora) {
    return PrereqsofReqsAreDiscovered(flora) && flora->ResearchShowRequirementsMet();
}

// One ingredient is enough. If a kind merges from two others and the first has no recipe, it
// passes whatever the second is. A kind without a recipe passes outright.
bool ResearchManager::PrereqsofReqsAreDiscovered(const FloraData* flora) {
    return !flora->recipe_to_create ||
           std::ranges::any_of(flora->recipe_to_create->flora_ingredients, [](const FloraData* ingredient) {
               return !ingredient->recipe_to_create || ingredient->AnyPrerequisitesAreDiscovered();
           });
}

void ResearchManager::Fields(FieldList& field) {
    field("_valid_flora", _valid_flora);
}
