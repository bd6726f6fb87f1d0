// Event channels: how the garden's features talk to one another without knowing each other. Whoever has news raises a
// channel; listeners in the scenes pass it on to their responses.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/action.h"
#include "engine/core/payload.h"
#include "engine/core/ref_list.h"
#include "engine/data/asset.h"

class GameEventDataListener;
class GameEventListener;
class GameEventStringListener;
class SceneObject;
template <class T>
class ChannelListener;

// While an object holds a channel's name here, the channel reaches only listeners on such objects.
class ExclusiveGameEventChannel : public Asset {
public:
    void Add(const std::string& game_event_name, SceneObject* scene_object);
    void Remove(const std::string& game_event_name, SceneObject* scene_object);
    bool IsActive(const std::string& key) const;
    bool Contains(const std::string& game_event_name, SceneObject* scene_object) const;
    void Reset();

private:
    std::map<std::string, std::vector<Ref<SceneObject>>> _exclusive_scene_objects;
};

// Every channel that is raised, before anybody hears it, and again when nobody does. For tests.
inline Action<const Asset&> channel_raised, channel_unheard;

// What the three kinds share: T is what a raise carries.
template <class T>
class EventChannel : public Asset {
public:
    using Carried = T;
    using Listener = ChannelListener<T>;

    RefList<Listener> listeners;  // in the order in which they registered
    bool _debugging_on = false;
    ExclusiveGameEventChannel* _exclusive_game_event_channel = nullptr;

    // Listeners do this when they are enabled and disabled. One that registers twice hears everything twice.
    void RegisterListener(Listener* listener);
    void UnregisterListener(Listener* listener);

    void Fields(FieldList& field) override;

protected:
    // Whoever registered last hears it first. It reaches those that had registered when it began and still exist.
    void Deliver(const std::string& sender, const T& value);
    virtual void LogDelivery(const std::string& sender, const T& value, const Listener& listener) = 0;
    virtual void LogLostListener(const std::string&) {}
    // Name, whether exclusivity counts, whether anybody holds the name, and whether this listener is left out for it.
    void LogExclusivity(const char* text, const Listener& listener) const;

private:
    void CleanListeners();
    void ResetExclusivity() { _use_exclusivity = _exclusive_game_event_channel != nullptr; }

    bool _use_exclusivity = false;
};

extern template class EventChannel<bool>;
extern template class EventChannel<Payload>;
extern template class EventChannel<std::string>;

class GameEvent : public EventChannel<bool> {
public:
    using OwnListener = GameEventListener;

    // The name is the sender's, and only shows in the log.
    void Raise(const std::string& name, bool started = true) { Deliver(name, started); }

private:
    void LogDelivery(const std::string& sender, const bool& started, const Listener& listener) override;
};

class GameEventData : public EventChannel<Payload> {
public:
    using OwnListener = GameEventDataListener;

    void Raise(const std::string& name, const Payload& my_object) { Deliver(name, my_object); }

private:
    void LogDelivery(const std::string& sender, const Payload& my_object, const Listener& listener) override;
    void LogLostListener(const std::string& sender) override;
};

class GameEventString : public EventChannel<std::string> {
public:
    using OwnListener = GameEventStringListener;

    void Raise(const std::string& name, const std::string& my_string) { Deliver(name, my_string); }

private:
    void LogDelivery(const std::string& sender, const std::string& my_string, const Listener& listener) override;
};
