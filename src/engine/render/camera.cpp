/*
 * Turns a camera component into a view for drawing, and keeps the list of working cameras from
 * which the base is chosen. A camera that is switched off and on again goes to the end of the
 * list, so another may become the base.
 */
#include "engine/render/camera.h"

#include <algorithm>

#include "engine/device/window.h"
#include "engine/render/drawing.h"

namespace {

std::vector<Camera*> cameras;  // those that work, in the order in which they began

}  // namespace

// Worked out from the window at each call, so it follows a change of size: the right half of a
// 1280 x 720 window gives 640, 0, 640, 720.
ScreenArea Camera::Area() const {
    Vec2 screen = Window::Size();
    return {part.x * screen.x, part.y * screen.y, part.width * screen.x, part.height * screen.y};
}

View Camera::view() const {
    return {.position = object().position(),
            .rotation = object().rotation(),
            .orthographic = orthographic,
            .half_height = half_height,
            .field_of_view = field_of_view,
            .nearest = nearest,
            .farthest = farthest,
            .area = Area()};
}

Pixels Camera::TakePicture(int width, int height, Color background) const {
    return Drawing::TakePicture(*this, width, height, background);
}

Camera* Camera::Base() {
    auto base = std::find_if(cameras.begin(), cameras.end(), [](Camera* camera) { return !camera->is_overlay; });
    return base == cameras.end() ? nullptr : *base;
}

void Camera::Enabled() {
    cameras.push_back(this);
}

void Camera::Disabled() {
    std::erase(cameras, this);
}
