// The shape of a model: corners with their colours, ready to be drawn many times in one call.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/vectors.h"

struct MeshVertex {
    Vec3 position;
    Vec3 normal;
    uint32_t color = 0xFFFFFFFF;  // sRGB, r in the lowest byte
    float glow = 0;               // 1: drawn in its own colour, whatever the light
};

struct Mesh {
    std::string name;
    std::vector<MeshVertex> vertices;
    std::vector<uint32_t> indices;  // triangles, clockwise seen from outside
    Box bounds;
};
