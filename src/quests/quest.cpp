/*
 * Keeps the progress of one quest while its steps are played: the step it stands on, the stored
 * state of each step, and the pooled QuestStep object that is live. InstantiateCurrentQuestStep
 * takes such an object and hands it the action states, MoveToNextStep raises the index and clears
 * the way for the next one, and a step goes back to its pool through the callback from ReturnOf.
 * The flag _current_quest_step_instantiated ties these together: while it is set, no further step
 * is taken. Once a quest is built, its state is changed here by Reset alone.
 */
#include "quests/quest.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "framework/object_pools.h"
#include "quests/quest_step.h"

Quest::Quest(QuestInfo* info, QuestState state, int times_completed)
    : info(info), state(state), _times_completed(times_completed) {
    FitStepStatesToInfo();
}

// The saved index is clamped to the steps there are now: with 3 steps, 3 and 7 both become 2, and
// -1 becomes 0. Without steps the inner bound is -1 and the outer one still gives 0, so the index
// is never negative.
Quest::Quest(QuestInfo* info, QuestState state, int current_quest_step_index, bool favorited,
             std::vector<QuestStepState> quest_step_states, int times_completed)
    : info(info),
      state(state),
      _favorited(favorited),
      _current_quest_step_index(std::max(0, std::min(current_quest_step_index, info->total_steps() - 1))),
      _quest_step_states(std::move(quest_step_states)),
      _times_completed(times_completed) {
    // From the time when a step was one action.
    if (total_steps() == 1 && !_quest_step_states.empty() && _quest_step_states[0].action_states->empty()) {
        // The reference is const, but the push goes through the action_states pointer into the
        // list itself. It runs before FitStepStatesToInfo, so that the fit finds the action
        // already there.
        const QuestStepState& old = _quest_step_states[0];
        old.action_states->push_back(
            {old.state, old.status, old.progress, old.progress_goal, QuestActionDataType::Basic, old.icon});
    }
    FitStepStatesToInfo();
}

// States are matched to steps by position alone. With 3 steps, 5 saved states lose the last two,
// and 1 saved state is followed by two fresh ones.
void Quest::FitStepStatesToInfo() {
    _quest_step_states.resize(info->quest_step_data.size());
    for (size_t step = 0; step < _quest_step_states.size(); ++step)
        _quest_step_states[step].QAActionStates(info->quest_step_data[step].num_actions());
}

// --- Asking

const QuestStepData* Quest::GetCurrentQuestStepData() const {
    return CurrentStepExists() ? &info->quest_step_data[size_t(_current_quest_step_index)] : nullptr;
}

const QuestStepData* Quest::GetLastQuestStepData() const {
    return total_steps() > 0 ? &info->quest_step_data.back() : nullptr;
}

// A negative index turns into a huge size_t and fails the same comparison as one past the end.
const QuestStepState* Quest::GetQuestStepState(int step_index) const {
    return size_t(step_index) < _quest_step_states.size() ? &_quest_step_states[size_t(step_index)] : nullptr;
}

// The last step never waits: with 3 steps, index 2 gives 3 < 3. That test also guarantees step
// data for the one after it, so the order matters.
bool Quest::IsCurrentQuestStepWaitingForCompletion() const {
    return state == QuestState::IN_PROGRESS && _current_quest_step_index + 1 < total_steps() &&
           !GetCurrentQuestStepData()->auto_complete_step && IsCurrentQuestStepStateDone();
}

// Where there is no current step, this counts as done.
bool Quest::IsCurrentQuestStepStateDone() const {
    const QuestStepState* step = GetCurrentQuestStepState();
    return !step || step->progress >= step->progress_goal;
}

const Sprite* Quest::GetIcon() const {
    const QuestStepState* step = GetCurrentQuestStepState();
    return step && (step->icon || !step->action_states->empty()) ? step->GetIcon() : info->rewards.GetIcon();
}

bool Quest::CanGrantReward() const {
    return state != QuestState::FINISHED && info->rewards.CanGrantReward();
}

QuestData Quest::GetQuestData() const {
    QuestData record{state, _current_quest_step_index, _favorited, _quest_step_states};
    for (QuestStepState& step : record.quest_step_states)  // or the record would go on changing with the live step
        step.action_states = std::make_shared<QuestActionStates>(*step.action_states);
    return record;
}

// --- Acting

void Quest::InstantiateCurrentQuestStep(ObjectPoolerDictionary& pools) {
    const QuestStepData* data = GetCurrentQuestStepData();
    if (_current_quest_step_instantiated || !data)
        return;
    QuestStep* step = TakeStep(pools, *data);
    if (!step)
        return;
    // Initializing may already lead to MoveToNextStep, which clears this flag. Set afterwards, it
    // would block the step that follows.
    _current_quest_step_instantiated = true;  // first: the step may be over before it has been set up
    step->InitializeQuestStep({info->id, _current_quest_step_index, total_steps(),
                               GetCurrentQuestStepState()->action_states, data, &pools, ReturnOf(*step, pools, *data)});
}

// Works on the last step whatever the current index is, and leaves that index alone. The flag is
// set only for the duration, and a step that is already live makes the call do nothing.
void Quest::InstantiateAndDestroyLastQuestStep(ObjectPoolerDictionary& pools) {
    const QuestStepData* data = GetLastQuestStepData();
    if (_current_quest_step_instantiated || !data)
        return;
    QuestStep* step = TakeStep(pools, *data);
    if (!step)
        return;
    _current_quest_step_instantiated = true;
    step->InitializeQuestStep({info->id, total_steps() - 1, total_steps(), _quest_step_states.back().action_states,
                               data, &pools, ReturnOf(*step, pools, *data), true});
    ForceCompleteCurrQuestStep();
    _current_quest_step_instantiated = false;
}

QuestStep* Quest::TakeStep(ObjectPoolerDictionary& pools, const QuestStepData& step_data) {
    if (!step_data.template_object) {
        // The subtraction gives the step's index, counted from 0. It holds only because step_data
        // is an element of the info's own vector, not a copy.
        Log::Warning(Format("Step {0} of {1} has no template", &step_data - info->quest_step_data.data(), info), info);
        return nullptr;
    }
    SceneObject* object = pools.GetSceneObject(step_data.template_object);
    auto* step = object->Get<QuestStep>();
    if (step) {
        object->SetActive(true);
        _curr_quest_step = step;
    }
    return step;
}

// The callback holds a shared pointer, so the quest outlives its step. The template is captured by
// value: the object goes back under the one it was taken from, even if UpdateQuest has replaced
// the steps meanwhile.
Callback<> Quest::ReturnOf(QuestStep& step, ObjectPoolerDictionary& pools, const QuestStepData& step_data) {
    return {&pools, [quest = shared_from_this(), &step, &pools, made_from = step_data.template_object] {
                quest->ReturnCurrQuestStep(pools, made_from, step);
            }};
}

void Quest::ReturnCurrQuestStep(ObjectPoolerDictionary& pools, const Template* template_object, QuestStep& instance) {
    if (_curr_quest_step == &instance)  // a finished step goes only when the next one is live
        _curr_quest_step = nullptr;
    pools.Return(template_object, &instance.object());
}

void Quest::ForceCompleteCurrQuestStep() {
    if (_curr_quest_step)
        _curr_quest_step->SetQuestStepAsCompleted();
    // Tested again, because completing the step may already have brought it back through
    // ReturnCurrQuestStep, which clears the pointer.
    if (_curr_quest_step)
        _curr_quest_step->DestroyQuestStep();
}

// The index stops at total_steps: with 2 steps it goes 0, 1, 2, and a further call does nothing.
void Quest::MoveToNextStep() {
    if (!CurrentStepExists())
        return;
    // One that is skipped would go on counting, and advance the quest a second time.
    if (_curr_quest_step && !_curr_quest_step->is_finished())
        _curr_quest_step->DestroyQuestStep();
    _current_quest_step_instantiated = false;
    ++_current_quest_step_index;
}

void Quest::StoreQuestStepState(const QuestStepState& step_state, int step_index) {
    if (GetQuestStepState(step_index))
        _quest_step_states[size_t(step_index)] = step_state;
}

// The action is written into the list that the live step was given, not into a copy.
void Quest::StoreQuestStepActionState(const QuestActionState& action_state, int step_index, int action_index) {
    const QuestStepState* step = GetQuestStepState(step_index);
    if (step && size_t(action_index) < step->action_states->size())
        (*step->action_states)[size_t(action_index)] = action_state;
}

// Has to be called before the state becomes FINISHED, or nothing is granted.
void Quest::GrantRewards() const {
    if (state != QuestState::FINISHED)
        info->rewards.GrantRewards();
}

void Quest::Reset() {
    state = QuestState::REQUIREMENTS_NOT_MET;
    _current_quest_step_index = 0;
    // Resizing alone would keep the old progress, so the states are emptied first.
    _quest_step_states.clear();
    FitStepStatesToInfo();
    _current_quest_step_instantiated = false;
    if (_curr_quest_step)
        _curr_quest_step->DestroyQuestStep();
}

// The pointer is borrowed from the map's shared pointer. Whoever needs the quest for longer must
// share it.
Quest* SharedQuestMap::GetQuestById(std::string_view id) const {
    const std::shared_ptr<Quest>* quest = Value().Find(id);
    return quest ? quest->get() : nullptr;
}

// Exclusion wins: a type that stands in both lists is refused.
bool IsOfQuestTypes(const Quest& quest, const std::vector<QuestType>& included,
                    const std::vector<QuestType>& excluded) {
    const QuestType type = quest.info->type;
    return (included.empty() || std::ranges::count(included, type)) && !std::ranges::count(excluded, type);
}

ASSET_CLASS(SharedQuestMap);
