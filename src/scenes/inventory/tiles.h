// What slots look like, and a grid of them for whoever shows an inventory space.
//
//     InventoryPanel& heap = SlotTiles::AddSpace(card.New("Heap").Fill(28), panel, SlotTiles::kSmall);
//     heap.ShowSpace(*space);
#pragma once

#include "scenes/kit/menus.h"

class InventoryPanel;
class InventorySlotPanel;

namespace SlotTiles {

struct Kind {
    const Template& tile;
    Vec2 size;
};
// In a width of 1000 there are six, four and three in a row. The small ones have no names.
extern const Kind kSmall, kMedium, kLarge;
extern const Template kDisc;  // of the ring
Label& AddNameTag(Rectangle& disc, const Look::Words& name);

Menus::Cells AddGrid(Rectangle& place, const Kind& kind);
// It shows and hides this panel. Tiles can't be dragged, and there are no buttons, until somebody gives it them.
InventoryPanel& AddSpace(Rectangle& place, CanvasGroupController& panel, const Kind& kind);

}  // namespace SlotTiles
