// The app itself: how it starts, saves and changes worlds.
#pragma once

#include "scenes/shared_assets.h"

// --- The app

NOTICE(GameEvent, app_loading);
// AddPlayerSettings hangs the loading of dark mode and style on this event and then completes
// es_style, so that state cannot be completed by this chain before the user is loaded.
CHANNEL(GameEvent, user_loaded);
CHANNEL(GameEvent, app_loaded);
// Separate from app_loaded: the notification permission request and the automatic quality choice
// hang on this one, the loading of quality and frame rate on the other.
CHANNEL(GameEvent, app_loaded_first);
CHANNEL(GameEvent, reload_app);
// AddNotices has idle_maturity set up its notification on this event.
NOTICE(GameEvent, on_application_pause);
NOTICE(GameEvent, on_application_quit);
CHANNEL(GameEvent, pause_game_event);
CHANNEL(GameEvent, show_loading_screen);
NOTICE(GameEvent, unload_game_event);
ASSET(ExternalData, external_data);
ASSET(ExclusiveGameEventChannel, exclusive_game_event_channel);
ASSET(StateDataAssetReseter, state_data_asset_reseter);
ASSET(SharedFloat, loading_progress);
ASSET(SharedSpriteList, loading_pictures);
FIELD(_background_sprites, loading_pictures);
ASSET(SharedTranslationData, loading_tips);
FIELD(_shared_td_tips, loading_tips);
ASSET(SharedFloat, time_scale);
FIELD(_shared_time_scale, time_scale);
ASSET(TimeData, time_data);

// --- Saving

CHANNEL(GameEvent, save_notification);
CHANNEL(GameEvent, save_notification_prestige);
CHANNEL(GameEvent, request_local_save);
CHANNEL(GameEvent, request_cloud_save);
CHANNEL(GameEventString, save_specific);       // the save's name
CHANNEL(GameEventString, load_specific);       // the save's name
// GameEventData does not name its payload, so sender and listener must agree on the type given
// beside the channel. The same goes for the other GameEventData lines.
CHANNEL(GameEventData, send_cloud_save_data);  // UpdateUserDataRequestData
NOTICE(GameEvent, server_side_data_refreshed);
ASSET(UserDataManager, user_data_manager);
FIELD(_data_manager, user_data_manager);
ASSET(UserDataPersistentContainer, save_persistent);
// Three field names lead to save_persistent, so a change of asset has to be made in all three
// lines.
FIELD(_data_persistent, save_persistent);
FIELD(_persistent_data, save_persistent);
FIELD(_user_data_persistent, save_persistent);
ASSET(UserDataWorldContainer, save_current_world);
FIELD(_data_world, save_current_world);
FIELD(_user_data_world, save_current_world);
FIELD(_user_data_world_container, save_current_world);
// Has the same type as save_current_world, so the type will not reveal a mix-up; the field name
// decides which save is meant.
ASSET(UserDataWorldContainer, save_prestige_world);
FIELD(_prestige_data_world, save_prestige_world);
// A list of switches, where save_has_failed is a single one.
ASSET(SharedBools, saving_blockers);
ASSET(SharedDateTime, input_mouse_down_time);
ASSET(SharedDateTime, last_local_save_time);
ASSET(SharedDateTime, last_cloud_save_time);
ASSET(SharedString, shared_string_save_debug);
ASSET(SharedBool, save_has_failed);

// --- Worlds

NOTICE(GameEvent, world_about_to_change);
CHANNEL(GameEvent, load_data_assets);
CHANNEL(GameEvent, data_assets_loaded);
NOTICE(GameEvent, world_changed);
// The garden's news manager is set up on this event, and the notifications check their intent
// data.
CHANNEL(GameEvent, world_started);
CHANNEL(GameEventData, go_to_world);  // WorldData
CHANNEL(GameEvent, reset_current_world);
CHANNEL(GameEvent, reload_game_level);
ASSET(Worlds, worlds);
FIELD(_world_groups, worlds);
ASSET(WorldContainer, current_world);
// The world to load and the current world are one asset under two field names. previous_world is a
// separate asset of the same type.
FIELD(_world_to_load, current_world);
FIELD(_world_container, current_world);
ASSET(WorldContainer, previous_world);
ASSET(ExecutionManager, execution_manager);
ASSET(ExecutionState, es_scenes);
ASSET(ExecutionState, es_world_ready);
// AddReviewPrompt gives this state to the ReviewManager as its execution state.
ASSET(ExecutionState, es_final);
FIELD(_final_execution_state, es_final);

// --- What worlds load

ASSET(TranslationManager, translation_manager);
ASSET(TranslationLanguages, translation_languages);
FIELD(_languages, translation_languages);
ASSET(TranslationLanguage, english);
FIELD(_default_language, english);
// The general name stands for the cloud save here, not for request_local_save.
FIELD(_request_save, request_cloud_save);
FIELD(_reload_app_game_event, reload_app);

// --- Loggers

ASSET(DebugLogger, general_logger);
ASSET(DebugLogger, data_manager_logger);
ASSET(DebugLogger, game_events_logger);
ASSET(DebugLogger, grid_map_logger);
ASSET(DebugLogger, object_pooler_logger);
ASSET(DebugLogger, quest_system_logger);
