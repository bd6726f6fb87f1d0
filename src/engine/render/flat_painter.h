// Draws flat batches with OpenGL.
#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>

#include "engine/render/atlas_texture.h"
#include "engine/render/flat_batch.h"
#include "engine/render/gpu.h"

class FlatPainter {
public:
    FlatPainter();

    // Over what is there, in one call. `to_clip` leads from the batch's space into the window, or whatever is drawn
    // into, which has so many pixels. Only a batch that has changed is handed to the graphics card again.
    void Draw(const FlatBatch& batch, const Mat4& to_clip, Vec2 pixels);

private:
    struct Kept {
        std::weak_ptr<const void> life;  // of the batch
        uint64_t version = 0;
        GpuBuffer quads;
        GpuVertices vertices;
    };

    Kept& Keep(const FlatBatch& batch);

    GpuProgram program_;
    int to_clip_, pixels_;
    AtlasTexture fields_{Atlas::Fields()}, pictures_{Atlas::Pictures()};
    std::unordered_map<const FlatBatch*, Kept> kept_;
};
