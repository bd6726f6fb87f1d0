/*
 * Keeps play statistics in separate assets and converts them to and from the maps of a save. Load
 * spreads the saved values over the assets, AddSession updates them, and GetFloatStatistics
 * gathers them into a map again. Load has to run first, since it also fills the list of float
 * statistics that the gathering and the logging go through.
 */
#include "persistence/play_statistics.h"

#include "engine/core/format.h"
#include "engine/core/log.h"

void FloatStatistic::Fields(FieldList& field) {
    field("Name", Name);
    field("Key", Key);
    field("Value", Value);
}

// Counts back from today until a day is missing. Sessions today, yesterday and four days ago give
// 2; without one today the result is 0, however long the run before it.
int DateTimeStatistic::GetConsecutive() const {
    int days = 0;
    for (DateTime day = Clock::UtcNow(); Contains(day); day = day - TimeSpan::FromDays(1))
        ++days;
    return days;
}

void DateTimeStatistic::Fields(FieldList& field) {
    field("Name", Name);
    field("Key", Key);
    field("Value", Value);
}

void UserStatistics::Load(Stats stats, DateTimeStatistic::Sessions sessions, DateTime install_date) {
    // Done here and not in a constructor, where the pointers would still be null.
    if (_float_statistics.empty())
        _float_statistics = {total_time, total_sessions, days_with_session, consecutive_days};
    _stats = std::move(stats);
    // A statistic whose key isn't in the map keeps the value it had.
    for (FloatStatistic* statistic : _float_statistics)
        if (const float* value = _stats.Find(statistic->Key))
            statistic->Set(*value);
    list_sessions->Set(std::move(sessions));
    _install_date = install_date;
    LogStatistics();
}

void UserStatistics::AddSession(float session_length_minutes) {
    DateTime today = Clock::UtcNow();
    total_time->Add(session_length_minutes);
    total_sessions->Add(1);
    // Has to be asked before today's session is listed, or the day would never count as new. A
    // second session on the same day raises total_sessions but not days_with_session.
    if (!list_sessions->Contains(today))
        days_with_session->Add(1);
    list_sessions->Add(today, session_length_minutes);
    LogStatistics();
    consecutive_days->Set(float(list_sessions->GetConsecutive()));
}

// Writes the present values over the loaded map, so keys that belong to none of the statistics
// survive. The reference is to a member, which the next call or Load changes.
const UserStatistics::Stats& UserStatistics::GetFloatStatistics() {
    for (const FloatStatistic* statistic : _float_statistics)
        _stats[statistic->Key] = statistic->Value;
    return _stats;
}

const DateTimeStatistic::Sessions& UserStatistics::GetListSessions() const {
    return list_sessions->Value;
}

std::vector<float> UserStatistics::GetSessionsByDate() const {
    std::vector<float> days;
    DateTime now = Clock::UtcNow();
    // Goes back in steps of 24 hours from the present time. An install 2.5 days ago gives 3
    // entries, for 0, 1 and 2 days back; one that isn't in the past gives none.
    for (DateTime day = now; day > _install_date; day = day - TimeSpan::FromDays(1))
        days.push_back(list_sessions->Contains(day) ? 1 : 0);
    return days;
}

void UserStatistics::LogStatistics() const {
    for (const FloatStatistic* statistic : _float_statistics)
        Log::Message(Format("Statistics: {0} : {1}", statistic->name(), statistic->Value), this);
    // This is the number of days with a session, not of sessions.
    Log::Message(Format("Statistics: {0} : {1}", list_sessions->name(), list_sessions->Value.size()), this);
}

void UserStatistics::Fields(FieldList& field) {
    field("total_time", total_time);
    field("total_sessions", total_sessions);
    field("days_with_session", days_with_session);
    field("consecutive_days", consecutive_days);
    field("list_sessions", list_sessions);
}

ASSET_CLASS(FloatStatistic);
ASSET_CLASS(DateTimeStatistic);
ASSET_CLASS(UserStatistics);
