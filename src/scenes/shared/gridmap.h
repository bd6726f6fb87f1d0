// The land: its map, its sections, the fog, and what stands on it by itself.
#pragma once

#include "scenes/shared_assets.h"

// --- The map

CHANNEL(GameEventData, set_map_seed_data);  // MapSeedData
CHANNEL(GameEvent, map_sequence_ready);
// Carries a bare int, while set_map_seed_data carries a whole MapSeedData.
CHANNEL(GameEventData, set_seed);  // int
NOTICE(GameEvent, seed_set);
NOTICE(GameEvent, grid_generated);
// Also an int, like set_seed, so the type does not protect against mixing up a stage and a seed.
CHANNEL(GameEventData, on_map_stage);  // int
NOTICE(GameEvent, grid_size_changing_alert);
CHANNEL(GameEvent, deselect_all);
NOTICE(GameEventData, set_tile_grid_manager);
CHANNEL(GameEvent, obstacles_generated);
NOTICE(GameEvent, tower_moving_around);
CHANNEL(GameEventData, remove_object_across_tiles);  // SceneObject
ASSET(ExecutionState, es_map);
ASSET(ExecutionState, es_board);
ASSET(SharedString, map_file_path);
ASSET(MapSequenceData, map_sequence_data);
// The field drops the word data from the asset's name.
FIELD(_map_sequence, map_sequence_data);
ASSET(SharedPathfinders, pathfinders);
ASSET(SharedGridMapDatas, grid_sequences);
ASSET(SharedGenerationMethods, generation_methods);
// A single Pathfinder, where pathfinders is the shared set.
ASSET(Pathfinder, dijkstras_pathfinder);
ASSET(TileObjects, generated_tile_types);
// Beware of the names: the field _tile_types leads to generated_tile_types, a TileObjects asset.
// The asset called tile_types further down is of type Tiles and is something else.
FIELD(_tile_types, generated_tile_types);

// --- The board

ASSET(TileGridManager, tile_grid_manager);
ASSET(TileGrid, tile_grid);
ASSET(IlluminatedTiles, illuminated_tiles);
ASSET(TileGridHighlightManager, tile_grid_highlight_manager);
ASSET(Tiles, tile_types);
// This and the tiles that follow are single Tile assets, where tile_types is a Tiles asset.
ASSET(Tile, tile_empty);
ASSET(Tile, tile_explored);
ASSET(Tile, tile_spawn);
ASSET(Tile, tile_obstacle);
ASSET(Tile, tile_tower);
ASSET(Tile, tile_flora);
ASSET(Tile, tile_seed);
ASSET(Tile, tile_tilled_plot);
ASSET(SkinManager, skins_tiles);

// --- Trees, rocks and decorations

CHANNEL(GameEventData, update_decoration);              // CellKindChange
// Takes the object to clear around; clear_nodes_around_position takes a plain Vec3 instead.
CHANNEL(GameEventData, remove_terrain_objects_around);  // SceneObject
CHANNEL(GameEventData, spawn_node);                     // NodeSpawnRequest
CHANNEL(GameEventData, clear_nodes_around_position);    // Vec3
CHANNEL(GameEventData, node_tapped);                    // NodeController
// Carries a SceneObject, although node_tapped carries a NodeController, so the payload of one
// cannot be passed straight on to the other.
CHANNEL(GameEventData, harvest_node);                   // SceneObject
NOTICE(GameEvent, terrain_generated);
NOTICE(GameEvent, terrain_clearer_setup);
NOTICE(GameEventData, update_light_source_impact_on_grid);
ASSET(ExecutionState, es_terrain);

// --- Sections and fog

CHANNEL(GameEventData, section_sign_tapped);           // the sign
// The section is not yet paid for at this point. Whatever depends on the payment belongs on
// grid_section_paid, which carries the same type.
CHANNEL(GameEventData, finalize_unlock_grid_section);  // GridSection, which is still to be paid
CHANNEL(GameEventData, grid_section_paid);             // GridSection
// A plain GameEvent can still carry a flag, as here, so its listeners may take a bool.
CHANNEL(GameEvent, update_fog_of_war);                 // whether it is animated
NOTICE(GameEvent, first_section_unlocked);
NOTICE(GameEventString, grid_unlocked_string);
ASSET(ExecutionState, es_sections);
ASSET(GridSections, grid_sections);
// The look is kept as text, while fog_clouds and fog_mist are StringOption assets and fog_options
// is the StringOptions asset.
ASSET(SharedString, fog_look);
ASSET(SharedStringLoaderPersistent, fog_loader);
ASSET(StringOptions, fog_options);
ASSET(StringOption, fog_clouds);
ASSET(StringOption, fog_mist);
