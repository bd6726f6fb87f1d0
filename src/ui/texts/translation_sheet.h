// The translation sheet: one row a text, one column a language. Each row ends with ",end_line"; within a text, ";"
// stands for a comma.
#pragma once

#include <string>
#include <string_view>
#include <vector>

using TranslationSheet = std::vector<std::vector<std::string>>;

inline constexpr std::string_view kEndOfSheetRow = ",end_line";

// Also the empty parts, and so at least one.
std::vector<std::string> SplitAt(std::string_view text, std::string_view separator);

TranslationSheet ReadTranslationSheet(const std::string& text);

// A cell as the player reads it: without stray backslashes and quotes around it, with its escapes carried out. Throws
// when an escape can't be.
std::string ReadTranslationCell(std::string_view cell);
