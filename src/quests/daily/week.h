// A week at the notice board: each of its days asks for some daily quests and pays a reward, and so does the whole
// week. Here is what the designer sets for it, the week as it stands, and how it is saved.
#pragma once

#include <initializer_list>
#include <memory>
#include <string>
#include <vector>

#include "boosts/dates.h"
#include "economy/condition.h"
#include "engine/scene/component.h"
#include "inventory/loot.h"
#include "persistence/records/quest_save_data.h"

class ExecutionState;
class SharedQuestSlots;
class UserDataWorldContainer;

struct DailyQuestDaySettings {
    std::string label;  // for the designer
    std::string key;    // saves know the day by it
    std::string display_name;
    int quests_required = 0;
    LootTable* loot_table = nullptr;
    TranslationData* td_display_name = nullptr;

    std::string translated_name() const;

    void Fields(FieldList& field);
};

class DailyQuestSettings : public Asset {
public:
    static constexpr char key[] = "free_daily_quest_refresh";

    int cost_to_refresh = 25;
    Currency* currency_to_refresh = nullptr;
    int seconds_until_new_quest = 86400;  // from one free refresh to the next
    int hour_utc_to_start_new_day = 22;
    int day_of_week_to_start_on = 1;  // Sunday is 0
    int maximum_concurrent_daily_quests = 3;
    int weekly_rewards_count = 3;  // draws
    int daily_rewards_count = 1;
    LootTable* weekly_reward_loot_table = nullptr;
    std::vector<DailyQuestDaySettings> daily_quest_day_settings;
    ConditionCount unlock_condition;
    UserDataWorldContainer* _user_data_world = nullptr;
    UserDataWorldContainer* _prestige_data_world = nullptr;
    TranslationData* _td_free = nullptr;

    std::vector<Loot> GetLoot() const;  // for a week
    std::vector<Loot> GetDayLoot(const DailyQuestDaySettings& day) const;

    // --- Trading a quest for another one. Unlike the calendar, this goes by the device's clock.

    void Load();
    void SavePrestige() const;
    bool HasFreeRefresh() const { return Clock::UtcNow() >= _refresh_date_time; }
    TimeSpan TimeUntilRefresh() const { return _refresh_date_time - Clock::UtcNow(); }
    bool EnoughToRefresh() const;
    bool CanRefresh() const { return HasFreeRefresh() || EnoughToRefresh(); }
    std::string CostToRefresh() const;
    // Uses the free one, or pays. False when neither is possible.
    bool ProcessRefreshCost();
    bool PurchaseRefresh();
    void UpdateRefreshTime();

    void Fields(FieldList& field) override;

private:
    DateTime _refresh_date_time;
};

struct DailyQuestData {
    int index = 0;  // its place in the week
    std::string key;
    std::vector<Loot> daily_reward_loot;
    int quests_required = 0;
    int quests_completed = 0;
    DateTime unlock_time_utc;
    DailyQuestState state = DailyQuestState::Active;
    const DailyQuestDaySettings* settings = nullptr;
};

struct WeeklyQuestData {
    std::vector<Loot> weekly_reward_loot;
    MovedDate reset_time_utc;
    std::vector<std::shared_ptr<DailyQuestData>> daily_quest_data;
    WeeklyQuestState state = WeeklyQuestState::NeedsToHitServer;
    std::string status_text;

    bool loot_claimed() const { return state == WeeklyQuestState::Collected; }
    std::string GetUniqueIdentifier() const;
    // None when no day is in one of these states.
    std::shared_ptr<DailyQuestData> FirstDay(std::initializer_list<DailyQuestState> states) const;
    bool AreAllDaysCollected() const;
    // The board has none until the player collects it.
    bool PrizeHoldsBackErrands(const SharedQuestSlots& slots) const;
    // What it would pay now, or has paid.
    std::vector<Loot> GetPrize() const;
};

class SharedWeeklyQuestData : public Shared<std::shared_ptr<WeeklyQuestData>> {};

// These bring a record up to date, in the lists that it has.
void SetWeeklyQuestSaveData(WeeklyQuestSaveData& saved, const WeeklyQuestData& week);
void SetWeeklyLootSaveData(WeeklyQuestSaveData& saved, const WeeklyQuestData& week);
void SetDailyQuestSaveData(WeeklyQuestSaveData& saved, const WeeklyQuestData& week);
void SetDailyQuestSaveData(DailyQuestSaveData& saved, const DailyQuestData& day);
void SetDailyLootSaveData(DailyQuestSaveData& saved, const DailyQuestData& day);

// After it has loaded there is always a week, if only an empty one.
class DailyQuestLoader : public Component {
public:
    std::string save_key = "main_weekly_quest";
    SharedWeeklyQuestData* _weekly_quest_data = nullptr;
    SharedWeeklyQuestData* _weekly_quest_data_default = nullptr;
    UserDataWorldContainer* _user_data_world = nullptr;
    LootDatas* _valid_loot_list = nullptr;
    DailyQuestSettings* _daily_quest_settings = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_weekly_quest_data, _weekly_quest_data_default, _user_data_world, _valid_loot_list, _daily_quest_settings,
          _execution_state);

    void Load();
    void Save();

    static WeeklyQuestSaveData GetWeeklyQuestSaveData(const WeeklyQuestData& week);
    static void UpdateWeeklyQuestSaveData(WeeklyQuestSaveData& saved, const WeeklyQuestData& week);
    // Loot and days that the game doesn't have any more are left out.
    void SetWeeklyQuestData(const WeeklyQuestSaveData& saved, WeeklyQuestData& week) const;
    std::vector<Loot> GetLoot(const std::vector<LootSaveData>& saved) const;
    std::vector<std::shared_ptr<DailyQuestData>> GetDailyQuestData(const std::vector<DailyQuestSaveData>& saved) const;

protected:
    void Created() override;

private:
    OrderedMap<std::string, WeeklyQuestSaveData> _weekly_quest_save_data;
};
