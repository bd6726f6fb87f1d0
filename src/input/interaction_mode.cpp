/*
 * Keeps the current mode and the one to go back to, and tells listeners about each switch. The
 * three setters all go through Switch, while Setup sets both modes directly and clears the
 * listeners, so it must run before anyone adds himself.
 */
#include "input/interaction_mode.h"

#include "input/outlines.h"
#include "ui/panels/panels.h"

void InteractionMode::Fields(FieldList& field) {
    field("use_tile_highlights", use_tile_highlights);
    field("layers", layers);
    field("blocking_layers", blocking_layers);
    field("permissive_layers", permissive_layers);
    field("close_on_null_target", close_on_null_target);
    field("allow_camera_movement", allow_camera_movement);
    field("disable_long_press", disable_long_press);
    field("allow_multi_interact", allow_multi_interact);
}

void CurrentInteractionMode::Switch(InteractionMode* new_value, InteractionMode* new_previous) {
    value = new_value;
    previous = new_previous;
    // Comes after both fields are set, so that listeners already read the new mode.
    on_change();
    // After SetPreviousMode `previous` is the default mode, not the one just left, and this check
    // goes by it.
    if (previous->use_tile_highlights || !value->use_tile_highlights)
        _highlight_manager->TurnOffAllHighlights(true);
}

void CurrentInteractionMode::Setup() {
    value = previous = default_mode;
    on_change.Clear();
}

void CurrentInteractionMode::Fields(FieldList& field) {
    field("value", value);
    field("default_mode", default_mode);
    field("_highlight_manager", _highlight_manager);
}

void SetActiveOnInteractionModes::Started() {
    _current_interaction_mode->on_change.Add(this, &SetActiveOnInteractionModes::HandleChange);
}

void SetActiveOnInteractionModes::Destroyed() {
    _current_interaction_mode->on_change.Remove(this, &SetActiveOnInteractionModes::HandleChange);
}

void SetActiveOnInteractionModes::HandleChange() {
    // With no active modes listed, the first switch hides both for good.
    const bool visible = std::ranges::count(_active_modes, _current_interaction_mode->value) > 0;
    if (_canvas_group_controller)
        _canvas_group_controller->SetActive(visible);
    if (_game_object)
        _game_object->SetActive(visible);
}

ASSET_CLASS(CurrentInteractionMode);
ASSET_CLASS(InteractionMode);
