// Free gems: a handful ten minutes after the very first start, and from then on every few hours, in whichever world.
#pragma once

#include <string>
#include <vector>

#include "engine/core/action.h"
#include "engine/core/date_time.h"
#include "engine/scene/routine.h"
#include "framework/resettable_assets.h"

class Currency;
class GameEvent;
class GameEventString;
class ObjectPoolerWorld;
class UserDataPersistentContainer;
class UserDataServerSideContainer;

class FreeCurrencyData : public StateDataAsset {
public:
    int reward_amount = 100;
    int reward_every_x_seconds = 21600;
    int reward_mult_discord = 2;  // for those whom the server knows as members of the game's chat
    Currency* _rewarded_currency = nullptr;
    UserDataPersistentContainer* _user_data_persistent_container = nullptr;
    UserDataServerSideContainer* _server_side_data = nullptr;
    GameEventString* _boost_interaction = nullptr;
    GameEvent *_boost_free_gems_available = nullptr, *_boost_free_gems_received = nullptr;

    Action<> on_free_gems_collected;
    Action<> on_free_gems_available;  // not for those that came while the game was closed

    void Load(const Callback<>& action_on_loaded = {});
    // Runs the action at once, or as soon as it is loaded. Tells which.
    bool IsLoaded(const Callback<>& action_on_loaded);
    bool is_loaded() const { return _is_loaded; }

    DateTime next_time_free_gems() const { return _next_time_free_gems; }
    bool AreFreeGemsAvailable() const { return _next_time_free_gems <= Clock::UtcNow(); }
    float TimeUntilFreeGems() const { return float((_next_time_free_gems - Clock::UtcNow()).TotalSeconds()); }
    int CurrencyToGrant() const;

    void FreeGemsAreAvailable();
    // Claims them, if it is time. The key tells at which button.
    void HandleFreeGems(const std::string& placement_key);
    void GrantRewardedCurrency(double currency_to_add);

    void ResetUnconditional() override;
    void ResetConditional() override { _is_loaded = false; }
    void Fields(FieldList& field) override;

private:
    void HandleLoad();
    void SetNextTime(DateTime time);

    bool _is_loaded = false;
    Action<> _on_loaded;
    DateTime _next_time_free_gems;
};

// Announces them when their time has come.
class FreeCurrencyController : public Component {
public:
    void Setup(FreeCurrencyData* free_currency_data);
    void StartFreeCurrencyCheck();
    void StopCheckForFreeCurrency() { _check.Stop(); }
    void CheckForFreeCurrency();

protected:
    void Destroyed() override;

private:
    FreeCurrencyData* _free_currency_data = nullptr;
    Routine _check;
};

class FreeCurrencyManager : public Component {
public:
    std::vector<FreeCurrencyData*> _free_currency_data;
    Ref<ObjectPoolerWorld> _object_pooler;  // of controllers
    NEEDS(_object_pooler);

protected:
    void Started() override;
};
