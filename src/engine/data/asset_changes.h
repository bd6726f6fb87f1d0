// For the designer's tools: how the assets differ from their files, which Assets::SaveChanges would write.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"

namespace AssetChanges {

struct Change {
    std::string asset;
    std::string field;  // "tiers[2].level"
    std::string before, now;
};
std::vector<Change> All();

// Unlike a copy for the running game it is found by its name, and can be saved.
Asset* CloneAny(const Asset& original, std::string name);
template <class T>
T* Clone(const T& original, std::string name) {
    return dynamic_cast<T*>(CloneAny(original, std::move(name)));
}

}  // namespace AssetChanges
