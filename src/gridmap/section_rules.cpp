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

std::string ConditionGridSectionUnlockedByIndex::GetDescription(Requirement*, float count) const {
    const GridSection* section = SectionNumber(count);
    return section ? action_text() + " " + section->translated_name() : "";
}

bool ConditionGridSectionUnlockedByIndex::Watch(Requirement*, float count, ConditionWatch& watch) const {
    GridSection* section = SectionNumber(count);
    return section && watch.Hear(section->on_unlock);
}

void ConditionGridSectionUnlockedByIndex::Fields(FieldList& field) {
    Condition::Fields(field);
    field("current_grid_sections", current_grid_sections);
}

ASSET_CLASS(ConditionGridSectionUnlockedByIndex);
