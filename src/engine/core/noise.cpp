#include "engine/core/noise.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace {

constexpr float kDiagonal = 0.70710678f;
constexpr float kDirections[8][2] = {{1, 0},  {kDiagonal, kDiagonal},   {0, 1},  {-kDiagonal, kDiagonal},
                                     {-1, 0}, {-kDiagonal, -kDiagonal}, {0, -1}, {kDiagonal, -kDiagonal}};

// Each corner of the grid is a slope in a direction of its own: how high it is at (x, y) from the corner.
float Slope(int32_t column, int32_t row, float x, float y) {
    uint32_t bits = uint32_t(column) * 0x9E3779B1u ^ uint32_t(row) * 0x85EBCA77u;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
    bits = (bits ^ bits >> 12) * 0x297A2D39u;
    const float* direction = kDirections[bits >> 29];
    return direction[0] * x + direction[1] * y;
}

float Ease(float t) {
    return t * t * t * (t * (t * 6 - 15) + 10);
}

}  // namespace

float Noise(float x, float y) {
    float left = std::floor(x), bottom = std::floor(y);
    int32_t column = int32_t(left), row = int32_t(bottom);
    x -= left;
    y -= bottom;
    float low = std::lerp(Slope(column, row, x, y), Slope(column + 1, row, x - 1, y), Ease(x));
    float high = std::lerp(Slope(column, row + 1, x, y - 1), Slope(column + 1, row + 1, x - 1, y - 1), Ease(x));
    return std::clamp(0.5f + kDiagonal * std::lerp(low, high, Ease(y)), 0.f, 1.f);
}
