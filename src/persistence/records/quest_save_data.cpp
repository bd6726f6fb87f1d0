/*
 * Tells a field list which members of each quest record are saved, and under which names. What
 * isn't listed here, such as an action's status and progress, doesn't get into the save.
 */
#include "persistence/records/quest_save_data.h"

void QuestActionState::Fields(FieldList& field) {
    field("state", state);
}

void QuestStepState::Fields(FieldList& field) {
    field("state", state);
    // The list itself goes in, not the pointer, so a quest and its live step go on sharing one
    // list.
    field("action_states", *action_states);
}

void QuestData::Fields(FieldList& field) {
    field("state", state);
    field("quest_step_index", quest_step_index);
    field("favorited", favorited);
    field("quest_step_states", quest_step_states);
}

void QuestStorageData::Fields(FieldList& field) {
    field("state", state);
    field("times", times);
}

void DailyQuestSaveData::Fields(FieldList& field) {
    field("index", index);
    field("key", key);
    field("daily_reward_loot", daily_reward_loot);
    field("quests_completed", quests_completed);
    field("unlock_time_utc", unlock_time_utc);
    field("state", state);
}

void WeeklyQuestSaveData::Fields(FieldList& field) {
    field("weekly_reward_loot", weekly_reward_loot);
    field("reset_time_utc", reset_time_utc);
    field("true_reset_time_utc", true_reset_time_utc);
    field("daily_quest_data", daily_quest_data);
    field("state", state);
}
