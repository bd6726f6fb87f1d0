// The board of the real game: taking and giving back cells, light, highlights, and which map a world gets.
#include "buildings/buildable_object.h"
#include "engine/data/text_assets.h"
#include "engine/device/files.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/world_sprite.h"
#include "framework/garden_layers.h"
#include "framework/object_pools.h"
#include "gridmap/editor_tile.h"
#include "gridmap/generation/generation_methods.h"
#include "gridmap/generation/map_initializer.h"
#include "gridmap/panels/tile_panels.h"
#include "gridmap/snapping.h"
#include "gridmap/tile_grid_manager.h"
#include "gridmap/tile_highlights.h"
#include "input/interaction_mode.h"
#include "inventory/inventory_requests.h"
#include "inventory/item_uses.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "persistence/scrambler.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/wiring.h"
#include "support/garden_test.h"
#include "ui/widgets/buttons.h"
#include "worlds/worlds.h"

namespace {

using enum TileHighlightState;

struct BoardTest : GardenTest {
    void SetUp() override {
        GardenTest::SetUp();
        // Takes the buildings the garden starts with off the board and puts them to sleep, so that
        // the cells a test uses are not held by them.
        for (BuildableObject* building : active_buildings->value) {
            board().RemoveObjectAcrossTiles(building->object());
            building->object().SetActive(false);
        }
    }

    static TileGridManager& board() { return *tile_grid_manager; }
    static Vec3 At(int x, int y) { return board().grid().CoordToPosition(x, y); }
    static EditorTile& Cell(int x, int y) { return *board().editor_tiles()[{x, y}]; }
    // Of the first section, where no tree stands.
    static void Light(std::vector<Coord> cells) {
        // With zero for both times the cell has its model at once, which the highlight test needs
        // because it looks below the model without letting time pass.
        for (Coord cell : cells)
            board().SetTileAsLit(cell, 0, 0);
    }
    // The kinds in the first section by their first letters, from its row 8 on. '.' is free and lit, '-' unlit.
    static std::string Middle() {
        std::string text;
        for (int y = 8; y < 12; ++y) {
            text += text.empty() ? "" : " ";
            for (int x = 8; x < 12; ++x) {
                const Tile* kind = tile_grid->GetTileAtCoord({x, y});
                // Compares the shared kind objects themselves; the name is read for kinds that are
                // neither free nor empty.
                text += kind == tile_explored ? '.' : kind == tile_empty ? '-' : kind->Name()[0];
            }
        }
        return text;
    }
    // Asleep until the test has set it up.
    template <class T>
    static T& New(std::string name = "Under test") {
        SceneObject& object = SceneObject::New(std::move(name));
        object.SetActive(false);
        return Put<T>(object);
    }
    // Puts plain JSON into the form in which the game stores its files, so the tests can write
    // maps as readable text.
    static std::string Scrambled(std::string json) { return EncryptorDecryptor::EncryptDecrypt(std::move(json)); }
};

TEST_F(BoardTest, FootprintsTakeAndGiveBackTheirOwnCells) {
    Light({{8, 8}, {9, 8}, {10, 8}, {8, 9}, {9, 9}, {10, 9}});
    // Covers two cells each way from (8, 9) towards higher numbers. Row 10 is not lit, and
    // PlaceTile takes it all the same.
    EXPECT_TRUE(board().PlaceTile(At(8, 9), 2, 2, tile_flora));
    // Would need (9, 8) and (9, 9), and the second is taken. Nothing is written then: (9, 8) is
    // still a dot in the text below.
    EXPECT_FALSE(board().PlaceTile(At(9, 8), 1, 2, tile_seed));
    EXPECT_EQ(Middle(), "...- FF.- FF-- ----");
    // The kind is noted on the cell the footprint starts from; the other cells of it show as taken
    // in tile_grid alone.
    EXPECT_EQ(Cell(8, 9).type, tile_flora);
    EXPECT_EQ(Cell(9, 9).type, tile_explored);
    // A footprint without width covers no cells, so nothing can be in its way, even on a taken
    // cell.
    EXPECT_TRUE(board().IsLocationBuildable(At(8, 9), 0, 1));
    // The board is 20 cells wide, so a second cell from 19 would lie outside.
    EXPECT_FALSE(board().IsLocationBuildable(Coord(19, 19), 2, 1));
    // Changes the cell only if it holds the first kind. Seed is not there, so this fails, and the
    // reverse call succeeds.
    EXPECT_FALSE(board().ReplaceTileOfTypeAWithTypeB(tile_seed, tile_flora, At(8, 9)));
    EXPECT_TRUE(board().ReplaceTileOfTypeAWithTypeB(tile_flora, tile_seed, At(8, 9)));
    // Clears one kind within the area: the S from the replacement stays, while former flora cells
    // go back to lit or unlit, as each was before.
    board().RemoveTileType(At(8, 8), 4, 4, tile_flora);
    EXPECT_EQ(Middle(), "...- S..- ---- ----");
    board().RemoveTileType(At(8, 9), 1, 1, tile_seed);

    // Two cells wide: it may move onto its own cells, but not into the dark.
    const Vec3 half(2, 1, 2), house(-2, 0, -2);
    auto& shape = SceneObject::New("House").Add<BoxCollider>();
    shape.SetSize(2.0f * half);
    EXPECT_TRUE(board().PlaceObjectAcrossTiles(tile_tower, &shape, house));
    // One cell further in z would need row 10, which is unlit. The house must stay where it is
    // after such a refusal, or the next move would not start from there.
    EXPECT_FALSE(board().MoveTile(house, half, house + Vec3(0, 0, 2), tile_tower));
    // The target overlaps column 9, which the house itself holds; its own cells must not count as
    // taken.
    EXPECT_TRUE(board().MoveTile(house, half, house + Vec3(2, 0, 0), tile_tower));
    EXPECT_EQ(Middle(), ".TT- .TT- ---- ----");
    const CellGrid<bool> valid = board().GetValidBuildLocations(At(9, 8));
    // The answers are for the starting cell of the two-wide house. From (10, 8) it would need
    // column 11, which is dark, while from (8, 8) it would use lit cells or its own.
    EXPECT_TRUE(valid[Coord(9, 8)] && !valid[Coord(10, 8)] && valid[Coord(8, 8)]);
    // The search for places must leave the board as it found it, with the house still entered.
    EXPECT_EQ(Middle(), ".TT- .TT- ---- ----");
    board().RemoveObjectAcrossTiles(half, house + Vec3(2, 0, 0));

    // Three cells wide: its lower cells count too.
    Light({{9, 10}, {10, 10}, {11, 10}, {11, 9}, {11, 8}});
    shape.SetSize({6, 1, 6});
    shape.object().SetPosition(At(9, 9));
    // Around (10, 9) the nine cells are all lit. Around (9, 9) they include (8, 10), which was
    // left out above.
    EXPECT_TRUE(board().IsIlluminated(&shape, At(10, 9)));
    EXPECT_FALSE(board().IsIlluminated(&shape, At(9, 9)));
    // Placing does not ask for light, so whoever calls it has to check that beforehand.
    EXPECT_TRUE(board().PlaceObjectAcrossTiles(tile_tower, &shape, At(9, 9)));
    EXPECT_EQ(Middle(), "TTT. TTT. TTT. ----");
    // The event carries the object alone, so its cells are worked out from where it stands. That
    // is why the shape was moved to (9, 9) first. The unlit corner comes back as unlit.
    remove_object_across_tiles->Raise("test", &shape.object());
    EXPECT_EQ(Middle(), ".... .... -... ----");

    const Snapping& snapping = *Snapping::Instance();
    // An object one cell wide goes to the middle of a cell, at odd numbers, and keeps its height.
    // One of two cells goes to a border between cells, at even numbers: 1.3 to 2 and -0.9 to 0.
    EXPECT_EQ(snapping.SnapToGrid({0.3f, 5, -2.3f}, Vec3(2)), Vec3(1, 5, -3));
    EXPECT_EQ(snapping.SnapToGrid({1.3f, 0, -0.9f}, Vec3(4)), Vec3(2, 0, 0));
    // Far outside, x is held at 19, the middle of the last column.
    EXPECT_EQ(snapping.SnapToGrid({99, 0, 99}, Vec3(2)), Vec3(19, 0, 99));
}

TEST_F(BoardTest, ACellPopsUpWhenItIsLitAndOnlyAFreeOneTakesTaps) {
    EditorTile& cell = Cell(9, 9);
    EXPECT_FALSE(cell.model || cell.collider()->enabled());
    board().SetTileAsLit({9, 9}, 0.5f, 0.25f);
    // A cell outside the board is ignored, so callers may light an area without cutting it at the
    // edge.
    board().SetTileAsLit({20, 0}, 0, 0);  // outside
    // The collider is on as soon as the cell is lit, before its model has risen.
    EXPECT_TRUE(board().IsIlluminated({9, 9}) && cell.collider()->enabled());
    EXPECT_EQ(cell.object().layer(), kCellsLayer);

    // Taking the cell must not stop its rise, but it has to switch the collider off again.
    board().PlaceTile(At(9, 9), 1, 1, tile_flora);  // while it is still buried
    Play(0.6);
    EXPECT_LT(cell.object().position().y, -5);
    Play(1.5);
    ASSERT_TRUE(cell.model && cell.model->awake());
    // Risen fully, the top of the model is level with the ground at height 0.
    EXPECT_NEAR(cell.model->GetBelow<MeshRenderer>()->bounds().Max().y, 0, 1e-4);
    EXPECT_FALSE(cell.collider()->enabled());
}

TEST_F(BoardTest, ABoardThatIsBuiltAnewIsDarkAndFindsItsTreesAgain) {
    // A copy, since the grid itself is about to be emptied and filled again.
    const CellGrid<Tile*> before = tile_grid->tiles_combined();
    Light({{9, 9}});
    auto& controller = *Scenes::Find<TileGridController>();
    controller.SetupObstacles();
    // 20 by 20 cells and no more, so those of the old board are gone and not left beside the new
    // ones.
    EXPECT_EQ(board().parent()->ChildCount(), 400);
    EXPECT_FALSE(board().IsIlluminated({9, 9}) || Cell(9, 9).model);
    // Right after the rebuilding the obstacles are not entered yet; the routine below looks for
    // them and restores the same contents.
    EXPECT_FALSE(tile_grid->tiles_combined() == before);
    // Kept in a variable so that the test can wait for its end instead of guessing how long it
    // takes.
    const Routine search = controller.StartRoutine(board().CheckAllTilesRoutine());
    RunUntil([&] { return search.HasEnded(); }, 1);
    EXPECT_TRUE(tile_grid->tiles_combined() == before);

    controller.SetTileHighlight(std::pair(At(9, 9), HighlightState::ValidSelection));
    EXPECT_EQ(line_renderer_highlight_manager->StateOf(Cell(9, 9).object()), HighlightState::ValidSelection);
    EXPECT_TRUE(Complaints().starts_with("Game Event instances should be moved"));

    auto& plain = New<MapInitializerAuto>();
    plain._pathfinder = dijkstras_pathfinder;
    plain._grid_sequence = Assets::Get<Datas>("meadow");
    plain._generation_method = generation_methods->Value()[0];
    plain.object().SetActive(true);
    RunFrame();
    // The key is made of the seed, 0 here, and the name of the generation method.
    EXPECT_EQ(map_sequence_data->key(), "0_simple_grid_generation");
}

TEST_F(BoardTest, HighlightsAreRememberedAndClearedTogether) {
    Light({{9, 9}, {9, 10}});
    // Looks the sprite up afresh with each call, because highlights make it appear and vanish. It
    // needs a cell that is lit, as others have no model.
    auto glow = [](int x, int y) { return Cell(x, y).model->GetBelow<WorldSprite>(); };
    TileGridHighlightManager& highlights = *tile_grid_highlight_manager;
    int cleared = 0;
    highlights.on_turn_off_highlights.Add([&] { ++cleared; });

    // This state only recolours a frame that is already shown. Cell (9, 10) has none, so it gets
    // none and is not remembered either, while (9, 9) turns red further down.
    highlights.SetTileHighlight(Coord(9, 10), InvalidForMergeSelection, false);
    EXPECT_FALSE(glow(9, 10));
    // The cell outside the board is skipped, which leaves one remembered.
    highlights.SetTileHighlights(std::vector<Coord>{{9, 9}, {-1, 0}}, MergeSelectedValid, true);
    EXPECT_EQ(highlights.highlighted_tiles().size(), 1u);
    EXPECT_EQ(glow(9, 9)->sprite()->name(), "cell_marked");
    highlights.SetTileHighlight(At(9, 9), InvalidForMergeSelection, false);
    // The new colour is not there at once, so some time has to pass before it is compared.
    Play(0.2);
    EXPECT_EQ(glow(9, 9)->color(), (Color{1, 0, 0, 1}));
    highlights.TurnOffAllHighlights(false);
    EXPECT_FALSE(glow(9, 9));
    EXPECT_EQ(cleared, 1);

    // Another mode ends them, but the tutorial's goes on pulsing.
    highlights.SetTileHighlight(9, 9, Selected, false);
    Cell(9, 10).SetTutorialHighlightActive(true);
    // A change of mode ends the ordinary highlight without anybody calling for it.
    current_interaction_mode->SetDefaultMode();
    EXPECT_FALSE(glow(9, 9));
    // Two full rounds from invisible to visible show that the pulse repeats and has survived the
    // change of mode.
    for (int pulse = 0; pulse < 2; ++pulse) {
        RunUntil([&] { return glow(9, 10)->color().a == 0; }, 1);
        RunUntil([&] { return glow(9, 10)->color().a == 1; }, 1);
    }
}

struct CellFramesTest : EngineTest {};

TEST_F(CellFramesTest, TakeTheirColoursAndCanBeFilled) {
    auto& frame = SceneObject::New("Frame").Add<OutlineController>();
    frame._grid_outline = frame.object().Add<WorldSprite>();
    frame._filled_in = SceneObject::New("Fill").Add<WorldSprite>();
    auto& colours = frame.object().Add<TileOutlineManager>();
    colours._sprite_renderer = frame._grid_outline;
    colours._active = Color::Hex(0x00FF00);
    // Colours both sprites, but the outline belongs to the manager, which sets its own inactive
    // colour by the end of the first frame. Just the filling stays red.
    frame.SetColor(Color::Hex(0xFF0000));
    RunFrame();
    EXPECT_EQ(frame._filled_in->color(), Color::Hex(0xFF0000));
    EXPECT_EQ(frame._grid_outline->color(), colours._inactive);
    colours.SetActive(true);
    EXPECT_EQ(frame._grid_outline->color(), colours._active);
    for (bool is_filled : {true, false}) {
        frame.SetFillActive(is_filled);
        // Filling and outline take turns: exactly one of them is enabled.
        EXPECT_EQ(frame._filled_in->enabled(), is_filled);
        EXPECT_NE(frame._grid_outline->enabled(), is_filled);
    }
}

TEST_F(BoardTest, PanelsListWhatIsOutlinedAndOfferToTill) {
    static const Template kRow("Row", [](SceneObject& row) {
        Pieces::Pairing(row.Add<Rectangle>().At(Spot::kCenter, {300, 56}));
    });
    // Both panels sit on this one sleeping object, so all fields of either can be set before they
    // wake together.
    auto& status = New<TileGridHighlightStatusPanel>();
    Rectangle& screen = ScreenCanvas::New("Screen", &status.object());
    Rectangle& card = screen.New("Outlined").At(Spot::kCenter, {600, 300});
    status._canvas_group_controller = Pieces::Panel(card);
    status._close_button = Look::RoundButton(card.New("Close").At(Spot::kTopRight, {104, 104}), "close");
    status._highlighted_category_info_pooler = card.Add<ObjectPoolerUI>();
    status._highlighted_category_info_pooler->Setup(&kRow, &card.object());

    auto& tilling = Put<TileInteractionPanel>(status.object());
    Rectangle& offer = screen.New("Till").At(Spot::kTop, {300, 120}, {0, 400});
    tilling._button = Look::Button(offer, "Dig");
    tilling._canvas_group_controller = Pieces::Panel(offer);
    tilling._spawn_tilled_land = Assets::Create<GameEventData>("till");
    tilling._deselect_tile = Assets::Create<GameEvent>("let_go");
    tilling._show_inventory_panel_contextual_with_item_type = Assets::Create<GameEventData>("offer");
    tilling._inventory_item_use_type = Assets::Find<ItemUseType>("use_on_cell");
    status.object().SetActive(true);
    Play(0.1);

    line_renderer_highlight_manager->SetHighlight(Cell(9, 9).object(), *Cell(9, 9).collider(),
                                                  HighlightState::ValidSelection, false);
    line_renderer_highlight_manager->ShowHighlightStatusPanel({{"Daisies", nullptr}});
    // The second list replaces the first instead of adding to it, so the card reads "Tulips"
    // alone.
    line_renderer_highlight_manager->ShowHighlightStatusPanel({{"Tulips", nullptr}});
    tilling._canvas_group_controller->Show();
    Play(0.3);
    EXPECT_EQ(Read("Outlined"), "Tulips");
    // Closing the panel also ends the outlines it was describing, not just its own display.
    Tap("Outlined/Close");
    EXPECT_EQ(line_renderer_highlight_manager->StateOf(Cell(9, 9).object()), HighlightState::Off);

    // Empties the record of raised events, so that what follows comes from the tilling panel.
    Raised();
    tilling.Show(Cell(9, 9).object());
    Tap("Till");
    const std::string raised = Raised();
    // Showing the panel raises the offer. The button then raises the tilling before letting go of
    // the cell, and that order is part of the check.
    EXPECT_TRUE(raised.starts_with("offer") && raised.find("till let_go") != raised.npos) << raised;
}

// The Meadow with maps of the test's own.
struct MapFilesTest : BoardTest {
    // Deliberately empty: the game may not start before the test has listed its maps, so each test
    // calls Start() itself.
    void SetUp() override {}
    void Start() override {
        GameTest::Start();
        auto& listed = Assets::Get<WorldData>("world_1")->gameplay_data->maps;
        // Replaces the maps of the world before the garden is loaded, since one of them is chosen
        // while it opens.
        listed.clear();
        for (TextAsset& map : maps)
            listed.push_back(&map);
        grid_sequences->Value().push_back(Assets::Create<Datas>("growing"));
        Datas& growing = *grid_sequences->Value().back();
        growing.key = "growing";
        // Two stages: the ordinary 20 by 20 cells, then 22 by 22 with cells of the same width. A
        // map names this sequence by its key, so it has to be registered before that map is
        // loaded.
        growing.value = {Assets::Get<GridSizeData>("meadow_size"), Assets::Create<GridSizeData>("larger")};
        growing.value[1]->_grid_size = {22, 22};
        growing.value[1]->_tile_scalar = 2;
        RunUntil([] { return es_final->has_completed(); });
        Play(4);
    }
    static MapSeedData Map(int seed, std::string sizes = "meadow") {
        return {.seed = seed,
                .pathfinder_key = "dijkstras_pathfinder",
                .grid_sequence_key = sizes,
                .generation_method_key = "simple_grid_generation"};
    }
    // The asset is named by the map's key, for instance "1_simple_grid_generation", and holds the
    // JSON in its stored form.
    void List(const MapSeedData& map) { maps.emplace_back(map.key(), Scrambled(Json::Write(map))); }

    // A deque, because the world is given pointers to these elements, and adding at either end of
    // a deque does not move the existing ones. A vector could move them all.
    std::deque<TextAsset> maps;
};

TEST_F(MapFilesTest, AWorldKeepsItsMapAndTakesNewOnesInOrder) {
    for (int seed : {1, 2, 3})
        List(Map(seed));
    Start();
    EXPECT_EQ(map_sequence_data->seed(), 1);
    // A seed in the save picks the map of the next start. It is used up by that: afterwards the
    // entry reads 0, while the map itself stays.
    save_current_world->data->ints.Set("world_seed", 3);
    Restart();
    EXPECT_EQ(map_sequence_data->seed(), 3);
    EXPECT_EQ(save_current_world->data->ints.Get("world_seed"), 0);

    auto& initializer = *Scenes::Find<MapInitializer>();
    // Asking again must not move on to another map, as the world already has one.
    initializer.SetMap();
    EXPECT_EQ(map_sequence_data->seed(), 3);
    // The maps take turns as listed: the whole key of the second, then the first letter of the
    // third.
    EXPECT_EQ(initializer.DetermineNextMap() + initializer.DetermineNextMap().substr(0, 1),
              "2_simple_grid_generation3");
    // With the list used up the choice may vary, so it is tried twenty times. The map with seed 3,
    // which the world already has, must not come up.
    for (int choice = 0; choice < 20; ++choice)
        EXPECT_NE(initializer.DetermineNextMap(), "3_simple_grid_generation");

    // Searching twice adds the found map once: three listed ones and one new make four.
    for (int i = 0; i < 2; ++i)
        initializer.FindNewMaps();
    const auto& listed = current_world->Value()->gameplay_data->maps;
    ASSERT_EQ(listed.size(), 4u);
    EXPECT_EQ(listed.back()->name(), "1101_simple_grid_generation");

    initializer.InitializeMapFromFile("hollow/2202_simple_grid_generation.json");
    EXPECT_EQ(map_sequence_data->seed(), 2202);
    // A name that leads out of the folder of maps is refused with a complaint. A folder below it,
    // as in the call before, is fine.
    initializer.InitializeMapFromFile("../Translations/map");
    EXPECT_EQ(Complaints(), "\"../Translations/map\" is no name of a map");
}

TEST_F(MapFilesTest, WhatIsWrongInAMapIsNamedAndTheGardenStillOpens) {
    MapSeedData map = Map(1101);
    // Cells are numbered along y first, so 0 is (0, 0) and 1 is (0, 1). An unknown kind is named
    // and skipped, and the entry after it is still applied.
    map.tile_modifications_dictionary = {{0, "Lava"}, {1, "Obstacle"}};
    List(map);
    Start();
    EXPECT_EQ(Complaints(), "The map has \"Lava\" at (0, 0), which is no tile kind");
    EXPECT_EQ(tile_grid->GetTileAtCoord({0, 0}), tile_empty);
    EXPECT_EQ(tile_grid->GetTileAtCoord({0, 1}), tile_obstacle);

    const Coord spawn = tile_grid->spawn_point();
    // Put in front, so it is the first in the list at the next start. Its seed is a text where a
    // number belongs, and the complaint names that field.
    maps.emplace_front(map.key(), Scrambled(R"({"seed": "many"})"));
    Restart();
    EXPECT_TRUE(Complaints().starts_with("The map 1101_simple_grid_generation is damaged: seed"));
    // The same starting point as before shows that a damaged file does not change the garden the
    // player gets.
    EXPECT_EQ(tile_grid->spawn_point(), spawn);

    // Its own key is "1101_c", made from its contents, and the complaints use that and not the
    // name it is listed under.
    const MapSeedData strange{
        .seed = 1101, .pathfinder_key = "a", .grid_sequence_key = "b", .generation_method_key = "c"};
    maps.emplace_front(map.key(), Scrambled(Json::Write(strange)));
    Restart();
    EXPECT_EQ(Complaints(),
              "The map 1101_c names \"c\", which is not among the generation_methods; "
              "The map 1101_c names \"a\", which is not among the pathfinders; "
              "The map 1101_c names \"b\", which is not among the grid_sequences");
    // Each unknown name falls back to a usable default by itself, here the ordinary size, so the
    // garden still opens.
    EXPECT_EQ(tile_grid->grid()->name(), "meadow_size");
    EXPECT_EQ(tile_grid->spawn_point(), spawn);
}

TEST_F(MapFilesTest, AMapGrowsStageByStageAndRemembersHowFar) {
    List(Map(1101, "growing"));
    Start();
    auto& zoom = New<GridMapZoomManager>();
    zoom._set_zoom_min = Assets::Create<GameEventData>("nearest");
    zoom._set_zoom_max = Assets::Create<GameEventData>("farthest");
    // Only the larger size has zoom limits. The first call below therefore raises nothing, or the
    // record would start with "nearest".
    zoom._grid_zoom_pairings = {{Assets::Get<GridSizeData>("larger"), 10, 50}};
    auto* stages = Scenes::Find<MapSequenceManager>();
    Raised();
    zoom.UpdateZoomBasedOnGridSize();
    stages->AdvanceMapSequence();
    zoom.UpdateZoomBasedOnGridSize();
    const std::string raised = Raised();
    // Others are warned and selections dropped before the grid is changed; on_map_stage follows
    // once the new grid is there.
    EXPECT_TRUE(raised.starts_with("grid_size_changing_alert deselect_all")) << raised;
    EXPECT_TRUE(raised.ends_with("grid_generated on_map_stage nearest farthest")) << raised;
    stages->AdvanceMapSequence();
    EXPECT_EQ(Raised().find("grid_generated"), std::string::npos);  // it was the last
    // A stage below zero counts as the first, so the board has 20 columns again.
    stages->GoToStage(-5);
    EXPECT_EQ(board().grid().grid_size().x, 20);

    Restart();
    // 22 although the first stage was shown last: the save keeps the furthest stage reached, not
    // the one being looked at.
    EXPECT_EQ(board().editor_tiles().width(), 22);
    // Looked up again, because the restart has replaced the scene and the old pointer with it.
    stages = Scenes::Find<MapSequenceManager>();
    stages->GoBack();
    // Already at the first stage, a further step back stays at 0.
    stages->GoBack();
    EXPECT_EQ(stages->current_stage_index(), 0);
}

}  // namespace
