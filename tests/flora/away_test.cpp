/*
 * Checks what the garden earns while the game is closed and how the Away screen pays it out. The
 * fixture plants its tulips; ComeBackAfter notes the minutes and restarts, and Start moves the
 * clock before the game loads, so that loading finds the time gone by. Most checks compare the
 * sum, seconds and cycles held by idle_maturity with what the screen says and what reaches lumen.
 * What is not collected has to survive in the save, hence the many restarts. The last two tests
 * turn to moonlight, gathered in an absence and spent on growth.
 */
#include "boosts/rested_xp.h"
#include "buildings/building_types.h"
#include "economy/idle_attribute.h"
#include "flora/plants/idle_maturity.h"
#include "flora/plants_test.h"
#include "scenes/shared/app.h"

namespace {

struct TimeAwayTest : PlantsTest {
    void SetUp() override {
        PlantsTest::SetUp();
        OpenSections(1);
        Plant("tulip_2", kHere);
        Plant("tulip_4", kThere);
        Wild("tulip_1", kYonder);
    }
    // The game stays closed meanwhile.
    void Start() override {
        // The exchange sets the minutes back to zero, so a plain Restart later in a test adds no
        // absence of its own.
        Clock::Move(TimeSpan::FromMinutes(std::exchange(minutes_away_, 0)));
        PlantsTest::Start();
    }
    void ComeBackAfter(double minutes) {
        minutes_away_ = minutes;
        Restart();
    }

    double minutes_away_ = 0;
};

TEST_F(TimeAwayTest, TheGardenHasGrownAndAScreenSaysSo) {
    ComeBackAfter(4);
    EXPECT_FALSE(Sees("Away/Collect"));

    ComeBackAfter(75);
    // 75 minutes are 4500 seconds, of which 720 count. The sum expected below is (103 * 14 + 80 *
    // 280) / 2 = 11921.
    EXPECT_NEAR(idle_maturity->saved_seconds_away_adj, 720, 1);
    EXPECT_TRUE(Mentions(Read("Away"), {"1:15 / 4:00", "Ripened; +1"}));
    EXPECT_EQ(Unreadable("Away"), "");
    // Half of what they give in that time: 103 times about 14, and 80 times about 280.
    EXPECT_NEAR(idle_maturity->GetIdleIncomeUncollected(), 12000, 1000);
    EXPECT_FALSE(PlantAt(kHere)->IsMature());
    // It says what the jars will take, however they fill meanwhile.
    lumen->Set(100);
    // The ceiling is 300 here: 300 - 100 leaves room for 200, and after 150 more come in, for 50.
    // The offer follows lumen while the screen is open.
    EXPECT_TRUE(Says("Away", "“Collect” gives 200"));
    lumen->Add(150);
    EXPECT_TRUE(Says("Away", "“Collect” gives 50"));
    Tap("Away/Collect");
    EXPECT_EQ(lumen->Value, lumen->max_value());
    EXPECT_TRUE(PlantAt(kHere)->IsMature());
    EXPECT_NEAR(PlantAt(kThere)->MaturityPct(), 0.5, 0.05);

    Restart();
    EXPECT_EQ(idle_maturity->GetIdleIncomeUncollected(), 0);
}

TEST_F(TimeAwayTest, WhatWasNotCollectedWaitsForTheNextVisit) {
    ComeBackAfter(60);
    Tap("Away/Close");
    ComeBackAfter(30);
    EXPECT_NEAR(idle_maturity->saved_minutes_away, 90, 0.5);
    // One absence adds at most four hours, so 3000 minutes count as 240 on top of the 90 that
    // wait.
    ComeBackAfter(3000);
    EXPECT_NEAR(idle_maturity->saved_minutes_away, 90 + 240, 0.5);
    EXPECT_TRUE(Says("Away", "4:00 / 4:00"));
}

TEST_F(TimeAwayTest, WhatWaitsIsForThePlantsThatEarnedIt) {
    ComeBackAfter(75);
    const double earned = idle_maturity->GetIdleIncomeUncollected();
    // Sum and cycles are copied because the restarts below load the game anew. For the same reason
    // the plants are looked up again by cell each time.
    const int cycles = idle_maturity->controllers_with_cycles.at(PlantAt(kHere));
    Use("Away/Close");
    PlantAt(kThere)->Remove(false);
    Plant("tulip_5", kThere);  // in the object of the other, and under its name
    // The second start reads what was saved after the first, so a mix-up of old plant and newcomer
    // in either loading or saving would show.
    for (int start = 0; start < 2; ++start) {
        Restart();
        EXPECT_EQ(idle_maturity->GetIdleIncomeUncollected(), earned);
        EXPECT_EQ(idle_maturity->controllers_with_cycles.at(PlantAt(kHere)), cycles);
        EXPECT_EQ(idle_maturity->controllers_with_cycles.at(PlantAt(kThere)), 0);
    }

    // A whole new absence comes on top of it.
    ComeBackAfter(240);
    // The waiting sum plus one absence, less the old sum, must match a fresh absence of the same
    // length after collecting.
    const double after_waiting = idle_maturity->GetIdleIncomeUncollected();
    CloseNews();
    Use("Away/Collect");
    ComeBackAfter(240);
    EXPECT_NEAR((after_waiting - earned) / idle_maturity->GetIdleIncomeUncollected(), 1, 0.1);
}

TEST_F(TimeAwayTest, ClosedSumsGrowToTwiceTheLongestAndTheTimeGoesOn) {
    ComeBackAfter(240);
    const double night = idle_maturity->GetIdleIncomeUncollected();
    const float seconds = idle_maturity->saved_seconds_away_adj;
    // With the first night this makes seven absences: the seconds add up to seven times, while the
    // sum stops at twice one night.
    for (int i = 0; i < 6; ++i) {
        Use("Away/Close");
        ComeBackAfter(240);
    }
    EXPECT_NEAR(idle_maturity->GetIdleIncomeUncollected() / night, 2, 0.1);
    EXPECT_EQ(idle_maturity->saved_seconds_away_adj, 7 * seconds);

    // An older save may have more, and no seconds beside it.
    save_current_world->data->doubles.Set("_idle_amount_uncollected", 50 * night);
    save_current_world->data->floats.Remove("_idle_seconds_uncollected");
    ComeBackAfter(240);
    EXPECT_EQ(idle_maturity->GetIdleIncomeUncollected(), RoundHalfEven(50 * night));
    EXPECT_GT(idle_maturity->saved_seconds_away_adj, 2 * seconds);
}

TEST_F(TimeAwayTest, FullJarsLeaveTheSumLyingAndNothingElse) {
    ComeBackAfter(240);
    const double earned = idle_maturity->GetIdleIncomeUncollected();
    // Collecting with no room still ripens the plants and uses up seconds and cycles; the sum
    // alone stays behind for a later visit.
    lumen->Set(lumen->max_value());
    EXPECT_TRUE(Says("Away", "It waits for you"));
    Use("Away/Collect");
    EXPECT_TRUE(PlantAt(kHere)->IsMature());

    Restart();
    Play(4);
    EXPECT_FALSE(Sees("Away/Collect")) << "there is still no room";
    lumen->Set(0);
    Restart();
    EXPECT_EQ(idle_maturity->GetIdleIncomeUncollected(), earned);
    EXPECT_EQ(idle_maturity->saved_seconds_away_adj, 0);
    EXPECT_EQ(idle_maturity->controllers_with_cycles.at(PlantAt(kThere)), 0);
    Use("Away/Collect");
    EXPECT_EQ(lumen->Value, lumen->max_value());
    // Collecting with some room fills the jars and drops the rest, so nothing is left after this
    // start.
    Restart();
    EXPECT_EQ(idle_maturity->GetIdleIncomeUncollected(), 0);
}

TEST_F(TimeAwayTest, NoCardComesForLittleThatFindsNoRoom) {
    Kind("tulip_2")->LoadDiscovered(true);
    // With both better tulips gone, six minutes earn just a small sum, which is kept although no
    // card shows it.
    for (Coord cell : {kHere, kThere})
        PlantAt(cell)->Remove(false);
    Plant("tulip_1", kHere);
    lumen->Set(lumen->max_value());
    ComeBackAfter(6);
    Play(4);
    EXPECT_FALSE(Sees("Away/Collect"));
    EXPECT_GT(PlantAt(kHere)->MaturityPct(), 0.3);
    EXPECT_GT(idle_maturity->GetIdleIncomeUncollected(), 0);
    lumen->Set(0);
    Restart();
    EXPECT_TRUE(Sees("Away/Collect"));

    // For much there is one, since gems can take it over the ceiling.
    lumen->Set(lumen->max_value());
    idle_maturity->chance_to_show_boost_curve = {{{0, -1}}};
    ComeBackAfter(60);
    EXPECT_TRUE(Says("Away", "It waits for you"));
    EXPECT_EQ(WhyNot("Away/Boosted"), "");
}

TEST_F(TimeAwayTest, AnOlderSaveHasOnlyTheMinutesThatWait) {
    // A save with minutes but no sum has to give the same 12000 as a real absence of 75 minutes.
    save_current_world->data->floats.Set("_idle_minutes_uncollected", 75);
    Restart();
    EXPECT_NEAR(idle_maturity->GetIdleIncomeUncollected(), 12000, 1000);
}

TEST_F(TimeAwayTest, TheScreenComesAlsoWhenTheRewardIsWorkedOutLate) {
    Kind("tulip_2")->LoadDiscovered(true);
    save_current_world->data->dates.Set("last_played", Clock::UtcNow() - TimeSpan::FromHours(1));
    // The reward is worked out here after the game has started, so the screen has to notice it by
    // itself within five seconds.
    idle_maturity->SetIdleMaturityUncollected();
    RunUntil([&] { return Sees("Away/Collect"); }, 5);
}

TEST_F(TimeAwayTest, GemsDoubleItPastTheCap) {
    ComeBackAfter(600);
    Use("Away/Boosted");
    // Without gems the button leads to the Boosts screen, and the reward must still be open after
    // that.
    EXPECT_FALSE(idle_maturity->collected);
    Use("Boosts/Close");

    boost_gems->Add(100);
    // The expected values are taken before the tap, since collecting changes them: the cycles
    // count double on top of what the plant has produced, and the sum goes in twice, past the
    // ceiling.
    const int cycles = idle_maturity->controllers_with_cycles.at(PlantAt(kThere)) * 2 +
                       RecordOf(*PlantAt(kThere)).times_produced_total;
    const double earned = lumen->Value + 2 * idle_maturity->GetIdleIncomeUncollected();
    PlantAt(kHere)->Remove(false);
    // Planted after the absence in the cell of a plant that earned, the newcomer must gain no
    // growth from it.
    FloraController& newcomer = Plant("tulip_2", kHere);
    Tap("Away/Boosted");
    EXPECT_EQ(boost_gems->Value, 0);
    EXPECT_NEAR(lumen->Value, earned, 500);
    EXPECT_NEAR(RecordOf(*PlantAt(kThere)).times_produced_total, cycles, 1);
    EXPECT_EQ(newcomer.MaturityPct(), 0);
}

TEST_F(TimeAwayTest, LongAbsencesCountForLessAndNoShareGivesNothing) {
    // A whole day of 86400 seconds counts as 21811, about a quarter.
    EXPECT_NEAR(IdleMaturity::GetIdleIncomeSecondsAdjusted(86400, 86400), 21811, 1);
    EXPECT_EQ(IdleMaturity::GetIdleIncomeSecondsAdjusted(100, 0), 0);

    ComeBackAfter(60);
    idle_maturity->_bt_idle_income->ia_maturity_percent()->LoadWithBaseValue(0, 0, 0);
    // Working it out again with a share of zero replaces the sum of the 60 minutes instead of
    // adding to it.
    idle_maturity->SetIdleMaturityUncollected();
    EXPECT_EQ(idle_maturity->GetIdleIncomeUncollected(), 0);
    EXPECT_FALSE(idle_maturity->can_collect_idle);
}

TEST_F(TimeAwayTest, MoonlightGathersAndDrains) {
    RestedXP& rested = *flora_data_generic->_rested_xp;
    rested.min_time_before_active = {};
    save_current_world->data->dates.Set("last_played", Clock::UtcNow() - TimeSpan::FromHours(10));
    rested.Load();
    // 72 is 2 percent of 3600 seconds, although ten hours have gone by.
    EXPECT_EQ(rested.saved_seconds_away_adj, 72);  // of an hour, without the dial
    const double bonus = rested.value_uncollected();
    EXPECT_GT(bonus, 0);
    rested.Collect(true);
    EXPECT_EQ(rested.currency()->Value, 2 * bonus);
    EXPECT_TRUE(rested._rested_xp_status->Value());
    rested.TimePassed(1e6);
    EXPECT_FALSE(rested._rested_xp_status->Value());
}

TEST_F(TimeAwayTest, ARipePlantSpendsNoMoonlightWhileTheJarsAreFull) {
    FloraController& plant = *PlantAt(kHere);
    Currency& moonlight = *flora_data_generic->_rested_xp->currency();
    // Both currencies are set anew on each call, so the calls don't depend on each other; the
    // result is the moonlight that 100 units of growth used up.
    auto spent = [&](double in_jars) {
        lumen->Set(in_jars);
        moonlight.Set(1000);
        plant.AddResource(100, 0);
        return 1000 - moonlight.Value;
    };
    EXPECT_EQ(spent(lumen->max_value()), 100) << "it ripens sooner";
    plant.ForceMature();
    EXPECT_EQ(spent(lumen->max_value()), 0);
    EXPECT_EQ(spent(0), 100);
}

}  // namespace
