// Events for a limited time, which the game's makers schedule on the server: under a category's key, the title data
// hold
//
//     [{"key": "spring", "_start_time": "2026-03-20T00:00:00Z", "_end_time": "2026-03-27T00:00:00Z"}]
#pragma once

#include <string>
#include <vector>

#include "engine/core/date_time.h"
#include "engine/core/payload.h"
#include "engine/scene/component.h"
#include "framework/shared_values.h"

struct TimedEvent {
    std::string key;
    DateTime _start_time, _end_time;

    bool IsActive(DateTime time) const { return time >= _start_time && time < _end_time; }
    void Fields(FieldList& field);
};

class SharedTimedEvent : public Shared<TimedEvent> {};

class TimedEventCategory : public Asset {
public:
    std::string key;
    Action<> OnEventsUpdated;

    const std::vector<TimedEvent>& events() const { return _events; }
    void SetEvents(std::vector<TimedEvent> events);

    void Fields(FieldList& field) override;

private:
    std::vector<TimedEvent> _events;
};

class TitleDataEventManager : public Component {
public:
    std::vector<TimedEventCategory*> _event_categories;

    // A category keeps its events when the data have none for it, or none that can be read.
    void SetTitleData(const Payload& title_data);
};
