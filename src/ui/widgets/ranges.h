// Small records that designers fill in: random ranges, options with a name.
#pragma once

#include <string>
#include <vector>

#include "framework/shared_collections.h"

class TextAsset;
class TranslationData;

struct MinMaxFloat {
    float min = 0;
    float max = 0;
    float step_size = 0.25f;
    float min_step_size = 0.1f;

    MinMaxFloat() = default;
    MinMaxFloat(float min, float max) : min(min), max(max) {}

    float GetInRange() const;
    // A round number: the steps are a quarter of the range, finer ones for wide ranges.
    float GetInRangeWithStep() const;
    // 0: always min; 1: anywhere in the range.
    float GetBetweenRange(float percent) const;

    void Fields(FieldList& field);
};

// Both ends are possible.
struct MinMaxInt {
    int min = 0;
    int max = 0;

    MinMaxInt() = default;
    MinMaxInt(int min, int max) : min(min), max(max) {}

    int GetInRange() const;
    int GetBetweenRange(float percent) const;

    void Fields(FieldList& field);
};

struct FloatFloatPair {
    float Item1 = 0;
    float Item2 = 0;

    void Fields(FieldList& field);
};

class StringOption : public Asset {
public:
    std::string _key;
    std::string _display_name;
    TranslationData* _translation_data = nullptr;

    const std::string& key() const { return _key; }
    const std::string& display_name() const;

    void Fields(FieldList& field) override;
};

class StringOptions : public SharedObservableList<StringOption*> {};

class TextAssetList : public Asset {
public:
    std::vector<TextAsset*> assets;
    void Fields(FieldList& field) override;
};
