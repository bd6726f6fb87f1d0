// Items: all that a slot can hold. Seeds, dug-up plants, tools, tonics and packs. An item says what it is called, what
// it looks like and what it costs; what using it does is its ItemUse.
#pragma once

#include <string>
#include <vector>

#include "economy/condition.h"
#include "framework/kinds.h"
#include "framework/per_world_assets.h"

class Boost;
class Currency;
class FloraCombinedOption;
class FloraData;
class FloraRank;
class IdleAttribute;
class InventorySlot;
class InventorySpace;
class Item;
class ItemUse;
class ItemUseType;
class Loot;
class LootTable;
class Requirement;
class SceneObject;
class Sprite;
class Template;
class TranslationData;

// What panels sort and pick items by.
class ItemType : public Asset {
public:
    std::string key;
    bool can_trash = false;

    void Fields(FieldList& field) override;
};

// Also what purchases and grants travel as.
struct ItemCount {
    Item* item = nullptr;
    int count = 0;

    void Items(FieldList& field);
};

// Bounds how many units may be moved or bought at once. This one: a full stack.
class ItemMaxAvailable : public Asset {
public:
    virtual int Get(const InventorySpace& is_from, const InventorySpace& is_to, const Item& item, int count) const;
};

// What is there.
class ItemMaxAvailableFrom : public ItemMaxAvailable {
public:
    int Get(const InventorySpace& is_from, const InventorySpace& is_to, const Item& item, int count) const override;
};

// What fits.
class ItemMaxAvailableTo : public ItemMaxAvailable {
public:
    int Get(const InventorySpace& is_from, const InventorySpace& is_to, const Item& item, int count) const override;
};

// As many as the buyer holds the required items for.
class ItemMaxAvailableToRequirement : public ItemMaxAvailable {
public:
    int Get(const InventorySpace& is_from, const InventorySpace& is_to, const Item& item, int count) const override;
};

class Item : public Asset, public IIngredient {
public:
    ItemType* type = nullptr;
    int max_count = 0;                // in one slot
    ConditionCount unlock_condition;  // the store shows it locked until this and the next are met
    ConditionCount min_purchase_condition;
    ConditionCount purchase_condition;
    std::vector<ItemCount> purchase_requirements;  // the buyer must hold them for each unit
    std::vector<ItemMaxAvailable*> item_max_availables;
    bool use_on_purchase = false;
    Requirement* requirement_data = nullptr;
    std::string key;
    std::string display_name, description;  // where there is no translation
    TranslationData* td_display_name = nullptr;
    TranslationData* td_description = nullptr;
    bool has_cost_to_use = false;               // each use pays the price once
    bool use_skips_upgrade_of_cost_ia = false;  // paying doesn't raise the price
    bool use_fraction_of_cost_ia = false;
    float fraction_of_cost_ia = 1;
    int cost = 0;  // the flat price, where there is no attribute
    Currency* currency = nullptr;
    IdleAttribute* cost_ia = nullptr;
    ItemUse* item_use = nullptr;
    Sprite* icon = nullptr;
    Sprite* icon_secondary = nullptr;  // two badges
    Sprite* icon_tertiary = nullptr;
    const Template* template_object = nullptr;  // shows it in the garden
    int rank = 1;
    IngredientType* _ingredient_type = nullptr;

    // --- What it is

    IngredientType* ingredient_type() const override { return _ingredient_type; }
    virtual std::string GetName() const;
    virtual std::string GetNameSimple() const { return GetName(); }
    virtual bool IsRightToLeft() const;
    virtual std::string GetDescription() const;
    virtual std::string GetSubText() const { return {}; }
    // Saves know it by this. Items of the same key are one and the same to every inventory.
    virtual std::string GetKey() const { return key; }
    bool IsSameAs(const Item* other) const { return other == this || (other && other->GetKey() == GetKey()); }
    virtual Sprite* GetIcon() const { return icon; }
    virtual Sprite* GetIconSecondary() const { return icon_secondary; }
    virtual Sprite* GetIconTertiary() const { return icon_tertiary; }
    void SetIcon(Sprite* new_icon) { icon = new_icon; }
    virtual const Template* GetTemplateObject() const { return template_object; }
    virtual int GetRank() const { return rank; }
    // Below 0 when it comes before the other.
    virtual int CompareTo(const Item* other) const;

    // --- Using it. Nothing here pays, or takes it out of a slot: InventorySlot::Use does both. The target may be none.

    virtual std::string GetUseKey() const;
    ItemUseType* use_type() const;
    int count_to_use() const;
    bool Has_cost_to_use() const { return has_cost_to_use; }
    bool CanUse(SceneObject* game_object);
    void TellWhyNot(const InventorySpace& bag) const;
    void Use(SceneObject* game_object);
    void Use(SceneObject* game_object, int times);
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const;

    // --- Its price

    virtual IdleAttribute* _cost_ia() const { return cost_ia; }
    virtual IdleAttribute* GetCostIA() const { return _cost_ia(); }
    virtual bool UseSkipsUpgradeCostOfIA() const { return use_skips_upgrade_of_cost_ia; }
    Currency* GetCostCurrency() const;
    bool CanLevelUp() const;
    double GetCost(int count) const;
    bool Enough(int count = 1) const;
    int GetMaxCanPurchase() const;
    // Whether all were paid. Those before the first that wasn't stay paid.
    bool Purchase(int count);
    // Gives back what the last purchases cost.
    virtual void LevelDownAndReturnCostIA(int num_levels);
    void SetCost(IdleAttribute* new_cost_ia) { cost_ia = new_cost_ia; }
    void SetCost(IdleAttribute* new_cost_ia, bool use_skips_upgrade_cost_of_ia);

    void Fields(FieldList& field) override;

private:
    float price_fraction() const { return use_fraction_of_cost_ia ? fraction_of_cost_ia : 1; }
};

// The cheaper one first, and none before any.
struct CompareByCost {
    int Compare(const Item* a, const Item* b) const;
    bool operator()(const Item* a, const Item* b) const { return Compare(a, b) < 0; }
};

class ItemByWorld : public AssetByWorld<Item*> {};
class ItemsByWorld : public AssetsListByWorld<Item> {};

// --- Seeds and plants

// What can go on the compost.
struct IItemOrganic {
    virtual ~IItemOrganic() = default;
    virtual LootTable* compost_loot_table() const = 0;
    virtual int weight() const = 0;
};

class ItemSeed : public Item, public IItemOrganic {
public:
    // What grows from it. A random seed draws anew each time.
    virtual FloraData* GetFlora();
    virtual int GetCompostWeight() const { return 0; }
    virtual LootTable* GetLootTable() const { return nullptr; }
    LootTable* compost_loot_table() const override { return GetLootTable(); }
    int weight() const override { return GetCompostWeight(); }
    int CompareTo(const Item* other) const override;
};

// Grows into one of the discovered plants of a rank.
class ItemSeedRandom : public ItemSeed {
public:
    FloraCombinedOption* flora_combined_option = nullptr;

    explicit ItemSeedRandom(FloraCombinedOption* option = nullptr) : flora_combined_option(option) {}

    bool is_active() const;
    bool is_discovered() const;
    bool IsActiveInWorld(WorldData* world) const;

    IdleAttribute* _cost_ia() const override;
    std::string GetName() const override;
    std::string GetDescription() const override;
    std::string GetSubText() const override;
    Sprite* GetIcon() const override;
    const Template* GetTemplateObject() const override;
    int GetRank() const override;
    FloraData* GetFlora() override;
    int GetCompostWeight() const override;
    LootTable* GetLootTable() const override;

    void Fields(FieldList& field) override;
};

// The seed of one plant. The catalogue makes them as they are asked for.
class ItemSeedSpecific : public ItemSeed {
public:
    FloraData* flora_data = nullptr;

    IdleAttribute* _cost_ia() const override;
    std::string GetName() const override;
    std::string GetDescription() const override;
    std::string GetKey() const override;
    Sprite* GetIcon() const override;
    Sprite* GetIconSecondary() const override;
    const Template* GetTemplateObject() const override;
    int GetRank() const override;
    FloraData* GetFlora() override { return flora_data; }
    int GetCompostWeight() const override;
    LootTable* GetLootTable() const override;

    void Fields(FieldList& field) override;
};

// A ripe plant that was dug up, to be planted elsewhere. The catalogue makes these too.
class ItemFlora : public Item, public IItemOrganic {
public:
    FloraData* flora_data = nullptr;

    IdleAttribute* _cost_ia() const override;
    std::string GetName() const override;
    std::string GetNameSimple() const override;
    std::string GetDescription() const override;
    std::string GetKey() const override;
    Sprite* GetIcon() const override;
    Sprite* GetIconSecondary() const override;
    const Template* GetTemplateObject() const override;
    int GetRank() const override;
    LootTable* compost_loot_table() const override;
    int weight() const override;

    void Fields(FieldList& field) override;
};

class ItemFloraTemplate : public Asset {
public:
    ItemFlora* template_item = nullptr;  // "template" in the designer's files

    ItemFlora* Get(FloraData* flora_data) const;

    void Fields(FieldList& field) override;
};

// Turns a random seed into the seed of one plant.
class ItemSeedIdentification : public Item {
public:
    ItemSeedRandom* random_seed = nullptr;

    std::string GetName() const override;
    std::string GetDescription() const override;
    Sprite* GetIcon() const override;

    void Fields(FieldList& field) override;
};

// --- What is used up

class ItemBoost : public Item {
public:
    Boost* boost = nullptr;

    std::string GetDescription() const override;

    void Fields(FieldList& field) override;
};

class ItemCurrency : public Item {
public:
    Currency* currency_to_award = nullptr;
    float amount_to_award = 0;

    std::string GetName() const override;

    void Fields(FieldList& field) override;
};

class ItemPackOfSeeds : public Item {
public:
    FloraCombinedOption* flora_combined_option = nullptr;

    void Fields(FieldList& field) override;
};

class ItemPackOfLoot : public Item {
public:
    Int2 range{};  // of draws, both ends included
    WorldContainer* _world_container = nullptr;
    OrderedMap<WorldData*, LootTable*> _loot_table_by_world;  // the first serves all worlds that have none

    std::string GetName() const override;
    Sprite* GetIconSecondary() const override;
    LootTable* GetLootTable() const;
    std::vector<Loot> GetLoot() const;

    void Fields(FieldList& field) override;
};
