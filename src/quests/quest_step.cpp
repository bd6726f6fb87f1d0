/*
 * Runs one step of a quest and the actions in it, all on pooled objects. QuestStep takes an object
 * for each action, hands it its saved state and callbacks, and checks whether all are completed
 * when one reports back. Progress goes out through the hub, and the step reads its actions' stored
 * states when it shows them as its own. A completed step advances the quest, then returns itself
 * and its actions. That advance can reuse this very object, so code after it must check
 * _times_returned first.
 */
#include "quests/quest_step.h"

#include "framework/game_events_manager.h"
#include "framework/loggers.h"
#include "quests/quest.h"
#include "ui/texts/translations.h"

// --- QuestAction

void QuestAction::InitializeQuestStepAction(const Assignment& assignment) {
    // The object may have served another quest before, so old flags are cleared before the
    // callbacks are set.
    _is_completed = _is_failed = false;
    _is_live = true;
    _quest_id = assignment.quest_id;
    _step_index = assignment.step_index;
    _action_index = assignment.action_index;
    _action_data_pair = assignment.action_data_pair;
    _return_action = assignment.return_action;
    _on_completed = assignment.on_completed;
    _on_failed = assignment.on_failed;
    _on_updated = assignment.on_updated;

    SetupRequirements(_action_data_pair->requirements);
    // Requirements are set up by now, whichever way the state is filled. An empty saved state
    // means a fresh start; anything else is restored.
    if (assignment.saved_state.empty())
        InitializeData();
    else
        SetQuestStepActionState(assignment.saved_state);
}

void QuestAction::InitializeData() {
    ResetData();
    UpdateState();
}

// Can run twice for one assignment, once when the step's actions are all completed and again when
// the step is destroyed, so Breakdown has to bear a second call.
void QuestAction::ReturnQuestStepAction() {
    _is_live = false;
    Breakdown();
    _return_action();
}

QuestActionState QuestAction::CurrentState() const {
    const auto [progress, goal] = GetProgressAndGoal();
    return {GetState(), GetStatus(), progress, goal, _type(), GetIcon(), GetDoneLines()};
}

void QuestAction::ChangeActionState(const QuestActionState& new_state) {
    // The hub goes first so that the new state is stored before _on_updated, as the step may then
    // read it from the stored states.
    QuestHub()->QuestStepActionStateChange(_quest_id, _step_index, _action_index, new_state);
    _on_updated();
}

void QuestAction::UpdateStateAndCheck() {
    UpdateState();
    CheckIfStepIsFinished();
}

void QuestAction::FinishQuestStepAction() {
    if (_is_completed)
        return;
    // Set before the callback, because the step asks IsCompleted of its actions while handling it.
    // The test above makes a repeated finish do nothing.
    _is_completed = true;
    _is_failed = false;
    _on_completed(*this);
}

void QuestAction::FailQuestStepAction() {
    if (_is_failed)
        return;
    _is_completed = false;
    _is_failed = true;
    _on_failed(*this);
}

bool QuestAction::IsMatchingAction(const std::string& quest_id, int step_index, int action_index) const {
    return quest_id == _quest_id && step_index == _step_index && action_index == _action_index;
}

bool QuestAction::IsMeantBy(const Payload& deposit_request) const {
    auto* request = deposit_request.As<QuestDepositRequest>();
    // A sleeping action still has its old ids, so _is_live keeps it from answering a request meant
    // for its successor. A payload of another type gives false.
    return request && _is_live && IsMatchingAction(request->quest_id, request->step_index, request->action_index);
}

bool QuestAction::IsDailyQuest() const {
    const Quest* quest = _shared_quest_map->GetQuestById(_quest_id);
    return quest && quest->info->is_daily();
}

void QuestAction::WarnOfRequirement(const RequirementCount& entry, std::string_view expected_class,
                                    bool with_bar) const {
    _logger->LogWarning(Format(with_bar ? "{0}| Requires {1} but got {2}... issue here..."
                                        : "{0} Requires {1} but got {2}... issue here...",
                               this, expected_class, entry.requirement),
                        this);
}

void QuestAction::WarnOfUnreadableState() const {
    Log::Warning(Format("The saved progress of {0} can't be read", _quest_id), this);
}

void QuestAction::GiveUpOnSavedState() {
    // Outside daily quests the action counts as completed; in a daily one it is left as it is. A
    // quest absent from the map counts as not daily.
    if (!IsDailyQuest())
        SetActionAsCompleted();
}

// --- QuestStep

void QuestStep::Enabled() {
    // Steps of other quests hear this as well; FinishQuestStep compares the id.
    QuestHub()->on_complete_quest_step.Add(this, &QuestStep::FinishQuestStep);
}

void QuestStep::Disabled() {
    if (QuestEvents* hub = QuestHub())
        hub->on_complete_quest_step.Remove(this, &QuestStep::FinishQuestStep);
}

void QuestStep::InitializeQuestStep(const Assignment& assignment) {
    Setup(assignment);
    Initialize();
}

void QuestStep::Setup(const Assignment& assignment) {
    _is_finished = assignment.is_finished;
    _is_ready_to_finish = _is_setup = false;
    _quest_id = assignment.quest_id;
    _step_index = assignment.step_index;
    _total_steps = assignment.total_steps;
    _quest_step_action_states = assignment.action_states;
    _quest_step_data = assignment.quest_step_data;
    _object_pooler_dictionary = assignment.pools;
    _return_action = assignment.return_action;
}

void QuestStep::Initialize() {
    // Setting up can finish the step and return it to its pool, where it may be taken for another
    // step before this continues. Setup resets the flags for that new use, so only the counter
    // shows that it happened.
    const int times_returned = _times_returned;
    SetupQuestStepActions();
    if (times_returned == _times_returned)
        UpdateState();
}

void QuestStep::SetupQuestStepActions() {
    _quest_step_actions.clear();
    for (int index = 0; index < _quest_step_data->num_actions(); ++index)
        SetupQuestStepAction(index);
    // Completions are ignored until here. If the first of two actions were done at once, the list
    // would hold only that one, and the step would end without its second. The check below then
    // looks at the full list.
    _is_setup = true;
    if (!_is_finished)
        CheckActionsCompleted();
}

void QuestStep::SetupQuestStepAction(int action_index) {
    const QuestActionDataRequirement& pair = _quest_step_data->quest_step_action_data_pairs[size_t(action_index)];
    SceneObject* taken =
        _object_pooler_dictionary->GetSceneObjectWithParent(pair.questStepActionData->template_object, &object());
    auto* action = taken->Get<QuestAction>();
    if (!action)
        return;
    taken->SetActive(true);
    _quest_step_actions.emplace_back(action);
    // It only falls asleep. Back in its pool, the next step might get it while the deed that ended this one is still
    // being told.
    const Callback<> return_action(taken, &SceneObject::SetActive, false);
    action->InitializeQuestStepAction({_quest_id,
                                       _step_index,
                                       action_index,
                                       (*_quest_step_action_states)[size_t(action_index)].state,
                                       &pair,
                                       return_action,
                                       {this, &QuestStep::CompleteStepAction},
                                       {this, &QuestStep::FailStepAction},
                                       {this, &QuestStep::CheckForStateUpdate}});
    // An action restored from the save, or met from the start, may be done already.
    action->CheckIfStepIsFinished();
}

void QuestStep::CompleteStepAction() {
    if (_is_setup && !_is_ready_to_finish && !_is_finished)
        CheckActionsCompleted();
}

void QuestStep::CheckActionsCompleted() {
    // For a step without actions this test is true, so it is ready at once.
    if (!std::ranges::all_of(_quest_step_actions, [](const auto& action) { return action->IsCompleted(); }))
        return UpdateState();
    ReturnActions();
    _is_ready_to_finish = true;
    // In a quest of three steps, index 2 is the last and finishes without being confirmed. An
    // earlier one without auto_complete_step stays ready until on_complete_quest_step comes.
    if (_step_index + 1 == _total_steps || _quest_step_data->auto_complete_step)
        FinishQuestStep(_quest_id);
    else
        UpdateState();
}

void QuestStep::FinishQuestStep(const std::string& id) {
    if (id != _quest_id || _is_finished)
        return;
    const int times_returned = _times_returned;
    // The last state is told while the quest is still on this step. _is_finished is then set
    // before the advance, so a second request during it does nothing.
    UpdateState();
    _is_finished = true;
    // The id is copied because this object may be set up for another step during the call, which
    // would change _quest_id under the listeners.
    QuestHub()->AdvanceQuest(std::string(_quest_id), true);
    if (times_returned == _times_returned)
        DestroyQuestStep();
}

void QuestStep::SetQuestStepAsCompleted() {
    // Loops over a copy, as completing the last action can destroy the step and empty the list.
    for (const Ref<QuestAction>& action : std::vector(_quest_step_actions))
        action->SetActionAsCompleted();
    _is_ready_to_finish = true;
    UpdateState();
}

void QuestStep::ReturnActions() {
    for (const Ref<QuestAction>& action : _quest_step_actions)
        action->ReturnQuestStepAction();
}

void QuestStep::DestroyQuestStep() {
    ++_times_returned;
    _is_finished = true;
    ReturnActions();
    // The list is emptied before its objects go back, so the step no longer refers to actions that
    // another step may take.
    for (const Ref<QuestAction>& action : std::exchange(_quest_step_actions, {}))
        action->object().Get<PooledObjectController>()->Return();
    std::exchange(_return_action, {})();
}

// A passthrough step shows its first action's numbers and has to repeat their changes. Other steps
// count completed actions, so progress within an action changes nothing in them.
void QuestStep::CheckForStateUpdate() {
    if (_is_passthrough_step())
        UpdateState();
}

void QuestStep::UpdateState() {
    const auto [progress, goal] = GetProgressAndGoal();
    QuestHub()->QuestStepStateChange(std::string(_quest_id), _step_index,
                                     {{}, _quest_step_action_states, GetStatus(), progress, goal, GetIcon()});
}

ProgressAndGoal QuestStep::GetProgressAndGoal() const {
    if (_is_passthrough_step())
        return {_quest_step_action_states->front().progress, _quest_step_action_states->front().progress_goal};
    // Two of three completed actions give 2/3. Once the step is ready all of them count, 3/3,
    // whatever the returned actions say.
    auto is_done = [this](const Ref<QuestAction>& action) { return _is_ready_to_finish || action->IsCompleted(); };
    return {int(std::ranges::count_if(_quest_step_actions, is_done)), int(_quest_step_actions.size())};
}

std::string QuestStep::GetStatus() const {
    if (_is_passthrough_step())
        return _quest_step_action_states->front().status;
    const auto [progress, goal] = GetProgressAndGoal();
    return Format(TextOr(_td_tasks_completed, "{0}/{1} tasks completed"), progress, goal);
}

const Sprite* QuestStep::GetIcon() const {
    // The step's own icon wins. Without actions the result may be null, and the empty list of
    // states isn't touched.
    return _quest_step_data->icon || total_actions() == 0 ? _quest_step_data->icon
                                                          : _quest_step_action_states->front().icon;
}
