/*
 * Plays the server's part out of plain files below `folder_`, so that the game can run without a
 * network. Each request hands its work to Serve, which runs it on the spot and passes the outcome
 * to Answer for one of the two callbacks. Files in `logins` lead from a device or a social login
 * to a player id, and that id names the folder with the player's records and statistics. Title
 * data and news are shared by all players. A login has to succeed before the other requests, as
 * they take the player from `player_id_` and refuse without one.
 */
#include "engine/platform/local_backend.h"

#include "engine/core/format.h"
#include "engine/core/random.h"
#include "engine/data/json.h"
#include "engine/device/files.h"

namespace {

// Thrown to end a request with an error for the caller. It is no std::runtime_error, so Serve can
// tell an expected refusal, which it only notes, from a failing file, which it logs as a warning.
struct Refusal {
    ServiceError error;
};
constexpr int kOffline = 1, kServerError = 2, kRefused = 3;

// Only for code that runs inside Serve, where the throw is caught.
[[noreturn]] void Refuse(std::string reason, int code = kRefused) {
    throw Refusal{{code, std::move(reason)}};
}
void CheckName(const std::string& name) {
    if (!Files::IsPlainName(name))
        Refuse(Format("\"{0}\" can't be a name", name));
}

// TextsIn cuts this off to get a key, and whoever goes from a key or name back to its file has to
// add it again: "coins.json" holds the record "coins".
const std::string kEnding = ".json";

// What the .json files in a folder hold, by their names.
TextMap TextsIn(const std::string& folder) {
    // A missing folder gives an empty map and no error, which is how a new account comes to have
    // no records.
    TextMap texts;
    if (Files::FolderExists(folder))
        for (const std::string& file : Files::FilesIn(folder))
            if (file.ends_with(kEnding))
                texts[file.substr(0, file.size() - kEnding.size())] = Files::Read(folder + "/" + file);
    return texts;
}

// The first word: an editor may have added the end of a line.
std::string ReadId(const std::string& file) {
    std::string text = Files::Read(file);
    // "abc\r\n" gives "abc". Without any such character the search yields npos, and substr takes
    // the whole text.
    return text.substr(0, text.find_first_of(" \r\n"));
}

struct NewsHead {
    std::string title;
    DateTime time;
    void Fields(FieldList& field) {
        field("title", title);
        field("time", time);
    }
};

}  // namespace

// `work` is called before this returns, which is why the requests may let it capture their
// parameters by reference. It returns what `then` takes, or throws.
template <class Work, class... Args>
void LocalBackend::Serve(const std::string& request, const Callback<Args...>& then, const Failed& failed, Work work) {
    Note(request);
    // Neither callback runs, as when an answer gets lost. These marker files are looked up at
    // every request, so they can come and go while the game runs; "silent" goes before "offline",
    // and that before "error".
    if (Files::FileExists(folder_ + "/silent"))
        return;
    try {
        if (Files::FileExists(folder_ + "/offline"))
            Refuse("there is no way to the server", kOffline);
        if (Files::FileExists(folder_ + "/error"))
            Refuse("the server has made an error", kServerError);
        // A void result can't be passed on as an argument, so callbacks without parameters need a
        // branch of their own.
        if constexpr (sizeof...(Args) == 0) {
            work();
            Answer(then);
        } else {
            Answer(then, work());
        }
    } catch (const Refusal& refusal) {
        Note(refusal.error.message);
        Answer(failed, refusal.error);
    } catch (const std::runtime_error& error) {  // a file that can't be read or written
        Log::Warning(error.what(), this);
        Answer(failed, ServiceError{kServerError, error.what()});
    }
}

// Secrets are known by a number made from them: they are not to be found in the folder, nor can they lead out of it.
std::string LocalBackend::LoginFile(const std::string& kind, const std::string& secret) const {
    if (secret.empty())
        Refuse("a login is missing");
    // This is FNV-1a in 64 bits, where overflow simply wraps around. The same secret has to give
    // the same number in every run: with another formula the existing login files would no longer
    // be found, and devices would get new accounts.
    uint64_t number = 0xCBF29CE484222325;
    for (unsigned char byte : secret)
        number = (number ^ byte) * 0x100000001B3;
    return folder_ + "/logins/" + kind + "-" + std::to_string(number);
}

// Goes through all login files, as they lead only from a login to its player. There may be several
// for one player, since linking another token adds a file and leaves the earlier ones.
std::vector<std::string> LocalBackend::SocialLoginsOf(const std::string& player_id) const {
    std::vector<std::string> logins;
    std::string folder = folder_ + "/logins";
    for (const std::string& file : Files::FilesIn(folder))
        if (file.starts_with("social-") && ReadId(folder + "/" + file) == player_id)
            logins.push_back(folder + "/" + file);
    return logins;
}

std::string LocalBackend::PlayerFolder(const std::string& player_id) const {
    CheckName(player_id);
    return folder_ + "/players/" + player_id;
}

// Also called for its refusal alone, by requests that need a login but not the id.
const std::string& LocalBackend::OwnId() const {
    if (!IsLoggedIn())
        Refuse("nobody is logged in");
    return player_id_;
}

// Sets the player before `then` runs, so that `then` can already make requests for them. A failed
// login never gets here and leaves the present player as they were.
Callback<const BackendLogin&> LocalBackend::Entering(const Callback<const BackendLogin&>& then) {
    return [this, then](const BackendLogin& login) {
        player_id_ = login.player_id;
        then(login);
    };
}

void LocalBackend::LogInWithDevice(const std::string& device_id, Callback<const BackendLogin&> then, Failed failed) {
    Serve("log in with the device", Entering(then), failed, [&] {
        std::string file = LoginFile("device", device_id);
        if (!Files::FileExists(file)) {
            for (const char* folder : {"/logins", "/title_data", "/news"})
                Files::CreateFolder(folder_ + folder);
            std::string player_id = Random::NewId();
            Files::CreateFolder(PlayerFolder(player_id));
            // Comes last: a login file then never names a player whose folder has yet to be made.
            // If an earlier step throws, the next login starts afresh with a new id.
            Files::Write(file, player_id);
        }
        std::string player_id = ReadId(file);
        return BackendLogin{player_id, !SocialLoginsOf(player_id).empty()};
    });
}

void LocalBackend::LogInWithSocialToken(const std::string& token, Callback<const BackendLogin&> then, Failed failed) {
    Serve("log in with the social login", Entering(then), failed, [&] {
        std::string file = LoginFile("social", token);
        if (!Files::FileExists(file))
            Refuse("no account has this social login");
        return BackendLogin{ReadId(file), true};
    });
}

void LocalBackend::LinkSocialLogin(const std::string& token, bool force, Callback<> then, Failed failed) {
    Serve(force ? "link the social login by force" : "link the social login", then, failed, [&] {
        std::string file = LoginFile("social", token);
        // Linking a login again to the account that has it already is no conflict. The separate
        // code lets the caller tell this case from other refusals and ask again with `force`,
        // which overwrites the file and so moves the login here.
        if (!force && Files::FileExists(file) && ReadId(file) != OwnId())
            Refuse("another account has this social login", kSocialLoginIsTaken);
        Files::Write(file, OwnId());
    });
}

void LocalBackend::UnlinkSocialLogin(Callback<> then, Failed failed) {
    Serve("unlink the social login", then, failed, [&] {
        for (const std::string& file : SocialLoginsOf(OwnId()))
            Files::Delete(file);
    });
}

void LocalBackend::LinkDevice(const std::string& device_id, Callback<> then, Failed failed) {
    // Replaces the id that the device led to before. That account's folder stays, but this device
    // no longer logs in to it.
    Serve("link the device", then, failed, [&] { Files::Write(LoginFile("device", device_id), OwnId()); });
}

void LocalBackend::GetRecords(Callback<const BackendRecords&> then, Failed failed) {
    Serve("get records", then, failed, [&] {
        std::string folder = PlayerFolder(OwnId());
        BackendRecords records{TextsIn(folder + "/private")};
        // Public records are laid over the private ones, so a key found in both folders would give
        // the public text.
        for (auto& [key, text] : TextsIn(folder + "/public"))
            records.texts[key] = text;
        return records;
    });
}

void LocalBackend::GetRecordsOf(const std::string& player_id, Callback<const BackendRecords&> then, Failed failed) {
    Serve("get public records of " + player_id, then, failed, [&] {
        OwnId();
        return BackendRecords{TextsIn(PlayerFolder(player_id) + "/public")};
    });
}

void LocalBackend::StoreRecord(const std::string& key, const std::string& text, RecordPermission permission,
                               Callback<> then, Failed failed) {
    bool is_public = permission == RecordPermission::kPublic;
    Serve(Format("store {0} record {1}", is_public ? "public" : "private", key), then, failed, [&] {
        // The key becomes part of a file name, so it is checked before any path is built from it.
        CheckName(key);
        std::string player = PlayerFolder(OwnId());
        std::string folder = player + (is_public ? "/public" : "/private");
        std::string file = "/" + key + kEnding;
        // Where the record lies if it was last stored with the other permission. When a public
        // "level" becomes private, public/level.json moves to private/level.json and is then
        // overwritten.
        std::string old_file = player + (is_public ? "/private" : "/public") + file;
        Files::CreateFolder(folder);
        if (Files::FileExists(old_file))
            Files::Move(old_file, folder + file);  // first, so that there are never none and never two
        Files::Write(folder + file, text);
    });
}

void LocalBackend::GetStatistics(Callback<const PlayerStatistics&> then, Failed failed) {
    Serve("get statistics", then, failed, [&] {
        // Lies beside the private and public folders, not in them, so it doesn't turn up among the
        // records.
        std::string file = PlayerFolder(OwnId()) + "/statistics" + kEnding;
        return Files::FileExists(file) ? Json::Read<PlayerStatistics>(Files::Read(file)) : PlayerStatistics();
    });
}

void LocalBackend::GetTitleData(Callback<const TextMap&> then, Failed failed) {
    Serve("get title data", then, failed, [&] {
        OwnId();
        return TextsIn(folder_ + "/title_data");
    });
}

void LocalBackend::GetNews(Callback<const std::vector<NewsItem>&> then, Failed failed) {
    Serve("get news", then, failed, [&] {
        OwnId();
        std::vector<NewsItem> news;
        for (auto& [name, text] : TextsIn(folder_ + "/news")) {
            // The file's name and its last change stand in for a title or time that the text
            // doesn't give: "spring.json" without a title is shown as "spring".
            NewsHead head{name, Files::LastChange(folder_ + "/news/" + name + kEnding)};
            try {
                Json::Read(text, head);
            } catch (const JsonError&) {
                // The game says so: it is the one who reads the body.
            }
            news.push_back({name, head.time, head.title, text});
        }
        // Stable, so that items of the same time keep the order in which TextsIn gave them and
        // don't swap places between requests.
        std::stable_sort(news.begin(), news.end(),
                         [](const NewsItem& a, const NewsItem& b) { return a.time > b.time; });
        return news;
    });
}

void LocalBackend::GetTime(Callback<DateTime> then, Failed failed) {
    Serve("get the time", then, failed, [&] {
        OwnId();
        return Clock::UtcNow();
    });
}
