// The land that worlds lie on: lit tiles in the middle, and around them the mist, with clouds and trees in it.
#pragma once

#include <functional>

#include "engine/scene/scene_object.h"

namespace Land {

inline constexpr float kTileSize = 2;
inline constexpr float kTileTop = 0.12f;

SceneObject& Stand(SceneObject& parent, const char* model, Vec3 place, float turn = 0, const char* material = "model");
// On top of a tile, facing the camera.
SceneObject& StandOnTile(SceneObject& land, const char* model, Vec2 tile, const char* material = "plant");

void LayGround(SceneObject& land);
// The ground too. So many tiles from the middle in each direction.
void Lay(SceneObject& land, int reach, const std::function<bool(Int2)>& is_lit);

}  // namespace Land
