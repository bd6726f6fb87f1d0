// A new game, played by taps alone.
#include "support/model_player.h"

namespace {

struct FirstSittingTest : ModelPlayer {
    FirstSittingTest() { BeANewPlayer(); }
};

TEST_F(FirstSittingTest, ReachesEveryMilestoneInTimeWithoutWaiting) {
    // Stops early only when both the dial and a purchase are there. The table is printed before
    // the checks, so it also shows how a failed run went.
    PlayUntil(30, [this] { return purchases_in_store() > 0 && HasReached("moon dial"); });
    std::cout << MilestoneTable();
    EXPECT_TRUE(HasReached("moon dial"));
    EXPECT_EQ(MissedMilestones(), "");
    EXPECT_GE(purchases_in_store(), 1);
    EXPECT_LE(longest_wait(), 20);
}

}  // namespace
