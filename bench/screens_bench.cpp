// The screens over the garden, with a graphics driver that takes no time.
#include <benchmark/benchmark.h>

#include <optional>

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/core/format.h"
#include "engine/render/models.h"
#include "running_game.h"
#include "scenes/kit/look.h"

namespace {

// The first time: nothing of it has been shown before.
void PanelOpens(benchmark::State& state, const char* panel) {
    for (auto _ : state) {
        state.PauseTiming();
        // An optional, so that the game can be destroyed while the timing is paused. A plain local
        // would be destroyed at the end of the scope, after ResumeTiming, and be counted.
        std::optional<RunningGame> game(std::in_place);
        state.ResumeTiming();
        game->Panel(panel).SetActive(true);
        PlayFrame();
        state.PauseTiming();
        game.reset();
        state.ResumeTiming();
    }
}
// One iteration each: a first opening must not be averaged with later ones.
BENCHMARK_CAPTURE(PanelOpens, settings, "td_settings")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PanelOpens, languages, "td_language")->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(PanelOpens, worlds, "td_worlds")->Iterations(1)->Unit(benchmark::kMillisecond);

// Both variants open the settings and let the game run on, so that they differ only in whether the
// canvas is active. The difference between their times is what the screens cost.
void GardenFrame(benchmark::State& state, bool has_screens) {
    RunningGame game;
    CanvasGroupController& settings = game.Panel("td_settings");
    settings.SetActive(true);
    game.Run(1);
    settings.object().GetAbove<ScreenCanvas>()->object().SetActive(has_screens);
    for (auto _ : state)
        PlayFrame();
}
BENCHMARK_CAPTURE(GardenFrame, alone, false)->Iterations(600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(GardenFrame, with settings, true)->Iterations(600)->Unit(benchmark::kMillisecond);

// As many rows as a list ever gets, over the late garden.
Rectangle& ShowLongList() {
    SceneObject& canvas = ScreenCanvas::New("Long list").object();
    // Inactive while it is filled, so that all 500 rows become active together further down.
    canvas.SetActive(false);
    Rectangle& rows = Look::ListPanel(Rectangle::Of(canvas)->New("List"), "500 things").rows;
    const std::vector<std::string> models = Models::Names();
    for (size_t i = 0; i < 500; ++i) {
        // Needs at least 22 models. The pictures repeat after 22 rows: rows 0, 22 and 44 show the
        // same one.
        const std::string& model = models[i % 22];
        Rectangle& row = Look::Row(rows.New("Row").SetHeight(228)).AsRow(24, 22);
        Look::Picture(row.New("Picture").SetWidth(184), model);
        Rectangle& texts = row.New("Texts");
        Look::Text(texts.New("Name").AlongTop(56, {0, 38, 0, 0}), Format("{0}. {1}", i + 1, model), Look::kName);
        Look::DimText(texts.New("Use").AlongTop(50, {0, 96, 0, 0}), "Taps put it aside", 36);
        // The prices run from 250 in the first row to 125000 in the last, so the texts differ in
        // length.
        Look::Button(row.New("Take").SetSize({236, 112}), Format("{0:N0}", (i + 1) * 250), Look::kPrice, "icon_lumen");
    }
    canvas.SetActive(true);
    // What the list does when it first appears is over before the callers start to measure.
    RunningGame::Run(0.1);
    return *Rectangle::Of(rows.object().Child(0));
}

void LongListRests(benchmark::State& state) {
    RunningGame game("late");
    ShowLongList();
    for (auto _ : state)
        PlayFrame();
}
BENCHMARK(LongListRests)->Iterations(300)->Unit(benchmark::kMillisecond);

void LongListChanges(benchmark::State& state) {
    RunningGame game("late");
    Rectangle& row = ShowLongList();
    for (auto _ : state) {
        PlayFrame();
        // Only the change of height and the layout count. The frame before them draws the previous
        // change and stays out of the time.
        state.SetIterationTime(SecondsFor([&] {
            // Switches between two heights, 228, 330, 228 and so on, so that each iteration really
            // changes something.
            row.SetHeight(row.height() == 228 ? 330 : 228);
            Layout::UpdateAll();
        }));
    }
}
BENCHMARK(LongListChanges)->Iterations(100)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
