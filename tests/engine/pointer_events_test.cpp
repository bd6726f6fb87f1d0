// What interface objects hear of the player's fingers, above all when something changes in the middle of a touch.
#include <gtest/gtest.h>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/canvas/pointer_events.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/slider.h"
#include "engine/core/format.h"
#include "engine/device/input.h"
#include "engine/engine.h"
#include "engine/render/camera.h"

namespace {

// Shared by all the listeners below, each of which appends its name and what it heard. The order
// of the events is thus checked along with the events.
std::string heard;

// Has no handler of its own, but still takes up room under the finger: it can cover what lies
// below it, or pass a touch on to a parent that has one.
struct Plain : Graphic {};

struct Listener : Graphic {
    void Tell(const char* what) { heard += name() + " " + what + ", "; }
};
struct Presses : Listener, PressHandler, ClickHandler {
    bool interactable = true;
    // Lets a test change the scene from inside the press, while the event is still being
    // delivered.
    std::function<void()> when_down;

    void OnPointerDown(const PointerEvent&) override {
        Tell("down");
        if (when_down)
            when_down();
    }
    void OnPointerUp(const PointerEvent& event) override { Tell(event.is_drag ? "up while dragging" : "up"); }
    void OnPressLost(const PointerEvent&) override { Tell("lost"); }
    void OnClick(const PointerEvent&) override { Tell("click"); }
    bool TakesClicks() const override { return interactable; }
};
struct Drags : Listener, DragHandler {
    void OnInitializePotentialDrag(const PointerEvent&) override { Tell("maybe"); }
    void OnBeginDrag(const PointerEvent&) override { Tell("begin"); }
    void OnDrag(const PointerEvent& event) override {
        Tell("drag");
        // The object travels with the finger, so at the end of a drag it lies between the finger
        // and whatever it is dropped on.
        object().SetPosition(object().position() + Vec3(event.movement, 0));
    }
    void OnEndDrag(const PointerEvent&) override { Tell("end"); }
};
struct Drops : Listener, DropHandler {
    void OnDrop(const PointerEvent& event) override {
        // Lists what is under the finger at the drop, topmost first, so that a test sees how the
        // target was reached through the dragged object.
        heard += event.dragged->name() + " dropped on " + name() + ", below the finger:";
        for (SceneObject* object : event.ObjectsBelow())
            heard += " " + object->name();
        heard += ", ";
    }
};

struct PointerEventsTest : testing::Test {
    void SetUp() override { heard.clear(); }
    void TearDown() override { Engine::Clear(); }

    static void Frame() { Engine::RunFrame(1.0 / 60); }
    // Returns only what this one act and the frame after it caused. Input is handed out when a
    // frame runs, so without Frame() nothing would be heard yet.
    static std::string Since(const std::function<void()>& act) {
        heard.clear();
        act();
        Frame();
        return heard;
    }
    static std::string Down(Vec2 place, int finger = 0) {
        return Since([=] { Input::PointerDown(place, finger); });
    }
    static std::string Move(Vec2 place, int finger = 0) {
        return Since([=] { Input::PointerMove(place, finger); });
    }
    static std::string Up(int finger = 0) {
        return Since([=] { Input::PointerUp(finger); });
    }
    static std::string Tap(Vec2 place) {
        // A tap that follows another too quickly may be swallowed. Tests that aren't about this
        // wait until the place is free again, while those that are call Down and Up themselves.
        while (PointerEvents::IsTooSoon(place))
            Frame();
        // The text of the press is kept in a variable because Up clears what was heard before.
        std::string down = Down(place);
        return down + Up();
    }

    Rectangle& screen = ScreenCanvas::New("Screen");
    Rectangle& panel = screen.New("Panel").At(Spot::kBottomLeft, {400, 400});
    Presses& button = panel.New("Button").At(Spot::kBottomLeft, {100, 100}).Add<Presses>();
};

TEST_F(PointerEventsTest, TheTopmostElementGetsTheClick) {
    const std::string click = "Button down, Button up, Button click, ";
    EXPECT_EQ(Tap({50, 50}), click);
    EXPECT_EQ(Tap({150, 50}), "");

    auto& label = button.rectangle().New("Label").Add<Plain>();
    EXPECT_EQ(Tap({50, 50}), click) << "what has no handler leaves it to those above it in the tree";
    // A later sibling lies above an earlier one, so the cover hides the button. It is 60 wide and
    // high: (50, 50) is on it, (70, 70) is past it.
    auto& cover = screen.New("Cover").At(Spot::kBottomLeft, {60, 60}).Add<Plain>();
    EXPECT_EQ(Tap({50, 50}), "");
    EXPECT_EQ(Tap({70, 70}), click);
    cover.object().SetSiblingIndex(0);
    EXPECT_EQ(Tap({50, 50}), click);
    cover.object().MoveToEnd();
    cover.takes_pointer = false;
    EXPECT_EQ(Tap({50, 50}), click);

    // A canvas of lower order lies below the screen's. The next one has the same order as the
    // screen's but came later, so it lies above.
    ScreenCanvas::New("Low", nullptr, -1).Add<Plain>();
    EXPECT_EQ(Tap({50, 50}), click);
    auto& high = ScreenCanvas::New("High").Add<Plain>();
    EXPECT_EQ(Tap({50, 50}), "");
    high.object().Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(Tap({50, 50}), click);

    panel.Add<Mask>();
    // The label now reaches out of its button, and a tap on it still counts for the button, but
    // only within the masked panel, which ends at x = 400.
    label.rectangle().At(Spot::kBottomRight, {800, 20}, {-800, 0});
    EXPECT_EQ(Tap({390, 10}), click);
    EXPECT_EQ(Tap({410, 10}), "");
    // Half a turn mirrors the panel about its middle at x = 200, which takes the button from 0 to
    // 100 over to 300 to 400.
    panel.object().SetLocalEuler({0, 180, 0});
    EXPECT_EQ(Tap({50, 50}), "");
    EXPECT_EQ(Tap({350, 50}), click) << "seen from behind";
}

// A click needs a button that could be used at the press and can still be used at the end, with
// the finger still on it. An ordinary release is reported even when the click is not.
TEST_F(PointerEventsTest, ClicksNeedAButtonThatIsUsableUntilTheEnd) {
    auto& group = panel.Add<CanvasGroup>();
    // The cases share one scene and build on each other. What one locks stays locked during the
    // next one's press and is unlocked only before its end, and the button is destroyed last.
    struct Case {
        const char* what;
        std::function<void()> between_press_and_end;
        std::string heard;
    } cases[] = {
        {"nothing", [] {}, "Button up, Button click, "},
        {"panel locked", [&] { group.interactable = false; }, "Button up, "},
        {"still locked at the press", [&] { group.interactable = true; }, "Button up, "},
        {"panel begins to fade", [&] { group.takes_pointer = false; }, "Button up, "},
        {"and lets the pointer through", [&] { group.takes_pointer = true; }, ""},
        {"button off", [&] { button.interactable = false; }, "Button up, "},
        {"button on again", [&] { button.interactable = true; }, "Button up, "},
        {"finger moved away",
         [&] {
             // The frame lets the move be handed out by itself. LiftAll in the next case has no
             // frame of its own, so its "lost" is heard together with what Up brings.
             Input::PointerMove({200, 200}, 0), Frame();
         },
         "Button up, "},
        {"another window comes up", [] { Input::LiftAll(); }, "Button lost, Button up, "},
        {"panel asleep", [&] { panel.object().SetActive(false); }, ""},
        {"panel awake again", [&] { panel.object().SetActive(true); }, ""},
        {"button gone", [&] { Destroy(&button.object()); }, ""},
    };
    for (Case& each : cases) {
        Down({50, 50});
        each.between_press_and_end();
        EXPECT_EQ(Up(), each.heard) << each.what;
    }
}

TEST_F(PointerEventsTest, CanvasesInTheWorldAreTappedThroughTheCamera) {
    SceneObject& camera = SceneObject::New("Camera");
    camera.SetPosition({0, 10, -10});
    camera.LookAt({0, 0, 0});
    camera.Add<Camera>();
    auto bubble = [&](std::string name, Vec3 place) -> Rectangle& {
        // At a scale of 0.01 the 200 by 100 rectangle measures 2 by 1 in the world, and with the
        // camera's rotation it faces the viewer squarely.
        Rectangle& bubble = SceneObject::New(name).Add<Canvas>().rectangle().SetSize({200, 100});
        bubble.object().SetLocalScale(0.01f);
        bubble.object().SetPosition(place);
        bubble.object().SetRotation(camera.rotation());
        bubble.Add<Presses>();
        return bubble;
    };
    Rectangle& near = bubble("Near", {0, 0, 0});
    // The steps in y and z cancel out in height as this slanting camera sees it. What remains is
    // half a unit to the side and about 1.4 further away, so the two overlap in part.
    Rectangle& far = bubble("Far", {0.5f, -1, 1});
    // The same corner of either bubble: Near's corner has Far behind it, while Far's sticks out
    // past Near's edge.
    Vec2 both = near.ToPointer({90, 40}), only_far = far.ToPointer({90, 40});
    EXPECT_LT(glm::distance(near.FromPointer(both), Vec2(90, 40)), 0.01f);
    EXPECT_EQ(Tap(both), "Near down, Near up, Near click, ");
    EXPECT_EQ(Tap(only_far), "Far down, Far up, Far click, ");
    // What is on the hidden layer can't be tapped either, and the touch goes on to the bubble
    // behind it.
    near.object().SetLayer(kHiddenLayer);
    EXPECT_EQ(Tap(both), "Far down, Far up, Far click, ");
    // The screen's canvas comes before everything in the world, even with an element that has no
    // handler.
    screen.New("Cover").Add<Plain>();
    EXPECT_EQ(Tap(both), "");
}

TEST_F(PointerEventsTest, AFingerStaysWhereItLanded) {
    // The press itself puts the panel to sleep, so from then on there is nothing under the finger.
    // The finger still belongs to the interface until it is lifted.
    button.when_down = [&] { panel.object().SetActive(false); };
    Down({50, 50});
    EXPECT_TRUE(PointerEvents::IsOverInterface(0) && PointerEvents::IsOverInterface());
    Down({300, 50}, 1);
    EXPECT_FALSE(PointerEvents::IsOverInterface(1));
    Up(0);
    // Up has already run the frame of the lifting. The answer holds for that frame and is gone
    // after the next.
    EXPECT_TRUE(PointerEvents::IsOverInterface(0)) << "whoever looks at its end in this frame";
    Frame();
    EXPECT_FALSE(PointerEvents::IsOverInterface(0));
    panel.object().SetActive(true);
    EXPECT_FALSE(PointerEvents::IsOverInterface());
}

TEST_F(PointerEventsTest, ThingsAreDraggedAndDropped) {
    panel.New("Tile").At(Spot::kBottomLeft, {100, 100}, {200, 0}).Add<Drags>();
    auto& slot = screen.New("Slot").At(Spot::kBottomLeft, {100, 100}, {600, 0}).Add<Drops>();
    // Puts the slot below the panel, so the drop has to be found beneath the dragged tile and its
    // parents.
    slot.object().SetSiblingIndex(0);
    EXPECT_EQ(Down({250, 50}), "Tile maybe, ");
    EXPECT_EQ(Move({270, 50}), "") << "not far enough";
    // 20 from the start was too little and 25 is enough. The beginning and the first drag come in
    // the same frame.
    EXPECT_EQ(Move({275, 50}), "Tile begin, Tile drag, ");
    EXPECT_EQ(Down({50, 50}, 1), "Button down, ") << "a second finger has a life of its own";
    EXPECT_EQ(Move({650, 50}), "Tile drag, ");
    EXPECT_EQ(Up(1), "Button up, Button click, ");
    // The drop is told before the end of the drag, so the target still hears which object is being
    // dragged.
    EXPECT_EQ(Up(), "Tile dropped on Slot, below the finger: Tile Panel Screen Slot, Tile end, ");
}

TEST_F(PointerEventsTest, AListTakesTheDragsOfItsButtons) {
    auto& list = screen.New("List").At(Spot::kBottomLeft, {300, 500}, {500, 0}).Add<ScrollView>();
    list.content().AsColumn();
    for (int i = 0; i < 10; ++i)
        list.content().New("Row" + std::to_string(i)).SetHeight(100).Add<Presses>();
    Frame();
    EXPECT_EQ(list.content().height(), 1000);
    EXPECT_EQ(list.vertical_position(), 1);
    EXPECT_EQ(Tap({600, 450}), "Row0 down, Row0 up, Row0 click, ");

    // Ten rows of 100 in a window of 500: at the top of the list, y = 50 is 450 down, which is
    // Row4.
    EXPECT_EQ(Down({600, 50}), "Row4 down, ");
    EXPECT_EQ(Move({600, 150}), "Row4 lost, ");
    // The list can scroll 1000 - 500 = 500, and the finger moved 100, a fifth of that: 1 - 0.2 =
    // 0.8.
    EXPECT_NEAR(list.vertical_position(), 0.8, 1e-4);
    // Half a second of stillness takes the speed out of the finger. Lifted at once, it would send
    // the list gliding, as further down.
    for (int i = 0; i < 30; ++i)
        Frame();
    EXPECT_EQ(Up(), "Row4 up while dragging, ");
    EXPECT_NEAR(list.vertical_position(), 0.8, 0.01) << "the finger had come to rest";
    EXPECT_EQ(Tap({600, 450}), "Row1 down, Row1 up, Row1 click, ");
    EXPECT_EQ(Tap({600, 510}), "") << "what lies beyond the edge is cut off";

    Down({600, 250});
    for (int i = 0; i < 5; ++i)
        Move({600, 250 + 20 * i});
    float at_the_end = list.vertical_position();
    Up();
    for (int i = 0; i < 20; ++i)
        Frame();
    EXPECT_LT(list.vertical_position(), at_the_end - 0.1) << "it glides on";

    Down({600, 100});
    Move({600, 400});
    Move({600, 490});
    EXPECT_LT(list.vertical_position(), -0.01);
    // Past the end the list moves less than the finger does, and once let go it springs back to
    // exactly 0.
    EXPECT_GT(list.vertical_position(), -0.5) << "beyond the end it follows unwillingly";
    Up();
    for (int i = 0; i < 120; ++i)
        Frame();
    EXPECT_NEAR(list.vertical_position(), 0, 1e-4);

    list.SetVerticalPosition(0.5f);
    EXPECT_NEAR(list.vertical_position(), 0.5, 1e-4);
    // The wheel turns what is under the pointer, so the pointer has to be over the list first.
    Input::PointerMove({600, 100});
    Frame();
    Since([] { Input::TurnWheel(1); });
    EXPECT_GT(list.vertical_position(), 0.6);
    // Relies on Destroy lowering the count at once. Three rows of 100 are left in a window of 500,
    // so there is nothing to scroll, and position 0 must not push them to the bottom.
    while (list.content().object().ChildCount() > 3)
        Destroy(&list.content().object().Child(0));
    list.SetVerticalPosition(0);
    EXPECT_EQ(Tap({600, 450}), "Row7 down, Row7 up, Row7 click, ") << "a short list lies at the top";

    auto& strip = screen.New("Strip").At(Spot::kTopLeft, {300, 100}).Add<ScrollView>();
    strip.horizontal = true, strip.vertical = false;
    // The content takes its width from its cells: 600 in a window of 300. Position 1 then shows
    // the right half, where x = 250 falls on 550, in Cell5.
    strip.content().AlongLeft(0).FitWidth().AsRow();
    for (int i = 0; i < 6; ++i)
        strip.content().New("Cell" + std::to_string(i)).SetWidth(100).Add<Presses>();
    Frame();
    EXPECT_EQ(strip.horizontal_position(), 0);
    strip.SetHorizontalPosition(1);
    EXPECT_EQ(Tap({250, 1870}), "Cell5 down, Cell5 up, Cell5 click, ");
}

// Each begins with one tap, and at once comes another.
TEST_F(PointerEventsTest, ADoubleTapIsMeantForWhatItsFirstTapHit) {
    auto add = [](Rectangle& place, const char* name, const std::string& words) -> Presses& {
        Rectangle& row = place.New(name).At(Spot::kBottomLeft, {100, 100});
        row.Add<CanvasGroup>();
        row.New("Words").Add<Label>().SetText(words);
        return row.Add<Presses>();
    };
    // Lies exactly over the fixture's button and came later, so it gets the taps. It is held by a
    // Ref because one case destroys the row and puts another in its place.
    Ref<Presses> row = add(panel, "Row", "Level 9");
    Ref<SceneObject> cover;
    auto open_cover = [&] { cover = add(screen, "Cover", "Buy").object(); };
    auto ask = [&] { open_cover(), cover->Get<CanvasGroup>()->asks = true; };
    // 21 frames are 0.35 seconds, just over a third of a second.
    auto wait = [] {
        for (int frame = 0; frame < 21; ++frame)
            Frame();
    };
    auto write = [&](const char* words) { row->object().GetBelow<Label>()->SetText(words); };
    // The second tap counts if it meets the same thing, even one made anew, as long as its words
    // differ only in their number. Other words, or something else in that place, leave it unheard.
    struct Case {
        const char* what;
        std::function<void()> first_tap_does;
        std::string second_is_heard_by;
    } cases[] = {
        {"the same", [] {}, "Row"},
        {"it counts up", [&] { write("Level 10"); }, "Row"},
        {"made anew", [&] { Destroy(&row->object()), row = add(panel, "Row", "Level 11"); }, "Row"},
        {"the list's next row", [&] { write("Something else"); }, ""},
        {"another window", open_cover, ""},
        {"the world", [&] { panel.object().SetActive(false); }, ""},
    };
    for (const Case& each : cases) {
        Tap({50, 50});
        each.first_tap_does();
        const std::string& who = each.second_is_heard_by;
        // Down is called directly, because Tap would wait until the danger of a double tap is
        // over.
        EXPECT_EQ(Down({50, 50}), who.empty() ? "" : who + " down, ") << each.what;
        EXPECT_TRUE(PointerEvents::IsOverInterface()) << "nor does the world get it: " << each.what;
        EXPECT_EQ(Up(), who.empty() ? "" : who + " up, " + who + " click, ") << each.what;
        panel.object().SetActive(true);
        Destroy(cover.get());
        wait();
    }

    Tap({300, 50});
    Tap({50, 50});
    open_cover();
    wait();
    EXPECT_EQ(Down({50, 50}) + Up(), "Cover down, Cover up, Cover click, ") << "a third of a second later";
    Destroy(cover.get());
    Tap({50, 50});
    // The cover now counts as a question. After the same wait that was enough for an ordinary
    // window, it still takes no tap.
    ask();
    wait();
    EXPECT_EQ(Down({50, 50}) + Up(), "") << "a question has more time";
    wait(), wait();
    EXPECT_EQ(Down({50, 50}) + Up(), "Cover down, Cover up, Cover click, ");
    Destroy(cover.get());

    // Three fast taps in a row make a window that opens after them wait longer than a single tap
    // would. With over a second before each tap, they don't add up.
    for (bool slowly : {false, true}) {
        for (int taps = 0; taps < 3; ++taps) {
            for (int pause = 0; slowly && pause < 3; ++pause)
                wait();
            Tap({50, 50});
        }
        open_cover();
        wait();
        EXPECT_EQ(Down({50, 50}) + Up(), slowly ? "Cover down, Cover up, Cover click, " : "")
            << "after several fast ones the finger goes on for longer";
        Destroy(cover.get());
    }

    struct {
        const char* what;
        std::function<void()> first_tap_does;
        int taps_unheard;
    } to_tap_on[] = {
        {"the list's next row", [&] { write("One more"); }, 1},
        {"another window", open_cover, 1},
        {"a question", ask, 5},
    };
    for (const auto& each : to_tap_on) {
        // More than a second, so that the tapping of the round before doesn't lengthen this one's
        // wait.
        wait(), wait(), wait();
        Tap({50, 50});
        each.first_tap_does();
        // Starts at -1 because the tap that is heard is counted too: if the second one gets an
        // answer, the count ends at 1. The limit of 9 ends the loop if no answer ever comes.
        int taps_unheard = -1;
        for (std::string answer; answer.empty() && taps_unheard < 9; ++taps_unheard) {
            for (int frame = 0; frame < 12; ++frame)
                Frame();
            answer = Down({50, 50}) + Up();
        }
        EXPECT_EQ(taps_unheard, each.taps_unheard) << each.what;
        Destroy(cover.get());
    }
    wait(), wait(), wait();

    Tap({300, 50});
    // The row moves to where the world was tapped a moment ago. That tap wasn't meant for it, so
    // the next one goes unheard.
    row->rectangle().At(Spot::kBottomLeft, {100, 100}, {250, 0});
    EXPECT_EQ(Down({300, 50}) + Up(), "") << "after a tap on the world";
    wait();
    // Starts and ends on empty ground and is a drag, not a tap, so a tap close by is heard at
    // once.
    Down({300, 250}), Move({300, 150}), Up();
    EXPECT_EQ(Down({300, 90}) + Up(), "Row down, Row up, Row click, ") << "after a drag";
}

TEST_F(PointerEventsTest, AListTellsTapsFromDragsAndFollowsWhoeverDragsIt) {
    // Takes clicks but no presses, so "click" is all that can be heard of a row.
    struct Row : Listener, ClickHandler {
        void OnClick(const PointerEvent&) override { Tell("click"); }
    };
    auto& list = screen.New("List").At(Spot::kBottomLeft, {300, 500}, {500, 0}).Add<ScrollView>();
    list.content().AsColumn();
    for (int i = 0; i < 25; ++i)
        list.content().New("Row").SetHeight(100).Add<Row>();
    auto& volume = list.content().New("Volume").SetHeight(100).Add<Slider>();
    // With 26 entries and the list halfway, the window starts 1050 down. Entry 13 begins at 1300,
    // which puts the volume between y = 150 and 250.
    volume.object().SetSiblingIndex(13);
    auto& tool = panel.New("Tool").At(Spot::kBottomLeft, {120, 120}, {200, 200}).Add<LongPressButton>();
    // Hangs below its tile, outside the tile's own rectangle. A tap there must still reach the
    // button it belongs to.
    tool.rectangle().New("Its name").At(Spot::kBottom, {120, 60}, {0, -60}).Add<Plain>();
    tool.onShortPress.Add([] { heard += "Tool taken, "; });

    float before = 0;  // where the list is when its answer begins to count
    auto mark = [&] { before = list.vertical_position(); };
    auto down = [](Vec2 place, int finger = 0) { Input::PointerDown(place, finger), Frame(); };
    auto up = [](int finger = 0) { Input::PointerUp(finger), Frame(); };
    auto slide = [](Vec2 from, Vec2 to, int finger = 0) {
        for (int step = 1; step <= 5; ++step)
            Input::PointerMove(from + (to - from) * (float(step) / 5), finger), Frame();
    };
    auto rest = [] {
        for (int frame = 0; frame < 20; ++frame)
            Frame();
    };
    auto flick_up = [&] {
        down({600, 50}), slide({600, 50}, {600, 150});
        // The last move and the lifting fall into one frame, so the finger leaves at full speed
        // and the list rolls on.
        Input::PointerMove({600, 250}, 0), up();
    };
    struct Gesture {
        const char* what;
        std::function<void()> act;
        std::string heard;
        int way;  // 1 when the list goes up
    } gestures[] = {
        {"a tap rolls by a millimetre",
         [&] {
             // 14 to each side is not quite 20 in all, which is still too short for a drag.
             down({600, 70}), slide({600, 70}, {614, 84}), up();
         },
         "Row click, ", 0},
        {"a tap on the name below a tile",
         [&] {
             down({260, 170}), slide({260, 170}, {261, 170}), up();
         },
         "Tool taken, ", 0},
        {"a finger stops the rolling list",
         [&] {
             // Marked once the finger is down, so only what follows counts: the list stands still,
             // and the row that stopped under the finger isn't clicked.
             flick_up(), down({600, 50}), mark(), up();
         },
         "", 0},
        {"a short drag back after a flick",
         [&] {
             // Just 40 downwards, and yet the list must go down: nothing of the flick's upward
             // speed may be left.
             flick_up(), down({600, 450}), mark(), slide({600, 450}, {600, 410}), up();
         },
         "", -1},
        {"two thumbs, and the first lifts",
         [&] {
             down({600, 50}, 1), slide({600, 50}, {600, 100}, 1);
             down({700, 50}, 2), slide({700, 50}, {700, 100}, 2);
             // The mark comes after the first thumb is lifted, so the movement measured is the
             // second one's alone.
             rest(), up(1), mark(), slide({700, 100}, {700, 300}, 2), up(2);
         },
         "", 1},
        {"a swipe from the volume",
         [&] {
             // Starts on the slider but goes mostly downwards, so the list takes the drag and the
             // volume keeps its 0.5.
             down({650, 250}), slide({650, 250}, {660, 150}), up();
         },
         "", -1},
        {"the volume",
         [&] {
             // Goes mostly sideways, so the slider keeps it. The list spans x = 500 to 800, and
             // 725 is three quarters of the way.
             down({650, 250}), slide({650, 250}, {725, 260}), up();
         },
         "volume 0.75", 0},
    };
    for (const Gesture& gesture : gestures) {
        list.SetVerticalPosition(0.5f);
        volume.SetValue(0.5f);
        Frame();
        mark();
        heard.clear();
        gesture.act();
        rest();
        if (volume.value() != 0.5f)
            heard += Format("volume {0}", volume.value());
        EXPECT_EQ(heard, gesture.heard) << gesture.what;
        // The position is 1 at the top and falls as the content goes up, hence the earlier value
        // minus the later one.
        const float moved_up = before - list.vertical_position();
        // Gives 1, 0 or -1, and takes movements of up to 0.0001 for standing still.
        EXPECT_EQ((moved_up > 1e-4f) - (moved_up < -1e-4f), gesture.way) << gesture.what << ": " << moved_up;
    }
}

}  // namespace
