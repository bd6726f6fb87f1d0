// What others ask of the ring, the bag and the loot, on their channels.
#pragma once

#include <functional>
#include <vector>

#include "engine/core/action.h"
#include "engine/core/vectors.h"
#include "inventory/loot.h"

class InventorySlot;
class InventorySpace;
class ItemType;
class ItemUseType;
class SceneObject;

using SlotAction = Callback<InventorySlot&>;
using SlotTest = std::function<bool(InventorySlot&)>;

// show_contextual_ring: offer the items that can be used on a tapped thing.
struct InventoryContextualItem {
    ItemType* type = nullptr;
    ItemUseType* use_type = nullptr;  // counts where there is no type
    Ref<SceneObject> game_object;
    bool show_cost = false;
    std::function<bool()> can_use;  // the ring closes once this says no; not asked after the thing is gone

    InventoryContextualItem() = default;
    InventoryContextualItem(ItemType* type, Ref<SceneObject> target, bool show_cost)
        : type(type), game_object(target), show_cost(show_cost) {}
    InventoryContextualItem(ItemUseType* use_type, Ref<SceneObject> target, bool show_cost)
        : use_type(use_type), game_object(target), show_cost(show_cost) {}
};

// show_contextual_panel_for_compost: list the bag's items of these types, and do this with the one that is tapped.
struct InventoryContextualPanelData {
    SlotAction inventory_slot_action;
    SlotTest is_interactable;
    std::vector<ItemType*> valid_item_types;

    InventoryContextualPanelData() = default;
    InventoryContextualPanelData(SlotAction action, SlotTest test, std::vector<ItemType*> types)
        : inventory_slot_action(std::move(action)),
          is_interactable(std::move(test)),
          valid_item_types(std::move(types)) {}
    InventoryContextualPanelData(SlotAction action, SlotTest test, ItemType* type)
        : InventoryContextualPanelData(std::move(action), std::move(test), std::vector{type}) {}

    void Reset() { *this = {}; }
};

// show_inventory_panel_for_deposit: show a space, and do this with the slot that is tapped.
struct InventoryCustomInteraction {
    InventorySpace* inventory_space = nullptr;
    SlotAction action;
    SlotTest is_interactable;
};

// The same of the list, for the items of one type.
struct InventoryCustomInteractionOfType {
    InventorySpace* inventory_space = nullptr;
    SlotAction action;
    SlotTest is_interactable;
    ItemType* type = nullptr;
};

// show_inventory_amount_selected_panel: ask how many units of a slot to move or to buy, and do so.
struct InventoryAmountSelectedData {
    InventorySpace* is_from = nullptr;
    InventorySpace* is_to = nullptr;
    std::shared_ptr<InventorySlot> slot;  // slot.shared_from_this()
    bool is_for_sale = false;
    Callback<int, Item*> on_complete = {};
    std::function<int(Item*)> max_amount = {};  // a further cap
};

// spawn_loot
struct LootSpawnRequest {
    Loot loot;
    Vec3 position{0};
    float delay = 0;
};

// spawn_loot_at_base
struct LootAtBaseRequest {
    Loot loot;
    float delay = 0;
};
