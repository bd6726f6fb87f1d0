// The hands and eyes of the tests themselves: they must not do what a player can't.
#include "support/player_test.h"

#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/canvas/scroll_view.h"
#include "engine/device/window.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"

namespace {

// A shop of 800 by 800 in the middle of the screen, with one button at its lower edge. The count
// of purchases shows whether a tap really got through.
struct HandsTest : PlayerTest {
    Rectangle& screen = ScreenCanvas::New("Screen");
    Rectangle& shop = screen.New("Shop").At(Spot::kCenter, {800, 800});
    Button& buy = shop.New("Buy").At(Spot::kBottom, {200, 100}).Add<Button>();
    int bought = 0;

    HandsTest() {
        buy.on_click.Add([this] { ++bought; });
    }
};

TEST_F(HandsTest, RefuseWhatAPlayerCannotTap) {
    // The words can be found as a player reads them: the sprite and the bold tags fall away, and
    // "1/2" is matched although a slash otherwise parts the steps of a path.
    buy.rectangle().New("Price").Add<Label>().SetText("<sprite name=\"icon_lumen\"> <b>1/2</b>");
    Tap("Buy");
    Tap("Shop/Price");
    Tap("Shop/1/2");
    Tap(buy);
    // The screen's middle is at (540, 960), so the shop begins at y = 560 and the button covers
    // 560 to 660. The point lies on it.
    Tap(Vec2(540, 600));
    EXPECT_EQ(bought, 5);

    auto& group = shop.Add<CanvasGroup>();
    auto& cover = screen.New("Cover").Add<Image>();
    cover.SetEnabled(false);
    // Each case brings about one obstacle and takes it away again. An obstacle left in place would
    // show up as the reason in the next case.
    const struct {
        const char* problem;
        std::function<void()> make, undo;
    } cases[] = {
        {"is covered by \"Cover\"", [&] { cover.SetEnabled(true); }, [&] { cover.SetEnabled(false); }},
        {"is asleep", [&] { shop.object().SetActive(false); }, [&] { shop.object().SetActive(true); }},
        {"has faded out", [&] { group.SetAlpha(0); }, [&] { group.SetAlpha(1); }},
        {"is not interactable", [&] { group.interactable = false; }, [&] { group.interactable = true; }},
        {"is not interactable", [&] { buy.SetInteractable(false); }, [&] { buy.SetInteractable(true); }},
        {"takes no finger", [&] { group.takes_pointer = false; }, [&] { group.takes_pointer = true; }},
        {"lies outside the screen",
         [&] {
             // Lifts the button's middle from y = 610 to 2110, above the screen's upper edge at
             // 1920.
             shop.SetAnchoredPosition({0, 1500});
         },
         [&] {
             shop.SetAnchoredPosition({0, 0});
         }},
        {"is on a canvas that is switched off", [&] { screen.object().Get<Canvas>()->SetEnabled(false); },
         [&] { screen.object().Get<Canvas>()->SetEnabled(true); }},
    };
    for (auto& [problem, make, undo] : cases) {
        make();
        EXPECT_EQ(WhyNot("Buy"), std::string("\"Buy\" ") + problem);
        // A tap that can't be made throws, so a test stops there instead of going on as if the
        // player had tapped.
        EXPECT_THROW(Tap("Buy"), std::runtime_error);
        undo();
        EXPECT_EQ(WhyNot("Buy"), "") << "after it " << problem;
    }
    EXPECT_EQ(WhyNot("Shop/Sell"), "There is no \"Shop/Sell\"");
    EXPECT_EQ(bought, 5);

    shop.object().SetActive(false);
    // Now there are two buttons called "Buy", but the one in the shop sleeps, so the name alone is
    // enough to find the other.
    screen.New("Bank").New("Buy").At(Spot::kTop, {50, 50}).Add<Button>().on_click.Add([&] { bought = 100; });
    Tap("Buy");
    EXPECT_EQ(bought, 100) << "of several, the one in reach";
}

TEST_F(HandsTest, ScrollAndReachIntoTheWorld) {
    auto& list = shop.New("List").At(Spot::kTop, {600, 400}).Add<ScrollView>();
    list.content().AsColumn();
    for (const char* name : {"Carrot", "Leek", "Pumpkin"})
        list.content().New("Row").SetSize({600, 250}).Add<Button>().rectangle().New("Name").Add<Label>().SetText(name);
    RunFrame();
    // The rows are 250 high and the list shows 400. Carrot is whole, Leek shows 150 of its height,
    // and Pumpkin begins at 500, out of sight.
    EXPECT_EQ(WhyNot("Pumpkin"), "\"Pumpkin\" is cut off by \"List\"");
    EXPECT_EQ(Read("List"), "Carrot; Leek");
    Find<Button>("Carrot").SetInteractable(false);
    // A button that can't be pressed can still be dragged by. The list has 750 - 400 = 350 to
    // scroll, so 400 takes it to its end, where Pumpkin shows.
    Drag("Carrot", {0, 400});
    Tap("Pumpkin");
    TurnWheel("List", 20);
    RunSeconds(1);
    EXPECT_TRUE(Sees("Carrot"));

    // The camera looks along z from -10, so the tree at the origin appears in the middle of the
    // screen, behind the shop's list.
    SceneObject::New("Camera").Add<Camera>().object().SetPosition({0, 0, -10});
    SceneObject& tree = SceneObject::New("Tree");
    EXPECT_EQ(WhyNot("Tree"), "\"Tree\" is covered by \"Row\"");
    shop.object().SetActive(false);
    EXPECT_EQ(WhyNot("Tree"), "\"Tree\" has no collider under the finger");
    tree.Add<BoxCollider>();
    Tap("Tree");
    EXPECT_EQ(Under({540, 960}), &tree);
    // At z = -20 the tree is behind the camera, which counts as outside the screen.
    tree.SetPosition({0, 0, -20});
    EXPECT_EQ(WhyNot("Tree"), "\"Tree\" lies outside the screen");
}

TEST_F(HandsTest, TakeAPictureOfTheScreen) {
    Window::SetSize({180, 320});
    SceneObject::New("Camera").Add<Camera>().background = Color::Hex(0xFF0000);
    Pixels picture = TakePicture();
    ASSERT_EQ(Int2(picture.width, picture.height), Window::Size());
    // Red has to exceed blue, which would fail if the picture's colour channels were swapped.
    EXPECT_GT(picture.At(90, 160)[0], picture.At(90, 160)[2]);
}

}  // namespace
