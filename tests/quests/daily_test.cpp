// The notice board. The tests' clock begins on a Friday at noon; weeks begin on Monday at 22:00.
#include "texts/daily.h"
#include "engine/device/files.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_manager.h"
#include "flora/plants/flora_requests.h"
#include "framework/game_events_manager.h"
#include "inventory/inventory_space.h"
#include "inventory/items_reference.h"
#include "persistence/save_containers.h"
#include "quests/daily/calendar.h"
#include "quests/daily/slot_rows.h"
#include "quests/daily/slots.h"
#include "quests/quest.h"
#include "quests/quest_catalogue.h"
#include "scenes/shared/app.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/screens.h"
#include "scenes/shared/services.h"
#include "services/server_time.h"
#include "support/everyday_warnings.h"
#include "support/model_player_mind.h"
#include "texts/buildings.h"
#include "ui/texts/translations.h"
#include "worlds/other_worlds_test.h"
#include "worlds/prestige.h"
#include "worlds/skins.h"

namespace {

// Tests append names to this to reach what stands in the daily tab, such as kTab + "/Close".
const std::string kTab = "td_quests_daily tab";

// Puts a player before a built board at a chosen date and gives short names to what the tests
// read. The tests steer time through ComeBackOn, reach the board with BuildBoard and OpenBoard,
// and then compare short texts such as Days().
struct NoticeBoardTest : OtherWorldsTest {
    static constexpr Coord kCell{8, 9};

    // The exchange empties back_at_, so a date counts for one start and a later plain Restart
    // leaves the clock alone. A date ahead of the clock is reached by moving it on by the
    // difference, and an earlier one by setting it. This must come before the base Start, so that
    // the game loads at the new time.
    void Start() override {
        if (const DateTime back_at = std::exchange(back_at_, {}); back_at > Clock::UtcNow())
            Clock::Move(back_at - Clock::UtcNow());
        else if (back_at != DateTime())
            Clock::Set(back_at);
        OtherWorldsTest::Start();
    }
    // Dates lie in May 2026, whose 4th, 11th and 18th are Mondays. The date is stored before
    // Restart, because Start is what takes it up.
    void ComeBackOn(int day_of_may, int hour, int minute = 0) {
        back_at_ = DateTime(2026, 5, day_of_may, hour, minute);
        Restart();
    }
    // The fifth section is opened and the lumen is given first, as the board has to be paid for.
    // The third errand slot stays locked until a sixth section is open.
    void BuildBoard() {
        OpenSections(5);
        lumen->Add(20'000, true);
        Build("td_garden_tab", "board", kCell);
    }
    void OpenBoard() {
        CloseNews();
        UseCell(kCell);
    }

    static WeeklyQuestData& Week() { return *weekly_quest_data->Value(); }
    static QuestSlot& Slot(int index) { return *daily_quest_slots->value[index]; }
    static size_t Held() { return daily_quest_slots->GetActiveQuests().size(); }
    // Active, Done, collected (x), Open, Next, locked (-)
    static std::string Days() {
        // The state's number picks the letter, so this text must keep the order of
        // DailyQuestState. "DAN----" is a finished day with its prize waiting, an active one, the
        // next one and four that are locked. A week without days gives an empty text.
        std::string days;
        for (const auto& day : Week().daily_quest_data)
            days += "ADxON-"[int(day->state)];
        return days;
    }
    static InventorySpace& Bag() { return *player_inventory->Value(); }
    static Item* Flask() { return items_reference->Get("flask"); }
    // Adds as many flasks as still fit, so what the bag already holds stays in it.
    static void FillBag() { Bag().Add(Flask(), int(Bag().GetCapacityAvailable(Flask()))); }
    // The tests count on 20 flasks filling one slot, so that one kind of item fits afterwards.
    static void EmptyOneSlotOfBag() { Bag().Remove(Flask(), 20); }
    DailyQuestManager& Calendar() { return Find<DailyQuestManager>("DailyQuestManager"); }
    // The row is taken by its position in the tab, so rows must be in the order of the slots. A
    // missing row throws at at(), while a missing child is dereferenced without a check.
    SceneObject& InRow(int slot, const char* name, const std::string& tab = kTab) {
        return *Find(tab).GetAllBelow<QuestSlotEntry>().at(size_t(slot))->object().FindBelow(name);
    }
    // Its deeds are counted like those of any quest, so they are skipped here.
    void RunErrand(const std::string& tab = kTab) {
        // Takes the first slot while it holds an errand and the second otherwise. The third is not
        // handled here, so tests that need it collect from its row themselves. The given tab must
        // be open, as the reward is taken with its button.
        const int slot = Slot(0).occupied() ? 0 : 1;
        Slot(slot).AdvanceQuest();
        Play(0.2);
        Use(InRow(slot, "Collect", tab));
        CloseNews();
    }
    void RunErrands(int count) {
        for (int i = 0; i < count; ++i)
            RunErrand();
    }
    void Claim() {
        Use("Prize/Claim");
        CloseNews();
    }

    // The date for the next start; an empty one means that the clock is left as it is.
    DateTime back_at_;
};

// Follows one player from the first Monday to a week late in the month. The steps build on each
// other: gold, finished days and held errands carry over from one absence to the next.
TEST_F(NoticeBoardTest, AWeekIsPlayedWithAbsences) {
    // The first week runs out before there is a board.
    ComeBackOn(4, 23);
    // Monday the 4th at 23:00 is an hour past the turn, so the week that has just begun ends on
    // the 11th at 22:00.
    EXPECT_EQ(Week().reset_time_utc.date, DateTime(2026, 5, 11, 22));
    EXPECT_EQ(Week().state, WeeklyQuestState::Locked);
    EXPECT_EQ(Held(), 0u);
    BuildBoard();
    OpenBoard();
    EXPECT_EQ(Days(), "AN-----");
    // From 23:00 on the 4th to 22:00 on the 11th it is 6 days and 23 hours. The seconds already
    // played bring the rounded-down text to 22h.
    EXPECT_TRUE(Says(kTab, "New week in 6d 22h"));
    ASSERT_EQ(Held(), 2u);
    EXPECT_NE(Slot(0).quest(), Slot(1).quest());

    const double gold_before = gold->Value;
    EXPECT_NE(WhyNot("Prize/Claim"), "");
    RunErrand();
    EXPECT_EQ(Held(), 1u) << "the day wants only one more";
    EXPECT_TRUE(Says("Prize", "1/2"));
    RunErrand();
    // Two errands at 40 gold each.
    EXPECT_EQ(gold->Value, gold_before + 80);
    EXPECT_TRUE(Sees("Menu/Daily dot"));
    EXPECT_TRUE(Says(kTab, "New errands in 22h"));
    EXPECT_FALSE(Sees(kTab + "/Empty slot 1"));
    // At 21:01 there are 59 minutes left until 22:00, less the seconds it takes to open the board,
    // so 58m is shown.
    ComeBackOn(5, 21, 1);
    OpenBoard();
    EXPECT_TRUE(Says(kTab, "New errands in 58m;")) << "seconds would stand still";

    // The next day comes while he plays, and leaves the reward that waits where it is.
    ComeBackOn(5, 21, 59);
    OpenBoard();
    EXPECT_EQ(Days(), "DN-----");
    // The turn is at most 60 seconds away, and 65 leave a little room. Two held errands are the
    // sign that the second day has begun.
    RunUntil([] { return Held() == 2; }, 65);
    ASSERT_EQ(Days(), "DAN----");
    EXPECT_TRUE(Says("Prize", "Day 1"));
    // The prize is replaced by a known one, so that the gold can be checked: two purses bring 50.
    Week().daily_quest_data[0]->daily_reward_loot = {{valid_loot_list->Find("loot_purse"), 2}};
    Claim();
    EXPECT_EQ(gold->Value, gold_before + 80 + 50);
    EXPECT_TRUE(Says("Prize", "Day 2"));
    EXPECT_FALSE(Sees("Menu/Daily dot"));
    RunErrand();

    // The first slot was emptied by the errand just run, so the day's remaining errand is in the
    // second. It and the week must be the same after two nights away.
    const std::string errand = Slot(1).quest_id(), week = Week().GetUniqueIdentifier();
    ComeBackOn(7, 8);
    EXPECT_EQ(Days(), "xAON---");
    EXPECT_EQ(Slot(1).quest_id(), errand);
    EXPECT_EQ(Week().GetUniqueIdentifier(), week);
    OpenBoard();
    RunErrand();

    // He leaves with a reward waiting, and comes back on the last day: one day after the other opens.
    ComeBackOn(11, 9);
    EXPECT_EQ(Days(), "xDOAN--");
    OpenBoard();
    Claim();
    // The five days that are left want 3, 3, 3, 4 and 4 errands. The prize is claimed after each
    // day's share.
    for (int errands : {3, 3, 3, 4, 4}) {
        RunErrands(errands);
        Claim();
    }
    EXPECT_EQ(Days(), "xxxxxxx");
    EXPECT_TRUE(Says("Prize", "The week's prize"));
    Week().weekly_reward_loot = {{valid_loot_list->Find("loot_gift"), 3}};
    const auto gifts = [] { return Bag().CountOfItem(items_reference->Get("gift")); };
    // With a full bag the claim must leave the week at Completed, so that the prize can still be
    // claimed later.
    FillBag();
    Claim();
    EXPECT_EQ(Week().state, WeeklyQuestState::Completed) << "there is no room for it";
    EmptyOneSlotOfBag();
    Play(3);
    Claim();
    // A second collection, made past the button, must add nothing: the count of gifts stays at 3.
    DailyQuestHub()->CollectRewardForWeeklyQuests();
    EXPECT_EQ(gifts(), 3);
    EXPECT_TRUE(Says("Prize", "Collected"));
    Restart();
    OpenBoard();
    EXPECT_NE(WhyNot("Prize/Claim"), "");

    // Weeks later, in the middle of one.
    ComeBackOn(27, 10);
    // The 27th is a Wednesday. Its week began on the 25th at 22:00 and the second day opened on
    // the 26th, so two days are open and the third is next.
    EXPECT_EQ(Days(), "AON----");
    EXPECT_EQ(Week().state, WeeklyQuestState::InProgress);
    EXPECT_EQ(Held(), 2u);
    // Each entry is a day, an hour and the day of the expected reset. The third is tested at
    // 21:59, a minute before the turn, and still gives the 11th; at 22:00 sharp the reset is
    // already the 18th.
    for (auto [day, hour, reset] : {std::tuple{6, 10, 11}, {10, 23, 11}, {11, 21, 11}, {11, 22, 18}}) {
        server_time->SetValue(DateTime(2026, 5, day, hour, day == 11 && hour == 21 ? 59 : 0));
        EXPECT_EQ(Calendar().GetResetTime(), DateTime(2026, 5, reset, 22)) << day << " " << hour;
    }
}

TEST_F(NoticeBoardTest, OpensADayOnTimeWhateverPausesAndTheDevicesClockDo) {
    ComeBackOn(4, 23);
    BuildBoard();
    ComeBackOn(5, 21, 31);
    // Seven rounds of four minutes away and a second of play take 21:31 to a little past 21:59, so
    // the second day must still be closed.
    for (int pauses = 0; pauses < 7; ++pauses) {
        StayAway(TimeSpan::FromMinutes(4));
        Play(1);
    }
    ASSERT_EQ(Days(), "AN-----");
    // The device now says noon, ten hours early. Less than a minute is really left, so 80 seconds
    // of play must open the day all the same.
    Clock::Set(DateTime(2026, 5, 5, 12));
    Play(80);
    EXPECT_EQ(Days(), "AON----");
}

TEST_F(NoticeBoardTest, BringsTheNextErrandsWhileAPrizeWaits) {
    ComeBackOn(4, 23);
    BuildBoard();
    OpenBoard();
    RunErrands(2);
    ComeBackOn(8, 9);
    OpenBoard();
    ASSERT_EQ(Days(), "DAN----");
    RunErrand();
    Play(1);
    EXPECT_TRUE(Says(kTab, "New errands after the day's prize")) << "they are due, but he has one left";
    RunErrand();
    // By the 8th the third day is long due, so it becomes active as soon as the second is done.
    // Both prizes go on waiting, and the older is shown first.
    EXPECT_EQ(Days(), "DDAN---");
    EXPECT_EQ(Held(), 2u);
    EXPECT_TRUE(Says("Prize", "Day 1"));
}

TEST_F(NoticeBoardTest, TradesErrandsAndLosesNothingToAFullBag) {
    BuildBoard();
    CloseNews();
    Use("Menu/td_quests");
    Play(1);
    const std::string story = "td_quests_story tab";
    const std::string first = Slot(0).quest_id(), second = Slot(1).quest_id();
    // Spends all gems, so that the first trade can succeed only because it is free, and the second
    // is out of reach.
    boost_gems->Purchase(boost_gems->Value);
    Use(InRow(0, "Trade", story));
    EXPECT_NE(Slot(0).quest_id(), first);
    EXPECT_EQ(Slot(0).quest()->state, QuestState::IN_PROGRESS);
    Play(1);
    EXPECT_TRUE(Says(InRow(1, "Trade", story), "25"));
    // The text stops before the last digit, so the check holds for the first ten seconds of the
    // 24-hour wait.
    EXPECT_TRUE(Says(InRow(1, "Countdown", story), "Free in 23:59:5"));
    EXPECT_FALSE(Find<Button>(InRow(1, "Trade", story)).interactable());

    // A trade costs 25 of these 30 gems, which leaves the 5 checked below.
    boost_gems->Add(30);
    Play(1);
    Use(InRow(1, "Trade", story));
    EXPECT_NE(Slot(1).quest_id(), second);
    EXPECT_EQ(boost_gems->Value, 5);
    RunErrand(story);
    EXPECT_TRUE(Says(story, "Empty slot 1; New errands after the day's prize"));
    EXPECT_FALSE(Sees(*InRow(0, "Empty", story).FindBelow("Trade"))) << "there is nothing to trade";
    // Deeds count in the row that is open.
    const bool tills = Slot(1).quest_id() != "daily_till";
    Slot(0).LoadNewQuest(Assets::Get<QuestInfo>(tills ? "daily_till" : "daily_loot"));
    for (int deed = 0; deed < 4; ++deed)
        (tills ? tilled_plot : loot_collected)->Raise("test");
    Play(0.2);
    EXPECT_TRUE(Says(InRow(0, "Texts", story), "4/10"));
    // Empties the first slot again, so that RunErrand goes to the second, whose reward is swapped
    // next.
    Slot(0).CancelQuest();
    Use("Tabs/td_quests_daily");

    // An errand that pays an item counts only once it has paid.
    FillBag();
    // Borrows the reward of another quest, one that pays an item, so that a full bag can hold the
    // errand back.
    Slot(1).quest()->info->rewards = Assets::Get<QuestInfo>("quest_05")->rewards;
    RunErrand();
    EXPECT_EQ(Week().daily_quest_data[0]->quests_completed, 1);
    EmptyOneSlotOfBag();
    Play(3);
    Use(InRow(1, "Collect"));
    CloseNews();
    // The clock stands on Friday, and this week began on Monday at 22:00. Days two to four have
    // therefore opened by date, and the fifth opens tonight.
    ASSERT_EQ(Days(), "DOOON--");

    Week().daily_quest_data[0]->daily_reward_loot = {{valid_loot_list->Find("loot_gift"), 1},
                                                     {valid_loot_list->Find("loot_tonic"), 1}};
    EmptyOneSlotOfBag();
    Claim();
    EXPECT_EQ(Days(), "DOOON--") << "there is room for only one of the two";
    EmptyOneSlotOfBag();
    Play(3);
    Claim();
    EXPECT_EQ(Days(), "xAOON--");
    // The prize was claimed twice, first with too little room, and yet the gift must have been
    // given once.
    EXPECT_EQ(Bag().CountOfItem(items_reference->Get("gift")), 1);

    // A sixth section opens the third slot, which must then get an errand at once.
    OpenSections(6);
    ASSERT_TRUE(Slot(2).occupied());
    CloseNews();
    Use(kTab + "/Move");
    EXPECT_TRUE(Sees("Placing/Confirm"));
    EXPECT_FALSE(Sees("Tabs/td_quests_daily"));
}

TEST_F(NoticeBoardTest, AsksOnlyForWhatCanBeDone) {
    BuildBoard();
    // The projection calls quest_id on each slot, so this is true when exactly one slot holds the
    // errand.
    const auto is_held = [](const char* id) {
        return std::ranges::count(daily_quest_slots->value, id, &QuestSlot::quest_id) == 1;
    };
    // Trades the first slot until either slot holds the wanted errand. It would loop for good if
    // that errand couldn't be drawn, so its requirements must be met before the call.
    const auto draw = [&](const char* id) {
        while (!is_held(id))
            Slot(0).TradeQuest();
    };
    draw("daily_weed");
    Play(15);
    EXPECT_TRUE(is_held("daily_weed"));
    The<FloraManager>().RemoveAllWeeds();
    // The weed must stand before the tulips are planted, or they would take its place too. With
    // the other free spots filled, no further weed can come up.
    spawn_wild_flora->Raise("test", WildFloraRequest{Kind("weed_1"), PlaceOf(Mind::FreeSpots().back())});
    for (Coord cell : Mind::FreeSpots())
        spawn_flora->Raise("test", PlantedFloraRequest{Kind("tulip_1"), PlaceOf(cell)});
    // Two deeds leave one to do, and the one standing weed is just enough for it.
    for (int weeds = 0; weeds < 2; ++weeds)
        weed_removed_string->Raise("test", "weed_1");
    Play(15);
    EXPECT_TRUE(is_held("daily_weed")) << "the last weed that it asks for stands there";
    The<FloraManager>().RemoveAllWeeds();
    // Without that weed the errand can't be finished, so it must be exchanged for another, which
    // keeps two held.
    RunUntil([&] { return !is_held("daily_weed"); }, 15);
    EXPECT_EQ(Held(), 2u);
    EXPECT_FALSE(Assets::Get<QuestInfo>("daily_weed")->RequirementsAreMet()) << "no more weeds can come up";

    draw("daily_glow");
    lumen->Set(lumen->max_value());
    lumen->Add(40'000);
    EXPECT_GE(quest_map->GetQuestById("daily_glow")->GetCurrentQuestStepState()->progress, 40)
        << "what finds no room was given too";
}

TEST_F(NoticeBoardTest, LeavesOutWhatItDoesNotKnowAndWaitsForTheServer) {
    BuildBoard();
    Slot(1).CancelQuest();
    const std::string kept = Slot(1).quest_id();
    // Writes the present state to the save that is altered below. The two objects are then
    // switched off, so that they don't write their own state over the changes.
    save_notification->Raise("test");
    Find("DailyQuestLoader").SetActive(false);
    Find("QuestSlotManager").SetActive(false);
    WeeklyQuestSaveData& saved = save_current_world->data->weekly_quest_data.Value()["main_weekly_quest"];
    saved.weekly_reward_loot = {{"loot_gone", {}, 1}, {"loot_nut", {}, 2}};
    saved.daily_quest_data[1].key = "day_gone";
    // The saved names count from one: "slot_1" belongs to Slot(0). That is why Slot(1) keeps its
    // errand after the restart, while Slot(0) has to draw a new one.
    save_current_world->data->strings.Set("slot_1", "daily_gone");
    Slot(0).quest()->state = QuestState::CANCELED;
    Restart();
    EXPECT_EQ(Complaints(),
              "DailyQuestLoader Left out the unknown reward loot_gone; DailyQuestLoader Left out the unknown day "
              "day_gone; slot_1 Left out the unknown quest daily_gone");
    EXPECT_EQ(Week().weekly_reward_loot.size(), 1u);
    // The second of the seven days was dropped. The six others close up and are numbered anew, so
    // the last has index 5.
    EXPECT_EQ(Days(), "AOON--");
    EXPECT_EQ(Week().daily_quest_data.back()->index, 5);
    EXPECT_EQ(Slot(1).quest_id(), kept);
    EXPECT_TRUE(Slot(0).occupied());

    // The save has lost how far an errand had come, and its slot draws another.
    Slot(1).quest()->state = QuestState::CAN_START;
    Restart();
    EXPECT_NE(Slot(1).quest_id(), kept);
    EXPECT_EQ(Held(), 2u);

    // This file makes the test's server unreachable for as long as it exists.
    const std::string offline = Files::DataFolder() + "-backend/offline";
    Files::Write(offline, "");
    ComeBackOn(20, 12);
    save_notification->Raise("test");
    // The old week is over by the 20th, and a new one can't begin without the server's time, so
    // there are no days at all.
    EXPECT_EQ(Days(), "");
    EXPECT_EQ(Complaints(), "DailyQuestManager needs to hit server");
    const std::string replaced = Slot(1).quest_id();
    Slot(1).TradeQuest();
    EXPECT_NE(Slot(1).quest_id(), replaced) << "before he has seen it";
    OpenBoard();
    EXPECT_TRUE(Says(kTab, "go online"));
    EXPECT_FALSE(Sees("Prize/Claim"));
    Slot(0).AdvanceQuest();
    Play(0.5);
    EXPECT_TRUE(Sees("Menu/Daily dot"));
    EXPECT_FALSE(Sees("Tabs/Daily dot")) << "the errand waits under the story";
    Files::Delete(offline);
    Restart();
    // The 20th is a Wednesday, so with the server back the second day of the week from the 18th is
    // already open.
    EXPECT_EQ(Days(), "AON----");
}

TEST_F(NoticeBoardTest, AWorldWithoutAWeekPlaysACopyOfTheDesignersOne) {
    // The pointer is kept, so that the changes made to the world's week can be looked for in the
    // designer's one.
    const auto designed = weekly_quest_data->Value();
    weekly_quest_data_default->SetValue(designed);
    save_current_world->data->weekly_quest_data.SetValue({});
    The<DailyQuestLoader>().Load();
    ASSERT_EQ(Days(), "AOOON--");
    // These change the world's week. If it shared days with the default, the two checks below
    // would see a finished day and a completed week.
    Calendar().CompleteDailyQuestDay(0);
    Calendar().ChangeWeeklyQuestState(WeeklyQuestState::Completed);
    EXPECT_EQ(designed->daily_quest_data[0]->state, DailyQuestState::Active);
    EXPECT_EQ(designed->state, WeeklyQuestState::Locked);
}

TEST_F(NoticeBoardTest, ShowsNothingBlankWhileTheServerIsSilentAndThenGoesByTheDevice) {
    BuildBoard();
    Play(2);
    Files::Write(Files::DataFolder() + "-backend/silent", "");
    StayAway(TimeSpan::FromMinutes(6));
    Play(21);  // for the login
    AwaitWorld();
    OpenBoard();
    // The board is opened in the gap before any time is known, which is what this test is about.
    ASSERT_FALSE(server_time->IsSetup());
    for (const char* blank : {"/Star", "/day_1", "/Prize"})
        EXPECT_FALSE(Sees(kTab + blank)) << blank;
    EXPECT_TRUE(Says(kTab, "come by post"));

    // After a while the game stops waiting and takes the device's time. From Friday noon to Monday
    // 22:00 it is 3 days and 10 hours, less the minutes spent waiting, hence 3d 9h.
    RunUntil([] { return server_time->IsSetup(); }, 20);
    Play(1);
    EXPECT_TRUE(Says(kTab, "New week in 3d 9h"));
    EXPECT_TRUE(Sees(kTab + "/day_7"));
    RunErrands(2);
    Claim();
    EXPECT_EQ(Days(), "xAOON--");
}

TEST_F(NoticeBoardTest, ComesBackFromAClockThatWasAhead) {
    back_at_ = DateTime(2027, 5, 3, 23);  // a Monday
    Restart();
    BuildBoard();
    OpenBoard();
    Play(1);
    // Uses up the free trade in 2027, so the time of the next one also lies a year ahead once the
    // clock is put right.
    Use(InRow(0, "Trade"));
    RunErrands(2);
    Claim();
    ASSERT_EQ(Days(), "xN-----");

    // What he has collected stays collected.
    ComeBackOn(4, 23);
    OpenBoard();
    EXPECT_EQ(Days(), "xN-----");
    EXPECT_TRUE(Says(kTab, "New week in 6d 22h"));
    EXPECT_TRUE(Says(kTab, "New errands in 22h"));
    // A day and a minute after the return the free trade must be back. Had its time stayed in
    // 2027, this would fail.
    ComeBackOn(5, 23, 1);
    EXPECT_EQ(Days(), "xAN----");
    EXPECT_TRUE(daily_quest_settings->HasFreeRefresh());

    // A day is sat out. Of some days, the week's end may be right, but not the wait for the next day.
    ComeBackOn(10, 23);
    // One further day opens at each start here, so this return and three restarts open days three
    // to six and leave the seventh as next.
    for (int starts = 0; starts < 3; ++starts)
        Restart();
    ASSERT_EQ(Days(), "xAOOOON");
    const auto last_day_opens = [] { return Week().daily_quest_data[6]->unlock_time_utc; };
    ComeBackOn(8, 23);
    // The 10th at 22:00 is the seventh day's regular time in a week that began on the 4th.
    EXPECT_EQ(last_day_opens(), DateTime(2026, 5, 10, 22));
    ComeBackOn(5, 23);
    // From the 5th that time would be almost five days off, though this day is the next to open.
    // It is brought forward to the coming turn, and the week's end stays put.
    EXPECT_EQ(last_day_opens(), DateTime(2026, 5, 6, 22));
    EXPECT_EQ(Week().reset_time_utc.date, DateTime(2026, 5, 11, 22));
}

TEST_F(NoticeBoardTest, LosesNoWeekToAStartWithAWrongClock) {
    ComeBackOn(4, 23);
    BuildBoard();
    OpenBoard();
    RunErrands(2);
    const std::string week = Week().GetUniqueIdentifier();

    // Goes back to the Monday before, for which a different week applies. The started one must be
    // kept meanwhile, as it has to return with the same identifier.
    back_at_ = DateTime(2026, 4, 27, 23);
    Restart();
    EXPECT_EQ(Week().reset_time_utc.date, DateTime(2026, 5, 4, 22));
    ComeBackOn(5, 12);
    EXPECT_EQ(Week().GetUniqueIdentifier(), week);

    // Only the server can say that it is over.
    Files::Write(Files::DataFolder() + "-backend/offline", "");
    ComeBackOn(12, 12);
    EXPECT_EQ(Days(), "");
    EXPECT_EQ(Complaints(), "DailyQuestManager needs to hit server");
    // Still offline, but now within the week: it must come back with its prize unclaimed.
    ComeBackOn(5, 13);
    EXPECT_EQ(Week().GetUniqueIdentifier(), week);
    OpenBoard();
    Claim();
    EXPECT_EQ(Days()[0], 'x');
}

TEST_F(NoticeBoardTest, HasNoDaysWhenTheWeekEndsWithoutTheServer) {
    BuildBoard();
    Files::Write(Files::DataFolder() + "-backend/offline", "");
    ComeBackOn(4, 21, 59);
    OpenBoard();
    EXPECT_TRUE(Sees(kTab + "/day_1"));
    // The first round waits out the last minute before Monday 22:00 with the board open. In the
    // second the days are already gone, so it checks a board that is opened afterwards.
    for (int times = 0; times < 2; ++times) {  // while it is open, and after
        RunUntil([] { return Days().empty(); }, 65);
        Play(1);
        EXPECT_TRUE(Says(kTab, "go online"));
        EXPECT_FALSE(Sees(kTab + "/day_1"));
        Use(kTab + "/Close");
        OpenBoard();
    }
}

TEST_F(NoticeBoardTest, PaysTheSkinsThatItShows) {
    const auto skins = Assets::Get<SkinDatas>("meadow_frosted_skins")->Value();
    // Counts the unlocked skins afresh at each call. The set has six, none of which is owned at
    // the start.
    const auto owned = [&] { return std::ranges::count_if(skins, [](SkinData* skin) { return skin->IsUnlocked(); }); };
    BuildBoard();
    // Makes a week ready to be claimed without playing it. The loot is set anew each time, because
    // a claim is expected once per finished week.
    const auto finish_week = [this] {
        Week().weekly_reward_loot = {{valid_loot_list->Find("loot_skin"), 3}, {valid_loot_list->Find("loot_nut"), 9}};
        for (int day = 0; day < 7; ++day)
            Calendar().ChangeDailyQuestDayState(day, DailyQuestState::Collected);
        Calendar().ChangeWeeklyQuestState(WeeklyQuestState::Completed);
    };
    finish_week();
    OpenBoard();
    EXPECT_EQ(Read("Prize/Rewards"), "3; 9");
    Claim();
    EXPECT_EQ(owned(), 3);
    Use(kTab + "/Close");

    // He buys one of the last three while the prize waits.
    finish_week();
    // Three of the six are owned, and this purchase makes four. The prize of three can therefore
    // pay two, and the board must say so before the claim.
    skins.back()->Unlock(true);
    OpenBoard();
    EXPECT_EQ(Read("Prize/Rewards"), "2; 9");
    Claim();
    EXPECT_EQ(owned(), 6);
    // All six are owned now, but the collected prize goes on showing what it paid.
    EXPECT_EQ(Read("Prize/Rewards"), "2; 9");
    finish_week();
    Play(0.1);
    // With no skin left to give, that part of the prize disappears and the nuts stay.
    EXPECT_EQ(Read("Prize/Rewards"), "9");
    Claim();
}

TEST_F(NoticeBoardTest, KeepsItsErrandsThroughTheHollowAndANewDawn) {
    BuildBoard();
    OpenSections(10);
    Kind("tulip_3")->LoadDiscovered(true);
    OpenBoard();
    RunErrand();
    Use(kTab + "/Close");
    // Uses up the free trade, so that it can be seen below that a New Dawn doesn't give it back.
    daily_quest_settings->UpdateRefreshTime();
    const auto errands = [] { return JoinTexts(daily_quest_slots->value.GetList(), ",", &QuestSlot::quest_id); };
    const std::string before = errands();
    ASSERT_EQ(Held(), 2u);

    GoTo("world_2");
    // The two commas stand between three empty slots: the other world has no errands of its own
    // here.
    EXPECT_EQ(errands(), ",,");
    GoTo("world_1");
    EXPECT_EQ(errands(), before);
    EXPECT_EQ(Week().daily_quest_data[0]->quests_completed, 1);

    OpenWorldsTab("td_new_dawn");
    Use("Foot/Begin");
    Tap("td_dawn_question/Begin");
    RunUntil([] { return !Standing("board"); });
    AwaitWorld();
    EXPECT_EQ(errands(), before);
    EXPECT_FALSE(daily_quest_settings->HasFreeRefresh());
    EXPECT_EQ(Week().state, WeeklyQuestState::Locked);
    // The first slot is empty, so the two errands that outlast the New Dawn are in the second and
    // third.
    for (int slot : {1, 2})
        Slot(slot).AdvanceQuest();
    Play(0.5);
    CloseNews();
    for (const char* dot : {"Menu/Daily dot", "Menu/td_quests/Dot"})
        EXPECT_FALSE(Sees(dot)) << "there is no board at which to collect them";

    // The third slot is locked again: its errand waits, and doesn't count as one of the day's two.
    BuildBoard();
    EXPECT_TRUE(Sees("Menu/Daily dot"));
    // The third slot's errand is not counted for the day, so the first slot was filled next to the
    // second.
    EXPECT_EQ(Held(), 3u);
    OpenBoard();
    Drag("Prize", {0, 500});
    Play(1);
    Use(InRow(1, "Collect"));
    CloseNews();
    // The errand in the third slot is finished too, but it can't be collected while the slot is
    // locked, so no dot may call for it.
    EXPECT_FALSE(Sees("Menu/Daily dot"));
    const std::string waiting = Slot(2).quest_id();
    OpenSections(6);
    CloseNews();
    EXPECT_EQ(Slot(2).quest_id(), waiting);
    EXPECT_TRUE(Sees("Menu/Daily dot"));
    Drag(InRow(0, "Texts"), {0, 600});
    Play(1);
    Use(InRow(2, "Collect"));
    EXPECT_EQ(Days(), "DOOON--");
}

TEST_F(NoticeBoardTest, ShowsAnErrandThatIsLeftOverWhenTheDayIsDone) {
    ComeBackOn(4, 23);
    BuildBoard();
    OpenBoard();
    RunErrands(2);
    Claim();
    ASSERT_EQ(Days(), "xN-----");
    EXPECT_FALSE(Sees(kTab + "/Empty slot 1"));
    Use(kTab + "/Close");

    // As the third slot holds one through a New Dawn, until it is open again.
    Slot(2).LoadNewQuest(Assets::Get<QuestInfo>("daily_weed"));
    OpenSections(6);
    daily_quest_settings->UpdateRefreshTime();
    // The free trade has just been used up, and 25 gems are the price of exactly one more.
    boost_gems->Set(25);
    OpenBoard();
    Drag("Prize", {0, 500});
    Play(1.5);
    Use(InRow(2, "Trade"));
    EXPECT_EQ(boost_gems->Value, 0);
    ASSERT_TRUE(Slot(2).occupied()) << "a trade brings another errand, though the day wants none";
    EXPECT_NE(Slot(2).quest_id(), "daily_weed");
    EXPECT_EQ(Held(), 1u);

    Slot(2).AdvanceQuest();
    Play(1);
    CloseNews();
    EXPECT_TRUE(Sees("Menu/Daily dot"));
    const double before = gold->Value;
    Use(InRow(2, "Collect"));
    EXPECT_EQ(gold->Value, before + 40);
    // The errand pays its 40 gold although the first day is collected and the second not yet open.
    // The warning shows that no day was credited.
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "No Active Day, Skipping Giving Credit", EverydayWarnings::Heard());
    EXPECT_FALSE(Sees("Menu/Daily dot"));
}

// Leaves prizes, an errand and a research quest uncollected, then begins the world anew by a New
// Dawn and by a reset. The second round goes on with the purse of the first, so its expected
// numbers build on those before.
TEST_F(NoticeBoardTest, PaysOnceWhatIsDoneWhenTheWorldBeginsAnew) {
    const auto purse = [] {
        const auto& skins = Assets::Get<SkinDatas>("meadow_frosted_skins")->Value();
        return Format("{0} gems, {1} chestnuts, {2} skins", boost_gems->Value, talent_tokens->Value,
                      std::ranges::count_if(skins, [](SkinData* skin) { return skin->IsUnlocked(); }));
    };
    for (const bool is_dawn : {true, false}) {
        BuildBoard();
        CloseNews();
        Week().weekly_reward_loot = {{valid_loot_list->Find("loot_skin"), 1}, {valid_loot_list->Find("loot_nut"), 2}};
        for (const auto& day : Week().daily_quest_data) {
            day->daily_reward_loot = {{valid_loot_list->Find("loot_seed_4"), 1},
                                      {valid_loot_list->Find("loot_gems"), 1}};
            Calendar().CompleteDailyQuestDay(day->index);
        }
        // Day seven is made active again and brought to one errand short of its goal, so that the
        // errand in the first slot is the one that finishes it.
        Calendar().ActivateDailyQuestDay(6);
        for (int errands = 1; errands < Week().daily_quest_data[6]->quests_required; ++errands)
            Calendar().AdvanceDailyQuestDay(6);
        Slot(0).AdvanceQuest();
        if (is_dawn)  // which an errand that waits would outlast
            QuestHub()->FinishQuest(Slot(0).quest_id());
        const std::string study = Kind("tulip_3")->research_quest->id;
        QuestHub()->StartQuest(study);
        // Two steps bring the research to its end, but its reward is not collected, so it is one
        // more thing to be paid.
        for (int step = 0; step < 2; ++step) {
            quest_map->GetQuestById(study)->ForceCompleteCurrQuestStep();
            QuestHub()->AdvanceQuest(study, false);
        }
        // With no room in the bag, the payment must not depend on space.
        FillBag();

        SavedFiles in_between;
        // Takes the files as they are on disk at the moment before the world changes. That is the
        // state a game killed right there would start from.
        const auto hearing = channel_raised.Add([&](const Asset& channel) {
            if (&channel == world_about_to_change)
                in_between = OnDisk();
        });
        if (is_dawn)
            prestige_settings->Do(1);
        else
            reset_current_world->Raise("test");
        // The listener refers to in_between, which ends with this round, so it has to be removed
        // before then.
        channel_raised.Remove(hearing);
        AwaitWorld();
        EXPECT_EQ(Count("board"), 0);
        EXPECT_EQ(purse(), is_dawn ? "170 gems, 3 chestnuts, 1 skins" : "240 gems, 0 chestnuts, 2 skins");
        if (is_dawn)
            continue;
        // The server's copy is deleted, so that the game starts from the files taken in between.
        // There the board still stands, but the prizes have been paid, and a second reset must
        // leave the purse as it is.
        std::filesystem::remove_all(Files::DataFolder() + "-backend");
        RestartFrom(in_between);
        EXPECT_EQ(Count("board"), 1);
        reset_current_world->Raise("test");
        AwaitWorld();
        EXPECT_EQ(purse(), "240 gems, 0 chestnuts, 2 skins") << "it was paid when the game was killed";
    }
}

// Runs once for each language and checks that the texts of the quest window can be read. The
// parameter is the name of the language asset.
struct NoticeBoardScreensTest : NoticeBoardTest, testing::WithParamInterface<const char*> {
    void LookAt(const std::string& picture) {
        Play(1.2);
        EXPECT_EQ(Unreadable("Panels/td_quests"), "") << picture;
        // Pictures are saved only if this variable names a folder, for example as
        // "german_daily.png". The check for unreadable texts runs either way.
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(Format("{0}/{1}_{2}.png", folder, GetParam(), picture));
    }
};

TEST_P(NoticeBoardScreensTest, CanBeRead) {
    BuildBoard();
    translation_manager->SetNewLanguage(*Assets::Get<TranslationLanguage>(GetParam()));
    // The comparison needs a std::string, as two const char* would be compared by address. German
    // is the language that is looked at in the dark mode.
    darkmode_enabled->SetValue(GetParam() == std::string("german"));
    Kind("tulip_2")->Discover(true);
    spawn_flora->Raise("test", PlantedFloraRequest{Kind("tulip_2"), PlaceOf({11, 8})});
    ComeBackOn(1, 13);
    EXPECT_FALSE(Says("Away", td_errand_slot_is_open->text)) << "the day wants no more, and the third is locked";
    EXPECT_TRUE(Says("Away", td_errands->text + "; " + td_errand_can_be_traded->text));
    EXPECT_EQ(Unreadable("Away"), "");
    Use("Away/Collect");
    OpenBoard();
    // Uses up the free trade, so that the next summary no longer offers one.
    daily_quest_settings->UpdateRefreshTime();
    ComeBackOn(1, 14);
    EXPECT_FALSE(Says("Away", td_errand_can_be_traded->text)) << "it would cost gems";
    Use("Away/Collect");
    OpenBoard();
    RunErrands(2);
    ComeBackOn(1, 15);
    EXPECT_TRUE(Says("Away", td_board->text + "; " + td_errand_slot_is_open->text)) << "once he has the day's prize";
    EXPECT_EQ(Unreadable("Away"), "");
    Use("Away/Collect");
    OpenBoard();
    Claim();
    // Finishes an errand without collecting it, so that the picture shows a row with its reward
    // ready.
    Slot(0).AdvanceQuest();
    LookAt("daily");
    RunErrand();
    Use("Tabs/td_quests_story");
    LookAt("story");
    for (QuestInfo* errand : quest_infos_manager->GetCurrentlyValidQuests(QuestType::Daily)) {
        // The second slot already holds this one, and the same errand must not be in two slots.
        if (errand == Slot(1).quest()->info)
            continue;
        Slot(0).LoadNewQuest(errand);
        Play(0.1);
        EXPECT_EQ(Unreadable("Panels/td_quests"), "") << errand->id;
        Slot(0).CancelQuest();
    }
    Use("Tabs/td_quests_daily");
    Week().weekly_reward_loot.clear();
    // Puts every loot of the table into the prize, two of each, so that the row of rewards is as
    // full as it can be by kind.
    for (const WeightedLoot& loot : daily_quest_settings->weekly_reward_loot_table->_loot_weights)
        Week().weekly_reward_loot.emplace_back(loot.data, 2);
    for (int day = 0; day < 7; ++day)
        Calendar().ChangeDailyQuestDayState(day, DailyQuestState::Collected);
    // The days were set one by one, and this call lets the calendar find that the week is
    // complete.
    Calendar().CheckWeeklyQuestCompleted();
    LookAt("week");
}

INSTANTIATE_TEST_SUITE_P(In, NoticeBoardScreensTest, testing::Values("english", "german", "arabic"));

}  // namespace
