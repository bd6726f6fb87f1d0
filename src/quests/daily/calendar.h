// The calendar of the daily quests, on the server's time. It makes a week, opens its days one after the other, fills
// the slots as long as the day wants quests, counts those that are finished, and pays.
#pragma once

#include "engine/scene/routine.h"
#include "quests/daily/week.h"

class ServerTime;
class SharedQuestMap;
class SharedQuestSlots;
class UserDataPersistentContainer;

class DailyQuestManager : public Component {
public:
    DailyQuestSettings* _daily_quest_settings = nullptr;
    SharedWeeklyQuestData* _weekly_quest_data = nullptr;
    SharedQuestMap* _shared_quest_map = nullptr;
    SharedQuestSlots* _daily_quest_slots = nullptr;
    ServerTime* _server_date_time = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;
    ExecutionState* _execution_state = nullptr;  // after which the week, the slots and their quests are there
    SharedInventorySpace* _shared_is_player = nullptr;
    NEEDS(_daily_quest_settings, _weekly_quest_data, _shared_quest_map, _daily_quest_slots, _server_date_time,
          _data_persistent, _execution_state, _shared_is_player);

    // --- Starting

    void Setup();
    void SetupDailyQuests();
    bool WeeklyQuestDataNeedsToBeGenerated() const;
    void SetupWeeklyQuests();
    void CheckIfUnlocked();
    void HandleUnlockConditionIsMet();
    void CheckForActiveDay();
    void CheckForValidData() { CheckForActiveDay(); }
    void CheckWeeklyQuestCompleted();

    // --- Time

    DateTime GetResetTime() const;  // when the week ends in which it is now
    static DateTime GetUnlockTime(int day_index, DateTime reset_time);
    // Opens one day at most.
    void CheckForNewDay();
    void StartNewDayCheckRoutine();
    void UnlockDay(const DailyQuestData& day);
    void CheckForNextToOpen(const DailyQuestData& day);
    void StartNewWeek();

    // --- Playing. What doesn't fit into the bag stays to be collected.

    void DetermineDailyQuestRefresh();
    void CheckIfFinishedQuestIsDaily(const std::string& quest_id);
    void AdvanceDailyQuestDay(int index);
    void CollectRewardForDailyQuestDay(int index);
    void CheckIfDailyQuestDayShouldBeActive(int index);
    void CollectRewardForWeeklyQuest();
    // Before the world begins anew: of the prizes that wait, what the player would keep is his.
    void CollectWhatLasts();

    void ChangeWeeklyQuestState(WeeklyQuestState state);
    void ChangeDailyQuestDayState(int index, DailyQuestState state);

    // --- For developers

    void ActivateDailyQuestDay(int index);
    void CompleteDailyQuestDay(int index) { ChangeDailyQuestDayState(index, DailyQuestState::Completed); }
    void AdvanceOneDayAndCheck();

protected:
    void Started() override;
    void Enabled() override { Listen(true); }
    void Disabled() override { Listen(false); }

private:
    void Listen(bool active);
    DateTime now() const;
    WeeklyQuestData& week() const { return *_weekly_quest_data->Value(); }
    DailyQuestData* DayAt(int index) const;  // none outside the week
    void WaitForServer();
    void MakeDatesBelievable();
    void ClearSlotsOfEndedQuests();
    void ReplaceErrandsOutOfReach();
    bool Pay(const std::vector<Loot>& reward) const;

    Routine _new_day_check;
    Callback<> _breakdown_unlock_action;
};
