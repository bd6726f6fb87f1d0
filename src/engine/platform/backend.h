// The server: the players' accounts and records, and what the game's makers publish for all.
#pragma once

#include <string>
#include <vector>

#include "engine/core/action.h"
#include "engine/core/date_time.h"
#include "engine/platform/service.h"

struct BackendLogin {
    std::string player_id;
    bool has_social_login = false;
};

// A player's records by their keys. There are none in a new account.
struct BackendRecords {
    TextMap texts;
};
enum class RecordPermission { kPrivate, kPublic };

struct NewsItem {
    std::string id;
    DateTime time;
    std::string title;
    std::string body;
};

using PlayerStatistics = OrderedMap<std::string, int>;

class Backend {
public:
    using Failed = Callback<const ServiceError&>;
    // Error code: another account has this social login already.
    static constexpr int kSocialLoginIsTaken = 1012;

    virtual ~Backend() = default;

    // --- Who plays

    // Opens an account for a device that has none.
    virtual void LogInWithDevice(const std::string& device_id, Callback<const BackendLogin&> then,
                                 Failed failed = {}) = 0;
    // Only into an account that is linked to this social login.
    virtual void LogInWithSocialToken(const std::string& token, Callback<const BackendLogin&> then,
                                      Failed failed = {}) = 0;
    virtual bool IsLoggedIn() const = 0;

    // Forced, it takes the social login away from the account that has it.
    virtual void LinkSocialLogin(const std::string& token, bool force, Callback<> then, Failed failed = {}) = 0;
    virtual void UnlinkSocialLogin(Callback<> then, Failed failed = {}) = 0;
    // From now on this device logs in to the present account.
    virtual void LinkDevice(const std::string& device_id, Callback<> then, Failed failed = {}) = 0;

    // --- What is kept for players

    virtual void GetRecords(Callback<const BackendRecords&> then, Failed failed = {}) = 0;
    // The public ones alone.
    virtual void GetRecordsOf(const std::string& player_id, Callback<const BackendRecords&> then,
                              Failed failed = {}) = 0;
    // In place of the one with this key.
    virtual void StoreRecord(const std::string& key, const std::string& text, RecordPermission permission,
                             Callback<> then = {}, Failed failed = {}) = 0;
    virtual void GetStatistics(Callback<const PlayerStatistics&> then, Failed failed = {}) = 0;

    // --- What all players get

    virtual void GetTitleData(Callback<const TextMap&> then, Failed failed = {}) = 0;
    // The newest first.
    virtual void GetNews(Callback<const std::vector<NewsItem>&> then, Failed failed = {}) = 0;
    virtual void GetTime(Callback<DateTime> then, Failed failed = {}) = 0;
};
