/*
 * Checks loot from the draw in a table, through the pickup that lies in the world, to its arrival
 * in purse, bag or save. Drops go in as raised spawn requests, and the pickups they become are
 * read back from shared_loot_controllers, one of several pieces of shared game state, along with
 * gold, bag and save, that the tests read and change. Time passes through Play, so a step must be
 * long enough for a hop, a delay or a change of world before the next line looks. Draws are made
 * repeatable by queueing numbers in Random.
 */
#include "engine/canvas/label.h"
#include "engine/core/random.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "inventory/inventory_test.h"
#include "inventory/loot_pickups.h"
#include "scenes/shared/flora.h"
#include "ui/panels/panels.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

namespace {

struct LootTest : InventoryTest {
    static LootData* LootCalled(const std::string& key) { return valid_loot_list->Find(key); }
    // Cuts the first five characters, "loot_", from the key and marks boosted loot with "!", so
    // two boosted coins read "coin! 2; ". Keys must therefore have at least five characters.
    static std::string Listed(const std::vector<Loot>& loot) {
        std::string text;
        for (const Loot& one : loot)
            text += Format("{0}{1} {2}; ", one.data()->key.substr(5), one.is_boosted() ? "!" : "", one.count());
        return text;
    }
    static void Drop(const std::string& kind, double count, Vec3 position, float delay = 0) {
        spawn_loot->Raise("test", LootSpawnRequest{{LootCalled(kind), count}, position, delay});
    }
    // Looks for a label with exactly this text among the floating ones; a count of zero turns into
    // false.
    static bool Rises(const std::string& text) {
        return std::ranges::count(FloatingCombatTextManager::Instance()->object().GetAllBelow<WorldLabel>(), text,
                                  &WorldLabel::text);
    }
    // Aims a little above the ground point of the first active pickup of this kind. One must
    // already be lying there, or at(0) throws.
    void TapLoot(const std::string& kind) {
        const Vec3 place = shared_loot_controllers->GetActiveControllersOfType(kind).at(0)->object().position();
        Tap(Vec2(Camera::Base()->WorldToScreen(place + Vec3(0, 0.4f, 0))));
    }
};

TEST_F(LootTest, IsDrawnByWeightAndGrouped) {
    // A copy, because the weights are overwritten below and the loaded table would carry them into
    // other users.
    LootTable& table = *Assets::Copy(Assets::Get<LootTable>("drops_1"), "table");
    table._loot_weights = {{LootCalled("loot_coin"), 1},
                           {LootCalled("loot_gems"), 0},
                           {LootCalled("loot_none"), 1},
                           {LootCalled("loot_nut"), 2}};
    // The weights add up to 4: coin holds 0 up to 1, gems nothing, none 1 up to 2 and nut the
    // rest. A number on a border belongs to the next entry with weight, so 1 gives none and 2
    // gives nut, while 4, the total itself, still gives nut. That makes two coins, four nuts and
    // one blank, and the limit of 3 splits the nuts into 3 and 1.
    Random::GiveNext({0.5, 1, 2, 4, 0, 3, 3});
    EXPECT_EQ(Listed(table.GetLoot(7, 3, false, true)), "coin! 2; nut! 3; nut! 1; ");
    // With the third argument true the blank is no longer drawn, so the same 1 that gave none
    // above now gives nut. The limit of 1 keeps the two nuts apart.
    Random::GiveNext({1, 1});
    EXPECT_EQ(Listed(table.GetLoot(2, 1, true, false)), "nut 1; nut 1; ");
    // The first number picks the count out of 2 to 5. The other five are the draws: four zeros
    // give coins and the 1 gives a blank, which leaves coin 4.
    Random::GiveNext({5, 0, 0, 1, 0, 0});
    EXPECT_EQ(Listed(table.GetLoot(Int2(2, 5), true, 0)), "coin 4; ");

    // Consolidating doesn't cut a piece to meet the limit: three twos with a limit of 3 become 4
    // and 2, not 3 and 3.
    const Loot two(LootCalled("loot_coin"), 2);
    EXPECT_EQ(Listed(LootTable::ConsolidateLoot({two, two, two}, 3)), "coin 4; coin 2; ");

    // With the blank as sole entry and blanks excluded there is nothing to draw, which gives an
    // empty list and a warning.
    table._loot_weights = {{LootCalled("loot_none"), 1}};
    EXPECT_EQ(Listed(table.GetLoot(1, 1, true, false)), "");
    EXPECT_EQ(Complaints(), "table Null Loot Returned");
}

TEST_F(LootTest, FollowsTheGardenAndTheWorld) {
    auto* plants = Assets::Get<SharedFloraControllers>("active_flora_controllers");
    auto table = [](const char* name) { return Assets::Get<LootTable>(name); };
    auto& by_value = *Assets::Create<DynamicLootTableByFloraValue>("by_value");
    by_value._active_flora = plants;
    // The keys are thresholds. The untouched garden reaches -1 and 0 but not 1, and the highest
    // one reached decides. With 1 as the sole key no table is found, and GetLoot returns an empty
    // list.
    by_value._loot_tables = {{-1, table("drops_1")}, {0, table("drops_2")}, {1, table("drops_3")}};
    EXPECT_EQ(by_value.PickTable(), table("drops_2"));
    by_value._loot_tables = {{1, table("drops_3")}};
    EXPECT_TRUE(by_value.GetLoot(3, 1, true, false).empty());

    auto& by_rank = *Assets::Create<DynamicLootTableByMaxFloraRank>("by_rank");
    by_rank._active_flora = plants;
    by_rank._flora_ranks = Assets::Get<FloraRanks>("flora_ranks");
    // Nothing is planted yet, so an offset of 3 leads to drops_3, while -2 and 9 are held at
    // drops_1 and drops_5.
    for (auto [offset, name] : {std::pair{-2, "drops_1"}, {3, "drops_3"}, {9, "drops_5"}}) {
        by_rank.offset_from_max_rank = offset;
        EXPECT_EQ(by_rank.PickTable(), table(name));
    }

    LootCalled("loot_seed_fit")->CollectLoot(1);
    EXPECT_EQ(Contents(), "seed_meadow_1 1");
    // The seed follows the plants in the garden: after the tulip of rank 2 comes seed_meadow_2,
    // but after rank 5 comes seed_meadow_3. The rank also serves as coordinate, so the two tulips
    // get different cells.
    for (int rank : {2, 5}) {
        spawn_flora->Raise("test", PlantedFloraRequest{Kind(Format("tulip_{0}", rank)), PlaceOf({9, rank})});
        LootCalled("loot_seed_fit")->CollectLoot(1);
    }
    const std::string fitting = "seed_meadow_1 1, seed_meadow_2 1, seed_meadow_3 1";
    EXPECT_EQ(Contents(), fitting);
    // Left lying on purpose: it must be gone from the list in the second world and be back after
    // the return.
    Drop("loot_nut", 1, {0, 0, 0});
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    Play(8);
    // The same kind of loot gives the seed of the world one is in, here hollow instead of meadow.
    // The meadow seeds are absent because the bag's contents belong to the world too.
    LootCalled("loot_seed_3")->CollectLoot(2);
    EXPECT_EQ(Contents(), "seed_hollow_3 2");
    EXPECT_EQ(tools_inventory->Value()->CountOfItem(ItemCalled("seed_hollow_1")), 1);
    EXPECT_EQ(store_inventory->Value()->CountOfItem(ItemCalled("glass_hollow")), 1);
    for (const WeightedLoot& tonic : dynamic_cast<ItemPackOfLoot*>(ItemCalled("gift"))->GetLootTable()->_loot_weights)
        EXPECT_NE(tonic.data->key, "loot_tonic_compost") << "there is no compost to use it on";
    EXPECT_EQ(shared_loot_controllers->GetCount(), 0);
    go_to_world->Raise("test", Assets::Get<WorldData>("world_1"));
    Play(8);
    EXPECT_EQ(Contents(), fitting);
    EXPECT_EQ(shared_loot_controllers->GetCount(), 1);
}

TEST_F(LootTest, GivesTheSkinsOfKnownPlantsFirst) {
    auto is_unlocked = [](const char* skin) { return Assets::Get<SkinData>(skin)->IsUnlocked(); };
    Discover("spire_3");
    LootCalled("loot_skin")->CollectLoot(1);
    EXPECT_TRUE(is_unlocked("spire_3_frosted"));
    EXPECT_FALSE(is_unlocked("tulip_3_frosted"));
    // Loot with a skin of its own unlocks that one, though its plant was not discovered here.
    auto& one_skin = *Assets::Create<SkinLootData>("one_skin");
    one_skin._skin_data = Assets::Get<SkinData>("lily_3_frosted");
    one_skin.CollectLoot(1);
    EXPECT_TRUE(is_unlocked("lily_3_frosted"));
    const size_t skins = Assets::Get<SkinDatas>("meadow_frosted_skins")->Value().size();
    // Two skins are unlocked by now, so this collects once more than there are skins left: with
    // five skins, four times for three. The extra turn causes the single warning below.
    for (size_t found = 2; found <= skins; ++found)
        LootCalled("loot_skin")->CollectLoot(1);
    EXPECT_TRUE(is_unlocked("tulip_3_frosted"));
    EXPECT_EQ(Complaints(), "loot_skin No skin_datas left to be discovered for world");
}

TEST_F(LootTest, OneTapPicksUpAllThatIsNearAndFits) {
    OpenFirstSection();
    CloseNews();
    // With the bag full, money can still be taken but seeds can't, so one tap has to treat its
    // neighbours differently.
    FillBag();
    Drop("loot_purse", 2, {-1, 0, -1});
    Drop("loot_nut", 1, {0, 0, -1});
    Drop("loot_seed_2", 3, {-1, 0, 0});
    Drop("loot_gems", 1, {5, 0, 5});
    Play(1);
    const double gems = boost_gems->Value;
    // Called for its side effect, so that the search below doesn't find a sound from before the
    // tap.
    Sounds();
    TapLoot("loot_purse");
    // Two purses at 25 each. The nut beside them became the talent token, the gems lie out of
    // reach, and the seeds stay for want of room, which leaves two pickups.
    EXPECT_EQ(gold->Value, 50);
    EXPECT_EQ(Assets::Get<Currency>("talent_tokens")->Value, 1);
    EXPECT_EQ(boost_gems->Value, gems);
    EXPECT_NE(Sounds().find("collect"), std::string::npos);
    EXPECT_TRUE(Rises("+50 <sprite name=\"icon_gold\">"));
    Play(1);
    EXPECT_TRUE(Sees("There is no room left. (1)"));
    EXPECT_EQ(shared_loot_controllers->GetCount(), 2);

    // Frees one slot. The next tap on a coin, worth 5, then also brings in the seeds that were
    // refused before.
    Bag().RemoveItemsFromSlot(*Bag().slots[0], 20);
    Drop("loot_coin", 1, {-1, 0, 0});  // in a pickup that was used before
    Play(1);
    TapLoot("loot_coin");
    EXPECT_EQ(gold->Value, 55);
    EXPECT_TRUE(Contents().starts_with("seed_meadow_2 3, "));
}

TEST_F(LootTest, IsNeitherLostNorDoubledByARestart) {
    OpenFirstSection();
    CloseNews();
    Drop("loot_purse", 1, {-2, 0, -2});
    Play(1);
    // The save is requested before the next drops and the tap, so these later changes must reach
    // it as well. The gems have a delay of 5 and are still waiting when the restart comes.
    request_local_save->Raise("test");
    Drop("loot_nut", 2, {4, 0, 4});
    Drop("loot_gems", 3, {4, 0, 4}, 5);
    Play(0.2);
    TapLoot("loot_purse");
    auto& saved = save_current_world->data->loot;
    saved.Set("old", {"loot_moon", Vector3Simple(), 2});
    saved.Set("broken", {"loot_coin", Vector3Simple(), -2});

    // The second round shows that loading adds nothing to the save. Both bad entries are still
    // reported then, the purse stays collected, and its 25 gold is not paid again.
    for (int restarts = 0; restarts < 2; ++restarts) {
        Restart();
        EXPECT_EQ(Complaints(),
                  "LootLoader Loot not found in valid loot list loot_moon 2; "
                  "LootLoader Left out broken, which has no place or no count");
        std::vector<Loot> lying;
        for (const auto& pickup : shared_loot_controllers->value) {
            lying.push_back(pickup->loot());
            EXPECT_EQ(pickup->object().position().y, 0);
        }
        EXPECT_EQ(Listed(lying), "gems 3; nut 2; ");
        EXPECT_EQ(gold->Value, 25);
    }
}

TEST_F(LootTest, IsNotDoubledWhenItDropsBeforeTheSavedLootIsLoaded) {
    Drop("loot_nut", 1, {0, 0, 0});
    Drop("loot_gems", 1, {0, 0, 0}, 0.5f);
    request_local_save->Raise("test");
    // Loads while the nut is already out and the gems still wait for their delay. Both have
    // entries in the save, so the loader must recognise them or four pickups would result.
    Find<LootLoader>("LootLoader").Load();
    Play(1);
    EXPECT_EQ(shared_loot_controllers->GetCount(), 2);
}

TEST_F(LootTest, LandsWhenPressedInItsHopAndBearsALabel) {
    for (LootData* kind : valid_loot_list->Value())
        EXPECT_TRUE(kind->GetVisualTemplate() || kind->key == "loot_none") << kind->key;

    OpenFirstSection();
    CloseNews();
    Drop("loot_nut", 1500, {-1, 0, -1});
    LootController& pickup = *shared_loot_controllers->value[0];
    pickup._text_delay = 0.5f;
    Play(0.2);
    EXPECT_GT(pickup.object().position().y, 0);
    // Pressing in mid-hop puts the pickup on the ground at once but doesn't collect it. The
    // label's delay of 0.5 runs from this landing: after 0.3 it is still hidden, after 0.8 it
    // shows.
    pickup.OnMouseButtonDown();
    EXPECT_EQ(pickup.object().position().y, 0);
    Play(0.3);
    EXPECT_FALSE(pickup._canvas_group_controller->is_active());
    Play(0.5);
    EXPECT_TRUE(pickup._canvas_group_controller->is_active());
    EXPECT_EQ(pickup._text->text(), "<b>(1.50k)</b> Chestnuts");
    Tap(Vec2(Camera::Base()->WorldToScreen(pickup._text->object().position())));
    EXPECT_TRUE(pickup.collected()) << "a finger on the label means what it tells of";
}

TEST_F(LootTest, LiesWithItsNamesBelowEachOtherAndEachCanBeTapped) {
    OpenFirstSection();
    CloseNews();
    for (const char* kind : {"loot_coin", "loot_seed_3", "loot_nut", "loot_gems"})
        Drop(kind, 2, {-1, 0, -1});
    Play(1.5);
    EXPECT_EQ(Unreadable("LootManager"), "");
    const std::vector<Writing> names = WritingIn("LootManager");
    ASSERT_EQ(names.size(), 4u);
    // Without a radius a tap takes just the pickup it hits, so the count can fall by one at a
    // time.
    loot_collection_radius->SetValue(0);
    // The variable is both the index of the name and the number that must remain after its tap.
    // Odd ones are tapped at the left edge and even ones at the right, to show that the whole
    // width responds. It is signed because the loop ends below zero.
    for (int left = 3; left >= 0; --left) {
        const Rect& name = names[size_t(left)].pixels;
        Tap(Vec2(left % 2 ? name.min.x : name.max.x, name.Center().y));
        EXPECT_EQ(shared_loot_controllers->GetCount(), left) << names[size_t(left)].text;
    }
}

TEST_F(LootTest, KeepsNobodyFromWhatLiesBehindItsNameWhileTheBagIsFull) {
    OpenFirstSection();
    CloseNews();
    FillBag();
    Drop("loot_seed_3", 2, {-1, 0, -1});
    Play(1.5);
    LootController& pickup = *shared_loot_controllers->value[0];
    const Vec3 house = PlaceOf({10, 10}) + Vec3(0, 0.4f, 0);
    // Half the height of the name's collider is laid along the canvas's x axis, which gives the
    // point at one end of the name. Moving the pickup by the difference puts that end right over
    // the house.
    const Vec3 end_of_name = pickup._world_space_canvas->object().ToWorld({pickup._name_reach->height() / 2, 0, 0});
    pickup.object().SetPosition(pickup.object().position() + house - end_of_name);
    RunFrame();
    Tap(Vec2(Camera::Base()->WorldToScreen(house)));
    Play(0.5);
    const std::vector<SceneObject*> choices = Find("Which one").FindBelow("Slots")->children();
    EXPECT_EQ(std::ranges::count(choices, true, &SceneObject::active), 2);
}

TEST_F(LootTest, WhatAPackHasTooMuchWaitsAtTheHouse) {
    // Eighteen seeds leave room for two in their stack of 20. Filling the bag afterwards closes
    // the other slots, so the pack can add two and must drop the rest.
    Give("seed_meadow_2", 18);
    FillBag();
    house_loot_position->SetValue({3, 0, 3});
    ItemCalled("pack_2")->Use(nullptr);
    EXPECT_EQ(shared_loot_controllers->GetCount(), 1);
    Play(1);
    EXPECT_TRUE(Sees("There is no room left.\nThe rest is waiting at your house."));
    EXPECT_EQ(Bag().CountOfItem(ItemCalled("seed_meadow_2")), 20);
    // An assertion that ends the test, because the second pickup is read by index below.
    ASSERT_EQ(shared_loot_controllers->GetNumActiveControllersOfType(LootCalled("loot_seed_2")), 2);
    const Vec3 beside(3.85f, 0, 2.15f);  // or it would hide what has dropped it
    EXPECT_LT(glm::distance(shared_loot_controllers->value[1]->object().position(), beside), 0.4f);
}

}  // namespace
