// How currencies are counted on the screen, and how they fly there.
#include "economy/currency_counters.h"
#include "economy/currency_flights.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/scene/template.h"
#include "framework/event_listeners.h"
#include "support/engine_test.h"

namespace {

// A limit of 1000 makes the numbers easy to read: 500.6 is a fill of 0.5006. The members below are
// set up before the constructor's body runs, so it can use them.
struct CurrencyCounterTest : EngineTest {
    CurrencyCounterTest() {
        lumen->type = Assets::Create<CurrencyType>("type");
        lumen->has_max_value = true;
        lumen->non_adjusted_max_value = 1000;
        SceneObject& listener = SceneObject::New("Listener");
        // Switched off while the listener is being made, so that it wakes with its event and its
        // action in place.
        listener.SetActive(false);
        CreateComponent(listener, almost_full, [this] { ++warnings; });
        listener.SetActive(true);
    }
    // The parts must be in place before the counter wakes, so the pill stays off until then. The
    // frame at the end lets it show its first amount.
    CurrencyGroupUIManagerWithFill& NewCounter() {
        Rectangle& pill = screen.New("Lumen");
        pill.object().SetActive(false);
        auto& counter = pill.Add<CurrencyGroupUIManagerWithFill>();
        counter._icon = pill.New("Icon").Add<Image>();
        counter._text = pill.New("Text").Add<Label>();
        counter._max_text = pill.New("Max").Add<Label>();
        counter._sliced_filled_image = pill.New("Bar").Add<Image>();
        counter._currency = lumen;
        counter._currency_almost_full = almost_full;
        counter._end_color = {1, 0, 0};
        pill.object().SetActive(true);
        RunFrame();
        return counter;
    }

    Rectangle& screen = ScreenCanvas::New("Screen");
    Currency* lumen = Assets::Create<Currency>("lumen");
    GameEvent* almost_full = Assets::Create<GameEvent>("almost_full");
    int warnings = 0;
};

TEST_F(CurrencyCounterTest, LooksFourTimesASecondForWholeSteps) {
    lumen->Value = 500.6;
    auto& counter = NewCounter();
    EXPECT_EQ(counter._text->text() + counter._max_text->text(), "500/1k");
    EXPECT_FLOAT_EQ(counter._sliced_filled_image->fill(), 0.5006f);
    // The end colour has no green, so at half full about half of the green is left.
    EXPECT_NEAR(counter._sliced_filled_image->color().g, 0.5f, 0.01f);
    // Half a step above the 500.6 last shown, so the text stays, though 501.1 alone would read
    // 501. At 501.7 the step is 1.1 and counts.
    lumen->Value = 501.1;
    RunSeconds(0.5);
    EXPECT_EQ(counter._text->text(), "500");
    lumen->Value = 501.7;
    // A look comes every quarter second: after 0.2 the text is still old, after 0.3 it is new.
    RunSeconds(0.2);
    EXPECT_EQ(counter._text->text(), "500");
    RunSeconds(0.1);
    EXPECT_EQ(counter._text->text(), "501");

    // While switched off it doesn't look, and catches up once it is on again.
    counter.SetActive(false);
    lumen->Value = 600;
    RunSeconds(0.5);
    EXPECT_EQ(counter._text->text(), "501");
    counter.SetActive(true);
    RunSeconds(0.3);
    EXPECT_EQ(counter._text->text(), "600");
}

TEST_F(CurrencyCounterTest, WarnsWhenThereIsHardlyAnyRoom) {
    auto& counter = NewCounter();
    // Waits long enough for one look, then returns the warnings since the last call and starts
    // again from 0. Warnings during the pauses in between would be added to the next result, so
    // the 1 at 900 also shows that an unchanged amount isn't warned of twice.
    const auto set = [&](double value) {
        lumen->Value = value;
        RunSeconds(0.3);
        return std::exchange(warnings, 0);
    };
    EXPECT_EQ(set(840), 0);
    EXPECT_EQ(set(860), 1);
    RunSeconds(1);
    // There are two stages: 860 of 1000 warns but leaves the icon still, and 900 also makes it
    // fade in and out.
    EXPECT_EQ(counter._icon->alpha(), 1);
    EXPECT_EQ(set(900), 1);
    RunSeconds(1.1);
    EXPECT_LT(counter._icon->alpha(), 0.4f);
    RunSeconds(2.5);
    EXPECT_LT(counter._icon->alpha(), 0.4f) << "it breathes on";
    // Going down to 890 is a change within the warning range, so it warns, but the icon comes to
    // rest at full strength.
    EXPECT_EQ(set(890), 1);
    RunSeconds(0.2);
    EXPECT_EQ(counter._icon->alpha(), 1);
    RunSeconds(2);
    EXPECT_EQ(counter._icon->alpha(), 1);
}

TEST_F(CurrencyCounterTest, WithoutACapThereIsNoBar) {
    lumen->has_max_value = false;
    auto& counter = NewCounter();
    EXPECT_FALSE(counter._max_text->object().active() || counter._sliced_filled_image->object().active());
}

// The coin is placed from the bottom left corner. The star stays empty, since only its position is
// looked at.
const Template kCoin("Coin", [](SceneObject& coin) { coin.Add<Image>().rectangle().At(Spot::kBottomLeft, {50, 50}); });
const Template kStar("Star", [](SceneObject&) {});
const Template kGain("Floating gain", [](SceneObject& gain) {
    gain.Add<FloatingText>().text = SceneObject::New("Letters", &gain).Add<WorldLabel>();
});

struct CurrencyFlightTest : EngineTest {
    Rectangle& screen = ScreenCanvas::New("Screen");
    Rectangle& counter = screen.New("Counter").At(Spot::kTopLeft, {100, 100});
    Camera& camera = SceneObject::New("Camera").Add<Camera>();
};

TEST_F(CurrencyFlightTest, SendsAnIconForEachCoinAndSaysHowMany) {
    auto& animator = screen.New("Flights").object().Add<CurrencyAnimator>();
    SceneObject& texts = SceneObject::New("Texts");
    animator._currency_template = &kCoin;
    animator._floatingTextTemplate = &kGain;
    animator._camera = camera;
    animator._target = counter.object();
    animator._floating_text_holder = texts;
    RunFrame();
    struct Case {
        float value;
        int icons;
        const char* text;
    };
    // Icons are rounded up, so 7.3 sends 8 of them while the text says 7. Zero sends none but
    // still has a text, and a million stops at kMostIcons.
    for (const Case& test : {Case{2.5f, 3, "+ 2.5"}, Case{7.3f, 8, "+ 7"}, Case{3.05f, 4, "+ 3"}, Case{0, 0, "+ 0"},
                             Case{1e6f, CurrencyAnimator::kMostIcons, "+ 1,000,000"}}) {
        animator.Spawn(CurrencyPairing{nullptr, test.value, {0, 0, 10}});
        EXPECT_EQ(animator.object().ChildCount(), test.icons) << test.value;
        EXPECT_EQ(texts.Child(0).Get<FloatingText>()->text->text(), test.text);
        EXPECT_EQ(texts.Child(0).position(), Vec3(0, 1.25f, 10));
        if (test.icons > 0) {
            SceneObject& icon = animator.object().Child(0);
            // The place lies straight ahead of the camera, so it falls on the screen's middle at
            // 540, 960. The icon starts 75 to the left of it and 75 below.
            EXPECT_EQ(icon.position(), Vec3(540 - 75, 960 - 75, 0));
            RunSeconds(1.2);
            EXPECT_LT(glm::distance(icon.position(), counter.object().position()), 30);
        }
        RunSeconds(0.1);
        EXPECT_EQ(animator.object().ChildCount(), 0);
        // The text has to be gone before the next case, which takes the first child for its own.
        RunSeconds(3);
        EXPECT_EQ(texts.ChildCount(), 0);
    }
}

TEST_F(CurrencyFlightTest, SendsThreeIconsOverTheScreenOrThroughTheWorld) {
    // Half the usual size. The coin must still start at 540 in the canvas's own units, which is
    // its middle, and not at the window's 270.
    Window::SetSize({540, 960});
    RunFrame();
    Rectangle& place = screen.New("Flights");
    place.object().SetActive(false);
    auto& flights = place.Add<CurrencyAnimationUIManager>();
    flights._template = &kCoin;
    flights._rect_transform = screen.object();
    flights._final_transform = counter.object();
    flights._camera = camera;
    flights._canvas = screen.object().Get<Canvas>();
    place.object().SetActive(true);
    SceneObject& stars = SceneObject::New("Stars");
    stars.SetActive(false);
    auto& world = stars.Add<CurrencyAnimationManager>();
    world._template = &kStar;
    stars.SetActive(true);
    // The coins become children of the screen itself, next to what is already there, so the first
    // of them stands at this index.
    const int others = screen.object().ChildCount();
    // An amount of 100 sends three icons as well; the number is fixed here.
    flights.Spawn(CurrencyPair{100, {0, 0, 10}});
    world.Spawn(CurrencyPair{100, {0, 0, 10}, {}, {0, 9, 0}});
    ASSERT_EQ(screen.object().ChildCount(), others + 3);
    ASSERT_EQ(world.object().ChildCount(), 3);
    SceneObject &coin = screen.object().Child(others), &star = world.object().Child(0);
    EXPECT_NEAR(coin.Get<Rectangle>()->anchored_position().x, 540, 0.3f);
    EXPECT_LT(glm::distance(star.position(), Vec3(0, 0, 10)), 1.8f);
    // Just before the end of a flight of one second, so both must have all but arrived.
    RunSeconds(0.99);
    EXPECT_LT(glm::distance(coin.position(), counter.object().position()), 2);
    EXPECT_LT(glm::distance(star.position(), Vec3(0, 9, 0)), 0.1f);
    RunSeconds(0.1);
    // The coins are removed, but the stars are merely switched off, so the reference to one can
    // still be read.
    EXPECT_EQ(screen.object().ChildCount(), others);
    EXPECT_FALSE(star.active());
}

}  // namespace
