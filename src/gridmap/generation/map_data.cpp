/*
 * Holds a map as its settings, read from JSON, and as the stages made from them, and hands a stage
 * to the TileGrid as names of kinds. A sequence is begun by InitializeMapSequenceData and then
 * filled by AddMapStage, stage by stage. The designer's edits stay apart from the generated cells
 * and are laid over them, by key, only when a stage is handed on.
 */
#include "gridmap/generation/map_data.h"

#include "engine/core/content.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/device/files.h"
#include "gridmap/generation/generation_methods.h"
#include "persistence/save_files.h"

ASSET_CLASS(MapSequenceData);

std::string MapSeedData::key() const {
    // Seed 12 with the method key "even" gives 12_even. Maps that differ only in waypoints, fill
    // or sizes share it.
    return Format("{0}_{1}", seed, generation_method_key);
}

void MapSeedData::Fields(FieldList& field) {
    field("seed", seed);
    field("count_of_waypoints", count_of_waypoints);
    field("spawn_offset", spawn_offset);
    field("obstacle_percent", obstacle_percent);
    field("pathfinder_key", pathfinder_key);
    field("grid_sequence_key", grid_sequence_key);
    field("generation_method_key", generation_method_key);
    field("tile_modifications_dictionary", tile_modifications_dictionary);
    field("tile_fill_dictionary", tile_fill_dictionary);
}

void MapStageData::InitializeTileGridForStage(TileGrid& tile_grid, const GridModifications& grid_modifications) const {
    tile_grid.SetSpawnPoint(_spawn_point);
    tile_grid.Initialize(_grid_size, _grid_offset);
    // The names come as one flat list without a width, so the grid gets its size first.
    tile_grid.SetStringTiles(GetTileGridAsStringArray(_tiles, grid_modifications));
}

std::vector<std::string> MapStageData::GetTileGridAsStringArray(const GeneratedCells& tile_grid,
                                                                const GridModifications& grid_modification) {
    std::vector<std::string> names;
    // Row after row: in a grid 5 wide, (2, 1) is name 1 * 5 + 2 = 7.
    for (int y = 0; y < tile_grid.height(); ++y)
        for (int x = 0; x < tile_grid.width(); ++x) {
            const MapSequenceTileData& cell = tile_grid[{x, y}];
            // Found by the cell's key, not by its place, which shifts when a later stage puts new
            // cells before it.
            const std::string* edited = grid_modification.Find(cell.key);
            names.push_back(edited ? *edited : cell.type->Name());
        }
    return names;
}

std::string MapSequenceData::key() const {
    return Format("{0}_{1}", _seed, _generation_method);
}

void MapSequenceData::InitializeMapSequenceData(Coord spawn_offset, int seed, GridModifications grid_modifications,
                                                GridGenerationMethod* generation_method) {
    _spawn_offset = spawn_offset;
    _map_stages.clear();
    _seed = seed;
    _generation_method = generation_method;
    _grid_modifications = std::move(grid_modifications);
}

void MapSequenceData::AddMapStage(GeneratedCells tile_grid, Vec3 grid_offset, GridSizeData* grid_size,
                                  Coord spawn_point) {
    _map_stages.emplace_back(std::move(tile_grid), grid_offset, grid_size, spawn_point);
}

void MapSequenceData::InitializeTileGrid(TileGrid& tile_grid) const {
    tile_grid.spawn_offset = _spawn_offset;
    AdvanceTileGridToStage(tile_grid, 0);
}

void MapSequenceData::AdvanceTileGridToStage(TileGrid& tile_grid, int stage) const {
    if (HasStage(stage))
        _map_stages[size_t(stage)].InitializeTileGridForStage(tile_grid, _grid_modifications);
}

const GeneratedCells* MapSequenceData::GetTileGridForStage(int stage) const {
    // The pointer reaches into the list of stages, so the next AddMapStage or
    // InitializeMapSequenceData may end it. Edits are not in these cells.
    return HasStage(stage) ? &_map_stages[size_t(stage)].tiles() : nullptr;
}

std::string MapFiles::OnDisk(const std::string& path) {
    // Both kinds of path get the ending: maps/a becomes texts/maps/a.json in the content folder,
    // and /a becomes /a.json.
    return (path.starts_with('/') ? path : ContentFolder() + "texts/" + path) + ".json";
}

std::optional<MapSeedData> MapFiles::Parse(const std::string& name, const std::string& scrambled) {
    std::string reason = "it can't be read";
    try {
        std::optional<MapSeedData> map = JSONLoader::LoadDataFromString<MapSeedData>(scrambled, true);
        // A map that parses but lacks one of these three keys is refused too, with the reason set
        // at the start.
        if (map && !map->pathfinder_key.empty() && !map->grid_sequence_key.empty() &&
            !map->generation_method_key.empty())
            return map;
    } catch (const JsonError& error) {
        reason = error.what();
    }
    Log::Warning(Format("The map {0} is damaged: {1}", name, reason));
    return {};
}

std::optional<MapSeedData> MapFiles::Read(const std::string& file) {
    // A file that is not there gives none without a warning; a damaged one warns.
    return Files::FileExists(file) ? Parse(file, Files::Read(file)) : std::nullopt;
}
