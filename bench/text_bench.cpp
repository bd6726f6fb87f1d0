#include <benchmark/benchmark.h>

#include "engine/canvas/rich_text.h"
#include "engine/render/flat_batch.h"

// What a change of the language costs: every label on the screen gets a new text.
static void LayOut500Labels(benchmark::State& state, const char* text) {
    std::vector<RichText> labels(500);
    int round = 0;
    for (auto _ : state) {
        ++round;
        for (size_t i = 0; i < labels.size(); ++i) {
            labels[i].Set(text + std::to_string(i + size_t(round)), {.size = 40});
            benchmark::DoNotOptimize(labels[i].Size(300));
        }
    }
}
BENCHMARK_CAPTURE(LayOut500Labels, English, "Grow ripe tulips ")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LayOut500Labels, Arabic, "ازرع الزهور في الحديقة ")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LayOut500Labels, Japanese, "庭にチューリップを植えましょう ")->Unit(benchmark::kMillisecond);

// What it costs that something has changed on a canvas full of texts.
static void Draw500Labels(benchmark::State& state) {
    std::vector<RichText> labels;
    for (int i = 0; i < 500; ++i)
        labels.emplace_back("Grow ripe tulips " + std::to_string(i));
    FlatBatch batch;
    for (auto _ : state) {
        batch.Clear();
        for (const RichText& label : labels)
            label.Draw(batch, {Vec2(0), Vec2(500)}, {});
    }
    state.counters["quads"] = double(batch.quads().size());
}
BENCHMARK(Draw500Labels)->Unit(benchmark::kMillisecond);
