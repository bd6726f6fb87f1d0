// Upgradeable numbers: how fast a worker is, how much a storage holds, how long the garden earns alone. Each has tiers
// of levels, a curve for what a level is worth and one for what the next level costs.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/action.h"
#include "engine/core/curves.h"
#include "framework/attributes.h"
#include "framework/shared_collections.h"

class Currency;
class GameEvent;
class GameEventData;
class GameEventString;
class Sprite;
class TranslationData;

struct TierAttribute {
    int curr_level = 0;  // from 0 to max_level - 1
    int max_level = 0;
    Attribute<double> value;
    Attribute<double> cost;  // of the level after this one

    void Load(int level) { curr_level = std::min(level, max_level - 1); }
    void SetBaseValue(float new_value) { value.base_value = new_value; }

    // Whole numbers, rounded down.
    double GetCostRoundedAt(int level) const;
    double GetValueRoundedAt(int level) const;
    double GetCostAtMaxLevel() const { return GetCostRoundedAt(max_level - 1); }
    double GetValueAtMaxLevel() const { return GetValueRoundedAt(max_level - 1); }
    // What the levels up to this one have cost, and what all of them do.
    double GetSellValue() const { return GetCostOf(0, curr_level); }
    double GetSellValueMax() const { return GetCostOf(0, max_level - 1); }
    double GetCostOf(int first_level, int end_level) const;

    void Fields(FieldList& field);
};

// For the designer's generator of tiers: how each tier differs from the one before.
struct IdleAttributeTemplate {
    float value_bump_each_tier = 1.1f;
    float value_secondary_bump_each_tier = 1.1f;
    float cost_bump_each_tier = 1.1f;
    float cost_secondary_bump_each_tier = 1.1f;
    int num_tiers = 5;
    int level_increase_per_tier = 5;
    int selected_value_increase = 0;
    int selected_value_secondary_increase = 0;
    int selected_cost_increase = 0;
    int selected_cost_secondary_increase = 0;
    int selected_tier_increase = 0;

    void Fields(FieldList& field);
};

// The curves that a designer is offered.
class IdleAttributeOptions : public Asset {
public:
    std::vector<Curve<double>*> curves;
    void Fields(FieldList& field) override { field("curves", curves); }
};

class IdleAttribute : public Asset {
public:
    std::string display_name;
    std::string display_units;
    std::string key;  // of its level in the saves
    std::string description;
    TranslationData* _td_name = nullptr;
    TranslationData* _td_description = nullptr;
    TranslationData* _td_units = nullptr;
    bool is_locked = false;
    std::string unlock_description;
    int index = 0;  // the present tier; those before it stand at their last level
    Sprite* icon = nullptr;
    Action<> on_level_up;
    float decimal_prescision_threshold = 10;  // smaller values are shown with decimals
    bool is_prestige_resistant = false;
    std::vector<TierAttribute> tier_attributes;
    IdleAttribute* buff_attribute = nullptr;  // its value is a bonus in percent
    Currency* _currency = nullptr;
    GameEvent* _attributed_leveled_up = nullptr;
    GameEventString* _attributed_leveled_up_string = nullptr;
    GameEventData* _attributed_leveled_up_data = nullptr;
    KeyedCurve _animation_curve;  // for the designer: value by cost
    bool _log_costs_animation_curve = false;
    IdleAttributeOptions* _options = nullptr;
    TierAttribute _tier_template;
    IdleAttributeTemplate template_data;

    // --- Where it stands

    TierAttribute& curr_tier() { return tier_attributes[size_t(index)]; }
    const TierAttribute& curr_tier() const { return tier_attributes[size_t(index)]; }
    TierAttribute* next_tier() { return TiersRemaining() ? &tier_attributes[size_t(index) + 1] : nullptr; }
    int curr_tier_curr_level() const { return curr_tier().curr_level; }
    int curr_tier_max_level() const { return curr_tier().max_level; }
    // All levels climbed, over all tiers. This is what is saved.
    int GetCascadeLevel() const { return LevelsBefore(index) + curr_tier().curr_level; }
    int CurrTotalLevel() const { return GetCascadeLevel(); }
    int CurrTotalMaxLevel() const { return LevelsBefore(index + 1); }
    int max_level() const { return LevelsBefore(int(tier_attributes.size())); }
    int NumTotalLevels() const { return max_level() - 1; }
    bool LevelsRemaining() const { return curr_tier().curr_level < curr_tier().max_level - 1; }
    bool TiersRemaining() const { return index < int(tier_attributes.size()) - 1; }
    bool CanLevelUp() const { return LevelsRemaining() || TiersRemaining(); }
    bool NextLevelIsTierUp() const { return curr_tier().curr_level + 1 == curr_tier().max_level; }

    // --- What it is worth, and what it costs

    double curr_value() const { return curr_tier().value.GetCurrValueAt(curr_tier().curr_level); }
    double max_value() const { return curr_tier().value.GetCurrValueAt(curr_tier().max_level - 1); }
    std::optional<double> next_value() const;  // none at the very last level
    std::optional<double> diff_value() const;
    double buff_value() const;  // a factor

    double next_cost() const { return curr_tier().GetCostRoundedAt(curr_tier().curr_level); }
    double LevelUpCost() const { return next_cost(); }
    double LevelUpCostRounded() const;
    // What the present level has cost. At the very first one, what the level before it would have.
    double curr_cost() const;
    double CurrCostRounded() const;

    const std::string& translated_name() const;
    const std::string& translated_description() const;
    const std::string& translated_units() const;
    bool is_right_to_left() const;
    Sprite* cost_currency_icon() const;
    Currency* currency() const { return _currency; }
    Currency* GetCurrency() const { return _currency; }

    // --- Moving it

    void Load(int tier, int level);
    void LoadWithBaseValue(int tier, int level, float base_value);
    void LoadCascade(int level);
    // Climbs as far as this amount has paid for, and gives back the rest.
    double LoadCascadeCost(double value_to_load);
    // At the very last level it stays there, and tells all the same.
    void LevelUp();
    void LevelDown();
    void TierUp();
    void TierDown();

    // --- Buying. A fraction makes every price so much smaller or larger.

    bool Enough(float fraction_of_cost_ia = 1) const;
    bool MoreThan(double value) const;
    bool CanLevelUpAndEnough() const { return CanLevelUp() && Enough(); }
    bool Upgrade(float fraction_of_cost_ia = 1);
    // As many times as the money lasts; true if that was all of them.
    bool Upgrade(int times, float fraction_of_cost_ia);
    bool PurchaseWithoutUpgrade(int times, float fraction_of_cost_ia = 1);
    // These three go on with the prices of the present tier, also past its end.
    double MaxCost() const;
    double CostFor(int num) const;
    int MaxCanPurchaseWith(double value, int num_max) const;

    void Refund(int num_levels, float fraction_of_cost_ia = 1);
    void RefundAll() { Refund(GetCascadeLevel()); }
    double GetSellValue() const;
    double GetSellValueMax() const;

    // --- For the designer

    void UpdateKeyToMatchName() { key = name(); }
    // Each tier goes on where the one before it ends, with a bump.
    void UpdateNumbers(float pct_cost_bump, float pct_value_bump);
    // Makes all tiers anew from the first one.
    void UpdateNumbersTemplate(float value_bump, const std::string& value_increase_type, float value_secondary_bump,
                               const std::string& value_secondary_increase_type, float cost_bump,
                               const std::string& cost_increase_type, float cost_secondary_bump,
                               const std::string& cost_secondary_increase_type, int num_tiers,
                               int level_increase_per_tier, const std::string& tier_increase_type);
    // "Add", "Multiply" or "Subtract".
    static float GetBumpedValue(float value, float value_bump, const std::string& type);
    static int GetBumpedValue(int value, float value_bump, const std::string& type);
    void UpdateAnimationCurve();
    void OutputAnimationCurveValues() const;

    void Fields(FieldList& field) override;

private:
    int LevelsBefore(int tier) const;
};

class IdleAttributeList : public SharedAssetList<IdleAttribute> {};

// Brings the levels of all listed attributes into a world, and back into its save.
class IdleAttributeLoader : public Asset {
public:
    std::vector<IdleAttributeList*> lists;

    void Load(const OrderedMap<std::string, int>& idle_attributes);
    void LoadList(const OrderedMap<std::string, int>& idle_attributes, IdleAttributeList& list);
    OrderedMap<std::string, int> Get(bool prestige_resistant_only = false) const;

    void Fields(FieldList& field) override { field("lists", lists); }

private:
    OrderedMap<std::string, IdleAttribute*> _dictionary;
};

// The level of a building or a worker, with the skills that rise with it.
class CombinedIdleAttribute : public Asset {
public:
    bool combine_costs = false;  // a level must be affordable for all of them
    IdleAttribute* level = nullptr;
    bool instantiate_sub_attributes = true;
    std::vector<IdleAttribute*> sub_attributes;

    void Load(int level_cascade = 0);
    // Makes copies, so that each building and each worker has levels of its own.
    void InstantiateDataAssets();
    IdleAttribute* GetIAByKey(const std::string& key) const;
    // A part of the key is enough, but for the main level's.
    IdleAttribute* GetIAByKeyContains(const std::string& key) const;
    bool CanLevelUp() const;
    bool Enough() const;
    int GetLevel() const { return level->CurrTotalLevel() + 1; }

    void Fields(FieldList& field) override;
};
