/*
 * Estimates how fast the player earns and pays a share of that for time away. While the game runs,
 * each gain adds to a running total, and a repeating routine turns the growth of that total into
 * rates by the second. Save stores the rates; the next Load reads them back, works out the reward
 * from them and the minutes away, and then starts sampling afresh.
 */
#include "boosts/sampled_income.h"

#include <numeric>

#include "buildings/building_types.h"
#include "economy/currency.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "services/notices/notifications.h"

namespace {

// With _ignore_zeros set, rates up to this value are not recorded, so idle spells don't pull the
// average down.
constexpr double kNextToNothing = 0.1;  // a second

}  // namespace

float IdleIncome::max_minutes_away() const {
    return float(_bt_idle_income->ia_max_minutes()->curr_value());
}

float IdleIncome::idle_income_percent() const {
    return float(_bt_idle_income->ia_income_percent()->curr_value() / 100);
}

void IdleIncome::Load(Component& host) {
    _rates = _data_world->data->Idle_income_rates.Value();
    _total_income = 0;
    // A first entry with no income gives the first sample something to be compared with.
    _income_at_time = {{Clock::UtcNow(), 0}};
    // Removed before it is added, so that a second Load doesn't count each gain twice.
    _currency->on_currency_added.Remove(this, &IdleIncome::Add);
    _currency->on_currency_added.Add(this, &IdleIncome::Add);
    SetIdleIncomeUncollected();
    StartLogging(host);
}

void IdleIncome::Save() {
    _data_world->data->Idle_income_rates.SetValue(_rates);
    SetupNotification();
}

void IdleIncome::SetupNotification() const {
    _notifications->ScheduleIdleIncomeIsFull(max_minutes_away());
}

void IdleIncome::StartLogging(Component& host) {
    StopLogging(host);
    _logging = RoutineHelpers::DoEvery(&host, _update_every_x_seconds, [this] { TakeSample(); });
}

void IdleIncome::TakeSample() {
    // Keeps two samples at most, so the last rate spans one interval: 600 earned in 60 seconds is
    // a rate of 10.
    if (_income_at_time.size() > 1)
        _income_at_time.erase(_income_at_time.begin());
    _income_at_time.push_back({Clock::UtcNow(), _total_income});
    if (std::ssize(_rates) > 2 * _num_rates_to_average)
        _rates.erase(_rates.begin());
    if (const double rate = GetLastRate(); !_ignore_zeros || rate > kNextToNothing)
        _rates.push_back(rate);
}

double IdleIncome::GetAverageIncomeRate() const {
    if (_rates.empty() || std::ssize(_rates) < _num_rates_to_average)
        return 0;
    const int count = std::min(int(_rates.size()), _num_rates_to_average + 1);
    return std::accumulate(_rates.begin(), _rates.begin() + count, 0.0) / count * double(idle_income_percent());
}

double IdleIncome::GetLastRate() const {
    return _income_at_time.size() < 2 ? 0 : GetRateDifference(_income_at_time.back(), _income_at_time.front());
}

double IdleIncome::GetRateDifference(const Sample& first, const Sample& second) {
    const double seconds = (first.time - second.time).TotalSeconds();
    // Two samples with the same time would otherwise divide by zero.
    return seconds == 0 ? 0 : (first.income - second.income) / seconds;
}

double IdleIncome::MinutesSinceLastCollect() const {
    const DateTime now = Clock::UtcNow();
    // Counts from the "last_played" date. Without one the default is now, which makes zero minutes
    // and so no reward.
    return (now - _data_world->data->dates.Get("last_played", now)).TotalMinutes();
}

void IdleIncome::SetIdleIncomeUncollected() {
    const float minutes = GetMinutesAway();
    // Rates are by the second, hence the 60: a share of 2 a second over 10 minutes gives 1200. The
    // minutes are already capped by GetMinutesAway, and an absence below _min_minutes_away gives
    // nothing.
    const double income = minutes < _min_minutes_away ? 0 : GetAverageIncomeRate() * double(minutes) * 60;
    can_collect_idle = income > 0;
    // Halves go to the even neighbour, so 2.5 becomes 2.
    _idle_income_uncollected = can_collect_idle ? RoundHalfEven(double(float(income))) : 0;
    if (can_collect_idle)
        _show_idle_income_panel->Raise(name());
}

// Charges for the boost and reports whether that worked. Collect does not charge or check, so the
// caller has to link the two.
bool IdleIncome::PurchaseBoost() {
    return _boost_currency->Purchase(double(boost_cost));
}

void IdleIncome::Collect(bool boosted) {
    _currency->Add(GetCollectValue(boosted), boosted);
    _data_world->data->dates.Set(_save_key + "_" + _save_string, Clock::UtcNow());
    // Cleared after paying, so that a second Collect adds 0.
    _idle_income_uncollected = 0;
}

// Lists the settings and links; the rates are stored with the world data in Save instead.
void IdleIncome::Fields(FieldList& field) {
    field("boost_modifier", boost_modifier);
    field("boost_cost", boost_cost);
    field("_min_minutes_away", _min_minutes_away);
    field("_update_every_x_seconds", _update_every_x_seconds);
    field("_num_rates_to_average", _num_rates_to_average);
    field("_save_key", _save_key);
    field("_save_string", _save_string);
    field("_ignore_zeros", _ignore_zeros);
    field("_currency", _currency);
    field("_boost_currency", _boost_currency);
    field("_bt_idle_income", _bt_idle_income);
    field("_data_world", _data_world);
    field("_show_idle_income_panel", _show_idle_income_panel);
    field("_notifications", _notifications);
}

ASSET_CLASS(IdleIncome);
