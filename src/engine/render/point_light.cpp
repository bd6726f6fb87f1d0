/*
 * Shows one flat glow on the ground, made anew from range, colour and strength whenever Show runs.
 */
#include "engine/render/point_light.h"

namespace {

constexpr float kHeight = 0.13f;  // just above the tiles

}  // namespace

void PointLight::SetRange(float range) {
    range_ = range;
    Changed();
}

void PointLight::SetStrength(float strength) {
    strength_ = strength;
    Changed();
}

void PointLight::SetColor(Color color) {
    color_ = color;
    Changed();
}

void PointLight::Show() {
    // The last column of the matrix is the object's place; its height is dropped, so a high lamp
    // still lights the tiles.
    Vec3 place = object().matrix()[3];
    Glow glow{.center = {place.x, kHeight, place.z},
              .radius = range_,
              .color = color_.WithAlpha(color_.a * strength_).Packed(),
              .lies_flat = 255};
    member_.Set(Visuals::World().glows, glow, glow.Around(), object().layer());
}

void PointLight::Hide() {
    member_.Leave();
}
