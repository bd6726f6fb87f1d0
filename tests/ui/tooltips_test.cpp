/*
 * Shows tooltips through the static calls of ToolTipSystem, which reach the one controller that
 * Start puts on the screen. The tests move the pointer, run time and read the tip back. They cover
 * where it stands, how long it stays, when it wraps, and whose content it holds at the moment.
 */
#include "ui/messages/tooltips.h"

#include "engine/device/input.h"
#include "engine/device/window.h"
#include "scenes/kit/look.h"
#include "scenes/kit/messages.h"
#include "support/player_test.h"

namespace {

struct TooltipsTest : PlayerTest {
    void Start() override {
        screen = ScreenCanvas::New("Screen");
        tip = Messages::AddTooltip(*screen);
        tip->_character_wrap_limit = 10;
        RunFrame();
    }
    void PointAt(Vec2 pixel) {
        Input::PointerMove(pixel);
        RunFrame();
    }

    Ref<Rectangle> screen;
    Ref<ToolTipController> tip;
};

TEST_F(TooltipsTest, StayAtTheFingerForAWhile) {
    PointAt({540, 480});
    ToolTipSystem::ShowWithDelayShort("The bag is full", "");
    RunSeconds(1);
    EXPECT_EQ(Read("Tooltip"), "The bag is full");
    PointAt({0, 0});
    // The tip stands 100 above the finger at 480 and stays there, although the finger has gone to
    // the corner.
    EXPECT_EQ(Vec2(tip->object().position()), Vec2(540, 580));
    // The pivot is the finger's share of the screen: 540 of 1080 is 0.5, and 480 of 1920 is 0.25.
    EXPECT_EQ(tip->_rect_transform->pivot(), Vec2(0.5f, 0.25f)) << "so that it doesn't leave the screen";
    RunSeconds(1.3);
    EXPECT_EQ(Read("Tooltip"), "");

    ToolTipSystem::ShowWithDelayShort("once", "");
    RunSeconds(1);
    // Replaces a tip that had a time to end. That end must go with it, or it would hide the new
    // tip within the next three seconds.
    ToolTipSystem::Show("again", "Bag");
    RunSeconds(3);
    EXPECT_EQ(Read("Tooltip"), "Bag; again") << "nobody has hidden that one";
    PointAt({1080, 1920});
    EXPECT_EQ(Vec2(tip->object().position()), Vec2(1080, 2020)) << "it follows the finger";
}

TEST_F(TooltipsTest, BreakLongTexts) {
    // Ten characters still fit and eleven don't. Six tulips are more than ten as well, since each
    // counts for more than one: they make 12 units in UTF-16 and 24 bytes in UTF-8.
    for (auto [text, breaks] : {std::pair("1234567890", false), {"12345678901", true}, {"🌷🌷🌷🌷🌷🌷", true}}) {
        ToolTipSystem::Show(10, 20, 0, "", text);
        EXPECT_EQ(tip->_layout_element->enabled(), breaks) << text;
    }
    EXPECT_EQ(tip->object().local_position(), Vec3(10, 20, 0));
}

TEST_F(TooltipsTest, BorrowOtherContent) {
    std::string returned;
    auto show = [&](const char* name) {
        SceneObject& content = screen->New(name).SetSize({100, 100}).object();
        // The name is captured by value because the callback is kept after show has returned.
        ToolTipSystem::Show(content, Callback<>([&returned, name] { returned += name; }));
        EXPECT_TRUE(content.IsBelow(tip->object()));
    };
    show("A");
    show("B");
    EXPECT_EQ(returned, "A");
    // Hide lets go of B without calling its callback, so there is nothing to give back when C
    // comes.
    ToolTipSystem::Hide();
    show("C");
    EXPECT_EQ(returned, "A") << "B was forgotten";
}

TEST_F(TooltipsTest, ExplainWhatIsHeld) {
    auto& button = Look::Button<HoldButton>(screen->New("Lumen").At(Spot::kCenter, {200, 120}), "?");
    auto& explains = button.object().Add<ToolTipHoldButton>();
    explains._hold_button = button;
    explains.SetupHoldButton("Lumen", "Light from your flora");
    RunFrame();
    // The middle of the screen, where the button stands.
    Input::PointerDown(Vec2(540, 960));
    RunSeconds(0.5);
    EXPECT_EQ(Read("Tooltip"), "Lumen; Light from your flora");
    Input::PointerUp();
    RunSeconds(0.5);
    EXPECT_EQ(Read("Tooltip"), "");
    // The controller goes with the screen. A later call has to end in complaints, not in a crash.
    Destroy(&screen->object());
    ToolTipSystem::Show("nobody shows this", "");
    EXPECT_EQ(
        Complaints(),
        "[Singleton] Instance 'ToolTipSystem' already destroyed. Returning null.; [ToolTipSystem] Instance is null");
}

}  // namespace
