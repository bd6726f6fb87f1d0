// The desktop's clipboard.
#pragma once

#include <string>

namespace Clipboard {

void Put(const std::string& text);
// What the game put there last.
const std::string& Text();

}  // namespace Clipboard
