// The calendars of gifts: one gift after the other, each some hours after the last was taken. A new player gets the
// first calendar, and then the other one again and again.
#pragma once

#include <string>
#include <vector>

#include "engine/core/date_time.h"
#include "framework/shared_collections.h"
#include "inventory/loot.h"

class BoostDailyReward : public Asset {
public:
    std::string key;  // saves know by it that it was collected
    std::string sub_title;
    std::string numerical_index;
    TranslationData* _td_subtitle = nullptr;
    int hours = 0, days = 0;  // after the one before
    Loot loot;                // from the calendar that was loaded last

    std::string translated_title() const { return loot.GetDisplayName(); }
    std::string translated_sub_title() const;
    TimeSpan GetTimeSpan() const { return TimeSpan::FromHours(days * 24 + hours); }

    void Fields(FieldList& field) override;
};

class BoostDailyRewardLoot : public Asset {
public:
    Loot loot;

    void Fields(FieldList& field) override { field("loot", loot); }
};

// In a file: ["intro_1", "intro_1_loot"]
struct BoostDailyRewardCalendarDay {
    BoostDailyReward* boost = nullptr;
    BoostDailyRewardLoot* loot = nullptr;

    void Items(FieldList& item);
};

class BoostDailyRewardCalendar : public Asset {
public:
    std::string _key = "bdr_calendar";
    std::vector<BoostDailyRewardCalendarDay> days;

    const std::string& key() const { return _key; }
    // Puts each day's loot into its reward.
    void Load();
    std::vector<BoostDailyReward*> GetRewards() const;

    void Fields(FieldList& field) override;
};

class BoostDailyRewardCalendars : public SharedObservableList<BoostDailyRewardCalendar*> {};
class BoostDailyRewards : public SharedObservableList<BoostDailyReward*> {};

class BoostDailyRewardCalendarManager : public Asset {
public:
    BoostDailyRewardCalendar *_intro_calendar = nullptr, *_repeat_calendar = nullptr;
    BoostDailyRewardCalendars* _calendars = nullptr;

    const std::string& intro_calendar_key() const { return _intro_calendar->key(); }
    // For an unknown key, the one that repeats.
    BoostDailyRewardCalendar* Get(const std::string& key) const;
    std::vector<BoostDailyReward*> Load(const std::string& key) const;
    BoostDailyRewardCalendar* GetNewCalendar(int index) const {
        return index == 0 ? _intro_calendar : _repeat_calendar;
    }

    void Fields(FieldList& field) override;
};
