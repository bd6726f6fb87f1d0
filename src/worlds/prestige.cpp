/*
 * Works out what a prestige pays, pays it, and swaps the present run for the next one.
 * GetNewPrestigePoints leaves its sum in a shared value, and Do pays from there, so the sum has to
 * be worked out first. Do also remembers the amount paid, which SavePrestige writes into the next
 * run's data together with the count. PrestigeManager puts that data together, saves it and asks
 * for a reload; after loading, HandleIsLoaded tells the player of the points and restores the
 * count.
 */
#include "worlds/prestige.h"

#include "economy/currency.h"
#include "flora/kinds/catalogue.h"
#include "framework/event_channels.h"
#include "framework/number_display.h"
#include "gridmap/sections.h"
#include "input/external_data.h"
#include "persistence/user_data_manager.h"
#include "quests/quest_catalogue.h"
#include "quests/quest_info.h"
#include "texts/worlds.h"
#include "ui/messages/reward_alerts.h"
#include "worlds/worlds.h"

namespace {

// Both keys are written to the next run's data and read from the loaded world's. A changed key
// would lose what is already saved under the old one.
constexpr char kCountKey[] = "prestige";
constexpr char kUntoldPointsKey[] = "most_recent_prestige_points";

}  // namespace

bool PrestigeSettings::CanPrestige() const {
    // One of the three is enough, so the open sections matter only when neither flag is set.
    return _data_server_side->data->bools.Get("discord_user") || _external_data->test_mode || AvailableInMaps() <= 0;
}

int PrestigeSettings::AvailableInMaps() const {
    // With 6 required and 4 open this gives 2; with 8 open it gives -2, so 0 or less means that
    // the requirement is met.
    return _curr_world_container->Value()->gameplay_data->map_prestige_requirement - _grid_sections->count_unlocked();
}

float PrestigeSettings::GetPrestigeValue(const FloraData* flora_data) const {
    // Rank 4 gives 3 to the power of 3, which is 27. Ranks are taken to begin at 1: a 0 would give
    // a third of a point.
    return std::pow(3.0f, float(flora_data->rank_value() - 1));
}

// Discovered kinds of ranks 1, 1 and 3 give 1 + 1 + 9 = 11. Besides returning the sum it replaces
// the stored one, so it is more than a query.
double PrestigeSettings::GetNewPrestigePoints() {
    double points = 0;
    for (const FloraData* kind : _valid_flora->Value())
        if (kind->Discovered())
            points += double(GetPrestigeValue(kind));
    _prestige_gems_to_gain->SetValue(points);
    return points;
}

// The share of a single rank, leaving the stored sum alone: two discovered kinds of rank 3 give
// 18.
double PrestigeSettings::GetPrestigePointsWithFloraRank(int rank_value) const {
    double points = 0;
    for (const FloraData* kind : _valid_flora->Value())
        if (kind->Discovered() && kind->rank_value() == rank_value)
            points += double(GetPrestigeValue(kind));
    return points;
}

double PrestigeSettings::GetCurrPrestigePoints() const {
    return _currency_prestige->Value;
}

int PrestigeSettings::GetNumPrestiges() const {
    return _prestiges->Value();
}

std::string PrestigeSettings::sprite_string() const {
    return _currency_prestige->type->sprite_string();
}

void PrestigeSettings::Do(float multiplier) {
    // A multiplier of 0 counts as 1. The result is rounded up: 1.5 times 11 is 16.5 and pays 17.
    _points_to_add = std::ceil((multiplier == 0 ? 1 : multiplier) * float(_prestige_gems_to_gain->Value()));
    _currency_prestige->Add(double(_points_to_add));
    // Emptied once paid, so that another call without a new sum adds no points.
    _prestige_gems_to_gain->SetValue(0);
    // Raised before the events, so that their listeners and SavePrestige already see the new
    // count.
    _prestiges->SetValue(ToInt(GetNumPrestiges() + 1.0));
    _prestige->Raise(name());
    _prestige_string->Raise(name(), Format("{0:N0}", GetNumPrestiges()));
    _handle_prestige->Raise(name());
}

void PrestigeSettings::SavePrestige() {
    _prestige_data_world->data->doubles.Set(kUntoldPointsKey, double(_points_to_add));
    _prestige_data_world->data->ints.Set(kCountKey, GetNumPrestiges());
}

void PrestigeSettings::HandleIsLoaded() {
    AlertPrestigeInfo();
    _prestiges->SetValue(_data_world->data->ints.Get(kCountKey));
}

void PrestigeSettings::AlertPrestigeInfo() {
    const double points = _data_world->data->doubles.Get(kUntoldPointsKey);
    // Written this way round, the test also turns away a NaN, which a plain "points <= 0" would
    // let through.
    if (!(points > 0))
        return;
    const std::string text = Format(td_dawn_gained->text, DisplayNumberConverter::ConvertNumber(points, 10));
    _show_notification->Raise(name(), RewardAlertInfo(text, _currency_prestige->type->icon));
    // Without this the same points would be announced again at the next load.
    _data_world->data->doubles.Set(kUntoldPointsKey, 0);
}

void PrestigeSettings::Fields(FieldList& field) {
    field("boost_gem_cost", boost_gem_cost);
    field("boost_offer_multiplier", boost_offer_multiplier);
    field("_currency_prestige", _currency_prestige);
    field("_prestige", _prestige);
    field("_handle_prestige", _handle_prestige);
    field("_prestige_string", _prestige_string);
    field("_show_notification", _show_notification);
    field("_prestiges", _prestiges);
    field("_prestige_gems_to_gain", _prestige_gems_to_gain);
    field("_data_world", _data_world);
    field("_prestige_data_world", _prestige_data_world);
    field("_data_server_side", _data_server_side);
    field("_curr_world_container", _curr_world_container);
    field("_valid_flora", _valid_flora);
    field("_grid_sections", _grid_sections);
    field("_external_data", _external_data);
}

void PrestigeManager::Setup() {
    _data_world->data->IsLoaded({this, &PrestigeManager::HandleIsLoaded});
}

void PrestigeManager::HandleIsLoaded() {
    // Ends what HandlePrestige began: the flag stays set across the reload until the world's data
    // is there.
    _prestige_in_progress->SetValue(false);
    _prestige_boost_settings->HandleIsLoaded();
}

void PrestigeManager::HandlePrestige() {
    _prestige_in_progress->SetValue(true);
    // The next run's data is set up before the steps below write quests, points and count into it.
    ResetDataPrestige();
    _save_notification->Raise(name());
    SavePrestigeData();
    _save_notification_prestige->Raise(name());
    _prestige_boost_settings->SavePrestige();
    _data_manager->PrestigeUserDataWorld();
    // With the world go the gems that it may have cost: both count, or neither. The player's account hears of it only
    // once it stands on the device; if it doesn't, the old run goes on from its last save.
    if (!_data_manager->Save(false))
        return _reload_app->Raise(name());
    _data_manager->Save(true);
    _reload_game_level->Raise(name());
}

void PrestigeManager::ResetDataPrestige() {
    _data_manager->SetupPrestigeUserDataWorld();
}

void PrestigeManager::SavePrestigeData() {
    _save_notification_prestige_custom->Raise(name());
    _data_manager->SavePrestigeData();
    ResetQuests();
}

void PrestigeManager::ResetQuests() {
    UserDataWorld& next = *_prestige_data_world->data;
    for (const QuestInfo* quest : _quest_infos_manager->GetCurrentlyValidQuests()) {
        const std::string& key = quest->id;
        const QuestData* record = next.quests.Value().Find(key);
        // A quest without a record is not under way, and neither is one that can be finished. Such
        // a quest goes only if reset_on_prestige is set.
        const bool is_under_way = record && record->state != QuestState::CAN_FINISH;
        if (!quest->reset_on_prestige && !(quest->reset_progress_on_prestige && is_under_way))
            continue;
        // The record points into this collection, so it must not be read after the removal.
        next.quests.Remove(key);
        if (QuestStorageData* stored = next.quest_storage.Value().Find(key))
            stored->state = QuestState::CAN_START;
    }
}

ASSET_CLASS(PrestigeSettings);
