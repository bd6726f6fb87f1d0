// Timed boosts: for a while, something in the garden goes faster. Whatever a boost speeds up reads its shared factor.
#pragma once

#include <deque>
#include <string>

#include "boosts/dates.h"
#include "economy/condition.h"
#include "framework/shared_collections.h"
#include "persistence/save_containers.h"

class Currency;
class Sprite;
class TranslationData;

class Boost : public Asset {
public:
    std::string display_name;
    std::string key;
    std::string analytics_key;
    std::string description;
    TranslationData* _td_name = nullptr;
    TranslationData* _td_description = nullptr;
    float seconds_to_grant_per_purchase = 0;
    float max_seconds = 0;     // more can't remain
    float boost_increase = 1;  // 2: twice as fast
    float boost_default = 1;   // the factor while it doesn't run
    Currency* currency_required = nullptr;
    float cost = 0;
    Color color;
    Sprite* icon = nullptr;
    bool world_specific = true;  // else it runs in all worlds alike
    SharedFloat* _current_boost_value = nullptr;
    ConditionCount condition_is_enabled;  // before, there is nothing that it could speed up

    Action<Boost*> on_boost_status_changed;      // it runs now, or has ended
    Action<Boost*> on_boost_duration_increased;  // it still runs
    Action<> on_boost_purchased;

    // When each purchase ends, and how much stronger it is, in the order of buying. The first one is in force.
    std::deque<TypeTypePair<DateTime, float>> increase_multipliers;

    const std::string& translated_name() const;
    const std::string& translated_description() const;
    DateTime time_boost_ends() const { return _ends.date; }
    DateTime true_end() const { return _ends.true_date; }
    DateTime time_last_purchased() const { return _time_last_purchased; }
    bool is_active() const { return _is_active; }  // as it was at the last update
    bool is_active_time() const { return GetTimeRemaining().ticks > 0; }
    TimeSpan GetTimeRemaining() const { return time_boost_ends() - Clock::UtcNow(); }
    float GetCurrentIncreaseMultiplier() const;

    void Load(MovedDate ends, DateTime time_last_purchased, const BoostQueue& multipliers);
    // Brings the shared factor in line with the time that remains.
    void UpdateMultiplier();

    bool is_enabled() const { return condition_is_enabled.IsMet(); }
    bool HasRoomForPurchase() const;
    // There must be room for a whole purchase, and enough to pay it.
    bool PurchaseIsValid(float cost_multiplier) const;
    void PurchaseBoost(float increase_multiplier, float cost_multiplier);
    // Nothing is paid, and only as much is granted as there is room for.
    void PurchaseBoost(float increase_multiplier);
    void UseBoostItem() { PurchaseBoost(1); }
    void AddToTimeRemaining(int seconds) { _ends.date = _ends.date.AddSeconds(seconds); }

    void Fields(FieldList& field) override;

private:
    double PriceTimes(float cost_multiplier) const { return double(cost * cost_multiplier); }

    MovedDate _ends;
    DateTime _time_last_purchased;
    bool _is_active = false;
};

class SharedBoosts : public SharedList<Boost*> {};

class BoostLoader : public Asset {
public:
    SharedBoosts* _valid_boosts = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    UserDataWorldContainer* _prestige_data_world = nullptr;

    void Load();
    void Save();
    void SaveForPrestige();

    void Fields(FieldList& field) override;

private:
    template <class Data>
    void LoadBoosts(const Data& data, bool world_specific);
    template <class Data>
    void SaveBoosts(Data& data, bool world_specific) const;

    OrderedMap<std::string, Boost*> _dictionary;
};
