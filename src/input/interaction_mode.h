// What a tap means at the moment. The game is always in one mode; whoever begins something special, such as picking
// plants or placing a building, switches to a mode of his own and back.
#pragma once

#include <vector>

#include "engine/data/asset.h"
#include "engine/scene/scene_object.h"

class CanvasGroupController;
class GameEventData;
class LineRendererHighlightManager;

class InteractionMode : public Asset {
public:
    bool use_tile_highlights = false;
    std::vector<LayerSet> layers;             // what can be tapped; earlier ones win
    std::vector<LayerSet> blocking_layers;    // these stop a press
    std::vector<LayerSet> permissive_layers;  // unless it meets one of these too
    bool close_on_null_target = true;         // a tap on nothing closes the panels
    bool allow_camera_movement = true;
    bool disable_long_press = false;
    bool allow_multi_interact = true;  // a ring opens where a tap could mean several things

    void Fields(FieldList& field) override;
};

enum class InteractionModeType { MouseButtonUp, MouseButtonDown };

// What a tap handler does in one mode.
struct InteractionModeAction {
    InteractionMode* interaction_mode = nullptr;
    GameEventData* game_event_data = nullptr;
    InteractionModeType type = InteractionModeType::MouseButtonUp;
};

// Outlines outlast a switch only from a mode without tile highlights into one with them.
class CurrentInteractionMode : public Asset {
public:
    InteractionMode* value = nullptr;
    InteractionMode* default_mode = nullptr;
    InteractionMode* previous = nullptr;
    Action<> on_change;
    LineRendererHighlightManager* _highlight_manager = nullptr;

    void SetInteractionMode(InteractionMode* new_mode) { Switch(new_mode, value); }
    void SetDefaultMode() { Switch(default_mode, value); }
    void SetPreviousMode() { Switch(previous, default_mode); }
    // To the default mode, without a word and without any listener.
    void Setup();

    void Fields(FieldList& field) override;

private:
    void Switch(InteractionMode* new_value, InteractionMode* new_previous);
};

// Each world begins in the default mode. Listen to `on_change` when you start, not before.
class InteractionModeManager : public Component {
public:
    CurrentInteractionMode* _current_interaction_mode = nullptr;
    NEEDS(_current_interaction_mode);

    static constexpr Places kPlaces{.started = -127};

protected:
    void Started() override { _current_interaction_mode->Setup(); }
};

// Shows a panel or an object in some modes only, from the first switch on.
class SetActiveOnInteractionModes : public Component {
public:
    std::vector<InteractionMode*> _active_modes;
    CurrentInteractionMode* _current_interaction_mode = nullptr;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<SceneObject> _game_object;
    NEEDS(_current_interaction_mode);

protected:
    void Started() override;
    void Destroyed() override;

private:
    void HandleChange();
};
