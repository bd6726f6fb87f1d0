/*
 * Keeps two lists of working canvases, one for the world and one for the screen, which canvases
 * join when enabled and leave when disabled. The world list is sorted on request, because
 * distances change with the eye; the screen list is kept in order by inserting at the right place.
 * Screen canvases also scale themselves to the window, and groups and masks report changes through
 * their rectangle.
 */
#include "engine/canvas/canvas.h"

#include <algorithm>

#include "engine/device/input.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scenes.h"

namespace {

std::vector<Canvas*> in_world;
std::vector<ScreenCanvas*> on_screen;

// Its scene, then its place among the children at each step down to it.
std::vector<int> PlaceInTree(const SceneObject& object) {
    // Collected upwards and then reversed, so comparing two places decides at the highest step
    // where they differ. A parent's place is the beginning of its child's and so comes before it.
    // An object below no scene root gets the number after the last scene.
    std::vector<int> place;
    for (const SceneObject* step = &object; step; step = step->parent())
        place.push_back(step->SiblingIndex());
    const auto& scenes = Scenes::Roots();
    auto scene = std::find_if(scenes.begin(), scenes.end(), [&](SceneObject* scene) { return object.IsBelow(*scene); });
    place.push_back(int(scene - scenes.begin()));
    std::reverse(place.begin(), place.end());
    return place;
}

}  // namespace

float Canvas::scale_factor() const {
    return object().GetAbove<ScreenCanvas>() ? ScreenCanvas::PixelsPerUnit() : 1;
}

// --- In the world

const std::vector<Canvas*>& Canvas::InWorld(Vec3 eye) {
    auto distance = [&](Canvas* canvas) { return glm::distance(canvas->object().position(), eye); };
    auto lies_below = [&](Canvas* a, Canvas* b) {
        return a->order != b->order ? a->order < b->order : distance(a) > distance(b);
    };
    // With equal order, a canvas 5 units away comes before one 2 units away; one with a higher
    // order follows both. The check saves sorting when nothing has changed places.
    if (!std::is_sorted(in_world.begin(), in_world.end(), lies_below))
        std::sort(in_world.begin(), in_world.end(), lies_below);
    return in_world;
}

Ray Canvas::RayThrough(Vec2 pixel, const Camera* camera) {
    constexpr float kBeforeAll = -10000;  // also before what stands out from the screen
    return camera ? camera->RayThrough(pixel) : Ray{Vec3(pixel, kBeforeAll), Vec3(0, 0, 1)};
}

void Canvas::Enabled() {
    if (!rectangle().parent())
        in_world.push_back(this);
}

void Canvas::Disabled() {
    std::erase(in_world, this);
}

// --- On the screen

Rectangle& ScreenCanvas::New(std::string name, SceneObject* parent, int order) {
    SceneObject& object = SceneObject::New(std::move(name), parent);
    // Switched off while it is set up: Enabled() reads the order to find its place in the list, so
    // the order must be there first.
    object.SetActive(false);
    auto& canvas = object.Add<ScreenCanvas>();
    canvas.order = order;
    object.SetActive(true);
    return canvas.rectangle();
}

ScreenCanvas::ScreenCanvas() {
    FillWindow();
}

float ScreenCanvas::PixelsPerUnit() {
    // The tighter side decides. A window of 540 x 1920 pixels gives min(0.5, 1) = 0.5, hence 1080
    // x 3840 units. The lower limit keeps FillWindow() from dividing by zero when the window has
    // no size.
    Vec2 scale = Vec2(Window::Size()) / kLeastSize;
    return std::max(std::min(scale.x, scale.y), 0.01f);
}

void ScreenCanvas::FillWindow() {
    filled_ = Window::Size();
    Vec2 pixels = filled_;
    object().SetLocalScale(Vec3(mirrored_ ? -1 : 1, 1, 1) * PixelsPerUnit());
    rectangle().At(Spot::kCenter, pixels / PixelsPerUnit(), pixels * 0.5f);
}

void ScreenCanvas::SetMirrored(bool mirrored) {
    mirrored_ = mirrored;
    FillWindow();
}

const std::vector<ScreenCanvas*>& ScreenCanvas::InOrder() {
    return on_screen;
}

void ScreenCanvas::Enabled() {
    FillWindow();
    auto place = PlaceInTree(object());
    // Goes before the first canvas that lies over it. Order and place are read only now: changing
    // them later doesn't move it until it is enabled again.
    auto lies_over = [&](ScreenCanvas* other) {
        return other->order != order ? other->order > order : PlaceInTree(other->object()) > place;
    };
    on_screen.insert(std::find_if(on_screen.begin(), on_screen.end(), lies_over), this);
}

void ScreenCanvas::Disabled() {
    std::erase(on_screen, this);
}

void ScreenCanvas::FollowWindow() {
    for (ScreenCanvas* canvas : on_screen)
        if (canvas->filled_ != Window::Size())
            canvas->FillWindow();
}

// --- What concerns all that lies below

void CanvasGroup::SetAlpha(float alpha) {
    // Without a real change nothing is reported, so nothing is gathered anew for it.
    if (alpha == alpha_)
        return;
    alpha_ = alpha;
    rectangle().Changed();
}

void CanvasGroup::GiveTimeToSee() {
    interactable_from = PlayersDeed::IsGoingOn() ? 0 : FrameTime::Now() + 1;
}

bool CanvasGroup::LeaveInteractable(const SceneObject& object) {
    for (const SceneObject* step = &object; step; step = step->parent())
        if (auto* rectangle = Rectangle::Of(*step))
            if (CanvasGroup* group = rectangle->Find<CanvasGroup>(); group && !group->interactable)
                return false;
    return true;
}

void Mask::SetCorner(float radius) {
    corner_ = radius;
    rectangle().Changed();
}
