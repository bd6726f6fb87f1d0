// A garden is played, and the game is closed in the middle of every kind of deed.
#include <random>

#include "economy/currency.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/merge.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_manager.h"
#include "flora/plants/flora_requests.h"
#include "flora/soil/plots.h"
#include "flora/soil/queued_flora.h"
#include "flora/soil/seeds.h"
#include "flora_screens/plant_panels.h"
#include "gridmap/editor_tile.h"
#include "gridmap/sections.h"
#include "gridmap/tile_grid_manager.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "inventory/loot_pickups.h"
#include "play/ledger.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/workers.h"
#include "support/garden_test.h"
#include "workers/npc_controllers.h"

namespace {

// Plays a garden through three rounds of deeds, from buying a section to pulling a wild plant, and
// restarts the game at a drawn moment after each. RestartWithin counts all that is owned just
// before the restart, and Start counts it again right after the load; the two ledgers must be
// equal. Apart from that, plants_owned is kept by hand: the deeds that make or use up a plant must
// change it at once, since the next restart compares it with the plants found in the game.
class NothingLostTest : public GardenTest {
protected:
    void Start() override {
        GameTest::Start();
        // Has to come before Settle, because once time passes in the garden things can grow or
        // pay, and the two counts would differ without any loss.
        as_loaded_ = CountOnceLoaded();
        Settle();
    }

    // Somewhere within so many seconds from now.
    void RestartWithin(double seconds, const char* moment) {
        // The draw gives 0 to 99 hundredths of the span, so the full span is not reached. With 2
        // seconds and a draw of 250, 50 hundredths remain and the garden plays for 1 second.
        Play(seconds * double(chance_() % 100) / 100);
        const Ledger before = CountTheGarden();
        Restart();
        EXPECT_EQ(as_loaded_, before) << moment;
        EXPECT_EQ(PlantsInAnyForm(), plants_owned) << moment;
    }

    // --- Counting

    static InventorySpace& Bag() { return *player_inventory->Value(); }
    static const auto& Seeds() { return The<SeedManager>().seed_controllers(); }
    static const auto& Waiting() { return The<QueuedFloraManager>().queued_flora_controllers(); }

    // A plant can be in four places: grown, as a seed in the ground, queued for replanting, or dug
    // up in the bag. Going from one to another leaves the sum as it is.
    static int PlantsInAnyForm() {
        int count = active_flora_controllers->GetCount() + int(Seeds().size() + Waiting().size());
        // A slot can hold a stack, so its count is added and not just one.
        for (const auto& slot : Bag().slots)
            count += dynamic_cast<ItemFlora*>(slot->item) ? slot->count : 0;
        return count;
    }

    // --- Deeds

    static void Apply(const Item* item, SceneObject& target) {
        // The return leaves both loops at the first slot that matches, so the item is used once
        // even if several slots hold it. FAIL ends just this helper, and the caller goes on.
        for (InventorySpace* space : {tools_inventory->Value(), &Bag()})
            for (const auto& slot : space->slots)
                if (item->IsSameAs(slot->item))
                    return slot->Use(&target);
        FAIL() << "the player has no " << item->GetKey();
    }
    Coord FreeCell() {
        std::vector<Coord> cells = tile_grid_manager->grid().all_tile_coords();
        std::erase_if(cells, [](Coord cell) { return !tile_grid->IsTileType(tile_explored, cell); });
        return AnyOf(cells);
    }
    // Relies on a new plot being put at the end of tilled_plots, as PutIntoTheGround does too.
    TilledPlotController& Mark() {
        Apply(Assets::Get<Item>("tool_hoe"), tile_grid_manager->editor_tiles()[FreeCell()]->object());
        return *tilled_plots->value[tilled_plots->value.Count() - 1];
    }
    // On the plot that was marked last.
    static void PutIntoTheGround(const Item* item) {
        TilledPlotController& plot = *tilled_plots->value[tilled_plots->value.Count() - 1];
        RunUntil([&] { return plot.can_plant(); }, kPatience);
        Apply(item, plot.object());
    }
    // The seed counts as owned from here on, before any worker has come to it.
    SeedController& Sow(const Item* seed = Assets::Get<Item>("seed_meadow_1")) {
        PutIntoTheGround(seed);
        ++plants_owned;
        return *Seeds().back();
    }
    static void WaitForWorker(InteractableObject& job) {
        RunUntil([&] { return !job.IsInteractable(); }, kPatience);
    }

    template <class T>
    T AnyOf(const std::vector<T>& things) {
        // The list must not be empty, as the draw is taken modulo its size.
        return things.at(chance_() % things.size());
    }

    static constexpr double kPatience = 300;  // seconds: the worker may have to rest first
    int plants_owned = 0;

private:
    // A fixed seed, so that the draws come in the same order in every run.
    std::mt19937 chance_{9};
    Ledger as_loaded_;
};

TEST_F(NothingLostTest, NorDoubledWheneverTheGameIsClosed) {
    for (int round = 0; round < 3; ++round) {
        SCOPED_TRACE(Format("round {0}", round));
        grid_section_paid->Raise("test", grid_sections->next());
        RestartWithin(2, "a section is just bought");
        lumen->Add(500, true);

        WaitForWorker(Mark());
        RestartWithin(2.5, "a worker tills");

        WaitForWorker(Sow());
        RestartWithin(3, "a seed is half sown");

        Mark();
        SeedController& seed = Sow();
        // Waits for the object of the last evolution stage to wake up, so that the restart falls
        // into that stage.
        RunUntil([&] { return seed._seed_evolution.back().game_object->awake(); }, kPatience);
        RestartWithin(1.6, "a seed is in its last stage");

        // Wild seeds bring any kind, and these two are to merge.
        for (int sown = 0; sown < 2; ++sown) {
            // Apply finds only what the player has, so the item goes into the bag first.
            Bag().Add(Kind("tulip_1")->item(), 1);
            Mark();
            Sow(Kind("tulip_1")->item());
        }
        RestartWithin(1, "a seed waits for a worker");

        RunUntil([] { return Seeds().empty(); }, kPatience);
        The<FloraManager>().MatureAllFlora();
        for (FloraController* plant : active_flora_controllers->GetActiveControllersOfType(Kind("tulip_1"), true))
            add_flora_to_merge_selection->Raise("test", plant);
        The<MergeManager>().CompleteMerge();
        // Two plants become one, and the merge counts as done although it is still in flight.
        --plants_owned;
        RestartWithin(4, "a merge is in flight");

        AnyOf(active_flora_controllers->GetList())->SpawnLoot(6, true);
        RestartWithin(0.7, "loot is in the air");

        // Runs over a copy, so that the loop stays valid if collecting takes pickups out of the
        // shared list.
        for (LootController* pickup : std::vector(shared_loot_controllers->value.GetList()))
            collect_loot->Raise("test", pickup);
        RunUntil([] {
            return std::ranges::none_of(active_flora_controllers->GetList(),
                                        [](auto plant) { return plant->is_merging; });
        });
        FloraController& plant = *AnyOf(active_flora_controllers->GetList());
        // Copied, because the plant is dug up and the game restarted before the key is needed
        // again.
        const std::string dug_up = plant.flora_data->key;
        // The tap has to come first, as the panel is not told which plant to convert.
        flora_tapped->Raise("test", &plant);
        The<FloraManagementPanel>().HandleConvertToItem();
        RestartWithin(0.4, "loot is picked up, and a plant dug up");

        Mark();
        PutIntoTheGround(Kind(dug_up)->item_flora());
        WaitForWorker(*Waiting().back());
        RestartWithin(3.5, "a plant is replanted");

        spawn_wild_flora->Raise("test",
                                WildFloraRequest{Kind(round == 1 ? "daisy_1" : "weed_1"), PlaceOf(FreeCell()), 0});
        FloraController& wild = *active_flora_controllers->value.GetList().back();
        // The wild plant is not in plants_owned, so it must be gone before the next comparison. A
        // changed generation shows that the controller no longer holds this plant.
        const int generation = wild.generation();
        wild.QueueWildFloraForInteraction(false, -1);
        RunUntil([&] { return wild.generation() != generation; }, kPatience);
        RestartWithin(0.5, "a wild plant is pulled");
    }

    // All that was ordered gets done, and everybody is there once.
    TilledPlotController& last = Mark();
    RunUntil([&] { return last.tilled() && Seeds().empty() && Waiting().empty(); }, kPatience);
    // Each round sows four seeds and merges two plants into one, so three rounds leave 3 * (4 - 1)
    // = 9. Only grown plants are counted here.
    EXPECT_EQ(active_flora_controllers->GetCount(), plants_owned);
    EXPECT_EQ(JoinTexts(npc_controllers->value.GetList(), " ", [](auto each) { return each->template_key(); }),
              "pim hob");
}

}  // namespace
