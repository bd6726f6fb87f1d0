/*
 * Checks the records kept about the player: sessions and days of play, the older settings and
 * player records, and objects saved by key. Each test makes its own records, fills them through
 * Load or setters, and reads the results back, partly as JSON. The older records know two repairs
 * that must not be confused: CheckData fills only what is missing, while SetDefaults also
 * overwrites values that are there.
 */
#include "persistence/play_statistics.h"
#include "persistence/older_user_data.h"
#include "persistence/saved_scene_objects.h"
#include "support/engine_test.h"

namespace {

struct PlayStatisticsTest : EngineTest {};

TEST_F(PlayStatisticsTest, CountSessionsAndDays) {
    auto* statistics = Assets::Create<UserStatistics>("statistics");
    auto make = [](const char* key) {
        auto* statistic = Assets::Create<FloatStatistic>(key);
        statistic->Key = key;
        return statistic;
    };
    statistics->total_time = make("total_time");
    statistics->total_sessions = make("total_sessions");
    statistics->days_with_session = make("days_with_session");
    statistics->consecutive_days = make("consecutive_days");
    statistics->list_sessions = Assets::Create<DateTimeStatistic>("list_sessions");

    DateTime now = Clock::UtcNow();
    // Loaded twice to show that a load replaces what was there. The total stays 30 + 5 + 7.5 =
    // 42.5 and the sessions 2 + 2 = 4. The two new sessions share one day, so the days go from 2
    // to 3.
    for (int i = 0; i < 2; ++i)
        statistics->Load({{"total_time", 30}, {"total_sessions", 2}, {"days_with_session", 2}},
                         {{now.Date() - TimeSpan::FromDays(1), {10}}, {now.Date() - TimeSpan::FromDays(3), {20}}},
                         now - TimeSpan::FromDays(3.5));
    EXPECT_EQ(statistics->list_sessions->GetConsecutive(), 0);
    statistics->AddSession(5);
    statistics->AddSession(7.5f);
    EXPECT_EQ(Json::Write(statistics->GetFloatStatistics()),
              R"({"total_time":42.5,"total_sessions":4.0,"days_with_session":3.0,"consecutive_days":2.0})");
    // The newest day comes first: today, yesterday, a day without play, and three days ago. An
    // entry tells whether there was a session, not how many, since today has two.
    EXPECT_EQ(statistics->GetSessionsByDate(), (std::vector<float>{1, 1, 0, 1}));
    EXPECT_EQ(statistics->GetListSessions().Find(now.Date())->size(), 2u);
}

TEST_F(PlayStatisticsTest, OlderRecordsFillThemselves) {
    DataSettings settings;
    settings.CheckData();
    EXPECT_EQ(settings.Settings_bools.ValueToJson(),
              R"({"sfx":true,"music":true,"social_connected":false,"notifications":false})");
    settings.TestData();
    EXPECT_EQ(settings.List_sessions.Value().size(), 15u);
    settings.Score_by_lives.Set("level_1", 3);
    settings.SetDefaults();
    EXPECT_EQ(settings.Score_by_lives.Get("level_1"), 3) << "the best score stays";
    EXPECT_EQ(settings.Currency.Value(), 10);

    SavedTimeSpanSerializable span;
    EXPECT_EQ(span.GetDisplayText(), "");
    span.minutes = 5;
    EXPECT_EQ(span.GetDisplayText(), " 5m");
}

TEST_F(PlayStatisticsTest, TheOlderPlayerRecordMendsWhatItLacks) {
    DataPrimary player;
    // The smallest date counts as missing, so CheckData puts the present time there. The language
    // is a real value and stays until SetDefaults.
    player.Time_installed.SetValue(DateTime::kMin);
    player.Language.SetValue("de");
    player.CheckData();
    EXPECT_EQ(player.Time_installed.Value(), Clock::UtcNow());
    EXPECT_TRUE(player.Data_consent.Get("required"));
    EXPECT_EQ(player.Language.Value(), "de");
    player.SetDefaults();
    EXPECT_EQ(player.Language.Value(), "en");

    DataString greeting("Greeting", "Hello");
    greeting.SetValue("Bye");
    greeting.SetDefault();
    EXPECT_EQ(greeting.Value, "Hello");
}

TEST_F(PlayStatisticsTest, PlacesAndStatesOfObjectsAreKeptByKey) {
    auto* places = Assets::Create<SavedSceneObjects>("places");
    const SavedSceneObject here("lamp", {1, 0, 2}), there("lamp", {3, 0, 4});
    places->Load({{"yard", {here, there}}});
    // The list is now here, there, here. Both objects have the key "lamp", so they are told apart
    // by their places, and the removal leaves there, here.
    places->AddSavedObject("yard", here);
    places->RemoveSavedObject("yard", here);
    EXPECT_EQ(places->objects["yard"], (std::vector{there, here})) << "only the first equal one goes";
    places->RemoveSavedObject("attic", here);
    EXPECT_TRUE(Complaints().starts_with("places has no attic"));

    auto* states = Assets::Create<SavedSceneObjectsState>("states");
    states->Load({{"gate", 1}, {"lamp", 1}});
    states->AddSavedObjectState("gate", 2);
    states->RemoveSavedObjectState("lamp");
    EXPECT_EQ(Json::Write(states->objects_states), R"({"gate":2})");
}

}  // namespace
