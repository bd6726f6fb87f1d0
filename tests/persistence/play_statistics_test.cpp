#include "persistence/play_statistics.h"
#include "persistence/older_user_data.h"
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
    for (int i = 0; i < 2; ++i)
        statistics->Load({{"total_time", 30}, {"total_sessions", 2}, {"days_with_session", 2}},
                         {{now.Date() - TimeSpan::FromDays(1), {10}}, {now.Date() - TimeSpan::FromDays(3), {20}}},
                         now - TimeSpan::FromDays(3.5));
    EXPECT_EQ(statistics->list_sessions->GetConsecutive(), 0);
    statistics->AddSession(5);
    statistics->AddSession(7.5f);
    EXPECT_EQ(Json::Write(statistics->GetFloatStatistics()),
              R"({"total_time":42.5,"total_sessions":4.0,"days_with_session":3.0,"consecutive_days":2.0})");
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

}  // namespace
