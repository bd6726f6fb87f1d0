/*
 * Keeps the view in two positions, the axis on the ground for panning and this object's height for
 * zooming, and puts both within the bounds whenever it sets them. A drag needs
 * RecordCameraPosition first, because Pan adds the whole offset since then, not a step. Started
 * takes the default view and leaves Load to bring back the saved one once the required state is
 * complete.
 */
#include "input/pan_zoom.h"

#include "engine/render/camera.h"
#include "input/interaction_mode.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"

namespace {

constexpr const char *kPositionKey = "_pz_position", *kZoomKey = "_pz_zoom_pos";

// Where the bounds cross, the upper one wins.
float Within(float value, float lower, float upper) {
    return std::min(std::max(value, lower), upper);
}

}  // namespace

void PanZoom::Created() {
    _camera = object().GetBelow<Camera>();
}

void PanZoom::Started() {
    RecordCameraPosition();
    // World height less local height is what the parents add, so the default height counts from
    // them.
    ZoomTo(object().position().y - object().local_position().y + _default_position.y);
    // Pan starts from the position recorded above, so this offset lands exactly on the default,
    // within the bounds.
    Pan(_default_position - _camera_axis_transform->position());
    _exeuction_state_required->HasCompleted(name(), {this, &PanZoom::Load});
}

void PanZoom::Destroyed() {
    _exeuction_state_required->on_complete.Remove(this, &PanZoom::Load);
}

void PanZoom::RecordCameraPosition() {
    _camera_position_start = _camera_axis_transform->position();
}

void PanZoom::UpdateCameraAxisPosition(Vec3 offset) {
    if (_current_interaction_mode->value->allow_camera_movement)
        Pan(offset);
}

void PanZoom::Zoom(float increment) {
    if (_current_interaction_mode->value->allow_camera_movement && increment != 0)
        ZoomTo(object().position().y - increment);
}

void PanZoom::Pan(Vec3 offset) {
    offset.y = 0;
    // Moving the start keeps start plus offset equal to where the move has got to. With the axis
    // at x 5 and an offset of 2 the start becomes 3, so a later offset of 2.5 leads to 5.5 without
    // a jump.
    if (_camera_animation.IsPlaying())  // a drag that outlasts the move goes on from its end
        _camera_position_start = _camera_axis_transform->position() - offset;
    else
        _camera_axis_transform->SetPosition(WithinBounds(_camera_position_start + offset));
}

void PanZoom::ZoomTo(float height) {
    height = Within(height, zoomOutMin, zoomOutMax);
    const Vec3 position = object().position();
    object().SetPosition(WithinBounds({position.x, height, position.z}));
    // With the default fields, height 8 gives 7 / 19 = 0.37 and a pitch of about 59 degrees; 87
    // would need height 20, beyond zoomOutMax.
    const float steepness = Within((height - zoomOutMin) / (_zoom_out_rotation_max - zoomOutMin), 0, 1);
    const float pitch = glm::mix(_min_x_rotation, _max_x_rotation, steepness);
    object().SetEuler({pitch, _default_rotation.y, _default_rotation.z});
    if (_camera && &_camera->object() != &object()) {
        const Vec3 forward = object().forward();
        // Looking down makes forward.y negative, so the camera moves backward. At height 8 and 45
        // degrees it stands 8 back, and its line of sight meets height 0 straight below this
        // object.
        _camera->object().SetPosition(object().position() + Vec3(forward.x, 0, forward.z) * (height / forward.y));
    }
}

Vec3 PanZoom::WithinBounds(Vec3 position) const {
    return {Within(position.x, _camera_min_x, _camera_max_x), position.y,
            Within(position.z, _camera_min_y, _camera_max_y)};
}

// The view itself doesn't move; new limits count from the next ZoomTo.
void PanZoom::SetZoomBounds(const CameraZoomRange& range) {
    zoomOutMin = range.minimum;
    zoomOutMax = range.maximum;
}

void PanZoom::UpdateBounds(const CameraBounds& bounds) {
    _camera_min_x = bounds.x[0];
    _camera_max_x = bounds.x[1];
    _camera_min_y = bounds.z[0];
    _camera_max_y = bounds.z[1];
}

void PanZoom::MoveCameraToPosition(Vec3 position) {
    // The old move must end first, or two would pull at the axis.
    _camera_animation.Kill();
    position.y = _camera_axis_transform->position().y;
    _camera_animation = Tweens::Position(*_camera_axis_transform, WithinBounds(position), 1).Eased(Ease::kOutSine);
}

void PanZoom::UpdateCameraPosition(Vec2 offset) {
    object().SetLocalPosition(WithinBounds({object().position().x + offset.x, 0, object().position().z + offset.y}));
}

void PanZoom::Save() {
    auto& saved = _user_data_world->data->vector3s;
    if (_save_position)
        saved.Set(name() + kPositionKey, _camera_axis_transform->position());
    // The whole position is stored, but Load reads only its y.
    if (_save_zoom)
        saved.Set(name() + kZoomKey, object().position());
}

void PanZoom::Load() {
    const auto& saved = _user_data_world->data->vector3s.Value();
    // The bounds may have changed since saving, so the position is limited again, as ZoomTo does
    // with the height.
    if (const Vector3Simple* position = saved.Find(name() + kPositionKey); position && _save_position)
        _camera_axis_transform->SetPosition(WithinBounds({position->x, _camera_position_start.y, position->z}));
    if (const Vector3Simple* zoom = saved.Find(name() + kZoomKey); zoom && _save_zoom)
        ZoomTo(zoom->y);
}
