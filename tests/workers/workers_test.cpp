// How workers go about their work.
#include "workers/workers_test.h"

#include "economy/experience.h"
#include "engine/core/random.h"
#include "engine/physics/physics.h"
#include "framework/garden_layers.h"
#include "gridmap/terrain_objects.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/flora.h"
#include "workers/focus_boost.h"
#include "workers/node_sensors.h"
#include "workers/npc_figure.h"
#include "workers/npc_queue.h"

namespace {

std::string ToolOf(NPCController& worker) {
    auto* tool = worker.object().GetBelow<NPCTool>();
    return tool ? tool->name() : "";
}

// Looks for a node's collider within half a unit of the cell's place and climbs to its controller.
// There is room for one hit, and a node has to stand in that cell.
NodeController& Tree(Coord cell) {
    std::array<Collider*, 1> found{};
    Physics::FindInSphere(tile_grid_manager->grid().CoordToPosition(cell), 0.5f, kNodesLayer, found);
    return *Ref(found[0])->object().GetAbove<NodeController>();
}

TEST_F(WorkersTest, PimWalksAroundWhatIsInHisWayAndDoesTheJob) {
    OpenSections(2);
    // Two towers across the straight way from (9, 7) to (9, 5).
    for (int x : {8, 9})
        tile_grid->PlaceTileAtLocation(tile_tower, {x, 6});
    Stand(Pim(), {9, 7});
    Errand& job = Errand::At(PlaceOf({9, 5}), 99, 7);
    job.animation_index = Assets::Get<AnimationIndex>("anim_water");
    RunUntil([&] {
        // Asked at every check on the way, so being seen once inside a wall is enough to fail.
        EXPECT_TRUE(tile_grid->IsPassable(CellOf(Pim()))) << CellOf(Pim()).ToString();
        return job.is_being_worked_on();
    });
    auto on_screen = [](const Component& thing) { return Camera::Base()->WorldToScreen(thing.object().position()); };
    const Vec3 beside = glm::abs(on_screen(Pim()) - on_screen(job));
    // Beside means to the left or right in the picture: the sideways gap is more than five times
    // the upright one.
    EXPECT_GT(beside.x, 5 * beside.y);
    EXPECT_NEAR(job.GetDistance(Pim().object().position()), 1.3, 0.01);
    EXPECT_EQ(CellOf(Pim()), CellOf(job));
    EXPECT_FALSE(job.IsBetterTargeter(&job.object())) << "not even one who stands on it takes it from him now";
    EXPECT_EQ(ToolOf(Pim()), "watering_can");

    Play(3.1);
    EXPECT_TRUE(job.is_done && !job.is_targeted());
    // The job's cost of 7 is both taken from his 60 and given as experience.
    EXPECT_EQ(Stamina(Pim()), 53);
    EXPECT_EQ(Pim().xp_system->lifetime_xp(), 7);
}

TEST_F(WorkersTest, ABetterJobOrACloserWorkerEndsAWalk) {
    OpenSections(2);
    Stand(Pim(), {8, 9});
    // A tree that has been paid for is free again for whoever comes next.
    NodeController& tree = Tree({8, 5});
    tree.QueueForRemoval();
    // He has claimed the tree by now, so the new job has to pull him off it.
    RunUntil([&] { return tree.IsOccupied(); });
    Errand& urgent = Errand::At(PlaceOf({11, 4}), 99);
    new_interactable_object->Raise("test");
    RunUntil([&] { return urgent.is_targeted(); }, 1);
    EXPECT_TRUE(tree.IsInteractable() && !tree.is_targeted());

    // Hob starts one cell from the urgent job and takes it over, which sets Pim free to go back to
    // the tree.
    NPCWorkerController& hob = Hire("hob", {11, 5});
    RunUntil([&] { return urgent.targeter == &hob.object(); }, 1);
    RunUntil([&] { return tree.targeter == &Pim().object(); }, 1);
}

TEST_F(WorkersTest, NobodyWaitsForAJobThatHasGone) {
    const std::function<void(Errand&)> endings[] = {
        [](Errand& job) { Destroy(&job.object()); },
        [](Errand& job) { job.object().SetActive(false); },
        [](Errand& job) {  // through its pool and back
            // Switched on again with is_done set, the job is there but not to be had, so he cannot
            // simply begin anew.
            job.object().SetActive(false);
            job.Setup();
            job.is_done = true;
            job.object().SetActive(true);
        },
    };
    int freed = 0;
    const auto reading =
        Log::Written().Add(&Pim(), [&](const LogLine& line) { freed += line.text.ends_with("a job that forgot him"); });
    for (const char* state : {"state_walk_to_work", "state_work"})
        for (const auto& end : endings) {
            Stand(Pim(), {8, 8});
            // A Ref, since one of the endings destroys the job and the check below has to notice.
            Ref<Errand> job = Errand::At(PlaceOf({11, 8}));
            Await(Pim(), state);
            end(*job);
            RunUntil([] { return Pim().fsm_controller->current_state == state_idle; }, 7);
            if (job)
                job->CompleteAction();  // too late to count
            EXPECT_EQ(Stamina(Pim()), 60) << state;
        }
    Log::Written().Remove(reading);
    // Six rounds, three endings in each of two states, and the line is expected for the three in
    // state_work.
    EXPECT_EQ(freed, 3) << "the log tells of each that he had begun";
}

TEST_F(WorkersTest, NoWallKeepsHimFromHisJob) {
    OpenSections(2);
    Stand(Pim(), {8, 8});
    tile_grid->PlaceTileAtLocation(tile_tower, {7, 7}, 3, 3);  // over him and all around
    tile_grid->PlaceTileAtLocation(tile_tower, {10, 4}, 3, 3);
    // Frees the middle of the second block, so the job stands on open ground with walls on all
    // sides.
    tile_grid->PlaceTileAtLocation(tile_explored, {11, 5});
    for (Coord cell : {Coord(11, 5), Coord(11, 8), Coord(3, 3)}) {  // walled in, free, deep in the mist
        Errand& job = Errand::At(PlaceOf(cell), 99);
        RunUntil([&] { return job.is_done; }, 20);
    }
}

TEST_F(WorkersTest, HeRestsAtHisHouseAlsoOverARestart) {
    // 59.5 of his 60 leaves him half a point, so this one job sends him to rest.
    Errand::At(PlaceOf({8, 8}), 25, 59.5f);
    Await(Pim(), "state_work");
    // Saved before the job has paid; what the restart brings back has to be the later state, with
    // 59.5 of experience.
    save_notification->Raise("test");
    Await(Pim(), "state_go_rest");
    EXPECT_EQ(Pim().xp_system->curr_level(), 1);
    RunUntil([] { return Pim().fsm_controller->is_resting; });
    EXPECT_LT(glm::distance(Pim().object().position(), Pim().house_controller->rest_point->position()), 0.01f);
    EXPECT_EQ(Read(Pim()), "zZzZ");

    Restart();
    EXPECT_EQ(npc_controllers->value.Count(), 1);
    EXPECT_EQ(Pim().xp_system->lifetime_xp(), 59.5);
    EXPECT_LT(Stamina(Pim()), 60);
    // He turns idle with nothing missing, so the rest goes on after the restart until it is
    // complete.
    Await(Pim(), "state_idle");
    EXPECT_EQ(Stamina(Pim()), 60);
}

TEST_F(WorkersTest, ABadSaveStillBringsHimBack) {
    // Switches him off, spoils the save, restarts from it and waits for him to appear. The change
    // works on the world data itself, not on a copy.
    auto spoil = [&](auto change) {
        Pim().object().SetActive(false);  // so that he doesn't save himself
        change(*save_current_world->data);
        Restart();
        RunUntil([] { return Character("pim"); }, 5);
    };
    spoil([](UserDataWorld& world) {  // neither of them would do his work
        world.npcs.Clear();
        // The ogre has no template and is reported; hob is a known but lost worker and passes
        // without complaint.
        world.npcs.Set("ogre_save_data", {.template_key = "ogre"});
        world.npcs.Set("hob_save_data", {.template_key = "hob", .is_lost = true});
    });
    EXPECT_EQ(Complaints(),
              "NPCLoader LoadNPCs - could not find npc_data_template in valid_templates, quiet failing: ogre");

    spoil([](UserDataWorld& world) {
        world.npcs.Clear();
        // The unknown house is replaced by the main one without a complaint; the place far out and
        // the level of -3 each get one.
        world.npcs.Set("pim_save_data", {"pim", "a house that is gone", "state_lost", "", {1e9, 0, 0}, -7});
        world.ints.Set("pim_level", -3);
    });
    EXPECT_EQ(Complaints(), "pim was saved outside the map, and comes back at his house; pim was saved with level -3");
    EXPECT_EQ(Pim().house_controller, main_house->Value());
    EXPECT_EQ(Stamina(Pim()), 60);
    Errand& job = Errand::At(PlaceOf({8, 8}));
    RunUntil([&] { return job.is_done; });
}

TEST_F(WorkersTest, OneWhoLeavesGivesUpHisJobAndHisFigureServesAgain) {
    Stand(Pim(), {8, 8});
    auto& seat = SceneObject::New("Seat").Add<RestInteractableObject>();
    seat.object().SetPosition(PlaceOf({9, 8}));
    seat.interaction_collider = seat.object().Add<BoxCollider>();
    seat.animation_index = Assets::Get<AnimationIndex>("anim_plant");
    seat._cost = 2;
    Pim().fsm_controller->SetTarget(&seat.object());
    Pim().fsm_controller->TransitionToState(Assets::Get<State>("state_walk_to_work"));
    RunUntil([] { return Stamina(Pim()) == 58; }, 3);

    Errand& job = Errand::At(PlaceOf({11, 8}));
    RunUntil([&] { return job.is_targeted(); });
    NPCWorkerController& pim = Pim();
    // Left running when he goes, as the next one to use the figure must not inherit it.
    pim.focus_boost->ActivateBoost();
    pim.Destroy();
    npc_controllers->value.Clear();
    EXPECT_FALSE(job.is_targeted());
    NPCWorkerController& hob = Hire("hob", {8, 8});
    EXPECT_EQ(&hob, &pim);
    EXPECT_FALSE(hob.focus_boost->is_boosted());
    RunUntil([&] { return job.is_done; });
    // One point for this one job, so nothing of Pim's is passed on.
    EXPECT_EQ(hob.xp_system->lifetime_xp(), 1);
}

TEST_F(WorkersTest, ABoostEndsThoughTheClockIsSetBack) {
    Pim().focus_boost->ActivateBoost();
    Play(2);
    // Five hours back while the boost runs: an end kept as a time of day would now be hours away.
    Clock::Move(TimeSpan::FromHours(-5));
    Play(16);
    EXPECT_FALSE(Pim().focus_boost->is_boosted());
}

TEST_F(WorkersTest, PlainFiguresComeFromAPool) {
    SceneObject& crowd = SceneObject::New("Crowd");
    crowd.SetActive(false);
    auto& spawner = crowd.Add<Spawner>();
    spawner._npc_template_object = Pim().template_()->model;
    crowd.SetActive(true);
    SceneObject& first = spawner.SpawnNPC({1, 0, 2});
    spawner.ReturnToPooler(&first);
    EXPECT_FALSE(first.awake());
    EXPECT_EQ(&spawner.SpawnNPC({3, 0, 4}), &first);
    EXPECT_EQ(first.position(), Vec3(3, 0, 4));
}

TEST_F(WorkersTest, StatesThatNeverWaitDoNotStopTheGame) {
    auto* restless = Assets::Create<State>("restless");
    // A state without steps that falls back to itself would move on for ever within one frame.
    // That the Play below returns at all is half of the test.
    restless->fallback_state = restless;
    Pim().fsm_controller->TransitionToState(restless);
    Play(0.3);
    restless->fallback_state = state_idle;
    Await(Pim(), "state_idle");
}

TEST_F(WorkersTest, StepsThatNoStateUsesWorkToo) {
    OpenSections(2);
    FSMController& fsm = *Pim().fsm_controller;
    auto holds = [&](const char* question) { return Assets::Get<FSMDecision>(question)->Decide(fsm); };
    // Makes a state from the named steps, in their order, with idle to fall back to, and puts him
    // into it at once. The state is returned for comparing or interrupting.
    auto enter = [&](const std::string& name, std::vector<const char*> steps) {
        auto* state = Assets::Create<State>(name);
        for (const char* step : steps)
            state->actions.push_back(Assets::Get<FSMAction>(step));
        state->fallback_state = state_idle;
        fsm.TransitionToState(state);
        return state;
    };

    // Two tosses: 0.49 has to mean yes and 0.51 no. The chain of && keeps the order, so the first
    // question gets the first number.
    Random::GiveNext({0.49, 0.51});
    EXPECT_TRUE(holds("if_a_coin_says_so") && !holds("if_a_coin_says_so") && holds("in_any_case") &&
                !holds("if_his_route_has_ended"));
    fsm.SetTarget(&Tree({8, 5}).object());
    EXPECT_FALSE(holds("if_the_node_is_not_for_him"));
    fsm.SetValidNodes({});
    EXPECT_TRUE(holds("if_the_node_is_not_for_him"));
    fsm.UntargetExistingTarget();
    EXPECT_TRUE(holds("if_the_node_is_empty"));
    fsm.SetWandering(false);
    EXPECT_TRUE(holds("if_he_sees_anything") && holds("if_he_strolls") && fsm.current_target);

    // Set by hand here; answer_the_call has to clear it, as the check after entering shows.
    fsm.interrupt_soft = true;
    EXPECT_TRUE(holds("if_he_is_called"));
    State* slacking = enter("slacking", {"walk_there", "note_a_sight", "answer_the_call", "slack_off"});
    EXPECT_TRUE(fsm.reached_target() && !holds("if_he_is_called"));
    // slack_off has to hold him, as the state would otherwise fall back to idle.
    Play(3);
    EXPECT_EQ(fsm.current_state, slacking);
    State* leaving = enter("leaving", {"give_up"});
    EXPECT_TRUE(fsm.current_state == leaving && !fsm.current_target);

    const Vec3 start = Pim().object().position();
    fsm.SetTargetPosition(PlaceOf({11, 4}), false);
    // Interrupted as soon as it is entered, so the walk must not begin: a second later he stands
    // exactly at the start.
    enter("setting off", {"walk_there"})->Interrupt(fsm);
    Play(1);
    EXPECT_EQ(Pim().object().position(), start);

    auto& spot = SceneObject::New("Sight").Add<PointOfInterestInteractionCollider>();
    spot._pulse = true;
    spot.object().Add<SphereCollider>().SetTrigger(true);
    spot.object().SetPosition(start + Vec3(0, 1, 0));
    Play(0.2);
    EXPECT_EQ(spot.npcs_in_sphere().size(), 1u);
    Pim().object().SetPosition(PlaceOf({11, 4}));
    Play(0.2);
    EXPECT_TRUE(spot.npcs_in_sphere().empty());
}

TEST_F(WorkersTest, ALineServesThemOneAfterTheOther) {
    auto* waiting = Assets::Create<State>("waiting");
    auto& line = SceneObject::New("Line").Add<NPCQueue>();
    line.initial_queue_transform = line.object();
    line.object().SetPosition(PlaceOf({8, 8}));
    // One spot, so one is served at a time and the next waits where the line starts.
    line.queue_spots = {{SceneObject::New("Counter")}};
    line.queue_spots[0].position_transform->SetPosition(PlaceOf({9, 8}));
    std::string served;
    Callback<> send_off;
    auto serve = [&](NPCController* character, const Callback<>& done) {
        served += character->template_key() + " came, ";
        send_off = done;
    };
    line.Setup(3, serve, [&](NPCController* character) { served += character->template_key() + " left, "; });
    for (NPCController* character : {&Pim(), &Hire("hob", {8, 9}), &Hire("marl", {8, 9})}) {
        character->fsm_controller->TransitionToState(waiting);
        line.AddToQueue(*character);
    }
    Play(5);
    EXPECT_EQ(served, "pim came, ");
    EXPECT_EQ(Worker("hob").object().position(), PlaceOf({8, 8}));
    // The second try finds him gone already. With hob out, marl is next.
    EXPECT_TRUE(line.InterruptNPCInQueue(Worker("hob")));
    EXPECT_FALSE(line.InterruptNPCInQueue(Worker("hob")));
    // Called twice, but Pim may leave once and the next may be called once.
    send_off();
    send_off();
    Play(5);
    EXPECT_EQ(served, "pim came, pim left, marl came, ");
    EXPECT_TRUE(line.available_npc_queue_spots.empty());
}

}  // namespace
