// The land of each world.
#include "engine/scene/scenes.h"
#include "scenes/garden/land.h"

namespace {

constexpr int kReach = 16;  // as far as the camera sees

// A square of so many tiles to each side of the middle.
auto Square(int tiles) {
    return [=](Int2 tile) { return std::max(std::abs(tile.x), std::abs(tile.y)) <= tiles; };
}

const Scene kMeadow("Meadow", [](SceneObject& land) {
    Land::Lay(land, kReach, Square(3));
    Land::StandOnTile(land, "mushroom_house", {2, 0}, "model");
    Land::StandOnTile(land, "lumen_jar", {1, 3}, "model");
    Land::StandOnTile(land, "tulip_3", {0, 0});
    Land::StandOnTile(land, "daisy_2", {-1, 1});
    Land::StandOnTile(land, "spire_1", {0, -2});
});

const Scene kHollow("Hollow", [](SceneObject& land) {
    Land::Lay(land, kReach, Square(2));
    Land::StandOnTile(land, "conifer", {2, 2});
    Land::StandOnTile(land, "conifer", {-1, 2});
    Land::StandOnTile(land, "rock", {-1, -1}, "model");
    Land::StandOnTile(land, "lamp", {0, 1}, "model");
    Land::StandOnTile(land, "spire_4", {1, 0});
});

}  // namespace
