/*
 * Puts an inventory space into play when the execution state starts, and gives items away when
 * channels are raised. InventoryManager publishes its space as a shared value and from then on
 * works on whatever that value holds, so adding, removing, saving and showing need Load to have
 * run. ItemGranter adds to a shared space in two ways: its listeners grant at once, while
 * HandleItemGrant asks for room first.
 */
#include "inventory/inventory_managers.h"

#include "framework/event_listeners.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "persistence/execution_states.h"
#include "ui/messages/reward_alerts.h"
#include "ui/texts/translations.h"

void InventoryManager::Created() {
    // Load is virtual, so a manager by world gets its own version called through this same
    // callback.
    _execution_state->HasStarted(name(), {this, &InventoryManager::Load});
}

InventorySpace* InventoryManager::GetInventorySpace() const {
    // Reads the shared value and not _inventory_space, which the by-world Load leaves aside.
    return _shared_inventory_space->Value();
}

void InventoryManager::PutIntoPlay(InventorySpace* space) {
    // Published before loading, so whoever reads the shared value during the load already finds
    // this space.
    _shared_inventory_space->SetValue(space);
    space->Load(0, false);
}

void InventoryManager::Show() {
    Log::Warning(name() + " Not Implemented", this);
}

void InventoryManager::AddToInventory(const Payload& item_count) {
    // A payload that holds no ItemCount is ignored.
    if (const auto* wanted = item_count.As<ItemCount>())
        GetInventorySpace()->Add(wanted->item, wanted->count);
}

void InventoryManager::RemoveFromInventory(const Payload& item_count) {
    if (const auto* wanted = item_count.As<ItemCount>())
        GetInventorySpace()->Remove(wanted->item, wanted->count);
}

void InventoryManager::Save() {
    GetInventorySpace()->Save();
}

void InventoryManagerByWorld::Load() {
    // The world is looked up when loading runs, so the current one must be known by then.
    PutIntoPlay(_is_by_world->GetCurrWorldValue());
}

void InventoryManagerPlayer::Show() {
    _show_inventory_panel_player_data->Raise(name(), GetInventorySpace());
}

void InventoryManagerStore::Show() {
    _show_inventory_panel_store->Raise(name(), GetInventorySpace());
}

// --- Gifts

void ItemGrantGameEvent::Fields(FieldList& field) {
    field("game_event", game_event);
    field("item", item);
    field("count", count);
}

void ItemGrantGameEvents::Fields(FieldList& field) {
    field("list", list);
}

void ItemGrantCondition::Fields(FieldList& field) {
    field("items", items);
}

void ItemGrantConditions::Fields(FieldList& field) {
    field("list", list);
}

void ItemGranter::Started() {
    // The listeners are added while their object is inactive, and come alive together once all are
    // there.
    _game_event_listener->SetActive(false);
    for (const ItemGrantGameEvent* grant : _item_grant_game_events->list)
        CreateComponent(*_game_event_listener, grant->game_event, this, &ItemGranter::Grant, grant->item, grant->count);
    _game_event_listener->SetActive(true);
}

void ItemGranter::HandleItemGrant(const Payload& item_count) {
    const auto* wanted = item_count.As<ItemCount>();
    if (!wanted)
        return;
    if (_shared_is->Value()->HasSpaceFor(wanted->item, wanted->count))
        Grant(wanted->item, wanted->count);
    else
        ShowOutOfSpace(_td_menu_title_inventory, _td_out_of_space);
}

void ItemGranter::Grant(Item* item, int count) {
    _shared_is->Value()->Add(item, count);
    // The text isn't among the NEEDS, so an empty one stands in when it is missing. The item must
    // not be null, as its icon is shown.
    _show_notification->Raise(name(), RewardAlertInfo(TextOr(_td_lumen_harvested, ""), item->GetIcon(), {}, true));
}

ASSET_CLASS(ItemGrantCondition);
ASSET_CLASS(ItemGrantConditions);
ASSET_CLASS(ItemGrantGameEvent);
ASSET_CLASS(ItemGrantGameEvents);
