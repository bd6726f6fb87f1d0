// The stand-ins for a phone's services, as the game meets them.
#include "engine/platform/platform.h"

#include <filesystem>
#include <span>

#include "engine/data/json.h"
#include "engine/device/files.h"
#include "engine/device/preferences.h"
#include "engine/platform/ads.h"
#include "engine/platform/analytics.h"
#include "engine/platform/backend.h"
#include "engine/platform/consent.h"
#include "engine/platform/device.h"
#include "engine/platform/notification_center.h"
#include "engine/platform/review.h"
#include "engine/platform/social.h"
#include "support/engine_test.h"

namespace {

// Requests are passed as pointers to members of Backend, so one helper can call them whatever
// their arguments. Ask boils the outcome down to a text, Get hands over the value itself. Both run
// exactly one frame after the call, which is when the answer is expected.
struct BackendTest : EngineTest {
    // What comes of a request: "done", an error's code, or nothing.
    template <class Request, class... Args>
    std::string Ask(Request request, Args... args) {
        // The callbacks append rather than assign, so a request that answered twice would show as
        // "donedone", and one that called both back as "done" with a code behind it.
        std::string answer;
        ((*platform.backend).*request)(
            args..., [&] { answer += "done"; },
            [&](const ServiceError& error) { answer += std::to_string(error.code); });
        // Checked before the frame runs: a caller may rely on its own code finishing before a
        // callback is run.
        EXPECT_EQ(answer, "") << "no answer comes inside the request";
        RunFrame();
        return answer;
    }
    template <class Answer, class Request, class... Args>
    Answer Get(Request request, Args... args) {
        // No error callback is given, so a request that fails leaves this value as it was made. A
        // player id then reads "" and records read "{}".
        Answer got{};
        ((*platform.backend).*request)(args..., [&](const Answer& answer) { got = answer; }, {});
        RunFrame();
        return got;
    }
    // Besides returning the id, this changes who is logged in, and the requests after it act for
    // that player.
    std::string LogIn(const char* device) { return Get<BackendLogin>(&Backend::LogInWithDevice, device).player_id; }
    std::string Records() { return Json::Write(Get<BackendRecords>(&Backend::GetRecords).texts); }

    // The backend keeps its files beside the game's data folder, not inside it. Tests write here
    // to play the developer or the server.
    const std::string folder = Files::DataFolder() + "-backend/";
    static constexpr auto kPrivate = RecordPermission::kPrivate, kPublic = RecordPermission::kPublic;
};

// Runs each of the twelve requests under each of the four wishes, then all but the first again
// without a login.
TEST_F(BackendTest, AnswersAsTheDeveloperWants) {
    // The order counts. The first request logs a player in for the others, and the token has to be
    // linked before LogInWithSocialToken can find an account by it.
    const std::pair<const char*, std::function<std::string()>> requests[] = {
        {"LogInWithDevice", [&] { return Ask(&Backend::LogInWithDevice, "phone"); }},
        {"LinkSocialLogin", [&] { return Ask(&Backend::LinkSocialLogin, "token", false); }},
        {"LogInWithSocialToken", [&] { return Ask(&Backend::LogInWithSocialToken, "token"); }},
        {"UnlinkSocialLogin", [&] { return Ask(&Backend::UnlinkSocialLogin); }},
        {"LinkDevice", [&] { return Ask(&Backend::LinkDevice, "phone"); }},
        {"GetRecords", [&] { return Ask(&Backend::GetRecords); }},
        {"GetRecordsOf", [&] { return Ask(&Backend::GetRecordsOf, "somebody"); }},
        {"StoreRecord", [&] { return Ask(&Backend::StoreRecord, "world_1", "{}", kPublic); }},
        {"GetStatistics", [&] { return Ask(&Backend::GetStatistics); }},
        {"GetTitleData", [&] { return Ask(&Backend::GetTitleData); }},
        {"GetNews", [&] { return Ask(&Backend::GetNews); }},
        {"GetTime", [&] { return Ask(&Backend::GetTime); }},
    };
    // The name of a file in the backend's folder, and what requests answer while it lies there.
    // With "silent" neither callback is called in the frame, so the text stays empty.
    const std::pair<const char*, const char*> wishes[] = {
        {"", "done"}, {"offline", "1"}, {"error", "2"}, {"silent", ""}};
    for (auto& [wish, answer] : wishes) {
        // The empty wish stands for a folder without such a file. Its path would be the folder
        // itself, so there is nothing to write or delete.
        if (*wish)
            Files::Write(folder + wish, "");
        for (auto& [name, request] : requests)
            EXPECT_EQ(request(), answer) << name << " " << wish;
        if (*wish)
            Files::Delete(folder + wish);
    }
    Restart();
    // A restart ends the login. LogInWithDevice is left out because it needs none.
    // LogInWithSocialToken still fails, since the plain round ended by unlinking "token" again.
    for (auto& [name, request] : std::span(requests).subspan(1))
        EXPECT_EQ(request(), "3") << name << " without a login";
}

TEST_F(BackendTest, KeepsEveryPlayersRecords) {
    std::string ada = LogIn("ada's phone");
    EXPECT_EQ(Records(), "{}");
    Ask(&Backend::StoreRecord, "world_1", "old", kPublic);
    // The second store replaces the text and the permission too: world_1 was public with "old" and
    // is now private with "ripe". Were the public copy left behind, Bob would see it below.
    Ask(&Backend::StoreRecord, "world_1", "ripe", kPrivate);
    Ask(&Backend::StoreRecord, "flora", "fern", kPublic);
    Files::Write(folder + "players/" + ada + "/private/server.json", "a gift");   // as a developer does
    // A half-written file under the name ending in ".new" must neither replace "ripe" nor turn up
    // as a record of its own.
    Files::Write(folder + "players/" + ada + "/private/world_1.json.new", "ri");  // as a crash leaves it

    Restart();
    EXPECT_NE(LogIn("bob's phone"), ada);
    EXPECT_EQ(Records(), "{}");
    // Bob is logged in here, so of Ada's three records he gets only the public one.
    EXPECT_EQ(Json::Write(Get<BackendRecords>(&Backend::GetRecordsOf, ada).texts), R"({"flora":"fern"})");
    EXPECT_EQ(LogIn("ada's phone"), ada);
    // The owner gets private and public records together, and also the one that was put into the
    // folder by hand.
    EXPECT_EQ(Records(), R"({"server":"a gift","world_1":"ripe","flora":"fern"})");
}

// Device ids and social tokens may be any text but the empty one, while record names and player
// ids are refused with code 3 if they could not serve as plain file names.
TEST_F(BackendTest, NothingFromOutsideLeadsOutOfTheFolder) {
    // Climbing paths, an absolute path, both kinds of slash, a line break, and a name of 300
    // characters, which is more than common file systems take.
    const std::string names[] = {"",       ".",    "..",   "../../garden/save",  "a/b",
                                 "/tmp/x", "a\\b", "a\nb", std::string(300, 'x')};
    for (const std::string& name : names) {
        EXPECT_EQ(Ask(&Backend::LogInWithDevice, name), name.empty() ? "3" : "done") << name;
        // Puts a known player in charge again. Without it, the first round, where the empty device
        // id is refused, would get its 3 from StoreRecord for want of a login and not for the
        // name.
        LogIn("phone");
        // Linking by force, because the same account takes one token after another.
        EXPECT_EQ(Ask(&Backend::LinkSocialLogin, name, true), name.empty() ? "3" : "done") << name;
        EXPECT_EQ(Ask(&Backend::StoreRecord, name, "{}", kPublic), "3") << name;
        EXPECT_EQ(Ask(&Backend::GetRecordsOf, name), "3") << name;
    }
    Ask(&Backend::LinkSocialLogin, "secret", false);
    EXPECT_EQ(Asked("backend").find("secret"), std::string::npos);
    // The walk starts one level above the data folder, so a file that slipped out of the backend's
    // folder to a neighbouring one is found as well.
    for (auto& file : std::filesystem::recursive_directory_iterator(Files::DataFolder() + "/.."))
        if (file.is_regular_file()) {
            EXPECT_NE(file.path().string().find("/garden-backend/logins/"), std::string::npos) << file;
            // Path and contents are searched as one text: the token may stand neither in a file's
            // name nor inside it.
            EXPECT_EQ((file.path().string() + Files::Read(file.path())).find("secret"), std::string::npos) << file;
        }
}

TEST_F(BackendTest, ASocialLoginOpensOneAccountOnAnyDevice) {
    std::string ada = LogIn("ada's phone");
    EXPECT_EQ(Ask(&Backend::LogInWithSocialToken, "ada"), "3") << "it makes no account";
    EXPECT_EQ(Ask(&Backend::LinkSocialLogin, "ada", false), "done");
    // Linking the same token to the same account again is no conflict. Only another account's
    // token counts as taken, as the tablet finds out below.
    EXPECT_EQ(Ask(&Backend::LinkSocialLogin, "ada", false), "done");
    EXPECT_TRUE(Get<BackendLogin>(&Backend::LogInWithDevice, "ada's phone").has_social_login);

    std::string tablet = LogIn("tablet");
    EXPECT_EQ(Ask(&Backend::LinkSocialLogin, "ada", false), std::to_string(Backend::kSocialLoginIsTaken));
    // This login also makes Ada the current player, so the LinkDevice after it moves the tablet
    // from its own account to hers.
    EXPECT_EQ(Get<BackendLogin>(&Backend::LogInWithSocialToken, "ada").player_id, ada);
    Ask(&Backend::LinkDevice, "tablet");
    EXPECT_EQ(LogIn("tablet"), ada);

    std::string other = LogIn("other phone");
    // With true the token is taken away from Ada's account and given to this one.
    EXPECT_EQ(Ask(&Backend::LinkSocialLogin, "ada", true), "done");
    EXPECT_FALSE(Get<BackendLogin>(&Backend::LogInWithDevice, "ada's phone").has_social_login);
    // The check before this one logged Ada in. Logging in by the token brings the other player
    // back, and so UnlinkSocialLogin works on the right account.
    EXPECT_EQ(Get<BackendLogin>(&Backend::LogInWithSocialToken, "ada").player_id, other);
    Ask(&Backend::UnlinkSocialLogin);
    EXPECT_FALSE(Get<BackendLogin>(&Backend::LogInWithDevice, "other phone").has_social_login);
}

TEST_F(BackendTest, PublishesWhatADeveloperWrites) {
    std::string ada = LogIn("phone");
    // The file's name without its ending becomes the key, and its contents arrive as text, spaces
    // included, rather than as parsed JSON.
    Files::Write(folder + "title_data/ads_settings.json", R"({"ad_units": {}})");
    Files::Write(folder + "players/" + ada + "/statistics.json", R"({"harvests": 12})");
    Files::Write(folder + "news/spring.json",
                 R"({"title": "Spring", "time": "2026-03-20T08:00:00Z", "version": "1.2"})");
    // This is no JSON, so the item gets its file's name as the title and the present day of the
    // test, 2026-05-01, as its time.
    Files::Write(folder + "news/today.json", "It's May!");
    Files::Write(folder + "news/summer.json", R"({"title": "Summer", "time": "2026-06-21T08:00:00Z"})");
    EXPECT_EQ(Json::Write(Get<TextMap>(&Backend::GetTitleData)), R"({"ads_settings":"{\"ad_units\": {}}"})");
    EXPECT_EQ(Json::Write(Get<PlayerStatistics>(&Backend::GetStatistics)), R"({"harvests":12})");
    std::string news;
    for (const NewsItem& item : Get<std::vector<NewsItem>>(&Backend::GetNews))
        news += item.id + ", " + item.title + ", " + item.time.ToIso().substr(0, 10) + ": " + item.body + "\n";
    // Newest first, whatever the names or the order of writing: June, May, March. The body is the
    // file's whole text, even where title and time were read from it.
    EXPECT_EQ(news,
              "summer, Summer, 2026-06-21: {\"title\": \"Summer\", \"time\": \"2026-06-21T08:00:00Z\"}\n"
              "today, today, 2026-05-01: It's May!\n"
              "spring, Spring, 2026-03-20: {\"title\": \"Spring\", \"time\": \"2026-03-20T08:00:00Z\", "
              "\"version\": \"1.2\"}\n");
}

struct ServicesTest : EngineTest {
    const Notification tomorrow{"Check in", "New areas wait", Clock::LocalNow() + TimeSpan::FromDays(1)};
    // Looked up at each call, so that it follows platform.notifications if a restart puts another
    // object there.
    NotificationCenter& center() { return *platform.notifications; }
};

TEST_F(ServicesTest, NotificationsComeInTheirTime) {
    center().Schedule({"Soon", "", Clock::LocalNow() + TimeSpan::FromSeconds(10)}, 7, "default");
    center().Schedule(tomorrow, 101, "default");
    center().Schedule(tomorrow, 102, "default");
    // Without an id of the caller's, Schedule picks one and returns it, and that one can be asked
    // for like any other.
    EXPECT_EQ(center().Status(center().Schedule(tomorrow, "default")), NotificationStatus::kScheduled);
    center().Cancel(102);
    std::string heard;
    center().OnReceived.Add([&](int id, const Notification& notification) {
        heard += std::to_string(id) + notification.title;
        // Cancelling from inside the callback must not upset the center while it is delivering.
        center().Cancel(id);
    });
    // Together the two runs make the ten seconds, so the notification comes neither early nor
    // late.
    RunSeconds(9.9);
    EXPECT_EQ(heard, "");
    RunSeconds(0.1);
    EXPECT_EQ(heard, "7Soon");
    center().Update(7, tomorrow, "default");
    EXPECT_EQ(center().Status(7), NotificationStatus::kUnknown) << "only what is scheduled can change";

    Restart();
    RunFrame();
    EXPECT_EQ(center().Status(101), NotificationStatus::kScheduled);
    EXPECT_EQ(center().Status(102), NotificationStatus::kUnknown);
    // Two days pass the time of "tomorrow", which is one day ahead, while the game isn't running.
    StayAway(TimeSpan::FromDays(2));
    std::string file = Files::DataFolder() + "/notifications.json";
    std::string text = Files::Read(file);
    // Plays a tap on notification 101: the file gets "opened_by" in front and keeps its text from
    // "notifications" on.
    Files::Write(file, "{\"opened_by\":101," + text.substr(text.find("\"notifications")));
    // Only the first start after the tap reports 101. The next one finds nothing, while the
    // notification stays delivered.
    for (std::optional<int> opened_by : {std::optional(101), std::optional<int>()}) {
        Restart();
        RunFrame();
        EXPECT_EQ(center().OpenedBy(), opened_by);
        EXPECT_EQ(center().Status(101), NotificationStatus::kDelivered);
    }
}

TEST_F(ServicesTest, AnswersComeInALaterFrame) {
    std::string answers;
    // Makes a callback that adds its own letter, so the final text shows which callbacks ran and
    // in what order.
    auto note = [&](const char* what) { return [&answers, what] { answers += what; }; };
    platform.consent->Update(note("a"));
    platform.consent->ShowFormIfRequired(note("b"));
    platform.consent->ShowPrivacyOptions(note("c"));
    platform.ads->Start(note("d"));
    // There is no ad to be had here, so the second callback is the one expected, with "e" and not
    // "an ad".
    platform.ads->Load("unit", {{"npa", "1"}}, note("an ad"), note("e"));
    platform.analytics->CheckReady([&](bool ready) { answers += ready ? "f" : "not ready"; });
    platform.social->Start([&] { answers += platform.social->IsStarted() ? "g" : "not started"; });
    platform.review->RequestFlow(note("h"));
    platform.review->LaunchFlow(note("i"));
    platform.notifications->AskPermission();
    EXPECT_EQ(platform.notifications->Permission(), NotificationPermission::kPending);
    EXPECT_FALSE(platform.social->IsStarted());
    EXPECT_EQ(answers, "");
    RunFrame();
    EXPECT_EQ(answers, "abcdefghi");
    EXPECT_EQ(platform.notifications->Permission(), NotificationPermission::kAllowed);

    // The request is still waiting when its service is destroyed, so its callback must be dropped
    // with it.
    platform.backend->LogInWithDevice("phone", note("too late"));
    platform.backend = nullptr;
    RunFrame();
    EXPECT_EQ(answers, "abcdefghi") << "a service that is gone answers no more";
}

TEST_F(ServicesTest, AnalyticsWritesWhatItMay) {
    platform.analytics->LogEvent("opened_shop", {{Analytics::kLocation, "world_1"}, {Analytics::kLevel, "main"}});
    platform.analytics->SetCollection(false);
    platform.analytics->LogEvent("closed_shop", {});
    platform.analytics->SetCollection(true);
    // The name is written as a JSON string. The line break becomes \n inside the quotes, and each
    // event keeps to one line of the file.
    platform.analytics->LogEvent("two\nlines", {});
    EXPECT_EQ(Files::Read(Files::DataFolder() + "/analytics.txt"),
              "2026-05-01T12:00:00.0000000Z \"opened_shop\" {\"location\":\"world_1\",\"level\":\"main\"}\n"
              "2026-05-01T12:00:00.0000000Z \"two\\nlines\" {}\n");
}

TEST_F(ServicesTest, TheDeviceStaysTheSame) {
    std::string id = platform.device->Id();
    EXPECT_EQ(id.size(), 36u);
    Restart();
    EXPECT_EQ(platform.device->Id(), id);

    const std::string folder = Files::DataFolder();
    // The id has to survive a cut in either file, so it can't depend on one of them alone. The
    // preferences are cut a second time after the other file has had its turn.
    for (const char* file : {"/preferences.json", "/device_id.json", "/preferences.json"}) {
        Files::Write(folder + file, Files::Read(folder + file).substr(0, 20));
        Files::SetDataFolder(folder + "/other");  // makes the preferences forget what they have read
        // Something has to be read while the other folder is set, so that the next read loads the
        // cut file and not what is remembered.
        Preferences::Has("");
        Files::SetDataFolder(folder);
        EXPECT_EQ(platform.device->Id(), id) << file << " is cut";
        EXPECT_NE(Complaints(), "");
    }
}

}  // namespace
