// Drawing loot: tables, tables that follow the garden, and packs.
#include <algorithm>
#include <climits>

#include "engine/core/rounding.h"
#include "flora/kinds/flora_ranks.h"
#include "flora/plants/flora_list.h"
#include "framework/random_helpers.h"
#include "inventory/items.h"
#include "inventory/loot.h"
#include "worlds/worlds.h"

namespace {

// A count of 0 means that the range decides. The upper end is meant to be drawn too, hence the +
// 1: a range of 2 to 4 gives 2, 3 or 4.
int CountOrOneOf(int count, Int2 range) {
    return count != 0 ? count : Random::Range(range.x, range.y + 1);
}

// Fills the first group of the same kind that is not full yet and opens a new one otherwise. With
// a limit of 3, seven single draws of one kind become groups of 3, 3 and 1.
void AddToGroups(std::vector<Loot>& groups, const Loot& loot, int max_group_size) {
    auto open = std::find_if(groups.begin(), groups.end(), [&](const Loot& group) {
        return group.data() == loot.data() && group.count() < max_group_size;
    });
    if (open == groups.end())
        groups.push_back(loot);
    else
        open->IncrementCount(ToInt(loot.count()));
}

}  // namespace

// Unlike in Fields, the values are passed without names, so only their order tells them apart.
void WeightedLoot::Items(FieldList& field) {
    field(data);
    field(weight);
}

// A guaranteed draw leaves out the empty entries, which shifts their share to the others: with
// weights of 6 for empty, 3 and 1, the second has 3 in 10 normally and 3 in 4 when guaranteed.
// Null if no candidate is left.
LootData* LootTable::GetRandomLoot(bool guaranteed) const {
    std::vector<LootData*> candidates;
    std::vector<float> weights;
    for (const WeightedLoot& entry : _loot_weights) {
        // Skips kind and weight together. The two lists must stay in step, because the index drawn
        // from the weights picks the kind.
        if (guaranteed && entry.data == _empty_loot)
            continue;
        candidates.push_back(entry.data);
        weights.push_back(entry.weight);
    }
    return candidates.empty() ? nullptr : candidates[size_t(RandomExtensions::GetWeightedIndex(weights))];
}

std::vector<Loot> LootTable::GetLoot(Int2 loot_count_range, bool combine_loot, int count) const {
    // A limit of 1 keeps every draw as an entry of its own, while INT_MAX gathers each kind into a
    // single one. Draws made this way can come out empty.
    return GetLoot(count, loot_count_range, combine_loot ? INT_MAX : 1, false, false);
}

// Here the count is the exact number of draws, and 0 gives nothing. The result can hold less than
// was drawn, since the empty loot is dropped silently.
std::vector<Loot> LootTable::GetLoot(int count, int max_group_size, bool is_guaranteed, bool is_boosted) const {
    std::vector<Loot> groups;
    for (int draw = 0; draw < count; ++draw) {
        LootData* kind = GetRandomLoot(is_guaranteed);
        if (!kind)
            Log::Warning(name() + " Null Loot Returned", this);
        else if (kind != _empty_loot)
            AddToGroups(groups, Loot(kind, 1, is_boosted), max_group_size);
    }
    return groups;
}

std::vector<Loot> LootTable::GetLoot(int count, Int2 loot_count_range, int max_group_size, bool is_guaranteed,
                                     bool is_boosted) const {
    return GetLoot(CountOrOneOf(count, loot_count_range), max_group_size, is_guaranteed, is_boosted);
}

// Groups come in the order in which their kinds first appear; the input is left as it is.
std::vector<Loot> LootTable::ConsolidateLoot(const std::vector<Loot>& loot, int max_group_size) {
    std::vector<Loot> groups;
    for (const Loot& entry : loot)
        AddToGroups(groups, entry, max_group_size);
    return groups;
}

void LootTable::Fields(FieldList& field) {
    field("_loot_weights", _loot_weights);
    field.Optional("_empty_loot", _empty_loot);
    field.Optional("_rank", _rank);
}

// --- Tables that follow the garden

std::vector<Loot> DynamicLootTable::GetLoot(Int2 loot_count_range, bool combine_loot, int count) const {
    // The table is picked anew on each call, so it follows the garden, but all draws of one call
    // come from the same table. Without a table there is no loot.
    const LootTable* table = PickTable();
    return table ? table->GetLoot(loot_count_range, combine_loot, count) : std::vector<Loot>();
}

std::vector<Loot> DynamicLootTable::GetLoot(int count, int max_group_size, bool is_guaranteed, bool is_boosted) const {
    const LootTable* table = PickTable();
    return table ? table->GetLoot(count, max_group_size, is_guaranteed, is_boosted) : std::vector<Loot>();
}

std::vector<Loot> DynamicLootTable::GetLoot(int count, Int2 loot_count_range, int max_group_size, bool is_guaranteed,
                                            bool is_boosted) const {
    // Settles the count first, then lets the overload above pick the table.
    return GetLoot(CountOrOneOf(count, loot_count_range), max_group_size, is_guaranteed, is_boosted);
}

void LootTableByRank::Items(FieldList& field) {
    field(min_flora_rank);
    field(loot_table);
}

// The entries must be sorted by rising minimum, because the loop stops at the first one that is
// too high. With minimums of 0, 10 and 50, a value of 20 gets the second table. Below the first
// minimum there is none.
LootTable* DynamicLootTableByFloraValue::PickTable() const {
    const float value = _active_flora->GetFloraValue();
    LootTable* reached = nullptr;
    for (const LootTableByRank& entry : _loot_tables) {
        if (entry.min_flora_rank > value)
            break;
        reached = entry.loot_table;
    }
    return reached;
}

void DynamicLootTableByFloraValue::Fields(FieldList& field) {
    field("_active_flora", _active_flora);
    field("_loot_tables", _loot_tables);
}

// Aims at the garden's highest rank plus the offset, kept within the ranks valid for this world.
// With ranks 1 to 5 and an offset of 1, a highest rank of 3 gives 4, and 5 stays 5. If the valid
// ranks have a gap and the target falls into it, the result is null.
LootTable* DynamicLootTableByMaxFloraRank::PickTable() const {
    std::vector<FloraRank*> ranks;
    std::copy_if(_flora_ranks->value.begin(), _flora_ranks->value.end(), std::back_inserter(ranks),
                 [](const FloraRank* rank) { return rank->is_valid_for_world(); });
    // Must come before minmax, which needs at least one element.
    if (ranks.empty())
        return nullptr;
    auto [lowest, highest] = std::ranges::minmax(ranks, {}, &FloraRank::value);
    int target = std::clamp(_active_flora->GetHighestRank() + offset_from_max_rank, lowest->value(), highest->value());
    auto found = std::ranges::find(ranks, target, &FloraRank::value);
    return found == ranks.end() ? nullptr : (*found)->loot_table();
}

void DynamicLootTableByMaxFloraRank::Fields(FieldList& field) {
    field("_active_flora", _active_flora);
    field("_flora_ranks", _flora_ranks);
    field("offset_from_max_rank", offset_from_max_rank);
}

// --- Packs

std::string ItemPackOfLoot::GetName() const {
    // The rank is added only to a pack that has a display name of its own and a rank above 0.
    return td_display_name && GetRank() > 0 ? Format("{0} {1}", Item::GetName(), GetRank()) : Item::GetName();
}

// Shows the seed of the rank that the pack's table belongs to. Each link may be absent, and then
// there is no second icon.
Sprite* ItemPackOfLoot::GetIconSecondary() const {
    const LootTable* table = GetLootTable();
    const Item* seed = table && table->rank() ? table->rank()->random_seed() : nullptr;
    return seed ? seed->GetIcon() : nullptr;
}

// A world without an entry falls back to the first one in the map. A world whose entry is null
// gets null, not the fallback.
LootTable* ItemPackOfLoot::GetLootTable() const {
    if (LootTable* const* own = _loot_table_by_world.Find(_world_container->Value()))
        return *own;
    return _loot_table_by_world.empty() ? nullptr : _loot_table_by_world.begin()->second;
}

std::vector<Loot> ItemPackOfLoot::GetLoot() const {
    const LootTable* table = GetLootTable();
    // The count of 0 hands the choice to the range, and without combining each drawn loot is a
    // separate entry.
    return table ? table->GetLoot(range, false, 0) : std::vector<Loot>();
}

void ItemPackOfLoot::Fields(FieldList& field) {
    // The base class adds its own fields first; without this call they would be missing from the
    // pack.
    Item::Fields(field);
    field("range", range);
    field("_world_container", _world_container);
    field("_loot_table_by_world", _loot_table_by_world);
}

ASSET_CLASS(DynamicLootTable);
ASSET_CLASS(DynamicLootTableByFloraValue);
ASSET_CLASS(DynamicLootTableByMaxFloraRank);
ASSET_CLASS(ItemPackOfLoot);
ASSET_CLASS(LootTable);
