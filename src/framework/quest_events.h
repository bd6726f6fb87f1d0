// The one place through which requests to quests, and news of them, travel.
//
//     QuestHub()->FinishQuest(quest.info->id);
//     QuestHub()->on_quest_state_change.Add(this, &Panel::HandleQuestChanged);
#pragma once

#include <string>

#include "engine/core/action.h"

class Quest;
struct QuestActionState;
struct QuestStepState;

struct QuestEvents {
    using Id = const std::string&;

    // Requests. The quest manager serves them; the live step serves on_complete_quest_step.
    Action<Id> on_start_quest;
    Action<Id, bool> on_advance_quest;
    Action<Id, const std::string&> on_notification_requested;
    Action<Id> on_complete_quest_step;
    Action<Id> on_before_finish_quest;
    Action<Id> on_finish_quest;
    Action<Id> on_cancel_quest;
    Action<Id, bool> on_favorite_quest;

    // News. The quest manager hears them first, so the quest holds them already when anybody else does.
    Action<Quest&> on_quest_state_change;
    Action<Id, int, const QuestStepState&> on_quest_step_state_change;
    Action<Id, int, int, const QuestActionState&> on_quest_step_action_state_change;

    void StartQuest(Id id) { on_start_quest.Run(id); }
    void AdvanceQuest(Id id, bool notify) { on_advance_quest.Run(id, notify); }
    void ShowNotificationForQuest(Id id, const std::string& message) { on_notification_requested.Run(id, message); }
    void CompleteQuestStep(Id id) { on_complete_quest_step.Run(id); }
    void FinishQuest(Id id) {
        on_before_finish_quest.Run(id);
        on_finish_quest.Run(id);
    }
    void CancelQuest(Id id) { on_cancel_quest.Run(id); }
    void FavoriteQuest(Id id, bool status) { on_favorite_quest.Run(id, status); }

    void QuestStateChange(Quest& quest) { on_quest_state_change.Run(quest); }
    void QuestStepStateChange(Id id, int step_index, const QuestStepState& state) {
        on_quest_step_state_change.Run(id, step_index, state);
    }
    void QuestStepActionStateChange(Id id, int step_index, int action_index, const QuestActionState& state) {
        on_quest_step_action_state_change.Run(id, step_index, action_index, state);
    }
};
