// What lies on each cell of the current map, in two layers: the map's own kinds, and over them what has been placed.
#pragma once

#include <string>
#include <vector>

#include "gridmap/grid_size.h"
#include "gridmap/tile.h"

class DebugLogger;

class TileGrid : public Asset {
public:
    DebugLogger* _logger = nullptr;
    Tile* _empty_tile = nullptr;  // in the upper layer: nothing is placed here
    Coord spawn_offset;

    // None before the first map.
    GridSizeData* grid() const { return _grid; }
    const CellGrid<Tile*>& tiles() const { return _tiles; }
    const CellGrid<Tile*>& tiles_towers() const { return _tiles_towers; }
    // What is placed, else the map's own. All questions are answered from this.
    const CellGrid<Tile*>& tiles_combined() const { return _tiles_combined; }
    Coord spawn_point() const { return _spawn_point; }
    void SetSpawnPoint(Coord spawn_point) { _spawn_point = spawn_point; }

    void Initialize(GridSizeData* grid, Vec3 offset);
    void ResetTiles();
    void SetTiles(CellGrid<Tile*> n_tiles, Vec3 tile_size);
    void UpdateTilesCombined();
    // The names of the map's kinds, row by row.
    void SetStringTiles(std::vector<std::string> string_tiles_1d) { _string_tiles_1d = std::move(string_tiles_1d); }
    CellGrid<std::string> GetStringTiles() const;

    // Cells outside the grid are left out.
    void PlaceTileAtLocation(Tile* tile, Coord bottom_left_coord, int tile_width = 1, int tile_depth = 1);

    // Outside the grid: none, or false.
    bool IsTileInBounds(Coord coord) const { return _tiles_combined.Contains(coord); }
    Tile* GetTileAtCoord(Coord coord) const { return _tiles_combined.At(coord); }
    Tile* GetTileAtPosition(Vec3 position) const;
    bool IsTileType(const Tile* tile, Coord coord) const { return tile && GetTileAtCoord(coord) == tile; }
    bool IsBuildable(Coord coord) const;
    bool IsPassable(Coord coord) const;

    void Fields(FieldList& field) override;

private:
    void Combine(Coord cell);

    CellGrid<Tile*> _tiles;
    CellGrid<Tile*> _tiles_towers;
    CellGrid<Tile*> _tiles_combined;
    std::vector<std::string> _string_tiles_1d;
    Coord _spawn_point;
    GridSizeData* _grid = nullptr;
};
