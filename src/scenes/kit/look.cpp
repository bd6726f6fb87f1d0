/*
 * Builds the game's cards, texts, buttons and inputs by adding components and child rectangles to
 * a place that the caller has already laid out. Colour runs through one chain: a frame's name
 * gives an ink through InkOf, a style controller holds the graphic and its ink, and FollowStyle
 * ties that controller to the shared style. Widgets add a second trigger: Dress and Paint wire
 * on_look_change, so pressing, selecting or disabling one picks colours anew and moves what lies
 * on it. Handlers hold references to widgets and rectangles of the scene, so those have to live as
 * long as the wiring does.
 */
#include "scenes/kit/look.h"

#include <cmath>
#include <functional>
#include <unordered_map>

#include "audio/sound.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_tweens.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/render/sprite.h"
#include "persistence/execution_states.h"
#include "scenes/shared/screens.h"
#include "ui/texts/texts.h"

using Look::Ink;

namespace {

constexpr double kSwitchTime = 0.15;

// An unknown name is logged and gives null, which callers pass on. InkOf takes null as a frame
// without an ink of its own.
const Sprite* Find(std::string_view name) {
    const Sprite* sprite = Sprites::Find(name);
    if (!sprite)
        Log::Error("There is no sprite \"" + std::string(name) + "\"");
    return sprite;
}

// --- The sound of a tap

void PlayTap() {
    if (auto* tap = Assets::Find<Sound>(sound_tap.name()))  // without the designer's data there is none
        tap->Play();
}

// For those that tell only that they have changed, and not whether it was a finger.
template <class Silent>
class Sounding : public Silent {
    // The sound comes before the base class handles the click, so it doesn't depend on what the
    // click then changes.
    void OnClick(const PointerEvent& event) override {
        PlayTap();
        Silent::OnClick(event);
    }
};

// The first cast that fits decides, so a widget gets one sound at most. A HoldButton sounds as the
// finger goes down, a LongPressButton only on a short press. The toggles and the dropdown made
// below get theirs from Sounding instead.
void AddTapSound(Widget& widget) {
    if (auto* button = dynamic_cast<Button*>(&widget))
        button->on_click.Wire(button, [] { PlayTap(); });
    else if (auto* held = dynamic_cast<HoldButton*>(&widget))
        held->onPointerDown.Wire(held, [] { PlayTap(); });
    else if (auto* pressed = dynamic_cast<LongPressButton*>(&widget))
        pressed->onShortPress.Wire(pressed, [] { PlayTap(); });
}

// --- Colours

// White frames are drawn in colours of the style. The others have their own.
Ink InkOf(const Sprite* frame) {
    // Built once, at the first call. The keys are views of string literals, which last as long as
    // the program; a view of a temporary string would not.
    static const std::unordered_map<std::string_view, Ink> inks = [] {
        std::unordered_map<std::string_view, Ink> inks;
        for (const char* name : {"card", "modal", "pill", "pill_pressed", "tab_open"})
            inks[name] = Look::kCream;
        for (const char* name : {"row", "row_pressed", "row_off", "cover", "button_second", "button_second_pressed",
                                 "disc", "disc_pressed", "tick_box", "field"})
            inks[name] = Look::kSand;
        for (const char* name : {"bar_track", "switch_off", "empty"})
            inks[name] = Look::kEdge;
        // At night, its own shade alone can't tell a closed one from the open one.
        inks["tab"] = {&StyleType::image_color, {}, {1.4f, 1.45f, 1.35f}};
        inks["tooltip"] = &StyleType::colored_image_color;
        // Frames that are missing here, such as "button_done" or "round", have no ink of the
        // style. A new white frame that should follow the style needs an entry, or it is drawn
        // with a plain Ink().
        inks["button"] = inks["button_pressed"] = &StyleType::button_color;
        inks["button_off"] = inks["disc_off"] = &StyleType::button_inactive_color;
        return inks;
    }();
    auto found = frame ? inks.find(frame->name()) : inks.end();
    return found == inks.end() ? Ink() : found->second;
}

// Colours one graphic by calling a function each time a colour is wanted, so the ink can depend on
// the state of a widget as well as on the style. The function must be set before the first update,
// since calling an empty std::function throws.
class InkController : public StyleController {
public:
    Ref<Graphic> _graphic;
    std::function<Ink()> _ink;

protected:
    Graphic* target() const override { return _graphic; }
    Color ColorIn(const StyleType& style) const override { return _ink().In(style); }
};

// Each of its looks has its own frame.
class WidgetStyleController : public ButtonStyleController {
    Color ColorIn(const StyleType& style) const override {
        // The cast holds because Dress, which adds this controller, sets _image to a Widget. The
        // frame shown at the moment decides: a tab that goes from "tab" to "tab_open" changes from
        // its own entry in the table to cream.
        return InkOf(static_cast<const Widget&>(*_image).ShownSprite()).In(style);
    }
};

// Call this last, when the controller's own fields are set, because the colour is worked out right
// here.
template <class Controller>
Controller& FollowStyle(Controller& controller) {
    controller._shared_style_type = &SharedStyleType::Get();
    controller.UpdateColor();
    controller.SetEnabled(false);  // on an object that is awake it has begun without a style
    controller.SetEnabled(true);
    return controller;
}

// Puts the controller on the graphic's own object. SetInkOf relies on that when it looks for an
// InkController beside a label.
InkController& Paint(Graphic& graphic, std::function<Ink()> ink) {
    auto& controller = graphic.object().Add<InkController>();
    controller._graphic = graphic;
    controller._ink = std::move(ink);
    return FollowStyle(controller);
}

// For what lies on a widget. It asks anew whenever that looks different.
void Paint(Graphic& graphic, Widget& widget, std::function<Ink()> ink) {
    widget.on_look_change.Wire(&Paint(graphic, std::move(ink)), &StyleController::UpdateColor);
}

// Only an ink that can change gets a controller. kRedText has 0xB94941 for light styles and
// 0xFF9485 for dark ones, so it needs one; an ink with one fixed colour is set once and left
// alone.
void Paint(Graphic& graphic, const Ink& ink) {
    if (ink.of_style || ink.on_light != ink.on_dark)
        Paint(graphic, [ink] { return ink; });
    else
        graphic.SetColor(ink.on_light);
}

// The sprites must be set before FollowStyle, because the controller takes its first colour from
// the sprite that is shown. Without a sprite of its own, the widget has no frame except in the
// states that others names.
void Dress(Widget& widget, const char* own, const LookSprites& others) {
    AddTapSound(widget);
    widget.SetSprite(own ? Find(own) : nullptr);
    widget.SetSprites(others);
    auto& controller = widget.object().Add<WidgetStyleController>();
    controller._image = widget;
    FollowStyle(controller);
    widget.on_look_change.Wire(&controller, &StyleController::UpdateColor);
}

// BackgroundStyleController is told by three flags which colour of the style to use; for
// image_color all three stay false. The flags can't carry an ink's own shade, so AddGround looks
// at on_light before it comes here.
void PaintGround(Image& image, const Ink& ink) {
    auto& controller = image.object().Add<BackgroundStyleController>();
    controller._image = image;
    controller._is_colored = ink.of_style == &StyleType::colored_image_color;
    controller._is_inside = ink.of_style == &StyleType::inside_image_color;
    controller._is_transparent = ink.of_style == &StyleType::image_color_transparent;
    FollowStyle(controller);
}

// The tint counts only for frames that InkOf doesn't know. "round" takes the tint; "card" is cream
// whatever the tint and goes to PaintGround; "bar_track" has the shade 0xEEE3D2 on top of its
// style colour and so goes through an InkController.
Image& AddGround(Rectangle& place, std::string_view frame, const Ink& tint = {}) {
    auto& image = place.Add<Image>();
    image.SetSprite(Find(frame));
    const Ink ink = InkOf(image.sprite());
    if (!ink.of_style)
        Paint(image, tint);
    else if (ink.on_light == Color())
        PaintGround(image, ink);
    else
        Paint(image, ink);
    return image;
}

Rectangle& Ground(Rectangle& place, std::string_view frame, const Ink& tint = {}) {
    return AddGround(place, frame, tint).rectangle();
}

// For what often lies on a button: the finger means that.
Rectangle& LooseGround(Rectangle& place, std::string_view frame, const Ink& tint = {}) {
    AddGround(place, frame, tint).takes_pointer = false;
    return place;
}

// A plain text is set once. A translated one is shown at once, with its direction, and also gets a
// controller that holds the translation.
void Say(Label& label, const Look::Words& words) {
    if (!words.translation) {
        label.SetText(words.text);
        return;
    }
    label.SetText(words.translation->text, words.translation->is_right_to_left);
    auto& translated = label.object().Add<TranslateTextController>();
    translated._text = label;
    translated._translation_data = words.translation;
}

// Leaves the colour alone. Callers paint the label afterwards in their own way, so that it doesn't
// end up with two controllers that both colour it.
Label& Write(Rectangle& place, const Look::Words& words, float size, Vec2 align) {
    auto& label = place.Add<Label>();
    label.SetFontSize(size);
    label.SetAlign(align);
    Say(label, words);
    return label;
}

// Amber all around while it is in use.
void DressField(Widget& field) {
    // No other sprites are given, so "field" serves for each state, and the line around it alone
    // shows that the field is in use.
    Dress(field, "field", {});
    auto& line = field.rectangle().New("Line around").Add<Image>();
    line.SetSprite(Find("field_line"));
    line.takes_pointer = false;
    Paint(line, field, [&field] { return field.selected() ? Ink(Look::kAmber) : Look::kEdge; });
}

// A strip of this height across the middle.
Rectangle& Across(Rectangle& place, float height) {
    // The anchors span the place from left to right, so a width of 0 in the size delta means
    // exactly as wide as the place.
    place.SetAnchors(Spot::kLeft, Spot::kRight);
    place.SetSizeDelta({0, height});
    return place;
}

// What lies on a widget sinks and rises with it.
void MoveFace(const Widget& widget, Rectangle& face) {
    // The position is set outright and not added to, so repeated calls don't drift. A frame sunk
    // by 6 puts the face at -6; without a sprite or a frame it lies at 0.
    const Frame* frame = widget.ShownSprite() ? widget.ShownSprite()->frame() : nullptr;
    face.SetAnchoredPosition({0, frame ? -frame->sunk : 0});
}

struct ButtonLook {
    const char *sprite, *pressed, *off;
    Ink text, text_off;
};
// The kind is the index, so the rows must stand in the order of ButtonKind. The last row, for
// kPrice, differs from the first only in its red text when off. The table is static because
// DressButton keeps a reference to a row in its handlers.
const ButtonLook& LookOf(Look::ButtonKind kind) {
    static const ButtonLook looks[] = {
        {"button", "button_pressed", "button_off", Look::kPlum, Look::kPaleText},
        {"button_second", "button_second_pressed", "button_off", Look::kText, Look::kPaleText},
        {"button_warning", "button_warning_pressed", "button_off", Look::kWhite, Look::kPaleText},
        {"button_done", "button_done_pressed", "button_off", Look::kWhite, Look::kPaleText},
        {"button", "button_pressed", "button_off", Look::kPlum, Look::kRedText},
    };
    return looks[kind];
}

}  // namespace

Look::Words::Words(const TextName& name) : translation(name) {}

// For a translated text this is its name in the sheet and not its wording, so the object is called
// the same in each language.
std::string Look::Words::Name() const {
    return translation ? translation->name() : std::string(text);
}

// Walks up through the parents to write the whole path, as in: Row/Badge has no Image "Icon". It
// always throws, which is why Part can promise a reference.
void Look::LacksPart(const SceneObject& place, std::string_view name, const std::string& kind) {
    std::string path = place.name();
    for (const SceneObject* above = place.parent(); above; above = above->parent())
        path = above->name() + "/" + path;
    throw NoneError(Format("{0} has no {1} \"{2}\"", path, kind, name));
}

// --- What others lie on

Rectangle& Look::Card(Rectangle& place) {
    return Ground(place, "card");
}

Rectangle& Look::Modal(Rectangle& place) {
    // Fully transparent in light styles and white at 16% in dark ones. As the two differ, Paint
    // gives the line a controller, and it comes and goes with the style.
    const Ink at_night{Color{0, 0, 0, 0}, Color{1, 1, 1, 0.16f}};  // or it would melt into the panel below it
    Icon(Ground(place, "modal").New("Line around").StandFree(), "modal_line", at_night);
    return place;
}

Rectangle& Look::Row(Rectangle& place) {
    return Ground(place, "row");
}

Rectangle& Look::Scrim(Rectangle& place) {
    // There is no frame here whose name could give the ink, so the style's transparent colour is
    // handed over directly.
    PaintGround(place.Add<Image>(), &StyleType::image_color_transparent);
    return place;
}

Rectangle& Look::SpeechBubble(Rectangle& place) {
    return Ground(place, "card").AsRow(14, {34, 0}).SetHeight(92).FitWidth();
}

// The bubble must have its Image and its sprite already, because the arrow takes its ink from
// there; for a spot on the lower edge the sprite needs a frame too.
void Look::Arrow(Rectangle& bubble, Vec2 spot) {
    constexpr float kReach = 28;
    const Sprite* card = bubble.object().Get<Image>()->sprite();
    // The lower edge hangs out by the frame's depth, so an arrow there has to reach further. With
    // a depth of 10 it reaches 38 instead of 28.
    const float reach = spot.y == 0 ? kReach + card->frame()->depth : kReach;
    auto& arrow = Ground(bubble.New("Arrow").StandFree(), "arrow", InkOf(card));
    // The square is turned by 45 degrees, so half of its diagonal is what sticks out. A side of 28
    // * sqrt(2), about 39.6, has a diagonal of 56, and half of that is 28 again.
    arrow.SetSize(Vec2(reach * std::sqrt(2.f)));
    arrow.SetAnchors(spot);
    arrow.SetAnchoredPosition(Vec2(0));
    arrow.object().SetLocalEuler({0, 0, 45});
}

Look::Panel Look::ListPanel(Rectangle& place, const Words& title) {
    constexpr float kHead = 160, kSide = 28, kGap = 22;
    Rectangle& card = Card(place);
    // The 160 kept free on the right is for the closing button, which takes 104 and stands 38 from
    // the edge: 142 in all.
    auto& title_label = Text(card.New("Title").AlongTop(174, {40, 0, 160, 0}), title, kTitle);
    title_label.SetOneLine(true);
    auto& close = RoundButton(card.New("Close").At(Spot::kTopRight, {104, 104}, {38, 35}), "close");
    auto& list = card.New("List").Fill({0, kHead, 0, 0}).Add<ScrollView>();
    // Rows that scroll are cut off along the card's round corners. This reads the sprite's frame
    // directly, so "card" has to exist with a frame.
    list.object().Get<Mask>()->SetCorner(Sprites::Find("card")->frame()->corner);
    return {card, title_label, close, list.content().AsColumn(kGap, {kSide, 0, kSide, kSide})};
}

Look::TooltipParts Look::Tooltip(Rectangle& place) {
    Ground(place, "tooltip").AsColumn(6, {40, 32}, Spot::kTopLeft).Fit();
    place.Add<WidthLimit>().SetWidth(720);
    Label& header = Text(place.New("Header").Fit(), "", kName);
    // Text has coloured the label from the style already, so this has to come after it.
    header.SetColor(Color::Hex(0xFFD57F));
    // Write and not Text, because the controller must know of the coloured background before
    // FollowStyle picks the first colour.
    Label& text = Write(place.New("Text").Fit(), "", kBody, Spot::kLeft);
    auto& controller = place.Add<TextStyleController>();
    controller._text = text;
    controller._is_colored_background = true;
    FollowStyle(controller);
    return {place, header, text};
}

// --- What only shows something

Label& Look::Text(Rectangle& place, const Words& text, float size, Vec2 align) {
    Label& label = Write(place, text, size, align);
    auto& controller = place.Add<TextStyleController>();
    controller._text = label;
    FollowStyle(controller);
    return label;
}

Label& Look::DimText(Rectangle& place, const Words& text, float size, Vec2 align) {
    return InkedText(place, text, kDimText, size, align);
}

Label& Look::InkedText(Rectangle& place, const Words& text, const Ink& ink, float size, Vec2 align) {
    Label& label = Write(place, text, size, align);
    Paint(label, ink);
    return label;
}

Image& Look::Icon(Rectangle& place, std::string_view sprite, const Ink& tint) {
    auto& icon = place.Add<Image>();
    icon.SetSprite(Find(sprite));
    Paint(icon, tint);
    // Icons often lie on widgets, and the finger means the widget below.
    icon.takes_pointer = false;
    return icon;
}

Image& Look::Picture(Rectangle& place, std::string_view sprite, const Ink& ground) {
    return Icon(Ground(place, "picture", ground).New("Picture").Fill(8), sprite);
}

// The margin is 12% of the width at the time of the call: 12 on each side for a place 100 wide.
// Give the place its size first; the margin doesn't follow a later change.
Image& Look::Disc(Rectangle& place, std::string_view sprite) {
    return Icon(Ground(place, "pill").New("Picture").Fill(place.width() * 0.12f), sprite);
}

Label& Look::Pill(Rectangle& place, std::string_view sprite, const Words& text) {
    Ground(place, "pill");
    // The icon's disc is 104 high on a pill of 88, so it stands out by 8 above and below. The text
    // starts at 106, just past it.
    Icon(Ground(place.New("Icon").At(Spot::kLeft, {104, 104}), "round", kCream).New("Picture").Fill(16), sprite);
    Label& label = Text(place.New("Text").Fill({106, 0, 20, 0}), text, kName);
    label.SetOneLine(true);
    return label;
}

Image& Look::Bar(Rectangle& place, const Color& color) {
    return Icon(LooseGround(place, "bar_track").New("Fill"), "bar", color);
}

Image& Look::BarUnderText(Rectangle& place, const Color& color) {
    Image& fill = Bar(place, color);
    // Added after the fill, so it lies over it. The text has to be added after this call, or the
    // shade would dim it too.
    Icon(place.New("Shade"), "round", Ink({0, 0, 0, 0}, {0.12f, 0.06f, 0.16f, 0.5f}));
    return fill;
}

Label& Look::Badge(Rectangle& place, const Words& text, const Ink& ground, std::string_view icon) {
    Ground(place, "round", ground).AsRow(12, {22, 0}).SetHeight(56).FitWidth();
    if (!icon.empty())
        Icon(place.New("Icon").SetSize({42, 42}), icon);
    Label& label = Write(place.New("Text").Fit(), text, kSmall, Spot::kLeft);
    // On a ground of the style, such as kSand, the text changes with the style as well. A ground
    // of a fixed colour, such as kGreen, stays light at night, so its text stays plum.
    Paint(label, ground.of_style ? kText : kPlum);
    return label;
}

Label& Look::Count(Rectangle& place, const Words& text, const Ink& ground) {
    Label& label = Write(LooseGround(place, "round", ground).New("Text").Fill({5, 0}), text, 30, Spot::kCenter);
    label.SetOneLine(true);
    return label;
}

Label& Look::Empty(Rectangle& place, const Words& text) {
    return DimText(Ground(place, "empty").New("Text"), text, kBody, Spot::kCenter);
}

Label& Look::LockedCover(Rectangle& place, const Words& reason) {
    Ground(place, "cover");
    Icon(place.New("Icon").At(Spot::kLeft, {64, 64}, {256, 0}), "icon_locked");
    // The icon ends at 256 + 64 = 320, which leaves a gap of 30 before the text.
    return Text(place.New("Reason").Fill({350, 10, 22, 10}), reason, kBody);
}

// --- Buttons

void Look::DressButton(Widget& button, const Words& text, ButtonKind kind, std::string_view icon) {
    const ButtonLook& look = LookOf(kind);
    Dress(button, look.sprite, {.pressed = Find(look.pressed), .disabled = Find(look.off)});

    Rectangle& face = button.rectangle().New("Face");
    Ref<Image> picture, disc;
    if (!icon.empty() && !text.empty()) {
        face.AsRow(14, {20, 0}, Spot::kCenter);
        Rectangle& place = face.New("Icon").SetSize({64, 64});
        disc = Ground(place, "round", kCard).object().Get<Image>();
        picture = Icon(place.New("Picture"), icon);
    } else if (!icon.empty()) {
        picture = Icon(face.New("Picture").Fill(20), icon);
    }
    // Made even when there is no text, so that LabelOf and SetInkOf work on buttons that have only
    // an icon.
    Label& label = Write(face.New("Text").Fill({20, 0}), text, kName, Spot::kCenter);
    label.SetOneLine(true);
    Paint(label, button, [&button, &look] { return button.interactable() ? look.text : look.text_off; });
    // In a row the label must be as wide as its text, and not fill the face, or icon and text
    // would not stand in the middle together.
    if (disc)
        label.rectangle().Fit();

    // The Refs are locals and so are captured by value; button and face belong to the scene and
    // are captured by reference.
    auto show = [&button, &face, picture, disc, has_disc = kind != kSecond] {
        MoveFace(button, face);
        if (picture)
            picture->SetAlpha(button.interactable() ? 1 : 0.75f);
        if (disc) {
            disc->SetEnabled(has_disc && button.interactable());
            // Without its disc the picture may be larger: in a place of 64 the margins make it 56
            // instead of 50. That is the case for kSecond, and for any kind while it is not
            // interactable.
            picture->rectangle().Fill(disc->enabled() ? 7 : 4);
        }
    };
    // Called once by hand for the state the button has now. The wiring below covers only later
    // changes.
    show();
    button.on_look_change.Wire(&button, show);
}

Label& Look::LabelOf(const Widget& widget) {
    // The widget needs a label below it, as the result is used without a check. Those of
    // RoundButton and DiscButton have none.
    return *widget.object().GetBelow<Label>(true);
}

Label& Look::TextOn(Widget& widget, Rectangle& place, const Words& text, std::function<Ink()> ink, float size,
                    Vec2 align) {
    Label& label = Write(place, text, size, align);
    Paint(label, widget, std::move(ink));
    return label;
}

// Swaps the function in the controller that Paint put on the label, and colours nothing by itself.
// To see the new ink at once, call UpdateColor on the controller that this gives back.
StyleController& Look::SetInkOf(::Button& button, std::function<Ink()> ink) {
    InkController& controller = *LabelOf(button).object().Get<InkController>();
    controller._ink = std::move(ink);
    return controller;
}

Button& Look::RoundButton(Rectangle& place, std::string_view strokes, ButtonKind kind) {
    // Within Look, Button is the function template from the header, so the class has to be written
    // as ::Button.
    auto& button = place.Add<::Button>();
    // Only kDone looks different here; each other kind gives the plain disc.
    Dress(button, kind == kDone ? "disc_done" : "disc",
          {.pressed = Find(kind == kDone ? "disc_done_pressed" : "disc_pressed"), .disabled = Find("disc_off")});
    Rectangle& face = place.New("Face");
    Image& icon = Icon(face.New("Strokes").SetSize(Vec2(strokes == "tick" ? 64 : 40)), strokes);
    const Ink ink = kind == kDone ? kWhite : kText;
    Paint(icon, button, [&button, ink] { return button.interactable() ? ink : kPaleText; });
    button.on_look_change.Wire(&button, [&button, &face] { MoveFace(button, face); });
    return button;
}

Button& Look::DiscButton(Rectangle& place, std::string_view icon) {
    auto& button = place.Add<::Button>();
    Dress(button, "pill", {.pressed = Find("pill_pressed")});
    Rectangle& face = place.New("Face");
    // 16% of the width on each side, taken at the time of the call, so the place needs its size
    // before this.
    Icon(face.New("Picture").Fill(place.width() * 0.16f), icon);
    button.on_look_change.Wire(&button, [&button, &face] { MoveFace(button, face); });
    return button;
}

Button& Look::Tab(Rectangle& place, const Words& text, std::string_view icon) {
    auto& tab = place.Add<::Button>();
    Dress(tab, "tab", {.selected = Find("tab_open")});
    Rectangle& face = place.New("Face");
    // The card in front covers the lower 44 of the tab's 116. The icon and text are centred in the
    // 72 that remain to be seen.
    Rectangle& content = face.New("Content").Fill({0, 0, 0, kTabFoot}).AsRow(10, {14, 0}, Spot::kCenter);
    Icon(content.New("Icon").SetSize({52, 52}), icon);
    Label& label = Write(content.New("Text").Fit(), text, 36, Spot::kLeft);
    label.SetOneLine(true);
    label.rectangle().Add<WidthLimit>().SetWidth(220);  // what one of three tabs has left beside its icon
    Paint(label, tab, [&tab] { return tab.selected() ? kText : kDimText; });
    tab.on_look_change.Wire(&tab, [&tab, &face] {
        face.SetAnchoredPosition({0, tab.selected() ? 6 : 0});  // the middle of what one sees of it
    });
    return tab;
}

Button& Look::MenuButton(Rectangle& place, const Words& text, std::string_view icon) {
    auto& button = place.Add<::Button>();
    // There is no frame until the button is selected; then it gets the amber one, and the text
    // below turns plum to be legible on it.
    Dress(button, nullptr, {.selected = Find("button")});
    Icon(place.New("Icon").At(Spot::kTop, {96, 96}, {0, 18}), icon);
    Label& label = Write(place.New("Text").AlongBottom(46, {4, 10, 4, 10}), text, kSmall, Spot::kCenter);
    label.SetOneLine(true);
    Paint(label, button, [&button] { return button.selected() ? kPlum : kText; });
    return button;
}

Button& Look::RowButton(Rectangle& place) {
    auto& button = place.Add<::Button>();
    Dress(button, "row", {.pressed = Find("row_pressed")});
    return button;
}

Button& Look::Option(Rectangle& place, const Words& text) {
    auto& option = place.Add<::Button>();
    Dress(option, "button_second", {.pressed = Find("button_second_pressed"), .selected = Find("button")});
    Rectangle& face = place.New("Face");
    Label& label = Write(face.New("Text").Fill({36, 0}), text, kName, Spot::kCenter);
    label.SetOneLine(true);
    Paint(label, option, [&option] { return option.selected() ? kPlum : kText; });
    option.on_look_change.Wire(&option, [&option, &face] { MoveFace(option, face); });
    return option;
}

void Look::DressCell(Widget& cell, std::string_view picture) {
    Dress(cell, "row", {.disabled = Find("row_off")});
    // The negative margin lets the ring stand out by 10 on each side, so around a cell of 228 it
    // is 248 wide.
    Rectangle& ring = Ground(cell.rectangle().New("Picked").Fill(-10), "picture_picked");
    ring.object().SetActive(false);
    Image& icon = Icon(cell.rectangle().New("Picture").Fill(14), picture);
    // Not run here at once, so the cell starts as neither picked nor dimmed, and the first change
    // of its look brings both up to date.
    cell.on_look_change.Wire(&cell, [&cell, &ring, &icon] {
        ring.object().SetActive(cell.selected());
        icon.SetAlpha(cell.interactable() ? 1 : 0.5f);
    });
}

// --- What can be set

Toggle& Look::Switch(Rectangle& place) {
    // The knob is 68 wide and stands 8 from the end, so its middle is at 8 + 34 = 42. On a switch
    // 148 wide it travels between 42 and 106.
    constexpr float kMiddle = 42;  // of the knob, from the end
    auto& toggle = place.Add<Sounding<Toggle>>();
    Dress(toggle, "switch_off", {.selected = Find("switch_on")});
    Rectangle& knob = Ground(place.New("Knob").At(Spot::kLeft, {68, 68}, {8, 0}), "switch_knob");
    toggle.on_change.Wire(&toggle, [&place, &knob](bool on) {
        // A second tap within the 0.15 seconds would otherwise leave two tweens pulling the knob
        // in opposite directions.
        Tweens::KillAllOf(knob.object());
        const float x = on ? place.width() - kMiddle : kMiddle;
        Tweens::AnchoredPosition(knob, {x, 0}, kSwitchTime);
    });
    return toggle;
}

Toggle& Look::TickBox(Rectangle& place) {
    auto& toggle = place.Add<Sounding<Toggle>>();
    Dress(toggle, "tick_box", {.selected = Find("tick_box_on")});
    Image& tick = Icon(place.New("Tick").Fill(10), "tick");
    // The tick starts hidden, to match a toggle that is off; from then on on_change hands its new
    // state straight to SetEnabled.
    tick.SetEnabled(false);
    toggle.on_change.Wire(&tick, &Image::SetEnabled);
    return toggle;
}

Slider& Look::Slider(Rectangle& place) {
    auto& slider = place.Add<::Slider>();
    Image& bar = Bar(Across(place.New("Track"), 22));
    Rectangle& knob = Ground(place.New("Knob").SetSize({80, 80}), "knob");
    // The slider gets the fill and the knob, not the track. The knob is 80 high and the track 22,
    // so the track's strip is kept to the middle by Across.
    slider.SetParts(&bar, &knob);
    return slider;
}

TextInput& Look::Field(Rectangle& place, const Words& hint) {
    auto& field = place.Add<TextInput>();
    DressField(field);
    field.room().Fill({32, 0});
    field.label().SetFontSize(kName);
    Paint(field.label(), kText);
    field.hint().SetFontSize(kName);
    Paint(field.hint(), kPaleText);
    // Say and not SetText, so that a hint from the sheet gets its translation controller.
    Say(field.hint(), hint);
    return field;
}

Dropdown& Look::Choice(Rectangle& place) {
    auto& choice = place.Add<Sounding<Dropdown>>();
    DressField(choice);
    // These two names also settle the colours of the open list: the handler below looks up "card"
    // as cream and "row" as sand.
    choice.list_sprite = Find("card");
    choice.chosen_sprite = Find("row");
    choice.on_open.Wire(&choice, [](Rectangle& list) {
        for (Image* image : list.object().GetAllBelow<Image>(true))
            image->SetColor(Color(InkOf(image->sprite())));  // it is made anew each time
        // The dropdown's own tap comes from Sounding, but its options are separate buttons and
        // need the sound each time the list opens.
        for (::Button* option : list.object().GetAllBelow<::Button>(true))
            AddTapSound(*option);
        // Added after the loop over the images, which would otherwise replace its amber with the
        // plain ink of a frame that isn't in the table.
        Icon(list.New("Line around"), "card_line", kAmber);
    });
    choice.label().SetFontSize(kName);
    Paint(choice.label(), kText);
    Image& arrow = Icon(place.New("Arrow").At(Spot::kRight, {40, 40}, {36, 0}), "onward", kText);
    arrow.object().SetLocalEuler({0, 0, -90});
    return choice;
}
