/*
 * Shortens a map of full paths into one of straight runs, and places lanes side by side along
 * those runs. New full paths change nothing until GetPathShortFull has run; before that, lanes and
 * distances still work from the old short map. A lane keeps plain pointers to its grid and its
 * waypoint, so both must outlive it.
 */
#include "gridmap/waypoints.h"

#include "gridmap/tile_grid.h"

ASSET_CLASS(Scalars);

void Waypoint::GetPathShortFull() {
    if (!_pathsToDestination)
        return;
    const auto& cells = _pathsToDestination->cells();
    _pathsToDestinationShort = {cells.width(), cells.height()};
    cells.ForEachCell([&](Coord cell) {
        if (cells[cell])
            _pathsToDestinationShort.Set(cell, GetPathShort(cell));
    });
}

// Needs the full paths, since value() throws without them. Follows the first step for as long as
// its direction lasts: on (0,0), (1,0), (2,0), (2,1) the answer for (0,0) is (2,0).
Coord Waypoint::GetPathShort(Coord from) const {
    const PathMap& paths = _pathsToDestination.value();
    Coord last = paths.Next(from).value_or(from);
    const Vec3 direction = last - from;
    for (auto next = paths.Next(last); next && *next - last == direction; next = paths.Next(last))
        last = *next;
    return last;
}

float Waypoint::GetDistanceToEnd(const Lane& lane, Coord coord) const {
    float distance = 0;
    // A coord that has no short path ends the sum, so one off the paths gives 0.
    while (coord != position && _pathsToDestinationShort.Contains(coord)) {
        const Coord next = *_pathsToDestinationShort.Next(coord);
        distance += glm::distance(lane.GetLanePosition(coord), lane.GetLanePosition(next));
        coord = next;
    }
    return distance;
}

Lane::Lane(int number, int total_lanes, const TileGrid& grid, const Waypoint& next_waypoint)
    : _grid(&grid), _next_waypoint(&next_waypoint) {
    const float cell = grid.grid()->tile_size.x, lane = cell / float(total_lanes);
    // From the middle of the cell to the middle of the lane: a cell of 1 with 2 lanes gives -0.25
    // for number 0 and 0.25 for number 1.
    _offset = lane * float(number) + lane * 0.5f - cell * 0.5f;
}

Vec3 Lane::GetLanePosition(Coord coord) const {
    const Vec3 direction = DirectionAt(coord);
    return _grid->grid()->CoordToPosition(coord) +
           Vec3(direction.y != 0 ? _offset : 0, 0, direction.x != 0 ? -_offset : 0);
}

Vec3 Lane::DirectionAt(Coord coord) const {
    const PathMap& paths = _next_waypoint->PathsToDestinationShort();
    if (auto next = paths.Next(coord))
        return *next - coord;
    // The end of a path has no next cell, so its direction is that of the first run found to end
    // here, or else the one to the spawn point.
    std::optional<Coord> previous;
    paths.cells().ForEachCell([&](Coord cell) {
        if (!previous && paths.Next(cell) == coord)
            previous = cell;
    });
    return previous ? coord - *previous : _grid->spawn_point() - coord;
}

void Scalars::Fields(FieldList& field) {
    field("enemy_size", enemy_size);
    field("tower_width", tower_width);
    field("tower_depth", tower_depth);
    field("tower_height", tower_height);
    field("waypoint_size", waypoint_size);
}
