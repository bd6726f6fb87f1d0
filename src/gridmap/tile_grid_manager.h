// The board: through it the whole game asks what lies on a cell, takes cells for what it places, and gives them back.
//
//     if (_tile_grid_manager->PlaceTile(position, 1, 1, _seed_tile))
//         Sow(position);
//
// The top of a lit cell is at height 0.
#pragma once

#include <memory>
#include <vector>

#include "engine/core/payload.h"
#include "engine/scene/routine.h"
#include "gridmap/tile_grid.h"

class Collider;
class EditorTile;
class ExecutionState;
class GameEvent;
class GameEventData;
class IlluminatedTiles;
class LineRendererHighlightManager;
class Pathfinder;
class Waypoint;
enum class TileHighlightState;

class TileGridManager : public Asset {
public:
    using Waypoints = std::vector<std::shared_ptr<Waypoint>>;

    TileGrid* tile_grid = nullptr;
    Pathfinder* pathfinder = nullptr;  // of the waypoints
    std::shared_ptr<Waypoint> first_waypoint;
    IlluminatedTiles* _illuminated_tiles = nullptr;
    Tiles* _tile_types = nullptr;
    const Template* _tile_model = nullptr;
    Vec3 _tile_size{1, 0, 1};
    Vec3 _tile_offset{0, 0.1f, 0};
    float _outline_percent = 0.14f;  // the gap between cells
    GameEvent* _tower_moving_around = nullptr;
    LayerSet _layer_mask_obstacles;
    LayerSet _layer_mask_tiles;
    LayerSet _layer_mask_light_sources;
    LayerSet _hidden_mask;

    bool is_setup() const { return _is_setup; }
    GridSizeData& grid() const { return *tile_grid->grid(); }
    const CellGrid<Ref<EditorTile>>& editor_tiles() const { return _editor_tiles; }
    SceneObject* parent() const { return _parent; }
    Vec3 tile_size() const { return _tile_size; }

    // --- Building it

    void Reset() { _is_setup = false; }
    // From the stage that the tile grid holds. Nothing is lit afterwards.
    void SetupBoard(SceneObject* parent_transform);

    // --- Footprints of so many cells, from the position's cell towards +x and +z

    bool IsLocationBuildable(Coord bottom_left_coord, int width, int depth) const;
    bool IsLocationBuildable(Vec3 pos, int width, int depth) const;
    // False, and nothing changes, where it is not buildable. Only the first cell shows the kind.
    bool PlaceTile(Vec3 pos, int width, int depth, Tile* tile);
    bool PlaceObstacleTile(Vec3 pos, int width, int depth);
    // Cells of other kinds stay as they are.
    void RemoveTileType(Vec3 pos, int width, int depth, Tile* tile_type);
    // False when the cell is not of the first kind.
    bool ReplaceTileOfTypeAWithTypeB(Tile* tile_type_a, Tile* tile_type_b, Vec3 position);
    // These two are for "Tower", and no cell shows it.
    bool PlaceTileAtPosition(Vec3 pos, int width, int depth);
    void RemoveTileAtPosition(Vec3 pos, int width, int depth);
    bool ValidBuildLocation(Vec3 pos, int width, int depth);
    CellGrid<bool> GetValidBuildLocations();
    // As if no "Tower" stood there.
    CellGrid<bool> GetValidBuildLocations(Vec3 tile_to_remove);

    // --- Footprints around a position, by an object's half sizes

    bool CanPlaceAcrossTiles(Vec3 extents, Vec3 position) const;
    // What has no collider takes no cell.
    bool PlaceObjectAcrossTiles(Tile* tile_type, const Collider* collider, Vec3 position);
    void RemoveObjectAcrossTiles(SceneObject& scene_object_to_remove);
    bool RemoveObjectAcrossTiles(Vec3 extents, Vec3 position);
    // Whether all cells that it does not cover yet are lit and vacant. Turned, it lies across there.
    bool CanMove(Vec3 old_position, Vec3 extents, Vec3 new_position, bool turned = false) const;
    bool MoveTile(Vec3 old_position, Vec3 extents, Vec3 new_position, Tile* tile_type, bool turned = false);

    // --- Light. Nothing outside the grid is lit.

    bool CoordIsInBounds(Coord coord) const { return _editor_tiles.Contains(coord); }
    bool IsIlluminated(Coord coord) const;
    bool IsIlluminated(const Collider* collider, Vec3 position) const;
    // The cell pops up after both delays, and what is hidden on it shows a second later.
    void SetTileAsLit(Coord tile_coord, float camera_delay, float delay_for_tile);
    // A free cell becomes "Explored" or "Empty".
    void CheckTileForLight(Coord tile_coord);
    void CheckTileForObstacles(Coord tile_coord);
    Routine CheckAllTilesRoutine();

    // False outside the board.
    bool SetTileHighlight(Coord coord, TileHighlightState state);

    // --- Waypoints, where a map has any

    const Waypoints& visual_waypoints() const { return _tmp_waypoints; }
    void RefreshVisualWaypoints() { UpdateWaypointPathfinding(_tmp_waypoints); }
    bool VisualAndRealWaypointsAreAligned() const;
    // Nothing that is placed can cut one off.
    bool CheckWaypointsTraversable(const CellGrid<Tile*>&) const { return true; }
    bool CheckWaypointTraversable(const Waypoint&, const CellGrid<Tile*>&) const { return true; }

    void Fields(FieldList& field) override;

private:
    CellGrid<Tile*> GenerateFromStringArray(const GridSizeData& grid, SceneObject* grid_transform,
                                            const CellGrid<std::string>& string_tiles);
    SceneObject& GetTile(const GridSizeData& grid, int x, int y, SceneObject* grid_transform, float tile_scalar);
    void SetWaypoints(const CellGrid<Tile*>& tiles);
    void UpdateWaypointPathfinding(const Waypoints& waypoints);
    void RefreshWaypoints();

    Tile* Kind(std::string_view name) const { return _tile_types->TileDictionary().Find(name); }
    bool IsFree(Coord cell) const;
    bool IsLit(Coord cell) const;
    bool IsVacant(Coord cell) const;
    bool Occupy(Coord first, int width, int depth, Tile* tile);
    void PlaceAndShow(Coord cell, Tile* tile);
    std::vector<Coord> CellsOfKind(const Tile* kind, Vec3 pos, int width, int depth) const;
    std::vector<Coord> CellsUnder(Vec3 extents, Vec3 position) const;

    bool _is_setup = false;
    CellGrid<Tile*> _tiles;
    CellGrid<Ref<EditorTile>> _editor_tiles;
    Waypoints _waypoints;
    Waypoints _tmp_waypoints;
    Ref<SceneObject> _parent;
};

// Builds the board when its step of the start-up has come.
class TileGridController : public Component {
public:
    TileGridManager* _tile_grid_manager = nullptr;
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    Ref<SceneObject> _holder;  // of the cells
    GameEvent* _obstacles_generated = nullptr;
    GameEventData* _set_tile_grid_manager = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_tile_grid_manager, _line_renderer_highlight_manager, _holder, _obstacles_generated, _set_tile_grid_manager,
          _execution_state);

    void SetupObstacles();
    void RemoveObjectAcrossTiles(SceneObject& object_to_remove);
    // Takes a std::pair of a Vec3 and a HighlightState, and outlines the cell there.
    void SetTileHighlight(const Payload& tile_highlight_data);

private:
    void Created() override;
};

// Marks an object that stands for a kind of tile: a tree for "Obstacle".
class TileGridObject : public Component {
public:
    Tile* _tile_type = nullptr;
    NEEDS(_tile_type);

    Tile* tile_type() const { return _tile_type; }
};

// In no scene.
class TileValues : public Component {
public:
    Vec2 value{0};
    Tile* type = nullptr;

    void Set(Vec2 n_value, Tile* n_type) {
        value = n_value;
        type = n_type;
    }
};
