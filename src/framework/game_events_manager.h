// Where every feature finds what the whole game listens with.
#pragma once

#include "engine/core/action.h"
#include "framework/object_pools.h"

class GameEvent;
class GameEventData;
class GameEventString;

class GameEventsManager : public Component {
public:
    static inline Ref<GameEventsManager> instance;  // the last one that was created

    Ref<ObjectPoolerWorld> _object_pooler_listeners;
    NEEDS(_object_pooler_listeners);

    // Objects to add a listener to. They sleep when they come, and again when they are back.
    SceneObject* GetListener() { return _object_pooler_listeners->Get(); }
    void ReturnListener(SceneObject* listener) { _object_pooler_listeners->Return(listener); }
    void DestroyAllActive() { _object_pooler_listeners->DestroyAllActive(); }

protected:
    void Created() override { instance = this; }
};

// Listening without a component of one's own, as conditions do. Each gives back what ends it.
namespace GameEventListenerExtensions {

// On every raise, whatever it carries.
Callback<> SetupGameEventListener(GameEvent* game_event, Callback<> on_triggered);
Callback<> SetupGameEventStringListener(GameEventString* game_event_string, Callback<> on_triggered);
Callback<> SetupGameEventDataListener(GameEventData* game_event_data, Callback<> on_triggered);

void RemoveGameEventListener(SceneObject* listener);

}  // namespace GameEventListenerExtensions
