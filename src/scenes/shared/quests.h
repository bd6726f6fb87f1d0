// Quests. Most of their news goes through their hubs.
#pragma once

#include "scenes/shared_assets.h"

CHANNEL(GameEventData, start_deposit);               // quest id, step, action and QuestActionState
CHANNEL(GameEventData, show_amount_selector_panel);  // AmountSelectorData
CHANNEL(GameEventData, open_quest_log_to_entry);     // Quest
NOTICE(GameEventString, daily_quest_string);
ASSET(ExecutionState, es_quests);
ASSET(ExecutionState, es_weekly_quests);
ASSET(ExecutionState, es_quest_slots);
ASSET(ExecutionState, es_quest_broadcast);
