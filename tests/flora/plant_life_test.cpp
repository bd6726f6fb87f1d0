/*
 * Drives plants through their lives in a running test garden: they give lumen, ripen, run dry, are
 * watered, merge, move and are dug up or pulled. A test sets up a plant through its controller, a
 * spawn request or taps, lets game time pass with Play or RunUntil, and then reads the currency,
 * the plant's record and the logs of notifications, sounds and complaints. Many tests put a
 * Restart in the middle of a process to show that saving neither loses nor doubles it. After a
 * Restart the plant is looked up again by its cell.
 */
#include "boosts/rested_xp.h"
#include "economy/idle_attribute.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/particle_system.h"
#include "engine/render/point_light.h"
#include "flora/kinds/flora_models.h"
#include "flora/merging/recipes.h"
#include "flora/plants/local_volume.h"
#include "flora/plants/production.h"
#include "flora/plants/resource_orbs.h"
#include "flora/plants_test.h"
#include "input/interaction_mode.h"
#include "scenes/shared/app.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/input.h"
#include "worlds/skins.h"

namespace {

struct PlantLifeTest : PlantsTest {
    void SetUp() override {
        PlantsTest::SetUp();
        // The cells that the tests plant on lie in the first section, so it is opened before any
        // test body runs.
        OpenSections(1);
    }

    // Looks for the model controller below the plant's object and asks whether its mature model is
    // active. The plant must have such a controller, as the result is not checked for null.
    static bool ShowsBlossom(FloraController& plant) {
        return plant.object().GetBelow<FloraModelController>()->mature()->active();
    }
    static FloraController& Dry(const std::string& kind, Coord cell) {
        FloraController& plant = Plant(kind, cell);
        Play(1);
        // The cycles still left are read after the second has passed, so whatever was produced
        // meanwhile is already counted and the plant lands on its limit.
        plant.HandleMaturityWithCycles(plant.flora_resource_controller->times_left_to_produce());
        return plant;
    }
    // On the panel of the plant in this cell.
    void Order(Coord cell, const char* button) {
        // The pauses give a fresh plant time to settle and the panel time to open before its
        // button is tapped.
        Play(1);
        TapCell(cell);
        Play(0.4);
        Tap(button);
        Play(0.4);
    }
    // No worker will water it.
    static FloraController& Unnoticed(const std::string& kind, Coord cell) {
        FloraController& plant = Plant(kind, cell);
        // This keeps workers off but not the player: a tap still waters such a plant once it is
        // nearly dry.
        plant.TurnOffInteractions();
        return plant;
    }
};

TEST_F(PlantLifeTest, APlantGivesGrowsRipensAndRunsDry) {
    // Watering sets the count of cycles back to 0, so with a worker about the plant might not get
    // to the 20 cycles expected below.
    FloraController& tulip = Unnoticed("tulip_1", kHere);
    RunUntil([] { return lumen->Value > 0; }, 10);
    EXPECT_EQ(lumen->Value, 2);  // a young plant gives the least
    Play(0.2);
    EXPECT_TRUE(Says(tulip, "+2"));
    EXPECT_FLOAT_EQ(tulip.GetVisualScale().y, 0.68f);
    EXPECT_FALSE(ShowsBlossom(tulip));

    // Reading the log empties it, so the check for the ripening message sees just what is raised
    // from here on.
    Raised();
    RunUntil([&] { return tulip.IsMature(); });
    EXPECT_EQ(RecordOf(tulip).times_produced, 5);
    EXPECT_TRUE(ShowsBlossom(tulip));
    EXPECT_TRUE(Mentions(Raised(), {"flora_matured_string"}));

    RunUntil([&] { return !tulip.is_producing; }, 120);
    EXPECT_EQ(RecordOf(tulip).times_produced, 20);
    EXPECT_TRUE(tulip._scene_object_flora_depleted->awake());
    // Kept to show that loading a dry plant neither pays its cycles again nor takes anything away.
    const double earned = lumen->Value;
    Restart();
    EXPECT_EQ(lumen->Value, earned);
    EXPECT_TRUE(ShowsBlossom(*PlantAt(kHere)));
    EXPECT_TRUE(PlantAt(kHere)->_scene_object_flora_depleted->awake());
}

// Runs one plant of each line in real time and then asks the line's production type for the same
// span in one call, as for time spent away. Both must agree on lumen and cycles.
TEST_F(PlantLifeTest, EachLineKeepsItsRhythmPresentOrAway) {
    struct Case {
        const char* kind;
        std::vector<float> values;  // of each stage
        const char* gains;
        // With an interval of 6, tulip_5 needs 3 * 7 = 21 for three gains, while spire_5 needs 3 *
        // 6 = 18. For cap_5 the span is 7 * 7 but six gains are heard, since its second stage is
        // worth 0.
        float seconds;  // that they take
    };
    lumen->Set(1000);  // beyond the early boost
    // Leaves room for the gains, so that a full store can't distort the sums.
    lumen->SetMaxValue(1e6);
    for (const Case& each : {
             Case{"tulip_5", {5}, "5 5 5 ", 3 * 7},
             Case{"daisy_5", {5}, "5 5 5 ", 3 * 7},
             Case{"spire_5", {5}, "5 5 5 ", 3 * 6},
             Case{"bell_5", {1, 9}, "1 1 1 1 9 1 ", 6 * 7},
             Case{"puff_5", {1, 9}, "1 1 9 1 ", 3 * 7 + 6},
             Case{"cap_5", {1, 0}, "1 1 1 1 1 1 ", 7 * 7},
         }) {
        SCOPED_TRACE(each.kind);
        FloraData& kind = *Kind(each.kind);
        // Both ends of the interval are 6, and below both ends of each value range are equal, so
        // chance has no say. There is one entry for each stage, and it is all in place before the
        // plant is made.
        kind.production_intervals.assign(each.values.size(), {6, 6});
        kind.value_ranges.clear();
        for (float value : each.values)
            kind.value_ranges.emplace_back(value, value);
        FloraController& plant = Plant(each.kind, kHere);
        // The clock of the case starts with production, not with planting.
        RunUntil([&] { return plant.is_producing; });

        std::string gains;
        const double before = lumen->Value;
        // Writes down each gain in order with a space behind it, which is why the expected texts
        // end in a space.
        const auto hearing = lumen->on_currency_added.Add([&](double gain) { gains += Format("{0} ", gain); });
        // Two seconds more than needed let the last payment arrive but are too short for another
        // cycle, which takes at least 6.
        Play(double(each.seconds) + 2);
        // The listener holds a reference to gains, which is gone after this turn of the loop, so
        // it must not stay registered.
        lumen->on_currency_added.Remove(hearing);
        EXPECT_EQ(gains, each.gains);
        // The limit of 999 cycles is out of reach here, so time alone decides. For tulip_5 it gets
        // 23 seconds and must report 21 as used, leaving the rest of an unfinished cycle out.
        const ProductionTotals away = kind.production_type()->Produce(&kind, each.seconds + 2, 999);
        EXPECT_EQ(away.value, lumen->Value - before);
        EXPECT_EQ(away.cycles, RecordOf(plant).times_produced);
        EXPECT_EQ(away.seconds, each.seconds);
        // Here time is plentiful and the limit of 3 cycles decides.
        EXPECT_EQ(kind.production_type()->Produce(&kind, 1000, 3).cycles, 3);
        // Frees the cell for the next kind.
        plant.Remove(false);
    }
}

TEST_F(PlantLifeTest, BoostsAndMoonlightMultiplyWhatItGives) {
    FloraController& tulip = Plant("tulip_5", kHere);
    // The second number is the delay before the payment lands. The first shows as 2 at once, and
    // after the second the balance is 6, the full sum of 2.5 and 3.5.
    tulip.AddResource(2.5f, 0);
    tulip.AddResource(3.5f, 1);
    Play(0.2);
    EXPECT_EQ(lumen->Value, 2);
    Play(1);
    EXPECT_EQ(lumen->Value, 6);

    Currency& moonlight = *flora_data_generic->_rested_xp->currency();
    moonlight.Add(3);
    flora_data_generic->lumen_production_boost->SetValue(2);
    // The boost doubles 5 to 10 and the moonlight doubles that to 20, so 6 becomes 26. The three
    // moonlight are used up by it.
    tulip.AddResource(5, 0);
    Play(0.2);
    EXPECT_EQ(lumen->Value, 26);
    EXPECT_EQ(moonlight.Value, 0);
    EXPECT_EQ(RecordOf(tulip).xp, 125 * 3.5f);
}

TEST_F(PlantLifeTest, APaymentUnderWayComesOnceWhenTheGameIsSavedOrClosed) {
    FloraController& spire = Plant("spire_5", kHere);
    spire.AddResource(7, 2);
    // The save falls within the payment's delay of 2. The balance must be 7 and not 14, so the
    // payment may not come both with the save and at its own time.
    save_notification->Raise("Test");
    Play(3);
    EXPECT_EQ(lumen->Value, 7);

    spire.AddResource(30, 2);
    // Closing before the 30 has landed must not lose it: 7 + 30 = 37.
    Restart();
    EXPECT_EQ(lumen->Value, 37);
}

TEST_F(PlantLifeTest, ATapWatersAPlantThatIsNearlyDry) {
    FloraController& tulip = Unnoticed("tulip_1", kHere);
    RunUntil([&] { return tulip.is_producing; });
    // The plant runs dry at 20. At 16 a tap does not water it yet; from 17 on it does.
    RecordOf(tulip).times_produced = 16;
    TapCell(kHere);
    EXPECT_FALSE(tulip.is_tending);

    // Nearly dry, just dry, and far past the limit.
    for (int times_produced : {17, 20, 300}) {
        // Production is stopped before the count is changed by hand, and the plant is then told to
        // look at the new count, since writing to the record alone doesn't make it react.
        tulip.StopProduction();
        RecordOf(tulip).times_produced = times_produced;
        tulip.CheckForDepletion();
        // Drops earlier sounds, so that the water heard below belongs to this tap.
        Sounds();
        TapCell(kHere);
        EXPECT_TRUE(Mentions(Sounds(), {"water"}));
        RunUntil([&] { return !tulip.is_tending; }, 13);
        EXPECT_EQ(RecordOf(tulip).times_produced, 0);
        EXPECT_TRUE(tulip.is_producing);
        EXPECT_FALSE(tulip._scene_object_flora_depleted->awake());
    }
}

TEST_F(PlantLifeTest, ATapMeansThePlantInFrontOrTheDropOverIt) {
    FloraController& front = Unnoticed("tulip_5", kYonder);
    FloraController& behind = Unnoticed("tulip_1", kThere);
    Play(1);
    // Both plants are run dry, so that either of them could answer the tap and the choice rests on
    // the point alone.
    front.HandleMaturityWithCycles(400);
    behind.HandleMaturityWithCycles(20);
    // One point is up on the front plant, away from the middle of its cell, the other is the drop
    // itself. Both are turned into screen positions, so the tap has to find its plant as a
    // player's would.
    for (Vec3 point : {PlaceOf(kYonder) + Vec3(0.75f, 1.15f, 0), front._scene_object_flora_depleted->position()}) {
        Tap(Vec2(Camera::Base()->WorldToScreen(point)));
        EXPECT_TRUE(front.is_tending);
        EXPECT_FALSE(behind.is_tending);
        // Puts the front plant back, so that the second point is tried from the same state.
        front.StopTending();
    }
}

TEST_F(PlantLifeTest, AWorkerWatersADryPlantAndItsLightStaysOne) {
    FloraController& tulip = Plant("tulip_1", kHere);
    // The second round is the one that tells: a light left over from the first watering would then
    // make two.
    for (int times = 0; times < 2; ++times) {
        RunUntil([&] { return tulip.is_producing; });
        tulip.HandleMaturityWithCycles(20);
        RunUntil([&] { return tulip.is_tending; });
        // The worker has to be free again within 4, whether or not the plant is still taking in
        // the water.
        RunUntil([&] { return !tulip.is_targeted(); }, 4);
        RunUntil([&] { return !tulip.is_tending; });
    }
    Play(1);
    EXPECT_EQ(tulip.object().GetAllBelow<PointLight>().size(), 1);
}

TEST_F(PlantLifeTest, APlantThatIsDugUpLeavesNothingBehind) {
    FloraController& tulip = Dry("tulip_1", kHere);
    RunUntil([&] { return tulip.is_tending; });
    Raised();
    tulip.Remove(true);
    // A second call while the plant is already leaving must change nothing and raise no second
    // message.
    tulip.Remove(true);
    EXPECT_FALSE(tulip.is_producing);
    RunUntil([] { return PlantCount() == 0; }, 2);
    const std::string raised = Raised();
    EXPECT_TRUE(Mentions(raised, {"flora_tended_string"}));
    // First and last place agree when the text does not occur twice.
    EXPECT_EQ(raised.find("flora_removed_string"), raised.rfind("flora_removed_string"));

    FloraController& weed = Wild("weed_1", kHere);
    // The weed has to get the tulip's old object, or the checks for leftovers below would prove
    // nothing. That is why this one ends the test if it fails.
    ASSERT_EQ(&weed, &tulip);
    EXPECT_FALSE(weed.object().GetBelow<PointLight>());
    EXPECT_FALSE(weed.object().GetBelow<ParticleSystem>());
    weed.Remove(false);

    // Workers see its object again, though it was a weed's.
    FloraController& daisy = Dry("daisy_1", kHere);
    RunUntil([&] { return daisy.is_tending; });
    daisy.Remove(true);
    // The daisy is still on its way out when the game closes, and must not be loaded as a standing
    // plant.
    Restart();  // while it hops away
    EXPECT_EQ(PlantCount(), 0);
}

TEST_F(PlantLifeTest, AWildPlantIsDiscoveredOnceAndPaysAfterThat) {
    FloraController& daisy = Wild("daisy_1", kHere, 2);
    EXPECT_FALSE(daisy.object().awake());
    // Well past the delay of 2, so the plant is out by now, and yet no worker comes for it and it
    // pays nothing without an order.
    Play(15);
    EXPECT_FALSE(daisy.is_targeted());
    EXPECT_EQ(lumen->Value, 0);

    Order(kHere, "Wild plant/Do");
    // The order has to outlast the restart, as it is not given again.
    Restart();
    RunUntil([] { return PlantCount() == 0; });
    EXPECT_TRUE(Kind("daisy_1")->Discovered());
    EXPECT_TRUE(Mentions(Raised(), {"spawn_loot", "flora_discovered_manual"}));
    // The first find pays in discovery and not in lumen; the second one below pays 99.
    EXPECT_EQ(lumen->Value, 0);
    Play(0.8);
    EXPECT_TRUE(Sees("Daisy discovered!")) << "there is time to read it";
    CloseNews();

    Wild("daisy_1", kYonder);
    // The balance is 0 here, so this fills the store exactly to its maximum.
    lumen->Add(lumen->max_value());
    Order(kYonder, "Wild plant/Do");
    RunUntil([] { return PlantCount() == 0; });
    EXPECT_EQ(lumen->Value, lumen->max_value() + 99) << "full jars don't swallow it";
    // Parts of a text count too, so this also rules out flora_discovered_manual.
    EXPECT_FALSE(Mentions(Raised(), {"flora_discovered"}));
    RunUntil([&] { return Sees("Lumen Extracted!"); }, 8);
}

TEST_F(PlantLifeTest, AMarkedWeedIsPulled) {
    Wild("weed_1", kHere);
    // Gets no order, and so has to be the one weed left at the end.
    Wild("weed_2", {11, 8});
    lumen->Add(50);
    Order(kHere, "Wild plant/Do");
    Restart();
    // The price of 20 is taken when the order is given, before the weed is gone, and the restart
    // doesn't take it again. The next weed of this kind costs 22.
    EXPECT_EQ(lumen->Value, 30);
    EXPECT_EQ(Kind("weed_1")->weed_removal_cost()->next_cost(), 22);
    EXPECT_TRUE(PlantAt(kHere)->_scene_object_flora_removal->awake());
    RunUntil([] { return !PlantAt(kHere); });
    EXPECT_TRUE(Mentions(Raised(), {"spawn_loot", "weed_removed_string"}));
    EXPECT_FALSE(Kind("weed_1")->Discovered());
    Play(15);
    EXPECT_EQ(active_flora_controllers->GetCountWeeds(), 1);
    EXPECT_TRUE(tile_grid_manager->IsLocationBuildable(kHere, 1, 1));
}

TEST_F(PlantLifeTest, AMergeEndsOnceWheneverTheGameIsClosed) {
    int merges = 0;
    // The merge takes 10, so the game is closed at its start, just before its end and twice
    // shortly after it.
    for (double seconds : {0.0, 9.9, 10.2, 10.7}) {
        SCOPED_TRACE(seconds);
        FloraController& tulip = Plant("tulip_1", kHere);
        // A recipe of another line is refused and must leave the plant free for its own.
        EXPECT_FALSE(tulip.Upgrade(Kind("daisy_2")->recipe_to_create, 10));
        EXPECT_TRUE(tulip.Upgrade(Kind("tulip_2")->recipe_to_create, 10));
        Play(seconds);
        Restart();
        // The plant is looked up anew in each check because the one from before the restart can't
        // be relied on.
        RunUntil([] { return PlantAt(kHere)->flora_data == Kind("tulip_2") && PlantAt(kHere)->is_producing; }, 15);
        EXPECT_EQ(PlantCount(), 1);
        EXPECT_TRUE(Kind("tulip_2")->Discovered());
        // Goes from 1 to 4 over the rounds: each merge is counted once, wherever the restart fell.
        EXPECT_EQ(save_current_world->data->flora_analytics.Get("tulip_2").num_merged, ++merges);
        PlantAt(kHere)->Remove(false);
    }
}

TEST_F(PlantLifeTest, APlantMovesToAFreeCell) {
    FloraController& tulip = Plant("tulip_1", kHere);
    tulip.ForceMature();
    Order(kHere, "Plant/Move");
    TapCell(kYonder);
    EXPECT_EQ(PlantAt(kYonder), &tulip);
    EXPECT_EQ(current_interaction_mode->value, mode_default);
    EXPECT_TRUE(tile_grid_manager->IsLocationBuildable(kHere, 1, 1));
    EXPECT_FALSE(tile_grid_manager->IsLocationBuildable(kYonder, 1, 1));

    // The plant that takes over its object stays where it is.
    move_flora->Raise("Test", &tulip);
    tulip.Remove(false);
    Plant("daisy_1", kThere);
    TapCell(kHere);
    EXPECT_TRUE(PlantAt(kThere));
    EXPECT_EQ(current_interaction_mode->value, mode_default);
}

TEST_F(PlantLifeTest, BadRecordsAreNamedAndTheRestLoads) {
    // Writes a sound record without a merge and returns a reference to it, so that each case can
    // spoil just the part it is about.
    auto save = [](const char* name, const char* kind, Coord cell) -> FloraSaveData& {
        return save_current_world->data->flora.GetAndSaveDefault(name,
                                                                 {kind, "null", PlaceOf(cell), DateTime::kMax, {}});
    };
    save("a", "triffid", kHere);
    save("b", "tulip_1", kHere).resource_data = {-5, -5, -1};
    // Wants the same cell as b, so it can't be placed.
    save("c", "tulip_1", kHere);
    FloraSaveData& merging = save("d", "tulip_1", kThere);
    merging.recipe_currently_merging_to_key = "recipe_tulip_2";
    // The end is 400 days off, yet after loading the plant must already be a tulip_2, not stuck in
    // its merge.
    merging.time_merge_finished = Clock::UtcNow() + TimeSpan::FromDays(400);
    // Has a time for the end of a merge, but its recipe is still "null".
    save("e", "tulip_1", kYonder).time_merge_finished = Clock::UtcNow();
    Restart();

    EXPECT_TRUE(
        Mentions(Complaints(), {"a is of an unknown kind, \"triffid\"", "b (tulip_1) has a negative", "Unable to place",
                                "d (tulip_1) ends in the future", "e (tulip_1) was saved in a merge"}));
    // These are b, d and e.
    EXPECT_EQ(PlantCount(), 3);
    EXPECT_GE(RecordOf(*PlantAt(kHere)).times_produced, 0);
    EXPECT_EQ(PlantAt(kThere)->flora_data, Kind("tulip_2"));
    // An unknown kind keeps its record, while the record that found its cell taken is dropped.
    EXPECT_TRUE(save_current_world->data->flora.Value().Contains("a"));
    EXPECT_FALSE(save_current_world->data->flora.Value().Contains("c"));
}

TEST_F(PlantLifeTest, TheListCountsWildPlantsOnlyWhereItShould) {
    const SharedFloraControllers& list = *active_flora_controllers;
    Wild("tulip_3", kHere);
    Wild("weed_1", kThere);
    EXPECT_EQ(list.GetHighestRank(), 0);
    EXPECT_TRUE(list.GetRandomFlora());
    // Now four plants stand: a wild tulip_3, a wild weed, a ripe tulip_2 and a young tulip_1. The
    // expected numbers differ by whether a query takes in wild plants, and whether its flag asks
    // for ripe ones.
    Plant("tulip_2", kYonder).ForceMature();
    Plant("tulip_1", {8, 9});
    const FloraLine* tulips = Kind("tulip_1")->line;
    EXPECT_EQ(list.GetCount(), 2);
    EXPECT_EQ(list.GetFloraValue(), 3);
    EXPECT_EQ(list.GetHighestRank(), 2);
    EXPECT_EQ(list.GetNumActiveControllers(false), 4);
    EXPECT_EQ(list.GetNumActiveControllersOfLine(tulips, false), 3);
    // With true, just the ripe tulip_2 is left of the three tulips.
    EXPECT_EQ(list.GetNumActiveControllersOfLine(tulips, true), 1);
    EXPECT_EQ(list.GetControllersOfLine(tulips).size(), 2);
    EXPECT_EQ(list.GetNumActiveControllersOfType(Kind("tulip_3"), false), 0);
    // Counting by kind includes a wild weed but not the wild tulip_3, and the list of controllers
    // below leaves out even the weed.
    EXPECT_EQ(list.GetNumActiveControllersOfType(Kind("weed_1"), false), 1);
    EXPECT_EQ(list.GetActiveControllersOfType(Kind("weed_1"), false).size(), 0);
    EXPECT_EQ(list.GetNumActiveControllersOfRank(Kind("weed_1")->rank, false), 1);
}

TEST_F(PlantLifeTest, TheGardensVolumeGrowsOnceSomebodyLivesThere) {
    Plant("tulip_2", kHere);
    Plant("tulip_1", kThere);
    auto& volume = SceneObject::New("Garden").Add<LocalVolumeManager>();
    // The volume is wired up by hand, collider and list of plants, before its first frame runs.
    auto& capsule = *(volume._capsule_collider = volume.object().Add<CapsuleCollider>());
    volume._active_flora = active_flora_controllers;
    RunFrame();
    EXPECT_EQ(capsule.radius(), 2);
    volume.GetFloraRank();
    // Without a house the plants count for nothing. Once it is built, tulip_2 and tulip_1 give a
    // radius of 3.
    EXPECT_EQ(capsule.radius(), 0);
    volume.HouseIsBuilt();
    EXPECT_EQ(capsule.radius(), 3);
    EXPECT_EQ(capsule.height(), 12);
    // From here on the plants no longer set the radius, so the 1 set by hand outlasts the next
    // GetFloraRank instead of going back to 3.
    volume.DeafenFloraRank();
    volume.SetRadius(1.0f);
    volume.GetFloraRank();
    EXPECT_EQ(capsule.radius(), 1);
    EXPECT_THROW(volume.SetRadius("wide"), std::bad_cast);
}

TEST_F(PlantLifeTest, AnOrbPaysOnceWhenItPopsOrGetsHome) {
    // Static, because the manager keeps a pointer to it and may outlive the test's body.
    static const Template kOrb("Orb", [](SceneObject& orb) { orb.Add<ResourceController>(); });
    ResourceType& light = *Kind("tulip_1")->flora_type->resource_type;
    light.model = Template::Find("motes");
    auto& orbs = SceneObject::New("Orbs").Add<ResourceManager>();
    orbs._resource_controller_model = &kOrb;
    SceneObject& plant = SceneObject::New("Plant");
    plant.SetPosition({2, 0, 0});
    RunFrame();

    orbs.SpawnResource(&light, 5, &plant, 2);
    // The two amounts differ, so the balance tells which orb has paid: first the 20 that is sent
    // home, then the 5 that is left to pop, 25 in all.
    orbs.SpawnResource(&light, 20, &plant, 2)->ReturnToHome();
    Play(1.5);
    EXPECT_EQ(lumen->Value, 20);
    Play(2);
    EXPECT_EQ(lumen->Value, 25);
    EXPECT_FALSE(orbs.object().GetBelow<ResourceController>());
}

}  // namespace
