// The showroom as a player sees it, with a graphics driver that takes no time.
#include <benchmark/benchmark.h>

#include <SDL.h>
#include <epoxy/gl.h>

#include "engine/canvas/layout.h"
#include "engine/core/log.h"
#include "engine/data/asset.h"
#include "engine/engine.h"
#include "engine/offscreen_gl.h"
#include "engine/render/drawing.h"
#include "engine/scene/scenes.h"
#include "game.h"
#include "idle_driver.h"
#include "showroom/hand.h"
#include "showroom_start.h"

namespace {

constexpr double kFrame = 1.0 / 60;
// At 60 frames a second this is 5 seconds of play. With a fixed number the library doesn't call
// the function again and again to find one.
constexpr int kFrames = 300;  // so that the scene is built only once

// The members are made before the constructor's body runs and destroyed after the destructor's
// body, so the OpenGL context is there from Drawing::Begin to Drawing::End.
struct Showroom {
    explicit Showroom(const char* scene) {
        Drawing::Begin();
        Scenes::LoadAlone(scene);
        // The first frames load and start the scene, which the measured ones must not include.
        for (int i = 0; i < 5; ++i)
            Engine::RunFrame(kFrame);
    }
    ~Showroom() {
        Engine::Clear();
        Assets::Forget();  // the style that it has made for itself
        Drawing::End();
    }
    OffscreenGl gl{{1080, 1920}};
    IdleDriver idle;
};

void ShowroomFrame(benchmark::State& state, const char* scene, bool pans) {
    Showroom showroom(scene);
    Hand& hand = *Scenes::Find<Hand>();
    // A shared counter, which the frames in Showroom's constructor may already have raised.
    draw_calls = 0;
    float way = 0;
    for (auto _ : state) {
        // The view swings by up to 5. In 300 frames the angle reaches 3, so it goes out to 5 at
        // about frame 157 and comes back to 0.7.
        if (pans)
            hand.LookAt({std::sin(way += 0.01f) * 5, 0, 0});
        Engine::RunFrame(kFrame);
    }
    state.counters["draw calls"] = double(draw_calls) / double(state.iterations());
}
BENCHMARK_CAPTURE(ShowroomFrame, garden, "Showroom", false)->Iterations(kFrames)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShowroomFrame, garden pans, "Showroom", true)->Iterations(kFrames)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShowroomFrame, fair, "Showroom fair", false)->Iterations(kFrames)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShowroomFrame, land, "Showroom land", false)->Iterations(kFrames)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShowroomFrame, rows, "Showroom rows", false)->Iterations(kFrames)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShowroomFrame, widgets, "Showroom widgets", false)
    ->Iterations(kFrames)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShowroomFrame, texts, "Showroom texts", false)->Iterations(kFrames)->Unit(benchmark::kMillisecond);

void ShowroomRowChanges(benchmark::State& state) {
    Showroom showroom("Showroom rows");
    // The scene must hold a "Row" with a Rectangle. If several roots have one, the last is taken.
    Rectangle* row = nullptr;
    for (SceneObject* scene : Scenes::Roots())
        if (SceneObject* found = scene->FindBelow("Row"))
            row = found->Get<Rectangle>();
    for (auto _ : state) {
        state.PauseTiming();
        Engine::RunFrame(kFrame);
        state.ResumeTiming();
        row->SetHeight(row->height() == 228 ? 330 : 228);
        Layout::UpdateAll();
    }
}
BENCHMARK(ShowroomRowChanges)->Iterations(kFrames)->Unit(benchmark::kMillisecond);

// That the processor has worked for this thread.
double SecondsUsed() {
    // Time spent waiting or sleeping doesn't count here, nor does the work of other threads.
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

double driver_seconds = 0;

// From now on the time that this OpenGL call takes counts as the driver's.
template <auto& call>
std::remove_reference_t<decltype(call)> driver_call;
// The parameter is a reference to the epoxy pointer itself, so each call gets its own driver_call,
// and the lambda needs no capture and fits into a plain function pointer. The unnamed argument
// only serves to deduce Args.
template <auto& call, class... Args>
void Watch(const char* name, void (*)(Args...)) {
    // Asks for the driver's own function instead of copying the pointer: epoxy's pointers first
    // lead to a resolver that overwrites them when called, which would remove the watcher.
    driver_call<call> = reinterpret_cast<void (*)(Args...)>(SDL_GL_GetProcAddress(name));
    call = [](Args... args) {
        const double start = SecondsUsed();
        driver_call<call>(args...);
        driver_seconds += SecondsUsed() - start;
    };
}

void ShowroomStart(benchmark::State& state) {
    for (auto _ : state) {
        double seconds = 0;
        // The parent of the shell that popen starts is this process, so the path leads to this
        // program's own file.
        FILE* output = popen((std::string("/proc/$PPID/exe ") + kStartShowroom).c_str(), "r");
        if (!output || std::fscanf(output, "%lf", &seconds) != 1)
            state.SkipWithError("the program doesn't start itself");
        if (output)
            pclose(output);
        // The time that the child has measured and printed, not how long the child ran.
        state.SetIterationTime(seconds);
    }
}
BENCHMARK(ShowroomStart)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace

void StartShowroom() {
    // Minus the start plus the end gives the time between: from 0.2 to 0.5, -0.2 + 0.5 = 0.3.
    driver_seconds = -SecondsUsed();
    OffscreenGl gl({1080, 1920});
    Drawing::Begin();
    driver_seconds += SecondsUsed();
    // Only from here on, because the calls in Drawing::Begin are already in driver_seconds and
    // would count twice.
    Watch<epoxy_glTexStorage2D>("glTexStorage2D", epoxy_glTexStorage2D);
    Watch<epoxy_glTexStorage3D>("glTexStorage3D", epoxy_glTexStorage3D);
    Watch<epoxy_glTexSubImage3D>("glTexSubImage3D", epoxy_glTexSubImage3D);
    Watch<epoxy_glRenderbufferStorageMultisample>("glRenderbufferStorageMultisample",
                                                  epoxy_glRenderbufferStorageMultisample);
    Log::SetConsole(false);
    IdleDriver idle;
    Game::Start("Showroom");
    Engine::RunFrame(kFrame);  // which loads it
    Engine::RunFrame(kFrame);
    // All that this thread has used since it began, less the driver's share. Printed before the
    // game ends, so that the cleanup isn't included.
    std::printf("%f\n", SecondsUsed() - driver_seconds);
    Game::End();
    Drawing::End();
}
