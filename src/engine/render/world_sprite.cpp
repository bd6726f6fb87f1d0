/*
 * Enters a picture into the world's shared sprites: setters store a value and call Changed, Show
 * hands everything over.
 */
#include "engine/render/world_sprite.h"

void WorldSprite::SetSprite(const Sprite* sprite) {
    sprite_ = sprite;
    Changed();
}

void WorldSprite::SetSize(Vec2 size) {
    size_ = size;
    Changed();
}

void WorldSprite::SetColor(Color color) {
    color_ = color;
    Changed();
}

void WorldSprite::Show() {
    const Mat4& place = object().matrix();
    if (!sprite_ || color_.a <= 0) {
        member_.Leave();
        return;
    }
    // Half the diagonal bounds it at any turn: 3 by 4 at scale 2 gives 5.
    float scale = std::max(glm::length(Vec3(place[0])), glm::length(Vec3(place[1])));
    member_.Set(Visuals::World().sprites, {place, sprite_, size_, color_}, {place[3], scale * glm::length(size_) / 2},
                object().layer());
}

void WorldSprite::Hide() {
    member_.Leave();
}
