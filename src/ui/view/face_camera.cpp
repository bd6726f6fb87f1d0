/*
 * Gives the object the camera's angles, except on ignored axes, which keep their starting angle. A
 * camera must be set before UpdateRotation.
 */
#include "ui/view/face_camera.h"

#include "engine/render/camera.h"

void FaceCamera::SetCamera(Camera* camera) {
    _camera = camera;
    UpdateRotation();
}

void FaceCamera::UpdateRotation() {
    const Vec3 camera = _camera->object().euler(), own = _starting_rotation;
    object().SetEuler({_ignore_x ? own.x : camera.x, _ignore_y ? own.y : camera.y, _ignore_z ? own.z : camera.z});
}
