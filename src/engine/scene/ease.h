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
