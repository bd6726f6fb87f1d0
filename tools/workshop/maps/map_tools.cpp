/*
 * Turns a designer's settings and clicks into map files. MapSeedCreator makes a map from its
 * fields and writes it as a file; MapSequenceEditor reads a map's file back and keeps the cells
 * whose kind differs from the generated one. Saving edits, for now or for good, goes through
 * TakeEdits, which hands the result to _map_sequence_data; SaveEdits then writes it, too. The
 * editor needs SetupEditorTiles first, and again once the cells are replaced, because it compares
 * those that it found then.
 */
#include "workshop/maps/map_tools.h"

#include "engine/core/random.h"
#include "engine/device/files.h"
#include "framework/event_channels.h"
#include "gridmap/generation/generation_methods.h"
#include "persistence/save_files.h"
#include "ui/panels/modal_window.h"

ASSET_CLASS(BasicEditorTileMode);

MapSeedData MapSeedCreator::NextMap() {
    if (_generate_random_seed)
        _seed = Random::Range(0, std::numeric_limits<int>::max());
    return {.seed = _seed,
            .count_of_waypoints = _count_of_waypoints,
            .spawn_offset = _spawn_offset,
            .obstacle_percent = _obstacle_percent,
            .pathfinder_key = _pathfinder->name(),
            .grid_sequence_key = _grid_sequence->name(),
            .generation_method_key = _generation_method->name()};
}

void MapSeedCreator::CreateMapSeedData(MapSeedData map_seed_data_obj) {
    map_seed_data_obj.tile_modifications_dictionary.Clear();
    if (Files::FileExists(FileOf(map_seed_data_obj)))
        AskToSave(map_seed_data_obj);
    else
        SaveJson(FileOf(map_seed_data_obj), JSONLoader::ToJson(map_seed_data_obj));
}

void MapSeedCreator::SaveJson(const std::string& file_path, const std::string& json) {
    // After a failure neither the message nor the event comes, so whoever hears the event can
    // count on the file having been saved.
    if (!JSONLoader::Save(file_path, json, true))
        return;
    Log::Message("[MapSeedCreator] Seed Created: " + file_path);
    if (_json_map_seed_created)
        _json_map_seed_created->Raise(name(), file_path);
}

std::string MapSeedCreator::FileOf(const MapSeedData& map) const {
    return MapFiles::OnDisk(_map_file_path->Value() + "/" + map.key());
}

void MapSeedCreator::AskToSave(const MapSeedData& map) {
    // Path and JSON are fixed when the question is asked, so fields that change before the answer
    // have no effect on what is written.
    const Callback<> save(this, [this, file = FileOf(map), json = JSONLoader::ToJson(map)] { SaveJson(file, json); });
    _show_modal_window->Raise(name(), ModalWindowOptions(
                                          ModalWindowOptions::Message, "This will overwrite and existing file", nullptr,
                                          save, "Overwrite Map", false, [] {}, "Cancel"));
}

void MapSequenceEditor::SetupEditorTiles() {
    const std::vector<EditorTile*> cells = _editor_tiles_holder->GetAllBelow<EditorTile>();
    _editor_tiles.assign(cells.begin(), cells.end());
}

void MapSequenceEditor::SaveEditsTemporarily() {
    if (auto map = ReadFile())
        TakeEdits(map->tile_modifications_dictionary);
}

void MapSequenceEditor::SaveEdits() {
    std::optional<MapSeedData> map = ReadFile();
    if (!map)
        return;
    TakeEdits(map->tile_modifications_dictionary);
    map->tile_modifications_dictionary = _map_sequence_data->GetGridModifications();
    if (JSONLoader::Save(file(), JSONLoader::ToJson(*map), true))
        _edits_made_since_last_save->Raise(name(), false);
}

void MapSequenceEditor::ResetTileModifications() {
    if (auto map = ReadFile()) {
        _map_sequence_data->UpdateGridModifications(map->tile_modifications_dictionary);
        _edits_made_since_last_save->Raise(name(), false);
    }
}

void MapSequenceEditor::TakeEdits(const GridModifications& saved) {
    GridModifications edits = saved;
    // Without a stage to compare with, the saved edits go on unchanged, and the event reports
    // nothing unsaved.
    if (const GeneratedCells* stage = _map_sequence_data->GetTileGridForStage(_current_stage_index)) {
        CellGrid<Tile*> shown(stage->width(), stage->height());
        for (EditorTile* cell : _editor_tiles)
            if (cell && shown.Contains(cell->coord()))
                shown[cell->coord()] = cell->type;
        for (int y = 0; y < shown.height(); ++y)
            for (int x = 0; x < shown.width(); ++x) {
                // Just the differences are kept. A cell generated as A and saved as B loses its
                // entry when it shows A again, and its entry becomes C when it shows C. A cell
                // that no editor tile covers has no kind here, so its entry stays as saved.
                const auto [generated, key] = (*stage)[{x, y}];
                if (const Tile* kind = shown[{x, y}]; kind == generated)
                    edits.Remove(key);
                else if (kind)
                    edits[key] = kind->Name();
            }
    }
    // Has to come before the next line, which moves the edits away.
    _edits_made_since_last_save->Raise(name(), !(edits == saved));
    _map_sequence_data->UpdateGridModifications(std::move(edits));
}

std::string MapSequenceEditor::file() const {
    const std::string& folder = _current_directory->Value();
    return MapFiles::OnDisk(_map_file_path->Value() + "/" + (folder.empty() ? "" : folder + "/") +
                            _map_sequence_data->key());
}

std::optional<MapSeedData> MapSequenceEditor::ReadFile() const {
    if (!Files::FileExists(file()))
        Log::Warning("There is no map file " + file(), this);
    return MapFiles::Read(file());
}

void BasicEditorTileMode::UpdateType(EditorTile& editor_tile) {
    auto is_allowed = [&](Tile* kind) { return std::ranges::count(allowed_types->value, kind) > 0; };
    if (!is_allowed(editor_tile.type))
        return;
    const std::vector<Tile*>& kinds = editor_tile.types->value;
    // With kinds A, B, C and D, of which A and C are allowed, index 0 goes past 1 to 2, and 2 goes
    // past 3 back to 0. The loop ends at the latest on the cell's own kind, which was found
    // allowed above; so that kind has to be among the cell's types.
    do
        editor_tile.index = (editor_tile.index + 1) % int(kinds.size());
    while (!is_allowed(kinds[size_t(editor_tile.index)]));
}

void BasicEditorTileMode::Fields(FieldList& field) {
    field("allowed_types", allowed_types);
}
