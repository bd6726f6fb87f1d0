/*
 * Tests how items are stacked, saved, sorted, priced and used up, mostly on a space called "box"
 * that is copied from the bag. Its contents are written into the current save and loaded from
 * there, so a test controls the slots through the save and can read changes back from it. Others
 * work on the real bag and tools, or build uses of the catalogue and managers by hand. Contents
 * gives the slots in order, with "-" for a gap and brackets around a slot beyond the limit.
 * Several tests restart or change world, which replaces loaded objects and needs time to finish.
 */
#include "economy/idle_attribute.h"
#include "flora/soil/seed_options.h"
#include "inventory/inventory_managers.h"
#include "inventory/inventory_test.h"
#include "inventory/item_uses.h"
#include "inventory/slot_sorting.h"
#include "persistence/execution_states.h"
#include "scenes/shared/screens.h"
#include "support/everyday_warnings.h"
#include "ui/texts/translations.h"
#include "worlds/worlds.h"

namespace {

struct SpacesTest : InventoryTest {
    // A bag of so many slots, loaded from this save.
    static InventorySpace& Loaded(int slots, std::vector<StringIntPair> saved) {
        // A copy, so that the number of slots and later changes don't touch the bag. The save
        // entry must be in place before the load, and each call overwrites the one before it.
        InventorySpace& space = *Assets::Copy(&Bag(), "box");
        space.default_slots = slots;
        save_current_world->data->inventory.Set("box", std::move(saved));
        space.LoadWithKey("box", 0, false);
        return space;
    }
};

TEST_F(SpacesTest, FillTheFirstStacksAndEmptyTheLast) {
    InventorySpace& box = Loaded(3, {{"flask", 17}, {"gift", 1}});
    Item* flask = ItemCalled("flask");
    std::string told;
    for (auto* notice : {&box.on_item_added, &box.on_item_removed})
        notice->Add([&](Item*, int count) { told += Format("{0} ", count); });

    // Stacks hold 20, so the flasks have room for 3 in their stack and 20 in the empty slot, 23
    // together.
    EXPECT_TRUE(box.HasSpaceFor(flask, 23));
    EXPECT_FALSE(box.HasSpaceFor(flask, 24));
    EXPECT_EQ(box.NumNewSlotsRequired(flask, 3), 0);
    EXPECT_EQ(box.NumNewSlotsRequired(flask, 40), 3);
    // Of the 35 flasks, 3 complete the first stack and 20 fill the empty slot. The 12 that find no
    // place are returned, and the caller has to deal with them.
    EXPECT_EQ(box.Add(flask, 35), 12);
    EXPECT_EQ(EverydayWarnings::Heard(), "box Add: No slot capacity & all stacks full - show player warning");
    EXPECT_EQ(Contents(box), "flask 20, gift 1, flask 20");

    // With true the removal is all or nothing: 40 are there, so asking for 41 takes none and
    // returns 41. Without it, as much as possible goes, from the last stack first: 22 takes 20 and
    // then 2.
    EXPECT_EQ(box.Remove(flask, 41, true), 41);
    EXPECT_EQ(box.Remove(flask, 22), 0);
    EXPECT_EQ(Contents(box), "flask 18, gift 1");
    EXPECT_EQ(box.Remove(flask, 30), 12);
    EXPECT_EQ(told, "3 20 -20 -2 -18 ");
    // Emptied slots are saved as "nothing", which keeps the gift in the middle where it was.
    EXPECT_EQ(save_current_world->data->inventory.Get("box"),
              (std::vector<StringIntPair>{{"nothing", 0}, {"gift", 1}, {"nothing", 0}}));

    InventorySpace& tools = *tools_inventory->Value();
    // The tools are unlimited: removal reports success, with nothing left over, yet the count
    // stays 1.
    EXPECT_EQ(tools.Remove(tools.slots[0]->item, 5), 0);
    EXPECT_EQ(tools.slots[0]->count, 1);
}

TEST_F(SpacesTest, LoadWhatTheyCanAndKeepWhatIsTooMuch) {
    // Unknown keys and negative counts are left out with a warning. Three good entries remain for
    // two slots, and the third is kept beyond the limit rather than lost.
    InventorySpace& box = Loaded(2, {{"flask", 1}, {"moon_rock", 3}, {"gift", -4}, {"gift", 2}, {"tonic_loot", 3}});
    EXPECT_EQ(Complaints(),
              "items_reference Getting moon_rock - not found, returning default; "
              "box Load - Didn't find valid inventory item to match key; box Load - Left out gift with a count of -4");
    EXPECT_EQ(Contents(box), "flask 1, gift 2, (tonic_loot 3)");
    // Emptying a slot while there is one too many drops it and moves the others up, so the tonic
    // comes within the limit and two slots remain.
    box.RemoveItemsFromSlot(*box.slots[0], 1);
    EXPECT_EQ(Contents(box), "gift 2, tonic_loot 3");
    EXPECT_EQ(box.slots.size(), 2u);

    // Buying a slot takes in the surplus gift in the same way, for which the 100 gold is needed.
    InventorySpace& bought = Loaded(1, {{"flask", 1}, {"gift", 2}});
    gold->Set(100);
    bought.ExpandInventorySlots();
    EXPECT_EQ(Contents(bought), "flask 1, gift 2");
}

// The save names a plant's item by another key than the plant does, and gets another object for it.
TEST_F(SpacesTest, KnowAPlantsItemsAgainAfterARestart) {
    auto tulip = [] { return Kind("tulip_2"); };
    Bag().Add(tulip()->item_flora(), 3);
    Bag().Add(tulip()->item(), 2);
    // Without a free slot, the question about 17 more plants can be answered yes only by stacking
    // them on the 3 that were loaded. That needs items to be matched by what they stand for, not
    // by address.
    FillBag();
    Restart();
    EXPECT_TRUE(Contents().starts_with("dug_up_tulip_2 3, named_seed_tulip_2 2, flask 20"));
    EXPECT_NE(Bag().slots[0]->item, tulip()->item_flora());
    EXPECT_EQ(Bag().CountOfItem(tulip()->item()), 2);
    EXPECT_TRUE(Bag().HasSpaceFor(tulip()->item_flora(), 17));
    EXPECT_TRUE(Bag().slots[0]->CanCombineWithSlot({tulip()->item_flora(), 1}));
    EXPECT_EQ(Bag().slots[1]->item->GetName(), "Tulip II seed");
}

TEST_F(SpacesTest, SortWithTheEmptySlotsLast) {
    struct Case {
        InventorySlotSortOption* option;
        bool ascending;
        const char* order;
    };
    // Loaded anew for each case, since sorting changes the slots. Tonic and flask keep their
    // loaded order in both directions by cost, so equal prices aren't swapped. Sorting by name
    // goes by the displayed name: by key, the flask would come before the seeds.
    for (const Case& c :
         std::vector<Case>{{sort_slots_by_cost, true, "tonic_lumen 1, flask 1, seed_meadow_2 1, seed_meadow_3 1"},
                           {sort_slots_by_cost, false, "seed_meadow_3 1, seed_meadow_2 1, tonic_lumen 1, flask 1"},
                           {sort_slots_by_name, true, "seed_meadow_2 1, seed_meadow_3 1, flask 1, tonic_lumen 1"},
                           {sort_slots_by_type, true, "tonic_lumen 1, flask 1, seed_meadow_2 1, seed_meadow_3 1"},
                           {sort_slots_by_type, false, "seed_meadow_3 1, seed_meadow_2 1, flask 1, tonic_lumen 1"}}) {
        InventorySpace& box =
            Loaded(6, {{"seed_meadow_3", 1}, {"nothing", 0}, {"tonic_lumen", 1}, {"flask", 1}, {"seed_meadow_2", 1}});
        box.Sort(*c.option, c.ascending);
        EXPECT_EQ(Contents(box), c.order) << c.option->name();
    }

    // In French the accent matters: compared byte by byte, É would come after G, and the tonic
    // would end up last.
    translation_manager->SetNewLanguage(*Assets::Get<TranslationLanguage>("french"));
    Restart();
    InventorySpace& box = Loaded(4, {{"seed_meadow_2", 1}, {"flask", 1}, {"tonic_lumen", 1}, {"gift", 1}});
    box.Sort(*sort_slots_by_name, true);
    EXPECT_EQ(Contents(box), "gift 1, tonic_lumen 1, flask 1, seed_meadow_2 1") << "Boîte, Élixir, Fiole, Graine";
}

TEST_F(SpacesTest, PricesFollowTheirAttributeAndFraction) {
    Item& item = *Assets::Copy(ItemCalled("flask"));
    // An item without a cost can't be bought at all, rather than being free.
    EXPECT_FALSE(item.Enough() || item.Purchase(1) || item.GetMaxCanPurchase() > 0);

    // The attribute is copied because purchases raise its level, which would otherwise make real
    // bag slots dearer.
    item.SetCost(Assets::Copy(Assets::Get<IdleAttribute>("bag_slots")), false);  // 100, 130, 169
    item.use_fraction_of_cost_ia = true;
    item.fraction_of_cost_ia = 0.5f;
    EXPECT_EQ(item.GetCost(0), 0);
    // Two levels cost 100 and 130, and half of 230 is 115.
    EXPECT_EQ(item.GetCost(2), 115);
    gold->Set(120);
    EXPECT_TRUE(item.Enough(2));
    // A third level is too dear, but the two that can be paid for are still bought: 120 less 115
    // leaves 5, and false tells that the order wasn't met in full.
    EXPECT_FALSE(item.Purchase(3));
    EXPECT_EQ(gold->Value, 5);
    // Gives back the price of the last level bought, half of 130, so 5 becomes 70.
    item.LevelDownAndReturnCostIA(1);
    EXPECT_EQ(gold->Value, 70);
    EXPECT_EQ(item.cost_ia->GetCascadeLevel(), 1);
}

TEST_F(SpacesTest, NothingIsUsedUpForNothing) {
    Discover("tulip_3");
    Discover("tulip_4");
    Item *glass = ItemCalled("glass_meadow"), *prize = ItemCalled("prize_meadow");
    EXPECT_FALSE(glass->CanUse(nullptr));
    Give("seed_meadow_3", 3);
    EXPECT_TRUE(glass->CanUse(nullptr));
    prize->Use(nullptr);
    EXPECT_EQ(Contents(), "seed_meadow_3 3, named_seed_tulip_4 1");

    FillBag();
    // Using one of three seeds wouldn't empty their slot, so the result would have no place. Both
    // items must refuse before anything is spent.
    EXPECT_FALSE(glass->CanUse(nullptr) || prize->CanUse(nullptr));
    glass->Use(nullptr);
    EXPECT_EQ(Bag().CountOfItem(ItemCalled("seed_meadow_3")), 3);

    // Slot 2 is the first one filled with flasks, behind the seeds and the prize. Once it is free,
    // one seed turns into the named seed of the same rank.
    Bag().RemoveItemsFromSlot(*Bag().slots[2], 20);
    glass->Use(nullptr);
    EXPECT_TRUE(Contents().starts_with("seed_meadow_3 2, named_seed_tulip_4 1, named_seed_tulip_3 1"));
}

TEST_F(SpacesTest, TheCatalogueMakesEachItemOnce) {
    Item* dug_up = ItemCalled("dug_up_daisy_1");
    EXPECT_EQ(ItemCalled("dug_up_daisy_1"), dug_up);
    EXPECT_EQ(items_runtime_flora->Get("dug_up_nettle_9"), nullptr);
    // Loading again must keep the items made on demand, so pointers held elsewhere stay valid.
    items_reference->Load();
    EXPECT_EQ(ItemCalled("dug_up_daisy_1"), dug_up) << "or each load of a world would leave its own behind";

    auto& maker = *Assets::Create<ItemFloraTemplate>("maker");
    maker.template_item = Assets::Get<ItemFlora>("dug_up_");
    EXPECT_EQ(maker.Get(Kind("bell_2"))->GetKey(), "dug_up_bell_2");
    // The plant is entered in the new item and not in the template, which would otherwise carry it
    // into the next one.
    EXPECT_EQ(maker.template_item->flora_data, nullptr);

    auto& seeds = *Assets::Create<ItemsRuntimeSeedRandom>("seeds");
    seeds._template = ItemCalled("seed_meadow_1");
    seeds._flora_combined_options = Assets::Get<FloraCombinedOptions>("seed_options");
    EXPECT_EQ(seeds.Get("option_hollow_3")->GetSubText(), "R3");
    EXPECT_EQ(seeds.Get("option_hollow"), nullptr);

    // A template of the wrong type is reported on loading, and asking for an item then gives null
    // with a second warning.
    auto& wrong = *Assets::Copy<ItemsRuntimeFlora>(items_runtime_flora, "wrong");
    wrong._template = ItemCalled("flask");
    auto& loader = *Assets::Create<ItemsRuntimeLoader>("loader");
    loader._items_runtimes = {&wrong};
    loader.Load();
    EXPECT_EQ(wrong.Get("daisy_1"), nullptr);
    EXPECT_EQ(Complaints(), "wrong _template must be of type ItemFlora; wrong GetNew null returned for daisy_1");
}

TEST_F(SpacesTest, APlainManagerPutsItsOwnSpaceIntoPlay) {
    SceneObject& holder = SceneObject::New("Box", &Find("ItemGranter/Grants"));
    // Inactive while the parts are put in, so that the manager doesn't start without its space.
    // Activating it comes last.
    holder.SetActive(false);
    auto& manager = holder.Add<InventoryManager>();
    manager._inventory_space = &Loaded(2, {{"flask", 3}});
    // Emptied so that the flasks can come back only from the save, which shows that the manager
    // loads its space on starting.
    manager._inventory_space->slots.clear();
    manager._shared_inventory_space = Assets::Create<SharedInventorySpace>("box_in_play");
    manager._execution_state = es_inventory;
    holder.SetActive(true);
    manager.AddToInventory(ItemCount{ItemCalled("gift"), 2});
    // Asks for more than the 3 there are: the slot is emptied, the gap stays, and the gift doesn't
    // move up.
    manager.RemoveFromInventory(ItemCount{ItemCalled("flask"), 5});
    EXPECT_EQ(Contents(*manager.GetInventorySpace()), "-, gift 2");
    manager.Show();
    EXPECT_EQ(Complaints(), "Box Not Implemented");
}

TEST_F(SpacesTest, LeaveNoDeadEnd) {
    for (Item* item : items_reference->GetList())
        EXPECT_TRUE(item->type->can_trash) << item->key;
    EXPECT_TRUE(Kind("tulip_1")->item()->type->can_trash && Kind("tulip_1")->item_flora()->type->can_trash);

    // Without any money, in either world, and as often as one likes.
    for (const char* tools : {"tools_meadow", "tools_hollow"})
        for (const InventorySlot& slot : Assets::Get<InventorySpace>(tools)->_default_items)
            EXPECT_TRUE(slot.unlimited && !slot.item->has_cost_to_use) << slot.item->key;
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    Play(8);
    OpenSections(1);
    // With no lumen there must still be a seed to plant, or a player without money could not go
    // on.
    lumen->Set(0);
    InventorySlot& wild_seed = *tools_inventory->Value()->GetSlotsOfType(item_type_seed).at(0);
    EXPECT_TRUE(wild_seed.item->IsInteractable(wild_seed, &Find("LootManager")));
}

TEST_F(SpacesTest, TheGranterGivesAtEachRaiseAndWhatFitsOnRequest) {
    auto& grant = *Assets::Create<ItemGrantGameEvent>("grant");
    grant.game_event = loot_collected;
    grant.item = ItemCalled("gift");
    grant.count = 3;
    item_grant_game_events->list = {&grant};
    // The list is replaced first and the level then reloaded, so that the granter starts out with
    // the new grant. Two raises of 3 make 6.
    reload_game_level->Raise("test");
    Play(8);
    loot_collected->Raise("test");
    loot_collected->Raise("test");
    EXPECT_EQ(Contents(), "gift 6");

    FillBag();
    auto& granter = Find<ItemGranter>("ItemGranter");
    // The bag is otherwise full and the gifts stand at 6, so 14 more fit and 15 do not. After both
    // requests the stack is exactly at its limit of 20.
    for (int count : {15, 14})
        granter.HandleItemGrant(ItemCount{ItemCalled("gift"), count});
    EXPECT_EQ(Bag().CountOfItem(ItemCalled("gift")), 20);
}

}  // namespace
