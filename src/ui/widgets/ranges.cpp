/*
 * Draws random numbers from ranges and gives options their names. The draws start from GetInRange,
 * which the other methods then round or pull towards min. The Fields methods name the members for
 * the field list.
 */
#include "ui/widgets/ranges.h"

#include "engine/core/random.h"
#include "engine/core/rounding.h"
#include "engine/data/text_assets.h"
#include "ui/texts/translations.h"

float MinMaxFloat::GetInRange() const {
    return Random::Range(min, max);
}

float MinMaxFloat::GetInRangeWithStep() const {
    // min_step_size keeps the step above zero when min equals max. For 0 to 2 the step is 0.5, so
    // there are 2 steps to a unit, and a draw of 1.3 becomes 2.6, then 3, then 1.5.
    float step = std::max((max - min) * 0.25f, min_step_size);
    float steps_per_unit = step < 1 ? 1 / step : step;
    return RoundHalfEven(GetInRange() * steps_per_unit) / steps_per_unit;
}

float MinMaxFloat::GetBetweenRange(float percent) const {
    return min + (GetInRange() - min) * percent;
}

void MinMaxFloat::Fields(FieldList& field) {
    field("min", min);
    field("max", max);
    field("step_size", step_size);
    field("min_step_size", min_step_size);
}

int MinMaxInt::GetInRange() const {
    return Random::RangeInclusive(min, max);
}

int MinMaxInt::GetBetweenRange(float percent) const {
    // percent is a fraction from 0 to 1. For 2 to 6 at 0.5, a draw of 5 gives 3.5 and so 4, a draw
    // of 3 gives 2.5 and so 2: halves go to the even number.
    return ToInt(RoundHalfEven(float(GetInRange() - min) * percent + float(min)));
}

void MinMaxInt::Fields(FieldList& field) {
    field("min", min);
    field("max", max);
}

void FloatFloatPair::Fields(FieldList& field) {
    field("Item1", Item1);
    field("Item2", Item2);
}

const std::string& StringOption::display_name() const {
    // A translation takes precedence over the name typed in.
    return _translation_data ? _translation_data->text : _display_name;
}

void StringOption::Fields(FieldList& field) {
    field("_key", _key);
    field("_display_name", _display_name);
    field.Optional("_translation_data", _translation_data);
}

void TextAssetList::Fields(FieldList& field) {
    field("assets", assets);
}

ASSET_CLASS(StringOption);
ASSET_CLASS(StringOptions);
ASSET_CLASS(TextAssetList);
