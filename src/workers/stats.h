// What a character can do: how fast he walks and works, and how long he lasts.
#pragma once

#include "engine/core/action.h"
#include "engine/scene/component.h"

class Health;
class Sprite;

// A number with a plain value, which a boost can raise for a while.
class Stat : public Component {
public:
    Action<> on_has_changed;
    float percent_modifier = 1;
    const Sprite* icon = nullptr;

    float current_value() const { return _current_value; }
    void SetCurrentValue(float value);
    float default_value() const { return _default_value; }
    void SetDefaultValue(float value) { _default_value = value; }

    // These tell nobody.
    void Setup(float default_value) { Setup(default_value, default_value); }
    void Setup(float curr_value, float default_value);
    void Setup(float default_value, const Callback<>& on_has_changed);
    void UpdateDefaultValue(float new_value);

    // To this multiple of the plain value.
    void AdjustBy(float new_percent_modifier);
    void ClearEffects() {}

private:
    float _current_value = 0;
    float _default_value = 0;
};

// One that is used up, like stamina. Its plain value is the most that there can be.
class ConsumableStat : public Stat {
public:
    Action<> on_has_increased;
    Action<> on_has_decreased;

    void Increase(float amount);
    void Reduce(float amount);
    void Rest() { SetCurrentValue(default_value()); }
    bool HasEnough(float amount) const { return amount <= current_value(); }
    bool IsFull() const { return current_value() >= default_value(); }
    float MissingStamina() const { return default_value() - current_value(); }
};

// A speed that logs its changes.
// In no scene: the game uses StatsController.
class Speed : public Component {
public:
    float current_speed() const { return _current_speed; }
    void SetCurrentSpeed(float speed);

    void Setup(float default_speed, const Callback<>& on_speed_has_changed);
    void AdjustBy(float pct_modifier) { SetCurrentSpeed(_default_speed * pct_modifier); }
    void ClearEffects() {}

private:
    float _current_speed = 0;
    float _default_speed = 0;
    Callback<> _on_speed_has_changed;
};

class StatsController : public Component {
public:
    Ref<Health> health;                                        // workers have none
    Ref<Stat> strength, speed, range, capacity, speed_action;  // a jar has only its capacity
    Ref<ConsumableStat> stamina;
};
