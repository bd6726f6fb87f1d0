// What the game reports is the designer's choice: an event counts the raises of its channels in the present world, and
// its rules decide by that count whether the analytics service hears of it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/data/asset.h"
#include "engine/platform/service.h"
#include "engine/scene/component.h"

class ComponentListener;
class EventType;
class GameEvent;
class GameEventData;
class GameEventString;
class Payload;
class UserDataWorldContainer;
class WorldContainer;

// What a data channel can tell its event.
struct Parameters {
    std::string name_modifier;
    std::string parameters;
};

class AnalyticsEvent : public Asset {
public:
    std::string event_name;  // also the key of its count in the save
    GameEvent* event_to_listen_for = nullptr;
    GameEventString* event_string_to_listen_for = nullptr;
    GameEventData* event_data_to_listen_for = nullptr;
    std::vector<EventType*> _types;
    std::vector<int> thresholds_to_fire_at;
    bool ignore_game_event_boolean = false;  // a raise with false counts too
    bool ignore_string_parameter = false;    // the text doesn't become part of the name

    int count_of_event = 0;
    int num_prestiges = 0;
    std::string parameter_name;  // the last text that came along

    void Load(int prestiges, int count);
    // One for each kind of channel.
    void Count(bool flag, const TextMap& parameters);
    void Count(const std::string& text, const TextMap& parameters);
    void Count(const Payload& payload, const TextMap& parameters);

    void Fields(FieldList& field) override;

private:
    void CountAs(const std::string& name_to_send, const TextMap& parameters);
};

// A rule. The count has risen already when it is asked.
class EventType : public Asset {
public:
    bool _is_prestige_restricted = false;
    int _ignore_after_prestige = 0;

    virtual void LogEvent(const AnalyticsEvent& event, const std::string& name_to_send, const TextMap& parameters) = 0;

    void Fields(FieldList& field) override;

protected:
    bool IsRestricted(const AnalyticsEvent& event) const;
};

class FireEveryIncrement : public EventType {
public:
    bool use_separate_events = false;  // neither has an effect
    bool append_parameter = false;

    void LogEvent(const AnalyticsEvent& event, const std::string& name_to_send, const TextMap& parameters) override;
    void Fields(FieldList& field) override;
};

class FireAtThresholds : public EventType {
public:
    bool fire_max_event = false;  // beyond the highest, each raise is sent with "_max"

    void LogEvent(const AnalyticsEvent& event, const std::string& name_to_send, const TextMap& parameters) override;
    void Fields(FieldList& field) override;
};

// While the count is below the first one.
class FireBeforeThreshold : public EventType {
public:
    bool fire_max_event = false;  // from there on, each raise is sent with "_max"

    void LogEvent(const AnalyticsEvent& event, const std::string& name_to_send, const TextMap& parameters) override;
    void Fields(FieldList& field) override;
};

// Each world has its own, which listens for the events and keeps their counts in that world's save.
class AnalyticsManager : public Component {
public:
    std::vector<AnalyticsEvent*> _analytics_events;
    UserDataWorldContainer* _data_world = nullptr;
    WorldContainer* _world_container = nullptr;
    NEEDS(_data_world, _world_container);

    // It listens before the others start: a new day of play is told that early.
    static constexpr Places kPlaces{.started = -100};

    void HandleAppLoaded();
    void Save();

protected:
    void Started() override;

private:
    template <class Channel>
    void Listen(AnalyticsEvent* event, Channel* channel);
    void Load();
    const TextMap& parameters() const;

    Ref<ComponentListener> _listener;
    bool _is_loaded = false;
    std::vector<std::function<void()>> _raised_before_load;
    TextMap _standard_parameters;
};
