// How walkers find their way from cell to cell.
//
//     PathMap paths = _pathfinder->FindPathsToDestination(tile_grid->tiles_combined(), lit, destination);
//     _pathfinder->SmoothPathsBetweenPoints(paths, *tile_grid, lit, here, destination);
//     for (auto cell = paths.Next(here); cell; cell = paths.Next(*cell))
//         WalkTo(*cell);
#pragma once

#include <optional>
#include <string>

#include "engine/data/asset.h"
#include "gridmap/coord.h"

class Tile;
class TileGrid;

// For each cell from which a destination can be reached, the next one on the way. The destination itself has none.
class PathMap {
public:
    PathMap() = default;
    PathMap(int width, int height) : next_(width, height) {}

    std::optional<Coord> Next(Coord cell) const { return next_.At(cell); }
    bool Contains(Coord cell) const { return Next(cell).has_value(); }
    void Set(Coord cell, Coord next) { next_[cell] = next; }
    const CellGrid<std::optional<Coord>>& cells() const { return next_; }

    bool operator==(const PathMap&) const = default;

private:
    CellGrid<std::optional<Coord>> next_;
};

class Pathfinder : public Asset {
public:
    using Kinds = CellGrid<Tile*>;
    using Lit = CellGrid<bool>;

    std::string key;  // maps name it by this

    // The destination itself may be blocked or unlit. Nothing leads to one outside the grid.
    virtual PathMap FindPathsToDestination(const Kinds& tilesGrid, const Lit& illuminated_tiles, Coord destination) = 0;
    // Whether it can be reached from every cell on which one can walk.
    virtual bool IsTraversable(const Kinds& tilesGrid, const Lit& illuminated_tiles, Coord destination) = 0;
    virtual bool IsTraversableBetweenPoints(const Kinds& tilesGrid, const Lit& illuminated_tiles, Coord start,
                                            Coord destination) = 0;
    // Lets the way from the start cut straight across cells wherever that keeps clear of obstacles.
    virtual void SmoothPathsBetweenPoints(PathMap& pathsToDestination, const TileGrid& tile_grid,
                                          const Lit& illuminated_tiles, Coord start, Coord end);

    // How many cells the last search reached, with the destination.
    int accessible_tile_count() const { return _accessible_tile_count; }

    void Fields(FieldList& field) override;

protected:
    int _accessible_tile_count = 0;
};

// Straight steps only, also over unlit ground.
class BreadthFirstSearchPathfinder : public Pathfinder {
public:
    PathMap FindPathsToDestination(const Kinds& tilesGrid, const Lit& illuminated_tiles, Coord destination) override;
    bool IsTraversable(const Kinds& tilesGrid, const Lit& illuminated_tiles, Coord destination) override;
    // Throws: this kind can't tell.
    bool IsTraversableBetweenPoints(const Kinds&, const Lit&, Coord, Coord) override;
};

// The shortest way over lit ground, with diagonal steps that cut no corner.
class DijkstrasPathfinder : public Pathfinder {
public:
    PathMap FindPathsToDestination(const Kinds& tilesGrid, const Lit& illuminated_tiles, Coord destination) override;
    bool IsTraversable(const Kinds& tilesGrid, const Lit& illuminated_tiles, Coord destination) override;
    bool IsTraversableBetweenPoints(const Kinds& tilesGrid, const Lit& illuminated_tiles, Coord start,
                                    Coord destination) override;
    void SmoothPathsBetweenPoints(PathMap& pathsToDestination, const TileGrid& tile_grid, const Lit& illuminated_tiles,
                                  Coord start, Coord end) override;

    // The line is tried at short steps along x: so one within a column is always walkable.
    static bool Walkable(Coord start, Coord end, const TileGrid& tile_grid, const Lit& illuminated_tiles);

private:
    static bool CheckIfPassableInAllDirections(const TileGrid& tile_grid, const Lit& illuminated_tiles, float x,
                                               float slope, Vec3 start_position, float clearance_width);
};
