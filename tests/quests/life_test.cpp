// From one state of a quest to the next, and over saves that don't fit any more.
#include "framework/loggers.h"
#include "persistence/save_containers.h"
#include "quests/panels/log_entries.h"
#include "quests/quests_test.h"
#include "scenes/kit/pieces.h"
#include "scenes/wiring.h"

using enum QuestState;

// Plays quests through their whole life, mostly without the screens. A test writes its quests,
// restarts so that the catalogue holds them, then moves them on by raising channels and by calls
// to QuestHub, and compares state, step and progress. For old saves it rewrites or forgets quests
// between two restarts, so that what was saved no longer fits what is written. Tend feeds the
// deeds that count flora_tended, and kTendTwice is the shortest of them, done after two raises.
struct QuestLifeTest : QuestsTest {
    static void Tend(int times = 1) {
        while (times--)
            flora_tended->Raise("test");
    }
    // The same condition can open a quest or close it for good, depending on whether it goes into
    // quest_requirements or quest_phase_out.
    static ConditionCount Holds(const char* currency, float amount) {
        return {Assets::Get<Condition>("condition_currency_current"),
                Assets::Get<Requirement>(std::string("req_") + currency), amount};
    }
    static void MakeDaily(QuestInfo& info) { info.type = QuestType::Daily; }
    const Deed kTendTwice{"tend", {{"flora_tended", 2}}};
};

TEST_F(QuestLifeTest, WaitsForItsRequirementsAndForThePlayer) {
    Write("both", {{kTendTwice}}, [](QuestInfo& info) {
        info.quest_requirements = {{Holds("gold", 500), Holds("boost_gems", 500)}};
    });
    Write("too late", {{kTendTwice}}, [](QuestInfo& info) {
        info.quest_requirements = {{Holds("boost_gems", 500)}};
        info.quest_phase_out = {{Holds("gold", 500)}};
    });
    Write("steps", {{kTendTwice}, {kTendTwice}, {kTendTwice}},
          [](QuestInfo& info) { info.quest_step_data[1].auto_complete_step = false; });
    // Research quests wait to be started by the player, while the Achievements that Write makes
    // start as soon as their requirements are met.
    Write("by hand", {{kTendTwice}, {kTendTwice}}, [](QuestInfo& info) { info.type = QuestType::Research; });
    Restart();

    // Two raises end the first step, which goes on by itself, and the third brings the second step
    // to 1/2. If the closing raise counted for both steps, this would read 2/2.
    Tend(3);
    EXPECT_EQ(ProgressOf("steps"), "1/2") << "the deed that ends a step doesn't count for the next";
    // The first of these fills the second step, which has auto_complete_step off and so waits for
    // the button. The other two are lost: the third step opens at 0/2.
    Tend(3);
    CloseNews();
    EXPECT_TRUE(Sees("Menu/td_quests/Dot"));
    Use("Menu/td_quests");
    EXPECT_TRUE(Says("Quest log", "steps; 2/3; Water plants 2/2; Go on"));
    Use("Quest log/Go on");
    EXPECT_EQ(Called("steps").current_quest_step_index(), 2);
    EXPECT_EQ(ProgressOf("steps"), "0/2");
    EXPECT_FALSE(Sees("Menu/td_quests/Dot"));

    // Gold has to come before the gems. It meets only one of the two conditions of "both", but it
    // phases out "too late", so the gems that follow can no longer start that one.
    gold->Add(600);
    EXPECT_EQ(StateOf("both"), REQUIREMENTS_NOT_MET);
    boost_gems->Add(600);
    EXPECT_EQ(StateOf("both"), IN_PROGRESS);
    EXPECT_EQ(StateOf("too late"), REQUIREMENTS_NOT_MET);

    ASSERT_EQ(StateOf("by hand"), CAN_START);
    // With "both" and "steps" shut out, "too late" is the one Achievement left, so the draw isn't
    // random here. With true it is refused, as its requirements aren't met; with false it is
    // found.
    EXPECT_EQ(
        quest_infos_manager->GetRandomQuest(QuestType::Achievement, true, {Called("both").info, Called("steps").info}),
        nullptr);
    EXPECT_EQ(
        quest_infos_manager->GetRandomQuest(QuestType::Achievement, false, {Called("both").info, Called("steps").info}),
        Called("too late").info);
    quest_system_logger->_show_logs = true;
    QuestHub()->StartQuest("by hand");
    // The second start finds the quest under way and has to be refused with a complaint.
    QuestHub()->StartQuest("by hand");
    QuestHub()->StartQuest("unheard of");
    EXPECT_TRUE(Mentions(Complaints(), {"ineligible to start by hand"}));
    // This ends the first step and brings the second to 1/2. Cancelling throws both away, and the
    // two raises after it count for nothing, so the new start is at step 0 with 0/2.
    Tend(3);
    QuestHub()->CancelQuest("by hand");
    Tend(2);
    QuestHub()->StartQuest("by hand");
    EXPECT_EQ(Called("by hand").current_quest_step_index(), 0);
    EXPECT_EQ(ProgressOf("by hand"), "0/2");
    // One raise before the skip and one after it would make two for the first step. If that step
    // still listened, it would complete and push the quest past its second step.
    Tend();
    QuestHub()->AdvanceQuest("by hand", false);
    Tend();
    EXPECT_EQ(StateOf("by hand"), IN_PROGRESS) << "a step that was skipped counts nothing any more";
}

TEST_F(QuestLifeTest, GoesOnFromSavesThatDoNotFit) {
    const Deed plant{"plant", {{"tulip_1", 9}}}, wait{"wait", {{"seconds", 600}}};
    const Deed tend{"tend", {{"flora_tended", 9}}};
    // The text in saved is put in place of the action's own state, and progress is what the quest
    // shows after the next restart.
    struct Case {
        const char* id;
        Deed deed;
        const char* saved;
        bool is_daily;
        const char* progress;
    };
    // A state that can't be read, or that names other plants, counts as done for an ordinary
    // quest, so nobody loses what he did: {"rose":4} gives 9/9. A daily quest begins anew instead,
    // at 0/9. Waiting is counted in hundredths of its time, so there the two outcomes are 100/100
    // and 1/100. A start that lies in the future is no reason for a gift: it begins anew even
    // though the quest isn't daily.
    const Case cases[] = {
        {"sound", plant, R"({"tulip_1":4})", false, "4/9"},
        {"of other plants", plant, R"({"rose":4})", false, "9/9"},
        {"daily of other plants", plant, R"({"rose":4})", true, "0/9"},
        {"no JSON", plant, "{tul", false, "9/9"},
        {"no numbers", plant, R"({"tulip_1":"many"})", true, "0/9"},
        {"no count", tend, "3x", false, "9/9"},
        {"no date", wait, "one day", false, "100/100"},
        {"daily without a date", wait, "one day", true, "1/100"},
        {"clock set back", wait, "2027-01-01T00:00:00.0000000Z", false, "1/100"},
    };
    for (const Case& one : cases)
        Write(one.id, {{one.deed}}, one.is_daily ? MakeDaily : nullptr);
    Write("gone", {{tend}});
    Write("in no state", {{tend}});
    // Five raises end its first two steps with 2/2 each and leave the third at 1/9.
    Write("shorter", {{kTendTwice}, {kTendTwice}, {tend}});
    Write("only a gift", {}, [](QuestInfo& info) {
        info.rewards.AddReward({Assets::Get<Reward>("reward_currency"), Assets::Get<Requirement>("req_gold"), 7});
    });
    Restart();
    Tend(5);
    for (const Case& one : cases) {
        // Set by hand, so that each case is under way whatever its type.
        Called(one.id).state = IN_PROGRESS;
        QuestHub()->QuestStepActionStateChange(one.id, 0, 0, {one.saved});
    }
    QuestHub()->FinishQuest("only a gift");
    Called("in no state").state = QuestState(9);
    Forget("gone");
    // Now the saved step index, 2, lies behind the last step, 1. The second step keeps the 2 it
    // had counted, which reads 2/9 against its new goal, and its new action has no saved state at
    // all.
    Write("shorter", {{kTendTwice}, {tend, plant}});
    Restart();

    EXPECT_TRUE(Mentions(Complaints(), {"no quest gone", "Unable to convert", "no numbers", "no count", "no date",
                                        "in no state.state: there is no 9"}));
    for (const Case& one : cases)
        EXPECT_EQ(ProgressOf(one.id), one.progress) << one.id;
    EXPECT_EQ(StateOf("no JSON"), CAN_FINISH);
    EXPECT_EQ(StepOf("shorter").action_states->at(0).status, "Water plants 2/9");
    EXPECT_EQ(StateOf("only a gift"), FINISHED);
    EXPECT_EQ(StateOf("in no state"), IN_PROGRESS) << "it begins anew";
    // The save of a quest that the catalogue lacks is kept, so its progress isn't lost should the
    // quest return.
    EXPECT_TRUE(save_current_world->data->quest_storage.Value().Contains("gone"));
    // About half of the 600 seconds. If each restart set the start anew, the progress would be
    // back at 1/100.
    StayAway(TimeSpan::FromSeconds(290));
    Restart();
    EXPECT_EQ(ProgressOf("clock set back"), "50/100") << "it has begun anew, and only once";
}

TEST_F(QuestLifeTest, AShortListMakesRoomForTheNextQuest) {
    // Static, because the pooler is given its address and not a copy.
    static const Template kLine("Quest line", [](SceneObject& object) {
        Rectangle& line = object.Add<Rectangle>().SetHeight(100).AsRow();
        auto& entry = Put<SimpleQuestLogEntry>(object);
        entry._title = Look::Text(line.New("Title"), "");
        entry._status = Look::Text(line.New("Status"), "");
        entry._button = Look::Button(line.New("Take"), "");
    });
    Write("b", {{{"tend", {{"flora_tended", 5}}}}});
    Write("c", {{kTendTwice}});
    Write("a", {{kTendTwice}, {kTendTwice}});
    Restart();
    Rectangle& list = Find("Around the garden").Get<Rectangle>()->New("List").At(Spot::kCenter, {900, 300}).AsColumn();
    // The list stays inactive until all fields of the log are set, so that it doesn't start
    // without its pooler.
    list.object().SetActive(false);
    auto& log = list.Add<QuestLog>();
    log._canvas_group_controller = Pieces::Panel(list);
    log._object_pooler_ui = list.Add<ObjectPoolerUI>();
    log._object_pooler_ui->Setup(&kLine, &list.object());
    log._hide_when_empty = log._sort_by_quest_state = true;
    log._quest_state_sort_order = {CAN_FINISH, IN_PROGRESS};
    log._max_quests_to_show = 2;
    list.object().SetActive(true);
    for (const char* id : {"b", "c", "a"})
        log.UpdateQuestState(Called(id));

    // This completes "c", brings "b" to 2/5 and "a" to its second step. Three quests want two
    // places: "c" comes first because CAN_FINISH leads the sort order, and "a" is left out until
    // "c" has been taken.
    Tend(2);
    Play(0.5);
    CloseNews();
    EXPECT_EQ(Read("Around the garden/List"), "c (1/1); Completed; b (1/1); Water plants 2/5");
    Use("List/Take");
    EXPECT_EQ(Read("Around the garden/List"), "a (2/2); Water plants 0/2; b (1/1); Water plants 2/5");
}
