/*
 * Keeps a soft edge between lit and unlit tiles as one number a tile, from 0 for clear to 1 for
 * full mist. SetLit() works out new goals near a changed tile, Advance() moves the shown values
 * towards them and turns them into bytes. Cover() must come first, since it sizes the grids.
 */
#include "engine/render/mist.h"

#include <algorithm>
#include <cmath>

namespace {

// Distances from -1 to 2 become 0 to 1: the border itself, at 0, gives 1/3, which is byte 85.
constexpr float kInside = -1, kOutside = 2;  // tiles from the border, where nothing changes any more
constexpr float kSecondsToLift = 0.6f;

}  // namespace

void Mist::Cover(Vec2 corner, float tile_size, int width, int height) {
    corner_ = corner;
    tile_size_ = tile_size;
    width_ = width;
    height_ = height;
    size_t count = size_t(this->width() * this->height());
    lit_.assign(count, 0);
    wanted_.assign(count, 1);
    Settle();
}

void Mist::SetLit(int x, int y, bool lit) {
    if (x < 0 || y < 0 || x >= width_ || y >= height_)
        return;
    x += kBorder;
    y += kBorder;
    uint8_t& here = lit_[size_t(y * width() + x)];
    if (here == lit)
        return;
    here = lit;
    // DistanceAt() looks two tiles far, so no goal beyond this square can change. The border of
    // three tiles keeps the square inside the grid.
    for (int near_y = y - kBorder; near_y <= y + kBorder; ++near_y)
        for (int near_x = x - kBorder; near_x <= x + kBorder; ++near_x)
            wanted_[size_t(near_y * width() + near_x)] = (DistanceAt(near_x, near_y) - kInside) / (kOutside - kInside);
    is_moving_ = true;
}

void Mist::Settle() {
    shown_ = wanted_;
    // Nothing is left to move, but the next Advance() must still write the bytes.
    is_moving_ = true;
}

// From the middle of a tile to the border of the lit ground; below 0 inside.
float Mist::DistanceAt(int x, int y) const {
    bool lit = lit_[size_t(y * width() + x)];
    float nearest = kOutside;
    for (int other_y = std::max(y - 2, 0); other_y <= std::min(y + 2, height() - 1); ++other_y)
        for (int other_x = std::max(x - 2, 0); other_x <= std::min(x + 2, width() - 1); ++other_x)
            if (bool(lit_[size_t(other_y * width() + other_x)]) != lit) {
                // Measured to the near edge of the other tile: a direct neighbour is 0.5 away, a
                // diagonal one about 0.71.
                float away_x = std::max(float(std::abs(other_x - x)) - 0.5f, 0.0f);
                float away_y = std::max(float(std::abs(other_y - y)) - 0.5f, 0.0f);
                nearest = std::min(nearest, std::hypot(away_x, away_y));
            }
    return lit ? std::max(-nearest, kInside) : nearest;
}

bool Mist::Advance(double now) {
    // After a long pause the mist goes on softly: one call moves it by at most 0.1 / 0.6, a sixth
    // of the range.
    float passed = float(std::clamp(now - last_time_, 0.0, 0.1));
    last_time_ = now;
    if (!is_moving_)
        return false;
    is_moving_ = false;
    bytes_.resize(shown_.size());
    float step = passed / kSecondsToLift;
    for (size_t i = 0; i < shown_.size(); ++i) {
        shown_[i] += std::clamp(wanted_[i] - shown_[i], -step, step);
        is_moving_ |= shown_[i] != wanted_[i];
        bytes_[i] = uint8_t(std::lround(shown_[i] * 255));
    }
    return true;
}
