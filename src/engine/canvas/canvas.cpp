#include "engine/canvas/canvas.h"

#include <algorithm>

#include "engine/device/window.h"

namespace {

std::vector<ScreenCanvas*> on_screen;

}  // namespace

float Canvas::scale_factor() const {
    auto* screen = object().GetAbove<ScreenCanvas>();
    return screen ? screen->object().local_scale().x : 1;
}

// --- On the screen

Rectangle& ScreenCanvas::New(std::string name, SceneObject* parent, int order) {
    auto& canvas = SceneObject::New(std::move(name), parent).Add<ScreenCanvas>();
    canvas.order_ = order;
    return canvas.rectangle();
}

ScreenCanvas::ScreenCanvas() {
    FillWindow();
}

void ScreenCanvas::FillWindow() {
    Vec2 pixels = glm::max(Vec2(Window::Size()), Vec2(1));
    float scale = std::min(pixels.x / kLeastSize.x, pixels.y / kLeastSize.y);
    object().SetLocalScale(scale);
    rectangle().SetSize(pixels / scale);
    rectangle().SetAnchoredPosition(pixels * 0.5f);
}

void ScreenCanvas::Enabled() {
    on_screen.push_back(this);
    FillWindow();
}

void ScreenCanvas::Disabled() {
    std::erase(on_screen, this);
}

void ScreenCanvas::FollowWindow() {
    static Int2 followed;
    if (followed == Window::Size())
        return;
    followed = Window::Size();
    for (ScreenCanvas* canvas : on_screen)
        canvas->FillWindow();
}

// --- What concerns all that lies below

void CanvasGroup::SetAlpha(float alpha) {
    if (alpha == alpha_)
        return;
    alpha_ = alpha;
    rectangle().Changed();
}
