// Places that a map can name as targets, and lanes that lead there side by side. No garden has any so far.
#pragma once

#include <optional>

#include "gridmap/pathfinding.h"

class Lane;

class Waypoint {
public:
    Waypoint* _next_waypoint = nullptr;
    Waypoint* _previous_waypoint = nullptr;
    Coord position;

    explicit Waypoint(Coord position) : position(position) {}
    Waypoint(int x, int y) : position(x, y) {}
    void Set(Pathfinder* pathfinder) { _pathfinder = pathfinder; }
    Pathfinder* pathfinder() const { return _pathfinder; }

    // None until somebody has searched.
    const std::optional<PathMap>& PathsToDestination() const { return _pathsToDestination; }
    void SetPathsToDestination(PathMap paths) { _pathsToDestination = std::move(paths); }
    // From each cell to the end of its straight run.
    const PathMap& PathsToDestinationShort() const { return _pathsToDestinationShort; }
    void UpdatePathfinding(const CellGrid<Tile*>&) { GetPathShortFull(); }
    void GetPathShortFull();
    Coord GetPathShort(Coord from) const;

    bool IsTraversable(const CellGrid<Tile*>&, Coord) const { return true; }
    float GetDistanceToEnd(const Lane& lane, Coord coord) const;

private:
    Pathfinder* _pathfinder = nullptr;
    std::optional<PathMap> _pathsToDestination;
    PathMap _pathsToDestinationShort;
};

class Lane {
public:
    Lane(int number, int total_lanes, const TileGrid& grid, const Waypoint& next_waypoint);

    // Beside the middle of the cell, across the way that leads through it.
    Vec3 GetLanePosition(Coord coord) const;

private:
    Vec3 DirectionAt(Coord coord) const;

    float _offset;
    const TileGrid* _grid;
    const Waypoint* _next_waypoint;
};

// Sizes in cells.
class Scalars : public Asset {
public:
    int enemy_size = 0;
    int tower_width = 0;
    int tower_depth = 0;
    int tower_height = 0;
    int waypoint_size = 0;

    void Fields(FieldList& field) override;
};
