// Reminders, news, the update and the review, as a player meets them.
#include "texts/notices.h"
#include "engine/device/facts.h"
#include "engine/device/files.h"
#include "engine/platform/backend.h"
#include "engine/platform/platform.h"
#include "flora/kinds/catalogue.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/services.h"
#include "services/notices/notifications.h"
#include "services/notices/reviews.h"
#include "services/notices/title_news.h"
#include "services/notices/versions.h"
#include "services/timed_events.h"
#include "support/garden_test.h"
#include "ui/panels/modal_window.h"
#include "worlds/worlds.h"

namespace {

// The fixture plays the server through plain files: OnServer and Publish write what the next
// request will find, and ComeBackAfter starts the game again so that it asks. Asked, Raised and
// Complaints give what was noted since their last call, so a bare call to one of them only empties
// it before the step under test.
class NoticesTest : public GardenTest {
protected:
    // Set in the constructor, which googletest runs before SetUp.
    NoticesTest() { is_asked_for_reviews_ = true; }

    static UserDataPersistent& Saved() { return *save_persistent->data; }
    // The folder stands beside the data folder, not in it: "-backend" is added to the name before
    // the slash.
    static void OnServer(const std::string& file, const std::string& text) {
        Files::Write(Files::DataFolder() + "-backend/" + file, text);
    }
    // The opening brace is handed in as a value because Format would read one in its pattern as a
    // placeholder; the closing one is joined to the members. "Spring" thus gives {"title":
    // "Spring", "time": now, ...}, and the time follows the moved clock.
    static void Publish(const std::string& id, const std::string& members) {
        OnServer("news/" + id + ".json", Format("{0}\"title\": \"{1}\", \"time\": \"{2}\", {3}", "{", id,
                                                Clock::UtcNow().ToIso(), members + "}"));
    }
    // The clock moves before the restart, so the new start already sees the whole absence.
    // Negative hours turn the clock back, and zero makes it a mere restart.
    void ComeBackAfter(double hours) {
        Clock::Move(TimeSpan::FromHours(hours));
        Restart();
        Play(6);
    }
    // WhyNot is empty when a button can be used, so the drawer's handle is touched only if the
    // news button is out of reach.
    void OpenNews() {
        if (!WhyNot("More/td_title_news").empty())
            Use("More/Handle");
        Picture("drawer");
        Use("More/td_title_news");
    }
    // Without GARDEN_PICTURES in the environment this does nothing, so no check may depend on it.
    void Picture(const std::string& name) {
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(folder + ("/" + name + ".png"));
    }
};

TEST(VersionsTest, AreReadAndComparedByTheirNumbers) {
    using namespace VersionNumberExtensions;
    // What follows the third number is ignored, a missing part counts as 0, and so does one that
    // can't be read: "1.x.3.9" is 1.0.3. A number too big for its field also becomes 0, yet the
    // part after it is still read, hence 0.1.0 in the last case.
    const std::pair<const char*, SemanticVersion> cases[] = {
        {"1.4.2 (317)", {1, 4, 2}}, {"2.0", {2, 0, 0}}, {"1.x.3.9", {1, 0, 3}}, {"", {}}, {"99999999999.1", {0, 1, 0}}};
    for (const auto& [text, version] : cases)
        EXPECT_EQ(GetSemanticVersion(text), version) << text;
    // As text "1.10.0" would sort before "1.9.9"; as numbers 10 beats 9. Equal versions are not
    // newer.
    EXPECT_TRUE(IsVersionNewer("1.10.0", "1.9.9"));
    EXPECT_FALSE(IsVersionNewer("1.2.3", "1.2.3"));
}

TEST_F(NoticesTest, RemindersAreInThePlayersLanguage) {
    Saved().strings.Set("translation_language", "german");
    Asked("notifications");
    Restart();
    const std::string scheduled = Asked("notifications");
    // Without this check the next one would also pass with the English text left in place.
    EXPECT_NE(td_remind_check_in->text, "Check in on your Flora");
    EXPECT_PRED_FORMAT2(testing::IsSubstring, "schedule 101 \"" + td_remind_check_in->text, scheduled);
}

TEST_F(NoticesTest, RemindersArePushedForwardAndRespectARefusal) {
    using enum NotificationStatus;
    auto status = [](int id) { return platform.notifications->Status(id); };
    for (int id : {101, 103, 105, 107, 114})
        EXPECT_EQ(status(id), kScheduled) << id;
    RunUntil([] { return Saved().bools.Get("notif_perm_received"); });

    Asked("notifications");
    StayAway(TimeSpan::FromSeconds(1));
    EXPECT_EQ(Asked("notifications"), "cancel 8888") << "nothing grows yet while he is away";
    Kind("tulip_2")->LoadDiscovered(true);
    // Taken before he leaves, as the 240 minutes count from his leaving and not from his return a
    // second later.
    const DateTime full = Clock::LocalNow() + TimeSpan::FromMinutes(240);
    StayAway(TimeSpan::FromSeconds(1));
    EXPECT_EQ(Asked("notifications"), Format("schedule 8888 \"Idle Income Max Capacity\" for {0}", full));

    ComeBackAfter(20);
    EXPECT_EQ(Asked("notifications").find("permission"), std::string::npos);
    // This makes 40 hours since the first start but only 20 since the last, so 101 is still
    // waiting only because the restart pushed it forward. Five more hours bring it to 25, and it
    // is delivered.
    Clock::Move(TimeSpan::FromHours(20));
    Play(0.2);
    EXPECT_EQ(status(101), kScheduled);
    Clock::Move(TimeSpan::FromHours(5));
    Play(0.2);
    EXPECT_EQ(status(101), kDelivered);
    local_notifications->Load();
    EXPECT_EQ(status(101), kScheduled);

    local_notifications->PermissionDenied(true);
    local_notifications->CancelNotification(101);
    // Drops the cancellation from the log, so that what Load asks for stands first in it. Load now
    // passes over 101 and begins with 103.
    Asked("notifications");
    local_notifications->Load();
    EXPECT_EQ(status(101), kUnknown);
    EXPECT_TRUE(Asked("notifications").starts_with("schedule 103"));

    // Stands for a start by a tap on reminder 107. It has to be written before Restart, as the new
    // start is what reads it.
    Files::Write(Files::DataFolder() + "/notifications.json", R"({"opened_by": 107})");
    Raised();
    Restart();
    EXPECT_NE(Raised().find("notification_interaction_string"), std::string::npos);
}

TEST_F(NoticesTest, NewsComeUpOnceAndReleaseNotesOnlyForTheirVersion) {
    Use("More/Handle");
    EXPECT_FALSE(Sees("More/td_title_news"));  // the server has none
    Saved().Save_Version.SetValue(2);
    Publish("Spring", R"("content": "The tulips are out.")");
    // One file breaks off and the other is too long; each draws its own complaint, and neither may
    // keep the good news beside it from coming up.
    OnServer("news/broken.json", "[1, 2");
    OnServer("news/huge.json", "{\"content\": \"" + std::string(30'000, 'a') + "\"}");
    ComeBackAfter(7);
    // Kept in a variable because two checks need it and a second call would come back empty.
    const std::string complaints = Complaints();
    EXPECT_NE(complaints.find("when trying to parse [1, 2"), std::string::npos);
    EXPECT_NE(complaints.find("Too long"), std::string::npos);
    EXPECT_EQ(Read("Panels/td_title_news"), "News; Spring; The tulips are out.");
    EXPECT_FALSE(Sees("Update button/Button"));
    Picture("news");
    OnServer("news/broken.json", R"({"time": "2020-01-01T00:00:00Z"})");
    OnServer("news/huge.json", R"({"time": "2020-01-01T00:00:00Z"})");

    // Spring has been shown, so this start doesn't bring it up again, though it can still be
    // opened by hand.
    ComeBackAfter(7);
    EXPECT_FALSE(Sees("Subtitle"));
    OpenNews();
    EXPECT_TRUE(Says("Panels/td_title_news", "The tulips are out."));

    // The notes are for a version newer than the one installed. They stay hidden, and only the
    // update button appears, which leads through a question to the store.
    Publish("Notes", R"("category": "update_notes", "version": "1.4.2", "content": "More daisies.")");
    ComeBackAfter(7);
    EXPECT_FALSE(Sees("Subtitle"));
    Use("Update button/Button");
    Picture("update");
    EXPECT_TRUE(Says(The<ModalWindowPanel>(), "1.4.2"));
    Use("Confirm");
    EXPECT_EQ(Asked("links"), "https://garden.example/store");

    // The version must change before the restart. No hours pass, and an hour is too short for a
    // new fetch, so the notes come from what was received earlier.
    Facts::Get().app_version = "1.4.2 (7)";
    ComeBackAfter(0);
    EXPECT_TRUE(Says("Panels/td_title_news", "More daisies."));
    EXPECT_FALSE(Sees("Update button/Button"));
}

TEST_F(NoticesTest, OddNewsDoNoHarm) {
    using namespace std::string_literals;
    auto content = [](const std::string& text) { return "{\"content\": \"" + text + "\"}"; };
    title_news_data->_value.forced_refresh = true;
    // The first four bodies are no JSON objects and must be dropped, among them 19,000 nested
    // brackets that would strain a recursive parser. The rest are objects with wrong types, broken
    // UTF-8, stray tags or absurd sizes, and must still be shown.
    for (const std::string& body :
         {"null"s, "7"s, ""s, std::string(19'000, '['), R"({"content": {"a": [1]}, "version": 3, "category": null})"s,
          content("\xff\xc3 \\u0000 {0} </b></size></color> <b"), content(std::string(19'000, 'W')),
          content("<size=1e30>Huge"), content("<size=20000>Huge"), content("<size=1e-30>Tiny")}) {
        SCOPED_TRACE(body.substr(0, 60));
        // Odd stands before Good, so the subtitle tells which happened: Good can lead only if Odd
        // was dropped.
        send_title_news->Raise("server", std::vector<NewsItem>{{"odd", Clock::UtcNow(), "Odd", body},
                                                               {"good", Clock::UtcNow(), "Good", content("Tulips")}});
        Play(0.4);
        const bool is_dropped = !Complaints().empty();
        EXPECT_EQ(is_dropped, !body.starts_with("{"));
        EXPECT_EQ(Read("Subtitle"), is_dropped ? "Good" : "Odd");
        Use("td_title_news/Close");
    }
}

TEST_F(NoticesTest, NewsAreFetchedSeldomUnlessThePlayerAsks) {
    Asked("backend");
    ComeBackAfter(1);
    EXPECT_EQ(Asked("backend").find("news"), std::string::npos);
    OpenNews();
    EXPECT_TRUE(Says("Panels/td_title_news", "Refresh To Pull The Latest News")) << "nobody has asked yet";
    // While this file exists the server gives no answer, which is different from answering that it
    // has no news.
    OnServer("silent", "");
    Use("Refresh");
    EXPECT_NE(WhyNot("Refresh"), "");
    EXPECT_FALSE(Says("Panels/td_title_news", "Check Internet Connection")) << "the answer is under way";
    Picture("news_loading");
    // Leaving for another world takes away the panel that was waiting. The failure that comes
    // meanwhile must not greet him when he opens the news again.
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    Play(8);
    OpenNews();
    EXPECT_FALSE(Says("Panels/td_title_news", "Check Internet Connection")) << "nobody waits for it any more";
    Use("Refresh");
    Play(5);
    EXPECT_TRUE(Says("Panels/td_title_news", "No News Received, Check Internet Connection"));
    std::remove((Files::DataFolder() + "-backend/silent").c_str());
    Use("Refresh");
    EXPECT_TRUE(Says("Panels/td_title_news", "Refresh To Pull The Latest News")) << "the server has none";
    Publish("Spring", R"("content": "The tulips are out.")");
    Use("Refresh");
    EXPECT_EQ(Read("Panels/td_title_news"), "News; Spring; The tulips are out.");

    Asked("backend");
    // The last fetch now lies 400 days ahead. A bare test for enough hours gone by would get a
    // negative number and hold back the news for over a year.
    ComeBackAfter(-24 * 400);  // his clock was wrong
    EXPECT_NE(Asked("backend").find("news"), std::string::npos);
}

TEST_F(NoticesTest, NewsThatComeLateAreShownWhereHeWaitsForThem) {
    OnServer("silent", "");
    ComeBackAfter(7);
    OpenNews();
    EXPECT_TRUE(Says("Panels/td_title_news", "No News Received, Check Internet Connection"));
    const std::string spring = R"({"content": "The tulips are out."})";
    // Raised by hand, as an answer that comes after the wait was given up. The open panel must
    // replace its complaint with the news by itself.
    send_title_news->Raise("server", std::vector<NewsItem>{{"1", Clock::UtcNow(), "Spring", spring}});
    Play(0.4);
    EXPECT_EQ(Read("Panels/td_title_news"), "News; Spring; The tulips are out.");
}

TEST_F(NoticesTest, AReviewIsAskedForSeldomAndAtAQuietMoment) {
    Kind("tulip_4")->Discover(true);
    The<ReviewManager>().AskToReview();  // for something else, before the first has come up
    // The open settings hold the question back, and it is counted only once it is on the screen.
    // Closing them lets it come up, and the two requests together count as one.
    Use("Top bar/Settings");
    Play(6);
    EXPECT_FALSE(Sees("Write a review"));
    EXPECT_EQ(Saved().ints.Get("review_times_asked"), 0) << "he may leave before it comes up";
    Use("Top bar/Settings");
    Play(5);
    EXPECT_EQ(Saved().ints.Get("review_times_asked"), 1);
    Picture("review");
    EXPECT_EQ(Unreadable("td_review_title"), "");
    Use("No thanks");
    EXPECT_EQ(Saved().ints.Get("review_state"), int(ReviewState::Asked_Refused));
    Play(6);
    EXPECT_FALSE(Sees("Write a review"));

    Raised();
    // The occasion is still reported, but too little play time has passed since the last question,
    // so the count stays at 1.
    OpenSections(6);  // within the hour
    EXPECT_NE(Raised().find("review_interaction"), std::string::npos);
    EXPECT_EQ(Saved().ints.Get("review_times_asked"), 1);

    auto& reviews = The<ReviewManager>();
    // No wait is required any more, so even a player who refused can be asked a second time.
    reviews._playtime_minutes_between_asks = 0;
    reviews.AskToReview();
    RunUntil([&] { return WhyNot("Write a review").empty(); });
    Use("Write a review");
    EXPECT_EQ(Asked("review"), "request a review; launch the review");
    Restart();
    // The manager is looked up again after Restart, and its wait set anew, instead of going
    // through the earlier reference.
    The<ReviewManager>()._playtime_minutes_between_asks = -1;
    The<ReviewManager>().AskToReview();
    EXPECT_EQ(Saved().ints.Get("review_times_asked"), 2);
}

TEST_F(NoticesTest, TimedEventsComeWithTheTitleDataAndOutlastBadOnes) {
    auto& seasons = *Assets::Create<TimedEventCategory>("seasons");
    seasons.key = "seasons";
    int updates = 0;
    seasons.OnEventsUpdated.Add([&] { ++updates; });
    The<TitleDataEventManager>()._event_categories = {&seasons};
    auto send = [](const std::string& key, const std::string& text) {
        send_title_data->Raise("server", TextMap{{key, text}});
    };

    send("seasons", R"([{"key": "may", "_start_time": "2026-05-01T00:00:00Z", "_end_time": "2026-06-01T00:00:00Z"}])");
    // A key that isn't this category's must not count as an update, so only the first send raises
    // the counter.
    send("other", "[]");
    // Broken JSON, a number instead of a list, a time that can't be read, and an empty list that
    // is valid but 200,002 characters long. Each is refused with a complaint and leaves the May
    // event as it was.
    for (const std::string& bad : {std::string("[{"), std::string("7"), std::string(R"([{"_end_time": "soon"}])"),
                                   "[" + std::string(200'000, ' ') + "]"}) {
        send("seasons", bad);
        EXPECT_NE(Complaints(), "") << bad.substr(0, 30);
    }
    EXPECT_EQ(updates, 1);
    ASSERT_EQ(seasons.events().size(), 1u);
    const TimedEvent& may = seasons.events()[0];
    // The start belongs to the event and the end doesn't, so two events that meet at midnight
    // never overlap.
    EXPECT_FALSE(may.IsActive(DateTime(2026, 4, 30, 23, 59, 59)));
    EXPECT_TRUE(may.IsActive(DateTime(2026, 5, 1)));
    EXPECT_FALSE(may.IsActive(DateTime(2026, 6, 1)));
}

}  // namespace
