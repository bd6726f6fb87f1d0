// Chance. What must come out the same for a seed, such as a map, draws from a SeededRandom instead.
#pragma once

#include <cstdint>
#include <initializer_list>
#include <string>

namespace Random {

// Both ends are possible, in either order.
float Range(float one_end, float other_end);
// From 0 to 2 for Range(0, 3). An empty range gives its lower end.
int Range(int from, int below);
// From 1 to 6 for RangeInclusive(1, 6).
int RangeInclusive(int from, int to);

// Never the same twice, whatever the seed: "0f8fad5b-d9cb-469f-a165-70867728950e".
std::string NewId();

// From here on the draws are the same in every run.
void SetSeed(uint32_t seed);
// What the next draws give, in place of what was given before. One that its range can't give is an error.
void GiveNext(std::initializer_list<double> results);

}  // namespace Random
