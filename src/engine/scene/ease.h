// Eases: how a movement is spread over its time. Designers name them.
#pragma once

// clang-format off
enum class Ease {
    kLinear,
    kInSine, kOutSine, kInOutSine,
    kInQuad, kOutQuad, kInOutQuad,
    kInCubic, kOutCubic, kInOutCubic,
    kInQuart, kOutQuart, kInOutQuart,
    kInExpo, kOutExpo, kInOutExpo,
    kInCirc, kOutCirc, kInOutCirc,
    kInBounce, kOutBounce, kInOutBounce,
};
// clang-format on

// How much of the way is done after this share of the time.
double Eased(Ease ease, double time);

// How far out a punch is after this share of the time: first 1, then as many swings as there are vibrations, ever
// smaller, and in the end 0. Elasticity is how far those to the other side go.
double Punched(double time, int vibrations, double elasticity);
