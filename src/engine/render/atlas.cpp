/*
 * Packs rectangles into square pages, and keeps for each layer a list of places with the functions
 * that paint them. A layer widens a request by its margins, takes a place from its pages and hands
 * back the inner part, so callers don't see the margin. The list only grows, so a reader can
 * remember how far it has come.
 */
#include "engine/render/atlas.h"

#include <algorithm>
#include <stdexcept>

AtlasPlace AtlasPages::Take(int width, int height) {
    if (width > kSize || height > kSize)
        throw std::runtime_error("a picture of " + std::to_string(width) + " x " + std::to_string(height) +
                                 " pixels is too large for the screen's textures");
    // The lowest row that fits wins, but a much higher one is passed over: a height of 40 goes
    // into rows of 40 to 54. `next_y_` starts at the page size, so the first call opens page 0.
    Row* best = nullptr;
    for (Row& row : rows_)
        if (row.height >= height && row.height <= height + height / 4 + 4 && row.used + width <= kSize &&
            (!best || row.height < best->height))
            best = &row;
    if (!best) {
        if (next_y_ + height > kSize) {
            ++pages_;
            next_y_ = 0;
        }
        best = &rows_.emplace_back(Row{pages_ - 1, next_y_, height, 0});
        next_y_ += height;
    }
    AtlasPlace place{uint16_t(best->page), uint16_t(best->used), uint16_t(best->y), uint16_t(width), uint16_t(height)};
    best->used += width;
    return place;
}

AtlasPlace AtlasLayer::Add(int width, int height, Paint paint) {
    AtlasPlace place = pages.Take(WithMargins(width), WithMargins(height));
    place.x = uint16_t(place.x + margin);
    place.y = uint16_t(place.y + margin);
    place.width = uint16_t(width);
    place.height = uint16_t(height);
    entries.push_back({place, std::move(paint)});
    return place;
}

// Old entries stay in the list with their paint taken away, since erasing them would shift the
// indices of a reader that counts.
void AtlasLayer::Repaint(const AtlasPlace& place, Paint paint) {
    for (Entry& entry : entries)
        if (entry.place == place)
            entry.paint = nullptr;
    entries.push_back({place, std::move(paint)});
}

AtlasLayer& Atlas::Fields() {
    static AtlasLayer fields(1, 1);
    return fields;
}

AtlasLayer& Atlas::Pictures() {
    static AtlasLayer pictures(4, 1 << kSmallerCopies);
    return pictures;
}
