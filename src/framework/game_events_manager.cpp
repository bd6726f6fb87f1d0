#include "framework/game_events_manager.h"

#include "engine/core/format.h"
#include "framework/event_listeners.h"

namespace {

template <class Channel>
Callback<> Listen(Channel* channel, Callback<> on_triggered) {
    Ref<SceneObject> object = GameEventsManager::instance->GetListener();
    object->SetName(Format("GameEventListener_{0}", channel));
    Ref<Component> listener = CreateComponent(*object, channel, std::move(on_triggered));
    object->SetActive(true);
    return [object, listener] {
        Destroy(listener.get());  // the next user of the object must not hear for this one
        GameEventListenerExtensions::RemoveGameEventListener(object);
    };
}

}  // namespace

Callback<> GameEventListenerExtensions::SetupGameEventListener(GameEvent* game_event, Callback<> on_triggered) {
    return Listen(game_event, std::move(on_triggered));
}

Callback<> GameEventListenerExtensions::SetupGameEventStringListener(GameEventString* game_event_string,
                                                                     Callback<> on_triggered) {
    return Listen(game_event_string, std::move(on_triggered));
}

Callback<> GameEventListenerExtensions::SetupGameEventDataListener(GameEventData* game_event_data,
                                                                   Callback<> on_triggered) {
    return Listen(game_event_data, std::move(on_triggered));
}

void GameEventListenerExtensions::RemoveGameEventListener(SceneObject* listener) {
    if (GameEventsManager::instance)
        GameEventsManager::instance->ReturnListener(listener);
}
