// Relays between channels, which designers set up without code: what is heard on one channel raises another.
#pragma once

#include "framework/event_listeners.h"
#include "framework/value_types.h"

class DataTrigger : public Asset {
public:
    // From now on it listens, for as long as the object lives.
    virtual void SetupListener(SceneObject& listener_parent) = 0;
};

template <class T>
struct GameEventTriggerPair {
    GameEvent* game_event = nullptr;
    T value{};

    void Fields(FieldList& field) {
        field("game_event", game_event);
        field("value", value);
    }
};

// Raises the channel that stands beside the value it hears; of several, the first. Payloads of other kinds are nothing
// to it.
template <class T>
class DataTriggerGeneric : public DataTrigger {
public:
    GameEventData* _event_to_listen_for = nullptr;
    std::vector<GameEventTriggerPair<T>> _event_to_fire_trigger_pairs;

    void SetupListener(SceneObject& listener_parent) override;
    void HandleEventReceived(const Payload& value);

    void Fields(FieldList& field) override {
        field("_event_to_listen_for", _event_to_listen_for);
        field("_event_to_fire_trigger_pairs", _event_to_fire_trigger_pairs);
    }
};

class DataTriggerIntIntPair : public DataTriggerGeneric<IntIntPair> {};

// Sets data triggers up on its object.
// In no scene: the game uses When.
class DataTriggerListener : public Component {
public:
    std::vector<DataTrigger*> _data_triggers;

protected:
    void Created() override;
};

// Any raise of one of several channels raises another.
// In no scene: the game uses When.
class TriggerListener : public Component {
public:
    std::vector<GameEvent*> _triggers;
    GameEvent* _event_to_send = nullptr;
    NEEDS(_event_to_send);

    void Trigger() { _event_to_send->Raise(name()); }

protected:
    void Started() override;
};
