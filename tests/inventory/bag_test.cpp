// The bag and the store, by taps.
#include "boosts/boost.h"
#include "economy/idle_attribute.h"
#include "inventory/inventory_test.h"
#include "inventory/panels/contextual_panels.h"
#include "inventory/panels/store_panel.h"
#include "scenes/inventory/tiles.h"
#include "scenes/kit/pieces.h"
#include "scenes/wiring.h"

namespace {

// The tests stock the bag, open a panel, tap or drag its tiles and compare the whole bag as one
// line of text from Contents. BagTile(n) shows slot n, so tile numbers and slot numbers can be
// used side by side. Throwing away, handing over and buying share one window that asks how many,
// and Amount reads the shared number behind it. Play between steps gives panels and moving tiles
// time to settle before they are read or tapped again.
struct BagTest : InventoryTest {
    int Amount() { return amount_to_transfer->Value(); }
};

TEST_F(BagTest, UsesWhatCanBeUsedAndExplainsTheRest) {
    Give("flask", 2);
    Give("tonic_lumen", 1);
    Give("seed_meadow_2", 4);
    OpenBag();
    const double light = lumen->Value;
    Use(BagTile(0));
    // A flask gives a quarter of the most that the player can hold.
    EXPECT_EQ(lumen->Value, light + lumen->max_value() / 4);
    Use(BagTile(1));
    EXPECT_TRUE(Assets::Get<Boost>("boost_lumen")->is_active_time());
    // The spent tonic leaves a gap and the seeds stay in the third slot, so the tile numbers below
    // still hold.
    EXPECT_EQ(Contents(), "flask 1, -, seed_meadow_2 4");
    EXPECT_EQ(Read(BagTile(0)), "Lumen flask; 1");

    // The tile of an empty slot has nothing to explain.
    Use(BagTile(1));
    EXPECT_FALSE(Sees("About an item/Card"));
    Use(BagTile(2));
    EXPECT_TRUE(Read("About an item/Card").starts_with("Lucky seed II; Tap a tilled plot"));
    Use(Vec2(20, 20));
    EXPECT_FALSE(Sees("About an item/Card"));
    EXPECT_EQ(Contents(), "flask 1, -, seed_meadow_2 4");
}

TEST_F(BagTest, ATonicSaysWhatItDoesAndIsKeptWhileItWouldBeWasted) {
    Give("tonic_lumen", 8);
    Give("tonic_compost", 1);
    OpenBag();
    Use(BagTile(0));
    EXPECT_EQ(Read("Tooltip"), "Bright hour; Plants in this world give twice the light.\n+ 5 min");
    // With the tap above this makes seven. Six tonics are drunk and the seventh is kept, so 8 - 6
    // = 2 are left at the end.
    for (int more = 0; more < 6; ++more)
        Use(BagTile(0));
    EXPECT_EQ(Read("Tooltip"), "Bright hour; No more time fits in.\nYou keep the tonic.");
    Use(BagTile(1));
    EXPECT_TRUE(Says("Tooltip", "Compost\nYou keep the tonic."));

    Use("td_bag/Tonics");
    // The list must refuse as the tile does; otherwise one tonic would be left and not two.
    Use("td_choose_item/Lumen tonic");
    EXPECT_EQ(Read("Tooltip"), "Bright hour; No more time fits in.\nYou keep the tonic.");
    EXPECT_EQ(Contents(), "tonic_lumen 2, tonic_compost 1");
}

TEST_F(BagTest, GrowsForGoldAndStaysSo) {
    // The first new slot costs 100 and leaves 129, one short of the 130 for the next, so the
    // second tap must change nothing.
    gold->Set(129 + 100);
    OpenBag();
    Use(BagTile(12));
    EXPECT_EQ(gold->Value, 129);
    EXPECT_TRUE(Read(BagTile(13)).starts_with("One more slot; 130"));
    Use(BagTile(13));
    EXPECT_EQ(gold->Value, 129);
    Restart();
    // The 12 slots at the start and the one bought, read again after the restart.
    EXPECT_EQ(Bag().slots.size(), 13u);
}

TEST_F(BagTest, IsTidiedByDragging) {
    Give("flask", 25);
    Give("gift", 1);
    Give("tonic_loot", 2);
    // 25 flasks lie as 20 and 5. Taking 2 from the full stack makes room for the merge further
    // down.
    Bag().RemoveItemsFromSlot(*Bag().slots[0], 2);
    OpenBag();
    // Before Tidy is tapped a drag moves nothing.
    DragOnto(BagTile(2), BagTile(0));
    EXPECT_EQ(Contents(), "flask 18, flask 5, gift 1, tonic_loot 2");

    Use("Tidy");
    Use(BagTile(0));  // uses nothing
    // One place to the left, onto the other flasks: 18 + 5 fills the first stack to 20 and leaves
    // 3.
    Drag(BagTile(1), {-220, 0});
    Play(0.3);
    EXPECT_EQ(Contents(), "flask 20, flask 3, gift 1, tonic_loot 2");
    // From the fourth place to the second. The tiles in between move up by one instead of trading
    // places with it.
    Drag(BagTile(3), {-560, 0});
    Play(0.3);
    EXPECT_EQ(Contents(), "flask 20, tonic_loot 2, flask 3, gift 1");
    EXPECT_EQ(Read(BagTile(1)), "Lucky tonic; 2");
    // The text comes from the slots, so the tiles' places on the screen are checked as well.
    EXPECT_LT(BagTile(1).object().position().x, BagTile(2).object().position().x);

    Use("td_bag/Direction");
    EXPECT_EQ(Contents(), "tonic_loot 2, flask 20, flask 3, gift 1");
    // Closing the bag ends the tidying. The tap after it drinks a tonic again, and 2 become 1.
    Use("Panels/td_bag/Close");
    OpenBag();
    Use(BagTile(0));  // it is no longer being tidied
    EXPECT_EQ(Contents(), "tonic_loot 1, flask 20, flask 3, gift 1");

    Use("td_bag/Direction");
    // The second tap on Direction must give another order. It is kept here as text because the
    // restart has to bring back the same one.
    const std::string sorted = Contents();
    EXPECT_FALSE(sorted.starts_with("tonic_loot 1, flask"));
    Restart();
    EXPECT_EQ(Contents(), sorted);
}

// Whichever finger lifts first, the tiles stand where the bag says.
TEST_F(BagTest, IsTidiedByOneFingerAtATime) {
    Give("flask", 1);
    Give("gift", 1);
    Give("tonic_loot", 2);
    OpenBag();
    Use("Tidy");
    for (const auto& [first, last] : {std::pair{1, 2}, {2, 1}}) {
        // The finger's number is also the tile's, so tiles 1 and 2 are both held before either is
        // let go.
        for (int finger : {1, 2}) {
            const Vec2 tile = BagTile(finger).object().position();
            Input::PointerDown(tile, finger);
            // A frame between press and move, so that the two are handled one after the other.
            RunFrame();
            Input::PointerMove(tile - Vec2(250, 0), finger);
            RunFrame();
        }
        for (int finger : {first, last}) {
            Input::PointerUp(finger);
            Play(0.3);
        }
        std::string shown;
        for (int tile : {0, 1, 2})
            shown += Read(BagTile(tile)) + ", ";
        std::string held;
        // Put together in the form that Read gives for a tile, name and count, so that the two
        // texts can be compared.
        for (int slot : {0, 1, 2})
            held += Bag().slots[size_t(slot)]->item->GetNameSimple() + "; " +
                    std::to_string(Bag().slots[size_t(slot)]->count) + ", ";
        EXPECT_EQ(shown, held) << first;
        for (int tile : {0, 1})
            EXPECT_LT(BagTile(tile).object().position().x, BagTile(tile + 1).object().position().x) << first;
    }
}

TEST_F(BagTest, ScrollsUnderADraggedTileAndSwapsTwo) {
    Bag().default_slots = 40;
    // The new size takes effect when the slots are made, so this follows the line above and comes
    // before the bag is opened. Forty slots are more than the panel shows at once, which gives it
    // something to scroll.
    Bag().GenerateSlotsToMax();
    Give("flask", 1);
    Give("gift", 1);
    OpenBag();
    auto& bag = Find<InventoryPanel>("Panels/td_bag");
    // The tile is given its drop handler by hand, and the swap is then called directly, without
    // any finger.
    BagTile(0).EnableDragDrop({&bag, &InventoryPanel::SwapInventorySlots}, bag._placeholder_object);
    BagTile(0).SwapInventorySlots(BagTile(1));
    EXPECT_EQ(Contents(), "gift 1, flask 1");
    EXPECT_EQ(Read(BagTile(1)), "Lumen flask; 1");

    Use("Tidy");
    const float top = BagTile(0).object().position().y;
    // Takes the tile down to a height of about 100, near the lower edge, where the list scrolls
    // under it. The first tile must therefore rise by more than 100.
    Drag(BagTile(1), {0, 100 - top});
    Play(0.3);
    EXPECT_GT(BagTile(0).object().position().y, top + 100);
    // Slot 1 stays behind empty and the flask lies further down, so this drop traded places with
    // an empty slot.
    EXPECT_TRUE(Contents().starts_with("gift 1, -, ") && Contents().ends_with("flask 1")) << Contents();
}

TEST_F(BagTest, ThrowsAwayAsManyAsThePlayerSays) {
    Give("flask", 28);
    OpenBag();
    Use("Tidy");
    Use("Card/Trash");
    // While things are being thrown away, tiles can't be dragged.
    EXPECT_FALSE(player_inventory_movable->Value());
    Use(BagTile(1));
    // 28 flasks lie as 20 and 8. The window starts with the whole of the tapped stack.
    EXPECT_EQ(Amount(), 8);
    Use("td_how_many/More");  // the other stack doesn't count
    EXPECT_TRUE(Sees("Too many"));
    EXPECT_NE(WhyNot("td_how_many/Confirm"), "");

    // 50 is cut down to the 8 that are there, and a lone minus counts as 0. The 3 has to come
    // last, because it is the amount confirmed below: 8 - 3 = 5.
    for (auto [typed, amount] : {std::pair{"50", 8}, {"-", 0}, {"3", 3}}) {
        Tap("td_how_many/Number");
        Type(typed);
        Press(Key::kEnter);
        EXPECT_EQ(Amount(), amount) << typed;
    }
    Use("td_how_many/Confirm");
    EXPECT_EQ(Contents(), "flask 20, flask 5");
    EXPECT_FALSE(Sees("td_how_many/Confirm"));
    EXPECT_TRUE(Sees(BagTile(0)));
}

TEST_F(BagTest, HandsOverWhatAnotherScreenAsksFor) {
    // A second space made from the bag's asset, loaded under its own key so that it has contents
    // of its own.
    InventorySpace& heap = *Assets::Copy(&Bag(), "heap");
    heap.LoadWithKey("heap", 0, false);
    int given = 0;
    // Both screens below share this. It opens the window for the tapped slot, adds what was handed
    // over to given, and allows at most 4 at a time.
    auto hand_over = [&](InventorySlot& slot) {
        show_inventory_amount_selected_panel->Raise(
            "test", InventoryAmountSelectedData{&Bag(), &heap, slot.shared_from_this(), false,
                                                [&](int count, Item*) { given += count; }, [](Item*) { return 4; }});
    };
    auto any = [](InventorySlot& slot) { return slot.count > 0; };
    Give("flask", 1);
    Give("seed_meadow_2", 6);

    show_inventory_panel_for_deposit->Raise("test", InventoryCustomInteraction{&Bag(), hand_over, any});
    Play(0.4);
    // The taps switch between the modes and end with Trash switched off again, so the next tap on
    // a tile hands over and throws nothing away.
    for (const char* mode : {"Tidy", "Card/Trash", "Tidy", "Card/Trash", "Card/Trash"})
        Use(mode);
    Use(BagTile(1));
    Use("td_how_many/Confirm");
    EXPECT_FALSE(Sees(BagTile(1)));
    // Of 6 seeds the limit lets 4 through. The other 2 stay in the bag for the compost.
    EXPECT_EQ(Contents(heap), "seed_meadow_2 4");

    show_contextual_panel_for_compost->Raise("test", InventoryContextualPanelData(hand_over, any, item_type_seed));
    Play(0.4);
    // The list was asked for seeds, so the flask is left out although the condition would accept
    // it.
    EXPECT_FALSE(Sees("td_choose_item/Lumen flask"));
    Use("td_choose_item/Lucky seed II");
    Use("td_how_many/Confirm");
    // 4 from the deposit and the last 2 here; the limit of 4 no longer matters.
    EXPECT_EQ(given, 6);
    EXPECT_EQ(Contents(), "flask 1");
}

TEST_F(BagTest, TheStoreSellsWhatIsUnlockedAndPaid) {
    gold->Set(350);
    OpenStore();
    InventorySlotPanel& packet = *Find<InventoryStorePanel>("Sheets/Store").tiles().at(0);
    // While its kind is undiscovered, a tap explains the packet instead of selling it.
    Use(packet);
    EXPECT_TRUE(Sees("About an item/Card"));
    Use(Vec2(20, 20));
    Discover("tulip_2");  // by a merge that began before
    // The store stays open during the discovery, so it needs time to notice and unlock the packet.
    Play(1.1);
    EXPECT_TRUE(Says(packet, "4 lucky seeds of rank 2"));
    Use(packet);
    EXPECT_EQ(Amount(), 1) << "one tap must not spend all that he has";
    Use("td_how_many/More");
    Use("td_how_many/Confirm");
    // Two packets at 100 each leave 150 of the 350, and bring 2 x 4 seeds.
    EXPECT_EQ(gold->Value, 150);
    EXPECT_EQ(Contents(), "seed_meadow_2 8");
    // The amount still stands at 2, which would cost 200, and 150 are left. Least takes it back to
    // 1.
    EXPECT_NE(WhyNot("td_how_many/Confirm"), "");
    Use("td_how_many/Least");
    Use("td_how_many/Confirm");
    EXPECT_EQ(gold->Value, 50);
    EXPECT_EQ(Contents(), "seed_meadow_2 12");

    // The packet itself needs no room.
    FillBag();
    gold->Set(200);
    // 200 gold pays for two packets, and the stack of 12 has room for just those 8 seeds, so it
    // ends at a full 20 although no slot is free.
    Use("td_how_many/Most");
    Use("td_how_many/Confirm");
    EXPECT_EQ(Bag().CountOfItem(ItemCalled("seed_meadow_2")), 20);
}

// A flat price with a fraction is tested at that fraction, and charged in full.
TEST_F(BagTest, TheStoreHandsNothingOverUnpaid) {
    Item* flask = ItemCalled("flask");
    flask->currency = gold;
    flask->cost = 100;
    flask->use_fraction_of_cost_ia = true;
    // 60 gold passes the test at 100 x 0.5 = 50 but can't pay the 100, so the refusal has to come
    // from the payment itself.
    flask->fraction_of_cost_ia = 0.5f;
    InventorySlot& ware = *store_inventory->Value()->slots[5];
    ware.UpdateContents(flask, 2, true);
    // The slot holds 2 and can run out, which the last check needs.
    ware.unlimited = false;
    gold->Set(60);
    const double light = lumen->Value;
    OpenStore();
    // Gold comes second and its window is left open, because the confirmations below are made in
    // it.
    for (Currency* money : std::initializer_list<Currency*>{boost_gems, gold}) {
        flask->currency = money;
        Use("Shelf/Lumen flask");
        EXPECT_EQ(Sees("td_how_many/Owned gems"), money == boost_gems);
        if (money == boost_gems)
            Use("td_how_many/Close");
    }
    // Neither way may give anything: the flask drunk at once would add light, the one put away
    // would show in the bag. False comes last, so the paid flasks further down go into the bag.
    for (bool used_at_once : {true, false}) {
        flask->use_on_purchase = used_at_once;
        Use("td_how_many/Confirm");
    }
    EXPECT_EQ(Contents(), "");
    EXPECT_EQ(lumen->Value, light);

    gold->Set(200);
    // Both limits meet here: 2 are in stock, and 200 gold pays for 2.
    Use("td_how_many/Most");
    Use("td_how_many/Confirm");
    EXPECT_EQ(Contents(), "flask 2");
    EXPECT_TRUE(store_inventory->Value()->IsSlotEmpty(ware));
}

TEST_F(BagTest, AWindowFollowsItsLayoutAndGrowsUpwards) {
    SceneObject& asleep = SceneObject::New("Window");
    // Kept inactive until the fields below are set, so the panel doesn't start without its grid
    // and its switches.
    asleep.SetActive(false);
    Rectangle& place = ScreenCanvas::New("Screen", &asleep).New("Place").AlongBottom(600);
    InventoryPanel& window = SlotTiles::AddSpace(place, Pieces::Panel(place), SlotTiles::kSmall);
    auto* layout = Assets::Create<SharedInt>("layout");
    auto three_of = [](const SlotTiles::Kind& kind) {
        return DynamicFlexibleGridData{"", &kind.tile, FlexibleGridLayout::FixedColumns, 1, 3, kind.size};
    };
    // The shared number picks the layout by its place in this list: 0 is the small tiles, 1 the
    // medium ones.
    Menus::SwitchableCells cells = Menus::AddSwitchableCells(
        place.New("Layouts"), layout, save_persistent, {three_of(SlotTiles::kSmall), three_of(SlotTiles::kMedium)});
    window._dynamic_grid_controller = cells.grid;
    window._grid_content_resizer = cells.resizer;
    window._content = cells.resizer.rectangle();
    window._player_inventory_maximizable = Assets::Create<SharedBool>("large");
    window._use_dynamic_grid = window._allow_maximize = window._maximize_is_dynamic = true;
    window._dynamic_size_has_max = true;
    asleep.SetActive(true);
    Play(0.2);

    auto tiles_of = [&](const SlotTiles::Kind& kind) {
        // Tiles are told apart by the template they were made from.
        return std::ranges::count(place.object().GetAllBelow<InventorySlotPanel>(), &kind.tile,
                                  [](InventorySlotPanel* tile) { return tile->object().made_from(); });
    };
    window.ShowSpace(Bag());
    layout->SetValue(1);
    // The bag's 12 slots and one more tile, which offers the next slot for gold.
    EXPECT_EQ(tiles_of(SlotTiles::kMedium), 13);
    window._player_inventory_maximizable->SetValue(true);
    EXPECT_EQ(place.height(), 800);
    // The middle goes to half of the new height, so the lower edge stays where it was and the
    // window grows upwards.
    EXPECT_EQ(place.anchored_position().y, 400);

    window.Hide();
    // Changed while the window is hidden. Showing it must build the new tiles and leave none of
    // the old.
    layout->SetValue(0);
    window.Show();
    EXPECT_EQ(tiles_of(SlotTiles::kMedium), 0);
    EXPECT_EQ(tiles_of(SlotTiles::kSmall), 13);
    Destroy(&asleep);
}

TEST_F(BagTest, TheListCanComeUpNearTheFinger) {
    auto& list = Find<InventoryContextualPanel>("Items to choose from");
    // A fixed size, since the places expected below depend on it.
    list._rect_transform->SetSize({300, 400});
    // Fingers at the left and right edges of the screen, one high up and one at the bottom, so the
    // list has to find room in both directions.
    for (auto [finger, place] : {std::pair<Vec2, Vec2>{{0, 1900}, {300, 1067.2f}}, {{1080, 0}, {822, 192}}}) {
        list._input_mouse_down_screen_position->SetValue(Vec3(finger, 0));
        list.UpdatePosition();
        EXPECT_LT(glm::distance(Vec2(list._rect_transform->object().position()), place), 0.1f);
    }
}

TEST_F(BagTest, AnAmountCanBeBoundByWhatIsThereOrWhatFits) {
    Give("tonic_loot", 3);
    FillBag(1);
    const InventorySpace& store = *store_inventory->Value();
    const Item& tonic = *ItemCalled("tonic_loot");
    // A whole stack, whatever the bag holds. The next line is bound by the 3 that are there.
    EXPECT_EQ(ItemMaxAvailable().Get(Bag(), store, tonic, 1), 20);
    EXPECT_EQ(ItemMaxAvailableFrom().Get(Bag(), store, tonic, 1), 3);
    // 17 more fit on the stack of 3, and 20 in the one slot that FillBag left free.
    EXPECT_EQ(ItemMaxAvailableTo().Get(store, Bag(), tonic, 1), 17 + 20);
}

TEST_F(BagTest, AButtonListsOneTypeOfItem) {
    Give("flask", 1);
    OpenBag();
    EXPECT_NE(WhyNot("td_bag/Tonics"), "");
    // The bag is open all the while, so the button must follow what comes and goes without being
    // opened again.
    Give("tonic_loot", 2);
    EXPECT_EQ(WhyNot("td_bag/Tonics"), "");
    Bag().Remove(ItemCalled("tonic_loot"), 2);
    EXPECT_NE(WhyNot("td_bag/Tonics"), "");
    Use("td_bag/Close");
    // This time the tonics come while the bag is closed, and the button has to know of them on
    // opening.
    Give("tonic_loot", 2);
    OpenBag();
    Use("td_bag/Tonics");
    EXPECT_EQ(Read("td_choose_item/Slots"), "Lucky tonic; 2");
    Use("td_choose_item/Lucky tonic");
    EXPECT_EQ(Contents(), "flask 1, tonic_loot 1");

    auto& list = Find<InventoryContextualPanel>("Items to choose from");
    // The same request is made of two spaces. The flask must be listed from the bag and not from
    // the store, so the list goes by the space it is given.
    for (InventorySpace* space : {store_inventory->Value(), &Bag()}) {
        list.SetActiveWithCustomInteraction(
            InventoryCustomInteractionOfType{space, [](InventorySlot& slot) { slot.RemoveAll(); },
                                             [](InventorySlot&) { return true; }, item_type_currency});
        Play(0.4);
        EXPECT_EQ(Sees("td_choose_item/Lumen flask"), space == &Bag());
    }
    Use("td_choose_item/Lumen flask");
    // The tap ran the given action, which empties the slot, instead of drinking the flask.
    EXPECT_EQ(Contents(), "-, tonic_loot 1");

    // This request accepts nothing and does nothing. If it lingered, the tonic chosen below would
    // not be drunk.
    show_contextual_panel_for_compost->Raise(
        "test",
        InventoryContextualPanelData([](InventorySlot&) {}, [](InventorySlot&) { return false; }, item_type_seed));
    Play(0.4);
    Use("td_choose_item/Close");
    Use("td_bag/Tonics");
    Use("td_choose_item/Lucky tonic");
    EXPECT_EQ(Contents(), "") << "the list forgets what the compost wanted of it";
    EXPECT_NE(WhyNot("td_bag/Tonics"), "");
}

TEST_F(BagTest, TestersGetItemsForNothing) {
    auto& shelf = Find<ItemGranterPanel>("Free items");
    count_to_purchase->SetValue(10);
    shelf.SetActive(true);
    Play(0.4);
    Use(*shelf.tiles().at(1));
    Use(*shelf.tiles().at(1));
    // Two taps at 10 each, with no gold set beforehand.
    EXPECT_EQ(Contents(), "seed_meadow_2 20");
}

}  // namespace
