/*
 * Counts game events and decides which of them are sent to analytics. AnalyticsManager ties each
 * event to up to three channels; what a channel carries selects the Count overload, which forms
 * the name. CountAs then raises the count and asks the event's rules, the EventType assets, which
 * send or stay silent. Counts come from the world's save in Load and go back in Save; whatever is
 * raised earlier waits until Load has run.
 */
#include "services/analytics/analytics_events.h"

#include "engine/core/rounding.h"
#include "framework/event_listeners.h"
#include "persistence/save_containers.h"
#include "services/analytics/analytics_service.h"
#include "worlds/worlds.h"

namespace {

const std::string kMax = "_max";

void Send(const std::string& event_name, const TextMap& parameters) {
    // Without a service the event is dropped, but its count has already gone up.
    if (auto* service = AnalyticsServiceManager::Instance())
        service->LogEvent(event_name, parameters);
}

}  // namespace

// --- Events

void AnalyticsEvent::Load(int prestiges, int count) {
    num_prestiges = prestiges;
    count_of_event = count;
}

void AnalyticsEvent::Count(bool flag, const TextMap& parameters) {
    // A false flag isn't even counted, unless the event ignores the flag.
    if (flag || ignore_game_event_boolean)
        CountAs(event_name, parameters);
}

void AnalyticsEvent::Count(const std::string& text, const TextMap& parameters) {
    parameter_name = ignore_string_parameter ? "" : text;
    // An event "buy" with the text "rose" is sent as "buy_rose", with an empty or ignored text as
    // "buy". The count belongs to the event, so different texts raise the same one.
    CountAs(parameter_name.empty() ? event_name : event_name + "_" + parameter_name, parameters);
}

void AnalyticsEvent::Count(const Payload& payload, const TextMap& parameters) {
    const auto* told = payload.As<Parameters>();
    if (told)
        parameter_name = told->parameters;
    // Only name_modifier enters the name; the parameters are kept in parameter_name. A payload of
    // another type is counted under the plain name.
    CountAs(told ? event_name + "_" + told->name_modifier : event_name, parameters);
}

void AnalyticsEvent::CountAs(const std::string& name_to_send, const TextMap& parameters) {
    // The sum is formed as a double, so the addition can't overflow an int. It comes before the
    // rules, which therefore see 1 for the first event.
    count_of_event = ToInt(count_of_event + 1.0);
    for (EventType* type : _types)
        type->LogEvent(*this, name_to_send, parameters);
}

void AnalyticsEvent::Fields(FieldList& field) {
    field("event_name", event_name);
    // A channel may be absent; Listen skips those that are null.
    field.Optional("event_to_listen_for", event_to_listen_for);
    field.Optional("event_string_to_listen_for", event_string_to_listen_for);
    field.Optional("event_data_to_listen_for", event_data_to_listen_for);
    field("_types", _types);
    field("thresholds_to_fire_at", thresholds_to_fire_at);
    field("ignore_game_event_boolean", ignore_game_event_boolean);
    field("ignore_string_parameter", ignore_string_parameter);
}

// --- Rules

bool EventType::IsRestricted(const AnalyticsEvent& event) const {
    // The limit itself still passes: with 2, events go out at prestiges 0 to 2 and stop at 3. The
    // number is the one that Load read.
    return _is_prestige_restricted && _ignore_after_prestige < event.num_prestiges;
}

void EventType::Fields(FieldList& field) {
    field("_is_prestige_restricted", _is_prestige_restricted);
    field("_ignore_after_prestige", _ignore_after_prestige);
}

void FireEveryIncrement::LogEvent(const AnalyticsEvent& event, const std::string& name_to_send,
                                  const TextMap& parameters) {
    if (!IsRestricted(event))
        Send(name_to_send, parameters);
}

void FireEveryIncrement::Fields(FieldList& field) {
    EventType::Fields(field);
    field("use_separate_events", use_separate_events);
    field("append_parameter", append_parameter);
}

void FireAtThresholds::LogEvent(const AnalyticsEvent& event, const std::string& name_to_send,
                                const TextMap& parameters) {
    if (IsRestricted(event))
        return;
    const std::vector<int>& thresholds = event.thresholds_to_fire_at;
    // With thresholds 1, 5 and 10, the counts 1, 5 and 10 send the plain name, and from 11 on
    // every count sends the "_max" name if that is switched on. The order of the list doesn't
    // matter. An empty list counts as passed, so then every event is a "_max" one.
    if (std::ranges::count(thresholds, event.count_of_event) > 0)
        Send(name_to_send, parameters);
    if (fire_max_event && std::ranges::all_of(thresholds, [&](int at) { return at < event.count_of_event; }))
        Send(name_to_send + kMax, parameters);
}

void FireAtThresholds::Fields(FieldList& field) {
    EventType::Fields(field);
    field("fire_max_event", fire_max_event);
}

void FireBeforeThreshold::LogEvent(const AnalyticsEvent& event, const std::string& name_to_send,
                                   const TextMap& parameters) {
    if (IsRestricted(event))
        return;
    if (event.thresholds_to_fire_at.empty())
        Log::Warning(Format("{0} Event {1} has no thresholds to fire at, returning", name(), name_to_send), this);
    else if (event.count_of_event < event.thresholds_to_fire_at.front())
        Send(name_to_send, parameters);
    else if (fire_max_event)
        Send(name_to_send + kMax, parameters);
}

void FireBeforeThreshold::Fields(FieldList& field) {
    EventType::Fields(field);
    field("fire_max_event", fire_max_event);
}

// --- In a world

void AnalyticsManager::Started() {
    _listener = object().Get<ComponentListener>();
    if (!_listener)
        return Log::Warning(name() + " Listener not loaded, returning", this);
    _listener->Setup("analytics");
    for (AnalyticsEvent* event : _analytics_events) {
        // An event with several channels is counted once for each of them that is raised.
        Listen(event, event->event_to_listen_for);
        Listen(event, event->event_string_to_listen_for);
        Listen(event, event->event_data_to_listen_for);
    }
}

template <class Channel>
void AnalyticsManager::Listen(AnalyticsEvent* event, Channel* channel) {
    if (!channel)
        return;
    // Load overwrites the counts, so anything counted before it would be lost; such events are
    // queued instead. The queued function holds a copy of what was carried, as the reference may
    // not outlast the raise, and asks for the parameters only when it runs.
    _listener->Add(channel, this, [this, event](const typename Channel::Carried& carried) {
        if (_is_loaded)
            event->Count(carried, parameters());
        else
            _raised_before_load.push_back([this, event, carried] { event->Count(carried, parameters()); });
    });
}

void AnalyticsManager::HandleAppLoaded() {
    _data_world->data->IsLoaded({this, &AnalyticsManager::Load});
}

void AnalyticsManager::Load() {
    const UserDataWorld& world = *_data_world->data;
    for (AnalyticsEvent* event : _analytics_events)
        event->Load(world.ints.Get("prestige"), world.analytics.Get(event->event_name));
    _standard_parameters =
        AnalyticsServiceManager::StandardParameters(_world_container->Value()->analytics_key, "main", "none");
    // The flag is set after counts and parameters are in place and before the queue runs, so
    // events raised meanwhile are counted directly. The exchange empties the queue first. With 7
    // in the save and two events waiting, they count as 8 and 9.
    _is_loaded = true;
    for (const auto& count : std::exchange(_raised_before_load, {}))
        count();
}

void AnalyticsManager::Save() {
    // Before Load the events don't yet hold this world's counts, and writing them would replace
    // the saved ones.
    if (_is_loaded)
        for (const AnalyticsEvent* event : _analytics_events)
            _data_world->data->analytics.Set(event->event_name, event->count_of_event);
}

const TextMap& AnalyticsManager::parameters() const {
    // Static, because a reference is returned. Until the service is set up, events go out without
    // the standard parameters.
    static const TextMap kNone;
    const auto* service = AnalyticsServiceManager::Instance();
    return service && service->setup() ? _standard_parameters : kNone;
}

ASSET_CLASS(AnalyticsEvent);
ASSET_CLASS(EventType);
ASSET_CLASS(FireEveryIncrement);
ASSET_CLASS(FireAtThresholds);
ASSET_CLASS(FireBeforeThreshold);
