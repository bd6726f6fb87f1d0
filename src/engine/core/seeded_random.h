// A generator whose sequence never changes: maps, terrain and decorations are drawn anew from their seeds.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

class SeededRandom {
public:
    explicit SeededRandom(int32_t seed);

    // At least 0, below 2147483647.
    int32_t Next();
    // At least `from`, less than `below`. An empty range gives `from`, and takes its draw all the same.
    int32_t Next(int32_t from, int32_t below);
    // At least 0, less than 1.
    double NextDouble();

private:
    std::array<int32_t, 56> state_{};  // the first is never used
    int at_ = 0;
    int behind_ = 21;
};
