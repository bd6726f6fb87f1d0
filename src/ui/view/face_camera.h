// Turns a text or an icon in the world so that the player can read it.
#pragma once

#include "engine/scene/scene_object.h"

class Camera;

class FaceCamera : public Component {
public:
    // Angles that stay as they were made.
    bool _ignore_x = false, _ignore_y = false, _ignore_z = false;

    void SetCamera(Camera* camera);
    void UpdateRotation();

protected:
    // Not as late as Started: what comes from a pool gets its camera before that.
    void Created() override { _starting_rotation = object().euler(); }

private:
    Ref<Camera> _camera;
    Vec3 _starting_rotation{0};
};
