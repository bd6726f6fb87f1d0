#include "showroom/land.h"

#include "engine/core/noise.h"
#include "engine/render/sprite.h"
#include "engine/render/world_sprite.h"
#include "engine/scene/template.h"
#include "showroom/fair.h"
#include "showroom/garden.h"

namespace {

constexpr int kTrees = 2000;

const Template kCell("Showroom cell", [](SceneObject& cell) {
    cell.SetLocalEuler({90, 0, 0});
    cell.SetLocalScale(0.9f);
    auto& frame = cell.Add<WorldSprite>();
    frame.SetSprite(Sprites::Find("cell"));
    frame.SetColor({1, 1, 1, 0.2f});
    auto& floor = cell.Add<WorldSprite>();
    floor.SetSprite(Sprites::Find("cell_filled"));
    floor.SetColor({1, 1, 1, 0.1f});
});

void MarkCells(SceneObject& scene) {
    SceneObject& cells = SceneObject::New("Cells", &scene);
    for (int x = -kLandReach; x < kLandReach; ++x)
        for (int z = -kLandReach; z < kLandReach; ++z)
            kCell.Copy(&cells).SetLocalPosition({float(x) * kTileSize, 0.02f, float(z) * kTileSize});
}

void PlantWoods(SceneObject& scene) {
    SceneObject& woods = SceneObject::New("Woods", &scene);
    constexpr float kReach = kLandReach * kTileSize;
    const Vec3 fair = Vec3(kFairTile.x, 0, kFairTile.y) * kTileSize;
    SeededRandom random(77);
    for (int planted = 0; planted < kTrees;) {
        const Vec3 place = Aside(random, kReach);
        const double chance = random.NextDouble();
        const bool is_taken = glm::length(place) < 19 || glm::distance(place, fair) < 13;
        if (is_taken || chance > Noise(place.x / 12, place.z / 12) * 1.3f)
            continue;
        const char* model =
            std::array{"tree", "tree", "conifer", "conifer", "tree_pink", "rock", "weed"}[size_t(random.Next(0, 7))];
        SceneObject& tree = Stand(woods, model, place, Draw(random, 0, 360), "plant");
        tree.SetLocalScale(Draw(random, 0.9f, 1.3f));
        MakeTappable(tree);
        ++planted;
    }
}

}  // namespace

void BuildLand(SceneObject& scene) {
    MarkCells(scene);
    PlantWoods(scene);
}
