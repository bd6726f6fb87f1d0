// Places, directions, colours and boxes. x points right, y up, z forward; the ground lies at y = 0.
#pragma once

#include <cstdint>
#include <string_view>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Int2 = glm::ivec2;
using Mat4 = glm::mat4;
using Quat = glm::quat;

inline constexpr Quat kNoRotation{1, 0, 0, 0};

// As in the data: sRGB, 0 to 1. Brighter than 1 is allowed.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    // Hex(0xFFBE46) is the accent colour.
    static constexpr Color Hex(uint32_t rgb, float alpha = 1) {
        return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
    }
    // "#RRGGBB", "#RRGGBBAA" or one of the few names that texts use; false leaves the colour as it was.
    static bool Parse(std::string_view text, Color& color);

    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    Vec4 AsVec4() const { return {r, g, b, a}; }
    // As the graphics card takes it: a byte for each part, r in the lowest, cut to 0 to 1.
    uint32_t Packed() const;
    // Tints one with the other.
    Color operator*(const Color& tint) const { return {r * tint.r, g * tint.g, b * tint.b, a * tint.a}; }
    bool operator==(const Color&) const = default;
};

Color Lerp(const Color& from, const Color& to, float t);

// A rectangle along the axes; y points up.
struct Rect {
    Vec2 min{0};
    Vec2 max{0};

    static constexpr Rect Around(Vec2 center, Vec2 size) { return {center - size * 0.5f, center + size * 0.5f}; }
    Vec2 Size() const { return max - min; }
    Vec2 Center() const { return (min + max) * 0.5f; }
    bool Contains(Vec2 point) const;
    // Empty, with its max below its min, where they do not meet.
    Rect Overlap(const Rect& other) const { return {glm::max(min, other.min), glm::min(max, other.max)}; }
    bool IsEmpty() const { return max.x <= min.x || max.y <= min.y; }
    bool operator==(const Rect&) const = default;
};

// A box along the axes, as its centre and half its size.
struct Box {
    Vec3 center{0};
    Vec3 half{0};

    Vec3 Min() const { return center - half; }
    Vec3 Max() const { return center + half; }
    bool Contains(Vec3 point) const;
    bool Overlaps(const Box& other) const;
    Box Union(const Box& other) const;
    static Box Between(Vec3 one_corner, Vec3 other_corner);
    bool operator==(const Box&) const = default;
};

struct Ray {
    Vec3 origin{0};
    Vec3 direction{0};  // of length 1, or 0 for none
    Vec3 At(float distance) const { return origin + direction * distance; }
};

// Zero when the direction is too short to have one.
Vec3 Normalized(Vec3 direction);

// Degrees, turned about z, then x, then y. A positive x looks down, a positive y turns right.
Quat FromEuler(Vec3 degrees);
// Each angle in [0, 360).
Vec3 ToEuler(const Quat& rotation);
// The rotation whose forward is this direction; none for a direction of no length.
Quat LookRotation(Vec3 forward, Vec3 up = {0, 1, 0});
