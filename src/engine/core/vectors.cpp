/*
 * Reads, packs and blends colours, tests rectangles and boxes, and turns angles and directions
 * into rotations. FromEuler and ToEuler belong together: the second picks its angles out of the
 * matrix that the first one's order of turns produces, so a change to that order must be made in
 * both. Union goes through corners, which Between turns back into a centre and half a size.
 */
#include "engine/core/vectors.h"

#include <cmath>

#include <glm/gtc/constants.hpp>

namespace {

int HexDigit(char c) {
    if (c >= '0' && c <= '9')
        return c - '0';
    if (c >= 'a' && c <= 'f')
        return c - 'a' + 10;
    if (c >= 'A' && c <= 'F')
        return c - 'A' + 10;
    return -1;
}

struct NamedColor {
    std::string_view name;
    uint32_t rgb;
};
constexpr NamedColor kNamedColors[] = {
    {"black", 0x000000},  {"blue", 0x4A78C8}, {"green", 0x52754D}, {"orange", 0xE89339},
    {"purple", 0x8A5FC0}, {"red", 0xD85F4B},  {"white", 0xFFFFFF}, {"yellow", 0xFFBE46},
};

}  // namespace

bool Color::Parse(std::string_view text, Color& color) {
    for (const NamedColor& named : kNamedColors)
        if (named.name == text) {
            color = Hex(named.rgb);
            return true;
        }
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#')
        return false;
    // Alpha stays 1 when the text has only six digits. The parts are gathered here first, so that
    // a bad digit near the end leaves the caller's colour alone.
    float parts[4] = {0, 0, 0, 1};
    for (size_t i = 1; i < text.size(); i += 2) {
        int high = HexDigit(text[i]), low = HexDigit(text[i + 1]);
        if (high < 0 || low < 0)
            return false;
        parts[i / 2] = float(high * 16 + low) / 255;
    }
    color = {parts[0], parts[1], parts[2], parts[3]};
    return true;
}

uint32_t Color::Packed() const {
    // Adding 0.5 rounds to the nearest byte: a part of 0.5 gives 127.5 + 0.5, so 128.
    auto byte = [](float part) { return uint32_t(glm::clamp(part, 0.0f, 1.0f) * 255 + 0.5f); };
    return byte(r) | byte(g) << 8 | byte(b) << 16 | byte(a) << 24;
}

Color Lerp(const Color& from, const Color& to, float t) {
    return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
            from.a + (to.a - from.a) * t};
}

bool Rect::Contains(Vec2 point) const {
    // The edges count as inside, so a rectangle of no size still contains its one point, though
    // IsEmpty is true for it.
    return glm::all(glm::lessThanEqual(min, point)) && glm::all(glm::lessThanEqual(point, max));
}

bool Box::Contains(Vec3 point) const {
    return glm::all(glm::lessThanEqual(glm::abs(point - center), half));
}

bool Box::Overlaps(const Box& other) const {
    // Boxes meet when their centres are no further apart on each axis than both halves together.
    // Touching counts: centres at 0 and 2 with halves of 1 overlap.
    return glm::all(glm::lessThanEqual(glm::abs(other.center - center), half + other.half));
}

Box Box::Union(const Box& other) const {
    return Between(glm::min(Min(), other.Min()), glm::max(Max(), other.Max()));
}

Box Box::Between(Vec3 one_corner, Vec3 other_corner) {
    // Any two opposite corners will do, as abs keeps the half size from going negative.
    return {(one_corner + other_corner) * 0.5f, glm::abs(other_corner - one_corner) * 0.5f};
}

Vec3 Normalized(Vec3 direction) {
    float length = glm::length(direction);
    return length < 0.00001f ? Vec3(0) : direction / length;
}

Quat FromEuler(Vec3 degrees) {
    Vec3 r = glm::radians(degrees);
    // The rightmost turn acts first.
    return glm::angleAxis(r.y, Vec3(0, 1, 0)) * glm::angleAxis(r.x, Vec3(1, 0, 0)) * glm::angleAxis(r.z, Vec3(0, 0, 1));
}

Vec3 ToEuler(const Quat& rotation) {
    glm::mat3 m = glm::mat3_cast(rotation);  // m[column][row]
    // For the order of turns in FromEuler this entry is minus the sine of x.
    float sine = -m[2][1];
    Vec3 r;
    if (std::abs(sine) > 0.99999f) {  // looking straight up or down: the turn about z is part of the one about y
        r = {std::copysign(glm::half_pi<float>(), sine), std::atan2(-m[0][2], m[0][0]), 0};
    } else {
        // Both entries in each atan2 carry the cosine of x as a factor. It cancels out here, but
        // near 90 degrees it would leave almost nothing to measure, hence the other branch. That
        // branch also keeps a sine rounded to just above 1 away from asin.
        r = {std::asin(sine), std::atan2(m[2][0], m[2][2]), std::atan2(m[0][1], m[1][1])};
    }
    Vec3 degrees = glm::degrees(r);
    for (int i = 0; i < 3; ++i) {
        if (degrees[i] < 0)
            degrees[i] += 360;
        // A tiny negative angle such as -0.000001 becomes exactly 360 in a float once 360 is
        // added.
        if (degrees[i] >= 360)
            degrees[i] = 0;
    }
    return degrees;
}

Quat LookRotation(Vec3 forward, Vec3 up) {
    Vec3 z = Normalized(forward);
    if (z == Vec3(0))
        return kNoRotation;
    Vec3 x = Normalized(glm::cross(up, z));
    // `up` has no length or runs along the view, so another one is chosen. Looking straight up
    // takes -z and straight down takes +z, and x comes out as (1, 0, 0) both times.
    if (x == Vec3(0))
        x = Normalized(glm::cross(std::abs(z.y) > 0.9f ? Vec3(0, 0, -z.y) : Vec3(0, 1, 0), z));
    // The middle axis is worked out anew, because the given `up` need not stand at a right angle
    // to forward.
    return glm::normalize(glm::quat_cast(glm::mat3(x, glm::cross(z, x), z)));
}
