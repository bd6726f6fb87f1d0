// What sparkles, jumps and flies: tiles on which one effect after the other plays, with its name.
#pragma once

#include "engine/core/vectors.h"

class Camera;
class SceneObject;

// Tiles around the middle, on 14 x 14 world units. Their texts face the camera.
void BuildEffects(SceneObject& scene, Vec3 middle, Camera& camera);
