/*
 * Lets fairies appear near plants, be caught by a tap or leave again, and remembers when. The
 * manager checks at intervals whether one may come, joins a pooled holder with the visual of the
 * drawn kind and hands the fairy two callbacks, one for the catch and one for leaving. Both end in
 * ReturnTreasureGoblin, which raises an event and gives the two objects back to their pools. Dates
 * are held by kind and copied to the world's data on a catch, where the condition that asks for a
 * caught fairy reads them.
 */
#include "minigames/fairies.h"

#include <algorithm>

#include "audio/sound.h"
#include "economy/watched_condition.h"
#include "engine/core/random.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "framework/event_channels.h"
#include "framework/game_events_manager.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "gridmap/sections.h"
#include "minigames/fairy_animations.h"
#include "persistence/save_containers.h"
#include "ui/messages/reward_alerts.h"
#include "ui/texts/translations.h"

namespace {

// Keys of the saved dates. The suffixes follow a kind's name, and with any of these texts changed,
// dates saved before are no longer found.
constexpr const char* kLastSpawnKey = "last_treasure_goblin_spawned_at";
constexpr const char* kSpawnedSuffix = "_last_spawned_at";
constexpr const char* kCaughtSuffix = "_last_caught_at";
constexpr float kAMoment = 0.1f;  // seconds

// The player has caught one in this world, of whatever kind and however long ago.
class ConditionFairyCaught : public YesOrNoCondition {
public:
    TreasureGoblinDatas* _treasure_goblin_datas = nullptr;
    UserDataWorldContainer* _user_data_world = nullptr;
    GameEventData* _treasure_goblin_returned = nullptr;

    bool IsMet(Requirement*, float) const override {
        return std::ranges::any_of(_treasure_goblin_datas->_value, [&](const WeightedTreasureGoblinData& entry) {
            // A date alone proves nothing: Load gives kMin to a kind that has none, and the next
            // Save writes that down.
            const DateTime* caught_at = _user_data_world->data->dates.Value().Find(entry.data->name() + kCaughtSuffix);
            return caught_at && *caught_at > DateTime::kMin;
        });
    }
    std::string GetDescription(Requirement*, float) const override { return action_text(); }

    void Fields(FieldList& field) override {
        Condition::Fields(field);
        field("_treasure_goblin_datas", _treasure_goblin_datas);
        field("_user_data_world", _user_data_world);
        field("_treasure_goblin_returned", _treasure_goblin_returned);
    }

private:
    bool Watch(Requirement*, float, ConditionWatch& watch) const override {
        // Shared by both functions below: the first puts the canceller into it and the second
        // calls it, though it didn't exist yet when they were made.
        auto cancel = std::make_shared<Callback<>>();
        watch.Hear(
            [=, this](const Callback<>& on_change) {
                *cancel = GameEventListenerExtensions::SetupGameEventDataListener(_treasure_goblin_returned, on_change);
            },
            [=](const Callback<>&) { (*cancel)(); });
        return true;
    }
};

}  // namespace

// --- One fairy

void TreasureGoblinController::Setup(TreasureGoblinData* treasure_goblin_data, SceneObject* visual_game_object,
                                     Callback<> action_on_caught, Callback<> action_on_not_caught) {
    _treasure_goblin_data = treasure_goblin_data;
    _animation_controller = visual_game_object->GetBelow<TreasureGoblinAnimationController>(true);
    _action_on_caught = std::move(action_on_caught);
    _action_on_not_caught = std::move(action_on_not_caught);
    _can_be_caught = true;
}

void TreasureGoblinController::SetupReturn() {
    // A duration of 0 or less means that it stays until it is caught. The time starts a moment
    // after the spawn, so a duration of 30 ends 30.1 seconds after it.
    if (_can_be_caught && _treasure_goblin_data->duration > 0)
        _return_routine = RoutineHelpers::DoAfterDelay(this, _treasure_goblin_data->duration, [this] { Return(); });
}

void TreasureGoblinController::OnMouseButtonDown() {
    if (!_animation_controller || !_can_be_caught)
        return;
    _animation_controller->OnMouseButtonDown();
    // A pressed fairy must not leave under the finger.
    StopReturn();
}

void TreasureGoblinController::OnMouseButtonUp() {
    if (!_animation_controller || !_can_be_caught)
        return;
    MarkAsGone();
    _animation_controller->OnMouseButtonUp(_action_on_caught);
    // Needed even after the press: one within the first 0.1 seconds comes before SetupReturn has
    // started the timer.
    StopReturn();
}

// --- All of them

void TreasureGoblinManager::Started() {
    _user_data_world->data->IsLoaded(Callback<>(this, &TreasureGoblinManager::Load));
    RoutineHelpers::DoEvery(this, _settings->spawn_check_frequency, [this] { CheckForSpawn(); });
}

void TreasureGoblinManager::CheckForSpawn() {
    ForgetTheFuture();
    // All of these must allow it, and chance comes last: with a probability of 0.25, about one in
    // four of the checks that get so far goes on to choose a kind. The cooldown counts from the
    // last spawn of any kind.
    if (!_grid_sections->loaded || !_settings->condition_is_enabled.IsMet() ||
        int(_treasure_goblin_controllers.size()) >= _settings->max_treasure_goblins ||
        (Clock::UtcNow() - _last_treasure_goblin_spawned_at).TotalSeconds() < _settings->global_cooldown() ||
        _active_flora->GetNumActiveControllers(false) == 0 || Random::Range(0.0f, 1.0f) > _settings->spawn_probability)
        return;
    if (auto* kind =
            _treasure_goblin_datas->GetRandomTreasureGoblinData(_last_caught_data, _grid_sections->count_unlocked()))
        SpawnNearAPlant(kind);
}

// After the clock was set back, no fairy would come until it had caught up again.
void TreasureGoblinManager::ForgetTheFuture() {
    DateTime now = Clock::UtcNow();
    // With the clock set back from 15:00 to 12:00, a spawn at 15:00 would lie 3 hours ahead and
    // its age would be negative. Moved to 12:00, it makes the cooldown start afresh from now.
    _last_treasure_goblin_spawned_at = std::min(_last_treasure_goblin_spawned_at, now);
    for (auto& [kind, caught_at] : _last_caught_data)
        caught_at = std::min(caught_at, now);
}

// Passes over the limit, the cooldown and chance, and takes the first kind in the list's order
// whose key contains the text. Without a match nothing comes.
void TreasureGoblinManager::SpawnFirstWithKey(std::string_view part_of_key) {
    for (const WeightedTreasureGoblinData& entry : _treasure_goblin_datas->_value)
        if (entry.data->key.find(part_of_key) != std::string::npos)
            return SpawnNearAPlant(entry.data);
}

void TreasureGoblinManager::SpawnNearAPlant(TreasureGoblinData* kind) {
    // Without a plant there is no place for it. Otherwise it appears 1 to 2 units above the plant
    // and up to 1 along each of the other axes.
    if (FloraController* plant = _active_flora->GetRandomFlora())
        SpawnTreasureGoblin(kind,
                            plant->object().position() +
                                Vec3{Random::Range(0.0f, 1.0f), Random::Range(1.0f, 2.0f), Random::Range(0.0f, 1.0f)});
}

void TreasureGoblinManager::SpawnTreasureGoblin(TreasureGoblinData* kind, Vec3 position) {
    Ref<SceneObject> holder = ObjectPoolerDispatcher::GetPooler(_controller_model)->Get(position, &object());
    Ref<SceneObject> visual = ObjectPoolerDispatcher::GetPooler(kind->visual_model)->Get(holder);
    TreasureGoblinController& fairy = *holder->Get<TreasureGoblinController>();
    // The callbacks keep both objects and the kind, because on the way back each object must reach
    // the pooler it came from.
    fairy.Setup(kind, visual, {this, [=, this] { HandleCaught(holder, visual, kind); }},
                {this, [=, this] { ReturnTreasureGoblin(holder, visual, kind); }});
    // Woken only after Setup, so that the fairy has its kind and callbacks by then.
    holder->SetActive(true);
    visual->SetActive(true);

    _last_treasure_goblin_spawned_at = _last_spawn_data[kind] = Clock::UtcNow();
    _treasure_goblin_controllers.emplace_back(fairy);
    _treasure_goblin_interaction->Raise(name(), "spawned_" + kind->key);
    RoutineHelpers::DoAfterDelay(&fairy, kAMoment, [&fairy] { fairy.SetupReturn(); });
    _sound_fairyspawn->Play();
    _treasure_goblin_spawned->Raise(name(), &fairy);
    ShowNotification(fairy);
}

void TreasureGoblinManager::ShowNotification(const TreasureGoblinController& treasure_goblin_controller) {
    if (!_settings->notification_enabled)
        return;
    const TreasureGoblinData& kind = *treasure_goblin_controller.treasure_goblin_data();
    RewardAlertInfo news(TextOr(kind.text, ""), kind.icon, {}, true);
    news.glow_color = kind.color;
    _show_notification->Raise(name(), news);
}

void TreasureGoblinManager::HandleCaught(SceneObject* game_object, SceneObject* visual_game_object,
                                         TreasureGoblinData* treasure_goblin_data) {
    // The order matters: the date, the save, then the return, whose event makes the condition look
    // up the saved date.
    _last_caught_data[treasure_goblin_data] = Clock::UtcNow();
    Save();  // conditions look there
    ReturnTreasureGoblin(game_object, visual_game_object, treasure_goblin_data);
}

void TreasureGoblinManager::ReturnTreasureGoblin(SceneObject* game_object, SceneObject* visual_game_object,
                                                 TreasureGoblinData* treasure_goblin_data) {
    auto* fairy = game_object->Get<TreasureGoblinController>();
    fairy->MarkAsGone();
    // Raised while the fairy is still listed and not yet back in its pool, so listeners can still
    // use it.
    _treasure_goblin_returned->Raise(name(), fairy);
    std::erase(_treasure_goblin_controllers, fairy);
    // Both go back a moment later, since this may run inside a callback that the fairy itself
    // holds.
    ObjectPoolerDispatcher::GetPooler(treasure_goblin_data->visual_model)
        ->ReturnAfterDelay(visual_game_object, kAMoment);
    ObjectPoolerDispatcher::GetPooler(_controller_model)->ReturnAfterDelay(game_object, kAMoment);
}

void TreasureGoblinManager::Save() {
    DataByName<DateTime>& dates = _user_data_world->data->dates;
    dates.Set(kLastSpawnKey, _last_treasure_goblin_spawned_at);
    for (const WeightedTreasureGoblinData& entry : _treasure_goblin_datas->_value) {
        dates.Set(entry.data->name() + kSpawnedSuffix, _last_spawn_data[entry.data]);
        dates.Set(entry.data->name() + kCaughtSuffix, _last_caught_data[entry.data]);
    }
}

void TreasureGoblinManager::Load() {
    auto date = [&](const std::string& key) {
        const DateTime* saved = _user_data_world->data->dates.Value().Find(key);
        // Without a saved date the last time lies so far back that no cooldown holds up the first
        // fairy.
        return saved ? *saved : DateTime::kMin;
    };
    _last_treasure_goblin_spawned_at = date(kLastSpawnKey);
    for (const WeightedTreasureGoblinData& entry : _treasure_goblin_datas->_value) {
        _last_spawn_data[entry.data] = date(entry.data->name() + kSpawnedSuffix);
        _last_caught_data[entry.data] = date(entry.data->name() + kCaughtSuffix);
    }
}

// --- Taps

void TreasureGoblinInteractionManager::HandleObjectPressed(TreasureGoblinController& fairy,
                                                           const InteractionModeAction&) {
    fairy.OnMouseButtonDown();
}

void TreasureGoblinInteractionManager::HandleObjectTapped(TreasureGoblinController& fairy,
                                                          const InteractionModeAction& action) {
    // Asked before OnMouseButtonUp, which marks the fairy as gone. A tap that catches nothing is
    // not announced.
    if (!fairy.can_be_caught())
        return;
    fairy.OnMouseButtonUp();
    Announce(&fairy, action);
}

ASSET_CLASS(ConditionFairyCaught);
