/*
 * Lets code without a component of its own listen to a channel. Each setup borrows an object from
 * the manager's pool, puts a listener for the channel on it and wakes it. The callback that comes
 * back undoes this: it destroys the listener and returns the object to the pool. A manager must
 * exist when listening begins, but not when it ends.
 */
#include "framework/game_events_manager.h"

#include "engine/core/format.h"
#include "framework/event_listeners.h"

namespace {

template <class Channel>
Callback<> Listen(Channel* channel, Callback<> on_triggered, const Thing* called_after = nullptr) {
    Ref<SceneObject> object = GameEventsManager::instance->GetListener();
    object->SetName(Format("GameEventListener_{0}", called_after ? called_after : channel));
    // The object comes asleep and is woken only when the listener on it has its channel and
    // callback.
    Ref<Component> listener = CreateComponent(*object, channel, std::move(on_triggered));
    object->SetActive(true);
    return [object, listener] {
        if (!listener)  // ended before: the object may be another's by now
            return;
        Destroy(listener.get());  // the next user of the object must not hear for this one
        GameEventListenerExtensions::RemoveGameEventListener(object);
    };
}

}  // namespace

Callback<> GameEventListenerExtensions::SetupGameEventListener(GameEvent* game_event, Callback<> on_triggered) {
    return Listen(game_event, std::move(on_triggered));
}

Callback<> GameEventListenerExtensions::SetupGameEventStringListener(GameEventString* game_event_string,
                                                                     Callback<> on_triggered,
                                                                     const Thing* called_after) {
    return Listen(game_event_string, std::move(on_triggered), called_after);
}

Callback<> GameEventListenerExtensions::SetupGameEventDataListener(GameEventData* game_event_data,
                                                                   Callback<> on_triggered) {
    return Listen(game_event_data, std::move(on_triggered));
}

void GameEventListenerExtensions::RemoveGameEventListener(SceneObject* listener) {
    // While the game is being closed the manager may go first, and then there is no pool to return
    // to.
    if (GameEventsManager::instance)
        GameEventsManager::instance->ReturnListener(listener);
}
