// Plays in the garden, with an eye on the bag.
#pragma once

#include "economy/currency.h"
#include "flora/kinds/catalogue.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "inventory/items_reference.h"
#include "inventory/panels/inventory_panel.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/inventory.h"
#include "support/garden_test.h"

// Gives the inventory tests short ways to stock the player's bag, open the bag or the store, and
// read the contents back as text. The helpers fetch the bag from its shared variable on each call,
// so they follow it if another is put there.
class InventoryTest : public GardenTest {
protected:
    static InventorySpace& Bag() { return *player_inventory->Value(); }
    static Item* ItemCalled(const std::string& key) { return items_reference->Get(key); }
    // Add must return 0. A failure here ends this helper, not the test that called it.
    static void Give(const std::string& key, int count) { ASSERT_EQ(Bag().Add(ItemCalled(key), count), 0); }
    // All slots but so many.
    static void FillBag(int free_slots = 0) {
        // Twenty is a full flask stack. With free_slots at 1 it goes on while two slots are empty.
        while (Bag().HasEnoughEmptySlots(free_slots + 1))
            Give("flask", 20);
    }
    static void Discover(const std::string& kind) { Kind(kind)->Discover(true); }

    // "flask 20, -, gift 1, (gift 2)": in brackets beyond its size, and without the empty slots at its end.
    static std::string Contents(const InventorySpace& space = Bag()) {
        std::string text;
        for (const auto& slot : space.slots) {
            std::string one = space.IsSlotEmpty(*slot) ? "-" : Format("{0} {1}", slot->item->GetKey(), slot->count);
            text += ", " + (slot->is_temp ? "(" + one + ")" : one);
        }
        // ", gift 1, -, -" becomes ", gift 1", and the last line cuts the leading comma. An empty
        // bag ends as empty text, from which substr(2) would throw.
        while (text.ends_with(", -"))
            text.resize(text.size() - 3);
        return text.empty() ? text : text.substr(2);
    }

    void OpenBag() { Use("Menu/td_bag"); }
    void OpenStore() {
        show_inventory_panel_store->Raise("test", store_inventory->Value());
        Play(0.4);
    }
    InventorySlotPanel& BagTile(int index) { return *Find<InventoryPanel>("Panels/td_bag").tiles().at(size_t(index)); }
};
