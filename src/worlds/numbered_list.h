// Several things in one line of text.
#pragma once

#include <string>
#include <vector>

#include "engine/core/format.h"

// "(1) Open all clearings, (2) Within an hour"
template <class Described>
std::string NumberedList(const std::vector<Described*>& things) {
    std::string text;
    for (size_t i = 0; i < things.size(); ++i)
        text += Format(i == 0 ? "({0}) {1}" : ", ({0}) {1}", i + 1, things[i]->GetDescription());
    return text;
}
