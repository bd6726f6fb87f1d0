// What widgets tell when players and code use them.
#include "support/player_test.h"

#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_tweens.h"
#include "engine/canvas/dropdown.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/text_input.h"
#include "engine/canvas/toggle.h"
#include "engine/core/format.h"

namespace {

struct WidgetTest : PlayerTest {
    Rectangle& screen = ScreenCanvas::New("Screen");

    template <class T>
    T& New(const char* name, float y) {
        // Every widget is 400 by 120 with its corner at (100, y), so its middle is (300, y + 60).
        // The touches at fixed points below count on that.
        return screen.New(name).At(Spot::kBottomLeft, {400, 120}, {100, y}).Add<T>();
    }
    // What was heard since the last time.
    template <class... Args>
    auto Hear(const char* what) {
        // Keeps only the pointer to the text, which is fine for the literals passed here. Several
        // events are joined with commas, so order and number are checked as well.
        return [this, what](const Args&... args) {
            heard += heard.empty() ? what : std::string(", ") + what;
            ((heard += Format(" {0}", args)), ...);
        };
    }
    // Empties the record while reading it, so each case sees only its own events.
    std::string Heard() { return std::exchange(heard, {}); }
    std::string heard;
};

TEST_F(WidgetTest, TellWhatTheyAreUsedFor) {
    New<Button>("Buy", 100).on_click.Add(Hear("bought"));
    New<Toggle>("Music", 300).on_change.Add(Hear<bool>("music"));
    auto& amount = New<Slider>("Amount", 500);
    // Set before anybody listens, so it leaves nothing in the record.
    amount.SetHighest(10);
    amount.on_change.Add(Hear<float>("amount"));
    auto& seed = New<Dropdown>("Seed", 700);
    seed.SetOptions({"Tulip", "Daisy", "Spire"});
    seed.on_change.Add(Hear<int>("seed"));
    // Only 40 by 40, from (800, 100). The tap at (770, 165) misses it by 30 and 25 and must still
    // count.
    screen.New("Help").At(Spot::kBottomLeft, {40, 40}, {800, 100}).Add<Button>().on_click.Add(Hear("helped"));
    auto& group = screen.Add<CanvasGroup>();
    auto slide_off_and_back = [&] {
        Input::PointerDown({300, 160});
        RunFrame();
        Input::PointerMove({300, 1000});
        RunFrame();
        // The finger comes back and lifts within the same frame, and the press must still count.
        Input::PointerMove({300, 160});
        Input::PointerUp();
        RunFrame();
    };
    // First the button alone is out of use, then all four through the group. The heights are the
    // middles of the widgets.
    auto tap_all_out_of_use = [&] {
        Find<Button>("Buy").SetInteractable(false);
        Tap(Vec2(300, 160));
        Find<Button>("Buy").SetInteractable(true);
        group.interactable = false;
        for (float y : {160, 360, 560, 760})
            Tap(Vec2(300, y));
        group.interactable = true;
    };

    // The cases build on each other, so their order matters. Only real changes are told: 12 is cut
    // to 10 and heard, 11 is cut to 10 again and is not. Lowering the top to 7 moves the value
    // along, while a lowest value of 3 changes nothing. Index 3 is past the three options and
    // becomes -1.
    const struct {
        const char* what;
        std::function<void()> act;
        const char* heard;
    } cases[] = {
        {"tap", [&] { Tap("Buy"); }, "bought"},
        {"press that slides off", [&] { Drag("Buy", Vec2(0, 130)); }, ""},
        {"press that slides off and back", slide_off_and_back, "bought"},
        {"tap just beside a small one", [&] { Tap(Vec2(770, 165)); }, "helped"},
        {"switched", [&] { Tap("Music"), Tap("Music"); }, "music True, music False"},
        {"set by code", [&] { Find<Toggle>("Music").SetOn(true), Find<Toggle>("Music").SetOn(true); }, "music True"},
        {"slider tapped", [&] { Tap("Amount"); }, "amount 5"},
        {"slider beyond its end", [&] { amount.SetValue(12), amount.SetValue(11); }, "amount 10"},
        {"other limits", [&] { amount.SetHighest(7), amount.SetLowest(3); }, "amount 7"},
        {"whole numbers", [&] { amount.SetWhole(true), amount.SetValue(4.6f); }, "amount 5"},
        {"list opened and left", [&] { Tap("Seed"), Tap(Vec2(900, 1800)); }, ""},
        {"chosen", [&] { Tap("Seed"), Tap("Options/Spire"); }, "seed 2"},
        {"chosen again", [&] { Tap("Seed"), Tap("Options/Spire"); }, ""},
        {"none", [&] { seed.SetIndex(3); }, "seed -1"},
        {"out of use", tap_all_out_of_use, ""},
    };
    for (auto& each : cases) {
        each.act();
        EXPECT_EQ(Heard(), each.heard) << each.what;
    }
    // With no option chosen the label is empty.
    EXPECT_EQ(seed.label().text(), "");
}

TEST_F(WidgetTest, ShowWhatIsDoneToThem) {
    auto& buy = New<Button>("Buy", 100);
    std::string looks;
    // One letter for each look, small for the button and capital for the row, so a single string
    // shows the order of changes.
    buy.on_look_change.Add([&](WidgetLook look) { looks += "nhpsd"[int(look)]; });
    auto& list = screen.New("List").At(Spot::kTop, {600, 400}).Add<ScrollView>();
    auto& row = list.content().AsColumn().New("Row").SetHeight(300).Add<Button>();
    row.on_look_change.Add([&](WidgetLook look) { looks += "NHPSD"[int(look)]; });
    // Returns the looks that the given action alone has caused.
    auto since = [&](auto act) {
        looks.clear();
        act();
        return looks;
    };
    EXPECT_EQ(since([&] { Tap("Buy"); }), "pn");
    // Sliding off a held button shows a look of its own before the normal one. The row below lacks
    // it, because the list ends its press at once.
    EXPECT_EQ(since([&] { Drag("Buy", Vec2(0, 300)); }), "phn");
    EXPECT_EQ(since([&] { Drag("Row", Vec2(0, 200)); }), "PN") << "the list has taken the finger over";
    // Being out of use hides the selection but does not clear it: the selected look returns by
    // itself.
    EXPECT_EQ(since([&] { buy.SetSelected(true), buy.SetInteractable(false), buy.SetInteractable(true); }), "sds");

    looks.clear();
    Input::PointerDown({300, 160});
    RunFrame();
    buy.object().SetActive(false);
    // The finger is still down here, so the look has to leave the pressed state without a release,
    // back to selected.
    EXPECT_EQ(looks, "ps") << "it fell asleep while it was held";
}

TEST_F(WidgetTest, TellAPressFromALongOne) {
    auto& hold = New<HoldButton>("Hold", 100);
    hold.onPointerDown.Add(Hear("down"));
    hold.onPointerUp.Add(Hear("up"));
    auto& list = screen.New("List").At(Spot::kTop, {600, 400}).Add<ScrollView>();
    auto& slot = list.content().AsColumn().New("Slot").SetHeight(300).Add<LongPressButton>();
    slot.onPointerDown.Add(Hear("slot down"));
    slot.onShortPress.Add(Hear("short"));
    slot.onPointerUp.Add(Hear("slot up"));
    slot.onPointerUpDragging.Add(Hear("dragged"));
    RunFrame();

    // A short press is told at 0.4 s and no longer at 0.6 s, and it comes before the release. A
    // drag takes its place even when it was quick. In the last case no finger lifts, yet putting
    // the button to sleep still tells "up", so whoever heard "down" is not left waiting.
    const struct {
        std::function<void()> act;
        const char* heard;
    } cases[] = {
        {[&] { Hold("Hold", 3); }, "down, up"},
        {[&] { Drag("Hold", Vec2(0, 500)); }, "down, up"},
        {[&] { Hold("Slot", 0.4); }, "slot down, short, slot up"},
        {[&] { Hold("Slot", 0.6); }, "slot down, slot up"},
        {[&] { Drag("Slot", Vec2(0, 100)); }, "slot down, dragged, slot up"},
        {[&] { hold.SetInteractable(false), Hold(Vec2(300, 160), 1), hold.SetInteractable(true); }, ""},
        {[&] { Input::PointerDown(Vec2(300, 160)), RunFrame(), hold.object().SetActive(false); }, "down, up"},
    };
    for (size_t i = 0; i < std::size(cases); ++i) {
        cases[i].act();
        EXPECT_EQ(Heard(), cases[i].heard) << i;
    }
}

TEST_F(WidgetTest, TakeWhatIsTyped) {
    auto& name = New<TextInput>("Name", 100);
    name.on_submit.Add(Hear<std::string>("done"));
    // Letters are filtered by what stands before them. A decimal takes the comma as its point and
    // then drops the second one, so "1,2.5a" becomes 1.25. A name loses leading and doubled blanks
    // but keeps the one at its end, since more may follow.
    const struct {
        ContentType type;
        const char *typed, *text;
    } cases[] = {
        {ContentType::kAny, "5 <b>größe</b> 🌷", "5 <b>größe</b> 🌷"},
        {ContentType::kInteger, "-1,234.5-6", "-123456"},
        {ContentType::kDecimal, "1,2.5a", "1.25"},
        {ContentType::kAlphanumeric, "Save_1 für 庭/..", "Save1für庭"},
        {ContentType::kName, "  Anne-Marie  O'Neill 3!", "Anne-Marie O'Neill "},
        {ContentType::kEmail, "@a b@c.de@", "ab@c.de"},
    };
    for (auto& each : cases) {
        name.content_type = each.type;
        // Typing replaces the selection, so nothing of the previous case is left over.
        name.Focus();  // selects the old text
        Type(each.typed);
        Press(Key::kEnter);
        EXPECT_EQ(name.text(), each.text);
        EXPECT_EQ(Heard(), std::string("done ") + each.text);
        EXPECT_FALSE(name.has_focus());
    }
}

TEST_F(WidgetTest, EditATextAtTheCaret) {
    auto& name = New<TextInput>("Name", 100);
    name.on_change.Add(Hear<std::string>("now"));
    name.on_submit.Add(Hear<std::string>("done"));
    name.SetText("größer");
    EXPECT_EQ(Heard(), "now größer");
    // The field has no focus yet, so these letters must not reach it.
    Type("nobody listens");
    Tap("Name");
    EXPECT_TRUE(name.has_focus());
    // Each case goes on from the text and caret that the last one left. In the third, Delete takes
    // the g, the first Backspace the X, and the second finds nothing before the caret. Letters
    // such as ö go as a whole, although they take two bytes.
    const struct {
        std::function<void()> act;
        const char* text;
    } cases[] = {
        {[&] { Press(Key::kRight), Type("e"); }, "größere"},
        {[&] { Tap(Vec2(102, 160)), Type("X"); }, "Xgrößere"},  // before the first letter
        {[&] { Press(Key::kDelete), Press(Key::kBackspace), Press(Key::kBackspace); }, "rößere"},
        {[&] { Press(Key::kEnd), Press(Key::kLeft), Press(Key::kBackspace); }, "rößee"},
        {[&] { Press(Key::kHome), Press(Key::kRight), Press(Key::kRight), Press(Key::kBackspace); }, "rßee"},
        {[&] { name.Focus(), Press(Key::kBackspace); }, ""},
        {[&] { Press(Key::kBackspace), Press(Key::kLeft), Press(Key::kRight), Type("ab"); }, "ab"},
    };
    for (auto& each : cases) {
        each.act();
        EXPECT_EQ(name.text(), each.text);
    }
    // Throws away the changes heard so far, so that only the submit is left to check.
    Heard();
    Tap(Vec2(900, 1500));
    EXPECT_EQ(Heard(), "done ab") << "whoever touches something else is done";
    Type("nobody listens");
    Tap("Name");
    Tap(Vec2(900, 1500));
    EXPECT_EQ(Heard(), "") << "nothing was typed";

    Tap("Name");
    Type("c");
    // Falling asleep takes the focus away, and waking up does not give it back.
    name.object().SetActive(false);
    name.object().SetActive(true);
    Type("nobody listens");
    EXPECT_EQ(name.text(), "c");
}

TEST_F(WidgetTest, TextsComeLetterByLetter) {
    auto& label = screen.New("Text").Add<Label>();
    // Counts the quads drawn. Blanks have none, which is why "3d 1" makes three.
    auto visible = [&] {
        FlatBatch batch;
        label.Draw(batch);
        return batch.quads().size();
    };
    label.SetText("3d 12h");
    Tweens::Type(label, "3d <b>11</b>h", 1).Eased(Ease::kLinear);
    RunSeconds(0.5);
    EXPECT_EQ(visible(), 3u) << "3d 1";
    label.SetText("new");
    // A text set by code shows in full although the typing tween has not been ended.
    EXPECT_EQ(visible(), 3u);
    // Ends the typing before the next tween writes to the same label.
    Tweens::KillAll();

    // Halfway from 900 to 1100 is 1000, written with its comma.
    Tweens::Count(label, 900, 1100, 1).Eased(Ease::kLinear);
    RunSeconds(0.5);
    EXPECT_EQ(label.text(), "1,000");
    RunSeconds(0.6);
    EXPECT_EQ(label.text(), "1,100");

    // The index counts quads and not characters, and the width is half of the real one, which does
    // not matter when only ratios are compared.
    auto width_of = [&](size_t letter) {
        FlatBatch batch;
        label.Draw(batch);
        return batch.quads()[letter].half.x;
    };
    const float first = width_of(0), third = width_of(2);
    // With no further vibrations the punch has its one peak at half time: the first letter is 1.5
    // times as wide there, while the third must not change at all.
    Tweens::PunchLetters(label, 2, 0.5f, 1, 0, 0).Eased(Ease::kLinear);
    RunSeconds(0.5);
    EXPECT_NEAR(width_of(0), first * 1.5f, 0.001f);
    EXPECT_FLOAT_EQ(width_of(2), third);
    RunSeconds(0.6);
    EXPECT_FLOAT_EQ(width_of(0), first);
}

}  // namespace
