// Asking the player for an amount and for a text.
#include "ui/panels/input_dialogs.h"

#include "scenes/kit/dialogs.h"
#include "support/player_test.h"
#include "ui/texts/translations.h"

namespace {

// The members are initialised before the constructor's body runs, so the screen already exists
// when it is switched off here. It stays off until Open, which lets a test add a dialog to it
// before the dialog comes to life.
struct InputDialogsTest : PlayerTest {
    InputDialogsTest() {
        screen.object().SetActive(false);
        Assets::Create<TranslationData>("td_min")->text = "Min";
        Assets::Create<TranslationData>("td_max")->text = "Max";
        Assets::Create<TranslationData>("td_ok")->text = "OK";
    }
    void Open() {
        screen.object().SetActive(true);
        RunFrame();
    }
    // Every confirmed amount is added to poured, so a test sees both the value and how often the
    // action ran. The button wants at least 3. No minimum is given, and the dialog then goes down
    // to 1.
    AmountSelectorData Request(float max) {
        AmountSelectorData request;
        request.title = "Water";
        request.button_text = "Pour";
        request.max_available = [=] { return max; };
        request.is_interactable = [](float amount) { return amount >= 3; };
        request.confirm_amount_selected = [this](float amount) { poured += Format("{0} ", amount); };
        return request;
    }

    Rectangle& screen = ScreenCanvas::New("Screen");
    SharedFloat* amount = Assets::Create<SharedFloat>("amount");
    std::string poured;
};

TEST_F(InputDialogsTest, AnAmountIsChosen) {
    AmountSelectorPanel& dialog = Dialogs::AddAmountSelector(screen, amount);
    Open();
    dialog.SetActive("something else");
    EXPECT_FALSE(dialog._canvas_group_controller->is_active());
    dialog.SetActive(Request(5));
    // The later request wins: the amount becomes 2000, not the 5 of the first.
    dialog.SetActive(Request(2000));  // asked twice
    RunSeconds(0.3);
    EXPECT_FALSE(dialog._subtext->object().active());
    EXPECT_EQ(amount->Value(), 2000);
    EXPECT_EQ(dialog._count_text->text(), "2000");
    // The field shortens thousands while the count text writes them out.
    EXPECT_EQ(dialog._input_field->text(), "2k");
    Tap("Min");
    EXPECT_EQ(amount->Value(), 1);
    // 1 is below the 3 that the request demands.
    EXPECT_EQ(WhyNot("Pour"), "\"Pour\" is not interactable");
    Tap("Number");
    Type("1.5K");
    EXPECT_EQ(amount->Value(), 1) << "it counts when the player is done";
    Press(Key::kEnter);
    EXPECT_EQ(amount->Value(), 1500);
    // 9m is 9000000 and is cut to 2000. The second time the amount is 2000 already and doesn't
    // change, yet the typed text must still give way to 2k.
    Tap("Number");
    Type("9m");
    Press(Key::kEnter);
    Tap("Number");
    Type("9m");
    Press(Key::kEnter);
    EXPECT_EQ(dialog._input_field->text(), "2k") << "never more than there is, also when nothing changes";
    Tap("Pour");
    EXPECT_EQ(poured, "2000 ");
    EXPECT_FALSE(dialog._canvas_group_controller->is_active());
    amount->SetValue(7);
    EXPECT_EQ(dialog._count_text->text(), "2000") << "closed, it doesn't look any more";
    // The shared amount was left at 7 and the slider at 2000. Opening must write the slider's
    // value out, since a slider that stays put has no change to report.
    dialog.SetActive(Request(2000));
    EXPECT_EQ(amount->Value(), 2000) << "the slider's, though it has not moved";

    // From 1 to 1 the slider would have no length, so it starts at 0 while the amount is still 1.
    dialog.SetActive(Request(1));
    EXPECT_EQ(amount->Value(), 1);
    EXPECT_EQ(dialog._shared_float_slider->_slider->lowest(), 0);
    dialog._canvas_group_controller->SetActive(false);
    AmountSelectorData no_action;
    no_action.subtext = "Nothing to do";
    dialog.SetActive(no_action);
    EXPECT_TRUE(dialog._subtext->object().active());
    // Without an action to run, the dialog stays open.
    dialog.DoAction();
    EXPECT_TRUE(dialog._canvas_group_controller->is_active());
}

TEST_F(InputDialogsTest, TypedAmountsStayWithinTheirLimits) {
    AmountSelectorPanel& dialog = Dialogs::AddAmountSelector(screen, amount);
    Open();
    struct Case {
        const char* typed;
        float max;
        std::optional<float> min;
        double result;
    };
    // What is no number, or empty, becomes the minimum: 1 unless the request names another. The
    // maximum is stronger than the minimum, so 0 between 3 and 2 gives 2. Two decimals are kept,
    // 4.12 from 4.125.
    for (const Case& test : {Case{"1.5k", 2000, {}, 1500},
                             {"roses", 10, {}, 1},
                             {"ai", 10, {}, 1},
                             {"0", 2, 3, 2},
                             {"4.125", 10, {}, 4.12},
                             {"12", 10, {}, 10},
                             {"", 10, 4, 4}}) {
        AmountSelectorData request = Request(test.max);
        // The function refers to test, so it may only be called while this pass of the loop lasts.
        if (test.min)
            request.min_allowed = [&] { return *test.min; };
        dialog.SetActive(request);
        EXPECT_DOUBLE_EQ(dialog.ValidateText(test.typed), test.result) << test.typed;
    }
    // An exception from the request's own function doesn't leave ValidateText. The result is 0,
    // not the typed 3.
    AmountSelectorData request = Request(5);
    request.min_allowed = []() -> float { throw std::runtime_error("the well is dry"); };
    dialog.SetActive(request);
    EXPECT_EQ(dialog.ValidateText("3"), 0);
}

TEST_F(InputDialogsTest, ATextIsTyped) {
    TextInputPanel& dialog = Dialogs::AddTextInput(screen);
    Open();
    std::string name;
    TextInputPanelData request;
    request.starting_text = "Anne";
    request.validate_text = [](const std::string& text) { return text.substr(0, 5); };
    request.on_text_submission = [&](const std::string& text) { name = text; };
    dialog.Show(request);
    RunSeconds(0.3);
    EXPECT_TRUE(dialog._input_field->has_focus());
    // The typing replaces the starting text. Were it added to Anne, the cut to five letters would
    // submit AnneB.
    Type("Bernadette");
    Tap("OK");
    EXPECT_EQ(name, "Berna");
    EXPECT_FALSE(dialog._canvas_group_controller->is_active());
}

}  // namespace
