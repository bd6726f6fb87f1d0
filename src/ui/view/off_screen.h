// Where things of the world are on the screen, and where an arrow goes that points at one outside of it.
#pragma once

#include <optional>
#include <vector>

#include "engine/canvas/rectangle.h"

class Camera;
class Canvas;

// Places on the screen count from the lower left corner; z is the depth, negative behind the camera.
namespace OffScreen {

Vec3 GetScreenPosition(const Camera& camera, Vec3 target_position);                        // in pixels
Vec3 GetScreenPosition(const Camera& camera, Vec3 target_position, const Canvas& canvas);  // in its units

bool IsTargetVisible(Vec3 screen_position);
// The margins are left out.
bool IsVisibleWithinBounds(Vec3 screen_position, const Margins& padding);
bool IsVisibleWithinBounds(Vec3 screen_position, const Canvas& canvas, const Margins& padding);
// For the player, while cards of that size, in canvas units, lie over the edges.
bool IsWithinReach(Vec3 target_position, const Margins& covered);
// Where the view has to go for him to see one of these: to the nearest, unless one is within reach.
std::optional<Vec3> NearestOutOfReach(const std::vector<Vec3>& places, Vec3 from, const Margins& covered);

// How far the buttons around this pixel have to move, in canvas units, so that all of them lie in the bounds. `buttons`
// is the room that they take, seen from the pixel. What leaves the screen takes them along.
Vec2 ShiftIntoBounds(const Camera& camera, Vec2 pixel, const Rect& buttons, const Rectangle& bounds);

struct Indicator {
    Vec3 position;  // on the edge of the bounds, inside the margin of that edge
    float angle;    // radians, from the x axis on
};
// The bounds are half the width and half the height around the centre.
Indicator GetPositionAndAngleForIndicator(Vec3 screen_position, Vec3 screen_center, Vec2 screen_bounds,
                                          const Margins& padding);
// Degrees: 0 points up, -90 to the right.
float GetAngleRelativeToPosition(Vec3 screen_position, Vec3 target_position);

}  // namespace OffScreen
