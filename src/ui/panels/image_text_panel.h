// A row with a picture and a text, for lists that explain something.
#pragma once

#include "engine/canvas/image.h"
#include "engine/canvas/label.h"

class ImageTextPanel : public Component {
public:
    Ref<Image> _image;
    Ref<Label> _text;
    NEEDS(_image, _text);

    void Setup(const Sprite* sprite, std::string_view text, bool is_right_to_left);
};
