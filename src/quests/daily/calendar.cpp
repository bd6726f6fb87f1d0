/*
 * Keeps the week of daily quests as states in the shared week data and moves them on by the
 * server's clock. Setup waits for that clock and for the save, makes or mends the week, and leaves
 * a routine behind that checks for a new day and then arms itself again. Finished errands raise
 * the count of the active day, a full count completes it, and collecting its reward lets the next
 * open day become active. DetermineDailyQuestRefresh fills the slots, and needs a week that isn't
 * locked and an active day, so states are changed before it is called.
 */
#include "quests/daily/calendar.h"

#include <algorithm>
#include <cmath>

#include "framework/game_events_manager.h"
#include "framework/listening.h"
#include "framework/routines.h"
#include "inventory/inventory_space.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "quests/daily/slots.h"
#include "quests/quest.h"
#include "services/server_time.h"

using enum DailyQuestState;

namespace {

constexpr float kSecondsBetweenChecks = 10;

// Though what it requires is gone, there may be enough for what is left of it.
bool CanStillBeDone(const Quest& errand) {
    // Without a current step there is nothing left that could be done, so the answer is no.
    const QuestStepState* step = errand.GetCurrentQuestStepState();
    // An action that doesn't say whether it is possible counts as impossible. A step without
    // actions passes, as all_of holds for an empty list.
    return step && std::ranges::all_of(*step->action_states, [](const QuestActionState& action) {
               return action.action_is_possible && action.action_is_possible();
           });
}

// Out of the prize, so that it is paid once, though the world may go on after all.
void TakeWhatLasts(std::vector<Loot>& prize) {
    // The partition moves what lasts to the back and returns that part. With A and C lasting, the
    // prize A, B, C becomes B, A, C; A and C are collected and B remains.
    const auto lasting =
        std::ranges::stable_partition(prize, [](const Loot& loot) { return !loot.data()->outlasts_prestige; });
    // Collected before the erase below, since the range points into the prize itself. Room in the
    // bag isn't asked for here, unlike in Pay.
    for (const Loot& loot : lasting)
        loot.CollectLoot();
    prize.erase(lasting.begin(), lasting.end());
}

}  // namespace

// Called with true when the component is enabled and with false when it is disabled, so both must
// go through the same list of events. The slots are heard as well: one that is cleared or unlocked
// may need a new errand.
void DailyQuestManager::Listen(bool active) {
    if (!QuestHub())
        return;
    using Self = DailyQuestManager;
    DailyQuestEvents& hub = *DailyQuestHub();
    ListenWhile(QuestHub()->on_before_finish_quest, active, this, &Self::CheckIfFinishedQuestIsDaily);
    ListenWhile(hub.on_collect_reward_for_daily_quest_day, active, this, &Self::CollectRewardForDailyQuestDay);
    ListenWhile(hub.on_collect_reward_for_weekly_quest, active, this, &Self::CollectRewardForWeeklyQuest);
    ListenWhile(hub.on_advance_daily_quest_day, active, this, &Self::AdvanceDailyQuestDay);
    for (QuestSlot* slot : _daily_quest_slots->value) {
        ListenWhile(slot->on_cleared, active, this, &Self::DetermineDailyQuestRefresh);
        ListenWhile(slot->on_unlocked, active, this, &Self::DetermineDailyQuestRefresh);
    }
}

DateTime DailyQuestManager::now() const {
    return _server_date_time->Value();
}

// Callers lean on the null for an index outside the week. CheckForNextToOpen asks for the day
// after the last one, and CheckIfDailyQuestDayShouldBeActive for the day before the first.
DailyQuestData* DailyQuestManager::DayAt(int index) const {
    const auto& days = week().daily_quest_data;
    return index >= 0 && index < int(days.size()) ? days[size_t(index)].get() : nullptr;
}

// It announces the state even if it is the same as before. SetupDailyQuests uses that to have the
// screens draw a week that came out of the save.
void DailyQuestManager::ChangeWeeklyQuestState(WeeklyQuestState state) {
    const auto changed = _weekly_quest_data->Value();
    changed->state = state;
    DailyQuestHub()->WeeklyQuestStateChange(changed);
}

// An index outside the week is passed over in silence, so that callers may name the day after the
// last one.
void DailyQuestManager::ChangeDailyQuestDayState(int index, DailyQuestState state) {
    if (!DayAt(index))
        return;
    const auto changed = week().daily_quest_data[size_t(index)];
    changed->state = state;
    DailyQuestHub()->DailyQuestDayStateChange(changed);
}

// --- Starting

void DailyQuestManager::Started() {
    _execution_state->HasCompleted(name(), {this, &DailyQuestManager::Setup});
}

// The clock comes first and the save second, because SetupDailyQuests compares the saved dates
// with the present time. The check of the errands needs neither for itself: it looks at the
// settings and the slots, not at the week.
void DailyQuestManager::Setup() {
    RoutineHelpers::DoEvery(this, kSecondsBetweenChecks, [this] { ReplaceErrandsOutOfReach(); });
    _server_date_time->IsSetup({this, [this] {
                                    _data_persistent->data->IsLoaded({this, &DailyQuestManager::SetupDailyQuests});
                                }});
}

void DailyQuestManager::SetupDailyQuests() {
    // A saved week can go on without an answer from the server. Making a new one can't, as its
    // dates are derived from the present time.
    if (WeeklyQuestDataNeedsToBeGenerated()) {
        if (!_server_date_time->server_time_received())
            return WaitForServer();
        SetupWeeklyQuests();
    }
    // Before CheckForNewDay, which would otherwise open days or end the week by dates that are
    // wrong.
    MakeDatesBelievable();
    CheckIfUnlocked();
    ClearSlotsOfEndedQuests();
    CheckForNewDay();
    // CheckForNewDay may have found the week over without having the server's time. Then an empty
    // week is in place, and there are no days to activate or to wait for.
    if (week().state == WeeklyQuestState::NeedsToHitServer)
        return Log::Warning(name() + " needs to hit server", this);
    CheckForActiveDay();
    StartNewDayCheckRoutine();
    CheckWeeklyQuestCompleted();
    ChangeWeeklyQuestState(week().state);  // for the screens
}

// The week that WaitForServer puts in place has no days, so it counts as still to be made when the
// setup runs again.
bool DailyQuestManager::WeeklyQuestDataNeedsToBeGenerated() const {
    return !_weekly_quest_data->Value() || week().daily_quest_data.empty();
}

// The empty week takes the place of the old one, because week() dereferences the shared value
// without a check. Listeners tell it from a real week by its state.
void DailyQuestManager::WaitForServer() {
    _weekly_quest_data->SetValue(std::make_shared<WeeklyQuestData>());
    ChangeWeeklyQuestState(WeeklyQuestState::NeedsToHitServer);
}

// Builds the week completely before it is shared. It starts out locked, and the callers move it on
// according to the unlock condition.
void DailyQuestManager::SetupWeeklyQuests() {
    auto made = std::make_shared<WeeklyQuestData>();
    made->weekly_reward_loot = _daily_quest_settings->GetLoot();
    made->reset_time_utc.date = GetResetTime();
    made->state = WeeklyQuestState::Locked;
    bool was_open = false;
    for (const DailyQuestDaySettings& settings : _daily_quest_settings->daily_quest_day_settings) {
        const int index = int(made->daily_quest_data.size());
        const DateTime opens = GetUnlockTime(index, made->reset_time_utc.date);
        // The first day is open whatever the clock says, so a week made at the very moment it
        // begins has its active day too.
        const bool is_open = index == 0 || opens < now();
        // Made two and a half days into the week, day 0 is active, days 1 and 2 are open but
        // inactive, day 3 is next to open, and the later ones are locked.
        const DailyQuestState state = index == 0 ? Active : is_open ? OpenAndInactive : was_open ? NextToOpen : Locked;
        made->daily_quest_data.push_back(std::make_shared<DailyQuestData>(
            DailyQuestData{index, settings.key, _daily_quest_settings->GetDayLoot(settings), settings.quests_required,
                           0, opens, state, &settings}));
        was_open = is_open;
    }
    _weekly_quest_data->SetValue(made);
}

// A week that was in progress is locked again if the condition no longer holds. That comes before
// the trigger is set, as HandleUnlockConditionIsMet moves on a locked week only.
void DailyQuestManager::CheckIfUnlocked() {
    const ConditionCount& condition = _daily_quest_settings->unlock_condition;
    if (condition.IsMet())
        return HandleUnlockConditionIsMet();
    ChangeWeeklyQuestState(WeeklyQuestState::Locked);
    _breakdown_unlock_action = condition.SetupTrigger({this, &DailyQuestManager::HandleUnlockConditionIsMet});
}

// A week that is completed or collected keeps its state. The state is changed before the slots are
// filled, since DetermineDailyQuestRefresh turns a locked week away.
void DailyQuestManager::HandleUnlockConditionIsMet() {
    if (week().state == WeeklyQuestState::Locked)
        ChangeWeeklyQuestState(WeeklyQuestState::InProgress);
    DetermineDailyQuestRefresh();
    // The member is emptied before the call, so that the trigger is taken down once, even if this
    // method runs again.
    std::exchange(_breakdown_unlock_action, {})();
}

// One whose progress the save has lost would block its slot for good.
void DailyQuestManager::ClearSlotsOfEndedQuests() {
    for (QuestSlot* slot : _daily_quest_slots->value)
        slot->ClearEndedQuest();
}

// What an errand requires may be gone by now, such as free ground. Without a board nobody plays them.
void DailyQuestManager::ReplaceErrandsOutOfReach() {
    if (!_daily_quest_settings->unlock_condition.IsMet())
        return;
    // An errand that is ready to be finished stays, as it is no longer in progress. One in
    // progress goes only if its requirements fail and what is left of it can't be done either. The
    // cost of a refresh isn't charged here.
    for (QuestSlot* slot : _daily_quest_slots->value)
        if (const Quest* held = slot->IsUnlocked() ? slot->quest() : nullptr;
            held && held->state == QuestState::IN_PROGRESS && !held->info->quest_requirements.AreMet() &&
            !CanStillBeDone(*held))
            slot->TradeQuest();
}

// Mends a week that has open days but no active one. The state is written without an announcement;
// during the setup, the change of the weekly state that follows tells the screens.
void DailyQuestManager::CheckForActiveDay() {
    if (const auto waiting = week().FirstDay({OpenAndInactive}); waiting && !week().FirstDay({Active}))
        waiting->state = Active;
}

// CollectRewardForDailyQuestDay completes the week as well. This catches a loaded week whose days
// are collected while its own state still says in progress.
void DailyQuestManager::CheckWeeklyQuestCompleted() {
    if (week().state == WeeklyQuestState::InProgress && week().AreAllDaysCollected())
        ChangeWeeklyQuestState(WeeklyQuestState::Completed);
}

// --- Time

DateTime DailyQuestManager::GetResetTime() const {
    const int hour = _daily_quest_settings->hour_utc_to_start_new_day;
    // Adding 7 keeps the remainder from being negative. With day 1 as the start and day 3 as
    // today, (1 - 3 + 7) % 7 gives 5 days.
    int days = (_daily_quest_settings->day_of_week_to_start_on - now().Weekday() + 7) % 7;
    // On the starting day itself, the hour decides. If the week starts at 6, then at 5:59 it ends
    // today, and from 6:00 on in seven days.
    if (days == 0 && now().Hour() >= hour)
        days = 7;
    return now().Date() + TimeSpan::FromDays(days) + TimeSpan::FromHours(hour);
}

// Day 0 opens seven days before the reset, which is when the week begins, and day 6 one day before
// it.
DateTime DailyQuestManager::GetUnlockTime(int day_index, DateTime reset_time) {
    return reset_time + TimeSpan::FromDays(day_index - 7);
}

// A week from a clock that ran ahead goes on as the present one: a new week would pay its days again. If it is the
// clock that is behind, the week must not be over once that is right again.
void DailyQuestManager::MakeDatesBelievable() {
    MovedDate& end = week().reset_time_utc;
    if (end.MakeBelievable(TimeSpan::FromDays(7), now())) {
        // The end of the present week is the latest that is allowed. The days are then counted
        // back from it, so that they agree with the new end.
        end.date = std::min(end.date, GetResetTime());
        for (const auto& day : week().daily_quest_data)
            day->unlock_time_utc = GetUnlockTime(day->index, end.date);
    }
    const auto next = week().FirstDay({NextToOpen});
    if (!next || Believable(next->unlock_time_utc, TimeSpan::FromDays(1), now()) == next->unlock_time_utc)
        return;
    // Whole days are taken off, so the hour at which a day opens stays the same. If the next day
    // is 3.4 days away, each day moves 3 days earlier and the next one opens in 0.4 days.
    const TimeSpan too_late = TimeSpan::FromDays(std::floor((next->unlock_time_utc - now()).TotalDays()));
    for (const auto& day : week().daily_quest_data)
        day->unlock_time_utc = day->unlock_time_utc - too_late;
}

// The end of the week is looked at first: once it is reached, a day of the old week must not be
// opened any more.
void DailyQuestManager::CheckForNewDay() {
    if (now() >= week().reset_time_utc.date)
        return StartNewWeek();
    if (const auto next = week().FirstDay({NextToOpen}); next && now() >= next->unlock_time_utc)
        UnlockDay(*next);
}

// Arms a check for the next time the clock reaches the starting hour. An earlier one is stopped
// first, because a check that starts a new week arms the routine there and then once more.
void DailyQuestManager::StartNewDayCheckRoutine() {
    _new_day_check.Stop();
    const int hours = (_daily_quest_settings->hour_utc_to_start_new_day - now().Hour() + 24) % 24;
    // For a start at 6 and a clock at 22:15, hours is 8 and minutes is 480 - 15 = 465. At 6:15,
    // hours is 0 and the sum wraps round to 1425. Seconds are left out, so the check falls up to a
    // minute after the hour but not before it.
    const int minutes = (hours * 60 - now().Minute() + 1440) % 1440;
    const auto check = [this] {
        CheckForNewDay();
        StartNewDayCheckRoutine();
    };
    _new_day_check = DoAfterDate(*this, now().AddSeconds(minutes * 60 + 1), check, [this] { return now(); });
}

// A day that opens while another is active has to wait as open and inactive. Either way the day
// after it becomes the next to open, and CheckForNewDay looks for that state.
void DailyQuestManager::UnlockDay(const DailyQuestData& day) {
    if (week().FirstDay({Active}))
        ChangeDailyQuestDayState(day.index, OpenAndInactive);
    else
        ActivateDailyQuestDay(day.index);
    CheckForNextToOpen(day);
}

void DailyQuestManager::CheckForNextToOpen(const DailyQuestData& day) {
    ChangeDailyQuestDayState(day.index + 1, NextToOpen);
}

// Whatever was not collected goes with the old week, also when the server's time is lacking and an
// empty week takes its place.
void DailyQuestManager::StartNewWeek() {
    if (!_server_date_time->server_time_received())
        return WaitForServer();
    SetupWeeklyQuests();
    ChangeWeeklyQuestState(_daily_quest_settings->unlock_condition.IsMet() ? WeeklyQuestState::InProgress
                                                                           : WeeklyQuestState::Locked);
    // After the state has been set, because SetupWeeklyQuests leaves the week locked and a locked
    // week gets no errands.
    DetermineDailyQuestRefresh();
    StartNewDayCheckRoutine();
}

// --- Playing

void DailyQuestManager::DetermineDailyQuestRefresh() {
    const auto today = week().FirstDay({Active});
    if (week().state == WeeklyQuestState::Locked || !today)
        return;
    const auto& slots = _daily_quest_slots->value;
    // A slot that a prestige has locked again keeps its quest, but nobody can play that.
    const auto held = [&] {
        return std::count_if(slots.begin(), slots.end(),
                             [](const QuestSlot* slot) { return slot->IsUnlocked() && slot->occupied(); });
    };
    // With 5 quests required, 3 completed and at most 3 at once, min(2, 3) makes 2 wanted. If one
    // slot is held already, one more is filled.
    const int wanted = std::min(today->quests_required - today->quests_completed,
                                _daily_quest_settings->maximum_concurrent_daily_quests);
    // The held slots are counted anew for each slot, as the refresh before may have filled one. If
    // it found no quest, the next free slot gets its turn.
    for (QuestSlot* slot : slots)
        if (slot->IsUnlocked() && !slot->occupied() && held() < wanted)
            slot->RefreshSlot();
}

// It counts before the quest ends, since the slot is filled again by the new count. A request that is going to be
// refused must not count.
void DailyQuestManager::CheckIfFinishedQuestIsDaily(const std::string& quest_id) {
    const Quest* quest = _shared_quest_map->GetQuestById(quest_id);
    if (!quest || !quest->info->is_daily() || quest->state != QuestState::CAN_FINISH)
        return;
    const Rewards& rewards = quest->info->rewards;
    if (!rewards.CanGrantReward() ||
        !_shared_is_player->Value()->HasEnoughEmptySlots(rewards.NumInventorySpaceRequired()))
        return;
    // The hub is told instead of the method being called directly; Listen has tied
    // AdvanceDailyQuestDay to that event.
    if (const auto today = week().FirstDay({Active}))
        DailyQuestHub()->AdvanceDailyQuestDay(today->index);
    else  // it was left over from before a prestige
        Log::Warning("No Active Day, Skipping Giving Credit for a Daily Quest Completed", this);
}

void DailyQuestManager::AdvanceDailyQuestDay(int index) {
    DailyQuestData* day = DayAt(index);
    // The count goes up within the condition. The comparison is for equality, so the day completes
    // once: with 3 required the third errand does it, and a fourth can't turn a collected day back
    // into a completed one.
    if (!day || ++day->quests_completed != day->quests_required)
        return;
    CompleteDailyQuestDay(index);
    // Its prize may wait, but not the errands that are due. A new week would take the prize away.
    if (now() < week().reset_time_utc.date && !week().FirstDay({Active, OpenAndInactive}))
        CheckForNewDay();
}

// Pays the whole reward or nothing. Room and each single loot are checked before the first one is
// collected, so after a false the reward is still there in full.
bool DailyQuestManager::Pay(const std::vector<Loot>& reward) const {
    const InventorySpace& bag = *_shared_is_player->Value();
    int slots = 0;
    for (const Loot& loot : reward)
        slots += loot.NumInventorySpaceRequired();
    if (!bag.HasEnoughEmptySlots(slots) ||
        !std::ranges::all_of(reward, [](const Loot& loot) { return loot.CanCollectLoot(); })) {
        ShowOutOfSpace(bag._td_menu_title_inventory, bag._td_out_of_space, Format(" ({0})", slots));
        return false;
    }
    for (const Loot& loot : reward)
        loot.CollectLoot();
    return true;
}

void DailyQuestManager::CollectRewardForDailyQuestDay(int index) {
    const DailyQuestData* day = DayAt(index);
    // The order counts: Pay hands the loot out, so it must come last, after it is certain that the
    // day waits for collection.
    if (!day || day->state != Completed || !Pay(day->daily_reward_loot))
        return;
    ChangeDailyQuestDayState(index, Collected);
    if (!DayAt(index + 1))
        return ChangeWeeklyQuestState(WeeklyQuestState::Completed);
    // The next day may have opened while this one was still being played. Then it becomes active
    // now.
    CheckIfDailyQuestDayShouldBeActive(index + 1);
    // Whoever catches up after an absence must not wait for a day whose time has come, nor for its quests.
    if (!week().FirstDay({Active}))
        CheckForNewDay();
    DetermineDailyQuestRefresh();
}

// The first day has none before it, which counts as collected.
void DailyQuestManager::CheckIfDailyQuestDayShouldBeActive(int index) {
    const DailyQuestData *day = DayAt(index), *before = DayAt(index - 1);
    if (day && day->state == OpenAndInactive && (!before || before->state == Collected))
        ActivateDailyQuestDay(index);
}

void DailyQuestManager::CollectRewardForWeeklyQuest() {
    // The prize is worked out once, so what is paid and what the week remembers are the same.
    const std::vector<Loot> prize = week().GetPrize();
    if (week().state != WeeklyQuestState::Completed || !Pay(prize))
        return;
    // Written before the change of state is announced, so that listeners find the prize that was
    // paid.
    week().weekly_reward_loot = prize;
    ChangeWeeklyQuestState(WeeklyQuestState::Collected);
}

void DailyQuestManager::CollectWhatLasts() {
    for (const auto& day : week().daily_quest_data)
        if (day->state == Completed)
            TakeWhatLasts(day->daily_reward_loot);
    // The weekly prize is due once the days are completed or collected, even if the last reward
    // still waits. One day that is active, open or yet to come rules it out.
    if (week().loot_claimed() || week().FirstDay({Active, OpenAndInactive, NextToOpen, Locked}))
        return;
    // The prize is fixed in the week first, so that what is taken out of it stays out. The state
    // isn't changed, and the rest can still be collected.
    week().weekly_reward_loot = week().GetPrize();
    TakeWhatLasts(week().weekly_reward_loot);
}

// --- For developers

void DailyQuestManager::ActivateDailyQuestDay(int index) {
    ChangeDailyQuestDayState(index, Active);
    DetermineDailyQuestRefresh();
}

// CheckForNewDay opens one day at most, so several days take several calls.
void DailyQuestManager::AdvanceOneDayAndCheck() {
    _server_date_time->AddHours(24);
    CheckForNewDay();
}
