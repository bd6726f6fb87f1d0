// What the saves keep of quests: how far they are, how often they were done, and the week of daily quests.
#pragma once

#include <string>
#include <vector>

#include "persistence/records/loot_save_data.h"

enum class QuestState { REQUIREMENTS_NOT_MET, CAN_START, IN_PROGRESS, CAN_FINISH, FINISHED, CANCELED };

struct QuestActionState {
    std::string state;  // progress, in the words of the action's kind

    void Fields(FieldList& field);
};

struct QuestStepState {
    std::string state;
    std::vector<QuestActionState> action_states;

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
    std::vector<DailyQuestSaveData> daily_quest_data;
    WeeklyQuestState state = WeeklyQuestState::NeedsToHitServer;

    void Fields(FieldList& field);
};
