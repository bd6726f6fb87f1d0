/*
 * Measures what a frame costs while nothing happens and while a thousand tweens run, and what it
 * costs to copy a template and destroy the copy. The replaced global operator new counts
 * allocations in one shared counter, and each benchmark reports how far it rose during its loop.
 * Objects are built before the loop, so their cost isn't in the figures. Engine::Clear comes last,
 * since the benchmarks share one engine.
 */
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "engine/engine.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/routine.h"
#include "engine/scene/template.h"
#include "engine/scene/tween.h"

static size_t allocations = 0;

// Not inlined: the compiler would see malloc meet delete, and warn.
[[gnu::noinline]] void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size))
        return memory;
    throw std::bad_alloc();
}
// Both forms of delete must end in std::free, because the memory comes from malloc.
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

namespace {

constexpr double kFrame = 1.0 / 60;

struct Quiet : Component {
    int number = 0;
    void Created() override { number = 1; }
    void Enabled() override { number = 2; }
    void Disabled() override { number = 3; }
    // A wait of about 31 years, so the routine stays suspended however many frames are run.
    Routine WaitLong() { co_await Wait::Seconds(1e9); }
};

const Template kPlant("Plant", [](SceneObject& plant) {
    plant.Add<Quiet>();
    plant.Add<Quiet>();
    for (const char* name : {"Model", "Label"})
        SceneObject::New(name, &plant).Add<Quiet>();
    // One child gets a second component: 2 + 2 + 1 makes the 5.
    plant.Child(0).Add<Quiet>();
});

void RunFrames(benchmark::State& state) {
    // Untimed frames, so that what new objects do and allocate at their start stays out of the
    // count.
    for (int i = 0; i < 3; ++i)
        Engine::RunFrame(kFrame);
    size_t before = allocations;
    for (auto _ : state)
        Engine::RunFrame(kFrame);
    // The total of all iterations, not an average: a single allocation in a long run still shows.
    state.counters["allocations"] = double(allocations - before);
    Engine::Clear();
}

// Aim: 0.02 ms and no allocation.
void FrameInWhichNothingHappens(benchmark::State& state) {
    for (int i = 0; i < 10000; ++i) {
        auto& quiet = SceneObject::New("Plot").Add<Quiet>();
        if (i < 2000)
            quiet.StartRoutine(quiet.WaitLong());
    }
    for (int i = 0; i < 1000; ++i)
        kPlant.Copy(nullptr).SetActive(false);
    RunFrames(state);
}
BENCHMARK(FrameInWhichNothingHappens)->Unit(benchmark::kMicrosecond);

// Aim: 0.1 ms and no allocation.
void FrameWith1000Tweens(benchmark::State& state) {
    for (int i = 0; i < 250; ++i) {
        SceneObject& object = SceneObject::New("Lumen");
        Tweens::LocalPosition(object, {1, 2, 3}, 2).Loops(kEndless, Loop::kBackAndForth).Eased(Ease::kInOutCubic);
        Tweens::Scale(object, 1.4f, 1.5).Loops(kEndless);
        Tweens::Turn(object, {360, 0, 0}, 10).Loops(kEndless).Eased(Ease::kLinear);
        // The sequence counts as the fourth tween of its object: 250 × 4 = 1000. It rises for 1,
        // rests for 1 and sinks for 1, so it repeats after 3.
        Sequence()
            .Append(Tweens::LocalY(object, 1, 1))
            .Interval(1)
            .Append(Tweens::LocalY(object, 0, 1))
            .Loops(kEndless);
    }
    RunFrames(state);
}
BENCHMARK(FrameWith1000Tweens)->Unit(benchmark::kMicrosecond);

// Aim: 3 µs for 3 objects with 5 components.
void CopyAndDestroy(benchmark::State& state) {
    SceneObject& garden = SceneObject::New("Garden");
    size_t before = allocations;
    for (auto _ : state) {
        Destroy(&kPlant.Copy(&garden));
        Engine::RunFrame(0);
    }
    state.counters["allocations"] =
        benchmark::Counter(double(allocations - before), benchmark::Counter::kAvgIterations);
    Engine::Clear();
}
BENCHMARK(CopyAndDestroy);

}  // namespace
