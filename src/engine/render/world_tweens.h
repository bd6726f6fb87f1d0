// Tweens of what the world's renderer shows.
#pragma once

#include "engine/render/camera.h"
#include "engine/render/line_renderer.h"
#include "engine/render/material.h"
#include "engine/render/world_sprite.h"
#include "engine/scene/tween.h"

namespace Tweens {

NewTween Alpha(WorldSprite& sprite, float end, double seconds);
NewTween Tint(WorldSprite& sprite, const Color& end, double seconds);

// All that share the material follow: give a model its own first.
//     Tweens::Tint(renderer.own_material(), kBlink, 0.5)
NewTween Tint(Material& material, const Color& end, double seconds);
// One, two or four numbers.
//     Tweens::Set(material, "_bend_strength", 0.1f, 2)
NewTween Set(Material& material, MaterialValue value, float end, double seconds);
NewTween Set(Material& material, MaterialValue value, Vec2 end, double seconds);
NewTween Set(Material& material, MaterialValue value, Vec4 end, double seconds);

NewTween StartColor(LineRenderer& line, const Color& end, double seconds);
NewTween EndColor(LineRenderer& line, const Color& end, double seconds);

NewTween HalfHeight(Camera& camera, float end, double seconds);

}  // namespace Tweens
