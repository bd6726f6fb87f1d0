// Drawing one of several, and mixing them up.
#pragma once

#include <utility>
#include <vector>

#include "engine/core/random.h"
#include "engine/core/seeded_random.h"
#include "engine/core/vectors.h"

namespace WeightedRandom {

// -1 when all weights are 0 or there are none.
int GetIndexWithWeightAdditive(const std::vector<float>& weights);
inline int GetIndexWithWeightPercent(const std::vector<float>& weights) {
    return GetIndexWithWeightAdditive(weights);
}

}  // namespace WeightedRandom

namespace RandomExtensions {

// The last one when all weights are 0, and -1 when there are none. From a seeded generator it is the same in every run.
int GetWeightedIndex(const std::vector<float>& weights);
int GetWeightedIndex(SeededRandom& random, const std::vector<float>& weights);

double NextDouble(SeededRandom& random, double min, double max);
inline float GetRandomValueBetween(Vec2 ends) {
    return Random::Range(ends.x, ends.y);
}

// None of an empty list.
template <class T>
T GetRandom(const std::vector<T>& list) {
    return list.empty() ? T() : list[size_t(Random::Range(0, int(list.size())))];
}

template <class T>
void Shuffle(std::vector<T>& list) {
    for (int i = 0, count = int(list.size()); i + 1 < count; ++i)
        std::swap(list[size_t(i)], list[size_t(Random::Range(i, count))]);
}

// Always in the same way for a seed.
template <class T>
void ShuffleArray(std::vector<T>& list, int seed) {
    SeededRandom random(seed);
    for (int i = 0, count = int(list.size()); i + 1 < count; ++i)
        std::swap(list[size_t(i)], list[size_t(random.Next(i, count))]);
}

}  // namespace RandomExtensions
