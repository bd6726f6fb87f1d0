/*
 * Takes UTF-8 apart and puts it together, and builds lengths, UTF-16, case changes, number reading
 * and form encoding around that. Decoding goes through TakeCharacter, which shortens the view it
 * is given by at least one byte even where the bytes are broken, so loops that run until the text
 * is empty do end. Encoding goes through AppendCharacter. The ParseNumber overloads share one
 * template, and the case changes share one fixed locale.
 */
#include "engine/core/text.h"

#include <locale.h>
#include <unicode/ucol.h>
#include <algorithm>
#include <bit>
#include <charconv>
#include <cwctype>
#include <map>

namespace {

constexpr char32_t kUnreadable = 0xFFFD;

// The same letters on every machine, whatever its language.
locale_t Letters() {
    static locale_t letters = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return letters;
}
char32_t Lower(char32_t character) {
    return char32_t(towlower_l(wint_t(character), Letters()));
}

// Commas must stand where the game would put them: "1,5" is no number, rather than 15.
bool TakeSeparatorsOut(std::string& digits, std::string_view whole) {
    for (size_t i = 0; i < whole.size(); ++i) {
        // Counted from the right, every fourth place is a comma: in "1,234" four characters are
        // left at the comma. "1234,567" fails at its first character, where eight are left.
        bool wants_comma = (whole.size() - i) % 4 == 0;
        if (wants_comma != (whole[i] == ',') || (wants_comma && i == 0))
            return false;
        if (!wants_comma)
            digits += whole[i];
    }
    return true;
}

template <class Number>
bool Parse(std::string_view text, Number& number) {
    constexpr std::string_view kSpaces = " \t\r\n";
    // In a text of nothing but spaces the search gives npos, and the smaller size then removes all
    // of it. The next line copes as well, since npos + 1 is 0.
    text.remove_prefix(std::min(text.find_first_not_of(kSpaces), text.size()));
    text = text.substr(0, text.find_last_not_of(kSpaces) + 1);
    std::string digits;
    if (!text.empty() && (text[0] == '-' || text[0] == '+')) {
        // from_chars reads a minus but no plus, so a plus is left out.
        digits = text[0] == '-' ? "-" : "";
        text.remove_prefix(1);
    }
    // Only one sign is taken off, so "+-5" ends here.
    if (text.empty() || (!IsDigit(text[0]) && text[0] != '.'))  // also "inf" and "nan"
        return false;
    if (text.find(',') != text.npos) {
        // Only the part before the point is checked for commas. One after the point stays in the
        // digits and stops from_chars early, so "1.5,6" is refused.
        std::string_view whole = text.substr(0, text.find('.'));
        if (!TakeSeparatorsOut(digits, whole))
            return false;
        text.remove_prefix(whole.size());
    }
    digits += text;
    const char* end = digits.data() + digits.size();
    Number read;
    auto [stopped, error] = std::from_chars(digits.data(), end, read);
    // Also refuses what the type can't hold, and "1.5" for an int, where reading stops at the
    // point.
    if (error != std::errc() || stopped != end)
        return false;
    number = read;
    return true;
}

}  // namespace

char32_t TakeCharacter(std::string_view& text) {
    constexpr char32_t kSmallest[] = {0, 0, 0x80, 0x800, 0x10000};  // by the number of bytes
    uint8_t first = uint8_t(text[0]);
    int ones = std::countl_one(first);  // none for a single byte, else the number of bytes
    size_t length = ones == 0 ? 1 : size_t(ones);
    bool is_sound = ones != 1 && ones <= 4 && length <= text.size();
    // Keeps the bits behind the leading ones: 0xC3 has two, so the mask is 0x1F and 3 is left.
    // With 0xA9 after it, 3 << 6 | 0x29 gives 0xE9, an "é".
    char32_t character = first & (0x7F >> ones);
    for (size_t i = 1; is_sound && i < length; ++i) {
        is_sound = (text[i] & 0xC0) == 0x80;
        character = character << 6 | (text[i] & 0x3F);
    }
    // is_sound comes first, as length may lie beyond the table when it is false. A character too
    // small for its length was written with more bytes than it needs, such as 0xC0 0x80 for zero.
    // Only one byte is dropped, so the next call can start at a sound character right behind it.
    // Halves of pairs are let through, since ToUtf8 writes them.
    if (!is_sound || character < kSmallest[length] || character > 0x10FFFF) {
        text.remove_prefix(1);
        return kUnreadable;
    }
    text.remove_prefix(length);
    return character;
}

void AppendCharacter(std::string& text, char32_t character) {
    if (character < 0x80) {
        text += char(character);
        return;
    }
    int more = character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    // The low byte of the shifted 0x7F80 holds the leading ones: 0xC0 for one more byte, 0xE0 for
    // two, 0xF0 for three.
    text += char(0x7F80 >> more | character >> 6 * more);
    while (more-- > 0)
        text += char(0x80 | (character >> 6 * more & 0x3F));
}

size_t TextLength(std::string_view text) {
    size_t length = 0;
    while (!text.empty())
        length += TakeCharacter(text) < 0x10000 ? 1 : 2;
    return length;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    units.reserve(text.size());
    while (!text.empty()) {
        char32_t character = TakeCharacter(text);
        if (character >= 0x10000) {
            // 0xD7C0 is 0xD800 - (0x10000 >> 10), so the offset of 0x10000 goes in the same step:
            // U+1F600 becomes 0xD83D and 0xDE00.
            units += char16_t(0xD7C0 + (character >> 10));
            character = 0xDC00 | (character & 0x3FF);
        }
        units += char16_t(character);
    }
    return units;
}

std::string ToUtf8(std::u16string_view units) {
    std::string text;
    text.reserve(units.size());
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t character = units[i];
        // Only a high half with a low half right behind it is joined. Any other half is written by
        // itself, in three bytes.
        bool is_pair = (character & 0xFC00) == 0xD800 && i + 1 < units.size() && (units[i + 1] & 0xFC00) == 0xDC00;
        if (is_pair)
            character = 0x10000 + ((character & 0x3FF) << 10 | (units[++i] & 0x3FF));
        AppendCharacter(text, character);
    }
    return text;
}

std::string ToLower(std::string_view text) {
    std::string lower;
    while (!text.empty())
        AppendCharacter(lower, Lower(TakeCharacter(text)));
    return lower;
}

std::string ToUpper(std::string_view text) {
    std::string upper;
    while (!text.empty())
        AppendCharacter(upper, char32_t(towupper_l(wint_t(TakeCharacter(text)), Letters())));
    return upper;
}

int CompareForPlayers(std::string_view a, std::string_view b, const std::string& language) {
    static std::map<std::string, icu::LocalUCollatorPointer> orders;  // each is opened when it is first needed
    UErrorCode error = U_ZERO_ERROR;
    icu::LocalUCollatorPointer& order = orders[language];
    if (order.isNull())
        order.adoptInstead(ucol_open(language.c_str(), &error));
    const int result = ucol_strcollUTF8(order.getAlias(), a.data(), int(a.size()), b.data(), int(b.size()), &error);
    // If ICU reports an error, the order of the bytes decides.
    return U_SUCCESS(error) ? result : a.compare(b);
}

bool ParseNumber(std::string_view text, int& number) {
    return Parse(text, number);
}
bool ParseNumber(std::string_view text, int64_t& number) {
    return Parse(text, number);
}
bool ParseNumber(std::string_view text, float& number) {
    return Parse(text, number);
}
bool ParseNumber(std::string_view text, double& number) {
    return Parse(text, number);
}

std::string FormEncode(std::string_view text) {
    std::string encoded;
    for (char c : text) {
        bool is_plain = IsDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' || c == '_' ||
                        c == '.' || c == '*';
        if (is_plain) {
            encoded += c;
        } else if (c == ' ') {
            encoded += '+';
        } else {
            encoded += '%';
            // Without the cast, a byte from 0x80 up could be a negative index where char is
            // signed.
            encoded += "0123456789ABCDEF"[uint8_t(c) >> 4];
            encoded += "0123456789ABCDEF"[uint8_t(c) & 15];
        }
    }
    return encoded;
}
