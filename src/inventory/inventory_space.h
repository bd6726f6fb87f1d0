// Inventory spaces: the bag, the store's shelf, the tools, the trash, a compost's heap. Each is a row of slots, and
// each slot a stack of one item.
//
//     InventorySpace* bag = _shared_is->Value();
//     if (bag->HasSpaceFor(item, 3))
//         bag->Add(item, 3);
//
// Items of the same key count as the same, whichever object stands for them.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/per_world_assets.h"

class IdleAttribute;
class InventorySlotSortOption;
class Item;
class ItemsReference;
class ItemType;
class ItemUseType;
class SceneObject;
class TranslationData;
class UserDataWorldContainer;

// Spaces and the tiles that show them share their slots. A slot that runs empty may leave its space's row.
class InventorySlot : public std::enable_shared_from_this<InventorySlot> {
public:
    Item* item = nullptr;  // the catalogue's empty item in an empty slot
    int count = 0;
    bool unlimited = false;
    bool is_for_sale = false;
    Callback<Item*, int> on_item_added;
    Callback<Item*, int> on_item_removed;  // with a negative count
    bool is_temp = false;                  // beyond the space's size: shown, but not to be used

    InventorySlot() = default;
    InventorySlot(Item* item, int count, bool unlimited = false, bool is_for_sale = false)
        : item(item), count(count), unlimited(unlimited), is_for_sale(is_for_sale) {}

    int GetMaxQuantity() const;
    bool HasCapacity() const { return unlimited || count < GetMaxQuantity(); }
    bool Enough(int value) const { return unlimited || count >= value; }
    bool EnoughToUse() const;
    bool CanCombineWithSlot(const InventorySlot& from) const;
    bool CanUse(SceneObject* target) const;

    // Both give back the units that are left over.
    int Add(int value);
    int Remove(int value);
    void RemoveAll() { Remove(count); }
    void UpdateContents(Item* new_item, int new_count, bool silent);
    void CombineStack(InventorySlot& from);
    void SetTemporary(bool value) { is_temp = value; }
    // Pays what a use costs, uses the item, and takes it out.
    void Use(SceneObject* target);

    // ["hoe", 1, true]
    void Items(FieldList& field);
};

using InventorySlots = std::vector<std::shared_ptr<InventorySlot>>;

class InventorySpace : public StateDataAsset {
public:
    std::string key;  // of its slots in the world's save
    std::string display_name;
    TranslationData* _td_name = nullptr;
    InventorySlots slots;  // the regular ones, then the temporary ones
    int default_slots = 10;
    bool can_expand = false;
    bool show_expansion_slot = false;
    Action<Item*, int> on_item_added;
    Action<Item*, int> on_item_removed;  // with a negative count
    Action<> on_slot_updated;            // the row was sorted, or has grown
    Action<> on_item_changed;            // after every gain and loss
    bool is_store = false;
    bool is_trash = false;
    bool has_unlimited_space = false;
    ItemsReference* _valid_items_reference = nullptr;
    std::vector<InventorySlot> _default_items;
    UserDataWorldContainer* _user_data_world = nullptr;
    IdleAttribute* _expansion_slots_template = nullptr;  // each level is one more slot
    bool _save_inventory = false;
    bool _load_inventory = false;
    TranslationData* _td_menu_title_inventory = nullptr;
    TranslationData* _td_out_of_space = nullptr;

    // --- Loading and saving

    void Load(int min_level, bool load_expansion_slots);
    void LoadWithKey(const std::string& new_key, int level, bool load_expansion_slots);
    // Runs the action at once, or when saved slots have been loaded. Tells which.
    bool IsLoaded(Callback<> action);
    virtual void OnLoaded();
    // Every gain and loss does so by itself.
    void Save();

    // --- What it holds

    std::string GetName() const;
    Item* GetEmptyItem() const;
    Item* GetInventoryItem(const std::string& item_key) const;
    int CountOfItem(const Item* item) const;
    bool HasCountOfItem(const Item* item, int count) const { return CountOfItem(item) >= count; }
    int CountOfItemsInSlots() const;
    bool IsEmpty() const { return NumEmptySlots() == int(slots.size()); }
    bool IsSlotEmpty(const InventorySlot& slot) const { return slot.item == GetEmptyItem(); }
    bool HasTempSlots() const { return FirstTempSlot(); }
    InventorySlots GetSlotsOfType(const ItemType* type) const;
    InventorySlots GetSlotsOfType(const std::vector<ItemType*>& types) const;
    InventorySlots GetSlotsOfUseType(const ItemUseType* use_type) const;

    // --- What fits

    int MaxSlots() const;
    bool HasSlotCapacity() const { return NumEmptySlots() > 0; }
    bool HasEnoughEmptySlots(int number) const { return NumEmptySlots() >= number; }
    float GetCapacityAvailableExisting(const Item* item) const;
    float GetCapacityAvailableEmpty(const Item* item) const;
    float GetCapacityAvailable(const Item* item) const;
    bool HasSpaceFor(const Item* item, int count) const;
    // Errs on the large side.
    int NumNewSlotsRequired(const Item* item, int count) const;

    // --- Gains and losses. All give back the units that are left over: ask first, where none may get lost.

    int Add(Item* item, int count);
    // From the last stacks first.
    int Remove(const Item* item, int count, bool requires_all = false);
    int RemoveItemsFromSlot(InventorySlot& slot, int count, bool requires_all = false);
    // What its slots tell it.
    void ItemAdded(Item* item, int count);
    void ItemRemoved(Item* item, int count);

    // --- Growing

    IdleAttribute* expansion_slots() const { return _expansion_slots_template; }
    bool CanExpandInventorySlots() const;
    void ExpandInventorySlots();
    void ExpandInventorySlotsForce();
    void GenerateSlotsToMax();
    std::shared_ptr<InventorySlot> GetEmptySlot(bool is_temp);
    // The one that sells the next slot. It is only shown, and never in the row.
    std::shared_ptr<InventorySlot> GetExpansionSlot();

    // --- Order

    void SwapSlots(const InventorySlot& slot_1, const InventorySlot& slot_2);
    void InsertSlotAtPosition(const InventorySlot& slot, int position);
    void Sort(const InventorySlotSortOption& sort_option, bool ascending);
    void SortNonEmptySlotsLeft();
    void OnSlotUpdated() { on_slot_updated.Run(); }

    void ResetUnconditional() override;
    void ResetConditional() override {}
    void Fields(FieldList& field) override;

private:
    std::shared_ptr<InventorySlot> NewSlot(Item* item, int count, bool unlimited = false);
    void FillEmptySlots();
    void UpdateTempSlots(InventorySlot& slot);
    int NumEmptySlots() const;
    InventorySlot* FirstEmptySlot() const;
    InventorySlot* FirstTempSlot() const;
    InventorySlots::iterator PlaceOf(const InventorySlot& slot);

    bool _is_loaded = false;
    Action<> _on_loaded;
};

// The space that is in play as the bag, as the store, or as the tools.
class SharedInventorySpace : public Shared<InventorySpace*> {};
class InventorySpaceByWorld : public AssetByWorld<InventorySpace*> {};

// Says for a moment that something doesn't fit, and what more there is to say.
void ShowOutOfSpace(const TranslationData* title, const TranslationData* out_of_space, const std::string& more = {});
