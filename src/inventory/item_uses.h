// What using an item does, and where it can be done. Most uses only ask for it on a channel; workers do the rest.
//
// A use never pays and never takes the item out of its slot: InventorySlot::Use does. The target is what the player has
// tapped in the garden, or none.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "inventory/items.h"

class GameEvent;
class GameEventData;
class GameEventString;
class NodeController;
class NodeType;
class SharedInventorySpace;
class Tiles;

// A family of uses. The ring around a tapped thing offers the items of one family.
class ItemUseType : public Asset {
public:
    std::string key;

    void Fields(FieldList& field) override;
};

class ItemUse : public Asset {
public:
    int count_to_use = 0;  // what a use takes out of the slot
    std::string key;
    ItemUseType* type = nullptr;

    virtual void Use(Item& item, SceneObject* game_object);
    virtual void UseTimes(Item& item, SceneObject* game_object, int times);
    // Asked at the tap.
    virtual bool CanUse(const Item&, SceneObject*) const { return true; }
    // Tells the player why it can't: as a rule, the bag has no room for what comes of it.
    virtual void TellWhyNot(const Item& item, const InventorySpace& bag) const;
    // Whether a tile offers it.
    virtual bool IsInteractable(const InventorySlot&, SceneObject*) const { return false; }

    void Fields(FieldList& field) override;
};

// --- On something in the garden

class ItemUseOnTarget : public ItemUse {
public:
    GameEvent* _deselect_tile = nullptr;

    void Use(Item& item, SceneObject* game_object) final;
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

    void Fields(FieldList& field) override;

protected:
    virtual void UseOn(Item& item, SceneObject& target) = 0;
    void Deselect();
};

class ItemUseTill : public ItemUseOnTarget {
public:
    GameEventData* _spawn_tilled_plot = nullptr;
    Tiles* _valid_placement_tiles = nullptr;
    bool _undo_action = false;  // it untills

    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

    void Fields(FieldList& field) override;

protected:
    void UseOn(Item& item, SceneObject& target) override;
};

class ItemUseSeed : public ItemUseOnTarget {
public:
    GameEventData* _spawn_seed = nullptr;

    void Fields(FieldList& field) override;

protected:
    void UseOn(Item& item, SceneObject& target) override;
};

class ItemUseRandomSeed : public ItemUseOnTarget {
public:
    GameEventData* _spawn_seed = nullptr;
    GameEventString* _item_use_random_seed_string = nullptr;

    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

    void Fields(FieldList& field) override;

protected:
    void UseOn(Item& item, SceneObject& target) override;
};

class ItemUseReplantFlora : public ItemUseOnTarget {
public:
    GameEventData* _spawn_matured_flora = nullptr;

    void Fields(FieldList& field) override;

protected:
    void UseOn(Item& item, SceneObject& target) override;
};

// These three take back what no worker has done yet.
class ItemUseTillQueueUndo : public ItemUseOnTarget {
public:
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

protected:
    void UseOn(Item& item, SceneObject& target) override;
};

class ItemUseSeedQueueUndo : public ItemUseOnTarget {
public:
    bool CanUse(const Item& item, SceneObject* game_object) const override;
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

protected:
    void UseOn(Item& item, SceneObject& target) override;
};

class ItemUseReplantFloraUndo : public ItemUseOnTarget {
public:
    bool CanUse(const Item& item, SceneObject* game_object) const override;
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

protected:
    void UseOn(Item& item, SceneObject& target) override;
};

// On a tree or a rock of one kind.
class ItemUseOnNode : public ItemUseOnTarget {
public:
    GameEventData* _harvest_node = nullptr;
    NodeType* _node_type = nullptr;

    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

    void Fields(FieldList& field) override;

protected:
    void UseOn(Item& item, SceneObject& target) final;
    virtual void Harvest(NodeController& node) = 0;
};

class ItemUseChop : public ItemUseOnNode {
protected:
    void Harvest(NodeController& node) override;
};

class ItemUseMine : public ItemUseOnNode {
protected:
    void Harvest(NodeController& node) override;
};

// --- Out of the bag, or at the store

class ItemUseRandomSeedIdentify : public ItemUse {
public:
    SharedInventorySpace* _shared_is = nullptr;

    void Use(Item& item, SceneObject* game_object) override;
    bool CanUse(const Item& item, SceneObject* game_object) const override;
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

    void Fields(FieldList& field) override;
};

// The player keeps a tonic that would be wasted.
class ItemUseBoost : public ItemUse {
public:
    GameEventString* _boost_interaction = nullptr;

    void Use(Item& item, SceneObject* game_object) override;
    bool CanUse(const Item& item, SceneObject* game_object) const override;
    void TellWhyNot(const Item& item, const InventorySpace& bag) const override;
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

    void Fields(FieldList& field) override;
};

// Of an ItemCurrency.
class ItemUseAward : public ItemUse {
public:
    bool ignore_max_capacity = false;

    bool CanUse(const Item& item, SceneObject* game_object) const override;
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

    void Fields(FieldList& field) override;
};

class ItemUseCurrency : public ItemUseAward {
public:
    void Use(Item& item, SceneObject* game_object) override { UseTimes(item, game_object, 1); }
    void UseTimes(Item& item, SceneObject* game_object, int times) override;
};

// The item's amount is a share of the currency's cap.
class ItemUseCurrencyMaxCapacity : public ItemUseAward {
public:
    void Use(Item& item, SceneObject* game_object) override;
};

class ItemUseExpand : public ItemUse {
public:
    SharedInventorySpace* _shared_is = nullptr;

    void Use(Item& item, SceneObject* game_object) override;
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;

    void Fields(FieldList& field) override;
};

class ItemUsePackOfItems : public ItemUse {
public:
    int _num_to_generate_on_use = 1;
    std::vector<Item*> _valid_items;
    SharedInventorySpace* _shared_is = nullptr;
    GameEvent* _on_use = nullptr;

    void Use(Item& item, SceneObject* game_object) override;
    bool CanUse(const Item& item, SceneObject* game_object) const override;
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;
    // One draw, for the bag.
    virtual std::optional<ItemCount> GetItem(Item& item);

    void Fields(FieldList& field) override;
};

class ItemUsePackOfSeeds : public ItemUsePackOfItems {
public:
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;
    std::optional<ItemCount> GetItem(Item& item) override;
};

// What doesn't fit into the bag drops at the house.
class ItemUsePackOfLoot : public ItemUsePackOfItems {
public:
    GameEventData* _spawn_loot_at_base = nullptr;
    TranslationData* _td_menu_title_inventory = nullptr;
    TranslationData* _td_out_of_space = nullptr;
    TranslationData* _td_loot_dropped = nullptr;

    bool CanUse(const Item&, SceneObject*) const override { return true; }
    bool IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const override;
    std::optional<ItemCount> GetItem(Item& item) override;

    void Fields(FieldList& field) override;
};
