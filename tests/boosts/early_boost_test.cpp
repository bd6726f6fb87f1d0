/*
 * Checks that the early boost falls from 2 to 1 over the first 1000 lumen earned: after 750 it is
 * 2 - 0.75 = 1.25. Neither spending nor a restart brings it back up.
 */
#include "economy/currency.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/economy.h"
#include "support/garden_test.h"

namespace {

struct EarlyBoostTest : GardenTest {};

TEST_F(EarlyBoostTest, FadesWithTheFirstThousand) {
    EXPECT_EQ(early_game_boost_rate->Value(), 2);
    lumen->Add(750, true);
    lumen->Purchase(750);
    Play(1.1);
    EXPECT_EQ(early_game_boost_rate->Value(), 1.25f);
    Restart();
    EXPECT_EQ(early_game_boost_rate->Value(), 1.25f);
    lumen->Add(251, true);
    Play(1.1);
    EXPECT_EQ(early_game_boost_rate->Value(), 1);
}

}  // namespace
