/*
 * Follows a cell from the hoe to the standing plant: tilling, sowing or queueing a plant, growing,
 * and the plot's end. Orders come through the tool panel or straight through the managers, and are
 * carried out by workers or, once these are sent away, by direct calls. Most results are compared
 * as one line of text from Soil(), so that a leftover or a double of any sort shows up at once.
 * The tests share the field cell, which several of them move on to a new free cell as they go.
 */
#include "flora/soil/plots.h"

#include "engine/render/mesh_renderer.h"
#include "flora/soil/queued_flora.h"
#include "flora/soil/seed_options.h"
#include "flora/soil/seeds.h"
#include "flora/soil_test.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "persistence/execution_states.h"
#include "persistence/records/flora_save_data.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/inventory.h"
#include "workers/fsm_controller.h"
#include "worlds/worlds.h"

namespace {

struct PlotsTest : SoilTest {
    void SetUp() override {
        SoilTest::SetUp();
        cell = FreeCell();
    }

    // Opens the panel of the current cell and taps a tool by its label. It hides the base's method
    // of the same name, which therefore has to be called as GardenTest::Use.
    void Use(const std::string& item) {
        TapCell(cell);
        Play(0.4);
        Tap("Tools/" + item);
        Play(0.3);
    }
    static void SendWorkersAway() {
        // An inactive worker is no longer found, which is what brings the loop to its end.
        while (auto* worker = Scenes::Find<FSMController>())
            worker->object().SetActive(false);
    }
    // Gets a tilled plot without a worker, as tests call it after sending them all away. It
    // returns once the plot is really tilled.
    TilledPlotController& Till() {
        TilledPlotController& plot = *The<TilledPlotManager>().SpawnTilledLand(PlaceOf(cell), true, true);
        RunUntil([&] { return plot.tilled(); });
        return plot;
    }
    // Goes straight to the manager, so nothing is taken from the bag or paid.
    SeedController& Lay(const char* seed = "seed_meadow_1") {
        return *The<SeedManager>().SpawnSeed(Assets::Get<ItemSeed>(seed), PlaceOf(cell));
    }
    static InventorySpace& Bag() { return *player_inventory->Value(); }

    // All that there is of plots and of what comes on them.
    std::string Soil() const {
        // Just the tile's name is about the current cell; the numbers count everything there is.
        return Format("{0}: {1} plot, {2} seed, {3} waiting, {4} plant, {5} in the bag", TileAt(cell),
                      tilled_plots->value.Count(), int(The<SeedManager>().seed_controllers().size()),
                      int(The<QueuedFloraManager>().queued_flora_controllers().size()),
                      active_flora_controllers->GetCount(), Bag().CountOfItemsInSlots());
    }
    // The models that the seed shows.
    static std::string Stage() {
        std::vector<MeshRenderer*> shown = The<SeedManager>().object().GetAllBelow<MeshRenderer>();
        // Leaves out meshes that are no stage of growth. The text is empty when there is no seed,
        // and with several seeds it would mix their stages.
        std::erase_if(shown, [](MeshRenderer* look) { return !look->name().starts_with("stage_"); });
        return JoinTexts(shown, " ", &MeshRenderer::name);
    }

    Coord cell;
};

TEST_F(PlotsTest, AWorkerTillsAndSowsAndThePlotSinksAwayUnderThePlant) {
    Use("Hoe");
    TilledPlotController& plot = *tilled_plots->value[0];
    EXPECT_TRUE(plot._tilled_dirt_outline->awake());
    RunUntil([&] { return plot.can_plant(); });
    EXPECT_FALSE(plot._tilled_dirt_outline->awake());
    EXPECT_TRUE(Sounds().find("dig") != std::string::npos);

    Use("Wild seed");
    EXPECT_EQ(Soil(), "Seed: 1 plot, 1 seed, 0 waiting, 0 plant, 0 in the bag");
    std::string stages;
    RunUntil([&] {
        // Adds a stage only when it differs from the last one. An empty stage adds nothing, since
        // every text ends with the empty one.
        if (!stages.ends_with(Stage()))
            stages += " " + Stage();
        return Plants() == "tulip_1";
    });
    EXPECT_TRUE(stages.ends_with(" stage_seed stage_sprout stage_leaves")) << stages;
    EXPECT_TRUE(Sounds().find("plant") != std::string::npos);
    EXPECT_EQ(Soil(), "Flora: 1 plot, 0 seed, 0 waiting, 1 plant, 0 in the bag");
    EXPECT_EQ(save_current_world->data->flora_analytics.Get("tulip_1").num_planted, 1);

    // Two waits, because the plot must first be seen to sink below the ground and only then be
    // gone.
    RunUntil([&] { return plot._tilled_dirt->local_position().y < 0; });
    RunUntil([] { return tilled_plots->value.Count() == 0; });
    Restart();
    EXPECT_EQ(Soil(), "Flora: 0 plot, 0 seed, 0 waiting, 1 plant, 0 in the bag");
}

TEST_F(PlotsTest, EachOrderCanBeTakenBack) {
    // With nobody to carry them out, the orders stay open and can be taken back.
    SendWorkersAway();
    Use("Hoe");
    Use("Take back");
    EXPECT_EQ(Soil(), "Explored: 0 plot, 0 seed, 0 waiting, 0 plant, 0 in the bag");

    Till();
    Use("Fill in");
    Use("Take back");
    Use("Wild seed");
    Use("Take back");
    EXPECT_EQ(Soil(), "Tilled Plot: 1 plot, 0 seed, 0 waiting, 0 plant, 0 in the bag") << "the tools never run out";

    Kind("tulip_2")->Discover(true);
    lumen->Set(50);
    // A seed, a plant's item and its second item each go from the bag to the plot and back again.
    for (Item* item : std::vector<Item*>{Assets::Get<Item>("seed_meadow_2"), Kind("tulip_2")->item(),
                                         Kind("tulip_2")->item_flora()}) {
        Bag().Add(item, 1);
        Use(item->GetNameSimple());
        EXPECT_EQ(Bag().CountOfItem(item), 0);
        // Just the seed costs lumen: 50 - 40 = 10. Taking it back returns both the seed and the
        // 40.
        EXPECT_EQ(lumen->Value, dynamic_cast<ItemSeed*>(item) ? 10 : 50);
        Use("Take back");
        EXPECT_EQ(Soil(), "Tilled Plot: 1 plot, 0 seed, 0 waiting, 0 plant, 1 in the bag");
        EXPECT_EQ(lumen->Value, 50);
        // Empties the bag, so that the next item is again the single one in it.
        Bag().Remove(item, 1);
    }

    SeedController& seed = Lay("seed_meadow_2");
    Item* other = Assets::Get<Item>("seed_meadow_3");
    // Fills all the room left with another kind of seed, so the one in the ground has nowhere to
    // go and must stay there.
    Bag().Add(other, int(Bag().GetCapacityAvailable(other)));
    EXPECT_FALSE(seed.CanRemove());
    seed.Remove();
    EXPECT_EQ(TileAt(cell), "Seed") << "a full bag swallows nothing";
}

TEST_F(PlotsTest, AWorkerUntillsAndReplants) {
    Till();
    Use("Fill in");
    RunUntil([&] { return TileAt(cell) == "Explored"; });

    Till();
    Bag().Add(Kind("tulip_1")->item_flora(), 1);
    Use(Kind("tulip_1")->item_flora()->GetNameSimple());
    // The cell counts as taken by a plant as soon as one is queued, though none stands there yet.
    EXPECT_EQ(Soil(), "Flora: 1 plot, 0 seed, 1 waiting, 0 plant, 0 in the bag");
    Restart();
    RunUntil([] { return Plants() == "tulip_1"; });
    Play(1);
    FloraController& plant = *active_flora_controllers->GetList()[0];
    // The look of a queued plant must not stay on the one that has been planted.
    EXPECT_NE(plant.object().GetBelow<MeshRenderer>()->shared_material()->name(), "waiting");
    Restart();
    EXPECT_EQ(Soil(), "Flora: 1 plot, 0 seed, 0 waiting, 1 plant, 0 in the bag");
}

TEST_F(PlotsTest, WorkGoesOnAfterAnUndoAndAfterEachRestart) {
    TilledPlotController* plot = The<TilledPlotManager>().SpawnTilledLand(PlaceOf(kYonder), false, false);
    RunUntil([&] { return plot->is_targeted(); });
    // Taken away while a worker is on his way to it. He has to be free for the next plot, or the
    // wait below would not end.
    plot->Remove();

    plot = The<TilledPlotManager>().SpawnTilledLand(PlaceOf(cell), false, false);
    RunUntil([&] { return plot->is_being_interacted_on(); });
    Restart();
    // After the restart the plot is reached through the list, as the old pointer belongs to what
    // was there before.
    RunUntil([] { return tilled_plots->value[0]->can_plant(); });
    Lay();
    Restart();
    // The seed stops being open to others once a worker is busy with it, so the restart falls in
    // the middle of his work.
    RunUntil([] { return !The<SeedManager>().seed_controllers().at(0)->IsInteractable(); });
    Restart();
    RunUntil([] { return Plants() == "tulip_1"; }, 2);
    EXPECT_EQ(Soil(), "Flora: 1 plot, 0 seed, 0 waiting, 1 plant, 0 in the bag");

    The<TilledPlotManager>().TillAllTiles();
    Play(3);
    EXPECT_EQ(TileAt(kYonder), "Tilled Plot");
    EXPECT_TRUE(std::ranges::all_of(tilled_plots->value, [](TilledPlotController* each) { return each->tilled(); }));
}

// A seed's object stays awake for a moment after it has left, and hears the save.
TEST_F(PlotsTest, ARestartInTheFrameOfAChangeDoublesNothing) {
    SendWorkersAway();
    Kind("tulip_2")->Discover(true);
    Till();
    // Laid and taken back in one frame, with no time in between. The restart must find the seed in
    // the bag and not in the ground as well.
    Lay("seed_meadow_2").Remove();
    Restart();
    EXPECT_EQ(Soil(), "Tilled Plot: 1 plot, 0 seed, 0 waiting, 0 plant, 1 in the bag");

    Lay().Interact();
    // Small steps, so that the restart comes right after the frame in which the seed has turned
    // into a plant.
    while (Plants().empty())
        RunFrame(0.05);
    Restart();
    EXPECT_EQ(Soil(), "Flora: 1 plot, 0 seed, 0 waiting, 1 plant, 1 in the bag");
}

TEST_F(PlotsTest, ASavedSeedGoesOnWhereItsTimeHasBroughtIt) {
    SendWorkersAway();
    // In these cases a fresh seed needs 4.5 seconds with up to five plants about and 18 from six
    // on. With seven plants and 8 seconds gone, 18 - 8 = 10 are left; with eight plants and 19
    // gone it is a plant at once. With one plant, 8 seconds are more than 4.5, yet the seed still
    // has its last stage of 1.5 to go.
    struct {
        int plants;
        double seconds_since_sowing;
        const char* stage;
        double seconds_left;
    } cases[] = {{0, 0, "stage_seed", 4.5}, {1, 8, "stage_leaves", 1.5}, {5, 0, "stage_seed", 4.5},
                 {6, 0, "stage_seed", 18},  {7, 8, "stage_sprout", 10},  {8, 19, "", 0}};
    for (const auto& [plants, seconds_since_sowing, stage, seconds_left] : cases) {
        // The cases have to come in rising order, as plants are added and not taken away. Each
        // case leaves one more: after the first there is 1, just what the second needs, and after
        // the one with 5 there are 6.
        while (active_flora_controllers->GetCount() < plants)
            Grow("tulip_1");
        cell = FreeCell();
        Till();
        Lay().Load("saved", {"", {}, Clock::UtcNow().AddSeconds(-seconds_since_sowing)});
        EXPECT_EQ(Stage(), stage) << plants;
        DateTime loaded = Clock::UtcNow();
        RunUntil([&] { return TileAt(cell) == "Flora"; });
        EXPECT_NEAR((Clock::UtcNow() - loaded).TotalSeconds(), seconds_left, 0.35) << plants;
    }
}

TEST_F(PlotsTest, NoWorkerIsLeftWaiting) {
    SendWorkersAway();
    int released = 0;
    // Stands for the call that sets a worker free. Counting shows both a call that is left out and
    // one made twice.
    InteractableObject::Completion release = [&] { ++released; };

    TilledPlotController& plot = Till();
    plot.Interact(release);
    EXPECT_EQ(released, 1) << "there is nothing to do";

    // The order to fill in is given first and the seed laid afterwards, so the worker comes to a
    // plot that may no longer be untilled.
    plot.QueueForUntilling();
    SeedController& seed = Lay();
    plot.Interact(release);
    EXPECT_EQ(released, 2) << "it is not untilled under a seed";

    // Shortened stages let the seed become a plant while the work on it is still going on; the
    // worker must be released all the same.
    for (SeedTypeStage& stage : seed._seed_evolution)
        stage.duration = 1;
    seed.Interact(release);
    Play(1.5);
    EXPECT_EQ(Plants(), "tulip_1");
    EXPECT_EQ(released, 3) << "it has sprouted before he was done";
}

TEST_F(PlotsTest, TheDevelopersSwitchesDoTheWorkButNotOnWhatIsLoaded) {
    SendWorkersAway();
    The<TilledPlotManager>().ToggleAutoTill();
    The<SeedManager>().ToggleAutoPlant();
    The<QueuedFloraManager>().ToggleAutoPlant();
    // Picks a new cell on each call, because the ones before are taken by then.
    auto free_place = [] { return PlaceOf(FreeCell()); };
    // With the switch on, a new plot is worked on at once without a worker, while a restored one
    // waits to be served.
    EXPECT_TRUE(The<TilledPlotManager>().SpawnTilledLand(PlaceOf(cell), false, false)->is_being_interacted_on());
    EXPECT_TRUE(The<TilledPlotManager>().Restore(free_place())->IsInteractable());
    EXPECT_TRUE(The<QueuedFloraManager>().Restore(Kind("bell_1"), free_place())->IsInteractable())
        << "also without a plot, or it could neither be planted nor taken back";
    The<QueuedFloraManager>().SpawnQueuedFlora(Kind("daisy_1"), free_place());
    Play(3);
    SeedController& loaded = *The<SeedManager>().Restore(Assets::Get<ItemSeed>("seed_meadow_1"), PlaceOf(cell));
    EXPECT_TRUE(loaded.IsInteractable());
    // Clears the cell of the loaded seed, so that a newly laid one can show that the switch does
    // work on it.
    loaded.ForceReturn();
    Lay();
    // The bell_1 is not among them: it was restored, so the switch has left it waiting.
    RunUntil([] { return Plants() == "daisy_1 tulip_1"; }, 6);
}

TEST_F(PlotsTest, TheHollowIsTilledSownAndMergedWithItsOwnPlants) {
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    // Waits for the new world and for the end of its start-up as well, before anything in it is
    // touched.
    RunUntil([] { return current_world->Value()->key == "world_2" && es_final->has_completed(); });
    Settle();
    OpenFirstSection();
    CloseNews();
    for (int sown = 0; sown < 2; ++sown) {
        cell = FreeCell();
        Use("Hoe");
        // The newest plot is the last in the list; an earlier one may still be there.
        RunUntil([&] { return tilled_plots->value.GetList().back()->can_plant(); });
        Use("Wild seed");
    }
    RunUntil([] { return Plants() == "cap_1 cap_1" && tilled_plots->value.Count() == 0; }, 200);
    CloseNews();
    UseCell(cell);
    // The cell is still that of the second plant, and the first in the list is picked as its
    // partner.
    GardenTest::Use("Plant/Merge");
    UseCell(CellOf(*active_flora_controllers->GetList()[0]));
    Tap("Merging/Finish");
    RunUntil([] { return Plants() == "cap_2"; }, 20);
}

TEST_F(PlotsTest, BadRecordsAreNamedAndTheRestLoads) {
    UserDataWorld& save = *save_current_world->data;
    save.tilled_plots.Set("good", {PlaceOf(cell), -5, false});
    save.tilled_plots.Set("far", {Vec3(900), 1, true});
    save.seeds.Set("odd", {"pumpkin", PlaceOf(cell), DateTime::kMax});
    // Although it was sown a million seconds ahead, it must not wait that long: it is the tulip_1
    // expected within 5 below.
    save.seeds.Set("late", {"tulip_1", PlaceOf(cell), Clock::UtcNow().AddSeconds(1e6)});
    save.seeds.Set("lost", {"seed_meadow_1", Vec3(900), DateTime::kMax});
    save.queued_flora.Set("strange", {"melon", PlaceOf(cell)});
    Restart();
    std::string complaints = Complaints();
    for (const char* named : {"plot far", "pumpkin", "late was sown in the future", "bad placement", "melon"})
        EXPECT_TRUE(complaints.find(named) != std::string::npos) << named << " is not in: " << complaints;
    RunUntil([] { return Plants() == "tulip_1"; }, 5);
    // The record of an unknown kind is kept, while one with an impossible place is deleted.
    EXPECT_TRUE(save_current_world->data->seeds.Value().Find("odd"));
    EXPECT_FALSE(save_current_world->data->seeds.Value().Find("lost"));
}

using SeedOptionsTest = SoilTest;

TEST_F(SeedOptionsTest, DrawDiscoveredKindsAndBalanceThem) {
    auto& option = *Assets::Get<FloraCombinedOption>("option_meadow_2");
    auto& records = save_current_world->data->flora_analytics.Value();
    int discoveries = 0;
    option.on_discovered.Add([&] { ++discoveries; });
    EXPECT_EQ(option.GetName(), "Lucky seed II");
    // Nothing has been discovered yet, so there is nothing to draw.
    EXPECT_EQ(option.GetFlora(), nullptr);

    Kind("tulip_2")->line->seed_weight = 0;
    Kind("tulip_2")->Discover(true);
    EXPECT_EQ(records["tulip_2"].weight, 0);
    // The only discovered kind is drawn even though its weight is 0.
    EXPECT_EQ(option.GetFlora(), Kind("tulip_2"));

    Kind("tulip_2")->line->seed_weight = 1;
    Kind("daisy_2")->line->seed_weight = 3;
    Kind("daisy_2")->Discover(true);
    EXPECT_EQ(discoveries, 1);
    records["daisy_2"].num_items = 19;
    // Seed weights of 1 and 3 make shares of 1/4 and 3/4, without regard to what has been drawn.
    EXPECT_EQ(FloraCombinedOption::GetOutputFromList(option.GetWeights(false)), "0.25, 0.75, ");
    // One tulip_2 has been drawn above against 19 of daisy_2, a share of 0.05 where 0.25 is due.
    // The gap of 0.2 is added to the one, 0.25 + 0.2 = 0.45, and taken from the other, 0.75 - 0.2
    // = 0.55.
    EXPECT_FLOAT_EQ(option.GetWeights(true)[0], 0.45f);
    EXPECT_FLOAT_EQ(option.GetWeights(true)[1], 0.55f);

    records["tulip_2"].num_items = 400;
    // So far ahead of its share, the kind would come out below zero; it keeps a quarter of its
    // 0.25 instead.
    EXPECT_FLOAT_EQ(option.GetWeights(true)[0], 0.0625f);
    for (int draw = 0; draw < 400; ++draw)
        option.GetFlora();
    // At 0.0625 about 25 of the 400 draws go to tulip_2, which makes some 425; at its plain 0.25
    // it would be 100 more than the 400 it had.
    EXPECT_LT(records["tulip_2"].num_items, 440) << "left to chance it would be about 500";
}

}  // namespace
