// Small things that the game remembers on this machine, apart from the saves: an open drawer, a last choice.
#pragma once

#include <string>

// Kept at once, and safe from a crash in the middle. A key holds a number or a text.
namespace Preferences {

int GetInt(const std::string& key, int otherwise = 0);
std::string GetText(const std::string& key, const std::string& otherwise = {});
void Set(const std::string& key, int number);
void Set(const std::string& key, const std::string& text);
bool Has(const std::string& key);

}  // namespace Preferences
