#include "engine/render/model_pieces.h"

#include <vector>

ModelPieces::Range ModelPieces::Of(const Mesh& mesh) {
    auto [found, is_new] = ranges_.try_emplace(&mesh);
    const int count = (int(mesh.indices.size()) + kCorners - 1) / kCorners;
    if (!is_new || rows_ + count > kMostRows)
        return found->second;
    std::vector<MeshVertex> corners(size_t(count) * kCorners);  // the last piece ends in triangles without a size
    for (size_t i = 0; i < mesh.indices.size(); ++i)
        corners[i] = mesh.vertices[mesh.indices[i]];
    Bind();  // writing must not disturb the other units
    if (!texture_)
        texture_ = GpuTexture(
            {.width = kCorners * kTexels, .height = kMostRows, .format = GpuFormat::kNumbers, .smooth = false});
    texture_.Write(0, rows_, kCorners * kTexels, count, corners.data());
    return found->second = {std::exchange(rows_, rows_ + count), count};
}
