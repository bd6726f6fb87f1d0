// Maps without a garden around them: their geometry, their generation, and the ways across them.
#include "engine/data/json.h"
#include "gridmap/generation/generation_methods.h"
#include "gridmap/tile_grid_manager.h"
#include "support/engine_test.h"

namespace {

// Generated maps go through Generate and are read back as text with Stage; drawn ones go through
// Lay and are walked with Way. Both use the letters the constructor gives out, of which only '#'
// is impassable.
struct MapTest : EngineTest {
    MapTest() {
        for (auto [letter, name] : {std::pair{'.', "Empty"},
                                    {'n', "NewEmpty"},
                                    {'S', "Spawn"},
                                    {'T', "Target"},
                                    {'#', "Obstacle"},
                                    {'w', "Water"}}) {
            Tile* kind = kinds[letter] = Assets::Create<Tile>(name);
            kind->_name = name;
            kind->_passable = letter != '#';
            catalogue._tile_list.push_back(kind);
        }
        grid._empty_tile = kinds['.'];
    }
    ~MapTest() override { Assets::Forget(); }

    static GridSizeData& Size(int width, int height, float scalar = 1) {
        auto& size = *Assets::Create<GridSizeData>(Format("size {0} {1} {2}", width, height, scalar));
        size._tile_scalar = scalar;
        size.Initialize(Int2(width, height));
        return size;
    }
    // The first size makes the map, each further one grows it by a stage. Growing is not handed
    // the sequence, yet its stage turns up there, so the first call has to come first and sizes
    // must not be empty.
    void Generate(const MapSeedData& map, std::vector<GridSizeData*> sizes) {
        method.GenerateRandomTileGrid(map, *sizes[0], catalogue.TileDictionary(), sequence, nullptr);
        for (size_t stage = 1; stage < sizes.size(); ++stage)
            method.IncreaseTileGridSize(map, *sizes[stage], catalogue.TileDictionary());
    }
    // The rows from y = 0 on.
    std::string Stage(int stage, bool keys = false) {
        const GeneratedCells& cells = *sequence.GetTileGridForStage(stage);
        std::string text;
        for (int y = 0; y < cells.height(); ++y) {
            text += y ? "/" : "";
            for (int x = 0; x < cells.width(); ++x)
                for (auto [letter, kind] : kinds)
                    if (kind == cells[{x, y}].type)
                        text += keys ? Format("{0}{1}", x ? " " : "", cells[{x, y}].key) : std::string(1, letter);
        }
        return text;
    }
    // A blank is free, but unlit.
    void Lay(std::vector<std::string> rows) {
        // The first row sets the width, so the others must be as long. Letters have to be known to
        // the constructor, as kinds[] would add a null kind for a new one.
        const int width = int(rows[0].size()), height = int(rows.size());
        CellGrid<Tile*> cells(width, height);
        lit = {width, height};
        cells.ForEachCell([&](Coord cell) {
            const char letter = rows[size_t(cell.y)][size_t(cell.x)];
            cells[cell] = kinds[letter == ' ' ? '.' : letter];
            lit[cell] = letter != ' ';
        });
        size.Initialize(Int2(width, height));
        grid.Initialize(&size, Vec3(0));
        grid.SetTiles(cells, {1, 0, 1});
    }
    static std::string Way(const PathMap& paths, Coord from) {
        // The start is left out and each stop is x, then y. An empty text means that no step leads
        // on.
        std::string way;
        for (auto cell = paths.Next(from); cell; cell = paths.Next(*cell))
            way += Format("{0}{1} ", cell->x, cell->y);
        return way;
    }

    std::map<char, Tile*> kinds;
    TileObjects catalogue;
    SimpleGridGenerationMethod& method = *Assets::Create<SimpleGridGenerationMethod>("simple");
    MapSequenceData sequence;
    GridSizeData size;
    TileGrid grid;
    CellGrid<bool> lit;
};

TEST_F(MapTest, CellsAndPlacesConvertBothWays) {
    EXPECT_EQ(Coord(1, 1).Hash(), 9017);
    for (float scalar : {-1.0f, 0.5f, 2.0f}) {
        GridSizeData& size = Size(5, 4, scalar);
        size.Initialize(Vec3(1.5f, -2, 0));
        for (Coord cell : size.all_tile_coords())
            EXPECT_EQ(size.PositionToCoord(size.CoordToPosition(cell)), cell);
    }
    // A scalar of 0 counts as 1: four columns lie at -1.5, -0.5, 0.5 and 1.5, two rows at -0.5 and
    // 0.5.
    const GridSizeData& plain = Size(4, 2, 0);
    EXPECT_EQ(plain.CoordToPosition(0, 1), Vec3(-1.5f, 0, 0.5f));
    // x = 0 is halfway between columns 1 and 2 and goes to 1. z = -1.2 is 0.7 before row 0 and
    // gives -1, so the result is not clamped to the grid.
    EXPECT_EQ(plain.PositionToCoord({0, 7, -1.2f}), Coord(1, -1));  // a border, and outside
    EXPECT_EQ(plain.GetBounds(), (Box{Vec3(0), {2, 999, 1}}));
    // Cells are 2 wide. The box spans x from 0.4 to 3.6, so columns 10 (0 to 2) and 11 (2 to 4),
    // and z from 0.1 to 1.9, within row 10.
    EXPECT_EQ(Size(20, 20, 2).PositionAndBoundsToCoords({2, 0, 1}, {{}, {1.6f, 1, 0.9f}}),
              (std::vector<Coord>{{10, 10}, {11, 10}}));
}

TEST_F(MapTest, ASeedAlwaysGivesTheSameCellsAndKeys) {
    GridSizeData &small = Size(4, 3), &large = Size(5, 4);
    // The second run uses the same sequence and must still find two stages: generating starts it
    // over instead of adding to it.
    for (int run = 0; run < 2; ++run) {
        Generate({.seed = 7,
                  .spawn_offset = 2,
                  .obstacle_percent = 0.25f,
                  .tile_modifications_dictionary = {{0, "Water"}, {12, "Water"}}},
                 {&small, &large});
        ASSERT_EQ(sequence.stage_count(), 2);
        // A quarter of 12 cells makes 3 obstacles. The first cell has key 0 but is not water here:
        // edits stay out of the generated cells.
        EXPECT_EQ(Stage(0), ".#.#/...S/...#");
        // Old cells keep keys 0 to 11, counted down the columns, and move by one column and one
        // row. New keys run from 12 down the left column, then along the top row, so the corner's
        // 12 gives way to 16.
        EXPECT_EQ(Stage(1, true), "16 17 18 19 20/13 0 3 6 9/14 1 4 7 10/15 2 5 8 11");
        const std::string grown = Stage(1);
        // A row is 5 letters and a slash, so row 1 starts at 6. Skipping the new first column
        // gives 7, 13 and 19, where the small map must reappear.
        EXPECT_EQ(grown.substr(7, 4) + grown.substr(13, 4) + grown.substr(19, 4), ".#.#...S...#");
        EXPECT_EQ(std::ranges::count(grown, '#'), 5);
        EXPECT_EQ(std::ranges::count(grown, 'n'), 0);
    }

    sequence.InitializeTileGrid(grid);
    EXPECT_EQ(grid.spawn_offset, Coord(2, 0));
    const Vec3 spawn = grid.grid()->CoordToPosition(grid.spawn_point());
    sequence.AdvanceTileGridToStage(grid, 1);
    sequence.AdvanceTileGridToStage(grid, 2);  // there is none
    EXPECT_EQ(grid.spawn_point(), Coord(4, 2));
    EXPECT_EQ(grid.grid()->CoordToPosition(grid.spawn_point()), spawn);
    EXPECT_EQ(grid.GetStringTiles()[Coord(1, 1)], "Water");  // the edit follows its cell
    EXPECT_NE(grid.GetStringTiles()[Coord(0, 0)], "Water");  // its first key was lost

    const std::string grown = Stage(1);
    method.GenerateRandomTileGrid(7, small, catalogue.TileDictionary(), sequence, nullptr, 2, 0, 0.25f, {});
    method.IncreaseTileGridSize(7, large, catalogue.TileDictionary(), 0.25f);
    EXPECT_EQ(Stage(1), grown) << "from loose numbers";
}

TEST_F(MapTest, FillsTakeWhatIsLeftAndSayWhenItIsTooLittle) {
    Generate({.seed = 7,
              .count_of_waypoints = 1,
              .tile_fill_dictionary = {{"Water", 0}, {"Lava", 0.5f}, {"Obstacle", 0.25f}}},
             {&Size(4, 3)});
    // Obstacle takes 0.25 of 12, so 3 cells; a share of 0 takes none, and the unknown kind is
    // reported without spoiling the rest.
    EXPECT_EQ(Stage(0), ".#.#/.T.S/...#");
    EXPECT_EQ(Complaints(), "The map 7_ is filled with \"Lava\", which is no tile kind");

    Generate({.seed = 7, .obstacle_percent = 0.5f, .tile_fill_dictionary = {{"Water", 1}}}, {&Size(4, 3, 2)});
    // Water asks for all 12 cells, but the spawn keeps one, so 11 are filled and the shortfall is
    // reported. No obstacle is left of the obstacle_percent.
    EXPECT_EQ(Stage(0), "wwww/wwwS/wwww");
    EXPECT_EQ(Complaints(), "[simple] There are not enough Empty tiles to fill for Water");
}

TEST_F(MapTest, WalkersKeepToLitGroundAndCutNoCorners) {
    struct Case {
        std::vector<std::string> rows;
        Coord to;
        const char *shortest, *smoothed, *flooded;  // from (0, 0)
    };
    // The shortest way may go diagonally, but not past an obstacle's corner, and needs lit cells.
    // Smoothing drops stops on a straight line. The flood takes no diagonals and ignores the
    // light. An obstacle can be the destination; one outside the map yields no way.
    const Case cases[] = {
        {{"...", "...", "..."}, {1, 1}, "11 ", "11 ", "01 11 "}, {{".#", "#."}, {1, 1}, "", "", ""},
        {{".#", ".."}, {1, 1}, "01 11 ", "01 11 ", "01 11 "},    {{". ."}, {2, 0}, "", "", "10 20 "},
        {{"..#"}, {2, 0}, "10 20 ", "10 20 ", "10 20 "},  // to a tree
        {{".", ".", "."}, {0, 2}, "01 02 ", "02 ", "01 02 "},    {{".."}, {5, 0}, "", "", ""},
    };
    DijkstrasPathfinder shortest;
    BreadthFirstSearchPathfinder flood;
    for (const Case& one : cases) {
        SCOPED_TRACE(testing::PrintToString(one.rows));
        Lay(one.rows);
        PathMap paths = shortest.FindPathsToDestination(grid.tiles_combined(), lit, one.to);
        EXPECT_EQ(Way(paths, {0, 0}), one.shortest);
        EXPECT_EQ(shortest.IsTraversableBetweenPoints(grid.tiles_combined(), lit, {0, 0}, one.to), *one.shortest != 0);
        // Smoothing changes paths in place, so the unsmoothed way has to be read before it.
        shortest.SmoothPathsBetweenPoints(paths, grid, lit, {0, 0}, one.to);
        EXPECT_EQ(Way(paths, {0, 0}), one.smoothed);
        EXPECT_EQ(Way(flood.FindPathsToDestination(grid.tiles_combined(), lit, one.to), {0, 0}), one.flooded);
    }

    // (2, 1) is reached only through the unlit (2, 0), since the diagonal from (1, 0) would cut
    // the corner of (1, 1).
    Lay({".. ", ".#."});
    EXPECT_FALSE(shortest.IsTraversable(grid.tiles_combined(), lit, {0, 0}));
    EXPECT_TRUE(flood.IsTraversable(grid.tiles_combined(), lit, {0, 0}));
}

TEST_F(MapTest, ShortcutsKeepClearOfObstacles) {
    DijkstrasPathfinder finder;
    size._tile_scalar = 2;
    // Open ground allows one straight line. With an obstacle at (2, 1) that line would be blocked,
    // so the walker passes it cell by cell along row 2 and only the end, from (3, 2) to (5, 2), is
    // shortened.
    for (auto [row, way] : {std::pair{"......", "52 "}, {"..#...", "12 22 32 52 "}}) {
        Lay({"......", row, "......", "......"});
        PathMap paths = finder.FindPathsToDestination(grid.tiles_combined(), lit, {5, 2});
        finder.SmoothPathsBetweenPoints(paths, grid, lit, {0, 1}, {5, 2});
        EXPECT_EQ(Way(paths, {0, 1}), way);
    }
}

TEST_F(MapTest, SizesInCellsAreWrittenToFilesAndACellKeepsItsValues) {
    Scalars sizes;
    sizes.tower_depth = 3;
    EXPECT_NE(Json::Write(sizes).find("\"tower_depth\":3"), std::string::npos) << Json::Write(sizes);
    auto& values = SceneObject::New("Cell").Add<TileValues>();
    values.Set({1, 2}, kinds['#']);
    EXPECT_TRUE(values.value == Vec2(1, 2) && values.type == kinds['#']);
}

TEST_F(MapTest, LanesRunBesideTheStraightRunsToAWaypoint) {
    Lay({"...", "##.", "##."});
    Waypoint waypoint(2, 2);
    waypoint.SetPathsToDestination(
        BreadthFirstSearchPathfinder().FindPathsToDestination(grid.tiles(), lit, waypoint.position));
    waypoint.UpdatePathfinding(grid.tiles());
    // Just the turn and the end remain as stops, while the distance below still counts cells: 2
    // across and 2 down.
    EXPECT_EQ(Way(waypoint.PathsToDestinationShort(), {0, 0}), "20 22 ");
    EXPECT_EQ(waypoint.GetDistanceToEnd(Lane(0, 1, grid, waypoint), {0, 0}), 4);
    // Cell (0, 0) is centred on (-1, 0, -1). The second of two lanes lies 0.25 towards -z while
    // the walk heads along +x, and 0.25 towards +x once it turns to +z, which is the same side of
    // the walker.
    EXPECT_EQ(Lane(1, 2, grid, waypoint).GetLanePosition({0, 0}), Vec3(-1, 0, -1.25f));
    EXPECT_EQ(Lane(1, 2, grid, waypoint).GetLanePosition({2, 1}), Vec3(1.25f, 0, 0));
}

}  // namespace
