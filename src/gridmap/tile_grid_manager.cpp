/*
 * Turns the names of a map into a board of pooled cells, and keeps grid, shown cells, light and
 * waypoints in step as things are placed, moved and removed. SetupBoard must run before any such
 * change, as it sizes the grids of cells and light. PlaceTile and PlaceObjectAcrossTiles ask about
 * all cells before they write one, while removing an object empties its cells and then looks again
 * for obstacles and light. TileGridController sets the board up with the scene and passes requests
 * on to the manager.
 */
#include "gridmap/tile_grid_manager.h"

#include "buildings/buildable_object.h"
#include "framework/event_channels.h"
#include "framework/loggers.h"
#include "framework/object_pools.h"
#include "gridmap/editor_tile.h"
#include "gridmap/illuminated_tiles.h"
#include "gridmap/terrain_objects.h"
#include "gridmap/waypoints.h"
#include "input/outlines.h"
#include "persistence/execution_states.h"

ASSET_CLASS(TileGridManager);

namespace {

constexpr float kPopSeconds = 1;

void Tell(const TileGrid& grid, const std::string& message) {
    if (grid._logger)
        grid._logger->Log(message);
}

// Swaps width and depth for a quarter turn: (1, 0.5, 2) becomes (2, 0.5, 1).
Vec3 Lying(Vec3 extents, bool across) {
    return across ? Vec3(extents.z, extents.y, extents.x) : extents;
}

// Calls it with each T that one of the colliders has on its object.
template <class T, class Function>
void ForEach(const std::vector<Collider*>& colliders, Function function) {
    // An object with two colliders in the list is passed twice, so the function must bear that.
    for (Collider* collider : colliders)
        if (T* found = collider->object().Get<T>())
            function(*found);
}

}  // namespace

void TileGridManager::SetupBoard(SceneObject* parent_transform) {
    _parent = parent_transform;
    // The grid must already be sized for this map, since GetStringTiles takes its width and height
    // from it.
    _tiles = GenerateFromStringArray(grid(), _parent, tile_grid->GetStringTiles());
    _illuminated_tiles->Setup(_tiles.width(), _tiles.height());
    // Comes before SetWaypoints, because the paths are found on the combined grid that this fills.
    tile_grid->SetTiles(_tiles, _tile_size);
    SetWaypoints(_tiles);
    _is_setup = true;
    // Raised here too, because SetWaypoints raises it only on a map with a target, and before
    // _is_setup is set.
    _tower_moving_around->Raise(name());
}

CellGrid<Tile*> TileGridManager::GenerateFromStringArray(const GridSizeData& grid, SceneObject* grid_transform,
                                                         const CellGrid<std::string>& string_tiles) {
    CellGrid<Tile*> kinds(string_tiles.width(), string_tiles.height());
    _editor_tiles = {kinds.width(), kinds.height()};
    kinds.ForEachCell([&](Coord cell) {
        kinds[cell] = Kind(string_tiles[cell]);
        // A wrong name costs one cell, not the map: it is reported and becomes empty.
        if (!kinds[cell]) {
            Log::Warning(
                Format("The map has \"{0}\" at {1}, which is no tile kind", string_tiles[cell], cell.ToString()), this);
            kinds[cell] = _tile_types->empty;
        }
        _editor_tiles[cell] = GetTile(grid, cell.x, cell.y, grid_transform, grid.tile_scalar()).Get<EditorTile>();
        _editor_tiles[cell]->Setup(cell);
        _editor_tiles[cell]->SetType(kinds[cell]);
    });
    return kinds;
}

SceneObject& TileGridManager::GetTile(const GridSizeData& grid, int x, int y, SceneObject* grid_transform,
                                      float tile_scalar) {
    SceneObject& cell = *ObjectPoolerDispatcher::GetPooler(_tile_model)
                             ->Get(grid.CoordToPosition(x, y) + _tile_offset, kNoRotation, grid_transform, false);
    cell.SetName(Format("Tile {0},{1}", x, y));
    // The outline leaves a gap between cells: with 0.1 and a scalar of 2, the cell is scaled to
    // 1.8 instead of 2.
    cell.SetLocalScale((1 - _outline_percent) * tile_scalar);
    cell.SetActive(true);
    return cell;
}

// Cells outside the grid are not buildable, so a footprint that hangs over the rim is refused. The
// corner given is the lowest in x and y.
bool TileGridManager::IsLocationBuildable(Coord bottom_left_coord, int width, int depth) const {
    for (int x = 0; x < width; ++x)
        for (int y = 0; y < depth; ++y)
            if (!tile_grid->IsBuildable({bottom_left_coord.x + x, bottom_left_coord.y + y}))
                return false;
    return true;
}

bool TileGridManager::IsLocationBuildable(Vec3 pos, int width, int depth) const {
    return IsLocationBuildable(grid().PositionToCoord(pos), width, depth);
}

// Changes nothing and returns false if a single cell is not buildable. pos lies in the first cell
// of the footprint, not in its middle.
bool TileGridManager::PlaceTile(Vec3 pos, int width, int depth, Tile* tile) {
    const Coord first = grid().PositionToCoord(pos);
    if (!Occupy(first, width, depth, tile))
        return false;
    if (EditorTile* shown = _editor_tiles.At(first))
        shown->SetType(tile);
    RefreshWaypoints();
    return true;
}

bool TileGridManager::PlaceObstacleTile(Vec3 pos, int width, int depth) {
    return PlaceTile(pos, width, depth, Kind(TileNames::kObstacle));
}

// Takes the cells in the grid only; the shown cells keep the look of what was there.
bool TileGridManager::PlaceTileAtPosition(Vec3 pos, int width, int depth) {
    if (!Occupy(grid().PositionToCoord(pos), width, depth, Kind(TileNames::kTower)))
        return false;
    RefreshWaypoints();
    return true;
}

bool TileGridManager::Occupy(Coord first, int width, int depth, Tile* tile) {
    if (!IsLocationBuildable(first, width, depth)) {
        Tell(*tile_grid, name() + " Location Not Buildable...");
        return false;
    }
    tile_grid->PlaceTileAtLocation(tile, first, width, depth);
    return true;
}

void TileGridManager::RemoveTileAtPosition(Vec3 pos, int width, int depth) {
    // The cells are listed before the first is changed, and those of another kind are left alone.
    for (Coord cell : CellsOfKind(Kind(TileNames::kTower), pos, width, depth)) {
        Tell(*tile_grid, Format("Tower Located: {0}, replacing with Empty", cell.ToString()));
        tile_grid->PlaceTileAtLocation(Kind(TileNames::kEmpty), cell);
    }
    RefreshWaypoints();
}

void TileGridManager::RemoveTileType(Vec3 pos, int width, int depth, Tile* tile_type) {
    for (Coord cell : CellsOfKind(tile_type, pos, width, depth)) {
        tile_grid->PlaceTileAtLocation(Kind(TileNames::kEmpty), cell);
        // An uncovered cell that is free becomes explored if it is lit, and empty if not.
        CheckTileForLight(cell);
    }
    RefreshWaypoints();
}

bool TileGridManager::ReplaceTileOfTypeAWithTypeB(Tile* tile_type_a, Tile* tile_type_b, Vec3 position) {
    if (!tile_grid->IsTileType(tile_type_a, grid().PositionToCoord(position)))
        return false;
    // PlaceTile refuses cells that are not buildable, as A's may be, so A has to go first.
    RemoveTileType(position, 1, 1, tile_type_a);
    PlaceTile(position, 1, 1, tile_type_b);
    return true;
}

// No waypoint can be cut off, so nothing has to be put there to try.
bool TileGridManager::ValidBuildLocation(Vec3 pos, int width, int depth) {
    RefreshVisualWaypoints();
    return IsLocationBuildable(pos, width, depth);
}

CellGrid<bool> TileGridManager::GetValidBuildLocations() {
    CellGrid<bool> valid(_editor_tiles.width(), _editor_tiles.height());
    valid.ForEachCell([&](Coord cell) { valid[cell] = ValidBuildLocation(grid().CoordToPosition(cell), 1, 1); });
    return valid;
}

CellGrid<bool> TileGridManager::GetValidBuildLocations(Vec3 tile_to_remove) {
    if (!tile_grid->IsTileType(Kind(TileNames::kTower), grid().PositionToCoord(tile_to_remove)))
        return GetValidBuildLocations();
    // The tower really goes and comes back, so _tower_moving_around is raised on the way and the
    // waypoints are computed for both states.
    RemoveTileAtPosition(tile_to_remove, 1, 1);
    CellGrid<bool> valid = GetValidBuildLocations();
    PlaceTileAtPosition(tile_to_remove, 1, 1);
    return valid;
}

// A plot is buildable only for what is sown or planted on it.
bool TileGridManager::IsVacant(Coord cell) const {
    // The first test is false outside the grid, so it also guards the read of the kind behind it.
    return tile_grid->IsBuildable(cell) && tile_grid->GetTileAtCoord(cell)->Name() != TileNames::kTilledPlot;
}

bool TileGridManager::CanPlaceAcrossTiles(Vec3 extents, Vec3 position) const {
    return std::ranges::all_of(CellsUnder(extents, position), [&](Coord cell) { return IsVacant(cell); });
}

bool TileGridManager::PlaceObjectAcrossTiles(Tile* tile_type, const Collider* collider, Vec3 position) {
    if (!collider)
        return true;
    const Vec3 extents = collider->extent().half;
    // All cells are asked before the first is taken, so a refusal leaves the board as it was.
    if (!CanPlaceAcrossTiles(extents, position))
        return false;
    for (Coord cell : CellsUnder(extents, position))
        PlaceAndShow(cell, tile_type);
    return true;
}

void TileGridManager::RemoveObjectAcrossTiles(SceneObject& scene_object_to_remove) {
    auto* collider = scene_object_to_remove.Get<Collider>();
    if (!collider) {
        Log::Warning(name() + " Removing object that has no collider", &scene_object_to_remove);
        return;
    }
    collider->SetEnabled(false);  // or it would be found there as an obstacle
    RemoveObjectAcrossTiles(collider->extent().half, scene_object_to_remove.position());
    collider->SetEnabled(true);
}

bool TileGridManager::RemoveObjectAcrossTiles(Vec3 extents, Vec3 position) {
    for (Coord cell : CellsUnder(extents, position))
        if (CoordIsInBounds(cell) && !IsFree(cell)) {
            // Emptied first, because CheckTileForLight only touches free cells. Another obstacle
            // that still reaches into the cell claims it again, and then the light changes
            // nothing.
            PlaceAndShow(cell, _tile_types->empty);
            CheckTileForObstacles(cell);
            CheckTileForLight(cell);
        }
    return true;
}

bool TileGridManager::CanMove(Vec3 old_position, Vec3 extents, Vec3 new_position, bool turned) const {
    // The object's own cells do not stand in its way: points inside its old footprint pass without
    // a question, and the others must be lit and vacant. The turn is relative to how it stands
    // now, so only the new footprint is swapped.
    const Box covered{old_position, grid().FootprintSize(extents) / 2.0f};
    return std::ranges::all_of(grid().FootprintPoints(new_position, Lying(extents, turned)), [&](Vec3 point) {
        const Coord cell = grid().PositionToCoord(point);
        return covered.Contains(point) || (IsLit(cell) && IsVacant(cell));
    });
}

bool TileGridManager::MoveTile(Vec3 old_position, Vec3 extents, Vec3 new_position, Tile* tile_type, bool turned) {
    if (!CanMove(old_position, extents, new_position, turned))
        return false;
    // All old cells are given up before the first new one is taken. An object on cells 3 and 4
    // that moves to 4 and 5 could otherwise be refused on 4, or have it cleared again afterwards.
    for (Vec3 point : grid().FootprintPoints(old_position, extents))
        RemoveTileType(point, 1, 1, tile_type);
    for (Vec3 point : grid().FootprintPoints(new_position, Lying(extents, turned)))
        PlaceTile(point, 1, 1, tile_type);
    return true;
}

bool TileGridManager::IsIlluminated(Coord coord) const {
    return _illuminated_tiles->IsIlluminated(coord);
}

bool TileGridManager::IsIlluminated(const Collider* collider, Vec3 position) const {
    if (!collider)
        return true;
    Vec3 extents = collider->extent().half;
    // This is half the depth, so a thin object is tested as if it were 2 deep.
    extents.z = std::max(extents.z, 1.0f);
    return std::ranges::all_of(CellsUnder(extents, position), [&](Coord cell) { return IsLit(cell); });
}

void TileGridManager::SetTileAsLit(Coord tile_coord, float camera_delay, float delay_for_tile) {
    EditorTile* cell = _editor_tiles.At(tile_coord);
    if (!cell)
        return;
    // Comes before CheckTileForLight, which would otherwise still see a dark cell and leave it
    // empty.
    _illuminated_tiles->SetCoord(tile_coord, true);
    // The cell pops first, and what stands on it appears a second after the pop begins: with
    // delays of 0.5 and 0.25, the pop starts at 0.75 and the rest shows at 1.75 seconds. The grid
    // itself counts the cell as lit at once.
    const float delay = camera_delay + delay_for_tile;
    const std::vector<Collider*> hidden = cell->GetOverlappingColliders(_hidden_mask);
    ForEach<NodeController>(hidden, [&](NodeController& node) { node.Reveal(delay + kPopSeconds); });
    ForEach<DesignNodeController>(hidden,
                                  [&](DesignNodeController& decoration) { decoration.Reveal(delay + kPopSeconds); });
    ForEach<BuildableObject>(hidden, [&](BuildableObject& building) { building.Reveal(delay + kPopSeconds, false); });
    CheckTileForLight(tile_coord);
    cell->PopAfterDelay(delay, kPopSeconds);
}

void TileGridManager::CheckTileForLight(Coord tile_coord) {
    if (IsFree(tile_coord))
        PlaceAndShow(tile_coord, IsLit(tile_coord) ? Kind(TileNames::kExplored) : _tile_types->empty);
}

void TileGridManager::CheckTileForObstacles(Coord tile_coord) {
    EditorTile* cell = _editor_tiles.At(tile_coord);
    if (!cell)
        return;
    ForEach<TileGridObject>(cell->GetOverlappingColliders(_layer_mask_obstacles), [&](TileGridObject& standing) {
        // Overwrites whatever the cell held, without asking whether it is buildable.
        if (standing.tile_type() == Kind(TileNames::kObstacle))
            PlaceAndShow(tile_coord, standing.tile_type());
    });
}

Routine TileGridManager::CheckAllTilesRoutine() {
    constexpr int kCellsPerFrame = 60;
    int checked = 0;
    for (Coord cell : grid().GenerateCoords()) {
        CheckTileForObstacles(cell);
        // Spreads the search for colliders over frames: 900 cells take 15 waits.
        if (++checked % kCellsPerFrame == 0)
            co_await Wait::Frame();
    }
}

bool TileGridManager::SetTileHighlight(Coord coord, TileHighlightState state) {
    EditorTile* cell = _editor_tiles.At(coord);
    if (cell)
        cell->SetHighlight(state);
    return cell;
}

void TileGridManager::SetWaypoints(const CellGrid<Tile*>& tiles) {
    const Tile *spawn = Kind(TileNames::kSpawn), *target = Kind(TileNames::kTarget);
    _waypoints.clear();
    _tmp_waypoints.clear();
    // Of several spawns the last one met counts, while of several targets the first becomes
    // first_waypoint. Each list gets a Waypoint of its own, so that real and shown paths can
    // differ, which VisualAndRealWaypointsAreAligned checks.
    tiles.ForEachCell([&](Coord cell) {
        if (tiles[cell] == spawn)
            tile_grid->SetSpawnPoint(cell);
        else if (tiles[cell] == target)
            for (Waypoints* list : {&_waypoints, &_tmp_waypoints})
                list->emplace_back(std::make_shared<Waypoint>(cell))->Set(pathfinder);
    });
    first_waypoint = _waypoints.empty() ? nullptr : _waypoints[0];
    if (first_waypoint)
        RefreshWaypoints();
}

void TileGridManager::UpdateWaypointPathfinding(const Waypoints& waypoints) {
    for (const auto& waypoint : waypoints)
        waypoint->UpdatePathfinding(tile_grid->tiles_combined());
    // Raised after the paths are renewed, so that listeners find the new ones.
    _tower_moving_around->Raise(name());
}

void TileGridManager::RefreshWaypoints() {
    UpdateWaypointPathfinding(_waypoints);
    RefreshVisualWaypoints();
}

bool TileGridManager::VisualAndRealWaypointsAreAligned() const {
    // Two empty lists count as aligned; lists of different lengths do not.
    return std::ranges::equal(_waypoints, _tmp_waypoints, {}, &Waypoint::PathsToDestination,
                              &Waypoint::PathsToDestination);
}

bool TileGridManager::IsFree(Coord cell) const {
    return tile_grid->IsTileType(_tile_types->empty, cell) || tile_grid->IsTileType(Kind(TileNames::kExplored), cell);
}

bool TileGridManager::IsLit(Coord cell) const {
    return _illuminated_tiles->illuminated_tiles().At(cell);
}

void TileGridManager::PlaceAndShow(Coord cell, Tile* tile) {
    tile_grid->PlaceTileAtLocation(tile, cell);
    if (EditorTile* shown = _editor_tiles.At(cell))
        shown->SetType(tile);
}

std::vector<Coord> TileGridManager::CellsOfKind(const Tile* kind, Vec3 pos, int width, int depth) const {
    const Coord first = grid().PositionToCoord(pos);
    std::vector<Coord> cells;
    for (int x = 0; x < width; ++x)
        for (int y = 0; y < depth; ++y)
            if (Coord cell(first.x + x, first.y + y); tile_grid->IsTileType(kind, cell))
                cells.push_back(cell);
    return cells;
}

std::vector<Coord> TileGridManager::CellsUnder(Vec3 extents, Vec3 position) const {
    // The extents are half sizes, so the box reaches that far to both sides of the position.
    return grid().PositionAndBoundsToCoords(position, {position, extents});
}

void TileGridManager::Fields(FieldList& field) {
    field("tile_grid", tile_grid);
    field("pathfinder", pathfinder);
    field("_illuminated_tiles", _illuminated_tiles);
    field("_tile_types", _tile_types);
    field("_tile_model", _tile_model);
    field("_tile_size", _tile_size);
    field("_tile_offset", _tile_offset);
    field("_outline_percent", _outline_percent);
    field("_tower_moving_around", _tower_moving_around);
    field("_layer_mask_obstacles", _layer_mask_obstacles);
    field("_layer_mask_tiles", _layer_mask_tiles);
    field("_layer_mask_light_sources", _layer_mask_light_sources);
    field("_hidden_mask", _hidden_mask);
}

void TileGridController::Created() {
    // Comes before the new board is built: the manager is an asset and may still hold the last
    // one.
    _tile_grid_manager->Reset();
    _execution_state->HasStarted(name(), {this, &TileGridController::SetupObstacles});
}

void TileGridController::SetupObstacles() {
    // The old cells go back to their pool before SetupBoard draws from it, or both boards would
    // lie under the holder.
    for (SceneObject* cell : _holder->children())
        if (auto* pooled = cell->Get<PooledObjectController>())
            pooled->Return();
    _tile_grid_manager->SetupBoard(_holder);
    // Announced only now, when the board can be asked; Complete comes last, after both events have
    // been raised.
    _set_tile_grid_manager->Raise(name(), this);
    _obstacles_generated->Raise(name());
    _execution_state->Complete(name());
}

void TileGridController::RemoveObjectAcrossTiles(SceneObject& object_to_remove) {
    _tile_grid_manager->RemoveObjectAcrossTiles(object_to_remove);
}

void TileGridController::SetTileHighlight(const Payload& tile_highlight_data) {
    Log::Warning(
        "Game Event instances should be moved over to the tile_grid_highlight_manager setup for consistency, increased "
        "control",
        this);
    // A payload of another type is ignored, and so is a position outside the grid.
    const auto* wanted = tile_highlight_data.As<std::pair<Vec3, HighlightState>>();
    if (!wanted)
        return;
    if (EditorTile* cell =
            _tile_grid_manager->editor_tiles().At(_tile_grid_manager->grid().PositionToCoord(wanted->first)))
        _line_renderer_highlight_manager->SetHighlight(cell->object(), *cell->collider(), wanted->second, false);
}
