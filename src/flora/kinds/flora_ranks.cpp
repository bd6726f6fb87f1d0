/*
 * Reads ranks and their settings from data, and answers for a rank with the numbers of the world
 * being played. CurrSettings finds the entry that belongs to this rank in the current world, and
 * the value, name, icon and loot are all drawn from it. The getters use that entry without a test,
 * so the rank must have one in the current world before they are asked; is_valid_for_world tells
 * whether it has.
 */
#include "flora/kinds/flora_ranks.h"

#include <cmath>

#include "engine/core/random.h"
#include "inventory/items.h"
#include "inventory/loot.h"
#include "ui/texts/translations.h"
#include "worlds/worlds.h"

void FloraRankSettings::Fields(FieldList& field) {
    field("flora_rank", flora_rank);
    field.Optional("prev_flora_rank", prev_flora_rank);
    field("value", value);
    // The seed and the loot table may stay null: icon then gives null, IsDiscovered false and
    // GetLoot an empty list.
    field.Optional("random_seed", random_seed);
    field.Optional("loot_table", loot_table);
    field.Optional("compost_loot_table", compost_loot_table);
    field("loot_count_range", loot_count_range);
    field("loot_boost_float", loot_boost_float);
    field("loot_boost_multiple", loot_boost_multiple);
    field("evolution_rate", evolution_rate);
    field("time_shovel", time_shovel);
    field("time_discover", time_discover);
    field("time_to_sprout_seed", time_to_sprout_seed);
    field("time_to_tend", time_to_tend);
    field("compost_weight", compost_weight);
    field("research_cost", research_cost);
    field("default_research_cost", default_research_cost);
    field("research_cost_pct_increase", research_cost_pct_increase);
    field("lock_research_cost", lock_research_cost);
    field("seed_cost", seed_cost);
    field("weed_removal_cost", weed_removal_cost);
}

// Looked up anew on each call and not kept, so a change of world shows in the next answer.
FloraRankSettings* FloraRank::CurrSettings() const {
    return GetSettingsByWorld(_settings->current_world->Value());
}

// Matches on the pointer to this very rank, not on its value.
FloraRankSettings* FloraRank::GetSettingsByWorld(WorldData* world_data) const {
    return _settings->GetSettingsByWorld(world_data, [this](auto& settings) { return HasTheSameRank(settings); });
}

bool FloraRank::is_valid_for_world() const {
    return _settings->HasSettingsForWorld([this](auto& settings) { return HasTheSameRank(settings); });
}

float FloraRank::resource_generation_rate() const {
    // Four times as much for each step in value: 1 gives 2^0 = 1, 2 gives 2^2 = 4, 3 gives 2^4 =
    // 16.
    return std::pow(2.0f, float((value() - 1) * 2));
}

std::string FloraRank::GetName() const {
    return _td_name ? Format("{0} {1}", _td_name->text, value()) : Format("Rank {0:N0}", value());
}

int FloraRank::CompareTo(const FloraRank* other) const {
    if (other == this)
        return 0;
    // Any rank counts as higher than none.
    if (!other)
        return 1;
    const int own = value(), its = other->value();
    // Gives 1, 0 or -1: for 2 against 3 it is 0 - 1 = -1. Two different ranks of equal value
    // compare as 0.
    return (own > its) - (own < its);
}

Sprite* FloraRank::icon() const {
    return random_seed() ? random_seed()->GetIcon() : nullptr;
}

bool FloraRank::IsDiscovered() const {
    // The cast gives null for a missing seed as well as for an item of another type, and both
    // count as not discovered.
    const auto* seed = dynamic_cast<const ItemSeedRandom*>(random_seed());
    return seed && seed->is_discovered();
}

std::vector<Loot> FloraRank::GetLoot(int count, int max_group_size, bool is_guaranteed) const {
    const FloraRankSettings& settings = *CurrSettings();
    // Leaves before loot_boost_float is used, so only a rank with a loot table needs that chance
    // set.
    if (!settings.loot_table)
        return {};
    const bool is_boosted = Random::Range(0.0f, 1.0f) < settings.loot_boost_float->Value();
    // A boost multiplies the range: 3 to 6 with a multiple of 2 becomes 6 to 12.
    const Int2 range(settings.loot_count_range.min, settings.loot_count_range.max);
    return settings.loot_table->GetLoot(count, is_boosted ? range * settings.loot_boost_multiple : range,
                                        max_group_size, is_guaranteed, is_boosted);
}

void FloraRank::Fields(FieldList& field) {
    field("key", key);
    field.Optional("talent_data", talent_data);
    field("scale", scale);
    field("start_scale", start_scale);
    field("quest_patterns", quest_patterns);
    field.Optional("_td_name", _td_name);
    field("_settings", _settings);
}

ASSET_CLASS(FloraRank);
ASSET_CLASS(FloraRanks);
ASSET_CLASS(FloraRankSettings);
ASSET_CLASS(FloraRankSettingsByWorld);
ASSET_CLASS(FloraRankSettingsList);
// What the worlds' lists of settings are named as.
[[maybe_unused]] const bool lists_are_assets =
    Assets::AddClass<SharedAssetList<FloraRankSettings>>("SharedAssetList of FloraRankSettings");
