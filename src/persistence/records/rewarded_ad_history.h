// An ad that the player has watched to its end.
#pragma once

#include <string>

#include "engine/data/fields.h"

struct RewardedAdHistory {
    std::string strategy;
    DateTime time;

    void Fields(FieldList& field);
};
