// Each kind of action, in quests of the test's own.
#include "buildings/builder.h"
#include "buildings/building_data.h"
#include "flora/merging/recipes.h"
#include "inventory/items_reference.h"
#include "inventory/panels/inventory_panel.h"
#include "inventory/panels/slot_panel.h"
#include "minigames/fairies.h"
#include "minigames/fairy_kinds.h"
#include "quests/panels/quest_widgets.h"
#include "quests/quests_test.h"
#include "scenes/quests/quests.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/minigames.h"
#include "scenes/wiring.h"

using enum QuestState;

// Writes small quests of its own, does deeds by raising the channels that the game raises for
// them, and reads back progress, status and state. Quests are read at a start, so a restart
// follows after they are written. The first test goes through the kinds of action in a table, the
// second is about weeds pulled before a quest began, and the third pays deposits through the
// panels.
struct QuestActionsTest : QuestsTest {
    static void Merge(const std::string& outcome) {
        merge_completed_data->Raise("test", Kind(outcome)->recipe_to_create);
    }
    // A building that is merely loaded from the save is placed as well, with is_loading set, and
    // that must not count as building it.
    static void Place(const char* building, bool is_loading) {
        building_placed->Raise("test", PlacedBuilding{Assets::Get<BuildingData>(building), is_loading});
    }
    // The listeners get a pointer to a fairy made for this call, with an empty look below it. It
    // is removed once the catch has been told.
    static void Catch(const char* kind) {
        auto& fairy = SceneObject::New("Fairy").Add<TreasureGoblinController>();
        fairy.Setup(Assets::Get<TreasureGoblinData>(kind), &SceneObject::New("Look", &fairy.object()), {}, {});
        treasure_goblin_caught->Raise("test", &fairy);
        Destroy(&fairy.object());
    }
};

TEST_F(QuestActionsTest, CountTheirOwnDeedsOverARestart) {
    auto plant = [](const char* kind) { flora_planted_string->Raise("test", kind); };
    // What is asked, the deeds before the restart, the progress and the beginning of the status
    // expected after it, and the deeds that complete the quest.
    struct Case {
        Deed deed;
        std::function<void()> some;
        const char *progress, *status;
        std::function<void()> the_rest;
    };
    // The quests run side by side, so a deed may count for several. For "merge", tulip_2 and
    // daisy_2 are merged, and tulip_3 from the next case: one tulip_2 and three of any kind, 1 + 3
    // = 4 of 6. Progress isn't capped: three bell_1 where one is wanted give "3/2", yet the quest
    // can't finish without puff_1. Deeds that don't fit count for nothing, such as a purchase of
    // 1e9 gold that can't be paid.
    const std::vector<Case> cases = {
        {{"plant", {{"bell_1", 1}, {"puff_1", 1}}},
         [&] { plant("bell_1"), plant("bell_1"), plant("bell_1"), plant("lily_1"); },
         "3/2",
         "Grow 1/1 Duskbell by sowing\n",
         [&] { plant("puff_1"); }},
        {{"plant_rank", {{"rank_2", 2}}},
         [&] { plant("tulip_2"), plant("tulip_3"), plant("unheard of"); },
         "1/2",
         "Grow 1/2 Rank 2 plants by sowing (",
         [&] { plant("daisy_2"); }},
        {{"merge", {{"tulip_2", 2}, {"flora_any", 4}}},
         [] { Merge("tulip_2"), Merge("daisy_2"); },
         "4/6",
         "Grow 1/2 Strange sprout II by merging\nGrow 3/4",
         [] { Merge("tulip_2"); }},
        {{"merge_rank", {{"rank_3", 2}}},
         [] { Merge("tulip_3"), merge_completed_data->Raise("test", 3); },
         "1/2",
         "Grow 1/2 Rank 3 plants by merging",
         [] { Merge("daisy_3"); }},
        {{"discover", {{"lily_1", 5}, {"lily_2", 0}}},
         [] { Kind("lily_1")->Discover(true); },
         "1/2",
         "Discover a new plant: 1/1 Emberlily\nDiscover a new plant: 0/1 Strange sprout II",
         [] { Kind("lily_2")->Discover(true); }},
        {{"weed", {{"flora_any", 2}}},
         [] { weed_removed_string->Raise("test", "weed_1"); },
         "1/2",
         "Pull weeds 1/2",
         [] { weed_removed_string->Raise("test", "weed_2"); }},
        {{"catch", {{"fairy_any", 2}}},
         [] { Catch("fairy_lumen"); },
         "1/2",
         "Catch 1/2 fairies",
         [] { Catch("fairy_bgem"); }},
        {{"build", {{"lamp", 2}}},
         [] { Place("lamp", false), Place("lamp", true), Place("dial", false); },
         "1/2",
         "Build: 1/2 ",
         [] { Place("lamp", false); }},
        {{"tend", {{"flora_tended", 2}}},
         [] { flora_tended->Raise("test", false); },
         "1/2",
         "Water plants 1/2",
         [] { flora_tended->Raise("test"); }},
        {{"earn", {{"gold", 2000}}}, [] { gold->Add(1500); }, "75/100", "Gather 1.50k/2k Gold", [] { gold->Add(900); }},
        {{"spend", {{"gold", 500}}},
         [] { gold->Purchase(320), gold->Purchase(1e9); },
         "320/500",
         "Spend 320/500 Gold",
         [] { gold->Purchase(700); }},
        {{"wait", {{"seconds", 1000}}},
         [] { StayAway(TimeSpan::FromSeconds(490)); },
         "50/100",
         "Wait 8:",
         [] { StayAway(TimeSpan::FromSeconds(510)), Play(1.2); }},
    };
    // Each quest is named after its action, and the checks below find it by that.
    for (const Case& one : cases)
        Write(one.deed.action, {{one.deed}});
    Write("have_building", {{{"have_building", {{"jar", 1}}}}});
    Restart();
    // All deeds are done before a single restart, so the counts read afterwards must have come
    // through the save.
    for (const Case& one : cases)
        one.some();
    Restart();
    for (const Case& one : cases) {
        const std::string& id = one.deed.action;
        EXPECT_EQ(ProgressOf(id), one.progress) << id;
        EXPECT_TRUE(StepOf(id).status.starts_with(one.status)) << StepOf(id).status;
        EXPECT_EQ(StateOf(id), IN_PROGRESS) << id;
        one.the_rest();
        EXPECT_EQ(StateOf(id), CAN_FINISH) << id;
    }
    OpenFirstSection();
    // No case places a jar: this action asks what there is, not what is done, and can finish
    // without a deed.
    EXPECT_EQ(StateOf("have_building"), CAN_FINISH);
}

TEST_F(QuestActionsTest, CountWeedsThatWerePulledBeforeButNotForAnErrand) {
    OpenFirstSection();
    CloseNews();
    lumen->Add(200);
    // Sets a weed and orders it to be pulled. The pulling itself takes longer, so the callers wait
    // for the plant to disappear.
    const auto order = [this](Coord cell) {
        Wild("weed_1", cell);
        Play(1);
        UseCell(cell);
        Use("Wild plant/Do");
    };
    order(kHere);
    RunUntil([] { return !PlantAt(kHere); });
    const Steps two_weeds = {{{"weed", {{"flora_any", 2}}}}};
    Write("story", two_weeds);
    Write("errand", two_weeds, [](QuestInfo& info) { info.type = QuestType::Daily; });
    Restart();
    // Started after the first weed was gone. The story counts that weed, the errand begins at 0.
    QuestHub()->StartQuest("errand");
    EXPECT_EQ(ProgressOf("story"), "1/2");
    EXPECT_EQ(ProgressOf("errand"), "0/2");

    // A save from the time when earlier ones didn't count, and a weed that is paid for, but not pulled yet.
    QuestHub()->QuestStepActionStateChange("story", 0, 0, {R"({"flora_any":0})"});
    order(kThere);
    Restart();
    // The weed has to be standing still, or the check after it would prove nothing.
    ASSERT_TRUE(PlantAt(kThere));
    EXPECT_EQ(ProgressOf("story"), "1/2");
    // The second weed completes the story with 2, but is only the first for the errand.
    RunUntil([] { return !PlantAt(kThere); });
    EXPECT_EQ(StateOf("story"), CAN_FINISH);
    EXPECT_EQ(ProgressOf("errand"), "1/2");
}

TEST_F(QuestActionsTest, TakeDepositsFromTheirRows) {
    // Three deposits make up the first step. The second step is there so that finishing the first
    // shows as a new step index.
    Write("gifts", {{{"pay", {{"gold", 1000}}}, {"give_item", {{"flask", 3}}}, {"give_plant", {{"tulip_1", 2}}}},
                    {{"wait", {{"seconds", 60}}}}});
    Restart();
    OpenFirstSection();
    CloseNews();
    Kind("tulip_5")->research_quest = Called("gifts").info;
    Rectangle& place = Find("Around the garden").Get<Rectangle>()->New("Block");
    // Switched off while the block is being built and set up, and on again when it is complete.
    place.object().SetActive(false);
    AddResearchQuestBlock(place.At(Spot::kTop, {900, 0}, {0, 240})).Setup(Kind("tulip_5"), quest_map);
    place.object().SetActive(true);
    auto button = [&](int row) -> SceneObject& { return *Find("Block/Deposits").Child(row).FindBelow("Give"); };
    // The saved state of one deposit in the first step, as JSON text.
    auto saved = [](size_t action) { return Called("gifts").GetQuestStepState(0)->action_states->at(action).state; };
    gold->Set(0);
    // Gives the rows time to notice the new amount before their buttons are looked at.
    Play(2.1);
    for (int row : {0, 1, 2})
        EXPECT_NE(WhyNot(button(row)), "") << "he has nothing to give";

    gold->Set(995);
    Bag().Add(items_reference->Get("flask"), 5);
    Kind("tulip_1")->Discover(true);
    // Three plants are set, but only two of them are made mature below, just as many as the quest
    // wants.
    for (Coord cell : {kHere, kThere, kYonder})
        Plant("tulip_1", cell);
    Play(1);
    PlantAt(kHere)->ForceMature();
    PlantAt(kThere)->ForceMature();
    Play(2.1);
    if (const char* folder = std::getenv("GARDEN_PICTURES"))
        TakePicture().Save(Format("{0}/deposits.png", folder));
    // Max gives what is held or what is missing, whichever is less. First all 995 go, then only 5
    // of the 50, which fills the 1000 and leaves 45.
    for (auto [held, paid] : {std::pair{995, R"({"gold":995.0})"}, {50, R"({"gold":1000.0})"}}) {
        gold->Set(held);
        Play(2.1);
        Use(button(0));
        Use("Amount/Max");
        Use("Amount/Confirm");
        EXPECT_EQ(saved(0), paid);
    }
    EXPECT_EQ(gold->Value, 45);
    // A deposit that is paid in full takes nothing more.
    EXPECT_NE(WhyNot(button(0)), "");

    Use(button(1));
    Use(*Find<InventoryPanel>("Panels/td_bag").tiles().at(0));
    Tap("td_how_many/Number");
    // All five flasks are offered, but the quest wants three, so two stay in the bag.
    Type("5");
    Press(Key::kEnter);
    Use("td_how_many/Confirm");
    EXPECT_EQ(Bag().CountOfItem(items_reference->Get("flask")), 2);
    // The bag may have closed by itself; it is closed here only if it can still be seen.
    if (Sees("Panels/td_bag/Close"))
        Use("Panels/td_bag/Close");

    // Two of three deposits are made, so it is still the first step.
    EXPECT_TRUE(Says("Block", "Step: 1/2"));
    const int plants = active_flora_controllers->GetCount();
    Use(button(2));
    Use("Giving up/Auto-Select");
    Use("Giving up/Finish");
    EXPECT_EQ(active_flora_controllers->GetCount(), plants - 2);
    // Steps are counted from 0, so 1 means that the third deposit has led on to the wait.
    EXPECT_EQ(Called("gifts").current_quest_step_index(), 1);
}
