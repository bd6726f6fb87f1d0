/*
 * Picks which kind of fairy comes next and works out the factor for her pay. The choice narrows
 * the weighted list to the kinds that are unlocked and off cooldown, then draws one by weight. The
 * dates of earlier visits come from the caller, so nothing here remembers a spawn. The Fields and
 * Items methods tie the members to their names or places in the asset files.
 */
#include "minigames/fairy_kinds.h"

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "framework/random_helpers.h"
#include "input/camera_tools.h"
#include "ui/texts/translations.h"
#include "worlds/talents.h"

std::string TreasureGoblinData::GetName() const {
    return TextOr(_td_name, display_name);
}

HeadshotCameraData TreasureGoblinData::GetHeadshotCameraData() const {
    return {headshot_model, headshot_size, headshot_position};
}

// Subclasses call this first and then add their own fields, so a field added here reaches every
// kind. The pointers listed as Optional may stay null, and code that uses them has to allow for
// that.
void TreasureGoblinData::Fields(FieldList& field) {
    field.Optional("text", text);
    field.Optional("boost_description", boost_description);
    field.Optional("instructions", instructions);
    field("key", key);
    field("display_name", display_name);
    field.Optional("_td_name", _td_name);
    field.Optional("visual_model", visual_model);
    field.Optional("headshot_model", headshot_model);
    field("headshot_size", headshot_size);
    field("headshot_position", headshot_position);
    field("cooldown", cooldown);
    field("duration", duration);
    field("icon", icon);
    field("color", color);
    field.Optional("loot", loot);
    field("minigame_probability_by_attempt", minigame_probability_by_attempt);
    field("minigame_refresh_cost", minigame_refresh_cost);
    field("minigame_randomized_multiplier", minigame_randomized_multiplier);
    field("minigame_randomized_increment", minigame_randomized_increment);
}

// Draws anew at each call, so two calls for the same fairy can differ. Code that both shows and
// pays an amount has to keep the first result.
float PayingFairyData::GetPercentageModifier() const {
    return range_to_grant.At(Random::Range(0.0f, 1.0f));
}

void PayingFairyData::Fields(FieldList& field) {
    TreasureGoblinData::Fields(field);
    field("currency_to_grant", currency_to_grant);
    field("range_to_grant", range_to_grant);
    field("multiplier_to_offer_for_ad_view", multiplier_to_offer_for_ad_view);
}

// The talent scales the random draw: a draw of 0.5 with a bonus of 1.2 gives 0.6. Without a talent
// the draw stays as it is.
float TreasureGoblinDataCurrency::GetPercentageModifier() const {
    return PayingFairyData::GetPercentageModifier() * (talent_data ? talent_data->GetBonus() : 1);
}

void TreasureGoblinDataCurrency::Fields(FieldList& field) {
    PayingFairyData::Fields(field);
    field("percentage_of_max_to_grant", percentage_of_max_to_grant);
    field("boost_gem_cost_for_multiplier", boost_gem_cost_for_multiplier);
    field.Optional("talent_data", talent_data);
    field("loot_ignore_max_cap", loot_ignore_max_cap);
}

void TreasureGoblinDataBoostGems::Fields(FieldList& field) {
    PayingFairyData::Fields(field);
    field("amount_to_grant", amount_to_grant);
}

// These are read by position, not by name, so their order is part of the file format. In the
// header's example 10 is the weight and 2 the section.
void WeightedTreasureGoblinData::Items(FieldList& item) {
    item(data);
    item(weight);
    item(min_grid_section_unlocked);
}

TreasureGoblinData* TreasureGoblinDatas::GetRandomTreasureGoblinData(const DatesByFairy& last_spawn_data,
                                                                     int curr_grid_section_unlocked) const {
    std::vector<WeightedTreasureGoblinData> valid = GetValidSubset(last_spawn_data, curr_grid_section_unlocked);
    // Built in the same order as `valid`, so that an index into one fits the other.
    std::vector<float> weights;
    for (const WeightedTreasureGoblinData& entry : valid)
        weights.push_back(entry.weight);
    // The check for an empty list comes first, so no index is drawn from nothing and the caller
    // gets null.
    return valid.empty() ? nullptr : valid[size_t(RandomExtensions::GetWeightedIndex(weights))].data;
}

// The section limit is inclusive: an entry with a minimum of 2 is valid as soon as 2 is reached.
// The entries are copies, but their `data` still points to the shared assets.
std::vector<WeightedTreasureGoblinData> TreasureGoblinDatas::GetValidSubset(const DatesByFairy& last_spawn_data,
                                                                            int curr_grid_section_unlocked) const {
    std::vector<WeightedTreasureGoblinData> valid;
    for (const WeightedTreasureGoblinData& entry : _value)
        if (curr_grid_section_unlocked >= entry.min_grid_section_unlocked &&
            !TreasureGoblinIsOnCooldown(entry.data, last_spawn_data))
            valid.push_back(entry);
    return valid;
}

// A kind without a date is free to come. With a cooldown of 60 she is held back at 59.9 seconds
// and free at exactly 60. A date in the future gives a negative span, which also counts as on
// cooldown.
bool TreasureGoblinDatas::TreasureGoblinIsOnCooldown(const TreasureGoblinData* treasure_goblin_data,
                                                     const DatesByFairy& last_spawn_data) {
    auto last = last_spawn_data.find(treasure_goblin_data);
    return last != last_spawn_data.end() &&
           (Clock::UtcNow() - last->second).TotalSeconds() < treasure_goblin_data->cooldown;
}

void TreasureGoblinDatas::Fields(FieldList& field) {
    field("_value", _value);
}

// Read from the attribute at each call, so a change of its value takes effect without a reload.
// The attribute must be set.
double TreasureGoblinSettings::global_cooldown() const {
    return _ia_treasure_goblin_spawn_rate->curr_value();
}

void TreasureGoblinSettings::Fields(FieldList& field) {
    field("condition_is_enabled", condition_is_enabled);
    field("notification_enabled", notification_enabled);
    field("max_treasure_goblins", max_treasure_goblins);
    field("spawn_probability", spawn_probability);
    field("spawn_check_frequency", spawn_check_frequency);
    field("minimum_grid_section_unlocked", minimum_grid_section_unlocked);
    field("_ia_treasure_goblin_spawn_rate", _ia_treasure_goblin_spawn_rate);
}

// The base fields come first, as in the fairy kinds. GetName and Icon follow the fairy's pointer
// without a check, so it must be set.
void RequirementTreasureGoblin::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("treasure_goblin_data", treasure_goblin_data);
}

ASSET_CLASS(TreasureGoblinData);
ASSET_CLASS(TreasureGoblinDataCurrency);
ASSET_CLASS(TreasureGoblinDataBoostGems);
ASSET_CLASS(TreasureGoblinDatas);
ASSET_CLASS(TreasureGoblinSettings);
ASSET_CLASS(RequirementTreasureGoblin);
