/*
 * Keeps a texture array in step with one atlas layer. Each bind first enlarges the array if pages
 * were added, then paints the entries that came since the last bind, and leaves the texture on the
 * unit asked for. Painting writes the full size and, for coloured pictures, the halved copies too.
 */
#include "engine/render/atlas_texture.h"

#include <algorithm>
#include <bit>

void AtlasTexture::Bind(int unit) {
    glActiveTexture(GL_TEXTURE0 + GLenum(unit));  // painting must not disturb the others
    const int pages = std::max(layer_.pages.count(), 1);
    // Layers grow to a power of two, so 3 pages get 4 layers and 5 get 8; the texture is replaced
    // less often than pages are added. What was painted must be copied before the move, because
    // `painted_` doesn't go back.
    if (texture_.form().layers < pages) {
        const bool is_picture = layer_.texel_bytes == 4;
        GpuTexture larger({.width = AtlasPages::kSize,
                           .height = AtlasPages::kSize,
                           .layers = int(std::bit_ceil(unsigned(pages))),
                           .format = is_picture ? GpuFormat::kRgba : GpuFormat::kOne,
                           .mipmaps = is_picture});
        larger.CopyLayers(texture_, SmallerCopies() + 1);  // to paint them again would take many frames' time
        texture_ = std::move(larger);
    }
    // Entries without a paint are counted as done as well: a later entry covers their place.
    for (; painted_ < layer_.entries.size(); ++painted_)
        if (layer_.entries[painted_].paint)
            Paint(layer_.entries[painted_]);
    texture_.Bind(unit);
}

void AtlasTexture::Paint(const AtlasLayer::Entry& entry) {
    // The margins are written too, since nobody knows what a new texture holds.
    const AtlasPlace& place = entry.place;
    const int margin = layer_.margin, bytes = layer_.texel_bytes;
    int x = place.x - margin, y = place.y - margin;
    int width = layer_.WithMargins(place.width), height = layer_.WithMargins(place.height);
    static std::vector<uint8_t> texels;
    texels.assign(size_t(width * height * bytes), 0);
    const std::vector<uint8_t> picture = entry.paint();
    // The picture goes into the middle of a cleared block. With a margin of 8, one 10 texels wide
    // lies in a block of 32, which halves evenly to 16, 8 and 4.
    for (int row = 0; row < place.height; ++row)
        std::copy_n(&picture[row * place.width * bytes], place.width * bytes,
                    &texels[((row + margin) * width + margin) * bytes]);
    texture_.Write(x, y, width, height, texels.data(), place.page);

    for (int level = 1; level <= SmallerCopies(); ++level) {
        const int row_bytes = width * 4;
        x /= 2, y /= 2, width /= 2, height /= 2;
        // The smaller copy overwrites the larger one in the same memory. That works because
        // writing never overtakes reading: each texel written takes 4 bytes, while reading moves
        // on by 8 and skips every second row.
        uint8_t* mean = texels.data();
        for (int row = 0; row < height; ++row) {
            const uint8_t* four = &texels[row * 2 * row_bytes];
            for (const uint8_t* end = mean + width * 4; mean != end; four += 4)
                for (int part = 0; part < 4; ++part, ++four)
                    *mean++ = uint8_t((four[0] + four[4] + four[row_bytes] + four[row_bytes + 4] + 2) / 4);
        }
        texture_.Write(x, y, width, height, texels.data(), place.page, level);
    }
}
