/*
 * Tests how a minigame comes to a newly marked plot, how a saved one returns with its plot, and
 * how it goes when its time is up. WaitingGame is the smallest game that can do this: it hangs on
 * the plot's minigame_controller, and kWidget builds the panel and the timer around it. The
 * fixture makes one kind of game, a limit shared by all kinds, and a manager that knows both.
 * SetUp has that manager running before a test marks its first plot.
 */
#include "minigames/minigame.h"

#include "engine/canvas/canvas.h"
#include "flora/soil/plots.h"
#include "flora/soil_test.h"
#include "framework/game_events_manager.h"
#include "gridmap/sections.h"
#include "persistence/records/minigame_save_data.h"
#include "persistence/save_containers.h"
#include "scenes/kit/pieces.h"
#include "scenes/wiring.h"
#include "ui/widgets/fill_bars.h"

namespace {

// A tap on its plot begins it. It can't be won.
class WaitingGame : public MinigameController {
public:
    void StartMinigame(SceneObject* target, MinigameInfo* kind, bool alert) override {
        // The plot is stored before the base class runs, because GetSaveKey takes the name of the
        // record from it.
        plot = target->Get<TilledPlotController>();
        plot->minigame_controller = this;
        MinigameController::StartMinigame(target, kind, alert);
    }
    void OnObjectSelected(const Payload&) override { StartMinigameAction(); }
    void DismissMinigame() override {
        plot->TillPlot();
        EndMinigame();
    }
    void EndMinigame() override {
        // Only the plot's link to the game is cut. The game keeps its own link to the plot, since
        // GetSaveKey still needs it to name the record that goes next.
        plot->minigame_controller = nullptr;
        RemoveSaveData();
        GameEventsManager::instance->minigame_events.EndMinigame(name());
    }
    std::string GetSaveKey() const override { return plot->name(); }

    Ref<TilledPlotController> plot;
};

const Template kWidget("Waiting game", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>();
    Pieces::Panel(place);
    auto& game = Put<WaitingGame>(object);
    game._despawn_time = 10;
    game._user_data_world_container = save_current_world;
    game._exclusive_canvas_group_action = Put<ExclusiveCanvasGroupAction>(object);
    Rectangle& timer = place.New("Timer");
    game._timer_bar = Pieces::Progress(timer.New("Frame").New("Bar"));
    game._timer_bar_text = Look::Text(timer.New("Time"), "");
    When(save_notification, game, &WaitingGame::Save);
});

struct MinigameTest : SoilTest {
    void SetUp() override {
        SoilTest::SetUp();
        counts = Assets::Create<MinigameSpawnData>("test_counts");
        counts->_max_global_mini_games = 2;
        kind = Assets::Create<MinigameInfo>("test_game");
        kind->id = "waiting";
        kind->minigame_model = &kWidget;
        kind->max_minigame_of_type = 1;
        kind->spawn_probability_by_attempt_count = {{{1, 0}, {2, 4}}};
        kind->probability_modifier_by_map_unlocked = {{{0, 0}, {1, 0.5f}}};
        kind->grid_sections = grid_sections;
        kind->minigame_spawn_data = counts;

        SceneObject& object = SceneObject::New("Games");
        // The object stays inactive until its fields are filled, so that the manager wakes with
        // its list, counts and pool in place.
        object.SetActive(false);
        manager = Put<MinigameManager>(object);
        manager->_valid_minigames = Assets::Create<MinigameInfos>("test_games");
        manager->_valid_minigames->Add(kind);
        manager->_minigame_spawn_data = counts;
        manager->_object_pooler_ui_dictionary = object.Add<ObjectPoolerUIDictionary>();
        manager->_object_pooler_ui_dictionary->_parent = ScreenCanvas::New("Widgets", &object).object();
        object.SetActive(true);
        RunFrame();
    }

    // Set up once more, now that it knows the game.
    TilledPlotController& MarkPlot(bool skip_minigame = false) {
        TilledPlotController& plot = *The<TilledPlotManager>().SpawnTilledLand(PlaceOf(FreeCell()), true, false);
        plot._tilling_minigame = kind;
        plot.Setup({}, {}, skip_minigame);
        return plot;
    }

    MinigameSpawnData* counts = nullptr;
    MinigameInfo* kind = nullptr;
    Ref<MinigameManager> manager;
};

TEST_F(MinigameTest, ComesAfterSomeMissesAndOnlySoManyAtOnce) {
    std::string games;
    // Two plots miss, the third gets the game, and the count of misses starts over. The last three
    // miss because the one game allowed of this kind is still there, yet they count as misses: the
    // record below holds 3.
    for (int plots = 0; plots < 6; ++plots)
        games += MarkPlot().minigame_controller ? "G" : "-";
    EXPECT_EQ(games, "--G---");
    manager->SaveSpawnData();
    EXPECT_EQ(save_current_world->data->minigame_spawn_data.Get("waiting"), 3);

    // With room for five of its kind and three misses behind it, a game may come. Registering one
    // of another kind makes two active games, which is the shared limit, and then none may.
    kind->max_minigame_of_type = 5;
    EXPECT_TRUE(kind->CheckForMinigameSpawn());
    counts->RegisterActiveMinigame("another");
    EXPECT_FALSE(kind->CheckForMinigameSpawn());
}

TEST_F(MinigameTest, ASavedOneKeepsItsPlotFromWorkersUntilItsTimeIsUp) {
    auto& records = save_current_world->data->minigames;
    records.Set("other", {3, "another"});
    // Both records have 3 seconds left, but only this one carries the id of the fixture's kind.
    // That is why two loaded plots give a count of one.
    records.Set("mine", {3, "waiting"});
    MarkPlot(true).Load("other", {{}, 2, false});
    TilledPlotController& plot = MarkPlot(true);
    plot.Load("mine", {{}, 2, false});
    EXPECT_EQ(counts->GetActiveCountOfMinigame("waiting"), 1);
    EXPECT_FALSE(plot.IsInteractable());

    RunFrame();
    SceneObject& own = SceneObject::New("Widget taps");
    own.SetActive(false);
    auto& taps = Put<MinigameInteractionManager>(own);
    taps.HandleObjectTapped(*plot.minigame_controller, {});
    EXPECT_FALSE(taps.IsInteractionAllowed(*plot.minigame_controller)) << "it has begun";
    Play(5);
    save_notification->Raise("test");
    EXPECT_EQ(records.Get("mine").time_remaining, 3) << "its time stands still while it is played";

    Tap("Settings");
    // The time runs again after the tap on Settings. These 3.5 seconds use up the 3 that were
    // left, so the game takes no more taps, though it stays on its plot for a moment longer.
    Play(3.5);
    EXPECT_FALSE(plot.minigame_controller->is_interactable());
    Play(1);
    EXPECT_FALSE(plot.minigame_controller);
    EXPECT_FALSE(records.Value().Find("mine"));
    EXPECT_EQ(counts->GetActiveCountOfMinigame("waiting"), 0);
    RunUntil([&] { return plot.tilled(); }, 3);
}

}  // namespace
