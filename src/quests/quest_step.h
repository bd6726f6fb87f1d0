// The live step of a quest, and what all kinds of its actions have in common. Both come from the quest manager's pools.
// Each action counts by itself and tells the hub; once all are completed, the step asks for the next one.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "persistence/save_files.h"
#include "quests/quest_info.h"

class DebugLogger;
class ObjectPoolerDictionary;
class SharedQuestMap;

struct ProgressAndGoal {
    int progress = 0;
    int goal = 0;
};

// What start_deposit carries. Every open deposit hears it; only the one that is meant answers.
struct QuestDepositRequest {
    std::string quest_id;
    int step_index = 0;
    int action_index = 0;
    QuestActionState action_state;
};

class QuestAction : public Component {
public:
    SharedQuestMap* _shared_quest_map = nullptr;
    DebugLogger* _logger = nullptr;
    NEEDS(_shared_quest_map, _logger);

    // Where it stands in its quest, and whom it tells.
    struct Assignment {
        std::string quest_id;
        int step_index = 0;
        int action_index = 0;
        std::string saved_state;  // empty at the step's first start
        const QuestActionDataRequirement* action_data_pair = nullptr;
        Callback<> return_action;
        Callback<QuestAction&> on_completed, on_failed;
        Callback<> on_updated;
    };
    virtual void InitializeQuestStepAction(const Assignment& assignment);
    // Completes it when its goal is reached.
    virtual void CheckIfStepIsFinished() = 0;
    // Puts its progress at the goal, and says so. That alone doesn't complete it.
    virtual void SetActionAsCompleted() = 0;
    // It counts nothing from here on. May run twice.
    virtual void ReturnQuestStepAction();

    virtual bool IsCompleted() const { return _is_completed; }
    virtual ProgressAndGoal GetProgressAndGoal() const = 0;
    virtual const Sprite* GetIcon() const = 0;
    virtual std::string GetStatus() const { return {}; }
    virtual DoneLines GetDoneLines() const { return {}; }
    virtual std::string GetState() const = 0;  // as it is saved

protected:
    virtual void SetupRequirements(const std::vector<RequirementCount>& requirements) = 0;
    virtual void InitializeData();
    virtual void ResetData() = 0;
    virtual void SetQuestStepActionState(const std::string& state) = 0;
    // Stops listening. Also when it is destroyed, and may run twice.
    virtual void Breakdown() {}
    void Destroyed() override { Breakdown(); }

    // Tells how far it is.
    virtual void UpdateState() { ChangeActionState(CurrentState()); }
    // Together with whether the player can do something for it now.
    template <class Kind>
    void UpdateStateWith(bool (Kind::*is_action_possible)() const) {
        QuestActionState state = CurrentState();
        state.action_is_possible = [self = Ref(static_cast<Kind*>(this)), is_action_possible] {
            return self && (*self.*is_action_possible)();
        };
        ChangeActionState(state);
    }
    QuestActionState CurrentState() const;
    void ChangeActionState(const QuestActionState& new_state);
    void UpdateStateAndCheck();
    // Of each, only the first call in a row counts.
    void FinishQuestStepAction();
    void FailQuestStepAction();

    bool IsMatchingAction(const std::string& quest_id, int step_index, int action_index) const;
    bool IsMeantBy(const Payload& deposit_request) const;
    bool IsDailyQuest() const;
    // A raise that began before it was given back still reaches it.
    bool is_live() const { return _is_live; }
    QuestActionDataType _type() const { return _action_data_pair->questStepActionData->type; }
    TranslationData* _td() const { return _action_data_pair->questStepActionData->translation_data; }
    std::string action_text() const { return _action_data_pair->questStepActionData->td_text(); }
    void WarnOfRequirement(const RequirementCount& entry, std::string_view expected_class, bool with_bar) const;
    void WarnOfUnreadableState() const;
    // Nobody has to do a thing twice because of it: it counts as done. Only a daily quest goes on from what is left.
    void GiveUpOnSavedState();

    template <class T>
    static std::string GetObjectAsJson(const T& object) {
        return JSONLoader::ToJson(object);
    }
    // None when it is no JSON. If it is, but doesn't fit, that is a JsonError.
    template <class T>
    static std::optional<T> ConvertJson(const std::string& text) {
        return JSONLoader::LoadDataFromString<T>(text, false);
    }

private:
    bool _is_completed = false;
    bool _is_failed = false;
    bool _is_live = false;
    std::string _quest_id;
    int _step_index = 0;
    int _action_index = 0;
    const QuestActionDataRequirement* _action_data_pair = nullptr;
    Callback<> _return_action, _on_updated;
    Callback<QuestAction&> _on_completed, _on_failed;
};

class QuestStep : public Component {
public:
    TranslationData* _td_tasks_completed = nullptr;  // "{0}/{1} tasks completed"

    struct Assignment {
        std::string quest_id;
        int step_index = 0;
        int total_steps = 0;
        std::shared_ptr<QuestActionStates> action_states;  // the quest's own list, one for each action
        const QuestStepData* quest_step_data = nullptr;
        ObjectPoolerDictionary* pools = nullptr;
        Callback<> return_action;
        bool is_finished = false;  // long ago: it only tells how it ended, and advances nothing
    };
    virtual void InitializeQuestStep(const Assignment& assignment);
    virtual void Setup(const Assignment& assignment);
    virtual void Initialize();

    // Also before its actions are completed. Ignored for another quest.
    void FinishQuestStep(const std::string& id);
    virtual void SetQuestStepAsCompleted();
    // Gives its actions back, and then itself.
    virtual void DestroyQuestStep();
    void UpdateStateForce() { UpdateState(); }

    bool is_finished() const { return _is_finished; }
    int total_actions() const { return int(_quest_step_action_states->size()); }
    // With one action these are the action's own.
    virtual ProgressAndGoal GetProgressAndGoal() const;
    virtual std::string GetStatus() const;
    virtual const Sprite* GetIcon() const;

protected:
    void Enabled() override;
    void Disabled() override;
    virtual void SetupQuestStepActions();

private:
    bool _is_passthrough_step() const { return total_actions() == 1; }
    void SetupQuestStepAction(int action_index);
    void CompleteStepAction();
    void FailStepAction() { CompleteStepAction(); }
    void CheckActionsCompleted();
    void CheckForStateUpdate();
    void UpdateState();
    void ReturnActions();

    bool _is_finished = false;
    bool _is_ready_to_finish = false;
    bool _is_setup = false;
    // Whoever hears the hub may cancel the quest and start another with this very object, all inside one raise.
    int _times_returned = 0;
    std::string _quest_id;
    int _step_index = 0;
    int _total_steps = 0;
    const QuestStepData* _quest_step_data = nullptr;
    Callback<> _return_action;
    Ref<ObjectPoolerDictionary> _object_pooler_dictionary;
    std::vector<Ref<QuestAction>> _quest_step_actions;
    std::shared_ptr<QuestActionStates> _quest_step_action_states;
};
