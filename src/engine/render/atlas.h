// The textures that all letters and pictures share, so that a canvas is drawn in one call. Only what is drawn takes
// room here. Nothing here knows OpenGL.
#pragma once

#include <cstdint>
#include <functional>
#include <vector>

#include "engine/core/vectors.h"

// In texels, from the top left.
struct AtlasPlace {
    uint16_t page = 0;
    uint16_t x = 0, y = 0, width = 0, height = 0;
    bool operator==(const AtlasPlace&) const = default;
};

// Hands out places on square pages, and begins a new page when the last one is full.
class AtlasPages {
public:
    static constexpr int kSize = 2048;

    // Larger than a page is an error.
    AtlasPlace Take(int width, int height);
    int count() const { return pages_; }

private:
    // Places of about one height stand in a row.
    struct Row {
        int page, y, height, used;
    };
    std::vector<Row> rows_;
    int pages_ = 0;
    int next_y_ = kSize;  // on the last page
};

// Everything of one kind. Whoever owns the texture paints the entries, in their order; and again should it get lost.
class AtlasLayer {
public:
    using Paint = std::function<std::vector<uint8_t>()>;  // gives the texels, the top row first
    struct Entry {
        AtlasPlace place;
        Paint paint;  // none when something else lies there by now
    };

    AtlasLayer(int texel_bytes, int margin) : texel_bytes(texel_bytes), margin(margin) {}
    AtlasPlace Add(int width, int height, Paint paint);
    // Another picture of the same size.
    void Repaint(const AtlasPlace& place, Paint paint);

    // Whole multiples of the margin, so that a place starts on a whole texel in the smaller copies too.
    int WithMargins(int size) const { return (size + 3 * margin - 1) / margin * margin; }

    const int texel_bytes;
    const int margin;  // free texels on every side
    AtlasPages pages;
    std::vector<Entry> entries;
};

namespace Atlas {

// Distances to the edges of letters and strokes, one byte for each texel; see DrawField. They are sharp at every size.
AtlasLayer& Fields();
inline constexpr int kReach = 7;        // texels on both sides of the edge
inline constexpr int kLetterSize = 56;  // texels for the size of a text
// Colours, multiplied with their alpha.
AtlasLayer& Pictures();
// Pictures are also there at half their size, at a quarter and at an eighth.
inline constexpr int kSmallerCopies = 3;

}  // namespace Atlas

// What a letter or a sprite looks like. Its texels cover the box: of a letter around its foot, in sizes of the text; of
// a sprite in parts of its room.
struct AtlasPicture {
    AtlasPlace place;  // of no width when there is nothing to see
    bool is_field = false;
    Rect box;
};
