/*
 * Decides when a minigame may appear, runs the countdown on its widget, and keeps the widgets in
 * step with the counts of active games. The manager listens for start, load and end events, takes
 * a widget from the pool, hands it its kind and registers it in the shared spawn data. That data
 * holds the misses, which are saved, and the active counts, which are built up again as widgets
 * load. The widget's countdown stops while its game is played and resumes when the player leaves.
 */
#include "minigames/minigame.h"

#include "engine/canvas/label.h"
#include "engine/core/random.h"
#include "engine/render/sprite.h"
#include "framework/event_channels.h"
#include "framework/game_events_manager.h"
#include "framework/routines.h"
#include "gridmap/sections.h"
#include "inventory/loot.h"
#include "persistence/records/minigame_save_data.h"
#include "persistence/save_containers.h"
#include "ui/messages/alerts.h"
#include "ui/panels/panels.h"
#include "ui/texts/durations.h"
#include "ui/texts/translations.h"
#include "ui/widgets/fill_bars.h"

ASSET_CLASS(MinigameSpawnData);
ASSET_CLASS(MinigameInfo);
ASSET_CLASS(MinigameInfos);

namespace {

// An id that was never counted reads as 0.
int CountOf(const MinigameSpawnData::CountsById& counts, const std::string& id) {
    const int* count = counts.Find(id);
    return count ? *count : 0;
}

}  // namespace

// The limit covers all kinds together: with a maximum of 3, two games of one kind and one of
// another fill it.
bool MinigameSpawnData::MinigamesAreCapped() const {
    int active = 0;
    for (const auto& [id, count] : _active_minigames)
        active += count;
    return active >= _max_global_mini_games;
}

int MinigameSpawnData::GetActiveCountOfMinigame(const std::string& id) const {
    return CountOf(_active_minigames, id);
}

int MinigameSpawnData::GetUnsuccessfulAttemptsToSpawn(const std::string& id) const {
    return CountOf(_attempts_without_spawning, id);
}

void MinigameSpawnData::RegisterMinigameSpawnAttempt(const std::string& id) {
    int& attempts = _attempts_without_spawning[id];
    // Added as a double, so the sum itself can't overflow an int.
    attempts = ToInt(attempts + 1.0);
}

// Ends the row of misses, so the chance for this kind starts again from the beginning of its
// curve.
void MinigameSpawnData::RegisterMinigameSpawnSuccess(const std::string& id) {
    _attempts_without_spawning[id] = 0;
    RegisterActiveMinigame(id);
}

// The count stops at 0, so an end without a matching start can't push it below and make room for
// too many games later.
void MinigameSpawnData::RegisterMinigameEnded(const std::string& id) {
    if (GetActiveCountOfMinigame(id) > 0)
        --_active_minigames[id];
}

void MinigameSpawnData::ResetUnconditional() {
    _attempts_without_spawning.Clear();
    _active_minigames.Clear();
}

// Only the limit belongs to the asset's own fields. The misses travel through the world's save
// data instead.
void MinigameSpawnData::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("_max_global_mini_games", _max_global_mini_games);
}

// Only answers the question and changes no counter; recording the miss or the success is up to the
// caller. The two curves are multiplied: 0.2 for the misses and 0.5 for the unlocked sections make
// a chance of 0.1.
bool MinigameInfo::CheckForMinigameSpawn() const {
    if (minigame_spawn_data->MinigamesAreCapped() ||
        minigame_spawn_data->GetActiveCountOfMinigame(id) >= max_minigame_of_type)
        return false;
    float misses = float(minigame_spawn_data->GetUnsuccessfulAttemptsToSpawn(id));
    return Random::Range(0.0f, 1.0f) <
           spawn_probability_by_attempt_count.At(misses) *
               probability_modifier_by_map_unlocked.At(float(grid_sections->count_unlocked()));
}

void MinigameInfo::Fields(FieldList& field) {
    field("id", id);
    field("display_name", display_name);
    field("minigame_model", minigame_model);
    field.Optional("icon", icon);
    field("existing_loot_multiplier", existing_loot_multiplier);
    field.Optional("dynamic_loot_table", dynamic_loot_table);
    field("loot_count", loot_count);
    field("max_loot_group_size", max_loot_group_size);
    field("spawn_loot", spawn_loot);
    field("increase_focus_boost", increase_focus_boost);
    field("max_minigame_of_type", max_minigame_of_type);
    field("spawn_probability_by_attempt_count", spawn_probability_by_attempt_count);
    field("probability_modifier_by_map_unlocked", probability_modifier_by_map_unlocked);
    field("grid_sections", grid_sections);
    field("minigame_spawn_data", minigame_spawn_data);
    field.Optional("spawn_alert", spawn_alert);
    field.Optional("start_alert", start_alert);
    field.Optional("additional_alert", additional_alert);
}

// --- The widget

void MinigameController::Started() {
    // Stays connected while the widget waits in the pool. That does no harm, since ExitMinigame
    // acts only on a game in play.
    _exclusive_canvas_group_action->action_if_not_sending_canvas_group.Add(this, &MinigameController::ExitMinigame);
}

void MinigameController::Destroyed() {
    // The action may already be gone when the widget is destroyed.
    if (_exclusive_canvas_group_action)
        _exclusive_canvas_group_action->action_if_not_sending_canvas_group.Remove(this,
                                                                                  &MinigameController::ExitMinigame);
}

// Resets what the widget's last use left behind, then starts a full countdown. A restored game
// comes through here too, with `alert` false so that it isn't announced again.
void MinigameController::StartMinigame(SceneObject*, MinigameInfo* minigame_info, bool alert) {
    _minigame_is_active = false;
    _minigame_info = minigame_info;
    if (alert && minigame_info->spawn_alert)
        AlertSystem::Show(*minigame_info->spawn_alert);
    StartDespawnTimer(_despawn_time);
}

// Expects StartMinigame to have run just before: the countdown is already going, and only its
// remaining time is replaced.
void MinigameController::LoadMinigame(float time_before_despawn_remaining) {
    _time_before_despawn = time_before_despawn_remaining;
    ShowTime(false);
}

void MinigameController::StartDespawnTimer(float time_remaining) {
    _time_before_despawn = time_remaining;
    SetTimerActive(true);
    ShowTime(false);
    // The old countdown is stopped first, since two at once would take two seconds off at each
    // tick.
    _despawn_timer.Stop();
    _despawn_timer = RoutineHelpers::DoEvery(this, 1, [this] { UpdateTimer(); });
}

void MinigameController::UpdateTimer() {
    // Lowered before the test, so 0 is still shown for one tick: from 2 the widget shows 1, then
    // 0, and is dismissed at the third tick.
    if (--_time_before_despawn < 0)
        DismissMinigame();
    else
        ShowTime(true);
}

void MinigameController::ShowTime(bool animate) {
    // Measured against the full time, also after a load: 30 seconds left of 120 fill a quarter of
    // the bar.
    _timer_bar->SetFill(_time_before_despawn, _despawn_time, animate);
    _timer_bar_text->SetText(DurationText(TimeSpan::FromSeconds(_time_before_despawn)));
}

void MinigameController::SetTimerActive(bool active) {
    // Switches the object two levels above the bar, so the bar's place in the widget's hierarchy
    // matters.
    _timer_bar->object().parent()->parent()->SetActive(active);
}

void MinigameController::OnObjectSelected(const Payload&) {
    Log::Warning(name() + " Not Implemented OnObjectSelected", this);
}

// Stops the countdown but leaves `_time_before_despawn` alone, so that ExitMinigame can go on from
// there. A game started with 40 seconds left has 40 again when the player leaves it.
void MinigameController::StartMinigameAction() {
    _minigame_is_active = true;
    _despawn_timer.Stop();
    SetTimerActive(false);
    if (_minigame_info->start_alert)
        AlertSystem::Show(*_minigame_info->start_alert);
    _exclusive_canvas_group_action->CloseOtherExclusiveCanvasGroups();
}

void MinigameController::ExitMinigame() {
    // The flag is read and cleared in one step, so a second exit, or one without a game in play,
    // doesn't restart the countdown.
    if (std::exchange(_minigame_is_active, false))
        StartDespawnTimer(_time_before_despawn);
}

// Needs the kind that StartMinigame sets. The id saved beside the time tells which kind to bring
// back.
void MinigameController::Save() {
    _user_data_world_container->data->minigames.Set(GetSaveKey(), {_time_before_despawn, _minigame_info->id});
}

void MinigameController::RemoveSaveData() {
    _user_data_world_container->data->minigames.Remove(GetSaveKey());
}

// --- The manager

void MinigameManager::Enabled() {
    MinigameEvents& events = GameEventsManager::instance->minigame_events;
    events.on_start_minigame.Add(this, &MinigameManager::StartMinigame);
    events.on_load_minigame.Add(this, &MinigameManager::LoadMinigame);
    events.on_end_minigame.Add(this, &MinigameManager::EndMinigame);
}

void MinigameManager::Disabled() {
    // The events manager may be gone first, for instance at shutdown, and then there is nothing to
    // leave.
    if (!GameEventsManager::instance)
        return;
    MinigameEvents& events = GameEventsManager::instance->minigame_events;
    events.on_start_minigame.Remove(this, &MinigameManager::StartMinigame);
    events.on_load_minigame.Remove(this, &MinigameManager::LoadMinigame);
    events.on_end_minigame.Remove(this, &MinigameManager::EndMinigame);
}

void MinigameManager::Started() {
    _has_started = true;
    // Filled before the saved data is asked for, so the kinds can be found by id from then on. If
    // two share an id, the later one wins.
    for (MinigameInfo* kind : _valid_minigames->Value())
        _valid_minigame_dictionary[kind->id] = kind;
    _user_data_world->data->IsLoaded(Callback<>(this, &MinigameManager::LoadSpawnData));
}

void MinigameManager::StartMinigame(const std::string& id, SceneObject* game_object) {
    // The events are connected in Enabled, before Started has filled the dictionary, so a start
    // that comes in between is dropped.
    if (!_has_started)
        return;
    InstantiateMinigame(id, game_object, true);
    _minigame_spawn_data->RegisterMinigameSpawnSuccess(id);
}

void MinigameManager::LoadMinigame(const std::string& id, float time_remaining, SceneObject* game_object) {
    if (MinigameController* widget = InstantiateMinigame(id, game_object, false)) {
        widget->LoadMinigame(time_remaining);
        // Counts the game as active without clearing the misses, as RegisterMinigameSpawnSuccess
        // would. A game whose widget couldn't be made isn't counted.
        _minigame_spawn_data->RegisterActiveMinigame(id);
    }
}

// Gives null when the id is unknown or the model carries no MinigameController.
MinigameController* MinigameManager::InstantiateMinigame(const std::string& id, SceneObject* game_object, bool alert) {
    auto kind = _valid_minigame_dictionary.find(id);
    if (kind == _valid_minigame_dictionary.end())
        return nullptr;
    auto* widget =
        _object_pooler_ui_dictionary->GetSceneObject(kind->second->minigame_model)->Get<MinigameController>();
    if (!widget)
        return nullptr;
    widget->object().SetActive(true);
    widget->StartMinigame(game_object, kind->second, alert);
    // EndMinigame looks the widget up by this name, so the names of active widgets must differ and
    // stay the same until the end.
    _active_controllers[widget->name()] = widget;
    return widget;
}

void MinigameManager::EndMinigame(const std::string& widget_name) {
    // Taken out, so that a game that ends twice doesn't count for another of its kind.
    auto entry = _active_controllers.extract(widget_name);
    // Covers a name that isn't listed and a widget that no longer exists.
    if (!entry || !entry.mapped())
        return;
    MinigameController& widget = *entry.mapped();
    _minigame_spawn_data->RegisterMinigameEnded(widget.minigame_info()->id);
    _object_pooler_ui_dictionary->Return(widget.minigame_info()->minigame_model, &widget.object());
}

void MinigameManager::SaveSpawnData() {
    // The active counts are left out, because LoadMinigame counts each restored game again.
    _user_data_world->data->minigame_spawn_data.SetValue(_minigame_spawn_data->attempts_without_spawning());
}

void MinigameManager::LoadSpawnData() {
    _minigame_spawn_data->Load(_user_data_world->data->minigame_spawn_data.Value());
}

void MinigameInteractionManager::HandleObjectTapped(MinigameController& controller, const InteractionModeAction&) {
    // Tested before anything is stored, so a refused tap leaves the earlier `_controller` in
    // place.
    if (!IsInteractionAllowed(controller))
        return;
    _controller = controller;
    controller.OnObjectSelected(&controller.object());
}
