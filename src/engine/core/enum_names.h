// The names of an enumeration's values, as they stand in the code: EnumName(Ease::kOutQuad) is "OutQuad".
#pragma once

#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace enum_names {

inline constexpr int kCount = 64;

// The compiler itself spells out the values: "… {Kind::A, Kind::B, (Kind)2, …}".
template <class E, E... values>
constexpr std::string_view Spelled() {
    return __PRETTY_FUNCTION__;
}
template <class E, int... numbers>
constexpr std::string_view Spelled(std::integer_sequence<int, numbers...>) {
    return Spelled<E, E(numbers)...>();
}
std::vector<std::string_view> Split(std::string_view spelled);

}  // namespace enum_names

// By value, from 0 to 63; empty for a number that has no name.
template <class E>
const std::vector<std::string_view>& EnumNames() {
    static_assert(std::is_enum_v<E>);
    static const auto names =
        enum_names::Split(enum_names::Spelled<E>(std::make_integer_sequence<int, enum_names::kCount>()));
    return names;
}

template <class E>
std::string_view EnumName(E value) {
    auto number = size_t(value);
    return number < EnumNames<E>().size() ? EnumNames<E>()[number] : std::string_view();
}
