#include "engine/core/enum_names.h"

#include <cctype>

std::vector<std::string_view> enum_names::Split(std::string_view spelled) {
    std::vector<std::string_view> names;
    size_t at = spelled.rfind("= {") + 3;
    for (int i = 0; i < kCount; ++i) {
        size_t end = spelled.find_first_of(",;", at);
        std::string_view value = spelled.substr(at, end - at);
        at = end + 2;
        if (value.back() == '}')
            value.remove_suffix(1);
        if (value.front() == '(') {
            names.emplace_back();
            continue;
        }
        value.remove_prefix(value.rfind(':') + 1);  // npos + 1 is 0
        if (value.size() > 1 && value[0] == 'k' && std::isupper(value[1]))
            value.remove_prefix(1);
        names.push_back(value);
    }
    return names;
}
