// What sparkles, jumps and flies: tiles on which one effect after the other plays, with its name.
#pragma once

#include "engine/core/vectors.h"

class SceneObject;

// Four rows of tiles around the middle, 14 x 14 world units. The scene needs a camera with the tag "MainCamera".
void BuildEffects(SceneObject& scene, Vec3 middle);
