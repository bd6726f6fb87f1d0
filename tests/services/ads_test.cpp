/*
 * Plays the rewarded ads and the consent dialog through the game's own panels, and checks what
 * they pay, when they are held back and what the ad network is told. AdsTest covers in-house ads,
 * networks faked inside the test, settings from the server and sources that fail; ConsentTest
 * starts a new player in a region where the dialog comes up. A typical run opens the Boosts panel,
 * starts an ad, lets time pass, and compares boost_gems, the unit's state and its count of watched
 * ads. Clock steps stand for long waits, while Play and RunUntil let the game itself go on.
 */
#include "engine/platform/ads.h"

#include "economy/currency.h"
#include "engine/canvas/toggle.h"
#include "engine/core/main_thread.h"
#include "engine/data/json.h"
#include "engine/device/facts.h"
#include "engine/platform/platform.h"
#include "flora_screens/breathing_circle.h"
#include "flora_screens/showcase_request.h"
#include "framework/shared_values.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/services.h"
#include "services/ads/ad_unit.h"
#include "services/ads/ads_manager.h"
#include "services/ads/internal_ads.h"
#include "support/garden_test.h"
#include "tutorial/tutorial_manager.h"
#include "ui/widgets/buttons.h"

namespace {

struct AdsTest : GardenTest {
    void OpenMenu() {
        Use("Top bar/Gems");
        // The balance is zeroed once the panel is open, so that tests can compare with plain sums:
        // 200 after one paid ad, 400 after two.
        boost_gems->Set(0);
    }
    // Replaces the manager's whole list with a single entry, so that no other kind of in-house ad
    // can be picked.
    static void AlwaysShow(InternalAdStrategy* kind) { The<InternalAdsManager>()._ad_strategies = {{1, kind}}; }
    static void WatchToTheEnd() {
        // The flag falls when the ad ends; the second played after it leaves room for the reward
        // and the panel to follow.
        RunUntil([] { return !ad_is_showing->Value(); }, 21);
        Play(1);
    }
    // Needs the Boosts panel to be open: after the clock has jumped, the panel gets two seconds to
    // catch up before its button is used.
    void TryAgainAfter(double seconds) {
        Clock::Move(TimeSpan::FromSeconds(seconds));
        Play(2);
        Use("Boosts/Try again");
    }
};

TEST_F(AdsTest, InHouseOnesPayAtTheirEndWithinTheLimits) {
    OpenMenu();
    EXPECT_TRUE(Says("Boosts/Ad", "0 / 5 per day"));
    EXPECT_FALSE(Sees("Boosts/Help")) << "nothing has failed";
    EXPECT_EQ(Unreadable("Boosts"), "");
    AlwaysShow(ad_showcase);
    Use("Boosts/Watch");
    // Neither a tap nor the back button may cut the ad short or bring the reward forward, so the
    // balance is still zero 13 seconds later.
    Use(Vec2(540, 960));
    PressBack();
    Play(13);
    EXPECT_EQ(boost_gems->Value, 0);
    WatchToTheEnd();
    EXPECT_EQ(boost_gems->Value, 200);
    // The panel may or may not have outlasted the ad, so it is opened again only when its card is
    // gone.
    if (!Sees("Boosts/Card"))
        Use("Top bar/Gems");
    EXPECT_TRUE(Says("Boosts/Ad", "1 / 5 per day"));
    EXPECT_EQ(Unreadable("Boosts"), "");
    Play(1);
    // The expected text stops at the tens of seconds, as the exact second depends on the frames
    // played. With 4m 58s left, the step of 280 seconds and the two played after it leave 16,
    // which the next text matches by its leading 1.
    EXPECT_TRUE(Says("Boosts/Ad", "No ad just now\n\n4m 5"));
    Clock::Move(TimeSpan::FromSeconds(280));
    Play(2);
    EXPECT_TRUE(Says("Boosts/Ad", "No ad just now\n\n1"));
    EXPECT_NE(WhyNot("Boosts/Watch"), "") << "the next one is held back";
    Use("Boosts/Help");
    EXPECT_TRUE(Says("Boosts/Explanation", "3: No ad is on offer"));
    // Twenty seconds are more than what was left of the wait, so the panel must drop both the help
    // button and its explanation.
    TryAgainAfter(20);
    EXPECT_FALSE(Sees("Boosts/Help") || Sees("Boosts/Explanation"));

    // A reveal waits until the circle has gone.
    AlwaysShow(ad_breathing);
    Use("Boosts/Watch");
    show_flora_rotation->Raise(
        "Test", FloraRotationAnimationData::Builder().WithSpecificFlora(Kind("tulip_1")).IsDiscovery().Build());
    Play(1);
    EXPECT_FALSE(The<FloraRotationAnimationController>().is_active());
    WatchToTheEnd();
    EXPECT_TRUE(The<FloraRotationAnimationController>().is_active());
    EXPECT_EQ(boost_gems->Value, 400);
    EXPECT_EQ(ad_gems->ad_watched_count(), 2);

    // resize keeps the two ads that were really watched and appends three stamped with the present
    // time, which makes five, the daily limit that the panel shows.
    save_persistent->data->ad_history.Value()["gems"].resize(5, {"ad_in_house", Clock::UtcNow()});
    // Restart goes on from the save, so the padded history has to be written first.
    request_local_save->Raise("Test");
    Restart();
    EXPECT_EQ(ad_gems->current_state(), AdUnitState::FrequencyCapped);
    // The limit is counted for each unit by itself: a full history under "gems" leaves ad_fairy
    // free.
    EXPECT_TRUE(ad_fairy->IsAdAvailable());
    Clock::Move(TimeSpan::FromDays(1));
    Restart();
    EXPECT_TRUE(ad_gems->IsAdAvailable());
}

TEST_F(AdsTest, ComeAgainTheNextDayInAnAppThatStaysOpen) {
    for (double days : {1, -400}) {  // the clock goes on, or is put right
        // resize adds only what is lacking. In the second round fresh stamps get in only as far as
        // the entries of the first have been dropped from the history by then.
        save_persistent->data->ad_history.Value()["gems"].resize(5, {"ad_in_house", Clock::UtcNow()});
        ad_gems->RefreshRewardedAds();
        Play(0.5);
        EXPECT_EQ(ad_gems->current_state(), AdUnitState::FrequencyCapped);
        Clock::Set(Clock::UtcNow() + TimeSpan::FromDays(days));
        // There is no restart here, so the unit has to notice the changed date by itself while the
        // game runs.
        RunUntil([] { return ad_gems->IsAdAvailable(); }, 65);
    }
}

TEST_F(AdsTest, WatchedWhileTheClockRanAheadBlockNothing) {
    Clock::Set(Clock::UtcNow() + TimeSpan::FromHours(3));
    OpenMenu();
    AlwaysShow(ad_breathing);
    Use("Boosts/Watch");
    WatchToTheEnd();
    // The stamp of the watched ad now lies three hours ahead. Counted from it, the wait would be 3
    // * 3600 + 300 = 11100 seconds, yet no more than 300 may be asked for.
    Clock::Set(Clock::UtcNow() - TimeSpan::FromHours(3));
    Play(65);
    EXPECT_LE(ad_gems->SecondsUntilNext(), 300);
    if (!Sees("Boosts/Card"))
        Use("Top bar/Gems");
    TryAgainAfter(300);
    EXPECT_TRUE(ad_gems->IsAdAvailable());
}

TEST_F(AdsTest, PayOnceForTwoTapsAndNothingForTimeInTheBackground) {
    OpenMenu();
    AlwaysShow(ad_breathing);
    ASSERT_TRUE(ad_gems->ShowAd({}));
    // One ad on screen blocks a second start from its own unit and from another one, and the
    // refusal shows in the returned value.
    EXPECT_FALSE(ad_gems->ShowAd({}));
    EXPECT_FALSE(ad_fairy->ShowAd({}));
    // The minute away is longer than a whole ad, so a reward after the 10 seconds played next
    // would mean that absence had counted as watching.
    StayAway(TimeSpan::FromSeconds(60));
    Use(Vec2(1000, 1796));
    Play(10);
    EXPECT_EQ(boost_gems->Value, 0);
    WatchToTheEnd();
    EXPECT_EQ(boost_gems->Value, 200);
}

TEST_F(AdsTest, OfASilentNetworkCannotBeAskedFor) {
    // Keeps the failure callback and calls neither of the two, so the test decides when the
    // network gives up.
    struct Network : AdNetwork {
        void Start(Callback<>) override {}
        void Load(const std::string&, const TextMap&, Callback<std::shared_ptr<NetworkAd>>,
                  Callback<const ServiceError&> failed) override {
            give_up = failed;
        }
        Callback<const ServiceError&> give_up;
    };
    const auto network = std::make_shared<Network>();
    platform.ads = network;
    // The unit was set up before the network was exchanged; the refresh makes it ask the new one,
    // which also fills give_up.
    ad_gems->RefreshRewardedAds();
    OpenMenu();
    EXPECT_TRUE(Says("Boosts/Ad", "Loading...\n30"));
    EXPECT_NE(WhyNot("Boosts/Watch"), "");
    // The failure ends the wait early, and the button is free again although no network ad has
    // come.
    network->give_up({5, "Too slow"});
    Play(0.3);
    EXPECT_EQ(WhyNot("Boosts/Watch"), "");
}

TEST_F(AdsTest, OneThatIsInterruptedByAReloadPaysNothingAndComesAgain) {
    OpenMenu();
    Use("Boosts/Watch");
    request_local_save->Raise("Test");
    reload_game_level->Raise("Test");
    // Longer than the 21 that WatchToTheEnd allows an ad, so one that had survived the reload
    // would have ended and paid by now.
    Play(25);
    EXPECT_EQ(ad_gems->ad_watched_count(), 0);
    EXPECT_FALSE(ad_is_showing->Value());
    EXPECT_TRUE(ad_gems->IsAdAvailable());
}

TEST_F(AdsTest, OfTheNetworkPayOnlyWhenTheNetworkSaysSo) {
    // Stores the reward callback in place of playing anything; the test then speaks for the
    // network through OnOpened, reward, OnClosed and OnFailed.
    struct Video : NetworkAd {
        bool CanShow() const override { return true; }
        void Show(Callback<> rewarded) override { reward = rewarded; }
        Callback<> reward;
    };
    struct Network : AdNetwork {
        void Start(Callback<>) override {}
        void Load(const std::string&, const TextMap&, Callback<std::shared_ptr<NetworkAd>> then,
                  Callback<const ServiceError&>) override {
            // A new ad is made for each request and kept in video as well, so the test can reach
            // the latest one. The answer goes through the main thread's queue, as a real network
            // would reply later.
            MainThread::Post([then, loaded = video = std::make_shared<Video>()] { then(loaded); });
        }
        std::shared_ptr<Video> video;
    };
    const auto network = std::make_shared<Network>();
    platform.ads = network;
    ad_gems->RefreshRewardedAds();
    OpenMenu();

    Use("Boosts/Watch");
    network->video->OnOpened();
    network->video->OnClosed();
    Play(1);
    EXPECT_EQ(boost_gems->Value, 0) << "closed early";

    // No clock step is needed here: an ad that paid nothing starts no waiting time, unlike the
    // paid one below, which takes 300 seconds.
    Use("Boosts/Watch");
    network->video->OnOpened();
    network->video->reward();
    network->video->OnClosed();
    Play(1);
    EXPECT_EQ(boost_gems->Value, 200);

    TryAgainAfter(300);
    Use("Boosts/Watch");
    network->video->OnFailed({0, "Broken"});
    Play(1);
    EXPECT_TRUE(ad_is_showing->Value()) << "an in-house one takes its place";
    WatchToTheEnd();
    EXPECT_EQ(boost_gems->Value, 400);
}

TEST_F(AdsTest, TakeTheirLimitsFromTheServer) {
    auto send = [](const std::string& settings) {
        send_title_data->Raise("Test", TextMap{{"ads_settings", settings}});
    };
    const std::string shipped = The<AdsManager>().OutputAdSettingsJson();
    // An unfinished piece of JSON that breaks off after duration_min; the cases below add the
    // number and the closing braces.
    const std::string in_house = R"({"strategies": {"ad_in_house": {"frequency_cap": 10, "duration_min": )";
    // Some of these are broken text and others well-formed JSON with unusable values. The one with
    // "soon" also carries a valid limit for ad_gems, which must not be taken over either: a
    // message is applied whole or not at all.
    for (const std::string& bad : std::vector<std::string>{
             "{broken", "7", "[]", std::string(90'000, '['), "{" + std::string(200'000, ' ') + "}",
             R"({"ad_units": {"ad_gems": {"frequency_cap": 1}, "ad_fairy": {"cooldown": "soon"}}})",
             R"({"ad_units": {"ad_gems": {"frequency_cap": 1e30}}})", in_house + R"(15, "duration_max": 1e30}}})",
             in_house + R"(-1, "duration_max": 20}}})"}) {
        send(bad);
        EXPECT_NE(Complaints(), "") << bad.substr(0, 100);
        EXPECT_EQ(The<AdsManager>().OutputAdSettingsJson(), shipped) << bad.substr(0, 100);
    }
    // Unknown names are no reason to refuse the message. The unit "nowhere" and the strategy
    // "nobody" are passed over, the fallback stays as it was, and the known values take effect.
    send(R"({"ad_units": {"nowhere": {}, "ad_gems": {"frequency_cap": 3, "fallback_strategy": "nobody",
                 "strategy_ad_unity_settings": {"nobody": {}, "ad_in_house": {"weight": 2}}}},
             "strategies": {"ad_in_house": {"frequency_cap": 7, "duration_min": 30, "duration_max": 40}}})");
    auto now = Json::Read<AdsSettings>(The<AdsManager>().OutputAdSettingsJson());
    EXPECT_EQ(now.ad_units["ad_gems"].frequency_cap, 3);
    EXPECT_EQ(now.ad_units["ad_gems"].fallback_strategy, "ad_in_house");
    EXPECT_EQ(now.ad_units["ad_gems"].strategy_ad_unity_settings.size(), 1u);
    EXPECT_EQ(now.ad_units["ad_fairy"].frequency_cap, 5);
    EXPECT_EQ(now.strategies["ad_in_house"].duration_max, 40);

    MeditationCircleIAS circle;
    circle._loop_duration = {4, 8};
    // The result lies within 4 to 8 and goes into the given length a whole number of times: 36 = 6
    // * 6 and 35 = 5 * 7.
    EXPECT_EQ(circle.GetLoopDuration(36), 6);
    EXPECT_EQ(circle.GetLoopDuration(35), 7);
}

TEST_F(AdsTest, OfSourcesThatFailAreNeverShown) {
    auto* flaky = Assets::Create<TestRewardedAdStrategy>("flaky");
    flaky->_load_failure_chance = 1;
    // With both ends at 1 the delay is fixed, which is why an ad is still lacking after 0.5
    // seconds and there after 1.5.
    flaky->_delay_range = {1, 1};
    ad_gems->_strategy_manager = {{{{1, 0, 5}, Assets::Create<NullAdStrategy>("none")}}, flaky};
    ad_gems->Initialize();
    Play(2);
    EXPECT_EQ(ad_gems->current_state(), AdUnitState::NoAdAvailable);
    EXPECT_FALSE(ad_gems->ShowAd({}));
    flaky->_load_failure_chance = 0;
    ad_gems->RefreshRewardedAds();
    Play(0.5);
    EXPECT_FALSE(ad_gems->IsAdAvailable());
    Play(1);
    EXPECT_TRUE(ad_gems->IsAdAvailable());

    // Loading still works at this point and only showing fails, which must count as no watched ad
    // and leave none on offer.
    flaky->_show_failure_chance = 1;
    ad_gems->Initialize();
    Play(2);
    ad_gems->ShowAd({});
    Play(1);
    EXPECT_EQ(ad_gems->current_state(), AdUnitState::NoAdAvailable);
    EXPECT_EQ(ad_gems->ad_watched_count(), 0);

    auto told = [](const RewardedAdError& error) { return Format("{0} {1}", error.GetCode(), error.GetMessage()); };
    EXPECT_EQ(told(NullAdStrategy().CreateRewardedAd()->error), "0 Null Ad");
    EXPECT_EQ(told(AdNetworkStrategy().CreateRewardedAd()->error), "-1 No Error Found");
}

struct ConsentTest : GardenTest {
    // The constructor runs before the fixture's set-up, so the region and the empty save are in
    // place when the game starts.
    ConsentTest() {
        Facts::Get().region = "DE";
        BeANewPlayer();
    }
    static bool Saved(const char* key) { return save_persistent->data->bools.Get(key); }
};

TEST_F(ConsentTest, TheNetworkHearsNothingBeforeTheAnswerAndKeepsToARefusal) {
    Play(5);
    EXPECT_EQ(Unreadable("Consent"), "");
    Use("Consent/More options");
    Use(Find<URLButton>("Consent/Links"));
    EXPECT_EQ(Asked("links"), "https://garden.example/privacy");
    EXPECT_EQ(Unreadable("Consent"), "");
    Use("Consent/Let me choose");
    Use("Consent/Back");
    Use("Consent/Let me choose");
    // The switches start in the on position, so one use refuses advertising while analytics, left
    // alone, is saved as given.
    Use(Find<Toggle>("Consent/td_consent_advertising"));
    EXPECT_EQ(Asked("ads"), "");
    Use("Consent/Confirm");
    Play(3);
    EXPECT_TRUE(Saved("consent_analytics"));
    EXPECT_FALSE(Saved("consent_advertising"));
    const std::string load = R"(; load an ad for "test-rewarded" {"npa":"1"})";
    // The network is started only after Confirm, and both requests carry the npa mark that goes
    // with a refusal.
    EXPECT_EQ(Asked("ads"), "start" + load + load);
    RunUntil([] { return The<TutorialManager>().current_state_showing != nullptr; }, 5);
    StayAway(TimeSpan::FromSeconds(2));

    Restart();
    EXPECT_FALSE(Sees("Consent"));
    EXPECT_EQ(Asked("ads"), "start" + load + load);
}

TEST_F(ConsentTest, CanBeGivenWithOneTap) {
    Use("Consent/Accept all");
    EXPECT_TRUE(Saved("consent_analytics") && Saved("consent_advertising"));
    EXPECT_EQ(Asked("ads").find("npa"), std::string::npos);
    EXPECT_TRUE(ad_gems->IsAdAvailable());

    // Raising the channel with an unchanged answer must not load anything anew; only the changed
    // answer below replaces the ads.
    consent_done->Raise("Test");
    EXPECT_EQ(Asked("ads"), "");
    save_persistent->data->bools.Set("consent_advertising", false);
    consent_done->Raise("Test");
    EXPECT_NE(Asked("ads").find("npa"), std::string::npos) << "what was loaded for him is replaced";
    Play(0.5);
    EXPECT_TRUE(ad_gems->IsAdAvailable());
}

TEST_F(AdsTest, TheSettingsLeadToThePrivacyPolicy) {
    Use("Settings");
    Drag("td_settings/List", {0, 1500});
    Play(0.5);
    Use("td_settings/td_privacy");
    EXPECT_TRUE(Says("td_privacy/Status", "Status: NotRequired\nCan Request Ads: True"));
    Use("td_privacy/Options");
    EXPECT_EQ(Asked("links"), "https://garden.example/privacy");
}

}  // namespace
