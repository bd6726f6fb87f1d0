// What the game holds grows with the garden, not with the time that it is played. The table of speeds reads "grown by"
// and "slower by".
#include <malloc.h>

#include <ctime>

#include "engine/render/visual.h"
#include "persistence/execution_states.h"
#include "scenes/shared/app.h"
#include "support/everyday_warnings.h"
#include "support/model_player.h"
#include "support/saved_gardens.h"

namespace {

struct MemoryTest : ModelPlayer {
    MemoryTest() { LaySavedGarden("late"); }

    // What piles up only here: the test's own notes, and what waits for a frame that is drawn.
    void ClearDesk() {
        Visual::ShowChanges();
        Raised(), Sounds(), EverydayWarnings::Heard();
        for (const char* stand_in : {"ads", "analytics", "backend", "consent", "notifications", "review", "social"})
            Asked(stand_in);
    }

    double MegabytesHeld() {
        ClearDesk();
        const struct mallinfo2 heap = mallinfo2();
        return double(heap.uordblks + heap.hblkhd) / 1e6;
    }

    void PlayFor(double minutes) {
        const DateTime end = Clock::UtcNow() + TimeSpan::FromMinutes(minutes);
        while (Clock::UtcNow() < end && !HasFailure())
            Act();
    }

    // The app stays open, and loads its world again. Gives the processor's seconds for that.
    double ReturnAfter(TimeSpan absence) {
        StayAway(absence);
        const std::clock_t before = std::clock();
        RunUntil([] { return !es_final->has_completed(); });
        RunUntil([] { return es_final->has_completed(); });
        const double seconds = double(std::clock() - before) / CLOCKS_PER_SEC;
        Settle();
        ClearDesk();
        return seconds;
    }

    static void ExpectLittleMore(double held, double measure) {
        if (!HasFailure())
            std::printf("grown by %.1f %%, from %.1f MB\n", 100 * (held / measure - 1), measure);
        EXPECT_LE(held, measure * 1.1);
    }
};

// The app is never closed. Beside the first visit after a restart, in which the pools have filled too.
TEST_F(MemoryTest, StaysOverAWeek) {
    for (int visit = 0; visit < 7 * 4; ++visit) {
        ReturnAfter(TimeSpan::FromHours(6));
        RunUntil([&] { return Sees("Away/Collect"); }, 5);  // he has really been away
        PlayFor(8);
    }
    const double played = MegabytesHeld();
    Restart();
    PlayFor(8);
    ExpectLittleMore(played, MegabytesHeld());
}

TEST_F(MemoryTest, StaysOverManyReturns) {
    std::vector<double> loads;
    double after_second = 0;
    while (loads.size() < 200) {
        loads.push_back(ReturnAfter(TimeSpan::FromMinutes(6)));
        if (loads.size() == 2)
            after_second = MegabytesHeld();
    }
    // The quickest of twenty, since the machine has other things to do.
    const double early = *std::min_element(loads.begin() + 1, loads.begin() + 21);
    const double late = *std::min_element(loads.end() - 20, loads.end());
    std::printf("slower by %.1f %%, from %.1f ms\n", 100 * (late / early - 1), 1000 * early);
    ExpectLittleMore(MegabytesHeld(), after_second);
}

// Beside an ordinary visit to the same garden, in which the pools have filled too.
TEST_F(MemoryTest, StaysOverALongSitting) {
    PlayFor(4 * 60);
    const double played = MegabytesHeld();
    Restart();
    PlayFor(8);
    ExpectLittleMore(played, MegabytesHeld());
}

}  // namespace
