// The build menu and the panels of buildings.
#include <benchmark/benchmark.h>

#include <optional>

#include "buildings/buildable_object.h"
#include "running_game.h"
#include "scenes/shared/buildings.h"

namespace {

void OpenBuildMenu() {
    RunningGame::Panel("td_build").SetActive(true);
}

void OpenHousePanel() {
    show_house_panel->Raise("bench", active_buildings->value[0].get());
}

// The first time. Limit: 4 ms.
void BuildingScreenOpens(benchmark::State& state, void (*open)()) {
    for (auto _ : state) {
        state.PauseTiming();
        std::optional<RunningGame> game(std::in_place);
        state.ResumeTiming();
        open();
        Engine::RunFrame(kFrame);
        state.PauseTiming();
        game.reset();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(BuildingScreenOpens, menu, OpenBuildMenu)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BuildingScreenOpens, house, OpenHousePanel)->Iterations(1)->Unit(benchmark::kMillisecond);

// Limit: 0.1 ms more than with none.
void BuildingScreenRests(benchmark::State& state, void (*open)()) {
    RunningGame game;
    open();
    game.Run(1);
    for (auto _ : state)
        Engine::RunFrame(kFrame);
}
BENCHMARK_CAPTURE(BuildingScreenRests, none, [] {})->Iterations(600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BuildingScreenRests, menu, OpenBuildMenu)->Iterations(600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BuildingScreenRests, house, OpenHousePanel)->Iterations(600)->Unit(benchmark::kMillisecond);

}  // namespace
