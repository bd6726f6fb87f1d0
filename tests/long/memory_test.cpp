// What the game holds grows with the garden, not with the time that it is played. The table of speeds reads "grown by".
#include <malloc.h>

#include "support/model_player.h"
#include "support/saved_gardens.h"

namespace {

struct MemoryTest : ModelPlayer {
    MemoryTest() { LaySavedGarden("late"); }

    double MegabytesHeld() {
        Raised(), Sounds();  // what the test itself has noted
        for (const char* stand_in : {"ads", "analytics", "backend", "consent", "notifications", "review", "social"})
            Asked(stand_in);
        const struct mallinfo2 heap = mallinfo2();
        return double(heap.uordblks + heap.hblkhd) / 1e6;
    }

    void PlayFor(double minutes) {
        const DateTime end = Clock::UtcNow() + TimeSpan::FromMinutes(minutes);
        while (Clock::UtcNow() < end && !HasFailure())
            Act();
    }

    static void ExpectLittleMore(double played, double restarted) {
        if (!HasFailure())
            std::printf("grown by %.1f %%, from %.1f MB\n", 100 * (played / restarted - 1), restarted);
        EXPECT_LE(played, restarted * 1.1);
    }
};

TEST_F(MemoryTest, StaysOverAWeek) {
    double restarted = 0;
    for (int visit = 0; visit < 7 * 4; ++visit) {
        Clock::Move(TimeSpan::FromHours(6));
        Restart();
        restarted = MegabytesHeld();
        PlayFor(8);
    }
    ExpectLittleMore(MegabytesHeld(), restarted);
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
