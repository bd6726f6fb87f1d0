#include <benchmark/benchmark.h>

#include "engine/canvas/rich_text.h"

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
