/*
 * Scatters models over the land from a seeded random, lays a grid of marked cells on it, and sends
 * a wave of light through the cells around a place. BuildLand makes the woods, the drifting cloud
 * material and the cells, and gives back the cells' holder. LightUp must get that same holder, as
 * it finds a cell by its child index and not by its position. UsualAlpha sets both the cells'
 * first look and the look they fade back to.
 */
#include "showroom/land.h"

#include "engine/core/noise.h"
#include "engine/render/sprite.h"
#include "engine/render/world_tweens.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"
#include "showroom/fair.h"
#include "showroom/garden.h"

namespace {

constexpr int kTrees = 2000;

const Template kCell("Showroom cell", [](SceneObject& cell) {
    cell.SetLocalEuler({90, 0, 0});
    cell.SetLocalScale(0.9f);
    for (const char* sprite : {"cell", "cell_filled"})
        cell.Add<WorldSprite>().SetSprite(Sprites::Find(sprite));
});

// The greater of the two axis distances makes a square, and the lesser of the two results takes
// the nearer square. Around the origin that is tiles -3 to 3, so 7 by 7 cells rest at 0.
float UsualAlpha(const SceneObject& cell) {
    const Vec3 place = cell.local_position() / kTileSize;
    const Vec3 from_fair = place - Vec3(kFairTile.x, 0, kFairTile.y);
    const bool is_lit = std::min(std::max(std::abs(place.x), std::abs(place.z)),
                                 std::max(std::abs(from_fair.x), std::abs(from_fair.z))) < 3.5f;
    return is_lit ? 0 : 0.12f;
}

SceneObject& MarkCells(SceneObject& scene) {
    SceneObject& cells = SceneObject::New("Cells", &scene);
    // The order of the loops fixes each cell's child index, x outside and z inside. LightUp counts
    // on it.
    for (int x = -kLandReach; x < kLandReach; ++x)
        for (int z = -kLandReach; z < kLandReach; ++z) {
            SceneObject& cell = kCell.Copy(&cells);
            cell.SetLocalPosition({float(x) * kTileSize, kTileTop + 0.01f, float(z) * kTileSize});
            for (WorldSprite* mark : cell.GetAll<WorldSprite>())
                mark->SetAlpha(UsualAlpha(cell));
        }
    return cells;
}

// Slowly, and thinner from time to time.
class Drift : public Component {
protected:
    void Started() override {
        StartRoutine([]() -> Routine {
            auto cloud = Material::Get("cloud");
            for (float time = 0;; time += 0.1f) {
                cloud->SetOffset(Vec2(0.001f, 0.002f) * time);
                // Swings between 0 and 0.2, once in about 21 seconds (2 pi / 0.3).
                cloud->Set("_Cutoff", 0.1f + 0.1f * std::sin(time * 0.3f));
                co_await Wait::Seconds(0.1);
            }
        });
    }
};

void PlantWoods(SceneObject& scene) {
    SceneObject& woods = SceneObject::New("Woods", &scene);
    constexpr float kReach = kLandReach * kTileSize;
    const Vec3 fair = Vec3(kFairTile.x, 0, kFairTile.y) * kTileSize;
    SeededRandom random(77);
    // Counts only what was planted, so refused places are drawn again until kTrees stand.
    for (int planted = 0; planted < kTrees;) {
        const Vec3 place = Aside(random, kReach);
        // Drawn before the place is judged, so each try takes it from the seed's sequence, refused
        // or not.
        const double chance = random.NextDouble();
        const bool is_taken = glm::length(place) < 19 || glm::distance(place, fair) < 13;
        // Makes groves: noise of 0.5 keeps about 65 places in 100, and from 0.77 up all are kept.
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

SceneObject& BuildLand(SceneObject& scene) {
    PlantWoods(scene);
    SceneObject::New("Drift", &scene).Add<Drift>();
    return MarkCells(scene);
}

void LightUp(SceneObject& tiles, Vec3 place) {
    constexpr int kReach = 3;  // tiles
    // Tiles count from -kLandReach but children from 0, so the middle tile 0 becomes 40.
    const Int2 middle = Int2(glm::round(Vec2(place.x, place.z) / kTileSize)) + kLandReach;
    for (int x = std::max(middle.x - kReach, 0); x <= std::min(middle.x + kReach, 2 * kLandReach - 1); ++x)
        for (int z = std::max(middle.y - kReach, 0); z <= std::min(middle.y + kReach, 2 * kLandReach - 1); ++z) {
            const float away = glm::distance(Vec2(x, z), Vec2(middle));
            // With 80 cells to a column, the middle tile is child 40 * 80 + 40 = 3240.
            SceneObject& cell = tiles.Child(x * 2 * kLandReach + z);
            // Must come before the new sequences, or they would be killed too.
            Tweens::KillAllOf(cell);
            // The middle goes to 0.9 at once. Three tiles away it is 0.15 after 0.24 seconds, and
            // at the corners, 4.2 away, the usual alpha wins.
            for (WorldSprite* mark : cell.GetAll<WorldSprite>())
                Sequence()
                    .Append(
                        Tweens::Alpha(*mark, std::max(0.9f - away * 0.25f, UsualAlpha(cell)), 0.15).Delay(away * 0.08))
                    .Append(Tweens::Alpha(*mark, UsualAlpha(cell), 0.6));
        }
}
