/*
 * Puts things on cells by three routes: placements when a section opens, placements when a channel
 * is raised, and regrowth on a timer. Placements work out cells and delays and end in SpawnItem.
 * Regrowth starts in CheckForRandomSpawns, which hands a shrinking allowance to one open section
 * after another. The section draws a kind by weight and calls back into SpawnAtPosition here,
 * which raises a request instead of spawning anything itself.
 */
#include "gridmap/section_spawns.h"

#include "engine/core/random.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "framework/event_listeners.h"
#include "framework/routines.h"
#include "framework/spawn_object.h"
#include "gridmap/sections.h"
#include "gridmap/tile_grid_manager.h"

namespace {

bool IsFreeCellOf(const GridSection& section, TileGrid& tile_grid, Coord cell) {
    return section.Contains(cell) && tile_grid.IsBuildable(cell);
}

}  // namespace

// --- Placements

void GridSectionSpawnData::Spawn(TileGrid& tile_grid, const GridSection& section, float delay,
                                 std::vector<Coord>& taken) const {
    // Listed cells are neither compared with `taken` nor added to it. Only random ones are.
    for (Coord cell : randomize_grid_position ? GenerateRandomSpawnPoints(tile_grid, section, taken) : grid_positions) {
        // Gives up the remaining cells too, not just this one: of three listed cells with the
        // second occupied, only the first gets its item.
        if (_requires_empty_space && !tile_grid.IsBuildable(cell))
            return;
        // SpawnAtPositionWithDelay adds another 0.1. A cell two diagonals into the wave, with a
        // delay of 0.5, gets its item after 0.1 + 0.5 + 1 + 0.1 = 1.7 seconds.
        SpawnAtPositionWithDelay(tile_grid, cell, section.WaveDelay(cell) + delay + 1);
    }
}

// Uses the listed cells alone. A placement that has only a random count puts nothing down by this
// route.
void GridSectionSpawnData::Spawn(TileGrid& tile_grid, float delay) const {
    for (Coord cell : grid_positions)
        SpawnAtPositionWithDelay(tile_grid, cell, delay);
}

void GridSectionSpawnData::SpawnAtPositionWithDelay(TileGrid& tile_grid, Coord position, float delay) const {
    SpawnItem(tile_grid.grid()->CoordToPosition(position), delay + 0.1f);
}

// An occupied cell, or one outside the section, is passed over silently. The item comes without
// the extra 0.1 seconds.
void GridSectionSpawnData::SpawnAtPosition(TileGrid& tile_grid, const GridSection& section, Coord position) const {
    if (IsFreeCellOf(section, tile_grid, position))
        SpawnItem(tile_grid.grid()->CoordToPosition(position), 0);
}

void GridSectionSpawnData::SpawnItem(Vec3 position, float delay) const {
    _item_to_spawn->Spawn(position, delay);
}

// Stops at the first failed search, so the result may be short or empty.
std::vector<Coord> GridSectionSpawnData::GenerateRandomSpawnPoints(TileGrid& tile_grid, const GridSection& section,
                                                                   std::vector<Coord>& taken) const {
    std::vector<Coord> cells;
    while (int(cells.size()) < count_to_spawn_randomized) {
        const std::optional<Coord> cell = GetRandomUnoccupiedPosition(tile_grid, section, taken);
        if (!cell)
            break;
        cells.push_back(*cell);
        // The items appear only after a delay, so the grid may still call this cell buildable. The
        // list keeps later draws, and later placements that share it, from choosing it again.
        taken.push_back(*cell);
    }
    return cells;
}

std::optional<Coord> GridSectionSpawnData::GetRandomUnoccupiedPosition(TileGrid& tile_grid, const GridSection& section,
                                                                       const std::vector<Coord>& taken) {
    // Draws may hit the same cell twice, and nine misses count as no room. With one cell in ten
    // free, a search succeeds about 61 times in 100.
    constexpr int kDraws = 9;
    for (int draw = 0; draw < kDraws && !section.tiles.empty(); ++draw) {
        const Coord cell = section.tiles[size_t(Random::Range(0, int(section.tiles.size())))];
        if (tile_grid.IsBuildable(cell) && std::ranges::count(taken, cell) == 0)
            return cell;
    }
    return std::nullopt;
}

void GridSectionSpawnData::Items(FieldList& item) {
    item(_item_to_spawn);
    item(count_to_spawn_randomized);
    item(grid_positions);
    item(_requires_empty_space);
    // Derived, not read from the file, and so set after the count: 2 means random cells, 0 means
    // the listed ones.
    randomize_grid_position = count_to_spawn_randomized > 0;
}

void ConditionGridSectionSpawnData::Check(TileGrid& tile_grid) const {
    // With no conditions at all this is true, and the things appear.
    if (std::ranges::all_of(_condition_counts, &ConditionCount::IsMet))
        _grid_section_spawn_data.Spawn(tile_grid, 0);
}

void ConditionGridSectionSpawnData::Fields(FieldList& field) {
    field("_condition_counts", _condition_counts);
    field("_grid_section_spawn_data", _grid_section_spawn_data);
}

void GridSectionSpawnDataOnGameEvent::Fields(FieldList& field) {
    field("game_event", game_event);
    field("grid_section_spawn_data", grid_section_spawn_data);
}

void GridSectionSpawnerOnDemand::Started() {
    // The object stays off until all its listeners are attached, and is then switched on once.
    _game_event_listener->SetActive(false);
    // Each listener keeps a pointer to its entry and reads the placement only when the event
    // comes, so the entries must live as long as the listeners.
    for (const GridSectionSpawnDataOnGameEvent* entry : _spawn_data_on_game_events)
        CreateComponent(*_game_event_listener, entry->game_event, this,
                        [=, this] { HandleGridSectionSpawnData(entry->grid_section_spawn_data); });
    _game_event_listener->SetActive(true);
}

// The camera goes to the first listed cell, or to a default Coord when the list is empty. The
// items follow 0.6 seconds later.
void GridSectionSpawnerOnDemand::HandleGridSectionSpawnData(const GridSectionSpawnData& grid_section_spawn_data) {
    _move_camera_to_position->Raise(
        name(), _grid_section_manager->GetCameraPositionForTile(grid_section_spawn_data.GetCoord()));
    grid_section_spawn_data.Spawn(*_tile_grid_manager->tile_grid, 0.5f);
}

// --- Regrowth

float GridSectionRespawnData::GetWeight(int curr_map_index) const {
    // With 2 as the unlocked index, 6 as the target and a weight of 8, index 2 still gives 0,
    // index 4 gives 4, and 6 or more gives 8.
    if (curr_map_index < map_index_unlocked)
        return 0;
    if (curr_map_index >= map_index_weighted_target)
        return weight;
    // The divisor cannot be 0 here: the current index is at least map_index_unlocked and below the
    // target.
    return weight * float(curr_map_index - map_index_unlocked) / float(map_index_weighted_target - map_index_unlocked);
}

void GridSectionRespawnData::SpawnAtPosition(TileGrid& tile_grid, const GridSection& section, Coord position) {
    if (IsFreeCellOf(section, tile_grid, position))
        FireSpawnEvent(tile_grid.grid()->CoordToPosition(position), 0);
}

void GridSectionRespawnData::Fields(FieldList& field) {
    field("map_index_unlocked", map_index_unlocked);
    field("map_index_weighted_target", map_index_weighted_target);
    field("weight", weight);
    field("_game_event_data", _game_event_data);
}

// The plant is only asked for. The request carries all that the receiver of the channel needs:
// what, where and when.
void WildFloraGridSectionRespawnData::FireSpawnEvent(Vec3 position, float delay) {
    _game_event_data->Raise(name(), WildFloraRequest{_flora_data, position, delay});
}

void WildFloraGridSectionRespawnData::Fields(FieldList& field) {
    GridSectionRespawnData::Fields(field);
    field("_flora_data", _flora_data);
}

void GridSectionRegrowthManager::Started() {
    RoutineHelpers::DoEvery(this, _spawn_frequency, [this] { CheckForRandomSpawns(); });
}

void GridSectionRegrowthManager::CheckForRandomSpawns(bool force_spawns) {
    // A copy, so that dropping the locked sections leaves the shared list whole.
    std::vector<GridSection*> open = _grid_sections->Value();
    std::erase_if(open, [](const GridSection* section) { return !section->unlocked; });
    const int count = int(open.size());
    // The weed limit grows with the land: 2 per section and 4 open sections allow 8, and the ninth
    // weed stops regrowth. The test for empty must stay even if the minimum is set to 0, as the
    // maximum below needs at least one element.
    if (!_grid_sections->loaded || open.empty() || count < _minimum_sections_unlocked_before_starting ||
        _shared_flora_controllers->GetCountWeeds() > _max_num_weeds_per_section * count)
        return;
    // One index for all sections, so early land also regrows the kinds that later sections
    // brought.
    const int highest_index = std::ranges::max(open, {}, &GridSection::index)->index;
    // What one section grows is taken from the rest. With 5 in total and 1 per section, the sixth
    // section gets a chance only if one before it grew nothing.
    int left = _max_regrowth_total_per_check;
    for (GridSection* section : open)
        if (left > 0)
            left -= section->PopulateGridSectionWithRegrowth(
                *_tile_grid_manager->tile_grid, force_spawns ? 1 : _per_tile_probability_to_spawn,
                std::min(left, _max_regrowth_per_section_per_check), highest_index);
}

ASSET_CLASS(GridSectionRespawnData);
ASSET_CLASS(GridSectionSpawnDataOnGameEvent);
ASSET_CLASS(WildFloraGridSectionRespawnData);
