// Attributes that grow by levels: what a boost, a building or a skill gives at a level, and what the level costs.
#pragma once

#include "engine/data/asset.h"

template <class T>
class Curve : public Asset {
public:
    virtual T GetValueAt(float base_value, float secondary_value, int level, float offset) const = 0;
};

// base * secondary ^ level + offset
class ExponentialIncreasing : public Curve<double> {
public:
    double GetValueAt(float base_value, float secondary_value, int level, float offset) const override;
};

// level * secondary + base + offset
class LinearIncreasing : public Curve<double> {
public:
    double GetValueAt(float base_value, float secondary_value, int level, float offset) const override;
};

// base - level * secondary + offset. It may well go below zero.
class LinearDecreasing : public Curve<double> {
public:
    double GetValueAt(float base_value, float secondary_value, int level, float offset) const override;
};

// Copies share the curve.
template <class T>
struct Attribute {
    float base_value = 0;
    float secondary_value = 1;
    float offset = 0;
    Curve<T>* curve = nullptr;

    T GetCurrValueAt(int level) const { return curve->GetValueAt(base_value, secondary_value, level, offset); }

    // ["Exp", 100, 1.12]
    void Items(FieldList& item) {
        item(curve);
        item(base_value);
        item(secondary_value);
        item(offset);
    }
};
