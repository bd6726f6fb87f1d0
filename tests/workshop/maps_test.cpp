// Trying seeds for maps, and editing their cells.
#include "buildings/buildable_object.h"
#include "gridmap/generation/generation_methods.h"
#include "gridmap/tile_grid_manager.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/gridmap.h"
#include "scenes/wiring.h"
#include "support/garden_test.h"
#include "workshop/maps/map_tools.h"
#include "workshop/maps/tile_settings.h"
#include "workshop/trial_garden_test.h"

namespace {

struct MapCommandsTest : TrialGardenTest {
    // Reads the file that the commands write, named after the seed in the folder of its maps. The
    // result is empty if there is no such map, which is how a test shows that nothing was kept.
    std::optional<MapSeedData> Map(const std::string& folder, int seed) const {
        return MapFiles::Read(Format("{0}texts/Maps/{1}/{2}_simple_grid_generation.json", content, folder, seed));
    }
};

TEST_F(MapCommandsTest, ASeedIsKeptOnlyWhenToldAndOverwritesOnlyWhenToldThatToo) {
    // Two tries from 2201 on look at 2201 and 2202, and without --write neither is saved.
    EXPECT_EQ(Run({"map-seed", "--world", "world_2", "--seed", "2201", "--tries", "2"}), 0) << messages;
    EXPECT_TRUE(Says("\n2201 ") && Says("\n2202 ")) << out;
    EXPECT_FALSE(Map("hollow", 2201));

    // There is a map 2202 already, so --write alone is refused and the old one keeps its obstacle
    // share of 0.
    std::vector<std::string> words{
        "map-seed", "--world", "world_2", "--seed", "2202", "--tiles", "Obstacle=.25,Target=.3", "--write"};
    EXPECT_EQ(Run(words), 1);
    EXPECT_TRUE(Says("This will overwrite")) << messages;
    EXPECT_EQ(Map("hollow", 2202)->obstacle_percent, 0);
    words.push_back("--overwrite");
    EXPECT_EQ(Run(words), 0) << messages;
    MapSeedData map = *Map("hollow", 2202);
    // The command line takes percent and the file holds fractions, so .25 becomes 0.0025 and .3
    // becomes 0.003.
    EXPECT_FLOAT_EQ(map.obstacle_percent, 0.0025f);
    EXPECT_FLOAT_EQ(map.tile_fill_dictionary["Target"], 0.003f);
    EXPECT_EQ(map.grid_sequence_key, "hollow");
}

TEST_F(MapCommandsTest, AWorldWithoutMapsGetsItsFirst) {
    // With 1101 off the list the meadow has no map left, and seed 6 becomes its first.
    Edit("assets/worlds/meadow.json", R"("Maps/meadow/1101_simple_grid_generation")", "");
    EXPECT_EQ(Run({"map-seed", "--seed", "6", "--sizes", "meadow", "--write"}), 0) << messages;
    EXPECT_TRUE(Says("Players get it once")) << out;
    EXPECT_EQ(Map("meadow", 6).value().count_of_waypoints, 1);
}

TEST_F(MapCommandsTest, OnlyTheClickedCellsOfAStageBecomeEdits) {
    // A second size gives the map a stage 1. Its 22 by 22 cells count from 0 to 21, so 21:21 is
    // the last of them.
    Edit("assets/gridmap/maps.json", R"(["meadow_size"]},)",
         R"(["meadow_size", "larger"]}, "larger": {"class": "GridSizeData", "_grid_size": [22, 22]},)");
    const std::string picture = content + "map.png";
    EXPECT_EQ(Run({"map", "--click", "9:9", "--picture", picture}), 0) << messages;
    EXPECT_TRUE(Says(" 1  Obstacle") && Says("tree") && Files::FileExists(picture)) << out;
    // The click was shown and drawn, but without --write the map keeps no edit.
    EXPECT_TRUE(Map("meadow", 1101)->tile_modifications_dictionary.empty());

    Run({"map", "--stage", "1", "--click", "21:21", "--write", "--anyway"});
    EXPECT_TRUE(Says("\n 21 ")) << out << messages;
    EXPECT_EQ(Run({"map", "--click", "0:3", "--write"}), 0) << messages;
    const GridModifications edits = Map("meadow", 1101)->tile_modifications_dictionary;
    // One edit comes from each written run: the second run kept that of the first, and no cell
    // that wasn't clicked was added.
    EXPECT_EQ(edits.size(), 2u);
    // Edits are kept under the number of their cell, which is 3 for 0:3.
    EXPECT_TRUE(edits.Contains(3));
}

TEST_F(MapCommandsTest, AFileGoesToPlainTextAndBackAndNothingWrongIsWritten) {
    // The printed text is saved, edited and handed back, so the 4 below shows that the map was
    // written from it.
    EXPECT_EQ(Run({"map-file"}), 0);
    Write("plain.json", out);
    Edit("plain.json", R"("spawn_offset":0)", R"("spawn_offset":4)");
    EXPECT_EQ(Run({"map-file", "--from", content + "plain.json", "--write"}), 0) << messages;
    EXPECT_EQ(Map("meadow", 1101)->spawn_offset, 4);

    // This is read after the good write, so the comparison at the end concerns only the refused
    // calls.
    const std::string file = "texts/Maps/meadow/1101_simple_grid_generation.json", before = Read(file);
    Write("texts/Maps/meadow/copy.json", before);
    // The copy is made before the name of the world is spoilt in plain.json, so each file has one
    // fault: one is all obstacles, the other names an unknown world.
    Write("blocked.json", Read("plain.json"));
    Edit("blocked.json", R"("obstacle_percent":0)", R"("obstacle_percent":1)");
    Edit("plain.json", R"("meadow")", R"("moor")");
    // Status 1 is for a request that is understood but refused, 2 for one that can't be carried
    // out as worded. Where the good cell 0:3 is clicked together with a bad one, not even the good
    // one may be written.
    const struct {
        std::vector<std::string> words;
        int status;
        std::string says;
    } kCases[] = {
        {{"map-file", "--from", content + "plain.json", "--write"}, 1, "moor"},
        {{"map-file", "--from", content + "blocked.json", "--write"}, 1, "--anyway"},
        {{"map-seed", "--seed", "1101", "--tiles", "Obstacle=100", "--write", "--overwrite"}, 1, "--anyway"},
        {{"map", "--click", "10:10", "--write"}, 1, "--anyway"},  // where the first house is to stand
        {{"map", "--map", "copy", "--click", "0:3", "--write"}, 2, "called after its seed"},
        {{"map", "--click", "0:3,5:19", "--write"}, 1, "leaves the Spawn at (5, 19) alone"},
        {{"map", "--click", "0:3,20:0", "--write"}, 2, "no cell (20, 0)"},
        {{"map", "--stage", "1"}, 2, "last stage of this map is 0"},
        {{"map", "--map", "../hollow/x"}, 2, "no name of a map"},
        {{"map-seed", "--tiles", "Obstacle=101"}, 2, "from 0 to 100"},
    };
    for (const auto& [words, status, says] : kCases) {
        EXPECT_EQ(Run(words), status) << says;
        EXPECT_TRUE(Says(says)) << messages;
    }
    EXPECT_EQ(Read(file), before);
}

struct MapToolsTest : GardenTest {
    static TileGridManager& board() { return *tile_grid_manager; }
    static EditorTile& Cell(int x, int y) { return *board().editor_tiles()[{x, y}]; }
    // Asleep until the test has set it up.
    template <class T>
    static T& New() {
        SceneObject& object = SceneObject::New("Under test");
        object.SetActive(false);
        return Put<T>(object);
    }
};

TEST_F(MapToolsTest, ADesignerWritesAMapAndEditsItsCells) {
    // The buildings are taken off their tiles first, so that they don't stand in the way of the
    // edits.
    for (BuildableObject* building : active_buildings->value)
        board().RemoveObjectAcrossTiles(building->object());
    Assets::Load(ContentFolder() + "workshop");
    auto* mode = Assets::Create<SharedString>("mode");
    mode->SetValue("edit_obstacles");
    // All cells share one mode string, so setting it to edit_obstacles serves the whole board once
    // each cell has called SetEditMode.
    for (EditorTile* cell : board().parent()->GetAllBelow<EditorTile>()) {
        cell->_edit_modes = Assets::All<EditorTileMode>();
        cell->_current_edit_mode = mode;
        cell->SetEditMode();
    }
    // Maps go to the test's data folder from here on, not to the content's own.
    map_file_path->SetValue(Files::DataFolder() + "/maps");
    const std::string file = map_file_path->Value() + "/1101_simple_grid_generation.json";
    // The fields are filled while the object sleeps, and it is woken only when the last is set, so
    // the creator doesn't start half set up.
    auto& creator = New<MapSeedCreator>();
    creator._json_map_seed_created = nullptr;
    creator._seed = 1101;
    creator._pathfinder = dijkstras_pathfinder;
    creator._grid_sequence = Assets::Get<Datas>("meadow");
    creator._generation_method = generation_methods->Value()[0];
    creator.object().SetActive(true);
    creator.CreateMapSeedData();
    Play(0.5);
    // Creating the map data writes no file yet; that takes the tap on the button.
    EXPECT_FALSE(Files::FileExists(file));
    Tap("Overwrite Map");
    ASSERT_EQ(MapFiles::Read(file).value().spawn_offset, 2);

    auto& editor = New<MapSequenceEditor>();
    editor._current_directory = Assets::Create<SharedString>("folder");
    editor._edits_made_since_last_save = Assets::Create<GameEvent>("edited");
    editor._editor_tiles_holder = board().parent();
    editor.SetupEditorTiles();
    // In this mode UpdateType switches a cell over: obstacles are cleared here, and 0:3 below,
    // being free, becomes one.
    for (Coord cell : board().grid().all_tile_coords())
        if (Cell(cell.x, cell.y).type == tile_obstacle)
            Cell(cell.x, cell.y).UpdateType();  // no trees
    Cell(0, 3).UpdateType();
    Cell(tile_grid->spawn_point().x, tile_grid->spawn_point().y).UpdateType();  // not for this mode
    editor.SaveEditsTemporarily();
    // The switched cell 0:3 is the only edit. The spawn cell was updated too, but this mode leaves
    // it as it is.
    EXPECT_EQ(map_sequence_data->GetGridModifications(), (GridModifications{{3, "Obstacle"}}));
    // Resetting empties the shared modifications but not the tiles, which is why SaveEdits can
    // still write the obstacle to the file afterwards.
    editor.ResetTileModifications();
    EXPECT_TRUE(map_sequence_data->GetGridModifications().empty());
    editor.SaveEdits();
    EXPECT_EQ(MapFiles::Read(file)->tile_modifications_dictionary, (GridModifications{{3, "Obstacle"}}));
}

TEST_F(MapToolsTest, AShareFollowsItsSliderAndItsText) {
    SceneObject& scene = SceneObject::New("Settings");
    // The scene sleeps until the panel has its fields, and the short play after waking lets them
    // start before they are read.
    scene.SetActive(false);
    const MapTileSettingsUI& panel = AddTileSettings(scene, {{"Target", 0.125f}, {"Obstacle", 0}});
    scene.SetActive(true);
    Play(0.5);
    MapTileTypeSettingsField& field = *panel._tile_settings_fields[0];
    TextInput& percent = *field._percentage_input_field;
    EXPECT_EQ(percent.text(), "12.5");
    // The slider holds a share from 0 to 1 and the text shows percent: 0.005 becomes .5 without a
    // leading zero, while 0 itself is still written.
    for (const auto& [share, text] : {std::pair(0.005f, ".5"), {0.f, "0"}, {1.f, "100"}}) {
        field._percentage_slider->SetValue(share);
        EXPECT_EQ(percent.text(), text);
    }
    percent.SetText("40");
    // A minus sign alone is no number, so the share stays at the 0.4 that came from 40.
    percent.SetText("-");
    EXPECT_FLOAT_EQ(field.value(), 0.4f);
    Tap("Tile settings/Close");
    EXPECT_FALSE(panel._canvas_group_controller->is_active());
}

}  // namespace
