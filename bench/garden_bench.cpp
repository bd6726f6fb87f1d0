// A grown garden: frames with all its plants and workers, and the return after a day. Times are the processor's.
#include <benchmark/benchmark.h>

#include "boosts/boost.h"
#include "boosts/offers.h"
#include "buildings/building_types.h"
#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/core/random.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "flora/plants/idle_maturity.h"
#include "gridmap/sections.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/save_containers.h"
#include "running_game.h"
#include "scenes/shared/app.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "workers/npc_spawning.h"
#include "workers/npc_templates.h"
#include "worlds/worlds.h"

namespace {

// All sections are open, and as many cells beyond as the plants need. They are of all lines, and thirst in turn.
struct GrownGarden : RunningGame {
    GrownGarden(int plants, int workers) {
        // So many plants need more room: the second world is set to 80 by 80, which is 6,400
        // cells. The size is set before the journey, because the land is laid out on arrival.
        if (plants > 300) {
            Assets::Get<GridSizeData>("hollow_size")->_grid_size = Int2(80);
            go_to_world->Raise("bench", Assets::Get<WorldData>("world_2"));
            Run(8);
        }
        // Ends when next() gives null. It relies on the event moving next() on to another section;
        // otherwise it would never end.
        while (GridSection* section = grid_sections->next())
            grid_section_paid->Raise("bench", section);
        Run(6);
        std::vector<Vec3> places = LightFreeCells(plants + workers);
        for (int i = 0; i < plants; ++i)
            spawn_flora->Raise("bench", PlantedFloraRequest{KindFor(i), places[size_t(i)]});
        // Counts from 1, so 5 workers means four hired here, and 1 means none. With 220 plants
        // they start at places 44, 88, 132 and 176, spread from the middle outwards.
        for (int i = 1; i < workers; ++i)
            Hire(i, places[size_t(i * plants / workers)]);
        // A random number of cycles for each plant, so that they do not all want tending in the
        // same frame.
        for (const auto& plant : active_flora_controllers->GetList())
            plant->HandleMaturityWithCycles(Random::Range(0, plant->flora_data->times_to_produce_before_tending));
        // The bustle of planting and hiring dies down before anything is measured.
        Run(20);
    }

    // Goes round the first 40 kinds: plant 40 is of the same kind as plant 0. The catalogue must
    // have at least 40.
    static FloraData* KindFor(int index) { return all_flora->Value()[size_t(index % 40)]; }

    static std::vector<Vec3> LightFreeCells(int count) {
        TileGridManager& board = *tile_grid_manager;
        std::vector<Coord> cells = board.grid().all_tile_coords();
        // Nearest to the origin first, so the garden grows as a round patch without gaps other
        // than cells that cannot be built on.
        std::ranges::sort(cells, {}, [&](Coord cell) { return glm::length(board.grid().CoordToPosition(cell)); });
        std::vector<Vec3> places;
        for (Coord cell : cells) {
            // Running out of cells gives a shorter list. The constructor indexes it up to the
            // number asked for, so the board has to be large enough.
            if (int(places.size()) == count)
                break;
            // Light comes before the question whether the cell can be built on. One that then
            // proves unfit stays lit but is not used.
            if (!board.IsIlluminated(cell))
                board.SetTileAsLit(cell, 0, 0);
            if (board.IsLocationBuildable(cell, 1, 1))
                places.push_back(board.grid().CoordToPosition(cell));
        }
        Run(4);
        return places;
    }

    static void Hire(int number, Vec3 place) {
        SpawnObjectNPC& spawn = *Assets::Copy(Assets::Get<SpawnObjectNPC>("spawn_hob"));
        // The template is copied as well as the spawn object, since the key is written into it:
        // without this all hands would share one template, and the asset itself would be changed.
        spawn._npc_data_template = Assets::Copy(spawn._npc_data_template);
        spawn._npc_data_template->key = Format("hand_{0}", number);
        spawn._is_lost = false;
        spawn.Spawn(place, 0);
    }
};

void GrownGardenFrame(benchmark::State& state) {
    GrownGarden garden(int(state.range(0)), int(state.range(1)));
    // Set back after the garden is built, so that the frames of its making do not count.
    draw_calls = 0;
    double worst = 0;
    for (auto _ : state) {
        // The frame's time is handed to the library by hand, and the slowest one is kept too,
        // since a mean hides a single stutter.
        const double seconds = SecondsFor(PlayFrame);
        state.SetIterationTime(seconds);
        worst = std::max(worst, seconds);
    }
    state.counters["plants"] = active_flora_controllers->GetCount();
    state.counters["worst ms"] = worst * 1000;
    // A mean per frame: 720,000 calls in 3,600 frames would show as 200.
    state.counters["draw calls"] = double(draw_calls) / double(state.iterations());
}
BENCHMARK(GrownGardenFrame)
    ->Args({220, 5})
    ->Args({2000, 40})
    ->Iterations(3600)
    ->Repetitions(3)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

// All three rings and an offer's timer run down, and every plant that gives takes from the moonlight.
void BoostedGardenFrame(benchmark::State& state) {
    GrownGarden garden(int(state.range(0)), int(state.range(1)));
    // Without the flag the same garden runs unboosted, as the yardstick for the boosted one.
    if (state.range(2)) {
        for (Boost* boost : valid_boosts->Value())
            boost->UseBoostItem();
        rested_xp->Add(1e15, true);
        show_boost_special_offer_panel->Raise("bench", boost_special_offers->Value().front());
        // The offer has been shown, but its panel is put away, so that drawing it does not add to
        // the frames.
        garden.Panel("Offer").SetActive(false);
        garden.Run(1);
    }
    for (auto _ : state)
        PlayFrame();
}
// Plants, workers, boosted. Both sizes come as a pair without and with boosts: the difference is
// the cost of the boosts, and comparing the pairs shows how far it grows with the plants.
BENCHMARK(BoostedGardenFrame)
    ->Args({1, 1, false})
    ->Args({1, 1, true})
    ->Args({220, 5, false})
    ->Args({220, 5, true})
    ->Iterations(1800)
    ->Repetitions(3)
    ->Unit(benchmark::kMillisecond);

// With a moon dial that counts all of it.
void DayAway(benchmark::State& state) {
    GrownGarden garden(2000, 1);
    idle_maturity->condition_is_enabled = {};
    // 1,440 minutes are 24 hours, just the absence set below; a lower limit would cut the day
    // short.
    idle_maturity->_bt_idle_income->ia_max_minutes()->LoadWithBaseValue(0, 0, 1440);
    idle_maturity->_bt_idle_income->ia_maturity_percent()->LoadWithBaseValue(0, 0, 30);
    // Has to be set before the measured part, which reckons from this date.
    save_current_world->data->dates.Set("last_played", Clock::UtcNow() - TimeSpan::FromDays(1));
    for (auto _ : state)
        state.SetIterationTime(SecondsFor([] {
            // First the gain is worked out, then collected; both are in the measured time.
            idle_maturity->SetIdleMaturityUncollected();
            idle_maturity->Collect(false);
        }));
}
// One iteration, because collecting uses up the absence. Each of the three repetitions runs the
// function again, with a new garden.
BENCHMARK(DayAway)->Iterations(1)->Repetitions(3)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
