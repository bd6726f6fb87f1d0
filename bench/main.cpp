// Without arguments: what must be fast, the most that it may take, and the median of what it takes; it fails when
// something takes more. With arguments, such as --benchmark_filter=Tween, any of the measurements in full.
#include <benchmark/benchmark.h>

#include <cmath>
#include <cstdio>
#include <cstring>

#include "fresh_start.h"

namespace {

// One row of the table. The benchmark's name, arguments included, is both a part of the filter and
// the key in medians_, so it has to be spelt as NameOf builds it; otherwise the row finds no
// median and counts as missed.
struct Aim {
    const char* what;
    const char* benchmark;
    const char* counter;  // none: its time
    // Inclusive, so that a row may ask for 0, as the allocations do.
    double at_most;
    // For a time it also picks the conversion in TimeOf: "us" gives microseconds and anything else
    // milliseconds. For a counter it is only printed, so the benchmark has to count in this unit
    // itself.
    const char* unit;
};
constexpr Aim kAims[] = {
    {"a frame in which nothing happens", "FrameInWhichNothingHappens", nullptr, 0.02, "ms"},
    {"    and what it allocates", "FrameInWhichNothingHappens", "allocations", 0, ""},
    {"1,000 running tweens, a frame", "FrameWith1000Tweens", nullptr, 0.1, "ms"},
    {"copying a template of 3 objects and 5 components, and destroying it", "CopyAndDestroy", nullptr, 3, "us"},
    {"the late garden: from the program's start until it could be played", "LateGardenStarts", nullptr, 400, "ms"},
    {"    its memory at the most, without the graphics driver's", "LateGardenStarts", "memory", 120, "MB"},
    {"    more held after a played week without a restart than after a first visit", "HeapGrows", "week", 10, "%"},
    {"    more after 200 returns without a restart than after the second", "HeapGrows", "returns", 10, "%"},
    {"    and how much longer a load takes then", "HeapGrows", "slower", 10, "%"},
    {"    more after a sitting of four hours than after one of eight minutes", "HeapGrows", "sitting", 10, "%"},
    {"    all of a frame but the driver's work", "LateGardenFrame/rests", nullptr, 0.3, "ms"},
    {"    and what it gives the driver to draw", "LateGardenFrame/rests", "draw calls", 60, "calls"},
    {"    a frame while the player drags it along", "LateGardenFrame/is dragged", nullptr, 1.5, "ms"},
    {"    the frame of a save, without the disk's time", "LateGardenSaves/on the device", nullptr, 4, "ms"},
    {"    and of one that goes to the account too", "LateGardenSaves/with the account", nullptr, 4, "ms"},
    {"    a frame at High with the software renderer, all its threads together", "GraphicsLevels", "high", 600, "ms"},
    {"    at Medium, of what High takes", "GraphicsLevels", "medium of high", 66, "%"},
    {"    at Low, of what Medium takes", "GraphicsLevels", "low of medium", 66, "%"},
    {"    a frame with a list of 500 rows open", "LongListRests", nullptr, 1.5, "ms"},
    {"    laying out these rows after one has changed", "LongListChanges", nullptr, 0.5, "ms"},
    {"    a switch to the Hollow", "WorldSwitch", nullptr, 100, "ms"},
    {"    a New Dawn", "NewDawn", nullptr, 100, "ms"},
    {"    another language, in which it starts anew", "LanguageChanges", nullptr, 100, "ms"},
    {"opening the settings", "PanelOpens/settings", nullptr, 4, "ms"},
    {"a frame with the settings open over the garden", "GardenFrame/with settings", nullptr, 0.1, "ms"},
    {"board, fog and terrain of 20 x 20 cells", "LandStands/20", nullptr, 20, "ms"},
    {"the same of 80 x 80 cells", "LandStands/80", nullptr, 150, "ms"},
    {"a path across 80 x 80 cells, a quarter of them blocked", "PathAcross", nullptr, 1, "ms"},
    {"the frame of a tap on a tree, with its panel", "TreeIsTapped", nullptr, 2, "ms"},
    {"the longest frame while a section lights up", "SectionLightsUp", nullptr, 4, "ms"},
    {"all tiles change their skin", "TilesChangeTheirSkin", nullptr, 16, "ms"},
    {"1,000 rays and 1,000 spheres among 5,000 colliders", "Ask1000RaysAnd1000Spheres", nullptr, 2, "ms"},
    {"a step of 40 walking workers' senses among 8,400 colliders", "WorkersWalk", nullptr, 0.25, "ms"},
    {"a frame of the full Meadow: 220 plants, 5 workers", "GrownGardenFrame/220/5", nullptr, 0.3, "ms"},
    {"    the longest of a minute, which saves", "GrownGardenFrame/220/5", "worst ms", 4, "ms"},
    {"    and what it gives the driver to draw", "GrownGardenFrame/220/5", "draw calls", 100, "calls"},
    {"    with all boosts, an offer and moonlight", "BoostedGardenFrame/220/5/1", nullptr, 0.3, "ms"},
    {"a frame with 2,000 plants and 40 workers", "GrownGardenFrame/2000/40", nullptr, 1.7, "ms"},
    {"a day away, for 2,000 plants", "DayAway", nullptr, 50, "ms"},
    {"the frame that opens the journal", "JournalWithAllKinds/stays open:1", "lines", 4, "ms"},
    {"    that which lists all kinds", "JournalWithAllKinds/stays open:1", "all kinds", 4, "ms"},
    {"    the longest while their pictures scroll by", "JournalWithAllKinds/stays open:1", "scrolling", 16, "ms"},
    {"    and a frame while it stays open", "JournalWithAllKinds/stays open:1", nullptr, 0.1, "ms"},
    {"the first showing of a model's picture, the longest", "LateGardenStarts", "first picture", 16, "ms"},
    {"the frame that opens the build menu", "BuildingScreenOpens/menu", nullptr, 4, "ms"},
    {"    and a frame while it stays open", "BuildingScreenRests/menu", nullptr, 0.1, "ms"},
    {"all merge possibilities among 2,000 plants", "MergePossibilities", nullptr, 2, "ms"},
    {"a deed that 5 of 50 running quests count", "DeedAmong50Quests/counted by:5", nullptr, 20, "us"},
    {"    and one that all 50 count", "DeedAmong50Quests/counted by:50", nullptr, 20, "us"},
    {"the frame that opens the quest log", "QuestLogOpens", nullptr, 4, "ms"},
    {"a listener leaves a channel of 12,800 and comes back", "ListenerComesAndGoes/12800", nullptr, 1, "us"},
    {"a callback leaves a list of 12,800 and comes back", "CallbackComesAndGoes/12800", nullptr, 1, "us"},
    {"an object returns to a pool of 12,800, and another is taken", "PoolTakesAndGives/12800", nullptr, 2, "us"},
    {"one of 12,800 siblings is destroyed, and another is made", "SiblingComesAndGoes/12800", nullptr, 1, "us"},
    {"a routine is stopped and started among 12,800 that wait", "RoutineStopsAndStarts/12800", nullptr, 1, "us"},
    {"killing an object's tweens among 12,800, and making a new one", "TweensAreKilled/12800", nullptr, 2, "us"},
    {"12,800 tweens of one object end", "TweensOfOneObjectEnd/12800", nullptr, 8, "ms"},
};

// Keeps the medians.
class Medians : public benchmark::BenchmarkReporter {
public:
    // The library runs nothing if this returns false.
    bool ReportContext(const Context&) override { return true; }
    // With several repetitions the library hands over the single runs and their aggregates, of
    // which only the median is kept. A benchmark that asks for one repetition gets no aggregates,
    // so its one run stands for the median. A failed run is printed and not stored.
    void ReportRuns(const std::vector<Run>& runs) override {
        for (const Run& run : runs)
            if (const std::string* failure = FailureOf(run))
                std::fprintf(stderr, "%s: %s\n", run.benchmark_name().c_str(), failure->c_str());
            else if (run.aggregate_name == "median" || run.repetitions == 1)
                medians_[NameOf(run)] = run;
    }

    // False when something takes too much, or was not measured.
    bool Print() const {
        bool all_hold = true;
        std::printf("%-88s %12s %12s\n", "", "at most", "it takes");
        for (const Aim& aim : kAims) {
            const auto median = medians_.find(aim.benchmark);
            // NAN stands for a benchmark without a median. A counter that the row names has to be
            // set by the benchmark, since at() throws when it is absent.
            const double value = median == medians_.end() ? NAN
                                 : aim.counter            ? median->second.counters.at(aim.counter).value
                                                          : TimeOf(median->second, aim);
            // Comparing with NAN gives false, so what was not measured counts as missed. Turned
            // around, as !(value > aim.at_most), it would pass.
            const bool holds = value <= aim.at_most;
            // No early return after a miss, so that one run shows everything that takes too much.
            all_hold &= holds;
            std::printf("%-88s %6g %-5s %6.3g %-5s %s\n", aim.what, aim.at_most, aim.unit, value, aim.unit,
                        holds ? "" : "<- missed");
        }
        return all_hold;
    }

private:
    // The library has renamed what tells of it.
    static const std::string* FailureOf(const auto& run) {
        // The parameter is auto to make this a template: only there does the compiler drop the
        // branch whose members this Run lacks. With the newer members, a benchmark that skips
        // itself with a plain message is reported too.
        if constexpr (requires { run.error_occurred; })
            return run.error_occurred ? &run.error_message : nullptr;
        else
            return run.skipped ? &run.skip_message : nullptr;
    }

    // Leaves out what the library appends for settings. DeedAmong50Quests is registered with 5,000
    // iterations, yet its key is "DeedAmong50Quests/counted by:5", as in kAims.
    static std::string NameOf(const Run& run) {
        return run.run_name.function_name + (run.run_name.args.empty() ? "" : "/" + run.run_name.args);
    }

    // Of the processor, so that others who use the machine don't count, unless the benchmark has a clock of its own.
    static double TimeOf(const Run& run, const Aim& aim) {
        // The library reports the times given to SetIterationTime as real time, so for such a
        // benchmark the processor's time would be the wrong one.
        const bool has_clock = !run.run_name.time_type.empty();
        const double time = has_clock ? run.GetAdjustedRealTime() : run.GetAdjustedCPUTime();
        // Dividing by the multiplier turns the run's own unit into seconds, whichever the
        // benchmark chose. A run of 2,500 in microseconds becomes 2,500 / 1e6 = 0.0025 s, and
        // times 1e3 it is 2.5 ms. strcmp gives 0 for equal words, hence the 1e6 in the second
        // place.
        return time / benchmark::GetTimeUnitMultiplier(run.time_unit) * (std::strcmp(aim.unit, "us") ? 1e3 : 1e6);
    }

    std::map<std::string, Run> medians_;
};

bool PrintTable(char* program) {
    // Arrays instead of literals, because Initialize takes words that may be written to. A
    // benchmark that sets its own number of repetitions keeps it.
    char repetitions[] = "--benchmark_repetitions=3", time[] = "--benchmark_min_time=0.05";
    char* words[] = {program, repetitions, time};
    int count = 3;
    benchmark::Initialize(&count, words);
    std::string names;
    for (const Aim& aim : kAims)
        names += (names.empty() ? "^(" : "|") + std::string(aim.benchmark);
    Medians medians;
    // After a name, the end allows a slash or nothing: "DeedAmong50Quests/counted by:5" is found
    // with "/iterations:5000" behind it, but does not stand for "counted by:50", which needs its
    // own row.
    benchmark::RunSpecifiedBenchmarks(&medians, names + ")(/|$)");
    return medians.Print();
}

}  // namespace

int main(int count, char** words) {
    // Set before any benchmark can start the game, so that SDL opens no sound device; the 1
    // replaces a value that is already there.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    // Looked for before Initialize, so that the library does not get to see this word. It has to
    // be the only argument.
    if (count == 2 && std::strcmp(words[1], kStartAfresh) == 0) {
        StartAfresh();
    } else if (count == 1) {
        return PrintTable(words[0]) ? 0 : 1;
    } else {
        benchmark::Initialize(&count, words);
        // Initialize takes the flags it knows out of words; whatever remains is unknown and ends
        // the program with 2, apart from the 1 of a missed aim.
        if (benchmark::ReportUnrecognizedArguments(count, words))
            return 2;
        benchmark::RunSpecifiedBenchmarks();
    }
    benchmark::Shutdown();
}
