// Copies of assets that belong to somebody: a building's levels, a worker's skills. Each load of a world makes them
// anew, so they must not stay for the whole run as those of Assets::Copy do.
#pragma once

#include "engine/data/asset.h"

namespace AssetCopies {

void GiveTo(const Thing& owner, Asset* copy);

// Like Assets::Copy. The owner may be a copy himself. Whoever outlives him must keep no pointer to it.
template <class T>
T* For(const Thing& owner, const T* original) {
    T* copy = Assets::Copy(original);
    GiveTo(owner, copy);
    return copy;
}

// Frees those whose owners are gone. Not sooner, since an owner may go in the middle of his own method.
void FreeOrphans();

}  // namespace AssetCopies
