// Focus grows while a worker works and fades while he idles. With enough of it he may offer a boost: the player taps
// its button, and for a while he walks and works faster.
#pragma once

#include "engine/core/action.h"
#include "engine/core/curves.h"
#include "engine/core/date_time.h"
#include "engine/scene/routine.h"

class NPCWorkerController;
class SceneObject;

// What one worker's focus has in common with that of all together.
class Focus : public Component {
public:
    KeyedCurve _boost_decay_curve;        // how much is left of the bonus, from 0 to 1 of the duration; it must reach 0
    float _default_boost_duration = 15;   // seconds, as are the next three
    float _update_rate = 0.1f;            // of the bonus
    float _decay_update_rate_action = 1;  // the power fades in steps
    float _time_since_action_resistance = 1;  // but not so soon after a gain
    float _decay_min_pct = 0.01f;             // of power, in a step
    float _min_power_to_activate = 1;
    float _max_power_value = 1.5f;      // a gain may still overshoot it
    float _chance_to_activate = 0.25f;  // for each gain

    float curr_power_amount() const { return _curr_power_amount; }
    float max_power_value() const { return _max_power_value; }
    bool is_boosted() const { return _is_boosted; }
    bool boost_available() const { return _boost_available; }

    // Nothing during a boost.
    void IncreaseModifierAction(float gain);
    void ChanceToActivate();
    void SetBoostAvailable(bool available, bool force = false);
    void UpdateCurrPowerAmount(float power) { _curr_power_amount = power; }
    // Whether it is available is up to the button.
    void ActivateBoost();
    void HandleBoost();

protected:
    // No power, no offer and no boost.
    void Reset();

    // The draw for an offer is divided by this.
    virtual float Crowding() const { return 1; }
    virtual void SetFullBonus() = 0;
    virtual void SetBonusByCurve(float left) = 0;
    virtual void Updated() = 0;
    virtual void AvailabilityChanged() = 0;
    virtual void BoostBegan() = 0;
    virtual void BoostEnded() = 0;

private:
    Routine DecayPower();
    Routine DecayBoostOnDelay(float period);

    Routine _decay_routine;        // of the bonus
    Routine _decay_routine_boost;  // of the power
    DateTime _last_tap_time = Clock::UtcNow();
    DateTime _boost_started_time = Clock::UtcNow();
    float _curr_power_amount = 0;
    bool _is_boosted = false;
    bool _boost_available = false;
};

class NPCFocusBoost : public Focus {
public:
    Ref<SceneObject> _particle_effect;  // while a boost is on offer
    float _boost_value_speed = 0.25f;
    float _boost_value_speed_action = 0.125f;
    float _value_for_small = 0.05f;  // each job
    float _value_for_big = 0.1f;
    float _value_for_huge = 0.25f;
    NEEDS(_particle_effect);

    // The bonuses as they stand: 0.25 is a quarter faster.
    float speed_modifier = 0;
    float speed_action_modifier = 0;
    Action<> on_boost_updated;  // power, bonus or offer
    Action<> on_boost_active, on_boost_inactive;

    float boost_value() const { return _boost_value_speed; }

    void Setup(NPCWorkerController& worker);
    void IncreaseModifierSmall() { IncreaseModifierAction(_value_for_small); }
    void IncreaseModifierBig() { IncreaseModifierAction(_value_for_big); }
    void IncreaseModifierHuge() { IncreaseModifierAction(_value_for_huge); }
    void ActivateBoostAvailable() { SetBoostAvailable(true); }
    void SetMaxPower() { UpdateCurrPowerAmount(2); }
    void UpdateSpeedModifier(float bonus);
    void UpdateSpeedActionModifier(float bonus);

protected:
    void SetFullBonus() override { SetBonusByCurve(1); }
    void SetBonusByCurve(float left) override;
    void Updated() override { on_boost_updated(); }
    void AvailabilityChanged() override;
    void BoostBegan() override { on_boost_active(); }
    void BoostEnded() override { on_boost_inactive(); }

private:
    Ref<NPCWorkerController> _controller;
};
