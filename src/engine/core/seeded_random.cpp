/*
 * Makes a sequence by subtraction over 55 stored numbers: the constructor spreads the seed among
 * them and mixes them in four rounds, then each draw subtracts one entry from another and stores
 * the result in its place. The other draws scale Next, so each moves the sequence on by one step.
 */
#include "engine/core/seeded_random.h"

namespace {

constexpr int32_t kLargest = 2147483647;
constexpr int32_t kStart = 161803398;

// Some seeds overflow here, and their sequences count on it.
int32_t Subtract(int32_t a, int32_t b) {
    int32_t difference = int32_t(uint32_t(a) - uint32_t(b));
    return difference < 0 ? difference + kLargest : difference;
}

}  // namespace

SeededRandom::SeededRandom(int32_t seed) {
    // -INT32_MIN fits no int32_t, so that seed counts as kLargest.
    int32_t size = seed == INT32_MIN ? kLargest : seed < 0 ? -seed : seed;
    int32_t last = kStart - size;
    int32_t value = 1;
    state_[55] = last;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so this reaches each place from 1 to 54 once.
        int32_t& place = state_[size_t(21 * i % 55)];
        place = value;
        value = Subtract(last, value);
        last = place;
    }
    for (int round = 0; round < 4; ++round)
        for (size_t i = 1; i < 56; ++i)
            state_[i] = Subtract(state_[i], state_[1 + (i + 30) % 55]);
}

int32_t SeededRandom::Next() {
    at_ = at_ == 55 ? 1 : at_ + 1;
    behind_ = behind_ == 55 ? 1 : behind_ + 1;
    int32_t value = int32_t(uint32_t(state_[size_t(at_)]) - uint32_t(state_[size_t(behind_)]));
    // Results must stay below kLargest, or NextDouble could reach 1.
    if (value == kLargest)
        --value;
    if (value < 0)
        value += kLargest;
    return state_[size_t(at_)] = value;
}

int32_t SeededRandom::Next(int32_t from, int32_t below) {
    return int32_t(from + int64_t(NextDouble() * double(int64_t(below) - from)));
}

double SeededRandom::NextDouble() {
    return Next() * (1.0 / kLargest);
}
