/*
 * Turns a calendar's key into its list of rewards, one for each day and in the order of the days.
 * The manager's Load finds the calendar, has it copy each day's loot into that day's reward, and
 * only then gathers the rewards. The rewards are shared objects, not copies: one that stands in
 * two calendars carries the loot of whichever was loaded later, and its title changes with it.
 */
#include "boosts/gifts.h"

#include "ui/texts/translations.h"

std::string BoostDailyReward::translated_sub_title() const {
    // The index goes into the translated text as its argument; without a translation the plain
    // sub_title is used as it stands.
    return _td_subtitle ? Format(_td_subtitle->text, numerical_index) : sub_title;
}

void BoostDailyReward::Fields(FieldList& field) {
    field("key", key);
    field("sub_title", sub_title);
    field("numerical_index", numerical_index);
    field.Optional("_td_subtitle", _td_subtitle);
    field("hours", hours);
    field("days", days);
}

void BoostDailyRewardCalendarDay::Items(FieldList& item) {
    item(boost);
    item(loot);
}

// Each day needs both its boost and its loot by now, as both pointers are followed without a
// check.
void BoostDailyRewardCalendar::Load() {
    for (const auto& day : days)
        day.boost->loot = day.loot->loot;
}

std::vector<BoostDailyReward*> BoostDailyRewardCalendar::GetRewards() const {
    std::vector<BoostDailyReward*> rewards;
    for (const auto& day : days)
        rewards.push_back(day.boost);
    return rewards;
}

void BoostDailyRewardCalendar::Fields(FieldList& field) {
    field("_key", _key);
    field("days", days);
}

BoostDailyRewardCalendar* BoostDailyRewardCalendarManager::Get(const std::string& key) const {
    for (BoostDailyRewardCalendar* calendar : _calendars->value)
        if (calendar->key() == key)
            return calendar;
    Log::Warning(name() + " Could not find calendar with key " + key + ", returning repeat to be safe", this);
    return _repeat_calendar;
}

std::vector<BoostDailyReward*> BoostDailyRewardCalendarManager::Load(const std::string& key) const {
    BoostDailyRewardCalendar& calendar = *Get(key);
    calendar.Load();
    return calendar.GetRewards();
}

void BoostDailyRewardCalendarManager::Fields(FieldList& field) {
    field("_intro_calendar", _intro_calendar);
    field("_repeat_calendar", _repeat_calendar);
    field("_calendars", _calendars);
}

ASSET_CLASS(BoostDailyReward);
ASSET_CLASS(BoostDailyRewardLoot);
ASSET_CLASS(BoostDailyRewardCalendar);
ASSET_CLASS(BoostDailyRewardCalendars);
ASSET_CLASS(BoostDailyRewards);
ASSET_CLASS(BoostDailyRewardCalendarManager);
