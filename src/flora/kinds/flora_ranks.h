// Ranks: how far a plant has come by merging, and what each world makes of that in loot, times and prices.
#pragma once

#include <string>
#include <vector>

#include "framework/per_world_assets.h"
#include "ui/widgets/ranges.h"

class FloraRank;
class IdleAttribute;
class Item;
class LootTable;
class QuestPatterns;
class Sprite;
class TalentData;
class TranslationData;
class Loot;

// One rank in one world.
class FloraRankSettings : public Asset {
public:
    FloraRank* flora_rank = nullptr;
    FloraRankSettings* prev_flora_rank = nullptr;
    int value = 0;  // 1 for the lowest
    Item* random_seed = nullptr;
    LootTable* loot_table = nullptr;
    LootTable* compost_loot_table = nullptr;
    MinMaxInt loot_count_range{3, 6};
    SharedFloat* loot_boost_float = nullptr;  // the chance of more loot
    int loot_boost_multiple = 2;
    float evolution_rate = 3;  // the merge that makes such a plant takes so many times as long
    // Seconds of a worker's time.
    float time_shovel = 5;
    float time_discover = 5;
    float time_to_sprout_seed = 3.25f;
    float time_to_tend = 5;
    int compost_weight = 0;
    float research_cost = 0;
    float default_research_cost = 0;
    float research_cost_pct_increase = 1;  // times the cost of the rank below
    bool lock_research_cost = false;
    IdleAttribute* seed_cost = nullptr;
    IdleAttribute* weed_removal_cost = nullptr;

    void Fields(FieldList& field) override;
};

class FloraRankSettingsList : public SharedAssetList<FloraRankSettings> {};
class FloraRankSettingsByWorld : public AssetsListByWorld<FloraRankSettings> {};

// Its numbers are those of the world that is being played.
class FloraRank : public Asset {
public:
    std::string key;
    TalentData* talent_data = nullptr;  // lets its plants ripen sooner; may be none
    Vec3 scale{1.5f};                   // of a ripe plant
    Vec3 start_scale{0.75f};
    std::vector<QuestPatterns*> quest_patterns;
    TranslationData* _td_name = nullptr;
    FloraRankSettingsByWorld* _settings = nullptr;

    FloraRankSettings* CurrSettings() const;
    FloraRankSettings* GetSettingsByWorld(WorldData* world_data) const;
    bool is_valid_for_world() const;
    bool HasTheSameRank(const FloraRankSettings& settings) const { return settings.flora_rank == this; }

    int value() const { return CurrSettings()->value; }
    float maturity_xp() const { return float(value()) * 10000; }
    // 1, 4, 16, and so on.
    float resource_generation_rate() const;
    IdleAttribute* seed_cost() const { return CurrSettings()->seed_cost; }
    IdleAttribute* weed_removal_cost() const { return CurrSettings()->weed_removal_cost; }
    float time_to_tend() const { return CurrSettings()->time_to_tend; }
    float time_to_sprout_seed() const { return CurrSettings()->time_to_sprout_seed; }
    float time_shovel() const { return CurrSettings()->time_shovel; }
    float time_discover() const { return CurrSettings()->time_discover; }
    float evolution_rate() const { return CurrSettings()->evolution_rate; }
    LootTable* loot_table() const { return CurrSettings()->loot_table; }
    LootTable* compost_loot_table() const { return CurrSettings()->compost_loot_table; }
    MinMaxInt loot_count_range() const { return CurrSettings()->loot_count_range; }
    SharedFloat* loot_boost_float() const { return CurrSettings()->loot_boost_float; }
    int loot_boost_multiple() const { return CurrSettings()->loot_boost_multiple; }
    int compost_weight() const { return CurrSettings()->compost_weight; }
    Item* random_seed() const { return CurrSettings()->random_seed; }
    Sprite* icon() const;

    std::string GetName() const;
    // Below 0: this one is lower.
    int CompareTo(const FloraRank* other) const;
    bool IsDiscovered() const;
    // A count of 0 leaves the count to the rank.
    std::vector<Loot> GetLoot(int count, int max_group_size, bool is_guaranteed) const;

    void Fields(FieldList& field) override;
};

class FloraRanks : public SharedObservableList<FloraRank*> {};
