// What nearly every file uses, compiled once. Files still include what they need themselves.
//
// Whatever a header does in its own functions is compiled again in every file that includes it, used or not. So bodies
// belong into .cpp files, and headers that are heavy in that way don't belong here.
#pragma once

// Without these the library is spared its Bessel functions and the like, and numbers from wide texts.
#include <cstddef>
#undef _GLIBCXX_USE_STD_SPEC_FUNCS
#undef _GLIBCXX_USE_C99_WCHAR

#include <algorithm>
#include <array>
#include <cmath>
#include <coroutine>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <unordered_map>
#include <variant>
#include <vector>

#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>
