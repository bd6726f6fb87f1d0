// What stands in a world from its first minute.
#pragma once

#include "engine/data/fields.h"

class BuildingData;

// In a file: ["house", [2, 0, 2]]
struct BuildingDataAtPosition {
    BuildingData* building_data = nullptr;
    Vec3 position{0};
    int rotation = 180;  // degrees

    void Items(FieldList& item);
};
