/*
 * Rows that show the quest slots and let the player trade a quest for another. A QuestSlotEntry
 * listens to its slot and to the quest hub; UpdateContents draws the whole row, while changes to a
 * quest it holds update just the entry. A countdown runs while the row is shown and no refresh is
 * free. DailyQuestSlots hands the slots to rows it already has, QuestSlotPanel takes its rows from
 * a pool, and NextErrandText tells when more quests come.
 */
#include "quests/daily/slot_rows.h"

#include "framework/game_events_manager.h"
#include "framework/listening.h"
#include "framework/routines.h"
#include "quests/daily/slots.h"
#include "quests/daily/week.h"
#include "quests/daily/week_widgets.h"
#include "quests/panels/quest_log.h"
#include "services/server_time.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"

// The hub reports on quests in general, not just on this row's, so the handlers ask Holds first.
void QuestSlotEntry::ListenToQuests(bool active) {
    QuestEvents* hub = QuestHub();
    if (!hub)
        return;
    ListenWhile(hub->on_quest_state_change, active, this, &QuestSlotEntry::UpdateQuestState);
    ListenWhile(hub->on_quest_step_state_change, active, this, &QuestSlotEntry::UpdateQuestStepState);
    ListenWhile(hub->on_quest_step_action_state_change, active, this, &QuestSlotEntry::UpdateActionState);
    ListenWhile(hub->on_favorite_quest, active, this, &QuestSlotEntry::UpdateFavoritedStatus);
}

// A slot has two rows, and only one of them gets to clear it.
void QuestSlotEntry::ListenToSlot(bool active) {
    if (!_quest_slot)
        return;
    for (Action<>* news : {&_quest_slot->on_updated, &_quest_slot->on_cleared, &_quest_slot->on_unlocked})
        ListenWhile(*news, active, this, &QuestSlotEntry::UpdateContents);
}

void QuestSlotEntry::Setup(QuestSlot* slot) {
    // Must come before the slot is replaced, or the row would go on listening to the old one. It
    // also keeps a second setup with the same slot from subscribing twice.
    ListenToSlot(false);
    _quest_slot = slot;
    SetClick(*_refresh_button, this, &QuestSlotEntry::TryToRefresh);
    SetClick(*_refresh_button_big, this, &QuestSlotEntry::TryToRefresh);
    UpdateContents();
    ListenToSlot(true);
}

void QuestSlotEntry::Show() {
    // Set before the contents are drawn, because StartCountdownRoutine does nothing for a row that
    // isn't shown.
    _is_shown = true;
    StopCountdownRoutine();
    UpdateContents();
}

void QuestSlotEntry::Hide() {
    _is_shown = false;
    StopCountdownRoutine();
}

void QuestSlotEntry::SetVisualActive(bool status) {
    _canavas_group_controller->SetActive(status, true);
}

// One of the three areas is visible and the other two are not, so they can't overlap.
void QuestSlotEntry::ShowArea(const SceneObject* area) {
    for (SceneObject* each : {_no_quest_active.get(), _quest_section.get(), _locked_panel.get()})
        each->SetActive(each == area);
}

void QuestSlotEntry::UpdateContents() {
    if (!_quest_slot)
        return;
    // Done before the early returns, so that a row that is locked or empty is left with buttons
    // that can't be pressed.
    _refresh_button_routine.Stop();
    SetButtonsInteractable(false);
    _title_text->SetText(_quest_slot->translated_name());
    if (!_quest_slot->IsUnlocked()) {
        ShowArea(_locked_panel);
        return _locked_text->SetText(_quest_slot->unlock_condition.GetDescription());
    }
    Quest* quest = _quest_slot->GetQuest();
    ShowArea(quest ? _quest_section : _no_quest_active);
    UpdateRefreshOffer();
    if (!quest)
        return;
    _quest_log_entry->Setup(*quest, false);
    _quest_log_entry->UpdateFavoritedStatus(quest->info->id, quest->favorited());
    _title_text->SetText(quest->info->td_display_name());
    ShowOfferFor(*quest);
    // Not at once, or a double tap would trade the new quest too. And gems may come while he looks.
    _refresh_button_routine =
        RoutineHelpers::DoEvery(this, 1, [this] { SetButtonsInteractable(_daily_quest_settings->CanRefresh()); });
}

// --- Trading

void QuestSlotEntry::SetButtonsInteractable(bool interactable) {
    _refresh_button->SetInteractable(interactable);
    _refresh_button_big->SetInteractable(interactable);
}

// A quest that is ready to be finished can't be traded, so its reward isn't given away by a wrong
// tap.
void QuestSlotEntry::ShowOfferFor(const Quest& quest) {
    for (SceneObject* part : _offer)
        part->SetActive(quest.state != QuestState::CAN_FINISH);
}

void QuestSlotEntry::UpdateRefreshOffer() {
    const std::string cost = _daily_quest_settings->CostToRefresh();
    _refresh_button_cost->SetText(cost);
    _refresh_button_big_cost->SetText(cost);
    QuestSlotUpdated();
}

// Draws the free or the paid look, and starts the countdown if there is something to wait for. The
// countdown comes back here each second, and StartCountdownRoutine sees that it is already
// running.
void QuestSlotEntry::QuestSlotUpdated() {
    const bool is_free = _daily_quest_settings->HasFreeRefresh();
    _refresh_image->SetSprite(is_free ? _free_sprite : _paid_sprite);
    _refresh_image_big->SetSprite(is_free ? _free_sprite : _paid_sprite);
    // The raw string keeps the backslashes, which make the colons plain characters in the time
    // format. Two hours, five minutes and nine seconds appear as 02:05:09 after the text.
    const std::string countdown =
        is_free ? "" : Format(R"({0} {1:hh\:mm\:ss})", _td_free->text, _daily_quest_settings->TimeUntilRefresh());
    _time_until_refresh->SetText(countdown);
    _time_until_refresh_big->SetText(countdown);
    if (!is_free)
        StartCountdownRoutine();
}

void QuestSlotEntry::StartCountdownRoutine() {
    if (_is_shown && !_countdown_routine.IsRunning())
        _countdown_routine = RoutineHelpers::DoEvery(this, 1, [this] { UpdateTimeToRefresh(); });
}

void QuestSlotEntry::UpdateTimeToRefresh() {
    if (!_daily_quest_settings->HasFreeRefresh())
        return QuestSlotUpdated();
    // The refresh has become free while the player looks. The row is drawn anew as a whole, and
    // the countdown has nothing left to count.
    UpdateContents();
    StopCountdownRoutine();
}

void QuestSlotEntry::TryToRefresh() {
    // This both asks for the price and takes it, so it must be called once per trade. If it
    // refuses, the quest stays.
    if (!_daily_quest_settings->ProcessRefreshCost())
        return;
    SetButtonsInteractable(false);
    _quest_slot->TradeQuest();
    // Draws the new quest and starts the wait after which the buttons work again.
    UpdateContents();
}

// --- Following the quest

bool QuestSlotEntry::Holds(const std::string& id) const {
    // A slot that has been locked again may keep its quest, but the row shows the lock then, so it
    // doesn't count as holding it.
    return _quest_slot && _quest_slot->quest_id() == id && _quest_slot->IsUnlocked();
}

void QuestSlotEntry::UpdateQuestState(Quest& quest) {
    // Unlike the steps and actions below, this doesn't ask whether the row is shown: a quest that
    // ends must leave its slot even while the board is closed.
    if (Holds(quest.info->id))
        UpdateExistingEntry(quest);
    else if (_is_shown && quest.info->is_daily() && quest.state == QuestState::CANCELED)
        UpdateContents();  // another row has used the free refresh, or the last gems
}

void QuestSlotEntry::UpdateExistingEntry(Quest& quest) {
    _quest_log_entry->UpdateState(quest, true);
    // An active quest just changes its offer. A finished one is reported to the slot before it is
    // cleared, and one that ended otherwise, such as by being canceled, is cleared without that.
    if (quest.is_active())
        ShowOfferFor(quest);
    else if (quest.state == QuestState::FINISHED)
        FinishQuest();
    else
        ClearQuest();
}

void QuestSlotEntry::UpdateQuestStepState(const std::string& id, int step_index, const QuestStepState& step_state) {
    // Mere drawing, which a hidden row can skip, since Show draws the contents anew.
    if (_is_shown && Holds(id))
        _quest_log_entry->UpdateStepState(id, step_index, step_state, true);
}

void QuestSlotEntry::UpdateActionState(const std::string& id, int step_index, int action_index,
                                       const QuestActionState& state) {
    if (_is_shown && Holds(id))
        _quest_log_entry->UpdateStepActionState(id, step_index, action_index, state, true);
}

void QuestSlotEntry::UpdateFavoritedStatus(const std::string& id, bool status) {
    if (Holds(id))
        _quest_log_entry->UpdateFavoritedStatus(id, status);
}

void QuestSlotEntry::FinishQuest() {
    // Comes first, while the slot still holds the quest that was finished.
    _quest_slot->HandleFinished();
    ClearQuest();
}

void QuestSlotEntry::ClearQuest() {
    _quest_slot->ClearQuest();
}

// --- The next quests

void NextErrandText::Enabled() {
    // Once at the start, so that no old text is left standing until the clock first ticks.
    UpdateText();
    _clock = RoutineHelpers::DoEvery(this, 1, [this] { UpdateText(); });
}

void NextErrandText::UpdateText() {
    const auto week = _weekly_quest_data->Value();
    if (!week || week->daily_quest_data.empty())
        return _text->SetText("");
    const auto next = week->FirstDay({DailyQuestState::NextToOpen});
    // When no further day is to open in this week, the next quests come with the reset.
    const DateTime comes = next ? next->unlock_time_utc : week->reset_time_utc.date;
    // After an absence the next day is due, and opens as soon as this one is done.
    const bool waits_for_today = comes <= _server_date_time->Value() && week->FirstDay({DailyQuestState::Active});
    // In these cases the player's own progress decides, not the clock. If the next day was due at
    // 6:00 and it is 9:00 with today's still active, a countdown would have nothing left to show.
    if (waits_for_today || week->PrizeHoldsBackErrands(*_quest_slots) ||
        week->FirstDay({DailyQuestState::OpenAndInactive}))
        return _text->SetText(_td_after_prize->text);
    _text->SetText(_td_new_day_in->text + " " + TimeUntil(comes, *_server_date_time));
}

// --- All rows

void DailyQuestSlots::Setup() {
    // Stops at the shorter of the two lists: with 3 slots and 5 rows, the first 3 rows are
    // switched on and the others stay as they are.
    for (int index = 0; index < _shared_quest_slots->value.Count() && index < int(_quest_slot_entries.size());
         ++index) {
        QuestSlotEntry& entry = *_quest_slot_entries[size_t(index)];
        entry.object().SetActive(true);
        entry.Setup(_shared_quest_slots->value[index]);
    }
}

void DailyQuestSlots::OnShow() {
    for (QuestSlotEntry* entry : _quest_slot_entries)
        entry->Show();
}

void DailyQuestSlots::OnHide() {
    for (QuestSlotEntry* entry : _quest_slot_entries)
        entry->Hide();
}

// Changes just the visibility, with the meaning reversed: true hides the rows. Their countdowns go
// on, as it is OnHide that stops them.
void DailyQuestSlots::Hide(bool status) {
    for (QuestSlotEntry* entry : _quest_slot_entries)
        entry->SetVisualActive(!status);
}

void QuestSlotPanel::Setup() {
    // The rows are taken from the pool once and then kept, which is why Show can call this each
    // time.
    if (!_quest_slot_entries.empty())
        return;
    for (QuestSlot* slot : _shared_quest_slots->value) {
        auto* entry = _object_pooler_ui->Get()->Get<QuestSlotEntry>();
        if (!entry)
            return Log::Warning(name() + " Could not find QuestSlotEntry", this);
        // A row from the pool may sit anywhere among its siblings. Moved to the end one by one,
        // the rows follow the order of the slots.
        entry->object().MoveToEnd();
        entry->object().SetActive(true);
        entry->Setup(slot);
        _quest_slot_entries.emplace_back(entry);
    }
}

void QuestSlotPanel::Show() {
    Setup();
    for (QuestSlotEntry* entry : _quest_slot_entries)
        entry->Show();
}

void QuestSlotPanel::Hide() {
    for (QuestSlotEntry* entry : _quest_slot_entries)
        entry->Hide();
}
