/*
 * Turns wheel, touches and pointer into a view of the ground. The view is a middle point and a
 * distance; dragging, zooming and flights change these through LookAt and SetDistance, and Place
 * derives the camera's position and tilt from them. Started reads both from where the camera
 * stands, so it must be placed by then.
 */
#include "showroom/hand.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/pointer_events.h"
#include "engine/device/app_notices.h"
#include "engine/device/input.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"

namespace {

constexpr float kLeastDrag = 12;  // canvas units
constexpr float kZoomOfWheel = 1.5f;
constexpr float kSteepness = 55, kSteepnessFromFar = 72;  // degrees
constexpr float kFar = 100;
constexpr float kLandReach = 80;

}  // namespace

void Hand::Started() {
    camera_ = object().Get<Camera>();
    middle_ = GroundAt(Vec2(camera_->Area().width, camera_->Area().height) * 0.5f);
    distance_ = glm::distance(middle_, object().position());
}

void Hand::Update() {
    if (Input::WentDown(Key::kBack))
        AppNotices::Quit();
    if (Input::Wheel() != 0)
        Zoom(std::exp(-Input::Wheel() * kZoomOfWheel));
    const auto& touches = Input::Touches();
    if (touches.size() == 2) {
        const Vec2 way = touches[0].position - touches[1].position;
        // Undoes this frame's movements to get the earlier gap. Fingers going from 100 to 200
        // pixels apart give 0.5, which halves the distance.
        const Vec2 old_way = way - touches[0].movement + touches[1].movement;
        Zoom(glm::length(old_way) / std::max(glm::length(way), 1.0f));
        is_down_ = false;
    } else {
        Drag();
    }
}

void Hand::Drag() {
    const Vec2 finger = Input::PointerPosition();
    if (Input::PointerWentDown() && !PointerEvents::IsOverInterface()) {
        is_down_ = true;
        is_dragging_ = false;
        pressed_at_ = finger;
        held_ = GroundAt(finger);
    }
    if (!is_down_)
        return;
    flight_.Kill();
    // Stays set until the next press, so a finger that returns to its start does not tap.
    is_dragging_ |= glm::distance(finger, pressed_at_) > kLeastDrag * ScreenCanvas::PixelsPerUnit();
    // Moves the middle by as much as the held ground has slipped from under the finger.
    if (is_dragging_)
        LookAt(middle_ + held_ - GroundAt(finger));
    if (!Input::PointerIsHeld()) {
        is_down_ = false;
        if (!is_dragging_)
            Tap();
    }
}

void Hand::Tap() {
    std::array<RayHit, 1> hit;
    if (Physics::CastRay(camera_->RayThrough(pressed_at_), 2 * farthest, hit))
        tapped(hit[0].collider->object(), hit[0].point);
}

void Hand::Zoom(float factor) {
    if (!PointerEvents::IsOverInterface())
        SetDistance(distance_ * factor);
}

void Hand::LookAt(Vec3 point) {
    middle_ = glm::clamp(Vec3(point.x, 0, point.z), Vec3(-kLandReach), Vec3(kLandReach));
    Place();
}

void Hand::SetDistance(float distance) {
    distance_ = std::clamp(distance, nearest, farthest);
    Place();
}

void Hand::FlyTo(Vec3 point, float distance) {
    flight_.Kill();
    flight_ = Sequence()
                  .Append(Tweens::Value(*this, &Hand::middle_, &Hand::LookAt, point, 1))
                  .Join(Tweens::Value(*this, &Hand::distance_, &Hand::SetDistance, distance, 1))
                  .Eased(Ease::kInOutSine);
}

// From far away one looks down more steeply, so that the land still fills the screen.
void Hand::Place() {
    // 0 up to a distance of 34, 1 from 100 on: at 67 it is 0.5, a tilt of 63.5 degrees.
    const float far = std::clamp((distance_ - 34) / (kFar - 34), 0.0f, 1.0f);
    object().SetEuler({glm::mix(kSteepness, kSteepnessFromFar, far), object().euler().y, 0});
    object().SetPosition(middle_ - object().forward() * distance_);
}

Vec3 Hand::GroundAt(Vec2 pixel) const {
    const Ray ray = camera_->RayThrough(pixel);
    // The lower bound keeps rays along or above the horizon from dividing by zero or pointing
    // backwards.
    return ray.At(ray.origin.y / std::max(-ray.direction.y, 0.01f));
}
