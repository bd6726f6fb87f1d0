/*
 * Keeps a graphic's colour and reports only real changes to its rectangle.
 */
#include "engine/canvas/graphic.h"

void Graphic::SetColor(const Color& color) {
    if (color == color_)
        return;
    color_ = color;
    rectangle().Changed();
}
