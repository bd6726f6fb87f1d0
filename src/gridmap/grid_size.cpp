/*
 * Converts between cells and world positions for a grid that is centred on the origin and shifted
 * by an offset in cells. Both directions use the same shift, so the middle of a cell leads back to
 * that cell. The list of coords is made only by the initializers.
 */
#include "gridmap/grid_size.h"

#include "engine/core/rounding.h"

ASSET_CLASS(GridSizeData);
ASSET_CLASS(Datas);

void GridSizeData::Initialize(Int2 grid_size) {
    // Goes on with the default argument, which sets the offset back to 0.
    _grid_size = grid_size;
    Initialize();
}

void GridSizeData::Initialize(Vec3 offset) {
    _offset = offset;
    _all_tile_coords = GenerateCoords();
}

std::vector<Coord> GridSizeData::GenerateCoords() const {
    std::vector<Coord> coords;
    for (int x = 0; x < _grid_size.x; ++x)
        for (int y = 0; y < _grid_size.y; ++y)
            coords.emplace_back(x, y);
    return coords;
}

Vec3 GridSizeData::CoordToPosition(int x, int y) const {
    auto along = [&](int cell, int cells, float offset) {
        // With 4 cells of width 1 and no offset, cell 0 lies at -1.5 and cell 3 at 1.5.
        return (offset + 0.5f - float(cells) / 2 + float(cell)) * tile_scalar();
    };
    return {along(x, _grid_size.x, _offset.x), 0, along(y, _grid_size.y, _offset.y)};
}

Coord GridSizeData::PositionToCoord(Vec3 position) const {
    constexpr float kToLowerCell = 0.001f;
    auto along = [&](float place, int cells, float offset) {
        // In the same grid, position 0 is the border of cells 1 and 2: 1.5 would round to 2, but
        // 1.499 gives 1.
        return ToInt(RoundHalfAway(double(place / tile_scalar() + float(cells) * 0.5f - 0.5f - offset - kToLowerCell)));
    };
    return {along(position.x, _grid_size.x, _offset.x), along(position.z, _grid_size.y, _offset.y)};
}

int GridSizeData::FootprintStep() const {
    // At least 1, or the loops over a footprint would never end.
    return std::max(ToInt(tile_scalar()), 1);
}

Vec3 GridSizeData::FootprintSize(Vec3 extents) const {
    const float step = float(FootprintStep());
    return {step * std::ceil(extents.x), 1, step * std::ceil(extents.z)};
}

std::vector<Vec3> GridSizeData::FootprintPoints(Vec3 position, Vec3 extents) const {
    const Vec3 size = FootprintSize(extents);
    // With cells of width 1, a half size of 1.5 gives two points, 0.5 to either side of the
    // middle.
    const Vec3 first(position.x - (size.x * 0.5f - 0.5f), position.y, position.z - (size.z * 0.5f - 0.5f));
    std::vector<Vec3> points;
    for (int dx = 0; float(dx) < size.x; dx += FootprintStep())
        for (int dz = 0; float(dz) < size.z; dz += FootprintStep())
            points.push_back(first + Vec3(dx, 0, dz));
    return points;
}

std::vector<Coord> GridSizeData::PositionAndBoundsToCoords(Vec3 position, const Box& bounds) const {
    std::vector<Coord> cells;
    for (Vec3 point : FootprintPoints(position, bounds.half))
        cells.push_back(PositionToCoord(point));
    return cells;
}

Box GridSizeData::GetBounds() const {
    const Vec3 half_cell(tile_scalar() / 2, 999, tile_scalar() / 2);
    return Box::Between(CoordToPosition(0, 0) - half_cell, CoordToPosition(_grid_size - 1) + half_cell);
}

void GridSizeData::Fields(FieldList& field) {
    field("_grid_size", _grid_size);
    field("_tile_scalar", _tile_scalar);
    field("_tile_size", _tile_size);
}

void Datas::Fields(FieldList& field) {
    field("key", key);
    field("value", value);
}
