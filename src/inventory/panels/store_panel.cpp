/*
 * Fills the store's shelf and the tester's shelf with pooled tiles. The store takes a space, deals
 * its slots out to tiles and then shows its canvas group, whose event before the change calls
 * SetActive to attach the listeners and open the bag. From then on a change in the wares deals the
 * slots out again, while a change of the amount or of the player's slots only refreshes the tiles.
 * A tap in the store raises an event for the dialog; on the tester's shelf it takes from the slot
 * at once.
 */
#include "inventory/panels/store_panel.h"

#include "framework/object_pools.h"
#include "inventory/items.h"
#include "inventory/items_reference.h"
#include "inventory/panels/inventory_panel.h"
#include "ui/lists/grid_resizers.h"
#include "ui/messages/rising_texts.h"
#include "ui/panels/panels.h"

void InventoryStorePanel::Started() {
    _count_to_purchase->SetValue(_default_count_to_purchase);
    _count_to_purchase->OnValueChanged.Add(this, &InventoryStorePanel::RefreshContents);
    _canvas_group_controller->OnBeforeSetActive.Add(this, &InventoryStorePanel::SetActive);
}

void InventoryStorePanel::ShowInventorySpace(InventorySpace& space) {
    // Lets go of the space shown before, while the pointer still leads to it. The new one is
    // attached by SetActive.
    UpdateListeners(false);
    _inventory_space = &space;
    UpdateContents();
    _canvas_group_controller->SetActive(true);
}

void InventoryStorePanel::HideInventorySpace() {
    _canvas_group_controller->SetActive(false);
}

void InventoryStorePanel::SetActive(bool active) {
    UpdateListeners(active);
    _active_slot_list.SetActive(active);
    if (active) {
        _player_inventory_panel->ShowSpace(*_shared_is_player->Value());
        _grid_content_resizer->Do(true);
    } else {
        _player_inventory_panel->Hide();
        _hide_npc_text_display_store->Raise(name());
        _hide_headshot_camera->Raise(name());
    }
}

void InventoryStorePanel::UpdateListeners(bool active) {
    if (!_inventory_space)
        return;
    ListenWhile(_inventory_space->on_item_added, active, this, &InventoryStorePanel::ShowInventoryChange);
    ListenWhile(_inventory_space->on_item_removed, active, this, &InventoryStorePanel::ShowInventoryChange);
    ListenWhile(_shared_is_player->Value()->on_slot_updated, active, this, &InventoryStorePanel::RefreshContents);
}

void InventoryStorePanel::UpdateContents() {
    SlotPanels& tiles = _active_slot_list;
    // Tiles are only added, up to the limit: with a limit of 6, a space of 4 slots takes 4 tiles
    // and a later one of 9 takes 2 more.
    while (tiles.size() < std::min(_inventory_space->slots.size(), size_t(_max_num_panels)))
        tiles.push_back(_object_pooler_ui->Get<InventorySlotPanel>());
    tiles.Fill(
        _inventory_space->slots, {this, &InventoryStorePanel::DoAction},
        [this](InventorySlot& slot) { return IsInteractable(slot); }, *this);
    UpdateLocks();
}

void InventoryStorePanel::RefreshContents() {
    _active_slot_list.UpdateContent();
    UpdateLocks();
    _active_slot_list.UpdateCost(_count_to_purchase->Value());
    // The amount may change while the store is hidden, so the tiles get the panel's state instead
    // of simply being woken.
    _active_slot_list.SetActive(_canvas_group_controller->is_active());
}

void InventoryStorePanel::UpdateLocks() {
    for (const auto& tile : _active_slot_list) {
        const Item& item = *tile->inventory_slot()->item;
        // The unlock condition stands first, so when neither is met, its reason is the one that
        // locks the tile.
        tile->UpdateUnlockConditions({item.unlock_condition, item.min_purchase_condition});
    }
}

void InventoryStorePanel::ShowInventoryChange(Item* item, int count) {
    _rising_text_display->ShowValueAndImage(count, item->GetIcon(), true);
    UpdateContents();
}

void InventoryStorePanel::DoAction(InventorySlot& slot) {
    _show_inventory_amount_selected_panel->Raise(
        name(),
        InventoryAmountSelectedData{_inventory_space, _shared_is_player->Value(), slot.shared_from_this(), true});
}

bool InventoryStorePanel::IsInteractable(InventorySlot& slot) {
    return slot.item->Enough(_count_to_purchase->Value());
}

// --- For testers

void ItemGranterPanel::SetActive(bool active) {
    _canvas_group_controller->SetActive(active);
    UpdateContents();
    // Filling wakes the tiles, also when the shelf is being hidden, so their state has to be set
    // afterwards.
    _active_slot_list.SetActive(active);
    if (!active)
        return;
    _show_inventory_panel_player->Raise(name());
    _grid_content_resizer->Do(true);
}

// Makes new slots of 99 at each call, so amounts taken earlier are back after the next
// UpdateContents. Null entries and types off the whitelist are skipped.
InventorySlots ItemGranterPanel::GetItems() const {
    InventorySlots slots;
    for (Item* item : _valid_items_reference->GetList())
        if (item && std::count(_whitelist.begin(), _whitelist.end(), item->type))
            slots.push_back(std::make_shared<InventorySlot>(item, 99, true, true));
    return slots;
}

void ItemGranterPanel::UpdateContents() {
    const InventorySlots slots = GetItems();
    if (_active_slot_list.empty())
        while (_active_slot_list.size() < slots.size())
            _active_slot_list.push_back(_object_pooler_ui->Get<InventorySlotPanel>());
    _active_slot_list.Fill(
        slots, {this, &ItemGranterPanel::DoAction}, [this](InventorySlot& slot) { return IsInteractable(slot); },
        *this);
}

void ItemGranterPanel::RefreshContents() {
    _active_slot_list.UpdateContent();
    _active_slot_list.UpdateCost(_count_to_purchase->Value());
}

void ItemGranterPanel::DoAction(InventorySlot& slot) {
    const int count = _count_to_purchase->Value();
    slot.Remove(count);
    _handle_item_purchased->Raise(name(), ItemCount{slot.item, count});
    RefreshContents();
}
