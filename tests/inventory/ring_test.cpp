// The ring of tools and seeds, by taps.
#include "engine/render/camera.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "flora/soil/plots.h"
#include "gridmap/terrain_objects.h"
#include "inventory/inventory_test.h"
#include "inventory/item_uses.h"
#include "inventory/panels/contextual_panels.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "support/everyday_warnings.h"
#include "ui/panels/panels.h"
#include "workers/npc_controllers.h"

namespace {

// Bare ground at the start, where the hoe is the sole offer.
const Coord kCell{9, 9};

// Drives the ring as a player would, by tapping the cell and then a tile by its displayed name.
// The ring fades and the worker needs time, hence the waits between steps.
struct ToolRingTest : InventoryTest {
    // The base has to set up the game first. Then the section is opened and the news closed, so
    // that the cell can be tapped.
    void SetUp() override {
        InventoryTest::SetUp();
        OpenFirstSection();
        CloseNews();
    }
    InventoryContextualPanelRing& Ring() { return Find<InventoryContextualPanelRing>("Over the garden/Tools"); }
    bool IsOpen() { return Ring()._canvas_group_controller->is_active(); }
    // The names on the ring, after a tap on the cell.
    std::string Offered() {
        // Tiles are kept and reused, so the loop below skips those that are asleep. A tile that is
        // shown but can't be used gets "(off)".
        TapCell(kCell);
        Play(0.2);
        std::string names;
        for (const auto& tile : Ring().tiles())
            if (IsOpen() && tile->object().awake())
                names += tile->_display_name->text() + (tile->IsInteractable() ? "; " : " (off); ");
        return names;
    }
    void Choose(const std::string& item) {
        TapCell(kCell);
        Play(0.2);
        // The ring has to count as closed right after the tap, although it is still fading. Tiles
        // emptied by the choice must not show up during the fade.
        Tap("Tools/" + item);
        EXPECT_FALSE(IsOpen());
        for (const auto& tile : Ring().tiles())
            EXPECT_FALSE(tile->is_empty() && tile->object().awake()) << "as it fades";
    }
    void Till() {
        Choose("Hoe");
        // A plot appears in the list before it can be planted, so both conditions are awaited.
        RunUntil([] { return tilled_plots->value.Count() == 1 && tilled_plots->value[0]->can_plant(); });
        Play(12);  // until Pim has walked off it
    }
};

TEST_F(ToolRingTest, OffersWhatSuitsTheCellFromTheHoeToThePlant) {
    EXPECT_EQ(Offered(), "Hoe; ");
    // The choice merely queues work for Pim. Until he begins, the cell offers to take it back, and
    // doing so leaves no tilled plot behind.
    Tap("Tools/Hoe");
    EXPECT_EQ(Offered(), "Take back; ");
    Tap("Tools/Take back");
    Play(1);
    EXPECT_EQ(tilled_plots->value.Count(), 0);

    Till();
    Give("seed_meadow_2", 2);
    Give("flask", 1);
    // The flask is in the bag but has no use on soil, so it is missing here. The lucky seed is
    // listed but off, as it costs lumen and none was given.
    EXPECT_EQ(Offered(), "Wild seed; Fill in; Lucky seed II (off); ");
    Tap("Tools/Wild seed");
    EXPECT_EQ(Offered(), "Take back; ");
    RunUntil([&] { return !IsOpen(); });  // Pim has begun
    RunUntil([] { return active_flora_controllers->GetCount() == 1; });
    // The wild seed comes from the tools, so the bag is unchanged after planting.
    EXPECT_EQ(Contents(), "seed_meadow_2 2, flask 1");
}

TEST_F(ToolRingTest, TakingBackReturnsWhatWasSpent) {
    Till();
    Discover("tulip_2");
    lumen->Set(100);
    Give("seed_meadow_2", 1);
    Give("dug_up_tulip_2", 1);
    // The lucky seed costs 40 lumen besides itself, so 100 falls to 60 and returns to 100. The
    // dug-up tulip costs just itself. In both cases one of the two items remains in the bag until
    // the other is taken back.
    for (auto [item, price] : {std::pair{"Lucky seed II", 40}, {"Tulip II", 0}}) {
        Choose(item);
        EXPECT_EQ(lumen->Value, 100 - price);
        EXPECT_EQ(Bag().CountOfItemsInSlots(), 1);
        Choose("Take back");
        EXPECT_EQ(lumen->Value, 100);
        EXPECT_EQ(Contents(), "seed_meadow_2 1, dug_up_tulip_2 1");
    }

    Character("pim")->object().SetActive(false);  // or he would be quicker
    FillBag();
    Choose("Wild seed");  // it is free, and doesn't go into the bag
    Choose("Take back");
    EXPECT_EQ(lumen->Value, 100);
    // Planting the tulip empties its slot, and filling the bag again takes that slot away. Taking
    // back must then be refused instead of losing the tulip.
    Choose("Tulip II");
    FillBag();
    UseCell(kCell);
    Use("Tools/Take back");
    EXPECT_EQ(Complaints(), "Tools DoAction - Can't use item");
    EXPECT_TRUE(Sees("There is no room left."));
    // Twenty flasks are one full stack, so this frees a slot and the same action now succeeds.
    Bag().Remove(ItemCalled("flask"), 20);
    Use("Tools/Take back");
    EXPECT_EQ(Bag().CountOfItem(ItemCalled("dug_up_tulip_2")), 1);

    Character("pim")->object().SetActive(true);
    // The tilled plot must outlast the restart, or there would be nothing to fill in.
    Restart();
    Choose("Fill in");
    RunUntil([] { return tilled_plots->value.Count() == 0; });
}

TEST_F(ToolRingTest, ClosesWhenAWeedComesUpInItsCell) {
    // Asserted, because a ring that never opened would also pass the check for being closed.
    ASSERT_EQ(Offered(), "Hoe; ");
    spawn_wild_flora->Raise("test", WildFloraRequest{Kind("weed_1"), PlaceOf(kCell), 0});
    Play(3);
    EXPECT_FALSE(IsOpen());
}

TEST_F(ToolRingTest, StaysOnItsCellAndLeadsToTheListWhenItIsFull) {
    Till();
    for (const char* plant : {"tulip_1", "daisy_1", "spire_1", "bell_1"})
        Give(std::string("dug_up_") + plant, 1);
    // Six offers just fit, so there is no way to the longer list yet.
    EXPECT_EQ(Offered(), "Wild seed; Fill in; Tulip; Daisy; Spire; Duskbell; ");
    EXPECT_FALSE(Sees("Tools/More"));
    Drag(Vec2(540, 500), {150, 0});
    Play(1);
    // Worked out anew at each call, since first a drag and then a wider view move the cell on the
    // screen. The ring must follow to within 2 pixels.
    auto cell = [] { return Vec2(Camera::Base()->WorldToScreen(PlaceOf(kCell))); };
    EXPECT_LT(glm::distance(Vec2(Ring().object().position()), cell()), 2);
    Camera::Base()->half_height *= 1.5f;
    Play(0.1);
    EXPECT_LT(glm::distance(Vec2(Ring().object().position()), cell()), 2);

    // The seventh offer is one too many. The ring then shows five, and Duskbell and Puffclock are
    // left to the list behind More.
    Give("dug_up_puff_1", 1);
    EXPECT_EQ(Offered(), "Wild seed; Fill in; Tulip; Daisy; Spire; ");
    EXPECT_EQ(EverydayWarnings::Heard(), "Tools Too many results returned to display");
    Use("Tools/More");
    Use("td_choose_item/Puffclock");
    // Five plants were given and one was chosen from the list, so four remain.
    EXPECT_EQ(Bag().CountOfItemsInSlots(), 4);
    RunUntil([] { return active_flora_controllers->GetCount() == 1; });
}

TEST_F(ToolRingTest, LiesOverTheButtonsAtTheEdge) {
    SceneObject& plot = SceneObject::New("Plot", &Find("LootManager"));
    show_contextual_ring->Raise("test", InventoryContextualItem(use_on_plot, plot, true));
    const Vec2 button = Find("Gift button/Open").position();
    const SceneObject& tile = Ring().tiles().front()->object();
    // The ring is centred on the plot's place on the screen. Subtracting the first tile's offset
    // from the button's position puts that tile exactly over the button.
    plot.SetPosition(Camera::Base()->ScreenToWorld(Vec3(button - Vec2(tile.local_position()), 20)));
    Play(0.3);
    EXPECT_TRUE(Under(button)->IsBelow(tile));
}

TEST_F(ToolRingTest, StaysWithinReachAtTheEdgesOfTheScreen) {
    Give("seed_meadow_2", 80);
    SceneObject& plot = SceneObject::New("Plot", &Find("LootManager"));
    show_contextual_ring->Raise("test", InventoryContextualItem(use_on_plot, plot, true));
    // The last point lies 100 pixels outside the screen, and the ring must still be pulled in. The
    // x test keeps the tiles' centres between 76 and 1004.
    for (Vec2 pixel : {Vec2(1060, 1700), Vec2(20, 300), Vec2(-100, 900)}) {
        plot.SetPosition(Camera::Base()->ScreenToWorld(Vec3(pixel, 20)));
        Play(0.3);
        for (const auto& tile : Ring().tiles()) {
            EXPECT_EQ(WhyNot(*tile), "") << tile->_human_readable_name();
            EXPECT_LT(std::abs(tile->object().position().x - 540), 540 - 76);
        }
    }
    // Much further out the ring is no longer held at the edge but hidden.
    plot.SetPosition(Camera::Base()->ScreenToWorld({-900, 900, 20}));
    Play(0.3);
    EXPECT_FALSE(Sees("Tools/Wild seed"));
}

TEST_F(ToolRingTest, AxeAndPickWorkOnTheirOwnKindOfTerrain) {
    NodeController& node = Find<NodeController>("Meadow");
    Item& tool = *Assets::Copy(ItemCalled("flask"));
    // Fits the copied item with a use and checks it against the node twice: refused while no node
    // type is set, accepted once the type matches.
    auto arm = [&](ItemUseOnNode* use) {
        use->_deselect_tile = Assets::Get<GameEvent>("deselect_tile");
        use->_harvest_node = harvest_node;
        tool.item_use = use;
        EXPECT_FALSE(tool.IsInteractable({&tool, 1}, &node.object()));
        use->_node_type = node.Node_data->type;
        EXPECT_TRUE(tool.IsInteractable({&tool, 1}, &node.object()));
    };
    arm(Assets::Create<ItemUseChop>("axe"));
    // Neither nothing nor an object without a node may be harvested. Both calls give a warning and
    // leave the node for the real use below.
    tool.Use(nullptr);
    tool.Use(&Find("LootManager"));
    EXPECT_EQ(Complaints(), "axe Use requires game_object != null; axe Requires node controller");
    tool.Use(&node.object());
    EXPECT_TRUE(node.queued_for_removal());

    // Replaced after the axe has really removed the node, so that the pick's raises can be read as
    // a list. Harvesting has to come before the tile is deselected.
    StandInFor(harvest_node);
    arm(Assets::Create<ItemUseMine>("pick"));
    // Discards what was raised so far, because the check looks at the start of the list.
    Raised();
    tool.Use(&node.object());
    EXPECT_TRUE(Raised().starts_with("harvest_node deselect_tile"));
}

}  // namespace
