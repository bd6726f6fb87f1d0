// The kinds of fairies: how each looks, what she says, and what she pays when she is caught.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "economy/condition.h"
#include "economy/cost.h"
#include "engine/core/curves.h"
#include "engine/core/date_time.h"

class LootData;
class TalentData;
class Template;
struct HeadshotCameraData;

class TreasureGoblinData : public Asset {
public:
    TranslationData* text = nullptr;  // her line
    TranslationData* boost_description = nullptr;
    TranslationData* instructions = nullptr;  // of her game of cards
    std::string key;
    std::string display_name;
    TranslationData* _td_name = nullptr;
    const Template* visual_model = nullptr;
    const Template* headshot_model = nullptr;  // none: no portrait
    Vec3 headshot_size{1};
    Vec3 headshot_position{0};
    float cooldown = 0;  // seconds from a catch until she may come again
    float duration = 0;  // seconds that she stays; 0: until she is caught
    Sprite* icon = nullptr;
    Color color;
    LootData* loot = nullptr;
    KeyedCurve minigame_probability_by_attempt;  // by the catches since the cards last came
    CurrencyCostPairing minigame_refresh_cost;
    Vec2 minigame_randomized_multiplier{0};  // the range of the first card
    Vec2 minigame_randomized_increment{0};   // and of the step to the next

    std::string GetName() const;  // translated where there is a translation
    HeadshotCameraData GetHeadshotCameraData() const;

    void Fields(FieldList& field) override;
};

// One who pays a currency, and more of it to a player who boosts her.
class PayingFairyData : public TreasureGoblinData {
public:
    Currency* currency_to_grant = nullptr;
    KeyedCurve range_to_grant;  // read at random, between 0 and 1
    float multiplier_to_offer_for_ad_view = 1;

    virtual float GetPercentageModifier() const;

    void Fields(FieldList& field) override;
};

// She pays what the garden yields in a little while. Her boost costs gems.
class TreasureGoblinDataCurrency : public PayingFairyData {
public:
    float percentage_of_max_to_grant = 0;  // unused
    double boost_gem_cost_for_multiplier = 0;
    TalentData* talent_data = nullptr;        // may be none
    LootData* loot_ignore_max_cap = nullptr;  // what a boosted catch drops

    float GetPercentageModifier() const override;

    void Fields(FieldList& field) override;
};

// She pays gems. Her boost costs an ad.
class TreasureGoblinDataBoostGems : public PayingFairyData {
public:
    double amount_to_grant = 0;

    void Fields(FieldList& field) override;
};

// In a file: ["fairy_lumen", 10, 2]
struct WeightedTreasureGoblinData {
    TreasureGoblinData* data = nullptr;
    float weight = 0;
    int min_grid_section_unlocked = 0;

    void Items(FieldList& item);
};

using DatesByFairy = std::map<const TreasureGoblinData*, DateTime>;

// Those who may come. A kind's cooldown counts from its date in `last_spawn_data`.
class TreasureGoblinDatas : public Asset {
public:
    std::vector<WeightedTreasureGoblinData> _value;

    // None when nobody may come.
    TreasureGoblinData* GetRandomTreasureGoblinData(const DatesByFairy& last_spawn_data,
                                                    int curr_grid_section_unlocked) const;
    std::vector<WeightedTreasureGoblinData> GetValidSubset(const DatesByFairy& last_spawn_data,
                                                           int curr_grid_section_unlocked) const;
    static bool TreasureGoblinIsOnCooldown(const TreasureGoblinData* treasure_goblin_data,
                                           const DatesByFairy& last_spawn_data);

    void Fields(FieldList& field) override;
};

// How often fairies come.
class TreasureGoblinSettings : public Asset {
public:
    ConditionCount condition_is_enabled;
    bool notification_enabled = false;
    int max_treasure_goblins = 1;           // in the garden at once
    float spawn_probability = 0.15f;        // at each check
    float spawn_check_frequency = 20;       // seconds
    int minimum_grid_section_unlocked = 3;  // unused: each kind has its own
    IdleAttribute* _ia_treasure_goblin_spawn_rate = nullptr;

    double global_cooldown() const;  // seconds from one fairy to the next, at least

    void Fields(FieldList& field) override;
};

class RequirementTreasureGoblin : public Requirement {
public:
    TreasureGoblinData* treasure_goblin_data = nullptr;

    std::string GetName() const override { return treasure_goblin_data->GetName(); }
    Sprite* Icon() const override { return treasure_goblin_data->icon; }
    void Fields(FieldList& field) override;
};
