// What colliders and queries are made of.
#pragma once

#include "engine/core/vectors.h"

// A box with a rounding all around it: a sphere has no box inside, a capsule a line, and a box no rounding.
struct ColliderShape {
    Vec3 center{0};
    glm::mat3 axes{1};
    Vec3 half{0};
    float radius = 0;

    // Its extent along the world's axes. After quarter turns the half sizes are exact.
    Box Extent() const;
    // Boxes that only touch don't.
    bool Overlaps(const ColliderShape& other) const;
    bool IsSphere() const { return half.x == 0 && half.y == 0 && half.z == 0; }
    // How far a sphere is from overlapping this; below 0, how far from ceasing to.
    float GapTo(const ColliderShape& sphere) const;
    // Where a ray comes in from outside. The normal points out of the shape.
    bool Meets(const Ray& ray, float length, float& distance, Vec3& normal) const;

private:
    bool IsThin() const { return (half.x > 0) + (half.y > 0) + (half.z > 0) < 2; }
    Vec3 FromBoxTo(Vec3 point) const;
    float DistanceToBox(const ColliderShape& line) const;
};
