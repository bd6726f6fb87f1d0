// Workers and the shopkeeper.
#pragma once

#include "scenes/shared_assets.h"

CHANNEL(GameEventData, spawn_npc_data);               // NPCSpawnData
CHANNEL(GameEventData, lost_npc_tapped);              // NPCController
CHANNEL(GameEventData, show_npc_details_panel);       // NPCController
CHANNEL(GameEventData, show_npc_text_display_store);  // the shopkeeper
CHANNEL(GameEvent, hide_npc_text_display_store);
NOTICE(GameEvent, npc_all_cheer);
NOTICE(GameEvent, reset_npc_levels);
NOTICE(GameEvent, increase_focus_boost);
// The tutorial points its arrow at the lost worker on this news, in case its step began before he
// came.
NOTICE(GameEvent, lost_npc_spawned);
NOTICE(GameEventString, npc_interaction);
NOTICE(GameEventString, npc_recruited);
NOTICE(GameEvent, npc_upgraded_analytics);
ASSET(ExecutionState, es_workers);

ASSET(NPCControllers, npc_controllers);
// One list under two names: what a component changes through _active_npc_controllers, the readers
// of npc_controllers see.
FIELD(_active_npc_controllers, npc_controllers);
ASSET(NPCDataTemplates, valid_npc_templates);
ASSET(NPCDataTemplate, pim);
// The default is chosen here: naming another template in this line changes it for the fields that
// GiveSharedAssets fills.
FIELD(_default_npc_data_template, pim);
ASSET(States, fsm_states);
ASSET(State, state_idle);
ASSET(State, state_lost);
ASSET(State, state_shop);
