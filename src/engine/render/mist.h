// The mist that lies over ground that is not lit yet.
#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/vectors.h"

class Mist {
public:
    Color tint;

    // Covers tiles of this size, from this corner of the ground on. None is lit yet.
    void Cover(Vec2 corner, float tile_size, int width, int height);
    void Clear() { Cover({0, 0}, 1, 0, 0); }
    // The mist lifts and falls softly afterwards.
    void SetLit(int x, int y, bool lit);
    // Everything at once as it should be, as for a garden that has just been loaded.
    void Settle();

    // --- For drawing

    static constexpr int kBorder = 3;  // tiles of mist around the covered ones
    bool IsAnywhere() const { return width_ > 0; }
    int width() const { return width_ + 2 * kBorder; }
    int height() const { return height_ + 2 * kBorder; }
    Vec2 corner() const { return corner_ - Vec2(kBorder * tile_size_); }
    float tile_size() const { return tile_size_; }

    // One byte a tile: how far it lies outside the lit ground, from 0 (a tile inside) over 85 (on the border) to 255
    // (two tiles outside). False when it is the same as last time.
    bool Advance(double now);
    const std::vector<uint8_t>& bytes() const { return bytes_; }

private:
    float DistanceAt(int x, int y) const;

    Vec2 corner_{0};
    float tile_size_ = 1;
    int width_ = 0, height_ = 0;
    std::vector<uint8_t> lit_;  // with the border, like all that follow
    std::vector<float> wanted_, shown_;
    std::vector<uint8_t> bytes_;
    bool is_moving_ = false;
    double last_time_ = 0;
};
