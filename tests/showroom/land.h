// The wide land around the showroom's garden: as much as a world ever holds.
#pragma once

#include "engine/scene/scene_object.h"

inline constexpr int kLandReach = 40;  // tiles from the middle to each side

// Two pictures on every tile, and two thousand trees and rocks. Gives what holds the tiles.
SceneObject& BuildLand(SceneObject& scene);
// Lights the tiles' pictures up around a place, in a wave.
void LightUp(SceneObject& tiles, Vec3 place);
