// The game's look: cream cards, amber buttons, and all else that its screens are made of. Each function turns a
// rectangle, which has its name and its place already, into one of these things, and gives back what there is to use.
//
//     Rectangle& card = Look::Modal(screen.New("Dig up").At(Spot::kCenter, {900, 560}));
//     Look::Text(card.New("Question").AlongTop(70, {48, 140, 48, 0}), "Dig up this tulip?", Look::kTitle);
//     Button& keep = Look::Button(card.New("Keep").At(Spot::kBottomLeft, {390, 120}, 48), "Keep", Look::kSecond);
//     Button& dig = Look::Button(card.New("Dig").At(Spot::kBottomRight, {390, 120}, 48), "Dig up");
//
// Sizes are those of the upper side; lower edges and shadows hang out below.
//
// All of it has the colours of the player's style, and gets others when he chooses another one. What is given another
// colour afterwards keeps that. Texts can be names from the sheets: then they are in the player's language.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/canvas/button.h"
#include "engine/canvas/dropdown.h"
#include "engine/canvas/label.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/text_input.h"
#include "engine/canvas/toggle.h"
#include "engine/core/class_name.h"
#include "ui/settings/styles.h"

class TranslationData;
struct TextName;

namespace Look {

using Ink = StyleColor;  // a colour of the style, or one of its own
inline constexpr Ink kText{&StyleType::text_color}, kPaleText{&StyleType::text_inactive_color};
inline constexpr Ink kDimText{&StyleType::text_color, {1, 1, 1, 0.79f}, {1, 1, 1, 0.79f}};
inline constexpr Ink kRedText{Color::Hex(0xB94941), Color::Hex(0xFF9485)};
inline constexpr Ink kCream{&StyleType::image_color}, kSand{&StyleType::inside_image_color};
inline constexpr Ink kEdge{&StyleType::inside_image_color, Color::Hex(0xEEE3D2), {1.4f, 1.45f, 1.35f}};
inline constexpr Ink kUnknown{Color::Hex(0x3B2A47), Color::Hex(0x8A76A0)};

// Those that stay. Plum is for texts on what is light in every style, and for the edges of white ones. It is a
// shade off the light styles' text colour, or a text that is given it would count as unchanged, and turn light at
// night.
inline constexpr Color kPlum = Color::Hex(0x4A3655), kCard = Color::Hex(0xFFF7E8), kWhite;
inline constexpr Color kAmber = Color::Hex(0xFFBE46), kGreen = Color::Hex(0x7DB45C), kRed = Color::Hex(0xD85F4B);
inline constexpr Color kRose = Color::Hex(0xFAC9CE), kStraw = Color::Hex(0xFBE3AB), kLilac = Color::Hex(0xD5D0F5);
inline constexpr Color kPaleRose = Color::Hex(0xF8DCD9), kPaleLilac = Color::Hex(0xE4DCF3), kSky = Color::Hex(0xCFEAF3);
inline constexpr Color kLeaf = Color::Hex(0xCFE3B8), kTeal = Color::Hex(0x467D7D);

// Sizes of letters.
inline constexpr float kTitle = 56, kName = 44, kBody = 40, kSmall = 34;

// As it stands, or one of the translation sheet.
struct Words {
    Words(std::string_view text) : text(text) {}
    Words(const std::string& text) : text(text) {}
    Words(const char* text) : text(text) {}
    Words(TranslationData* translation) : translation(translation) {}
    Words(const TextName& name);
    bool empty() const { return text.empty() && !translation; }
    std::string Name() const;  // for the object that shows it

    std::string_view text;
    TranslationData* translation = nullptr;
};

[[noreturn]] void LacksPart(const SceneObject& place, std::string_view name, const std::string& kind);

// What lies in a place or a widget, by its name: Look::Part<Image>(badge, "Icon"). If nothing does, the scene is not
// whole, and the log names both.
template <class T = SceneObject>
T& Part(SceneObject& place, std::string_view name) {
    SceneObject* part = place.FindBelow(name);
    if constexpr (std::is_same_v<T, SceneObject>) {
        if (part)
            return *part;
    } else if (T* found = part ? part->Get<T>() : nullptr) {
        return *found;
    }
    LacksPart(place, name, ClassName<T>());
}
template <class T = SceneObject>
T& Part(const Component& place, std::string_view name) {
    return Part<T>(place.object(), name);
}

// --- What others lie on. All give the rectangle back.

Rectangle& Card(Rectangle& place);
Rectangle& Modal(Rectangle& place);  // a card that asks something
Rectangle& Row(Rectangle& place);
Rectangle& Scrim(Rectangle& place);         // darkens the garden, and keeps fingers from it
Rectangle& SpeechBubble(Rectangle& place);  // 92 high, and as wide as the icons and texts in it
// An arrow at a spot of a bubble's or a tooltip's edge. For others a place in the middle of it.
void Arrow(Rectangle& bubble, Vec2 spot);

// A card with a title, a button that closes it, and rows that scroll.
struct Panel {
    Rectangle& card;
    Label& title;
    ::Button& close;
    Rectangle& rows;
};
Panel ListPanel(Rectangle& place, const Words& title);

// As large as its texts, up to a width of 720.
struct TooltipParts {
    Rectangle& card;
    Label& header;
    Label& text;
};
TooltipParts Tooltip(Rectangle& place);

// --- What only shows something. Sprites go by their names; an unknown one is an error in the log.

Label& Text(Rectangle& place, const Words& text, float size = kBody, Vec2 align = Spot::kLeft);
Label& DimText(Rectangle& place, const Words& text, float size = kSmall, Vec2 align = Spot::kLeft);
Label& InkedText(Rectangle& place, const Words& text, const Ink& ink, float size = kBody, Vec2 align = Spot::kLeft);
Image& Icon(Rectangle& place, std::string_view sprite, const Ink& tint = {});
// On a ground with round corners, or on a disc.
Image& Picture(Rectangle& place, std::string_view sprite, const Ink& ground = kCream);
Image& Disc(Rectangle& place, std::string_view sprite);
// What one has of something: 88 high.
Label& Pill(Rectangle& place, std::string_view sprite, const Words& text);
// It fills from the left; see Image::SetFill.
Image& Bar(Rectangle& place, const Color& color = kAmber);
// For a bar with a text on it. It is dimmed in the dark style, whose texts are light.
Image& BarUnderText(Rectangle& place, const Color& color = kAmber);
// 56 high, and as wide as its text.
Label& Badge(Rectangle& place, const Words& text, const Ink& ground = kSand, std::string_view icon = {});
Label& Count(Rectangle& place, const Words& text, const Ink& ground = kRed);  // 44 x 44
// Dashed, where there may be more some day.
Label& Empty(Rectangle& place, const Words& text);
// Lies over a row that the player can't use yet.
Label& LockedCover(Rectangle& place, const Words& reason);

// --- What players use. Each makes the sound of a tap by itself.

enum ButtonKind {
    kMain,
    kSecond,
    kWarning,
    kDone,
    kPrice,  // the main one with a price, which turns red while the button is not interactable
};
void DressButton(Widget& button, const Words& text, ButtonKind kind, std::string_view icon);
// Look::Button<HoldButton>(…) makes another kind of button that looks the same.
template <class T = ::Button>
T& Button(Rectangle& place, const Words& text, ButtonKind kind = kMain, std::string_view icon = {}) {
    T& button = place.Add<T>();
    DressButton(button, text, kind, icon);
    return button;
}
Label& LabelOf(const Widget& widget);
// Another text that lies on a widget. It asks for its colour whenever the widget looks different.
Label& TextOn(Widget& widget, Rectangle& place, const Words& text, std::function<Ink()> ink, float size = kSmall,
              Vec2 align = Spot::kCenter);

// Gives a button's text other colours than those of its kind. It asks whenever the button looks different, or the
// controller is updated.
StyleController& SetInkOf(::Button& button, std::function<Ink()> ink);

// 104 x 104, with "close", "tick", "onward" or "back" on it.
::Button& RoundButton(Rectangle& place, std::string_view strokes, ButtonKind kind = kSecond);
::Button& DiscButton(Rectangle& place, std::string_view icon);  // over the garden
// Tabs stand behind their card, which is added after them and covers their foot. Select the open one.
inline constexpr float kTabHeight = 116, kTabFoot = 44;
::Button& Tab(Rectangle& place, const Words& text, std::string_view icon);
// A field of the bottom bar. Select the open one.
::Button& MenuButton(Rectangle& place, const Words& text, std::string_view icon);
::Button& RowButton(Rectangle& place);  // a row that can be pressed
// One of several that lie below one another. Select the chosen one.
::Button& Option(Rectangle& place, const Words& text);

// 228 x 228. Selected, it is picked; not interactable, it can't be.
void DressCell(Widget& cell, std::string_view picture);
template <class T = ::Button>
T& Cell(Rectangle& place, std::string_view picture) {
    T& cell = place.Add<T>();
    DressCell(cell, picture);
    return cell;
}

Toggle& Switch(Rectangle& place);   // 148 x 84
Toggle& TickBox(Rectangle& place);  // 88 x 88
::Slider& Slider(Rectangle& place);
TextInput& Field(Rectangle& place, const Words& hint = "");
Dropdown& Choice(Rectangle& place);

}  // namespace Look
