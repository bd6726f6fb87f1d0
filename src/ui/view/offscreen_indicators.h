// Arrows on the screen that point at something in the world, so that the player finds what is out of sight.
#pragma once

#include <unordered_map>

#include "engine/canvas/rectangle.h"
#include "engine/core/payload.h"
#include "framework/singleton.h"

class Camera;
class Canvas;
class CanvasGroupController;
class Image;
class ObjectPoolerUI;

// In no scene.
class OffscreenIndicatorController : public Component {
public:
    bool _static_position = true;       // it only turns; else it moves along the edge of the screen
    float _screen_bound_offset = 0.9f;  // how far that edge is from the middle; 1 is the real one
    float _top_padding = 0, _bottom_padding = 0, _left_padding = 0, _right_padding = 0;
    Ref<Image> _directional_arrow;
    Ref<Camera> _camera;
    Ref<CanvasGroupController> _canvas_group;
    Ref<Canvas> _canvas;
    NEEDS(_directional_arrow, _camera, _canvas_group, _canvas);

    bool is_active() const { return _is_active; }
    void SetActive(bool active);
    void SetTarget(const Payload& target);  // no object: none
    void SetPosition();
    // Whether the player sees the target anyway.
    bool IsTargetInView() const;

private:
    Margins padding() const { return {_left_padding, _top_padding, _right_padding, _bottom_padding}; }

    Ref<SceneObject> _target;
    bool _is_active = false;
};

// Gives an arrow to each thing that is followed. It shows while the thing is out of view.
// In no scene.
class OffscreenIndicatorManager : public Singleton<OffscreenIndicatorManager> {
public:
    Ref<ObjectPoolerUI> _offscreen_indicator_pooler;  // of objects with an OffscreenIndicatorController

    static bool SingletonIsSetupProperly();
    static void AddObjectToTrack(SceneObject* target);
    static void RemoveObjectToTrack(SceneObject* target);

protected:
    void LateUpdate() override;

private:
    std::unordered_map<Ref<SceneObject>, Ref<OffscreenIndicatorController>> _offscreen_indicator_controllers;
};
