/*
 * Fills the event categories from the server's title data. SetTitleData looks up each category's
 * key among the texts, parses the list found there and hands it to SetEvents, which replaces the
 * old list and tells the listeners.
 */
#include "services/timed_events.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/json.h"
#include "engine/platform/service.h"

namespace {

constexpr size_t kLongestEventList = 100'000;  // bytes

}  // namespace

void TimedEvent::Fields(FieldList& field) {
    field("key", key);
    field("_start_time", _start_time);
    field("_end_time", _end_time);
}

void TimedEventCategory::SetEvents(std::vector<TimedEvent> events) {
    _events = std::move(events);
    OnEventsUpdated.Run();
}

void TimedEventCategory::Fields(FieldList& field) {
    field("key", key);
    field("_events", _events);
}

void TitleDataEventManager::SetTitleData(const Payload& title_data) {
    const TextMap* texts = title_data.As<TextMap>();
    if (!texts)
        return;
    for (TimedEventCategory* category : _event_categories) {
        const std::string* text = texts->Find(category->key);
        // A category without a text keeps the events it has.
        if (!text)
            continue;
        try {
            if (text->size() > kLongestEventList)
                throw JsonError("too long a list");
            // Parsing finishes before SetEvents is called, so an unreadable list leaves the old
            // events in place, and the loop goes on to the next category.
            category->SetEvents(Json::Read<std::vector<TimedEvent>>(*text));
        } catch (const JsonError& error) {
            Log::Warning(Format("The events of {0} can't be read: {1}", category->key, error.what()), this);
        }
    }
}

ASSET_CLASS(SharedTimedEvent);
ASSET_CLASS(TimedEventCategory);
