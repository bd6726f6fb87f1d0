/*
 * Carries each raise from a channel to its registered listeners. Raise, in the concrete channels,
 * ends in Deliver, which drops listeners that are gone, walks a copy of the rest from the newest
 * to the oldest and calls OnEventRaised on each. An exclusive channel, if set, holds objects under
 * channel names and so narrows who is reached. The three concrete kinds differ in what they carry
 * and log.
 */
#include "framework/event_channels.h"

#include <algorithm>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "framework/event_listeners.h"

void ExclusiveGameEventChannel::Add(const std::string& game_event_name, SceneObject* scene_object) {
    // Duplicates are kept, so an object added twice needs two calls of Remove.
    _exclusive_scene_objects[game_event_name].push_back(scene_object);
}

void ExclusiveGameEventChannel::Reset() {
    _exclusive_scene_objects.clear();
}

void ExclusiveGameEventChannel::Remove(const std::string& game_event_name, SceneObject* scene_object) {
    auto found = _exclusive_scene_objects.find(game_event_name);
    if (found == _exclusive_scene_objects.end())
        return;
    auto& objects = found->second;
    if (auto object = std::find(objects.begin(), objects.end(), scene_object); object != objects.end())
        objects.erase(object);
}

bool ExclusiveGameEventChannel::IsActive(const std::string& key) const {
    auto found = _exclusive_scene_objects.find(key);
    // Remove can leave an empty list under a name, so finding the name is not enough.
    return found != _exclusive_scene_objects.end() && !found->second.empty();
}

bool ExclusiveGameEventChannel::Contains(const std::string& game_event_name, SceneObject* scene_object) const {
    auto found = _exclusive_scene_objects.find(game_event_name);
    return found != _exclusive_scene_objects.end() &&
           std::find(found->second.begin(), found->second.end(), scene_object) != found->second.end();
}

template <class T>
void EventChannel<T>::Fields(FieldList& field) {
    field("_debugging_on", _debugging_on);
    field.Optional("_exclusive_game_event_channel", _exclusive_game_event_channel);
}

template <class T>
void EventChannel<T>::RegisterListener(Listener* listener) {
    if (!listener) {
        Log::Warning(name() + " Tried to add null listener", this);
        return;
    }
    listeners.Add(*listener);
    // Whether exclusivity counts is settled here, not at each raise: an exclusive channel set
    // later takes effect only with the next registration.
    ResetExclusivity();
}

template <class T>
void EventChannel<T>::UnregisterListener(Listener* listener) {
    listeners.Remove(listener);
}

template <class T>
void EventChannel<T>::Deliver(const std::string& sender, const T& value) {
    channel_raised(*this);
    CleanListeners();
    if (listeners.empty())
        channel_unheard(*this);
    // A response may register or unregister listeners, so the walk needs its own copy. One that is
    // unregistered during the walk but still exists is called all the same.
    const auto snapshot = listeners.all();
    // The test comes before the decrement, so the unsigned index ends cleanly: a size of 3 visits
    // 2, 1 and 0.
    for (size_t i = snapshot.size(); i-- > 0;) {
        Listener* listener = snapshot[i];
        // Those gone earlier were dropped above, so this one was destroyed by a response during
        // this raise.
        if (!listener) {
            LogLostListener(sender);
            continue;
        }
        // Logged before the exclusivity check, so an entry does not prove that the listener was
        // called.
        if (_debugging_on)
            LogDelivery(sender, value, *listener);
        // Asked anew for each listener, so a response that adds or removes a holder changes who
        // else hears this same raise.
        if (_use_exclusivity && _exclusive_game_event_channel->IsActive(name()) &&
            !_exclusive_game_event_channel->Contains(name(), &listener->object()))
            continue;
        listener->OnEventRaised(*this, value);
    }
}

template <class T>
void EventChannel<T>::LogExclusivity(const char* text, const Listener& listener) const {
    if (_exclusive_game_event_channel)
        Log::Message(Format(text, name(), _use_exclusivity, _exclusive_game_event_channel->IsActive(name()),
                            !_exclusive_game_event_channel->Contains(name(), &listener.object())),
                     this);
}

template <class T>
void EventChannel<T>::CleanListeners() {
    listeners.DropGone();
}

// The template bodies live in this source file, so a channel that carries another type needs its
// own line here.
template class EventChannel<bool>;
template class EventChannel<Payload>;
template class EventChannel<std::string>;

void GameEvent::LogDelivery(const std::string& sender, const bool& started, const Listener& listener) {
    Log::Message(
        Format("[GameEvent] Raising: {0} from {1} with started {2} for {3}", name(), sender, started, listener.name()),
        this);
    LogExclusivity("[GameEvent] Raising: {0} {1} {2} {3}", listener);
}

void GameEventData::LogDelivery(const std::string& sender, const Payload&, const Listener& listener) {
    Log::Message("[GameEventData] Raising: " + name() + " from " + sender + " for " + listener.name(), this);
    LogExclusivity("[GameEventData] Raising: {0} {1} {2} {3}", listener);
}

void GameEventData::LogLostListener(const std::string& sender) {
    Log::Warning(sender + " null", this);
}

void GameEventString::LogDelivery(const std::string& sender, const std::string&, const Listener& listener) {
    Log::Message("[GameEvent] Raising: " + name() + " from " + sender + " for " + listener.name(), this);
}

ASSET_CLASS(ExclusiveGameEventChannel);
ASSET_CLASS(GameEvent);
ASSET_CLASS(GameEventData);
ASSET_CLASS(GameEventString);
