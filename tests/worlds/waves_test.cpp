// Waves and lives, which no world has, on a screen of the test's own.
#include "economy/currency.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "scenes/kit/effects.h"
#include "scenes/kit/pieces.h"
#include "support/garden_test.h"
#include "ui/widgets/repeated_animations.h"
#include "worlds/lives.h"
#include "worlds/panels/next_wave.h"

namespace {

struct WavesTest : GardenTest {
    // A channel whose raises are written down.
    template <class Channel>
    Channel* Heard(const std::string& name) {
        // The ear stays off until its listener has both its channel and its response, so it does
        // not wake half filled. Each raise adds the name and a space to heard, which therefore
        // shows the order across all channels of a test.
        auto* channel = Assets::Create<Channel>(name);
        SceneObject& ear = SceneObject::New("Ear");
        ear.SetActive(false);
        auto& listener = ear.Add<typename Channel::OwnListener>();
        listener.Event = channel;
        listener.Response.Wire(&ear, [this, name] { heard += name + " "; });
        ear.SetActive(true);
        return channel;
    }
    template <class Widget>
    Widget& Begin() {
        // The screen is off while the widget is put together. A test fills in the remaining fields
        // and then calls Wake, so that the widget first runs with all of them set.
        screen = &ScreenCanvas::New("Waves", nullptr, 100);
        screen->object().SetActive(false);
        Rectangle& place = screen->New("Wave").At(Spot::kCenter, {250, 140});
        auto& widget = place.Add<Widget>();
        widget._time_left_before_next_wave = Look::Text(place.New("Time"), "");
        widget._main_button = Look::Button(place.New("Call").AlongTop(60), "Call");
        widget._stop_wave_button = Look::Button(place.New("Stop").AlongBottom(60), "Stop");
        widget._call_next_wave = Heard<GameEvent>("called");
        widget._percent_time_remaining = left = Assets::Create<SharedFloat>("left");
        return widget;
    }
    Rectangle& Piece(const char* name) { return screen->New(name).At(Spot::kTopLeft, {50, 50}); }
    void Wake() {
        screen->object().SetActive(true);
        Play(0.1);
    }

    Rectangle* screen = nullptr;
    SharedFloat* left = nullptr;
    std::string heard;
};

TEST_F(WavesTest, TheButtonCountsDownOrCallsAtOnce) {
    auto& button = Begin<NextWaveButton>();
    button._canvas_group = button.object().Add<CanvasGroup>();
    button._enemy_image = Look::Icon(Piece("Enemy"), "icon_weed");
    button._pulse_color = Look::kRed;
    button._toggle_auto_call_area = Pieces::Panel(Piece("Area"));
    button._auto_call_wave_toggle = Look::Switch(Piece("Switch"));
    button._skull_animations = GameEffects::AddAnimations(Piece("Skull"));
    button._button_animations = GameEffects::AddAnimations(Piece("Frame"));
    Wake();

    // This wave is turned on without a time. After 20 seconds of waiting the picture has grown and
    // the skull moves; the call must undo both and bring back the 250 by 140 of Begin.
    button.TurnOnStatic();
    Play(20.5);
    EXPECT_EQ(button._enemy_image->rectangle().size(), Vec2(150));
    EXPECT_TRUE(button._skull_animations->AnimationIsActive()) << "he has taken long";
    Use("Wave/Call");
    EXPECT_EQ(heard, "called ");
    EXPECT_FALSE(button._skull_animations->AnimationIsActive());
    EXPECT_EQ(Rectangle::Of(button.object())->size(), Vec2(250, 140));

    button._auto_call_wave_toggle->SetOn(true);
    // After 9.5 of 30 seconds, 20.5 are left and shown as 21. The plain share would be 20.5 / 30 =
    // 0.683; the expected 0.715 is higher because the shared value trails behind the clock.
    button.TurnOn({0, 30});
    Play(9.5);
    EXPECT_EQ(Read("Wave/Time"), "21");
    EXPECT_NEAR(left->Value(), 0.715, 0.01) << "3 a second";
    Tap("Wave/Stop");
    EXPECT_FALSE(button._auto_call_wave_toggle->is_on());
    // 32.5 seconds have been played since TurnOn, more than the 30 of the wave, and the time is
    // still seen. It is gone after 1.5 more.
    Play(23);
    EXPECT_TRUE(Sees("Wave/Time"));
    Play(1.5);
    EXPECT_FALSE(Sees("Wave/Time"));
    EXPECT_EQ(button._enemy_image->color(), Color(1, 1, 1, 1));

    button.TurnOn({0, 0.5f});
    Play(2);
    EXPECT_EQ(left->Value(), 1);
    Tap("Wave/Call");
    // Only the two taps on Call are in here. The wave that ran out with the switch off has called
    // nothing.
    EXPECT_EQ(heard, "called called ");
}

TEST_F(WavesTest, TheMarkerLiesOnItsTargetOrPointsAtIt) {
    auto& marker = Begin<NextWaveIndicator>();
    Rectangle& place = *Rectangle::Of(marker.object());
    marker._canvas_group = Pieces::Panel(place);
    marker._directional_arrow = Look::Icon(Piece("Arrow"), "up");
    marker._progress_bar = Look::Bar(Piece("Bar"));
    marker._icon = Look::Icon(Piece("Icon"), "icon_weed");
    marker._icon_animations = GameEffects::AddAnimations(Piece("Skull"));
    marker._overall_animations = GameEffects::AddAnimations(Piece("Frame"));
    marker._camera = Camera::Base();
    marker._canvas = screen->object().Get<ScreenCanvas>();
    marker._auto_call_wave_toggle = Assets::Create<SharedBool>("auto");
    marker._time_between_waves = Assets::Create<SharedFloat>("between");
    marker._get_next_wave_indicator_target = Heard<GameEvent>("where");
    auto& target = screen->object().Add<NextWaveIndicatorTarget>();
    target._set_next_wave_indicator_target = Heard<GameEventData>("here");
    Wake();
    marker.SetTarget(7);
    // "here" is the target's channel and "where" the marker's own, so the target has spoken before
    // the marker asks.
    EXPECT_EQ(heard, "here where ");

    const Vec2 middle = Vec2(Window::Size()) / 2.0f;
    SceneObject& cave = SceneObject::New("Cave");
    cave.SetPosition(PlaceOf({9, 9}));
    marker.SetTarget(&cave);
    EXPECT_LT(glm::distance(place.ToPointer(Vec2(0)), Vec2(Camera::Base()->WorldToScreen(cave.position()))), 1);
    EXPECT_EQ(marker._directional_arrow->color().a, 0);

    // Moving along the camera's own x axis takes the cave out of view exactly to the right,
    // however the camera is turned.
    cave.SetPosition(cave.position() + Camera::Base()->object().rotation() * Vec3(900, 0, 0));
    for (bool stays : {true, false}) {
        marker._static_position = stays;
        marker.SetPosition();
        // A marker that stays is in the middle. The other stops at 1.9 times the middle, which is
        // 95% of the width: 950 in a window 1000 wide.
        EXPECT_NEAR(place.ToPointer(Vec2(0)).x, middle.x * (stays ? 1 : 1.9f), 1);
        // The arrow's picture points up, so its turned up axis tells where it points now.
        EXPECT_NEAR((marker._directional_arrow->object().rotation() * Vec3(0, 1, 0)).x, 1, 0.01) << "to the right";
    }

    // Half of the 25 seconds fill half of the bar. At 25.5 the marker is hidden and the shared
    // value is back at 1 for the next wave.
    marker._time_between_waves->SetValue(25);
    marker.TurnOn();
    Play(12.5);
    EXPECT_NEAR(marker._progress_bar->fill(), 0.5, 0.01);
    Play(13);
    EXPECT_EQ(left->Value(), 1);
    EXPECT_FALSE(marker._canvas_group->is_active());
}

TEST_F(WavesTest, TheLastLifeIsTold) {
    auto& lives = *Assets::Create<Lives>("lives");
    lives.value = Assets::Create<SharedInt>("lives_left");
    lives.life_lost = Heard<GameEvent>("lost");
    lives.out_of_lives = Heard<GameEvent>("out");
    lives._lives_to_remove = Heard<GameEventData>("shown");
    // From 3 lives, losing 2 leaves 1 and raises only "lost" and "shown". Losing the last one
    // raises the same two and then "out".
    lives.Set(3);
    lives.Reduce(2, Vec3(0));
    lives.Reduce(1, Vec3(0));
    EXPECT_EQ(heard, "lost shown lost shown out ");
}

}  // namespace
