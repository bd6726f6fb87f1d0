// A new game, played by taps alone.
#include "play/model_player.h"

namespace {

struct FirstSittingTest : ModelPlayer {};

TEST_F(FirstSittingTest, ReachesRankTwoASecondWorkerAndTheStoreInTime) {
    PlayUntil(25, [this] { return purchases_in_store() > 0 && MinutesTo("first rank 3"); });
    std::cout << MilestoneTable();
    for (const Milestone& milestone : Milestones())
        EXPECT_LE(MinutesTo(milestone.what).value_or(minutes_played()), milestone.latest) << milestone.what;
    EXPECT_GE(purchases_in_store(), 1);
    EXPECT_LE(longest_wait(), 20);
}

}  // namespace
