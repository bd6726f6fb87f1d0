// Texts that pop up, in the places, colours and orders that they should have.
#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/core/random.h"
#include "engine/render/camera.h"
#include "engine/scene/template.h"
#include "support/engine_test.h"
#include "ui/messages/combat_texts.h"
#include "ui/messages/rising_texts.h"
#include "ui/view/face_camera.h"

namespace {

// Shows texts and icons through two display classes and follows them through their lives: place,
// colour, size, fading and return to a pool. Both fixtures add the display to a sleeping object,
// fill in its templates and other fields, and wake it last in their constructors. The tests then
// ask for texts, let time pass, and look at the objects they get. Pooled objects come back in
// later calls, so several tests check that nothing of an earlier use is left.
constexpr Color kNormal{1, 1, 1}, kLow{1, 0, 0}, kHigh{0, 1, 0};

const Template kText("Text", [](SceneObject& object) {
    auto& text = object.Add<RisingText>();
    text._text = text.rectangle().Fit().Add<Label>();
    text._end_position_offset = {0, 100};
});
const Template kIcon("Icon", [](SceneObject& object) {
    auto& icon = object.Add<RisingImage>();
    icon.rectangle().SetSize({40, 40});
    icon._image = object.Add<Image>();
});

SceneObject& NewSleeping(const char* name) {
    SceneObject& object = SceneObject::New(name);
    object.SetActive(false);
    return object;
}

struct RisingTextsTest : EngineTest {
    RisingTextsTest() {
        display._text_template = &kText;
        display._image_template = &kIcon;
        display._rect_transform = place;
        display._normal = kNormal, display._low = kLow, display._high = kHigh;
        display.object().SetActive(true);
    }
    // Counts back from the newest child: when a text and an icon are shown together, Last() is the
    // icon and Last(1) the text.
    SceneObject& Last(int back = 0) { return place.Child(place.ChildCount() - 1 - back); }

    SceneObject& place = ScreenCanvas::New("Screen").New("Gains").object();
    RisingTextDisplay& display = NewSleeping("Display").Add<RisingTextDisplay>();
};

TEST_F(RisingTextsTest, TellTheirMeaningByTheirColor) {
    // A factor of 0.8 still counts as low and 0.81 as normal, while 1.19 is already high. With two
    // flags, the second asks for a verdict and the first tells which: true is low, false is high.
    const std::pair<std::function<void()>, Color> cases[] = {
        {[&] { display.ShowValue("5"); }, kNormal},
        {[&] { display.ShowValue("5", 0.8, false); }, kLow},
        {[&] { display.ShowValue("5", 0.81f, false); }, kNormal},
        {[&] { display.ShowValue("5", 1.19f, false); }, kHigh},
        {[&] { display.ShowValue("5", true, true); }, kLow},
        {[&] { display.ShowValue("5", false, true); }, kHigh},
    };
    for (const auto& [show, color] : cases) {
        show();
        EXPECT_EQ(Last().Get<Label>()->color(), color) << &color - &cases[0].second;
    }
    for (auto [value, text, color] :
         {std::tuple(1500, "<b>+</b>1,500", kNormal), {0, "0", kNormal}, {-5, "-5", kLow}}) {
        display.ShowValueAndImage(value, nullptr);
        const auto& label = *Last(1).Get<Label>();
        EXPECT_EQ(label.text(), text);
        EXPECT_EQ(label.color(), color);
        // The icon's middle lies half the text's width, a gap of 10 and half of the icon's own 40
        // to the right. The huge width keeps the text from wrapping while it is measured.
        EXPECT_EQ(Last().Get<Rectangle>()->anchored_position().x, label.ContentSize(1e9f).x / 2 + 10 + 20);
    }
}

TEST_F(RisingTextsTest, ReturnedEarlyDoNotEndTheirNextUse) {
    display.ShowValue("5");
    SceneObject& text = Last();
    RunSeconds(0.6);
    display.ReturnText(&text);
    EXPECT_FALSE(text.active());
    // The pool hands out the same object again. By the last check 1.2 seconds have passed since
    // its first use began, and the end of that use must not put it to sleep.
    display.ShowValue("6");
    RunSeconds(0.6);
    EXPECT_TRUE(text.active());
}

TEST_F(RisingTextsTest, GrowRiseAndFadeWithinASecondAndAreUsedAgain) {
    display.ShowValueAndImageAfterDelay("5", false, nullptr, 0.5f);
    EXPECT_EQ(place.ChildCount(), 0);
    RunSeconds(0.52);
    ASSERT_EQ(place.ChildCount(), 2);
    SceneObject& text = place.Child(0);
    RunSeconds(0.5);
    // Half a second into a life of one, the text has risen 71 of its 100, so it starts fast and
    // slows down.
    EXPECT_NEAR(text.Get<Rectangle>()->anchored_position().y, 71, 4);
    EXPECT_GT(text.local_scale().x, 1.05f);
    EXPECT_NEAR(text.Get<Label>()->alpha(), 0.6f, 0.1f);
    RunSeconds(0.55);
    EXPECT_EQ(place.ChildCount(), 0);
    display.ShowValue("6", false, false, true);
    EXPECT_EQ(&place.Child(0), &text);
    EXPECT_EQ(text.Get<Label>()->color(), kNormal);
    EXPECT_NE(text.Get<Rectangle>()->anchored_position().x, 0);
}

// Global because the template's builder captures nothing; the fixture has to set them before a
// text is made.
FloatingCombatTextMode *rising, *fountain;
const Template kCombatText("Jumping text", [](SceneObject& object) {
    auto& text = object.Add<FloatingCombatText>();
    text._text = SceneObject::New("Letters", &object).Add<WorldLabel>();
    text._modes = {rising, fountain};
    object.Add<FaceCamera>();
});

struct CombatTextsTest : EngineTest {
    CombatTextsTest() {
        auto* rise = Assets::Create<FloatingCombatTextModeRising>("rising");
        rise->orient_to_camera = true;
        rise->end_position_strength = 2;
        rise->movement_portion_of_duration = 1;
        rise->growth_portion_of_duration = rise->fade_portion_of_duration = 0.5f;
        rising = rise;
        auto* jump = Assets::Create<FloatingCombatTextModeFountain>("fountain");
        jump->style = FloatingCombatTextStyle::Fountain;
        jump->movement_portion_of_duration = 1;
        jump->randomization_offset_strength_lower_bound = {-1, 0};
        jump->randomization_offset_strength_upper_bound = {1, 0};
        jump->base_fountain_direction_on_starting_offset = true;
        fountain = jump;
        manager._floating_combat_text_template = &kCombatText;
        manager._camera = camera;
        camera.object().SetEuler({0, 90, 0});
        manager.object().SetActive(true);
    }
    static int OrderOf(FloatingCombatText* text) { return text->_text->object().Get<Canvas>()->order; }

    Camera& camera = SceneObject::New("Camera").Add<Camera>();
    FloatingCombatTextManager& manager = NewSleeping("Texts").Add<FloatingCombatTextManager>();
};

TEST_F(CombatTextsTest, LaterAndBoldOnesLieAboveUntilAllAreGone) {
    const FloatingCombatTextSettings plain{.duration = 1}, bold{.duration = 1, .bold = true};
    // Each plain text lies one above the one before it. The fourth is bold and gets 30, far above
    // the three that came first.
    for (const auto& [settings, order] : {std::pair(plain, 0), {plain, 1}, {plain, 2}, {bold, 30}})
        EXPECT_EQ(OrderOf(manager.GetFloatingCombatText(Vec3(0), "5", settings)), order);
    RunSeconds(1.1);
    int returned = 0;
    FloatingCombatText* text = manager.GetFloatingCombatText(Vec3(0), "5", plain);
    text->on_return.Add([&] { ++returned; });
    // With the earlier texts gone, the count starts again at 0.
    EXPECT_EQ(OrderOf(text), 0);
    text->Return();
    EXPECT_EQ(returned, 1);
}

TEST_F(CombatTextsTest, FaceTheCameraAndMoveAsThePlayerSeesIt) {
    SceneObject& worker = SceneObject::New("Worker");
    worker.SetEuler({0, 200, 0});
    camera.object().SetEuler({90, 0, 0});  // straight down: up is forward
    // The worker's own turn of 200 degrees must not reach the text. Seen from straight above, up
    // on the screen is the world's z, so the movement shows there while x and y stay 0.
    SceneObject& text = manager.GetFloatingCombatText(1.0f, "5", {.duration = 1}, &worker)->object();
    EXPECT_NEAR(text.euler().x, 90, 0.1f);
    RunSeconds(0.4);
    EXPECT_GT(text.position().z, 1.5f);
    EXPECT_NEAR(text.position().x, 0, 0.01f);
    EXPECT_NEAR(text.position().y, 0, 0.01f);
}

TEST_F(CombatTextsTest, LeaveTheSizeOfAParentBehind) {
    SceneObject& giant = SceneObject::New("Giant");
    giant.SetLocalScale(3);
    manager.GetFloatingCombatText(Vec3(0), "5", {}, &giant)->Return();
    // Takes up the text that hung under the giant; the parent's factor of 3 must not stay with it.
    EXPECT_EQ(manager.GetFloatingCombatText(Vec3(0), "5", {})->object().scale().x, 1);
}

TEST_F(CombatTextsTest, SleepUntilTheirDelayIsOver) {
    FloatingCombatText* text = manager.GetFloatingCombatTextWithDelay(1, {0, 5, 0}, "5", {.duration = 1});
    RunSeconds(0.9);
    EXPECT_FALSE(text->object().active());
    EXPECT_EQ(text->object().position(), Vec3(0, 5, 0));
    // 1.9 seconds have passed, 0.9 of them in the text's own life, and it is more than 1 of its 2
    // units up. That life starts after the delay, so it is over at 2, before the last check.
    RunSeconds(1);
    EXPECT_TRUE(text->object().active());
    EXPECT_GT(text->object().position().y, 6);
    RunSeconds(0.3);
    EXPECT_FALSE(text->object().active());
}

TEST_F(CombatTextsTest, AFountainDriftsTheWayItBegan) {
    for (float side : {-1.0f, 1.0f}) {
        // Fixes the random draws, so the text starts at exactly -1 or 1, the bounds of the offset
        // range. From there it drifts 0.375 further out on its own side, while its height climbs
        // and falls back to 0.1.
        Random::GiveNext({0, side});
        SceneObject& text =
            manager.GetFloatingCombatText(Vec3(0), "5", {.duration = 1, .style = FloatingCombatTextStyle::Fountain})
                ->object();
        EXPECT_EQ(text.position().x, side);
        RunSeconds(0.4);
        EXPECT_NEAR(text.position().y, 0.4f, 0.01f);
        RunSeconds(0.59);
        EXPECT_NEAR(text.position().y, 0.1f, 0.01f);
        EXPECT_NEAR(text.position().x, side * 1.375f, 0.01f);
        // Takes the text past its one second, so that it is over before the next round.
        RunSeconds(0.1);
    }
}

}  // namespace
