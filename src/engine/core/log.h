// The game's log: lines on the console, which tests can read too.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/action.h"

enum class LogLevel { kMessage, kWarning, kError };

struct LogLine {
    LogLevel level;
    std::string text;
    std::string about;  // the name of the thing it is about, or empty
};

namespace Log {

// `<color=…>` and `<b>` tags in a text colour the console.
void Message(std::string_view text, const Thing* about = nullptr);
void Warning(std::string_view text, const Thing* about = nullptr);
void Error(std::string_view text, const Thing* about = nullptr);

// Every line, as it is written.
Action<const LogLine&>& Written();
// Whether lines also go to the console. On by default.
void SetConsole(bool on);

}  // namespace Log
