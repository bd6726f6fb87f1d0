// Those who live in the buildings.
#include "buildings/panels/house_signs.h"
#include "buildings_test.h"
#include "scenes/shared/workers.h"
#include "workers/npc_controllers.h"
#include "workers/stats.h"

using testing::IsSubstring;

namespace {}  // namespace

TEST_F(BuildingsTest, AWorkerMovesIntoTheCottageAndRestsThere) {
    OpenSections(7);
    CloseNews();
    lumen->Add(500'000, true);
    Build("Homes", "cottage", {8, 8});
    UseCell({8, 8});
    Use("House panel/Residents");
    // IsSubstring takes the part first and the whole second, and prints both when it fails.
    EXPECT_PRED_FORMAT2(IsSubstring, "Acorn cottage (0 workers)", Read("Panels/td_residents"));
    Use("Panels/td_residents/Assign");
    EXPECT_PRED_FORMAT2(IsSubstring, "Acorn cottage (1 workers)", Read("Panels/td_residents"));
    EXPECT_PRED_FORMAT2(IsSubstring, "this base", Read("Panels/td_residents"));

    Restart();
    // Looked up after the restart, so that both are the buildings of the loaded garden.
    auto& house = static_cast<HouseBuildingController&>(*Standing("house"));
    auto& cottage = static_cast<HouseBuildingController&>(*Standing("cottage"));
    EXPECT_EQ(house.num_found_npcs(), 0);
    EXPECT_EQ(cottage.num_npcs(), 1);
    // He moved out before the restart, so the house has nobody to strike off and says so with
    // false.
    EXPECT_FALSE(house.UnregisterNPC(Character("pim")));

    ConsumableStat& stamina = *Character("pim")->stats_controller->stamina;
    // An empty stamina is what sends him to rest.
    stamina.SetCurrentValue(0);
    RunUntil([&] { return cottage.is_resting; });
    // Rest is paid out at its end and not bit by bit: after 2.5 seconds he still has 0, and within
    // the next second he gets all 60 at once.
    Play(2.5);
    EXPECT_EQ(stamina.current_value(), 0);
    Play(1);
    EXPECT_EQ(stamina.current_value(), 60) << "the house would have given 20";
    EXPECT_TRUE(cottage.workers_resting().empty() && !cottage.is_resting);
}

TEST_F(BuildingsTest, TheStumpBringsTheShopkeeperAndTakesHimAlong) {
    OpenSections(3);
    CloseNews();
    lumen->Add(5000, true);
    Build("Homes", "stump", {8, 8});
    // The pointer serves as the condition: it is null until he has come.
    RunUntil([] { return Character("burdock"); });

    // The stump was built on {8, 8} and covers the four cells around its far corner, so {9, 9}
    // hits it too. After the move to {10, 8} the same corner is {11, 9}.
    UseCell({9, 9});
    Use("Building panel/Move");
    Use(ReachCell({10, 8}) + Vec2(0, 30));
    Confirm();
    const Vec3 stump = Standing("stump")->object().position();
    EXPECT_EQ(stump, Vec3(2, 0, -2));
    RunUntil([&] { return glm::distance(Character("burdock")->object().position(), stump) < 3.5f; });

    UseCell({11, 9});
    // Read and dropped, so that the next call tells what the Shop button raised.
    Raised();
    Use("Building panel/Shop");
    EXPECT_PRED_FORMAT2(IsSubstring, "show_inventory_panel_store", Raised());
}

TEST_F(BuildingsTest, AHiddenHouseIsRevealedByItsButton) {
    OpenFirstSection();
    CloseNews();
    BuildableObject& house = *Standing("house");
    auto& signs = *house.object().GetBelow<HouseControllerUI>();
    house.SetHidden();
    // Switched on by hand first: UpdateButtons has to leave the panel on while the house is
    // hidden, and the click has to take it away.
    signs._unlock_panel->object().SetActive(true);
    signs.UpdateButtons();
    EXPECT_TRUE(signs._unlock_panel->is_active());
    signs._unlock_button->on_click.Invoke();
    EXPECT_TRUE(house.revealed());
    EXPECT_FALSE(signs._unlock_panel->is_active());
}
