// For designers: they write map files, and what has been changed in single cells.
#pragma once

#include "engine/scene/scene_object.h"
#include "gridmap/editor_tile.h"
#include "gridmap/generation/map_data.h"

class GameEvent;
class GameEventData;
class GameEventString;
class Pathfinder;
class SharedString;

class MapSeedCreator : public Component {
public:
    SharedString* _map_file_path = nullptr;
    GameEventString* _json_map_seed_created = nullptr;  // carries the file's path
    GameEventData* _show_modal_window = nullptr;
    int _seed = 0;
    int _count_of_waypoints = 1;
    int _spawn_offset = 2;
    bool _generate_random_seed = false;
    float _obstacle_percent = 0;
    Pathfinder* _pathfinder = nullptr;
    Datas* _grid_sequence = nullptr;
    GridGenerationMethod* _generation_method = nullptr;
    NEEDS(_map_file_path, _show_modal_window, _pathfinder, _grid_sequence, _generation_method);

    // What its fields say, with a new seed if that is to be drawn.
    MapSeedData NextMap();
    // That one. It always asks first.
    void CreateMapSeedData() { AskToSave(NextMap()); }
    // Without its edits. It asks only when the file is there already.
    void CreateMapSeedData(MapSeedData map_seed_data_obj);
    void SaveJson(const std::string& file_path, const std::string& json);

private:
    std::string FileOf(const MapSeedData& map) const;
    void AskToSave(const MapSeedData& map);
};

// Keeps the cells that a designer has given other kinds.
class MapSequenceEditor : public Component {
public:
    SharedString* _map_file_path = nullptr;
    SharedString* _current_directory = nullptr;
    MapSequenceData* _map_sequence_data = nullptr;
    Ref<SceneObject> _editor_tiles_holder;
    GameEvent* _edits_made_since_last_save = nullptr;
    NEEDS(_map_file_path, _current_directory, _map_sequence_data, _editor_tiles_holder, _edits_made_since_last_save);

    void SetupMapSequence() { SetStage(0); }
    void SetStage(int stage_index) { _current_stage_index = stage_index; }
    void SetupEditorTiles();

    // These three do nothing but warn when the map's file can't be read.
    void SaveEditsTemporarily();
    void SaveEdits();
    void ResetTileModifications();

private:
    std::string file() const;
    std::optional<MapSeedData> ReadFile() const;
    void TakeEdits(const GridModifications& saved);

    int _current_stage_index = 0;
    std::vector<Ref<EditorTile>> _editor_tiles;
};

// Goes round some kinds, and leaves cells of other kinds alone.
class BasicEditorTileMode : public EditorTileMode {
public:
    Tiles* allowed_types = nullptr;

    void UpdateType(EditorTile& editor_tile) override;
    void Fields(FieldList& field) override;
};
