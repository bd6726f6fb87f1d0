// From a tap in the late garden until the next world stands, without the time that the loading screen stays anyway.
#include <benchmark/benchmark.h>

#include "persistence/execution_states.h"
#include "running_game.h"
#include "scenes/shared/app.h"
#include "scenes/shared/worlds.h"
#include "ui/texts/translations.h"
#include "worlds/prestige.h"
#include "worlds/worlds.h"

namespace {

void Leave(benchmark::State& state, void (*leave)()) {
    for (auto _ : state) {
        RunningGame game("late");
        state.SetIterationTime(SecondsFor([&] {
            leave();
            for (bool is_loaded : {false, true})
                while (es_final->has_completed() != is_loaded)
                    PlayFrame();
        }));
    }
}

void WorldSwitch(benchmark::State& state) {
    Leave(state, [] { go_to_world->Raise("bench", Assets::Get<WorldData>("world_2")); });
}
BENCHMARK(WorldSwitch)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

void NewDawn(benchmark::State& state) {
    Leave(state, [] {
        request_cloud_save->Raise("bench");
        prestige_settings->Do(1);
    });
}
BENCHMARK(NewDawn)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// The game starts anew in it.
void LanguageChanges(benchmark::State& state) {
    Leave(state, [] {
        translation_manager->SetNewLanguage(*translation_languages->Value().back());
        request_cloud_save->Raise("bench");
        reload_app->Raise("bench");
    });
}
BENCHMARK(LanguageChanges)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
