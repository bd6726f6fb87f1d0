/*
 * Draws chance numbers from one shared generator, unless results were queued beforehand: a range
 * takes from that queue before it touches the generator. Seeding restarts the generator and
 * empties the queue. Ids come from a generator of their own, so they neither follow the seed nor
 * use up its draws.
 */
#include "engine/core/random.h"

#include <algorithm>
#include <random>
#include <stdexcept>
#include <vector>

#include "engine/core/format.h"

namespace {

std::mt19937 generator{std::random_device{}()};
std::vector<double> given;  // the next one last

bool TakeGiven(double lowest, double highest, double& result) {
    if (given.empty())
        return false;
    result = given.back();
    given.pop_back();
    // The result has already left the queue, so a refused one is not offered again. Written as a
    // negation, the test refuses NaN too.
    if (!(result >= lowest && result <= highest))
        throw std::out_of_range(Format("a draw from {0} to {1} can't give {2}", lowest, highest, result));
    return true;
}

int DrawInt(int from, int64_t count) {
    // With one possible result or none, neither the queue nor the generator moves on.
    if (count <= 1)
        return from;
    if (double result; TakeGiven(from, double(from + count - 1), result))
        return int(result);
    // Scales 32 random bits to the count: for 1 to 6 the count is 6, and 0x80000000 * 6 >> 32 is
    // 3, which gives 4.
    return int(from + int64_t(uint64_t(generator()) * uint64_t(count) >> 32));
}

}  // namespace

float Random::Range(float one_end, float other_end) {
    if (double result; TakeGiven(std::min(one_end, other_end), std::max(one_end, other_end), result))
        return float(result);
    double share = generator() / double(std::mt19937::max());
    return float(one_end + (double(other_end) - one_end) * share);
}

int Random::Range(int from, int below) {
    // Widened first, since the difference of two ints may not fit an int.
    return DrawInt(from, int64_t(below) - from);
}

int Random::RangeInclusive(int from, int to) {
    return DrawInt(from, int64_t(to) - from + 1);
}

std::string Random::NewId() {
    static std::mt19937 source = [] {  // the device itself can take 20 µs a draw
        std::random_device device;
        std::seed_seq seeds{device(), device(), device(), device(), device(), device(), device(), device()};
        return std::mt19937(seeds);
    }();
    std::string id;
    id.reserve(36);
    for (int word = 0; word < 4; ++word) {
        auto bits = uint32_t(source());
        for (int digit = 0; digit < 8; ++digit, bits >>= 4) {
            // The size counts the dashes already added, hence 13 rather than 12 for the second.
            if (id.size() == 8 || id.size() == 13 || id.size() == 18 || id.size() == 23)
                id += '-';
            id += "0123456789abcdef"[bits & 15];
        }
    }
    return id;
}

void Random::SetSeed(uint32_t seed) {
    generator.seed(seed);
    given.clear();
}

void Random::GiveNext(std::initializer_list<double> results) {
    // Stored backwards, so that taking from the end gives the first result first.
    given.assign(std::rbegin(results), std::rend(results));
}
