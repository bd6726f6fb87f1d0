// The bag, the store, and loot.
#pragma once

#include "scenes/shared_assets.h"

// --- Items

CHANNEL(GameEventData, show_contextual_ring);                            // InventoryContextualItem
CHANNEL(GameEventData, show_inventory_panel_contextual_with_item_type);  // InventoryContextualItem
CHANNEL(GameEventData, show_inventory_contextual_panel);                 // ItemType
CHANNEL(GameEventData, show_contextual_panel_for_compost);               // InventoryContextualPanelData
CHANNEL(GameEventData, show_inventory_panel_for_deposit);  // a space, an action for its slots, and their test
CHANNEL(GameEventData, show_inventory_panel_player_data);  // InventorySpace
CHANNEL(GameEvent, show_inventory_panel_player);
CHANNEL(GameEvent, hide_inventory_panel_player);
CHANNEL(GameEventData, show_inventory_panel_store);  // InventorySpace
CHANNEL(GameEvent, refresh_inventory_panel_store);
CHANNEL(GameEventData, show_inventory_amount_selected_panel);  // InventoryAmountSelectedData
CHANNEL(GameEventData, show_slot_info_panel);                  // InventorySlotPanel
CHANNEL(GameEventData, handle_item_purchased);                 // Item and count
NOTICE(GameEventString, item_purchased_analytics);
NOTICE(GameEventString, item_use_random_seed_string);
ASSET(ExecutionState, es_inventory);

// --- Loot

CHANNEL(GameEventData, spawn_loot);          // Loot, position and delay
CHANNEL(GameEventData, spawn_loot_at_base);  // Loot and delay
CHANNEL(GameEventData, loot_tapped);         // LootController
CHANNEL(GameEventData, collect_loot);        // LootController
NOTICE(GameEvent, loot_collected);
NOTICE(GameEventString, loot_collected_string);
NOTICE(GameEvent, loot_loaded);
