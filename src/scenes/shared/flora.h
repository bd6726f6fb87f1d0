// Plants, from the plot to the merge.
#pragma once

#include "scenes/shared_assets.h"

// --- Plots, seeds, and plants that wait to be planted

CHANNEL(GameEventData, spawn_tilled_plot);    // position, and whether to untill
// Takes an ItemSeed, while spawn_matured_flora takes FloraData; both add a position.
CHANNEL(GameEventData, spawn_seed);           // ItemSeed and position
// Has the same payload as spawn_flora, so nothing in the data says that the plant is mature.
// Choosing the channel is what decides it.
CHANNEL(GameEventData, spawn_matured_flora);  // FloraData and position
NOTICE(GameEvent, new_interactable_object);
NOTICE(GameEvent, tilled_plot);
NOTICE(GameEvent, tilled_plot_spawned);
NOTICE(GameEvent, tilled_land_loaded);
NOTICE(GameEvent, seed_planted);
NOTICE(GameEventString, seed_planted_string);
NOTICE(GameEvent, seeds_loaded);
NOTICE(GameEvent, queued_flora_loaded);
ASSET(TilledPlotControllers, tilled_plots);
// The field name is longer than the asset's, but both mean the same list of plots.
FIELD(_tilled_plot_controllers, tilled_plots);
ASSET(FloraCombinedOptions, seed_options);
// Plots, waiting plants and seeds each have a state of their own, and so do the growing plants
// with es_flora, so code can wait for one without the others.
ASSET(ExecutionState, es_plots);
ASSET(ExecutionState, es_queued_flora);
ASSET(ExecutionState, es_seeds);

// --- Plants

CHANNEL(GameEventData, spawn_flora);         // FloraData and position
// Carries a FloraController besides the data and position that spawn_flora has.
CHANNEL(GameEventData, spawn_flora_merged);  // FloraController, FloraData and position
// The third value, a delay, sets this payload apart from that of spawn_flora.
CHANNEL(GameEventData, spawn_wild_flora);    // FloraData, position and delay
CHANNEL(GameEventData, flora_tapped);        // FloraController
// Carries the same type as flora_tapped, so a listener wired to the wrong one gets valid data for
// the wrong kind of plant.
CHANNEL(GameEventData, wild_flora_tapped);   // FloraController
CHANNEL(GameEventData, move_flora);          // FloraController
// Carries the tapped target as an InventoryContextualItem, not the plant that is being moved.
CHANNEL(GameEventData, move_target_tapped);  // InventoryContextualItem
CHANNEL(GameEvent, cancel_flora_move);
// The check in AddQuietMoment counts this mode as busy, as it does mode_merge and mode_consume
// below.
ASSET(InteractionMode, mode_flora_move);
NOTICE(GameEventData, valid_move_location_data);
CHANNEL(GameEvent, flora_matured);
NOTICE(GameEvent, flora_spawned);
NOTICE(GameEvent, flora_loading);
NOTICE(GameEvent, flora_loaded);
NOTICE(GameEvent, flora_tended);
NOTICE(GameEvent, flora_depleted);
NOTICE(GameEvent, flora_discovered_manual);
NOTICE(GameEvent, wild_flora_interaction);
NOTICE(GameEvent, weed_removed);
NOTICE(GameEventString, weed_interaction);
NOTICE(GameEventData, register_to_resource_manager);
NOTICE(GameEvent, show_idle_income_panel);
// AddNotices calls SetupNotification on this asset when the application pauses.
ASSET(IdleMaturity, idle_maturity);
ASSET(ExecutionState, es_flora);
ASSET(SharedFloraControllers, active_flora_controllers);
// Leads to the active plants. The selection for consumption has the same type, so swapping the two
// would still compile.
FIELD(_shared_flora_controllers, active_flora_controllers);
ASSET(SharedFloraControllers, flora_selected_for_consumption);

// --- The catalogue. What is valid grows in this world.

ASSET(FloraDatas, all_flora);
ASSET(FloraDatas, valid_flora);
// The field leads to valid_flora, not to the full catalogues, which share its type.
FIELD(_valid_flora_datas, valid_flora);
// A separate asset from all_flora, in spite of the similar name and the same type.
ASSET(FloraDatas, flora_datas_all);
ASSET(FloraDatas, flora_datas_all_minus_weeds);
ASSET(FloraData, flora_any);
ASSET(FloraLines, valid_flora_lines);
ASSET(FloraLine, flora_line_all);
ASSET(FloraRanks, flora_ranks);
ASSET(FloraDataGeneric, flora_data_generic);
FIELD(_generic, flora_data_generic);

// --- These carry the key of a plant's kind

NOTICE(GameEventString, flora_planted_string);
NOTICE(GameEventString, flora_merged_string);
NOTICE(GameEventString, flora_removed_string);
NOTICE(GameEventString, flora_matured_string);
NOTICE(GameEventString, flora_tended_string);
NOTICE(GameEventString, flora_discovered_string);
NOTICE(GameEventString, flora_rediscovered_string);
// Carries text like its neighbours, though its name lacks their _string ending.
NOTICE(GameEventString, flora_kind_discovered);
NOTICE(GameEventString, weed_removed_string);

// --- Picking plants, to merge them or to give them up

CHANNEL(GameEventData, flora_picked_for_merge);                 // FloraController
CHANNEL(GameEventData, flora_picked_for_consumption);           // FloraController
CHANNEL(GameEventData, add_flora_to_merge_selection);           // FloraController
CHANNEL(GameEventData, show_merge_selection);                   // FloraSelector
CHANNEL(GameEventData, show_consumption_selection);             // FloraSelector
CHANNEL(GameEventData, show_merge_recipe_display_panel);        // MergeManager
CHANNEL(GameEventData, set_consumption_requirements_and_show);  // FloraConsumptionRequirements
// The long field name leads to the channel that carries FloraConsumptionRequirements, not to
// show_consumption_selection, which carries a FloraSelector.
FIELD(_set_consumption_requirements_and_show_selection_panel, set_consumption_requirements_and_show);
CHANNEL(GameEvent, new_merges_available);
CHANNEL(GameEvent, merge_selection_started);
CHANNEL(GameEvent, merge_selection_panel_closed);
NOTICE(GameEvent, consumption_selection_panel_closed);
// Completion has a plain notice and one with data, while a cancelled selection has just the plain
// one.
NOTICE(GameEvent, selection_completed);
NOTICE(GameEventData, selection_completed_data);
NOTICE(GameEvent, selection_canceled);
NOTICE(GameEvent, consumption_selection_started);
ASSET(InteractionMode, mode_merge);
ASSET(InteractionMode, mode_consume);
ASSET(MergeRecipes, merge_recipes);
// The field says valid, but the asset is simply merge_recipes.
FIELD(_valid_merge_recipes, merge_recipes);
NOTICE(GameEventData, merge_completed_data);  // MergeRecipe
