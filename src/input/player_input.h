// Reads fingers, wheel and back key, and tells what they mean for the garden: a tap, a long press, a drag or a zoom. It
// acts on nothing itself.
#pragma once

#include <array>
#include <span>

#include "engine/physics/physics.h"

class Camera;
class CurrentInteractionMode;
class GameEvent;
class GameEventData;
class GameEvents;
class InteractionMode;
class SharedDateTime;
class SharedSceneObjectList;
class SharedVector3;

class PlayerInputManager : public Component {
public:
    Ref<Camera> _main_camera;
    CurrentInteractionMode* _current_interaction_mode = nullptr;
    LayerSet _ground_layer;  // drags are measured on it

    GameEventData* _input_game_object_deselected_short_data = nullptr;  // these two carry the target
    GameEventData* _input_game_object_deselected_long_data = nullptr;
    GameEventData* _input_drag_data = nullptr;  // Vec3: the ground under the press, less that under the finger
    GameEventData* _input_zoom_data = nullptr;  // float: positive is nearer
    GameEventData* _close_other_exclusive_canvas_groups = nullptr;
    GameEvent* _mouse_button_down = nullptr;  // also on the interface
    GameEvent* _mouse_button_up = nullptr;
    GameEvent* _input_hit_blocked_layer = nullptr;
    GameEvent* _input_is_dragging = nullptr;
    GameEvent* _input_game_objects_selected_up = nullptr;  // these two with _multi_hit
    GameEvent* _input_game_objects_selected_down = nullptr;
    GameEvents* _input_game_object_deselected = nullptr;  // raised before a short tap without _multi_hit; may be none

    SharedVector3* _input_mouse_down_position = nullptr;  // on the ground
    SharedVector3* _input_mouse_down_screen_position = nullptr;
    SharedVector3* _drag_direction = nullptr;
    SharedVector3* _drag_screen_direction = nullptr;
    SharedDateTime* _input_mouse_down_time = nullptr;
    SharedSceneObjectList* _targets = nullptr;

    float _long_click_threshold = 1;  // seconds
    float _drag_threshold = 0.25f;    // world units, 10 in front of the camera
    float _max_raycast_distance = 50;
    bool _multi_hit = false;  // all that is under the finger is a target, not only the first

    NEEDS(_main_camera, _current_interaction_mode, _input_game_object_deselected_short_data,
          _input_game_object_deselected_long_data, _input_drag_data, _input_zoom_data,
          _close_other_exclusive_canvas_groups, _mouse_button_down, _mouse_button_up, _input_hit_blocked_layer,
          _input_is_dragging, _input_game_objects_selected_up, _input_game_objects_selected_down,
          _input_mouse_down_position, _input_mouse_down_screen_position, _drag_direction, _drag_screen_direction,
          _input_mouse_down_time, _targets);

    void OutputHits(std::span<const RayHit> hits) const;

protected:
    void Started() override;
    void Update() override;

private:
    void Zoom(float amount);
    void Press();
    void Hold();
    void Follow(bool is_drag_already = false);
    void Release();

    void FindTargets(Vec2 pixel);
    bool IsBlocked(std::span<const RayHit> hits);
    // Makes the first hit on the first of these layers that has any the target.
    bool Meets(std::span<const RayHit> hits, const std::vector<LayerSet>& layer_sets);
    Vec3 GroundUnder(Vec2 pixel) const;
    Vec3 BeforeCamera(Vec2 pixel) const;
    double SecondsSincePress() const;
    // It is the end of a pinch, or the finger that began is gone.
    bool IsAnotherPress() const;
    // The target is what the last tap has met.
    bool IsSameAgain();
    const InteractionMode& mode() const;

    Ref<SceneObject> _target;
    Ref<SceneObject> _last_target, _last_owner;  // of the last tap
    bool _is_down = false, _is_dragging = false, _is_zooming = false;
    int _finger = 0;         // whose press it is
    double _pressed_at = 0;  // by the frames' clock: the time in which the game hangs is no long press
    Vec3 _down_position{0};
    Vec2 _mouse_down_position{0};
};
