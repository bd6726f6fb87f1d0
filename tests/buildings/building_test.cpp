// Buying, placing, moving and finding buildings again.
#include "buildings/builder.h"
#include "buildings/building_taps.h"
#include "buildings/panels/storage_panels.h"
#include "buildings/placement.h"
#include "buildings/research/greenhouse.h"
#include "buildings_test.h"
#include "economy/panels/upgrade_buttons.h"
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/render/mesh_renderer.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_requests.h"
#include "flora/soil/planting_requests.h"
#include "framework/garden_layers.h"
#include "input/interaction_mode.h"
#include "scenes/shared/app.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/input.h"
#include "scenes/wiring.h"
#include "support/saved_gardens.h"
#include "ui/texts/translations.h"
#include "ui/view/cameras.h"
#include "workers/collision_manager.h"
#include "workers/npc_controllers.h"
#include "worlds/worlds.h"

using testing::IsSubstring;

// The first restart saves and loads the two buildings while they are still hidden. The loop then
// checks the same things before and after another restart, where a building made twice would raise
// the count above 2.
TEST_F(BuildingsTest, TheHouseAndAJarComeOutOfTheMistAndOnlyOnce) {
    Restart();  // saved in the mist
    EXPECT_EQ(Standing("house")->object().layer(), kHiddenLayer);
    EXPECT_EQ(lumen->max_value(), 300);

    OpenFirstSection();
    for (int start = 0; start < 2; ++start) {
        ASSERT_EQ(active_buildings->value.Count(), 2);
        for (BuildableObject* building : active_buildings->value) {
            EXPECT_EQ(building->display_object()->GetBelow<MeshRenderer>()->object().layer(), kBasesLayer);
            EXPECT_EQ(building->building_data->CurrLevel(), 1);
        }
        std::string taken;
        for (int x = 8; x <= 11; ++x)
            for (int y = 8; y <= 11; ++y)
                taken += IsFree({x, y}) ? "" : Format("{0},{1} ", x, y);
        // Cells are listed by x, then by y. The jar takes only 8,11 and the house the square from
        // 10,10 to 11,11, which leaves 11 of the 16 cells free.
        EXPECT_EQ(taken, "8,11 10,10 10,11 11,10 11,11 ");
        if (start == 0)
            Restart();
    }
}

// The dot answers to lumen but not to gold: 100 gold would pay for a lamp, which costs 50, and yet
// the dot stays out.
TEST_F(BuildingsTest, TheMenusDotGoesOutWithTheMoney) {
    OpenSections(2);
    lumen->Add(300, true);
    RunUntil([this] { return Sees("Menu/td_build/Dot"); }, 31);
    lumen->Purchase(lumen->Value);
    gold->Add(100);
    Play(1);
    EXPECT_FALSE(Sees("Menu/td_build/Dot")) << "a lamp can still be paid, but doesn't call him";
}

TEST_F(BuildingsTest, AnOfferShowsAndTakesBothOfItsPrices) {
    std::vector<IdleAttribute*>& prices = Data("lamp").costs_by_world[current_world->Value()];
    // The second price is a copy, because changing the currency of the first would change the gold
    // price as well. It joins the list before the tab is opened.
    auto& in_lumen = *Assets::Copy(prices.at(0));
    in_lumen.key = "price_in_lumen";
    in_lumen._currency = lumen;
    prices.push_back(&in_lumen);
    OpenSections(3);
    lumen->Set(60);
    gold->Set(40);
    OpenTab("td_decor");
    // Both prices are 50. With 60 lumen and 40 gold the offer is refused; 20 more gold make it 60
    // and 60, and the purchase leaves 10 of each.
    EXPECT_EQ(Read(BuyButton("lamp")), "Build; 50; 50");
    EXPECT_EQ(Unreadable("Panels/td_build"), "");
    EXPECT_NE(WhyNot(BuyButton("lamp")), "") << "he lacks gold";
    gold->Add(20);
    Play(0.5);
    Use(BuyButton("lamp"));
    EXPECT_EQ(lumen->Value, 10);
    EXPECT_EQ(gold->Value, 10);
}

TEST_F(BuildingsTest, AGhostStartsWhereItFitsBesideTheLastPress) {
    OpenSections(2);
    CloseNews();
    lumen->Add(300, true);
    // The tap is wanted for its place. It falls on the house, where no jar fits, so the ghost has
    // to look for a free cell nearby. The sheet that the tap opens is closed before buying.
    UseCell(kHouseCell);
    Use("Sheets/Close");
    Buy("Garden", "jar");
    EXPECT_EQ(WhyNot("Placing/Confirm"), "");
    EXPECT_LT(glm::distance(building_movement_data->position, PlaceOf(kHouseCell)), 7);
    Confirm();
    EXPECT_EQ(Count("jar"), 2);
}

// House, jar and two tulips leave nine of the 16 cells free, but only one square of four among
// them: 9,8 to 10,9. The ghost has to find it, and its middle lies halfway between those two
// corners.
TEST_F(BuildingsTest, ALargeGhostFindsTheLastFourSquares) {
    OpenFirstSection();
    for (Coord cell : {Coord{8, 9}, {11, 9}})
        spawn_flora->Raise("test", PlantedFloraRequest{Kind("tulip_1"), PlaceOf(cell)});
    Play(1);
    auto& ghost = The<BuildingMovementManager>();
    ghost.SetActive(BuildingToPlace{nullptr, &Data("greenhouse")});
    EXPECT_TRUE(ghost._confirm->interactable());
    EXPECT_EQ(building_movement_data->position, (PlaceOf({9, 8}) + PlaceOf({10, 9})) / 2.0f);
}

TEST_F(BuildingsTest, TheViewGoesToAGhostThatStartsOutOfSight) {
    OpenSections(6);
    CloseNews();
    lumen->Add(300, true);
    UseCell(kHouseCell);
    Use("Sheets/Close");
    move_camera_to_position->Raise("test", Vec3(100, 0, 0));  // as far as the land goes
    Play(1.2);
    // The lowest fifth of the screen doesn't count as in view, so a ghost that ends up there fails
    // the test as well.
    const auto is_in_view = [](Vec3 place) {
        const Vec3 seen = CameraController::Main()->WorldToView(place);
        return seen.x > 0 && seen.x < 1 && seen.y > 0.2f && seen.y < 1;
    };
    // If the house were still in view here, the last check would pass without the camera having
    // moved.
    ASSERT_FALSE(is_in_view(PlaceOf(kHouseCell)));
    Buy("Garden", "jar");
    Play(1);
    EXPECT_TRUE(is_in_view(building_movement_data->position));
}

TEST_F(BuildingsTest, AGhostMindsWhatHappensToItsGround) {
    constexpr Coord kCell{11, 8};
    OpenSections(2);
    CloseNews();
    lumen->Add(300, true);
    Buy("Garden", "jar");
    UseCell(kCell);
    // The weed comes up under a ghost that already fits. The tap on Confirm follows at once, so
    // the ground has to be checked again at that moment and not only when the ghost is moved.
    spawn_wild_flora->Raise("test", WildFloraRequest{Assets::Get<FloraData>("weed_1"), PlaceOf(kCell), 0});
    Use("Placing/Confirm");  // before it has turned red
    EXPECT_EQ(WhyNot("Placing/Confirm"), "\"Placing/Confirm\" is not interactable");
    PlantAt(kCell)->Remove(false);
    // The ghost isn't moved after the weed has gone. Confirm has to become usable again by itself.
    Play(1);
    Confirm();
    EXPECT_EQ(Count("jar"), 2);
}

// Follows one jar through its whole life, with a restart at the end to show that level, place,
// turn and contents were saved.
TEST_F(BuildingsTest, AJarIsBoughtPlacedMovedUpgradedAndFoundAgain) {
    OpenFirstSection();
    lumen->Add(300);
    OpenTab("Garden");
    EXPECT_NE(WhyNot(BuyButton("jar")), "") << "before the second section";
    Use("Menu/Build");
    OpenSections(2);
    CloseNews();

    // The jar costs all of the 300 lumen and adds room for 300 more, so the money falls to 0 while
    // the limit rises to 600.
    Build("Garden", "jar", {8, 9});
    EXPECT_EQ(lumen->Value, 0);
    EXPECT_EQ(lumen->max_value(), 600);

    UseCell({8, 9});
    Use("Jars panel/Move");
    EXPECT_EQ(Read("Placing/Cancel"), "Cancel");
    UseCell({11, 8});
    Use("Placing/Turn");
    Confirm();
    EXPECT_EQ(current_interaction_mode->value, mode_default);

    lumen->Add(500);
    Use("More/Handle");
    Use("More/td_jars");
    EXPECT_PRED_FORMAT2(IsSubstring, "300 x 2 = 600; +600", Read("Jars panel"));
    // One press raises both jars to level 2. It costs 200 of the 500 lumen, and two jars of 600
    // hold 1200, so the light is filled to 300 / 1200 = 0.25.
    Use("Jars panel/Buttons/Upgrade");
    for (int start = 0; start < 2; ++start) {
        const auto& jars = resource_storage_controllers->value;
        ASSERT_EQ(jars.Count(), 2);
        // Levels and turns are compared as sums, so the order in which the jars are loaded doesn't
        // matter. One jar keeps its 180 degrees, and the moved one has been turned by 90 to 270.
        EXPECT_EQ(LevelOf(jars[0]) + LevelOf(jars[1]), 4);
        EXPECT_EQ(lumen->Value, 300);
        EXPECT_EQ(lumen->max_value(), 1200);
        EXPECT_FLOAT_EQ(Material::Get("jar_light")->GetFloat("_Fill"), 0.25f);
        EXPECT_EQ(jars[0]->rotation() + jars[1]->rotation(), 180 + 270);
        EXPECT_TRUE(IsFree({8, 9}));
        EXPECT_FALSE(IsFree({11, 8}));
        EXPECT_EQ(Data("jar").costs()[0]->next_cost(), 1800);
        if (start == 0)
            Restart();
    }
}

TEST_F(BuildingsTest, AWorkerIsNotInTheWayAndWalksOut) {
    OpenSections(2);
    CloseNews();
    lumen->Add(300);
    constexpr Coord kCell{9, 6};
    Buy("Garden", "jar");
    UseCell(kCell);
    NPCController& pim = *Character("pim");
    // He must not wander off before the jar is confirmed, or the test would show nothing. The
    // check of his cell below makes sure that he is still there.
    pim.fsm_controller->_can_wander = false;
    Play(10);
    pim.object().SetPosition(PlaceOf(kCell));
    Play(0.5);
    ASSERT_EQ(CellOf(pim), kCell);
    Confirm();
    EXPECT_EQ(Count("jar"), 2);
    pim.fsm_controller->_can_wander = true;
    // The jar now stands around him, so he has to find his way out of a cell that counts as taken.
    RunUntil([&] { return CellOf(pim) != kCell; }, 20);
}

TEST_F(BuildingsTest, AGhostIsRefusedWhereItDoesNotFitAndStaysBoughtWhenCancelled) {
    OpenSections(2);
    CloseNews();
    // With true as its second argument, Add goes past what the jars can hold: this makes 600,
    // though the only jar holds 300.
    lumen->Add(600, true);
    OpenTab("Garden");
    // The place is remembered because the first tap may take the button away. The second tap then
    // lands on the same spot and must not buy another jar: 600 - 300 leaves 300.
    const Vec2 buy = BuyButton("jar").position();
    Tap(buy);
    Tap(buy);
    EXPECT_EQ(lumen->Value, 300) << "tapped twice";

    constexpr Coord kPlot{8, 8};
    spawn_tilled_plot->Raise("test", TillRequest{PlaceOf(kPlot), false});
    Play(10);  // until Pim has tilled it and left
    const std::pair<Coord, bool> places[] = {
        {{11, 8}, true}, {kHouseCell, false}, {kJarCell, false}, {{7, 9}, false}, {kPlot, false}};
    // The button and the colour have to agree on each cell: where the ghost fits, Confirm is
    // usable and green outweighs red. A cell that fits comes first, so the refusals after it are
    // real changes.
    for (auto [cell, fits] : places) {
        UseCell(cell);
        EXPECT_EQ(WhyNot("Placing/Confirm").empty(), fits) << cell.x << "," << cell.y;
        const Color tint = Material::Get("building_ghost")->color();
        EXPECT_EQ(tint.g > tint.r, fits);
    }
    // The jar is paid for and can be placed at another time, so the button says Later. When a
    // standing building is moved, it says Cancel.
    EXPECT_EQ(Read("Placing/Cancel"), "Later");
    Use("Placing/Cancel");
    EXPECT_EQ(Count("jar"), 1);

    // No lumen is left, so after the restart the offer can only lead to placing the jar that was
    // already paid for.
    lumen->Purchase(300);
    Restart();
    OpenTab("Garden");
    EXPECT_PRED_FORMAT2(IsSubstring, "; 1/6; Place", Read(Offer("jar")));
    EXPECT_EQ(Offer("jar").Get<BuildingBuildPanel>()->_count->text(), "1 | 2/6");
    Use(BuyButton("jar"));
    EXPECT_TRUE(Sees("Placing"));

    // Another ghost takes its place, and gives the garden back when it goes.
    move_building->Raise("test", Standing("jar"));
    UseCell({11, 8});
    const Vec2 confirm = Find("Placing/Confirm").position();
    // The second tap falls where Confirm was. It must neither move the jar again nor leave the
    // garden in the moving mode.
    Tap(confirm);
    Tap(confirm);
    EXPECT_EQ(current_interaction_mode->value, mode_default);
    EXPECT_TRUE(IsFree(kJarCell) && !IsFree({11, 8}));
    EXPECT_EQ(Count("jar"), 1);
    // The level counts jars that were bought, not those that stand: it is 2 although the garden
    // holds one.
    EXPECT_EQ(Data("jar").CurrLevel(), 2);
}

// A building that is bought but not placed keeps the dot alight even without money. This is the
// other half of the rule that the dot goes out with the money.
TEST_F(BuildingsTest, ALargeOneSaysWhatItNeedsAndCallsHimUntilItStands) {
    OpenSections(3);
    CloseNews();
    lumen->Add(1e4, true);
    Buy("Garden", "greenhouse");
    UseCell(kHouseCell);
    EXPECT_EQ(Read("Placing/Hint"), "It needs four free squares. Clear trees and rocks, or fill in plots.");
    Use("Placing/Cancel");
    // Both currencies are emptied, so that nothing affordable can be the reason for the dot. It
    // also shows that the later placing costs nothing.
    for (Currency* money : {&*lumen, &*gold})
        money->Purchase(money->Value);
    Play(1);
    EXPECT_TRUE(Sees("Menu/td_build/Dot"));
    Build("Garden", "greenhouse", {8, 8});
    CloseNews();
    EXPECT_EQ(Count("greenhouse"), 1);
    EXPECT_FALSE(Sees("Menu/td_build/Dot"));
}

TEST_F(BuildingsTest, ADecorationIsPutAwayAndPlacedAgainForFree) {
    OpenSections(3);
    CloseNews();
    gold->Add(50);
    Build("Decor", "lamp", {11, 8});
    UseCell({11, 8});
    // Two taps on the same lamp open its panel and close it again, so a third is needed before
    // Remove can be pressed.
    UseCell({11, 8});
    EXPECT_FALSE(Sees("Decoration panel/Remove")) << "the second tap closes it";
    UseCell({11, 8});
    Use("Decoration panel/Remove");
    EXPECT_TRUE(IsFree({11, 8}));

    // The 50 gold went on the first placing, so this one succeeds only if the lamp that was put
    // away is used again.
    Build("Decor", "lamp", {8, 8});
    const SceneObject* model = Standing("lamp")->display_object();
    // The model has been put away once. It must be awake again and hang below the new building.
    EXPECT_TRUE(model->awake() && model->IsBelow(Standing("lamp")->object()));
    Restart();
    EXPECT_EQ(Count("lamp"), 1);
    EXPECT_TRUE(IsFree({11, 8}) && !IsFree({8, 8}));
}

TEST_F(BuildingsTest, OfABadSaveAllElseIsLoaded) {
    OpenFirstSection();
    save_notification->Raise("test");
    // These counts leave room for more jars but for only one lamp. So the bad jars are refused for
    // their places, while the second lamp is refused for its number.
    Data("jar").RankCostUp(2);
    Data("lamp").RankCostUp(1);
    auto& records = save_current_world->data->buildings;
    // Each record is wrong in its own way, except the lamp in the mist: that one is loaded, stays
    // unrevealed and uses up the only lamp allowed.
    records.Set("castle", {"castle", {-3, 0, -3}, 0});
    records.Set("second house", {"house", {-2, 0, -2}, 0});
    records.Set("jar in the house", {"jar", {1, 0, 1}, 0});
    records.Set("jar beyond the world", {"jar", {900, 0, -1e30f}, 0});
    records.Set("lamp in the mist", {"lamp", {-5, 0, 1}, 0});
    records.Set("lamp too many", {"lamp", {-3, 0, -3}, 0});
    Restart();

    const std::string complaints = Complaints();
    for (const char* said : {"Unknown building castle", "only one house", "invalid space", "stands in the mist",
                             "Too many buildings on load in. Skipping type_lamp 1 >= 1"})
        EXPECT_PRED_FORMAT2(IsSubstring, said, complaints);
    // The three are the first house, the first jar and the lamp in the mist.
    EXPECT_EQ(Count("house") + Count("jar") + Count("lamp"), 3);
    EXPECT_FALSE(Standing("lamp")->revealed());
    EXPECT_EQ(lumen->max_value(), 300) << "jars that were refused hold nothing";
    const auto& kept = save_current_world->data->buildings.Value();
    // What is unknown or too many stays in the save, while the house and the jar that stood in an
    // impossible place are dropped from it.
    EXPECT_TRUE(kept.Contains("castle") && kept.Contains("lamp too many"));
    EXPECT_FALSE(kept.Contains("second house") || kept.Contains("jar in the house"));
}

TEST_F(BuildingsTest, ALongBuildingTakesTheCellsThatItCoversWhenTurned) {
    // Cells are 2 units wide, so this box covers two cells by one and stays a little inside their
    // edges.
    static const Template kLong("Long bench", [](SceneObject& object) {
        object.Add<BoxCollider>().SetSize({3.9f, 1, 1.9f});
        SceneObject::New("Feeler", &object).Add<CollisionManager>();
    });
    OpenFirstSection();
    Data("bench").type->model = &kLong;
    auto& builder = Find<BuildingBuilder>("BuildingBuilder");
    const Vec3 before_the_house{1, 0, 0}, between_jar_and_house{-1, 0, 2};
    // The box reaches 1.95 from its middle along its length and 0.95 across. Turned by 90 degrees,
    // its long side points at the house and meets it.
    EXPECT_TRUE(builder.CanBuildAtPosition(before_the_house, &Data("bench"), 180));
    EXPECT_FALSE(builder.CanBuildAtPosition(before_the_house, &Data("bench"), 90));
    builder.LoadBuildingAtPosition("long", &Data("bench"), {"bench", between_jar_and_house, 90});
    // Around x -1 and z 2 the turned box spans z from 0.05 to 3.95, which is cells 10 and 11 of
    // column 9. Column 8 beside it stays free.
    EXPECT_TRUE(!IsFree({9, 10}) && !IsFree({9, 11}) && IsFree({8, 10}));

    // Also when it is moved. Its ghost begins unturned.
    Data("bench").size = {4, 1, 2};
    BuildableObject& bench = *Standing("bench");
    bench.object().Get<BoxCollider>()->SetSize({3.9f, 1, 1.9f});
    CloseNews();
    // Moves the bench and returns the cells taken in columns 8 and 9, without the jar's own. Cells
    // left behind by an earlier move would show up in the text too.
    auto move = [&](bool turned) {
        move_building->Raise("test", &bench);
        Play(0.5);
        // The tap is half a unit off the middle of 8,9, towards both 9,9 and 8,8. So it is clear
        // which second cell the bench takes: 9,9 when it lies along x, and 8,8 when it is turned.
        Use(Vec2(Camera::Base()->WorldToScreen(PlaceOf({8, 9}) + Vec3(0.5f, 0, -0.5f))));
        if (turned)
            Use("Placing/Turn");
        Confirm();
        std::string taken;
        for (int x = 8; x <= 9; ++x)
            for (int y = 8; y <= 11; ++y)
                taken += IsFree({x, y}) || Coord(x, y) == kJarCell ? "" : Format("{0},{1} ", x, y);
        return taken;
    };
    EXPECT_EQ(move(false), "8,9 9,9 ");
    EXPECT_EQ(move(true), "8,8 8,9 ");
    EXPECT_LT(glm::distance(bench.object().position(), (PlaceOf({8, 8}) + PlaceOf({8, 9})) / 2.0f), 0.01f);
}

TEST_F(BuildingsTest, TheDialWaitsForTheHouseSteersTimeAwayAndLastsANewDawn) {
    auto minutes_away = [] { return Assets::Get<BuildingTypeIdleIncome>("type_dial")->ia_max_minutes()->curr_value(); };
    OpenSections(4);
    CloseNews();
    lumen->Add(36'000, true);
    std::string heard;
    // The text grows with each call, so comparing it with a single "built" also shows that the
    // trigger fired just once.
    ConditionCount{Assets::Get<Condition>("condition_building_count"), Assets::Get<Requirement>("req_dial")}
        .SetupTrigger([&] { heard += "built"; });
    Build("Garden", "dial", {11, 8});
    EXPECT_EQ(heard, "built");
    UseCell({11, 8});
    EXPECT_PRED_FORMAT2(IsSubstring, "Upgrade your mushroom house first", Read("Building panel"));
    EXPECT_NE(WhyNot("Building panel/Buttons/Upgrade"), "");
    Use("Building panel/Close");

    // This cell belongs to the house. Its second level is what allows the dial to rise.
    UseCell({11, 11});
    Use("House panel/Buttons/Upgrade");
    Use("House panel/Close");
    UseCell({11, 8});
    EXPECT_EQ(minutes_away(), 240);
    EXPECT_TRUE(Says("Building panel/Upgrade all", "20k"));
    // The sum is exactly the price shown, 20k, so 0 is left if the button takes what it says.
    lumen->Set(20'000);
    Play(1.2);
    Use("Building panel/Upgrade all");
    EXPECT_EQ(lumen->Value, 0);
    EXPECT_EQ(minutes_away(), 300) << "all levels at once stop at the house's";
    Restart();
    EXPECT_EQ(minutes_away(), 300);
    EXPECT_EQ(LevelOf(Standing("house")), 2);

    // The dial leaves two entries of 1, its price and its level. The house leaves nothing that
    // lasts, though it has been upgraded.
    save_notification_prestige->Raise("test");
    const auto& lasting = save_prestige_world->data->ints;
    EXPECT_EQ(lasting.Get("price_dial") + lasting.Get("dial_level_dial"), 2);
    EXPECT_EQ(lasting.Get("price_house") + lasting.Get("house_level_house"), 0);

    // And the next one, though it was never put up again.
    save_prestige_world->data->ints.Remove("dial_level_dial");
    // With its entry removed and the dial gone from the active ones, saving has to take the level
    // from the building's data and not from what stands in the garden.
    active_buildings->value.Remove(Standing("dial"));
    The<BuildingLoader>().SavePrestige();
    EXPECT_EQ(lasting.Get("dial_level_dial"), 1);
}

TEST_F(BuildingsTest, JarsFillFromTheFirstAndDrainFromTheLastAndKeepWhatWasPaidFor) {
    OpenSections(2);
    CloseNews();
    lumen->Add(300);
    Build("Garden", "jar", {11, 8});
    const auto& jars = resource_storage_controllers->value;
    auto held = [&] { return Format("{0} {1}", jars[0]->curr_resource_value, jars[1]->curr_resource_value); };
    lumen->Add(360);
    // 360 lumen fill the first jar with 300 and leave 60 for the second. Paying 90 takes those 60
    // first and then 30 from the first jar, which leaves 270.
    EXPECT_EQ(held(), "300 60");
    lumen->Purchase(90);
    EXPECT_EQ(held(), "270 0");

    lumen->Add(530, true);
    Use("Top bar/Lumen");
    Use("Jars panel/List");
    SceneObject& second_row = Find("Panels/td_each_jar").GetAllBelow<ResourceStoragePanel>().at(1)->object();
    // Only the second jar is raised, from 300 over 600 to 1200, while the first stays at 300.
    for (int level = 0; level < 2; ++level)
        Use(*second_row.FindBelow("Upgrade"));
    EXPECT_EQ(lumen->max_value(), 300 + 1200);
    EXPECT_TRUE(Says("Panels/td_each_jar", "only its own jar"));
    Use("Top bar/Lumen");
    // Raising all jars begins with those that lag behind. The first goes from 300 to 600, hence
    // +300; its next step to 1200 then gives +600.
    EXPECT_EQ(Read("Jars panel/Total"), "Your jars hold; 1.50k; +300");
    EXPECT_TRUE(Says("Jars panel", "all jars"));
    Use("Jars panel/Buttons/Upgrade");
    EXPECT_EQ(lumen->max_value(), 600 + 1200);
    EXPECT_EQ(Read("Jars panel/Total"), "Your jars hold; 1.80k; +600");
    Use("Jars panel/Close");

    // The one that was raised more doesn't hide the others' next level when it is tapped.
    lumen->Add(1000, true);
    // The tapped jar is already at 1200, yet the panel still has to show the step of the other
    // one.
    UseCell({11, 8});
    EXPECT_EQ(Read("Jars panel/Total"), "Your jars hold; 1.80k; +600");
    Use("Jars panel/Buttons/Upgrade");
    EXPECT_EQ(lumen->max_value(), 1200 + 1200);

    // When a jar is sold its room goes with it, so 2400 falls to the 1200 of the jar that remains.
    jars[1]->Sell();
    EXPECT_EQ(lumen->max_value(), 1200);
}

TEST_F(BuildingsTest, TheListOfJarsLeadsToEachSoThatItsPanelDoesNotHideIt) {
    OpenSections(6);
    CloseNews();
    SceneObject& jar = Standing("jar")->object();
    // Asks what a tap at the jar's place on the screen would meet. The place is worked out anew on
    // each call, because the camera has moved in between.
    const auto reaches_it = [&] {
        const SceneObject* met = Under(Vec2(CameraController::Main()->WorldToScreen(jar.position())));
        return met && met->IsBelow(jar);
    };
    for (Vec3 away : {Vec3(15, 0, 15), Vec3(5, 0, 5)}) {  // off the screen, and where the panel comes up
        move_camera_to_position->Raise("test", jar.position() + away);
        Play(1.5);
        Use("Top bar/Lumen");
        Use("Jars panel/List");
        Use("Panels/td_each_jar/Show");
        Play(1.5);
        EXPECT_TRUE(reaches_it());
        Use("Jar panel/Close");
    }
}

// Buildings, their levels and the room for lumen belong to a world. The second world starts with
// its own house and one jar, and on the way back the first still has both of its jars.
TEST_F(BuildingsTest, EachWorldHasItsOwnBuildingsAndOffers) {
    OpenSections(2);
    CloseNews();
    lumen->Add(300);
    Build("Garden", "jar", {11, 8});

    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    Play(5);
    OpenFirstSection();
    CloseNews();
    EXPECT_TRUE(Standing("house")->revealed() && Standing("jar")->revealed());
    EXPECT_EQ(Data("jar").CurrLevel(), 1);
    EXPECT_EQ(lumen->max_value(), 300);
    OpenTab("Garden");
    EXPECT_NO_THROW(Offer("jar"));
    // The dial isn't offered in this world, and looking for a missing offer throws.
    EXPECT_THROW(Offer("dial"), std::out_of_range);

    go_to_world->Raise("test", Assets::Get<WorldData>("world_1"));
    Play(5);
    EXPECT_EQ(Count("jar"), 2);
    EXPECT_EQ(lumen->max_value(), 600);
}

TEST_F(BuildingsTest, TheCompostSpendsMoonlightWhileThereIsAny) {
    auto& compost = *Assets::Get<BuildingTypeCompost>("type_compost");
    auto& moonlight = *Assets::Get<Currency>("rested_xp");
    moonlight.Set(3);
    // Only 3 of the 5 are there. The boost still succeeds and takes what is left; it fails only
    // once nothing remains.
    EXPECT_TRUE(compost.TryToBoost(5));
    EXPECT_EQ(moonlight.Value, 0);
    EXPECT_FALSE(compost.TryToBoost(5));
}

struct OwnTapHandlersTest : GardenTest {
    // The garden is laid in the constructor because GoogleTest runs that before SetUp, so the save
    // is there before the game can start.
    OwnTapHandlersTest() { LaySavedGarden("late"); }

    // Whether a tap on the building comes out on the mode's channel.
    template <class Handler, class Building>
    static bool Announces() {
        // A channel made just for this check, so that no other listener takes part. The parent
        // sleeps until its listener has been added.
        auto* channel = Assets::Create<GameEventData>(The<Building>().name() + " tapped");
        Building* heard = nullptr;
        SceneObject& own = SceneObject::New("Its own taps");
        own.SetActive(false);
        CreateComponent(own, channel, [&](const Payload& tapped) { heard = tapped.As<Building>(); });
        own.SetActive(true);
        SceneObject& asleep = SceneObject::New("Handler", &own);
        asleep.SetActive(false);
        // The handler's object stays asleep and its method is called directly, so the result
        // doesn't depend on where a real tap would land. Being a child, it goes when the parent is
        // destroyed.
        Put<Handler>(asleep).HandleObjectTapped(The<Building>(), {mode_default, channel});
        Destroy(&own);
        return heard == &The<Building>();
    }
};

TEST_F(OwnTapHandlersTest, AnnounceAHouseABoardAndAGreenhouse) {
    // The second pair of parentheses is needed: without it the macro would take the comma between
    // the template arguments as its own.
    EXPECT_TRUE((Announces<HouseInteractionListener, HouseBuildingController>()));
    EXPECT_TRUE((Announces<DailyQuestBuildingInteractionManager, DailyQuestBuildingController>()));
    EXPECT_TRUE((Announces<ResearchBuildingInteractionManager, ResearchBuildingController>()));
}

TEST_F(BuildingsTest, ADialCanHaveATapHandlerAndAPanelOfItsOwn) {
    OpenSections(4);
    lumen->Add(6000, true);
    Build("Garden", "dial", {11, 8});
    const auto& usual = The<UpgradeableBuildingManagementPanel>();
    SceneObject& own = SceneObject::New("The dial's own");
    own.SetActive(false);
    auto& taps = Put<IdleProgressionBuildingInteractionManager>(own);
    auto& panel = Put<IdleProgressionManagementPanel>(own);
    // The panel is made by hand and has no parts, so it borrows those of the usual one. Its object
    // is put to sleep first, so that it doesn't run before they are set.
    panel._canvas_group_controller = usual._canvas_group_controller;
    panel._icon = usual._icon;
    panel._title_text = usual._title_text;
    panel._subtitle_text = usual._subtitle_text;
    panel._building_info_button = usual._building_info_button;

    auto& dial = dynamic_cast<IdleProgressionBuildingController&>(*Standing("dial"));
    Raised();
    // A house isn't a dial, so the panel has to stay closed. Showing the dial opens it, and
    // showing the same dial again closes it.
    panel.Show(Standing("house"));
    EXPECT_FALSE(panel._canvas_group_controller->is_active());
    panel.Show(&dial);
    EXPECT_EQ(panel._title_text->text(), "Moon dial");
    EXPECT_PRED_FORMAT2(IsSubstring, "idle_income_management_panel_shown", Raised());
    panel.Show(&dial);
    EXPECT_FALSE(panel._canvas_group_controller->is_active());
    // The handler is given the moving event as its channel. The mode changes only if it passes the
    // tapped dial on through that event.
    taps.HandleObjectTapped(dial, {mode_default, move_building});
    EXPECT_EQ(current_interaction_mode->value, mode_move_building);
}
