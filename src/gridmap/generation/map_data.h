// A map is a few numbers in a file. From them the same cells are generated at each start, one stage for each size that
// the map can grow to.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "gridmap/tile_grid.h"

class GridGenerationMethod;

// The designer's changes to single cells: the name of a kind by the cell's key.
using GridModifications = OrderedMap<int, std::string>;

struct MapSeedData {
    int seed = 0;
    int count_of_waypoints = 0;
    int spawn_offset = 0;        // in cells, outward from the rim
    float obstacle_percent = 0;  // a share of all cells, from 0 to 1
    std::string pathfinder_key;
    std::string grid_sequence_key;
    std::string generation_method_key;
    GridModifications tile_modifications_dictionary;
    OrderedMap<std::string, float> tile_fill_dictionary;  // shares by the names of kinds, filled in this order

    // What its file is called.
    std::string key() const;

    void Fields(FieldList& field);
};

struct MapSequenceTileData {
    Tile* type = nullptr;
    int key = 0;  // stays with the cell however the map grows

    bool operator==(const MapSequenceTileData&) const = default;
};
using GeneratedCells = CellGrid<MapSequenceTileData>;

class MapStageData {
public:
    MapStageData(GeneratedCells tiles, Vec3 grid_offset, GridSizeData* grid_size, Coord spawn_point)
        : _spawn_point(spawn_point), _tiles(std::move(tiles)), _grid_offset(grid_offset), _grid_size(grid_size) {}

    const GeneratedCells& tiles() const { return _tiles; }
    void UpdateTiles(GeneratedCells tile_grid) { _tiles = std::move(tile_grid); }

    void InitializeTileGridForStage(TileGrid& tile_grid, const GridModifications& grid_modifications) const;
    // Row by row.
    static std::vector<std::string> GetTileGridAsStringArray(const GeneratedCells& tile_grid,
                                                             const GridModifications& grid_modification);

private:
    Coord _spawn_point;
    GeneratedCells _tiles;
    Vec3 _grid_offset;
    GridSizeData* _grid_size;
};

// The generated map of the current world.
class MapSequenceData : public Asset {
public:
    int seed() const { return _seed; }
    std::string key() const;
    int stage_count() const { return int(_map_stages.size()); }

    void InitializeMapSequenceData(Coord spawn_offset, int seed, GridModifications grid_modifications,
                                   GridGenerationMethod* generation_method);
    void AddMapStage(GeneratedCells tile_grid, Vec3 grid_offset, GridSizeData* grid_size, Coord spawn_point);

    void InitializeTileGrid(TileGrid& tile_grid) const;
    // A stage that it doesn't have does nothing, and gives none.
    void AdvanceTileGridToStage(TileGrid& tile_grid, int stage) const;
    const GeneratedCells* GetTileGridForStage(int stage) const;

    void UpdateGridModifications(GridModifications grid_modifications) {
        _grid_modifications = std::move(grid_modifications);
    }
    const GridModifications& GetGridModifications() const { return _grid_modifications; }

private:
    bool HasStage(int stage) const { return stage >= 0 && stage < stage_count(); }

    Coord _spawn_offset;
    std::vector<MapStageData> _map_stages;
    int _seed = 0;
    GridGenerationMethod* _generation_method = nullptr;
    GridModifications _grid_modifications;
};

// Map files are scrambled, and lie among the game's texts.
namespace MapFiles {

// The file of a path such as "Maps/meadow/1101_simple_grid_generation".
std::string OnDisk(const std::string& path);
// None, and a warning with its name, when it is damaged.
std::optional<MapSeedData> Parse(const std::string& name, const std::string& scrambled);
// Also none when there is no such file.
std::optional<MapSeedData> Read(const std::string& file);

}  // namespace MapFiles
