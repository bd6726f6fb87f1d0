/*
 * Builds the small parts that scenes are put together from: bars and gauges, special buttons,
 * signs and rows of settings. A builder puts a controller on the rectangle it is given, draws the
 * parts with Look and hands them to the controller, which it returns for the caller to fill. Rings
 * and explanations are each drawn by one helper that several builders share. Setting rows begin
 * with the same name and icon, and their controls are then tied to a shared value. Parts fetched
 * by name exist only after the Look call that draws them.
 */
#include "scenes/kit/pieces.h"

#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/render/sprite.h"
#include "scenes/shared/app.h"
#include "texts/common.h"
#include "ui/messages/chat_bubble.h"
#include "ui/panels/small_panels.h"
#include "ui/widgets/bound_widgets.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"
#include "ui/widgets/indicators.h"
#include "ui/widgets/options.h"

namespace {

struct Ring {
    Image& track;
    Image& fill;
    Rectangle& middle;
};
// Three discs on top of each other look like a ring: the middle is 12 smaller on each side and
// covers the rest. In a place of 100 the middle is 76 wide and the ring 12 thick.
Ring AddRing(Rectangle& place) {
    Image& track = Look::Icon(place.New("Track"), "round", Look::kEdge);
    Image& fill = Look::Icon(place.New("Fill"), "round", Look::kAmber);
    // Makes the amber disc fill like a clock hand going round, so only an arc of it shows around
    // the middle.
    fill.SetFillsAround(true);
    Rectangle& middle = place.New("Middle").Fill(12);
    Look::Icon(middle, "round", Look::kCream);
    return {track, fill, middle};
}

// Above the thing that it explains, and hidden.
struct Explanation {
    Label& text;
    CanvasGroupController& panel;
};
// Hangs a tooltip card on the thing as a free child, so a row or column there does not move it.
// Its place is worked out anew each time before it is shown, since the thing may have been
// scrolled in the meantime.
Explanation Explain(Rectangle& thing) {
    Rectangle& card = thing.New("Explanation").StandFree().At(Spot::kTop, {0, 0});
    Look::TooltipParts tip = Look::Tooltip(card);
    // An explanation has no title. The header is gone after this, so only the text is handed on.
    Destroy(&tip.header.object());
    card.SetAnchoredPosition({0, 36});
    Look::Arrow(card, Spot::kBottom);
    auto& panel = Pieces::Panel(card);
    // The references stay good: the panel is on the card, and the card is a child of the thing.
    // The arrow is looked up once, right here, so it must have been drawn before.
    panel.OnBeforeShow.Add(&panel, [&thing, &card, &arrow = Look::Part<Rectangle>(card, "Arrow")] {
        // As far to the left of the arrow as the thing is in its list or on the screen: so it stays within the sides.
        const auto* list = thing.object().GetAbove<ScrollView>();
        // In a list the visible part counts, not the whole content. Outside a list there must be a
        // ScreenCanvas above the thing.
        const Rectangle& room = list ? list->viewport() : thing.object().GetAbove<ScreenCanvas>()->rectangle();
        const float side = room.SpotUnder(thing.object().position()).x;
        // With the thing at 0.8 of the width, 80 percent of the card lies to its left and 20
        // percent to its right, so the card does not run over the near side.
        card.SetPivot({side, 0});
        // The arrow follows the same share but keeps off the rounded ends: a side of 0.03 puts it
        // at 0.1.
        arrow.SetAnchors({std::clamp(side, 0.1f, 0.9f), 0});
    });
    return {tip.text, panel};
}

}  // namespace

Rectangle& Pieces::Screen(std::string name, SceneObject& scene, int order) {
    Rectangle& screen = ScreenCanvas::New(std::move(name), &scene, order);
    // The direction of reading is taken from the settings while the screen is built, so
    // td_settings has to be there before the first screen.
    screen.object().Get<ScreenCanvas>()->SetMirrored(td_settings->is_right_to_left);
    return screen;
}

// --- What shows how much there is

FillBar& Pieces::Progress(Rectangle& place) {
    Image& fill = Look::Bar(place);
    // Starts empty, until the bar gets its first value.
    fill.SetFill(0);
    auto& bar = place.Add<FillBar>();
    bar._fill_image = fill;
    bar._default_color = Look::kAmber;
    bar._filled_color = Look::kGreen;
    return bar;
}

SlicedFillImageUI& Pieces::Amount(Rectangle& place) {
    auto& amount = place.Add<SlicedFillImageUI>();
    amount._fill_image = Look::BarUnderText(place);
    // Made after the bar, so the numbers lie over the fill.
    amount._text = Look::Text(place.New("Text").Fill({24, 0}), "", Look::kSmall, Spot::kCenter);
    amount._text->SetOneLine(true);
    return amount;
}

FillImageUI& Pieces::Gauge(Rectangle& place, std::string_view sprite) {
    auto& gauge = place.Add<FillImageUI>();
    Ring ring = AddRing(place);
    gauge._fill_image = ring.fill;
    gauge._background_image = ring.track;
    // The picture sits 12 + 14 = 26 inside the place on each side, so a gauge of 104 shows it 52
    // wide.
    Look::Icon(ring.middle.New("Picture").Fill(14), sprite);
    return gauge;
}

FilledUnfilledImage& Pieces::Mark(Rectangle& place, std::string_view sprite) {
    auto& mark = place.Add<FilledUnfilledImage>();
    mark._unfilled_image = Look::Icon(place.New("Unfilled"), sprite, Look::kEdge);
    // Shows only the shape of the sprite in one colour, as the empty form of the mark.
    mark._unfilled_image->SetSilhouette(true);
    mark._filled_image = Look::Icon(place.New("Filled"), sprite);
    // The filled picture lies exactly over the empty one and starts invisible, so a new mark looks
    // unfilled.
    mark._filled_image->SetAlpha(0);
    mark._filled_default_sprite = mark._unfilled_default_sprite = mark._filled_image->sprite();
    return mark;
}

// --- Buttons

GameEventButton& Pieces::Raise(Button& button, GameEvent* game_event) {
    // Goes on the button's own object, so the button keeps whatever else is tied to it.
    auto& raises = button.object().Add<GameEventButton>();
    raises._game_event_to_fire = game_event;
    return raises;
}

BasicButton& Pieces::TwoLines(Rectangle& place) {
    auto& button = place.Add<BasicButton>();
    button._button = Look::Button(place, "", Look::kSecond);
    button._image_background = button._button;
    // Remembers the sprite that the button was drawn with, so there is a way back from the
    // highlight.
    button._regular_sprite = button._button->sprite();
    button._highlight_sprite = Sprites::Find("button_done");
    Rectangle& face = Look::Part<Rectangle>(place, "Face");
    // The single text makes way for the two lines below.
    Destroy(&Look::Part(face, "Text"));
    face.AsColumn(0, {20, 8}, Spot::kCenter);
    button._text_main = Look::Text(face.New("Main").FitHeight(), "", Look::kName, Spot::kCenter);
    button._text_sub = Look::DimText(face.New("Sub").FitHeight(), "", Look::kSmall, Spot::kCenter);
    // Reaches 8 further down than the place, to cover the lower edge of the button too. It is
    // switched off until it is needed.
    button._image_overlay = Look::Icon(place.New("Overlay").Fill({0, 0, 0, -8}), "cover", Look::kSand);
    button._image_overlay->object().SetActive(false);
    return button;
}

ImageTextPairingButton& Pieces::Pairing(Rectangle& place) {
    auto& pairing = place.Add<ImageTextPairingButton>();
    // The icon has to be named here, because it gives the badge the "Icon" part that the next line
    // fetches.
    pairing._text = Look::Badge(place, "", Look::kSand, "icon_lumen");
    pairing._image = Look::Part<Image>(place, "Icon");
    pairing._button = place.Add<Button>();
    return pairing;
}

void Pieces::AddRim(Widget& button, std::string_view line) {
    // Lies 6 outside the button on three sides and 12 below it, where the button's edge is deeper.
    Look::Icon(button.rectangle().New("Rim").Fill({-6, -6, -6, -12}), line, Look::kCream);
}

InfoButtonLocal& Pieces::Info(Rectangle& place) {
    auto& info = place.Add<InfoButtonLocal>();
    info._button = Look::Button(place, "?", Look::kSecond);
    AddRim(*info._button, "field_line");
    auto [text, panel] = Explain(place);
    info._text = text;
    info._canvas_group_controller = panel;
    // The explanation is a button as well, so a tap on the text itself closes it.
    panel.object().Add<Button>().on_click.Wire(&info, &InfoButtonLocal::Hide);
    return info;
}

StatDisplayPanel& Pieces::Stat(Rectangle& place, std::string_view explanation) {
    auto& stat = place.Add<StatDisplayPanel>();
    Look::Row(place).AsRow(18, {22, 0});
    stat._image = Look::Icon(place.New("Icon").SetSize({64, 64}), "icon_lumen");
    stat._name = Look::DimText(place.New("Name"), "", Look::kBody);
    stat._value = Look::Text(place.New("Value").Fit(), "", Look::kName);
    // The whole row can be held, not only its icon.
    stat._tooltip_button = place.Add<HoldButton>();
    auto [text, panel] = Explain(place);
    // The explanation is fixed when the row is built, while name and value stay empty for the
    // controller.
    text.SetText(explanation);
    stat._tooltip_canvas = panel;
    return stat;
}

OptionButton& Pieces::Options(Rectangle& place, CanvasGroupController& panel) {
    auto& options = place.Add<OptionButton>();
    place.AsRow(16);
    options._option_select_button = Look::Button(place.New("Option"), "", Look::kSecond);
    options._current_option_selected_label = Look::LabelOf(*options._option_select_button);
    options._main_button = Look::RoundButton(place.New("Direction").SetSize({104, 104}), "down");
    // Found by name inside the round button, so that one has to be drawn first.
    options._main_button_icon = Look::Part<Rectangle>(place, "Strokes");
    options._is_toggle = true;
    options._user_data_persistent_container = Assets::Find<UserDataPersistentContainer>(save_persistent.name());
    // Ties saving to the panel: the choice is stored as the panel is about to hide, not at every
    // change.
    panel.OnBeforeHide.Add(&options, &OptionButton::SavePreferences);
    return options;
}

BasicOneButtonMenu& Pieces::ButtonMenu(Rectangle& place, std::string_view text, std::string_view icon) {
    Button& opens = Look::Button(place, text, Look::kSecond, icon);
    // The card is 420 high and moved up by 460, so it hangs 40 above the button that opens it.
    Rectangle& card = place.New("Card").At(Spot::kTop, {640, 420}, {0, -460});
    auto& menu = Panel<BasicOneButtonMenu>(Look::Card(card));
    menu._menu_button = opens;
    menu._close_button = Look::RoundButton(card.New("Close").At(Spot::kTopRight, {104, 104}, {28, 28}), "close");
    // The 150 at the right keeps the title clear of the close button, which takes 28 + 104 = 132.
    menu._title = Look::Text(card.New("Title").AlongTop(104, {40, 28, 150, 0}), "", Look::kName);
    // Starts at 132, where the title ends (28 + 104), and stops 172 above the bottom: the action
    // button takes 40 + 112 = 152, which leaves a gap of 20.
    menu._description =
        Look::DimText(card.New("Description").Fill({40, 132, 40, 172}), "", Look::kBody, Spot::kTopLeft);
    menu._action_button = Look::Button(card.New("Do").AlongBottom(112, {40, 0, 40, 40}), "");
    return menu;
}

// --- Signs

NotificationDot& Pieces::Dot(Rectangle& button) {
    Rectangle& place = button.New("Dot").StandFree().At(Spot::kTopRight, {44, 44}, {-10, -10});
    Look::Count(place, "!");
    auto& dot = place.Add<NotificationDot>();
    dot._canvas_group_controller = Panel(place);
    // The dot lies over a corner of the button, and a touch there must still reach the button.
    dot._canvas_group_controller->_can_block_raycasts = false;
    return dot;
}

LoadingEllipses& Pieces::Loading(Rectangle& place) {
    auto& loading = place.Add<LoadingEllipses>();
    place.AsRow(18, 0, Spot::kCenter);
    for (int i = 0; i < 3; ++i) {
        Image& circle = Look::Icon(place.New("Dot").SetSize({28, 28}), "round", Look::kAmber);
        // The circles start invisible and are stored in the order of the row, so they can light up
        // one after the other.
        circle.SetAlpha(0);
        loading._circles.push_back(circle);
    }
    return loading;
}

Timer& Pieces::Countdown(Rectangle& place) {
    auto& timer = place.Add<Timer>();
    // Only the fill is kept, as the track and the middle never change.
    timer._timer_fill_image = AddRing(place).fill;
    timer._canvas_group_controller = Panel(place);
    return timer;
}

TimerIcon& Pieces::Clock(Rectangle& place) {
    auto& clock = place.Add<TimerIcon>();
    // Discs again, from the back to the front: in a place of 60 they are 60, 48 and 36 wide, which
    // gives a dark edge of 6 and a light gap of 6 around the part that fills.
    Look::Icon(place.New("Edge"), "round", Look::kText);
    Look::Icon(place.New("Ground").Fill(6), "round", Look::kCream);
    clock._interior = Look::Icon(place.New("Interior").Fill(12), "round", Look::kAmber);
    clock._interior->SetFillsAround(true);
    return clock;
}

ChatBubble& Pieces::SpeechBubble(Rectangle& place) {
    auto& bubble = place.Add<ChatBubble>();
    Look::Arrow(Look::SpeechBubble(place), Spot::kBottom);  // behind what is said
    bubble._image = Look::Icon(place.New("Picture").SetSize({60, 60}), "icon_nap");
    bubble._text = Look::Text(place.New("Text").Fit(), "");
    bubble._button = place.Add<Button>();
    bubble._canvas_group_controller = Panel(place);
    return bubble;
}

// --- Settings

namespace {

// Gives all setting rows the same height and margins. Without an icon none is made, so the name
// moves to the start of the row. Whatever the caller adds to the row afterwards comes after the
// name.
Rectangle& AddName(Rectangle& row, const Look::Words& name, std::string_view icon) {
    row.SetHeight(136).AsRow(24, {32, 0});
    if (!icon.empty())
        Look::Icon(row.New("Icon").SetSize({68, 68}), icon);
    Look::Text(row.New("Name"), name, Look::kName).SetOneLine(true);
    return row;
}

}  // namespace

Rectangle& Pieces::Setting(Rectangle& rows, const Look::Words& name, std::string_view icon) {
    // The value's rectangle comes back without a size, which the caller sets to suit its control.
    return AddName(Look::Row(rows.New(name.Name())), name, icon).New("Value");
}

Button& Pieces::Link(Rectangle& rows, const Look::Words& name, const Look::Words& value, std::string_view icon) {
    Rectangle& row = rows.New(name.Name());
    // The row itself becomes the button, so a tap anywhere on it counts. It is drawn first, and
    // name, value and arrow are then laid over it.
    Button& link = Look::RowButton(row);
    AddName(row, name, icon);
    Look::DimText(row.New("Value").Fit(), value, Look::kName).SetOneLine(true);
    Look::Icon(row.New("Onward").SetSize({40, 40}), "onward", Look::kDimText);
    return link;
}

Toggle& Pieces::Switch(Rectangle& rows, const Look::Words& name, SharedBool* value, bool invert,
                       std::string_view icon) {
    Toggle& toggle = Look::Switch(Setting(rows, name, icon).SetSize({148, 84}));
    // The toggle knows nothing of the shared bool; this controller holds the bool and whether the
    // state is inverted.
    auto& box = toggle.object().Add<CheckBoxController>();
    box._bool_to_toggle = value;
    box._invert_state = invert;
    return toggle;
}

Slider& Pieces::Number(Rectangle& rows, const Look::Words& name, SharedInt* value, int lowest, int highest) {
    // The track keeps 40 free at both ends, so 400 of the 480 remain for it.
    Slider& slider = Look::Slider(Setting(rows, name).SetSize({480, 104}).New("Slider").Fill({40, 0}));
    slider.SetWhole(true);
    // The highest goes first: in a range from 5 to 10 the lowest could otherwise stand above the
    // old highest for a moment.
    slider.SetHighest(float(highest));
    slider.SetLowest(float(lowest));
    auto& bound = slider.object().Add<SharedIntSlider>();
    // Tied to the shared value only now, when the steps and the range are set.
    bound._slider = slider;
    bound._shared_int = value;
    return slider;
}

LabelDropdownPanel& Pieces::Choice(Rectangle& rows, const Look::Words& name, StringOptions* options, SharedString* key,
                                   std::string_view icon) {
    Rectangle& place = Setting(rows, name, icon).SetSize({400, 104});
    auto& menu = place.Add<DropdownMenuGameEvent>();
    // Three layers: the drawn dropdown, a menu controller around it, and the panel that brings the
    // options and the shared key together.
    menu._dropdown = Look::Choice(place);
    auto& panel = place.Add<LabelDropdownPanel>();
    panel._dropdown = menu;
    panel._options = options;
    panel._shared_string_key = key;
    return panel;
}
