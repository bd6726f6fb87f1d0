/*
 * Runs a garden on a map and reports what stands on its cells. ShowMap prints them as a grid with
 * a legend and a row of free cells by section, and may draw them; CompareMaps makes just such a
 * row for each of several maps. Both rest on Survey, which reads the managers of the running
 * garden, so a TrialGarden has to exist while the helpers work. Drawing comes last, because it
 * opens sections and lets the garden's time go on.
 */
#include "workshop/maps/map_views.h"

#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "gridmap/editor_tile.h"
#include "gridmap/section_sign.h"
#include "gridmap/sections.h"
#include "gridmap/terrain/node_generator.h"
#include "gridmap/tile_grid_manager.h"
#include "gridmap/tile_highlights.h"
#include "scenes/shared/gridmap.h"
#include "workshop/pictures/darkroom.h"
#include "workshop/trial_garden.h"

namespace {

constexpr char kFree[] = "free", kNotForSale[] = "in no section";

// What is on each cell of the running garden.
CellGrid<std::string> Survey() {
    // Written in layers, where the later one wins: in no section, free, the kind of tile, and last
    // the node that stands there. Empty and explored tiles leave the first two marks as they are.
    const GridSizeData& grid = tile_grid_manager->grid();
    CellGrid<std::string> cells(grid.grid_size().x, grid.grid_size().y, kNotForSale);
    for (const GridSection* section : grid_sections->Value())
        for (Coord cell : section->tiles)
            if (cells.Contains(cell))
                cells[cell] = kFree;
    cells.ForEachCell([&](Coord cell) {
        if (const Tile* kind = tile_grid->GetTileAtCoord(cell); kind != tile_empty && kind != tile_explored)
            cells[cell] = kind == tile_tower ? "building" : kind->Name();
    });
    for (const NodeController* node : Scenes::Find<NodeGenerator>()->node_controllers())
        if (node && !node->is_removed())
            cells[grid.PositionToCoord(node->object().position())] = node->Node_data->key;
    return cells;
}

// Two kinds with the same first letter share a sign in the grid; the legend still has a row for
// each, with its full name.
std::string SignOf(const std::string& what) {
    return what == kFree ? "." : what == kNotForSale ? "~" : what.substr(0, 1);
}

// Far rows first, as the picture has them.
void PrintCells(std::ostream& out, const CellGrid<std::string>& cells) {
    // Makes columns of three: "7" gets two spaces and "12" one. A longer text still gets one
    // space, since the length is capped at 2 before the subtraction, which would wrap around
    // otherwise.
    auto padded = [](const std::string& text) { return std::string(3 - std::min<size_t>(text.size(), 2), ' ') + text; };
    std::map<std::string, int> counts;
    for (int y = cells.height() - 1; y >= 0; --y) {
        out << padded(std::to_string(y));
        for (int x = 0; x < cells.width(); ++x) {
            out << padded(SignOf(cells[{x, y}]));
            ++counts[cells[{x, y}]];
        }
        out << "\n";
    }
    out << "y/x";
    for (int x = 0; x < cells.width(); ++x)
        out << padded(std::to_string(x));

    Table legend({"", "cells", ""});
    for (const auto& [what, count] : counts)
        legend.Add({SignOf(what), std::to_string(count), what});
    out << "\n\n" << legend;
}

// Adds a row; the first one brings the heading, too.
void CountFreeCells(std::optional<Table>& table, int seed, const CellGrid<std::string>& cells, bool is_in_order) {
    // The third column stays empty in the rows, as its heading merely leads over to the section
    // numbers behind it. The heading is taken from the first garden, so later ones need the same
    // sections in the same order.
    Table::Row heading{"seed", "free cells", "in section"}, row{std::to_string(seed), "", ""};
    int free = 0, all = 0;
    for (const GridSection* section : grid_sections->Value()) {
        const auto count = std::ranges::count_if(section->tiles, [&](Coord cell) { return cells.At(cell) == kFree; });
        heading.push_back(std::to_string(section->index));
        row.push_back(std::to_string(count));
        free += int(count);
        all += int(section->tiles.size());
    }
    row[1] = Format("{0} of {1}", free, all);
    if (!is_in_order)
        row.push_back("the garden complains");
    if (!table)
        table.emplace(heading);
    table->Add(row);
}

void DrawFromAbove(TrialGarden& garden, const CellGrid<std::string>& cells, const std::string& file) {
    constexpr int kPixels = 1200;
    constexpr float kTilt = 65, kDistance = 80;
    constexpr double kOpeningSeconds = 4;

    auto& sections = *Scenes::Find<GridSectionManager>();
    // Goes on until no section is left, which relies on each unlocking to move next() along.
    while (GridSection* next = grid_sections->next())
        sections.UnlockSection(*next, false);
    garden.Play(kOpeningSeconds);
    cells.ForEachCell([&](Coord cell) {  // nothing stands on these to show it
        if (cells[cell] == tile_obstacle->Name())
            tile_grid_manager->SetTileHighlight(cell, TileHighlightState::MergeSelectedCompleteAndValidTargetLocation);
    });
    if (auto* sign = Scenes::Find<GridSectionForSaleSection>())
        sign->object().SetActive(false);
    garden.Play(1);

    const Box bounds = tile_grid_manager->grid().GetBounds();
    auto& camera = SceneObject::New("From above").Add<Camera>();
    camera.layers = Camera::Base()->layers;
    camera.orthographic = true;
    // The picture is square, so the larger half fits both directions: a garden of 40 by 60 gives
    // 20 and 30, and 30 is taken. The tilt only makes its depth look shorter.
    camera.half_height = std::max(bounds.half.x, bounds.half.z);
    camera.object().SetEuler({kTilt, 0, 0});
    camera.object().SetPosition(Vec3(bounds.center.x, 0, bounds.center.z) - camera.object().forward() * kDistance);
    const Darkroom darkroom(Window::Size());
    camera.TakePicture(kPixels, kPixels, camera.background).Save(file);
}

}  // namespace

bool ShowMap(Call& call, const MapSeedData& map, int stage) {
    TrialGarden garden(call, map, stage);
    const CellGrid<std::string> cells = Survey();
    call.out << Format("{0}, stage {1} of 0 to {2}, cells edited by hand: {3}\n\n", map.key(), stage,
                       map_sequence_data->stage_count() - 1, map.tile_modifications_dictionary.size());
    PrintCells(call.out, cells);
    std::optional<Table> table;
    CountFreeCells(table, map.seed, cells, garden.bench().is_in_order());
    call.out << "\n" << *table;
    if (call.Has(kMapPictureOption.name))
        DrawFromAbove(garden, cells, call.Text(kMapPictureOption.name));
    // Asked again instead of reusing the row's answer, so that a complaint raised while drawing
    // counts as well.
    return garden.bench().is_in_order();
}

bool CompareMaps(Call& call, const std::vector<MapSeedData>& maps, int stage) {
    std::optional<Table> table;
    bool is_in_order = true;
    // Each garden ends with its pass, before the next one starts. A complaint makes the whole
    // answer false, but the other maps are still tried. There has to be at least one map, or
    // table.value() below throws.
    for (int tried = 0; const MapSeedData& map : maps) {
        TrialGarden garden(call, map, stage);
        CountFreeCells(table, map.seed, Survey(), garden.bench().is_in_order());
        is_in_order &= garden.bench().is_in_order();
        call.Progress("seeds", ++tried, int(maps.size()));
    }
    call.out << table.value();
    return is_in_order;
}
