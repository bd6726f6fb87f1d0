// The land of each world.
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scenes.h"

namespace {

constexpr float kTileSize = 2;

// x and y count tiles from the middle, and y runs along the world's z: (1, 2) stands at {2, 0, 4}.
void Place(SceneObject& land, const char* model, float x, float y) {
    auto& object = SceneObject::New(model, &land);
    object.Add<MeshRenderer>().SetModel(model);
    object.SetPosition({x * kTileSize, 0, y * kTileSize});
}

// Both ends count, so radius 3 lays 7 x 7 = 49 tiles, with centres from -6 to 6.
void LayTiles(SceneObject& land, int radius) {
    for (int x = -radius; x <= radius; ++x)
        for (int y = -radius; y <= radius; ++y)
            Place(land, "tile", float(x), float(y));
}

const Scene kMeadow("Meadow", [](SceneObject& land) {
    LayTiles(land, 3);
    Place(land, "mushroom_house", 1, 2);
    Place(land, "tree", -2, 3);
    Place(land, "tree_pink", 3, -1);
    Place(land, "tulip_3", 0, 0);
    Place(land, "daisy_2", 1, -1);
});

// Radius 2 means 25 tiles, so things here need x and y from -2 to 2 to have ground below them.
const Scene kHollow("Hollow", [](SceneObject& land) {
    LayTiles(land, 2);
    Place(land, "conifer", -2, 2);
    Place(land, "conifer", 0, 2);
    Place(land, "conifer", 2, 1);
    Place(land, "rock", -1, -1);
    Place(land, "spire_4", 1, 0);
});

}  // namespace
