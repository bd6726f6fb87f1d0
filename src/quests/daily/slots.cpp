/*
 * Moves a daily quest through its slot, from draw to end, and keeps nothing of it in the save but
 * its id. A draw runs from GetNewQuest through LoadNewQuest to the quest hub, while the quest
 * itself stays in the shared map and is looked up by id on each request. ClearQuest empties the
 * slot and, during a trade, draws the successor at once. The slots depend on each other, since a
 * draw leaves out what the whole list holds.
 */
#include "quests/daily/slots.h"

#include <algorithm>

#include "framework/event_channels.h"
#include "framework/game_events_manager.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "quests/daily/week.h"
#include "quests/quest.h"
#include "quests/quest_catalogue.h"
#include "ui/texts/translations.h"

ASSET_CLASS(QuestSlot);
ASSET_CLASS(SharedQuestSlots);

namespace {

constexpr char kNeverSaved[] = "null";

}  // namespace

std::string QuestSlot::translated_name() const {
    return _td_quest_slot ? Format("{0} {1}", _td_quest_slot->text, appended_name) : display_name;
}

Quest* QuestSlot::GetQuest() const {
    // An id alone doesn't fill the slot: the map may have no quest for it, and occupied() is then
    // false.
    return _quest_id.empty() ? nullptr : _shared_quest_map->GetQuestById(_quest_id);
}

void QuestSlot::Warn(const std::string& text) const {
    Log::Warning(name() + " " + text, this);
}

// --- Getting a quest

void QuestSlot::GetNewQuest() {
    if (!IsUnlocked())
        return Warn("Slot not unlocked");
    if (!_quest_id.empty())
        return Warn("Previous quest not canceled");
    QuestInfo* drawn = _quest_infos_manager->GetRandomQuest(QuestType::Daily, true, GetQuestsToIgnore());
    if (!drawn)
        return Warn("No available quests to load, this shouldn't happen");
    LoadNewQuest(drawn);
    Save();
}

std::vector<QuestInfo*> QuestSlot::GetQuestsToIgnore() const {
    // If other slots hold A and B and this one has just let go of C, the list is A, B, C. C has to
    // come from _quest_info, as its id is already cleared.
    std::vector<QuestInfo*> quests = _quest_slots->GetActiveQuests();
    if (_quest_info)
        quests.push_back(_quest_info);
    return quests;
}

void QuestSlot::LoadNewQuest(QuestInfo* quest_info) {
    // The id goes in first, because GetQuest looks the quest up by it.
    _quest_id = quest_info->id;
    _quest_info = quest_info;
    Quest* taken = GetQuest();
    if (!taken)
        return Warn("Quest got but not valid " + _quest_id);
    if (taken->is_active())
        return Warn("Quest already in progress " + _quest_id);
    taken->Reset();
    taken->state = QuestState::CAN_START;  // without a word, or the slot's row would take it for the end
    // Listeners learn of the quest before the hub starts it, so the slot is already filled when
    // the start is announced.
    on_updated();
    QuestHub()->StartQuest(quest_info->id);
}

void QuestSlot::LoadExistingQuest(QuestInfo* quest_info) {
    _quest_id = quest_info->id;
    _quest_info = quest_info;
    on_updated();
}

// Without a notice board there is nothing to draw; and it may have kept its quest through a prestige.
void QuestSlot::OnUnlocked() {
    if (_quest_id.empty() && _quest_slots->_daily_quest_settings->unlock_condition.IsMet())
        GetNewQuest();
    on_unlocked();
}

// --- Letting it go

void QuestSlot::CancelQuest() {
    if (!_quest_id.empty())
        QuestHub()->CancelQuest(_quest_info->id);  // its own id changes meanwhile
}

void QuestSlot::TradeQuest() {
    // The flag makes whichever ClearQuest comes first draw the successor. If a row clears the slot
    // during the cancel, the new quest is running by the next line and stays; otherwise that line
    // clears the ended one and draws. Nothing is charged here.
    _is_trading = true;
    CancelQuest();
    ClearEndedQuest();  // its row may not have been set up yet
    _is_trading = false;
}

void QuestSlot::HandleFinished() {
    _daily_quest_string->Raise(name(), "finished");
    // Looked up only after the event, so a listener that empties the slot leaves nothing to
    // finish.
    if (Quest* held = GetQuest())
        held->HandleFinished();
}

void QuestSlot::ClearQuest() {
    _quest_id.clear();
    Save();
    // The exchange drops the flag before the draw, so a clear that happens within it can't draw
    // again. By the time on_cleared is raised, the slot may hold its next quest.
    if (std::exchange(_is_trading, false))
        GetNewQuest();  // before the calendar hears of it, which might hand the same quest to another slot
    on_cleared();
}

void QuestSlot::ClearEndedQuest() {
    if (occupied() && !quest()->is_active())
        ClearQuest();
}

void QuestSlot::AdvanceQuest() {
    Quest* held = GetQuest();
    if (!held)
        return Warn("No quest to advance");
    held->ForceCompleteCurrQuestStep();
    QuestHub()->AdvanceQuest(held->info->id, false);
}

void QuestSlot::AdvanceAndFinishQuest() {
    AdvanceQuest();
    // Asked for again, since advancing may have ended the quest and emptied the slot.
    if (const Quest* held = GetQuest(); held && held->state == QuestState::CAN_FINISH)
        QuestHub()->FinishQuest(held->info->id);
}

// --- Loading and saving

void QuestSlot::LoadQuest() {
    const std::string saved = _user_data_world->data->strings.GetAndSaveDefault(key, kNeverSaved);
    // A locked slot still goes on to load its saved quest; OnUnlocked then finds the id and draws
    // nothing.
    if (!IsUnlocked())
        unlock_condition.SetupTrigger({this, &QuestSlot::OnUnlocked});
    _quest_id.clear();
    if (saved.empty() || saved == kNeverSaved)
        return;
    if (QuestInfo* known = _quest_infos_manager->GetQuestInfo(saved))
        LoadExistingQuest(known);
    else
        Warn("Left out the unknown quest " + saved);
}

void QuestSlot::SaveInto(UserDataWorldContainer& world) const {
    // An empty id is written too, or a cleared slot would get its old quest back on loading. An id
    // without a quest leaves the earlier record as it was.
    if (_quest_id.empty() || occupied())
        world.data->strings.Set(key, _quest_id);
    else
        Warn("Trying to save quest that doesn't exist");
}

void QuestSlot::ResetUnconditional() {
    on_updated.Clear();
    on_cleared.Clear();
    on_unlocked.Clear();
    // _quest_info stays, as it does after ClearQuest, so the next draw still leaves that quest
    // out.
    _quest_id.clear();
}

void QuestSlot::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("key", key);
    field("display_name", display_name);
    field("appended_name", appended_name);
    field("unlock_condition", unlock_condition);
    field("_user_data_world", _user_data_world);
    field("_prestige_data_world", _prestige_data_world);
    field("_quest_infos_manager", _quest_infos_manager);
    field("_shared_quest_map", _shared_quest_map);
    field("_daily_quest_string", _daily_quest_string);
    field.Optional("_td_quest_slot", _td_quest_slot);
    field("_quest_slots", _quest_slots);
}

// --- All of them

std::vector<QuestInfo*> SharedQuestSlots::GetActiveQuests() const {
    std::vector<QuestInfo*> quests;
    for (const QuestSlot* slot : value)
        if (const Quest* held = slot->GetQuest())
            quests.push_back(held->info);
    return quests;
}

bool SharedQuestSlots::AnyQuestSlotRefreshable() const {
    auto can_be_traded = [](const QuestSlot* slot) {
        // A quest that is ready to be collected doesn't count, only one in progress.
        return slot->IsUnlocked() && slot->occupied() && slot->quest()->state == QuestState::IN_PROGRESS;
    };
    return _daily_quest_settings->CanRefresh() && std::any_of(value.begin(), value.end(), can_be_traded);
}

void SharedQuestSlots::Fields(FieldList& field) {
    SharedObservableList::Fields(field);
    field("_daily_quest_settings", _daily_quest_settings);
}

void QuestSlotManager::Created() {
    _shared_quest_map->SetValue({});
    _execution_state->HasStarted(name(), {this, &QuestSlotManager::LoadQuestSlots});
}

void QuestSlotManager::LoadQuestSlots() {
    // The settings come first, so a listener to a slot's on_updated that asks about the free trade
    // gets the loaded date.
    _daily_quest_settings->Load();
    for (QuestSlot* slot : _quest_slots->value)
        slot->LoadQuest();
}

void QuestSlotManager::Save() {
    for (const QuestSlot* slot : _quest_slots->value)
        slot->Save();
}

void QuestSlotManager::SavePrestige() {
    for (const QuestSlot* slot : _quest_slots->value)
        slot->SavePrestige();
    // Save needs no such line: UpdateRefreshTime writes the date into the world's save itself, but
    // not into the prestige one.
    _daily_quest_settings->SavePrestige();
}
