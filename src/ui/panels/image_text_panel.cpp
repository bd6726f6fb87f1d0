/*
 * Fills the picture and the label of one row together.
 */
#include "ui/panels/image_text_panel.h"

void ImageTextPanel::Setup(const Sprite* sprite, std::string_view text, bool is_right_to_left) {
    _image->SetSprite(sprite);
    _text->SetText(text, is_right_to_left);
}
