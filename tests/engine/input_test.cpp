/*
 * Feeds Input and AppNotices with events as a device would and checks what the game is told. Input
 * gathers events between frames, and NextFrame decides how many of them the game sees at once, so
 * that a quick press is not lost. The fixture's NextFrame turns each frame into a line of text for
 * comparison. Both classes keep their state in static members, so it is reset around the tests.
 */
#include "engine/device/input.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/device/app_notices.h"
#include "engine/device/window.h"

namespace {

struct InputTest : testing::Test {
    void SetUp() override { Input::Reset(); }
    void TearDown() override { Input::Reset(); }  // or the next test begins with a finger down

    // Begins a frame and tells what the game sees in it: "down 10,20" for the pointer, then each finger.
    std::string NextFrame() {
        Input::NextFrame();
        const bool down = Input::PointerWentDown(), up = Input::PointerWentUp();
        // Down and up within one frame make a tap. A frame with neither begins with a blank, as in
        // the expected text " 40,40".
        std::string seen = down && up ? "tap" : down ? "down" : up ? "up" : "";
        seen += Input::PointerIsHeld() ? " held " : " ";
        seen += Text(Input::PointerPosition());
        for (const Touch& touch : Input::Touches())
            seen += " | " + std::to_string(touch.finger) +
                    (touch.just_begun   ? " begins "
                     : touch.just_ended ? " ends "
                                        : " ") +
                    Text(touch.position) + " by " + Text(touch.movement);
        return seen;
    }
    static std::string Text(Vec2 place) { return std::to_string(int(place.x)) + "," + std::to_string(int(place.y)); }
};

TEST_F(InputTest, EveryPartOfAPressIsSeenInItsOrder) {
    Input::PointerMove({5, 5});
    Input::PointerDown({10, 20});
    Input::PointerMove({12, 20});
    Input::PointerMove({15, 25});
    Input::PointerUp();
    Input::PointerDown({40, 40});  // a quick second tap
    Input::PointerUp();
    EXPECT_EQ(NextFrame(), "down held 10,20 | -1 begins 10,20 by 0,0");
    // The frame of the press ends before the moves. They are then merged with the release: from
    // 10,20 to 15,25 is a movement of 5,5.
    EXPECT_EQ(NextFrame(), "up 15,25 | -1 ends 15,25 by 5,5");
    // Nothing happened between this press and its release, so both fit into one frame. A pointer
    // given without a finger goes by -1.
    EXPECT_EQ(NextFrame(), "tap 40,40 | -1 begins 40,40 by 0,0");
    EXPECT_EQ(NextFrame(), " 40,40");
}

TEST_F(InputTest, TwoFingersPinchAndTheOneThatStaysHoldsOn) {
    Input::PointerDown({10, 10}, 1);
    Input::PointerDown({90, 10}, 2);
    EXPECT_EQ(NextFrame(), "down held 10,10 | 1 begins 10,10 by 0,0 | 2 begins 90,10 by 0,0");
    Input::PointerMove({5, 10}, 1);
    Input::PointerMove({99, 10}, 2);
    EXPECT_EQ(NextFrame(), " held 5,10 | 1 5,10 by -5,0 | 2 99,10 by 9,0");
    Input::PointerUp(1);
    // The pointer stays with the lifted finger for this frame and passes to the other in the next.
    // No up or down is reported on the way, because one finger is still on the glass.
    EXPECT_EQ(NextFrame(), " held 5,10 | 1 ends 5,10 by 0,0 | 2 99,10 by 0,0");
    EXPECT_EQ(NextFrame(), " held 99,10 | 2 99,10 by 0,0");
    Input::LiftAll();
    EXPECT_EQ(NextFrame(), "up 99,10 | 2 ends 99,10 by 0,0");
}

TEST_F(InputTest, WheelAndKeysLastOneFrame) {
    // Turns within a frame add up: 2 - 1 = 1.
    Input::TurnWheel(2);
    Input::TurnWheel(-1);
    Input::PointerDown({1, 1});  // the game looks at nothing else while the wheel turns
    Input::NextFrame();
    EXPECT_FLOAT_EQ(Input::Wheel(), 1);
    // The press is held back, not dropped, and comes with the next frame.
    EXPECT_FALSE(Input::PointerWentDown());
    Input::NextFrame();
    EXPECT_EQ(Input::Wheel(), 0);
    EXPECT_TRUE(Input::PointerWentDown());

    Input::Type("ü");
    Input::Press(Key::kBackspace);
    // The true marks a key that is held on: it counts among the three strokes but not as having
    // gone down.
    Input::Press(Key::kBack, true);
    Input::NextFrame();
    EXPECT_TRUE(Input::WentDown(Key::kBackspace));
    EXPECT_FALSE(Input::WentDown(Key::kBack)) << "only held on";
    ASSERT_EQ(Input::Strokes().size(), 3u);
    EXPECT_EQ(Input::Strokes()[0].text, "ü");
    Input::NextFrame();
    EXPECT_FALSE(Input::WentDown(Key::kBackspace));
}

TEST(AppNotices, TheFocusIsLostBeforeTheEnd) {
    AppNotices::Reset();
    std::string heard;
    auto paused = AppNotices::Paused().Add([&](bool on) { heard += on ? "paused " : "resumed "; });
    auto focused = AppNotices::Focused().Add([&](bool on) { heard += on ? "focused " : "unfocused "; });
    auto quitting = AppNotices::Quitting().Add([&] { heard += "quitting "; });
    AppNotices::SetFocused(true);
    AppNotices::SetPaused(true);
    AppNotices::SetPaused(false);
    AppNotices::SetFocused(false);
    AppNotices::Quit();
    AppNotices::Quit();
    AppNotices::SetFocused(true);
    // The first SetFocused is silent, as the focus was there already. Quit reports the loss of
    // focus once more before the end, though it was gone; the second Quit and the focus after it
    // are not heard.
    EXPECT_EQ(heard, "paused resumed unfocused unfocused quitting ");
    EXPECT_TRUE(AppNotices::IsQuitting());
    // The handlers refer to the local string, so they must be gone before it is.
    AppNotices::Paused().Remove(paused);
    AppNotices::Focused().Remove(focused);
    AppNotices::Quitting().Remove(quitting);
    AppNotices::Reset();
}

}  // namespace
