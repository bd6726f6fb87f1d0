// What takes the garden's place: the reveal, the screensaver and the breathing circle.
#include "flora_screens/showcase.h"

#include "engine/canvas/scroll_view.h"
#include "engine/render/mesh_renderer.h"
#include "flora_screens/breathing_circle.h"
#include "flora_screens/plant_screens_test.h"
#include "flora_screens/showcase_request.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"

namespace {

struct ShowcaseTest : PlantScreensTest {
    // Looked up on each call and also before anything is shown, since the tests ask whether it is
    // active.
    FloraRotationAnimationController& Showcase() {
        return *Find("Garden").GetBelow<FloraRotationAnimationController>(true);
    }
    SceneObject& Model() { return Showcase()._parent->Child(0); }
    bool IsBlack() { return Model().GetBelow<MeshRenderer>()->shared_material()->color() == Color{0, 0, 0, 1}; }
};

TEST_F(ShowcaseTest, RevealsADiscoveryAtThePlayersPace) {
    Kind("tulip_3")->DiscoverWithAnimation();
    // However long the player waits, the plant stays black until the tap.
    Play(10);
    EXPECT_TRUE(IsBlack());
    EXPECT_EQ(Read("Showcase"), "- Tap -; Skip");
    EXPECT_FALSE(Sees("Top bar/Lumen"));
    Tap("Showcase/Reveal");
    // The two waits enclose the moment at which the text appears: after 4.3 seconds it is not
    // there, by 4.7 it is.
    Play(4.3);
    EXPECT_FALSE(Sees("Showcase/About"));
    Play(0.4);
    EXPECT_TRUE(Says("Showcase/About", "Tulip III"));
    Use("Showcase/Close");
    EXPECT_TRUE(Sees("Top bar/Lumen"));
    CloseNews();

    Kind("daisy_3")->DiscoverWithAnimation();
    Play(0.4);
    Tap("Showcase/Reveal");
    // Well inside a reveal that takes over 4 seconds, so skipping has to finish whatever is under
    // way: the colour, the size and the text.
    Play(2.4);
    Use("Showcase/Skip");
    EXPECT_FALSE(IsBlack());
    EXPECT_EQ(Showcase()._parent->local_scale(), Vec3(1)) << "it was skipped in the middle of a punch";
    EXPECT_TRUE(Says("Showcase/About", "Daisy III"));
}

TEST_F(ShowcaseTest, ALaterRequestSetsTheTimeAndBothHearOfTheEnd) {
    int ends = 0;
    // Both requests are built from this one builder and so carry the same callback. Two calls at
    // the end mean that the first request was not forgotten when the second came.
    auto request = FloraRotationAnimationData::Builder().WithOnComplete([&] { ++ends; });
    show_flora_rotation->Raise("Test", request.WithDuration(2).Build());
    Play(1);
    show_flora_rotation->Raise("Test", request.WithDuration(5).ShowMaturityProcess(true).LockInteraction().Build());
    EXPECT_FLOAT_EQ(Model().local_scale().x, 0.6f);
    // By now 4.6 seconds have passed since the first request, so its 2 seconds no longer count.
    // The plant has grown from 0.6 to 0.8 of its size.
    Play(3.6);
    EXPECT_FLOAT_EQ(Model().local_scale().x, 0.8f);
    // The request locks interaction, so this tap must not end it early.
    Use("Showcase/Close");
    EXPECT_EQ(ends, 0);
    Play(1.2);
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(flora_rotation_animation_active->Value());
}

TEST_F(ShowcaseTest, BecomesAScreensaverUnlessThePlayerSaysNo) {
    // Jumps over all but the last 30 seconds and plays just those, so minutes pass quickly but the
    // final stretch runs frame by frame.
    auto wait = [](double minutes) {
        Clock::Move(TimeSpan::FromSeconds(minutes * 60 - 30));
        Play(30);
    };
    away_screen_enabled->SetValue(true);
    wait(5.5);
    EXPECT_FALSE(Showcase().is_active());
    RunUntil([&] { return Showcase().is_active(); });
    wait(1);  // it stays, and is not asked for again
    EXPECT_TRUE(Says("Showcase/About", "Tulip"));
    Use("Showcase/Close");
    // Time spent away must not count as idling in the game: an hour passes, yet a minute after the
    // return nothing has started.
    StayAway(TimeSpan::FromHours(1));
    wait(1);
    EXPECT_FALSE(Showcase().is_active()) << "he has only just come back";

    Use("Settings");
    Find<ScrollView>("td_settings/List").SetVerticalPosition(0);
    Play(0.4);
    Use("td_screensaver/Value");
    Use("td_phone_sleep/Value");
    // Longer than it took to start before, so the setting must be what holds it back.
    wait(7);
    EXPECT_FALSE(Showcase().is_active());
    Restart();
    // The fallback is true, so false can come from nowhere but the save.
    EXPECT_FALSE(save_persistent->data->bools.Get("away_screen_enabled", true));
    EXPECT_FALSE(player_phone_sleep_enabled->Value());
}

TEST_F(ShowcaseTest, TheCircleBreathesUntilItsTimeIsUp) {
    int ends = 0;
    auto breaths = MeditationCircleData::Builder().WithDuration(30).WithLoop(10).WithRestDuration(1).LockInteraction();
    show_meditation_circle->Raise("Test", breaths.UseHouseCamera(true).WithOnComplete([&] { ++ends; }).Build());
    const struct {
        double later;
        const char* words;
        // Each wait adds to the ones before, giving 1, 3.3, 6 and 11 seconds. The last is one loop
        // of 10 after the first, hence the same words and size.
        float scale;
    } moments[] = {{1, "Breathe in", 0.93f}, {2.3, "Rest", 1}, {2.7, "Breathe out", 0.91f}, {5, "Breathe in", 0.93f}};
    for (const auto& moment : moments) {
        Play(moment.later);
        EXPECT_EQ(Read("Breathing circle"), moment.words);
        EXPECT_NEAR(Find("Breathing circle/Circle").local_scale().x, moment.scale, 0.02) << moment.words;
    }
    // Interaction is locked, so the circle goes on: at 29 seconds it has not ended, and at 30.5 it
    // has, once.
    Tap("Breathing circle/Close");
    Play(18);
    EXPECT_EQ(ends, 0);
    Play(1.5);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(Sees("Top bar/Lumen"));
}

const Template kPop("Pop", [](SceneObject&) {});

TEST_F(ShowcaseTest, APopSwellsAndGoes) {
    SceneObject& garden = SceneObject::New("Pops");
    garden.Add<FloraDiscoveryAnimationManager>()._model = &kPop;
    RunFrame();
    garden.Get<FloraDiscoveryAnimationManager>()->SpawnAnimation(DiscoveryPop{{1, 0, 2}, 1});
    SceneObject& pop = garden.Child(0);
    Play(1);
    EXPECT_NEAR(pop.local_scale().x, 5, 0.1);
    Play(0.4);
    // The pop is put to sleep and not destroyed, so the reference taken above can still be read.
    EXPECT_FALSE(pop.awake());
}

}  // namespace
