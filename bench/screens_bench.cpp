// The screens over the garden, with a graphics driver that takes no time.
#include <benchmark/benchmark.h>

#include <optional>

#include "engine/engine.h"
#include "engine/render/drawing.h"
#include "engine/scene/scenes.h"
#include "running_game.h"
#include "scenes/app/settings.h"
#include "scenes/garden/hud.h"
#include "scenes/shared/app.h"
#include "scenes/worlds/worlds.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"

namespace {

// The first time: nothing of it has been shown before.
void PanelOpens(benchmark::State& state, const char* panel) {
    for (auto _ : state) {
        state.PauseTiming();
        std::optional<RunningGame> game(std::in_place);
        state.ResumeTiming();
        game->Panel(panel).SetActive(true);
        Engine::RunFrame(kFrame);
        state.PauseTiming();
        game.reset();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(PanelOpens, settings, "td_settings")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PanelOpens, languages, "td_language")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PanelOpens, worlds, "td_worlds")->Iterations(1)->Unit(benchmark::kMillisecond);

void GardenFrame(benchmark::State& state, bool has_screens) {
    RunningGame game;
    CanvasGroupController& settings = game.Panel("td_settings");
    settings.SetActive(true);
    game.Run(1);
    settings.object().GetAbove<ScreenCanvas>()->object().SetActive(has_screens);
    for (auto _ : state)
        Engine::RunFrame(kFrame);
}
BENCHMARK_CAPTURE(GardenFrame, alone, false)->Iterations(600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(GardenFrame, with settings, true)->Iterations(600)->Unit(benchmark::kMillisecond);

// The sheet is read, and all screens are built anew with the settings open.
void LanguageChanges(benchmark::State& state) {
    RunningGame game;
    const auto& languages = translation_languages->Value();
    size_t next = 0;
    for (auto _ : state) {
        SceneObject& screen = game.Panel("td_settings").object().GetAbove<ScreenCanvas>()->object();
        SceneObject& world = SceneObject::New("World");
        world.SetActive(false);
        translation_manager->SetLanguage(languages[++next % languages.size()]);
        Destroy(&screen);
        Hud hud(world);
        AddWorldSelection(hud);
        AddSettings(hud);
        world.SetActive(true);
        game.Panel("td_settings").SetActive(true);
        Engine::RunFrame(kFrame);
    }
}
BENCHMARK(LanguageChanges)->Iterations(12)->Unit(benchmark::kMillisecond);

}  // namespace
