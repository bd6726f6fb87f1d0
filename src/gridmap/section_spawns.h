// What appears on the land: when a section opens, when a channel is raised, and by and by on empty cells.
#pragma once

#include <optional>
#include <vector>

#include "economy/condition.h"
#include "engine/scene/scene_object.h"
#include "gridmap/coord.h"

class FloraData;
class GameEvent;
class GameEventData;
class GridSection;
class GridSectionManager;
class GridSections;
class SharedFloraControllers;
class SpawnObject;
class TileGrid;
class TileGridManager;

// One kind of thing, and the cells on which it appears.
struct GridSectionSpawnData {
    SpawnObject* _item_to_spawn = nullptr;
    std::vector<Coord> grid_positions;
    bool randomize_grid_position = false;  // so many free cells of the section take their place
    int count_to_spawn_randomized = 0;
    bool _requires_empty_space = true;  // in a section, the first cell that is taken ends it

    // With the section's wave of light. `taken` has the cells that were promised to others, and gets its own.
    void Spawn(TileGrid& tile_grid, const GridSection& section, float delay, std::vector<Coord>& taken) const;
    // Whatever is there.
    void Spawn(TileGrid& tile_grid, float delay) const;
    void SpawnAtPositionWithDelay(TileGrid& tile_grid, Coord position, float delay) const;
    // Only on a free cell of the section.
    void SpawnAtPosition(TileGrid& tile_grid, const GridSection& section, Coord position) const;
    void SpawnItem(Vec3 position, float delay) const;
    Coord GetCoord() const { return grid_positions.empty() ? Coord() : grid_positions.front(); }

    // Fewer where free cells are hard to find.
    std::vector<Coord> GenerateRandomSpawnPoints(TileGrid& tile_grid, const GridSection& section,
                                                 std::vector<Coord>& taken) const;
    static std::optional<Coord> GetRandomUnoccupiedPosition(TileGrid& tile_grid, const GridSection& section,
                                                            const std::vector<Coord>& taken);

    // ["wild_daisy_1", 2] on two random cells, ["spawn_hob", 0, [[7, 9]]] on this one.
    void Items(FieldList& item);
};

struct ConditionGridSectionSpawnData {
    std::vector<ConditionCount> _condition_counts;
    GridSectionSpawnData _grid_section_spawn_data;

    // It appears when all conditions are met.
    void Check(TileGrid& tile_grid) const;
    void Fields(FieldList& field);
};

class GridSectionSpawnDataOnGameEvent : public Asset {
public:
    GameEvent* game_event = nullptr;
    GridSectionSpawnData grid_section_spawn_data;

    void Fields(FieldList& field) override;
};

// Lets things appear when their channel is raised, and turns the camera to them.
// In no scene.
class GridSectionSpawnerOnDemand : public Component {
public:
    std::vector<GridSectionSpawnDataOnGameEvent*> _spawn_data_on_game_events;
    Ref<SceneObject> _game_event_listener;  // gets the listeners
    GameEventData* _move_camera_to_position = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    Ref<GridSectionManager> _grid_section_manager;
    NEEDS(_game_event_listener, _move_camera_to_position, _tile_grid_manager, _grid_section_manager);

    void HandleGridSectionSpawnData(const GridSectionSpawnData& grid_section_spawn_data);

protected:
    void Started() override;
};

// --- Regrowth

// Something that grows back. It gets likelier as the player opens sections of a higher index.
class GridSectionRespawnData : public Asset {
public:
    int map_index_unlocked = 0;         // from here on it gains weight
    int map_index_weighted_target = 0;  // and here it has all of it
    float weight = 0;
    GameEventData* _game_event_data = nullptr;

    float GetWeight(int curr_map_index) const;
    // Only on a free cell of the section.
    void SpawnAtPosition(TileGrid& tile_grid, const GridSection& section, Coord position);
    virtual void FireSpawnEvent(Vec3 position, float delay) = 0;

    void Fields(FieldList& field) override;
};

class WildFloraGridSectionRespawnData : public GridSectionRespawnData {
public:
    FloraData* _flora_data = nullptr;

    void FireSpawnEvent(Vec3 position, float delay) override;
    void Fields(FieldList& field) override;
};

struct GridSectionRespawnDataWeighted {
    float weight = 0;
    GridSectionRespawnData* data = nullptr;
};

// Earlier sections, and their earlier cells, get the first chances.
class GridSectionRegrowthManager : public Component {
public:
    GridSections* _grid_sections = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    SharedFloraControllers* _shared_flora_controllers = nullptr;
    float _per_tile_probability_to_spawn = 0.01f;
    float _spawn_frequency = 30;  // seconds
    int _max_regrowth_per_section_per_check = 1;
    int _max_regrowth_total_per_check = 5;
    int _minimum_sections_unlocked_before_starting = 4;
    int _max_num_weeds_per_section = 2;
    NEEDS(_grid_sections, _tile_grid_manager, _shared_flora_controllers);

    // By force every free cell has its chance for sure.
    void CheckForRandomSpawns(bool force_spawns = false);

protected:
    void Started() override;
};
