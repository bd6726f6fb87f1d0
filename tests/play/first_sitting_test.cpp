// A new game, played by taps alone.
#include "support/model_player.h"

namespace {

struct FirstSittingTest : ModelPlayer {};

TEST_F(FirstSittingTest, ReachesEveryMilestoneInTimeWithoutWaiting) {
    PlayUntil(30, [this] { return purchases_in_store() > 0 && MinutesTo("moon dial"); });
    std::cout << MilestoneTable();
    for (const Milestone& milestone : Milestones())
        EXPECT_LE(MinutesTo(milestone.what).value_or(HUGE_VAL), milestone.latest) << milestone.what;
    EXPECT_GE(purchases_in_store(), 1);
    EXPECT_LE(longest_wait(), 20);
}

}  // namespace
