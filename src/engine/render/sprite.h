// The game's pictures by their names, for images and texts alike. Their list stands in content/sprites.json.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/core/ref.h"

class Sprite : public Thing {
public:
    Sprite(std::string name, uint32_t emoji) : name_(std::move(name)), emoji_(emoji) {}
    const std::string& name() const override { return name_; }

    // The room it takes in a line, where it is as high as the text. In sizes of that text.
    float WidthInText() const;

private:
    std::string name_;
    uint32_t emoji_;
};

namespace Sprites {

// Upper and lower case don't matter. None, and a line in the log, when there is no such sprite.
Sprite* Find(std::string_view name);

}  // namespace Sprites
