/*
 * Works out what the bank holds from the time since the last collection, so the date in the
 * world's save is all that has to be kept up. Collect pays the currency and then moves that date;
 * whatever didn't fit is turned back into minutes that still count.
 */
#include "boosts/bank.h"

#include <cmath>

#include "boosts/dates.h"
#include "economy/currency.h"
#include "economy/idle_attribute.h"

float IdleIncomeBankManager::max_minutes() const {
    return float(_max_minutes_to_collect->curr_value());
}

// Asking also writes: a missing date becomes now and stays so, and one too far ahead is replaced
// in the save by the corrected one.
DateTime IdleIncomeBankManager::LastCollected() const {
    auto& dates = _world_container->data->dates;
    const DateTime last = Believable(dates.Get(_save_string, Clock::UtcNow()));
    dates.Set(_save_string, last);
    return last;
}

void IdleIncomeBankManager::UpdateLastCollected(double minutes_left) {
    // Under a clock that was set back, the minutes up to the last collection have been paid already.
    _world_container->data->dates.Set(_save_string,
                                      std::max(LastCollected(), Clock::UtcNow() - TimeSpan::FromMinutes(minutes_left)));
}

// With a modifier of 1.5 the boost pays 2.5 times the amount: 120 minutes at a rate of 2 give 240,
// or 600 boosted.
float IdleIncomeBankManager::GetCollectValue(bool boosted) const {
    return GetMinutesAway() * EarningsRateAdjusted() * (boosted ? boost_modifier + 1 : 1);
}

bool IdleIncomeBankManager::PurchaseBoost() {
    return _boost_currency->Purchase(double(boost_cost));
}

// Less than one whole lumen of room counts as none, and without a cap the room is endless, so that
// Collect's minimum picks the full earnings.
double IdleIncomeBankManager::Room() const {
    return _currency->has_max_value ? std::floor(std::max(_currency->max_value() - _currency->Value, 0.0)) : HUGE_VAL;
}

void IdleIncomeBankManager::Collect(bool boosted) {
    if (!boosted && Room() == 0)
        return;  // it stays full
    const auto earned = double(GetCollectValue(boosted));
    const double paid = boosted ? earned : std::min(earned, Room());
    _currency->Add(paid, boosted);
    // Of 240 earned at a rate of 2 with room for 100, the other 140 stay as 70 minutes. The
    // adjusted rate is at least 1, so this never divides by zero.
    UpdateLastCollected((earned - paid) / double(EarningsRateAdjusted()));
}

void IdleIncomeBankManager::Fields(FieldList& field) {
    field("boost_modifier", boost_modifier);
    field("boost_cost", boost_cost);
    field("_world_container", _world_container);
    field("_save_string", _save_string);
    field("_max_minutes_to_collect", _max_minutes_to_collect);
    field("_currency", _currency);
    field("_boost_currency", _boost_currency);
    field("_min_minutes_to_collect", _min_minutes_to_collect);
    field("_earnings_rate_per_minute", _earnings_rate_per_minute);
}

ASSET_CLASS(IdleIncomeBankManager);
