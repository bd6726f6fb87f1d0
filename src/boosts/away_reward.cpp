/*
 * Carries a reward for time away from the world's save to the player's currency, for derived
 * classes that supply the limits and rates. MeasureAbsence reads the dates and whatever was left
 * lying into _absence, while _uncollected holds the amount that waits. KeepUncollected writes that
 * amount to the save, Pay empties it into the currency, and FinishCollecting stamps the date and
 * tells the listeners. Pay has to come before FinishCollecting, which saves whatever _uncollected
 * still holds.
 */
#include "boosts/away_reward.h"

#include "economy/currency.h"
#include "engine/core/random.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "workers/npc_controllers.h"
#include "worlds/talents.h"

DateTime AwayReward::LastCollected() const {
    return _data_world->data->dates.Get("last_played", Clock::UtcNow());
}

// The saved minutes win when the clock shows a shorter absence, as after it was set back.
TimeSpan AwayReward::time_away() const {
    return std::max(_absence.returned - _absence.left, TimeSpan::FromMinutes(double(saved_minutes_away)));
}

float AwayReward::MeasureAbsence() {
    const UserDataWorld& saved = *_data_world->data;
    const float waiting = std::max(saved.floats.Get(uncollected_key("minutes")), 0.0f);
    const double amount = saved.doubles.Get(uncollected_key("amount"));
    // With a minimum of 5 and a limit of 480 minutes, an absence of 4 counts as 0 and one of 600
    // as 480.
    _absence = {LastCollected(), Clock::UtcNow(), GetMinutesAway() >= _min_minutes_away ? GetMinutesAway() : 0};
    if (amount > 0) {
        // What was kept stays apart from the new minutes, or the limit on this absence would cut
        // it a second time.
        _absence.minutes_kept = waiting;
        _absence.seconds_kept = std::max(saved.floats.Get(uncollected_key("seconds"), SecondsPaidFor(waiting)), 0.0f);
        _absence.amount_kept = amount;
    } else {
        _absence.minutes = std::min(_absence.minutes + waiting, max_minutes_away());  // older saves have only those
    }
    saved_seconds_away_adj = SecondsPaidFor(_absence.minutes) + _absence.seconds_kept;
    return _absence.minutes + _absence.minutes_kept;
}

double AwayReward::ProducedIn(float seconds) const {
    double sum = 0;
    for (const auto& flora : _shared_flora_controllers->GetList())
        sum += double(flora->GetMaturityWithTime(seconds, true).value);
    return sum;
}

double AwayReward::AddToKept(double amount) const {
    const double kept = _absence.amount_kept;
    // If the longest absence brings 500, then 900 kept and 300 new give 1000, not 1200; 1100 kept
    // stay 1100. With nothing kept, the new amount passes unchanged.
    return kept > 0 ? std::max(kept, std::min(kept + amount, 2 * AmountFor(max_minutes_away()))) : amount;
}

// The amount comes from _uncollected, which must be up to date before the call; when it is 0, the
// arguments are ignored.
void AwayReward::KeepUncollected(float minutes, float seconds) {
    UserDataWorld& saved = *_data_world->data;
    if (_uncollected > 0) {
        saved.floats.Set(uncollected_key("minutes"), minutes);
        saved.floats.Set(uncollected_key("seconds"), seconds);
        saved.doubles.Set(uncollected_key("amount"), _uncollected);
    } else {
        saved.floats.Remove(uncollected_key("minutes"));
        saved.floats.Remove(uncollected_key("seconds"));
        saved.doubles.Remove(uncollected_key("amount"));
    }
}

double AwayReward::GetMaxCollectValue() const {
    return currency()->max_value();
}

double AwayReward::GetValueThatFits() const {
    return currency()->has_max_value ? std::clamp(currency()->max_value() - currency()->Value, 0.0, _uncollected)
                                     : _uncollected;
}

bool AwayReward::HasRoom() const {
    constexpr double kLeastRoom = 0.01;  // of the cap; moonlight drains all the time, so there is always a little
    // Under a cap of 10000, a reward of 500 needs room for 100, but one of 40 needs room for all
    // 40. Less than 1 is never enough.
    const double fits = GetValueThatFits();
    return fits >= 1 && fits >= std::min(_uncollected, kLeastRoom * GetMaxCollectValue());
}

float AwayReward::GetBoostModifier() const {
    return _lumen_talent_data ? _lumen_talent_data->GetBonus() : 1;
}

// Draws anew at each call, so two calls may disagree. With a cap of 480 minutes, 240 away read the
// curve at 0.5, and a value of 0.3 there means three times in ten.
bool AwayReward::ShouldShowBoost() const {
    const auto minutes = float(time_away().TotalMinutes());
    return Random::Range(0.0f, 1.0f) <
           chance_to_show_boost_curve.At(std::clamp(minutes / _boost_capacity_cap_minutes, 0.0f, 1.0f));
}

bool AwayReward::PurchaseBoost() {
    return _boost_currency->Purchase(double(boost_cost));
}

void AwayReward::RestNPCs(bool with_boost) {
    for (const auto& npc : _active_npcs->value)
        if (npc)
            npc->HandleIdleRest(saved_seconds_away_adj * FactorOf(with_boost));
}

// A listener that comes after the collection is called once and not added, so it hears nothing of
// later rewards.
void AwayReward::AddCollectedListener(const Callback<bool>& callback) {
    if (collected)
        callback(boosted);
    else
        OnCollected.Add(callback);
}

// The weight falls by a factor of about 0.61 per step. For 250 seconds and a span of 1000 the
// steps are 100 long: 100 + 100 * 0.61 + 50 * 0.37 gives about 179. A span of 0 gives 0.
double AwayReward::WeightedSeconds(double seconds, double span) {
    constexpr int kMostSteps = 100;  // later ones add nothing that a double could hold
    const double step = span / 10;
    double sum = 0;
    for (int i = 0; step > 0 && i < kMostSteps && i * step < seconds; ++i)
        sum += std::min(seconds - i * step, step) * std::pow(2.71828, -i / 2.0);
    return sum;
}

void AwayReward::OutputWeightedSeconds(double seconds) const {
    Log::Message(Format("{0} Seconds Away {1}; {2}", name(), seconds, WeightedSeconds(seconds, seconds)), this);
}

// Without room, a plain collection leaves _uncollected as it is. Otherwise the whole amount is
// handed over and set to 0, so a second call adds nothing.
void AwayReward::Pay(bool with_boost) {
    if (with_boost || HasRoom())
        currency()->Add(std::exchange(_uncollected, 0) * double(FactorOf(with_boost)), with_boost);
}

void AwayReward::FinishCollecting(bool with_boost) {
    RestNPCs(with_boost);
    _data_world->data->dates.Set(_save_key + "_" + _save_string, Clock::UtcNow());
    // The zeros matter if an amount remains: MeasureAbsence would work out missing seconds from
    // the minutes, but takes a saved 0 as it is.
    KeepUncollected(0, 0);
    // Listeners must go by the argument, since collected and boosted change only after they have
    // run.
    OnCollected.Run(with_boost);
    boosted = with_boost;
    collected = true;
}

void AwayReward::ResetConditional() {
    collected = boosted = false;
    saved_minutes_away = saved_seconds_away_adj = 0;
    _absence = {};
    _uncollected = 0;
}

void AwayReward::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("condition_is_enabled", condition_is_enabled);
    field("max_tier_seconds_away", max_tier_seconds_away);
    field("boost_modifier", boost_modifier);
    field("boost_cost", boost_cost);
    field("boost_capacity_requirement", boost_capacity_requirement);
    field("chance_to_show_boost_curve", chance_to_show_boost_curve);
    field("_boost_capacity_cap_minutes", _boost_capacity_cap_minutes);
    field("_min_minutes_away", _min_minutes_away);
    field("_save_key", _save_key);
    field("_save_string", _save_string);
    field("_boost_currency", _boost_currency);
    field("_bt_idle_income", _bt_idle_income);
    field("_data_world", _data_world);
    field("_shared_flora_controllers", _shared_flora_controllers);
    field.Optional("_lumen_talent_data", _lumen_talent_data);
    field("_active_npcs", _active_npcs);
}

ASSET_CLASS(AwayReward);
