/*
 * Gives out free currency at intervals, with the next date kept in the persistent save so that the
 * wait goes on between sessions. The manager takes a controller from the pool for each data asset,
 * and the controller loads the data and checks once a minute until the gems are there. It then
 * announces them and stops; HandleFreeGems pays, sets the next date and, through
 * on_free_gems_collected, starts the check again.
 */
#include "boosts/free_gems.h"

#include "boosts/dates.h"
#include "economy/currency.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "framework/routines.h"

namespace {

constexpr const char* kNextTime = "next_time_free_gems";
constexpr double kMinutesUntilFirst = 10;
constexpr float kSecondsBetweenChecks = 60;

}  // namespace

// The listener is added before the save is asked, so it isn't missed if the save answers at once.
void FreeCurrencyData::Load(const Callback<>& action_on_loaded) {
    if (action_on_loaded)
        _on_loaded.Add(action_on_loaded);
    _user_data_persistent_container->data->IsLoaded({this, &FreeCurrencyData::HandleLoad});
}

void FreeCurrencyData::HandleLoad() {
    const DateTime first = Clock::UtcNow() + TimeSpan::FromMinutes(kMinutesUntilFirst);
    // The date is written back even when it is only the default, or the first ten minutes would
    // begin anew with each start of the game.
    SetNextTime(Believable(_user_data_persistent_container->data->dates.Get(kNextTime, first),
                           TimeSpan::FromSeconds(reward_every_x_seconds)));
    // Set before the listeners run, so that one asking IsLoaded is answered at once.
    _is_loaded = true;
    _on_loaded.Run();
}

void FreeCurrencyData::SetNextTime(DateTime time) {
    _next_time_free_gems = time;
    _user_data_persistent_container->data->dates.Set(kNextTime, time);
}

bool FreeCurrencyData::IsLoaded(const Callback<>& action_on_loaded) {
    if (_is_loaded)
        action_on_loaded();
    else
        _on_loaded.Add(action_on_loaded);
    return _is_loaded;
}

int FreeCurrencyData::CurrencyToGrant() const {
    return reward_amount * (_server_side_data->data->bools.Get("discord_user") ? reward_mult_discord : 1);
}

void FreeCurrencyData::FreeGemsAreAvailable() {
    on_free_gems_available.Run();
    _boost_free_gems_available->Raise(name());
}

void FreeCurrencyData::HandleFreeGems(const std::string& placement_key) {
    // A second call before the next date pays nothing.
    if (!_is_loaded || !AreFreeGemsAvailable())
        return;
    _boost_interaction->Raise(name(), "free_gems_received_" + placement_key);
    // The new date must stand before on_free_gems_collected runs: the controller then asks whether
    // gems are available, and would start no check if they still were.
    SetNextTime(Clock::UtcNow().AddSeconds(reward_every_x_seconds));
    GrantRewardedCurrency(CurrencyToGrant());
    _boost_free_gems_received->Raise(name());
    on_free_gems_collected.Run();
}

void FreeCurrencyData::GrantRewardedCurrency(double currency_to_add) {
    _rewarded_currency->Add(currency_to_add);
}

void FreeCurrencyData::ResetUnconditional() {
    _on_loaded.Clear();
    on_free_gems_collected.Clear();
    on_free_gems_available.Clear();
}

void FreeCurrencyData::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("reward_amount", reward_amount);
    field("reward_every_x_seconds", reward_every_x_seconds);
    field("reward_mult_discord", reward_mult_discord);
    field("_rewarded_currency", _rewarded_currency);
    field("_user_data_persistent_container", _user_data_persistent_container);
    field("_server_side_data", _server_side_data);
    field("_boost_interaction", _boost_interaction);
    field("_boost_free_gems_available", _boost_free_gems_available);
    field("_boost_free_gems_received", _boost_free_gems_received);
}

void FreeCurrencyController::Setup(FreeCurrencyData* free_currency_data) {
    _free_currency_data = free_currency_data;
    free_currency_data->Load({this, &FreeCurrencyController::StartFreeCurrencyCheck});
    free_currency_data->on_free_gems_collected.Add(this, &FreeCurrencyController::StartFreeCurrencyCheck);
}

// The data may outlive the controller and must not call it afterwards. Without Setup there is
// nothing to remove.
void FreeCurrencyController::Destroyed() {
    if (_free_currency_data)
        _free_currency_data->on_free_gems_collected.Remove(this, &FreeCurrencyController::StartFreeCurrencyCheck);
}

void FreeCurrencyController::StartFreeCurrencyCheck() {
    if (_free_currency_data->AreFreeGemsAvailable())
        return;
    // Any earlier check ends first, so a controller never runs two at a time.
    StopCheckForFreeCurrency();
    _check = RoutineHelpers::DoEvery(this, kSecondsBetweenChecks, [this] { CheckForFreeCurrency(); });
}

void FreeCurrencyController::CheckForFreeCurrency() {
    if (!_free_currency_data->AreFreeGemsAvailable())
        return;
    // Stopping comes before the announcement: a listener that collects at once starts a new check,
    // which a later stop would end.
    StopCheckForFreeCurrency();
    _free_currency_data->FreeGemsAreAvailable();
}

void FreeCurrencyManager::Started() {
    for (FreeCurrencyData* data : _free_currency_data) {
        // Each data asset needs its own controller, because a controller holds just one asset and
        // one check.
        auto& controller = *_object_pooler->Get<FreeCurrencyController>();
        controller.object().SetActive(true);
        controller.Setup(data);
    }
}

ASSET_CLASS(FreeCurrencyData);
