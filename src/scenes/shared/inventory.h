// The bag, the store, and loot.
#pragma once

#include "scenes/shared_assets.h"

// --- Items

CHANNEL(GameEventData, show_contextual_ring);                            // InventoryContextualItem
// The type noted behind a channel is only a note: the macro gets no more than GameEventData and
// the name, so raiser and listener have to agree on it by themselves.
CHANNEL(GameEventData, show_inventory_panel_contextual_with_item_type);  // InventoryContextualItem
CHANNEL(GameEventData, show_inventory_contextual_panel);                 // ItemType
CHANNEL(GameEventData, show_contextual_panel_for_compost);               // InventoryContextualPanelData
CHANNEL(GameEventData, show_inventory_panel_for_deposit);                // InventoryCustomInteraction
CHANNEL(GameEventData, show_inventory_panel_player_data);                // InventorySpace
CHANNEL(GameEvent, show_inventory_panel_player);
CHANNEL(GameEvent, hide_inventory_panel_player);
CHANNEL(GameEventData, show_inventory_panel_store);  // InventorySpace
CHANNEL(GameEvent, refresh_inventory_panel_store);
CHANNEL(GameEventData, show_inventory_amount_selected_panel);  // InventoryAmountSelectedData
CHANNEL(GameEventData, show_slot_info_panel);                  // InventorySlotPanel
// Not of wares that are opened at once, as all are today: item_purchased_analytics tells of every purchase.
CHANNEL(GameEventData, handle_item_purchased);  // ItemCount
NOTICE(GameEventString, item_purchased_analytics);
NOTICE(GameEventString, item_use_random_seed_string);
ASSET(ExecutionState, es_inventory);
ASSET(ItemsReference, items_reference);
// Components that call it so get items_reference, as do those with the next name. Its own name,
// with or without an underscore, needs no FIELD line.
FIELD(_valid_items_reference, items_reference);
FIELD(_inventory_items_reference, items_reference);
ASSET(ItemsRuntimeFlora, items_runtime_flora);
ASSET(ItemGrantGameEvents, item_grant_game_events);
ASSET(ItemUseType, use_on_cell);
ASSET(ItemUseType, use_on_plot);
ASSET(ItemUseType, use_on_queued_plot);
ASSET(ItemUseType, use_on_seed);
ASSET(ItemUseType, use_on_queued_flora);
ASSET(ItemType, item_type_seed);
ASSET(ItemType, item_type_flora);
ASSET(ItemType, item_type_boost);
ASSET(ItemType, item_type_pack);
ASSET(ItemType, item_type_currency);

// --- The bag, the store and the tools

ASSET(SharedInventorySpace, player_inventory);
// The store and the tools are of the same class, so neither may claim this name as well:
// SharedAssets::Check would stop the start. A component that is to hold one of them as _shared_is
// must be given it by hand.
FIELD(_shared_is, player_inventory);
FIELD(_shared_is_player, player_inventory);
ASSET(SharedInventorySpace, store_inventory);
ASSET(SharedInventorySpace, tools_inventory);
FIELD(_shared_is_invisible, tools_inventory);
// Three of one class: a field gets one of them only when it is called just like it. Under a more
// general name it stays none until it is set by hand.
ASSET(InventorySpaceByWorld, bag_by_world);
ASSET(InventorySpaceByWorld, store_by_world);
ASSET(InventorySpaceByWorld, tools_by_world);
ASSET(InventorySpace, inventory_space_trash);
ASSET(IdleAttribute, bag_slots);
ASSET(InventorySlotSortOption, sort_slots_by_type);
ASSET(InventorySlotSortOption, sort_slots_by_name);
ASSET(InventorySlotSortOption, sort_slots_by_cost);
ASSET(SharedBool, player_inventory_movable);
ASSET(SharedBool, player_inventory_trashable);
ASSET(SharedBool, contextual_inventory_maximizable);
ASSET(SharedInt, amount_to_transfer);
ASSET(SharedInt, count_to_purchase);

// --- Loot

CHANNEL(GameEventData, spawn_loot);          // LootSpawnRequest
CHANNEL(GameEventData, spawn_loot_at_base);  // LootAtBaseRequest
CHANNEL(GameEventData, loot_tapped);         // LootController
CHANNEL(GameEventData, collect_loot);        // LootController
// The next one is a channel of another class, GameEventString. Each is created for itself, so
// raising this one does not raise the other.
NOTICE(GameEvent, loot_collected);
NOTICE(GameEventString, loot_collected_string);
NOTICE(GameEvent, loot_loaded);
ASSET(SharedVector3, house_loot_position);
ASSET(LootDatas, valid_loot_list);
ASSET(SharedLootControllers, shared_loot_controllers);
ASSET(SharedFloat, loot_collection_radius);
// Only pointers to a SharedFloat are filled under this name; a plain float called
// _collection_radius is left as it is.
FIELD(_collection_radius, loot_collection_radius);
