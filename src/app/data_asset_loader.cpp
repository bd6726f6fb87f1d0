/*
 * Moves values between the save containers and the game's assets, in a fixed order.
 * DataAssetLoader runs the sequence and leaves the currencies to CurrenciesLoader, which has
 * separate lists for a normal save and for a prestige. The two kinds of save write the idle
 * attributes into different world containers, so that the current run and the next stay apart.
 */
#include "app/data_asset_loader.h"

#include "boosts/boost.h"
#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/data/asset_copies.h"
#include "framework/event_channels.h"
#include "input/player_data.h"
#include "inventory/items_reference.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "services/play_time.h"
#include "ui/texts/translations.h"

void CurrenciesLoader::Load() {
    for (Currency* currency : _currencies)
        currency->HandleLoad();
    for (CurrencyAnalytics* analytics : _currencies_analytics)
        analytics->Load();
    // After the currencies have loaded, so that a porter finds their saved amounts.
    for (CurrencyPorter* porter : _currency_porters)
        porter->Do();
}

void CurrenciesLoader::Save() {
    for (Currency* currency : _currencies)
        currency->HandleSave();
    for (CurrencyAnalytics* analytics : _currencies_analytics)
        analytics->Save();
}

void CurrenciesLoader::SavePrestigeData() {
    for (CurrencyAnalytics* analytics : _currencies_analytics_prestige)
        analytics->SavePrestigeData();
    for (Currency* currency : _currencies_prestige)
        currency->HandleSavePrestige();
}

void DataAssetLoader::Load() {
    // Has to come first: later it would undo what the steps below have loaded.
    _state_data_asset_reseter->ResetAssets();
    AssetCopies::FreeOrphans();
    _currencies_loader->Load();
    _player_data->Setup();
    _playtime->Load();
    _playtime->StartLogging(this);
    _boost_loader->Load();
    _idle_attribute_loader->Load(_data_world->data->idle_attributes.Value());
    _inventory_items_reference->Load();
    Reset();
    _translation_manager->Load();
    _execution_manager->Load();
    // Raised last, so that listeners find everything loaded.
    _data_assets_loaded->Raise(name());
}

void DataAssetLoader::Save() {
    _currencies_loader->Save();
    _playtime->Save();
    UpdateLastPlayed();
    _data_world->data->idle_attributes.SetValue(_idle_attribute_loader->Get());
    _boost_loader->Save();
}

void DataAssetLoader::SavePrestigeData() {
    _currencies_loader->SavePrestigeData();
    _boost_loader->SaveForPrestige();
    _prestige_data_world->data->idle_attributes.SetValue(_idle_attribute_loader->Get(true));
    // The present moment, even during a pause, unlike in UpdateLastPlayed.
    _prestige_data_world->data->dates.Set("last_played", Clock::UtcNow());
}

void DataAssetLoader::UpdateLastPlayed() {
    // During a pause the date stays at its beginning: paused at 10:00 and saved at 10:20, it is
    // 10:00. Otherwise it is the time of the save.
    DateTime last_played = _paused_since.value_or(Clock::UtcNow());
    _data_persistent->data->dates.Set("last_played", last_played);
    _data_world->data->dates.Set("last_played", last_played);
}

void DataAssetLoader::AppPaused(bool paused) {
    _paused_since = paused ? std::optional(Clock::UtcNow()) : std::nullopt;
}

void DataAssetLoader::Reset() {
    _exclusive_game_event_channel->Reset();
}

ASSET_CLASS(DataAssetList);
