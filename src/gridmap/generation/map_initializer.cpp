/*
 * Picks the key of a world's map, turns the text behind it into seed data and raises that on a
 * channel; a second component loads the generated stages into the tile grid. With a save, a key
 * stored there wins as long as the world still has that map; otherwise one is drawn, and the
 * result is stored before it is sent. The stage manager works on a map sequence that must be
 * filled before its setup runs, and its loading, stepping and saving share one stage index.
 */
#include "gridmap/generation/map_initializer.h"

#include <charconv>

#include "engine/data/text_assets.h"
#include "engine/device/files.h"
#include "framework/event_channels.h"
#include "framework/loggers.h"
#include "framework/random_helpers.h"
#include "gridmap/generation/generation_methods.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "worlds/worlds.h"

namespace {

constexpr char kMapKey[] = "map_key", kMostRecentMap[] = "most_recent_map", kNoMap[] = "default";
constexpr char kSeedIndex[] = "seed_index", kWorldSeed[] = "world_seed", kStage[] = "grid_sequence";

void Tell(const std::string& message) {
    if (const DebugLogger* logger = DebugLoggerHub::grid_map_logger())
        logger->Log(message);
}

}  // namespace

void MapInitializer::Started() {
    if (_run_on_start)
        InitializeMap();
}

void MapInitializer::InitializeMap() {
    Tell(name() + " InitializeMap");
    // First, so that a new map can already be drawn, and a saved key that names one is found.
    if (_add_new_files_automatically)
        FindNewMaps();
    if (_data_world->data)
        _data_world->data->IsLoaded({this, &MapInitializer::SetMap});
    else
        SendMapSeedData(DetermineNextMap());
}

void MapInitializer::SetMap() {
    Tell("[" + name() + "] SetMap");
    UserDataWorld& save = *_data_world->data;
    // A save may hold a bare seed in place of a key. 1101 becomes "1101_simple_grid_generation",
    // and the seed is then set to 0 so that it can't overrule a later choice.
    if (const int seed = save.ints.Get(kWorldSeed)) {
        save.strings.Set(kMapKey, Format("{0}_simple_grid_generation", seed));
        save.ints.Set(kWorldSeed, 0);
    }
    const std::string key = save.strings.Get(kMapKey, kNoMap);
    SetMapByKey(key != kNoMap && FindMap(key) ? key : DetermineNextMap());
}

void MapInitializer::SetMapByKey(const std::string& seed_string) {
    // The first entry is what SetMap reads at the next start, the second is what a draw tries not
    // to repeat.
    _data_world->data->strings.Set(kMapKey, seed_string);
    _data_world->data->strings.Set(kMostRecentMap, seed_string);
    SendMapSeedData(seed_string);
}

std::string MapInitializer::DetermineNextMap() {
    Tell("[" + name() + "] DetermineNextMap");
    const std::vector<TextAsset*>& maps = world().maps;
    if (maps.empty())
        throw AssetError(world().name() + " has no map");
    const TextAsset* pick = RandomExtensions::GetRandom(maps);
    if (UserDataWorld* save = _data_world->data.get()) {
        // At most ten redraws, since a world with a single map would otherwise never get out of
        // the loop. A repeat is therefore unlikely, but possible.
        for (int redraws = 0; redraws < 10 && pick->name() == save->strings.Get(kMostRecentMap); ++redraws)
            pick = RandomExtensions::GetRandom(maps);
        // Counts the maps handed out in order, and overrules the random pick until the list is
        // used up. With three maps, 0, 1 and 2 give each in turn and store 1, 2 and 3; at 3 the
        // random pick stands.
        seed_index = std::max(save->ints.Get(kSeedIndex), 0);
        if (seed_index < int(maps.size())) {
            pick = maps[size_t(seed_index)];
            save->ints.Set(kSeedIndex, seed_index + 1);
        }
    }
    return pick->name();
}

void MapInitializer::SendMapSeedData(const std::string& map_key) {
    // Only a key that the world doesn't have sends nothing. The plain map is built even when the
    // file can be read, because value_or evaluates its argument first, so the fallback pathfinder
    // is needed every time.
    if (FindMap(map_key))
        _set_map_seed_data->Raise(name(), GetMapSeedData(map_key).value_or(PlainMap(map_key)));
    else
        Log::Warning(Format("{0} has no map {1}", &world(), map_key), this);
}

std::optional<MapSeedData> MapInitializer::GetMapSeedData(const std::string& map_key) const {
    const TextAsset* map = FindMap(map_key);
    return map ? MapFiles::Parse(map_key, map->text()) : std::nullopt;
}

MapSeedData MapInitializer::PlainMap(const std::string& map_key) const {
    // "1101_simple_grid_generation" gives the method "simple_grid_generation". Without an
    // underscore, npos + 1 wraps to 0 and the whole key is the method.
    MapSeedData map{.pathfinder_key = _fallback_pathfinder->key,
                    .grid_sequence_key = world().map_directory,
                    .generation_method_key = map_key.substr(map_key.find('_') + 1)};
    // Reading stops at the underscore. A key that doesn't begin with a number leaves the seed at
    // 0.
    std::from_chars(map_key.data(), map_key.data() + map_key.size(), map.seed);
    return map;
}

void MapInitializer::FindNewMaps() {
    // New maps go to the end, so a saved index still means the same map. The count keeps a second
    // run from adding them twice.
    for (TextAsset* map : TextAssets::In(_map_file_path->Value() + "/" + world().map_directory))
        if (std::ranges::count(world().maps, map) == 0)
            world().maps.push_back(map);
}

void MapInitializer::InitializeMapFromFile(const std::string& seed_string) {
    // "/meadow/1101_simple_grid_generation.json" and "meadow/1101_simple_grid_generation" lead to
    // the same path.
    std::string_view file = seed_string;
    if (file.starts_with('/'))
        file.remove_prefix(1);
    if (file.ends_with(".json"))
        file.remove_suffix(5);
    if (!Files::IsPlainPath(file)) {
        Log::Warning(Format("\"{0}\" is no name of a map", seed_string), this);
        return;
    }
    const std::string path = _map_file_path->Value() + "/" + std::string(file);
    const TextAsset* packed = TextAssets::Find(path);
    // The disk is tried only when no packed text has this path; a packed one that can't be parsed
    // sends nothing.
    if (auto map = packed ? MapFiles::Parse(path, packed->text()) : MapFiles::Read(MapFiles::OnDisk(path)))
        _set_map_seed_data->Raise(name(), *map);
}

WorldGameplayData& MapInitializer::world() const {
    return *_world_container->Value()->gameplay_data;
}

const TextAsset* MapInitializer::FindMap(const std::string& map_key) const {
    auto found = std::ranges::find(world().maps, map_key, &TextAsset::name);
    return found == world().maps.end() ? nullptr : *found;
}

void MapInitializerAuto::Started() {
    // What isn't named here keeps its default: seed 0, no waypoints, no obstacles and no changed
    // cells.
    _set_map_seed_data->Raise(name(), MapSeedData{.pathfinder_key = _pathfinder->name(),
                                                  .grid_sequence_key = _grid_sequence->name(),
                                                  .generation_method_key = _generation_method->name()});
}

void MapSequenceManager::SetupMapSequence() {
    // Back to 0 first, because the saved stage is compared with it. That stage is loaded before
    // the grid is announced as generated, and the execution state completes last.
    _current_stage_index = 0;
    _map_sequence->InitializeTileGrid(*_tile_grid);
    LoadGridSequenceProgress();
    _set_seed->Raise(name(), _map_sequence->seed());
    _seed_set->Raise(name());
    _grid_generated->Raise(name());
    _execution_state->Complete(name());
}

void MapSequenceManager::LoadGridSequenceProgress() {
    if (_ignore_save_data)
        return;
    if (const int stage = _data_world->data->ints.Get(kStage); stage != _current_stage_index) {
        LoadStage(stage);
        _on_map_stage->Raise(name(), stage);
    }
}

void MapSequenceManager::AdvanceMapSequence() {
    WarnOfChange();
    // With four stages, index 3 is the end: nothing is loaded, stored or announced.
    if (_current_stage_index >= _map_sequence->stage_count() - 1) {
        _current_stage_index = _map_sequence->stage_count() - 1;
        return;
    }
    LoadStage(_current_stage_index + 1);
    // A save without any numbers in it is left as it is.
    if (!_ignore_save_data && !_data_world->data->ints.Value().empty())
        _data_world->data->ints.Set(kStage, _current_stage_index);
    AnnounceStage();
}

void MapSequenceManager::GoBack() {
    WarnOfChange();
    if (_current_stage_index <= 0) {
        _current_stage_index = 0;
        return;
    }
    LoadStage(_current_stage_index - 1);
    AnnounceStage();
}

void MapSequenceManager::GoToStage(int stage) {
    WarnOfChange();
    // With four stages, 9 becomes 3 and -2 becomes 0.
    LoadStage(std::max(std::min(stage, _map_sequence->stage_count() - 1), 0));
    AnnounceStage();
}

// Panels and selections close before the grid changes under them.
void MapSequenceManager::WarnOfChange() {
    _grid_size_changing_alert->Raise(name());
    _deselect_all->Raise(name());
}

void MapSequenceManager::LoadStage(int stage) {
    _current_stage_index = stage;
    _map_sequence->AdvanceTileGridToStage(*_tile_grid, stage);
}

void MapSequenceManager::AnnounceStage() {
    _grid_generated->Raise(name());
    _on_map_stage->Raise(name(), _current_stage_index);
}

void GridMapZoomManager::UpdateZoomBasedOnGridSize() {
    // Compares the size asset itself, not its dimensions. A size without a pairing raises nothing.
    auto pairing =
        std::ranges::find(_grid_zoom_pairings, _tile_grid_manager->tile_grid->grid(), &GridSizeZoomPairingInfo::grid);
    if (pairing == _grid_zoom_pairings.end())
        return;
    _set_zoom_min->Raise(name(), pairing->zoom_min);
    _set_zoom_max->Raise(name(), pairing->zoom_max);
}
