// A fair beside the showroom's garden: people who walk, work and rejoice, and all that a world can show besides.
#pragma once

#include "engine/core/vectors.h"

class SceneObject;

inline constexpr Int2 kFairTile{12, -12};

void BuildFair(SceneObject& scene);
