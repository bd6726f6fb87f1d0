#include "engine/physics/shape.h"

#include <cmath>
#include <limits>

namespace {

constexpr float kTouching = 1e-4f;

// Whether there is a gap between two boxes, seen along an axis.
bool AreApart(const ColliderShape& a, const ColliderShape& b, Vec3 axis) {
    float reach = 0;
    for (int i = 0; i < 3; ++i)
        reach += std::abs(glm::dot(axis, a.axes[i])) * a.half[i] + std::abs(glm::dot(axis, b.axes[i])) * b.half[i];
    return std::abs(glm::dot(axis, b.center - a.center)) > std::max(reach - kTouching, 0.0f);
}

bool DoBoxesOverlap(const ColliderShape& a, const ColliderShape& b) {
    for (int i = 0; i < 3; ++i)
        if (AreApart(a, b, a.axes[i]) || AreApart(a, b, b.axes[i]))
            return false;
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j)
            if (Vec3 axis = glm::cross(a.axes[i], b.axes[j]); glm::dot(axis, axis) > 1e-4f)
                if (AreApart(a, b, glm::normalize(axis)))
                    return false;
    return true;
}

}  // namespace

Box ColliderShape::Extent() const {
    Vec3 extent(radius);
    for (int i = 0; i < 3; ++i)
        extent += glm::abs(axes[i]) * half[i];
    // A turned box misses its size by a hair, and a hair more would cost a building another row of cells.
    for (int i = 0; i < 3; ++i)
        extent[i] = float(std::round(double(extent[i]) * 1e4) / 1e4);
    return {center, extent};
}

Vec3 ColliderShape::FromBoxTo(Vec3 point) const {
    Vec3 own = (point - center) * axes;  // a row times the axes: how far along each
    return axes * (own - glm::clamp(own, -half, half));
}

// From this box to a thin one, which is a point or a line.
float ColliderShape::DistanceToBox(const ColliderShape& thin) const {
    Vec3 along = thin.axes * thin.half;
    auto distance = [&](float at) { return glm::length(FromBoxTo(thin.center + along * at)); };
    if (thin.half == Vec3(0))
        return distance(0);
    float from = -1, to = 1;  // the distance has one lowest point on the line
    while (to - from > 1e-4f) {
        float third = (to - from) / 3;
        if (distance(from + third) < distance(to - third))
            to -= third;
        else
            from += third;
    }
    return distance((from + to) / 2);
}

bool ColliderShape::Overlaps(const ColliderShape& other) const {
    if (glm::distance(center, other.center) <= std::max(radius, other.radius))
        return true;  // one's middle lies in the other, as nearly always in the wide senses of workers
    if (other.IsThin())
        return DistanceToBox(other) <= radius + other.radius;
    return IsThin() ? other.Overlaps(*this) : DoBoxesOverlap(*this, other);
}

// In plain numbers: it runs thousands of times a step, and vectors are slow where the build is not optimised.
float ColliderShape::GapTo(const ColliderShape& sphere) const {
    const float x = sphere.center.x - center.x, y = sphere.center.y - center.y, z = sphere.center.z - center.z;
    const float *axis = reinterpret_cast<const float*>(&axes), *reach = reinterpret_cast<const float*>(&half);
    float squared = 0;
    for (int i = 0; i < 3; ++i, axis += 3)
        if (float out = fabsf(x * axis[0] + y * axis[1] + z * axis[2]) - reach[i]; out > 0)
            squared += out * out;
    return sqrtf(squared) - radius - sphere.radius;
}

bool ColliderShape::Meets(const Ray& ray, float length, float& distance, Vec3& normal) const {
    if (radius > 0) {
        // Goes as far as nothing can be in the way, again and again.
        for (float at = 0; at <= length;) {
            Vec3 out = FromBoxTo(ray.At(at));
            float gap = glm::length(out) - radius;
            if (gap < kTouching) {
                distance = at;
                normal = Normalized(out);
                return at > 0;
            }
            at += gap;
        }
        return false;
    }
    Vec3 origin = (ray.origin - center) * axes, direction = ray.direction * axes;
    float in = -std::numeric_limits<float>::infinity(), out = length;
    for (int i = 0; i < 3; ++i) {
        if (std::abs(direction[i]) < 1e-9f) {
            if (std::abs(origin[i]) > half[i])
                return false;
            continue;
        }
        float side = direction[i] > 0 ? -1.0f : 1.0f;
        if (float at = (side * half[i] - origin[i]) / direction[i]; at > in) {
            in = at;
            normal = axes[i] * side;
        }
        out = std::min(out, (-side * half[i] - origin[i]) / direction[i]);
    }
    distance = in;
    return in >= 0 && in <= out;
}
