/*
 * Keeps a current and a plain value for each stat and tells listeners when the current one is set
 * through SetCurrentValue.
 */
#include "workers/stats.h"

#include "engine/core/format.h"
#include "engine/core/log.h"

void Stat::SetCurrentValue(float value) {
    _current_value = value;
    on_has_changed();
}

void Stat::Setup(float curr_value, float default_value) {
    _current_value = curr_value;
    _default_value = default_value;
    percent_modifier = 1;
}

void Stat::Setup(float default_value, const Callback<>& on_has_changed) {
    Setup(default_value);
    this->on_has_changed.Clear();
    this->on_has_changed.Add(on_has_changed);
}

void Stat::UpdateDefaultValue(float new_value) {
    // Keeps a running boost: with a modifier of 1.5 a new plain value of 10 gives 15.
    _current_value = percent_modifier * new_value;
    _default_value = new_value;
}

void Stat::AdjustBy(float new_percent_modifier) {
    percent_modifier = new_percent_modifier;
    SetCurrentValue(_default_value * percent_modifier);
}

void ConsumableStat::Increase(float amount) {
    // A value boosted above the plain one is left alone, and on_has_increased stays silent.
    if (current_value() > default_value())
        return;
    SetCurrentValue(current_value() + amount);
    // Cut only after it is set: 9 of 10 plus 3 becomes 12 and then 10, and on_has_changed runs for
    // both.
    if (current_value() > default_value())
        SetCurrentValue(default_value());
    on_has_increased();
}

void ConsumableStat::Reduce(float amount) {
    SetCurrentValue(current_value() - amount);
    if (current_value() < 0)
        SetCurrentValue(0);
    on_has_decreased();
}

void Speed::SetCurrentSpeed(float speed) {
    Log::Message(Format("{0} speed: {1} to {2}", name(), _current_speed, speed), this);
    _current_speed = speed;
    _on_speed_has_changed();
}

void Speed::Setup(float default_speed, const Callback<>& on_speed_has_changed) {
    _current_speed = _default_speed = default_speed;
    _on_speed_has_changed = on_speed_has_changed;
}
