// The land: building it, crossing it, tapping it and lighting it. Times are the processor's.
#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/core/seeded_random.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "gridmap/pathfinding.h"
#include "gridmap/sections.h"
#include "gridmap/terrain/node_generator.h"
#include "gridmap/tile_grid.h"
#include "persistence/execution_states.h"
#include "running_game.h"
#include "scenes/shared/app.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/inventory.h"
#include "support/land_checksum.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

namespace {

// std::clock counts the processor time of the whole process, so waiting costs nothing, while work
// on several threads adds up.
double Now() {
    return double(std::clock()) / CLOCKS_PER_SEC;
}

double TimeOfFrame() {
    const double before = Now();
    PlayFrame();
    return Now() - before;
}

// In the Hollow, which has more trees than the Meadow and has not been visited yet.
void LandStands(benchmark::State& state) {
    for (auto _ : state) {
        RunningGame game;
        Assets::Get<GridSizeData>("hollow_size")->_grid_size = Int2(state.range(0));
        go_to_world->Raise("bench", Assets::Get<WorldData>("world_2"));
        // The old world's map still counts as started. Waiting until that has been taken back
        // makes sure that the callbacks below are met by the new world and not by the old one.
        while (es_map->has_started())
            PlayFrame();
        double start = 0;
        // The clock runs from the moment before the inventory completes to the moment before the
        // terrain does, wherever in a frame these fall. Both callbacks refer to locals, so the
        // loop below must last until the terrain has completed.
        es_inventory->before_complete.Add([&] { start = Now(); });
        es_terrain->before_complete.Add([&] { state.SetIterationTime(Now() - start); });
        while (!es_terrain->has_completed())
            PlayFrame();
    }
}
BENCHMARK(LandStands)->Arg(20)->Arg(80)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void LandIsThatOfTheTests(benchmark::State& state) {
    for (auto _ : state) {
        RunningGame game;
        // Taken before the journey, while the Meadow is still the current land.
        const uint32_t meadow = LandChecksum();
        go_to_world->Raise("bench", Assets::Get<WorldData>("world_2"));
        game.Run(5);
        // The other figures are comparable only between builds that make the same land, so a
        // different checksum is reported as an error.
        if (meadow != kMeadowChecksum || LandChecksum() != kHollowChecksum)
            state.SkipWithError("this build makes another land of the same seed");
    }
}
BENCHMARK(LandIsThatOfTheTests)->Iterations(1)->Unit(benchmark::kMillisecond);

void PathAcross(benchmark::State& state) {
    constexpr int kSide = 80;
    const Coord start(0, 0), end(kSide - 1, kSide - 1);
    // The grid of kinds holds pointers to these two, so they have to outlive it.
    Tile free, blocked;
    blocked._passable = false;
    GridSizeData size;
    size._grid_size = Int2(kSide);
    size._tile_scalar = 2;
    CellGrid<Tile*> kinds(kSide, kSide, &free);
    // A fixed seed: the obstacles are the same in each run.
    SeededRandom random(1);
    kinds.ForEachCell([&](Coord cell) {
        // Blocks about a quarter of the 6,400 cells, some 1,600. The number is drawn first, so
        // each cell uses up one whether or not it lies near an end. Cells within 3 of start or end
        // stay free, so that neither is walled in.
        if (random.NextDouble() < 0.25 && cell.Distance(start) > 3 && cell.Distance(end) > 3)
            kinds[cell] = &blocked;
    });
    TileGrid grid;
    grid.Initialize(&size, Vec3(0));
    grid.SetTiles(kinds, {1, 0, 1});
    const CellGrid<bool> lit(kSide, kSide, true);

    DijkstrasPathfinder finder;
    for (auto _ : state) {
        // The search works towards the destination, and the way from the start is then smoothed in
        // the map that it returns.
        PathMap paths = finder.FindPathsToDestination(grid.tiles_combined(), lit, end);
        finder.SmoothPathsBetweenPoints(paths, grid, lit, start, end);
        // Without a way the time would say nothing about a path across, so the run is marked as
        // failed.
        if (!paths.Contains(start))
            state.SkipWithError("there is no way");
    }
}
BENCHMARK(PathAcross)->Unit(benchmark::kMillisecond);

void OpenNextSection() {
    // Call it only while a section is left: next() is null once all are open.
    grid_section_paid->Raise("bench", grid_sections->next());
}

// The first time: nothing of the panel has been shown before.
void TreeIsTapped(benchmark::State& state) {
    for (auto _ : state) {
        RunningGame game;
        OpenNextSection();
        OpenNextSection();
        game.Run(6);
        const Vec2 pixel = Camera::Base()->WorldToScreen(tile_grid->grid()->CoordToPosition(8, 5));
        // Press and release are a frame apart, so that the game sees both. The frame of the press
        // is not timed.
        Input::PointerDown(pixel);
        PlayFrame();
        Input::PointerUp();
        // The slower of the two frames after the release, so it does not matter in which of them
        // the panel is built.
        state.SetIterationTime(std::max(TimeOfFrame(), TimeOfFrame()));
        // Tells a quick opening from a tap that missed.
        if (!game.Panel("Tree or rock").is_active())
            state.SkipWithError("the tap opened nothing");
    }
}
BENCHMARK(TreeIsTapped)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void SectionLightsUp(benchmark::State& state) {
    for (auto _ : state) {
        RunningGame game;
        OpenNextSection();
        game.Run(5);
        const double before = Now();
        OpenNextSection();
        PlayFrame();
        // The first frame is timed together with the event that opens the section. The light then
        // spreads over 4 seconds of game time, and the slowest frame of all is the result.
        double longest = Now() - before;
        for (double time = 0; time < 4; time += kFrame)
            longest = std::max(longest, TimeOfFrame());
        state.SetIterationTime(longest);
    }
}
BENCHMARK(SectionLightsUp)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// The first time, when no model of the new skin is in its pool.
void TilesChangeTheirSkin(benchmark::State& state) {
    for (auto _ : state) {
        RunningGame game;
        // Opens all the land first, so that the change of skin meets as many tiles as there can
        // be.
        while (grid_sections->next()) {
            OpenNextSection();
            game.Run(1);
        }
        game.Run(5);
        SkinData& autumn = *Assets::Get<SkinData>("tiles_autumn");
        // Unlocking, and what follows from it, is over before the clock starts; the measured part
        // is the change and the frame after it.
        autumn.Unlock(true);
        game.Run(1);
        const double before = Now();
        autumn.SetCurrent();
        PlayFrame();
        state.SetIterationTime(Now() - before);
    }
}
BENCHMARK(TilesChangeTheirSkin)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
