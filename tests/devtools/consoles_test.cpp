/*
 * Works the developer consoles as a player would, through tabs, buttons, fields and dropdowns, and
 * checks what changes in the game. The helpers build on each other: Open shows a tab, Push scrolls
 * to a control and uses it, and Fill and Does go through Push. The player must be an admin before
 * a tab can be opened. Success is read from game values or from the events raised since they were
 * last asked for, where show_alert means that a command found nothing to do. Commands that load
 * the world again must be followed by AwaitWorld before anything in it is looked at.
 */
#include "../buildings/buildings_test.h"
#include "boosts/boost.h"
#include "buildings/research/greenhouse.h"
#include "buildings/research/research.h"
#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/canvas/dropdown.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/text_input.h"
#include "engine/canvas/toggle.h"
#include "engine/device/files.h"
#include "engine/device/preferences.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "flora/soil/plots.h"
#include "flora/soil/queued_flora.h"
#include "flora/soil/seeds.h"
#include "framework/shared_values.h"
#include "input/external_data.h"
#include "minigames/fairies.h"
#include "persistence/execution_states.h"
#include "persistence/game_clock.h"
#include "quests/daily/slots.h"
#include "quests/daily/week.h"
#include "quests/quest.h"
#include "quests/quest_info.h"
#include "scenes/devtools/commands.h"
#include "scenes/shared/app.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/services.h"
#include "scenes/shared/worlds.h"
#include "services/ads/ad_unit.h"
#include "services/notices/reviews.h"
#include "workers/focus_boost.h"
#include "worlds/panels/prestige_panels.h"
#include "worlds/worlds.h"

namespace {

// Adds the handling of the consoles to the garden of BuildingsTest. Being an admin can come from
// two sides: from the server's file, read at a start, or from SetAdmin while the game runs.
struct ConsolesTest : BuildingsTest {
    bool is_admin_on_server_ = false;
    void Start() override {
        // The flag takes effect at the next Restart, since the first start is over when a test
        // sets it. That first start is needed, for it leaves the player's folder that is looked up
        // here. The file has to be there before the base class starts the game.
        if (is_admin_on_server_) {
            const std::string players = Files::DataFolder() + "-backend/players/";
            const std::string records = players + Files::FoldersIn(players).at(0) + "/private";
            Files::CreateFolder(records);
            // The value of the second entry is itself JSON written as a string, hence the escaped
            // quotes.
            Files::Write(records + "/data_server_side.json", R"({"data_server_side_Data Download Required": "true",
                "data_server_side_bools": "{\"admin_user\": true}"})");
        }
        BuildingsTest::Start();
    }
    // Changes the loaded data, then runs the callback so that the tools look at it again, and
    // gives them a moment to appear or go.
    void SetAdmin(bool is_admin) {
        Assets::Get<UserDataServerSideContainer>("save_server_side")->data->bools.Set("admin_user", is_admin);
        external_data->on_test_mode_toggled.Run();
        Play(0.4);
    }
    // May be called with the console open or closed: the button is used only if the console isn't
    // seen.
    void Open(const std::string& tab) {
        CloseNews();
        if (!Sees("Console"))
            Use("Open console");
        Use("Console/" + tab);
    }
    // It is scrolled into view first.
    void Push(const std::string& name) {
        const std::string target = "Console/" + name;
        // Tries five heights and stops moving as soon as nothing stands in the way of the target.
        // A frame must run after each move before it is asked again. If no height helps, Use is
        // left to report why.
        for (float position : {1.f, 0.75f, 0.5f, 0.25f, 0.f})
            if (!WhyNot(target).empty()) {
                Find(target).GetAbove<ScrollView>()->SetVerticalPosition(position);
                RunFrame();
            }
        Use(target);
    }
    void Fill(const std::string& field, const std::string& text) {
        Push(field);
        // Typing replaces what the field held. An empty text has no keys to press, so Backspace
        // stands in for it. Enter then hands the text over.
        text.empty() ? Press(Key::kBackspace) : Type(text);
        Press(Key::kEnter);
    }
    void Choose(const std::string& group, const std::string& option) {
        // Sets the index directly, without opening the list. The option must exist: one that isn't
        // found gives an index just behind the last.
        Dropdown& choice = Find<Dropdown>("Console/" + group + "/Argument");
        choice.SetIndex(int(std::ranges::find(choice.options(), option) - choice.options().begin()));
    }
    // Tells whether the console found something to do it with.
    bool Does(const std::string& command) {
        // The order matters. Closing the news may raise events of its own, and the first Raised
        // throws away whatever came before the command.
        CloseNews();
        Raised();
        Push(command);
        return Raised().find("show_alert") == std::string::npos;
    }
    void AwaitWorld() {
        // Waits for the last step of loading, and then for the world to come to rest.
        RunUntil([] { return es_final->has_completed(); });
        Settle();
    }
    std::string NextName() { return Find<TextInput>("Save name").text(); }
};

TEST_F(ConsolesTest, AreOnlyForAdmins) {
    // Test mode alone must not bring the tools: they are missing altogether here, not just hidden.
    external_data->test_mode = true;
    SetAdmin(false);
    EXPECT_EQ(Find("Developer tools").FindBelow("Tools"), nullptr);

    is_admin_on_server_ = true;
    Restart();
    Open("Garden");
    // The steps build on each other: Resume has to bring back the double speed from before the
    // pause, and the second Speed goes from 2 back to 1.
    for (auto [button, speed] : {std::pair("Speed", 2), {"Pause", 0}, {"Resume", 2}, {"Speed", 1}}) {
        Push(button);
        EXPECT_EQ(time_scale->Value(), speed) << button;
    }

    Open("Quests");
    Open("Money");
    // Only the first is a whole number. The others must leave the 120 as it is.
    for (const char* typed : {"120", "7x", "1.5", ""}) {
        Fill("Gold amount", typed);
        Push("Set gold");
        EXPECT_EQ(gold->Value, 120) << typed;
    }
    Fill("Gems amount", "33");
    Push("Set gems");
    EXPECT_EQ(boost_gems->Value, 33);
    Push("Much gold");
    EXPECT_EQ(gold->Value, 99999999);
    Push("Much lumen");
    // A limit of 50, 20 set and the same 20 added make 40 of 50, which is 0.8.
    Fill("Lumen limit", "50");
    Push("Set limit");
    Fill("Lumen amount", "20");
    Push("Set lumen");
    Push("Add lumen");
    EXPECT_EQ(lumen->pct_full(), 0.8);

    Open("More");
    Push("Performance");
    EXPECT_TRUE(Says("Machine", "Resolution: 1080x1920"));
    const Label& frames = Find<Label>("Performance/Frames");
    Play(1);
    EXPECT_EQ(frames.text(), "fps: 10\ntarget fps: 60");
    Use("Offer less");
    Use("td_slow_title/No");
    Use("Performance/Close");
    // Six frames of a quarter second would read as 4 fps if the closed panel were still counting.
    for (int i = 0; i < 6; ++i)
        RunFrame(0.25);
    EXPECT_FALSE(frames.text().starts_with("fps: 4"));

    Open("More");
    Push("Test mode");
    Use(Find<Toggle>("Test mode/Testing"));
    EXPECT_TRUE(external_data->test_mode);
    // Losing the rights closes the open panel and takes away the console's button, although test
    // mode is still on.
    SetAdmin(false);
    EXPECT_NE(WhyNot("Test mode/Close"), "");
    EXPECT_NE(WhyNot("Open console"), "");
}

// Pushes the buttons of all groups one after the other in one garden, so each block below has to
// leave the screen ready for the next command. The greenhouse, the running research and the daily
// quest are there to give the commands something to work on.
TEST_F(ConsolesTest, EveryCommandRunsInTheGarden) {
    OpenSections(3);
    lumen->Add(1500, true);
    Build("Garden", "greenhouse", {8, 8});
    The<ResearchBuildingController>().research_slots.front()->ForceStartResearch(Kind("tulip_3"));
    Assets::All<QuestSlot>().front()->LoadNewQuest(Assets::Get<QuestInfo>("daily_blaze"));
    SetAdmin(true);
    std::string idle;
    for (const ConsoleCommands& group : AllConsoleCommands(Find("Garden"))) {
        for (const ConsoleCommand& command : group.commands) {
            SCOPED_TRACE(command.text);
            const std::string text = command.text;
            Open(group.tab);
            // A hint means that the group has a field. Most commands take "1"; the two for map
            // files need a name, one with its folder and one without.
            if (group.hint)
                Fill(group.title + std::string("/Argument"), text == "Show file"  ? "meadow/1101_simple_grid_generation"
                                                             : text == "Keep map" ? "1101_simple_grid_generation"
                                                                                  : "1");
            Raised();
            Push(text);
            // An alert is no failure yet. The names are gathered and compared with the whole list
            // at the end.
            if (Raised().find("show_alert") != std::string::npos)
                idle += text + "; ";
            EXPECT_EQ(Complaints(), "");

            if (text == "Till all") {
                EXPECT_GT(tilled_plots->value.Count(), 20);
            } else if (text == "Free items") {
                Use("Free items/Close");
                Use("Panels/Close");
            } else if (text == "Steps on/off") {
                // The command is a switch, so it is pushed twice to leave the steps hidden again.
                EXPECT_TRUE(Sees("Start progress/Steps"));
                Open(group.tab);
                Push(text);
                EXPECT_FALSE(Sees("Start progress/Steps"));
                Open(group.tab);
            } else if (std::string(group.title) == "Map") {
                AwaitWorld();
            } else if (text == "Prestige") {
                // Prestige starts the world anew, so sections must be opened again for the
                // commands that follow.
                EXPECT_GT(prestige_gems->Value, 0);
                AwaitWorld();
                OpenSections(2);
            } else if (command.closes_console) {
                EXPECT_NE(WhyNot("Open console"), "");
                // Taps once per second of play until the console's button can be used again, at
                // most 65 times, so that a screen that never closes can't hang the test.
                for (int taps = 0; taps < 65 && !WhyNot("Open console").empty(); ++taps, Play(1))
                    Tap(Vec2(1000, 1796));  // reveals, skips and closes, or sits out an ad
            }
        }
    }
    // The order is that of the groups and commands. A new command that finds nothing to do shows
    // up here by name.
    EXPECT_EQ(idle, "Start quest; Buy upgrades; Refund; No refund; Unlock world; Wipe all saves; ")
        << "these need more than the first choice";
    Play(5);
    Push("Hide interface");
    EXPECT_FALSE(Sees("Top bar/Settings"));
    // A tap on the screen brings the interface back.
    Use(Vec2(540, 1850));
    EXPECT_TRUE(Sees("Top bar/Settings"));
    Push("Hide console");
    EXPECT_NE(WhyNot("Open console"), "");
}

// Sets up one young plant and one weed, so that the commands for both have a visible effect.
TEST_F(ConsolesTest, GardenCommandsDoWhatTheySay) {
    OpenSections(3);
    lumen->Add(1500, true);
    Build("Homes", "bower", {11, 8});
    spawn_flora->Raise("Test", PlantedFloraRequest{Kind("tulip_3"), PlaceOf({9, 9})});
    spawn_wild_flora->Raise("Test", WildFloraRequest{Kind("weed_1"), PlaceOf({8, 8}), 0});
    SetAdmin(true);
    Open("Garden");
    // Makes sure of the start, or the next checks could pass without the commands having done
    // anything.
    ASSERT_TRUE(PlantAt({8, 8}) && !PlantAt({9, 9})->IsMature());
    EXPECT_TRUE(Does("Remove weeds") && active_flora_controllers->GetAllWeeds().empty());
    EXPECT_TRUE(Does("Ripen all") && PlantAt({9, 9})->IsMature());
    // The two switches are separate: the first turns on sowing alone, the second planting from the
    // queue.
    EXPECT_TRUE(Does("Auto sow") && The<SeedManager>()._auto_plant && !The<QueuedFloraManager>()._auto_plant);
    EXPECT_TRUE(Does("Auto plant") && The<QueuedFloraManager>()._auto_plant);
    EXPECT_TRUE(Does("Unlock all") && Kind("bell_5")->Discovered());
    // Locking goes back to what is known from the start, so bell_1 stays discovered.
    EXPECT_TRUE(Does("Lock all") && !Kind("bell_5")->Discovered() && Kind("bell_1")->Discovered());

    const auto workers = Find("Garden").GetAllBelow<NPCFocusBoost>();
    ASSERT_GE(workers.size(), 2u);
    EXPECT_TRUE(Does("Offer boost") && std::ranges::all_of(workers, &Focus::boost_available));
    EXPECT_TRUE(Does("Full power") && workers.back()->curr_power_amount() > 1.5f);

    Fill("Time in this world/Argument", "90");
    Push("Set time");
    // The field takes minutes: 90 of them are 5400 seconds. One second is allowed for the time
    // that runs on.
    EXPECT_NEAR(time_data->GetTimeInSeconds(), 5400, 1);
    Push("Reset time");
    EXPECT_LT(time_data->GetTimeInSeconds(), 1);
    EXPECT_TRUE(Does("Gem fairy") && Scenes::Find<TreasureGoblinController>());
}

// Goes from quests to money to the remaining commands in one game, so later parts rest on earlier
// ones: the greenhouse that is refunded halfway is missing after the restart at the end.
TEST_F(ConsolesTest, QuestAndMoneyCommandsDoWhatTheySay) {
    OpenSections(3);
    lumen->Add(1e5, true);
    Build("Garden", "greenhouse", {8, 8});
    ResearchSlot& research = *The<ResearchBuildingController>().research_slots.front();
    research.ForceStartResearch(Kind("tulip_3"));
    SetAdmin(true);
    Open("Quests");
    EXPECT_TRUE(Does("Next step") && research.quest()->current_quest_step_index() == 1);
    EXPECT_TRUE(Does("Complete step") && research.quest()->IsCurrentQuestStepStateDone());
    Choose("Quest", "quest_31");
    EXPECT_FALSE(Does("Start quest")) << "its turn has not come";

    Quest& first = *quest_map->GetQuestById(Assets::Get<QuestInfo>("quest_01")->id);
    // Brings the quest by hand to the point where it may be started, which quest_31 above had not
    // reached.
    first.ForceCompleteCurrQuestStep();
    first.state = QuestState::CAN_START;
    Choose("Quest", "quest_01");
    EXPECT_TRUE(Does("Start quest") && first.is_active());

    QuestSlot& slot = *Assets::All<QuestSlot>().front();
    slot.LoadNewQuest(Assets::Get<QuestInfo>("daily_blaze"));
    const Quest& daily = *slot.quest();
    EXPECT_TRUE(Does("Finish quests") && daily.times_completed() == 1);
    Play(1);
    CloseNews();
    Fill("Notice board/Argument", "6");
    // The days count from 0, so 6 is the seventh. It is kept here because both commands below act
    // on this same day.
    const auto last_day = weekly_quest_data->Value()->daily_quest_data.at(6);
    EXPECT_TRUE(Does("Open day") && last_day->state == DailyQuestState::Active);
    EXPECT_TRUE(Does("Complete day") && last_day->state == DailyQuestState::Completed);

    // Must be looked up before the command, which changes the state it is found by.
    const auto tomorrow = weekly_quest_data->Value()->FirstDay({DailyQuestState::NextToOpen});
    ASSERT_TRUE(tomorrow);
    EXPECT_TRUE(Does("Next day") && tomorrow->state != DailyQuestState::NextToOpen);

    Open("Money");
    Choose("Building (it is gone after the next load)", "greenhouse");
    // Emptied first, so that whatever is there afterwards came from the refund.
    lumen->Set(0);
    EXPECT_TRUE(Does("Refund") && lumen->Value > 100);
    Choose("Boost", "boost_lumen");
    EXPECT_FALSE(Does("+1 minute")) << "it doesn't run";
    // 300 seconds, plus 60, minus 60. Five seconds are allowed for what runs off between the
    // pushes.
    for (auto [command, seconds] : {std::pair("Start boost", 300), {"+1 minute", 360}, {"-1 minute", 300}}) {
        Push(command);
        EXPECT_NEAR(Assets::Get<Boost>("boost_lumen")->GetTimeRemaining().TotalSeconds(), seconds, 5) << command;
    }

    prestige_gems->Set(20);
    auto& upgrades = *Find("Garden").GetBelow<PrestigeDetailsPanel>(true);
    upgrades.Show();
    Play(0.5);
    upgrades.Hide();
    Play(0.5);
    Open("Money");
    EXPECT_TRUE(Does("Buy upgrades"));
    EXPECT_EQ(prestige_gems->Value, 0) << "one level of the first, and nothing on credit";

    Open("More");
    UserDataPersistent& saved = *save_persistent->data;
    // Fills the history up to five ads watched just now, so that there is something to forget.
    saved.ad_history.Value()["gems"].resize(5, {"ad_in_house", Clock::UtcNow()});
    Choose("Placement", "ad_gems");
    EXPECT_TRUE(Does("Forget watched") && ad_gems->NumAdsWatched() == 0);
    Push("Ask for review");
    Use("No thanks");
    Open("More");
    EXPECT_TRUE(Does("Forget answer") && saved.ints.Get("review_state") == int(ReviewState::Unasked));
    Choose("World", "world_2");
    EXPECT_TRUE(Does("Unlock world"));
    Restart();
    EXPECT_TRUE(Assets::Get<WorldData>("world_2")->unlocked);
    // The refunded building is left out when the save is loaded, and the loader says so.
    EXPECT_EQ(Count("greenhouse"), 0);
    EXPECT_NE(Complaints().find("Skipping type_greenhouse"), std::string::npos);
}

// Walks through the commands that change the map, all on one garden. After each the greenhouse
// must stand there once, neither lost nor doubled, and still hold its cell.
TEST_F(ConsolesTest, MapCommandsForgetNothingOfTheGarden) {
    OpenSections(3);
    lumen->Add(1500, true);
    Build("Garden", "greenhouse", {8, 8});
    SetAdmin(true);
    for (auto [command, argument] : {std::pair("Next stage", ""),
                                     {"Stage back", ""},
                                     {"Go to stage", "0"},
                                     {"Show file", "hollow/2202_simple_grid_generation"},
                                     {"Keep map", "1101_simple_grid_generation"}}) {
        SCOPED_TRACE(command);
        Open("More");
        Fill("Map/Argument", argument);
        Push(command);
        AwaitWorld();
        EXPECT_EQ(Count("greenhouse"), 1);
        EXPECT_FALSE(IsFree({8, 8}));
    }
}

// The account on the server holds newer amounts than the snapshot. Loading the snapshot must win
// over them, also after a restart, until the next upload.
TEST_F(ConsolesTest, ASnapshotOrAWipeIsNotUndoneByTheAccount) {
    is_admin_on_server_ = true;
    Restart();
    Open("More");
    Play(2);
    gold->Set(77);
    Push("Quicksave");
    // Changes both currencies and asks for a cloud save, with time before and after for it to go
    // through.
    auto upload = [](double amount) {
        Play(3);
        gold->Set(amount);
        boost_gems->Set(amount);
        request_cloud_save->Raise("Test");
        Play(1);
    };
    upload(5);
    upload(6);
    Push("Quickload");
    AwaitWorld();
    EXPECT_EQ(gold->Value, 77);
    // The account was last sent 6, so 77 shows that the device's save was taken at this start too.
    Restart();
    EXPECT_EQ(gold->Value, 77);

    upload(8888);
    EXPECT_EQ(Preferences::GetInt("device_save_wins"), 0) << "the account has its say again";
    Open("More");
    // The command wants this word typed first.
    Fill("New player/Argument", "wipe");
    Push("Wipe all saves");
    AwaitWorld();
    EXPECT_EQ(gold->Value, 0);
    // The gems need only be below what was uploaded; the test doesn't fix the amount a new player
    // has.
    EXPECT_LT(boost_gems->Value, 8888);
    EXPECT_TRUE(Sees("Open console"));
}

TEST_F(ConsolesTest, QuickloadBringsBackTheLatestQuicksave) {
    // The next name is one above the highest quicksave, so 10. Compared as text, 9 would later
    // come after 10, and other_40 must not count at all.
    for (const char* folder : {"quicksave_2", "quicksave_9", "other_40"})
        Files::CreateFolder(Files::DataFolder() + "/" + folder);
    SetAdmin(true);
    Open("More");
    EXPECT_EQ(NextName(), "quicksave_10");
    gold->Set(77);
    Push("Quicksave");
    EXPECT_EQ(NextName(), "quicksave_11");

    Fill("Save name", "mine");
    gold->Set(5);
    Push("Save");
    EXPECT_EQ(NextName(), "mine");
    // The first answer writes 6 over the 5, the second leaves the file alone while the game goes
    // on with 7.
    for (auto [amount, answer] : {std::pair(6, "Overwrite Save"), {7, "Cancel"}}) {
        gold->Set(amount);
        Push("Save");
        Use(answer);
    }

    // "mine" was saved later, but only numbered quicksaves are meant, so the 77 comes back and not
    // the 6.
    Push("Quickload");
    AwaitWorld();
    EXPECT_EQ(gold->Value, 77);

    Open("More");  // he is an admin from the start now
    Push("Snapshot");
    Use("mine");
    // The choice is kept on the device, which is how the list can still show it after the world is
    // loaded again.
    EXPECT_EQ(Preferences::GetText("last_custom_save_selected_for_load"), "mine");
    Push("Load");
    AwaitWorld();
    EXPECT_EQ(gold->Value, 6);
    Open("More");
    EXPECT_EQ(Read("Snapshot"), "mine");
}

// Tries names that would lead out of the save folder or are empty, then a load with nothing to
// choose from.
TEST_F(ConsolesTest, BadNamesAndMissingSnapshotsDoNoHarm) {
    SetAdmin(true);
    Open("More");
    for (const char* name : {"../x", "a/b", "..", ".", ""}) {
        Fill("Save name", name);
        Raised();
        Push("Save");
        // The name must be turned down before the event that does the saving is raised.
        EXPECT_EQ(Raised().find("save_specific"), std::string::npos) << name;
    }
    Find<Dropdown>("Snapshot").SetOptions({});
    Push("Load");
    EXPECT_EQ(Raised().find("load_specific"), std::string::npos);
    // No quicksave was made in this test, so number 0 is asked for. The player is told, and the
    // game goes on and still saves the 12.
    Push("Quickload");
    EXPECT_EQ(Complaints(), "SaveManager There is no save \"quicksave_0\"");
    EXPECT_TRUE(Says("Alert panel", "There is no save"));

    gold->Set(12);
    Restart();
    EXPECT_EQ(gold->Value, 12);
}

}  // namespace
