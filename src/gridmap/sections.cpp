/*
 * Holds the sections of a world, restores which ones are open, and opens new ones. Load copies the
 * world's list, reads the saved flags, then releases the callbacks that waited in IsLoaded.
 * UnlockSection is the one way to open a section: it lights the cells at once while loading, or
 * goes through Celebrate, which spreads light, items and fog over time and then moves the camera.
 * The `unlocked` flag on each section is the shared state from which next(), the camera limits and
 * the save are worked out.
 */
#include "gridmap/sections.h"

#include "audio/sound.h"
#include "economy/currency.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "framework/event_channels.h"
#include "framework/random_helpers.h"
#include "framework/routines.h"
#include "gridmap/tile_grid_manager.h"
#include "input/pan_zoom.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "ui/texts/translations.h"
#include "worlds/worlds.h"

namespace {

constexpr float kWaveStep = 0.05f;    // seconds from one diagonal of cells to the next
constexpr float kCameraDelay = 0.5f;  // that the camera gets to arrive

// The key is built from the asset's name, so a renamed section no longer finds its saved state.
std::string SaveKey(const GridSection& section) {
    return section.name() + "_unlocked";
}

}  // namespace

// Both ends belong to the area: from (2, 3) to (4, 4) gives 3 * 2 = 6 cells, column by column. An
// end below its start gives none.
std::vector<Coord> CellArea::Cells() const {
    std::vector<Coord> cells;
    for (int x = from.x; x <= to.x; ++x)
        for (int y = from.y; y <= to.y; ++y)
            cells.emplace_back(x, y);
    return cells;
}

// The file has both x values first, then both y values: 2, 4, 3, 4 for x from 2 to 4 and y from 3
// to 4.
void CellArea::Items(FieldList& item) {
    item(from.x);
    item(to.x);
    item(from.y);
    item(to.y);
}

// --- One section

std::string GridSection::translated_name() const {
    if (!td_display_name)
        return display_name;
    // An increment of 0 shows the name alone, while 2 makes it "name: 2". The plain display_name
    // above never gets a number.
    return increment > 0 ? Format("{0}: {1}", td_display_name->text, increment) : td_display_name->text;
}

std::string GridSection::translated_description() const {
    return TextOr(td_description, description);
}

// Cells with the same x + y light up together, counted from the lowest sum in the section. If that
// is 7, the cell (5, 5) waits (10 - 7) * 0.05 = 0.15 seconds. A section without tiles gives 0.
float GridSection::WaveDelay(Coord cell) const {
    int first = tiles.empty() ? cell.x + cell.y : std::numeric_limits<int>::max();
    for (Coord tile : tiles)
        first = std::min(first, tile.x + tile.y);
    return float(cell.x + cell.y - first) * kWaveStep;
}

// A free section counts as fully paid, which also avoids dividing by 0. Otherwise 75 coins of 300
// give 0.25, and any surplus stays at 1.
float GridSection::PriceInHand() const {
    return cost_to_unlock.cost <= 0 ? 1
                                    : std::clamp(float(cost_to_unlock.currency->Value / cost_to_unlock.cost), 0.f, 1.f);
}

void GridSection::PopulateGridSection(TileGrid& tile_grid, float delay) {
    // One list for all placements of the section, so that two of them do not draw the same random
    // cell. Earlier entries choose first.
    std::vector<Coord> taken;
    for (const GridSectionSpawnData& spawn_data : grid_section_spawn_datas)
        spawn_data.Spawn(tile_grid, *this, delay, taken);
    // Comes when everything has been ordered, not when it has appeared, as the items still wait
    // for their delays.
    on_unlock();
}

// Built anew for each check, since weights rise with the index. Kinds that weigh nothing yet are
// left out.
void GridSection::UpdateRegrowthPossibilities(int curr_map_index) {
    _grid_section_respawn_datas_weighted.clear();
    for (GridSectionRespawnData* kind : grid_section_respawn_datas)
        if (const float weight = kind->GetWeight(curr_map_index); weight > 0)
            _grid_section_respawn_datas_weighted.push_back({weight, kind});
}

// Returns how many attempts succeeded, which the regrowth manager takes off its total.
int GridSection::PopulateGridSectionWithRegrowth(TileGrid& tile_grid, float per_tile_probability,
                                                 int max_regrowth_per_section_per_check, int curr_map_index) {
    UpdateRegrowthPossibilities(curr_map_index);
    int grown = 0;
    // Cells are tried in list order until the limit is reached. With a chance of 0.01 each, 100
    // free cells bring at least one growth in about 63 checks of 100. Tilled cells are kept clear
    // for the player.
    for (Coord tile : tiles)
        if (grown < max_regrowth_per_section_per_check && tile_grid.IsBuildable(tile) &&
            !tile_grid.IsTileType(_tilled_tile, tile))
            grown += AttemptRegrowthOnTile(tile_grid, tile, per_tile_probability);
    return grown;
}

int GridSection::AttemptRegrowthOnTile(TileGrid& tile_grid, Coord tile, float per_tile_probability) {
    if (grid_section_respawn_datas.empty() || Random::Range(0.f, 1.f) > per_tile_probability)
        return 0;
    // Has the same order and length as the weighted kinds, so the drawn index fits both lists.
    std::vector<float> weights;
    for (const GridSectionRespawnDataWeighted& kind : _grid_section_respawn_datas_weighted)
        weights.push_back(kind.weight);
    const int drawn = RandomExtensions::GetWeightedIndex(weights);
    // Nothing was drawn. The cell stays empty and uses up none of the section's allowance.
    if (drawn < 0) {
        Log::Warning(Format("{0} index out of range on {1} vs {2}", name(), drawn, int(weights.size())), this);
        return 0;
    }
    _grid_section_respawn_datas_weighted[size_t(drawn)].data->SpawnAtPosition(tile_grid, *this, tile);
    return 1;
}

void GridSection::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("display_name", display_name);
    field("description", description);
    field("increment", increment);
    field.Optional("td_display_name", td_display_name);
    field.Optional("td_description", td_description);
    field.Optional("icon", icon);
    field("area", area);
    field("tiles", tiles);
    // A list of tiles in the file wins over the area, which only fills an empty one. This has to
    // follow both reads, and the rest of the code looks at `tiles` alone.
    if (tiles.empty())
        tiles = area.Cells();
    field("unlock_camera_location_tile", unlock_camera_location_tile);
    field("map_unlock_location_tile", map_unlock_location_tile);
    field("cost_to_unlock", cost_to_unlock);
    field("index", index);
    field("grid_section_spawn_datas", grid_section_spawn_datas);
    field("grid_section_respawn_datas", grid_section_respawn_datas);
    field("fallback_grid_section_spawn_datas", fallback_grid_section_spawn_datas);
    field("condition_to_unlock", condition_to_unlock);
    field.Optional("_tilled_tile", _tilled_tile);
}

// --- All of a world

int GridSections::count_unlocked() const {
    return int(std::ranges::count(Value(), true, &GridSection::unlocked));
}

// Takes the number of open sections as the index of the next, so sections have to be opened in
// list order. With three open, the fourth is next; with all open there is none.
GridSection* GridSections::next() const {
    const auto count = size_t(count_unlocked());
    return count < Value().size() ? Value()[count] : nullptr;
}

// Runs the action now or, before loading has ended, once later. Callers need not know which came
// first.
void GridSections::IsLoaded(const Callback<>& action_on_load) {
    if (loaded)
        action_on_load();
    else
        on_loaded.Add(action_on_load);
}

void GridSections::SetLoaded(bool status) {
    loaded = status;
    // The waiting callbacks are taken out before they run, so a second SetLoaded(true) does not
    // call them again.
    if (loaded)
        std::exchange(on_loaded, {}).Run();
}

// Listeners go too, so whoever still needs news must register again after a reset.
void GridSections::ResetUnconditional() {
    SharedList::ResetUnconditional();
    loaded = false;
    on_loaded.Clear();
    on_section_unlocked.Clear();
}

// --- Opening them

void GridSectionManager::Created() {
    // Marked as not loaded before Load is scheduled, so that callers of IsLoaded wait for this
    // world's list.
    _current_grid_sections->SetLoaded(false);
    _execution_state->HasStarted(name(), {this, &GridSectionManager::Load});
}

void GridSectionManager::Load() {
    _current_grid_sections->SetValue(_current_world->Value()->gameplay_data->grid_sections->Value());
    for (GridSection* section : _current_grid_sections->Value()) {
        // Restored sections open without animation, and UnlockSection does not save for those. The
        // others are set to locked explicitly, because the flag lives on the asset and may still
        // hold an earlier value.
        if (_user_data_world->data->bools.Get(SaveKey(*section)))
            UnlockSection(*section, false);
        else
            section->unlocked = false;
    }
    UpdateCameraSettings();
    // By now flags and camera limits are settled, so the callbacks released here may ask for
    // next(). The event after it reaches those that have only just subscribed.
    _current_grid_sections->SetLoaded(true);
    _current_grid_sections->on_section_unlocked();
    // Lets Save write from now on. Earlier it would store sections as locked whose saved flag had
    // not been read yet.
    _is_loaded = true;
    _execution_state->Complete(name());
    _execution_state_tutorial->HasStarted(name(), {this, &GridSectionManager::CheckUnlockedSectionsConditions});
}

void GridSectionManager::UnlockSection(GridSection& grid_section, bool animated) {
    const auto& sections = _current_grid_sections->Value();
    // Tested before the flag is set below, or the first section would never look newly opened.
    if (!sections.empty() && sections.front() == &grid_section && !grid_section.unlocked)
        _first_section_unlocked->Raise(name());
    // Set before Celebrate, whose listeners and camera update count the open sections.
    grid_section.unlocked = true;
    if (animated) {
        Celebrate(grid_section);
    } else {
        for (Coord cell : grid_section.tiles)
            _tile_grid_manager->SetTileAsLit(cell, 0, 0);
        _update_fog_of_war->Raise(name(), false);
    }
    // Kept free of duplicates, or CheckUnlockedSectionsConditions would place a section's fallback
    // items twice.
    if (std::ranges::count(_grid_sections_unlocked, &grid_section) == 0)
        _grid_sections_unlocked.push_back(&grid_section);
    if (animated)
        Save();
}

void GridSectionManager::Celebrate(GridSection& grid_section) {
    // The fog waits for the last cell but at least 0.5 seconds. If the farthest cell lights up
    // after 0.7, the fog is updated at 0.75.
    float fog_delay = kCameraDelay;
    for (Coord cell : grid_section.tiles) {
        const float delay = grid_section.WaveDelay(cell);
        RoutineHelpers::DoAfterDelay(this, delay,
                                     [=, this] { _tile_grid_manager->SetTileAsLit(cell, kCameraDelay, delay); });
        fog_delay = std::max(fog_delay, delay + kWaveStep);  // or the far end of a long section would keep its fog
    }
    grid_section.PopulateGridSection(*_tile_grid_manager->tile_grid, kCameraDelay);
    RoutineHelpers::DoAfterDelay(this, fog_delay, [this] { _update_fog_of_war->Raise(name(), true); });
    _grid_unlocked_string->Raise(name(), std::to_string(grid_section.index));
    _grid_unlocked_sound->Play();
    // Here the for-sale sign learns that its section is gone and moves on to the next.
    _current_grid_sections->on_section_unlocked();
    // The limits are widened before the camera is sent off, as the new section may lie outside the
    // old ones.
    UpdateCameraSettings();
    _move_camera_to_position->Raise(name(), GetCameraPositionForTile(grid_section.unlock_camera_location_tile));
}

// Runs after each load, once the tutorial state has started, for sections that were open by then.
// The fallback items are placed without asking whether their cells are free.
void GridSectionManager::CheckUnlockedSectionsConditions() {
    for (const GridSection* section : _grid_sections_unlocked)
        for (const ConditionGridSectionSpawnData& fallback : section->fallback_grid_section_spawn_datas)
            fallback.Check(*_tile_grid_manager->tile_grid);
}

// Writes every section of the world, locked ones included, not just the one that changed.
void GridSectionManager::Save() {
    if (_is_loaded)
        for (const GridSection* section : _current_grid_sections->Value())
            _user_data_world->data->bools.Set(SaveKey(*section), section->unlocked);
}

Vec3 GridSectionManager::GetCameraPositionForTile(Coord tile_to_move_camera_to) const {
    // The offset shifts the camera position along x and z only. The height stays that of the cell.
    return _tile_grid_manager->grid().CoordToPosition(tile_to_move_camera_to) + _camera_position_offset * Vec3(1, 0, 1);
}

void GridSectionManager::UpdateCameraSettings() {
    std::vector<Coord> cells;
    for (const GridSection* section : _current_grid_sections->Value())
        if (section->unlocked)
            cells.insert(cells.end(), section->tiles.begin(), section->tiles.end());
    // Without open cells there is no smallest or largest one to find, and the camera keeps its
    // present limits.
    if (cells.empty())
        return;
    // The extremes of x and y are found apart and may come from different cells. The limits form
    // one rectangle around all open land, gaps between sections included.
    const auto xs = std::ranges::minmax(cells, {}, &Coord::x), ys = std::ranges::minmax(cells, {}, &Coord::y);
    const Vec3 low = GetCameraPositionForTile({xs.min.x, ys.min.y}),
               high = GetCameraPositionForTile({xs.max.x, ys.max.y});
    // The second axis of the bounds is the world's z, though the padding calls it y. The padding
    // pushes each side outwards: a low.x of 4 with a padding of 3 gives 1.
    _update_camera_bounds->Raise(
        name(), CameraBounds{{low.x - _camera_bounds_padding_min.x, high.x + _camera_bounds_padding_max.x},
                             {low.z - _camera_bounds_padding_min.y, high.z + _camera_bounds_padding_max.y}});

    const WorldGameplayData& rules = *_current_world->Value()->gameplay_data;
    // The first section adds nothing. With a growth of 0.5 and four open sections, the upper zoom
    // limit rises by 1.5. This counts only where the world uses dynamic zoom; elsewhere its fixed
    // maximum holds.
    const float growth = _camera_zoom_max_growth_per_section * float(_current_grid_sections->count_unlocked() - 1);
    _update_camera_zoom->Raise(
        name(), CameraZoomRange{_camera_zoom_min_max_initial.x,
                                rules.use_dynamic_zoom ? _camera_zoom_min_max_initial.y + growth : rules.max_zoom});
}

ASSET_CLASS(GridSection);
ASSET_CLASS(GridSections);
