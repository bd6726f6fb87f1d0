/*
 * Keeps a boost as the date on which it ends rather than as a countdown, so it runs on while the
 * game is closed. A purchase moves that date, and UpdateMultiplier turns it into the shared factor
 * and tells the listeners; the factor doesn't fall back by itself when the date passes, only at
 * the next update. BoostLoader moves this state between the boosts and two saves, one for all
 * worlds and one for the current world. Load has to come before any saving, because it fills the
 * dictionary from which the cleared saves are written again.
 */
#include "boosts/boost.h"

#include "economy/currency.h"
#include "ui/texts/translations.h"

namespace {

// Among the dates, or in older saves among the boosts.
std::string TrueEndOf(const std::string& boost) {
    return boost + "_true_end";
}

}  // namespace

const std::string& Boost::translated_name() const {
    return _td_name ? _td_name->text : display_name;
}

const std::string& Boost::translated_description() const {
    return _td_description ? _td_description->text : description;
}

// With no purchase recorded, 1 leaves the boost at its plain strength.
float Boost::GetCurrentIncreaseMultiplier() const {
    return increase_multipliers.empty() ? 1 : increase_multipliers.front().item_2;
}

void Boost::Load(MovedDate ends, DateTime time_last_purchased, const BoostQueue& multipliers) {
    // Whoever listened stood in the world before.
    on_boost_status_changed.Clear();
    on_boost_duration_increased.Clear();
    on_boost_purchased.Clear();
    _ends = ends;
    // No honest end lies further ahead than max_seconds, so that is the longest wait allowed here.
    _ends.MakeBelievable(TimeSpan::FromSeconds(double(max_seconds)));
    _time_last_purchased = Believable(time_last_purchased);
    increase_multipliers.clear();
    // Each purchase moves by as much as the whole boost did, so the distances between them stay.
    // None may end after the boost itself.
    for (const auto& purchase : multipliers)
        increase_multipliers.push_back(
            {std::min(purchase.item_1 + (_ends.date - ends.date), _ends.date), purchase.item_2});
    UpdateMultiplier();
}

void Boost::UpdateMultiplier() {
    bool runs = is_active_time();
    // Only the part above 1 is strengthened: an increase of 2 with a multiplier of 1.5 gives 1.5 *
    // (2 - 1) + 1 = 2.5.
    _current_boost_value->SetValue(runs ? GetCurrentIncreaseMultiplier() * (boost_increase - 1) + 1 : boost_default);
    // A change of state is reported as such. A boost that runs on reports a longer duration at
    // each update, even if no time was added, and one that stays off reports nothing.
    if (_is_active != runs) {
        // Set before the listeners run, so that those who ask is_active get the new state.
        _is_active = runs;
        on_boost_status_changed.Run(this);
    } else if (runs) {
        on_boost_duration_increased.Run(this);
    }
}

// With a maximum of 7200 seconds and 3600 per purchase, there is room while 3000 remain (4200
// free), but not while 4000 do (3200 free).
bool Boost::HasRoomForPurchase() const {
    return double(max_seconds) - GetTimeRemaining().TotalSeconds() >= double(seconds_to_grant_per_purchase);
}

bool Boost::PurchaseIsValid(float cost_multiplier) const {
    return is_enabled() && HasRoomForPurchase() && currency_required->Enough(PriceTimes(cost_multiplier));
}

// Everything is checked before the price is taken, and the time is granted only if the payment
// went through.
void Boost::PurchaseBoost(float increase_multiplier, float cost_multiplier) {
    if (PurchaseIsValid(cost_multiplier) && currency_required->Purchase(PriceTimes(cost_multiplier)))
        PurchaseBoost(increase_multiplier);
}

void Boost::PurchaseBoost(float increase_multiplier) {
    DateTime now = Clock::UtcNow();
    // A boost that has ended starts again from now; otherwise the time since its end would eat
    // into the purchase.
    _ends.date = std::max(_ends.date, now);
    double room = double(max_seconds) - (_ends.date - now).TotalSeconds();
    _ends.date = _ends.date.AddSeconds(std::min(room, double(seconds_to_grant_per_purchase)));
    _time_last_purchased = now;
    // The entry takes the end of the whole boost, so it must follow the line that moves it. Two
    // hours bought one by one at 10:00 are entered as ending at 11:00 and 12:00.
    increase_multipliers.push_back({_ends.date, increase_multiplier});
    UpdateMultiplier();
    on_boost_purchased.Run();
}

void Boost::Fields(FieldList& field) {
    field("display_name", display_name);
    field("key", key);
    field("analytics_key", analytics_key);
    field("description", description);
    field.Optional("_td_name", _td_name);
    field.Optional("_td_description", _td_description);
    field("seconds_to_grant_per_purchase", seconds_to_grant_per_purchase);
    field("max_seconds", max_seconds);
    field("boost_increase", boost_increase);
    field("boost_default", boost_default);
    field("currency_required", currency_required);
    field("cost", cost);
    field("color", color);
    field("icon", icon);
    field("world_specific", world_specific);
    field("_current_boost_value", _current_boost_value);
    field("condition_is_enabled", condition_is_enabled);
}

void BoostLoader::Load() {
    _dictionary.Clear();
    LoadBoosts(*_data_persistent->data, false);
    LoadBoosts(*_data_world->data, true);
}

void BoostLoader::Save() {
    SaveBoosts(*_data_persistent->data, false);
    SaveBoosts(*_data_world->data, true);
}

// Boosts that run in all worlds are left out, since they belong to the persistent save.
void BoostLoader::SaveForPrestige() {
    SaveBoosts(*_prestige_data_world->data, true);
}

template <class Data>
void BoostLoader::LoadBoosts(const Data& data, bool world_specific) {
    // A boost that was never saved gets this moment as its end, and so doesn't run.
    DateTime now = Clock::UtcNow();
    for (Boost* boost : _valid_boosts->Value()) {
        if (boost->world_specific != world_specific)
            continue;
        _dictionary[boost->key] = boost;
        const std::string true_end = TrueEndOf(boost->key);
        boost->Load({data.boosts.Get(boost->key, now), data.dates.Get(true_end, data.boosts.Get(true_end))},
                    data.boost_last_purchased.Get(boost->key, now), data.boost_increase_multipliers.Get(boost->key));
    }
}

template <class Data>
void BoostLoader::SaveBoosts(Data& data, bool world_specific) const {
    // This also drops the true ends that older saves hold among the boosts; they go on among the
    // dates below.
    data.boosts.Clear();
    data.boost_last_purchased.Clear();
    data.boost_increase_multipliers.Clear();
    for (const auto& [key, boost] : _dictionary) {
        if (boost->world_specific != world_specific)
            continue;
        data.boosts.Set(key, boost->time_boost_ends());
        // The dates are shared with other entries and can't be cleared like the maps above, so a
        // true end that no longer counts has to be removed by its key.
        if (boost->true_end() > boost->time_boost_ends())
            data.dates.Set(TrueEndOf(key), boost->true_end());
        else
            data.dates.Remove(TrueEndOf(key));
        data.boost_last_purchased.Set(key, boost->time_last_purchased());
        data.boost_increase_multipliers.Set(
            key, BoostQueue(boost->increase_multipliers.begin(), boost->increase_multipliers.end()));
    }
}

void BoostLoader::Fields(FieldList& field) {
    field("_valid_boosts", _valid_boosts);
    field("_data_persistent", _data_persistent);
    field("_data_world", _data_world);
    field("_prestige_data_world", _prestige_data_world);
}

ASSET_CLASS(Boost);
ASSET_CLASS(BoostLoader);
ASSET_CLASS(SharedBoosts);
