// The whirling lights that plants turn into when they are merged or given up. Each goes back to its pool by itself.
#pragma once

#include "engine/core/vectors.h"

class ObjectPoolerWorld;
class SceneObject;

namespace Glows {

// Over the plant that the others merge into.
SceneObject& ShowLarge(ObjectPoolerWorld& pool, Vec3 plant_position, float seconds_a_turn);
// In the place of one that leaves.
SceneObject& ShowSmall(ObjectPoolerWorld& pool, Vec3 plant_position, float seconds_a_turn);

void FlyTo(SceneObject& glow, Vec3 position, float seconds);
// It waits so long, swells for as long again, and is gone.
void SwellAndVanish(SceneObject& glow, float seconds);

}  // namespace Glows
