// The build menu and the panels of buildings.
#include <benchmark/benchmark.h>

#include <optional>

#include "buildings/builder.h"
#include "buildings/research/greenhouse.h"
#include "buildings/research/research.h"
#include "flora/kinds/catalogue.h"
#include "running_game.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/flora.h"

namespace {

void OpenBuildMenu() {
    RunningGame::Panel("td_build").SetActive(true);
}

void OpenHousePanel() {
    // Takes index 0 without a check, so at least one building must be active by then.
    show_house_panel->Raise("bench", active_buildings->value[0].get());
}

// Dereferences whatever the search finds, so call it only after BuildGreenhouse has placed the
// building. The reference must not be kept beyond the running game.
ResearchBuildingController& Greenhouse() {
    return *Scenes::Find<ResearchBuildingController>();
}

// A full-grown greenhouse with two researches running, and all others listed that can be at one time.
void BuildGreenhouse() {
    Scenes::Find<BuildingBuilder>()->LoadBuildingAtPosition("greenhouse", Assets::Get<BuildingData>("greenhouse"),
                                                            {"greenhouse", Vec3(-2, 0, -2), 180});
    Assets::Get<BuildingData>("greenhouse")->LevelUp();
    Greenhouse().building_type_upgradeable->Load(4);
    Greenhouse().LevelUp();
    // Kinds with require_discovery_for_merge are passed over and keep their state; the others are
    // marked as discovered.
    for (FloraData* kind : valid_flora->Value())
        if (!kind->require_discovery_for_merge)
            kind->Discover(true);
    // Slots 0 and 1 are taken here and slot 2 is left alone, because OpenResearchList chooses a
    // research for that one.
    Greenhouse().research_slots[0]->ForceStartResearch(Assets::Get<FloraData>("tulip_3"));
    Greenhouse().research_slots[1]->ForceStartResearch(Assets::Get<FloraData>("bell_1"));
    // Lets the game work off what the steps above have set going, so that it is not counted as
    // part of opening a screen.
    RunningGame::Run(1);
}

void OpenGreenhouse() {
    Greenhouse().ShowManagementPanel();
}

void OpenResearchList() {
    // Needs a greenhouse with at least three slots.
    show_research_selection_panel->Raise("bench", Greenhouse().research_slots[2]);
}

// The first time. Limit: 4 ms.
void BuildingScreenOpens(benchmark::State& state, void (*open)()) {
    for (auto _ : state) {
        state.PauseTiming();
        // Held in an optional so that the game can be ended by hand while the clock is stopped.
        std::optional<RunningGame> game(std::in_place);
        BuildGreenhouse();
        state.ResumeTiming();
        open();
        // The frame belongs to the measured time: raising the event alone would leave out what the
        // panel costs when it is first updated and drawn.
        PlayFrame();
        state.PauseTiming();
        // Without this the game would end at the closing brace, after ResumeTiming, and its
        // clearing up would be counted.
        game.reset();
        state.ResumeTiming();
    }
}
// One iteration is fixed because paused time does not count towards the library's minimum: left to
// itself, it would build game after game.
BENCHMARK_CAPTURE(BuildingScreenOpens, menu, OpenBuildMenu)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BuildingScreenOpens, house, OpenHousePanel)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BuildingScreenOpens, greenhouse, OpenGreenhouse)->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BuildingScreenOpens, research, OpenResearchList)->Iterations(1)->Unit(benchmark::kMillisecond);

// Limit: 0.1 ms more than with none.
void BuildingScreenRests(benchmark::State& state, void (*open)()) {
    RunningGame game;
    BuildGreenhouse();
    open();
    // The cost of opening is over before the first measured frame.
    game.Run(1);
    for (auto _ : state)
        PlayFrame();
}
// The yardstick for the other four: the same greenhouse with no screen opened. If this takes 2 ms,
// the others may take 2.1 ms.
BENCHMARK_CAPTURE(BuildingScreenRests, none, [] {})->Iterations(600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BuildingScreenRests, menu, OpenBuildMenu)->Iterations(600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BuildingScreenRests, house, OpenHousePanel)->Iterations(600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BuildingScreenRests, greenhouse, OpenGreenhouse)->Iterations(600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(BuildingScreenRests, research, OpenResearchList)->Iterations(600)->Unit(benchmark::kMillisecond);

}  // namespace
