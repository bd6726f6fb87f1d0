/*
 * Searches outward from the destination, so that each cell reached learns its next step and one
 * map serves walkers from anywhere. One search goes breadth first by straight steps over passable
 * cells; the other weighs straight and diagonal steps over cells that are also lit. Both leave the
 * number of cells reached in _accessible_tile_count, which IsTraversable compares with the number
 * of walkable cells. Smoothing rewrites a finished map along the way from one start, so it comes
 * after the search.
 */
#include "gridmap/pathfinding.h"

#include <limits>
#include <stdexcept>

#include "gridmap/tile_grid.h"

ASSET_CLASS(Pathfinder);
ASSET_CLASS(BreadthFirstSearchPathfinder);
ASSET_CLASS(DijkstrasPathfinder);

namespace {

// The length of a diagonal step, the square root of 2, where a straight one is 1.
constexpr float kDiagonal = 1.4142135f;

// The cheapest cell first, and of equal ones the oldest. Cells are taken in the order of their costs, so those that
// are a straight step further come in order too, as do those a diagonal step further: two plain queues do a heap's
// work.
class Frontier {
public:
    struct Entry {
        Coord cell;
        float cost;
        // Counted over both queues together, so no two entries rank the same.
        int number;
    };

    bool empty() const { return straight_.empty() && diagonal_.empty(); }
    void Add(Coord cell, float cost, bool is_diagonal) {
        (is_diagonal ? diagonal_ : straight_).entries.push_back({cell, cost, added_++});
    }
    // At least one queue must hold an entry. Ranks compare by cost, then by number: with 2 in
    // front of the straight queue and 1.41 in front of the diagonal one, the diagonal goes first.
    Entry Take() {
        const bool diagonal_first = straight_.empty() || (!diagonal_.empty() && diagonal_.Rank() < straight_.Rank());
        Queue& queue = diagonal_first ? diagonal_ : straight_;
        return queue.entries[queue.taken++];
    }

private:
    struct Queue {
        std::vector<Entry> entries;
        size_t taken = 0;

        bool empty() const { return taken == entries.size(); }
        std::pair<float, int> Rank() const { return {entries[taken].cost, entries[taken].number}; }
    };

    Queue straight_, diagonal_;
    int added_ = 0;
};

// Callers ask about neighbours beyond the edge too, such as x = -1 from column 0, so Contains must
// come before the lookup in kinds.
bool IsOpen(const Pathfinder::Kinds& kinds, const Pathfinder::Lit& lit, Coord cell) {
    return lit.At(cell) && kinds.Contains(cell) && kinds[cell]->Passable();
}

}  // namespace

// A pathfinder that does not override this leaves the map as the search made it.
void Pathfinder::SmoothPathsBetweenPoints(PathMap&, const TileGrid&, const Lit&, Coord, Coord) {}

void Pathfinder::Fields(FieldList& field) {
    field("key", key);
}

PathMap BreadthFirstSearchPathfinder::FindPathsToDestination(const Kinds& tilesGrid, const Lit&, Coord destination) {
    PathMap paths(tilesGrid.width(), tilesGrid.height());
    std::vector<Coord> reached;
    if (tilesGrid.Contains(destination))
        reached.push_back(destination);
    // The list is queue and record in one: cells are added behind the index as it moves on, and
    // none is removed, so the final size is the count.
    for (size_t taken = 0; taken < reached.size(); ++taken)
        for (Coord step : {Coord(-1, 0), Coord(0, -1), Coord(0, 1), Coord(1, 0)}) {
            // A copy, since push_back may move the list's storage.
            const Coord from = reached[taken], cell(from.x + step.x, from.y + step.y);
            // The destination has no entry in paths, so it needs a test of its own; given a next
            // cell, it would send walkers round in a circle.
            if (tilesGrid.Contains(cell) && cell != destination && !paths.Contains(cell) &&
                tilesGrid[cell]->Passable()) {
                paths.Set(cell, from);
                reached.push_back(cell);
            }
        }
    _accessible_tile_count = int(reached.size());
    return paths;
}

bool BreadthFirstSearchPathfinder::IsTraversable(const Kinds& tilesGrid, const Lit& illuminated_tiles,
                                                 Coord destination) {
    // Run for its count; the map is dropped. With a passable destination, 9 passable cells of
    // which one is walled off give 8 reached, so the answer is false.
    FindPathsToDestination(tilesGrid, illuminated_tiles, destination);
    int passable = 0;
    tilesGrid.ForEachCell([&](Coord cell) { passable += tilesGrid[cell]->Passable(); });
    return passable == _accessible_tile_count;
}

bool BreadthFirstSearchPathfinder::IsTraversableBetweenPoints(const Kinds&, const Lit&, Coord, Coord) {
    throw std::logic_error(name() + ": IsTraversableBetweenPoints is not implemented");
}

PathMap DijkstrasPathfinder::FindPathsToDestination(const Kinds& tilesGrid, const Lit& illuminated_tiles,
                                                    Coord destination) {
    PathMap paths(tilesGrid.width(), tilesGrid.height());
    // Reset before the early return, so that a destination outside the grid leaves 0 and not the
    // count of an earlier search.
    _accessible_tile_count = 0;
    if (!tilesGrid.Contains(destination))
        return paths;

    constexpr float kUnreached = std::numeric_limits<float>::infinity();
    CellGrid<float> costs(tilesGrid.width(), tilesGrid.height(), kUnreached);
    Frontier frontier;
    // No step can cost less than 0, so the destination never gets a next cell.
    costs[destination] = 0;
    frontier.Add(destination, 0, false);
    while (!frontier.empty()) {
        const Frontier::Entry taken = frontier.Take();
        const Coord from = taken.cell;
        if (taken.cost > costs[from])
            continue;  // a shorter way to it has been taken already
        // Counted when taken, not when added: a cell may be added again at a lower cost, and its
        // dearer entry is skipped above.
        ++_accessible_tile_count;

        bool open[3][3];
        // open[i][j] stands for the cell at (i - 1, j - 1) from this one, so open[1][1] is the
        // cell itself.
        for (int i = 0; i < 3; ++i)
            for (int j = 0; j < 3; ++j)
                open[i][j] = IsOpen(tilesGrid, illuminated_tiles, {from.x + i - 1, from.y + j - 1});
        for (int i = 0; i < 3; ++i)
            for (int j = 0; j < 3; ++j) {
                const bool is_diagonal = i != 1 && j != 1;
                // A diagonal needs both cells beside it open. For i = 0, j = 2, the step to (x -
                // 1, y + 1), these are open[1][2] at (x, y + 1) and open[0][1] at (x - 1, y).
                if (!open[i][j] || (is_diagonal && !(open[1][j] && open[i][1])))
                    continue;
                const Coord cell(from.x + i - 1, from.y + j - 1);
                // Only a strictly lower cost replaces an entry, so of equally long ways the one
                // found first stays. This also rules out stepping back to the cell itself.
                if (const float cost = taken.cost + (is_diagonal ? kDiagonal : 1); cost < costs[cell]) {
                    costs[cell] = cost;
                    frontier.Add(cell, cost, is_diagonal);
                    paths.Set(cell, from);
                }
            }
    }
    return paths;
}

bool DijkstrasPathfinder::IsTraversable(const Kinds& tilesGrid, const Lit& illuminated_tiles, Coord destination) {
    FindPathsToDestination(tilesGrid, illuminated_tiles, destination);
    int open = 0;
    tilesGrid.ForEachCell([&](Coord cell) { open += IsOpen(tilesGrid, illuminated_tiles, cell); });
    return open == _accessible_tile_count;
}

bool DijkstrasPathfinder::IsTraversableBetweenPoints(const Kinds& tilesGrid, const Lit& illuminated_tiles, Coord start,
                                                     Coord destination) {
    // Equality is tested first because the map holds no entry for the destination.
    return start == destination || FindPathsToDestination(tilesGrid, illuminated_tiles, destination).Contains(start);
}

void DijkstrasPathfinder::SmoothPathsBetweenPoints(PathMap& pathsToDestination, const TileGrid& tile_grid,
                                                   const Lit& illuminated_tiles, Coord start, Coord) {
    // The anchor is the last cell kept on the way. For A, B, C, D: if A sees C, A leads to C; if A
    // then does not see D, C becomes the anchor. Cells passed over keep their own entries, and
    // only the anchor's entry changes, so reading on from the probe still follows the way as it
    // was found.
    Coord anchor = start;
    for (std::optional<Coord> probe = pathsToDestination.Next(start); probe;) {
        const std::optional<Coord> beyond = pathsToDestination.Next(*probe);
        if (beyond && Walkable(anchor, *beyond, tile_grid, illuminated_tiles))
            pathsToDestination.Set(anchor, *beyond);
        else
            anchor = *probe;
        probe = beyond;
    }
}

bool DijkstrasPathfinder::Walkable(Coord start, Coord end, const TileGrid& tile_grid, const Lit& illuminated_tiles) {
    const GridSizeData& grid = *tile_grid.grid();
    const float clearance = grid.tile_size.x;
    // This also keeps the slope below from dividing by zero.
    if (start.x == end.x)
        return true;
    if (clearance <= 0)
        return false;  // the steps would lead nowhere

    const Vec3 from = grid.CoordToPosition(start), to = grid.CoordToPosition(end);
    const float slope = (from.z - to.z) / (from.x - to.x);
    // A fifth of a tile's width, with the sign that leads from start to end. From x = 0 to 2 with
    // tiles 1 wide, the line is tried at 0.2, 0.4 and so on; the start itself is not tried.
    const float step = (from.x < to.x ? clearance : -clearance) / 5;
    for (float x = from.x + step; step > 0 ? x < to.x : x > to.x; x += step)
        if (!CheckIfPassableInAllDirections(tile_grid, illuminated_tiles, x, slope, from, clearance))
            return false;
    return true;
}

bool DijkstrasPathfinder::CheckIfPassableInAllDirections(const TileGrid& tile_grid, const Lit& illuminated_tiles,
                                                         float x, float slope, Vec3 start_position,
                                                         float clearance_width) {
    // The line's z at this x: from (1, 3) with slope 0.5, x = 2 gives z = 3.5. With a clearance of
    // 1 the points asked about are then (3, 3.5), (1, 3.5), (2, 4.5) and (2, 2.5).
    const float z = start_position.z + (x - start_position.x) * slope;
    auto is_open = [&](float x, float z) {
        return IsOpen(tile_grid.tiles_combined(), illuminated_tiles, tile_grid.grid()->PositionToCoord({x, 0, z}));
    };
    return is_open(x + clearance_width, z) && is_open(x - clearance_width, z) && is_open(x, z + clearance_width) &&
           is_open(x, z - clearance_width);
}
