// The way to the analytics service. Events wait here until the player has had his say and the service is ready.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/platform/service.h"
#include "framework/singleton.h"

class UserDataPersistentContainer;

struct QueuedAnalyticsEvent {
    std::string event_name;
    TextMap parameters;
};

class AnalyticsServiceManager : public Singleton<AnalyticsServiceManager> {
public:
    UserDataPersistentContainer* _user_data_persistent_container = nullptr;
    NEEDS(_user_data_persistent_container);

    // Whether the service is ready.
    bool setup() const { return _setup; }

    // Whenever the player's answer is known, and may be another than before. A refusal drops all that waits.
    void HandleInitialization();

    void LogEvent(const std::string& event_name, const TextMap& parameters);
    void LogEvent(const QueuedAnalyticsEvent& event) { LogEvent(event.event_name, event.parameters); }
    // With this one parameter, which says "success".
    void LogEvent(const std::string& event_name, const std::string& parameter_name);
    void LogEvent(const std::string& event_name, const std::string& world, const std::string& level,
                  const std::string& prestige);
    // It doesn't wait for the service.
    void LogDialogueEvent(const std::string& dialogue);

    static TextMap StandardParameters(const std::string& world, const std::string& level, const std::string& prestige);

private:
    void HandleChecked(bool is_ready);

    std::optional<bool> _may_collect;  // none before the answer
    bool _is_checking = false;
    bool _setup = false;
    std::vector<QueuedAnalyticsEvent> _analytics_events;
};
