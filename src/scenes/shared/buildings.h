// Buildings and research.
#pragma once

#include "scenes/shared_assets.h"

// --- Building and moving

CHANNEL(GameEventData, load_building_data);  // key, BuildingData and BuildingSaveData
CHANNEL(GameEvent, buildings_loaded);
CHANNEL(GameEvent, base_setup_finished);
// Carries the kind of building, since no placed object is named yet; move_building and
// remove_building carry the object itself.
CHANNEL(GameEventData, build_building);  // BuildingData
CHANNEL(GameEvent, hide_builder_panel);
CHANNEL(GameEventData, show_building_info_panel);  // BuildingData
// Carries both the object and its data, unlike move_building, which carries just the object.
CHANNEL(GameEventData, setup_building_movement);   // BuildableObject and BuildingData
CHANNEL(GameEventData, move_building);             // BuildableObject
CHANNEL(GameEventData, remove_building);           // BuildableObject
// The second value lets a listener tell a building restored from a save from one that the player
// has just placed.
NOTICE(GameEventData, building_placed);            // BuildingData, and whether it was loaded
NOTICE(GameEventString, building_placed_analytics);
NOTICE(GameEventString, building_purchased_analytics);
NOTICE(GameEventString, building_upgraded);
NOTICE(GameEvent, building_unlocked);
ASSET(ExecutionState, es_buildings);
ASSET(BuildingDatas, all_buildings);
ASSET(BuildableObjects, active_buildings);
// Spelled without the leading underscore, unlike the next line. Both lead to active_buildings and
// need to stay in step.
FIELD(curr_buildable_objects, active_buildings);
FIELD(_curr_buildable_objects, active_buildings);
ASSET(BuildingMovementData, building_movement_data);
// Like moving a building, this is not mode_default, so the check in AddQuietMoment counts the
// player as busy while it is the current mode.
ASSET(InteractionMode, mode_build);
ASSET(InteractionMode, mode_move_building);
ASSET(ParticleEffectDataTemplate, effect_upgrade);

// --- The panel of each kind: these carry the building

CHANNEL(GameEventData, show_house_panel);
CHANNEL(GameEventData, show_storage_panel);
CHANNEL(GameEventData, show_compost_panel);
CHANNEL(GameEventData, show_decoration_panel);
CHANNEL(GameEventData, show_research_panel);
CHANNEL(GameEventData, show_daily_quest_panel);
CHANNEL(GameEventData, show_upgradeable_panel);

// --- Houses

CHANNEL(GameEvent, house_revealed);
CHANNEL(GameEvent, house_upgraded);
// Carries the house's controller, so a listener for another payload cannot simply be moved to this
// channel.
CHANNEL(GameEventData, show_house_npc_assign_panel);  // HouseBuildingController
NOTICE(GameEventString, house_purchased_string);
NOTICE(GameEvent, house_management_panel_shown);
ASSET(SharedHouseController, main_house);

// --- Jars

CHANNEL(GameEventData, resource_storage_controller_register);    // the jar
CHANNEL(GameEventData, resource_storage_controller_deregister);  // the jar
// The plural channel names no jar, while the singular one below carries the jar to show. The two
// names differ by one letter, and so do the two notices for panels that have been shown.
CHANNEL(GameEvent, show_resource_storages_management_panel);
CHANNEL(GameEventData, show_resource_storage_management_panel);  // the jar
NOTICE(GameEvent, resource_storage_controller_upgraded);
NOTICE(GameEvent, resource_storage_management_panel_shown);
NOTICE(GameEvent, resource_storages_management_panel_shown);
ASSET(ResourceStorageControllers, resource_storage_controllers);

// --- Other kinds

CHANNEL(GameEvent, idle_income_building_upgraded);
CHANNEL(GameEvent, open_store);
// Holds a single controller, where the jars have a list.
ASSET(SharedDailyQuestBuildingController, shared_daily_quest_building_controller);
ASSET(InventorySpace, compost_heap);
NOTICE(GameEvent, compost_controller_upgraded);
NOTICE(GameEvent, management_panel_shown);
NOTICE(GameEvent, compost_building_management_panel_shown);
NOTICE(GameEvent, decoration_management_panel_shown);
NOTICE(GameEvent, idle_income_management_panel_shown);

// --- Research

CHANNEL(GameEvent, research_controller_upgraded);
CHANNEL(GameEvent, show_research_management);
// A separate channel from show_research_management, so listeners can tell a return to the panel
// from a first opening.
CHANNEL(GameEvent, reopen_research_management);
// This and the info channel below both carry a ResearchSlot, so the channel alone tells which view
// is wanted.
CHANNEL(GameEventData, show_research_selection_panel);       // ResearchSlot
CHANNEL(GameEventData, show_research_selection_panel_info);  // ResearchSlot
// No slot is listed for this one, unlike show_research_selection_panel, so the listener has to
// know already which slot was open.
CHANNEL(GameEvent, reopen_research_selection_panel);
CHANNEL(GameEvent, refresh_research_building_panel);
NOTICE(GameEvent, research_started);
// The text form of research_started. A listener that needs no text can use the plain notice.
NOTICE(GameEventString, research_started_analytics);
NOTICE(GameEvent, research_finished);
NOTICE(GameEvent, research_time_elapsed);
NOTICE(GameEvent, research_building_built);
NOTICE(GameEvent, research_ready_for_completion);
ASSET(ResearchManager, research_manager);
ASSET(ParticleEffectDataTemplate, effect_research);
