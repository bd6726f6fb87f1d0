/*
 * Writes log lines to the console and hands them to the listeners of Log::Written. Message,
 * Warning and Error only choose the level; Write does the work. Listeners get the text with its
 * tags, as only the console's copy goes through ForConsole.
 */
#include "engine/core/log.h"

#include <cstdio>

#include <unistd.h>

#include "engine/core/vectors.h"

namespace {

bool to_console = true;

// `<color=…>` and `<b>` become the console's own colours, or nothing where the output is a file.
std::string ForConsole(std::string_view text, bool colored) {
    std::string out;
    size_t at = 0;
    while (at < text.size()) {
        size_t open = text.find('<', at);
        size_t close = open == std::string_view::npos ? open : text.find('>', open);
        // No complete tag is left; the rest is appended behind the loop.
        if (close == std::string_view::npos)
            break;
        std::string_view tag = text.substr(open + 1, close - open - 1);
        out += text.substr(at, open - at);
        if (tag == "/color" || tag == "/b") {
            out += colored ? "\033[0m" : "";
        } else if (tag == "b") {
            out += colored ? "\033[1m" : "";
        } else if (tag.substr(0, 6) == "color=") {
            std::string_view name = tag.substr(6);
            if (name.size() > 1 && name.front() == '"')
                name = name.substr(1, name.size() - 2);
            // With a colour that can't be read the tag still vanishes, but nothing is coloured.
            if (Color color; Color::Parse(name, color)) {
                char code[32];
                std::snprintf(code, sizeof code, "\033[38;2;%d;%d;%dm", int(color.r * 255), int(color.g * 255),
                              int(color.b * 255));
                out += colored ? code : "";
            }
        } else {
            // Other text in angle brackets isn't a tag of ours and stays.
            out += text.substr(open, close + 1 - open);
        }
        at = close + 1;
    }
    out += text.substr(at);
    return out;
}

void Write(LogLevel level, std::string_view text, const Thing* about) {
    LogLine line{level, std::string(text), about ? about->name() : std::string()};
    if (to_console) {
        bool is_message = level == LogLevel::kMessage;
        FILE* out = is_message ? stdout : stderr;
        // Asked for the stream in use, since one of the two may go to a file while the other goes
        // to a terminal.
        std::string shown = ForConsole(text, isatty(fileno(out)));
        // An empty name is found in any text, so a line about nothing gets no empty brackets.
        if (!is_message && text.find(line.about) == std::string_view::npos)
            shown += " (" + line.about + ")";
        const char* mark = is_message ? "" : level == LogLevel::kWarning ? "warning: " : "error: ";
        std::fprintf(out, "%s%s\n", mark, shown.c_str());
        // Brings the line out at once, even if the game crashes right after it.
        std::fflush(out);
    }
    // Runs with the console switched off too, so listeners miss nothing.
    Log::Written().Run(line);
}

}  // namespace

void Log::Message(std::string_view text, const Thing* about) {
    Write(LogLevel::kMessage, text, about);
}
void Log::Warning(std::string_view text, const Thing* about) {
    Write(LogLevel::kWarning, text, about);
}
void Log::Error(std::string_view text, const Thing* about) {
    Write(LogLevel::kError, text, about);
}

Action<const LogLine&>& Log::Written() {
    // Made at the first call, so it is ready even for code that runs before main.
    static Action<const LogLine&> written;
    return written;
}

void Log::SetConsole(bool on) {
    to_console = on;
}
