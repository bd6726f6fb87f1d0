// What shows of quests outside the log: a dot, a count of the finished ones, rewards, and how far a research is.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/canvas/label.h"
#include "quests/quest.h"

class CanvasGroupController;
class ExecutionState;
class FillBar;
class FloraData;
class FloraLabelWithBackground;
class QuestActionEntries;

// Shows while a quest can be collected, or waits for the player to confirm a step.
class QuestNotificationDot : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    SharedQuestMap* _quest_map = nullptr;
    std::vector<QuestType> _included_types, _excluded_types;
    NEEDS(_canvas_group_controller, _quest_map);

    static bool QuestRequiresNotification(const Quest& quest);
    // Most changes of a step are progress on the way to its goal, which neither lights a dot nor puts it out.
    static bool StepMatters(const QuestStepState& step, const std::vector<const Quest*>& waiting);

protected:
    void Started() override;
    void Destroyed() override;

private:
    void HandleQuestChanged(Quest& quest);
    void HandleStepChanged(const std::string& id, int, const QuestStepState&);

    std::vector<const Quest*> _quests_requiring_notification;
};

// "12 / 31". With no type included it counts nothing.
class QuestsCompletedBar : public Component {
public:
    SharedQuestMap* _shared_quest_map = nullptr;
    std::vector<QuestType> _included_types, _excluded_types;
    Ref<FillBar> _fill_bar;
    Ref<Label> _fill_text;
    ExecutionState* _execution_state = nullptr;  // after which the quests are there
    NEEDS(_shared_quest_map, _fill_bar, _fill_text, _execution_state);

    void Setup();

protected:
    void Started() override;
    void Destroyed() override;

private:
    void HandleQuestFinished(const std::string& id);
    void UpdateBar();

    std::vector<std::string> _quests;
};

// As many of the labels as the quest has rewards. What a research brings is only a shadow.
void ShowQuestRewards(const QuestInfo& quest, const std::vector<Ref<FloraLabelWithBackground>>& labels);

class QuestRewardsList : public Component {
public:
    std::vector<Ref<FloraLabelWithBackground>> _reward_displays;
    NEEDS(_reward_displays);

    void Setup(const QuestInfo* quest) { ShowQuestRewards(*quest, _reward_displays); }
};

// The step that a plant's research has reached, with its actions.
class ResearchQuestActionInfo : public Component {
public:
    Ref<QuestActionEntries> _quest_action_entries;
    Ref<QuestActionEntries> _consumption_quest_action_entries;  // those with a deposit
    Ref<FillBar> _step_progress_fill_bar;
    Ref<Label> _step_progress;
    Color _fill_bar_in_progress_color, _fill_bar_completed_color;
    Ref<SceneObject> _step_progress_section;  // hidden for a quest of one step
    TranslationData* _td_step = nullptr;      // "Step: {0}/{1}"
    NEEDS(_quest_action_entries, _consumption_quest_action_entries, _step_progress_fill_bar, _step_progress,
          _step_progress_section);

    void Setup(const FloraData* flora, SharedQuestMap* quest_map);
    // Once, when the bars of both groups stand still.
    void DoAfterAllAnimationsAreFinished(const Callback<>& action);

protected:
    void Enabled() override;
    void Disabled() override;

private:
    bool Shows(const std::string& id) const { return _quest && _quest->info->id == id; }
    void UpdateQuestState(Quest& quest);
    void UpdateStepState(const std::string& id, int step_index, const QuestStepState& state);
    void UpdateActionState(const std::string& id, int step_index, int action_index, const QuestActionState& state);
    void RunWaitingAction();

    std::shared_ptr<Quest> _quest;
    Callback<> _after_animations;
};
