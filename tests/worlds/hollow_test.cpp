// The list of worlds, and the Hollow as a race.
#include "engine/device/clipboard.h"
#include "flora/kinds/catalogue.h"
#include "framework/game_events_manager.h"
#include "gridmap/sections.h"
#include "other_worlds_test.h"
#include "persistence/game_clock.h"
#include "quests/quest.h"
#include "scenes/shared/quests.h"
#include "worlds/lives.h"
#include "worlds/skins.h"
#include "worlds/world_end.h"
#include "worlds/world_scores.h"
#include "worlds/world_unlocks.h"

namespace {

// Shared steps for the race: setting its clock, entering it at once without its terms, and
// restarting it through the question that guards it.
struct HollowTest : OtherWorldsTest {
    static void SetClock(double seconds) { time_data->SetTimeInSeconds(seconds, seconds); }
    void Enter() {
        Hollow().UnlockWorld();
        // The opened world is saved before the switch is asked for.
        Hollow().Save(save_persistent);
        go_to_world->Raise("test", &Hollow());
        AwaitWorld();
    }
    // It asks first, and gives him time to think.
    void RestartBy(const Target& button) {
        // The first round ends with No and must lose nothing. The second waits 1.5 seconds, after
        // which Yes can be used.
        Use(button);
        EXPECT_NE(WhyNot("td_account_sure/Yes"), "");
        Use("td_account_sure/No");
        EXPECT_GT(grid_sections->count_unlocked(), 0);
        // The button may lie in the results, which are closed by now, so they are opened again
        // from the sign.
        if (!WhyNot(button).empty())
            Use("World over/Results");
        Use(button);
        Play(1.5);
        EXPECT_TRUE(Says("td_account_sure", "Everything in this world will be lost"));
        Leave("td_account_sure/Yes");
    }
};

TEST_F(HollowTest, OpensWithTheEighthSectionAndIsWonLostAndRestarted) {
    // One short of the eight that open the second world, so its terms are shown and Go can't be
    // used.
    OpenSections(7);
    show_world_selection_panel->Raise("test");
    CloseNews();
    Play(0.5);
    const size_t lines = Hollow().gameplay_data->default_flora_lines->Value().size() - 1;  // without the weeds
    EXPECT_TRUE(Says("world_2", Format("Fields: 8\nPlant lines: {0}\nUnlocked: No", lines)));
    EXPECT_EQ(Read("world_2/Terms"), Hollow().unlock_condition.GetDescription());
    EXPECT_NE(WhyNot("world_2/Go"), "");
    EXPECT_FALSE(Sees("world_1/Go") || Sees("world_1/Restart") || Sees("Time left"));
    Use("Panels/td_worlds/Close");

    // Paying for the next section, the eighth, is what unlocks the world.
    grid_section_paid->Raise("test", grid_sections->next());
    RunUntil([&] { return Sees("Unlocked"); });
    Play(0.5);
    CloseNews();
    EXPECT_EQ(Read("world_2/Best"), "--") << "the news lead to the list";
    // Kept for later, when the place of Restart is compared with it.
    const Vec2 go = WritingIn("world_2/Go").at(0).pixels.min;
    Leave("world_2/Go");
    ASSERT_EQ(World(), "world_2");
    // The last digit is left open, since some seconds of the 75 minutes have already gone.
    EXPECT_TRUE(Says("Time left", "01:14:5"));
    EXPECT_TRUE(Find("Fog/Clouds").FindBelow("conifer"));
    EXPECT_FALSE(Find("Fog/Clouds").FindBelow("tree") || Find("Fog/Clouds").FindBelow("tree_pink"));

    // Won
    OpenSections(7);
    CloseNews();
    const double gems = boost_gems->Value;
    EXPECT_FALSE(Sees("Dialogs/Results"));
    // Half of the 4500 seconds. All seven further fields give 5000 points and half the time left
    // gives 2500, which makes 7500.
    SetClock(2250);
    OpenSections(8);
    CloseNews();
    Use("Results/Copy");
    EXPECT_EQ(Clipboard::Text(),
              "Results: Misty Hollow  \nConditions\nOpen all eight fields - Success\nWithin 75 minutes - Success"
              "\n\nScores\n\nFields beyond the first (7) - 5000\nTime (00:37:30) - 2500"
              "\nTotal Score - 7500\nCurrent High Score - 7500");
    EXPECT_TRUE(Says("Dialogs/Results", "NEW HIGH SCORE!!!"));
    Use("Results/Close");
    EXPECT_TRUE(Says("World over", "WORLD OVER: Misty Hollow"));
    // The whole time has passed, but the race was won at 00:37:30 and the display stays there.
    SetClock(4500);
    Play(0.5);
    EXPECT_FALSE(Sees("Dialogs/Results")) << "he has won, however long he stays";
    EXPECT_EQ(Read("Time left"), "00:37:30");
    // The results come up again after the restart, while the prize of 50 is not added a second
    // time.
    Restart();
    CloseNews();
    EXPECT_TRUE(Says("Dialogs/Results", "Within 75 minutes; Success"));
    EXPECT_TRUE(Says("Dialogs/Results", "Total Score:; 7500"));
    EXPECT_TRUE(Says("Dialogs/Results", "Prize; 50 Gems"));
    EXPECT_EQ(boost_gems->Value, gems + 50) << "the next start does not pay again";
    Use("Results/Close");
    Use("World over/Results");

    // Lost
    RestartBy("Results/Restart");
    EXPECT_EQ(grid_sections->count_unlocked(), 0);
    EXPECT_FALSE(Sees("Dialogs/Results") || Sees("World over/Sign"));
    OpenFirstSection();
    // One second before the end, so that the race is lost while the game runs and not by a jump of
    // the clock.
    SetClock(4499);
    Play(3);
    EXPECT_EQ(Read("Time left"), "00:00:00");
    EXPECT_TRUE(Says("Dialogs/Results", "Open all eight fields; Fail; Within 75 minutes; Fail"));
    // This race scores 0, and the high score of the first one stands.
    EXPECT_TRUE(Says("Dialogs/Results", "Total Score:; 0; Current High Score:; 7500; \nTry again!"));
    EXPECT_EQ(boost_gems->Value, gems + 100);
    Use("Results/Leave");
    EXPECT_EQ(Read("world_2/Best"), "7500");
    EXPECT_FALSE(Sees("Tabs/td_new_dawn"));
    EXPECT_GT(glm::distance(go, WritingIn("world_2/Restart").at(0).pixels.max), 400) << "no habit may wipe a race";
    RestartBy("world_2/Restart");
    // A restarted race begins its time anew.
    EXPECT_LT(time_data->GetTimeInSeconds(), 10);

    // The result is dropped: it takes off what was raised so far, so that the last check is about
    // the return alone.
    Raised();
    GoTo("world_1");
    EXPECT_EQ(grid_sections->count_unlocked(), 8);
    EXPECT_EQ(Raised().find("world_unlocked"), std::string::npos);
}

TEST_F(HollowTest, OnceOpenItEarnsItsSkinWhereverHeLooksFirst) {
    // The terms of the world are met first, as it is entered here by the ordinary way and not
    // through Enter().
    OpenSections(8);
    GoTo("world_2");
    for (const char* tap : {"More/Handle", "More/td_skins"})
        Use(tap);
    CloseNews();
    for (const char* tap : {"td_skins/Mist", "Starry", "Skin details/Wear"})
        Use(tap);
    EXPECT_TRUE(Says("Skin details", "Starry; Price: \n- Open Misty Hollow  - Deep Roots; In use"));
}

TEST_F(HollowTest, ALostRaceCountsTheClearingsThatAreOpenAndPaysOnce) {
    Enter();
    // The time is up before a single field is open, so the first result counts none.
    SetClock(4500);
    Play(0.5);
    EXPECT_TRUE(Says("Dialogs/Results", "Fields beyond the first (0); 0"));
    // Opened after the end, and still counted at the next start: two beyond the first give 2 *
    // 5000 / 7, cut to 1428.
    OpenSections(3);
    // Taken after the race has ended, so the last line shows that neither the restart nor the
    // eighth field pays again.
    const double gems = boost_gems->Value;
    Restart();
    EXPECT_TRUE(Says("Dialogs/Results", "Fields beyond the first (2); 1428; Time (01:15:00); 0"));
    OpenSections(8);
    EXPECT_TRUE(Says("Dialogs/Results", "Open all eight fields; Success; Within 75 minutes; Fail"));
    EXPECT_EQ(boost_gems->Value, gems);
}

TEST_F(HollowTest, MostOfItsGemsAreEarnedWithTheSeventhField) {
    Enter();
    OpenSections(7);
    const double before = boost_gems->Value;
    // Put straight into the state in which it can be finished, to look at the reward alone.
    quest_map->GetQuestById("hollow_quest_3")->state = QuestState::CAN_FINISH;
    QuestHub()->FinishQuest("hollow_quest_3");
    EXPECT_EQ(boost_gems->Value, before + 250);
    OpenSections(8);
    Play(0.5);
    // The 50 for winning come on top of the quest's 250.
    EXPECT_EQ(boost_gems->Value, before + 250 + 50);
}

TEST_F(HollowTest, ARestartPaysTheQuestsThatAreDone) {
    Enter();
    OpenSections(7);
    // Both quests are brought to their end, but only the first is finished through the hub. The
    // second is left for the restart to deal with.
    for (const char* id : {"hollow_quest_1", "hollow_quest_2"}) {
        Quest& quest = *quest_map->GetQuestById(id);
        quest.ForceCompleteCurrQuestStep();
        QuestHub()->AdvanceQuest(id, false);
        if (quest.info->id == "hollow_quest_1")
            QuestHub()->FinishQuest(id);
    }
    // Read after the first quest was finished, so its reward is not in the difference.
    const double before = boost_gems->Value;
    OpenWorldsTab("td_worlds");
    RestartBy("world_2/Restart");
    EXPECT_EQ(boost_gems->Value, before + 250) << "the third one has been done before it could begin";
    EXPECT_TRUE(Assets::Get<SkinData>("tiles_moss")->IsUnlocked());
}

TEST_F(HollowTest, WorldsWithoutTermsOpenAtOnceAndHiddenOnesShowToTesters) {
    Hollow().unlock_condition = {};
    Hollow().is_hidden_world = true;
    // The conditions were changed after the start, so they have to be gone through again for the
    // world to open.
    The<WorldUnlockManager>().Load();
    EXPECT_TRUE(save_persistent->data->world_unlock_status.Get("world_2"));
    Play(0.6);
    CloseNews();
    EXPECT_TRUE(Sees("world_1/Name") && !Sees("world_2/Name"));
    // Hidden worlds are left out of the list until this is set. The tab is then used again to see
    // the list with it.
    external_data->test_mode = true;
    Use("Tabs/td_worlds");
    EXPECT_EQ(WhyNot("world_2/Go"), "");
}

TEST_F(HollowTest, KilledDuringASwitchHeIsInOneWorldWithAllThatHeHad) {
    Hollow().UnlockWorld();
    gold->Add(70);
    boost_gems->Add(5);
    go_to_world->Raise("test", &Hollow());
    // A single frame, so the game is stopped while the switch is under way, and the next start has
    // only what is on disk.
    RunFrame();
    RestartFrom(OnDisk());
    EXPECT_EQ(World(), "world_1");
    EXPECT_EQ(gold->Value, 70);
    EXPECT_EQ(boost_gems->Value, 105);
}

TEST_F(HollowTest, OtherKindsOfEndsScoresAndRewards) {
    Enter();
    WorldGameplayData& rules = *Hollow().gameplay_data;
    EXPECT_EQ(Hollow().conditions(), "<b>Conditions</b>: (1) Open all eight fields, (2) Within 75 minutes");
    EXPECT_EQ(Hollow().scores(), "<b>Score</b>: (1) Fields beyond the first, (2) Time");
    // 90061 seconds are one day, one hour, one minute and one second, and the second is not shown.
    EXPECT_EQ(RunTimeText(90061), "1d 01:01");

    Lives lives;
    SharedInt left, dawns;
    lives.value = &left;
    WorldConditionLives rich;
    rich._lives = &lives;
    rich.max_value = 3;
    int ends = 0;
    rich.Setup([&] { ++ends; });
    // The limit is 3: a count of 2 does nothing, 3 ends the world, and neither 4 nor the fall to 0
    // ends it again.
    for (int count : {2, 3, 4, 0})
        lives.Set(count);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(rich.SuccessString(), "--");

    WorldScoreLives by_lives;
    WorldScorePrestige by_dawns;
    by_lives._lives = &lives;
    by_dawns._prestiges = &dawns;
    by_lives._max_value = by_dawns._max_value = 4;
    WorldScores scores;
    // The same score stands in the list twice, to see how the last line is treated differently
    // from the one before it.
    scores.scores = {&by_lives, &by_dawns, &by_dawns};
    struct Case {
        int most, dawns;
        const char* points;
    };
    // Three lines share 10000 points. When all are at their best the last one takes what the
    // others leave: 3334 after twice 3333, or all 10000 after two zeros. With one dawn of four it
    // gets its own share, 7500 / 3 = 2500. A count of -9 is treated like 0.
    for (Case with : {Case{10000, 0, "3333 3333 3334"},
                      {10000, 1, "3333 2500 2500"},
                      {10000, -9, "3333 3333 3334"},
                      {1000, 1, "0 0 0"},
                      {1000, 0, "0 0 10000"}}) {
        by_lives._max_score = by_dawns._max_score = with.most;
        // The lives were left at 0 above, so only the dawns vary from case to case.
        dawns.SetValue(with.dawns);
        EXPECT_EQ(JoinTexts(scores.GetScaledList(), " ", [](auto& line) { return std::to_string(line.points); }),
                  with.points);
    }

    SharedDouble prize;
    // The reward reads its amount from here, and the same 12 turn up as gold once the world is
    // over.
    prize._value = 12;
    WorldRewardCurrencyBasedOnSharedDouble reward;
    reward._currency = gold;
    reward._amount = &prize;
    rules.world_completion_rewards = {&reward};
    rules.world_scores = Assets::Get<WorldScores>("meadow_scores");
    // Called directly, so the new scores and rewards are used without playing the race to its end.
    The<WorldConditionsManager>().HandleWorldAlreadyOver();
    Play(0.5);
    EXPECT_EQ(gold->Value, 12);
    EXPECT_TRUE(Says("Dialogs/Results", "Completion; 100%"));
    EXPECT_EQ(save_persistent->data->ints.Get("score_world_2"), 1);

    Scores best;
    // A lower score doesn't replace a better one, so hill keeps its 5 against 4. An unknown level
    // gives -1 until all are enabled, and then 1.
    best.Load({{"hill", 5}});
    best.UpdateScore("hill", 4);
    best.UpdateScore("vale", 2);
    EXPECT_EQ((std::array{best.GetScore("hill"), best.GetScore("vale"), best.GetScore("sea")}), (std::array{5, 2, -1}));
    best.EnableAllLevels();
    EXPECT_EQ(best.GetScore("sea"), 1);
}

TEST_F(HollowTest, CanBeReadInEachLanguage) {
    Enter();
    // With the time already up, the results are there to be read after the restart in each
    // language.
    SetClock(4500);
    for (size_t language = 0; language < translation_languages->Value().size(); ++language) {
        RestartIn(language);
        LookAt("Dialogs/Results");
        Use("Results/Restart");
        LookAt("Dialogs/td_account_sure");
        // Answered with No, so the race stays over and the next language finds the same dialogs.
        Use("td_account_sure/No");
        LookAt("World over");
        OpenWorldsTab("td_worlds");
        LookAt("Panels/td_worlds");
    }
}

}  // namespace
