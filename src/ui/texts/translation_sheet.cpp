/*
 * Turns the text of a sheet into rows of cells, and one cell into what the player reads. Splitting
 * leaves quotes and escapes as they are, so a broken escape shows up only when its own cell is
 * read. ReadTranslationCell then works in a fixed order: stray backslashes, surrounding quotes,
 * doubled quotes, and escapes last.
 */
#include "ui/texts/translation_sheet.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/text.h"

namespace {

bool IsHex(char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f') || (c >= 'A' && c <= 'F');
}

// How many hex digits stand at the beginning, up to so many.
size_t CountHex(std::string_view text, size_t most) {
    size_t count = 0;
    while (count < most && count < text.size() && IsHex(text[count]))
        ++count;
    return count;
}

// What follows a backslash that is one.
bool IsEscape(std::string_view rest) {
    if (rest.empty())
        return false;
    switch (rest[0]) {
        case '\'':
        case '"':
        case '\\':
        // This is the null character, not the digit: a backslash before a typed 0 counts as stray.
        case '\0':
        case 'a':
        case 'b':
        case 'f':
        case 'n':
        case 'r':
        case 't':
        case 'v': return true;
        case 'u': return CountHex(rest.substr(1), 4) == 4;
        case 'U': return CountHex(rest.substr(1), 8) == 8;
        case 'x': return CountHex(rest.substr(1), 4) >= 1;
        default: return false;
    }
}

std::string WithoutStrayBackslashes(std::string_view cell) {
    std::string kept;
    for (size_t i = 0; i < cell.size(); ++i) {
        if (cell[i] == '\\' && !IsEscape(cell.substr(i + 1)))
            continue;
        kept += cell[i];
        // The escaped character is copied along, so the second of two backslashes isn't taken for
        // the start of another escape.
        if (cell[i] == '\\')
            kept += cell[++i];
    }
    return kept;
}

// Takes the escape off the text, which stands behind its backslash.
void AppendEscape(std::string& out, std::string_view& text) {
    if (text.empty())
        return;  // it stood before a quote at the end, which is gone
    char kind = text[0];
    text.remove_prefix(1);
    constexpr std::string_view kNames = "ntrfvab", kMeanings = "\n\t\r\f\v\a\b";
    // The two strings match by position: t is at index 1 in kNames, and the tab at index 1 in
    // kMeanings.
    if (size_t which = kNames.find(kind); which != std::string_view::npos) {
        out += kMeanings[which];
        return;
    }
    if (kind == 'u' || kind == 'x') {
        // Exactly this many digits are taken, and the rest stays text: \x41B gives "AB".
        size_t digits = kind == 'u' ? 4 : 2;
        if (CountHex(text, digits) < digits)
            throw std::runtime_error("Insufficient hexadecimal digits");
        AppendCharacter(out, char32_t(std::stoul(std::string(text.substr(0, digits)), nullptr, 16)));
        text.remove_prefix(digits);
        return;
    }
    if (kind == 'U')
        throw std::runtime_error("Unrecognized escape sequence \\U");
    // Quotes and the backslash stand for themselves.
    out += kind;
}

}  // namespace

std::vector<std::string> SplitAt(std::string_view text, std::string_view separator) {
    std::vector<std::string> parts;
    // The separator must not be empty, or the position would never advance. At the last part the
    // length runs past the end, and substr cuts it there.
    for (size_t at = 0;;) {
        size_t end = text.find(separator, at);
        parts.emplace_back(text.substr(at, end - at));
        if (end == std::string_view::npos)
            return parts;
        at = end + separator.size();
    }
}

TranslationSheet ReadTranslationSheet(const std::string& text) {
    std::string one_line;
    // Line breaks mean nothing here, since only the marker ends a row.
    for (size_t i = 0; i < text.size(); ++i)
        if (text[i] != '\n' && text.compare(i, 2, "\r\n") != 0)
            one_line += text[i];
    TranslationSheet sheet;
    // A text that ends with the marker yields one more row with a single empty cell:
    // "a,b,end_line" gives {a, b} and {""}.
    for (const std::string& row : SplitAt(one_line, kEndOfSheetRow)) {
        sheet.push_back(SplitAt(row, ","));
        // Only after the split, so that a restored comma doesn't start a new cell.
        for (std::string& cell : sheet.back())
            std::replace(cell.begin(), cell.end(), ';', ',');
    }
    return sheet;
}

std::string ReadTranslationCell(std::string_view cell) {
    std::string cleaned = WithoutStrayBackslashes(cell);
    constexpr const char* kAround = "\" \t";
    size_t first = cleaned.find_first_not_of(kAround);
    if (first == std::string::npos)
        return {};
    cleaned = cleaned.substr(first, cleaned.find_last_not_of(kAround) + 1 - first);
    // Moving past the quote that remains makes each pair one quote: four in a row become two.
    for (size_t at = 0; (at = cleaned.find("\"\"", at)) != std::string::npos; ++at)
        cleaned.erase(at, 1);

    std::string text;
    for (std::string_view rest = cleaned; !rest.empty();) {
        char next = rest[0];
        rest.remove_prefix(1);
        if (next == '\\')
            AppendEscape(text, rest);
        else
            text += next;
    }
    return text;
}
