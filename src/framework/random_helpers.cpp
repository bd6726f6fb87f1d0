/*
 * Picks an index with a chance in proportion to its weight, by drawing a point between 0 and the
 * total and finding the weight it falls in.
 */
#include "framework/random_helpers.h"

#include <numeric>

namespace {

float Total(const std::vector<float>& weights) {
    return std::accumulate(weights.begin(), weights.end(), 0.0f);
}

// With weights {1, 3} a draw of 2.5 becomes 1.5, then -1.5, giving index 1. If rounding leaves the
// draw at 0 or above, the last index serves.
template <class Number>
int IndexAt(Number draw, const std::vector<float>& weights) {
    for (size_t i = 0; i < weights.size(); ++i) {
        draw -= Number(weights[i]);
        if (draw < 0)
            return int(i);
    }
    return int(weights.size()) - 1;
}

}  // namespace

int WeightedRandom::GetIndexWithWeightAdditive(const std::vector<float>& weights) {
    float draw = Random::Range(0.0f, Total(weights));
    float sum = 0;
    for (size_t i = 0; i < weights.size(); ++i) {
        sum += weights[i];
        // Strictly greater, so a weight of 0 isn't chosen.
        if (sum > draw)
            return int(i);
    }
    return -1;
}

int RandomExtensions::GetWeightedIndex(const std::vector<float>& weights) {
    return IndexAt(Random::Range(0.0f, Total(weights)), weights);
}

int RandomExtensions::GetWeightedIndex(SeededRandom& random, const std::vector<float>& weights) {
    return IndexAt(random.NextDouble() * double(Total(weights)), weights);
}

double RandomExtensions::NextDouble(SeededRandom& random, double min, double max) {
    return min + (max - min) * random.NextDouble();
}
