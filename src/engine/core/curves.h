// Values and colours that a designer draws over a range: curves and gradients.
#pragma once

#include <optional>
#include <vector>

#include "engine/core/vectors.h"

struct CurveKey {
    float time = 0;
    float value = 0;
    // The slopes with which the curve arrives and leaves. Without one it makes straight for the neighbouring key.
    std::optional<float> arriving = {};
    std::optional<float> leaving = {};
    bool operator==(const CurveKey&) const = default;
};

// KeyedCurve{{{0, 1}, {10, 5}}} is a straight line from 1 to 5. Before its first key and after its last one a curve
// holds their values; without keys it is 0.
struct KeyedCurve {
    std::vector<CurveKey> keys;  // in the order of their times

    float At(float time) const;
    // At its place by time.
    void Add(const CurveKey& key);
    // Takes the corners out: at each key the slope becomes the mean of the straight ways to its neighbours.
    void Smooth();
    bool operator==(const KeyedCurve&) const = default;
};

struct GradientKey {
    float place = 0;
    Color color;
    bool operator==(const GradientKey&) const = default;
};

// Read at 0 to 1. White without keys.
struct Gradient {
    std::vector<GradientKey> keys;  // in the order of their places

    Color At(float place) const;
    bool operator==(const Gradient&) const = default;
};
