// The rows that show the slots of the notice board: a quest with a button to trade it, an empty place, or a lock.
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"

class CanvasGroupController;
class DailyQuestSettings;
class ObjectPoolerUI;
class Quest;
class QuestLogEntry;
class QuestSlot;
class ServerTime;
class SharedQuestSlots;
class SharedWeeklyQuestData;
class TranslationData;
struct QuestActionState;
struct QuestStepState;

// It is the row that empties its slot when the quest ends: hide it by fading, never by putting it to sleep.
class QuestSlotEntry : public Component {
public:
    Ref<QuestLogEntry> _quest_log_entry;
    Ref<SceneObject> _no_quest_active, _quest_section, _locked_panel;  // one of them shows
    Ref<Button> _refresh_button, _refresh_button_big;                  // of a quest, and of the empty place
    std::vector<Ref<SceneObject>> _offer;  // the first button and its countdown, gone once the quest is done
    Ref<Image> _refresh_image, _refresh_image_big;
    Ref<Label> _title_text, _time_until_refresh, _time_until_refresh_big, _refresh_button_cost,
        _refresh_button_big_cost, _locked_text;
    const Sprite* _paid_sprite = nullptr;
    const Sprite* _free_sprite = nullptr;
    TranslationData* _td_free = nullptr;  // before the countdown
    Ref<CanvasGroupController> _canavas_group_controller;
    DailyQuestSettings* _daily_quest_settings = nullptr;
    NEEDS(_quest_log_entry, _no_quest_active, _quest_section, _locked_panel, _refresh_button, _refresh_button_big,
          _refresh_image, _refresh_image_big, _title_text, _time_until_refresh, _time_until_refresh_big,
          _refresh_button_cost, _refresh_button_big_cost, _locked_text, _td_free, _canavas_group_controller,
          _daily_quest_settings);

    void Setup(QuestSlot* slot);
    // It counts down only in between.
    void Show();
    void Hide();
    void SetVisualActive(bool status);
    void UpdateContents();
    void QuestSlotUpdated();

    // --- Trading the quest for another one

    void TryToRefresh();
    void StartCountdownRoutine();
    void StopCountdownRoutine() { _countdown_routine.Stop(); }
    void UpdateTimeToRefresh();

    // --- Following the quest

    void UpdateQuestState(Quest& quest);
    void UpdateExistingEntry(Quest& quest);
    void UpdateQuestStepState(const std::string& id, int step_index, const QuestStepState& step_state);
    void UpdateFavoritedStatus(const std::string& id, bool status);
    void FinishQuest();
    void ClearQuest();

protected:
    void Enabled() override { ListenToQuests(true); }
    void Disabled() override { ListenToQuests(false); }

private:
    void ListenToQuests(bool active);
    void ListenToSlot(bool active);
    void UpdateActionState(const std::string& id, int step_index, int action_index, const QuestActionState& state);
    bool Holds(const std::string& id) const;
    void ShowArea(const SceneObject* area);
    void ShowOfferFor(const Quest& quest);
    void UpdateRefreshOffer();
    void SetButtonsInteractable(bool interactable);

    QuestSlot* _quest_slot = nullptr;
    bool _is_shown = false;
    Routine _countdown_routine, _refresh_button_routine;
};

// Tells in an empty place when the next quests come.
class NextErrandText : public Component {
public:
    Ref<Label> _text;
    SharedQuestSlots* _quest_slots = nullptr;
    SharedWeeklyQuestData* _weekly_quest_data = nullptr;
    ServerTime* _server_date_time = nullptr;
    TranslationData* _td_new_day_in = nullptr;
    TranslationData* _td_after_prize = nullptr;
    NEEDS(_text, _quest_slots, _weekly_quest_data, _server_date_time, _td_new_day_in, _td_after_prize);

protected:
    void Enabled() override;
    void Disabled() override { _clock.Stop(); }

private:
    void UpdateText();

    Routine _clock;
};

// The rows of the daily panel.
class DailyQuestSlots : public Component {
public:
    std::vector<Ref<QuestSlotEntry>> _quest_slot_entries;  // slots beyond them are not shown
    SharedQuestSlots* _shared_quest_slots = nullptr;
    NEEDS(_quest_slot_entries, _shared_quest_slots);

    void Setup();
    void OnShow();
    void OnHide();
    void Hide(bool status);
};

// A row for each slot, beside the quest log.
class QuestSlotPanel : public Component {
public:
    Ref<ObjectPoolerUI> _object_pooler_ui;
    SharedQuestSlots* _shared_quest_slots = nullptr;
    NEEDS(_object_pooler_ui, _shared_quest_slots);

    void Setup();
    void Show();
    void Hide();

private:
    std::vector<Ref<QuestSlotEntry>> _quest_slot_entries;
};
