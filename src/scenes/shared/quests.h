// Quests. Most of their news goes through their hubs.
#pragma once

#include "scenes/shared_assets.h"

CHANNEL(GameEventData, start_deposit);               // QuestDepositRequest
CHANNEL(GameEventData, show_amount_selector_panel);  // AmountSelectorData
CHANNEL(GameEventData, open_quest_log_to_entry);     // std::shared_ptr<Quest>
NOTICE(GameEventString, daily_quest_string);
ASSET(ExecutionState, es_quests);
ASSET(ExecutionState, es_weekly_quests);
ASSET(ExecutionState, es_quest_slots);
ASSET(ExecutionState, es_quest_broadcast);
ASSET(SharedQuestMap, quest_map);
FIELD(_shared_quest_map, quest_map);
ASSET(QuestInfosManager, quest_infos_manager);
ASSET(SharedQuestTypeSettings, quest_type_settings);
ASSET(SharedBool, auto_track_quests);
// A SharedFloat, so a SharedInt field of this name stays none; the inventory's amount_to_transfer
// is the SharedInt.
ASSET(SharedFloat, amount_to_deposit);

// --- The notice board

ASSET(DailyQuestSettings, daily_quest_settings);
// Compared letter for letter with the component's field, so the two must change together.
FIELD(_daily_quest_setings, daily_quest_settings);
ASSET(SharedWeeklyQuestData, weekly_quest_data);
FIELD(_shared_weekly_quest_data, weekly_quest_data);
// Of the same class as weekly_quest_data, which has the name _shared_weekly_quest_data to itself.
// This one reaches a component only by its own name or by hand.
ASSET(SharedWeeklyQuestData, weekly_quest_data_default);
ASSET(SharedQuestSlots, daily_quest_slots);
FIELD(_quest_slots, daily_quest_slots);
FIELD(_shared_quest_slots, daily_quest_slots);
