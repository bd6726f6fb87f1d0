#include "engine/scene/ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// Each curve as it eases in; out and in-out are the same one turned round and halved.
double Sine(double t) {
    return 1 - std::cos(t * std::numbers::pi / 2);
}
double Quad(double t) {
    return t * t;
}
double Cubic(double t) {
    return t * t * t;
}
double Quart(double t) {
    return t * t * t * t;
}
double Expo(double t) {
    return t <= 0 ? 0 : std::exp2(10 * t - 10);
}
double Circ(double t) {
    return 1 - std::sqrt(1 - t * t);
}
// A ball that falls, seen backwards. It comes up again to a quarter, a sixteenth and a sixty-fourth of the height.
double Bounce(double t) {
    constexpr double kFall = 1 / 2.75;
    constexpr struct {
        double end, top, height;
    } kArcs[] = {{1, 0, 1}, {2, 1.5, 0.25}, {2.5, 2.25, 0.0625}, {2.75, 2.625, 0.015625}};
    double falls = (1 - t) / kFall;
    for (auto& arc : kArcs)
        if (falls <= arc.end)
            return arc.height - (falls - arc.top) * (falls - arc.top);
    return 0;
}

constexpr double (*kCurves[])(double) = {Sine, Quad, Cubic, Quart, Expo, Circ, Bounce};

}  // namespace

double Eased(Ease ease, double t) {
    if (t <= 0 || t >= 1 || ease == Ease::kLinear)
        return t <= 0 ? 0 : t >= 1 ? 1 : t;
    int number = int(ease) - 1;
    auto curve = kCurves[number / 3];
    switch (number % 3) {
        case 0: return curve(t);
        case 1: return 1 - curve(1 - t);
        default: return t < 0.5 ? curve(2 * t) / 2 : 1 - curve(2 - 2 * t) / 2;
    }
}

double Punched(double t, int vibrations, double elasticity) {
    // It turns back at equal times.
    int turns = vibrations + 1;
    auto turn = [=](int i) {
        return i < 1 || i > turns ? 0 : (1 - double(i - 1) / turns) * (i % 2 == 0 ? -elasticity : 1);
    };
    double place = t * (turns + 1);
    int last = std::min(int(place), turns);
    return std::lerp(turn(last), turn(last + 1), Eased(Ease::kInOutSine, place - last));
}
