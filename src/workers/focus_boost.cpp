/*
 * Turns gains into power, and power into the chance of a boost. Focus keeps the rules: a gain can
 * draw an offer, idle time wears the power down, and an accepted offer runs a bonus that follows a
 * curve over clock time. NPCFocusBoost supplies the effects, passing the bonuses to the worker's
 * controller and raising events. Setup has to come first, as it hands over that controller.
 */
#include "workers/focus_boost.h"

#include <algorithm>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "workers/npc_controllers.h"

namespace {

constexpr float kLeastPowerForAnOffer = 0.5f;

// After the clock was set back it counts from then on, or a boost would last until the clock had caught up again.
double SecondsSince(DateTime& time) {
    const DateTime now = Clock::UtcNow();
    time = std::min(time, now);
    return (now - time).TotalSeconds();
}

}  // namespace

void Focus::Reset() {
    _decay_routine.Stop();
    _decay_routine_boost.Stop();
    _is_boosted = false;
    _curr_power_amount = 0;
    SetBoostAvailable(false, true);
}

void Focus::IncreaseModifierAction(float gain) {
    if (_is_boosted)
        return;
    if (_curr_power_amount < _max_power_value) {
        _curr_power_amount += gain;
        Updated();
    }
    if (_curr_power_amount > _min_power_to_activate)
        ChanceToActivate();
    _last_tap_time = Clock::UtcNow();
    if (!_decay_routine_boost.IsRunning())
        _decay_routine_boost = StartRoutine(DecayPower());
}

void Focus::ChanceToActivate() {
    // At a chance of 0.25 a crowding of 1 lets one draw in four win. A crowding of 2 halves the
    // draw, so that 0.4 counts as 0.2 and wins.
    if (Random::Range(0.0f, 1.0f) / Crowding() < _chance_to_activate)
        SetBoostAvailable(true);
}

void Focus::SetBoostAvailable(bool available, bool force) {
    if (std::exchange(_boost_available, available) != available || force)
        AvailabilityChanged();
}

Routine Focus::DecayPower() {
    while (_curr_power_amount > 0) {
        co_await Wait::Seconds(_decay_update_rate_action);
        if (SecondsSince(_last_tap_time) < double(_time_since_action_resistance))
            continue;
        _curr_power_amount = std::max(_curr_power_amount - _decay_min_pct, 0.0f);
        Updated();
        // By default a draw needs more than 1, but the offer falls only below 0.5, so at 0.01 a
        // step it outlasts the last gain by some fifty steps.
        if (_curr_power_amount < kLeastPowerForAnOffer)
            SetBoostAvailable(false);
    }
    _curr_power_amount = 0;
}

void Focus::ActivateBoost() {
    _boost_started_time = Clock::UtcNow();
    SetBoostAvailable(false);
    HandleBoost();
    // During a boost the routine already runs and reads the start time afresh at each step, so a
    // second activation prolongs it.
    if (!_decay_routine.IsRunning())
        _decay_routine = StartRoutine(DecayBoostOnDelay(_update_rate));
    BoostBegan();
}

void Focus::HandleBoost() {
    if (std::exchange(_is_boosted, true))
        return;
    SetFullBonus();
    _decay_routine_boost.Stop();
}

Routine Focus::DecayBoostOnDelay(float period) {
    Log::Message(Format("{0} DecayBoostOnDelay {1}", name(), period), this);
    for (float left = 1; left > 0;) {
        co_await Wait::Seconds(period);
        // After 7.5 of 15 seconds the curve is read at 0.5. The last pass has 0 left and so takes
        // the bonus away before the loop ends.
        left =
            std::max(_boost_decay_curve.At(float(SecondsSince(_boost_started_time)) / _default_boost_duration), 0.0f);
        SetBonusByCurve(left);
        Updated();
    }
    _curr_power_amount = 0;
    Updated();
    _is_boosted = false;
    BoostEnded();
}

void NPCFocusBoost::Setup(NPCWorkerController& worker) {
    _controller = worker;
    worker.stats_controller->stamina->on_has_decreased.AddOnce(this, &NPCFocusBoost::IncreaseModifierSmall);
    // Cleared before Reset, whose forced notice lets listeners read them.
    speed_modifier = speed_action_modifier = 0;
    Reset();
}

void NPCFocusBoost::UpdateSpeedModifier(float bonus) {
    speed_modifier = bonus;
    _controller->UpdateSpeedByValue(bonus);
}

void NPCFocusBoost::UpdateSpeedActionModifier(float bonus) {
    speed_action_modifier = bonus;
    _controller->UpdateSpeedActionByValue(bonus);
}

void NPCFocusBoost::SetBonusByCurve(float left) {
    UpdateSpeedModifier(_boost_value_speed * left);
    UpdateSpeedActionModifier(_boost_value_speed_action * left);
}

void NPCFocusBoost::AvailabilityChanged() {
    _particle_effect->SetActive(boost_available());
    on_boost_updated();
}
