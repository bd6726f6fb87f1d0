// Models cut into pieces of one size, so that different ones can be drawn in one call: each instance is a piece, and
// the shader fetches its corners from a texture.
#pragma once

#include <unordered_map>

#include "engine/render/gpu.h"
#include "engine/render/mesh.h"

class ModelPieces {
public:
    static constexpr int kCorners = 3 * 64;

    explicit ModelPieces(int texture_unit) : unit_(texture_unit) {}

    struct Range {
        int first = 0, count = 0;  // rows of the texture
    };
    // None when there is no more room: draw the model by itself then.
    Range Of(const Mesh& mesh);
    void Bind() const { texture_.Bind(unit_); }

private:
    static constexpr int kTexels = sizeof(MeshVertex) / 16;  // of a corner
    static constexpr int kMostRows = 2048;                   // every graphics chip can do this

    int unit_;
    std::unordered_map<const Mesh*, Range> ranges_;
    GpuTexture texture_;
    int rows_ = 0;  // in use
};
