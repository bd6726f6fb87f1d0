// What the game asks about the open land. Most of it waits for a section.
#pragma once

#include "economy/watched_condition.h"

class FloraController;
class GridSection;
class GridSections;
class TileGrid;

// The count is the section's number, from 1. In a file:
// ["condition_grid_section_unlocked_by_index", "req_grid_index", 3]
class ConditionGridSectionUnlockedByIndex : public WatchedCondition {
public:
    GridSections* current_grid_sections = nullptr;

    bool IsMet(Requirement* requirement, float count) const override;
    int Progress(Requirement* requirement, float count) const override { return IsMet(requirement, count); }
    int Goal(Requirement*, float) const override { return 1; }  // this one, however many come before it
    std::string GetDescription(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override {
        return GetDescription(requirement, count);
    }

    void Fields(FieldList& field) override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
    GridSection* SectionNumber(float count) const;  // none where this world has none
};

// So many free cells, on which weeds may come up. Those under weeds are as good as free.
class ConditionFreeGround : public ConditionSharedObservableList<FloraController> {
public:
    GridSections* current_grid_sections = nullptr;
    TileGrid* _tile_grid = nullptr;

    bool IsMet(Requirement* requirement, float count) const override;
    int Progress(Requirement*, float) const override;

    void Fields(FieldList& field) override;
};
