// Shapes as pictures of distances, which stay sharp at every size.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/vectors.h"

// A straight piece of an outline. Outlines are closed, and what they run around is inside.
struct Edge {
    Vec2 from, to;
};

// One byte for each texel, the top row first; y points up. 128 is the edge, 255 is `reach` texels inside, 1 as far out.
std::vector<uint8_t> DrawField(const std::vector<Edge>& outline, int width, int height, float reach);
