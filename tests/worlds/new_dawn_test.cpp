// A New Dawn, by taps: what it pays, what it keeps, and that it happens whole or not at all.
#include "boosts/boost.h"
#include "buildings/research/greenhouse.h"
#include "buildings/research/research.h"
#include "economy/idle_attribute.h"
#include "engine/scene/life_cycle.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "gridmap/sections.h"
#include "inventory/inventory_requests.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "other_worlds_test.h"
#include "persistence/game_clock.h"
#include "quests/daily/slots.h"
#include "quests/quest.h"
#include "quests/quest_catalogue.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "workers/npc_controllers.h"
#include "worlds/panels/prestige_panels.h"
#include "worlds/prestige.h"
#include "worlds/skins.h"

namespace {

// Shortcuts for setting up a run, beginning a dawn and reading what is left of it. The tests
// prepare quests, plants, purchases and purses, go through the dawn by its question or by a direct
// call, and compare the state before and after. Many restart afterwards, since a dawn must hold on
// disk as well as in memory. Attribute and QuestOf look things up at each call, which keeps them
// usable across restarts and new worlds.
struct NewDawnTest : OtherWorldsTest {
    static IdleAttribute& Attribute(const char* name) { return *Assets::Get<IdleAttribute>(name); }
    static Quest& QuestOf(const std::string& id) { return *quest_map->GetQuestById(id); }
    // "dawns, dawn gems, gems, gold"
    static std::string Purse() {
        // One string for all four, so that a single comparison shows whether they changed together
        // or not at all. "1 26 300 0" is one dawn, 26 dawn gems, 300 gems and no gold.
        return Format("{0} {1} {2} {3}", prestige_settings->GetNumPrestiges(), prestige_gems->Value, boost_gems->Value,
                      gold->Value);
    }
    static void Discover(std::initializer_list<const char*> kinds) {
        for (const char* kind : kinds)
            Kind(kind)->LoadDiscovered(true);
    }
    // As testers have it: without the ten sections.
    void AskAtOnce() {
        // Ends with the question open and nothing decided: the caller still has to answer with
        // Begin or Boosted, or leave it.
        external_data->test_mode = true;
        prestige_start->Raise("test");
        Play(0.5);
        Use("Foot/Begin");
    }
};

// One long run in three parts: a meadow is filled with things to lose or keep, the dawn is taken
// through its question, and then the new run is played far enough to see what comes back.
TEST_F(NewDawnTest, PaysForDiscoveriesAndKeepsOnlyWhatLasts) {
    OpenSections(3);
    CloseNews();
    lumen->Add(1e5, true);
    gold->Add(1000);
    Build("Decor", "lamp", {11, 9});
    CloseNews();
    Build("Garden", "greenhouse", {8, 8});
    spawn_flora->Raise("test", PlantedFloraRequest{Kind("tulip_2"), PlaceOf({11, 8})});
    Discover({"tulip_2"});
    Play(1);
    PlantAt({11, 8})->ForceMature();
    Play(1);
    CloseNews();
    UseCell({8, 8});
    for (const char* tap :
         {"Slot 1/Choose", "td_research_list/Start", "Giving up/Choose", "Giving up/Finish", "Greenhouse panel/Close"})
        Use(tap);
    const std::string study = Kind("tulip_3")->research_quest->id;
    // Makes sure that the research really runs, since its being inactive after the dawn would
    // otherwise prove nothing.
    ASSERT_TRUE(QuestOf(study).is_active());

    OpenSections(9);
    CloseNews();
    show_world_selection_panel->Raise("test");
    Play(0.5);
    Use("Tabs/td_new_dawn");
    // Ten sections are needed and nine are open, so 1 is missing.
    EXPECT_EQ(Read("Not yet"), "Available in 1 maps");
    EXPECT_NE(WhyNot("Foot/Begin"), "");
    Use("Panels/td_worlds/Close");
    OpenSections(10);

    talent_tokens->Add(10);
    Attribute("level_talent_fairy").Upgrade();
    bag_slots->LevelUp();
    // Different levels for the two, so that they can be told apart later: Pim must return with 2,
    // and Hob's 3 must wait in the save.
    Character("pim")->template_()->cia_stats->Load(2);
    Character("hob")->template_()->cia_stats->Load(3);
    player_inventory->Value()->Add(Assets::Get<Item>("flask"), 2);
    // Left lying on purpose. The dawn must credit the gems and nuts on the ground, while the gold
    // goes with the old run.
    for (auto [find, count] : {std::pair{"loot_gem", 7}, {"loot_gems", 1}, {"loot_nut", 2}, {"loot_gold", 5}})
        spawn_loot->Raise("test", LootSpawnRequest{{Assets::Get<LootData>(find), double(count)}, PlaceOf({11, 8})});
    Discover({"daisy_3"});
    std::string story;
    for (QuestInfo* info : quest_infos_manager->GetCurrentlyValidQuests(QuestType::Standard))
        if (QuestOf(info->id).is_active())
            story = info->id;
    // Read after the spending and while the loot still lies there, so the difference after the
    // dawn is just what the ground gave.
    const double nuts = talent_tokens->Value, gems = boost_gems->Value, played = time_data->GetTimeInSeconds();

    OpenWorldsTab("td_new_dawn");
    EXPECT_TRUE(Says("Panels/td_worlds", "New Dawn #0"));
    EXPECT_TRUE(Says("td_dawn_earned", "+ 13"));
    Use("Explain");
    EXPECT_TRUE(Says("Dialogs/td_dawn_gems", "x1 Discovered = 9"));
    Use("Dialogs/td_dawn_gems/Close");
    // Taken before the tap, while the writing is uncovered. The question then opens over it, and
    // three points across the screen at that height must hit the scrim.
    const float begin = WritingIn("Foot/Begin").at(0).pixels.min.y;
    Use("Foot/Begin");
    for (float x : {300, 540, 780})
        EXPECT_EQ(Under({x, begin})->name(), "Scrim") << "a double tap must not answer the question";
    // Closing the question must leave the run as it was, so the dawn can be asked for again from
    // the tab.
    Use("td_dawn_question/Close");
    OpenWorldsTab("td_new_dawn");
    Use("Foot/Begin");
    // The line about the gained gems shows for a limited time, so the test watches for it right
    // after the tap and lets things settle afterwards.
    Tap("td_dawn_question/Begin");
    RunUntil([&] { return Sees("Gained 13 gems!"); }, 6);
    Settle();

    // The 7 single gems count 7 and the one loot_gems counts 10, so 17 are added. The 2 nuts are
    // checked below.
    EXPECT_EQ(Purse(), Format("1 13 {0} 0", gems + 7 + 10)) << "with those that lay on the ground";
    EXPECT_EQ(lumen->Value, 0);
    EXPECT_EQ(talent_tokens->Value, nuts + 2);
    EXPECT_EQ(grid_sections->count_unlocked(), 0);
    EXPECT_EQ(active_flora_controllers->value.Count(), 0);
    EXPECT_FALSE(Kind("tulip_2")->Discovered());
    EXPECT_EQ(player_inventory->Value()->CountOfItemsInSlots(), 0);
    EXPECT_EQ(bag_slots->GetCascadeLevel(), 1);
    EXPECT_EQ(Attribute("level_talent_fairy").GetCascadeLevel(), 1);
    EXPECT_EQ(Count("greenhouse") + Count("lamp"), 0);
    // The clock of the run starts over while the lifetime clock goes on, so the two must be
    // compared apart.
    EXPECT_LT(time_data->GetTimeInSeconds(), 10);
    EXPECT_GT(time_data->GetTimeInSecondsLifetime(), played);
    EXPECT_TRUE(QuestOf(story).is_active());
    EXPECT_FALSE(QuestOf(study).is_active());
    EXPECT_TRUE(Assets::Get<WorldData>("world_2")->unlocked);
    EXPECT_TRUE(Assets::Get<SkinData>("fog_starry")->IsUnlocked()) << "it asks for the Hollow, not for the land";

    // The lamp waits for him, and the greenhouse begins anew.
    OpenFirstSection();
    RunUntil([] { return Character("pim"); });
    EXPECT_EQ(Character("pim")->GetLevel(), 2);
    // Hob has not come yet in the new run, so his level can be read only from the world's save.
    EXPECT_EQ(save_current_world->data->ints.Get("hob_level"), 3);
    CloseNews();
    Use("More/Handle");
    for (const char* tap : {"More/td_talents", "Foot/Refund", "td_refund/Pay", "td_talents/Close", "More/Handle"})
        Use(tap);
    // With everything refunded, the tokens in hand equal all that were ever earned. The levels
    // bought with them must be gone too, for Pim now and for Hob when he arrives.
    EXPECT_EQ(talent_tokens->Value, talent_tokens->Value_lifetime);
    EXPECT_EQ(Character("pim")->GetLevel() + Attribute("level_talent_fairy").GetCascadeLevel(), 0);
    OpenSections(3);
    EXPECT_EQ(Character("hob")->GetLevel(), 0) << "he was not found yet when it was refunded";
    CloseNews();
    const double gold_before = gold->Value;
    Build("Decor", "lamp", {11, 9});
    EXPECT_EQ(Count("lamp"), 1);
    // The lamp was paid for before the dawn, so placing it again must cost no gold.
    EXPECT_EQ(gold->Value, gold_before);
    lumen->Add(1e5, true);
    Build("Garden", "greenhouse", {8, 8});
    CloseNews();
    UseCell({8, 8});
    // The slot can be chosen again, so the research begun before the dawn does not occupy the new
    // greenhouse.
    EXPECT_EQ(WhyNot("Slot 1/Choose"), "");
}

TEST_F(NewDawnTest, AWorldThatIsRestartedLeavesTheGemsThatLayInIt) {
    spawn_loot->Raise("test", LootSpawnRequest{{Assets::Get<LootData>("loot_gem"), 7}, PlaceOf({11, 8})});
    reset_current_world->Raise("test");
    AwaitWorld();
    // The starting 100 and the 7 from the ground. Reading it again after a restart shows that the
    // gems were saved and not credited twice.
    EXPECT_EQ(boost_gems->Value, 107);
    Restart();
    EXPECT_EQ(boost_gems->Value, 107);
}

TEST_F(NewDawnTest, TheStoryTheErrandsAndTheDialGoOn) {
    auto errands = [] { return daily_quest_slots->value[0]->quest_id(); };
    // The padded numbers run from quest_01 to quest_29. With these finished, the restart makes
    // quest_30 the active one.
    for (int number = 1; number < 30; ++number)
        QuestOf(Format("quest_{0:D2}", number)).state = QuestState::FINISHED;
    Restart();
    ASSERT_TRUE(QuestOf("quest_30").is_active());
    OpenSections(5);
    CloseNews();
    lumen->Add(1e5, true);
    Build("Garden", "dial", {11, 8});
    CloseNews();
    Build("Garden", "board", {8, 9});
    // The cast is to a reference, so it throws if the dial's type cannot be upgraded. Its raised
    // level is what must be found again after rebuilding.
    dynamic_cast<BuildingTypeUpgradeable&>(*Standing("dial")->building_type).Load(1);
    UseCell({8, 9});
    const std::string errands_before = errands();
    const size_t held = daily_quest_slots->GetActiveQuests().size();
    // Without errands held, comparing their number before and after the dawn would be empty.
    ASSERT_GT(held, 0);
    const int level = LevelOf(Standing("dial"));
    const double nuts = talent_tokens->Value;

    AskAtOnce();
    Leave("td_dawn_question/Begin");
    CloseNews();
    Use("Quest card/Cards");
    // The dawn itself completes quest_30, and its reward of 10 nuts is collected in the new run.
    // The restart then shows that both were saved.
    Use("Quest log/Collect");
    Restart();
    EXPECT_EQ(QuestOf("quest_30").state, QuestState::FINISHED);
    EXPECT_EQ(talent_tokens->Value, nuts + 10);
    EXPECT_EQ(errands(), errands_before);
    EXPECT_EQ(daily_quest_slots->GetActiveQuests().size(), held);

    OpenSections(5);
    CloseNews();
    // With no lumen left, the dial must still go up again, and at its old level.
    lumen->Set(0);
    Build("Garden", "dial", {11, 8});
    EXPECT_EQ(LevelOf(Standing("dial")), level);
}

TEST_F(NewDawnTest, SkinsAndBoostsGoOnAndMarkedQuestsBeginAgain) {
    Hollow().UnlockWorld();
    // Goes to the persistent save before travelling, and coming back to the meadow gives the count
    // of its own discoveries.
    Hollow().Save(save_persistent);
    Settle();
    GoTo("world_2");
    Discover({"cap_3"});
    GoTo("world_1");
    EXPECT_EQ(prestige_settings->GetNewPrestigePoints(), 1) << "the Hollow's plants are not the meadow's";

    SkinData& pebbled = *Assets::Get<SkinData>("plots_pebbled");
    gold->Add(1500);
    ASSERT_TRUE(pebbled.Unlock(false));
    pebbled.SetCurrent();
    Play(0.6);
    CloseNews();
    Boost& bright = *Assets::Get<Boost>("boost_lumen");
    bright.PurchaseBoost(3);
    // A copy of the time, not a reference, so it can be compared after the dawn and again after
    // the restart.
    const DateTime ends = bright.time_boost_ends();
    const std::string study = Kind("tulip_3")->research_quest->id;
    QuestOf(study).state = QuestState::FINISHED;
    // Marked for a reset of progress but already done, so it must stay ready to collect. The next
    // quest has the same mark and is still under way, so it must fall back from its second step to
    // step 0.
    QuestOf("quest_04").state = QuestState::CAN_FINISH;
    QuestOf("quest_04").info->reset_progress_on_prestige = true;
    QuestOf("quest_05").state = QuestState::IN_PROGRESS;
    QuestOf("quest_05").MoveToNextStep();
    QuestOf("quest_05").info->reset_progress_on_prestige = true;

    AskAtOnce();
    Leave("td_dawn_question/Begin");
    // The same checks run twice, first on the game as the dawn left it and then on what was loaded
    // from disk. Assets are fetched anew in each round, and the trace names the round that failed.
    for (const char* when : {"at once", "at the next start"}) {
        SCOPED_TRACE(when);
        EXPECT_EQ(prestige_settings->GetNumPrestiges(), 1);
        const SkinData& worn = *Assets::Get<SkinManager>("skins_plots")->GetCurrentSkinData();
        EXPECT_EQ(worn.GetKey(), "pebbled");
        EXPECT_TRUE(Assets::Get<SkinData>("plots_pebbled")->IsUnlocked());
        EXPECT_EQ(Assets::Get<Boost>("boost_lumen")->time_boost_ends(), ends);
        EXPECT_EQ(Assets::Get<SharedFloat>("lumen_production_boost")->Value(), 4);
        EXPECT_NE(QuestOf(study).state, QuestState::FINISHED);
        EXPECT_EQ(QuestOf("quest_04").state, QuestState::CAN_FINISH);
        EXPECT_EQ(QuestOf("quest_05").current_quest_step_index(), 0);
        Restart();
    }
}

TEST_F(NewDawnTest, HappensWholeOrNotAtAllAndOnlyOnce) {
    Discover({"tulip_2", "tulip_3"});
    gold->Add(7);
    AskAtOnce();
    // Empties the record, so that the search below finds only what the boosted answer raised.
    // Boosting costs 200 gems and there are 100, so nothing may change.
    Raised();
    Use("td_dawn_question/Boosted");
    EXPECT_NE(Raised().find("out_of_premium_gems"), std::string::npos);
    EXPECT_EQ(Purse(), "0 0 100 7");
    Restart();

    boost_gems->Add(400);
    AskAtOnce();
    const std::string in_the_way = Files::DataFolder() + "/game_key_data_persistent.json.next";
    // A folder under the name of the file to be written makes that write fail, much as a full disk
    // would. It is removed again before the next attempt.
    Files::CreateFolder(in_the_way);
    Use("td_dawn_question/Boosted");
    EXPECT_NE(Complaints(), "");
    EXPECT_EQ(Purse(), "0 0 500 7") << "the disk is full";
    std::filesystem::remove(in_the_way);

    // It gets full at the very last moment.
    Callback<const Asset&> hearing = channel_raised.Add([&](const Asset& channel) {
        if (&channel == save_notification_prestige)
            Files::CreateFolder(in_the_way);
    });
    Leave("td_dawn_question/Boosted");
    // The listener would otherwise block the file again at the next dawn.
    channel_raised.Remove(hearing);
    std::filesystem::remove(in_the_way);
    EXPECT_NE(Complaints(), "");
    EXPECT_EQ(Purse(), "0 0 500 7");
    RunUntil([this] { return Sees("Alert panel"); }, 2);
    EXPECT_TRUE(Says("Alert panel", "could not be saved") && !Sees("Loading/Mist"));
    Play(4);

    AskAtOnce();
    std::vector<SavedFiles> moments;
    // Keeps the files on disk each time they differ from the last kept state while the dawn is
    // under way. The states are later used to start the game as if it had stopped at that moment.
    hearing = channel_raised.Add([&] {
        if (SavedFiles now = OnDisk(); prestige_in_progress->Value() && (moments.empty() || now != moments.back()))
            moments.push_back(now);
    });
    Button& boosted = Find<Button>("td_dawn_question/Boosted");
    boosted.on_click.Invoke();
    channel_raised.Remove(hearing);
    boosted.on_click.Invoke();  // a second finger
    Restart();                  // closing saves, but must not bring the old run back
    // Two discoveries are worth 13, doubled to 26, and 500 - 200 = 300 gems are left. A second
    // payment for the second finger would have left 100.
    EXPECT_EQ(Purse(), "1 26 300 0");
    ASSERT_GE(moments.size(), 2);
    // From the second kept state the dawn must be completed at the start, with the same purse as
    // if nothing had interrupted it.
    RestartFrom(moments[1]);
    EXPECT_EQ(Purse(), "1 26 300 0");

    OpenWorldsTab("td_new_dawn");
    Use("More about it/Upgrades");
    Use("level_dawn_glow/Upgrade");
    // The first level costs 20 of the 26 dawn gems. The 6 left over and the 1 that the new run
    // would pay make the 7 announced below, and the purse after the second dawn.
    EXPECT_EQ(Read("td_dawn_upgrades/Gems"), "6");
    EXPECT_NE(WhyNot("dawn_call/Upgrade"), "");
    Use("td_dawn_upgrades/Close");
    EXPECT_EQ(The<PrestigeMenuPanel>()._new_tot_gems_text->text().find("∑: 7 "), 0);
    EXPECT_FALSE(Says("Panels/td_worlds", "∑"));
    AskAtOnce();
    Leave("td_dawn_question/Begin");
    EXPECT_EQ(Purse(), "2 7 300 0");
    EXPECT_EQ(Attribute("level_dawn_glow").curr_value(), 25);

    std::filesystem::remove_all(Files::DataFolder() + "-backend");  // which knows of both dawns
    // The first kept state must give the old run back whole, with its gold and without a dawn,
    // even though two dawns have followed since.
    RestartFrom(moments[0]);
    EXPECT_EQ(Purse(), "0 0 500 7");
}

TEST_F(NewDawnTest, QuestsAreResetAsTheyAreMarked) {
    struct Case {
        const char* id;
        bool reset, reset_progress;
        QuestState state;
        bool stays;
    };
    // The full mark removes a quest even when it can be collected. The progress mark removes
    // quest_04, which is under way, but spares quest_03, which can be collected. Without a mark
    // quest_01 stays in progress.
    const Case cases[] = {{"quest_01", false, false, QuestState::IN_PROGRESS, true},
                          {"quest_02", true, false, QuestState::CAN_FINISH, false},
                          {"quest_03", false, true, QuestState::CAN_FINISH, true},
                          {"quest_04", false, true, QuestState::IN_PROGRESS, false}};
    // The save prepared for the next run. The quests are put into both of its stores, since
    // ResetQuests must treat the two alike.
    UserDataWorld& next = *save_prestige_world->data;
    for (const Case& with : cases) {
        QuestOf(with.id).info->reset_on_prestige = with.reset;
        QuestOf(with.id).info->reset_progress_on_prestige = with.reset_progress;
        next.quests.Value()[with.id].state = with.state;
        next.quest_storage.Set(with.id, {with.state, 2});
    }
    The<PrestigeManager>().ResetQuests();
    for (const Case& with : cases) {
        EXPECT_EQ(next.quests.Value().Find(with.id) != nullptr, with.stays) << with.id;
        // A removed entry reads as CAN_START, the state of a quest not yet begun.
        EXPECT_EQ(next.quest_storage.Get(with.id).state, with.stays ? with.state : QuestState::CAN_START) << with.id;
    }
}

TEST_F(NewDawnTest, TenDawnsAndJourneysLeaveNothingBehind) {
    auto count = [] {
        int listeners = 0;
        auto add = [&](const auto& channels) {
            for (auto* channel : channels)
                listeners += int(channel->listeners.size());
        };
        add(Assets::All<GameEvent>());
        add(Assets::All<GameEventData>());
        add(Assets::All<GameEventString>());
        // A text and not a sum, so that a failure shows which of the three has grown.
        return Format("{0} routines, {1} tweens, {2} listeners", Routines::Count(), Tweens::Count(), listeners);
    };
    std::string first;
    int things = 0;
    for (int round = 0; round < 10; ++round) {
        OpenSections(1);
        prestige_settings->Do(1);
        AwaitWorld();
        // Even rounds are a dawn alone, odd ones add a journey to the other world and back, so
        // dawns are tried both with and without travel between them.
        if (round % 2 == 0)
            continue;
        for (const char* world : {"world_2", "world_1"}) {
            go_to_world->Raise("test", Assets::Get<WorldData>(world));
            AwaitWorld();
        }
        // The baseline waits for two dawns and one journey, so that what is created once on first
        // use is already there. The last round is odd too, so both counts are taken after a return
        // to world_1.
        if (round == 1) {
            first = count();
            things = LifeCycle::Count();
        }
    }
    EXPECT_EQ(count(), first);
    EXPECT_NEAR(LifeCycle::Count(), things, 3) << "a pool may hold one more or less";
    EXPECT_EQ(prestige_settings->GetNumPrestiges(), 10);
}

TEST_F(NewDawnTest, CanBeReadInEachLanguage) {
    // A four-digit number and a high level make the texts long, which is the harder case for
    // reading them.
    prestige_gems->Add(1234);
    Discover({"tulip_2", "tulip_3", "tulip_4", "tulip_5", "daisy_5"});
    Attribute("level_dawn_glow").LoadCascade(16);
    for (size_t language = 0; language < translation_languages->Value().size(); ++language) {
        RestartIn(language);
        prestige_start->Raise("test");
        Play(0.5);
        LookAt("td_new_dawn tab");
        for (auto [button, dialog] :
             {std::pair{"Explain", "Dialogs/td_dawn_gems"}, {"Upgrades", "Dialogs/td_dawn_upgrades"}}) {
            Use("More about it/" + std::string(button));
            LookAt(dialog);
            Use(dialog + std::string("/Close"));
        }
        // The question is looked at but not answered, so no dawn happens and the next language
        // starts from the same gems and discoveries.
        AskAtOnce();
        LookAt("td_dawn_question");
    }
}

}  // namespace
