// The one place through which the calendar of the daily quests and its screens talk.
#pragma once

#include <memory>
#include <string>

#include "engine/core/action.h"

struct DailyQuestData;
struct WeeklyQuestData;

struct DailyQuestEvents {
    using Id = const std::string&;
    using Day = const std::shared_ptr<DailyQuestData>&;
    using Week = const std::shared_ptr<WeeklyQuestData>&;

    // The game raises none of these five.
    Action<Id> on_start_daily_quest, on_finish_daily_quest, on_cancel_daily_quest;
    Action<int> on_start_daily_quest_day, on_finish_daily_quest_day;

    // Requests, which the calendar serves. Days go by their index.
    Action<int> on_advance_daily_quest_day;
    Action<int> on_collect_reward_for_daily_quest_day;
    Action<> on_collect_reward_for_weekly_quest;

    // Its news.
    Action<Day> on_daily_quest_day_state_change;
    Action<Week> on_weekly_quest_data_state_change;

    void StartDailyQuest(Id id) { on_start_daily_quest.Run(id); }
    void FinishDailyQuest(Id id) { on_finish_daily_quest.Run(id); }
    void CancelDailyQuest(Id id) { on_cancel_daily_quest.Run(id); }
    void StartDailyQuestDay(int index) { on_start_daily_quest_day.Run(index); }
    void FinishDailyQuestDay(int index) { on_finish_daily_quest_day.Run(index); }
    void AdvanceDailyQuestDay(int index) { on_advance_daily_quest_day.Run(index); }
    void CollectRewardForDailyQuestDay(int index) { on_collect_reward_for_daily_quest_day.Run(index); }
    void CollectRewardForWeeklyQuests() { on_collect_reward_for_weekly_quest.Run(); }
    void DailyQuestDayStateChange(Day day) { on_daily_quest_day_state_change.Run(day); }
    void WeeklyQuestStateChange(Week week) { on_weekly_quest_data_state_change.Run(week); }
};
