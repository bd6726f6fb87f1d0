// How large a map is, and where its cells lie in the world.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"
#include "gridmap/coord.h"

// One size of a map. Its middle is the world's, unless the map has grown more to one side than to the other.
class GridSizeData : public Asset {
public:
    Int2 _grid_size{0};
    float _tile_scalar = 1;  // the width of a cell in the world
    Vec3 _tile_size{0};
    Vec3 tile_size{0};  // the board sets it; its x is how far walkers keep from obstacles

    Int2 grid_size() const { return _grid_size; }
    float tile_scalar() const { return _tile_scalar > 0 ? _tile_scalar : 1; }
    // Column by column.
    const std::vector<Coord>& all_tile_coords() const { return _all_tile_coords; }
    // In cells: x along the world's x, y along its z.
    Vec3 offset() const { return _offset; }

    void Initialize(Int2 grid_size);
    void Initialize(Vec3 offset = Vec3(0));
    std::vector<Coord> GenerateCoords() const;

    // The middle of the cell, on the ground.
    Vec3 CoordToPosition(int x, int y) const;
    Vec3 CoordToPosition(Coord coord) const { return CoordToPosition(coord.x, coord.y); }
    // A border belongs to the lower cell. The cell may lie outside the grid.
    Coord PositionToCoord(Vec3 position) const;

    // A point in each cell under an object of these half sizes: a cell for each unit of them, or part of one.
    std::vector<Vec3> FootprintPoints(Vec3 position, Vec3 extents) const;
    Vec3 FootprintSize(Vec3 extents) const;
    std::vector<Coord> PositionAndBoundsToCoords(Vec3 position, const Box& bounds) const;
    // As high and deep as anything can be.
    Box GetBounds() const;

    void Fields(FieldList& field) override;

private:
    int FootprintStep() const;

    std::vector<Coord> _all_tile_coords;
    Vec3 _offset{0};
};

// The sizes through which a map grows, from the one that it starts with.
class Datas : public Asset {
public:
    std::string key;  // maps name it by this
    std::vector<GridSizeData*> value;

    void Fields(FieldList& field) override;
};
