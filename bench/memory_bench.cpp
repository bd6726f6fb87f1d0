// How much the heap grows while the model player plays. He lives in the long tests, which lie beside this program.
#include <benchmark/benchmark.h>

#include <cstdio>
#include <filesystem>

namespace {

void Read(benchmark::State& state, const char* counter, FILE* output) {
    double grown = NAN, slower = NAN;
    for (char line[1000]; output && std::fgets(line, sizeof line, output);) {
        std::sscanf(line, "grown by %lf", &grown);
        std::sscanf(line, "slower by %lf", &slower);
    }
    if (output)
        pclose(output);
    state.counters[counter] = grown;
    state.counters["slower"] = slower;  // only the last test tells it
}

void HeapGrows(benchmark::State& state) {
    setenv("LONG_TESTS", std::filesystem::read_symlink("/proc/self/exe").replace_filename("long_tests").c_str(), 1);
    auto start = [](const std::string& test) {
        return popen(("SDL_VIDEODRIVER=offscreen \"$LONG_TESTS\" --gtest_filter=MemoryTest." + test).c_str(), "r");
    };
    for (auto _ : state) {
        for (auto [counter, output] : {std::pair("week", start("*Week")), std::pair("sitting", start("*Sitting"))})
            Read(state, counter, output);
        Read(state, "returns", start("*Returns"));  // alone, since it takes the time too
    }
}
BENCHMARK(HeapGrows)->Iterations(1)->Repetitions(1)->Unit(benchmark::kSecond);

}  // namespace
