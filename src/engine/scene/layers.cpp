/*
 * Keeps one table of 32 layer names, which Find searches before it reads the text as a number.
 */
#include "engine/scene/layers.h"

#include <array>
#include <charconv>

namespace {

std::array<std::string, 32>& Names() {
    static std::array<std::string, 32> names{"Default", "Hidden", "Interface"};
    return names;
}

}  // namespace

void Layers::SetName(Layer layer, std::string name) {
    Names()[layer] = std::move(name);
}

const std::string& Layers::Name(Layer layer) {
    return Names()[layer];
}

bool Layers::Find(std::string_view name, Layer& layer) {
    for (Layer i = 0; i < 32; ++i)
        if (!name.empty() && Names()[i] == name) {
            layer = i;
            return true;
        }
    int number = -1;
    auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    // The whole text must be a number from 0 to 31: "7" passes, "7a", "32" and "" fail and leave
    // layer untouched.
    if (error != std::errc() || end != name.data() + name.size() || number < 0 || number > 31)
        return false;
    layer = Layer(number);
    return true;
}
