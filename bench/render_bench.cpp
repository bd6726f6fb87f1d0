// A grown world in front of a camera: 80 x 80 tiles with two flat sprites each, 6400 drifting clouds around it, 2000
// swaying trees and rocks, twenty walking figures, buildings, outlines and sparkles.
#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "engine/offscreen_gl.h"
#include "engine/render/animator.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/render/shapes.h"
#include "engine/render/sight.h"
#include "engine/render/sprite.h"
#include "engine/render/world_renderer.h"
#include "engine/scene/scenes.h"

namespace {

constexpr int kTiles = 80;
constexpr float kTileSize = 2;

// The world that PrepareShowroom and DrawShowroom look at. It fills a Visuals of its own directly,
// without scene objects, so that the engine's frame is not a part of what they measure.
class Showroom {
public:
    Showroom() {
        for (int i = 0; i < 6; ++i)
            trees_.push_back(BuildMesh(
                "tree", {{.kind = ShapeKind::kDrum, .size = {0.4f, 0.8f, 0.4f}},
                         {.kind = ShapeKind::kBall, .size = Vec3(2), .place = {0, 0.6f, 0}, .rough = 0.2f},
                         {.kind = ShapeKind::kBall, .size = Vec3(1.4f), .place = {0, 1.6f, 0}, .rough = 0.2f}}));
        for (int i = 0; i < 8; ++i)
            buildings_.push_back(BuildMesh("building", {{.kind = ShapeKind::kDrum, .size = {3, 3, 3}, .bevel = 0.1f}}));
        tile_ = BuildMesh("tile", {{.size = {1.96f, 0.12f, 1.96f}, .corner = 0.3f, .bevel = 0.05f}});
        cloud_ =
            BuildMesh("cloud", {{.kind = ShapeKind::kBall, .size = {2, 1.2f, 2}},
                                {.kind = ShapeKind::kBall, .size = {1.4f, 1, 1.4f}, .place = {0.8f, 0, 0.5f}},
                                {.kind = ShapeKind::kBall, .size = {1.2f, 0.8f, 1.2f}, .place = {-0.7f, 0, 0.6f}}});
        figure_ = BuildMesh("figure", {{.kind = ShapeKind::kDrum, .size = {0.9f, 1, 0.9f}},
                                       {.kind = ShapeKind::kBall, .size = Vec3(0.7f), .place = {0, 0.9f, 0}},
                                       {.kind = ShapeKind::kCone, .size = {0.8f, 1, 0.8f}, .place = {0, 1.4f, 0}}});

        // -80 * 2 / 2 = -80, so the tiles reach from -80 to 80 on both axes.
        constexpr float kStart = -kTiles * kTileSize / 2;
        visuals.mist.Cover({kStart, kStart}, kTileSize, kTiles, kTiles);
        // From -16 to 95, a fifth more on each side, which makes 112 x 112 places. The 80 x 80 in
        // the middle become tiles, the other 6,144 clouds.
        for (int x = -kTiles / 5; x < kTiles * 6 / 5; ++x)
            for (int y = -kTiles / 5; y < kTiles * 6 / 5; ++y) {
                Vec3 place(kStart + (float(x) + 0.5f) * kTileSize, 0, kStart + (float(y) + 0.5f) * kTileSize);
                if (x < 0 || y < 0 || x >= kTiles || y >= kTiles) {
                    Add(cloud_, "cloud", place);
                    continue;
                }
                Add(tile_, "model", place);
                visuals.mist.SetLit(x, y, true);
                for (float size : {0.9f, 0.7f}) {
                    // The columns turn the sprite's y to the world's z, so that it lies flat, and
                    // lift it by 0.13, above a tile that is 0.12 high.
                    Mat4 lying(Vec4(1, 0, 0, 0), Vec4(0, 0, 1, 0), Vec4(0, -1, 0, 0),
                               Vec4(place + Vec3(0, 0.13f, 0), 1));
                    sprites_.emplace_back(new Crowd<PlacedSprite>::Member)
                        ->Set(visuals.sprites, {lying, sprite_, Vec2(size)}, {place, size}, 0);
                }
                // Holds for 5 of the 16 remainders, which occur equally often over 80 x 80 tiles:
                // 6,400 * 5 / 16 = 2,000 plants.
                if ((x * 7 + y * 13) % 16 < 5)
                    Add(trees_[size_t(x + y) % 5], "plant", place);
            }
        for (int i = 0; i < 20; ++i)
            Add(figure_, "model", {});
        // Has to be taken before the buildings are added, since it counts back from the end of
        // models_.
        first_figure_ = models_.size() - 20;
        for (size_t i = 0; i < 24; ++i)
            Add(buildings_[i % 8], "model", {float(i) * 4 - 48, 0, 6});
        sparkles_.resize(400);
        for (size_t i = 0; i < sparkles_.size(); ++i)
            sparkles_[i] = {.center = {float(i % 20), 1, float(i / 20)}, .radius = 0.1f};
        // Hands over the address of sparkles_, so the vector has to outlive the member. A ball of
        // 15 around (10, 1, 10) holds all sparkles: the farthest, at (0, 1, 0), is 14.1 away and
        // has a radius of 0.1.
        sparkle_member_.Set(visuals.particles, &sparkles_, {{10, 1, 10}, 15}, 0);
    }

    // Moves the figures from z = 0 to 9.9 within 100 steps and then back to 0 at once, so that
    // something changes between any two pictures.
    void Walk(int step) {
        for (size_t i = 0; i < 20; ++i)
            Place(*models_[first_figure_ + i], figure_, "model", {float(i) * 2 - 20, 0, float(step % 100) * 0.1f});
    }

    // Declared first and so destroyed last: the models, sprites and sparkles below are shown in it
    // until they go.
    Visuals visuals;

private:
    void Add(const Mesh& mesh, const char* material, Vec3 place) {
        Place(*models_.emplace_back(new ModelInstance), mesh, material, place);
    }
    void Place(ModelInstance& model, const Mesh& mesh, const char* material, Vec3 place) {
        Mat4 matrix(1);
        matrix[3] = Vec4(place, 1);
        model.Show(visuals, mesh, Material::Get(material), matrix);
    }

    std::vector<Mesh> trees_, buildings_;
    Mesh tile_, cloud_, figure_;
    // Each model is allocated by itself, so that it keeps its address while the vector grows.
    std::vector<std::unique_ptr<ModelInstance>> models_;
    std::vector<std::unique_ptr<Crowd<PlacedSprite>::Member>> sprites_;
    std::vector<Glow> sparkles_;
    Crowd<const std::vector<Glow>*>::Member sparkle_member_;
    const Sprite* sprite_ = Sprites::Find("card");
    size_t first_figure_ = 0;
};

// From this far away; 34 is the game's usual distance, 150 shows nearly everything.
View LookFrom(float distance, float pan) {
    View view{.rotation = FromEuler({55, 45, 0}), .farthest = 400, .area = {0, 0, 1080, 1920}};
    // Steps back from (pan, 0, 0) along the direction of view, so that this point stays in the
    // middle whatever the distance.
    view.position = Vec3(pan, 0, 0) - view.rotation * Vec3(0, 0, distance);
    return view;
}

// What the processor does for each picture before the driver is called: with a camera that stands or moves.
void PrepareShowroom(benchmark::State& state) {
    Showroom room;
    Sight sight, shadows;
    int step = 0;
    for (auto _ : state) {
        room.Walk(++step);
        View view = LookFrom(float(state.range(0)), state.range(1) ? float(step % 100) * 0.1f : 0);
        sight.Update(room.visuals, view, view.ToClip(), LayerSet::AllVisible());
        shadows.Update(room.visuals, view, view.ToClip(), LayerSet::AllVisible(), true);
    }
    size_t seen = 0;
    for (const Sight::Group& group : sight.groups)
        seen += group.places.size();
    state.counters["models in view"] = double(seen);
}
BENCHMARK(PrepareShowroom)
    ->ArgNames({"distance", "pans"})
    ->Args({34, 0})
    ->Args({34, 1})
    ->Args({150, 0})
    ->Args({150, 1})
    ->Unit(benchmark::kMicrosecond);

// Twenty walking workers in their parts and twenty clouds of sparkles, from the frame's update to what is in view.
void PrepareFigures(benchmark::State& state) {
    for (int i = 0; i < 20; ++i) {
        SceneObject& worker = SceneObject::New("Worker");
        // Inactive while it is put together, so that it is switched on with its parts and its
        // Animator in place.
        worker.SetActive(false);
        worker.SetLocalPosition({i % 5 * 2, 0, i / 5 * 2});
        AddModelParts(worker, "worker_red");
        auto& animator = worker.Add<Animator>();
        worker.SetActive(true);
        animator.SetFloat("speed", 2);
        SceneObject::New("Sparkles").Add<ParticleSystem>();
    }
    Sight sight;
    View view = LookFrom(34, 0);
    int step = 0;
    for (auto _ : state) {
        // The frame runs before the workers are moved. The loop below takes every second child
        // because each worker was made right before its sparkles, and step grows with each child
        // moved, not with each frame, so that the workers get different places.
        Engine::RunFrame(1.0 / 60);
        for (SceneObject* scene : Scenes::Roots())
            for (int i = 0; i < scene->ChildCount(); i += 2)
                scene->Child(i).SetLocalPosition({i % 5 * 2, 0, float(++step % 100) * 0.1f});
        Visual::ShowChanges();
        sight.Update(Visuals::World(), view, view.ToClip(), LayerSet::AllVisible());
    }
    size_t seen = 0;
    for (const Sight::Group& group : sight.groups)
        seen += group.places.size();
    state.counters["models in view"] = double(seen);
    state.counters["sparkles"] = double(sight.particles.size());
    Engine::Clear();
}
BENCHMARK(PrepareFigures)->Unit(benchmark::kMicrosecond);

void DrawShowroom(benchmark::State& state) {
    // Comes first, as the renderer and the target need a GL context from their making to their
    // end.
    OffscreenGl gl;
    Showroom room;
    FlatPainter painter;
    WorldRenderer renderer(painter);
    GpuTarget target(540, 960);
    Shot shot{.view = LookFrom(float(state.range(0)), 0)};
    // LookFrom sets an area of 1080 x 1920; here it has to match the smaller target.
    shot.view.area = {0, 0, 540, 960};
    int step = 0;
    for (auto _ : state) {
        room.Walk(++step);
        target.Use();
        renderer.Draw(room.visuals, shot, step * 0.016);
        // Waits until the driver has drawn everything. Without it, an iteration could end with
        // commands still queued.
        glFinish();
    }
    // The renderer's count runs over all pictures, so it is divided by their number.
    state.counters["draw calls"] = double(renderer.DrawCalls()) / double(state.iterations());
}
BENCHMARK(DrawShowroom)->Arg(34)->Arg(150)->Unit(benchmark::kMillisecond);

}  // namespace
