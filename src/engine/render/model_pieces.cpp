#include "engine/render/model_pieces.h"

#include <bit>

ModelPieces::Range ModelPieces::Of(const Mesh& mesh) {
    auto [found, is_new] = ranges_.try_emplace(&mesh);
    if (!is_new)
        return found->second;
    const int first = int(corners_.size()) / kCorners, count = (int(mesh.indices.size()) + kCorners - 1) / kCorners;
    if (first + count > kMostRows)
        return {};
    for (uint32_t index : mesh.indices)
        corners_.push_back(mesh.vertices[index]);
    corners_.resize(size_t(first + count) * kCorners);  // triangles without a size
    return found->second = {first, count};
}

void ModelPieces::Bind(int unit) {
    const int rows = int(corners_.size()) / kCorners;
    glActiveTexture(GL_TEXTURE0 + GLenum(unit));  // writing must not disturb the others
    if (rows > texture_.form().height) {
        texture_ = GpuTexture({.width = kCorners * kTexels,
                               .height = int(std::bit_ceil(unsigned(rows))),
                               .format = GpuFormat::kNumbers,
                               .smooth = false});
        written_ = 0;
    }
    if (rows > written_)
        texture_.Write(0, written_, kCorners * kTexels, rows - written_, &corners_[size_t(written_ * kCorners)]);
    written_ = rows;
    texture_.Bind(unit);
}
