/*
 * Plays a fairy's visit from her arrival to the gift on the ground, in a garden with one tulip,
 * and tries her animations by themselves. Fix() settles what she pays and whether she deals cards,
 * Call() puts her over the tulip, Catch() taps her, and what is then done in the gift's panel
 * decides what Dropped() or PickUp() finds. The data of the fairies are shared assets that the
 * tests change in place, and the balance in boost_gems runs on through a whole test.
 */
#include "minigames/fairies.h"

#include "buildings/buildings_test.h"
#include "economy/currency.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/scene/life_cycle.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "framework/event_listeners.h"
#include "framework/shared_values.h"
#include "inventory/loot_pickups.h"
#include "minigames/fairy_animations.h"
#include "minigames/panels/card_game.h"
#include "minigames/panels/fairy_panel.h"
#include "persistence/execution_states.h"
#include "persistence/game_clock.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/minigames.h"
#include "scenes/shared/services.h"
#include "scenes/shared/worlds.h"
#include "ui/view/cameras.h"
#include "ui/view/off_screen.h"
#include "worlds/worlds.h"

namespace {

struct FairiesTest : BuildingsTest {
    void SetUp() override {
        BuildingsTest::SetUp();
        OpenSections(2);
        spawn_flora->Raise("Test", PlantedFloraRequest{Kind("tulip_3"), PlaceOf(kPlantCell)});
        CloseNews();
    }

    static TreasureGoblinManager& Manager() { return *Scenes::Find<TreasureGoblinManager>(); }
    static PayingFairyData& Fairy(const char* key) { return *Assets::Get<PayingFairyData>(key); }
    // She pays exactly her share, with cards or without.
    static void Fix(const char* key, bool has_cards) {
        // A table with the single key 0 holds for each number of attempts, so earlier catches
        // change nothing. 2 lies above any chance that can be drawn, and 0 means no cards.
        Fairy(key).range_to_grant = {{{0, 1}}};
        Fairy(key).minigame_probability_by_attempt = {{{0, has_cards ? 2.0f : 0.0f}}};
    }
    // Puts her there directly, without CheckForSpawn(), so neither the bower nor the pause between
    // two visits nor luck has a say.
    static void Call(const char* key) {
        Manager().SpawnTreasureGoblin(&Fairy(key), PlaceOf(kPlantCell) + Vec3(0, 1, 0));
    }

    // Waits until she has grown in and taps a little above her place. There must be a fairy in the
    // garden. The screen point is worked out after ReachCell(), so that it fits the view as it
    // then is.
    void Catch() {
        Play(1.5);
        CloseNews();
        const Vec3 place = Manager().fairies().at(0)->object().position();
        ReachCell(tile_grid_manager->grid().PositionToCoord(place));
        Use(Vec2(CameraController::Main()->WorldToScreen(place + Vec3(0, 0.8f, 0))));
    }
    // What has dropped since the last time.
    static std::string Dropped() {
        // The short wait lets the loot appear. Each pickup is switched off once it is read, so
        // that the next call does not count it again. Nothing stands between two entries: two
        // piles would read "20 loot_gem20 loot_gem", so an expected "20 loot_gem" also proves that
        // there is a single pile.
        Play(0.2);
        std::string dropped;
        for (LootController* pickup : Scenes::Find<LootManager>()->object().GetAllBelow<LootController>()) {
            dropped += Format("{0} {1}", pickup->loot().count(), pickup->GetLootDataKey());
            pickup->object().SetActive(false);
        }
        return dropped;
    }
    void PickUp() {
        const Vec3 place = shared_loot_controllers->value[0]->object().position();
        ReachCell(tile_grid_manager->grid().PositionToCoord(place));
        Use(Vec2(CameraController::Main()->WorldToScreen(place + Vec3(0, 0.2f, 0))));
    }
    // Finds a card by the text on its front, even while it lies face down. If no card has that
    // value, at(0) throws.
    CardController& Card(const std::string& value) {
        auto cards = Find("Caught fairy/Cards").GetAllBelow<CardController>();
        std::erase_if(cards, [&](CardController* card) { return card->front_text() != value; });
        return *cards.at(0);
    }

    static constexpr Coord kPlantCell{9, 9};
};

TEST_F(FairiesTest, ComeToTheBowerOneAtATimeAndLeaveAgain) {
    auto count = [] { return Manager().fairies().size(); };
    // Moves the clock without running a frame and then asks for a fairy, so nothing else in the
    // garden goes on during the wait.
    auto check_after = [&](double seconds) {
        Clock::Move(TimeSpan::FromSeconds(seconds));
        Manager().CheckForSpawn();
        return count();
    };
    fairy_settings->spawn_probability = 1;
    EXPECT_EQ(check_after(0), 0) << "there is no bower";
    EXPECT_FALSE(Sees("Fairy sign"));

    lumen->Add(400, true);
    Build("Homes", "bower", {8, 8});
    RunUntil([&] { return count() == 1; }, 21);
    EXPECT_NE(Raised().find("treasure_goblin_spawned show_notification"), std::string::npos);
    Play(0.7);
    Play(0.3);
    Play(3);
    EXPECT_EQ(Manager().fairies()[0]->treasure_goblin_data(), &Fairy("fairy_lumen")) << "the others need more land";
    EXPECT_TRUE(Sees("Fairy sign"));
    Input::PointerDown(Vec2(Find("Fairy sign").position()));
    Play(0.4);
    EXPECT_TRUE(Says("Tooltip", "I gathered what your flowers spilled."));
    Input::PointerUp();
    Play(0.5);
    EXPECT_FALSE(Sees("Tooltip"));
    Tap("Fairy sign");
    Play(2);
    EXPECT_TRUE(Says("Tooltip", "I gathered what your flowers spilled.")) << "who only taps it must read it, too";
    EXPECT_TRUE(Says("Tooltip", "Tap her"));
    Play(4.5);
    EXPECT_FALSE(Sees("Tooltip"));

    // About 11.4 seconds have been played since she came. She is still there at 43.4, and at 46.4
    // she is gone.
    Play(32);
    EXPECT_EQ(count(), 1);
    Play(3);
    EXPECT_EQ(count(), 0);
    EXPECT_FALSE(Sees("Fairy sign"));

    Restart();
    fairy_settings->spawn_probability = 1;
    // Her last arrival lies some 46 seconds back, and the pause is counted from it: 60 more make
    // 106, which is too few, and the next 60 make 166, which is over 150.
    EXPECT_EQ(check_after(60), 0) << "150 seconds lie between two";
    EXPECT_EQ(check_after(60), 1);
    EXPECT_EQ(check_after(200), 1) << "one at a time";

    Fairy("fairy_lumen").cooldown = 1000;
    Fix("fairy_lumen", false);
    Catch();
    EXPECT_FALSE(Sees("Caught fairy/Close")) << "her gift can't be thrown away";
    Use("Caught fairy/Collect");
    Play(1);
    // 900 seconds are well over the pause of 150, so it is the cooldown of 1000 that holds her
    // back. After the clock has gone back a year, 1001 seconds are enough, although the time of
    // her catch then still lies ahead.
    EXPECT_EQ(check_after(900), 0) << "she rests after a catch";
    EXPECT_EQ(check_after(-86400 * 365), 0);
    EXPECT_EQ(check_after(1001), 1) << "a clock that was set back keeps nobody away";
}

TEST_F(FairiesTest, AreOutOfSightAndTheSignLeadsThere) {
    OpenSections(6);
    CloseNews();
    Call("fairy_lumen");
    move_camera_to_position->Raise("test", Vec3(100, 0, 0));
    Play(1.5);
    const auto sees_her = [] {
        const Vec3 place = Manager().fairies().at(0)->object().position();
        return OffScreen::IsTargetVisible(CameraController::Main()->WorldToScreen(place));
    };
    EXPECT_FALSE(sees_her());
    Tap("Fairy sign");
    Play(1.5);
    EXPECT_TRUE(sees_her());
}

TEST_F(FairiesTest, AreCaughtWhereTheSignLeadsWhateverStoodOpen) {
    Fix("fairy_bgem", false);
    for (const auto& [cell, opened] : {std::pair{kPlantCell, "Plant/Close"}, {Coord{8, 8}, "Tools/Hoe"}}) {
        Call("fairy_bgem");
        Play(1.5);
        CloseNews();
        Manager().fairies().at(0)->object().SetPosition(PlaceOf({9, 8}) + Vec3(0, 1, 0));
        UseCell(cell);
        ASSERT_TRUE(Sees(opened));
        Tap("Fairy sign");
        Play(1.5);
        // Catch() would go to her cell by itself; here the sign alone must have brought her under
        // the finger. The point is worked out after the view has moved.
        const Vec3 place = Manager().fairies().at(0)->object().position();
        Use(Vec2(CameraController::Main()->WorldToScreen(place + Vec3(0, 0.8f, 0))));
        EXPECT_FALSE(Sees(opened));
        Use("Caught fairy/Collect");
        Play(1);
    }
}

TEST_F(FairiesTest, DropNothingInABareGarden) {
    Fix("fairy_lumen", false);
    Call("fairy_lumen");
    // The last plant is fetched afresh in each round, since Remove() shortens the very list that
    // is read. With no plant left her yield is 0, and so is three times that.
    while (active_flora_controllers->GetCount() > 0)
        active_flora_controllers->GetList().back()->Remove(false);
    Catch();
    EXPECT_NE(WhyNot("Caught fairy/Boosted"), "") << "three times nothing is not for sale";
    Use("Caught fairy/Collect");
    EXPECT_EQ(Dropped(), "");
}

TEST_F(FairiesTest, OneWhoPaysNothingCanBeSentOff) {
    auto& plain = *Assets::Create<TreasureGoblinData>("fairy_plain");
    plain.visual_model = Fairy("fairy_lumen").visual_model;
    Manager().SpawnTreasureGoblin(&plain, PlaceOf(kPlantCell) + Vec3(0, 1, 0));
    Catch();
    Use("Caught fairy/Collect");
    EXPECT_FALSE(Sees("Caught fairy/Collect"));
    EXPECT_EQ(Dropped(), "");
}

TEST_F(FairiesTest, PayWhatTheGardenYieldsPlainlyOrBoosted) {
    // 15 seconds, and 5 for each section. A plant's yield is partly left to chance.
    const double yield = PlantAt(kPlantCell)->GetMaturityWithTime(600, true).value * 25 / 600;
    // Asks the open panel for the amount before any boost. The 25 seconds in the yield above are
    // 15 and twice 5, for the two sections of SetUp().
    auto offer = [&] {
        return Find<TreasureGoblinInteractionPanel>("Caught fairy").GetAmountToGrant(&Fairy("fairy_lumen"));
    };
    Fix("fairy_lumen", false);
    Fix("fairy_bgem", false);
    Fairy("fairy_bgem").headshot_model = Template::Find("fairy");

    Call("fairy_lumen");
    Catch();
    EXPECT_NE(Raised().find("treasure_goblin_caught"), std::string::npos);
    EXPECT_TRUE(Says("Caught fairy", "I gathered what your flowers spilled."));
    EXPECT_EQ(Read("Caught fairy/Owned gems"), "100");
    EXPECT_EQ(Unreadable("Caught fairy"), "");
    const double plain = offer();
    EXPECT_NEAR(plain, yield, yield * 0.15);
    EXPECT_TRUE(Says("Caught fairy/Collect", Format("{0}", plain)));
    Play(1);
    EXPECT_TRUE(Manager().fairies().empty());
    Manager().SpawnTreasureGoblin(&Fairy("fairy_bgem"), PlaceOf({8, 8}) + Vec3(0, 1, 0));  // in the same controller
    Use(Vec2(30, 30));                                                                     // a stray tap costs nothing
    Use("Caught fairy/Collect");
    EXPECT_EQ(Dropped(), Format("{0} loot_lumen_over", plain)) << "full jars don't swallow it";
    EXPECT_FALSE(Sees("Caught fairy/Card"));

    Catch();
    EXPECT_NE(Raised().find("show_headshot_camera"), std::string::npos);
    EXPECT_FALSE(Sees("Caught fairy/Boosted"));
    Use("Caught fairy/Collect");
    EXPECT_EQ(Dropped(), "20 loot_gem");
    Play(1);

    Call("fairy_lumen");
    Catch();
    const double boosted = 3 * offer();
    // The boost costs 50. With one gem too few the gift stays as it was, so it can still be
    // boosted once the other panel is closed.
    boost_gems->Set(49);
    Use("Caught fairy/Boosted");
    EXPECT_NE(Raised().find("out_of_premium_gems"), std::string::npos);
    EXPECT_EQ(Dropped(), "");
    Use("Boosts/Close");
    boost_gems->Set(50);
    Use("Caught fairy/Boosted");
    EXPECT_EQ(Dropped(), Format("{0} loot_lumen_over", boosted));
    EXPECT_EQ(boost_gems->Value, 0);
    EXPECT_EQ(save_current_world->data->ints.Get("fairy_lumen_minigame_attempts"), 2);
}

TEST_F(FairiesTest, GiveThreeTimesTheGemsForAnAd) {
    Fix("fairy_bgem", false);
    const double gems = boost_gems->Value;
    Call("fairy_bgem");
    Catch();
    EXPECT_TRUE(Says("Caught fairy/Ad", "60"));
    EXPECT_EQ(Unreadable("Caught fairy"), "");
    // Three times 20 gives the 60. The ad still runs after 14 seconds and must be over within 21;
    // the gems then lie on the ground, not yet in the balance.
    Use("Caught fairy/Watch");
    Play(14);
    EXPECT_EQ(Dropped(), "");
    RunUntil([] { return !ad_is_showing->Value(); }, 7);
    EXPECT_EQ(Dropped(), "60 loot_gem");
    EXPECT_EQ(boost_gems->Value, gems);
    Play(1);
    EXPECT_FALSE(Sees("Caught fairy/Card"));
}

TEST_F(FairiesTest, DealCardsAndDealThemAgainForGems) {
    Fix("fairy_bgem", true);
    // Her 20 gems are taken 1.01 times for the first card and 0.5 times more for each further one:
    // 20.2, 30.2, 40.2, 50.2 and 60.2, which the cards show as 20, 30, 40, 50 and 60.
    Fairy("fairy_bgem").minigame_randomized_multiplier = {1.01f, 1.01f};  // gems stay whole
    Fairy("fairy_bgem").minigame_randomized_increment = {0.5f, 0.5f};
    save_current_world->data->ints.Set("fairy_bgem_minigame_attempts", 3);
    // 39 pays for one new deal at 20 and leaves 19, one too few for a second.
    boost_gems->Set(39);
    Call("fairy_bgem");
    Catch();
    EXPECT_EQ(save_current_world->data->ints.Get("fairy_bgem_minigame_attempts"), 0);
    EXPECT_NE(WhyNot("Caught fairy/Collect"), "");
    EXPECT_NE(WhyNot("Caught fairy/Deal again"), "");
    EXPECT_TRUE(Says("Caught fairy", "Pick a card."));
    EXPECT_EQ(Read("Caught fairy/Collect"), "Collect");
    int revealed = 0;
    auto& game = Find<CardGameController>("Caught fairy");
    game.on_card_selected_animation_completed.Add(&game, [&] { ++revealed; });

    Tap(Card("30"));  // before they have begun to wiggle
    EXPECT_NE(WhyNot(Card("60")), "");
    Play(0.5);
    Play(1.5);
    EXPECT_EQ(revealed, 4);
    EXPECT_TRUE(Says("Caught fairy/Collect", "30"));
    EXPECT_TRUE(Says("Caught fairy/Collect", "Collect"));
    EXPECT_FALSE(Says("Caught fairy", "Pick a card."));
    EXPECT_EQ(Unreadable("Caught fairy"), "");
    // By now all five lie open. The x axis of the text must point along that of the world, or the
    // turned card would read mirrored. The overlay marks the chosen card alone; std::string makes
    // that comparison one of letters and not of pointers.
    for (const char* value : {"20", "30", "40", "50", "60"}) {
        EXPECT_TRUE(Sees(*Card(value)._front_text));
        EXPECT_NEAR((Card(value)._front_text->object().rotation() * Vec3(1, 0, 0)).x, 1, 0.001) << "it reads mirrored";
        EXPECT_EQ(Card(value)._overlay->alpha() > 0, value == std::string("30"));
    }

    // A new deal takes the first pick back: another card must be chosen before he can collect, and
    // the 30 is never paid out.
    Tap("Caught fairy/Deal again");
    EXPECT_EQ(boost_gems->Value, 19);
    EXPECT_NE(WhyNot("Caught fairy/Collect"), "");
    EXPECT_TRUE(Says("Caught fairy", "Pick a card."));
    Play(0.8);
    EXPECT_NE(WhyNot(Card("60")), "") << "it is still growing";
    Play(1);
    Tap(Card("50"));
    Play(2);
    EXPECT_NE(WhyNot("Caught fairy/Deal again"), "") << "too few gems";
    Use("Caught fairy/Collect");
    EXPECT_EQ(Dropped(), "50 loot_gem");

    boost_gems->Set(100);
    Fix("fairy_lumen_moon", true);
    // Steps of 1 from 1 on give three cards, for 1, 2 and 3 times her amount; the tap below goes
    // to the last.
    Fairy("fairy_lumen_moon").minigame_randomized_multiplier = {1, 1};
    Fairy("fairy_lumen_moon").minigame_randomized_increment = {1, 1};
    Call("fairy_lumen_moon");
    Catch();
    EXPECT_EQ(Find("Caught fairy/Cards").GetAllBelow<CardController>().size(), 3);
    EXPECT_TRUE(Says("Caught fairy/Boosted", "Boost: 3x"));
    EXPECT_NE(WhyNot("Caught fairy/Boosted"), "");
    Tap(Card(Format(
        "{0}", 3 * Find<TreasureGoblinInteractionPanel>("Caught fairy").GetAmountToGrant(&Fairy("fairy_lumen_moon")))));
    Play(2);
    EXPECT_NE(WhyNot("Caught fairy/Deal again"), "") << "he has the best card";
}

TEST_F(FairiesTest, WhoLeavesAnOpenGiftFindsItOnceInTheGarden) {
    Fix("fairy_bgem", true);
    Fairy("fairy_bgem").minigame_randomized_multiplier = {1.01f, 1.01f};
    Fairy("fairy_bgem").minigame_randomized_increment = {0.5f, 0.5f};
    Call("fairy_bgem");
    Catch();
    Tap(Card("30"));
    Play(2);
    request_local_save->Raise("Test");
    EXPECT_EQ(Dropped(), "") << "it is still on the card";
    Use("Caught fairy/Deal again");
    EXPECT_EQ(boost_gems->Value, 80);
    StayAway(TimeSpan::FromMinutes(6));
    // es_final is still completed from the first start. Without waiting for that to end, the next
    // line would be content at once, before the garden has loaded again.
    RunUntil([] { return !es_final->has_completed(); });
    RunUntil([] { return es_final->has_completed(); });
    Settle();
    PickUp();
    EXPECT_EQ(boost_gems->Value, 80 + 40) << "the middle one of the cards that he has paid for";

    Fix("fairy_bgem", false);
    double gems = boost_gems->Value;
    for (int gift : {20, 60}) {
        Call("fairy_bgem");
        Catch();
        if (gift == 60)
            Use("Caught fairy/Watch");
        // A minute away does not start the game anew, so the panel or the ad simply goes on.
        StayAway(TimeSpan::FromSeconds(60));
        EXPECT_EQ(shared_loot_controllers->GetCount(), 0);
        if (gift == 60)
            RunUntil([] { return shared_loot_controllers->GetCount() == 1; }, 21);
        else
            Use("Caught fairy/Collect");
        Play(1);
        PickUp();
        // The sum is raised inside the check, which evaluates it once: the balance goes from 120
        // to 140 and then to 200.
        EXPECT_EQ(boost_gems->Value, gems += gift);
    }
    Restart();
    EXPECT_EQ(shared_loot_controllers->GetCount(), 0);
    EXPECT_EQ(boost_gems->Value, gems);
}

TEST_F(FairiesTest, GemsInAnOpenGiftOutlastTheirWorld) {
    // The short run lets the change of world begin; until then es_final would still count as
    // completed from the old one.
    const auto await_world = [this] {
        Play(0.3);
        RunUntil([] { return es_final->has_completed(); });
        Settle();
    };
    // Returns the balance to expect once the world is left with this gift open. No card is picked,
    // so it is the 40 out of 20 to 60.
    const auto catch_one = [this] {
        Fix("fairy_bgem", true);
        Fairy("fairy_bgem").minigame_randomized_multiplier = {1.01f, 1.01f};
        Fairy("fairy_bgem").minigame_randomized_increment = {0.5f, 0.5f};
        Call("fairy_bgem");
        Catch();
        return boost_gems->Value + 40;  // of cards that lie face down, it is the middle one
    };
    double gems = catch_one();
    // The gems are credited while the event is raised; no frame runs before the check.
    prestige->Raise("Test");
    EXPECT_EQ(boost_gems->Value, gems);

    go_to_world->Raise("Test", Assets::Get<WorldData>("world_2"));
    await_world();
    OpenSections(2);
    CloseNews();
    gems = catch_one();
    // 4500 seconds are the 75 minutes of the race, so its results come up while the gift is still
    // open.
    time_data->SetTimeInSeconds(4500, 4500);
    Play(0.5);
    Use("Results/Restart");
    Play(1.5);
    Tap("td_account_sure/Yes");
    await_world();
    EXPECT_EQ(boost_gems->Value, gems + 50) << "the race has its own prize";
    EXPECT_EQ(shared_loot_controllers->GetCount(), 0);
}

struct FairyAnimationsTest : EngineTest {};

TEST_F(FairyAnimationsTest, GrowInAfreshAndPopOnceAfterThePress) {
    for (bool is_ball : {true, false}) {
        SCOPED_TRACE(is_ball);
        SceneObject& visual = SceneObject::New("Visitor");
        // Kept inactive until the body is set, so that the animation does not start without it.
        // The scale of 3 tells the two kinds apart: the ball grows to 1, the fairy to the scale
        // she was given.
        visual.SetActive(false);
        SceneObject& body = SceneObject::New("Body", &visual);
        body.SetLocalScale(3);
        if (is_ball)
            visual.Add<BallOfLightAnimationController>()._lumen = body;
        else
            visual.Add<LumenFairyAnimationController>()._lumen_fairy = body;
        auto& animation = *visual.Get<TreasureGoblinAnimationController>();

        visual.SetActive(true);
        RunSeconds(0.1);
        animation.OnMouseButtonDown();  // and the finger slides off
        RunSeconds(1.6);
        EXPECT_NEAR(body.local_scale().x, is_ball ? 1 : 3, 0.01);
        const Vec3 pressed_at = body.local_position();
        RunSeconds(1);
        EXPECT_NE(body.local_position(), pressed_at);
        visual.SetActive(false);

        // Each round starts again from scale 0. A quick tap pops between 0.9 and 1.1 seconds after
        // the release, but one held for 0.5 seconds between 0.7 and 0.9, as part of the press has
        // been played by then.
        for (double held : {0.0, 0.5}) {
            visual.SetActive(true);
            EXPECT_EQ(body.local_scale().x, 0);
            RunSeconds(1.2);
            EXPECT_FLOAT_EQ(body.local_scale().x, is_ball ? 1 : 3);
            const Vec3 before = body.local_position();
            RunSeconds(2);
            EXPECT_NE(body.local_position(), before);

            int popped = 0;
            animation.OnMouseButtonDown();
            RunSeconds(held);
            animation.OnMouseButtonUp({&animation, [&] { ++popped; }});
            RunSeconds(held > 0 ? 0.7 : 0.9);
            EXPECT_EQ(popped, 0);
            RunSeconds(0.2);
            EXPECT_EQ(popped, 1);
            EXPECT_EQ(body.local_scale().x, 0);
            visual.SetActive(false);
        }
    }
}

}  // namespace
