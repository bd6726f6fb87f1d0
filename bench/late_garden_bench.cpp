// The garden that the model player has built, with all that a player sees of it.
#include <benchmark/benchmark.h>

#include "engine/device/input.h"
#include "engine/render/gpu.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "framework/event_channels.h"
#include "input/pan_zoom.h"
#include "running_game.h"
#include "scenes/shared/app.h"
#include "scenes/shared/flora.h"

namespace {

// With its middle in view, where most grows.
struct LateGarden : RunningGame {
    explicit LateGarden(Int2 window = {1080, 1920}) : RunningGame("late", window) {
        Vec3 sum(0);
        for (const auto& plant : active_flora_controllers->GetList())
            sum += plant->object().position();
        Scenes::Find<PanZoom>()->MoveCameraToPosition(sum / float(active_flora_controllers->GetCount()));
        Run(1.5);
    }
};

void LateGardenFrame(benchmark::State& state, bool is_dragged) {
    LateGarden game;
    const Vec2 middle = Vec2(Window::Size()) / 2.0f;
    if (is_dragged)
        Input::PointerDown(middle);
    draw_calls = 0;
    float way = 0;
    for (auto _ : state) {
        if (is_dragged)
            Input::PointerMove(middle + Vec2(std::sin(way += 0.05f) * 400, 0));
        PlayFrame();
    }
    state.counters["draw calls"] = double(draw_calls) / double(state.iterations());
}
BENCHMARK_CAPTURE(LateGardenFrame, rests, false)->Iterations(600)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LateGardenFrame, is dragged, true)->Iterations(600)->Unit(benchmark::kMillisecond);

// With the next frame, in which the account answers.
void LateGardenSaves(benchmark::State& state, bool with_account) {
    LateGarden game;
    for (auto _ : state) {
        game.Run(2);
        const DateTime saved_before = last_local_save_time->Value();
        state.SetIterationTime(SecondsFor([&] {
            (with_account ? request_cloud_save : request_local_save)->Raise("bench");
            PlayFrame();
            PlayFrame();
        }));
        if (last_local_save_time->Value() == saved_before)
            state.SkipWithError("nothing was saved");
    }
}
BENCHMARK_CAPTURE(LateGardenSaves, on the device, false)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LateGardenSaves, with the account, true)
    ->Iterations(3)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

// The driver does its work here, in a window as a desktop gives it. With GARDEN_PICTURES set to a folder, a picture of
// each level goes there.
void GraphicsLevels(benchmark::State& state) {
    constexpr Int2 kWindow{540, 960};
    constexpr int kFrames = 7;
    LateGarden game(kWindow);
    game.idle.reset();
    auto draw = [] {
        PlayFrame();
        glFinish();
    };
    for (auto _ : state)
        for (int level = 0; const std::string& name : Drawing::QualityLevels()) {
            Drawing::SetQuality(level++);
            draw();  // in which the driver makes its programs
            std::array<double, kFrames> seconds;
            std::ranges::generate(seconds, [&] { return SecondsFor(draw, CLOCK_PROCESS_CPUTIME_ID); });
            std::ranges::sort(seconds);
            state.counters[name] = 1000 * seconds[kFrames / 2];
            if (const char* folder = std::getenv("GARDEN_PICTURES"))
                Gpu::Read(kWindow.x, kWindow.y).Save(folder + ("/" + name) + ".png");
        }
    state.counters["medium of high"] = 100 * state.counters["medium"] / state.counters["high"];
    state.counters["low of medium"] = 100 * state.counters["low"] / state.counters["medium"];
}
BENCHMARK(GraphicsLevels)->Iterations(1)->Repetitions(1)->Unit(benchmark::kMillisecond);

}  // namespace
