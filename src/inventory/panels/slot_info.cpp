/*
 * Fills the item card and places it above the tapped tile. The entry gets its texts first, because
 * the card's height, and so its highest allowed place, is known only after the layout has run.
 */
#include "inventory/panels/slot_info.h"

#include "engine/canvas/layout.h"
#include "inventory/items.h"
#include "inventory/panels/slot_panel.h"
#include "ui/panels/panels.h"

void ItemEntry::UpdateContents() {
    _name_text->SetText(_item->GetName());
    _description_text->SetText(_item->GetDescription());
    _icon->SetSprite(_item->GetIcon());
}

void InventorySlotInfoPanel::ShowPanel(const Payload& tile) {
    auto* panel = tile.As<InventorySlotPanel>();
    if (!panel)
        return;
    _canvas_group_controller->SetActive(true);
    _inventory_slot_panel = panel;
    _item_entry->Setup(panel->inventory_slot()->item);
    _item_entry->UpdateContents();

    Layout::UpdateAll();  // it is as high as its text
    Rectangle& card = *_rect_transform;
    float above_tile = panel->object().position().y / ScreenCanvas::PixelsPerUnit() + panel->rectangle().height();
    // With a parent 1000 high, a card 300 high and a pivot of 0, this is 700.
    float highest = card.parent()->height() - (1 - card.pivot().y) * card.height();
    card.SetAnchoredPosition({card.anchored_position().x, std::min(above_tile, highest)});
}
