/*
 * Evaluates number curves and colour gradients between sorted keys, and holds the end keys' values
 * outside them. Curves blend by a cubic with a slope at each key, gradients in a straight line.
 */
#include "engine/core/curves.h"

#include <algorithm>

namespace {

float Slope(const CurveKey& from, const CurveKey& to) {
    return to.time > from.time ? (to.value - from.value) / (to.time - from.time) : 0;
}

}  // namespace

float KeyedCurve::At(float time) const {
    if (keys.empty())
        return 0;
    // Negated so that NaN ends here as well.
    if (!(time > keys.front().time))
        return keys.front().value;
    if (time >= keys.back().time)
        return keys.back().value;
    auto next = std::upper_bound(keys.begin(), keys.end(), time,
                                 [](float time, const CurveKey& key) { return time < key.time; });
    // Time lies strictly between the first and last key here, so both neighbours exist and length
    // is above 0.
    const CurveKey &from = *std::prev(next), &to = *next;
    float length = to.time - from.time;
    float leaving = from.leaving.value_or(Slope(from, to)) * length;
    float arriving = to.arriving.value_or(Slope(from, to)) * length;
    float way = to.value - from.value;
    float t = (time - from.time) / length;
    // A cubic Hermite curve, its slopes scaled to t from 0 to 1. With flat slopes from 0 to 10, t
    // = 0.25 gives 1.5625.
    return from.value + t * (leaving + t * (3 * way - 2 * leaving - arriving + t * (leaving + arriving - 2 * way)));
}

void KeyedCurve::Add(const CurveKey& key) {
    keys.insert(std::upper_bound(keys.begin(), keys.end(), key.time,
                                 [](float time, const CurveKey& other) { return time < other.time; }),
                key);
}

void KeyedCurve::Smooth() {
    for (size_t i = 0; i < keys.size(); ++i) {
        // An end key is its own neighbour and adds slope 0, so it takes its only side's slope;
        // inner keys average, 2 and 4 giving 3.
        const CurveKey& before = keys[i > 0 ? i - 1 : i];
        const CurveKey& after = keys[i + 1 < keys.size() ? i + 1 : i];
        float slope = Slope(before, keys[i]) + Slope(keys[i], after);
        if (&before != &keys[i] && &after != &keys[i])
            slope /= 2;
        keys[i].arriving = keys[i].leaving = slope;
    }
}

Color Gradient::At(float place) const {
    if (keys.empty())
        return {};
    if (!(place > keys.front().place))
        return keys.front().color;
    for (size_t i = 1; i < keys.size(); ++i)
        if (place < keys[i].place) {
            const GradientKey &from = keys[i - 1], &to = keys[i];
            return Lerp(from.color, to.color, (place - from.place) / (to.place - from.place));
        }
    return keys.back().color;
}
