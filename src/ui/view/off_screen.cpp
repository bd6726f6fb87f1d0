/*
 * Tells whether places in the world are in sight, and where to put buttons and indicators so that
 * they stay on the screen. A place is first turned into a screen position, in pixels or in canvas
 * units, and then tested against borders in the same unit. Nothing is kept between calls, but
 * IsWithinReach needs a main camera.
 */
#include "ui/view/off_screen.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "ui/view/cameras.h"

namespace {

bool IsInside(Vec3 place, Vec2 size, const Margins& padding) {
    // A depth of 0 or less isn't in front of the camera, and a place exactly on the border counts
    // as outside.
    return place.z > 0 && place.x > padding.left && place.x < size.x - padding.right && place.y > padding.bottom &&
           place.y < size.y - padding.top;
}

}  // namespace

Vec3 OffScreen::GetScreenPosition(const Camera& camera, Vec3 target_position) {
    return camera.WorldToScreen(target_position);
}

Vec3 OffScreen::GetScreenPosition(const Camera& camera, Vec3 target_position, const Canvas& canvas) {
    // From pixels to canvas units: at a scale factor of 2, pixel 400 becomes 200.
    Vec3 place = camera.WorldToScreen(target_position) / canvas.scale_factor();
    if (canvas.object().scale().x < 0)  // mirrored
        place.x = canvas.rectangle().width() - place.x;
    return place;
}

bool OffScreen::IsTargetVisible(Vec3 screen_position) {
    return IsInside(screen_position, Window::Size(), 0);
}

bool OffScreen::IsVisibleWithinBounds(Vec3 screen_position, const Margins& padding) {
    return IsInside(screen_position, Window::Size(), padding);
}

bool OffScreen::IsVisibleWithinBounds(Vec3 screen_position, const Canvas& canvas, const Margins& padding) {
    return IsInside(screen_position, Vec2(Window::Size()) / canvas.scale_factor(), padding);
}

bool OffScreen::IsWithinReach(Vec3 target_position, const Margins& covered) {
    // The margins come in canvas units, while the position below is in pixels: at 2 pixels per
    // unit, a margin of 50 covers 100.
    const float unit = ScreenCanvas::PixelsPerUnit();
    return IsVisibleWithinBounds(
        GetScreenPosition(*CameraController::Main(), target_position),
        {covered.left * unit, covered.top * unit, covered.right * unit, covered.bottom * unit});
}

std::optional<Vec3> OffScreen::NearestOutOfReach(const std::vector<Vec3>& places, Vec3 from, const Margins& covered) {
    // A single place within reach is enough for no answer.
    if (places.empty() || std::ranges::any_of(places, [&](Vec3 place) { return IsWithinReach(place, covered); }))
        return {};
    return std::ranges::min(places, {}, [=](Vec3 place) { return glm::distance(place, from); });
}

Vec2 OffScreen::ShiftIntoBounds(const Camera& camera, Vec2 pixel, const Rect& buttons, const Rectangle& bounds) {
    const ScreenArea screen = camera.Area();
    const Vec2 first(screen.x, screen.y), last = first + Vec2(screen.width, screen.height);
    const Vec2 beyond(150 * ScreenCanvas::PixelsPerUnit());  // of something large only one side may be in sight
    const Vec2 middle = bounds.FromPointer(glm::clamp(pixel, first - beyond, last + beyond));
    // The corner with the smallest coordinates, seen from the pivot: a size of 800 by 600 with a
    // centred pivot gives (-400, -300).
    const Vec2 corner = -bounds.pivot() * bounds.size();
    // With x from -400 to 400 and buttons from -50 to 50, a middle at 380 is held at 350, a shift
    // of -30. The lower limit is applied last, so it wins when the buttons don't fit.
    return glm::max(glm::min(middle, corner + bounds.size() - buttons.max), corner - buttons.min) - middle;
}

OffScreen::Indicator OffScreen::GetPositionAndAngleForIndicator(Vec3 screen_position, Vec3 screen_center,
                                                                Vec2 screen_bounds, const Margins& padding) {
    Vec3 way = screen_position - screen_center;
    if (way.z < 0) {  // behind the camera all is mirrored
        way.x = -way.x;
        way.y = -way.y;
    }
    const float angle = std::atan2(way.y, way.x), slope = std::tan(angle);
    // The bounds are half sizes, measured from the centre. With (900, 500), a way of (300, 100)
    // meets the right edge at height 300. A way of (100, 200) would meet it at 1800, so the top
    // edge is taken instead, at x 250.
    Vec2 place = way.x > 0 ? Vec2(screen_bounds.x - padding.right, screen_bounds.x * slope)
                           : Vec2(padding.left - screen_bounds.x, -screen_bounds.x * slope);
    if (place.y > screen_bounds.y)
        place = {screen_bounds.y / slope, screen_bounds.y - padding.top};
    else if (place.y < -screen_bounds.y)
        place = {-screen_bounds.y / slope, padding.bottom - screen_bounds.y};
    // The angle is in radians, 0 to the right, and taken after the mirroring.
    return {screen_center + Vec3(place, 0), angle};
}

float OffScreen::GetAngleRelativeToPosition(Vec3 screen_position, Vec3 target_position) {
    const Vec3 way = target_position - screen_position;
    // In degrees, with 0 for straight up: a target directly above gives 90 - 90 = 0, one to the
    // right -90.
    return glm::degrees(std::atan2(way.y, way.x)) - 90;
}
