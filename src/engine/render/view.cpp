/*
 * Takes points through the camera's own space: position and rotation are undone, then x and y are
 * divided by the extent seen at their depth. The ways back undo this in reverse order, and z
 * carries the depth throughout.
 */
#include "engine/render/view.h"

#include <glm/gtc/matrix_access.hpp>
#include <glm/gtc/matrix_transform.hpp>

namespace {

// Half the height of what is seen at this depth.
float HalfHeightAt(const View& view, float depth) {
    // In perspective it grows with depth: 40 degrees at depth 10 give 10 * tan(20°), about 3.64.
    return view.orthographic ? view.half_height : depth * std::tan(glm::radians(view.field_of_view) / 2);
}

}  // namespace

Vec3 View::WorldToView(Vec3 point) const {
    Vec3 seen = glm::conjugate(rotation) * (point - position);
    float half = HalfHeightAt(*this, seen.z);
    // In perspective the extent is zero at the camera itself, and the division below needs another
    // number.
    if (std::abs(half) < 1e-6f)
        half = 1e-6f;
    return {0.5f + 0.5f * seen.x / (half * Aspect()), 0.5f + 0.5f * seen.y / half, seen.z};
}

Vec3 View::ViewToWorld(Vec3 point) const {
    float half = HalfHeightAt(*this, point.z);
    Vec3 seen((point.x * 2 - 1) * half * Aspect(), (point.y * 2 - 1) * half, point.z);
    return position + rotation * seen;
}

Vec3 View::WorldToScreen(Vec3 point) const {
    Vec3 seen = WorldToView(point);
    return {area.x + seen.x * area.width, area.y + seen.y * area.height, seen.z};
}

Vec3 View::ScreenToWorld(Vec3 point) const {
    return ViewToWorld({(point.x - area.x) / area.width, (point.y - area.y) / area.height, point.z});
}

Ray View::RayThrough(Vec2 pixel) const {
    // Depth nearest puts the start on the near plane; orthographic rays are all parallel.
    Vec3 start = ScreenToWorld({pixel, nearest});
    return {start, Normalized(orthographic ? rotation * Vec3(0, 0, 1) : start - position)};
}

Mat4 View::ToClip() const {
    Mat4 to_view = glm::mat4_cast(glm::conjugate(rotation)) * glm::translate(Mat4(1), -position);
    float half_width = half_height * Aspect();
    return (orthographic ? glm::orthoLH_NO(-half_width, half_width, -half_height, half_height, nearest, farthest)
                         : glm::perspectiveLH_NO(glm::radians(field_of_view), Aspect(), nearest, farthest)) *
           to_view;
}

Frustum::Frustum(const Mat4& to_clip) {
    Vec4 x = glm::row(to_clip, 0), y = glm::row(to_clip, 1), z = glm::row(to_clip, 2), w = glm::row(to_clip, 3);
    // Inside means -w <= x <= w, likewise for y and z, so each plane is a sum or difference of
    // rows.
    planes = {w + x, w - x, w + y, w - y, w + z, w - z};
    // With normals of length 1 a plane yields distances, which Meets compares with a radius.
    for (Vec4& plane : planes)
        plane /= glm::length(Vec3(plane));
}
