/*
 * Turns a press and a drag on the screen into steps of an avatar, and moves the two images of a
 * joystick along with it. PointerDrag::Update drives this: it notes press, release and movement
 * and calls virtual handlers, which DragUI extends to show, move and hide the joystick and to move
 * the avatar. The other components stand apart from that: one logs what a ray meets, one hangs a
 * marker under an object, and the panels raise events from two buttons.
 */
#include "input/avatar_controls.h"

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/pointer_events.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/device/input.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "framework/event_channels.h"
#include "framework/garden_layers.h"

// The ray starts 10 above the wanted place, so that rising ground is met too; from a height of 0
// it is 500 long. Where it meets no ground, the avatar still moves but keeps its height and
// rotation.
void AvatarController::Move(float x, float y) {
    Vec3 position = _position_transform->position() + Vec3(x, 0, y) * _velocity;
    RayHit ground;
    if (Physics::CastRay({position + Vec3(0, 10, 0), {0, -1, 0}}, (position.y + 10) * 50, {&ground, 1}, kGroundLayer)) {
        position.y = ground.point.y + 0.5f;
        // The cross product gives a forward direction along the slope: right (1,0,0) and normal
        // (0,1,0) give (0,0,1).
        _rotation_transform->SetRotation(LookRotation(glm::cross(object().right(), ground.normal)));
        _rotation_transform->SetLocalPosition(Vec3(0));
    }
    _position_transform->SetPosition(position);
}

// --- The joystick

void PointerDrag::Update() {
    // Press comes before release, so that a tap that begins and ends in one frame doesn't leave
    // the drag on.
    if (!_input && Input::PointerWentDown())
        HandleMouseButtonDown();
    if (_input && Input::PointerWentUp())
        HandleMouseButtonUp();
    _is_moving |= _input && Input::PointerPosition() != _input_down_position;
    if (_is_moving && _input)
        HandleDrag();
}

void PointerDrag::HandleMouseButtonDown() {
    if (PointerEvents::IsOverInterface())
        return;
    _input_down_position = Input::PointerPosition();
    _input = true;
}

void PointerDrag::HandleDrag() {
    _drag_vector3 = Input::PointerPosition() - _input_down_position;
}

void JoystickUI::ShowAt(Vec2 pixel) {
    UpdatePosition(pixel);
    // The start image copies the place of the moving one, so both begin at the same spot; later
    // calls of UpdatePosition move only the other.
    _start_position_image->object().SetPosition(_current_position_image->object().position());
    SetActive(true);
}

void JoystickUI::UpdatePosition(Vec2 pixel) {
    SceneObject& image = _current_position_image->object();
    image.SetLocalPosition({Rectangle::Of(*image.parent())->FromPointer(pixel), 0});
}

void JoystickUI::SetActive(bool active) {
    _start_position_image->object().SetActive(active);
    _current_position_image->object().SetActive(active);
}

void DragUI::HandleMouseButtonDown() {
    PointerDrag::HandleMouseButtonDown();
    // The base ignores a press over the interface, so `_input` tells whether a drag has really
    // begun.
    if (_input)
        _joystick_ui->ShowAt(_input_down_position);
}

void DragUI::HandleMouseButtonUp() {
    PointerDrag::HandleMouseButtonUp();
    _joystick_ui->SetActive(false);
}

void DragUI::HandleDrag() {
    PointerDrag::HandleDrag();
    // Only the direction counts, not how far the pointer has gone: (30,40) becomes (0.6,0.8).
    const Vec3 direction = Normalized({_drag_vector3, 0});
    _player_controller->Move(direction.x, direction.y);
    _joystick_ui->UpdatePosition(Input::PointerPosition());
}

void LevelDesigner::Update() {
    if (!Input::PointerWentDown() || PointerEvents::IsOverInterface())
        return;
    RayHit hit;
    const bool is_hit = Physics::CastRay(_main_camera->RayThrough(Input::PointerPosition()), 50, {&hit, 1}, _layer) > 0;
    Log::Message(Format("MouseButtonDown hit?{0}", is_hit), this);
}

// --- Placing

bool SelectionManager::Set(SceneObject* selected) {
    _game_object = selected;
    if (selected)
        Highlight(true);
    return selected;
}

void SelectionManager::Highlight(bool on) {
    // Switched off, the marker returns to the manager, so that it doesn't stay a child of the
    // object it leaves.
    _base_highlight->SetParent(on ? _game_object.get() : &object());
    _base_highlight->SetLocalPosition(_local_highlight_pos);
    _base_highlight->SetActive(on);
}

void ObjectUI::SetActive(bool active) {
    Log::Message(Format("{0} SetActive: {1}", name(), active), this);
    _ui_panel->SetActive(active);
}

void MoveableObjectUI::Started() {
    ObjectUI::Started();
    _left_button->object().GetBelow<Label>(true)->SetText("CANCEL");
    _left_button->on_click.Add(this, [this] { _cancel_object_placement->Raise(name()); });
    _right_button->object().GetBelow<Label>(true)->SetText("CONFIRM");
    // The flag is read at the click, so the latest call of InvalidPosition decides.
    _right_button->on_click.Add(this, [this] {
        if (!_invalid_position)
            _confirm_object_placement->Raise(name());
    });
}
