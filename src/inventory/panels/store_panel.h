// The store's shelf, with the bag below it, and the tester's shelf, on which everything is free.
#pragma once

#include "inventory/panels/slot_panel.h"

class CanvasGroupController;
class GameEvent;
class GridContentResizer;
class InventoryPanel;
class ObjectPoolerUI;
class RisingTextDisplay;

// A tap on a ware asks for the amount; that dialog does the buying.
class InventoryStorePanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<ObjectPoolerUI> _object_pooler_ui;
    int _max_num_panels = 6;
    SharedInt* _count_to_purchase = nullptr;  // prices are shown for so many
    // Written into the shared amount once, in Started.
    int _default_count_to_purchase = 1;
    GameEventData* _show_inventory_amount_selected_panel = nullptr;
    Ref<RisingTextDisplay> _rising_text_display;
    Ref<InventoryPanel> _player_inventory_panel;
    GameEvent* _hide_npc_text_display_store = nullptr;
    GameEvent* _hide_headshot_camera = nullptr;
    Ref<GridContentResizer> _grid_content_resizer;
    SharedInventorySpace* _shared_is_player = nullptr;
    NEEDS(_canvas_group_controller, _object_pooler_ui, _count_to_purchase, _show_inventory_amount_selected_panel,
          _rising_text_display, _player_inventory_panel, _hide_npc_text_display_store, _hide_headshot_camera,
          _grid_content_resizer, _shared_is_player);

    // Keeps a bare pointer to the space, which must therefore live until another is shown or this
    // panel is gone.
    void ShowInventorySpace(InventorySpace& space);
    void HideInventorySpace();
    // As its panel shows and hides.
    void SetActive(bool active);
    // Needs a space. Deals the slots out to the tiles anew, while RefreshContents only has the
    // tiles read again the slots they already hold.
    void UpdateContents();
    void RefreshContents();
    // Serves additions and removals alike, so the wares are dealt out again after either.
    void ShowInventoryChange(Item* item, int count);
    const SlotPanels& tiles() const { return _active_slot_list; }

    // The slot has to be owned by a shared pointer, because the event's data takes a share in it.
    void DoAction(InventorySlot& slot);
    bool IsInteractable(InventorySlot& slot);

protected:
    void Started() override;

private:
    void UpdateListeners(bool active);
    void UpdateLocks();

    SlotPanels _active_slot_list;
    // Null until the first ShowInventorySpace, and kept after hiding, so that the listeners can
    // still be taken off.
    InventorySpace* _inventory_space = nullptr;
};

// Makes its own slots from a list of items rather than showing a space. A tap lowers the slot's
// count and raises an event with the item and the amount.
class ItemGranterPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<ObjectPoolerUI> _object_pooler_ui;
    GameEventData* _handle_item_purchased = nullptr;
    GameEvent* _show_inventory_panel_player = nullptr;
    SharedInt* _count_to_purchase = nullptr;
    ItemsReference* _valid_items_reference = nullptr;
    Ref<GridContentResizer> _grid_content_resizer;
    // Compared by address. While it is empty, the shelf has no slots.
    std::vector<ItemType*> _whitelist;
    NEEDS(_canvas_group_controller, _object_pooler_ui, _handle_item_purchased, _show_inventory_panel_player,
          _count_to_purchase, _valid_items_reference, _grid_content_resizer);

    void SetActive(bool active);
    InventorySlots GetItems() const;
    void UpdateContents();
    void RefreshContents();
    const SlotPanels& tiles() const { return _active_slot_list; }

    void DoAction(InventorySlot& slot);
    bool IsInteractable(InventorySlot&) { return true; }

private:
    SlotPanels _active_slot_list;
};
