// Currencies: what the garden earns and the player spends. Everything that gives, takes, tests or shows money goes
// through here.
//
//     if (_currency->Purchase(price))
//         Build();
#pragma once

#include <string>
#include <vector>

#include "engine/core/payload.h"
#include "engine/scene/component.h"
#include "framework/shared_values.h"
#include "persistence/save_containers.h"

class GameEvent;
class GameEventData;
class GameEventString;
class Requirement;
class Sprite;
class Template;
class TranslationData;

// How a currency is shown.
class CurrencyType : public Asset {
public:
    std::string description;
    std::string display_name;
    TranslationData* _td_name = nullptr;
    Sprite* icon = nullptr;
    Color icon_color;
    const Template* model = nullptr;

    std::string GetName() const;  // translated where there is a translation
    // The tag with which texts show the icon.
    std::string sprite_string() const;

    void Fields(FieldList& field) override;
};

class Currency : public StateDataAsset {
public:
    std::string key;  // of its amount in the saves
    double Value = 0;
    double Value_lifetime = 0;  // all that was ever added, also what has been spent
    bool has_max_value = false;
    double non_adjusted_max_value = 999999;
    double default_max_value = 999999;
    Requirement* requirement_data = nullptr;
    CurrencyType* type = nullptr;
    SharedFloat* _currency_max_value_modifier = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    UserDataWorldContainer* _prestige_data_world = nullptr;  // of the run that a prestige begins
    bool _world_specific = true;                             // else all worlds share it
    bool _port_data_if_it_exists = false;  // take over what was saved before it moved between worlds and all
    GameEvent* Currency_changed = nullptr;
    SharedDouble* _starting_value = nullptr;

    double max_value() const;
    double pct_full() const { return Value / max_value(); }
    bool Enough(double value) const { return value <= Value; }

    // Up to the cap, unless it is ignored. What is cut off at the cap does not count for the lifetime either.
    void Add(double value, bool ignore_max = false, bool notify = true);
    // By force it takes whatever is there. Otherwise false, and nothing happens, when that is not enough.
    bool Purchase(double value, bool force = false);
    void Refund(double value);
    void RefundLifetime() { Value = Value_lifetime; }
    void Set(double value);
    void SetMaxValue(double value) { non_adjusted_max_value = value; }

    // They hear what was asked for, as a positive number in both directions, and stay until the next load.
    Action<double> on_currency_given;  // also when there is no room at all
    Action<double> on_currency_added;
    Action<double> on_currency_purchased;
    Action<double> on_currency_refunded;
    Action<double> on_currency_changed;

    void HandleLoad();
    void Load(double value, double value_lifetime);
    void HandleSave();
    void HandleSavePrestige();

    void ResetUnconditional() override;
    void ResetConditional() override { Value = Value_lifetime = 0; }
    void Fields(FieldList& field) override;

private:
    std::string lifetime_key() const { return key + "_lifetime"; }
    void TellChanged();
    void RestoreMaxValue();
    void ClearListeners();
    void SaveTo(DataByName<double>& doubles) const;
};

// Tells, once each, when the lifetime total reaches another tier.
// In no scene: no currency has tiers.
class CurrencyAnalytics : public Asset {
public:
    int Curr_tier = 0;  // so many have been told
    ::Currency* Currency = nullptr;
    GameEventString* Currency_tier_reached = nullptr;
    std::vector<double> Currency_tiers;  // ascending
    UserDataPersistentContainer* _data_persistent = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    UserDataWorldContainer* _prestige_data_world = nullptr;

    void Load();
    void Save();
    void SavePrestigeData();
    void CurrencyUpdated();

    void Fields(FieldList& field) override;

private:
    std::string key() const { return Currency->key + "_multiple"; }
};

// Turns what is left of an old currency into a new one, whenever the currencies are loaded.
class CurrencyPorter : public Asset {
public:
    Currency* _currency_from = nullptr;
    Currency* _currency_to = nullptr;
    float _ratio = 1;  // only told

    void Do();

    void Fields(FieldList& field) override;
};

// Adds what a channel brings.
class CurrencyListener : public Component {
public:
    Currency* _currency = nullptr;
    GameEventData* _show_currency_animation_ui = nullptr;
    double _tutorial_amount = 0;
    NEEDS(_currency, _show_currency_animation_ui);

    void Add(const Payload& info);
    void TutorialAdd();
};

// An amount on its way from the garden to its counter.
struct CurrencyPair {
    double amount = 0;
    Vec3 from_position{0};
    Vec3 from_position_screen{0};
    Vec3 to_position{0};
};

struct CurrencyPairing {
    CurrencyType* type = nullptr;
    float value = 0;
    Vec3 world_position{0};
};
