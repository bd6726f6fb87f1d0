/*
 * Builds tweens by handing Value a target, a way to read it, a way to write it, the end and the
 * duration. The one- and two-number forms of Set widen their end to four numbers and pass it to
 * the last one.
 */
#include "engine/render/world_tweens.h"

NewTween Tweens::Alpha(WorldSprite& sprite, float end, double seconds) {
    return Value(
        sprite, [](WorldSprite& sprite) { return sprite.color().a; }, &WorldSprite::SetAlpha, end, seconds);
}

NewTween Tweens::Tint(WorldSprite& sprite, const Color& end, double seconds) {
    return Value(sprite, &WorldSprite::color, &WorldSprite::SetColor, end, seconds);
}

NewTween Tweens::Tint(Material& material, const Color& end, double seconds) {
    return Value(material, &Material::color, &Material::SetColor, end, seconds);
}

NewTween Tweens::Set(Material& material, MaterialValue value, float end, double seconds) {
    return Set(material, value, Vec4(end, 0, 0, 0), seconds);  // a material takes as many as the value has
}

NewTween Tweens::Set(Material& material, MaterialValue value, Vec2 end, double seconds) {
    return Set(material, value, Vec4(end, 0, 0), seconds);
}

NewTween Tweens::Set(Material& material, MaterialValue value, Vec4 end, double seconds) {
    // Both functions keep their own copy of value, since the tween uses them after this call has
    // returned.
    auto get = [value](Material& material) { return material.GetVector(value); };
    auto set = [value](Material& material, Vec4 numbers) { material.Set(value, numbers); };
    return Value(material, get, set, end, seconds);
}

NewTween Tweens::StartColor(LineRenderer& line, const Color& end, double seconds) {
    // SetColors takes both ends at once, so the other one is read anew at each step. StartColor
    // and EndColor can therefore run together on one line.
    auto set = [](LineRenderer& line, const Color& color) { line.SetColors(color, line.end_color()); };
    return Value(line, &LineRenderer::start_color, set, end, seconds);
}

NewTween Tweens::EndColor(LineRenderer& line, const Color& end, double seconds) {
    auto set = [](LineRenderer& line, const Color& color) { line.SetColors(line.start_color(), color); };
    return Value(line, &LineRenderer::end_color, set, end, seconds);
}

NewTween Tweens::HalfHeight(Camera& camera, float end, double seconds) {
    return Value(camera, &Camera::half_height, end, seconds);
}
