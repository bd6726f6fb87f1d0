/*
 * Throws dug-up plants on a compost heap and follows how passes turn their weight into stored
 * value and then into loot. SetUp pays for one heap and builds it, and the tests then reach it
 * through Compost, Heap and Weight. The first test goes from the taps through boosts, an upgrade
 * and a restart to a rate of 0. The second restarts with a time in away_, which Start takes as a
 * step of the clock, and checks that the heap catches up by the same amount whatever happens
 * before collecting.
 */
#include "buildings/compost.h"

#include "boosts/boost.h"
#include "buildings/buildings_test.h"
#include "engine/render/camera.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_requests.h"
#include "flora/plants/idle_maturity.h"
#include "inventory/items_reference.h"
#include "inventory/loot_pickups.h"
#include "inventory/panels/inventory_panel.h"
#include "scenes/shared/app.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/inventory.h"

namespace {

struct CompostTest : BuildingsTest {
    static constexpr Coord kCell{8, 9};

    void SetUp() override {
        BuildingsTest::SetUp();
        OpenSections(5);
        // The lumen must be there before Build, which buys the heap by taps like a player.
        lumen->Add(60'000, true);
        Build("Garden", "compost", kCell);
    }
    void Start() override {
        // The clock moves before the base class starts the garden, so that loading already sees
        // the time away. The exchange empties away_: after 75 minutes, a second restart adds
        // nothing more.
        Clock::Move(std::exchange(away_, {}));
        BuildingsTest::Start();
    }

    static CompostBuildingController& Compost() {
        return dynamic_cast<CompostBuildingController&>(*Standing("compost"));
    }
    static InventorySpace& Heap() { return *Compost().inventory_space; }
    static int Weight() { return Compost().GetCurrentInventorySpaceWeight(); }
    static void WaitForPass() {
        // Both values are watched because a pass can change either: one that uses up a plant
        // lowers the weight, while a smaller one only raises the stored value.
        RunUntil([before = Compost().stored_compost_value(), weight = Weight()] {
            return Compost().stored_compost_value() != before || Weight() != weight;
        });
    }

    TimeSpan away_;
};

TEST_F(CompostTest, TurnsWhatIsThrownInIntoLootAndGrowsWithItsLevel) {
    InventorySpace& bag = *player_inventory->Value();
    bag.Add(items_reference->Get("flask"), 1);
    bag.Add(items_reference->Get("dug_up_tulip_2"), 2);
    UseCell(kCell);
    EXPECT_EQ(Read("Compost panel/Numbers"), "Weight: 0; Per minute: 15");
    Use("Compost panel/Add");
    const auto offered = Find("td_choose_item").GetAllBelow<InventorySlotPanel>();
    // Two kinds of item are in the bag, but the flask is not compost, so just the tulips are
    // offered.
    ASSERT_EQ(offered.size(), 1u);
    Use(*offered[0]);
    Use("td_how_many/Most");
    Use("td_how_many/Confirm");
    EXPECT_EQ(bag.CountOfItemsInSlots(), 1);
    // Two plants of 30 weigh 60, and 60 at 15 a minute last 4 minutes.
    EXPECT_TRUE(Says("Compost panel", "Weight: 60; Per minute: 15; Time left: 00:00:04:00"));

    // A light one waits behind the heavy ones, and then there is no more room.
    Heap().Add(items_reference->Get("dug_up_tulip_1"), 1);
    EXPECT_FALSE(Compost().CanAddToCompost({items_reference->Get("dug_up_tulip_3"), 1}));
    WaitForPass();
    EXPECT_TRUE(Says("Compost panel", ": 5 / 30"));
    for (const char* tap : {"Top bar/Gems", "Rows/boost_compost/Buy", "Boosts/Close"})
        Use(tap);
    // The pass before added 5. The boost doubles that, so 5 + 10 = 15, still short of the 30 at
    // which a plant is used up. The weight stays at 30 + 30 + 10 = 70.
    WaitForPass();
    EXPECT_EQ(Compost().stored_compost_value(), 15);
    EXPECT_EQ(Weight(), 70);
    Assets::Get<Currency>("rested_xp")->Add(1000);
    // Rested XP doubles the pass once more: 15 + 20 = 35 uses up one plant of 30, which leaves 5
    // stored and a weight of 40.
    WaitForPass();
    EXPECT_EQ(Compost().stored_compost_value(), 5);
    EXPECT_EQ(Weight(), 40);
    RunUntil([] { return shared_loot_controllers->GetCount() == 1; });

    lumen->Add(40'000, true);
    Play(0.5);
    EXPECT_NE(WhyNot("Compost panel/Upgrade"), "") << "it stays below the house";
    main_house->Value()->building_type_house->Load(1);
    show_compost_panel->Raise("test", &Compost());  // it stays open
    Play(0.5);
    Use("Compost panel/Upgrade");
    EXPECT_EQ(Find<InventoryPanel>("Compost panel").tiles().size(), 3u);
    EXPECT_TRUE(Says("Compost panel", "Per minute: 25"));

    // Compared without tolerance after the restart, so the save has to keep the fraction exactly
    // as it was.
    const float progress = Compost().stored_compost_value();
    Restart();
    EXPECT_EQ(Compost().stored_compost_value(), progress);
    EXPECT_EQ(Heap().slots.size(), 3u);
    EXPECT_EQ(Weight(), 40);

    // A designer's rate of 0.
    const BuildingTypeCompost& kind = *Compost().building_type_compost;
    kind.ia_rate()->tier_attributes = kind.ia_level()->tier_attributes;
    // The time left is weight divided by rate, here 40 by 0, and has to read as zero.
    kind.ia_rate()->LoadCascade(0);
    // The view must be on the heap before the loot's place is turned into a screen position, or
    // the tap would miss it.
    ReachCell(kCell);
    const Vec3 dropped = shared_loot_controllers->value[0]->object().position();
    Use(Vec2(Camera::Base()->WorldToScreen(dropped + Vec3(0, 0.4f, 0))));
    RunUntil([] { return shared_loot_controllers->GetCount() == 0; });
    UseCell(kCell);
    EXPECT_TRUE(Says("Compost panel", "Weight: 40; Per minute: 0; Time left: 00:00:00:00"));
}

// What comes between his return and his collecting.
struct CompostAwayTest : CompostTest, testing::WithParamInterface<std::string> {};

TEST_P(CompostAwayTest, CatchesUpWithTheTimeAway) {
    Kind("tulip_2")->Discover(true);
    spawn_flora->Raise("test", PlantedFloraRequest{Kind("tulip_2"), PlaceOf({11, 8})});
    Heap().Add(items_reference->Get("dug_up_tulip_2"), 20);
    Assets::Get<Boost>("boost_compost")->UseBoostItem();
    away_ = TimeSpan::FromMinutes(75);
    Restart();
    // Each case disturbs the time that is still waiting to be collected; with "nothing" no branch
    // is taken. The sums below are the same for all of them.
    if (GetParam() == "a_save") {
        request_local_save->Raise("test");
    } else if (GetParam() == "a_new_boost") {
        Assets::Get<Boost>("boost_compost")->UseBoostItem();
    } else if (GetParam() == "a_restart") {
        Use("Away/Close");
        Restart();
    }
    // Twenty plants of 30. The heap has not worked yet, as the time away counts only on
    // collecting.
    ASSERT_EQ(Weight(), 600);
    // Twice the 6 minutes that count, and once more the part of them in which the heap was warm.
    idle_maturity->saved_seconds_away_adj = 360;
    Use("Away/Collect");
    // 21 minutes at 15 make 315. That uses up ten plants of 30, so 300 goes from the weight and 15
    // stays stored.
    EXPECT_EQ(Weight(), 600 - 300);
    EXPECT_EQ(Compost().stored_compost_value(), (12 + 9) * 15 - 300);
    RunUntil([] { return shared_loot_controllers->GetCount() > 0; });
}

INSTANTIATE_TEST_SUITE_P(After, CompostAwayTest, testing::Values("nothing", "a_save", "a_new_boost", "a_restart"));

}  // namespace
