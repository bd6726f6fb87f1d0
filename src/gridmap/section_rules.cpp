/*
 * Answers two questions about the garden's sections for requirements. One condition takes its
 * count as the number of a section and tells whether that section is unlocked, listening to its
 * unlock event. The other takes its count as an amount and compares it with the free cells and
 * wild weeds it finds.
 */
#include "gridmap/section_rules.h"

#include "engine/core/rounding.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "gridmap/sections.h"
#include "gridmap/tile_grid.h"

// Numbers start at 1: of three sections, 1 gives the first and 3 the last, while 0 and 4 give
// nullptr, which each caller has to test for.
GridSection* ConditionGridSectionUnlockedByIndex::SectionNumber(float count) const {
    const auto& sections = current_grid_sections->Value();
    const int number = ToInt(count);
    return number >= 1 && number <= int(sections.size()) ? sections[size_t(number - 1)] : nullptr;
}

bool ConditionGridSectionUnlockedByIndex::IsMet(Requirement*, float count) const {
    const GridSection* section = SectionNumber(count);
    return section && section->unlocked;
}

std::string ConditionGridSectionUnlockedByIndex::GetDescription(Requirement*, float count) const {
    const GridSection* section = SectionNumber(count);
    return section ? action_text() + " " + section->translated_name() : "";
}

bool ConditionGridSectionUnlockedByIndex::Watch(Requirement*, float count, ConditionWatch& watch) const {
    GridSection* section = SectionNumber(count);
    // Without such a section there is nothing to hear, and the answer is false.
    return section && watch.Hear(section->on_unlock);
}

void ConditionGridSectionUnlockedByIndex::Fields(FieldList& field) {
    Condition::Fields(field);
    field("current_grid_sections", current_grid_sections);
}

bool ConditionFreeGround::IsMet(Requirement* requirement, float count) const {
    return float(Progress(requirement, count)) >= count;
}

int ConditionFreeGround::Progress(Requirement*, float) const {
    // Both must hold: a weed that is not wild adds nothing.
    int cells = CountThat([](const FloraController& plant) { return plant.is_wild && plant.flora_data->is_weed(); });
    for (const GridSection* section : current_grid_sections->Value())
        if (section->unlocked)
            cells += int(std::ranges::count_if(section->tiles, [&](Coord cell) {
                // Each section is checked against its own tilled tile. With 2 wild weeds and one
                // unlocked section that has 7 buildable cells, 3 of them tilled, the result is 2 +
                // 4 = 6.
                return _tile_grid->IsBuildable(cell) && !_tile_grid->IsTileType(section->_tilled_tile, cell);
            }));
    return cells;
}

void ConditionFreeGround::Fields(FieldList& field) {
    ListFields<SharedFloraControllers>(field);
    field("current_grid_sections", current_grid_sections);
    field("_tile_grid", _tile_grid);
}

ASSET_CLASS(ConditionFreeGround);
ASSET_CLASS(ConditionGridSectionUnlockedByIndex);
