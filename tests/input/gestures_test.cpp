// A hand knows nothing of frames: what it does means the same however long they take.
#include <map>

#include "engine/canvas/scroll_view.h"
#include "engine/canvas/text_input.h"
#include "engine/device/input.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "flora/soil_test.h"
#include "minigames/weeding_minigame.h"

namespace {

// A test first writes down what the hand does and when; DoIt then plays it back in frames of a
// chosen length. Nothing reaches the input before DoIt runs.
struct GesturesTest : SoilTest {
    // --- What the hand does next, in milliseconds from the beginning

    void At(int when, std::function<void()> deed) { deeds_.emplace(when, std::move(deed)); }
    // The arguments are captured by value, since the deed runs long after this call has returned.
    void Down(int when, Vec2 place, int finger = Input::kMouse) {
        At(when, [=] { Input::PointerDown(place, finger); });
    }
    void Move(int when, Vec2 place, int finger = Input::kMouse) {
        At(when, [=] { Input::PointerMove(place, finger); });
    }
    void Up(int when, int finger = Input::kMouse) {
        At(when, [=] { Input::PointerUp(finger); });
    }
    void TapAt(int when, Vec2 place) { Down(when, place), Up(when + 60); }
    // Goes down at 0, makes eight even steps from 10 to 80 ms, and lifts at 85 ms. With a way of
    // 200 pixels, the fourth step at 40 ms is 100 pixels along. Two swipes with different fingers
    // interleave by their times.
    void Swipe(Vec2 from, Vec2 by, int finger = Input::kMouse) {
        Down(0, from, finger);
        for (int step = 1; step <= 8; ++step)
            Move(step * 10, from + by * (float(step) / 8), finger);
        Up(85, finger);
    }
    // The frame that hears what comes just before takes more than a second.
    void Hang(int when) {
        At(when, [this] { hangs_ = true; });
    }

    // What comes during a frame is heard in the next one.
    void DoIt(double frame) {
        // Goes on while a hang is pending even with no deeds left, so a hang that comes last is
        // still played out.
        for (double now = 0; !deeds_.empty() || hangs_;) {
            // A hang set in one round lengthens the next. With frames of 0.016 s, Hang(0) fires in
            // the first round, the second runs up to 1.216 s, and all that is due by then is
            // handed over before a single frame.
            const double length = std::exchange(hangs_, false) ? 1.2 : frame;
            now += length;
            // Deeds of the same time run in the order they were written, as a multimap keeps equal
            // keys in order of insertion.
            while (!deeds_.empty() && deeds_.begin()->first <= now * 1000)
                deeds_.extract(deeds_.begin()).mapped()();
            RunFrame(length);
        }
        Play(0.7);
    }

    static float Height() { return Camera::Base()->object().position().y; }

private:
    std::multimap<int, std::function<void()>> deeds_;
    bool hangs_ = false;
};

TEST_F(GesturesTest, MeanTheSameHoweverLongAFrameTakes) {
    MinigameInfo& weeding = *Assets::Get<MinigameInfo>("weeding_minigame");
    weeding.spawn_probability_by_attempt_count = weeding.probability_modifier_by_map_unlocked = {{{0, 2}}};
    Wild("daisy_1", kHere);
    Play(2);

    const float middle = float(Window::Size().x) / 2;
    const Vec2 aside(200, 300);
    auto pixel = [&](const char* name) { return Vec2(Find(name).position()); };
    auto open_settings_at = [&](float place) {
        Use("Settings");
        Find<ScrollView>("td_settings/List").SetVerticalPosition(place);
    };
    auto is_plant_open = [&] { return Sees("Wild plant/Do"); };
    auto close_plant = [&] { Use("Wild plant/Close"); };
    auto close_settings = [&] { Use("td_settings/Close"); };
    // Written by a gesture and read by the check of the same row, so it holds only until the next
    // row that sets it.
    float before = 0;

    // In each row the gesture prepares and schedules, the check runs after it was played, and the
    // tidying brings the garden back to where the next row can start.
    const struct {
        const char* what;
        std::function<void()> gesture;
        std::function<bool()> is_heard;
        std::function<void()> tidy_up = [] {};
    } kGestures[] = {
        // In the garden
        {"a tap", [&] { TapAt(0, ReachCell(kHere)); }, is_plant_open, close_plant},
        {"a tap, and the mouse moves on at once",
         [&] {
             const Vec2 plant = ReachCell(kHere);
             TapAt(0, plant), Move(61, plant + aside);
         },
         is_plant_open, close_plant},
        {"a tap while the game hangs", [&] { TapAt(0, ReachCell(kHere)), Hang(0); }, is_plant_open, close_plant},
        {"holding on is no tap", [&] { Down(0, ReachCell(kHere)), Up(1400); }, [&] { return !is_plant_open(); }},
        {"nor are two fingers",
         [&] {
             const Vec2 plant = ReachCell(kHere);
             Down(0, plant, 1), Down(30, plant + aside, 2), Up(70, 1), Up(90, 2);
         },
         [&] { return !is_plant_open(); }},
        {"a swipe moves the view",
         [&] {
             const Vec2 plant = ReachCell(kHere);
             before = plant.x;
             // Swipes toward the side with more room, so the plant stays on the screen; the check
             // asks for 50 of the 200 pixels.
             Swipe(plant, {before < middle ? 200 : -200, 0});
         },
         [&] { return std::abs(Camera::Base()->WorldToScreen(PlaceOf(kHere)).x - before) > 50; }},
        {"a pinch",
         [&] {
             before = Height();
             const Vec2 plant = ReachCell(kHere);
             // Both fingers start at the same point and part by 100 pixels each, which must bring
             // the camera down. The wheel takes it back up afterwards.
             Swipe(plant, {-100, 0}, 1), Swipe(plant, {100, 0}, 2);
         },
         [&] { return !is_plant_open() && Height() < before - 1; }, [&] { TurnWheel(ReachCell(kHere), -3); }},
        {"a pull at a weed",
         [&] {
             lumen->Add(100);
             Wild("weed_1", kYonder);
             Play(2);
             UseCell(kYonder);
             Use("Wild plant/Do");
             Swipe(ReachCell(kYonder), {0, -800});
         },
         [&] {
             // The pull needs time to take effect, so the check itself waits before it looks for
             // the weed.
             Play(2);
             return !PlantAt(kYonder);
         }},
        {"taps as fast as fingers can",
         [&] {
             // Empties the record of events, so that only the ten taps are counted. In frames of
             // 0.2 s the first round already holds the first tap and the press of the second, at
             // 150 ms, and neither may be lost.
             Raised();
             for (int tap = 0; tap < 10; ++tap)
                 TapAt(tap * 150, ReachCell(kHere) + aside);
         },
         [&] {
             const std::string raised = Raised();
             int count = 0;
             for (size_t at = 0; (at = raised.find("mouse_button_down", at)) != raised.npos; ++at)
                 ++count;
             return count == 10;
         }},

        // On the interface
        {"a tap on a button, and the mouse moves on at once",
         [&] {
             const Vec2 button = pixel("Settings");
             TapAt(0, button), Move(61, button - aside);
         },
         [&] { return Sees("td_settings/Close"); }, close_settings},
        {"a double tap while the game hangs takes nothing that has come",
         [&] {
             // The second tap falls into the hang and is handed over together with its own
             // release, when the panel has hardly been seen.
             const Vec2 button = pixel("Gift button/Open");
             TapAt(0, button), Hang(60), TapAt(200, button);
         },
         [&] { return bool(Says("Panels/Gifts", "Tap to collect")); }, [&] { Use("Gifts/Close"); }},
        {"a double tap, and the game hangs before its second, opens and doesn't close again",
         [&] {
             const Vec2 button = pixel("Settings");
             TapAt(0, button), Hang(100), TapAt(150, button);
         },
         [&] { return Sees("td_settings/Close"); }, close_settings},
        {"a flick of a list",
         [&] {
             open_settings_at(1);
             Swipe(pixel("td_settings/td_tune"), {0, 300});
         },
         [&] { return Find<ScrollView>("td_settings/List").vertical_position() < 0.8f; }, close_settings},
        {"a word, typed as soon as its field is tapped",
         [&] {
             open_settings_at(0);
             Use("td_settings/td_start_anew");
             TapAt(0, pixel("td_start_anew/Word"));
             // In frames of 0.1 s the tap and both letters arrive in one round, so the field must
             // take the focus before the letters are dealt with.
             At(61, [] { Input::Type("d"); }), At(90, [] { Input::Type("e"); });
         },
         [&] { return Find<TextInput>("td_start_anew/Word").text() == "de"; },
         [&] {
             Use("Dialogs/td_start_anew/Close");
             close_settings();
         }},
    };
    // From far shorter than a tap of 60 ms to more than three times as long. All rows run for each
    // length in the same garden, so a row that left something open would spoil the next.
    for (const double frame : {0.002, 0.016, 0.1, 0.2})
        for (const auto& [what, gesture, is_heard, tidy_up] : kGestures) {
            SCOPED_TRACE(Format("{0}, in frames of {1} s", what, frame));
            gesture();
            DoIt(frame);
            EXPECT_TRUE(is_heard());
            tidy_up();
        }
}

}  // namespace
