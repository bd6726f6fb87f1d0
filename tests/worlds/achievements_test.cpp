// Achievements, which the game has none of yet: those of the folder beside this file are added to it.
#include "worlds/achievements/achievements.h"

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "flora/kinds/catalogue.h"
#include "persistence/game_clock.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/worlds.h"
#include "support/garden_test.h"
#include "worlds/achievements/goals.h"
#include "worlds/run_statistics.h"
#include "worlds/worlds.h"

namespace {

// Writes down in one text what the achievements report, so that the tests can compare the order as
// well as the events.
struct AchievementsTest : GardenTest {
    void Start() override {
        GardenTest::Start();
        Assets::Load(TestsFolder() + "worlds/achievements");
        first = Assets::Get<Achievement>("first");
        second = Assets::Get<Achievement>("second");
        for (Achievement* achievement : {first, second})
            achievement->Setup([this](Achievement* achieved) { told += achieved->name() + " "; });
        // Just the second one reports its progress and its opening. The first is heard of when it
        // is achieved.
        second->OnProgress.Add([this] { told += "progress "; });
        second->OnRequirementsMet.Add([this] { told += "open "; });
        Assets::Get<AchievementGatedManager>("gates")->Setup();
    }
    std::string Discover(const char* kind) {
        Kind(kind)->LoadDiscovered(true);
        // Setting the value stands for a planting and comes after the discovery, so that goals
        // which listen find the kind already known.
        info_floratc_planted->SetValue({});
        // Hands over the text and empties it, so each call returns what happened since the last
        // one.
        return std::exchange(told, {});
    }
    static bool IsMet(const char* goal) { return Assets::Get<AchievementGoal>(goal)->GoalMet(); }

    Achievement *first = nullptr, *second = nullptr;
    std::string told;
};

TEST_F(AchievementsTest, AreAchievedAndPaidOnceAndOpenWhatWaitsForThem) {
    // Both are looked up afresh at each use, so that no pointer is kept across the Restart()
    // below.
    auto gated = [] { return Assets::Get<IdleAttribute>("dawn_call"); };
    auto ladder = [] { return Assets::Get<AchievementGroup>("ladder"); };
    EXPECT_TRUE(gated()->is_locked);
    EXPECT_EQ(gated()->unlock_description, "goal_quick & (1) goal_line, (2) goal_rank");
    EXPECT_EQ(first->GetRewardText(), "25" + gold->type->sprite_string() + ", Fame");

    // Achieving the first opens the second, which then reports its own progress.
    EXPECT_EQ(Discover("tulip_2"), "first open progress progress ");
    EXPECT_EQ(ladder()->GetCurrActive(), first);
    // Claimed before and after a restart, the 25 gold are paid a single time.
    first->GiveRewards();
    Restart();
    first->GiveRewards();
    EXPECT_EQ(gold->Value, 25);
    EXPECT_EQ(Assets::Get<AchievementGoal>("goal_quick")->current_count(), 1);
    EXPECT_EQ(Discover("daisy_1"), "progress ");
    EXPECT_EQ(Discover("tulip_3"), "second ");
    EXPECT_EQ(Discover("tulip_4"), "");

    // The gates are set up again, now that both are achieved, and the attribute is found open.
    Assets::Get<AchievementGatedManager>("gates")->Setup();
    EXPECT_FALSE(gated()->is_locked);
    EXPECT_EQ(gated()->GetCascadeLevel(), 1);
    second->GiveRewards();
    EXPECT_EQ(ladder()->GetCurrActive(), second);
    EXPECT_EQ(ladder()->GetNextAchievement(), nullptr);
}

TEST_F(AchievementsTest, GoalsKeepToTheirTimeAndTheirWorld) {
    // At 100 seconds the quick goal can no longer be met, so the discovery comes too late.
    time_data->SetTimeInSeconds(100, 100);
    Discover("tulip_2");
    EXPECT_FALSE(first->achieved) << "too late";
    auto& quick = *Assets::Get<ConditionalGoal>("goal_quick");
    // Of the two goals exactly one is met, so Both fails and Either holds.
    quick._second_goal = Assets::Get<AchievementGoal>("goal_elsewhere");
    for (auto [how, is_met] :
         {std::pair{GoalConditionalOperator::Both, false}, {GoalConditionalOperator::Either, true}}) {
        quick._conditional_operator = how;
        EXPECT_EQ(quick.GoalMet(), is_met);
    }
    // The goal is checked before each Add: not met with no record or one, met with two. The third
    // record repeats the 1, and the goal stays met.
    for (int index : {1, 2, 1}) {
        EXPECT_EQ(IsMet("goal_land"), Assets::Get<IntInfos>("opened")->Value().size() == 2);
        IntInfo record;
        record.value = index;
        Assets::Get<IntInfos>("opened")->Add(record);
    }
    EXPECT_TRUE(IsMet("goal_land"));
    EXPECT_TRUE(first->IsValidForCurrentWorld());
    // With a list that names only the other world, the achievement no longer counts in this one.
    first->_worlds_active_for = {Assets::Get<WorldData>("world_2")};
    EXPECT_FALSE(first->IsValidForCurrentWorld());
}

}  // namespace
