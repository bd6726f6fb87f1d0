// Texts are UTF-8 in std::string. Plain `<` sorts them by their characters, as names are sorted.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

// The length that the game's rules mean: in 16-bit units, two for an emoji.
size_t TextLength(std::string_view text);
// Any 16-bit units survive the way to UTF-8 and back, also halves of pairs and zeros.
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view units);

// Takes the first character off a text that isn't empty. A byte that belongs to none gives U+FFFD.
char32_t TakeCharacter(std::string_view& text);
void AppendCharacter(std::string& text, char32_t character);

inline constexpr bool IsDigit(char32_t character) {
    return character >= '0' && character <= '9';
}
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
// For lists that players read, in the order of a language such as "fr": "apple", "Apple", "Écrin", "Fiole". Below 0
// when `a` comes first, above 0 when `b` does.
int CompareForPlayers(std::string_view a, std::string_view b, const std::string& language);

// Reads the whole text or nothing: "12", "-0.5", "1,234,567", with spaces around. False leaves the number as it was.
bool ParseNumber(std::string_view text, int& number);
bool ParseNumber(std::string_view text, int64_t& number);
bool ParseNumber(std::string_view text, float& number);
bool ParseNumber(std::string_view text, double& number);

// As web forms send it: "a b&c" becomes "a+b%26c".
std::string FormEncode(std::string_view text);
