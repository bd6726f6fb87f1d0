// What the saves keep of a tree, a rock or whatever else stands in the way.
#pragma once

#include <optional>
#include <string>

#include "framework/value_types.h"

struct NodeSaveData {
    std::string node_key;
    Vector3Simple position;
    float current_value = 0;  // 0: it has been cleared
    float max_value = 0;
    int terrain_object_index = 0;
    int model_index = 0;
    float scale_factor = 0;
    bool queued_for_removal = false;        // paid for, but no worker has come yet
    std::optional<Vector3Simple> rotation;  // in degrees; older saves lack it

    void Fields(FieldList& field);
};
