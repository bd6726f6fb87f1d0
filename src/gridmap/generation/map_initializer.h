// Which map a world has, and how far it has grown.
#pragma once

#include "engine/scene/component.h"
#include "gridmap/generation/map_data.h"

class ExecutionState;
class GameEvent;
class GameEventData;
class Pathfinder;
class SharedString;
class TextAsset;
class TileGridManager;
class UserDataWorldContainer;
class WorldContainer;
class WorldGameplayData;

// Chooses the map, keeps the choice in the world's save, and sends it to the generator.
class MapInitializer : public Component {
public:
    bool _run_on_start = false;
    bool _add_new_files_automatically = false;  // those in the world's folder
    SharedString* _map_file_path = nullptr;     // the folder of all worlds' folders, among the texts
    WorldContainer* _world_container = nullptr;
    GameEventData* _set_map_seed_data = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    int seed_index = 0;
    // For a damaged file: the garden then opens on the plain map that the file's name tells, in the sizes that are
    // called like the world's folder.
    Pathfinder* _fallback_pathfinder = nullptr;
    NEEDS(_map_file_path, _world_container, _set_map_seed_data, _data_world, _fallback_pathfinder);

    void InitializeMap();
    // The saved map, or else the next.
    void SetMap();
    // The world's maps in their order; after the last, any but the most recent.
    std::string DetermineNextMap();
    void SendMapSeedData(const std::string& map_key);
    std::optional<MapSeedData> GetMapSeedData(const std::string& map_key) const;
    void FindNewMaps();

    // --- For developers

    // Any file below the maps' folder, and the save doesn't hear of it.
    void InitializeMapFromFile(const std::string& seed_string);
    void SetMapByKey(const std::string& seed_string);

private:
    void Started() override;
    WorldGameplayData& world() const;
    const TextAsset* FindMap(const std::string& map_key) const;
    MapSeedData PlainMap(const std::string& map_key) const;
};

// A plain map for scenes that have no world.
// In no scene: the game uses MapInitializer.
class MapInitializerAuto : public Component {
public:
    GameEventData* _set_map_seed_data = nullptr;
    Pathfinder* _pathfinder = nullptr;
    Datas* _grid_sequence = nullptr;
    GridGenerationMethod* _generation_method = nullptr;
    NEEDS(_set_map_seed_data, _pathfinder, _grid_sequence, _generation_method);

private:
    void Started() override;
};

// Loads the stages of the generated map into the tile grid. That empties it: the board has to be built anew.
class MapSequenceManager : public Component {
public:
    GameEvent* _grid_generated = nullptr;
    GameEvent* _deselect_all = nullptr;
    GameEvent* _seed_set = nullptr;
    GameEvent* _grid_size_changing_alert = nullptr;
    GameEventData* _set_seed = nullptr;
    GameEventData* _on_map_stage = nullptr;
    TileGrid* _tile_grid = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    MapSequenceData* _map_sequence = nullptr;
    ExecutionState* _execution_state = nullptr;
    bool _ignore_save_data = false;
    NEEDS(_grid_generated, _deselect_all, _seed_set, _grid_size_changing_alert, _set_seed, _on_map_stage, _tile_grid,
          _data_world, _map_sequence, _execution_state);

    int current_stage_index() const { return _current_stage_index; }

    void SetupMapSequence();
    void LoadGridSequenceProgress();
    void AdvanceMapSequence();
    // These two leave the saved stage as it is.
    void GoBack();
    void GoToStage(int stage);

private:
    void WarnOfChange();
    void LoadStage(int stage);
    void AnnounceStage();

    int _current_stage_index = 0;
};

struct GridSizeZoomPairingInfo {
    GridSizeData* grid = nullptr;
    float zoom_min = 0;
    float zoom_max = 0;
};

// Lets the camera's reach follow the map's stage, in worlds where it doesn't follow the sections.
// In no scene: the game uses GridSectionManager.
class GridMapZoomManager : public Component {
public:
    TileGridManager* _tile_grid_manager = nullptr;
    std::vector<GridSizeZoomPairingInfo> _grid_zoom_pairings;
    GameEventData* _set_zoom_min = nullptr;
    GameEventData* _set_zoom_max = nullptr;
    NEEDS(_tile_grid_manager, _set_zoom_min, _set_zoom_max);

    void UpdateZoomBasedOnGridSize();
};
