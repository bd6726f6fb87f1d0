// One layer of the atlas on the graphics card.
#pragma once

#include "engine/render/atlas.h"
#include "engine/render/gpu.h"

class AtlasTexture {
public:
    explicit AtlasTexture(const AtlasLayer& layer) : layer_(layer) {}

    // For a sampler2DArray: a layer for each page, and the top of a page at v = 0. Paints what is new first.
    void Bind(int unit);

private:
    int SmallerCopies() const { return layer_.texel_bytes == 4 ? Atlas::kSmallerCopies : 0; }
    void Paint(const AtlasLayer::Entry& entry);

    const AtlasLayer& layer_;
    GpuTexture texture_;
    size_t painted_ = 0;  // entries
};
