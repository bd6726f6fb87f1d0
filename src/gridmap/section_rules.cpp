#include "gridmap/section_rules.h"

#include "engine/core/rounding.h"
#include "gridmap/sections.h"

GridSection* ConditionGridSectionUnlockedByIndex::SectionNumber(float count) const {
    const auto& sections = current_grid_sections->Value();
    const int number = ToInt(count);
    return number >= 1 && number <= int(sections.size()) ? sections[size_t(number - 1)] : nullptr;
}

bool ConditionGridSectionUnlockedByIndex::IsMet(Requirement*, float count) const {
    const GridSection* section = SectionNumber(count);
    return section && section->unlocked;
}

int ConditionGridSectionUnlockedByIndex::Progress(Requirement* requirement, float count) const {
    return std::min(current_grid_sections->count_unlocked(), Goal(requirement, count));
}

std::string ConditionGridSectionUnlockedByIndex::GetDescription(Requirement*, float count) const {
    const GridSection* section = SectionNumber(count);
    return section ? action_text() + " " + section->translated_name() : "";
}

bool ConditionGridSectionUnlockedByIndex::Watch(Requirement*, float count, ConditionWatch& watch) const {
    if (!SectionNumber(count))
        return false;
    for (int number = 1; number <= ToInt(count); ++number)  // each on the way is progress
        watch.Hear(SectionNumber(float(number))->on_unlock);
    return true;
}

void ConditionGridSectionUnlockedByIndex::Fields(FieldList& field) {
    Condition::Fields(field);
    field("current_grid_sections", current_grid_sections);
}

ASSET_CLASS(ConditionGridSectionUnlockedByIndex);
