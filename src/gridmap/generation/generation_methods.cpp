/*
 * Turns a map's seed into its stages, each a grid of cells with a kind and a key. Generator looks
 * up what the map names, has the method make the first stage and grow it once for each further
 * size, and then raises its event. Growing works on the cells, the spawn and the key count left by
 * the stage before, so the calls must run in order on one method object. Each stage shuffles its
 * coordinates by the seed and deals them out in turn, so the order and number of draws decide the
 * map.
 */
#include "gridmap/generation/generation_methods.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/rounding.h"
#include "framework/event_channels.h"
#include "framework/random_helpers.h"
#include "worlds/worlds.h"

ASSET_CLASS(GridGenerationMethod);
ASSET_CLASS(SimpleGridGenerationMethod);
ASSET_CLASS(SharedPathfinders);
ASSET_CLASS(SharedGridMapDatas);
ASSET_CLASS(SharedGenerationMethods);

namespace {

Tile* Needed(const TilesByName& tile_types, std::string_view name) {
    Tile* kind = tile_types.Find(name);
    if (!kind)
        throw AssetError(Format("No map can be generated without the tile kind \"{0}\"", name));
    return kind;
}

template <class T>
T& Named(const SharedAssetList<T>& list, const std::string& key, const MapSeedData& map,
         const std::string& second_choice = {}) {
    const std::vector<T*>& assets = list.Value();
    if (auto found = std::ranges::find(assets, key, &T::key); found != assets.end())
        return **found;
    // The warning comes even when the second choice is found. With neither name in the list its
    // first asset serves, and at(0) throws if the list is empty.
    Log::Warning(Format("The map {0} names \"{1}\", which is not among the {2}", map.key(), key, &list));
    const auto found = std::ranges::find(assets, second_choice, &T::key);
    return found != assets.end() ? **found : *assets.at(0);
}

}  // namespace

Coord OutwardFromRim(Coord cell, Int2 grid_size, int amount) {
    // Rows are asked first, which decides the corners. On a 5 by 5 grid with amount 2, (0, 4)
    // gives (0, 2), (4, 2) gives (2, 0), and (2, 2) gives no step.
    if (cell.y == grid_size.y - 1)
        return {0, amount};
    if (cell.y == 0)
        return {0, -amount};
    if (cell.x == 0)
        return {-amount, 0};
    return {cell.x == grid_size.x - 1 ? amount : 0, 0};
}

void GridGenerationMethod::GenerateRandomTileGrid(int seed, GridSizeData& grid, const TilesByName& tile_types,
                                                  MapSequenceData& map_sequence_data, Pathfinder* pathfinder,
                                                  int spawn_offset_amount, int num_waypoints, float obstacle_percent,
                                                  GridModifications grid_modifications) {
    const MapSeedData map{.seed = seed,
                          .count_of_waypoints = num_waypoints,
                          .spawn_offset = spawn_offset_amount,
                          .obstacle_percent = obstacle_percent,
                          .tile_modifications_dictionary = std::move(grid_modifications)};
    GenerateRandomTileGrid(map, grid, tile_types, map_sequence_data, pathfinder);
}

void GridGenerationMethod::IncreaseTileGridSize(int seed, GridSizeData& grid, const TilesByName& tile_types,
                                                float obstacle_percent) {
    IncreaseTileGridSize({.seed = seed, .obstacle_percent = obstacle_percent}, grid, tile_types);
}

void GridGenerationMethod::Fields(FieldList& field) {
    field("key", key);
}

void SimpleGridGenerationMethod::GenerateRandomTileGrid(const MapSeedData& map_seed_data, GridSizeData& grid,
                                                        const TilesByName& tile_types,
                                                        MapSequenceData& map_sequence_data, Pathfinder* pathfinder) {
    if (grid.grid_size().x <= 0 || grid.grid_size().y <= 0)
        throw AssetError(grid.name() + " has no cells");
    _random = SeededRandom(map_seed_data.seed);
    _current_grid = &grid;
    _map_sequence_data = &map_sequence_data;

    Tile* empty = Needed(tile_types, TileNames::kEmpty);
    _tiles = {grid.grid_size().x, grid.grid_size().y};
    _tile_count = 0;
    // Keys count up from 0 in the order of the visit. The designer's edits name cells by these
    // keys, so another order would move the edits.
    _tiles.ForEachCell([&](Coord cell) { _tiles[cell] = {empty, _tile_count++}; });
    grid.Initialize();
    Shuffle(map_seed_data.seed);
    PlaceWaypoints(map_seed_data.count_of_waypoints, Needed(tile_types, TileNames::kTarget), pathfinder);
    PlaceSpawn(Needed(tile_types, TileNames::kSpawn));
    GenerateTiles(map_seed_data, tile_types, empty);

    // This clears the stages of the map before, so it goes ahead of AddMapStage. The stage gets a
    // copy of _tiles, which later stages go on changing.
    map_sequence_data.InitializeMapSequenceData(
        OutwardFromRim(_spawn_point, grid.grid_size(), map_seed_data.spawn_offset), map_seed_data.seed,
        map_seed_data.tile_modifications_dictionary, this);
    map_sequence_data.AddMapStage(_tiles, Vec3(0), &grid, _spawn_point);
}

void SimpleGridGenerationMethod::IncreaseTileGridSize(const MapSeedData& map_seed_data, GridSizeData& grid,
                                                      const TilesByName& tile_types) {
    const Int2 added = grid.grid_size() - _current_grid->grid_size();
    if (added.x < 0 || added.y < 0)
        throw AssetError(Format("A map can't grow from {0} to {1}", _current_grid, &grid));
    Int2 start;
    start.x = DrawCellsBefore(added.x, _spawn_point.x, _tiles.width());
    start.y = DrawCellsBefore(added.y, _spawn_point.y, _tiles.height());
    _spawn_point = {_spawn_point.x + start.x, _spawn_point.y + start.y};
    // The new cells get a kind of their own for now, so that GenerateTiles fills them alone and
    // leaves the earlier stage's cells as they were.
    Tile* new_empty = Needed(tile_types, TileNames::kNewEmpty);
    Grow(grid.grid_size(), start, new_empty);

    // The old cells keep their places in the world.
    grid.Initialize(Vec3(Vec2(added) * 0.5f - Vec2(start), 0) + _current_grid->offset());
    // Replaced only now, as the offset above builds on the former grid's. Of two added columns, 0,
    // 1 or 2 placed before the old ones shift it by 1, 0 or -1.
    _current_grid = &grid;
    Shuffle(map_seed_data.seed);
    GenerateTiles(map_seed_data, tile_types, new_empty);
    _tiles.ForEachCell([&, empty = Needed(tile_types, TileNames::kEmpty)](Coord cell) {
        if (_tiles[cell].type == new_empty)
            _tiles[cell].type = empty;
    });
    _map_sequence_data->AddMapStage(_tiles, grid.offset(), &grid, _spawn_point);
}

void SimpleGridGenerationMethod::Shuffle(int seed) {
    _shuffledTileCoords = _current_grid->all_tile_coords();
    RandomExtensions::ShuffleArray(_shuffledTileCoords, seed);
    _next_coord = 0;
}

Coord SimpleGridGenerationMethod::GetRandomCoord() {
    return _shuffledTileCoords[_next_coord++ % _shuffledTileCoords.size()];
}

void SimpleGridGenerationMethod::PlaceWaypoints(int count, Tile* target, Pathfinder* pathfinder) {
    _waypoints.clear();
    // No more than there are cells, so no coordinate is drawn twice here.
    for (int i = 0; i < std::min(count, cell_count()); ++i) {
        Waypoint& waypoint = _waypoints.emplace_back(GetRandomCoord());
        waypoint.Set(pathfinder);
        _tiles[waypoint.position].type = target;
    }
    // Linked only when all are in the vector: while it grows it may move them, and pointers set
    // earlier would dangle.
    for (size_t i = 1; i < _waypoints.size(); ++i) {
        _waypoints[i - 1]._next_waypoint = &_waypoints[i];
        _waypoints[i]._previous_waypoint = &_waypoints[i - 1];
    }
}

void SimpleGridGenerationMethod::PlaceSpawn(Tile* spawn) {
    // This ends because a grid with cells has a rim, and the draws go round through all
    // coordinates. Those passed over are used up.
    do
        _spawn_point = GetRandomCoord();
    while (OutwardFromRim(_spawn_point, _current_grid->grid_size(), 1) == Coord());
    _tiles[_spawn_point].type = spawn;
}

// How many of the new columns or rows go before the old ones. The spawn stays on its rim.
int SimpleGridGenerationMethod::DrawCellsBefore(int added, int spawn, int old_size) {
    int before = 0;
    // The draw is made even where the spawn decides, so the number of draws depends only on the
    // growth. A spawn at the last place puts all new cells before it: 4 of 5 with 2 added becomes
    // 6 of 7. At 0 in a wider grid they all go behind, and elsewhere each is a coin toss.
    for (int i = 0; i < added; ++i)
        if (const bool drawn = _random.Next(0, 2) > 0; (spawn != 0 && drawn) || spawn == old_size - 1)
            ++before;
    return before;
}

void SimpleGridGenerationMethod::Grow(Int2 size, Int2 start, Tile* new_kind) {
    GeneratedCells grown(size.x, size.y);
    // Old cells take their keys along, so an edit follows its cell to its new place.
    _tiles.ForEachCell([&](Coord cell) { grown[{cell.x + start.x, cell.y + start.y}] = _tiles[cell]; });

    // A corner is made twice, and uses up two keys.
    auto add_bands = [&](Int2 from, Int2 below) {
        for (int x = from.x; x < below.x; ++x)
            for (int y = 0; y < size.y; ++y)
                grown[{x, y}] = {new_kind, _tile_count++};
        for (int y = from.y; y < below.y; ++y)
            for (int x = 0; x < size.x; ++x)
                grown[{x, y}] = {new_kind, _tile_count++};
    };
    // When a first stage of 2 by 2 grows to 4 by 4 with start (1, 1), each call makes a column and
    // a row of 4. So 16 keys go to 12 new cells, and the next key rises from 4 to 20.
    add_bands(Int2(0), start);
    add_bands(start + Int2(_tiles.width(), _tiles.height()), size);
    _tiles = std::move(grown);
}

void SimpleGridGenerationMethod::GenerateTiles(const MapSeedData& map_seed_data, const TilesByName& tile_types,
                                               Tile* empty) {
    for (const auto& [kind_name, share] : map_seed_data.tile_fill_dictionary)
        if (Tile* kind = tile_types.Find(kind_name))
            GenerateTileType(kind, empty, share);
        else
            Log::Warning(
                Format("The map {0} is filled with \"{1}\", which is no tile kind", map_seed_data.key(), kind_name));
    // Obstacles come last and get what the other kinds leave. Their kind must exist even for a
    // share of 0.
    GenerateObstacles(Needed(tile_types, TileNames::kObstacle), empty, map_seed_data.obstacle_percent);
}

void SimpleGridGenerationMethod::GenerateTileType(Tile* tile_to_generate, Tile* tile_to_replace, float percent_fill) {
    if (percent_fill > float(Count(tile_to_replace)) / float(cell_count()))
        Log::Warning(Format("[{0}] There are not enough {1} tiles to fill for {2}", this, tile_to_replace->Name(),
                            tile_to_generate->Name()),
                     this);
    Scatter(tile_to_generate, tile_to_replace, percent_fill);
}

void SimpleGridGenerationMethod::Scatter(Tile* kind, Tile* replaced, float share) {
    // The share is of the whole grid, and cells already of this kind count. A share of 0.2 makes 5
    // of 25 cells; grown to 35 cells it wants 7 and adds 2.
    const int wanted = ToInt(float(cell_count()) * std::min(share, 1.0f));
    for (int placed = Count(kind); placed < wanted; ++placed) {
        // This draw is thrown away, yet it moves the list on by one and so decides which cells
        // come next.
        GetRandomCoord();
        // One round at most: after as many draws as there are cells each has been looked at, and
        // none is left to replace.
        for (int draws = 0; draws < cell_count(); ++draws)
            if (Tile*& there = _tiles[GetRandomCoord()].type; there == replaced) {
                there = kind;
                break;
            }
    }
}

int SimpleGridGenerationMethod::Count(const Tile* kind) const {
    int count = 0;
    _tiles.ForEachCell([&](Coord cell) { count += _tiles[cell].type == kind; });
    return count;
}

void Generator::GenerateGrid(const MapSeedData& map_seed_data) {
    const WorldData* world = _world_container ? _world_container->Value() : nullptr;
    auto& method = Named(*_generation_methods, map_seed_data.generation_method_key, map_seed_data);
    auto& pathfinder = Named(*_pathfinders, map_seed_data.pathfinder_key, map_seed_data);
    const auto& sizes = Named(*_grid_sequences, map_seed_data.grid_sequence_key, map_seed_data,
                              world ? world->gameplay_data->map_directory : "")
                            .value;
    const TilesByName& kinds = _tile_types->TileDictionary();
    method.GenerateRandomTileGrid(map_seed_data, *sizes.at(0), kinds, *_map_sequence_data, &pathfinder);
    for (size_t stage = 1; stage < sizes.size(); ++stage)
        method.IncreaseTileGridSize(map_seed_data, *sizes[stage], kinds);
    // Raised last, so that listeners find all stages. An exception on the way leaves it unraised.
    _map_sequence_ready->Raise(name());
}
