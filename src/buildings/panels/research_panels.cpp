/*
 * Shows the state of research slots and lets the player start, advance, finish or cancel a
 * research. Each card listens to its slot and to the quest events, and redraws itself from what
 * the slot says at that moment. The list checks a plant when its row is drawn and again when the
 * player's picks come back, and only then starts the research on the slot. The building's panel
 * and the list reach each other through raised events, not direct calls, and the panel remembers
 * its last building so that it can be opened again.
 */
#include "buildings/panels/research_panels.h"

#include <algorithm>

#include "buildings/panels/research_entries.h"
#include "buildings/research/research.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/consumption.h"
#include "flora_screens/showing.h"
#include "framework/game_events_manager.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "quests/panels/quest_widgets.h"
#include "quests/quest.h"
#include "services/notices/notifications.h"
#include "texts/research.h"
#include "ui/panels/small_panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"

namespace {

// Players count levels from 1.
std::string WithLevel(const TranslationData* text, int level) {
    return Format("{0} {1}", text->text, level + 1);
}

}  // namespace

// --- A slot's card

void ResearchSlotPanel::Started() {
    _cancel_quest_button->on_click.Add(this, &ResearchSlotPanel::AskToCancel);
    // Setup may have run before this. The card is then drawn already, and emptying it here would
    // wipe what it shows.
    if (!_research_slot)
        SetupPanelNoCurrentResearch();
}

void ResearchSlotPanel::Setup(ResearchSlot* research_slot, int index) {
    // Must come before the new slot is stored, since Listen works on _research_slot: the old slot
    // would otherwise go on calling this card. SetupButtons also hands over the same slot again on
    // a redraw, and without this step each handler would then be added twice.
    Listen(false);
    _research_slot = research_slot;
    _index = index;
    Listen(true);
    UpdateContents();
}

void ResearchSlotPanel::Listen(bool listens) {
    // The first Setup comes here with no slot yet, and so does a card that is destroyed before it
    // was given one.
    if (!_research_slot)
        return;
    // Adding and removing share one list of hooks, so a handler added below is also taken off
    // again.
    auto hook = [=, this](auto& action, auto method) {
        if (listens)
            action.Add(this, method);
        else
            action.Remove(this, method);
    };
    hook(_research_slot->OnResearchStarted, &ResearchSlotPanel::SetupPanelForCurrentResearch);
    hook(_research_slot->OnResearchFinished, &ResearchSlotPanel::SetupPanelNoCurrentResearch);
    hook(_research_slot->OnResearchUnlocked, &ResearchSlotPanel::UpdateContents);
    hook(_research_slot->OnResearchReadyForCompletion, &ResearchSlotPanel::DetermineOverlayToShow);
    if (QuestEvents* hub = QuestHub()) {
        hook(hub->on_quest_step_state_change, &ResearchSlotPanel::UpdateQuestStepState);
        hook(hub->on_advance_quest, &ResearchSlotPanel::OnAdvanceQuest);
    }
}

void ResearchSlotPanel::UpdateContents() {
    if (!_research_slot->unlocked)
        SetupPanelLocked();
    else if (_research_slot->IsOccupied())
        SetupPanelForCurrentResearch();
    else
        SetupPanelNoCurrentResearch();
    if (_info_button_local)
        _info_button_local->Hide();
}

void ResearchSlotPanel::SetupPanelLocked() {
    // Has to run first. It makes the icon clickable, writes the title and hides the cover, and the
    // lines below undo just that.
    SetupPanelNoCurrentResearch();
    _icon_button->SetInteractable(false);
    _title_text->SetText("");  // the cover's words lie there
    _overlay_text->SetText(WithLevel(_td_research_slot_unlock, _research_slot->unlock_level));
    _overlay->SetActive(true);
}

void ResearchSlotPanel::SetupPanelNoCurrentResearch() {
    SetPanelMinimized(true);
    _flora_entry->Clear();
    Showing::Picture(_icon, _slot_not_filled_icon);
    _icon->SetColor(_icon_default_color);
    _icon_button->SetInteractable(true);
    // Set on each return to the empty state, because a running research leaves the icon opening
    // the journal.
    SetClick(*_icon_button, this, &ResearchSlotPanel::ShowResearchSelectionPanel);
    Showing::Text(_title_text, _td_research_slot->text, _td_research_slot);
    _rank_text->SetText("");
    _overlay->SetActive(false);
    _finish_research_overlay->SetActive(false);
}

void ResearchSlotPanel::SetupPanelForCurrentResearch() {
    FloraData* flora = _research_slot->flora_being_researched;
    SetPanelMinimized(false);
    _flora_entry->SetBlackout(!flora->Discovered());
    _flora_entry->Setup(flora);
    if (_research_slot->quest())
        _research_quest_action_info->Setup(flora, _quest_map);
    _overlay->SetActive(false);
    _icon_button->SetInteractable(true);
    SetClick(*_icon_button, this, [=, this] { _open_flora_journal_to_entry->Raise(name(), flora); });
    DetermineOverlayToShow();
}

// The card is as high as what it shows.
void ResearchSlotPanel::SetPanelMinimized(bool minimized) {
    _research_quest_info_panel->SetActive(!minimized);
    _cancel_quest_button->object().SetActive(!minimized);
}

// Decides between three states. With nothing to confirm the overlay is hidden; a finished step
// offers to advance; a finished research offers to complete and shows its rewards, if it has any.
// When both are finished, the research wins, as is_ready alone picks the button's text and its
// click.
void ResearchSlotPanel::DetermineOverlayToShow() {
    const bool is_ready = _research_slot->research_ready_for_completion();
    const bool waits = is_ready || _research_slot->IsQuestStepComplete();
    Showing::Only(_finish_research_overlay, waits);
    if (!waits)
        return;
    const QuestInfo* quest = _research_slot->flora_being_researched->research_quest;
    // The quest is read only once the research is ready, so advancing a step doesn't look at the
    // rewards.
    const bool has_rewards = is_ready && quest->rewards.Count() > 0;
    _reward_section->SetActive(has_rewards);
    if (has_rewards)
        quest_rewards_list->Setup(quest);
    _button_text->SetText((is_ready ? _td_complete_research : _td_advance_quest)->text);
    SetClick(*_finish_research_button, this,
             is_ready ? &ResearchSlotPanel::FinishResearch : &ResearchSlotPanel::FinishQuestStep);
}

// Quest events name a quest by its id, and a card must react only to that of its own slot. A slot
// without a quest matches no id.
bool ResearchSlotPanel::Shows(const std::string& quest_id) const {
    const Quest* quest = _research_slot->quest();
    return quest && quest->info->id == quest_id;
}

void ResearchSlotPanel::UpdateQuestStepState(const std::string& id, int, const QuestStepState&) {
    if (Shows(id))
        DetermineOverlayToShow();
}

void ResearchSlotPanel::OnAdvanceQuest(const std::string& id, bool) {
    // The redraw waits for the running animations and then half a second more. Done at once, it
    // would replace what they are still showing.
    if (Shows(id))
        _research_quest_action_info->DoAfterAllAnimationsAreFinished(
            {this, [this] { RoutineHelpers::DoAfterDelay(this, 0.5f, [this] { UpdateContents(); }); }});
}

void ResearchSlotPanel::ShowResearchSelectionPanel() {
    if (_research_slot && _research_slot->IsFree())
        _show_research_selection_panel->Raise(name(), _research_slot);
}

void ResearchSlotPanel::FinishResearch() {
    // Tested before the notice is cancelled, so a tap that comes to nothing leaves the notice in
    // place.
    if (!_research_slot->CanFinishResearch())
        return;
    CancelNotification();
    // There is no redraw here, unlike after a step or a cancel: the card relies on its handler for
    // OnResearchFinished.
    _research_slot->FinishResearch();
}

void ResearchSlotPanel::FinishQuestStep() {
    CancelNotification();
    _research_slot->FinishQuestStep();
    UpdateContents();
}

// It is the window's cancel button that cancels the research; closing the window keeps it.
void ResearchSlotPanel::AskToCancel() {
    const ModalWindowOptions question(ModalWindowOptions::Message, "<b>" + _td_research_cancel_warning->text + "</b>",
                                      _warning_icon, {}, "", false, {this, &ResearchSlotPanel::CancelResearch},
                                      _td_confirm->text, {}, "", _warning_icon_color);
    _show_modal_window->Raise(name(), question);
}

void ResearchSlotPanel::CancelResearch() {
    CancelNotification();
    _research_slot->CancelResearch();
    UpdateContents();
}

void ResearchSlotPanel::CancelNotification() const {
    // Each slot has its own notice number, counted from the first: the card with index 2 cancels
    // kFirstResearchSlot + 2. The index given to Setup therefore has to be the slot's place in the
    // building.
    _notifications->CancelNotification(Notifications::kFirstResearchSlot + _index);
}

// --- The greenhouse's panel

void ResearchBuildingManagementPanel::Started() {
    BuildingManagementPanel::Started();
    _show_research_selection_button->on_click.Add(
        this, &ResearchBuildingManagementPanel::ShowResearchSelectionPanelInformational);
}

void ResearchBuildingManagementPanel::SetupButtons() {
    BuildingTypeUpgradeable& type = *building().building_type_upgradeable;
    SetupUpgradeButton(type, {}, false, type.restrict_upgrades_based_on_house_controller);
    const std::vector<ResearchSlot*>& slots = building().research_slots;
    // The cards are a fixed set and the slots vary with the building. With three cards and two
    // slots, the third card is hidden and keeps whatever slot it had.
    for (size_t i = 0; i < _research_slot_panels.size(); ++i) {
        _research_slot_panels[i]->object().SetActive(i < slots.size());
        if (i < slots.size())
            _research_slot_panels[i]->Setup(slots[i], int(i));
    }
}

void ResearchBuildingManagementPanel::Refresh() {
    // SetupButtons reads the building, so without one the panel is closed instead of redrawn.
    if (!_building)
        return Hide();
    if (!_canvas_group_controller->is_active())
        _canvas_group_controller->SetActive(true);
    SetupButtons();
}

void ResearchBuildingManagementPanel::Reopen() {
    // A building that is still open is kept; otherwise the one that Hide remembered is opened.
    // Before any has been shown there is nothing to return to, and the list isn't asked for
    // either.
    if (!_building && !_prev_research_building_controller)
        return;
    if (!_building)
        Open(*_prev_research_building_controller);
    _reopen_research_selection_panel->Raise(name());
}

void ResearchBuildingManagementPanel::RefreshStats() {
    if (_building)
        building().RefreshStats();
}

void ResearchBuildingManagementPanel::Hide() {
    // Remembered before the base class hides the panel, since _building is none from then on. The
    // test keeps a second Hide from replacing the remembered building with none.
    if (_building)
        _prev_research_building_controller = _building;
    BuildingManagementPanel::Hide();
}

void ResearchBuildingManagementPanel::ShowResearchSelectionPanelInformational() {
    // The list needs a slot to judge the plants by. The first one serves, whether it is free or
    // not, as nothing is started from there.
    if (!building().research_slots.empty())
        _show_research_selection_panel_info->Raise(name(), building().research_slots.front());
}

// --- The list

void ResearchSelectionPanel::Started() {
    _canvas_group_controller->OnBeforeHide.Add(this, &ResearchSelectionPanel::StopEntries);
    // Hooked to the closing itself, so the panel is asked to refresh however the list was closed,
    // with or without a research started.
    _canvas_group_controller->OnAfterHide.Add(this, [this] { _refresh_research_building_panel->Raise(name()); });
}

void ResearchSelectionPanel::Show(ResearchSlot& research_slot) {
    if (research_slot.IsFree())
        Open(research_slot, true);
}

void ResearchSelectionPanel::Reopen() {
    // Goes through Show, so a slot that has been filled since then opens nothing, and a list last
    // opened just for reading comes back with working buttons.
    if (_current_research_slot)
        Show(*_current_research_slot);
}

void ResearchSelectionPanel::Refresh() {
    // A hidden list can be left stale, because Open fills it from scratch.
    if (!_canvas_group_controller->is_active())
        return;
    _research_selection_pooler->DestroyAllActive();  // a finger on a row must not press what takes its place
    ShowValidFloraToResearch();
}

void ResearchSelectionPanel::Open(ResearchSlot& research_slot, bool can_interact) {
    _current_research_slot = &research_slot;
    _can_interact = can_interact;
    _title_text->SetText((can_interact ? _td_choose : _td_overview)->text);
    _canvas_group_controller->SetActive(true);
    ShowValidFloraToResearch();
}

void ResearchSelectionPanel::ShowValidFloraToResearch() {
    _research_selection_pooler->ReturnAll();
    // Forgotten together with their return to the pool, or StopEntries would switch off rows that
    // no longer belong to this list.
    _current_entries.clear();
    for (FloraData* flora : _research_manager->GetValidFloraToResearch(_current_research_slot))
        AddEntry(flora);
    const TranslationData* why_none = _research_manager->IsAllResearched() ? td_all_researched : td_no_research;
    _no_research_available_text->GetBelow<Label>(true)->SetText(why_none->text, why_none->is_right_to_left);
    _no_research_available_text->SetActive(_current_entries.empty());
    _research_selection_pooler->object().GetOrAdd<CanvasGroup>().GiveTimeToSee();
}

void ResearchSelectionPanel::AddEntry(FloraData* flora) {
    FloraResearchEntry& entry = *_current_entries.emplace_back(_research_selection_pooler->Get<FloraResearchEntry>());
    entry.SetBlackout(true);
    entry.Setup(flora, false, {}, "");
    const std::string lock = LockText(*flora);
    entry.ShowOverlayPanel(!lock.empty(), lock);

    const bool is_running = _current_research_slot->IsFloraAlreadyBeingResearch(flora);
    // A list that is only read gets an empty callback. The condition is handed over as a function,
    // not as a result, so that it can be asked again while the row is on screen.
    entry.SetButton(
        _can_interact ? Callback<>(this, [=, this] { ShowFloraSelectionPanelForResearch(flora); }) : Callback<>(),
        is_running ? _td_researching->text + "..." : _td_research->text, "",
        [=, this] { return _research_manager->CanResearch(_current_research_slot, flora); });
    // Pooled rows may lie in any order among their siblings. Moving each one to the end as it is
    // filled gives the order of GetValidFloraToResearch.
    entry.object().MoveToEnd();
    entry.object().SetActive(true);
    entry.SetActive(true);
}

std::string ResearchSelectionPanel::LockText(const FloraData& flora) const {
    std::vector<std::string> lines;
    if (!_current_research_slot->IsResearchBuildingRankSufficientForFloraRank(&flora))
        lines.push_back(WithLevel(_td_research_available_at, flora.research_building_level_required));
    // One unmet condition brings in the whole set: of three conditions with two met, all three are
    // listed. With none at all, all_of is true and nothing is added.
    if (!std::ranges::all_of(flora.research_conditions, &ConditionCount::IsMet))
        for (const ConditionCount& condition : flora.research_conditions)
            lines.push_back(condition.GetDescription());
    // Plants that the quest's actions ask for but the player hasn't discovered lock the entry too.
    // They are listed by GetNameMystery, not by their plain name.
    if (flora.research_quest)
        for (const Requirement* asked_for : flora.research_quest->GetAllActionRequirementDatas())
            if (const FloraData* kind = FloraKindOf(asked_for); kind && !kind->Discovered())
                lines.push_back(_td_discover->text + " " + kind->flora_type->GetNameMystery());
    return JoinTexts(lines, "\n", std::identity());
}

void ResearchSelectionPanel::ShowFloraSelectionPanelForResearch(FloraData* flora) {
    FloraConsumptionRequirements asked{{}, {this, [=, this] { SelectFloraForResearch(flora); }}};
    // Only prices that are paid in plants are passed to the picking screen. FloraKindOf gives none
    // for the others, which are left to CanResearch.
    for (const CostCount& cost : flora->research_costs)
        if (FloraData* kind = FloraKindOf(cost.requirement))
            asked.flora_required_for_consumption.push_back({kind, ToInt(cost.count)});
    _set_consumption_requirements_and_show_selection_panel->Raise(name(), asked);
}

void ResearchSelectionPanel::SelectFloraForResearch(FloraData* flora_to_research) {
    // Picking takes its time, in which the lumen may have gone.
    if (_research_manager->CanResearch(_current_research_slot, flora_to_research))
        _current_research_slot->StartResearch(flora_to_research, false);
    // Closes whether or not the research was started, so a refusal also leads back to the panel.
    _canvas_group_controller->SetActive(false);
    _show_research_management_panel->Raise(name());
}

// Rows are only switched off while the list fades and stay in _current_entries; the next filling
// returns them to the pool.
void ResearchSelectionPanel::StopEntries() {
    for (FloraResearchEntry* entry : _current_entries)
        entry->SetActive(false);
}
