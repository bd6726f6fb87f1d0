// The news that the game's makers publish on the server. The body of each is a record of texts:
//
//     {"category": "update_notes", "version": "1.4.2", "content": "Tulips now …"}
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/date_time.h"
#include "engine/core/payload.h"
#include "engine/scene/routine.h"
#include "framework/shared_values.h"
#include "services/notices/versions.h"

class GameEvent;
class UserDataPersistentContainer;

enum class RequestState { NotRequested, Requested, TimedOut, Received };

struct TitleNewsEntry {
    std::string json;
    std::string news_id;
    DateTime timestamp;
    std::string title;
    std::string category;
    SemanticVersion version;
    std::string content;
};

struct TitleNewsData {
    std::vector<TitleNewsEntry> title_news_entries;  // the newest first
    RequestState request_state = RequestState::NotRequested;
    bool forced_refresh = false;  // the player himself has asked

    const TitleNewsEntry* newest() const { return title_news_entries.empty() ? nullptr : &title_news_entries.front(); }
};
template <>
inline constexpr bool kIsInFiles<TitleNewsData> = false;

class SharedTitleNewsData : public Shared<TitleNewsData> {
public:
    Action<RequestState> OnRequestStateChanged;
    Action<const TitleNewsData&> OnTitleNewsEntriesChanged;
    Action<bool> OnUpdateRequested;  // whether to bypass the checks

    void SetRequestState(RequestState state);
    void SetTitleNewsEntries(std::vector<TitleNewsEntry> entries);
    void RequestUpdatedData(bool bypass_checks) { OnUpdateRequested.Run(bypass_checks); }

    void ResetUnconditional() override;
};

// Fetches them every few hours, and at once after an update of the app.
class TitleNewsManager : public Component {
public:
    GameEvent* _get_title_news = nullptr;
    GameEvent* _toggle_title_news_button = nullptr;  // whether there are any
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    SharedTitleNewsData* _title_news_data = nullptr;
    float _delay_between_checks_in_hours = 6;
    float _delay_between_refresh_attempts = 5;  // seconds that the server has for its answer
    NEEDS(_get_title_news, _toggle_title_news_button, _user_data_persistent, _title_news_data);

    void Setup();
    bool ShouldCheckForNews() const;
    void RequestTitleNews(bool bypass_checks);
    void ReceiveTitleNews(const Payload& news);

private:
    Routine _waiting;
};
