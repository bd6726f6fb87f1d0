// The player's view of the garden. An axis moves over the ground; this component's object stands above it, at a height
// that is the zoom, and looks down the steeper the higher it is.
#pragma once

#include "engine/core/payload.h"
#include "engine/scene/tween.h"

class Camera;
class CurrentInteractionMode;
class ExecutionState;
class UserDataWorldContainer;

// What the channels carry that say how far the view may go.
struct CameraBounds {
    Vec2 x, z;  // from and to
};
struct CameraZoomRange {
    float minimum, maximum;
};

// A camera on an object below this one stands back so far that it looks at the axis, whatever the zoom.
class PanZoom : public Component {
public:
    UserDataWorldContainer* _user_data_world = nullptr;
    ExecutionState* _exeuction_state_required = nullptr;  // the saved view comes back when it is complete
    CurrentInteractionMode* _current_interaction_mode = nullptr;
    Ref<SceneObject> _camera_axis_transform;
    float zoomOutMin = 1, zoomOutMax = 8;              // heights
    float _zoom_out_rotation_max = 20;                 // the height at which it looks down most steeply
    float _min_x_rotation = 43, _max_x_rotation = 87;  // degrees
    Vec3 _default_rotation{0};                         // its x is not used
    Vec3 _default_position{0};                         // of the axis, and the height
    float _camera_min_x = 0, _camera_min_y = 0, _camera_max_x = 0, _camera_max_y = 0;  // y bounds the world's z
    bool _save_position = false, _save_zoom = false;
    NEEDS(_user_data_world, _exeuction_state_required, _current_interaction_mode, _camera_axis_transform);

    // --- The player, where the mode lets him

    // A drag counts from here.
    void RecordCameraPosition();
    void UpdateCameraAxisPosition(Vec3 offset);
    void Zoom(float increment);  // positive is nearer

    // --- The game

    void SetZoomBounds(const CameraZoomRange& range);
    void SetZoomMinimum(float minimum) { zoomOutMin = minimum; }
    void SetZoomMaximum(float maximum) { zoomOutMax = maximum; }
    void UpdateBounds(const CameraBounds& bounds);
    // Takes a second, in which drags are ignored.
    void MoveCameraToPosition(Vec3 position);
    // Moves this object, not the axis, and puts it down to the axis' height.
    void UpdateCameraPosition(Vec2 offset);

    void Save();

protected:
    void Created() override;
    void Started() override;
    void Destroyed() override;

private:
    void Load();
    void Pan(Vec3 offset);
    void ZoomTo(float height);
    Vec3 WithinBounds(Vec3 position) const;

    Vec3 _camera_position_start{0};
    Ref<Camera> _camera;
    Tween _camera_animation;
};
