// What the saves keep of quests: how far they are, how often they were done, and the week of daily quests.
#pragma once

#include <bitset>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "persistence/records/loot_save_data.h"

enum class QuestState { REQUIREMENTS_NOT_MET, CAN_START, IN_PROGRESS, CAN_FINISH, FINISHED, CANCELED };

class Sprite;

// Consumption: the player hands something over.
enum class QuestActionDataType { Basic, Consumption, Timer };

// Which lines of an action's status are done, where it has several.
using DoneLines = std::bitset<32>;

// How far one action is. Only `state` is saved: the action tells the rest anew when it is set up.
struct QuestActionState {
    std::string state;  // progress, in the words of the action's kind
    std::string status = {};
    int progress = 0;
    int progress_goal = 0;
    QuestActionDataType type = QuestActionDataType::Basic;
    const Sprite* icon = nullptr;
    DoneLines done_lines = {};
    // Whether a deposit can be made now, or enough weeds stand for what is left. Most kinds of action have none. The
    // notice board keeps an errand of which all is possible.
    std::function<bool()> action_is_possible = {};

    void Fields(FieldList& field);
};
using QuestActionStates = std::vector<QuestActionState>;

// How far one step is. Only `state` and the actions are saved.
struct QuestStepState {
    std::string state;
    // The quest and its live step hold the same list.
    std::shared_ptr<QuestActionStates> action_states = std::make_shared<QuestActionStates>();
    std::string status = {};
    int progress = 0;
    int progress_goal = 0;
    const Sprite* icon = nullptr;

    // Brings the list to this length; those that are there stay as they are.
    void QAActionStates(int count) { action_states->resize(size_t(count)); }
    // Its own, or else that of its first action.
    const Sprite* GetIcon() const { return icon || action_states->empty() ? icon : action_states->front().icon; }

    void Fields(FieldList& field);
};

// A quest that is being played, or waits for its rewards to be collected.
struct QuestData {
    QuestState state = QuestState::REQUIREMENTS_NOT_MET;
    int quest_step_index = 0;
    bool favorited = false;
    std::vector<QuestStepState> quest_step_states;

    void Fields(FieldList& field);
};

// What stays of every quest.
struct QuestStorageData {
    QuestState state = QuestState::REQUIREMENTS_NOT_MET;
    int times = 0;  // it was completed

    void Fields(FieldList& field);
};

enum class DailyQuestState { Active, Completed, Collected, OpenAndInactive, NextToOpen, Locked };
enum class WeeklyQuestState { NeedsToHitServer, Locked, InProgress, Completed, Collected };

struct DailyQuestSaveData {
    int index = 0;
    std::string key;
    std::vector<LootSaveData> daily_reward_loot;
    int quests_completed = 0;
    DateTime unlock_time_utc;
    DailyQuestState state = DailyQuestState::Active;

    void Fields(FieldList& field);
};

struct WeeklyQuestSaveData {
    std::vector<LootSaveData> weekly_reward_loot;
    DateTime reset_time_utc;
    DateTime true_reset_time_utc;  // older saves lack it
    std::vector<DailyQuestSaveData> daily_quest_data;
    WeeklyQuestState state = WeeklyQuestState::NeedsToHitServer;

    void Fields(FieldList& field);
};
