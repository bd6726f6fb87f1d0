// The showroom's land is laid by hand.
#pragma once

#include "engine/scene/scene_object.h"

inline constexpr float kTileSize = 2;
inline constexpr float kTileTop = 0.12f;

SceneObject& Stand(SceneObject& parent, const char* model, Vec3 place, float turn = 0, const char* material = "model");
void LayGround(SceneObject& land);
