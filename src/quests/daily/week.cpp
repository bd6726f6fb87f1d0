/*
 * Carries the week between the save and the shared value that the rest of the game reads, and
 * keeps the date of the next free trade beside it. Loading starts from a copy of the default week,
 * lays the saved record over it and publishes the result; saving goes the other way. Records name
 * loot and days by key, and loading joins the keys to the assets again. The week answers questions
 * about its own days and prize, but leaves changes of state to its callers.
 */
#include "quests/daily/week.h"

#include <algorithm>

#include "economy/currency.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "quests/daily/slots.h"
#include "ui/texts/translations.h"

ASSET_CLASS(DailyQuestSettings);
ASSET_CLASS(SharedWeeklyQuestData);

namespace {

constexpr int kLargestGroup = 99;

void SetLootSaveData(std::vector<LootSaveData>& saved, const std::vector<Loot>& loot) {
    // Entries are overwritten in place and the list is cut or grown to fit: three saved entries
    // and one new reward leave one entry.
    saved.resize(loot.size());
    for (size_t index = 0; index < loot.size(); ++index) {
        saved[index].loot_data_key = loot[index].data()->key;
        saved[index].count = loot[index].count();
    }
}

}  // namespace

// --- Settings

std::string DailyQuestDaySettings::translated_name() const {
    return TextOr(td_display_name, display_name);
}

void DailyQuestDaySettings::Fields(FieldList& field) {
    field("label", label);
    field("key", key);
    field("display_name", display_name);
    field("quests_required", quests_required);
    field("loot_table", loot_table);
    field.Optional("td_display_name", td_display_name);
}

std::vector<Loot> DailyQuestSettings::GetLoot() const {
    return weekly_reward_loot_table->GetLoot(weekly_rewards_count, kLargestGroup, false, false);
}

std::vector<Loot> DailyQuestSettings::GetDayLoot(const DailyQuestDaySettings& day) const {
    return day.loot_table->GetLoot(daily_rewards_count, kLargestGroup, false, false);
}

void DailyQuestSettings::Load() {
    auto& dates = _user_data_world->data->dates;
    // With nothing saved the date is now, so the first trade is free at once. Believable gets one
    // full wait along with the date, a day at the default 86400 seconds, and its answer is written
    // back so that save and memory agree.
    _refresh_date_time = Believable(dates.Get(key, Clock::UtcNow()), TimeSpan::FromSeconds(seconds_until_new_quest));
    dates.Set(key, _refresh_date_time);
}

void DailyQuestSettings::SavePrestige() const {
    // Carries the wait into the prestige save, so that a prestige doesn't bring back whatever date
    // stood there.
    _prestige_data_world->data->dates.Set(key, _refresh_date_time);
}

bool DailyQuestSettings::EnoughToRefresh() const {
    return currency_to_refresh->Enough(cost_to_refresh);
}

std::string DailyQuestSettings::CostToRefresh() const {
    // Shows the free text while a free trade is ready, and otherwise the price, such as 25 and the
    // currency's sprite.
    if (HasFreeRefresh())
        return TextOr(_td_free, "");
    return Format("{0} {1}", cost_to_refresh, currency_to_refresh->type->sprite_string());
}

bool DailyQuestSettings::ProcessRefreshCost() {
    // A free trade is used before any money is spent, and only a free one moves the date. After a
    // free trade at 10:00 with the default wait, the next is due at 10:00 tomorrow, and paying at
    // 15:00 doesn't change that.
    if (!HasFreeRefresh())
        return PurchaseRefresh();
    UpdateRefreshTime();
    return true;
}

bool DailyQuestSettings::PurchaseRefresh() {
    return currency_to_refresh->Purchase(cost_to_refresh);
}

void DailyQuestSettings::UpdateRefreshTime() {
    // Counted from now and not from the old date, so free trades don't pile up: three days without
    // one still give a single free trade.
    _refresh_date_time = Clock::UtcNow().AddSeconds(seconds_until_new_quest);
    _user_data_world->data->dates.Set(key, _refresh_date_time);
}

void DailyQuestSettings::Fields(FieldList& field) {
    field("cost_to_refresh", cost_to_refresh);
    field("currency_to_refresh", currency_to_refresh);
    field("seconds_until_new_quest", seconds_until_new_quest);
    field("hour_utc_to_start_new_day", hour_utc_to_start_new_day);
    field("day_of_week_to_start_on", day_of_week_to_start_on);
    field("maximum_concurrent_daily_quests", maximum_concurrent_daily_quests);
    field("weekly_rewards_count", weekly_rewards_count);
    field("daily_rewards_count", daily_rewards_count);
    field("weekly_reward_loot_table", weekly_reward_loot_table);
    field("daily_quest_day_settings", daily_quest_day_settings);
    field("unlock_condition", unlock_condition);
    field("_user_data_world", _user_data_world);
    field("_prestige_data_world", _prestige_data_world);
    field.Optional("_td_free", _td_free);
}

// --- The week

std::string WeeklyQuestData::GetUniqueIdentifier() const {
    std::string parts;
    for (const Loot& loot : weekly_reward_loot)
        parts += Format("{0}{1}{2}", parts.empty() ? "" : "_", loot.count(), loot.data()->key);
    return Format("{0}_{1}", reset_time_utc.date, parts);
}

std::shared_ptr<DailyQuestData> WeeklyQuestData::FirstDay(std::initializer_list<DailyQuestState> states) const {
    // The order of the week decides, not the order of the states asked for: with day 2
    // OpenAndInactive and day 4 Active, asking for {Active, OpenAndInactive} gives day 2.
    for (const auto& day : daily_quest_data)
        if (std::ranges::count(states, day->state) > 0)
            return day;
    return nullptr;
}

bool WeeklyQuestData::AreAllDaysCollected() const {
    // Also true for a week without days, so check for those first where it matters.
    return std::ranges::all_of(daily_quest_data,
                               [](const auto& day) { return day->state == DailyQuestState::Collected; });
}

bool WeeklyQuestData::PrizeHoldsBackErrands(const SharedQuestSlots& slots) const {
    using enum DailyQuestState;
    // All three must hold. With day 1 Completed, day 2 OpenAndInactive and no quest in the slots
    // it is true; it turns false when day 1 is Collected, when a slot gets a quest, or when no
    // later day is left to play.
    return FirstDay({Completed}) && FirstDay({Active, OpenAndInactive}) && slots.GetActiveQuests().empty();
}

std::vector<Loot> WeeklyQuestData::GetPrize() const {
    // A claimed week gives its list as it stands. Asking CountToBeHad again would answer for what
    // the player can take now, not for what was paid.
    if (loot_claimed())
        return weekly_reward_loot;
    std::vector<Loot> prize;
    for (const Loot& loot : weekly_reward_loot)
        if (const double count = loot.data()->CountToBeHad(loot.count()); count > 0)
            prize.emplace_back(loot.data(), count);
    return prize;
}

// --- Its records

void SetWeeklyQuestSaveData(WeeklyQuestSaveData& saved, const WeeklyQuestData& week) {
    saved.state = week.state;
    saved.reset_time_utc = week.reset_time_utc.date;
    // Both dates of the MovedDate are kept, since loading builds it again from the pair.
    saved.true_reset_time_utc = week.reset_time_utc.true_date;
    SetWeeklyLootSaveData(saved, week);
    SetDailyQuestSaveData(saved, week);
}

void SetWeeklyLootSaveData(WeeklyQuestSaveData& saved, const WeeklyQuestData& week) {
    SetLootSaveData(saved.weekly_reward_loot, week.weekly_reward_loot);
}

void SetDailyQuestSaveData(WeeklyQuestSaveData& saved, const WeeklyQuestData& week) {
    // Days are matched to records by position, and each pointer is followed unchecked, so the week
    // must not hold a null day.
    saved.daily_quest_data.resize(week.daily_quest_data.size());
    for (size_t index = 0; index < week.daily_quest_data.size(); ++index)
        SetDailyQuestSaveData(saved.daily_quest_data[index], *week.daily_quest_data[index]);
}

void SetDailyQuestSaveData(DailyQuestSaveData& saved, const DailyQuestData& day) {
    // The number of quests required isn't saved; it comes from the settings on loading, so a
    // change by the designer reaches weeks already begun. The index is written, but loading counts
    // it anew.
    saved.index = day.index;
    saved.key = day.key;
    saved.quests_completed = day.quests_completed;
    saved.unlock_time_utc = day.unlock_time_utc;
    saved.state = day.state;
    SetDailyLootSaveData(saved, day);
}

void SetDailyLootSaveData(DailyQuestSaveData& saved, const DailyQuestData& day) {
    SetLootSaveData(saved.daily_reward_loot, day.daily_reward_loot);
}

// --- Loading and saving

void DailyQuestLoader::Created() {
    _execution_state->HasStarted(name(), {this, &DailyQuestLoader::Load});
}

void DailyQuestLoader::Load() {
    // A copy, down to its days: the default serves the next world too.
    const auto& designed = _weekly_quest_data_default->Value();
    auto week = std::make_shared<WeeklyQuestData>(designed ? *designed : WeeklyQuestData());
    for (auto& day : week->daily_quest_data)
        day = std::make_shared<DailyQuestData>(*day);
    if (const auto& weeks = _user_data_world->data->weekly_quest_data; weeks.Value().Find(save_key))
        SetWeeklyQuestData(weeks.Get(save_key), *week);
    // Published only when it is complete, so listeners never see a half-filled week. Complete
    // comes after it, so that whatever waits for this loader finds the week in place.
    _weekly_quest_data->SetValue(week);
    _execution_state->Complete(name());
}

void DailyQuestLoader::SetWeeklyQuestData(const WeeklyQuestSaveData& saved, WeeklyQuestData& week) const {
    week.reset_time_utc = {saved.reset_time_utc, saved.true_reset_time_utc};
    week.state = saved.state;
    // In this state only the dates and the state are taken from the record; loot and days stay
    // those of the default week.
    if (saved.state == WeeklyQuestState::NeedsToHitServer)
        return;
    week.weekly_reward_loot = GetLoot(saved.weekly_reward_loot);
    week.daily_quest_data = GetDailyQuestData(saved.daily_quest_data);
}

std::vector<Loot> DailyQuestLoader::GetLoot(const std::vector<LootSaveData>& saved) const {
    std::vector<Loot> loot;
    for (const LootSaveData& entry : saved)
        if (LootData* kind = _valid_loot_list->Find(entry.loot_data_key))
            loot.emplace_back(kind, entry.count);
        else
            Log::Warning(Format("{0} Left out the unknown reward {1}", name(), entry.loot_data_key), this);
    return loot;
}

std::vector<std::shared_ptr<DailyQuestData>> DailyQuestLoader::GetDailyQuestData(
    const std::vector<DailyQuestSaveData>& saved) const {
    const std::vector<DailyQuestDaySettings>& known = _daily_quest_settings->daily_quest_day_settings;
    std::vector<std::shared_ptr<DailyQuestData>> days;
    for (const DailyQuestSaveData& day : saved) {
        // Found by key and not by position, so the designer can reorder the days without mixing up
        // saves.
        const auto settings = std::ranges::find(known, day.key, &DailyQuestDaySettings::key);
        if (settings == known.end()) {
            Log::Warning(Format("{0} Left out the unknown day {1}", name(), day.key), this);
            continue;
        }
        // A day that asks for fewer by now still wants one, or it would never end.
        const int most = std::max(settings->quests_required - (day.state == DailyQuestState::Active), 0);
        // With 3 quests required, an Active day saved with 3 done comes back with 2, while a
        // Completed one keeps 3. The floor of 0 for most keeps the clamp's bounds in order when a
        // day requires none. The index is the place among the days kept: if the second of three is
        // unknown, the third gets index 1. The settings pointer leads into the asset's own vector,
        // which must not grow or shrink while the week is in use.
        days.push_back(std::make_shared<DailyQuestData>(
            DailyQuestData{int(days.size()), day.key, GetLoot(day.daily_reward_loot), settings->quests_required,
                           std::clamp(day.quests_completed, 0, most), day.unlock_time_utc, day.state, &*settings}));
    }
    return days;
}

WeeklyQuestSaveData DailyQuestLoader::GetWeeklyQuestSaveData(const WeeklyQuestData& week) {
    WeeklyQuestSaveData saved;
    SetWeeklyQuestSaveData(saved, week);
    return saved;
}

void DailyQuestLoader::UpdateWeeklyQuestSaveData(WeeklyQuestSaveData& saved, const WeeklyQuestData& week) {
    SetWeeklyQuestSaveData(saved, week);
}

void DailyQuestLoader::Save() {
    const auto& week = _weekly_quest_data->Value();
    // Not loaded yet, or over by the device's clock alone, which may run ahead: the saved one stays.
    if (!week || week->state == WeeklyQuestState::NeedsToHitServer)
        return;
    // The first save adds a record under save_key and later ones update that record in place;
    // either way the whole map then goes to the world's data.
    if (WeeklyQuestSaveData* saved = _weekly_quest_save_data.Find(save_key))
        UpdateWeeklyQuestSaveData(*saved, *week);
    else
        _weekly_quest_save_data.Add(save_key, GetWeeklyQuestSaveData(*week));
    _user_data_world->data->weekly_quest_data.SetValue(_weekly_quest_save_data);
}
