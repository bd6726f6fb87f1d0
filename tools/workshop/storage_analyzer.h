// How the jars keep pace with the price of the land. A made-up player always does the next thing that his jars can hold
// the lumen for, and each of his steps is a line in the log. The attributes stay as they are: he has copies.
#pragma once

#include "engine/data/asset.h"

class GridSections;
class IdleAttribute;

class LumenStorageAnalyzer : public Asset {
public:
    IdleAttribute* ia_level = nullptr;
    IdleAttribute* ia_storage_capacity = nullptr;  // goes up with the level
    IdleAttribute* ia_purchase_cost = nullptr;     // a level for each jar
    GridSections* _grid_sections = nullptr;

    // Each jar has a level of its own.
    void ShowUpgradePaths() const;
    // All jars share one.
    void ShowUpgradePathsGroupUpgrade() const;
    // By how much each section is dearer than the one before it.
    void ShowLumenValues() const;

    void Fields(FieldList& field) override;
};
