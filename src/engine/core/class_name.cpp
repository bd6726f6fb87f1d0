/*
 * Makes type names readable with the C++ ABI's demangler, or keeps the raw name if that fails.
 */
#include "engine/core/class_name.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <string_view>

std::string ClassName(const std::type_info& type) {
    int status = 0;
    // The demangler allocates with malloc, hence std::free.
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
    std::string_view shown = name ? name.get() : type.name();
    if (constexpr std::string_view kNowhere = "(anonymous namespace)::"; shown.starts_with(kNowhere))
        shown.remove_prefix(kNowhere.size());
    return std::string(shown);
}
