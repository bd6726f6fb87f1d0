// Who taps everything twice gets what one tap gives.
#include <map>

#include "buildings/buildable_object.h"
#include "buildings/building_data.h"
#include "economy/currency.h"
#include "engine/canvas/button.h"
#include "engine/canvas/pointer_events.h"
#include "engine/render/camera.h"
#include "flora/merging/merge.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "gridmap/sections.h"
#include "inventory/inventory_space.h"
#include "inventory/items_reference.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/inventory.h"
#include "support/garden_test.h"
#include "support/model_player_mind.h"
#include "support/saved_gardens.h"

namespace {

// The garden is laid in the constructor, which gtest runs before SetUp.
struct DoubleTapsTest : GardenTest {
    DoubleTapsTest() { LaySavedGarden("late"); }

    // Taps where the pointer last was and doesn't look for the target again, so it meets whatever
    // lies there by now. Press and release get a frame each.
    void TapAgain() {
        Input::PointerDown(Input::PointerPosition());
        RunFrame();
        Input::PointerUp();
        RunFrame();
    }
    void TapTwice(const Target& target) {
        Tap(target);
        TapAgain();
        Play(0.5);
    }
    // Once more after each pause.
    void TapOn(const Target& target, const std::vector<double>& pauses) {
        // A second of rest keeps this series apart from the taps before it.
        Play(1);
        Tap(target);
        for (double pause : pauses) {
            Play(pause);
            TapAgain();
        }
    }
    // The building must stand in the garden: the result of the search is dereferenced without a
    // look at the end.
    Coord FindBuilding(const std::string& kind) {
        return CellOf(**std::ranges::find_if(active_buildings->value, [&](const BuildableObject* building) {
            return building->building_data->key == kind;
        }));
    }
    // If the second tap closed what the first one opened, there is no "Close" left to use, and the
    // reason is reported.
    void ExpectToOpen(const std::string& what, const Target& target) {
        TapTwice(target);
        if (const std::string why_not = WhyNot("Close"); why_not.empty())
            Use("Close");
        else
            ADD_FAILURE() << what << " is closed again: " << why_not;
    }
    // Over plants, where no card lies over them.
    void TapSignsTwice(const char* sign, int count, const std::function<void()>& check) {
        // Works on a copy of the list, since what check does may change the plants. Count falls
        // only for signs that are really tapped; those that are hidden or lie under the screen's
        // controls cost nothing.
        for (const Ref<FloraController>& plant : std::vector(active_flora_controllers->GetList())) {
            SceneObject* shown = plant->object().FindBelow(sign);
            if (!shown || !shown->awake() || count == 0)
                continue;
            ReachCell(CellOf(*plant));
            // The pixel has to be worked out after ReachCell, which may have moved the view.
            const Vec2 pixel(Camera::Base()->WorldToScreen(shown->position()));
            if (PointerEvents::Topmost(pixel))
                continue;
            --count;
            TapTwice(pixel);
            check();
        }
    }
};

TEST_F(DoubleTapsTest, OpenPickAndPayOnce) {
    CloseNews();
    for (Button* button : Find("Garden/Screen").GetAllBelow<Button>())
        if (button->name() != "Handle" && WhyNot(*button).empty())
            ExpectToOpen(button->name(), *button);
    // The handle opens and closes the drawer in turn, so two counted taps would leave it as it
    // was. It must end up in the other state.
    const bool is_drawer_out = WhyNot("More/td_talents").empty();
    TapTwice("More/Handle");
    EXPECT_NE(WhyNot("More/td_talents").empty(), is_drawer_out);
    std::map<std::string, Coord> buildings;
    // Keeps one cell for each kind of building, so that a kind of which there are several is tried
    // once.
    for (BuildableObject* building : active_buildings->value)
        buildings[building->building_data->key] = CellOf(*building);
    for (const auto& [kind, cell] : buildings)
        ExpectToOpen(kind, ReachCell(cell));
    ReachCell(grid_sections->next()->map_unlock_location_tile);
    ExpectToOpen("the land's sign", "Sign/Rising board");
    const Coord plant = CellOf(**std::ranges::find_if(active_flora_controllers->value, &FloraController::IsMature));
    ExpectToOpen("a plant", ReachCell(plant));

    Use("Merge button");
    TapTwice(ReachCell(plant));
    // In merge mode a second tap that counted would take the plant out of the selection again.
    // Closing and reopening the mode empties it for the next try.
    EXPECT_EQ(The<MergeManager>().GetFloraSelected().size(), 1u);
    Use("Close");
    Use("Merge button");
    TapSignsTwice("May be picked", 12, [this] {
        EXPECT_EQ(The<MergeManager>().GetFloraSelected().size(), 1u);
        Use("Close");
        Use("Merge button");
    });
    Use("Close");

    boost_gems->Set(1000);
    UseCell(FindBuilding("stump"));
    Use("Building panel/Shop");
    Use("Shelf/Gold pouch (300)");
    TapTwice("td_how_many/Confirm");
    // The pouch costs 150: one purchase leaves 850 of 1000, two would leave 700.
    EXPECT_EQ(boost_gems->Value, 850);
}

TEST_F(DoubleTapsTest, TapsThatGoOnMeetNothingThatHasComeUnderTheFinger) {
    CloseNews();
    const InventorySpace& bag = *player_inventory->Value();
    const auto count = [&](const char* key) { return bag.CountOfItem(items_reference->Get(key)); };
    const int tonics = count("tonic_lumen"), others = count("tonic_compost");
    // Without another tonic in the bag the test would prove nothing, as none could be used by
    // mistake.
    ASSERT_GT(others, 0);
    Use("Menu/td_bag");
    Use("td_bag/Tonics");
    const Vec2 above_its_name = Vec2(Find("td_choose_item/Lumen tonic").position()) + Vec2(0, 110);
    TapOn(above_its_name, {0.12, 0.3, 0.3});  // behind it lies another tonic
    EXPECT_EQ(count("tonic_lumen"), tonics - 1);
    EXPECT_EQ(count("tonic_compost"), others);
    Use("td_bag/Close");

    boost_gems->Set(5000);
    UseCell(FindBuilding("stump"));
    Use("Building panel/Shop");
    const Vec2 price = Vec2(Find("Shelf/Gold pouch (300)").position());
    Use(price);
    const Vec2 buy(Find("td_how_many/Confirm").position());
    Use("td_how_many/Close");
    Play(1);
    // He taps on the shelf in the column of the price, no higher than 60 above the centre of the
    // Confirm button that is about to appear. None of the later taps may buy, so all 5000 gems
    // must remain.
    TapOn(Vec2(price.x, std::min(price.y, buy.y + 60)), {0.36, 0.36, 0.36});
    EXPECT_EQ(boost_gems->Value, 5000);
}

struct ReturnTest : DoubleTapsTest {
    // The base has laid the garden by now, so the clock moves on after the save and he comes back
    // to it eight hours later.
    ReturnTest() {
        is_welcomed_back_ = true;
        Clock::Move(TimeSpan::FromHours(8));
    }
};

TEST_F(ReturnTest, QuickHandsAreHeardWhereNothingIsAtStake) {
    CloseNews();
    const double moonlight = rested_xp->Value;
    TapOn("Away/Collect", {0.27, 0.27});  // the next one stands in the same place
    EXPECT_GT(rested_xp->Value, moonlight);
    Play(1);

    UseCell(Mind::FreeSpots(3).front());  // no plant hides it
    const Vec2 hoe(Find("Tools/Hoe").position());
    Tap("Tools/Hoe");
    const Vec3 view = Camera::Base()->object().position();
    // The flicks start where the hoe's button was, a tenth of a second after the tap. They must
    // move the camera and not be dropped as repeated taps.
    for (int flicks = 0; flicks < 2; ++flicks) {
        Play(0.1);
        Drag(hoe, {0, 200});
    }
    EXPECT_GT(glm::distance(Camera::Base()->object().position(), view), 1);
}

TEST_F(DoubleTapsTest, WhoTapsOnAndOnMeansIt) {
    // Pauses follow the first tap, so five pauses make six taps. The steady ones count five times;
    // the others form three pairs and count three times, which takes the level to 5 and then to 8
    // above the start.
    const std::vector<double> steadily(5, 0.28), three_double_taps{0.05, 0.42, 0.05, 0.42, 0.05};
    CloseNews();
    talent_tokens->Set(1000);
    if (!WhyNot("More/td_talents").empty())
        Use("More/Handle");
    Use("More/td_talents");
    Use("Fairy friend: Lumen");
    const IdleAttribute& talent = *Assets::Get<IdleAttribute>("level_talent_fairy");
    const int level = talent.CurrTotalLevel();
    TapOn("Talent details/Upgrade", steadily);
    EXPECT_EQ(talent.CurrTotalLevel(), level + 5) << "all but the second";
    TapOn("Talent details/Upgrade", three_double_taps);
    EXPECT_EQ(talent.CurrTotalLevel(), level + 8);
    Use("Talent details/Close");
    Use("Panels/td_talents/Close");

    boost_gems->Set(5000);
    UseCell(FindBuilding("stump"));
    Use("Building panel/Shop");
    Use("Shelf/Gold pouch (300)");
    TapOn("td_how_many/Confirm", steadily);
    // The same reckoning in gems: 4250 are left after five purchases, 3800 after eight and 3650
    // after nine.
    EXPECT_EQ(boost_gems->Value, 5000 - 5 * 150);
    TapOn("td_how_many/Confirm", three_double_taps);
    EXPECT_EQ(boost_gems->Value, 5000 - 8 * 150);
    TapOn("td_how_many/Confirm", {0.12, 0.12});
    EXPECT_EQ(boost_gems->Value, 5000 - 9 * 150) << "three fast ones are meant for one";
}

}  // namespace
