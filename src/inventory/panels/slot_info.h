// The card that tells what an item is, above the tile that was tapped.
#pragma once

#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/core/payload.h"

class CanvasGroupController;
class InventorySlotPanel;
class Item;

class ItemEntry : public Component {
public:
    Ref<Label> _name_text, _description_text;
    Ref<Image> _icon;
    NEEDS(_name_text, _description_text, _icon);

    void Setup(Item* item) { _item = item; }
    void UpdateContents();
    void SetActive(bool) {}

private:
    Item* _item = nullptr;
};

class InventorySlotInfoPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Rectangle> _rect_transform;  // hangs at the lower edge of the screen
    Ref<ItemEntry> _item_entry;
    NEEDS(_canvas_group_controller, _rect_transform, _item_entry);

    // An InventorySlotPanel.
    void ShowPanel(const Payload& tile);

private:
    Ref<InventorySlotPanel> _inventory_slot_panel;
};
