// Widgets and the shared values behind them.
#include "ui/widgets/bound_widgets.h"

#include "engine/render/sprite.h"
#include "scenes/kit/pieces.h"
#include "support/player_test.h"

namespace {

// A widget is built by hand around a shared value, and then one side is changed and the other
// looked at. Values are made as assets by the fixture or the test, so several widgets can share
// one.
struct BoundWidgetsTest : PlayerTest {
    // Makes a text of the given kind and tells what it says after its first frame. All fields are
    // filled before that frame. A null template leaves the widget's own in place, which is not the
    // same as an empty one, and set has the last word.
    template <class Widget, class Value>
    std::string Shown(Value* value, const char* text_template, std::function<void(Widget&)> set = {}) {
        SceneObject& object = screen.New("Text").object();
        auto& widget = object.Add<Widget>();
        widget.tmp = object.Add<Label>();
        widget.data = value;
        if (text_template)
            widget.text_template = text_template;
        if (set)
            set(widget);
        RunFrame();
        return widget.tmp->text();
    }

    Rectangle& screen = ScreenCanvas::New("Screen");
    SharedBool* music = Assets::Create<SharedBool>("music");
    SharedInt* amount = Assets::Create<SharedInt>("amount");
};

TEST_F(BoundWidgetsTest, TextsShowTheirValue) {
    auto* level = Assets::Create<SharedFloat>("level");
    auto* gold = Assets::Create<SharedDouble>("gold");
    auto* name = Assets::Create<SharedString>("name");
    level->SetValue(0.5f);
    gold->SetValue(1500.25);
    // The value contains the very sign that the template uses as its placeholder. It must be put
    // in once and not be replaced again, so that "You are #" becomes "You are #1".
    name->SetValue("#1");
    amount->SetValue(7);
    // With the percentage on, 0.5 is shown as 50, and it goes into each placeholder of the
    // template, not just the first.
    auto short_percent = [](SharedFloatUIManager& text) { text._display_as_percentage = text._use_formatting = true; };
    EXPECT_EQ(Shown<SharedFloatUIManager>(level, nullptr), "0.5");
    EXPECT_EQ(Shown<SharedFloatUIManager>(level, "#% of # there is", short_percent), "50% of 50 there is");
    EXPECT_EQ(Shown<SharedDoubleUIManager>(gold, nullptr), "1500.25");
    EXPECT_EQ(Shown<SharedDoubleUIManager>(gold, ""), "1500.25");
    EXPECT_EQ(Shown<SharedStringUIManager>(name, "You are #"), "You are #1");
    // An empty template leaves a whole number without any text, while the double above still shows
    // its bare value.
    EXPECT_EQ(Shown<SharedIntUIManager>(amount, ""), "");
    EXPECT_EQ(Shown<SharedIntUIManager>(amount, "Level #"), "Level 7");
    amount->SetValue(8);
    // The newest text is the last child of the screen. No frame has run since the change, so the
    // widget must follow its value at once.
    EXPECT_EQ(screen.object().Child(screen.object().ChildCount() - 1).Get<Label>()->text(), "Level 8");
}

// The limit works in the direction of the step: 10 + 5 is cut to 12, 3 - 5 stops at 0, and 9 - 5
// gives 4 untouched. The last case is the largest int, where adding 1 must stay at the limit and
// not wrap around.
TEST_F(BoundWidgetsTest, ButtonsAddUpToTheirLimit) {
    struct Case {
        int value, step, limit, then;
        const char* label;
    };
    for (const Case& test : {Case{10, 5, 12, 12, "+5"},
                             {12, 5, 12, 12, "+5"},
                             {3, -5, 0, 0, "-5"},
                             {9, -5, 0, 4, "-5"},
                             {2147483647, 1, 2147483647, 2147483647, "+1"}}) {
        Rectangle& place = screen.New("Button").At(Spot::kCenter, {200, 104});
        auto& button = place.Add<SharedIntButton>();
        button._button = Look::Button(place, "");
        button._text = Look::LabelOf(*button._button);
        button._shared_int = amount;
        button._value = test.step;
        button._max_value = test.limit;
        button.is_subtraction = test.step < 0;
        RunFrame();
        EXPECT_EQ(button._text->text(), test.label);
        // The value is set before anyone listens, so this change isn't among the notices. In the
        // cases that start at their limit the press changes nothing, and one notice is still due.
        amount->SetValue(test.value);
        int notices = 0;
        amount->OnValueChanged.Add(&button, [&] { ++notices; });
        Tap(place.object());
        EXPECT_EQ(amount->Value(), test.then);
        EXPECT_EQ(notices, 1) << "a press always counts";
        // Every button is placed in the centre, so the old one has to go before the next is
        // tapped. Its listener refers to a counter that ends with this round.
        Destroy(&place.object());
    }
}

TEST_F(BoundWidgetsTest, SlidersAndTheirValueDoNotEcho) {
    Slider& slider = Pieces::Number(screen, "Amount", amount, 0, 10);
    // The slider may stand between whole numbers although the value behind it can't.
    slider.SetWhole(false);
    RunFrame();
    slider.SetValue(3.7f);
    // The fraction is cut off, not rounded: 3.7 gives 3. If the value then wrote itself back, the
    // handle would jump from 3.7 to 3 under the finger. Setting 3 again must not move it either;
    // only a real change to 6 does.
    EXPECT_EQ(amount->Value(), 3);
    EXPECT_FLOAT_EQ(slider.value(), 3.7f);
    amount->SetValue(3);
    EXPECT_FLOAT_EQ(slider.value(), 3.7f);
    amount->SetValue(6);
    EXPECT_FLOAT_EQ(slider.value(), 6);
}

TEST_F(BoundWidgetsTest, SwitchesAreWhatTheyShow) {
    // The screen sleeps while widgets are added and bound, so that none starts without its value.
    screen.object().SetActive(false);
    screen.AsColumn();
    Toggle& on = Pieces::Switch(screen, "Music", music);
    // The last argument turns the switch around: it is on while the music is off.
    Toggle& silence = Pieces::Switch(screen, "Silence", music, true);
    auto& panel = Pieces::Panel(screen.New("Panel"));
    auto& bound = panel.object().Add<SharedBoolCanvasGroup>();
    bound._shared_bool = music;
    bound._canvas_group_controller = panel;
    screen.object().SetActive(true);
    RunFrame();
    std::string written;
    music->OnValueChangedBool.Add(&panel, [&](bool value) { written += value ? "on " : "off "; });
    // All four must agree after every step, whichever of them was changed: the value, both
    // switches and the panel.
    auto expect = [&](bool value) {
        EXPECT_EQ(music->Value(), value);
        EXPECT_EQ(on.is_on(), value);
        EXPECT_EQ(silence.is_on(), !value);
        EXPECT_EQ(panel.is_active(), value);
    };
    expect(false);
    Tap(on);
    expect(true);
    Tap(silence);
    expect(false);
    Tap(silence);
    expect(true);
    music->SetValue(false);
    expect(false);
    EXPECT_EQ(written, "on off on off ") << "each change is written once";
    // The value outlives the panel. Changing it once more must not reach the widget, or the
    // listener above, that went with it.
    Destroy(&panel.object());
    music->SetValue(true);
}

TEST_F(BoundWidgetsTest, AToggleButtonTellsOnlyWhatThePlayerDoes) {
    Rectangle& place = screen.New("Grow").At(Spot::kCenter, {200, 104});
    auto& toggle = place.Add<ToggleButton>();
    toggle._button = Look::Button(place, "Grow");
    toggle._button_image = toggle._button;
    toggle._image = Look::Icon(place.New("Icon"), "icon_water");
    toggle._toggled_on_sprite = Sprites::Find("icon_star");
    toggle._toggled_on_button_sprite = Sprites::Find("button_done");
    toggle._bool_to_toggle = music;
    toggle._game_event_to_fire = Assets::Create<GameEvent>("grow");
    std::string heard;
    SceneObject& listener = SceneObject::New("Listener");
    // The listener sleeps until it is complete, as its channel is handed over while it is created.
    listener.SetActive(false);
    CreateComponent(listener, toggle._game_event_to_fire, [&](bool on) { heard += on ? "on " : "off "; });
    listener.SetActive(true);
    RunFrame();
    // Set from code, the value changes the pictures but raises nothing, which is why the first
    // word heard is the off of the tap.
    music->SetValue(true);
    EXPECT_EQ(toggle._image->sprite(), toggle._toggled_on_sprite);
    Tap("Grow");
    // Switched off, the toggle goes back to the pictures it had before, on the icon as well as on
    // the button.
    EXPECT_EQ(toggle._image->sprite(), Sprites::Find("icon_water"));
    EXPECT_EQ(toggle._button_image->sprite(), Sprites::Find("button"));
    Tap("Grow");
    EXPECT_EQ(heard, "off on ");
    EXPECT_TRUE(music->Value());
}

}  // namespace
