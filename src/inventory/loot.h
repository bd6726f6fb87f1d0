// Loot: what plants, merges, the compost, fairies, packs and quests hand out. A kind says what one unit is, a table
// draws kinds by their weights, and a Loot is so many units of one kind.
//
//     for (const Loot& loot : table->GetLoot(3, 5, false, false))
//         _spawn_loot->Raise(name(), LootSpawnRequest{loot, position, delay});
#pragma once

#include <string>
#include <vector>

#include "framework/per_world_assets.h"

class Currency;
class FloraRank;
class FloraRanks;
class Item;
class ItemsByWorld;
class SharedFloraControllers;
class SharedInventorySpace;
class SkinData;
class SkinsByWorld;
class Sprite;
class Template;
class TranslationData;

class LootData : public Asset {
public:
    std::string key;                              // saves know it by this
    std::string floating_combat_sprite_override;  // in place of the icon, in the text that rises when it is picked up
    const Template* loot_beam_template = nullptr;
    Vec3 visual_template_scale{0};  // 0: as it is
    Vec3 visual_template_offset{0};
    Vec3 loot_beam_offset{0};
    float loot_beam_y_scale_factor = 1;
    float loot_beam_width = 1;
    const Template* _wrapping = nullptr;  // shows a kind that has no model of its own
    bool outlasts_prestige = false;       // what the player keeps when the garden begins anew

    virtual const Template* GetVisualTemplate() const { return _wrapping; }
    virtual void CollectLoot(double count) = 0;
    // What the player is told that so many units bring: two heaps of coins are 10 gold.
    virtual double GetWorth(double count) const { return count; }
    // Fewer, of a kind that can run out.
    virtual double CountToBeHad(double count) const { return count; }
    virtual bool CanCollectLoot(double /*count*/) const { return true; }
    virtual int NumInventorySpacesRequired(double /*count*/) const { return 0; }
    virtual Sprite* GetIcon() const = 0;
    virtual std::string GetDisplayName() const = 0;

    void Fields(FieldList& field) override;
};

// The kinds that saves may name.
class LootDatas : public SharedAssetList<LootData> {
public:
    LootData* Find(const std::string& key) const;
};

class Loot {
public:
    Loot() = default;
    Loot(LootData* data, double count, bool is_boosted = false) : _data(data), _count(count), _is_boosted(is_boosted) {}

    LootData* data() const { return _data; }
    double count() const { return _count; }
    bool is_boosted() const { return _is_boosted; }
    const Template* GetVisualTemplate() const { return _data->GetVisualTemplate(); }
    Sprite* GetIcon() const { return _data->GetIcon(); }
    std::string GetDisplayName() const { return _data ? _data->GetDisplayName() : ""; }

    bool CanCollectLoot(int times = 1) const { return _data->CanCollectLoot(_count * times); }
    int NumInventorySpaceRequired(int times = 1) const { return _data->NumInventorySpacesRequired(_count * times); }
    void CollectLoot(int times = 1) const { _data->CollectLoot(_count * times); }

    void SetLoot(LootData* data, double count, bool is_boosted) { *this = Loot(data, count, is_boosted); }
    void IncrementCount(int amount) { _count += amount; }

    // ["loot_coin", 5]
    void Items(FieldList& item) {
        item(_data);
        item(_count);
    }

private:
    LootData* _data = nullptr;
    double _count = 0;
    bool _is_boosted = false;
};

// --- Kinds

class CurrencyLootData : public LootData {
public:
    Currency* _currency = nullptr;
    bool _ignore_max = false;

    const Template* GetVisualTemplate() const override;
    void CollectLoot(double count) override;
    Sprite* GetIcon() const override;
    std::string GetDisplayName() const override;

    void Fields(FieldList& field) override;
};

// Goes into the bag. Where there is no item, it is nothing, and always fits.
class BagLootData : public LootData {
public:
    SharedInventorySpace* _shared_is = nullptr;

    virtual Item* item() const = 0;

    const Template* GetVisualTemplate() const override;
    void CollectLoot(double count) override;
    bool CanCollectLoot(double count) const override;
    int NumInventorySpacesRequired(double count) const override;
    Sprite* GetIcon() const override;
    std::string GetDisplayName() const override;

    void Fields(FieldList& field) override;
};

class ItemLootData : public BagLootData {
public:
    Item* _item = nullptr;

    Item* item() const override { return _item; }

    void Fields(FieldList& field) override;
};

// This world's item of the same rank.
class ItemLootDataByWorld : public ItemLootData {
public:
    ItemsByWorld* _items_by_world = nullptr;

    Item* item() const override;

    void Fields(FieldList& field) override;
};

// One unit is several of the item, and they may be used as they are picked up.
class UsableItemLootData : public ItemLootData {
public:
    int _amount = 0;
    bool _use_on_pickup = true;

    void CollectLoot(double count) override;
    double GetWorth(double count) const override;
    bool CanCollectLoot(double count) const override;
    int NumInventorySpacesRequired(double count) const override;
    std::string GetDisplayName() const override;

    void Fields(FieldList& field) override;
};

// This world's item of a rank that suits the best plant in the garden.
class VariableItemLootData : public BagLootData {
public:
    SharedFloraControllers* _active_flora_controllers = nullptr;
    int _rank_modifier = 0;  // so far below that plant's
    int _max_rank = 1;
    ItemsByWorld* _items_by_world = nullptr;

    Item* item() const override;

    void Fields(FieldList& field) override;
};

class SkinLootData : public LootData {
public:
    SkinData* _skin_data = nullptr;

    SkinData* skin_data() const { return _skin_data; }
    void CollectLoot(double count) override;
    Sprite* GetIcon() const override;
    std::string GetDisplayName() const override;

    void Fields(FieldList& field) override;
};

// Each unit is a skin that is still locked, if possible of a plant that the player knows.
class VariableSkinLootData : public LootData {
public:
    Sprite* _icon = nullptr;
    TranslationData* _td_name = nullptr;
    SkinsByWorld* _skins_by_world = nullptr;

    void CollectLoot(double count) override;
    double CountToBeHad(double count) const override;
    Sprite* GetIcon() const override { return _icon; }
    std::string GetDisplayName() const override;

    void Fields(FieldList& field) override;

private:
    SkinData* ChooseSkin() const;
};

// --- Tables

struct WeightedLoot {
    LootData* data = nullptr;
    float weight = 0;

    void Items(FieldList& field);
};

// Both ends of a range are possible. Where a count and a range are given, a count of 0 means: one out of the range.
class LootTable : public Asset {
public:
    std::vector<WeightedLoot> _loot_weights;
    LootData* _empty_loot = nullptr;  // a draw of this is a blank
    FloraRank* _rank = nullptr;

    FloraRank* rank() const { return _rank; }

    // A guaranteed draw is never a blank. None when there is nothing to draw.
    LootData* GetRandomLoot(bool guaranteed) const;
    std::vector<Loot> GetLoot(Int2 loot_count_range, bool combine_loot, int count) const;
    // Draws of one kind fill groups up to this size.
    std::vector<Loot> GetLoot(int count, int max_group_size, bool is_guaranteed, bool is_boosted) const;
    std::vector<Loot> GetLoot(int count, Int2 loot_count_range, int max_group_size, bool is_guaranteed,
                              bool is_boosted) const;
    // A group takes in others of its kind until it has reached this size. None is split, so it may end up larger.
    static std::vector<Loot> ConsolidateLoot(const std::vector<Loot>& loot, int max_group_size);

    void Fields(FieldList& field) override;
};

// Draws from the table that suits the garden as it stands, and nothing when none does.
class DynamicLootTable : public Asset {
public:
    std::vector<Loot> GetLoot(Int2 loot_count_range, bool combine_loot, int count) const;
    std::vector<Loot> GetLoot(int count, int max_group_size, bool is_guaranteed, bool is_boosted) const;
    std::vector<Loot> GetLoot(int count, Int2 loot_count_range, int max_group_size, bool is_guaranteed,
                              bool is_boosted) const;

    virtual LootTable* PickTable() const = 0;
};

struct LootTableByRank {
    float min_flora_rank = 0;  // the value of all plants together from which it counts
    LootTable* loot_table = nullptr;

    void Items(FieldList& field);
};

class DynamicLootTableByFloraValue : public DynamicLootTable {
public:
    SharedFloraControllers* _active_flora = nullptr;
    std::vector<LootTableByRank> _loot_tables;  // ascending

    LootTable* PickTable() const override;

    void Fields(FieldList& field) override;
};

class DynamicLootTableByMaxFloraRank : public DynamicLootTable {
public:
    SharedFloraControllers* _active_flora = nullptr;
    FloraRanks* _flora_ranks = nullptr;
    int offset_from_max_rank = 0;

    LootTable* PickTable() const override;

    void Fields(FieldList& field) override;
};
