// Tapping plants, and picking them.
#include "economy/idle_attribute.h"
#include "engine/canvas/scroll_view.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "flora/merging/consumption.h"
#include "flora_screens/entries.h"
#include "flora_screens/picking_panels.h"
#include "flora_screens/plant_screens_test.h"
#include "input/interaction_mode.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "scenes/kit/look.h"
#include "scenes/shared/inventory.h"
#include "worlds/skins.h"

namespace {

struct PlantPanelsTest : PlantScreensTest {
    // An undiscovered wild plant is drawn as a silhouette. The colour is compared exactly, so any
    // other shade counts as not black.
    static bool IsBlack(FloraController& plant) {
        return plant.skin_controller()->current_model()->GetBelow<MeshRenderer>()->shared_material()->color() ==
               Color{0, 0, 0, 1};
    }
    // What floats over it while plants are picked.
    static std::string MarkOf(FloraController& plant) {
        // The marks are child objects found by name, and "May be picked" is tried first. An answer
        // of "Picked" therefore also proves that the other mark is gone, and an empty text that
        // the plant has neither.
        for (const char* mark : {"May be picked", "Picked"})
            if (plant.object().FindBelow(mark))
                return mark;
        return "";
    }
};

TEST_F(PlantPanelsTest, FollowOnePlantAtATime) {
    FloraController& ripe = Ripe("tulip_1", kHere);
    FloraController& young = Plant("tulip_2", kYonder);
    Play(1);
    UseCell(kYonder);
    EXPECT_TRUE(Says("Plant/Head", "Tulip; II; Tulip; Growing; 6 - 8; seconds apart; 10 - 20; lumen each time"));
    Assets::Get<IdleAttribute>("level_dawn_glow")->LevelUp();
    // The first tap on the same plant closes its panel and the second opens it anew, with numbers
    // worked out after the level was gained: 10 - 20 has become 12 - 25.
    UseCell(kYonder);
    UseCell(kYonder);
    EXPECT_TRUE(Says("Plant/Head", "12 - 25; lumen each time"));
    // A growing plant can be neither merged nor moved. Once it is ripe the open panel must enable
    // merging by itself, without another tap.
    EXPECT_NE(WhyNot("Plant/Merge"), "");
    EXPECT_NE(WhyNot("Plant/Move"), "");
    young.ForceMature();
    Play(1.5);
    EXPECT_TRUE(Says("Plant/Bars", "Ripeness; 100%"));
    EXPECT_EQ(WhyNot("Plant/Merge"), "");

    // Tapping another plant takes the panel and its outline over at once, with no closing in
    // between.
    UseCell(kHere);
    EXPECT_EQ(OutlineOf(young), HighlightState::Off);
    EXPECT_EQ(OutlineOf(ripe), HighlightState::NeutralSelection);
    // The panel now belongs to the other plant, so losing the one it showed before must not close
    // it.
    young.Remove(false);
    Play(0.4);
    EXPECT_TRUE(Sees("Plant/Merge"));
    UseCell(kHere);
    EXPECT_FALSE(Sees("Plant/Merge"));
    EXPECT_EQ(OutlineOf(ripe), HighlightState::Off);

    UseCell(kHere);
    Use("Plant/Move");
    // Cancelling has to restore the default mode, or the next tap on the plant would not open its
    // panel.
    Use("Moving a plant/Cancel");
    EXPECT_EQ(current_interaction_mode->value, mode_default);
    UseCell(kHere);
    Use("Plant/Move");
    // The cell is free since the young plant was removed. The check below compares addresses, as a
    // move must keep the plant itself and not grow a new one.
    UseCell(kYonder);
    EXPECT_EQ(PlantAt(kYonder), &ripe);
    EXPECT_FALSE(Sees("Moving a plant"));
}

TEST_F(PlantPanelsTest, DigUpAllButTheLastIfThereIsRoom) {
    InventorySpace& bag = *player_inventory->Value();
    Ripe("tulip_1", kHere);
    UseCell(kHere);
    Use("Plant/Dig up");
    // It is the last plant in the garden, so the question is not even asked.
    EXPECT_FALSE(Sees("td_dig_up_title/Yes"));

    Ripe("tulip_1", kYonder);
    Item* clutter = Kind("daisy_1")->item_flora();
    // Fills the bag with another plant's item until not one more fits, whatever the size of the
    // bag.
    while (bag.HasSpaceFor(clutter, 1))
        bag.Add(clutter, 1);
    auto dig = [&](const char* answer) {
        Use("Plant/Dig up");
        Use(answer);
    };
    // Agreeing with a full bag must cost nothing: both plants stay and the player is told why.
    dig("td_dig_up_title/Yes");
    EXPECT_EQ(PlantCount(), 2);
    EXPECT_TRUE(Says("Tooltip", "There is no room left."));
    bag.Remove(clutter, bag.CountOfItem(clutter));
    Play(4);
    dig("td_dig_up_title/No");
    EXPECT_EQ(PlantCount(), 2);
    // Takes the sounds made so far out of the way, so that the one checked below comes from this
    // digging.
    Sounds();
    dig("td_dig_up_title/Yes");
    EXPECT_FALSE(PlantAt(kHere));
    EXPECT_TRUE(Mentions(Sounds(), {"dig"}));
    EXPECT_EQ(bag.CountOfItem(Kind("tulip_1")->item_flora()), 1);
    EXPECT_FALSE(Sees("Plant/Merge"));
}

TEST_F(PlantPanelsTest, WildPlantsAreDiscoveredAndWeedsPaidFor) {
    FloraController& stranger = Wild("daisy_1", kHere);
    FloraController& twin = Wild("daisy_1", kThere);
    Wild("weed_1", kYonder);
    Play(2);
    EXPECT_TRUE(IsBlack(twin));
    UseCell(kHere);
    // What is not yet known is masked, but the panel keeps its layout and offers the one useful
    // step.
    EXPECT_TRUE(
        Says("Wild plant",
             "Wild Strange sprout | ???; ????; ????; seconds apart; ????; lumen each time; ????; rhythm; Discover"));
    EXPECT_EQ(Find<Image>("Wild plant/Portrait/Picture").color(), (Color{0, 0, 0, 1}));
    Use("Wild plant/Do");
    // The tap marks this plant and does not yet discover the kind, which is why its twin still
    // offers the same step.
    EXPECT_TRUE(stranger.ready_to_discover);
    UseCell(kThere);
    ASSERT_TRUE(Says("Wild plant/Do", "Discover"));
    // The kind is discovered through the first plant. The twin, whose panel is open, must lose its
    // black look and change its button without being tapped.
    RunUntil([] { return Kind("daisy_1")->Discovered(); });
    Play(2);
    EXPECT_FALSE(IsBlack(twin));
    EXPECT_TRUE(Says("Wild plant/Do", "Harvest"));
    CloseNews();

    // One short of the price of 20. With 25 the tap below leaves 5, and the price of the next weed
    // rises to 22.
    lumen->Set(19);
    UseCell(kYonder);
    EXPECT_TRUE(Says("Wild plant/Do", "Pull it; -20"));
    EXPECT_NE(WhyNot("Wild plant/Do"), "");
    lumen->Set(25);
    Play(0.3);
    Tap("Wild plant/Do");
    EXPECT_NE(WhyNot("Wild plant/Do"), "") << "a second tap must not pay again";
    EXPECT_EQ(lumen->Value, 5);
    EXPECT_EQ(Kind("weed_1")->weed_removal_cost()->next_cost(), 22);
}

TEST_F(PlantPanelsTest, ShowNoThirstWhilePlantsArePicked) {
    Ripe("tulip_1", kHere);
    FloraController& dry = Ripe("tulip_2", kYonder);
    Play(1);
    // Far more cycles than the plant can give without water, so that its sign comes up.
    dry.HandleMaturityWithCycles(400);
    CloseNews();
    SceneObject& sign = *dry._scene_object_flora_depleted;
    // The picture and the collider are checked together. A sign that was merely hidden could still
    // catch taps meant for the plant beneath it.
    auto seen_and_tapped = [&] {
        return std::pair(sign.FindBelow("icon_water")->awake(), sign.Get<SphereCollider>()->enabled());
    };
    EXPECT_EQ(seen_and_tapped(), std::pair(true, true));
    UseCell(kHere);
    Use("Plant/Merge");
    EXPECT_EQ(seen_and_tapped(), std::pair(false, false));
    Use("Merging/Close");
    EXPECT_EQ(seen_and_tapped(), std::pair(true, true));
}

TEST_F(PlantPanelsTest, MergeWhatIsPickedAndPaidFor) {
    FloraController& first = Ripe("tulip_1", kHere);
    FloraController& second = Ripe("tulip_1", kYonder);
    Play(3);  // until both have begun to give
    // Both plants stop giving so that the lumen set below changes by spending alone and the prices
    // can be checked exactly.
    first.StopProduction();
    second.StopProduction();
    CloseNews();
    lumen->Set(0);
    UseCell(kHere);
    // Begun from a plant's panel, merging has that plant picked already, so just a partner is
    // asked for.
    Use("Plant/Merge");
    EXPECT_NE(OutlineOf(first), HighlightState::Off);
    EXPECT_EQ(Read("Merging/Heading"), "Pick a marked partner");
    EXPECT_EQ(MarkOf(first), "Picked");
    EXPECT_EQ(MarkOf(second), "May be picked");
    EXPECT_EQ(Read("Merging/Finish"), "Merge") << "no price yet";
    EXPECT_EQ(Read("Merging/Explanation"), "");
    EXPECT_EQ(Read("Recipes"), "Strange sprout II");

    // Taps the floating mark itself and not the cell, to show that the mark passes the tap on to
    // its plant.
    Use(Vec2(Camera::Base()->WorldToScreen(second.object().FindBelow("May be picked")->position())));
    EXPECT_EQ(Read("Merging/Heading"), "Something new will grow");
    EXPECT_TRUE(Says("Merging/Finish", "-20"));
    // Red because there is no lumen for the price of 20. As soon as there is exactly 20, the
    // button can be used.
    EXPECT_EQ(Find<Label>("Merging/Finish/Cost").color(), Look::kRed);
    EXPECT_NE(WhyNot("Merging/Finish"), "");
    lumen->Set(20);
    Play(0.1);
    EXPECT_EQ(WhyNot("Merging/Finish"), "");
    // Tapping a filled slot gives that plant back. The pair is broken, so the button is disabled
    // and the price disappears.
    Use(Find("Merging/Picks").Child(1));
    EXPECT_NE(WhyNot("Merging/Finish"), "");
    EXPECT_FALSE(Sees("Merging/Finish/Coin"));

    Use("Settings");  // any other panel ends it
    EXPECT_EQ(current_interaction_mode->value, mode_default);
    EXPECT_FALSE(Sees("Recipes"));
    EXPECT_EQ(MarkOf(first) + MarkOf(second), "");
    Use("td_settings/Close");

    UseCell(kHere);
    Use("Plant/Merge");
    UseCell(kYonder);
    Use("Merging/Finish");
    EXPECT_EQ(lumen->Value, 0);
    EXPECT_FALSE(Sees("Recipes"));
    // The outcome grows in the cell of the plant that was picked first.
    RunUntil([] { return PlantAt(kHere) && PlantAt(kHere)->flora_data == Kind("tulip_2"); });
    CloseNews();

    Ripe("tulip_2", kYonder);  // with no known recipe in the garden nothing can be picked, but he is told why
    UseCell(kYonder);
    Use("Plant/Merge");
    EXPECT_EQ(Read("Recipes"), "Recipes not discovered\nDiscover in Greenhouse");
    EXPECT_EQ(Read("Merging/Explanation"), "Recipe Not Discovered");
    EXPECT_EQ(Read("Merging/Heading"), "Research comes first");
    Use("Merging/Close");

    // The garden now holds a kind with a known recipe, but one still growing. Begun from the
    // tulip_2 the message stays the same, as it is about that plant, while the general button
    // finds that nothing is ready.
    Plant("tulip_1", kThere);
    UseCell(kYonder);
    Use("Plant/Merge");
    EXPECT_EQ(Read("Recipes"), "Recipes not discovered\nDiscover in Greenhouse");
    Use("Merging/Close");
    Use("Merge button");
    EXPECT_EQ(Read("Merging/Heading"), "Nothing to merge yet");
    EXPECT_EQ(Read("Merging/Explanation"), "");
}

TEST_F(PlantPanelsTest, OfferWhatRipensWhilePlantsArePicked) {
    FloraController& first = Ripe("tulip_1", kHere);
    FloraController &second = Plant("tulip_1", kThere), &third = Plant("tulip_1", kYonder);
    Ripe("daisy_1", {8, 9});
    Ripe("bell_1", {9, 10});
    // With the outcomes known, ripeness alone decides what can be picked. At first each line has
    // one ripe plant, which makes no pair.
    for (const char* outcome : {"tulip_2", "daisy_2", "bell_2"})
        Kind(outcome)->Discover(true);
    CloseNews();
    auto ripen = [](FloraController& plant) {
        plant.ForceMature();
        Play(0.3);
    };
    Use("Merge button");
    EXPECT_EQ(Read("Merging/Heading"), "Nothing to merge yet");
    Drag("Recipes/Daisy", {-400, 0});
    Play(2);
    const auto& recipes = *Find("Recipes").Get<ScrollView>();
    // Remembered because the recipes are refreshed when a plant ripens, and that must not throw
    // the list back to its start.
    const float position = recipes.horizontal_position();
    EXPECT_GT(position, 0);
    ripen(second);
    EXPECT_EQ(Read("Merging/Heading"), "Pick a marked plant");
    EXPECT_EQ(MarkOf(first) + ", " + MarkOf(second), "May be picked, May be picked");
    EXPECT_EQ(Find("Recipes").GetBelow<FloraEntry>()->_highlight->color(), Look::kGreen);
    EXPECT_EQ(recipes.horizontal_position(), position) << "he has scrolled there";

    UseCell(kHere);
    // Holds on to this one mark. When the third plant ripens the others keep their marks, and the
    // reference would turn false if this one were replaced.
    const Ref sign = second.object().FindBelow("May be picked");
    ripen(third);
    EXPECT_EQ(Read("Merging/Heading"), "Pick a marked partner");
    EXPECT_EQ(MarkOf(first) + ", " + MarkOf(third), "Picked, May be picked");
    EXPECT_TRUE(sign) << "his finger may be on it";
    UseCell(kYonder);
    // Both possible partners go, one of them already picked. The first plant stays picked and the
    // heading asks for new partners.
    third.Remove(false);
    second.Remove(false);
    Play(0.3);
    EXPECT_EQ(Read("Merging/Heading"), "Grow more ripe partners");
    EXPECT_EQ(MarkOf(first), "Picked");
    Use("Merging/Close");

    FloraController& late = Plant("tulip_1", kThere);
    Play(1);
    // The panel for handing plants over must follow the same rule: a plant gets its mark when it
    // ripens, even while others are being picked.
    set_consumption_requirements_and_show->Raise("Test", FloraConsumptionRequirements{{{Kind("tulip_1"), 2}}, [] {}});
    Play(0.4);
    UseCell(kHere);
    EXPECT_EQ(MarkOf(late), "");
    ripen(late);
    EXPECT_EQ(MarkOf(first) + ", " + MarkOf(late), "Picked, May be picked");
}

TEST_F(PlantPanelsTest, TellWhenNotAllRecipesAreListed) {
    for (const char* outcome : {"tulip_2", "daisy_2"})
        Kind(outcome)->Discover(true);
    Ripe("tulip_1", kHere);
    Ripe("daisy_1", kYonder);
    CloseNews();
    auto& recipes = The<MergeRecipeDisplayPanel>();
    // The limit is checked between kinds and the search stops once it is exceeded. With 0 the
    // first kind still gives its recipe, 1 in all; with 1 the second is added too, as 1 is not
    // above 1. The hint that there are more must show in the first case alone.
    for (const auto& [most, listed] : {std::pair(0, 1u), {1, 2}, {2, 2}}) {  // a search ends after whole kinds
        recipes._max_entries = most;
        Use("Merge button");
        EXPECT_EQ(Find("Recipes").GetAllBelow<FloraEntry>().size(), listed) << most;
        EXPECT_EQ(Sees("Recipes/More"), listed < 2) << most;
        Use("Merging/Close");
    }
}

TEST_F(PlantPanelsTest, CountWhatIsHandedOver) {
    for (Coord cell : {kHere, kThere, kYonder})
        Ripe("tulip_1", cell);
    Ripe("daisy_1", {8, 9});
    CloseNews();
    int done = 0;
    FloraConsumptionRequirements asked{{{Kind("tulip_1"), 4}, {Kind("daisy_1"), 1}}, [&] { ++done; }};
    // One tulip was given earlier, so the count begins at 1/4 and the three in the garden are just
    // enough.
    asked.flora_already_consumed["tulip_1"] = 1;
    set_consumption_requirements_and_show->Raise("Test", asked);
    Play(0.4);
    EXPECT_EQ(Read("Asked for"), "1/4; 0/1");
    Use("Giving up/Auto-Select");
    EXPECT_EQ(Read("Asked for"), "4/4; 1/1");
    EXPECT_TRUE(Read("Giving up/Picks").starts_with("3/")) << "four plants in three slots go by their kinds";
    // Frees the picked plants but not the tulip given earlier, so the count falls to 1 and not to
    // 0.
    Use("Giving up/Deselect All");
    EXPECT_EQ(MarkOf(*PlantAt(kHere)), "May be picked");
    EXPECT_EQ(Read("Asked for"), "1/4; 0/1");
    Use("Giving up/Auto-Select");
    // A slot stands for a whole kind, so one tap gives back all three tulips, 4/4 to 1/4, and
    // leaves the daisy picked.
    Use(Find("Giving up/Picks").Child(0));
    EXPECT_EQ(Read("Asked for"), "1/4; 1/1");
    Use("Giving up/Close");

    // The tulip given earlier is still noted in the request, but it is no longer asked for and
    // must not appear in the counts.
    asked.flora_required_for_consumption = {{Kind("daisy_1"), 1}};
    set_consumption_requirements_and_show->Raise("Test", asked);
    Play(0.4);
    UseCell({8, 9});
    EXPECT_EQ(Read("Asked for"), "1/1");
    Use("Giving up/Finish");
    // Exactly one call also shows that closing the first request did not count as finishing it.
    EXPECT_EQ(done, 1);
}

}  // namespace
