/*
 * Requests the news, turns the answer into entries and shares them with whoever listens.
 * TitleNewsManager raises an event to ask for news and starts a timer; the answer arrives
 * separately in ReceiveTitleNews, which stops the timer, notes time and app version in the save,
 * and passes the parsed entries to SharedTitleNewsData. That shared object holds the entries and
 * the request state and tells its listeners of changes. Setup has to run for update requests from
 * elsewhere to reach the manager.
 */
#include "services/notices/title_news.h"

#include "engine/device/facts.h"
#include "engine/platform/backend.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "persistence/save_containers.h"

namespace {

constexpr const char *kLastReceived = "title_news_last_received", *kVersionThen = "title_news_version";
constexpr size_t kLongestNews = 20'000;  // bytes
constexpr size_t kQuotedInLog = 200;

// Gives nothing for an item that is too long or can't be read, so that one bad item costs only
// itself and not the whole list. Title and body are measured together, before any parsing.
std::optional<TitleNewsEntry> ParseNews(const NewsItem& item) {
    try {
        if (item.title.size() + item.body.size() > kLongestNews)
            throw JsonError("Too long a text");
        const auto members = Json::Read<std::optional<TextMap>>(item.body);
        if (!members)
            throw JsonError("No record");
        // A missing member gets a stand-by value: without "content", the raw body is shown as it
        // came.
        auto member = [&](const char* name, const std::string& otherwise) {
            const std::string* text = members->Find(name);
            return text ? *text : otherwise;
        };
        return TitleNewsEntry{.json = item.body,
                              .news_id = item.id,
                              .timestamp = item.time,
                              .title = item.title,
                              .category = member("category", "uncategorized"),
                              .version = VersionNumberExtensions::GetSemanticVersion(member("version", "0.0.0")),
                              .content = member("content", item.body)};
    } catch (const JsonError& error) {
        Log::Warning(Format("{0} when trying to parse {1}", error.what(), item.body.substr(0, kQuotedInLog)));
        return std::nullopt;
    }
}

}  // namespace

void SharedTitleNewsData::SetRequestState(RequestState state) {
    // Setting the state it already has tells nobody, so a second request during a running one
    // causes no further notice.
    if (std::exchange(_value.request_state, state) == state)
        return;
    OnRequestStateChanged.Run(state);
    OnValueChanged.Run();
}

void SharedTitleNewsData::SetTitleNewsEntries(std::vector<TitleNewsEntry> entries) {
    _value.title_news_entries = std::move(entries);
    OnTitleNewsEntriesChanged.Run(_value);
    OnValueChanged.Run();
}

void SharedTitleNewsData::ResetUnconditional() {
    Shared::ResetUnconditional();
    OnRequestStateChanged.Clear();
    OnTitleNewsEntriesChanged.Clear();
    OnUpdateRequested.Clear();
}

void TitleNewsManager::Setup() {
    // The news outlast a world, but the wait for them doesn't.
    if (_title_news_data->Value().request_state == RequestState::Requested)
        _title_news_data->SetRequestState(RequestState::NotRequested);
    _title_news_data->OnUpdateRequested.AddOnce(this, &TitleNewsManager::RequestTitleNews);
    RequestTitleNews(false);
}

bool TitleNewsManager::ShouldCheckForNews() const {
    const UserDataPersistent& saved = *_user_data_persistent->data;
    const TimeSpan since = Clock::UtcNow() - saved.dates.Get(kLastReceived, DateTime::kMin);
    // If the last news came at 10:00 and the clock now says 08:00, the span is -2 hours; without
    // this check nothing would be fetched until 16:00 by that clock.
    const bool clock_was_set_back = since.ticks < 0;
    return clock_was_set_back || since.TotalHours() >= double(_delay_between_checks_in_hours) ||
           VersionNumberExtensions::IsVersionNewer(Facts::Get().app_version, saved.strings.Get(kVersionThen, "0.0.0"));
}

void TitleNewsManager::RequestTitleNews(bool bypass_checks) {
    if (!bypass_checks && !ShouldCheckForNews())
        return;
    // Set ahead of the state, so that whoever hears of Requested can already see whether the
    // player asked.
    _title_news_data->_value.forced_refresh = bypass_checks;
    _get_title_news->Raise(name());
    _title_news_data->SetRequestState(RequestState::Requested);
    // The timer of an earlier request must not time out this one.
    _waiting.Stop();
    _waiting = RoutineHelpers::DoAfterDelay(this, _delay_between_refresh_attempts,
                                            [this] { _title_news_data->SetRequestState(RequestState::TimedOut); });
}

void TitleNewsManager::ReceiveTitleNews(const Payload& news) {
    const auto* items = news.As<std::vector<NewsItem>>();
    // A payload of another type changes nothing, and the timer runs on. The request state isn't
    // looked at, so an answer after the timeout still counts.
    if (!items)
        return;
    _waiting.Stop();
    _toggle_title_news_button->Raise(name(), !items->empty());
    _user_data_persistent->data->dates.Set(kLastReceived, Clock::UtcNow());
    _user_data_persistent->data->strings.Set(kVersionThen, Facts::Get().app_version);

    std::vector<TitleNewsEntry> entries;
    for (const NewsItem& item : *items)
        if (auto entry = ParseNews(item))
            entries.push_back(std::move(*entry));
    // The entries go in before the state changes, so listeners to Received find them in place.
    _title_news_data->SetTitleNewsEntries(std::move(entries));
    _title_news_data->SetRequestState(RequestState::Received);
}

ASSET_CLASS(SharedTitleNewsData);
