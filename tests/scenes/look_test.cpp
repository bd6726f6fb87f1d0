// What the game's look adds to the widgets.
#include "scenes/kit/look.h"

#include "engine/canvas/canvas.h"
#include "engine/device/window.h"
#include "engine/scene/scenes.h"
#include "support/player_test.h"

namespace {

// Builds widgets with the functions of Look on an empty screen, and works them with pointer,
// keyboard and camera as a player would. The tests check that a press shows, that input reaches
// the widget's value, that a missing part is reported and that pictures are really drawn. Input is
// taken up by frames, so a RunFrame has to follow each press before its effect can be seen.
struct LookTest : PlayerTest {
    Rectangle& screen = ScreenCanvas::New("Screen");
};

TEST_F(LookTest, APanelGoesWhileItsButtonIsHeld) {
    Look::Panel panel = Look::ListPanel(screen.New("Quests"), "Quests");
    Button& collect = Look::Button(panel.rows.New("Collect").SetHeight(112), "50", Look::kPrice, "icon_gold");
    Look::Cell(panel.rows.New("Cell").SetHeight(228), "icon_tulips");
    // Lays the panel out, so that the positions read below are the real ones.
    RunFrame();
    for (const char* name : {"Close", "Collect", "Cell"}) {
        Input::PointerDown(Vec2(Find(name).position()));
        RunFrame();
        EXPECT_EQ(Find<Widget>(name).look(), WidgetLook::kPressed) << name;
        Input::PointerUp();
        RunFrame();
    }
    Input::PointerDown(Vec2(collect.object().position()));
    RunFrame();
    // The pointer is still down on a button inside this card. The next frame must get by without
    // the button that was being pressed.
    Destroy(&panel.card.object());
    RunFrame();
}

TEST_F(LookTest, SettingsCanBeSet) {
    Toggle& music = Look::Switch(screen.New("Music").At(Spot::kTopLeft, {148, 84}, {100, 100}));
    Toggle& tips = Look::TickBox(screen.New("Tips").At(Spot::kTopLeft, {88, 88}, {100, 300}));
    auto& volume = Look::Slider(screen.New("Volume").At(Spot::kTopLeft, {600, 104}, {100, 500}));
    TextInput& name = Look::Field(screen.New("Name").At(Spot::kTopLeft, {600, 112}, {100, 700}));
    Dropdown& language = Look::Choice(screen.New("Language").At(Spot::kTopLeft, {600, 112}, {100, 900}));
    language.SetOptions({"English", "Deutsch"});
    Tap("Music");
    Tap("Tips");
    // The slider is 600 wide and starts at 0, so a drag by 300 makes 0.5.
    Drag("Volume/Knob", {300, 0});
    Tap("Name");
    Type("Anne");
    Tap("Language");
    Tap("Options/Deutsch");
    EXPECT_TRUE(music.is_on() && tips.is_on());
    EXPECT_FLOAT_EQ(volume.value(), 0.5f);
    EXPECT_EQ(name.text(), "Anne");
    EXPECT_EQ(language.index(), 1);
}

// The badge's text is renamed and found as Amount. Its icon exists, but isn't a Button, so asking
// for one makes the scene incomplete on purpose.
const Scene kShop("Shop", [](SceneObject& scene) {
    Rectangle& price = ScreenCanvas::New("Screen", &scene).New("Price");
    Look::Badge(price, "25", Look::kSand, "icon_lumen");
    Look::Part(price, "Text").SetName("Amount");
    Look::Part<Button>(price, "Icon");
});

TEST_F(LookTest, AMissingPartIsNamedInTheLog) {
    Scenes::LoadAlone("Shop");
    RunFrame();
    EXPECT_EQ(Complaints(), "The scene \"Shop\" is not whole: Screen/Price has no Button \"Icon\"");
    // What was built before the missing part is still shown: the fault is logged and doesn't take
    // the whole scene with it.
    EXPECT_TRUE(Sees("Price/Amount"));
}

TEST_F(LookTest, ThingsOfTheGardenHavePictures) {
    Window::SetSize({270, 480});
    RunFrame();
    Look::Picture(screen.New("Jar").At(Spot::kCenter, {400, 400}), "lumen_jar");
    Pixels picture = TakePicture();
    // Index 2 is blue, which is high on the bare ground. The jar sits in the middle of the window,
    // at 135 of 270, and the other point lies 40 pixels to its left.
    auto is_ground = [&](int x, int y) { return picture.At(x, y)[2] > 220; };
    EXPECT_TRUE(is_ground(95, 240)) << "beside it";
    EXPECT_FALSE(is_ground(135, 240));
}

}  // namespace
