/*
 * Sends named events to platform.analytics as far as the player's consent and the state of the
 * service allow. HandleInitialization stores the answer and starts the readiness check;
 * HandleChecked then opens the way and sends what has been queued. The LogEvent overloads end in
 * the one that takes a TextMap, which drops, sends or queues by _may_collect and _setup.
 */
#include "services/analytics/analytics_service.h"

#include "engine/platform/analytics.h"
#include "engine/platform/platform.h"
#include "persistence/save_containers.h"
#include "services/consent.h"

void AnalyticsServiceManager::HandleInitialization() {
    const bool may_collect = IsAllowed(*_user_data_persistent_container->data, ConsentKeys::kAnalytics);
    const bool has_changed = std::exchange(_may_collect, may_collect) != may_collect;
    if (!may_collect)
        _analytics_events.clear();
    // Before the setup, HandleChecked passes the answer on itself, so only a later change is sent
    // from here.
    if (_setup && has_changed)
        platform.analytics->SetCollection(may_collect);
    if (!_setup && !std::exchange(_is_checking, true))
        platform.analytics->CheckReady({this, &AnalyticsServiceManager::HandleChecked});
}

void AnalyticsServiceManager::HandleChecked(bool is_ready) {
    _is_checking = false;
    // The queue stays, and the next HandleInitialization can check again.
    if (!is_ready)
        return;
    platform.analytics->SetCollection(*_may_collect);
    // Set before the loop, or LogEvent would put each event back into the queue.
    _setup = true;
    for (const QueuedAnalyticsEvent& event : std::exchange(_analytics_events, {}))
        LogEvent(event);
}

void AnalyticsServiceManager::LogEvent(const std::string& event_name, const TextMap& parameters) {
    // An answer not yet given isn't equal to false, so those events go on to the queue.
    if (_may_collect == false)
        return;
    if (_setup)
        platform.analytics->LogEvent(event_name, parameters);
    else
        _analytics_events.push_back({event_name, parameters});
}

void AnalyticsServiceManager::LogEvent(const std::string& event_name, const std::string& parameter_name) {
    LogEvent(event_name, TextMap{{parameter_name, "success"}});
}

void AnalyticsServiceManager::LogEvent(const std::string& event_name, const std::string& world,
                                       const std::string& level, const std::string& prestige) {
    LogEvent(event_name, StandardParameters(world, level, prestige));
}

void AnalyticsServiceManager::LogDialogueEvent(const std::string& dialogue) {
    if (_setup)
        LogEvent("npc_dialogue_data", dialogue);
}

TextMap AnalyticsServiceManager::StandardParameters(const std::string& world, const std::string& level,
                                                    const std::string& prestige) {
    return {{Analytics::kLocation, world}, {Analytics::kLevel, level}, {Analytics::kIndex, prestige}};
}
