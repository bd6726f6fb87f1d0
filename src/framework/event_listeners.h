// Listeners: scene components that hear event channels while they are enabled, and pass each raise to a response.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/core/action.h"
#include "engine/scene/scene_object.h"
#include "framework/event_channels.h"

using ResponseEventBool = Event<const bool&>;
using ResponseEventString = Event<const std::string&>;
using ResponseEventObject = Event<const Payload&>;

// What the three kinds share. A listener hears all `Events`, or `Event` where there are none.
template <class T>
class ChannelListener : public Component {
public:
    using Channel = EventChannel<T>;

    Channel* Event = nullptr;
    std::vector<Channel*> Events;
    ::Event<const T&> Response;
    bool _debugging_on = false;

    virtual void OnEventRaised(Channel& game_event, const T& my_object);
    // It stays registered where it was, and passes what it hears there to the new action.
    template <class Function>
    void UpdateComponent(Channel* new_event, Function new_action) {
        Event = new_event;
        Response = {};
        Response.Add(std::move(new_action));
    }
    void UnregisterListeners();

protected:
    void Enabled() override;
    void Disabled() override { UnregisterListeners(); }

    virtual void Registered(Channel&) {}
    // Whether one missing channel in the list makes it deaf to all that come behind it.
    virtual bool StopsAtMissingChannel() const { return false; }
};

extern template class ChannelListener<bool>;
extern template class ChannelListener<Payload>;
extern template class ChannelListener<std::string>;

class GameEventDataListener : public ChannelListener<Payload> {};
class GameEventStringListener : public ChannelListener<std::string> {};

// Can also combine several channels. Of the three modes below the first that is on counts; with none on, several
// channels respond only while the latest raise of each was with true.
class GameEventListener : public ChannelListener<bool> {
public:
    bool IgnoreLogicalEvents = false;  // every raise of every channel, with its flag
    bool _LogicalOREvents = false;     // every raise with true

    void OnEventRaised(Channel& game_event, const bool& started) override;

private:
    void Registered(Channel& game_event) override;
    bool StopsAtMissingChannel() const override { return true; }

    std::unordered_map<Channel*, bool> Triggered;  // the latest flag of each since the listener was enabled
};

// Adds a listener with one response to an object. An awake object would enable it before it has its channel: wake the
// object afterwards. The action is whatever a Callback is made of.
template <class Channel, class... Action>
auto& CreateComponent(SceneObject& parent, Channel* new_event, Action&&... new_action) {
    auto& listener = parent.Add<typename Channel::OwnListener>();
    listener.Event = new_event;
    listener.Response.Add(std::forward<Action>(new_action)...);
    return listener;
}
template <class Channel, class... Action>
auto& CreateComponent(SceneObject& parent, const std::vector<Channel*>& new_events, Action&&... new_action) {
    auto& listener = CreateComponent(parent, static_cast<Channel*>(nullptr), std::forward<Action>(new_action)...);
    listener.Events.assign(new_events.begin(), new_events.end());
    return listener;
}

// For components that listen from code. Their listeners sit on a child object of their own, and go with them.
class ComponentListener : public Component {
public:
    // Once, before the first Add. The name tells the child objects apart.
    void Setup(const std::string& name_append);

    // The action takes what the channel carries, or nothing. A list of plain channels passes every raise of each.
    template <class Channel, class... Action>
    void Add(Channel* game_event, Action&&... action) {
        _listener->SetActive(false);
        CreateComponent(*_listener, game_event, std::forward<Action>(action)...);
        _listener->SetActive(true);
    }
    template <class... Action>
    void Add(const std::vector<GameEvent*>& game_events, Action&&... action) {
        _listener->SetActive(false);
        CreateComponent(*_listener, game_events, std::forward<Action>(action)...).IgnoreLogicalEvents = true;
        _listener->SetActive(true);
    }

protected:
    void Destroyed() override { Destroy(_listener.get()); }

private:
    Ref<SceneObject> _listener;
};
