#include "boosts/rested_xp.h"
#include "buildings/compost.h"
#include "economy/idle_attribute.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/idle_maturity.h"
#include "flora/plants_test.h"
#include "flora/soil/seed_options.h"
#include "support/saved_gardens.h"
#include "tutorial/tutorial_manager.h"

namespace {

// What a designer calls from the debugger to look into a running garden.
struct LogTablesTest : PlantsTest {
    LogTablesTest() { LaySavedGarden("late"); }
};

TEST_F(LogTablesTest, TellOfTheGardenAsItIs) {
    std::string log;
    const auto reading = Log::Written().Add([&](const LogLine& line) { log += line.text + "|"; });
    Assets::Get<RestedXP>("rested_bonus")->OutputIdleSecondsAdjusted(60);
    Assets::Get<IdleMaturity>("idle_maturity")->OutputIncomeSecondsAdjusted(90);
    active_flora_controllers->OutputFloraValue();
    Assets::All<FloraCombinedOption>().front()->OutputDict();
    The<CompostBuildingController>().OutputList(Kind("tulip_4")->GetLoot(1, 3, true));
    The<TutorialManager>().OutputDictSavedData();
    IdleAttribute* attribute = Assets::Copy(Assets::Get<IdleAttribute>("level_jar"));
    attribute->_animation_curve = {{{0, 5}, {10, 20}}};
    attribute->OutputAnimationCurveValues();
    Log::Written().Remove(reading);
    EXPECT_TRUE(Mentions(log, {"rested_bonus Seconds Away 60; ", "idle_maturity Seconds Away 90; ", "line_tulip ",
                               " merged: ", "|Loot: 1\n", " Saved Data|", "|0, 0, 5\n1, 10, 20|"}));
}

}  // namespace
