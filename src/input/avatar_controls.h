// Another way to play, which no scene has: an avatar that is steered by a joystick on the screen, a probe for those who
// lay out levels, and a marker with two buttons for placing things.
#pragma once

#include "engine/core/action.h"
#include "engine/scene/scene_object.h"

class Button;
class Camera;
class GameEvent;
class Rectangle;

// In no scene.
class AvatarController : public Component {
public:
    Ref<SceneObject> _position_transform, _rotation_transform;
    float _velocity = 0.1f;  // world units for each call
    NEEDS(_position_transform, _rotation_transform);

    // It keeps to the ground.
    void Move(float x, float y);
};

// In no scene.
class PointerDrag : public Component {
public:
protected:
    void Update() override;
    virtual void HandleMouseButtonDown();
    virtual void HandleMouseButtonUp() { _input = false; }
    virtual void HandleDrag();

    Vec2 _input_down_position{0}, _drag_vector3{0};
    bool _is_moving = false, _input = false;
};

// In no scene.
class JoystickUI : public Component {
public:
    Ref<Rectangle> _start_position_image, _current_position_image;
    NEEDS(_start_position_image, _current_position_image);

    void ShowAt(Vec2 pixel);
    void UpdatePosition(Vec2 pixel);
    void SetActive(bool active);

protected:
    void Started() override { SetActive(false); }
};

// In no scene.
class DragUI : public PointerDrag {
public:
    Ref<AvatarController> _player_controller;
    Ref<JoystickUI> _joystick_ui;
    NEEDS(_player_controller, _joystick_ui);

protected:
    void HandleMouseButtonDown() override;
    void HandleMouseButtonUp() override;
    void HandleDrag() override;
};

// Logs whether a press meets its layer.
// In no scene.
class LevelDesigner : public Component {
public:
    Ref<Camera> _main_camera;
    Layer _layer = kDefaultLayer;
    NEEDS(_main_camera);

protected:
    void Update() override;
};

// Marks the object below which enemies would stand.
// In no scene.
class EnemyManager : public Component {};

// Hangs a marker under what is selected.
// In no scene.
class SelectionManager : public Component {
public:
    Ref<SceneObject> _base_highlight;
    Vec3 _local_highlight_pos{0};
    NEEDS(_base_highlight);

    // False for none.
    bool Set(SceneObject* selected);
    void Remove(bool /*save*/) { Highlight(false); }
    virtual void Highlight(bool on);

protected:
    void Started() override { _base_highlight->SetActive(false); }

private:
    Ref<SceneObject> _game_object;
};

// In no scene.
class ObjectUI : public Component {
public:
    Ref<SceneObject> _ui_panel;
    Ref<Button> _left_button, _right_button;
    NEEDS(_ui_panel, _left_button, _right_button);

    virtual void SetActive(bool active);

protected:
    void Started() override { SetActive(false); }
};

// In no scene.
class MoveableObjectUI : public ObjectUI {
public:
    GameEvent* _confirm_object_placement = nullptr;
    GameEvent* _cancel_object_placement = nullptr;
    NEEDS(_confirm_object_placement, _cancel_object_placement);

    // Then it can't be confirmed.
    void InvalidPosition(bool is_invalid) { _invalid_position = is_invalid; }

protected:
    void Started() override;

private:
    bool _invalid_position = false;
};
