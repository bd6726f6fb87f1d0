// Minigames: now and then a new plot or a marked weed offers a short game in place of a worker's job. Its widget waits
// over its target for a while; if the player lets it be, the target gets what it would have got anyway.
#pragma once

#include <map>
#include <string>

#include "engine/core/curves.h"
#include "engine/scene/routine.h"
#include "framework/shared_collections.h"
#include "input/tap_routing.h"

class DynamicLootTable;
class ExclusiveCanvasGroupAction;
class FillBar;
class GridSections;
class Label;
class ObjectPoolerUIDictionary;
class Template;
class TranslationData;
class UserDataWorldContainer;

// How many games of each kind wait in the garden, and how long each has not come up.
class MinigameSpawnData : public StateDataAsset {
public:
    using CountsById = OrderedMap<std::string, int>;

    int _max_global_mini_games = 0;

    void Load(CountsById attempts_without_spawning) {
        _attempts_without_spawning = std::move(attempts_without_spawning);
    }
    const CountsById& attempts_without_spawning() const { return _attempts_without_spawning; }

    bool MinigamesAreCapped() const;
    int GetActiveCountOfMinigame(const std::string& id) const;
    int GetUnsuccessfulAttemptsToSpawn(const std::string& id) const;
    void RegisterMinigameSpawnAttempt(const std::string& id);
    void RegisterMinigameSpawnSuccess(const std::string& id);
    void RegisterActiveMinigame(const std::string& id) { ++_active_minigames[id]; }
    void RegisterMinigameEnded(const std::string& id);

    void ResetUnconditional() override;
    void ResetConditional() override {}
    void Fields(FieldList& field) override;

private:
    CountsById _attempts_without_spawning;
    CountsById _active_minigames;
};

// A kind of game.
class MinigameInfo : public Asset {
public:
    std::string id;
    std::string display_name;
    const Template* minigame_model = nullptr;  // its widget
    Sprite* icon = nullptr;

    // What a win brings.
    float existing_loot_multiplier = 1;
    DynamicLootTable* dynamic_loot_table = nullptr;
    int loot_count = 0;
    int max_loot_group_size = 0;
    GameEventData* spawn_loot = nullptr;
    GameEvent* increase_focus_boost = nullptr;

    // When it comes up: the chance is the product of the two curves.
    int max_minigame_of_type = 0;
    KeyedCurve spawn_probability_by_attempt_count;
    KeyedCurve probability_modifier_by_map_unlocked;
    GridSections* grid_sections = nullptr;
    MinigameSpawnData* minigame_spawn_data = nullptr;

    // Each may be none.
    TranslationData* spawn_alert = nullptr;
    TranslationData* start_alert = nullptr;
    TranslationData* additional_alert = nullptr;

    // On true the caller starts the game, through GameEventsManager's minigame_events; on false he registers an
    // attempt.
    bool CheckForMinigameSpawn() const;
    void RegisterMinigameSpawnAttempt() { minigame_spawn_data->RegisterMinigameSpawnAttempt(id); }
    void RegisterMinigameSpawnSuccess() { minigame_spawn_data->RegisterMinigameSpawnSuccess(id); }
    void RegisterMinigameEnded() { minigame_spawn_data->RegisterMinigameEnded(id); }

    void Fields(FieldList& field) override;
};

class MinigameInfos : public SharedAssetList<MinigameInfo> {};

// The widget of one game: it waits with a countdown, is played, and ends.
class MinigameController : public Component {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    Ref<FillBar> _timer_bar;  // two levels below the object that is the whole timer
    Ref<Label> _timer_bar_text;
    Ref<ExclusiveCanvasGroupAction> _exclusive_canvas_group_action;
    float _despawn_time = 120;  // seconds
    NEEDS(_user_data_world_container, _timer_bar, _timer_bar_text, _exclusive_canvas_group_action);

    MinigameInfo* minigame_info() const { return _minigame_info; }

    // --- Waiting
    virtual void StartMinigame(SceneObject* game_object, MinigameInfo* minigame_info, bool alert);
    virtual void LoadMinigame(float time_before_despawn_remaining);
    void StartDespawnTimer(float time_remaining);
    void UpdateTimer();
    void SetTimerActive(bool active);
    // Its target was tapped, or the widget itself.
    virtual void OnObjectSelected(const Payload& data);

    // --- Being played
    virtual bool is_interactable() const { return _minigame_is_active; }
    virtual void StartMinigameAction();
    // Back to waiting.
    virtual void ExitMinigame();

    // --- Ending
    virtual void EndMinigame() = 0;
    // The time is up: the target gets its ordinary outcome.
    virtual void DismissMinigame() = 0;

    virtual void Save();
    // The name of its target.
    virtual std::string GetSaveKey() const = 0;
    virtual void RemoveSaveData();

protected:
    void Started() override;
    void Destroyed() override;

    Routine _despawn_timer;
    float _time_before_despawn = 0;
    MinigameInfo* _minigame_info = nullptr;
    bool _minigame_is_active = false;

private:
    void ShowTime(bool animate);
};

// Hands out the widgets, when a target asks through GameEventsManager's minigame_events.
class MinigameManager : public Component {
public:
    MinigameInfos* _valid_minigames = nullptr;
    MinigameSpawnData* _minigame_spawn_data = nullptr;
    UserDataWorldContainer* _user_data_world = nullptr;
    Ref<ObjectPoolerUIDictionary> _object_pooler_ui_dictionary;
    NEEDS(_valid_minigames, _minigame_spawn_data, _user_data_world, _object_pooler_ui_dictionary);

    void StartMinigame(const std::string& id, SceneObject* game_object);
    void LoadMinigame(const std::string& id, float time_remaining, SceneObject* game_object);
    // None for an unknown kind.
    MinigameController* InstantiateMinigame(const std::string& id, SceneObject* game_object, bool alert);
    void EndMinigame(const std::string& widget_name);

    void SaveSpawnData();
    void LoadSpawnData();

protected:
    void Enabled() override;
    void Disabled() override;
    void Started() override;

private:
    std::map<std::string, MinigameInfo*> _valid_minigame_dictionary;
    std::map<std::string, Ref<MinigameController>> _active_controllers;  // by their objects' names
    bool _has_started = false;
};

// For taps on a widget itself.
// In no scene.
class MinigameInteractionManager : public SceneObjectInteractionManager<MinigameController> {
public:
    bool IsInteractionAllowed(MinigameController& controller) override { return !controller.is_interactable(); }
    const Sprite* GetSprite(MinigameController&) override { return nullptr; }
    void HandleObjectTapped(MinigameController& controller, const InteractionModeAction& action) override;
    void HandleObjectDeselected() override { _controller = nullptr; }

private:
    Ref<MinigameController> _controller;
};
