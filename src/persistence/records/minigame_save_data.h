// What the saves keep of a minigame that waits on a plot or a plant.
#pragma once

#include <string>

#include "engine/data/fields.h"

struct MinigameSaveData {
    float time_remaining = 0;  // seconds until it goes away
    std::string minigame_key;

    void Fields(FieldList& field);
};
