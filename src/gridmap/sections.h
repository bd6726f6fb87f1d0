// The land is sold in sections, one after the other. To open one lights its cells in a wave and fills it with what the
// designer has put there.
#pragma once

#include <string>
#include <vector>

#include "economy/condition.h"
#include "economy/cost.h"
#include "engine/scene/routine.h"
#include "framework/shared_collections.h"
#include "gridmap/section_spawns.h"

class ExecutionState;
class GameEventString;
class Sound;
class Tile;
class TranslationData;
class UserDataWorldContainer;
class WorldContainer;

// A rectangle of cells, ends included. In files: [from x, to x, from y, to y].
struct CellArea {
    Coord from, to{-1, -1};

    std::vector<Coord> Cells() const;
    void Items(FieldList& item);
};

class GridSection : public StateDataAsset {
public:
    bool unlocked = false;
    std::string display_name, description;
    int increment = 0;  // a number behind the name
    TranslationData* td_display_name = nullptr;
    TranslationData* td_description = nullptr;
    Sprite* icon = nullptr;
    std::vector<Coord> tiles;
    CellArea area;  // gives the tiles where a file lists none
    Coord unlock_camera_location_tile;
    Coord map_unlock_location_tile;  // where its sign stands
    CurrencyCostPairing cost_to_unlock;
    int index = 0;
    std::vector<GridSectionSpawnData> grid_section_spawn_datas;                    // appear when it opens
    std::vector<GridSectionRespawnData*> grid_section_respawn_datas;               // grow back later
    std::vector<ConditionGridSectionSpawnData> fallback_grid_section_spawn_datas;  // are tried at every start
    ConditionCount condition_to_unlock;  // it is for sale only while this is met
    Tile* _tilled_tile = nullptr;        // nothing grows back there

    Action<> on_unlock;

    std::string translated_name() const;
    std::string translated_description() const;
    bool Contains(Coord cell) const { return std::ranges::count(tiles, cell) > 0; }
    // How many seconds after its first cell the wave of light reaches this one.
    float WaveDelay(Coord cell) const;
    // From 0 to 1: how much of the price the player has.
    float PriceInHand() const;

    void PopulateGridSection(TileGrid& tile_grid, float delay);
    // These two give how many things grew.
    int PopulateGridSectionWithRegrowth(TileGrid& tile_grid, float per_tile_probability,
                                        int max_regrowth_per_section_per_check, int curr_map_index);
    int AttemptRegrowthOnTile(TileGrid& tile_grid, Coord tile, float per_tile_probability);
    void UpdateRegrowthPossibilities(int curr_map_index);

    void ResetUnconditional() override { on_unlock.Clear(); }
    void ResetConditional() override { unlocked = false; }
    void Fields(FieldList& field) override;

private:
    std::vector<GridSectionRespawnDataWeighted> _grid_section_respawn_datas_weighted;
};

// In the order in which they are sold.
class GridSections : public SharedList<GridSection*> {
public:
    bool loaded = false;  // the save has said which are open
    Action<> on_loaded;
    Action<> on_section_unlocked;  // also after the load

    int count_unlocked() const;
    // The one that is sold next; none when all are open.
    GridSection* next() const;

    // At once when they are.
    void IsLoaded(const Callback<>& action_on_load);
    void SetLoaded(bool status);

    void ResetUnconditional() override;
};

// Opens sections for whoever has paid, keeps that in the save, and tells the camera how far it may go.
class GridSectionManager : public Component {
public:
    GridSections* _current_grid_sections = nullptr;  // gets those of the world
    WorldContainer* _current_world = nullptr;
    GameEvent* _update_fog_of_war = nullptr;  // carries whether it is animated
    GameEvent* _first_section_unlocked = nullptr;
    UserDataWorldContainer* _user_data_world = nullptr;
    GameEventData* _move_camera_to_position = nullptr;
    GameEventData* _update_camera_bounds = nullptr;
    GameEventData* _update_camera_zoom = nullptr;
    GameEventString* _grid_unlocked_string = nullptr;  // carries the index
    Sound* _grid_unlocked_sound = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    ExecutionState* _execution_state = nullptr;
    ExecutionState* _execution_state_tutorial = nullptr;  // the fallback placements are tried when it starts
    Vec2 _camera_bounds_padding_min{2.5f}, _camera_bounds_padding_max{2.5f};
    Vec3 _camera_position_offset{-9.5f, 0, -7};
    Vec2 _camera_zoom_min_max_initial{10, 30};
    float _camera_zoom_max_growth_per_section = 2;
    NEEDS(_current_grid_sections, _current_world, _update_fog_of_war, _first_section_unlocked, _user_data_world,
          _move_camera_to_position, _update_camera_bounds, _update_camera_zoom, _grid_unlocked_string,
          _grid_unlocked_sound, _tile_grid_manager, _execution_state, _execution_state_tutorial);

    void Load();
    void UnlockSection(GridSection& grid_section, bool animated);
    void UnlockPaidSection(GridSection& grid_section) { UnlockSection(grid_section, true); }
    void CheckUnlockedSectionsConditions();
    void Save();

    Vec3 GetCameraPositionForTile(Coord tile_to_move_camera_to) const;

protected:
    void Created() override;

private:
    void Celebrate(GridSection& grid_section);
    void UpdateCameraSettings();

    std::vector<GridSection*> _grid_sections_unlocked;
    bool _is_loaded = false;
};
