// Pausing, speeding up, and choosing from a list.
#include "framework/game_speed.h"

#include "engine/canvas/canvas.h"
#include "engine/render/sprite.h"
#include "framework/dropdown_menu_game_event.h"
#include "support/engine_test.h"

namespace {

struct GameSpeedTest : EngineTest {
    Rectangle& screen = ScreenCanvas::New("Screen");
    SharedFloat* speed = Assets::Create<SharedFloat>("speed");
};

TEST_F(GameSpeedTest, APauseRemembersTheSpeed) {
    auto& pause = screen.Add<Pause>();
    pause._time_scale = speed;
    RunFrame();
    EXPECT_EQ(speed->Value(), 1);
    // Written past the pause after it has started, so it must read the speed at the moment of
    // pausing; one noted at the start would bring back 1 instead of 2.
    speed->SetValue(2);
    pause.TogglePause();
    EXPECT_EQ(speed->Value(), 0);
    pause.TogglePause();
    EXPECT_EQ(speed->Value(), 2);
    // Stopping the game this way is apart from pausing: a toggle in between neither starts time
    // again nor marks the game as paused, and EnableGame brings back the 2.
    pause.DisableGame();
    pause.TogglePause();
    EXPECT_EQ(speed->Value(), 0);
    EXPECT_FALSE(pause.paused);
    pause.EnableGame();
    EXPECT_EQ(speed->Value(), 2);
}

TEST_F(GameSpeedTest, TheButtonShowsItsSpeed) {
    // Two sprites share the name "pressed" on purpose or not, but the checks below compare
    // addresses, so they are still told apart.
    Sprite slow("slow", Emoji{1}), fast("fast", Emoji{2}), slow_pressed("pressed", Emoji{3}),
        fast_pressed("pressed", Emoji{4});
    auto& button = screen.New("Faster").Add<Button>();
    auto& icon = screen.New("Icon").Add<Image>();
    // The plain pictures must be in place before the first frame, since the button has to find its
    // way back to them at speed 1.
    icon.SetSprite(&slow);
    button.SetSprites({.pressed = &slow_pressed});
    auto& speed_up = button.object().Add<SpeedUpButton>();
    speed_up._image = icon;
    speed_up._button_image = speed_up._button = button;
    speed_up._alt_sprite = &fast;
    speed_up._alt_sprite_state.pressed = &fast_pressed;
    speed_up._time_scale = speed;
    RunFrame();

    struct Case {
        void (SpeedUpButton::*press)();
        float speed;
    };
    // The cases run in order on one button. Update switches between 1 and 2, Reload applies
    // whichever was chosen last, and Reset goes back to 1. Hence 1, 2, 2, 1, 2, 1.
    for (const Case& test : {Case{&SpeedUpButton::ReloadTimeScale, 1}, Case{&SpeedUpButton::UpdateTimeScale, 2},
                             Case{&SpeedUpButton::ReloadTimeScale, 2}, Case{&SpeedUpButton::UpdateTimeScale, 1},
                             Case{&SpeedUpButton::UpdateTimeScale, 2}, Case{&SpeedUpButton::ResetTimeScale, 1}}) {
        // Spoils the shared value before each press, so the expected speed can come only from what
        // the button itself remembers.
        speed->SetValue(0);
        (speed_up.*test.press)();
        EXPECT_EQ(speed->Value(), test.speed);
        EXPECT_EQ(icon.sprite(), test.speed == 2 ? &fast : &slow);
        EXPECT_EQ(button.sprites().pressed, test.speed == 2 ? &fast_pressed : &slow_pressed);
    }
}

TEST_F(GameSpeedTest, PlayersChooseOneOfSeveralTexts) {
    auto& menu = screen.New("Menu").Add<DropdownMenuGameEvent>();
    menu._dropdown = screen.New("Dropdown").Add<Dropdown>();
    std::string chosen;
    // "ultra" is not among the options, so nothing is selected and the index is -1. Setting up
    // does not call back either, as chosen later holds "high " alone.
    menu.Setup("ultra", {"low", "medium", "high"}, [&](const std::string& option) { chosen += option + " "; });
    EXPECT_EQ(menu._dropdown->index(), -1);
    menu._dropdown->SetIndex(2);
    // Taking the selection away is not a choice and must not reach the callback, which would have
    // no option to name.
    menu._dropdown->SetIndex(-1);
    EXPECT_EQ(chosen, "high ");
}

}  // namespace
