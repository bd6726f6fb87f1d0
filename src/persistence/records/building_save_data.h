// What the saves keep of a building's place.
#pragma once

#include <string>

#include "framework/value_types.h"

struct BuildingSaveData {
    std::string template_key;
    Vector3Simple position;
    int y_rotation = 0;  // degrees

    void Fields(FieldList& field);
};
