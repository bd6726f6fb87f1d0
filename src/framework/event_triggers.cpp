/*
 * Passes raises from one channel to another by adding a ComponentListener to the object that is to
 * listen. A data trigger compares the payload with its pairs and raises the channel of the first
 * equal value, while TriggerListener looks at no payload.
 */
#include "framework/event_triggers.h"

#include "engine/core/format.h"

template <class T>
void DataTriggerGeneric<T>::SetupListener(SceneObject& listener_parent) {
    auto& listener = listener_parent.Add<ComponentListener>();
    listener.Setup(Format("data_trigger_{0}", &listener_parent));
    listener.Add(_event_to_listen_for, this, &DataTriggerGeneric::HandleEventReceived);
}

template <class T>
void DataTriggerGeneric<T>::HandleEventReceived(const Payload& value) {
    const T* heard = value.As<T>();
    if (!heard)
        return;
    for (const GameEventTriggerPair<T>& pair : _event_to_fire_trigger_pairs)
        if (pair.value == *heard) {
            pair.game_event->Raise(name());
            return;
        }
}

// The template's bodies are in this .cpp, so every further T needs its own line here.
template class DataTriggerGeneric<IntIntPair>;

void DataTriggerListener::Created() {
    for (DataTrigger* trigger : _data_triggers)
        trigger->SetupListener(object());
}

void TriggerListener::Started() {
    auto& listener = object().Add<ComponentListener>();
    listener.Setup("trigger");
    listener.Add(_triggers, this, &TriggerListener::Trigger);
}

ASSET_CLASS(DataTrigger);
ASSET_CLASS(DataTriggerIntIntPair);
