/*
 * Holds what an image looks like, tells its rectangle of changes, and hands the batch one shape or
 * picture when drawn.
 */
#include "engine/canvas/image.h"

#include <algorithm>

#include "engine/render/sprite.h"

void Image::SetSprite(const Sprite* sprite) {
    if (sprite == sprite_)
        return;
    sprite_ = sprite;
    rectangle().Changed();
}

void Image::SetFill(float amount) {
    // So 1.5 becomes 1 and -0.2 becomes 0.
    amount = amount > 0 ? std::min(amount, 1.f) : 0;  // also for 0 of 0, which is no number
    if (amount == fill_.amount)
        return;
    fill_.amount = amount;
    rectangle().Changed();
}

void Image::SetFillsAround(bool around) {
    fill_.around = around;
    rectangle().Changed();
}

void Image::SetSilhouette(bool silhouette) {
    silhouette_ = silhouette;
    rectangle().Changed();
}

void Image::Draw(FlatBatch& batch, const Sprite* sprite) const {
    Rect rect = rectangle().rect();
    if (!sprite) {
        batch.Add({.rect = rect, .color = color(), .fill = fill_});
        return;
    }
    // The lower edge is min.y, as y grows upwards: from 0 to 100 with a depth of 8, it is drawn
    // from -8.
    if (const Frame* frame = sprite->frame())
        rect.min.y -= frame->depth;
    batch.Add(rect, *sprite, color(), fill_, silhouette_);
}
