/*
 * Turns time away into a stock of moonlight and drains that stock while the game runs. Loading
 * measures the absence, works out the bonus and raises the panel event if there is something to
 * collect; Collect then pays it. Two shared flags tell the rest of the game that a bonus is
 * waiting and that some stock is left. The manager starts all this once the execution state has
 * completed, and then passes on each second.
 */
#include "boosts/rested_xp.h"

#include "buildings/building_types.h"
#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "framework/number_display.h"
#include "persistence/execution_states.h"
#include "persistence/game_clock.h"

float RestedXP::max_minutes_away() const {
    return condition_is_enabled.IsMet() ? _bt_idle_income->ia_max_minutes()->curr_value()
                                        : _max_away_minutes_not_unlocked;
}

float RestedXP::rested_xp_rate() const {
    return _bt_idle_income->ia_rested_xp_rate()->curr_value() / 100;
}

// The cap applies before the rate. With a rate of 0.5 and a cap of 3600 seconds, 10 minutes pay
// 300 seconds and 3 hours pay 1800.
float RestedXP::SecondsPaidFor(float minutes) const {
    return Truncate(rested_xp_rate() * std::min(minutes * 60, float(max_tier_seconds_away)));
}

void RestedXP::Load() {
    SetUncollected();
    UpdateRestedXPStatus();
}

void RestedXP::SetUncollected() {
    // Until the condition is met, flags and amounts stay as they are.
    if (!min_time_before_active.IsMet())
        return;
    const float minutes = MeasureAbsence();
    // An amount kept from before is enough by itself, even when no new minutes count.
    can_collect = minutes > 0 || _absence.amount_kept > 0;
    saved_minutes_away = minutes;
    _uncollected = AddToKept(AmountFor(_absence.minutes));
    _rested_xp_in_progress->SetValue(can_collect);
    if (!can_collect)
        return;
    KeepUncollected(minutes, saved_seconds_away_adj);
    _show_rested_xp_panel->Raise(name());
}

void RestedXP::Collect(bool with_boost) {
    Pay(with_boost);
    FinishCollecting(with_boost);
    SetInteractedWith();
    // Comes after the payment, so the flag follows the new stock at once and not at the next tick.
    UpdateRestedXPStatus();
}

void RestedXP::TimePassed(float seconds) {
    if (currency()->Value > 0)
        currency()->Purchase(double(seconds), true);
    UpdateRestedXPStatus();  // also when a plant has taken the last of it
}

void RestedXP::UpdateRestedXPStatus() {
    // This runs every second, so the flag is written just when it would change.
    if (const bool is_some_left = currency()->Value > 0; is_some_left != _rested_xp_status->Value())
        _rested_xp_status->SetValue(is_some_left);
}

float RestedXP::GetPercentLeft() const {
    return float(currency()->pct_full());
}

std::string RestedXP::GetPercentLeftString() const {
    return DisplayNumberConverter::ConvertNumberPercent(GetPercentLeft());
}

std::string RestedXP::GetTimeCurrString() const {
    // The stock is read as seconds, so 90 stands for a minute and a half of draining at one a
    // second.
    return DisplayNumberConverter::ConvertTime(TimeSpan::FromSeconds(Truncate(currency()->Value)));
}

std::string RestedXP::GetTimeMaxString() const {
    return DisplayNumberConverter::ConvertTime(TimeSpan::FromSeconds(Truncate(currency()->max_value())));
}

void RestedXP::ResetConditional() {
    AwayReward::ResetConditional();
    can_collect = false;
    _rested_xp_in_progress->SetValue(false);
    _rested_xp_status->SetValue(false);
}

void RestedXP::Fields(FieldList& field) {
    AwayReward::Fields(field);
    field("min_time_before_active", min_time_before_active);
    field("flora_maturity_boost_rate", flora_maturity_boost_rate);
    field("flora_production_boost_rate", flora_production_boost_rate);
    field("compost_boost_rate", compost_boost_rate);
    field("_currency_rested_xp", _currency_rested_xp);
    field("_show_rested_xp_panel", _show_rested_xp_panel);
    field("_rested_xp_in_progress", _rested_xp_in_progress);
    field("_rested_xp_status", _rested_xp_status);
    field("_max_away_minutes_not_unlocked", _max_away_minutes_not_unlocked);
}

void RestedXPManager::Started() {
    // The tick is added after Load, so nothing drains before the bonus has been worked out.
    _execution_state->HasCompleted(name(), {this, [this] {
                                                _rested_xp->Load();
                                                _time_data->OnTimeChanged1s.Add(this,
                                                                                &RestedXPManager::OneSecondPassed);
                                            }});
}

ASSET_CLASS(RestedXP);
