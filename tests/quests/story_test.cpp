// The story as the player meets it. With GARDEN_PICTURES set to a folder, it leaves pictures of the screens there.
#include "flora/soil/plots.h"
#include "inventory/items_reference.h"
#include "persistence/game_clock.h"
#include "quests/quests_test.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/screens.h"
#include "ui/texts/translations.h"
#include "worlds/worlds.h"

using enum QuestState;

// Plays the story's own quests through the quest card, the log and the garden itself, and reads
// the texts that the player would read. The first tests go from quest to quest or jump ahead with
// GoOnAt, and look at counting, rewards and wording in particular places. WholeStoryTest then
// walks through all quests of the meadow in each of its languages, and adds up what they pay.
// Jumps only go forwards, since GoOnAt finishes quests and reopens none.
struct StoryTest : QuestsTest {};

TEST_F(StoryTest, CountsAlongAndPaysEachQuestOnce) {
    OpenFirstSection();
    EXPECT_EQ(Read("Quest card"), "First shoots; Grow: 4 plants; 0/4");
    // Three of the four plants, then a restart: the count has to come back from the save.
    for (Coord cell : {kHere, kThere, kYonder})
        Plant("tulip_1", cell);
    Restart();
    EXPECT_TRUE(Says("Quest card", "3/4"));
    Use("Quest card/Cards");
    EXPECT_NE(WhyNot("Quest log/Collect"), "");
    // The star decides whether the quest is on the card. The second tap puts it back, as Collect
    // needs the card later.
    Use("Quest log/Star");
    EXPECT_EQ(Read("Quest card"), "");
    Use("Quest log/Star");
    Use("Panels/td_quests/Close");
    EXPECT_FALSE(Sees("Menu/td_quests/Dot"));

    Plant("tulip_1", {8, 9});
    Play(0.5);
    EXPECT_TRUE(Sees("Quest: First shoots!"));
    EXPECT_FALSE(Sees("News/Scrim"));
    // The news is still showing here, but it mustn't block the buttons around or beneath it.
    for (const char* button : {"Quest complete", "Quest card/Cards", "Menu/td_quests", "Top bar/Settings"})
        EXPECT_EQ(WhyNot(button), "") << "only its card takes a tap";
    Play(1);
    EXPECT_FALSE(Sees("Quest complete"));
    // Without this plant only three are left. The quest must stay at 4/4 after the restart, as its
    // count isn't taken from the garden again once it is done.
    PlantAt({8, 9})->Remove(false);
    Restart();
    EXPECT_FALSE(Sees("Quest complete")) << "it was told already";
    EXPECT_TRUE(Says("Quest card", "4/4")) << "what is done stays done";
    EXPECT_TRUE(Sees("Menu/td_quests/Dot"));
    const double gold_before = gold->Value;
    Collect();
    // The reward was collected just before. Neither this second call nor the restart may pay
    // again, so the gold grows by 10 and not by 20.
    QuestHub()->FinishQuest("quest_01");
    Restart();
    EXPECT_EQ(gold->Value, gold_before + 10);
    EXPECT_FALSE(Sees("Menu/td_quests/Dot"));
    EXPECT_EQ(Read("Quest card"), "In bloom; Grow 0/1 ripe Tulip; 0/1");

    // One ripe tulip is enough for this quest. The second one is for the merge that the next quest
    // asks for.
    PlantAt(kHere)->ForceMature();
    PlantAt(kThere)->ForceMature();
    Play(2);
    Collect();
    EXPECT_EQ(StepOf("quest_03").action_states->front().status, "Merge two ripe tulips: 0/1 Tulip II");
    // Merging costs lumen, and the player has earned too little so far.
    lumen->Add(100);
    UseCell(kHere);
    Use("Plant/Merge");
    UseCell(kThere);
    Use("Merging/Finish");
    // The merge takes its time, so this waits for the state, for 15 seconds at most.
    RunUntil([] { return StateOf("quest_03") == CAN_FINISH; }, 15);
    EXPECT_EQ(StateOf("quest_04"), REQUIREMENTS_NOT_MET) << "until it is collected";
}

TEST_F(StoryTest, KeepsARewardUntilThereIsRoomAndCreditsWhatWasDoneBefore) {
    OpenSections(2);
    Kind("daisy_1")->Discover(true);
    // Full stacks of 20 until no slot is free, so that the seeds of the reward have nowhere to go.
    while (Bag().HasSlotCapacity())
        Bag().Add(items_reference->Get("flask"), 20);
    // The second section has been open since before the quest came, so the quest can be finished
    // at once.
    GoOnAt(5);
    ASSERT_EQ(StateOf("quest_05"), CAN_FINISH);
    CloseNews();
    const double gold_before = gold->Value;
    Use("Menu/td_quests");
    EXPECT_TRUE(Says("Finished quests", Format("4 / {0}", Story().size())));
    Use("Quest log/Collect");
    EXPECT_TRUE(Sees("There is no room left. (?)"));
    // The reward comes whole or not at all: if the seeds don't fit, the gold isn't paid either,
    // and the quest can still be collected.
    EXPECT_EQ(gold->Value, gold_before);

    // One stack, and so one free slot. That is enough, for the two seeds are of one kind and share
    // it.
    Bag().Remove(items_reference->Get("flask"), 20);
    Play(2);
    Use("Quest log/Collect");
    EXPECT_EQ(gold->Value, gold_before + 50);
    EXPECT_EQ(Bag().CountOfItem(items_reference->Get("seed_meadow_2")), 2);
    EXPECT_TRUE(Says("Finished quests", Format("5 / {0}", Story().size())));
    EXPECT_TRUE(Says("Quest log", "Small guests"));

    Plant("tulip_5", kHere).ForceMature();
    // The jump comes after the planting, so the quest must find the ripe plant in the garden when
    // it starts.
    GoOnAt(27);
    EXPECT_EQ(StateOf("quest_27"), CAN_FINISH) << "to merge another one would take him a day";
}

// As after a New Dawn: the quest goes on, and the house is still under the mist.
TEST_F(StoryTest, SeesAHouseRiseThatComesAfterTheQuest) {
    GoOnAt(16);
    OpenFirstSection();
    CloseNews();
    // One of the two counts already. The upgrade has to bring the other, though the house wasn't
    // there when the quest started.
    EXPECT_TRUE(Says("Quest card", "Home comforts") && Says("Quest card/Count", "1/2"));
    lumen->Set(1e7);
    gold->Set(1e7);
    UseCell({11, 11});
    Use("House panel/Buttons/Upgrade");
    EXPECT_EQ(StateOf("quest_16"), CAN_FINISH);
}

TEST_F(StoryTest, NamesWhatItAsksFor) {
    OpenFirstSection();
    // The numbers must rise, because GoOnAt can't reopen a quest that an earlier round has
    // finished. A plant that the player hasn't discovered is called "Strange sprout", so the card
    // doesn't give its name away. Quest 24 counts in hundredths on the card, 0/100, while its text
    // gives the amount itself, 0/200k.
    for (auto [number, card] :
         {std::pair{4, "Gather the light; Gather lumen: 0 / 300; 0/300"},
          {5, "Lift the mist; Open Daisy Bank; 0/1"},
          {11, "Three of a kind; Grow 0/1 Rank 3 plants by merging, not sowing (Lucky seed III); 0/1"},
          {22, "Evening chimes; Research in the greenhouse: 0/1 Strange sprout; 0/1"},
          {23, "Where bell meets clock; Merge two lines at rank 2: 0/1 Strange sprout; 0/1"},
          {24, "Light the lane; Spend 0/200k Lumen; 0/100"},
          {27, "Crown of the meadow; Have in your garden: 0 / 1 Rank 5; 0/1"},
          {28, "Full bloom; Have in your garden: 0 / 6 Rank 5; 0/6"}}) {
        GoOnAt(number);
        EXPECT_EQ(Read("Quest card"), card);
    }
    EXPECT_EQ(Assets::Get<Requirement>("req_quest_24")->GetName(), "Light the lane (Standard)");

    // Two of the six kinds that the second step asks for. The card then names only one that is
    // lacking, while the log lists those he has as well.
    for (const char* kind : {"tulip_5", "lily_5"})
        Kind(kind)->Discover(true);
    GoOnAt(31);
    // Skips the first step, since only the second asks for discoveries.
    QuestHub()->AdvanceQuest("quest_31", false);
    Play(0.5);
    CloseNews();
    EXPECT_EQ(Read("Quest card"), "The whole meadow; Discover a new plant: 0/1 Strange sprout V; 2/6");
    Use("Menu/td_quests");
    EXPECT_TRUE(Says("Quest log", "1/1 Tulip V")) << "there he sees which he has";
}

TEST_F(StoryTest, KeepsOnTheCardOnlyWhatIsLeft) {
    // Two actions with two requirements each. The test fulfils one of each pair, so neither action
    // is complete and the count stays at 0/2, while the fulfilled halves leave the card.
    Write("mixed", {{{"is_plants", {{"tulip_1", 1}, {"daisy_1", 1}}}, {"earn", {{"lumen", 9}, {"gold", 123457}}}}},
          [](QuestInfo& info) { info.type = QuestType::Standard; });
    OpenFirstSection();
    Restart();
    CloseNews();
    // The card shows favourites, so the story's quest has to make way.
    QuestHub()->FavoriteQuest("quest_01", false);
    QuestHub()->FavoriteQuest("mixed", true);
    Plant("tulip_1", kHere);
    // One short of the goal. 123456 and 123457 both shorten to 123.4k, so the text looks complete,
    // but the line has to stay because the quest compares the real numbers.
    gold->Add(123456);
    lumen->Add(9);
    Play(1);
    EXPECT_EQ(Read("Quest card"), "mixed; Grow: 1 Strange sprout; Gather 123.4k/123.4k Gold; 0/2");
}

TEST_F(StoryTest, CountsASeedThatSproutsWhileThePlayerIsAway) {
    Write("sow", {{{"plant", {{"flora_any", 2}}}}});
    OpenFirstSection();
    Restart();
    CloseNews();
    UseCell(kHere);
    Use("Tools/Hoe");
    // Tilling takes a while, and the seed can be sown only when the plot is ready.
    RunUntil([] { return std::ranges::count(tilled_plots->value, true, &TilledPlotController::can_plant) == 1; });
    UseCell(kHere);
    Use("Tools/Wild seed");
    bool is_sown = false;
    const auto hearing = channel_raised.Add([&](const Asset& channel) { is_sown |= channel.name() == "seed_planted"; });
    RunUntil([&] { return is_sown; });
    // The listener writes to a local variable, so it has to go before the test ends.
    channel_raised.Remove(hearing);
    // Sown isn't sprouted yet. The seed comes up during the 600 seconds away, when no quest is
    // listening, and the restart has to credit it.
    ASSERT_EQ(ProgressOf("sow"), "0/2");
    StayAway(TimeSpan::FromSeconds(600));
    Restart();
    EXPECT_EQ(ProgressOf("sow"), "1/2");
}

TEST_F(StoryTest, HasARaceInTheHollowThatCanBeLost) {
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    Play(6);
    // The quest map holds the quests of the current world only.
    EXPECT_EQ(quest_map->GetQuestById("quest_01"), nullptr);
    EXPECT_TRUE(Says("Quest card", "Something curled"));
    // The task with the time limit counts as fulfilled for as long as there is time left, hence
    // 1/2 before anything is done.
    EXPECT_EQ(ProgressOf("hollow_quest_4"), "1/2");
    // Past the limit, which takes that task away: 0/2. It can't be won back, not even by a
    // restart.
    time_data->SetTimeInSeconds(1500, 1500);
    Play(1.5);
    EXPECT_EQ(StepOf("hollow_quest_4").status, "0/2 tasks completed");
    Restart();
    OpenSections(3);
    EXPECT_EQ(StepOf("hollow_quest_4").action_states->front().progress, 0);
    // The third section wasn't enough, the fifth is. That fulfils the one task that can still be
    // won, so the quest stands at 1/2 for good and never becomes CAN_FINISH.
    OpenSections(5);
    EXPECT_EQ(StateOf("hollow_quest_4"), IN_PROGRESS);
    EXPECT_EQ(ProgressOf("hollow_quest_4"), "1/2");
}

struct WholeStoryTest : QuestsTest, testing::WithParamInterface<std::string> {
    void LookAt(const std::string& screen, const std::string& picture) {
        // The check for unreadable text runs each time, while the picture is taken only if a
        // folder is named.
        EXPECT_EQ(Unreadable(screen), "") << picture;
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(Format("{0}/{1}_{2}.png", folder, GetParam(), picture));
    }
};

TEST_P(WholeStoryTest, SaysWhatToDoAndPays) {
    translation_manager->SetNewLanguage(*Assets::Get<TranslationLanguage>(GetParam()));
    // One language in dark mode, so that both styles are looked at without doubling the runs.
    darkmode_enabled->SetValue(GetParam() == "german");
    Restart();
    OpenFirstSection();
    CloseNews();
    for (auto* channel : {&show_notification, &show_flora_rotation}) {  // or all quests' news would cover everything
        StandInFor(*channel);
        // Goes over a copy, so that switching listeners off can't disturb the loop.
        for (const auto& listener : std::vector((*channel)->listeners.all()))
            listener->SetEnabled(false);
    }
    const double gold_before = gold->Value;
    double promised = 0;
    for (const QuestInfo* quest : Story()) {
        const std::string& id = quest->id;
        for (const RewardCount& reward : quest->rewards.rewards_pair())
            promised += reward.requirement == Assets::Get<Requirement>("req_gold") ? double(reward.count) : 0;
        // Finishing one quest must make the next one active, without a restart between them.
        ASSERT_TRUE(Called(id).is_active()) << id;
        // Shows each step and then skips it, until the quest leaves IN_PROGRESS. The step is
        // counted here, as the pictures below are wanted of the last step only.
        for (int step = 0; StateOf(id) == IN_PROGRESS; QuestHub()->AdvanceQuest(id, false), ++step) {
            for (int frames = 0; frames < 3; ++frames)
                RunFrame(0.3);
            for (const QuestActionState& action : *StepOf(id).action_states) {
                EXPECT_TRUE(action.icon) << id;
                EXPECT_GT(action.status.size(), 8u) << id;
                // Only the first line of the status, up to a line break; without a break, substr
                // takes it whole.
                EXPECT_TRUE(Says("Quest card", action.status.substr(0, action.status.find('\n')))) << id;
            }
            EXPECT_EQ(Unreadable("Quest card"), "") << id;
            if ((id == "quest_08" || id == "quest_13" || quest == Story().back()) &&
                step + 1 == Called(id).total_steps()) {
                LookAt("Quest card", id + "_card");
                Use("Quest card/Cards");
                LookAt("Panels/td_quests", id + "_log");
                Use("Panels/td_quests/Close");
            }
        }
        QuestHub()->FinishQuest(id);
        ASSERT_EQ(StateOf(id), FINISHED) << id;
    }
    // Each reward of gold must have been paid exactly once, for AdvanceQuest and FinishQuest earn
    // nothing else.
    EXPECT_EQ(gold->Value - gold_before, promised);
    Play(1);
    EXPECT_EQ(Read("Quest card"), "");
    Use("Menu/td_quests");
    EXPECT_TRUE(Sees("No quests"));
}
INSTANTIATE_TEST_SUITE_P(In, WholeStoryTest, testing::Values("english", "german", "arabic"));
