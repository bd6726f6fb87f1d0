// The player buys land.
#include "gridmap/sections.h"

#include "economy/currency.h"
#include "engine/canvas/scroll_view.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/models.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "framework/garden_layers.h"
#include "gridmap/fog.h"
#include "gridmap/panels/section_panels.h"
#include "gridmap/section_sign.h"
#include "gridmap/tile_grid_manager.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/screens.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"
#include "support/garden_test.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

namespace {

// Plays the sale of land in the running garden and checks light, clouds, money and plants after
// it. Sections are numbered from 1, so Section(1) is entry 0 of the list and there is no
// Section(0).
struct SectionsTest : GardenTest {
    static GridSection& Section(int number) { return *grid_sections->Value()[size_t(number - 1)]; }
    float SignHeight() { return Find("For sale/Sign").position().y; }
    // The material of each.
    static std::vector<const Material*> CloudsDrawn() {
        // Changes have to reach the batches before these are read. The frustum shrinks the world a
        // thousandfold, so whatever lies within 1000 of the origin counts as seen. Each cloud adds
        // an entry, so a shared material is listed many times.
        Visual::ShowChanges();
        std::vector<const Material*> clouds;
        const Frustum everywhere(glm::scale(Mat4(1), Vec3(0.001f)));
        for (const auto& batch : Visuals::World().batches())
            if (batch->shading == Shading::kCloud)
                batch->models.ForEachIn(everywhere, LayerSet::AllVisible(), [&](const PlacedModel& model, const Ball&) {
                    clouds.push_back(model.material);
                });
        return clouds;
    }
    // Each cell is either lit or under a cloud, as the sections say.
    void ExpectOpen(int sections) {
        // Light and clouds are separate records of the same thing, so both are held against the
        // sections, cell by cell. One unlocked section that contains the cell is enough to open
        // it.
        EXPECT_EQ(grid_sections->count_unlocked(), sections);
        auto& fog = Find<FogOfWarManager>("Fog/Clouds");
        for (Coord cell : tile_grid_manager->grid().all_tile_coords()) {
            const bool is_open = std::ranges::any_of(grid_sections->Value(), [&](GridSection* section) {
                return section->unlocked && section->Contains(cell);
            });
            EXPECT_EQ(tile_grid_manager->IsIlluminated(cell), is_open) << cell.ToString();
            EXPECT_EQ(fog.CloudOver(cell)->active(), !is_open) << cell.ToString();
        }
    }
};

TEST_F(SectionsTest, TheSignRisesWithTheLumenAndSellsTheNextSection) {
    ExpectOpen(0);
    OpenFirstSection();
    ExpectOpen(1);
    lumen->Add(200, true);
    Play(2);
    EXPECT_EQ(SignHeight(), -10) << "it waits for a plant of rank 2";
    Assets::Get<FloraData>("tulip_2")->Discover(true);
    // Nothing is spent, so the height below belongs to 200 lumen, half of the 400 the next section
    // costs.
    lumen->Purchase(0);
    Play(2);
    EXPECT_NEAR(SignHeight(), -4.95f, 0.001f);
    lumen->Purchase(100);
    Play(2);
    EXPECT_NEAR(SignHeight(), -4.95f, 0.001f) << "it never sinks";
    Tap("Sign/Rising board");
    Play(0.5);
    EXPECT_EQ(Read("New ground"), "Daisy Bank; Something pale nods in the mist.; Lift the mist?; 400");
    EXPECT_NE(WhyNot("New ground/Buy"), "");
    Tap("New ground/Close");

    // 50 times 20 makes 1000, on top of the 100 left from above: 1100 lumen, well over the price
    // of 400.
    for (int i = 0; i < 50; ++i) {  // a busy garden
        lumen->Add(20, true);
        Play(0.1);
    }
    EXPECT_TRUE(Sees("Merge button"));
    Tap("For sale/Sign");
    Play(0.5);
    EXPECT_EQ(Read("New ground"), "Daisy Bank; Something pale nods in the mist.; Lift the mist?; 400");
    EXPECT_FALSE(Sees("Merge button")) << "it would peep over the sheet";
    Tap("New ground/Buy");
    EXPECT_NE(Find("For sale/Sign").layer(), kForSaleSignLayer) << "fingers miss it while it sinks";
    // The tap alone has taken nothing: 1100 less 1000 leaves 100, too little once the sign is
    // down, so the sale falls through and costs nothing.
    lumen->Purchase(1000);
    Play(5);
    EXPECT_EQ(lumen->Value, 100) << "the money went elsewhere while the sign sank";
    ExpectOpen(1);

    // 100 and 350 make 450, so 50 must be left after the sale. The sign needs the pause to come up
    // again.
    lumen->Add(350, true);
    Play(4);
    BuyNextSection();
    EXPECT_EQ(lumen->Value, 50);
    ExpectOpen(2);
    EXPECT_EQ(active_flora_controllers->value.Count(), 2) << "two wild daisies";
    // The daisies came with the purchase and must be loaded as the plants they are; bringing them
    // out again would make four.
    Restart();
    ExpectOpen(2);
    EXPECT_EQ(active_flora_controllers->value.Count(), 2);
}

TEST_F(SectionsTest, TheListSellsThemToTheLast) {
    // Some sections wait for a rank to be discovered. With these kinds known, only the money
    // decides.
    for (const char* kind : {"tulip_2", "tulip_3", "tulip_4", "tulip_5"})
        Assets::Get<FloraData>(kind)->Discover(true);
    for (int number = 1; number <= 12; ++number) {
        lumen->Add(Section(number).cost_to_unlock.cost, true);
        Tap("Menu/Worlds");
        Play(0.5);
        // The list scrolls from 1 at the top to 0 at the bottom, so twelve rows take steps of
        // 1/11: number 1 gives 1, number 12 gives 0.
        Find<ScrollView>("td_land tab").SetVerticalPosition(1 - float(number - 1) / 11);
        // Raised hands over what came since it was last asked. This call clears away older events,
        // so the two below see only those of this purchase.
        Raised();
        Tap("td_land tab/Buy");
        const std::string news = show_notification->name();
        EXPECT_EQ(Raised().find(news), std::string::npos) << "not before it is paid";
        Play(4);
        EXPECT_NE(Raised().find(news), std::string::npos);
        CloseNews();
        if (number == 8) {  // it opens the Hollow, whose news come first
            Play(4);
            CloseNews();
        }
        EXPECT_EQ(lumen->Value, 0);
        ExpectOpen(number);
    }
    EXPECT_FALSE(Find("For sale/Sign").active());
    EXPECT_EQ(Find<Label>("td_land tab/Amount").text(), "--");
    EXPECT_FALSE(Sees("Menu/Land bar")) << "it would stay empty for good";
}

TEST_F(SectionsTest, TheListTellsWhatTheyWaitForAndSeesItCome) {
    OpenFirstSection();
    lumen->Add(420, true);
    // Two grown plants of the first kind can be merged into one of rank 2, which Daisy Bank waits
    // for. 420 lumen already cover its price of 400, so only the discovery is missing.
    for (Coord cell : {Coord{9, 9}, {9, 8}}) {
        spawn_flora->Raise("test", PlantedFloraRequest{Kind("tulip_1"), PlaceOf(cell)});
        Play(1);
        PlantAt(cell)->ForceMature();
    }
    CloseNews();
    UseCell({9, 9});
    Use("Plant/Merge");
    UseCell({9, 8});
    Use("Merging/Finish");
    Use("Menu/Worlds");
    EXPECT_TRUE(Says("td_land tab",
                     "Daisy Bank; Discover Rank 2; Something pale nods in the mist.; Hob's Thicket; "
                     "Lilac Corner; Discover Rank 3; Nettle Patch"));
    // Noted while the lock still stands there, since the open list swaps it for the button once
    // the discovery comes. A finger already on its way to the lock must not buy.
    const Vec2 lock = Find("td_land tab/Lock").position();
    RunUntil([this] { return Sees("td_land tab/Buy"); });
    Input::PointerDown(lock);
    RunFrame();
    Input::PointerUp();
    Play(0.5);
    EXPECT_TRUE(Sees("td_land tab/Buy")) << "it has just come where he touched a lock";
    Tap("td_land tab/Buy");
    RunUntil([] { return Section(2).unlocked; });
}

TEST_F(SectionsTest, WeedsComeBackFromThreeSectionsOn) {
    const auto* weed = Assets::Get<GridSectionRespawnData>("regrowth_weed_2");
    // The weight climbs from 0 at 4 to 15 at 6, with half of that at 5, and is still 15 at 12.
    for (auto [index, weight] : {std::pair{3, 0.f}, {4, 0.f}, {5, 7.5f}, {6, 15.f}, {12, 15.f}})
        EXPECT_EQ(weed->GetWeight(index), weight) << index;

    // Gives the net gain from the moment of the call, so plants that came when the sections were
    // opened are not counted.
    auto grown_in_checks = [&](int checks) {
        const int before = active_flora_controllers->value.Count();
        for (int i = 0; i < checks; ++i) {
            Find<GridSectionRegrowthManager>("Regrowth").CheckForRandomSpawns(true);
            Play(0.2);
        }
        return active_flora_controllers->value.Count() - before;
    };
    OpenSections(2);
    EXPECT_EQ(grown_in_checks(3), 0);
    OpenSections(3);
    EXPECT_EQ(grown_in_checks(2), 2);
    grown_in_checks(20);
    // Three sections make a limit of 6. A check still adds a weed at exactly 6 and stops once the
    // count is above it, hence 7.
    EXPECT_EQ(active_flora_controllers->GetCountWeeds(), 7) << "it stops above two for each section";
}

TEST_F(SectionsTest, AButtonCanSellThemAndAChannelBringThings) {
    OpenFirstSection();
    auto* call = Assets::Create<GridSectionSpawnDataOnGameEvent>("call");
    call->game_event = Assets::Create<GameEvent>("whistle");
    call->grid_section_spawn_data = Section(2).grid_section_spawn_datas[0];
    call->grid_section_spawn_data.grid_positions = {{8, 8}};
    // Without a condition, the price alone decides whether the button can be pressed.
    Section(2).condition_to_unlock = {};
    const Template other_ways("Other ways", [&](SceneObject& object) {
        auto& spawner = Put<GridSectionSpawnerOnDemand>(object);
        spawner._spawn_data_on_game_events = {call};
        spawner._game_event_listener = SceneObject::New("Listeners", &object);
        spawner._grid_section_manager = Find<GridSectionManager>("GridSectionManager");

        Rectangle& place = SceneObject::New("Button", &object).Add<Canvas>().rectangle();
        auto& button = Put<GridSectionUnlockButton>(place.object());
        button._canvas_group_controller = Pieces::Panel(place);
        button._button = Look::Button(place, "0", Look::kPrice, "icon_lumen");
        // Label and image are looked up in what Look::Button has built, so the button has to be
        // there first.
        button._cost_text = Look::LabelOf(*button._button);
        button._cost_image = place.object().GetBelow<Image>(true);
        button._cost_section = button._cost_text->object();
        button._active_shared_flora_controllers = active_flora_controllers;
        button._unlock_grid_section = grid_section_paid;
    });
    auto& button = *other_ways.Copy(nullptr).GetBelow<GridSectionUnlockButton>();
    Play(1);
    call->game_event->Raise("test");
    Play(1);
    EXPECT_EQ(active_flora_controllers->value.Count(), 1);

    EXPECT_FALSE(button._button->interactable());
    lumen->Add(400, true);
    ASSERT_TRUE(button._button->interactable());
    button._button->on_click();
    // The second click falls into the running sale and must not start another.
    button._button->on_click();
    Play(3);
    ExpectOpen(2);
    // After the sale the button offers section 3: it shows that price in short form and moves to
    // that section's place on the map.
    EXPECT_EQ(button._cost_text->text(), "2.50k");
    EXPECT_EQ(button.object().position(),
              tile_grid_manager->grid().CoordToPosition(Section(3).map_unlock_location_tile));
}

TEST_F(SectionsTest, TheFogCanBePlainAndItsSheetsMove) {
    // Counted while the sections are still closed. Opening the first one later takes away 16 of
    // these clouds.
    const size_t all_clouds = CloudsDrawn().size();
    fog_look->SetValue("fog_mist");
    EXPECT_EQ(CloudsDrawn().size(), 0u) << "nor are there any around the grid";
    Restart();
    EXPECT_FALSE(Find("Fog/Clouds").active());
    EXPECT_EQ(CloudsDrawn().size(), 0u);
    // Opened while the clouds are hidden, so switching them back on must leave this ground clear
    // too.
    OpenFirstSection();
    fog_look->SetValue("fog_clouds");
    EXPECT_TRUE(Find("Fog/Clouds").active());
    ExpectOpen(1);
    EXPECT_EQ(CloudsDrawn().size(), all_clouds - 16);

    auto& fog = Find<FogOfWarManager>("Fog/Clouds");
    fog._terrain = {Vec3(0), {25, 0, 21}};
    fog._padding_between_terrain_edge = {1, 0, 1};
    fog.Setup();
    // 400 over the grid, 84 in four columns of 21 and 21 in the row make 505. The grid counts in
    // full although a section is open, and the other 105 are the border fog.
    EXPECT_EQ(std::ranges::count(fog.object().children(), true, &SceneObject::active), 20 * 20 + 4 * 21 + 21)
        << "three columns on the left, one on the right, and a row below";
    EXPECT_EQ(fog.border_fog().size(), 4u * 21 + 21);

    auto& sheet = SceneObject::New("Sheet").Add<MeshRenderer>();
    auto& scroller = sheet.object().Add<FogOfWarScroller>();
    scroller.fog_scrollers = {{{0.2f, 0.4f}, sheet, {}, true}};
    sheet.object().Add<FogController>()._mesh_renderer = sheet;
    RunSeconds(2.1);
    // Offset divided by speed is the time the sheet has been moving, about 2 after 2.1 seconds,
    // whatever the speed is set to.
    EXPECT_NEAR(sheet.own_material().offset().x / scroller.scrollSpeed.x, 2, 0.25f);
    EXPECT_NEAR(sheet.own_material().GetFloat("_Cutoff"), 0.39f, 0.01f);
    EXPECT_FLOAT_EQ(sheet.own_material().GetFloat("_PseudoTime"), 0.4f);
}

TEST_F(SectionsTest, AllCloudsDriftAndSwellAndHaveTheSameShapesAfterEachLoad) {
    auto shapes = [&] {
        std::vector<std::pair<const Mesh*, float>> all;
        for (MeshRenderer* part : Find("Fog/Clouds").GetAllBelow<MeshRenderer>())
            all.emplace_back(part->mesh(), part->object().local_scale().y);
        // Sorted, as the shapes must match after a load but the order in which the parts are found
        // need not. It also means that unequal meshes at the two ends prove there is more than
        // one.
        std::ranges::sort(all);
        return all;
    };
    const auto first = shapes();
    EXPECT_NE(first.front().first, first.back().first);
    Restart();
    EXPECT_TRUE(shapes() == first);

    const std::vector<const Material*> clouds = CloudsDrawn();
    // The clouds share one material, so moving it moves them all and the first entry can stand for
    // the rest below. On an empty list at(0) throws instead of reading past the end.
    ASSERT_EQ(std::ranges::count(clouds, clouds.at(0)), std::ssize(clouds));
    const MaterialValues before = clouds[0]->values();
    Play(1.5);
    EXPECT_GT(clouds[0]->offset().x, before.offset.x);
    EXPECT_GT(clouds[0]->values().pseudo_time, before.pseudo_time);
    EXPECT_NE(clouds[0]->values().cutoff, before.cutoff);
}

TEST_F(SectionsTest, ASignWithASkinWearsThatOfTheWorldsTilesOrElseItsOwn) {
    for (auto [world, model] : {std::pair<WorldContainer*, const char*>{current_world, "cell"}, {nullptr, "soil"}}) {
        auto& sign = SceneObject::New("Skinned sign").Add<GridSectionForSaleSection>();
        sign._sign_object = sign.object();
        sign._current_world = world;
        sign._skin_controller = sign.object().Add<SkinController>();
        sign._skin_controller->_skin_manager = Assets::Get<SkinManager>("skins_plots");
        // The sign picks its model in this frame, so its fields have to be filled in before: a
        // world leads to the cell model, none to the soil.
        RunFrame();
        const MeshRenderer* shown = sign.object().GetBelow<MeshRenderer>();
        EXPECT_EQ(shown ? shown->mesh() : nullptr, &Models::Get(model));
    }
}

}  // namespace
