// From the tap until the next world stands, without the time that the loading screen stays of its own accord.
#include <benchmark/benchmark.h>

#include "gridmap/sections.h"
#include "persistence/execution_states.h"
#include "running_game.h"
#include "scenes/shared/app.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/worlds.h"
#include "worlds/prestige.h"
#include "worlds/worlds.h"

namespace {

void Leave(benchmark::State& state, void (*leave)()) {
    for (auto _ : state) {
        RunningGame game;
        while (grid_sections->count_unlocked() < 10)
            grid_section_paid->Raise("bench", grid_sections->next());
        game.Run(10);
        state.SetIterationTime(SecondsFor([&] {
            leave();
            while (!es_final->has_completed())
                Engine::RunFrame(kFrame);
        }));
    }
}

void WorldSwitch(benchmark::State& state) {
    Leave(state, [] { go_to_world->Raise("bench", Assets::Get<WorldData>("world_2")); });
}
BENCHMARK(WorldSwitch)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

void NewDawn(benchmark::State& state) {
    Leave(state, [] {
        request_cloud_save->Raise("bench");
        prestige_settings->Do(1);
    });
}
BENCHMARK(NewDawn)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
