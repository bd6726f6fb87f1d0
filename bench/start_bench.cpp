// From the start of the program to the loading screen, but for the window.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/core/log.h"
#include "engine/device/files.h"
#include "engine/engine.h"
#include "framework/event_channels.h"
#include "game.h"
#include "scenes/shared/app.h"

static void StartGame(benchmark::State& state) {
    Log::SetConsole(false);
    std::string folder = std::filesystem::temp_directory_path() / "garden-start-bench";
    Files::SetDataFolder(folder + "/garden");
    bool is_shown = false;
    auto hearing = channel_raised.Add([&](const Asset& channel) { is_shown |= &channel == show_loading_screen; });
    for (auto _ : state) {
        Game::Start();
        is_shown = false;
        while (!is_shown)
            Engine::RunFrame(Engine::kFixedStep);
        state.PauseTiming();
        Game::End();
        state.ResumeTiming();
    }
    channel_raised.Remove(hearing);
    std::filesystem::remove_all(folder);
}
BENCHMARK(StartGame)->Unit(benchmark::kMillisecond);
