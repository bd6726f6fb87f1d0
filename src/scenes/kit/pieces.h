// Small pieces of screens that look like the game and know what they do. As with Look, each function turns a rectangle,
// which has its name and its place already, into one of them; it is for scenes and templates that are being built.
//
//     Rectangle& card = Look::Card(screen.New("Tree").AlongBottom(400, 28));
//     CanvasGroupController& panel = Pieces::Panel(card);
//     _water = Pieces::Progress(card.New("Water").AlongTop(28, 48));
//     Pieces::Raise(Look::Button(card.New("Move").At(Spot::kBottom, {390, 120}, {0, 48}), "Move"), start_moving);
#pragma once

#include <string>
#include <string_view>

#include "scenes/kit/look.h"
#include "ui/panels/panels.h"

class BasicButton;
class BasicOneButtonMenu;
class ChatBubble;
class FillBar;
class FillImageUI;
class FilledUnfilledImage;
class GameEventButton;
class ImageTextPairingButton;
class InfoButtonLocal;
class LabelDropdownPanel;
class LoadingEllipses;
class NotificationDot;
class OptionButton;
class SlicedFillImageUI;
class StatDisplayPanel;
class StringOptions;
class Timer;
class TimerIcon;

namespace Pieces {

// All of the window. For languages that are written from right to left it is turned around.
Rectangle& Screen(std::string name, SceneObject& scene, int order = 0);

// Fades in and out, and is hidden at first. There are panels that do more.
template <class T = CanvasGroupController>
T& Panel(Rectangle& place) {
    place.Add<CanvasGroup>().SetAlpha(0);
    return place.Add<T>();
}

// --- What shows how much there is

// 28 high. Amber, and green when it is full.
FillBar& Progress(Rectangle& place);
SlicedFillImageUI& Amount(Rectangle& place);  // 56 high, with its numbers
// A ring around a picture.
FillImageUI& Gauge(Rectangle& place, std::string_view sprite);
FilledUnfilledImage& Mark(Rectangle& place, std::string_view sprite);

// --- Buttons

GameEventButton& Raise(Button& button, GameEvent* game_event);
// Two lines, say a name and a price: 136 high.
BasicButton& TwoLines(Rectangle& place);
// A picture with a text, as wide as they are, and 56 high.
ImageTextPairingButton& Pairing(Rectangle& place);
// For a second button on a row, which has the same colour. The line is "disc_line" or "field_line".
void AddRim(Widget& button, std::string_view line);
// "?", with a tooltip that a tap closes again. 104 x 104
InfoButtonLocal& Info(Rectangle& place);
// A name and a number: 104 high. The explanation shows while a finger is on it.
StatDisplayPanel& Stat(Rectangle& place, std::string_view explanation);
// How a list is sorted, and in which direction. The panel around it keeps the choice. 112 high
OptionButton& Options(Rectangle& place, CanvasGroupController& panel);
// A button that opens a small card above itself.
BasicOneButtonMenu& ButtonMenu(Rectangle& place, std::string_view text, std::string_view icon = {});

// --- Signs

NotificationDot& Dot(Rectangle& button);  // in the upper right corner
LoadingEllipses& Loading(Rectangle& place);
Timer& Countdown(Rectangle& place);  // a ring
TimerIcon& Clock(Rectangle& place);
ChatBubble& SpeechBubble(Rectangle& place);  // 92 high

// --- Rows of settings: a name, perhaps with a picture, and what sets the value

// Gives the place for whatever else.
Rectangle& Setting(Rectangle& rows, const Look::Words& name, std::string_view icon = {});
// Leads to more. The value is only shown.
Button& Link(Rectangle& rows, const Look::Words& name, const Look::Words& value = "", std::string_view icon = {});
Toggle& Switch(Rectangle& rows, const Look::Words& name, SharedBool* value, bool invert = false,
               std::string_view icon = {});
Slider& Number(Rectangle& rows, const Look::Words& name, SharedInt* value, int lowest, int highest);
// Load it when its panel opens.
LabelDropdownPanel& Choice(Rectangle& rows, const Look::Words& name, StringOptions* options, SharedString* key,
                           std::string_view icon = {});

}  // namespace Pieces
