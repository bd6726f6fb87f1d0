// Small words that say what a bare picture or number is.
#pragma once

#include "scenes/kit/look.h"

namespace Captions {

// A second button with its name under its picture: 112 to 120 high, and from 150 wide.
Button& IconButton(Rectangle& place, const Look::Words& name, std::string_view icon);
// On one line. It is 36 high.
Label& Under(Rectangle& place, const Look::Words& text, Vec2 align = Spot::kLeft);
// Over a button's text, for as long as that is a bare number or sign. The button is 104 high or more.
void Over(Button& button, const Look::Words& text, std::function<bool()> is_bare);

}  // namespace Captions
