// Fingers, the camera that they move, and the tutorial.
#pragma once

#include "scenes/shared_assets.h"

// --- The pointer

CHANNEL(GameEvent, mouse_button_down);
NOTICE(GameEvent, mouse_button_up);
NOTICE(GameEvent, input_is_dragging);
// Carries a Vec3, while the zoom channel below carries a single float.
CHANNEL(GameEventData, input_drag_data);  // Vec3
CHANNEL(GameEventData, input_zoom_data);  // float
CHANNEL(GameEvent, input_game_objects_selected_down);
CHANNEL(GameEvent, input_game_objects_selected_up);
NOTICE(GameEvent, input_hit_blocked_layer);
NOTICE(GameEventData, input_game_object_selected_data);
// Short and long presses are told apart by channel, so a listener that wants both has to be wired
// to both.
CHANNEL(GameEventData, input_game_object_deselected_short_data);
NOTICE(GameEventData, input_game_object_deselected_long_data);
CHANNEL(GameEventData, show_interaction_menu);  // std::vector<InteractionData>
NOTICE(GameEvent, tile_selected);
CHANNEL(GameEvent, deselect_tile);
// The quiet counterpart of deselect_all, which is declared in gridmap.h.
CHANNEL(GameEvent, deselect_all_dont_alert);
// AddQuietMoment compares this asset's value with mode_default. A new mode therefore counts as
// busy without any change there.
ASSET(CurrentInteractionMode, current_interaction_mode);
ASSET(InteractionMode, mode_default);
ASSET(SharedSceneObjectList, tap_targets);
// Position and screen position are separate assets of one type, as are the two drag directions
// below. Mixing them up would compile but give values from the wrong space.
ASSET(SharedVector3, input_mouse_down_position);
ASSET(SharedVector3, input_mouse_down_screen_position);
ASSET(SharedVector3, drag_direction);
ASSET(SharedVector3, drag_screen_direction);
ASSET(LineRendererHighlightManager, line_renderer_highlight_manager);
// The field drops line_renderer from the name of the asset it leads to.
FIELD(_highlight_manager, line_renderer_highlight_manager);

// --- Cameras

CHANNEL(GameEventData, move_camera_to_position);  // Vec3
// The three channels here take different types: a Vec3 for the position, CameraBounds for the
// bounds and CameraZoomRange for the zoom.
CHANNEL(GameEventData, update_camera_bounds);     // CameraBounds
CHANNEL(GameEventData, update_camera_zoom);       // CameraZoomRange
CHANNEL(GameEvent, camera_set_culling_default);
CHANNEL(GameEvent, camera_set_culling_restricted);
CHANNEL(GameEventData, show_headshot_camera);  // HeadshotCameraData
CHANNEL(GameEvent, hide_headshot_camera);
CHANNEL(GameEventData, object_to_monitor_for_transparency);  // SceneObject
ASSET(CameraCullingMode, culling_default);
ASSET(CameraCullingMode, culling_restricted);

// --- The tutorial

CHANNEL(GameEvent, toggle_restricted_input);  // whether a cell is highlighted
CHANNEL(GameEventData, show_world_arrow);     // BouncingArrowData
CHANNEL(GameEventData, show_screen_arrow);    // BouncingArrowData
// Takes a position and a rotation, not the BouncingArrowData that the world and screen arrows use.
CHANNEL(GameEventData, show_widget_arrow);    // position and rotation
// One channel serves the three kinds of arrow above, and no payload is listed that would single
// one out.
CHANNEL(GameEvent, dismiss_arrow);
NOTICE(GameEvent, tutorial_states_updated);
NOTICE(GameEvent, prepare_for_save);
CHANNEL(GameEvent, first_seeds_sown);
ASSET(ExecutionState, es_tutorial);
ASSET(SharedTutorialStates, live_tutorial_steps);
// The field speaks of active states, the asset of live steps; they are the same.
FIELD(_shared_active_states, live_tutorial_steps);
ASSET(SharedDictionaryStringBool, tutorial_steps_done);
// Status here means done. Both status fields lead to tutorial_steps_done.
FIELD(_shared_state_status, tutorial_steps_done);
FIELD(_tutorial_state_status, tutorial_steps_done);
// Has the same type as tutorial_steps_done but records steps entered, so a step can be in one and
// not yet in the other. Keep the two entered fields below on this asset.
ASSET(SharedDictionaryStringBool, tutorial_steps_entered);
FIELD(_shared_state_entered, tutorial_steps_entered);
FIELD(_tutorial_state_entered, tutorial_steps_entered);
