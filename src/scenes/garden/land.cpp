/*
 * Lays out a world's land on a square raster of tiles and stands models on it. Lay asks its
 * predicate about each cell: those it accepts get a tile and are lit in the world's mist, the
 * others get a cloud and now and then a tree. Stand makes the objects for Lay and for StandOnTile,
 * which turns tile coordinates into a place. Chance comes from one generator with a fixed seed, so
 * the same reach and predicate give the same land.
 */
#include "scenes/garden/land.h"

#include <array>

#include "engine/core/seeded_random.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/shapes.h"

namespace {

constexpr float kToCamera = 225;  // degrees

float Draw(SeededRandom& random, float from, float to) {
    return from + (to - from) * float(random.NextDouble());
}

}  // namespace

SceneObject& Land::Stand(SceneObject& parent, const char* model, Vec3 place, float turn, const char* material) {
    SceneObject& object = SceneObject::New(model, &parent);
    object.SetLocalPosition(place);
    object.SetLocalEuler({0, turn, 0});
    auto& renderer = object.Add<MeshRenderer>();
    renderer.SetModel(model);
    renderer.SetMaterial(Material::Get(material));
    return object;
}

SceneObject& Land::StandOnTile(SceneObject& land, const char* model, Vec2 tile, const char* material) {
    return Stand(land, model, {tile.x * kTileSize, kTileTop, tile.y * kTileSize}, kToCamera, material);
}

void Land::LayGround(SceneObject& land) {
    const Color soil = Color::Hex(0x8A9F5B);
    // Static because the renderer is given its address: it has to outlive the land, and later
    // lands share it.
    static const Mesh ground =
        BuildMesh("ground", {{.size = {250, 0.1f, 250}, .place = {0, -0.1f, 0}, .foot = soil, .tip = soil}});
    SceneObject::New("Ground", &land).Add<MeshRenderer>().SetMesh(&ground);
}

void Land::Lay(SceneObject& land, int reach, const std::function<bool(Int2)>& is_lit) {
    LayGround(land);
    Mist& mist = Visuals::World().mist;
    SeededRandom random(5);
    // Tiles are centred on multiples of kTileSize, so the mist begins half a tile earlier: with a
    // reach of 16 its 32 cells run from -33 to 31.
    mist.Cover(Vec2((float(-reach) - 0.5f) * kTileSize), kTileSize, 2 * reach, 2 * reach);
    for (int x = -reach; x < reach; ++x)
        for (int z = -reach; z < reach; ++z) {
            const Vec3 place(float(x) * kTileSize, 0, float(z) * kTileSize);
            if (is_lit({x, z})) {
                mist.SetLit(x + reach, z + reach, true);
                Stand(land, "tile", place);
                continue;
            }
            const char* cloud = std::array{"cloud_1", "cloud_2", "cloud_3"}[size_t(random.Next(0, 3))];
            const Vec3 aside(Draw(random, -0.4f, 0.4f), 0, Draw(random, -0.4f, 0.4f));
            const float width = Draw(random, 0.75f, 1.15f);
            Stand(land, cloud, place + aside, Draw(random, 0, 360), "cloud").SetLocalScale({width, 0.85f, width});
            if (random.NextDouble() < 0.12) {
                const char* tree = std::array{"tree", "conifer", "tree", "tree_pink"}[size_t(random.Next(0, 4))];
                Stand(land, tree, place - aside, Draw(random, 0, 360), "plant").SetLocalScale(Draw(random, 0.9f, 1.2f));
            }
        }
    mist.Settle();
}
