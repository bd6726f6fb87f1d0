/*
 * Plays the two small games in which a plot is tilled with well-timed digs and a weed is pulled
 * with long drags, and follows them to a win, to the end of their countdown or to the loss of
 * their weed. A test makes a game certain, calls it by hoeing a plot or marking a weed, and then
 * plays it with taps and drags. The games share the interaction mode, the highlighted tiles and
 * the saved world with the rest of the garden, so the tests also look at what is left there
 * afterwards.
 */
#include "economy/currency.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/render/line_renderer.h"
#include "engine/render/particle_system.h"
#include "flora/plants/flora_manager.h"
#include "flora/soil/plots.h"
#include "flora/soil_test.h"
#include "framework/object_pools.h"
#include "gridmap/tile_highlights.h"
#include "inventory/loot_pickups.h"
#include "minigames/tilling_minigame.h"
#include "minigames/weeding_minigame.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/input.h"
#include "scenes/shared/minigames.h"
#include "ui/view/cameras.h"

namespace {

struct GamesOfSkillTest : SoilTest {
    static void MakeCertain(const char* game) {
        MinigameInfo& kind = *Assets::Get<MinigameInfo>(game);
        // Both factors are 2 for any number they are asked about, so no draw can miss.
        kind.spawn_probability_by_attempt_count = kind.probability_modifier_by_map_unlocked = {{{0, 2}}};
    }
    // None when none waits.
    template <class Game>
    Game* Waiting() {
        return The<MinigameManager>()._object_pooler_ui_dictionary->_parent->GetBelow<Game>();
    }
    static double LootCount() {
        double count = 0;
        for (LootController* pickup : The<LootManager>().object().GetAllBelow<LootController>())
            count += pickup->loot().count();
        return count;
    }
    static InteractionMode* Mode() { return current_interaction_mode->value; }
    static size_t Highlights() { return tile_grid_highlight_manager->highlighted_tiles().size(); }
    static size_t SavedGames() { return save_current_world->data->minigames.Value().size(); }
    bool FocusRose() { return Raised().find("increase_focus_boost") != std::string::npos; }

    TilledPlotController& Hoe(Coord cell) {
        UseCell(cell);
        Use("Tools/Hoe");
        return *The<TilledPlotManager>().GetControllerAtPosition(PlaceOf(cell));
    }
    // Waits until the button takes a tap again, then runs single frames until the swing is within
    // the two bounds. After 600 frames it taps anyway, so a range that the swing never meets shows
    // up in the caller's checks and does not hang the test. A tilling game must be waiting.
    void DigBetween(float from, float to) {
        const Image& swing = *Waiting<TillingMinigame>()->_fill_image;
        RunUntil([&] { return WhyNot("Digging/Dig").empty(); });
        for (int frame = 0; frame < 600 && (swing.fill() < from || swing.fill() > to); ++frame)
            RunFrame();
        Tap("Digging/Dig");
    }

    FloraController& MarkWeed(Coord cell) {
        FloraController& weed = Wild("weed_1", cell);
        Play(1.5);
        lumen->Add(100);
        UseCell(cell);
        Use("Wild plant/Do");
        return weed;
    }
};

TEST_F(GamesOfSkillTest, WellTimedDigsTillAPlotAndFindLoot) {
    MakeCertain("tilling_minigame");
    const Coord cell = FreeCell();
    TilledPlotController& plot = Hoe(cell);
    Play(1);
    EXPECT_TRUE(Says("Games of skill", "44s"));

    UseCell(cell);
    EXPECT_EQ(Read("Digging"), "0%; Dig");
    EXPECT_EQ(Unreadable("Digging"), "");
    EXPECT_EQ(Highlights(), 1);
    DigBetween(0.44f, 0.5f);
    Play(0.1);
    EXPECT_EQ(Read("Digging"), "33%; Dig");
    EXPECT_NE(WhyNot("Digging/Dig"), "") << "until the next swing";

    Use("Digging/Leave");
    EXPECT_EQ(Mode(), mode_default);
    EXPECT_EQ(Highlights(), 0);
    Use("Games of skill/Play");
    current_interaction_mode->SetInteractionMode(mode_flora_move);
    EXPECT_EQ(Mode(), mode_flora_move) << "whoever takes over keeps his mode";
    EXPECT_FALSE(Sees("Digging"));
    current_interaction_mode->SetDefaultMode();
    Play(0.4);

    // Good digs bring a third each, and the one at the far end of the swing 4 points: 33, 66, 70,
    // and the next good one passes 100. The first third has outlasted both leaving the game and
    // being put out of it by another mode.
    UseCell(cell);
    DigBetween(0.44f, 0.5f);
    EXPECT_EQ(Read("Digging"), "66%; Dig");
    DigBetween(0.99f, 1);
    EXPECT_EQ(Read("Digging"), "70%; Dig") << "a bad dig counts for little";
    DigBetween(0.44f, 0.5f);
    EXPECT_FALSE(Waiting<TillingMinigame>());
    EXPECT_EQ(Mode(), mode_default);
    Play(1.6);
    EXPECT_TRUE(plot.tilled());
    EXPECT_EQ(LootCount(), 3);
    EXPECT_TRUE(FocusRose());
    EXPECT_EQ(plot.object().local_scale(), Vec3(1));
    EXPECT_EQ(minigame_spawn_data->GetActiveCountOfMinigame("tilling"), 0);
}

TEST_F(GamesOfSkillTest, LongDragsPullAWeed) {
    MakeCertain("weeding_minigame");
    const Coord cell = FreeCell();
    Kind("weed_1")->num_to_grant_on_discovery = 2;
    // With coins alone in each table and a fixed grant for the discovery, the 5 things counted
    // below do not hang on luck.
    for (LootTable* table : Assets::All<LootTable>())
        table->_loot_weights = {{Assets::Get<LootData>("loot_coin"), 1}};
    MarkWeed(cell);
    Play(0.7);
    // The object is pooled and outlives its game, so this reference also serves for the second
    // weed's game further down.
    WeedRemovalMinigame& game = *Waiting<WeedRemovalMinigame>();
    const float usual_pull = std::exchange(game._maximum_power_default, 0.5f);  // this one takes two
    const LineRenderer& line = *game._line_renderer;
    EXPECT_TRUE(line.object().awake()) << "the guide";

    const Vec2 weed = ReachCell(cell);
    const Vec3 view = CameraController::Main()->object().position();
    Input::PointerDown(weed);
    RunFrame();
    // This drag is about 82 long, against 500 for the pulls below. The power rises while it is
    // held and falls back on release.
    Input::PointerMove(weed + Vec2(50, -65));
    Play(0.5);
    EXPECT_NE(Read("Games of skill/Power"), "0%");
    Input::PointerUp();
    Play(0.4);
    EXPECT_EQ(Read("Games of skill/Power"), "0%") << "a short drag is no pull";

    Use(weed + Vec2(0, -400));
    EXPECT_EQ(Mode(), mode_default) << "a tap beside it leaves the game";

    Drag(weed, {0, -500});
    Use("Games of skill/Leave");
    EXPECT_EQ(Mode(), mode_default);
    EXPECT_FALSE(PlantAt(cell)->is_removing);

    // One finger, not lifted in between, makes both pulls: first 500 long, from 300 and 400 at
    // right angles, and then over to the other side of the weed.
    Input::PointerDown(weed);
    RunFrame();
    Input::PointerMove(weed + Vec2(300, -400));
    Play(0.3);
    Input::PointerMove(weed + Vec2(0, 300));
    Play(2);
    EXPECT_FALSE(PlantAt(cell));
    EXPECT_EQ(LootCount(), 5);
    EXPECT_TRUE(FocusRose());
    EXPECT_EQ(CameraController::Main()->object().position(), view);
    EXPECT_EQ(Mode(), mode_weeding) << "until the finger lifts";
    Input::PointerUp();
    RunFrame();
    EXPECT_EQ(Mode(), mode_default);
    EXPECT_EQ(Highlights(), 0);
    EXPECT_FALSE(Waiting<WeedRemovalMinigame>());

    game._maximum_power_default = usual_pull;
    MarkWeed({11, 8});
    ASSERT_TRUE(Waiting<WeedRemovalMinigame>());
    EXPECT_FALSE(line.object().awake()) << "he knows it by now";
    Drag(ReachCell({11, 8}), {0, -520});
    EXPECT_EQ(game._fill_bar_text->text(), "100%");
    RunUntil([] { return !PlantAt({11, 8}); }, 3);
}

TEST_F(GamesOfSkillTest, LetGoOfAWeedThatIsTakenOutUnderThem) {
    MakeCertain("weeding_minigame");
    const Coord cell = FreeCell();
    const FloraController& weed = MarkWeed(cell);
    request_local_save->Raise("test");
    ASSERT_EQ(SavedGames(), 1);
    The<FloraManager>().RemoveAllWeeds();
    EXPECT_FALSE(Waiting<WeedRemovalMinigame>());
    EXPECT_EQ(SavedGames(), 0);

    Coord next = cell;
    // Plants tulips until the pool hands out the very object that the weed had; weed serves here
    // for its address alone. The minute that follows gives anything still tied to the old weed
    // time to act on the tulip.
    while (&Wild("tulip_1", next) != &weed)
        next = FreeCell();
    Play(60);
    EXPECT_EQ(PlantAt(next), &weed) << "the flower that has its object now";
}

TEST_F(GamesOfSkillTest, WaitOverARestartAndRunOutWithoutDisturbingThePlayer) {
    MakeCertain("tilling_minigame");
    MakeCertain("weeding_minigame");
    const Coord weed = FreeCell();
    MarkWeed(weed);
    const Coord plot = FreeCell();
    Hoe(plot);
    Hoe(FreeCell());
    EXPECT_EQ(minigame_spawn_data->GetUnsuccessfulAttemptsToSpawn("tilling"), 1) << "one of a kind";
    UseCell(plot);
    EXPECT_TRUE(Sees("Digging"));
    EXPECT_FALSE(Sees("Games of skill/Countdown")) << "the weed's would take the digs";
    DigBetween(0.44f, 0.5f);
    Use("Digging/Leave");
    EXPECT_TRUE(Sees("Games of skill/Countdown"));
    Play(30);
    EXPECT_LE(The<TilledPlotManager>().object().GetAllBelow<ParticleSystem>().size(), 1) << "sparkles don't pile up";

    Restart();
    Play(1);
    EXPECT_EQ(SavedGames(), 2);
    EXPECT_TRUE(minigame_spawn_data->MinigamesAreCapped());
    EXPECT_EQ(minigame_spawn_data->GetUnsuccessfulAttemptsToSpawn("tilling"), 1);
    // Looked up afresh, since what Hoe() returned belongs to the garden before the restart.
    EXPECT_FALSE(The<TilledPlotManager>().GetControllerAtPosition(PlaceOf(plot))->tilled());
    UseCell(plot);
    EXPECT_EQ(Read("Digging"), "33%; Dig");
    Use("Digging/Leave");

    current_interaction_mode->SetInteractionMode(mode_flora_move);
    tile_grid_highlight_manager->SetTileHighlight(kHere, TileHighlightState::Selected, true);
    // A tilling game lasts about 45 seconds, of which some 31 are gone. That it ends within 20
    // more shows that the countdown went on after the restart and did not begin again.
    RunUntil([&] { return The<TilledPlotManager>().GetControllerAtPosition(PlaceOf(plot))->tilled(); }, 20);
    // When time runs out the plot is tilled and the weed taken all the same, but without the focus
    // that a won game brings. His mode and his one selected tile stay as they are.
    EXPECT_FALSE(PlantAt(weed));
    EXPECT_EQ(Mode(), mode_flora_move);
    EXPECT_EQ(Highlights(), 1);
    EXPECT_FALSE(FocusRose());
    EXPECT_EQ(SavedGames(), 0);
    EXPECT_EQ(Read("Games of skill"), "");
    EXPECT_FALSE(save_current_world->data->bools.Get("weeding_tutorial_disabled"));
}

}  // namespace
