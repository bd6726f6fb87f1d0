// What the saves keep of loot that nobody has picked up yet, and of rewards that wait to be collected.
#pragma once

#include <optional>
#include <string>

#include "framework/value_types.h"

struct LootSaveData {
    std::string loot_data_key;
    std::optional<Vector3Simple> position;  // none for a reward
    double count = 0;

    void Fields(FieldList& field);
};
