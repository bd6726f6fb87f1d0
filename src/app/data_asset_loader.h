// Brings what is saved into the game's data when a world is loaded, and back into the save containers before each save.
#pragma once

#include <optional>
#include <vector>

#include "engine/core/date_time.h"
#include "engine/scene/component.h"
#include "framework/shared_collections.h"

class BoostLoader;
class Currency;
class CurrencyAnalytics;
class CurrencyPorter;
class ExclusiveGameEventChannel;
class ExecutionManager;
class GameEvent;
class IdleAttributeLoader;
class ItemsReference;
class PlayerData;
class Playtime;
class StateDataAssetReseter;
class TranslationManager;
class UserDataPersistentContainer;
class UserDataWorldContainer;

// Assets of any class.
class DataAssetList : public SharedAssetList<Asset> {};

class CurrenciesLoader : public Component {
public:
    std::vector<Currency*> _currencies;
    std::vector<Currency*> _currencies_prestige;  // those that a prestige leaves to the player
    std::vector<CurrencyAnalytics*> _currencies_analytics;
    std::vector<CurrencyAnalytics*> _currencies_analytics_prestige;
    std::vector<CurrencyPorter*> _currency_porters;

    void Load();
    void Save();
    void SavePrestigeData();
};

class DataAssetLoader : public Component {
public:
    StateDataAssetReseter* _state_data_asset_reseter = nullptr;
    Ref<CurrenciesLoader> _currencies_loader;
    PlayerData* _player_data = nullptr;
    Playtime* _playtime = nullptr;
    BoostLoader* _boost_loader = nullptr;
    IdleAttributeLoader* _idle_attribute_loader = nullptr;
    ItemsReference* _inventory_items_reference = nullptr;
    ExclusiveGameEventChannel* _exclusive_game_event_channel = nullptr;
    TranslationManager* _translation_manager = nullptr;
    ExecutionManager* _execution_manager = nullptr;
    GameEvent* _data_assets_loaded = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    UserDataWorldContainer* _prestige_data_world = nullptr;  // takes what the next run keeps
    NEEDS(_state_data_asset_reseter, _currencies_loader, _player_data, _playtime, _boost_loader, _idle_attribute_loader,
          _inventory_items_reference, _exclusive_game_event_channel, _translation_manager, _execution_manager,
          _data_assets_loaded, _data_persistent, _data_world, _prestige_data_world);

    // With the world's save there. Ends with the start of the first execution state.
    void Load();
    void Save();
    void SavePrestigeData();
    void UpdateLastPlayed();
    void Reset();

protected:
    void AppPaused(bool paused) override;

private:
    std::optional<DateTime> _paused_since;  // a save in the background is no sign that the player is there
};
