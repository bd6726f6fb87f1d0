/*
 * Turns the pointer's state in each frame into events and shared values. Update deals with wheel
 * and pinch first, then passes a press through Press, Hold and Release. Targets are looked up
 * once, in Press, and Release judges the tap by them, not by what is under the finger when it
 * lifts. _is_down marks a press that is still open: one that began on the interface never sets it,
 * and a long press clears it while the finger is still down.
 */
#include "input/player_input.h"

#include "engine/canvas/pointer_events.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/device/app_notices.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/scene/frame_time.h"
#include "framework/event_channels.h"
#include "framework/shared_collections.h"
#include "input/camera_tools.h"
#include "input/interaction_mode.h"
#include "input/under_finger.h"

namespace {

constexpr float kWheelZoom = 2.5f, kPinchZoom = 0.025f;  // the second for each pixel
constexpr float kDragDepth = 10;

// Growth of the distance within this frame, since position less movement is where a finger was
// before. From 80 to 100 pixels gives 20, which kPinchZoom turns into a zoom of 0.5.
float Spread(const Touch& one, const Touch& other) {
    return glm::distance(one.position, other.position) -
           glm::distance(one.position - one.movement, other.position - other.movement);
}

// A sign belongs to what it hangs on.
SceneObject* OwnerOf(SceneObject& tapped) {
    SceneObject* owner = &tapped;
    // The search starts at the parent, so an object's own collider isn't found again, and it goes
    // on to the topmost collider.
    while (Collider* above = owner->parent() ? owner->parent()->GetAbove<Collider>() : nullptr)
        owner = &above->object();
    return owner;
}

}  // namespace

void PlayerInputManager::Started() {
    _input_mouse_down_time->SetValue({});
}

void PlayerInputManager::Update() {
    const PlayersDeed answering_him;
    const std::vector<Touch>& touches = Input::Touches();
    const bool is_wheel = Input::Wheel() != 0;
    if ((is_wheel || touches.size() == 2) && !PointerEvents::IsOverInterface()) {
        // is_wheel is asked first, so touches are only indexed when there are two of them.
        Zoom(is_wheel ? Input::Wheel() * kWheelZoom : Spread(touches[0], touches[1]) * kPinchZoom);
        if (!Input::PointerWentUp())  // two that lift at once end the press
            return;
    }
    // Press comes before the held and lifted cases, so a press that goes down and up within one
    // frame can still be released below.
    if (Input::PointerWentDown())
        Press();
    if (Input::WentDown(Key::kBack))
        AppNotices::Quit();
    if (Input::PointerIsHeld()) {
        if (_is_down || _is_zooming)
            Hold();
    } else if (_is_down && Input::PointerWentUp()) {
        if (!IsAnotherPress())
            Follow();  // in a long frame it has moved and lifted
        // The end of a pinch is no tap, nor is a finger that another window took.
        _is_dragging |= IsAnotherPress() || std::ranges::any_of(touches, &Touch::is_lost);
        Release();
    }
}

void PlayerInputManager::Zoom(float amount) {
    // Stays set until the next Press, so that whatever is left of the pinch is recognised as
    // another press.
    _is_zooming = true;
    _input_zoom_data->Raise(name(), amount);
}

void PlayerInputManager::Press() {
    const bool was_down = std::exchange(_is_down, false);
    _is_dragging = _is_zooming = false;
    _finger = Input::Touches().front().finger;
    _mouse_button_down->Raise(name());
    _input_mouse_down_time->SetValue(Clock::UtcNow());
    _pressed_at = FrameTime::Now();
    if (PointerEvents::IsOverInterface()) {
        if (was_down)  // only a finger on the interface is left
            _mouse_button_up->Raise(name());
        return;
    }

    // Set only after the interface check, so Hold and Release pass over presses that began there.
    _is_down = true;
    _mouse_down_position = Input::PointerPosition();
    _down_position = BeforeCamera(_mouse_down_position);
    _input_mouse_down_position->SetValue(GroundUnder(_mouse_down_position));
    _input_mouse_down_screen_position->SetValue({_mouse_down_position, 0});
    FindTargets(_mouse_down_position);
    if (_multi_hit && _targets->value.Count() > 0)
        _input_game_objects_selected_down->Raise(name());
}

void PlayerInputManager::Hold() {
    const bool is_another = IsAnotherPress();
    // Pressing again moves the origin to the remaining finger, which keeps the drag from jumping
    // by the distance between the two.
    if (is_another)  // it goes on as a drag, from where the finger that is left is now
        Press();
    // Press may just have found that finger on the interface and left no press open.
    if (!_is_down)
        return;
    Follow(is_another);
    // A long press is released while the finger is still down. That clears _is_down, so lifting it
    // later doesn't release a second time.
    if (!_is_dragging && !mode().disable_long_press && SecondsSincePress() > _long_click_threshold)
        Release();
}

void PlayerInputManager::Follow(bool is_drag_already) {
    const Vec2 pixel = Input::PointerPosition();
    // Once begun, a drag lasts until the release even if the finger comes back, and it is
    // announced once for each press.
    if (!_is_dragging && (is_drag_already || glm::distance(BeforeCamera(pixel), _down_position) >= _drag_threshold)) {
        _input_is_dragging->Raise(name());
        _is_dragging = true;
    }
    if (!_is_dragging)
        return;
    _drag_screen_direction->SetValue({_mouse_down_position - pixel, 0});
    // Both points are cast through the camera as it stands now; with the stored ground position,
    // the camera's own movement would count as drag. The result is the whole way since the press:
    // from ground x 3 to x 1 gives 2.
    _drag_direction->SetValue(GroundUnder(_mouse_down_position) - GroundUnder(pixel));
    _input_drag_data->Raise(name(), _drag_direction->Value());
}

bool PlayerInputManager::IsAnotherPress() const {
    return _is_zooming || Input::Touches().front().finger != _finger;
}

void PlayerInputManager::Release() {
    _is_down = false;
    _mouse_button_up->Raise(name());
    // A drag ends here: the button's release has been told, but no tap follows.
    if (std::exchange(_is_dragging, false))
        return;

    if (_target && !_target->awake())  // it has gone to its pool since the press
        _target = nullptr;
    // IsSameAgain stands first because it also records this tap for the next comparison; behind
    // IsDoubleTap it would often be skipped. The second tap of a double tap on the same thing is
    // dropped.
    if (IsSameAgain() && PointerEvents::IsDoubleTap())
        return;
    const bool has_target = _multi_hit ? _targets->value.Count() > 0 : bool(_target);
    if (!has_target) {
        if (mode().close_on_null_target)
            _close_other_exclusive_canvas_groups->Raise(name(), {});
        return;
    }
    const Ref<WorldClickCollider> clicked = _target ? _target->Get<WorldClickCollider>() : nullptr;
    // Length is judged before _multi_hit, so a long press reports the single _target in both
    // modes.
    if (SecondsSincePress() >= _long_click_threshold) {
        _input_game_object_deselected_long_data->Raise(name(), _target);
        if (clicked)
            clicked->OnLongClick();
    } else if (_multi_hit) {
        _input_game_objects_selected_up->Raise(name());
    } else {
        if (_input_game_object_deselected)
            for (GameEvent* channel : _input_game_object_deselected->value)
                channel->Raise(name());
        _input_game_object_deselected_short_data->Raise(name(), _target);
        if (clicked)
            clicked->OnShortClick();
    }
}

// Also what lies behind a sign that has gone with the last tap.
bool PlayerInputManager::IsSameAgain() {
    const Ref<SceneObject> owner = _target ? OwnerOf(*_target) : nullptr;
    // Has to be worked out before the two fields are overwritten below.
    const bool sign_has_gone = _last_owner && _last_owner->awake() && !(_last_target && _last_target->awake());
    const bool is_sign = owner != _target;
    _last_target = _target;
    // A sign and the plant it hangs on share an owner, so tapping one after the other counts as
    // the same. If the last target has gone while its owner is still awake, anything but another
    // sign counts too.
    return std::exchange(_last_owner, owner) == owner || (sign_has_gone && !is_sign);
}

// --- What is under the finger

void PlayerInputManager::FindTargets(Vec2 pixel) {
    // No more than 20 hits are considered for a press.
    std::array<RayHit, 20> buffer;
    const auto hits = FindUnderFinger(_main_camera->RayThrough(pixel), _max_raycast_distance, mode(), buffer);
    _target = nullptr;
    if (_multi_hit)
        _targets->value.Clear();
    if (IsBlocked(hits))
        return _input_hit_blocked_layer->Raise(name());
    // Every successful Meets replaces _target, so the order counts: the mode's layers come last
    // and win, and where they meet nothing, a permissive hit stays the target.
    Meets(hits, mode().layers);
    if (_multi_hit)
        for (LayerSet layers : mode().layers)
            for (const RayHit& hit : hits)
                if (layers.Contains(hit.collider->body().layer()))
                    _targets->value.Add(hit.collider->object());
}

bool PlayerInputManager::IsBlocked(std::span<const RayHit> hits) {
    // Both checks have to run, because a permissive hit lifts the block and takes the blocker's
    // place as target.
    const bool is_stopped = Meets(hits, mode().blocking_layers);
    return !Meets(hits, mode().permissive_layers) && is_stopped;
}

bool PlayerInputManager::Meets(std::span<const RayHit> hits, const std::vector<LayerSet>& layer_sets) {
    // The order of the layer sets outranks that of the hits: if the first hit is on the second set
    // and the second hit on the first set, the second hit becomes the target.
    for (LayerSet layers : layer_sets)
        for (const RayHit& hit : hits)
            if (layers.Contains(hit.collider->body().layer())) {
                _target = hit.collider->object();
                return true;
            }
    return false;
}

Vec3 PlayerInputManager::GroundUnder(Vec2 pixel) const {
    RayHit hit;
    const int count =
        Physics::CastRay(_main_camera->RayThrough(pixel), _max_raycast_distance, {&hit, 1}, _ground_layer);
    // A ray that meets no ground within _max_raycast_distance yields this fixed point, and callers
    // aren't told of the miss.
    return count > 0 ? hit.point : Vec3(0, 0, -1);
}

Vec3 PlayerInputManager::BeforeCamera(Vec2 pixel) const {
    return _main_camera->ScreenToWorld({pixel, kDragDepth});
}

double PlayerInputManager::SecondsSincePress() const {
    return FrameTime::Now() - _pressed_at;
}

const InteractionMode& PlayerInputManager::mode() const {
    return *_current_interaction_mode->value;
}

void PlayerInputManager::OutputHits(std::span<const RayHit> hits) const {
    // Gathered first, so that the log gets one message with a line for each hit.
    std::string lines;
    for (size_t i = 0; i < hits.size(); ++i)
        lines += Format("{0} {1}\n", int(i), hits[i].collider->name());
    Log::Message(lines, this);
}
