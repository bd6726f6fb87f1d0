/*
 * Checks which events reach the analytics service and the social service, in what order, and under
 * which consent. Listener takes the place of the real analytics and writes each call into one
 * string, which Heard hands over and empties; Asked("social") does the like for the social side.
 * The first tests cover the counting rules, separate counts for each world and the queue before
 * the service is ready. ReportingConsentTest then works the consent dialog and the settings, and
 * expects silence wherever consent is lacking, also after a restart.
 */
#include "engine/platform/analytics.h"

#include "engine/canvas/toggle.h"
#include "engine/core/main_thread.h"
#include "engine/device/facts.h"
#include "engine/device/files.h"
#include "engine/platform/platform.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/services.h"
#include "services/analytics/analytics_events.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/social_service.h"
#include "support/garden_test.h"
#include "worlds/worlds.h"

namespace {

// Notes all that it is handed, also while it doesn't collect.
struct Listener : Analytics {
    void CheckReady(Callback<bool> then) override {
        heard += "check ";
        // The value of is_ready is copied when the question is put, so changing it later has no
        // effect until CheckReady is called again.
        MainThread::Post([then, is_ready = is_ready] { then(is_ready); });
    }
    void SetCollection(bool on) override { heard += on ? "on " : "off "; }
    void LogEvent(const std::string& name, const TextMap& parameters) override {
        heard += name;
        // An event is noted as its name, then ",key=value" for each parameter if those are wanted,
        // then a blank that parts it from the next.
        for (const auto& [key, value] : parameters)
            heard += tells_parameters ? "," + key + "=" + value : "";
        heard += " ";
    }

    std::string heard;
    bool is_ready = true, tells_parameters = false;
};

struct AnalyticsTest : GardenTest {
    // The listener has to be in place before the game starts, or the first check and the events of
    // the start would go elsewhere.
    void Start() override {
        platform = LocalPlatform();
        platform.analytics = service;
        GardenTest::Start();
    }
    // Empties the record as it reads it, so each call gives what has come in since the last one; a
    // bare call serves to discard.
    std::string Heard() { return std::exchange(service->heard, {}); }
    void GoTo(size_t world) {
        go_to_world->Raise("test", worlds->list[world]);
        // es_final may still be complete from the world before; the short play lets the change
        // begin, so that the wait is for the new world.
        Play(0.3);
        RunUntil([] { return es_final->has_completed(); });
        Settle();
    }

    // Held by the test and the platform together, so the test can read and alter it while the game
    // uses it.
    std::shared_ptr<Listener> service = std::make_shared<Listener>();
};

const std::string kSocialOn = "automatic events on; advertiser id on; ";
const std::string kSocialOff = "automatic events off; advertiser id off";
const std::string kAppOpen = "the app is in use; event AppOpen (app_open, App Opened, true)";
const std::string kSocialStart =
    "start; " + kSocialOn + kAppOpen +
    "; event EVENT_NAME_ADDED_TO_WISHLIST (EVENT_NAME_ADDED_TO_WISHLIST, Added to Wishlist, true)";

TEST_F(AnalyticsTest, RulesSendByTheCount) {
    auto* at = Assets::Create<FireAtThresholds>("at");
    auto* before = Assets::Create<FireBeforeThreshold>("before");
    auto* every = Assets::Create<FireEveryIncrement>("every");
    auto& event = *Assets::Create<AnalyticsEvent>("event");
    event.event_name = "e";
    // Out of order on purpose: the rules must go by the values, with 3 as the highest, and not by
    // the position in the list.
    event.thresholds_to_fire_at = {3, 1};
    auto five_raises = [&](EventType* rule, int prestiges = 0) {
        Heard();
        event._types = {rule};
        // Load sets the count back, so each rule begins its five raises from nothing. The number
        // in the expected names is the string handed to Count and not the count itself.
        event.Load(prestiges, 0);
        for (int raise = 1; raise <= 5; ++raise)
            event.Count(std::to_string(raise), {});
        return Heard();
    };
    EXPECT_EQ(five_raises(at), "e_1 e_3 ");
    EXPECT_EQ(five_raises(before), "e_1 e_2 ");
    // With this flag the raises beyond the rule's own range are sent too, marked "_max": after the
    // highest threshold for the first rule, so from 4 on, and from the threshold itself for the
    // second, so from 3 on.
    at->fire_max_event = before->fire_max_event = true;
    EXPECT_EQ(five_raises(at), "e_1 e_3 e_4_max e_5_max ");
    EXPECT_EQ(five_raises(before), "e_1 e_2 e_3_max e_4_max e_5_max ");
    EXPECT_EQ(five_raises(every, 9), "e_1 e_2 e_3 e_4 e_5 ");
    for (EventType* rule : std::initializer_list<EventType*>{at, before, every}) {
        // A restricted rule still sends with no prestige and falls silent from the first one.
        rule->_is_prestige_restricted = true;
        EXPECT_NE(five_raises(rule, 0), "") << rule->name();
        EXPECT_EQ(five_raises(rule, 1), "") << rule->name();
    }

    event.Load(0, 0);
    // A false value is not counted as a happening unless the event is told to ignore booleans.
    event.Count(false, {});
    EXPECT_EQ(event.count_of_event, 0);
    event.ignore_game_event_boolean = event.ignore_string_parameter = true;
    event.Count(false, {});
    event.Count(std::string("shop"), {});
    event.Count(Payload(7), {});
    // ignore_string_parameter keeps a lone string out of the name, but a pair still adds its first
    // part to it and leaves the second in parameter_name.
    event.Count(Payload(Parameters{"shop", "open"}), {});
    EXPECT_EQ(Heard(), "e e e e_shop ");
    EXPECT_EQ(event.parameter_name, "open");

    event.thresholds_to_fire_at = {};
    event._types = {before};
    event.Count(true, {});
    EXPECT_EQ(Complaints(), "before Event e has no thresholds to fire at, returning");
}

TEST_F(AnalyticsTest, EachWorldCountsForItselfAndEachDeedOnce) {
    EXPECT_EQ(Asked("social"), kSocialStart);
    Heard();
    service->tells_parameters = true;
    OpenFirstSection();
    EXPECT_NE(Heard().find("section_opened_1,location=meadow,level=main,index=none "), std::string::npos);
    auto pull_weeds = [&](int count) {
        Heard();
        while (count-- > 0)
            weed_removed_string->Raise("test", "weed");
        return Heard();
    };
    // Nine here and one in the other world: with a shared count the next one here would be the
    // eleventh, but it has to be the tenth, which is sent.
    pull_weeds(9);
    GoTo(1);
    EXPECT_EQ(pull_weeds(1), "weeds_removed,location=hollow,level=main,index=none ");
    GoTo(0);
    EXPECT_EQ(Heard(), "") << "what is loaded is no news";
    EXPECT_EQ(Asked("social"), "") << "another world is no other visit";

    service->tells_parameters = false;
    Clock::Move(TimeSpan::FromDays(1));
    // Written before Restart because the tap is reported at the start of the game; the later
    // change of world must not report it again.
    Files::Write(Files::DataFolder() + "/notifications.json", R"({"opened_by": 107})");
    Restart();
    EXPECT_TRUE(Heard().starts_with("check on day_played_1 notification_tapped_107 "));
    EXPECT_EQ(pull_weeds(1), "weeds_removed ") << "the tenth";
    GoTo(1);
    EXPECT_EQ(Heard().find("tapped"), std::string::npos);
}

TEST_F(AnalyticsTest, EventsWaitInOrderUntilTheServiceIsReady) {
    service->is_ready = false;
    Restart();
    service->tells_parameters = true;
    Heard();
    auto& manager = The<AnalyticsServiceManager>();
    weed_removed_string->Raise("test", "weed");
    // Other events wait in the queue, but dialogue is dropped while the service isn't ready. The
    // expected ending below has no place for "lost" between the weeds and "b".
    manager.LogDialogueEvent("lost");
    manager.LogEvent("b", "door");
    manager.LogEvent("c", "w", "l", "p");
    EXPECT_EQ(Heard(), "");
    service->is_ready = true;
    // Makes the manager ask the service again; setting is_ready alone would not be noticed.
    consent_done->Raise("test");
    Play(0.2);
    manager.LogDialogueEvent("hob");
    EXPECT_TRUE(service->heard.ends_with(
        " weeds_removed b,door=success c,location=w,level=l,index=p npc_dialogue_data,hob=success "))
        << service->heard;

    Asked("social");
    SocialEvent event;
    event.content_id = "id";
    SocialEventHandler(true).LogEvent(event, "name", "what", "true");
    EXPECT_EQ(Asked("social"), "event name (id, what, true)");
}

struct ReportingConsentTest : AnalyticsTest {
    ReportingConsentTest() { Facts::Get().region = "DE"; }
    // Turns each named switch over from wherever it stands, so the caller has to know its
    // position: on at first, and later as last confirmed.
    void Flip(std::initializer_list<std::string> switches) {
        for (const std::string& name : switches)
            Use(Find<Toggle>("Consent/td_consent_" + name));
        Use("Consent/Confirm");
    }
    void FlipInTheSettings(std::initializer_list<std::string> switches) {
        Use("Settings");
        Drag("td_settings/List", {0, 1500});
        Play(0.5);
        Use("td_settings/td_privacy");
        EXPECT_EQ(Unreadable("Dialogs/td_privacy"), "");
        Use("td_privacy/Choose");
        Flip(switches);
        Use("Dialogs/td_privacy/Close");
        Use("td_settings/Close");
    }
};

TEST_F(ReportingConsentTest, NothingIsToldBeforeTheAnswerNorAgainstIt) {
    Use("Consent/More options");
    Use("Consent/Let me choose");
    EXPECT_EQ(Heard() + Asked("social") + Asked("ads"), "");
    Flip({"analytics", "advertising"});
    OpenFirstSection();
    // Opening a section would be news, but after the refusal the record ends with the collection
    // switched off.
    EXPECT_EQ(Heard(), "check off ");
    EXPECT_EQ(Asked("social"), kSocialOff);
    Restart();
    EXPECT_EQ(Heard(), "check off ");
    EXPECT_EQ(Asked("social"), kSocialOff);

    FlipInTheSettings({"analytics"});
    EXPECT_EQ(Heard(), "on consent_given_True_False ") << "and nothing from before";
    // The social service depends on the advertising switch alone, so consent to analytics doesn't
    // start it.
    EXPECT_EQ(Asked("social"), "");
    FlipInTheSettings({"advertising"});
    EXPECT_EQ(Asked("social"), kSocialStart);
}

TEST_F(ReportingConsentTest, AWithdrawalHoldsAtOnceAndAgainstAnOlderSave) {
    Use("Consent/Accept all");
    EXPECT_TRUE(Heard().starts_with("check on consent_show_1 "));
    EXPECT_EQ(Asked("social"), kSocialStart);

    Asked("ads");
    FlipInTheSettings({"analytics", "advertising"});
    OpenFirstSection();
    // The showing of the dialog may still be told, as consent holds until Confirm; after "off"
    // nothing may follow, not even the section just opened.
    EXPECT_TRUE(Heard().ends_with("consent_show_3 off "));
    EXPECT_EQ(Asked("social"), kSocialOff);
    const std::string load = R"(load an ad for "test-rewarded" {"npa":"1"})";
    EXPECT_EQ(Asked("ads"), load + "; " + load) << "in place of those that knew him";

    // The saved flags now contradict the refusal, and the refusal must win. It therefore has to be
    // remembered apart from these flags, which the next restart, with the flags cleared and
    // another region, confirms.
    for (const char* key : {"consent_analytics", "consent_advertising"})
        save_persistent->data->bools.Set(key, true);  // as the cloud may still have it
    Restart();
    EXPECT_EQ(Heard(), "check off ");
    EXPECT_EQ(Asked("social"), kSocialOff);
    EXPECT_EQ(Asked("ads"), "start; " + load + "; " + load);

    Facts::Get().region = "US";
    save_persistent->data->bools.Clear();  // a save from where nobody is asked
    Restart();
    EXPECT_EQ(Heard(), "check off ");
    EXPECT_EQ(Asked("social"), kSocialOff);
    EXPECT_EQ(Asked("ads"), "start; " + load + "; " + load);
}

}  // namespace
