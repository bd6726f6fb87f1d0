#include "flora/plants/idle_maturity.h"

#include "buildings/building_types.h"
#include "economy/idle_attribute.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "services/notices/notifications.h"

float IdleMaturity::max_minutes_away() const {
    return _bt_idle_income->ia_max_minutes()->curr_value();
}

float IdleMaturity::maturity_percent() const {
    return _bt_idle_income->ia_maturity_percent()->curr_value() / 100;
}

float IdleMaturity::lumen_percent() const {
    return _bt_idle_income->ia_income_percent()->curr_value() / 100;
}

void IdleMaturity::SetIdleMaturityUncollected() {
    if (!condition_is_enabled.IsMet())
        return;
    _idle_maturity_in_progress->SetValue(true);
    auto& saved = _data_world->data->floats;
    const float left_over = std::max(saved.Get(uncollected_key()), 0.0f);
    const float minutes = std::min(std::max(GetMinutesAway(), 0.0f) + left_over, max_minutes_away());

    double amount = 0;
    if (minutes >= _min_minutes_away && maturity_percent() > 0) {
        const double seconds = GetIdleIncomeSecondsAdjusted(double(minutes) * 60, max_tier_seconds_away);
        saved_seconds_away_adj = Truncate(maturity_percent() * float(seconds));
        amount = GetAmountProducedAndDoMaturity(saved_seconds_away_adj);
    }
    can_collect_idle = amount > 0;
    saved_minutes_away = can_collect_idle ? minutes : 0;
    _uncollected = can_collect_idle ? RoundHalfEven(amount) : 0;
    if (!can_collect_idle) {
        saved.Remove(uncollected_key());
        return SetInteractedWith();
    }
    saved.Set(uncollected_key(), minutes);
    _show_idle_income_panel->Raise(name());
}

double IdleMaturity::GetAmountProducedAndDoMaturity(float seconds) {
    ForgetGrowth();
    double sum = 0;
    for (const auto& flora : _shared_flora_controllers->GetList()) {
        const auto [value, cycles] = flora->GetMaturityWithTime(seconds, true);
        sum += double(value);
        _flora_production_cycles.push_back({flora, flora->generation(), cycles});
        controllers_with_cycles[flora] = cycles;
        controllers_with_cycles_boosted[flora] = CyclesWith(true, cycles);
        if (flora->WouldReachMaturity(cycles))
            ++types_matured[flora->flora_data->flora_type];
        if (flora->WouldReachMaturity(CyclesWith(true, cycles)))
            ++types_matured_with_boost[flora->flora_data->flora_type];
    }
    // The seconds were cut down to those that count for ripening. Lumen has a share of its own.
    return double(lumen_percent() / maturity_percent() * GetBoostModifier()) * sum;
}

void IdleMaturity::Collect(bool with_boost) {
    if (!std::exchange(can_collect_idle, false))
        return;
    Pay(with_boost);
    MatureFlora(with_boost);
    _data_world->data->floats.Remove(uncollected_key());
    FinishCollecting(with_boost);
    SetInteractedWith();
}

void IdleMaturity::MatureFlora(bool with_boost) {
    for (const auto& [flora, generation, cycles] : std::exchange(_flora_production_cycles, {}))
        if (flora && flora->generation() == generation)
            flora->HandleMaturityWithCycles(CyclesWith(with_boost, cycles));
}

void IdleMaturity::ForgetGrowth() {
    _flora_production_cycles.clear();
    types_matured.Clear();
    types_matured_with_boost.Clear();
    controllers_with_cycles.clear();
    controllers_with_cycles_boosted.clear();
}

void IdleMaturity::SetupNotification() const {
    if (condition_is_enabled.IsMet())
        _notifications->ScheduleIdleIncomeIsFull(max_minutes_away());
}

void IdleMaturity::ResetConditional() {
    AwayReward::ResetConditional();
    ForgetGrowth();
    can_collect_idle = false;
    SetInteractedWith();
}

void IdleMaturity::Fields(FieldList& field) {
    AwayReward::Fields(field);
    field("_currency", _currency);
    field("_show_idle_income_panel", _show_idle_income_panel);
    field("_notifications", _notifications);
    field("_idle_maturity_in_progress", _idle_maturity_in_progress);
}

void IdleMaturityManager::Started() {
    _execution_state->HasCompleted(name(), {this, [this] { _idle_maturity->SetIdleMaturityUncollected(); }});
}

ASSET_CLASS(IdleMaturity);
