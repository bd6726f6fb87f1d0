// What the hoe, a seed and a dug-up plant send when they are used.
#pragma once

#include "engine/core/vectors.h"

class FloraData;
class ItemSeed;

// spawn_tilled_plot
struct TillRequest {
    Vec3 position{0};
    bool untill = false;
};

// spawn_seed
struct SeedRequest {
    ItemSeed* item = nullptr;
    Vec3 position{0};
};

// spawn_matured_flora
struct ReplantRequest {
    FloraData* flora_data = nullptr;
    Vec3 position{0};
};
