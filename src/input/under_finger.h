// What lies under a finger. The boxes of plants, trees and buildings are low, and only say which cells they take up,
// and workers have a ball around their heads: elsewhere a finger meets their models, leaf by leaf, as the player sees
// them.
#pragma once

#include "engine/physics/physics.h"

class InteractionMode;

// As Physics::CastRay, but the thing whose model is seen there comes before all boxes. Where the mode would ask which
// one is meant, the others are left out, but for those that it hides so far that they could hardly be tapped elsewhere.
std::span<RayHit> FindUnderFinger(const Ray& ray, float length, const InteractionMode& mode, std::span<RayHit> buffer);
