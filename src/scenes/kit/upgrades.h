// What levels and prices look like. As with Look, each function turns a rectangle that has its name and its place into
// one of them.
//
//     panel._combined_idle_button = Upgrades::Combined(card.New("Level").AlongBottom(Upgrades::CombinedHeight(2), 40),
//     2);
#pragma once

#include "economy/panels/experience_bars.h"
#include "economy/panels/price_label.h"
#include "economy/panels/upgrade_buttons.h"
#include "scenes/kit/look.h"

namespace Upgrades {

// One attribute: its value and what the next level adds, a bar, and the button "Upgrade" with the price.
inline constexpr float kSingleHeight = 324;
IdleButton& Single(Rectangle& place);
// The same as a wide row of a list, 165 high, with what the attribute does.
IdleButton& Line(Rectangle& place);

// A level: its bar, room for so many skills, and the buttons "Upgrade" and "Upgrade all" with their prices. It is
// a column as high as the rows that it shows.
constexpr float CombinedHeight(int rows) {
    return 208 + 92 * float(rows);
}
CombinedIdleButton& Combined(Rectangle& place, int rows);

// A word above a price: 136 high.
struct PriceButton {
    Button& button;
    Label& price;
};
PriceButton WordAndPrice(Rectangle& place, const Look::Words& word, Look::ButtonKind kind = Look::kMain);
// Lies over what can't be had yet, and says why. It sleeps at first.
SceneObject& Cover(Rectangle& place, Ref<Label>& reason);

CurrencyCostPairingUI& Price(Rectangle& place);  // 56 high, and as wide as it needs
XPSystemUIBar& Experience(Rectangle& place);     // 56 high

}  // namespace Upgrades
