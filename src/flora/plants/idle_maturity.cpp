/*
 * Works out what the garden would have given during an absence, keeps that as a reward, and pays
 * it and ripens the plants once it is collected. IdleMaturityManager starts the count when its
 * execution state has completed. The count fills one list of plants with their cycles, which Save
 * writes to the world's data and Collect uses up. While can_collect_idle is false, Collect does
 * nothing and Save only clears old entries.
 */
#include "flora/plants/idle_maturity.h"

#include "buildings/building_types.h"
#include "economy/idle_attribute.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "services/notices/notifications.h"

namespace {

constexpr int kMostCyclesKept = 100'000;  // only a damaged save has more

}  // namespace

float IdleMaturity::max_minutes_away() const {
    return _bt_idle_income->ia_max_minutes()->curr_value();
}

float IdleMaturity::maturity_percent() const {
    return _bt_idle_income->ia_maturity_percent()->curr_value() / 100;
}

float IdleMaturity::lumen_percent() const {
    return _bt_idle_income->ia_income_percent()->curr_value() / 100;
}

// Turns the minutes into weighted seconds, then takes the ripening share of them. If the weighting
// leaves 600 seconds as they are and the share is 25 percent, plants get 150 seconds.
float IdleMaturity::SecondsPaidFor(float minutes) const {
    const double seconds = GetIdleIncomeSecondsAdjusted(double(minutes) * 60, max_tier_seconds_away);
    return Truncate(maturity_percent() * float(seconds));
}

void IdleMaturity::SetIdleMaturityUncollected() {
    if (!condition_is_enabled.IsMet())
        return;
    _idle_maturity_in_progress->SetValue(true);
    const float minutes = MeasureAbsence();

    double amount = 0;
    // InLumen divides by this share, so at zero the plants are not counted at all and the amount
    // stays 0.
    if (maturity_percent() > 0)
        amount = AddToKept(GetAmountProducedAndDoMaturity(SecondsPaidFor(_absence.minutes)));
    can_collect_idle = amount > 0;
    saved_minutes_away = can_collect_idle ? minutes : 0;
    _uncollected = can_collect_idle ? RoundHalfEven(amount) : 0;
    KeepUncollected(saved_minutes_away, saved_seconds_away_adj);
    if (!can_collect_idle)
        return SetInteractedWith();
    _show_idle_income_panel->Raise(name());
}

// Nothing is paid or ripened here: the cycles are only noted down for MatureFlora, which may run
// much later.
double IdleMaturity::GetAmountProducedAndDoMaturity(float seconds) {
    ForgetGrowth();
    double sum = 0;
    for (const auto& flora : _shared_flora_controllers->GetList()) {
        const auto [value, new_cycles] = flora->GetMaturityWithTime(seconds, true);
        // Cycles from a reward that was saved but not collected. They add to the ripening, but not
        // to the sum, which takes only the value of the new seconds.
        const int waiting =
            std::clamp(_data_world->data->ints.Get(cycles_key(flora->GetSaveKey())), 0, kMostCyclesKept);
        const int cycles = new_cycles + waiting;
        sum += double(value);
        _flora_production_cycles.push_back({flora, flora->generation(), cycles});
        controllers_with_cycles[flora] = cycles;
        controllers_with_cycles_boosted[flora] = CyclesWith(true, cycles);
        if (flora->WouldReachMaturity(cycles))
            ++types_matured[flora->flora_data->flora_type];
        if (flora->WouldReachMaturity(CyclesWith(true, cycles)))
            ++types_matured_with_boost[flora->flora_data->flora_type];
    }
    return InLumen(sum);
}

// The plants were given the seconds that count for ripening. Lumen has a share of its own.
double IdleMaturity::InLumen(double produced) const {
    // With 50 percent for ripening, 25 for lumen and no boost, the factor is 0.5: what was
    // produced in half the time is halved again.
    return double(lumen_percent() / maturity_percent() * GetBoostModifier()) * produced;
}

void IdleMaturity::Save() {
    auto& saved = _data_world->data->ints;
    std::vector<std::string> outdated;
    // Keys are gathered first, because removing them inside this loop would change the map that it
    // walks. Matching by prefix also finds plants that are gone.
    for (const std::string of_any_plant = cycles_key(""); const auto& [key, cycles] : saved.Value())
        if (key.starts_with(of_any_plant))
            outdated.push_back(key);
    for (const std::string& key : outdated)
        saved.Remove(key);
    if (!can_collect_idle)
        return;
    // What a merge brings forth may get the name of the plant that carried it.
    for (const auto& [flora, generation, cycles] : _flora_production_cycles)
        if (flora && flora->generation() == generation && !flora->is_merging)
            saved.Set(cycles_key(flora->GetSaveKey()), cycles);
}

void IdleMaturity::Collect(bool with_boost) {
    // Clearing the flag at once makes a second call pay nothing.
    if (!std::exchange(can_collect_idle, false))
        return;
    Pay(with_boost);
    MatureFlora(with_boost);
    FinishCollecting(with_boost);
    SetInteractedWith();
}

void IdleMaturity::MatureFlora(bool with_boost) {
    // The list is emptied before the first plant ripens, so no cycles are given twice. A changed
    // generation means that the entry no longer fits the plant, and it is passed over.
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
    else
        _notifications->CancelNotification(Notifications::kIdleIncome);  // of another world, or of the last run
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
    // Counted any earlier, plants that do not stand yet would be left out of the reward.
    _execution_state->HasCompleted(name(), {this, [this] { _idle_maturity->SetIdleMaturityUncollected(); }});
}

ASSET_CLASS(IdleMaturity);
