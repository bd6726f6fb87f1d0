// Pictures and plain shapes on a canvas.
#pragma once

#include "engine/canvas/graphic.h"
#include "engine/render/flat_batch.h"

class Sprite;

class Image : public Graphic {
public:
    // A picture keeps its proportions. A frame fills the rectangle, and its lower edge hangs out below. With none it is
    // a plain rectangle.
    const Sprite* sprite() const { return sprite_; }
    void SetSprite(const Sprite* sprite);

    // How much of it shows, from 0 to 1: from the left on, or around the middle from the top on.
    float fill() const { return fill_.amount; }
    void SetFill(float amount);
    bool fills_around() const { return fill_.around; }
    void SetFillsAround(bool around);
    // Nothing but its shape, in the image's colour: what the player hasn't found yet.
    bool silhouette() const { return silhouette_; }
    void SetSilhouette(bool silhouette);

    void Draw(FlatBatch& batch) const override { Draw(batch, sprite_); }

protected:
    void Draw(FlatBatch& batch, const Sprite* sprite) const;

private:
    const Sprite* sprite_ = nullptr;
    Fill fill_;
    bool silhouette_ = false;
};
