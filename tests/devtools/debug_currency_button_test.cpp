/*
 * Taps the four buttons of a DebugCurrencyButton with different texts in its fields, and checks
 * the amount and the limit after each tap. The widget is put together on a screen that is switched
 * off, and starts working when the screen is switched on. One currency goes through all the cases,
 * so their order matters.
 */
#include "devtools/debug_currency_button.h"

#include "economy/currency.h"
#include "engine/canvas/canvas.h"
#include "support/player_test.h"

namespace {

struct DebugCurrencyButtonTest : PlayerTest {};

TEST_F(DebugCurrencyButtonTest, DoesWhatIsTyped) {
    auto* currency = Assets::Create<Currency>("lumen");
    currency->type = Assets::Create<CurrencyType>("lumen_type");
    currency->has_max_value = true;
    Rectangle& screen = ScreenCanvas::New("Screen");
    screen.object().SetActive(false);
    auto& widget = screen.Add<DebugCurrencyButton>();
    widget._currency = currency;
    float height = 0;
    auto place = [&](const char* name) -> Rectangle& {
        // Each call moves 100 further along, so the buttons don't cover each other when tapped.
        return screen.New(name).At(Spot::kTop, {300, 90}, {0, height += 100});
    };
    widget._set = place("Set").Add<Button>();
    widget._adjust = place("Adjust").Add<Button>();
    widget._set_max = place("Set max").Add<Button>();
    widget._boost = place("Boost").Add<Button>();
    widget._input_field = place("Amount").Add<TextInput>();
    widget._input_field_max = place("Max").Add<TextInput>();
    screen.object().SetActive(true);
    RunFrame();

    struct Case {
        const char* button;
        const char* typed;
        double value, max;
    };
    // 250.5 less 50.5 leaves 200. Taking 500 from that changes nothing, and adding 500 stops at
    // the limit of 300. Text that is no number is ignored.
    for (const Case& test : {
             Case{"Set", "250.5", 250.5, 999999},
             Case{"Adjust", "-50.5", 200, 999999},
             Case{"Adjust", "-500", 200, 999999},
             Case{"Adjust", "", 200, 999999},
             Case{"Set max", "300", 200, 300},
             Case{"Adjust", "500", 300, 300},
             Case{"Set", "many", 300, 300},
             Case{"Boost", "", 999999999999, 999999999999},
         }) {
        widget._input_field->SetText(test.typed);
        widget._input_field_max->SetText(test.typed);
        Tap(test.button);
        EXPECT_EQ(currency->Value, test.value) << test.button << test.typed;
        EXPECT_EQ(currency->max_value(), test.max) << test.button << test.typed;
    }
    // The field is still empty from the last case.
    Tap("Set");
    EXPECT_EQ(Complaints(), "Screen Input it empty, cannot parse");
}

}  // namespace
