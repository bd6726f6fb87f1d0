// Every widget, and what it tells.
#include "engine/canvas/canvas_tweens.h"
#include "engine/core/format.h"
#include "engine/render/drawing.h"
#include "scenes/kit/look.h"
#include "showroom/pages.h"

namespace {

// Lays out titled rows of widgets and reports what the player does with them in one line of news.
// AddRow makes the row; ShowWidgets fills it and wires the events to tell, which formats the words
// into the news label. Start values are set before the listeners are added, so they can't
// overwrite the first words.
Rectangle& AddRow(Rectangle& rows, const char* name) {
    Rectangle& row = Look::Row(rows.New(name).SetHeight(150)).AsRow(30, {30, 0});
    Look::Text(row.New("Title").SetWidth(270), name).SetOneLine(true);
    return row;
}

}  // namespace

Button& ShowWidgets(Rectangle& page) {
    Look::Panel panel = Look::ListPanel(page, "Widgets");
    Label& news = Look::DimText(page.New("News").AlongTop(90, {320, 42, 170, 0}), "Touch something", Look::kBody);
    news.SetOneLine(true);
    // Refers to the label itself, so it still works after ShowWidgets returns. The listeners below
    // each hold a copy of tell, and the label has to be there whenever they run.
    auto tell = [&news](auto... words) {
        news.SetText(Format(words...));
        // Ends the last punch before a new one starts, so quick taps don't pile up.
        Tweens::KillAllOf(news.object());
        Tweens::PunchLetters(news, news.CountVisible(), 0.3f, 0.4, 2, 0.5f);
    };

    Rectangle& buttons = AddRow(panel.rows, "Buttons");
    int taps = 0;
    // mutable lets the listener count in its own copy of taps: the first tap tells 1, the next 2,
    // while the local stays 0.
    Look::Button(buttons.New("Tap").SetHeight(112), "Tap").on_click.Add([=]() mutable { tell("Taps: {0}", ++taps); });
    Look::Button(buttons.New("Off").SetHeight(112), "Off").SetInteractable(false);

    Rectangle& pressed = AddRow(panel.rows, "Held");
    auto& hold = Look::Button<HoldButton>(pressed.New("Hold").SetHeight(112), "Hold", Look::kDone);
    hold.onPointerDown.Add([=] { tell("Down"); });
    hold.onPointerUp.Add([=] { tell("Up"); });
    auto& press = Look::Button<LongPressButton>(pressed.New("Press").SetHeight(112), "Press long", Look::kWarning);
    press.onPointerDown.Add([=] { tell("Short or long?"); });
    press.onShortPress.Add([=] { tell("It was short"); });
    press.onPointerUpDragging.Add([=] { tell("It was a drag"); });

    Rectangle& switches = AddRow(panel.rows, "Toggles");
    Toggle& sounds = Look::Switch(switches.New("Switch").SetSize({148, 84}));
    sounds.SetOn(true);
    sounds.on_change.Add([=](bool on) { tell("Switch: {0}", on); });
    Look::TickBox(switches.New("Tick").SetSize({88, 88})).on_change.Add([=](bool on) { tell("Tick box: {0}", on); });

    auto& volume = Look::Slider(AddRow(panel.rows, "Slider").New("Volume").SetHeight(80));
    volume.SetHighest(10);
    volume.SetWhole(true);
    volume.SetValue(6);
    volume.on_change.Add([=](float value) { tell("Slider: {0}", value); });

    Rectangle& shown = AddRow(panel.rows, "Images");
    Image& bar = Look::Bar(shown.New("Bar").SetHeight(28), Look::kGreen);
    Image& ring = Look::Icon(shown.New("Ring").SetSize({110, 110}), "round_line", Look::kAmber);
    ring.SetFillsAround(true);
    // The same tween drives both, from a tenth to full and back; only the ring was told to fill
    // around.
    for (Image* image : {&bar, &ring}) {
        image->SetFill(0.1f);
        Tweens::Fill(*image, 1, 4).Loops(kEndless, Loop::kBackAndForth).Eased(Ease::kInOutSine);
    }

    auto& name = Look::Field(AddRow(panel.rows, "Any text").New("Name").SetHeight(112), "Your name");
    name.SetCaretColor(Look::kRed);
    name.on_change.Add([=](const std::string& text) { tell("So far: {0}", text); });
    name.on_submit.Add([=](const std::string& text) { tell("Hello {0}!", text); });
    auto& amount = Look::Field(AddRow(panel.rows, "A number").New("Amount").SetHeight(112), "How many?");
    amount.content_type = ContentType::kInteger;
    amount.on_submit.Add([=](const std::string& text) { tell("{0} of them", text); });

    auto& quality = Look::Choice(AddRow(panel.rows, "Dropdown").New("Quality").SetHeight(112));
    quality.SetOptions(Drawing::QualityLevels());
    quality.SetIndex(Drawing::Quality());
    // The index in the list is the quality level itself, so the options must keep the order of
    // QualityLevels().
    quality.on_change.Add([=](int level) {
        Drawing::SetQuality(level);
        tell("Quality: {0}", Drawing::QualityLevels()[size_t(level)]);
    });
    return panel.close;
}
