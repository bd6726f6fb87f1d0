/*
 * Checks that lists of plants survive a restart through a JSON file of the current run, and that
 * actions tell goals when such a list is set. The tests fill the shared lists, restart the game
 * and look at what was loaded again. One of them spoils the file in between and loads it directly
 * through its manager.
 */
#include "worlds/run_statistics.h"

#include "engine/device/files.h"
#include "flora/soil_test.h"
#include "persistence/game_clock.h"
#include "scenes/shared/app.h"
#include "scenes/shared/worlds.h"

namespace {

struct RunStatisticsTest : SoilTest {
    static std::string Path() { return Files::DataFolder() + "/runs/current_run_world_1.json"; }
    static const std::vector<FloraTypeAndCostInfo>& Planted() { return info_floratc_planted->Value(); }
};

TEST_F(RunStatisticsTest, TheLatestHundredPlantsAreKeptUntilTheRunEnds) {
    Grow("tulip_2");
    EXPECT_EQ(info_floratc_planted->GetNumFloraOfType(Kind("tulip_2")), 1);
    time_data->SetTimeInSeconds(12.3456, 0);
    // With the tulip_2 grown above, 101 plants have been added. A hundred remain with a tulip_1 in
    // front, so it is the oldest that gives way.
    for (int i = 0; i < 100; ++i)
        info_floratc_planted->Add("tulip_1", 1, {1.9f, -0.5f, 3});

    Restart();
    ASSERT_EQ(Planted().size(), 100);
    EXPECT_TRUE(info_floratc_merged->Value().empty()) << "each list has a key of its own";
    EXPECT_EQ(Planted().front().key, "tulip_1");
    EXPECT_EQ(Planted().front().time_stamp, 12.35f);
    // Places are cut towards zero: 1.9 becomes 1, and -0.5 becomes 0, where rounding down would
    // give -1.
    EXPECT_EQ(Planted().front().location, SerializableVector3Int(1, 0, 3));

    reset_current_world->Raise("test");
    Play(3);
    Restart();
    EXPECT_TRUE(Planted().empty());
}

using RunStatisticsActionTest = EngineTest;

TEST_F(RunStatisticsActionTest, TellsAGoalWhenItsListIsLoaded) {
    auto* plants = Assets::Create<FloraAction>("on_plants");
    plants->_flora_infos = Assets::Create<FloraInfos>("plants");
    auto* numbers = Assets::Create<IntAction>("on_numbers");
    numbers->_int_infos = Assets::Create<IntInfos>("numbers");
    int told = 0;
    const Callback<> goal([&] { ++told; });
    // Sets both lists once and returns how often the goal was told, starting again from 0 for the
    // next load.
    auto load = [&] {
        plants->_flora_infos->SetValue({FloraInfo()});
        numbers->_int_infos->SetValue({IntInfo()});
        return std::exchange(told, 0);
    };
    plants->Setup(goal);
    numbers->Setup(goal);
    // The second Setup with the same goal must not count: two actions tell it twice, not three
    // times.
    numbers->Setup(goal);
    EXPECT_EQ(load(), 2);
    plants->Breakdown(goal);
    EXPECT_EQ(load(), 1);
}

TEST_F(RunStatisticsTest, ADamagedFileCostsOnlyTheStatistics) {
    Grow("tulip_2");
    Restart();
    Files::Write(Path(), "no statistics");
    The<RunStatSheetManager>().Load();
    EXPECT_NE(Complaints().find("current_run_world_1.json"), std::string::npos);
    EXPECT_TRUE(Planted().empty());
    EXPECT_EQ(current_run->key(), "world_1");
}

}  // namespace
