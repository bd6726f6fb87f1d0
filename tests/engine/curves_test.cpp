/*
 * Checks how curves and gradients find a value between their keys, and how each way of rounding
 * treats halves and negative numbers, against values worked out by hand.
 */
#include "engine/core/curves.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/core/rounding.h"

namespace {

TEST(KeyedCurve, GoesThroughItsKeys) {
    KeyedCurve line{{{0, 1}, {10, 5}, {20, 5}}};
    KeyedCurve soft{{{0, 0, 0, 0}, {1, 1, 0, 0}}};  // flat at both ends
    KeyedCurve jump{{{0, 0}, {1, 0}, {1, 3}, {2, 3}}};
    // Outside its keys a curve holds the value of the nearest end, and NAN gets the first one.
    // Flat ends give 3t² - 2t³, so 0.25 becomes 0.1875 - 0.03125 = 0.15625. Of two keys at the
    // same time, the later one counts from that time on.
    struct {
        const KeyedCurve& curve;
        float time, value;
    } cases[] = {
        {line, -5, 1},   {line, 2.5, 2}, {line, 10, 5},       {line, 15, 5},       {line, 99, 5}, {line, NAN, 1},
        {soft, 0.5, .5}, {soft, 1, 1},   {soft, .25, .15625}, {soft, .75, .84375}, {jump, 1, 3},  {jump, 0.99f, 0},
    };
    for (auto& c : cases)
        EXPECT_FLOAT_EQ(c.curve.At(c.time), c.value) << c.time;
    EXPECT_EQ(KeyedCurve().At(1), 0);
}

TEST(KeyedCurve, IsDrawnKeyByKey) {
    KeyedCurve curve;
    // The key at 4 comes too early and has to be sorted in.
    for (float time : {0.f, 4.f, 1.f, 2.f})
        curve.Add({time, time * time});
    // Inner keys get the mean of the slopes on both sides, (3 + 6) / 2 = 4.5 at time 2, and the
    // ends get the slope to their only neighbour.
    curve.Smooth();
    EXPECT_EQ(curve, (KeyedCurve{{{0, 0, 1, 1}, {1, 1, 2, 2}, {2, 4, 4.5, 4.5}, {4, 16, 6, 6}}}));
}

TEST(Gradient, BlendsBetweenItsKeys) {
    Gradient gradient{{{0.5, Color{0, 0, 0, 1}}, {1, Color{1, 0, 0.5, 0}}}};
    EXPECT_EQ(gradient.At(0), (Color{0, 0, 0, 1}));
    EXPECT_EQ(gradient.At(0.75), (Color{0.5, 0, 0.25, 0.5}));
    EXPECT_EQ(gradient.At(2), (Color{1, 0, 0.5, 0}));
}

TEST(Rounding, EachWayHasItsName) {
    struct {
        double value, half_even, half_away, down, truncated;
    } cases[] = {{0.5, 0, 1, 0, 0}, {1.5, 2, 2, 1, 1}, {2.5, 2, 3, 2, 2}, {-0.5, 0, -1, -1, 0}, {-2.7, -3, -3, -3, -2}};
    for (auto& c : cases) {
        EXPECT_EQ(RoundHalfEven(c.value), c.half_even) << c.value;
        EXPECT_EQ(RoundHalfAway(c.value), c.half_away) << c.value;
        EXPECT_EQ(RoundDown(c.value), c.down) << c.value;
        EXPECT_EQ(Truncate(c.value), c.truncated) << c.value;
        EXPECT_EQ(ToInt(c.value), int(c.truncated)) << c.value;
    }
    // A plain cast is undefined for these; ToInt stops at the limits of int and turns NAN into
    // zero.
    EXPECT_EQ(ToInt(1e30), INT32_MAX);
    EXPECT_EQ(ToInt(-INFINITY), INT32_MIN);
    EXPECT_EQ(ToInt(NAN), 0);
}

}  // namespace
