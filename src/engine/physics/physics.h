// What stands where: queries that see every collider as it is on this very line, and the notices of triggers.
//
//     std::array<RayHit, 20> hits;
//     int count = Physics::CastRay(camera.RayThrough(pixel), 50, hits);
//
// Results go into a buffer that the caller keeps; what doesn't fit is dropped. As long as nothing changes, the order
// stays the same.
#pragma once

#include <span>

#include "engine/physics/collider.h"

struct RayHit {
    Collider* collider = nullptr;
    float distance = 0;
    Vec3 point{0};
    Vec3 normal{0};
};

class Physics {
public:
    // The nearest first. What the ray starts in is not met.
    static int CastRay(const Ray& ray, float length, std::span<RayHit> hits, LayerSet layers = LayerSet::AllVisible());
    static int FindInBox(const Box& box, LayerSet layers, std::span<Collider*> found);
    // A radius of 0 asks what is at a point.
    static int FindInSphere(Vec3 center, float radius, LayerSet layers, std::span<Collider*> found);
    static bool IsAnyInSphere(Vec3 center, float radius, LayerSet layers);

    // The fixed step's notices of what has entered and left triggers.
    static void RunStep();

private:
    friend class Collider;

    static void Add(Collider& collider);
    static void Remove(Collider& collider);
    static void Forget(Collider& collider);
    static void Changed(Collider& collider);

    static void PlaceChanged();
    static int Find(const ColliderShape& shape, LayerSet layers, std::span<Collider*> found);
    static void Check(TriggerState& trigger, const std::vector<int>& moved);
};
