/*
 * Holds the random sources and the noise to fixed numbers and ranges. SeededRandom is an object
 * with its own state, so a test makes one for a seed, while Random is shared and RandomTest seeds
 * it anew before each of its tests. Noise and GreyPicture are asked directly.
 */
#include "engine/core/random.h"

#include <gtest/gtest.h>

#include <numeric>
#include <set>

#include "engine/core/noise.h"
#include "engine/core/seeded_random.h"

namespace {

// Swaps each place with one at or behind it, as maps are shuffled.
std::vector<int> ShuffledPlaces(int count, int seed) {
    std::vector<int> places(static_cast<size_t>(count));
    std::iota(places.begin(), places.end(), 0);
    SeededRandom random(seed);
    // The last place is left out, as it could only change with itself. Next leaves out its upper
    // end, so count itself is not drawn.
    for (int i = 0; i < count - 1; ++i)
        std::swap(places[size_t(i)], places[size_t(random.Next(i, count))]);
    return places;
}

TEST(SeededRandom, ItsSequenceNeverChanges) {
    EXPECT_EQ(SeededRandom(0).Next(), 1559595546);
    EXPECT_EQ(SeededRandom(1).Next(), 534011718);
    // The sign of a seed is dropped, so -1 gives the sequence of 1. INT32_MIN has no positive twin
    // in 32 bits and shares the sequence of INT32_MAX.
    EXPECT_EQ(SeededRandom(-1).Next(), 534011718);
    EXPECT_EQ(SeededRandom(INT32_MIN).Next(), SeededRandom(INT32_MAX).Next());

    SeededRandom random(1);
    for (int expected : {0, 0, 0, 1, 1, 0, 0, 1, 0, 1})
        EXPECT_EQ(random.Next(0, 2), expected);

    EXPECT_EQ(ShuffledPlaces(6, 1), (std::vector<int>{1, 0, 3, 5, 2, 4}));
    EXPECT_EQ(ShuffledPlaces(12, 7), (std::vector<int>{4, 10, 8, 3, 6, 9, 0, 11, 7, 2, 1, 5}));
}

TEST(SeededRandom, StaysInItsRange) {
    for (int seed : {0, 7, 1234, INT32_MAX, INT32_MIN}) {
        SeededRandom random(seed);
        for (int i = 0; i < 1000; ++i) {
            double share = random.NextDouble();
            EXPECT_TRUE(share >= 0 && share < 1);
            // This range is 4294967295 wide, more than an int holds, so its width has to be worked
            // out in a wider type.
            int any = random.Next(INT32_MIN, INT32_MAX);
            EXPECT_LT(any, INT32_MAX);
            EXPECT_EQ(random.Next(5, 5), 5);
        }
    }
}

struct RandomTest : testing::Test {
    void SetUp() override { Random::SetSeed(1); }
};

TEST_F(RandomTest, EveryEndIsReached) {
    std::set<int> dice, places;
    float lowest = 9, highest = -9;
    for (int i = 0; i < 1000; ++i) {
        dice.insert(Random::RangeInclusive(1, 6));
        places.insert(Random::Range(-2, 1));
        float share = Random::Range(1.f, -1.f);
        lowest = std::min(lowest, share);
        highest = std::max(highest, share);
        Random::RangeInclusive(INT32_MIN, INT32_MAX);
    }
    EXPECT_EQ(dice, (std::set{1, 2, 3, 4, 5, 6}));
    EXPECT_EQ(places, (std::set{-2, -1, 0}));
    EXPECT_TRUE(lowest >= -1 && lowest < -0.9 && highest > 0.9 && highest <= 1) << lowest << " " << highest;
    EXPECT_EQ(Random::Range(3, 3), 3);
}

TEST_F(RandomTest, ByHand) {
    // Given numbers come out in order, ahead of the generator. The 4 lies outside 0 to 3 and
    // throws, yet it is used up, and the seeded sequence has not moved: first equals the first
    // draw after SetSeed(1).
    Random::GiveNext({2, 0.25, 4});
    EXPECT_EQ(Random::Range(0, 3), 2);
    EXPECT_EQ(Random::Range(0.f, 1.f), 0.25f);
    EXPECT_THROW(Random::Range(0, 4), std::out_of_range);

    int first = Random::Range(0, 1000000);
    std::string id = Random::NewId();
    // SetSeed also drops numbers that still wait, or this 1 would come out instead of the seeded
    // draw.
    Random::GiveNext({1});
    Random::SetSeed(1);
    EXPECT_EQ(Random::Range(0, 1000000), first);
    EXPECT_NE(Random::NewId(), id) << "saved things are told apart by their ids";
    ASSERT_EQ(id.size(), 36u);
    for (size_t i = 0; i < id.size(); ++i)
        EXPECT_EQ(id[i] == '-', i == 8 || i == 13 || i == 18 || i == 23) << id;
}

TEST(Noise, IsSoftAndTheSameInEveryRun) {
    float lowest = 1, highest = 0, steepest = 0;
    for (float y = -20; y < 20; y += 0.37f)
        for (float x = -20; x < 20; x += 0.01f) {
            float height = Noise(x, y);
            lowest = std::min(lowest, height);
            highest = std::max(highest, height);
            steepest = std::max(steepest, std::abs(Noise(x + 0.01f, y) - height));
        }
    EXPECT_TRUE(lowest >= 0 && lowest < 0.15 && highest > 0.85 && highest <= 1) << lowest << " " << highest;
    EXPECT_LT(steepest, 0.03);
    EXPECT_FLOAT_EQ(Noise(3.25f, -7.5f), 0.60244727f);
}

TEST(GreyPicture, RepeatsOutsideItsSize) {
    GreyPicture picture(3, 2);
    // Places wrap round at 3 by 2: -1 and -1 become 2 and 1, -4 becomes 2 after two widths, and 3
    // becomes 1 after one height.
    picture.At(2, 1) = 0.5f;
    EXPECT_EQ(picture.At(-1, -1), 0.5f);
    EXPECT_EQ(picture.At(-4, 3), 0.5f);
    EXPECT_EQ(picture.At(3, 1), 0);
}

}  // namespace
