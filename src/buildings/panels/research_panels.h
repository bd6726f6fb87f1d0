// The greenhouse's screens. Its panel has a card for each slot; an empty one opens the list of what can be researched;
// the player picks the plant that he gives up for it, and is back at the panel.
#pragma once

#include <string>
#include <vector>

#include "buildings/panels/management_panels.h"
#include "buildings/research/greenhouse.h"
#include "ui/panels/modal_window.h"

class FloraEntrySimple;
class FloraResearchEntry;
class InfoButtonLocal;
class Notifications;
class QuestRewardsList;
class ResearchQuestActionInfo;
struct QuestStepState;

class ResearchSlotPanel : public Component {
public:
    Ref<FloraEntrySimple> _flora_entry;
    Ref<Image> _icon;
    Ref<Button> _icon_button;
    const Sprite* _slot_not_filled_icon = nullptr;
    Color _icon_default_color;
    Ref<Label> _title_text, _rank_text;
    Ref<SceneObject> _overlay;  // while it is locked
    Ref<Label> _overlay_text;

    // While a research runs.
    Ref<SceneObject> _research_quest_info_panel;  // its step bar and its actions
    Ref<ResearchQuestActionInfo> _research_quest_action_info;
    Ref<Button> _cancel_quest_button;
    Ref<InfoButtonLocal> _info_button_local;  // may be none
    const Sprite* _warning_icon = nullptr;
    Color _warning_icon_color;

    // When a step or the whole research waits for the player.
    Ref<SceneObject> _finish_research_overlay, _reward_section;
    Ref<QuestRewardsList> quest_rewards_list;
    Ref<Button> _finish_research_button;
    Ref<Label> _button_text;

    SharedQuestMap* _quest_map = nullptr;
    Notifications* _notifications = nullptr;
    GameEventData* _show_research_selection_panel = nullptr;
    GameEventData* _show_modal_window = nullptr;
    GameEventData* _open_flora_journal_to_entry = nullptr;
    TranslationData *_td_research_slot = nullptr, *_td_research_slot_unlock = nullptr;
    TranslationData *_td_research_cancel_warning = nullptr, *_td_confirm = nullptr;
    TranslationData *_td_advance_quest = nullptr, *_td_complete_research = nullptr;
    NEEDS(_flora_entry, _icon, _icon_button, _title_text, _rank_text, _overlay, _overlay_text,
          _research_quest_info_panel, _research_quest_action_info, _cancel_quest_button, _finish_research_overlay,
          _reward_section, quest_rewards_list, _finish_research_button, _button_text, _quest_map, _notifications,
          _show_research_selection_panel, _show_modal_window, _open_flora_journal_to_entry, _td_research_slot,
          _td_research_slot_unlock, _td_research_cancel_warning, _td_confirm, _td_advance_quest, _td_complete_research);

    void Setup(ResearchSlot* research_slot, int index);
    void UpdateContents();
    void ShowResearchSelectionPanel();

private:
    void Started() override;
    void Destroyed() override { Listen(false); }
    void Listen(bool listens);

    void SetupPanelLocked();
    void SetupPanelNoCurrentResearch();
    void SetupPanelForCurrentResearch();
    void SetPanelMinimized(bool minimized);
    void DetermineOverlayToShow();

    bool Shows(const std::string& quest_id) const;
    void UpdateQuestStepState(const std::string& id, int step_index, const QuestStepState& state);
    void OnAdvanceQuest(const std::string& id, bool notify);

    void FinishResearch();
    void FinishQuestStep();
    void AskToCancel();
    void CancelResearch();
    void CancelNotification() const;

    ResearchSlot* _research_slot = nullptr;
    int _index = 0;
};

class ResearchBuildingManagementPanel : public BuildingManagementPanelOf<ResearchBuildingController> {
public:
    std::vector<Ref<ResearchSlotPanel>> _research_slot_panels;
    Ref<Button> _show_research_selection_button;
    GameEvent* _reopen_research_selection_panel = nullptr;
    GameEventData* _show_research_selection_panel_info = nullptr;
    NEEDS(_combined_idle_button, _show_research_selection_button, _reopen_research_selection_panel,
          _show_research_selection_panel_info);

    void Refresh();
    // With the greenhouse that it showed last.
    void Reopen();
    void RefreshStats();
    void Hide() override;
    void LevelUp() override { building().LevelUp(); }

private:
    void Started() override;
    void SetupButtons() override;
    GameEvent* shown_event() const override { return nullptr; }
    void ShowResearchSelectionPanelInformational();

    Ref<BuildableObject> _prev_research_building_controller;
};

class ResearchSelectionPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Label> _title_text;
    Ref<SceneObject> _no_research_available_text;
    Ref<ObjectPoolerUI> _research_selection_pooler;  // of FloraResearchEntry
    ResearchManager* _research_manager = nullptr;
    GameEvent* _refresh_research_building_panel = nullptr;
    GameEvent* _show_research_management_panel = nullptr;
    GameEventData* _set_consumption_requirements_and_show_selection_panel = nullptr;
    TranslationData *_td_research = nullptr, *_td_researching = nullptr;
    TranslationData *_td_research_available_at = nullptr, *_td_discover = nullptr;
    TranslationData *_td_choose = nullptr, *_td_overview = nullptr;  // its titles
    NEEDS(_canvas_group_controller, _title_text, _td_choose, _td_overview, _no_research_available_text,
          _research_selection_pooler, _research_manager, _refresh_research_building_panel,
          _show_research_management_panel, _set_consumption_requirements_and_show_selection_panel, _td_research,
          _td_researching, _td_research_available_at, _td_discover);

    // For a slot that is free.
    void Show(ResearchSlot& research_slot);
    // Only to be read.
    void ShowInformational(ResearchSlot& research_slot) { Open(research_slot, false); }
    void Reopen();
    // Another kind is known now.
    void Refresh();
    // When the plants for it have been picked.
    void SelectFloraForResearch(FloraData* flora_to_research);

private:
    void Started() override;
    void Open(ResearchSlot& research_slot, bool can_interact);
    void ShowValidFloraToResearch();
    void AddEntry(FloraData* flora);
    // Why it can't be started yet; empty when nothing but its price is in the way.
    std::string LockText(const FloraData& flora) const;
    void ShowFloraSelectionPanelForResearch(FloraData* flora);
    void StopEntries();

    ResearchSlot* _current_research_slot = nullptr;
    std::vector<Ref<FloraResearchEntry>> _current_entries;
    bool _can_interact = true;
};
