/*
 * Connects scene components to event channels. Enabling a listener registers it and disabling
 * unregisters it; in between, channels call OnEventRaised, which invokes the response. The
 * listener for flags may hold a raise back until its other channels agree.
 */
#include "framework/event_listeners.h"

#include "engine/core/format.h"
#include "engine/core/log.h"

template <class T>
void ChannelListener<T>::Enabled() {
    if (Events.empty() && !Event) {
        Log::Warning(name() + " Null event", this);
        return;
    }
    // The single channel counts only while the list is empty; otherwise it is ignored.
    if (Events.empty())
        Event->RegisterListener(this);
    for (Channel* channel : Events) {
        if (channel) {
            channel->RegisterListener(this);
            Registered(*channel);
            continue;
        }
        Log::Warning(name() + " Null event", this);
        if (StopsAtMissingChannel())
            return;
    }
    if (Response.empty())
        Log::Message(name() + " GameEventListener has no response on " + object().name(), this);
}

template <class T>
void ChannelListener<T>::UnregisterListeners() {
    if (Events.empty() && Event)
        Event->UnregisterListener(this);
    else if (Events.empty())
        Log::Warning(name() + " Null event", this);
    for (Channel* channel : Events) {
        if (channel) {
            channel->UnregisterListener(this);
            continue;
        }
        Log::Warning(name() + " Null event", this);
        // Stops at the same gap as Enabled does, so both cover the same channels.
        if (StopsAtMissingChannel())
            return;
    }
}

template <class T>
void ChannelListener<T>::OnEventRaised(Channel& game_event, const T& my_object) {
    if (_debugging_on)
        Log::Message("[GameEventListener] On " + name() + " Raising: " + game_event.name() + " and invoking " +
                         Response.FirstWiredName(),
                     this);
    Response.Invoke(my_object);
}

template class ChannelListener<bool>;
template class ChannelListener<Payload>;
template class ChannelListener<std::string>;

void GameEventListener::Registered(Channel& game_event) {
    // Starts at false on each enabling, so every channel must raise true again before a combined
    // response.
    Triggered[&game_event] = false;
}

void GameEventListener::OnEventRaised(Channel& game_event, const bool& started) {
    if (_debugging_on)
        Log::Message(Format("[GameEventListener] On {0} Raising: {1} with started {2} and invoking {3}", name(),
                            game_event.name(), started, Response.FirstWiredName()),
                     this);
    if (!IgnoreLogicalEvents && _LogicalOREvents && !started)
        return;
    if (!IgnoreLogicalEvents && !_LogicalOREvents && !Events.empty()) {
        // With channels A and B, true from A alone does nothing, true from B then responds, and a
        // later false from A stays silent until A raises true again.
        Triggered[&game_event] = started;
        for (auto& [channel, latest] : Triggered)
            if (!latest)
                return;
    }
    // Only combined channels and the OR mode hold back false; a lone channel outside that mode
    // passes it on.
    Response.Invoke(started);
}

void ComponentListener::Setup(const std::string& name_append) {
    // A second call keeps the first child object with its listeners, and its name is ignored.
    if (_listener)
        return;
    _listener = SceneObject::New(name_append.empty() ? "Listener" : "Listener_" + name_append, &object());
}
