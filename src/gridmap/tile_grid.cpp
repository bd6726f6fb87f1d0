/*
 * Keeps the two layers of the current map and the combined one in step. Initialize must come
 * first, since it gives the layers their size. SetTiles then brings in the map's kinds, and
 * PlaceTileAtLocation changes the upper layer cell by cell, combining each cell again at once.
 */
#include "gridmap/tile_grid.h"

#include "framework/loggers.h"

ASSET_CLASS(TileGrid);

void TileGrid::Initialize(GridSizeData* grid, Vec3 offset) {
    _grid = grid;
    _grid->Initialize(offset);
    ResetTiles();
}

void TileGrid::ResetTiles() {
    _tiles = _tiles_towers = _tiles_combined = {_grid->grid_size().x, _grid->grid_size().y, _empty_tile};
}

void TileGrid::SetTiles(CellGrid<Tile*> n_tiles, Vec3 tile_size) {
    // Drops all that was placed on the last map, so that only the new kinds are combined below.
    Initialize(_grid, _grid->offset());
    _tiles = std::move(n_tiles);
    _grid->tile_size = tile_size;
    UpdateTilesCombined();
}

void TileGrid::UpdateTilesCombined() {
    _tiles_combined.ForEachCell([&](Coord cell) { Combine(cell); });
}

void TileGrid::Combine(Coord cell) {
    // Placing _empty_tile thus uncovers the map's own kind again.
    _tiles_combined[cell] = _tiles_towers[cell] == _empty_tile ? _tiles[cell] : _tiles_towers[cell];
}

CellGrid<std::string> TileGrid::GetStringTiles() const {
    CellGrid<std::string> names(_tiles.width(), _tiles.height());
    // In a grid 5 wide, cell (2, 3) takes name 3 * 5 + 2 = 17. A list shorter than the grid
    // throws.
    names.ForEachCell([&](Coord cell) { names[cell] = _string_tiles_1d.at(size_t(cell.y * names.width() + cell.x)); });
    return names;
}

void TileGrid::PlaceTileAtLocation(Tile* tile, Coord bottom_left_coord, int tile_width, int tile_depth) {
    for (int x = 0; x < tile_width; ++x)
        for (int y = 0; y < tile_depth; ++y)
            if (Coord cell(bottom_left_coord.x + x, bottom_left_coord.y + y); IsTileInBounds(cell)) {
                _tiles_towers[cell] = tile;
                Combine(cell);
            }
}

Tile* TileGrid::GetTileAtPosition(Vec3 position) const {
    return _grid ? GetTileAtCoord(_grid->PositionToCoord(position)) : nullptr;
}

bool TileGrid::IsBuildable(Coord coord) const {
    const Tile* kind = GetTileAtCoord(coord);
    return kind && kind->Buildable();
}

bool TileGrid::IsPassable(Coord coord) const {
    const Tile* kind = GetTileAtCoord(coord);
    return kind && kind->Passable();
}

void TileGrid::Fields(FieldList& field) {
    field.Optional("_logger", _logger);
    field("_empty_tile", _empty_tile);
}
