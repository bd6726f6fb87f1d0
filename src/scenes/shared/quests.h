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
ASSET(SharedFloat, amount_to_deposit);
