// A quest as it stands in the current world: its state, the step that it has reached, and how far each action is.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "quests/quest_info.h"

class ObjectPoolerDictionary;
class QuestStep;

// Only the QuestManager changes its state: ask him through the QuestHub. It is always held by a shared pointer.
class Quest : public std::enable_shared_from_this<Quest> {
public:
    QuestInfo* info = nullptr;
    QuestState state = QuestState::REQUIREMENTS_NOT_MET;
    bool _favorited = false;  // the card over the garden shows it

    explicit Quest(QuestInfo* info, QuestState state = QuestState::REQUIREMENTS_NOT_MET, int times_completed = 0);
    // The designer may have changed the steps since the save: what doesn't fit any more is put right.
    Quest(QuestInfo* info, QuestState state, int current_quest_step_index, bool favorited,
          std::vector<QuestStepState> quest_step_states, int times_completed);

    // --- Asking

    int current_quest_step_index() const { return _current_quest_step_index; }  // total_steps after the last one
    int times_completed() const { return _times_completed; }
    bool favorited() const { return _favorited; }
    int total_steps() const { return info->total_steps(); }
    bool is_active() const { return state == QuestState::IN_PROGRESS || state == QuestState::CAN_FINISH; }

    bool CurrentStepExists() const { return _current_quest_step_index < total_steps(); }
    // These give none where there is no such step.
    const QuestStepData* GetCurrentQuestStepData() const;
    const QuestStepData* GetLastQuestStepData() const;
    const QuestStepState* GetCurrentQuestStepState() const { return GetQuestStepState(_current_quest_step_index); }
    const QuestStepState* GetQuestStepState(int step_index) const;
    // The step is done, and the player has to confirm it.
    bool IsCurrentQuestStepWaitingForCompletion() const;
    bool IsCurrentQuestStepStateDone() const;
    const Sprite* GetIcon() const;

    bool CanGrantReward() const;
    QuestData GetQuestData() const;
    QuestStorageData GetQuestStorageData() const { return {state, _times_completed}; }

    // --- Acting

    void InstantiateCurrentQuestStep(ObjectPoolerDictionary& pools);
    // Lets the last step tell once how it ended, for the screens.
    void InstantiateAndDestroyLastQuestStep(ObjectPoolerDictionary& pools);
    // Every action of the live step goes to its goal, and the step goes. The quest does not advance.
    void ForceCompleteCurrQuestStep();
    void ReturnCurrQuestStep(ObjectPoolerDictionary& pools, const Template* template_object, QuestStep& instance);
    void MoveToNextStep();

    // An index past the end is ignored.
    void StoreQuestStepState(const QuestStepState& step_state, int step_index);
    void StoreQuestStepActionState(const QuestActionState& action_state, int step_index, int action_index);

    void FavoriteQuest(bool status) { _favorited = status; }
    void GrantRewards() const;  // nothing once it is finished
    void HandleFinished() { ++_times_completed; }
    // Back to the beginning. It stays a favourite, and remembers how often it was completed.
    void Reset();

private:
    void FitStepStatesToInfo();
    QuestStep* TakeStep(ObjectPoolerDictionary& pools, const QuestStepData& step_data);
    Callback<> ReturnOf(QuestStep& step, ObjectPoolerDictionary& pools, const QuestStepData& step_data);

    int _current_quest_step_index = 0;
    std::vector<QuestStepState> _quest_step_states;
    bool _current_quest_step_instantiated = false;
    Ref<QuestStep> _curr_quest_step;
    int _times_completed = 0;
};

// All quests of the current world, by their ids.
class SharedQuestMap : public SharedDictionary<std::string, std::shared_ptr<Quest>> {
public:
    Quest* GetQuestById(std::string_view id) const;  // none for an unknown one
};

// Which types of quests a list or a sign cares for. With none included, all are.
bool IsOfQuestTypes(const Quest& quest, const std::vector<QuestType>& included, const std::vector<QuestType>& excluded);
