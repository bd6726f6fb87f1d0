// Links that leave the game: pages and letters, opened by the desktop.
#pragma once

#include <functional>
#include <string>

#include "engine/core/action.h"

namespace Links {

// Takes http, https and mailto alone. What fails is logged.
void Open(const std::string& link);
// Comes for each that the desktop can't open, perhaps some frames later.
Action<const std::string&>& Failed();

// Gets the links in place of the desktop; none gives them back to it.
void SetOpener(std::function<void(const std::string& link)> opener);

}  // namespace Links
