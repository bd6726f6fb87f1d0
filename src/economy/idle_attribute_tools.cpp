// The designer's side of attributes: filling their tiers, and a curve of what their value costs.
#include <cmath>

#include "economy/idle_attribute.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/rounding.h"

// Gives each template setting a text name that stands apart from the member's own, so renaming a
// member leaves its string as it was.
void IdleAttributeTemplate::Fields(FieldList& field) {
    field("value_bump_each_tier", value_bump_each_tier);
    field("value_secondary_bump_each_tier", value_secondary_bump_each_tier);
    field("cost_bump_each_tier", cost_bump_each_tier);
    field("cost_secondary_bump_each_tier", cost_secondary_bump_each_tier);
    field("num_tiers", num_tiers);
    field("level_increase_per_tier", level_increase_per_tier);
    field("selected_value_increase", selected_value_increase);
    field("selected_value_secondary_increase", selected_value_secondary_increase);
    field("selected_cost_increase", selected_cost_increase);
    field("selected_cost_secondary_increase", selected_cost_secondary_increase);
    field("selected_tier_increase", selected_tier_increase);
}

// Rebases each tier after the first on where the tier before it ends; the first stays as set, and
// the rest grow from it. The percentages work as factors: a tier that ends at 200 gives the next a
// base of 300 with 1.5. The order must be ascending, since each tier reads the base just written
// to its predecessor.
void IdleAttribute::UpdateNumbers(float pct_cost_bump, float pct_value_bump) {
    for (size_t i = 1; i < tier_attributes.size(); ++i) {
        const TierAttribute& before = tier_attributes[i - 1];
        tier_attributes[i].value.base_value = float(before.GetValueAtMaxLevel() * double(pct_value_bump));
        tier_attributes[i].cost.base_value = float(before.GetCostAtMaxLevel() * double(pct_cost_bump));
    }
    UpdateAnimationCurve();
}

void IdleAttribute::UpdateNumbersTemplate(float value_bump, const std::string& value_increase_type,
                                          float value_secondary_bump, const std::string& value_secondary_increase_type,
                                          float cost_bump, const std::string& cost_increase_type,
                                          float cost_secondary_bump, const std::string& cost_secondary_increase_type,
                                          int num_tiers, int level_increase_per_tier,
                                          const std::string& tier_increase_type) {
    // Drops the present tiers and starts over from one copy of the template, so a num_tiers of 1
    // or less still leaves one tier.
    tier_attributes.assign(1, _tier_template);
    for (int i = 1; i < num_tiers; ++i) {
        // A copy, not a reference, because emplace_back may move the vector's storage.
        const TierAttribute before = tier_attributes.back();
        TierAttribute& tier = tier_attributes.emplace_back(_tier_template);
        tier.value.base_value = GetBumpedValue(float(before.GetValueAtMaxLevel()), value_bump, value_increase_type);
        // The secondary numbers grow from the previous secondary number itself, not from what that
        // tier reaches at its top level.
        tier.value.secondary_value =
            GetBumpedValue(before.value.secondary_value, value_secondary_bump, value_secondary_increase_type);
        tier.cost.base_value = GetBumpedValue(float(before.GetCostAtMaxLevel()), cost_bump, cost_increase_type);
        tier.cost.secondary_value =
            GetBumpedValue(before.cost.secondary_value, cost_secondary_bump, cost_secondary_increase_type);
        // A template of 10 levels with "Add" and 5 gives tiers of 10, 15 and 20 levels.
        tier.max_level = GetBumpedValue(before.max_level, float(level_increase_per_tier), tier_increase_type);
    }
    UpdateAnimationCurve();
}

float IdleAttribute::GetBumpedValue(float value, float value_bump, const std::string& type) {
    if (type == "Add")
        return value + value_bump;
    if (type == "Multiply")
        return value * value_bump;
    if (type == "Subtract")
        return value - value_bump;
    // An unknown type changes nothing, so the tier starts from the very number it was given.
    return value;
}

int IdleAttribute::GetBumpedValue(int value, float value_bump, const std::string& type) {
    // The cast picks the float overload; with a plain int this would call itself without end.
    return ToInt(GetBumpedValue(float(value), value_bump, type));
}

void IdleAttribute::UpdateAnimationCurve() {
    _animation_curve.keys.clear();
    for (size_t i = 0; i < tier_attributes.size(); ++i)
        for (int level = 0; level < tier_attributes[i].max_level; ++level) {
            double cost = tier_attributes[i].GetCostRoundedAt(level);
            // Cost runs along the curve's time axis. On the log scale, costs of 10, 100 and 1000
            // land evenly at about 2.3, 4.6 and 6.9.
            float time = float(_log_costs_animation_curve ? std::log(cost) : cost);
            float value = float(tier_attributes[i].value.GetCurrValueAt(level));
            Log::Message(Format("{0} T{1} Adding key: {2}, {3}", this, int(i), time, value), this);
            _animation_curve.Add({time, value});
        }
    // Without tiers or levels the curve still gets one key.
    if (_animation_curve.keys.empty())
        _animation_curve.Add({0, 0});
    _animation_curve.Smooth();
}

void IdleAttribute::OutputAnimationCurveValues() const {
    std::string lines;
    for (size_t i = 0; i < _animation_curve.keys.size(); ++i) {
        const CurveKey& key = _animation_curve.keys[i];
        // The break goes before each line but the first, so the text has no empty last line.
        lines += (i ? "\n" : "") + Format("{0}, {1}, {2}", int(i), key.time, key.value);
    }
    Log::Message(lines, this);
}
