// The Meadow's own tutorial, played by taps.
#include "economy/condition.h"
#include "engine/canvas/layout.h"
#include "engine/scene/scenes.h"
#include "flora/kinds/catalogue.h"
#include "gridmap/sections.h"
#include "input/external_data.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "minigames/fairies.h"
#include "persistence/game_clock.h"
#include "quests/quest.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/minigames.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/screens.h"
#include "scenes/shared/worlds.h"
#include "tutorial/newcomer.h"
#include "tutorial/tutorial_window.h"
#include "ui/panels/drawers.h"
#include "ui/texts/translations.h"
#include "workers/npc_controllers.h"
#include "worlds/worlds.h"

namespace {

// Here the real steps are played. Lessons() gives the main line, with what to do and which entries
// of the screen are there at each step. ReadTip deals with the tips beside it, and GoOnAfter skips
// to a later point by marking steps as done.
struct TutorialTest : Newcomer {
    static TutorialStateData& Step(const char* key) { return *Assets::Get<TutorialStateData>(key); }
    // The game is closed and opened again, with this step and all before it done.
    void GoOnAfter(const char* key) {
        // It follows the first requirement of each step back to the start. A step that is only a
        // second requirement somewhere stays undone. The restart has to come last, so that the
        // tutorial loads with these marks in place.
        for (TutorialStateData* step = &Step(key); step;
             step = step->requirements.empty() ? nullptr : step->requirements.front())
            tutorial_steps_done->Value()[step->key] = true;
        Restart();
    }
    // Two opposite corners are sorted by axis, so the result is a proper rectangle whichever way
    // they lie. The depth is dropped without a projection, so this fits only things on a screen
    // canvas, whose places are pixels already.
    static Rect PixelsOf(SceneObject& object) {
        const Rectangle& place = *Rectangle::Of(object);
        const Vec2 one(place.InWorld(Spot::kBottomLeft)), other(place.InWorld(Spot::kTopRight));
        return {glm::min(one, other), glm::max(one, other)};
    }
    // The card covers no arrow, and nothing that one points at.
    void ExpectClearView() {
        const Rect card = PixelsOf(Find("Tutorial/Window"));
        // Two points count for each arrow: its parent, which is the thing it points at, and its
        // drawn shape. What lies on a screen canvas has its place in pixels; what stands in the
        // garden must go through PixelOf first.
        for (BouncingArrow* arrow : Find("Garden").GetAllBelow<BouncingArrow>())
            for (SceneObject* part : {arrow->object().parent(), arrow->object().FindBelow("Shape")})
                EXPECT_FALSE(
                    card.Contains(part->GetAbove<ScreenCanvas>() ? Vec2(part->position()) : PixelOf(part->position())))
                    << part->name();
    }
    // It comes, points at so-called things, and goes at a tap on them, at its button, or by itself.
    void ReadTip(const char* tip, const std::string& pointed = "") {
        SCOPED_TRACE(tip);
        WaitFor(tip);
        CloseAllNews();
        EXPECT_TRUE(Says("Tutorial/Window", Step(tip).text));
        // All is cut off from the first dash on. Names without one, such as those of two helpers,
        // are compared whole, with a space between them.
        const std::string things = JoinTexts(Pointed(), " ", &SceneObject::name);
        EXPECT_EQ(things.substr(0, things.find('-')), pointed);  // a building has its id behind a dash
        ExpectClearView();
        EXPECT_TRUE(pointed.empty() || !Sees("Tutorial/OK"));
        if (pointed == "Handle")
            EXPECT_TRUE(Find<SlideOutPanel>("Around the garden/More").hidden()) << "or it would lie under the card";
        // A tip that points at something has no button and ends by the tap. Without an arrow the
        // button is pressed if there is one, and otherwise 15 s are enough for the tip to end by
        // itself.
        if (!pointed.empty())
            TapPointed(0.8f);
        else if (!PressIfThere("Tutorial/OK"))
            Play(15);
        EXPECT_TRUE(Step(tip).has_completed);
        // One thing is closed in each round, because the first press that succeeds ends the
        // condition. It goes on until nothing is left to close.
        while (PressIfThere("Panels/Close") || PressIfThere("Dialogs/Close") || PressIfThere("Sheets/Close")) {
        }
        // The tap on the handle has pulled the drawer out, and this pushes it back. A caller who
        // needs it open must use the handle again.
        if (pointed == "Handle")
            Use("More/Handle");
    }
};

TEST_F(TutorialTest, LeadsANewcomerToHisSecondSection) {
    std::map<std::string, double> done_at;
    for (const Lesson& lesson : Lessons()) {
        SCOPED_TRACE(lesson.step);
        WaitFor(lesson.step);
        CloseAllNews();
        EXPECT_TRUE(Says("Tutorial/Window", Step(lesson.step.c_str()).text_translation_data->text));
        EXPECT_EQ(Entries(), lesson.entries);
        ExpectClearView();
        Play(3);  // he reads
        lesson.act();
        // What the lesson does may take a while to count, so the time is taken only when the step
        // says that it is complete.
        RunUntil([&] { return Step(lesson.step.c_str()).has_completed; });
        done_at[lesson.step] = time_data->GetTimeInSeconds();
        // Each lesson builds on the garden the last one left, so the first failure ends the test
        // instead of causing a row of others.
        ASSERT_FALSE(HasFailure());
    }
    std::cout << "sown after " << done_at["t_sow"] << " s, merged after " << done_at["t_merge"] << " s, through after "
              << done_at["t_build"] << " s\n";
    // These limits are on the game's clock and include the 3 s of reading granted to every lesson.
    EXPECT_LT(done_at["t_sow"], 60);
    EXPECT_LT(done_at["t_merge"], 180);
    EXPECT_TRUE(Pointed().empty());

    // He has not looked at his quests since the first. None asks again for what he has been shown.
    lumen->Add(1e4, true);
    Build("Homes", "bower", {8, 10});
    // This opens a sheet on purpose, to see that the tip about the fairy makes it go away.
    Touch({10, 9});
    EXPECT_TRUE(Sees("Tools"));
    The<TreasureGoblinManager>().SpawnLumenFairy();
    RunUntil([this] { return Showing() == "t_fairy"; }, 20);
    Play(2);
    EXPECT_FALSE(Sees("Tools")) << "it may lie over her";
    ExpectClearView();
    TapPointed(0.8f);
    EXPECT_TRUE(Step("t_fairy").has_completed);
    Play(3);
    Restart();
    CloseAllNews();
    Use("Menu/td_quests");
    for (const char* id : {"quest_02", "quest_03", "quest_04", "quest_05", "quest_06"}) {
        // It is checked inside the loop, after the quest before it has been collected: each has to
        // be ready at that moment, with nothing more done for it.
        ASSERT_EQ(quest_map->GetQuestById(id)->state, QuestState::CAN_FINISH) << id;
        Play(1);
        Use("Quest log/Collect");
    }
}

TEST_F(TutorialTest, GoesOnWithAFullBagAndARestartAtEveryStepAndPaysOnce) {
    // Flasks go in, 20 at a time, until no slot is empty, so that everything the tutorial gives
    // meets a full bag.
    for (InventorySpace& bag = *player_inventory->Value(); bag.HasEnoughEmptySlots(1);)
        bag.Add(Assets::Get<Item>("flask"), 20);
    for (const Lesson& lesson : Lessons()) {
        SCOPED_TRACE(lesson.step);
        WaitFor(lesson.step);
        // The restart falls between the coming of a step and the deed it asks for. The same step
        // must then show again, with the same entries on the screen.
        Restart();
        CloseAllNews();
        EXPECT_EQ(Showing(), lesson.step);
        EXPECT_EQ(Entries(), lesson.entries);
        lesson.act();
        ASSERT_FALSE(HasFailure());
    }
    const std::string raised = Raised();
    // The first and the last place of the event are the same only if it was raised no more than
    // once, over all the restarts.
    EXPECT_EQ(raised.find("first_seeds_sown"), raised.rfind("first_seeds_sown"));
}

// It goes through the first lessons with taps in wrong places between them, then does things ahead
// of their lessons and looks at which steps are passed over.
TEST_F(TutorialTest, StrayTapsDoNothingAndWhatIsDoneEarlyIsNotAskedFor) {
    const std::vector<Lesson> lessons = Lessons();
    lessons[0].act();
    Play(3);
    Touch({9, 9});
    EXPECT_FALSE(Sees("Tools/Hoe")) << "before Pim has been introduced";
    WaitFor("t_hello");
    Use("Top bar/Settings");
    PressBack();
    PressIfThere("td_settings/Close");
    lessons[1].act();
    for (Coord cell : {Coord{8, 8}, Coord{10, 10}}) {  // free ground, and the house
        Touch(cell);
        EXPECT_FALSE(Sees("Tools/Hoe") || Sees("House panel"));
    }
    lessons[2].act();
    Touch({9, 9});
    EXPECT_FALSE(Sees("Tools")) << "the plot can't be taken back yet";
    WaitFor("t_sow");
    // The tap opens the sheet of the plot, and the seed must be the only thing offered on it.
    TapPointed();
    EXPECT_EQ(Read("Tools"), "Wild seed") << "nor can it be filled in";
    Tap("Tools/Wild seed");
    Play(0.2);
    Touch({9, 9});
    EXPECT_FALSE(Sees("Tools")) << "nor the seed";
    // The lifetime value only counts what comes in, so nothing spent meanwhile can hide the
    // reward.
    const double before = lumen->Value_lifetime;
    // The record is emptied, so that the search below finds the reward of these sowings only.
    Raised();
    SowThreeMore();
    RunUntil([] { return Step("t_more").has_completed; });
    EXPECT_NE(Raised().find("first_seeds_sown show_currency_animation_ui"), std::string::npos);
    EXPECT_GE(lumen->Value_lifetime, before + 20);
    Touch({10, 8});
    EXPECT_TRUE(Sees("Plant/Merge"));
    EXPECT_FALSE(Sees("Plant/Dig up")) << "he has no bag yet";
    // An empty overlap means that the card has made room for the sheet of the plant.
    EXPECT_TRUE(PixelsOf(Find("Tutorial/Window")).Overlap(PixelsOf(Find("Sheets/Plant/Card"))).IsEmpty());
    Use("Plant/Close");
    EXPECT_TRUE(Sees("Tutorial/Window") && Sees("Quest card/Cards"));
    current_interaction_mode->SetInteractionMode(mode_tilling);
    Play(0.2);
    // Height is counted from the bottom, so more than half of it means the upper part of the
    // screen.
    EXPECT_GT(Find("Tutorial/Window").position().y, float(Window::Size().y) / 2) << "the game is below";
    current_interaction_mode->SetDefaultMode();

    // The tulip is discovered and the sections are opened before any step has asked for it. The
    // merge and the jar are then passed over without starting, t_build counts as completed, and
    // the next to show is t_lost.
    Kind("tulip_2")->Discover(true);
    OpenSections(3);
    Play(2);
    CloseAllNews();
    EXPECT_FALSE(Step("t_merge").has_started || Step("t_jar").has_started);
    EXPECT_TRUE(Step("t_build").has_completed);
    EXPECT_EQ(Showing(), "t_lost");
    EXPECT_EQ(Entries(), "Lumen Gold Quest card Merge button Handle td_bag td_build td_journal td_quests");
}

TEST_F(TutorialTest, TipsBringTheRestOfTheScreenAndTheHollowHasItAll) {
    const std::string all =
        "Lumen Gold Gems Quest card Merge button Worth Handle td_bag td_build td_journal td_quests td_worlds";
    OpenSections(2);
    GoOnAfter("t_build");
    // Two occasions come at once. The fairy's tip shows first, and the one about tending has to
    // wait for its turn.
    Scenes::Find<TreasureGoblinManager>()->SpawnLumenFairy();
    flora_depleted->Raise("test");
    WaitFor("t_fairy");
    EXPECT_EQ(WhyNot("Menu/td_bag"), "") << "nothing is blocked";
    // Nobody touches anything here: the tip must run out by itself within 16 s.
    RunUntil([] { return Step("t_fairy").has_completed; }, 16);
    ReadTip("t_tend");
    for (auto [sections, tip, entry] : {std::tuple{3, "t_lost", "npc_controller_hob"},
                                        {4, "t_clear", "td_worlds"},
                                        {6, "t_skins", "Handle"},
                                        {8, "t_world", "td_worlds"}}) {
        OpenSections(sections);
        CloseAllNews();
        ASSERT_EQ(Showing(), tip);
        ReadTip(tip, entry);
        // Both are plain character pointers. One side has to become a string, or addresses would
        // be compared and not texts.
        if (entry == std::string("td_worlds")) {
            Use("Menu/td_worlds");
            // The panel opens from 4 sections on, but its tab of worlds is there only at 8.
            EXPECT_EQ(Sees("Panels/td_worlds/Tabs/td_worlds"), sections == 8);
            Use("Panels/td_worlds/Close");
        }
    }
    EXPECT_EQ(Entries(), all);

    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    Play(5);
    save_persistent->data->tutorial_states.Clear();  // as a restart of the Hollow does
    Restart();
    EXPECT_EQ(Showing(), "");
    // No step of the tutorial is marked any longer, and still nothing may vanish from the screen.
    EXPECT_EQ(Entries(), all);

    go_to_world->Raise("test", Assets::Get<WorldData>("world_1"));
    Play(5);
    EXPECT_EQ(Entries(), all);
    EXPECT_EQ(Showing(), "t_world") << "all others have fallen back";
    Use("Menu/td_worlds");
    // The tab for a new dawn is missing until t_dawn has come, after the ninth section.
    EXPECT_FALSE(Sees("Tabs/td_new_dawn"));
    Use("Panels/td_worlds/Close");
    OpenSections(9);
    CloseAllNews();
    WaitFor("t_dawn");
    TapPointed();
    EXPECT_EQ(WhyNot("Tabs/td_new_dawn"), "");
}

TEST_F(TutorialTest, TipsComeAtTheirOccasions) {
    OpenSections(5);
    // These two depend on chance and could cut in between the tips awaited below, so they are
    // marked as read.
    for (const char* by_chance : {"t_tend", "t_fairy"})
        tutorial_steps_done->Value()[by_chance] = true;
    Restart();  // all that follows is waited for from the load on
    ReadTip("t_lost", "npc_controller_nettle npc_controller_hob");
    ReadTip("t_clear", "td_worlds");

    Character("pim")->fsm_controller->DepleteStaminaFull();
    ReadTip("t_rest");

    // It is missing before the four buildings stand and must be there after their tips.
    EXPECT_FALSE(Sees("Under the counters/Worth"));
    for (auto [building, cell, tip, pointed] : {std::tuple{"greenhouse", Coord{8, 8}, "t_study", "Greenhouse"},
                                                {"stump", {10, 8}, "t_shop", ""},
                                                {"dial", {9, 10}, "t_away", ""},
                                                {"board", {8, 10}, "t_daily", ""}}) {
        lumen->Add(1e5, true);
        Buy(building == std::string("stump") ? "Homes" : "Garden", building);
        // Buying leaves the building in hand. Its tip may come only after the place has been
        // confirmed.
        EXPECT_EQ(Showing(), "") << "while he looks for a place";
        // A building more than two cells wide is aimed 30 pixels above the cell, a smaller one
        // right at it.
        Use(ReachCell(cell) + Vec2(0, Data(building).size.x > 2 ? 30 : 0));
        Confirm();
        ReadTip(tip, pointed);
    }
    EXPECT_TRUE(Sees("Under the counters/Worth"));

    Use("More/Handle");
    EXPECT_FALSE(Sees("More/td_talents"));
    Use("Menu/td_bag");
    research_finished->Raise("test");
    // This is longer than the 15 s after which a tip without a button is gone.
    Play(20);
    EXPECT_EQ(Showing(), "t_nuts") << "its time doesn't run behind a panel";
    Kind("tulip_3")->Discover(true);
    // The event that research is finished is not raised again after this, yet the tip must come
    // back, so its occasion has to outlive the restart.
    Restart();  // before he has read it
    ReadTip("t_nuts", "Handle");
    Use("More/Handle");
    EXPECT_EQ(WhyNot("More/td_talents"), "");
    Kind("tulip_4")->DiscoverWithAnimation();
    // The condition itself presses the button: it fails until the button is there and ends the
    // wait with the first press that works.
    RunUntil([this] { return PressIfThere("Showcase/Reveal"); });
    Use("Showcase/Skip");
    ReadTip("t_pair");

    for (auto [seconds, tip, button] :
         {std::tuple{660, "t_gems", "Boost button/Open"}, {1500, "t_gift", "Gift button/Open"}}) {
        // The clock is set to 3 s before the tip is due. After 1.5 s of play it reads 658.5 in the
        // first case, still short of 660, so neither tip nor button may be there.
        time_data->SetTimeInSeconds(seconds - 3, seconds - 3);
        Play(1.5);
        EXPECT_FALSE(Step(tip).has_started || Sees(button));
        ReadTip(tip, "Open");
        EXPECT_EQ(WhyNot(button), "");
    }
}

TEST_F(TutorialTest, ATipWaitsWhileSomethingIsPlaced) {
    OpenSections(2);
    GoOnAfter("t_build");
    CloseAllNews();
    lumen->Add(1e5, true);
    Buy("Homes", "bower");
    Drag(Vec2(Window::Size()) / 2.f, {0, -700});
    // Noted to show that the camera doesn't turn to the fairy while a place is being chosen.
    const Vec3 view = Camera::Base()->object().position();
    The<TreasureGoblinManager>().SpawnLumenFairy();
    RunUntil([this] { return Showing() == "t_fairy"; });
    // The same tip runs out within 16 s when it can be seen. It is still there after the
    // cancelling, so its time must have stood still.
    Play(16);
    EXPECT_FALSE(Sees("Tutorial/Window")) << "it would lie over the free squares";
    EXPECT_EQ(Camera::Base()->object().position(), view);
    Use("Placing/Cancel");
    EXPECT_TRUE(Sees("Tutorial/Window")) << "its time doesn't run while it is away";
    Play(1.5);
    TapPointed(0.8f);
    EXPECT_TRUE(Sees("Caught fairy"));
}

TEST_F(TutorialTest, EachTextFitsItsWindowInEachLanguage) {
    // The text in the step and the one in the sheet are kept in two places. They are compared
    // before another language is set.
    for (TutorialStateData* step : Assets::All<TutorialStateData>())
        EXPECT_EQ(step->text, step->text_translation_data->text) << "the English of the sheet";
    for (const char* language : {"english", "german", "french", "spanish", "arabic", "japanese"}) {
        translation_manager->SetNewLanguage(*Assets::Get<TranslationLanguage>(language));
        Restart();
        TutorialWindow& window = *Tutorial().tutorialWindow;
        for (TutorialStateData* step : Assets::All<TutorialStateData>()) {
            // Size, text and button are set first and the layout is worked out after them.
            // Measured earlier, the height would be that of the step before. The text has to leave
            // 16 free: a window 200 high has room for 184.
            window.UpdateSize(step->window_size->size);
            window.UpdateText(step->translated_text());
            Tutorial()._confirm_button->object().SetActive(step->show_exit_button);
            Layout::UpdateAll();
            EXPECT_LE(window._text->rectangle().height(), step->window_size->size.y - 16)
                << step->key << " in " << language;
        }
    }
}

TEST_F(TutorialTest, EndsWithAPrestigeWhoseGemsHaveATip) {
    OpenSections(1);
    WaitFor("t_hello");
    Use("Tutorial/OK");  // now only the glowing square answers
    Kind("tulip_2")->Discover(true);
    CloseAllNews();
    external_data->test_mode = true;  // in place of ten sections
    prestige_start->Raise("test");
    Play(0.5);
    Use("Foot/Begin");
    Tap("td_dawn_question/Begin");
    Play(6);
    // After the new dawn nothing else may be active: the steps of the first days don't begin
    // again.
    EXPECT_EQ(Tutorial().states_curr_active, std::vector{&Step("t_dawn_gems")});
    EXPECT_TRUE(save_persistent->data->tutorial_states.Get("t_world"));
    CloseAllNews();
    WaitFor("t_dawn_gems");
    // Each tap leads to the next arrow, three in all. Arrows whose shape can't be seen are left
    // out, and exactly one must remain, or it would be unclear where to tap.
    for (int taps = 0; taps < 3; ++taps) {
        std::vector<SceneObject*> things = Pointed();
        std::erase_if(things, [this](SceneObject* thing) { return !Sees(*thing->FindBelow("Shape")); });
        ASSERT_EQ(things.size(), 1u);
        Use(Vec2(things[0]->position()));
    }
    EXPECT_TRUE(Sees("Dialogs/td_dawn_upgrades") && Step("t_dawn_gems").has_completed);
    Use("Dialogs/td_dawn_upgrades/Close");
    Use("Panels/td_worlds/Close");
    // The garden begins anew, but the hoe and the worlds are there at once, without the lessons
    // that first brought them.
    OpenFirstSection();
    UseCell({8, 8});
    EXPECT_TRUE(Sees("Tools/Hoe") && Sees("Menu/td_worlds"));
}

}  // namespace
