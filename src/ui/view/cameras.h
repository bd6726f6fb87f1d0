// Cameras over cameras, and cameras that look at what matters.
#pragma once

#include <vector>

#include "engine/core/payload.h"
#include "engine/scene/scene_object.h"

class Camera;
class GameEventData;
class SharedFloat;

// On each camera. All draw over the base camera, whose object has the tag "MainCamera", in the order in which they
// start.
class CameraController : public Component {
public:
    bool is_base = false;

    // The world's, also while the loading screen's is still the one that draws. None without a world.
    static Camera* Main();
    void AddToStack(Camera& overlay_camera);

protected:
    void Created() override;
    void Started() override;
};

// What channels carry to TrackTargets.
using CameraTargets = std::vector<Ref<SceneObject>>;

// On a camera that shows a flat picture: it makes room for all targets, and tells how near and far one may zoom.
// In no scene: the game uses PanZoom.
class TrackTargets : public Component {
public:
    // World units around them, when they are shown with a margin.
    float _bounding_box_padding_left = 2, _bounding_box_padding_right = 2;
    float _bounding_box_padding_top = 2, _bounding_box_padding_bottom = 2;
    float minimumOrthographicSize = 8;
    SharedFloat* zoomSpeed = nullptr;            // seconds that the zoom takes
    GameEventData* _set_zoom_minimum = nullptr;  // carry floats
    GameEventData* _set_zoom_maximum = nullptr;
    NEEDS(zoomSpeed, _set_zoom_minimum, _set_zoom_maximum);

    // Both ignore what is no CameraTargets.
    void UpdateTargets(const Payload& targets);
    void CalculateMinimumZoom(const Payload& edges);

    // From the upper left corner on: the height is 0 or less.
    struct TargetsBox {
        float x, y, width, height;
    };
    TargetsBox CalculateTargetsBoundingBox(const CameraTargets& targets, bool use_padding) const;
    static Vec3 CalculateCameraPosition(const TargetsBox& box);
    float CalculateOrthographicSize(const TargetsBox& box) const;

protected:
    void Created() override;

private:
    Ref<Camera> _camera;
};

// Turns about the vertical while the player drags.
// In no scene: the game uses PanZoom.
class CameraOrbit : public Component {
public:
    float xSpeed = 120;  // degrees for a drag across the whole screen

protected:
    void Started() override;
    void LateUpdate() override;

private:
    float yAngle = 0;
    Vec3 defaultAngles{0};
};
