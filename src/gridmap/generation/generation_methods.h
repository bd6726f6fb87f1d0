// How the cells of a map come from its seed. A seed must give the same map for ever, cell for cell and key for key:
// saves and the designer's edits count on it. So even draws that are thrown away have to stay.
#pragma once

#include "engine/core/seeded_random.h"
#include "engine/scene/component.h"
#include "framework/shared_collections.h"
#include "gridmap/generation/map_data.h"
#include "gridmap/waypoints.h"

class WorldContainer;

class GridGenerationMethod : public Asset {
public:
    std::string key;  // maps name it by this

    // Begins the map anew, with its first stage.
    virtual void GenerateRandomTileGrid(const MapSeedData& map_seed_data, GridSizeData& grid,
                                        const TilesByName& tile_types, MapSequenceData& map_sequence_data,
                                        Pathfinder* pathfinder) = 0;
    // Adds a stage: the cells so far, with new ones around them.
    virtual void IncreaseTileGridSize(const MapSeedData& map_seed_data, GridSizeData& grid,
                                      const TilesByName& tile_types) = 0;

    // The same for a map that fills nothing but obstacles.
    void GenerateRandomTileGrid(int seed, GridSizeData& grid, const TilesByName& tile_types,
                                MapSequenceData& map_sequence_data, Pathfinder* pathfinder, int spawn_offset_amount,
                                int num_waypoints, float obstacle_percent, GridModifications grid_modifications);
    void IncreaseTileGridSize(int seed, GridSizeData& grid, const TilesByName& tile_types, float obstacle_percent);

    void Fields(FieldList& field) override;
};

// Scatters the kinds evenly, and puts the spawn somewhere on the rim.
class SimpleGridGenerationMethod : public GridGenerationMethod {
public:
    using GridGenerationMethod::GenerateRandomTileGrid;
    using GridGenerationMethod::IncreaseTileGridSize;
    void GenerateRandomTileGrid(const MapSeedData& map_seed_data, GridSizeData& grid, const TilesByName& tile_types,
                                MapSequenceData& map_sequence_data, Pathfinder* pathfinder) override;
    void IncreaseTileGridSize(const MapSeedData& map_seed_data, GridSizeData& grid,
                              const TilesByName& tile_types) override;

    bool CheckWaypointTraversable(const Waypoint& waypoint, const CellGrid<Tile*>& tiles, Coord spawn_point) const {
        return waypoint.IsTraversable(tiles, spawn_point);
    }

private:
    void Shuffle(int seed);
    Coord GetRandomCoord();
    void PlaceWaypoints(int count, Tile* target, Pathfinder* pathfinder);
    void PlaceSpawn(Tile* spawn);
    int DrawCellsBefore(int added, int spawn, int old_size);
    void Grow(Int2 size, Int2 start, Tile* new_kind);

    void GenerateTiles(const MapSeedData& map_seed_data, const TilesByName& tile_types, Tile* empty);
    void GenerateTileType(Tile* tile_to_generate, Tile* tile_to_replace, float percent_fill);
    void GenerateObstacles(Tile* obstacle, Tile* empty, float obstacle_percent) {
        Scatter(obstacle, empty, obstacle_percent);
    }
    void Scatter(Tile* kind, Tile* replaced, float share);
    int Count(const Tile* kind) const;
    int cell_count() const { return int(_shuffledTileCoords.size()); }

    SeededRandom _random{0};  // only for the side on which it grows
    GridSizeData* _current_grid = nullptr;
    std::vector<Coord> _shuffledTileCoords;  // drawn round and round
    size_t _next_coord = 0;
    std::vector<Waypoint> _waypoints;
    MapSequenceData* _map_sequence_data = nullptr;
    GeneratedCells _tiles;
    Coord _spawn_point;
    int _tile_count = 0;  // the next cell's key
};

// The step by so many cells away from the grid; none for a cell that is not on the rim. A corner goes with its row.
Coord OutwardFromRim(Coord cell, Int2 grid_size, int amount);

class SharedPathfinders : public SharedAssetList<Pathfinder> {};
class SharedGridMapDatas : public SharedAssetList<Datas> {};
class SharedGenerationMethods : public SharedAssetList<GridGenerationMethod> {};

// Generates all stages of the map that it is sent.
class Generator : public Component {
public:
    TileObjects* _tile_types = nullptr;
    SharedPathfinders* _pathfinders = nullptr;
    SharedGridMapDatas* _grid_sequences = nullptr;
    SharedGenerationMethods* _generation_methods = nullptr;
    MapSequenceData* _map_sequence_data = nullptr;
    GameEvent* _map_sequence_ready = nullptr;
    WorldContainer* _world_container = nullptr;  // may be none
    DebugLogger* _logger = nullptr;
    NEEDS(_tile_types, _pathfinders, _grid_sequences, _generation_methods, _map_sequence_data, _map_sequence_ready);

    // A name that is unknown is a warning. The first of the list takes its place, or for the sizes those that are
    // called like the world's folder of maps.
    void GenerateGrid(const MapSeedData& map_seed_data);
};
