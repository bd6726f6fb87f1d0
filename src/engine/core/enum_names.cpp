/*
 * Cuts the compiler's spelling of 64 enum values into a list in which the index is the value, with
 * an empty name where no enumerator exists.
 */
#include "engine/core/enum_names.h"

#include <cctype>

std::vector<std::string_view> enum_names::Split(std::string_view spelled) {
    std::vector<std::string_view> names;
    size_t at = spelled.find("values = ") + 10;  // behind "{" for g++, "<" for clang
    for (int i = 0; i < kCount; ++i) {
        size_t end = spelled.find_first_of(",;]", at);
        std::string_view value = spelled.substr(at, end - at);
        // Steps over the comma and the blank behind it.
        at = end + 2;
        if (value.back() == '}' || value.back() == '>')
            value.remove_suffix(1);
        value.remove_prefix(value.find_last_of(":)") + 1);  // npos + 1 is 0
        // A number without an enumerator is spelled as a cast, "(Kind)2", of which "2" is left
        // here.
        if (std::isdigit(value[0])) {
            names.emplace_back();
            continue;
        }
        if (value.size() > 1 && value[0] == 'k' && std::isupper(value[1]))
            value.remove_prefix(1);
        names.push_back(value);
    }
    return names;
}
