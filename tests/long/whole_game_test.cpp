// The model player plays the whole game. With GARDEN_KEEP set, what he builds takes the place of the saved gardens.
// GARDEN_SEED gives him other luck.
#include "engine/core/random.h"
#include "scenes/shared/app.h"
#include "support/model_player.h"
#include "support/saved_gardens.h"

namespace {

struct PlayerOfAnyLuck : ModelPlayer {
    PlayerOfAnyLuck() {
        if (const char* seed = std::getenv("GARDEN_SEED"))
            Random::SetSeed(std::atoi(seed));
    }
};

struct WholeGameTest : PlayerOfAnyLuck {
    WholeGameTest() {
        BeANewPlayer();
        is_asked_for_reviews_ = true;
    }

    void Keep(const char* garden) {
        request_local_save->Raise("test");
        if (std::getenv("GARDEN_KEEP") && !HasFailure())
            KeepAsSavedGarden(garden);
    }
};

TEST_F(WholeGameTest, IsPlayedToTheLastQuestWithEveryMilestoneInItsBand) {
    constexpr double kPatience = 600;  // minutes
    PlayUntil(10);
    EXPECT_LE(longest_wait(), 20);
    Keep("early");
    PlayUntil(kPatience, [this] { return HasReached("section 10"); });
    Play(5);  // until all that the section brings is there
    Keep("late");
    PlayUntil(kPatience, [this] { return HasReached("last main quest"); });
    std::cout << MilestoneTable();
    EXPECT_TRUE(HasReached("last main quest"));
    EXPECT_EQ(MissedMilestones(), "");
}

struct WholeRaceTest : PlayerOfAnyLuck {
    WholeRaceTest() { LaySavedGarden("late"); }
};

TEST_F(WholeRaceTest, IsWonInOneSitting) {
    CloseNews();
    EnterTheHollow();
    PlayUntil(75, [this] { return HasReached("last clearing"); });
    std::cout << MilestoneTable();
    EXPECT_EQ(MissedMilestones(), "");
    CloseNews();
    Tap("World over/Results");  // he has closed them, as he closes everything
    Play(0.5);
    EXPECT_TRUE(Says("Dialogs/Results", "Open all eight fields; Success; Within 75 minutes; Success"));
}

}  // namespace
