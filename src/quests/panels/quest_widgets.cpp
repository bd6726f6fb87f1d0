/*
 * Small displays fed by the quest hub: a mark for quests that wait for the player, a bar that
 * counts finished quests, the reward labels, and the progress of a flora's research quest. The
 * components subscribe to the hub and unsubscribe in the matching call, where the hub may already
 * be gone. In the research display a quest update draws its step and a step update draws its
 * actions, so an event may enter at any of the three levels and refreshes what lies below it.
 */
#include "quests/panels/quest_widgets.h"

#include "engine/core/format.h"
#include "flora/kinds/catalogue.h"
#include "flora_screens/badges.h"
#include "framework/game_events_manager.h"
#include "persistence/execution_states.h"
#include "quests/panels/action_rows.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/fill_bars.h"

// --- The dot

void QuestNotificationDot::Started() {
    // Subscribed from start to destruction, not just while enabled, so that the list of waiting
    // quests misses no change in between.
    QuestHub()->on_quest_state_change.Add(this, &QuestNotificationDot::HandleQuestChanged);
    QuestHub()->on_quest_step_state_change.Add(this, &QuestNotificationDot::HandleStepChanged);
}

void QuestNotificationDot::Destroyed() {
    if (QuestEvents* hub = QuestHub()) {
        hub->on_quest_state_change.Remove(this, &QuestNotificationDot::HandleQuestChanged);
        hub->on_quest_step_state_change.Remove(this, &QuestNotificationDot::HandleStepChanged);
    }
}

bool QuestNotificationDot::QuestRequiresNotification(const Quest& quest) {
    return quest.state == QuestState::CAN_FINISH || quest.IsCurrentQuestStepWaitingForCompletion();
}

void QuestNotificationDot::HandleQuestChanged(Quest& quest) {
    if (!IsOfQuestTypes(quest, _included_types, _excluded_types))
        return;
    // Taken out first and put back if it still waits, so a quest is listed once however many
    // events arrive. The pointers are only compared here, never followed.
    std::erase(_quests_requiring_notification, &quest);
    if (QuestRequiresNotification(quest))
        _quests_requiring_notification.push_back(&quest);
    if (_canvas_group_controller->is_active() == _quests_requiring_notification.empty())
        _canvas_group_controller->SetActive(!_quests_requiring_notification.empty());
}

bool QuestNotificationDot::StepMatters(const QuestStepState& step, const std::vector<const Quest*>& waiting) {
    // A step short of its goal cannot make a quest wait, but it may end a wait. So 2 of 5 is
    // skipped while the list is empty and looked into otherwise, which spares a lookup for most
    // progress.
    return step.progress >= step.progress_goal || !waiting.empty();
}

void QuestNotificationDot::HandleStepChanged(const std::string& id, int, const QuestStepState& step) {
    if (!StepMatters(step, _quests_requiring_notification))
        return;
    if (Quest* quest = _quest_map->GetQuestById(id))
        HandleQuestChanged(*quest);
}

// --- How many are finished

void QuestsCompletedBar::Started() {
    QuestHub()->on_finish_quest.Add(this, &QuestsCompletedBar::HandleQuestFinished);
    // Setup runs as a callback. A quest that finishes before it isn't in _quests and draws nothing
    // yet, but Setup then counts it by its stored state.
    _execution_state->HasCompleted(name(), {this, &QuestsCompletedBar::Setup});
}

void QuestsCompletedBar::Destroyed() {
    if (QuestEvents* hub = QuestHub())
        hub->on_finish_quest.Remove(this, &QuestsCompletedBar::HandleQuestFinished);
}

void QuestsCompletedBar::Setup() {
    _quests.clear();
    // With no included types the bar counts nothing, whatever IsOfQuestTypes would answer for an
    // empty list.
    for (const auto& [id, quest] : _shared_quest_map->Value())
        if (!_included_types.empty() && IsOfQuestTypes(*quest, _included_types, _excluded_types))
            _quests.push_back(id);
    UpdateBar();
}

void QuestsCompletedBar::HandleQuestFinished(const std::string& id) {
    // Counts anew instead of adding one, so a repeated event does no harm. The quest must already
    // be FINISHED when the event arrives.
    if (std::ranges::count(_quests, id))
        UpdateBar();
}

void QuestsCompletedBar::UpdateBar() {
    const auto finished = std::ranges::count_if(_quests, [this](const std::string& id) {
        const Quest* quest = _shared_quest_map->GetQuestById(id);
        // A quest that the map no longer finds counts as unfinished but stays in the total.
        return quest && quest->state == QuestState::FINISHED;
    });
    _fill_text->SetText(Format("{0:N0} / {1:N0}", finished, _quests.size()));
    _fill_bar->SetFill(double(finished), double(_quests.size()), false);
}

// --- Rewards

void ShowQuestRewards(const QuestInfo& quest, const std::vector<Ref<FloraLabelWithBackground>>& labels) {
    const std::vector<IconAndLabel> rewards = quest.rewards.GetRewardsDisplay();
    // The number of labels sets the limit: with 4 labels and 2 rewards the last two are hidden,
    // and with 5 rewards the fifth is not shown.
    for (size_t i = 0; i < labels.size(); ++i) {
        labels[i]->object().SetActive(i < rewards.size());
        if (i < rewards.size()) {
            // Set for both cases, so a label that served a research quest before is reset for
            // another type.
            labels[i]->SetBlackout(quest.type == QuestType::Research);
            labels[i]->Set(rewards[i].icon, rewards[i].label.empty() ? "1" : rewards[i].label, {});
        }
    }
}

// --- Research

void ResearchQuestActionInfo::Enabled() {
    QuestHub()->on_quest_state_change.Add(this, &ResearchQuestActionInfo::UpdateQuestState);
    QuestHub()->on_quest_step_state_change.Add(this, &ResearchQuestActionInfo::UpdateStepState);
    QuestHub()->on_quest_step_action_state_change.Add(this, &ResearchQuestActionInfo::UpdateActionState);
}

void ResearchQuestActionInfo::Disabled() {
    if (QuestEvents* hub = QuestHub()) {
        hub->on_quest_state_change.Remove(this, &ResearchQuestActionInfo::UpdateQuestState);
        hub->on_quest_step_state_change.Remove(this, &ResearchQuestActionInfo::UpdateStepState);
        hub->on_quest_step_action_state_change.Remove(this, &ResearchQuestActionInfo::UpdateActionState);
    }
}

void ResearchQuestActionInfo::Setup(const FloraData* flora, SharedQuestMap* quest_map) {
    Quest* quest = flora->research_quest ? quest_map->GetQuestById(flora->research_quest->id) : nullptr;
    // Assigned before the update below, which ignores a quest that is not the one shown.
    _quest = quest ? quest->shared_from_this() : nullptr;
    if (quest)
        UpdateQuestState(*quest);
}

void ResearchQuestActionInfo::UpdateQuestState(Quest& quest) {
    const std::string& id = quest.info->id;
    if (!Shows(id))
        return;
    const bool can_finish = quest.state == QuestState::CAN_FINISH;
    const int step = can_finish ? quest.total_steps() - 1 : quest.current_quest_step_index();
    // Both groups of rows are set up for the same step before UpdateStepState fills them, since
    // each action goes to one or the other by its type.
    _quest_action_entries->Setup(id, step);
    _consumption_quest_action_entries->Setup(id, step);
    const Color& color = can_finish ? _fill_bar_completed_color : _fill_bar_in_progress_color;
    _step_progress_fill_bar->SetColor(color, color);
    _step_progress_section->SetActive(quest.total_steps() != 1);
    if (const QuestStepState* state = quest.GetQuestStepState(step))
        UpdateStepState(id, step, *state);
}

void ResearchQuestActionInfo::UpdateStepState(const std::string& id, int step_index, const QuestStepState& state) {
    if (!Shows(id))
        return;
    _step_progress->SetText(Format(TextOr(_td_step, "Step: {0}/{1}"), step_index + 1, _quest->total_steps()));
    // The step under way counts as filled: index 1 of 4 reads 2/4 and fills half the bar.
    _step_progress_fill_bar->SetFill(step_index + 1, _quest->total_steps(), true);
    int action_index = 0;
    for (const QuestActionState& action : *state.action_states)
        UpdateActionState(id, step_index, action_index++, action);
}

// The index counts through all actions of the step, not within a group. If the second action is
// the only consumption, its row is addressed as 1, not 0.
void ResearchQuestActionInfo::UpdateActionState(const std::string& id, int step_index, int action_index,
                                                const QuestActionState& state) {
    // An action that has not been set up yet has nothing to show, and doesn't know its group.
    if (Shows(id) && (state.progress_goal != 0 || !state.status.empty()))
        (state.type == QuestActionDataType::Consumption ? _consumption_quest_action_entries : _quest_action_entries)
            ->UpdateEntry(id, step_index, action_index, state);
}

void ResearchQuestActionInfo::DoAfterAllAnimationsAreFinished(const Callback<>& action) {
    // Stored before the callbacks are handed over, so that a group that calls back at once finds
    // it. There is room for one action: a second call replaces the first.
    _after_animations = action;
    _quest_action_entries->DoAfterAllAnimationsAreFinished({this, &ResearchQuestActionInfo::RunWaitingAction});
    _consumption_quest_action_entries->DoAfterAllAnimationsAreFinished(
        {this, &ResearchQuestActionInfo::RunWaitingAction});
}

void ResearchQuestActionInfo::RunWaitingAction() {
    // Both groups call this. The first to finish returns here because the other still moves, and
    // the last one goes on.
    if (_quest_action_entries->IsAnimating() || _consumption_quest_action_entries->IsAnimating())
        return;
    _quest_action_entries->ClearOnCompletes();
    _consumption_quest_action_entries->ClearOnCompletes();
    // Emptied before it runs, and after the groups' callbacks are cleared, so that the action can
    // itself register a new wait without losing it.
    std::exchange(_after_animations, {})();
}
