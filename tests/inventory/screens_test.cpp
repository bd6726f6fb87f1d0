// GARDEN_PICTURES=/tmp/screens keeps a picture of each.
#include "scenes/shared/screens.h"
#include "inventory/inventory_test.h"
#include "inventory/loot.h"
#include "ui/texts/translations.h"

namespace {

// Walks through the screens once per language, given as the test's parameter, and looks for text
// that can't be read.
struct InventoryScreensTest : InventoryTest, testing::WithParamInterface<const char*> {
    // Waits for the screen to settle before checking it. Without the environment variable the
    // check still runs and no picture is written.
    void Look(const std::string& screen, const std::string& name) {
        Play(0.5);
        EXPECT_EQ(Unreadable(screen), "") << name;
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(Format("{0}/{1} {2}.png", folder, GetParam(), name));
    }
};

TEST_P(InventoryScreensTest, CanBeRead) {
    // The language is set before the restart, so that the screens are built with it from the
    // start.
    translation_manager->SetNewLanguage(*Assets::Get<TranslationLanguage>(GetParam()));
    Restart();
    // The conversion to std::string compares the letters; two plain pointers would compare
    // addresses. German is thus the one language seen in dark mode.
    darkmode_enabled->SetValue(GetParam() == std::string("german"));
    OpenSections(1);
    CloseNews();
    gold->Set(320);
    lumen->Set(2000);
    for (const char* kind : {"tulip_2", "tulip_3"})
        Discover(kind);
    // Each count depends on what the bag holds already, and the remainder keeps it between 1 and
    // 13.
    for (const char* key : {"seed_meadow_2", "seed_meadow_3", "seed_meadow_5", "named_seed_tulip_3", "dug_up_daisy_2",
                            "dug_up_bell_4", "tonic_compost", "flask", "gift"})
        Give(key, 1 + int(Bag().CountOfItemsInSlots()) % 13);

    float x = -4;
    // The pickups lie in a slanting row, from x -2.8 and z 0.8 to x 3.2 and z -5.2, so their names
    // don't start on top of each other.
    for (const char* kind : {"loot_coin", "loot_purse", "loot_gems", "loot_nut", "loot_seed_2", "loot_tonic"}) {
        x += 1.2f;
        spawn_loot->Raise("test", LootSpawnRequest{{valid_loot_list->Find(kind), 1}, {x, 0, -x - 2}});
    }
    Play(0.5);
    Look("Screen", "loot");
    SceneObject& plot = SceneObject::New("Plot", &Find("LootManager"));
    show_contextual_ring->Raise("test", InventoryContextualItem(use_on_plot, plot, true));
    Look("Over the garden/Tools", "ring");
    Tap("Tools/More");
    Look("td_choose_item", "list");
    Use("td_choose_item/Close");

    OpenBag();
    Tap("Card/Trash");
    Look("Panels/td_bag", "bag");
    Tap(BagTile(1));
    Look("td_how_many", "trash");
    Use("td_how_many/Close");
    // The second tap on Trash leaves that mode, so the same tile now opens its description instead
    // of the question how many.
    Tap("Card/Trash");
    Tap(BagTile(1));
    Look("About an item", "info");
    Use(Vec2(20, 20));

    Use("Tidy");
    DragOnto(BagTile(0), BagTile(6));
    EXPECT_NE(Bag().slots[0]->item->key, "seed_meadow_2");
    Look("Panels/td_bag", "tidied");

    OpenStore();
    Look("Sheets/Store", "store");
    Tap(*Find("Store/Shelf").GetBelow<InventorySlotPanel>());
    Look("td_how_many", "purchase");
}

INSTANTIATE_TEST_SUITE_P(, InventoryScreensTest, testing::Values("english", "german", "arabic"));

}  // namespace
