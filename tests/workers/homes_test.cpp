// Whatever happens to his house, a tired worker gets his rest and goes back to work.
#include "buildings/buildings_test.h"
#include "workers/npc_controllers.h"

namespace {

struct WorkerHomesTest : BuildingsTest {};

TEST_F(WorkerHomesTest, HeFollowsAHouseThatMovesAndLeavesOneThatGoes) {
    OpenSections(7);
    CloseNews();
    lumen->Add(500'000, true);
    Build("Homes", "cottage", {8, 8});
    HouseBuildingController* house = main_house->Value();
    auto* cottage = static_cast<HouseBuildingController*>(Standing("cottage"));
    auto& pim = static_cast<NPCWorkerController&>(*Character("pim"));
    FSMController& fsm = *pim.fsm_controller;
    // The rest point is read at each call, so after a move this measures to the new place.
    auto way_to = [&](HouseBuildingController* home) {
        return glm::distance(pim.object().position(), home->rest_point->position());
    };
    // Resting alone is not enough: he must lie within 0.01 of this house's rest point, or he rests
    // at the wrong one.
    auto rests_at = [&](HouseBuildingController* home) {
        RunUntil([&] { return fsm.is_resting; }, 30);
        return way_to(home) < 0.01f;
    };
    auto shift = [](HouseBuildingController* home, float by) {
        home->Move(home->object().position() + Vec3(by, 0, 0));
    };

    fsm.DepleteStaminaFull();
    EXPECT_TRUE(rests_at(house));
    shift(house, 4);
    EXPECT_TRUE(rests_at(house)) << "it takes him along";

    pim.UpdateHouse(cottage);
    EXPECT_TRUE(house->workers_resting().empty());
    // He is let come within 3 of the cottage before it moves by 4, so the goal shifts while he is
    // under way.
    RunUntil([&] { return way_to(cottage) < 3; });
    shift(cottage, 4);
    EXPECT_TRUE(rests_at(cottage)) << "not where it stood when he set off";
    shift(cottage, -4);

    cottage->Destroy();
    EXPECT_FALSE(cottage->is_resting) << "its object serves again";
    // No time is played after Destroy, so his return to the first house has to be settled within
    // that call.
    EXPECT_EQ(pim.house_controller, house);
    EXPECT_TRUE(rests_at(house));
    RunUntil([&] { return !fsm.is_resting && pim.stats_controller->stamina->IsFull(); }, 20);
}

}  // namespace
