// How long and how regularly somebody has played, by sessions and days.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"

class FloatStatistic : public Asset {
public:
    std::string Name;
    std::string Key;  // in the map of all statistics
    float Value = 0;

    virtual void Add(float value) { Value += value; }
    virtual void Set(float value) { Value = value; }

    void Fields(FieldList& field) override;
};

class DateTimeStatistic : public Asset {
public:
    using Sessions = OrderedMap<DateTime, std::vector<float>>;  // minutes, by UTC day

    std::string Name;
    std::string Key;
    Sessions Value;

    virtual void Add(DateTime key, float value) { Value[key.Date()].push_back(value); }
    virtual bool Contains(DateTime value) const { return Value.Contains(value.Date()); }
    virtual void Set(Sessions value) { Value = std::move(value); }
    // Days in a row, up to today.
    int GetConsecutive() const;

    void Fields(FieldList& field) override;
};

class UserStatistics : public Asset {
public:
    using Stats = OrderedMap<std::string, float>;

    FloatStatistic* total_time = nullptr;
    FloatStatistic* total_sessions = nullptr;
    FloatStatistic* days_with_session = nullptr;
    FloatStatistic* consecutive_days = nullptr;
    DateTimeStatistic* list_sessions = nullptr;

    void Load(Stats stats, DateTimeStatistic::Sessions sessions, DateTime install_date);
    void AddSession(float session_length_minutes);

    const Stats& GetFloatStatistics();
    const DateTimeStatistic::Sessions& GetListSessions() const;
    // 1 for a day with a session, else 0, from today back to the first day.
    std::vector<float> GetSessionsByDate() const;
    int GetTotalSessions() const { return int(total_sessions->Value); }

    void Fields(FieldList& field) override;

private:
    void LogStatistics() const;

    std::vector<FloatStatistic*> _float_statistics;
    Stats _stats;
    DateTime _install_date;
};
