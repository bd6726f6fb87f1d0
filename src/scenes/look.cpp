/*
 * Turns bare rectangles into the widgets of the game by adding images, labels and the components
 * that react to input. Frames mostly go through Ground and pictures through Icon, and both find
 * their sprites by name. What depends on a widget's state is set by small functions that are wired
 * to on_look_change or on_change. These keep references to the parts made beside them, so those
 * parts must last as long as the widget can call.
 */
#include "scenes/look.h"

#include <cmath>

#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_tweens.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/core/log.h"
#include "engine/render/sprite.h"

namespace {

constexpr double kSwitchTime = 0.15;

// A name that isn't found is logged and gives null, so a misspelt sprite leaves a trace and
// building goes on.
const Sprite* Find(std::string_view name) {
    const Sprite* sprite = Sprites::Find(name);
    if (!sprite)
        Log::Error("There is no sprite \"" + std::string(name) + "\"");
    return sprite;
}

// Gives back the same rectangle, not a new one, so that calls can be chained on it.
Rectangle& Ground(Rectangle& place, std::string_view frame, const Color& tint = {}) {
    auto& image = place.Add<Image>();
    image.SetSprite(Find(frame));
    image.SetColor(tint);
    return place;
}

// A strip of this height across the middle.
Rectangle& Across(Rectangle& place, float height) {
    // The anchors span the full width and the size adds 0 to it, so the strip follows its parent's
    // width while its height stays fixed.
    place.SetAnchors(Spot::kLeft, Spot::kRight);
    place.SetSizeDelta({0, height});
    return place;
}

// What lies on a widget sinks and rises with it.
void MoveFace(const Widget& widget, Rectangle& face) {
    // A widget without a sprite or a frame leaves its face at 0. The position is set and not added
    // to, so the face comes back by itself: with sunk at 6 it goes to -6, and with the next sprite
    // to whatever that one says.
    const Frame* frame = widget.ShownSprite() ? widget.ShownSprite()->frame() : nullptr;
    face.SetAnchoredPosition({0, frame ? -frame->sunk : 0});
}

struct ButtonLook {
    const char *sprite, *pressed, *off;
    Color text, text_off;
};
// The kind is the index, so the rows must stand in the order of ButtonKind, and a new kind needs a
// row at its place. The table is static because DressButton keeps a reference to its row for as
// long as the button lives. The last row differs from the first only in the colour of its text
// when it is off.
const ButtonLook& LookOf(Look::ButtonKind kind) {
    static const ButtonLook looks[] = {
        {"button", "button_pressed", "button_off", Look::kText, Look::kPaleText},
        {"button_second", "button_second_pressed", "button_off", Look::kText, Look::kPaleText},
        {"button_warning", "button_warning_pressed", "button_off", Color(), Look::kPaleText},
        {"button_done", "button_done_pressed", "button_off", Color(), Look::kPaleText},
        {"button", "button_pressed", "button_off", Look::kText, Color::Hex(0xB94941)},
    };
    return looks[kind];
}

}  // namespace

// --- What others lie on

Rectangle& Look::Card(Rectangle& place) {
    return Ground(place, "card");
}

Rectangle& Look::Modal(Rectangle& place) {
    return Ground(place, "modal");
}

Rectangle& Look::Row(Rectangle& place) {
    return Ground(place, "row");
}

Rectangle& Look::Scrim(Rectangle& place) {
    place.Add<Image>().SetColor(Color::Hex(0x3E2B4E, 0.52f));
    return place;
}

Rectangle& Look::SpeechBubble(Rectangle& place) {
    return Ground(place, "card").AsRow(14, {34, 0}).SetHeight(92).FitWidth();
}

// Puts a square, turned by 45 degrees, with its middle on the edge of the bubble, so that one
// corner sticks out. The bubble must already have an image whose sprite has a frame, since depth
// and colour are taken from it.
void Look::Arrow(Rectangle& bubble, Vec2 spot) {
    constexpr float kReach = 28;
    const Frame& frame = *bubble.object().Get<Image>()->sprite()->frame();
    // At the lower edge the frame's depth is added, so the tip still stands out by 28 below it.
    const float reach = spot.y == 0 ? kReach + frame.depth : kReach;
    // A speech bubble is a row that lays out its children; standing free keeps the arrow out of
    // it.
    auto& arrow = Ground(bubble.New("Arrow").StandFree(), "arrow", frame.color);
    // A square's diagonal is its side times the root of 2, and half of it sticks out. For a reach
    // of 28 the side is about 39.6, the diagonal 56, and the tip lies 28 from the middle.
    arrow.SetSize(Vec2(reach * std::sqrt(2.f)));
    arrow.SetAnchors(spot);
    arrow.SetAnchoredPosition(Vec2(0));
    arrow.object().SetLocalEuler({0, 0, 45});
}

// Gives back the content of the list, already a column, so rows are added there and not to the
// card. The title keeps 160 free on the right for the close button, which takes 104 and a margin
// of 38.
Look::Panel Look::ListPanel(Rectangle& place, std::string_view title) {
    constexpr float kHead = 160, kSide = 28, kGap = 22;
    Rectangle& card = Card(place);
    auto& title_label = Text(card.New("Title").AlongTop(174, {40, 0, 160, 0}), title, kTitle);
    title_label.SetOneLine(true);
    auto& close = RoundButton(card.New("Close").At(Spot::kTopRight, {104, 104}, {38, 35}), "close");
    auto& list = card.New("List").Fill({0, kHead, 0, 0}).Add<ScrollView>();
    // The list reaches down to the card's lower edge, so its mask takes over the card's corner;
    // otherwise rows would show outside the rounding.
    list.object().Get<Mask>()->SetCorner(Sprites::Find("card")->frame()->corner);
    return {card, title_label, close, list.content().AsColumn(kGap, {kSide, 0, kSide, kSide})};
}

Look::TooltipParts Look::Tooltip(Rectangle& place) {
    Ground(place, "tooltip").AsColumn(6, {40, 32}, Spot::kTopLeft).Fit();
    place.Add<WidthLimit>().SetWidth(720);
    Label& header = Text(place.New("Header").Fit(), "", kName);
    header.SetColor(Color::Hex(0xFFD57F));
    Label& text = Text(place.New("Text").Fit(), "", kBody);
    text.SetColor(kCream);
    return {place, header, text};
}

// --- What only shows something

Label& Look::Text(Rectangle& place, std::string_view text, float size, Vec2 align) {
    auto& label = place.Add<Label>();
    label.SetText(text);
    label.SetFontSize(size);
    label.SetColor(kText);
    label.SetAlign(align);
    return label;
}

Label& Look::DimText(Rectangle& place, std::string_view text, float size, Vec2 align) {
    Label& label = Text(place, text, size, align);
    label.SetColor(kDimText);
    return label;
}

Image& Look::Icon(Rectangle& place, std::string_view sprite, const Color& tint) {
    auto& icon = place.Add<Image>();
    icon.SetSprite(Find(sprite));
    icon.SetColor(tint);
    // Pictures lie on top of widgets, and a touch has to reach what is under them.
    icon.takes_pointer = false;
    return icon;
}

Image& Look::Picture(Rectangle& place, std::string_view sprite, const Color& ground) {
    return Icon(Ground(place, "picture", ground).New("Picture").Fill(8), sprite);
}

Image& Look::Disc(Rectangle& place, std::string_view sprite) {
    // The margin is worked out once, here, so the place needs its width beforehand: 100 wide gives
    // 12 on each side.
    return Icon(Ground(place, "pill").New("Picture").Fill(place.width() * 0.12f), sprite);
}

Label& Look::Pill(Rectangle& place, std::string_view sprite, std::string_view text) {
    Ground(place, "pill");
    Icon(Ground(place.New("Icon").At(Spot::kLeft, {104, 104}), "round", kCream).New("Picture").Fill(16), sprite);
    Label& label = Text(place.New("Text").Fill({106, 0, 20, 0}), text, kName);
    label.SetOneLine(true);
    return label;
}

// The place itself becomes the track. What comes back is the fill, on which the caller sets how
// much there is.
Image& Look::Bar(Rectangle& place, const Color& color) {
    return Icon(Ground(place, "bar_track").New("Fill"), "bar", color);
}

Label& Look::Badge(Rectangle& place, std::string_view text, const Color& ground, std::string_view icon) {
    Ground(place, "round", ground).AsRow(12, {22, 0}).SetHeight(56).FitWidth();
    if (!icon.empty())
        Icon(place.New("Icon").SetSize({42, 42}), icon);
    return Text(place.New("Text").Fit(), text, kSmall);
}

Label& Look::Count(Rectangle& place, std::string_view text, const Color& ground) {
    Label& label = Text(Ground(place, "round", ground).New("Text").Fill({5, 0}), text, 30, Spot::kCenter);
    label.SetOneLine(true);
    label.SetColor(Color());
    return label;
}

Label& Look::Empty(Rectangle& place, std::string_view text) {
    return DimText(Ground(place, "empty").New("Text"), text, kBody, Spot::kCenter);
}

Label& Look::LockedCover(Rectangle& place, std::string_view reason) {
    Ground(place, "cover");
    Icon(place.New("Icon").At(Spot::kLeft, {64, 64}, {256, 0}), "icon_locked");
    return Text(place.New("Reason").Fill({350, 10, 22, 10}), reason, kBody);
}

// --- Buttons

void Look::DressButton(Widget& button, std::string_view text, ButtonKind kind, std::string_view icon) {
    const ButtonLook& look = LookOf(kind);
    button.SetSprite(Find(look.sprite));
    button.SetSprites({.pressed = Find(look.pressed), .disabled = Find(look.off)});

    Rectangle& face = button.rectangle().New("Face");
    Ref<Image> picture, disc;
    if (!icon.empty() && !text.empty()) {
        face.AsRow(14, {20, 0}, Spot::kCenter);
        Rectangle& place = face.New("Icon").SetSize({64, 64});
        disc = Ground(place, "round", kCream).object().Get<Image>();
        picture = Icon(place.New("Picture"), icon);
    } else if (!icon.empty()) {
        picture = Icon(face.New("Picture").Fill(20), icon);
    }
    Ref<Label> label = Text(face.New("Text").Fill({20, 0}), text, kName, Spot::kCenter);
    label->SetOneLine(true);
    // In the row the label must be as wide as its text, so that icon and text are centred
    // together. Without a disc it keeps filling the face.
    if (disc)
        label->rectangle().Fit();

    // Runs after each change of look, so it sets everything anew from the state. The second kind
    // never shows its disc.
    auto show = [&button, &face, &look, label, picture, disc, has_disc = kind != kSecond] {
        MoveFace(button, face);
        label->SetColor(button.interactable() ? look.text : look.text_off);
        if (picture)
            picture->SetAlpha(button.interactable() ? 1 : 0.75f);
        if (disc) {
            disc->SetEnabled(has_disc && button.interactable());
            // Of the 64 of the icon, the picture gets 50 on the disc and 56 without it.
            picture->rectangle().Fill(disc->enabled() ? 7 : 4);
        }
    };
    // Called once by hand, so that the colours are right before anything has changed.
    show();
    button.on_look_change.Wire(&button, show);
}

// Takes the first label below the widget without checking, so there has to be one.
Label& Look::LabelOf(const Widget& widget) {
    return *widget.object().GetBelow<Label>(true);
}

Button& Look::RoundButton(Rectangle& place, std::string_view strokes, ButtonKind kind) {
    // Within these functions the plain name Button means Look::Button, so the class needs the
    // leading colons.
    auto& button = place.Add<::Button>();
    button.SetSprite(Find(kind == kDone ? "disc_done" : "disc"));
    button.SetSprites(
        {.pressed = Find(kind == kDone ? "disc_done_pressed" : "disc_pressed"), .disabled = Find("disc_off")});
    Rectangle& face = place.New("Face");
    const Color color = kind == kDone ? Color() : kText;
    // Only kDone changes the sprites and the colour; the other kinds look alike here. The tick is
    // drawn at 64, other strokes at 40.
    Image& icon = Icon(face.New("Strokes").SetSize(Vec2(strokes == "tick" ? 64 : 40)), strokes, color);
    button.on_look_change.Wire(&button, [&button, &face, &icon, color] {
        MoveFace(button, face);
        icon.SetColor(button.interactable() ? color : kPaleText);
    });
    return button;
}

Button& Look::Tab(Rectangle& place, std::string_view text, std::string_view icon) {
    auto& tab = place.Add<::Button>();
    tab.SetSprite(Find("tab"));
    tab.SetSprites({.selected = Find("tab_open")});
    Rectangle& face = place.New("Face");
    // The foot of the tab is kept free, so icon and text are centred in the part above it.
    Rectangle& content = face.New("Content").Fill({0, 0, 0, kTabFoot}).AsRow(14, 0, Spot::kCenter);
    Icon(content.New("Icon").SetSize({60, 60}), icon);
    Label& label = DimText(content.New("Text").Fit(), text, kBody);
    label.SetOneLine(true);
    tab.on_look_change.Wire(&tab, [&tab, &face, &label] {
        face.SetAnchoredPosition({0, tab.selected() ? 6 : 0});  // the middle of what one sees of it
        label.SetColor(tab.selected() ? kText : kDimText);
    });
    return tab;
}

Button& Look::MenuButton(Rectangle& place, std::string_view text, std::string_view icon) {
    auto& button = place.Add<::Button>();
    // There is a sprite for the selected state only, so the button has no frame until it is
    // chosen.
    button.SetSprites({.selected = Find("button")});
    Icon(place.New("Icon").At(Spot::kTop, {96, 96}, {0, 18}), icon);
    Label& label = Text(place.New("Text").AlongBottom(46, {4, 10, 4, 10}), text, kSmall, Spot::kCenter);
    label.SetOneLine(true);
    return button;
}

void Look::DressCell(Widget& cell, std::string_view picture) {
    cell.SetSprite(Find("row"));
    cell.SetSprites({.disabled = Find("row_off")});
    // The ring reaches 10 beyond the cell on each side. It is made before the picture, so it lies
    // under it, and it stays hidden until the cell is selected.
    Rectangle& ring = Ground(cell.rectangle().New("Picked").Fill(-10), "picture_picked");
    ring.object().SetActive(false);
    Image& icon = Icon(cell.rectangle().New("Picture").Fill(14), picture);
    cell.on_look_change.Wire(&cell, [&cell, &ring, &icon] {
        ring.object().SetActive(cell.selected());
        icon.SetAlpha(cell.interactable() ? 1 : 0.5f);
    });
}

// --- What can be set

Toggle& Look::Switch(Rectangle& place) {
    constexpr float kMiddle = 42;  // of the knob, from the end
    auto& toggle = place.Add<Toggle>();
    toggle.SetSprite(Find("switch_off"));
    toggle.SetSprites({.selected = Find("switch_on")});
    // The knob starts 8 from the left and is 68 wide, so its middle is at 8 + 34 = 42, which is
    // kMiddle. Change one of these and the others must follow.
    Rectangle& knob = Ground(place.New("Knob").At(Spot::kLeft, {68, 68}, {8, 0}), "switch_knob");
    toggle.on_change.Wire(&toggle, [&place, &knob](bool on) {
        // A tap may come while the knob is still moving; without this, two tweens would pull it to
        // different ends.
        Tweens::KillAllOf(knob.object());
        // The width is read at each change, not when the switch is built. At 150 wide the knob
        // goes to 108 for on and to 42 for off.
        const float x = on ? place.width() - kMiddle : kMiddle;
        Tweens::AnchoredPosition(knob, {x, 0}, kSwitchTime);
    });
    return toggle;
}

Toggle& Look::TickBox(Rectangle& place) {
    auto& toggle = place.Add<Toggle>();
    toggle.SetSprite(Find("tick_box"));
    toggle.SetSprites({.selected = Find("tick_box_on")});
    Image& tick = Icon(place.New("Tick").Fill(10), "tick");
    // on_change tells only of changes, so the tick has to start hidden, to match a box that is
    // off.
    tick.SetEnabled(false);
    toggle.on_change.Wire(&tick, &Image::SetEnabled);
    return toggle;
}

Slider& Look::Slider(Rectangle& place) {
    auto& slider = place.Add<::Slider>();
    // The track is only 22 high and the knob 80, so the knob stands out above and below. The track
    // is made first and lies under it.
    Image& bar = Bar(Across(place.New("Track"), 22));
    Rectangle& knob = Ground(place.New("Knob").SetSize({80, 80}), "knob");
    slider.SetParts(&bar, &knob);
    return slider;
}

TextInput& Look::Field(Rectangle& place, std::string_view hint) {
    auto& field = place.Add<TextInput>();
    field.SetSprite(Find("field"));
    field.SetSprites({.selected = Find("field_open")});
    // This keeps 32 free at either side of what is typed.
    field.room().Fill({32, 0});
    field.label().SetFontSize(kName);
    field.label().SetColor(kText);
    field.hint().SetFontSize(kName);
    field.hint().SetColor(kPaleText);
    field.hint().SetText(hint);
    return field;
}

Dropdown& Look::Choice(Rectangle& place) {
    auto& choice = place.Add<Dropdown>();
    choice.SetSprite(Find("field"));
    choice.SetSprites({.selected = Find("field_open")});
    choice.list_sprite = Find("card");
    choice.chosen_sprite = Find("row");
    choice.label().SetFontSize(kName);
    choice.label().SetColor(kText);
    Image& arrow = Icon(place.New("Arrow").At(Spot::kRight, {40, 40}, {36, 0}), "onward", kText);
    // A quarter turn clockwise lets the sprite "onward" serve here too, without a drawing of its
    // own.
    arrow.object().SetLocalEuler({0, 0, -90});
    return choice;
}
