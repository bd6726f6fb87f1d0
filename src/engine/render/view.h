// What a camera sees, as numbers: the way from the world to the pixels, and back.
#pragma once

#include <array>

#include "engine/core/vectors.h"

// A part of the screen, from the lower left. In pixels, unless something else is said.
struct ScreenArea {
    float x = 0, y = 0, width = 0, height = 0;
    bool operator==(const ScreenArea&) const = default;
};

struct View {
    Vec3 position{0};
    Quat rotation = kNoRotation;
    bool orthographic = false;
    float half_height = 5;     // orthographic: from the middle to the upper edge, in world units
    float field_of_view = 40;  // else: from the lower to the upper edge, in degrees
    float nearest = 0.3f, farthest = 200;
    ScreenArea area;

    float Aspect() const { return area.height > 0 ? area.width / area.height : 1; }

    // Screen points are pixels from the lower left of the screen; view points go from 0 to 1 across the area. Their z
    // is the depth in front of the camera, negative behind it.
    Vec3 WorldToScreen(Vec3 point) const;
    Vec3 ScreenToWorld(Vec3 point) const;
    Vec3 WorldToView(Vec3 point) const;
    Vec3 ViewToWorld(Vec3 point) const;
    Ray RayThrough(Vec2 pixel) const;

    Mat4 ToClip() const;  // for OpenGL
    bool operator==(const View&) const = default;
};

// The space that a view shows, as planes that look inwards.
struct Frustum {
    explicit Frustum(const Mat4& to_clip);
    bool Meets(Vec3 center, float radius) const {
        for (const Vec4& plane : planes)
            if (plane.x * center.x + plane.y * center.y + plane.z * center.z + plane.w < -radius)
                return false;
        return true;
    }
    std::array<Vec4, 6> planes;
};
