// A picture in the world, in the plane of its object's right and up: turn the object by 90 degrees about x, and it lies
// on a tile.
#pragma once

#include "engine/render/sprite.h"
#include "engine/render/visual.h"
#include "engine/render/visuals.h"

class WorldSprite : public Visual {
public:
    // None shows nothing. Of a frame, 100 units of its corners and lines are one world unit.
    const Sprite* sprite() const { return sprite_; }
    void SetSprite(const Sprite* sprite);
    Vec2 size() const { return size_; }
    void SetSize(Vec2 size);
    Color color() const { return color_; }
    void SetColor(Color color);
    void SetAlpha(float alpha) { SetColor(color_.WithAlpha(alpha)); }

protected:
    void Show() override;
    void Hide() override;

private:
    const Sprite* sprite_ = nullptr;
    Vec2 size_{1.8f};
    Color color_;
    Crowd<PlacedSprite>::Member member_;
};
