/*
 * Computes the value of an attribute at a level, by one of three curves that hold no data of their
 * own.
 */
#include "framework/attributes.h"

#include <cmath>

// In single precision, step by step: prices that players know hang on it.

double ExponentialIncreasing::GetValueAt(float base_value, float secondary_value, int level, float offset) const {
    // Both arguments of pow are floats, which keeps it in single precision. Base 100, secondary
    // 1.12 and level 2 give about 125.44 before the offset.
    return base_value * std::pow(secondary_value, float(level)) + offset;
}

double LinearIncreasing::GetValueAt(float base_value, float secondary_value, int level, float offset) const {
    return float(level) * secondary_value + base_value + offset;
}

double LinearDecreasing::GetValueAt(float base_value, float secondary_value, int level, float offset) const {
    return base_value - float(level) * secondary_value + offset;
}

[[maybe_unused]] static const bool curve_is_asset_class = Assets::AddClass<Curve<double>>("Curve");
ASSET_CLASS(ExponentialIncreasing);
ASSET_CLASS(LinearIncreasing);
ASSET_CLASS(LinearDecreasing);
