// The model player plays on where the quick tests leave him.
#include "support/model_player.h"

namespace {

struct WholeGameTest : ModelPlayer {};

TEST_F(WholeGameTest, ReachesEveryMilestoneInTime) {
    PlayUntil(30);
    std::cout << MilestoneTable();
    for (const Milestone& milestone : Milestones())
        EXPECT_LE(MinutesTo(milestone.what).value_or(HUGE_VAL), milestone.latest) << milestone.what;
}

}  // namespace
