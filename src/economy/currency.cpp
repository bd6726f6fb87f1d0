/*
 * Holds the amounts of the currencies, changes them, and moves them in and out of the saves. Add,
 * Purchase and Set write the new amount first and then tell the channel and the listeners, so
 * these already read the new state. Loading a currency drops its listeners, which fixes an order:
 * load the currency, let a CurrencyPorter replace its amounts, and only then subscribe, as
 * CurrencyAnalytics does in its own Load. Saving writes into the containers of the world, of all
 * worlds, or of the next run.
 */
#include "economy/currency.h"

#include <cmath>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/render/sprite.h"
#include "engine/scene/template.h"
#include "framework/event_channels.h"
#include "ui/texts/translations.h"

namespace {

// An amount's own container first, then, if it may be taken over, the one where it was before.
template <class T>
T ReadSaved(const DataByName<T>& own, const DataByName<T>& other, bool may_port, const std::string& key, T missing) {
    // An entry in the own container wins even if it is 0, since only its presence counts. The old
    // entry is left where it is; once the own one has been saved, it is no longer read.
    if (may_port && !own.Value().Contains(key) && other.Value().Contains(key))
        return other.Get(key);
    return own.Get(key, missing);
}

// What an amount becomes in another currency.
double Ported(double amount) {
    // Three to the power of the decimal logarithm, so each factor of 10 shrinks to a factor of 3:
    // 1 stays 1, 1000 becomes 27. For 0 the logarithm is minus infinity and the power 0 again.
    return double(std::pow(3.0f, std::log10(float(amount))));
}

// As a float, 0.01 lies slightly below the double 0.01, so an amount of exactly 0.01 is still
// ported.
constexpr double kLeastToPort = double(0.01f);

}  // namespace

std::string CurrencyType::GetName() const {
    return TextOr(_td_name, display_name);
}

std::string CurrencyType::sprite_string() const {
    return "<sprite name=\"" + (icon ? icon->name() : std::string()) + "\">";
}

void CurrencyType::Fields(FieldList& field) {
    field("description", description);
    field("display_name", display_name);
    field.Optional("_td_name", _td_name);
    field("icon", icon);
    field("icon_color", icon_color);
    field.Optional("model", model);
}

double Currency::max_value() const {
    return non_adjusted_max_value * (_currency_max_value_modifier ? double(_currency_max_value_modifier->Value()) : 1);
}

void Currency::Add(double value, bool ignore_max, bool notify) {
    if (!ignore_max && has_max_value && Value + value > max_value()) {
        // The amount may already be above the cap, through ignore_max, Refund, Set or a cap that
        // has sunk. It is then left as it is, not cut down. With room left, a cap of 1000 and 900
        // in hand, adding 300 ends at 1000.
        if (Value >= max_value()) {
            if (notify)
                on_currency_given.Run(value);
            return;
        }
        Value = max_value();
    } else {
        Value += value;
        Value_lifetime += value;
    }
    TellChanged();
    if (notify) {
        on_currency_given.Run(value);
        on_currency_added.Run(value);
        on_currency_changed.Run(value);
    }
}

bool Currency::Purchase(double value, bool force) {
    if (value > Value && !force)
        return false;
    // Only a forced purchase can ask for more than there is; it ends at 0, never below.
    Value = Value > value ? Value - value : 0;
    TellChanged();
    on_currency_changed.Run(value);
    on_currency_purchased.Run(value);
    return true;
}

// May go above the cap. The lifetime total stays, since this money was counted when it was first
// added.
void Currency::Refund(double value) {
    Value += value;
    on_currency_refunded.Run(value);
}

void Currency::Set(double value) {
    Value = Value_lifetime = value;
    TellChanged();
    on_currency_changed.Run(value);
}

void Currency::TellChanged() {
    if (Currency_changed)
        Currency_changed->Raise(name());
}

void Currency::HandleLoad() {
    double starting_value = _starting_value ? _starting_value->Value() : 0;
    auto& in_world = _data_world->data->doubles;
    auto& in_persistent = _data_persistent->data->doubles;
    auto& own = _world_specific ? in_world : in_persistent;
    auto& other = _world_specific ? in_persistent : in_world;
    auto read = [&](const std::string& saved_key) {
        // The starting value stands in for either number that has no entry, so in a fresh save the
        // lifetime total begins with it too.
        const double amount = ReadSaved(own, other, _port_data_if_it_exists, saved_key, starting_value);
        if (amount < 0)
            Log::Warning(Format("{0} was saved with amount {1}", saved_key, amount), this);
        return std::max(amount, 0.0);
    };
    const double value = read(key);
    Load(value, read(lifetime_key()));
}

void Currency::Load(double value, double value_lifetime) {
    Value = value;
    Value_lifetime = value_lifetime;
    RestoreMaxValue();
    ClearListeners();
}

void Currency::HandleSave() {
    SaveTo(_world_specific ? _data_world->data->doubles : _data_persistent->data->doubles);
}

void Currency::HandleSavePrestige() {
    SaveTo(_prestige_data_world->data->doubles);
}

void Currency::SaveTo(DataByName<double>& doubles) const {
    doubles.Set(key, Value);
    doubles.Set(lifetime_key(), Value_lifetime);
}

// Leaves the amounts alone; emptying them is up to ResetConditional.
void Currency::ResetUnconditional() {
    RestoreMaxValue();
    ClearListeners();
}

// Undoes SetMaxValue. A raised cap is not saved, so it has to be set again after each load.
void Currency::RestoreMaxValue() {
    if (has_max_value)
        non_adjusted_max_value = default_max_value;
}

void Currency::ClearListeners() {
    on_currency_given.Clear();
    on_currency_added.Clear();
    on_currency_purchased.Clear();
    on_currency_refunded.Clear();
    on_currency_changed.Clear();
}

void Currency::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("key", key);
    field("has_max_value", has_max_value);
    field("default_max_value", default_max_value);
    field.Optional("requirement_data", requirement_data);
    field("type", type);
    field.Optional("_currency_max_value_modifier", _currency_max_value_modifier);
    field("_data_persistent", _data_persistent);
    field("_data_world", _data_world);
    field("_prestige_data_world", _prestige_data_world);
    field("_world_specific", _world_specific);
    field("_port_data_if_it_exists", _port_data_if_it_exists);
    field.Optional("Currency_changed", Currency_changed);
    field.Optional("_starting_value", _starting_value);
}

void CurrencyAnalytics::Load() {
    auto& in_world = _data_world->data->ints;
    auto& in_persistent = _data_persistent->data->ints;
    bool in_own_world = Currency->_world_specific;
    Curr_tier = ReadSaved(in_own_world ? in_world : in_persistent, in_own_world ? in_persistent : in_world,
                          Currency->_port_data_if_it_exists, key(), 0);
    // A negative number would pass the size test in CurrencyUpdated and then index far outside the
    // tiers.
    Curr_tier = std::max(Curr_tier, 0);
    // Has to come after the currency's own load, which would clear this listener.
    Currency->on_currency_added.Add(this, &CurrencyAnalytics::CurrencyUpdated);
}

void CurrencyAnalytics::Save() {
    (Currency->_world_specific ? _data_world->data->ints : _data_persistent->data->ints).Set(key(), Curr_tier);
}

// A shared currency needs nothing here: its tier is kept in the persistent container, apart from
// any run.
void CurrencyAnalytics::SavePrestigeData() {
    if (Currency->_world_specific)
        _prestige_data_world->data->ints.Set(key(), Curr_tier);
}

void CurrencyAnalytics::CurrencyUpdated() {
    // A loop, because one addition can pass several tiers: with tiers 10, 100 and 1000, a lifetime
    // total going from 5 to 150 tells 0 and 1 and leaves Curr_tier at 2. It stops at the first
    // tier not reached, hence the ascending order.
    while (Currency_tier_reached && Curr_tier < int(Currency_tiers.size()) &&
           Currency->Value_lifetime >= Currency_tiers[size_t(Curr_tier)]) {
        Currency_tier_reached->Raise(name(), Format("{0:N0}", Curr_tier));
        ++Curr_tier;
    }
}

void CurrencyAnalytics::Fields(FieldList& field) {
    field("Currency", Currency);
    field.Optional("Currency_tier_reached", Currency_tier_reached);
    field("Currency_tiers", Currency_tiers);
    field("_data_persistent", _data_persistent);
    field("_data_world", _data_world);
    field("_prestige_data_world", _prestige_data_world);
}

void CurrencyPorter::Do() {
    if (_currency_from->Value <= kLeastToPort)
        return;
    Log::Warning(Format("{0} Porting Currency {1} to {2}", this, _currency_from, _currency_to), this);
    Log::Warning(Format("{0} Porting Currency {1}, {2}; {3}", this, _currency_from->Value,
                        _currency_from->Value_lifetime, _ratio),
                 this);
    // Replaces what the new currency held. An amount of 1000 with a lifetime total of 10000
    // arrives as 27 and 81.
    _currency_to->Load(Ported(_currency_from->Value), Ported(_currency_from->Value_lifetime));
    _currency_to->HandleSave();
    // Emptied only after both numbers were read. Saving the zeros keeps the next load from porting
    // the same money again.
    _currency_from->Load(0, 0);
    _currency_from->HandleSave();
}

void CurrencyPorter::Fields(FieldList& field) {
    field("_currency_from", _currency_from);
    field("_currency_to", _currency_to);
    field("_ratio", _ratio);
}

void CurrencyListener::Add(const Payload& info) {
    if (const double* amount = info.As<double>())
        _currency->Add(*amount);
}

void CurrencyListener::TutorialAdd() {
    // Only starts the animation. The money is added right away, without waiting for it to arrive.
    _show_currency_animation_ui->Raise(name(), CurrencyPair{_tutorial_amount, object().position()});
    _currency->Add(_tutorial_amount);
}

ASSET_CLASS(Currency);
ASSET_CLASS(CurrencyAnalytics);
ASSET_CLASS(CurrencyPorter);
ASSET_CLASS(CurrencyType);
