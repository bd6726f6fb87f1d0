// The server's stand-in: a folder, in which a developer can read and change all that the game gets from its server.
//
//     title_data/ads_settings.json       what all players get, by its key
//     news/spring.json                   {"title": "Spring is here", "time": "2026-03-20T08:00:00Z", "content": …}
//     players/ID/private/world_1.json    a record, as the game has stored it
//     players/ID/public/…                one that other players can read too
//     players/ID/statistics.json         {"harvests": 12}
//     logins/                            whose account a device or a social login opens
//
// While the folder holds a file with one of these names, whatever is in it, all requests go wrong:
//
//     offline    there is no way to the server
//     error      it answers with an error
//     silent     it never answers
#pragma once

#include "engine/platform/backend.h"
#include "engine/platform/stand_in.h"

class LocalBackend : public Backend, public StandIn {
public:
    explicit LocalBackend(std::string folder) : StandIn("backend"), folder_(std::move(folder)) {}

    void LogInWithDevice(const std::string& device_id, Callback<const BackendLogin&> then, Failed failed) override;
    void LogInWithSocialToken(const std::string& token, Callback<const BackendLogin&> then, Failed failed) override;
    bool IsLoggedIn() const override { return !player_id_.empty(); }
    void LinkSocialLogin(const std::string& token, bool force, Callback<> then, Failed failed) override;
    void UnlinkSocialLogin(Callback<> then, Failed failed) override;
    void LinkDevice(const std::string& device_id, Callback<> then, Failed failed) override;

    void GetRecords(Callback<const BackendRecords&> then, Failed failed) override;
    void GetRecordsOf(const std::string& player_id, Callback<const BackendRecords&> then, Failed failed) override;
    void StoreRecord(const std::string& key, const std::string& text, RecordPermission permission, Callback<> then,
                     Failed failed) override;
    void GetStatistics(Callback<const PlayerStatistics&> then, Failed failed) override;

    void GetTitleData(Callback<const TextMap&> then, Failed failed) override;
    void GetNews(Callback<const std::vector<NewsItem>&> then, Failed failed) override;
    void GetTime(Callback<DateTime> then, Failed failed) override;

private:
    // Does the work at once, so that nothing is lost when the game ends, and hands its result on in the next frame.
    template <class Work, class... Args>
    void Serve(const std::string& request, const Callback<Args...>& then, const Failed& failed, Work work);

    // Whoever gets this answer is logged in.
    Callback<const BackendLogin&> Entering(const Callback<const BackendLogin&>& then);
    std::string LoginFile(const std::string& kind, const std::string& secret) const;
    std::vector<std::string> SocialLoginsOf(const std::string& player_id) const;
    std::string PlayerFolder(const std::string& player_id) const;
    // Throws when nobody is logged in.
    const std::string& OwnId() const;

    std::string folder_;
    std::string player_id_;
};
