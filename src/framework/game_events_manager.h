// Where every feature finds what the whole game listens with.
#pragma once

#include "engine/core/action.h"
#include "framework/daily_quest_events.h"
#include "framework/object_pools.h"
#include "framework/quest_events.h"

class GameEvent;
class GameEventData;
class GameEventString;

// How plots and weeds call for a minigame, by the id of its kind, and how its widget says that it is over.
struct MinigameEvents {
    Action<const std::string&, SceneObject*> on_start_minigame;
    Action<const std::string&, float, SceneObject*> on_load_minigame;
    Action<const std::string&> on_end_minigame;

    void StartMinigame(const std::string& id, SceneObject* game_object) { on_start_minigame.Run(id, game_object); }
    void LoadMinigame(const std::string& id, float time_remaining, SceneObject* game_object) {
        on_load_minigame.Run(id, time_remaining, game_object);
    }
    void EndMinigame(const std::string& widget_name) { on_end_minigame.Run(widget_name); }
};

class GameEventsManager : public Component {
public:
    static inline Ref<GameEventsManager> instance;  // the last one that was created

    Ref<ObjectPoolerWorld> _object_pooler_listeners;
    NEEDS(_object_pooler_listeners);

    QuestEvents quest_events;
    DailyQuestEvents daily_quest_events;
    MinigameEvents minigame_events;

    // Objects to add a listener to. They sleep when they come, and again when they are back.
    SceneObject* GetListener() { return _object_pooler_listeners->Get(); }
    void ReturnListener(SceneObject* listener) { _object_pooler_listeners->Return(listener); }
    void DestroyAllActive() { _object_pooler_listeners->DestroyAllActive(); }

protected:
    void Created() override { instance = this; }
};

// There is none any more while the game is being closed.
inline QuestEvents* QuestHub() {
    return GameEventsManager::instance ? &GameEventsManager::instance->quest_events : nullptr;
}
inline DailyQuestEvents* DailyQuestHub() {
    return GameEventsManager::instance ? &GameEventsManager::instance->daily_quest_events : nullptr;
}

// Listening without a component of one's own, as conditions do. Each gives back what ends it.
namespace GameEventListenerExtensions {

// On every raise, whatever it carries.
Callback<> SetupGameEventListener(GameEvent* game_event, Callback<> on_triggered);
Callback<> SetupGameEventStringListener(GameEventString* game_event_string, Callback<> on_triggered,
                                        const Thing* called_after = nullptr);
Callback<> SetupGameEventDataListener(GameEventData* game_event_data, Callback<> on_triggered);

void RemoveGameEventListener(SceneObject* listener);

}  // namespace GameEventListenerExtensions
