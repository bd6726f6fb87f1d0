#include "../buildings/buildings_test.h"
#include "buildings/research/greenhouse.h"
#include "buildings/research/research.h"
#include "economy/currency.h"
#include "engine/canvas/dropdown.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/text_input.h"
#include "engine/canvas/toggle.h"
#include "engine/device/files.h"
#include "engine/device/preferences.h"
#include "flora/soil/plots.h"
#include "framework/shared_values.h"
#include "input/external_data.h"
#include "persistence/execution_states.h"
#include "quests/daily/slots.h"
#include "quests/quest_info.h"
#include "scenes/devtools/commands.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"

namespace {

struct ConsolesTest : BuildingsTest {
    bool is_admin_on_server_ = false;
    void Start() override {
        if (is_admin_on_server_) {
            const std::string players = Files::DataFolder() + "-backend/players/";
            const std::string records = players + Files::FoldersIn(players).at(0) + "/private";
            Files::CreateFolder(records);
            Files::Write(records + "/data_server_side.json", R"({"data_server_side_Data Download Required": "true",
                "data_server_side_bools": "{\"admin_user\": true}"})");
        }
        BuildingsTest::Start();
    }
    void SetAdmin(bool is_admin) {
        Assets::Get<UserDataServerSideContainer>("save_server_side")->data->bools.Set("admin_user", is_admin);
        external_data->on_test_mode_toggled.Run();
        Play(0.4);
    }
    void Open(const std::string& tab) {
        CloseNews();
        if (!Sees("Console"))
            Use("Open console");
        Use("Console/" + tab);
    }
    // It is scrolled into view first.
    void Push(const std::string& name) {
        const std::string target = "Console/" + name;
        for (float position : {1.f, 0.5f, 0.f})
            if (!WhyNot(target).empty()) {
                Find(target).GetAbove<ScrollView>()->SetVerticalPosition(position);
                RunFrame();
            }
        Use(target);
    }
    void Fill(const std::string& field, const std::string& text) {
        Push(field);
        text.empty() ? Press(Key::kBackspace) : Type(text);
        Press(Key::kEnter);
    }
    void AwaitWorld() {
        RunUntil([] { return es_final->has_completed(); });
        Settle();
    }
    std::string NextName() { return Find<TextInput>("Save name").text(); }
};

TEST_F(ConsolesTest, AreOnlyForAdmins) {
    external_data->test_mode = true;
    SetAdmin(false);
    EXPECT_EQ(Find("Developer tools").FindBelow("Tools"), nullptr);

    is_admin_on_server_ = true;
    Restart();
    Open("Garden");
    for (auto [button, speed] : {std::pair("Speed", 2), {"Pause", 0}, {"Resume", 2}, {"Speed", 1}}) {
        Push(button);
        EXPECT_EQ(time_scale->Value(), speed) << button;
    }

    Open("Quests");
    Open("Money");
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
    for (int i = 0; i < 6; ++i)
        RunFrame(0.25);
    EXPECT_FALSE(frames.text().starts_with("fps: 4"));

    Open("More");
    Push("Test mode");
    Use(Find<Toggle>("Test mode/Testing"));
    EXPECT_TRUE(external_data->test_mode);
    SetAdmin(false);
    EXPECT_NE(WhyNot("Test mode/Close"), "");
    EXPECT_NE(WhyNot("Open console"), "");
}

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
            if (group.hint)
                Fill(group.title + std::string("/Argument"), text == "Show file"  ? "meadow/1101_simple_grid_generation"
                                                             : text == "Keep map" ? "1101_simple_grid_generation"
                                                                                  : "1");
            Raised();
            Push(text);
            if (Raised().find("show_alert") != std::string::npos)
                idle += text + "; ";
            EXPECT_EQ(Complaints(), "");

            if (text == "Till all") {
                EXPECT_GT(tilled_plots->value.Count(), 20);
            } else if (text == "Free items") {
                Use("Free items/Close");
                Use("Panels/Close");
            } else if (text == "Prestige") {
                AwaitWorld();
                OpenSections(2);
            } else if (command.closes_console) {
                EXPECT_NE(WhyNot("Open console"), "");
                for (int taps = 0; taps < 65 && !WhyNot("Open console").empty(); ++taps, Play(1))
                    Tap(Vec2(1000, 1796));  // reveals, skips and closes, or sits out an ad
            }
        }
    }
    EXPECT_EQ(idle, "Buy upgrades; ") << "no panel has offered one";
    Play(5);
    Push("Hide console");
    EXPECT_NE(WhyNot("Open console"), "");
}

TEST_F(ConsolesTest, QuickloadBringsBackTheLatestQuicksave) {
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
    for (auto [amount, answer] : {std::pair(6, "Overwrite Save"), {7, "Cancel"}}) {
        gold->Set(amount);
        Push("Save");
        Use(answer);
    }

    Push("Quickload");
    AwaitWorld();
    EXPECT_EQ(gold->Value, 77);

    Open("More");  // he is an admin from the start now
    Push("Snapshot");
    Use("mine");
    EXPECT_EQ(Preferences::GetText("last_custom_save_selected_for_load"), "mine");
    Push("Load");
    AwaitWorld();
    EXPECT_EQ(gold->Value, 6);
    Open("More");
    EXPECT_EQ(Read("Snapshot"), "mine");
}

TEST_F(ConsolesTest, BadNamesAndMissingSnapshotsDoNoHarm) {
    SetAdmin(true);
    Open("More");
    for (const char* name : {"../x", "a/b", "..", ".", ""}) {
        Fill("Save name", name);
        Raised();
        Push("Save");
        EXPECT_EQ(Raised().find("save_specific"), std::string::npos) << name;
    }
    Find<Dropdown>("Snapshot").SetOptions({});
    Push("Load");
    EXPECT_EQ(Raised().find("load_specific"), std::string::npos);
    Push("Quickload");
    EXPECT_EQ(Complaints(), "SaveManager There is no save \"quicksave_0\"");

    gold->Set(12);
    Restart();
    EXPECT_EQ(gold->Value, 12);
}

}  // namespace
