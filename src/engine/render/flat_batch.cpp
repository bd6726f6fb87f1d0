/*
 * Collects flat shapes, letters and sprites as quads for a painter to draw. Everything goes
 * through `AddQuad`, which applies the batch's place, alpha and clip and drops what can't be seen;
 * the callers then fill in what is special to their kind. Place, alpha and clip count at the
 * moment of adding, so they have to be set first. Later quads belong over earlier ones, and a
 * frame is built up that way from several shapes.
 */
#include "engine/render/flat_batch.h"

#include <algorithm>
#include <cmath>

#include "engine/render/atlas.h"
#include "engine/render/sprite.h"

namespace {

// One counter serves all batches, so a number given to one is not given to another, and a changed
// version shows changed content.
uint64_t NextVersion() {
    static uint64_t last = 0;
    return ++last;
}

void SetPicture(FlatQuad& quad, const AtlasPicture& picture) {
    const AtlasPlace& place = picture.place;
    quad.kind = picture.is_field ? FlatQuad::kField : FlatQuad::kPicture;
    quad.page = uint8_t(place.page);
    quad.texels[0] = place.x;
    quad.texels[1] = place.y;
    quad.texels[2] = uint16_t(place.x + place.width);
    quad.texels[3] = uint16_t(place.y + place.height);
}

}  // namespace

FlatBatch::FlatBatch() : life_(std::make_shared<char>()) {}
FlatBatch::~FlatBatch() = default;

// Also puts back place, alpha and clip, so these must be set after it and not before.
void FlatBatch::Clear() {
    quads_.clear();
    version_ = NextVersion();
    place = Mat4(1);
    alpha = 1;
    EndClip();
}

void FlatBatch::SetClip(const Rect& rect, float corner) {
    clip_ = rect;
    clip_corner_ = corner;
}

// None when it can't be seen.
FlatQuad* FlatBatch::AddQuad(const Rect& rect, const Color& color, float margin) {
    const Vec2 middle = rect.Center(), half = rect.Size() * 0.5f;
    if (color.a * alpha <= 0 || half.x <= 0 || half.y <= 0)
        return nullptr;
    const Vec3 center = place * Vec4(middle, 0, 1);
    // These are half the sides after turning and scaling, so the middle plus or minus both gives
    // the corners.
    const Vec3 right = Vec3(place[0]) * half.x, up = Vec3(place[1]) * half.y;
    // The upright box around the turned quad, widened by the margin: 5 on a half width of 10 makes
    // it 1.5 times as wide. The clip is compared after `place`, so it is not in the coordinates of
    // `rect`.
    const Vec2 reach = Vec2(glm::abs(right) * (1 + margin / half.x) + glm::abs(up) * (1 + margin / half.y));
    if (Rect{Vec2(center) - reach, Vec2(center) + reach}.Overlap(clip_).IsEmpty())
        return nullptr;
    // Only now, since a quad that was dropped changes nothing.
    version_ = NextVersion();
    FlatQuad& quad = quads_.emplace_back();
    quad.center = center;
    quad.right = right;
    quad.up = up;
    quad.half = half;
    quad.clip = Vec4(clip_.Center(), clip_.Size() * 0.5f);
    quad.clip_corner = clip_corner_;
    // The foot has the same colour unless the caller sets another.
    quad.color = quad.foot_color = color.WithAlpha(color.a * alpha).Packed();
    quad.fill = 1;
    return &quad;
}

void FlatBatch::Add(const FlatShape& shape) {
    if (shape.fill.amount <= 0)
        return;
    // The blur is passed as the margin, so a shape just outside of the clip stays if its soft edge
    // may reach in.
    FlatQuad* quad = AddQuad(shape.rect, shape.color, shape.blur);
    if (!quad)
        return;
    // A corner can't be rounder than half the shorter side: 16 on a shape of 40 x 20 becomes 10.
    quad->corner = std::min({shape.corner, quad->half.x, quad->half.y});
    quad->line = shape.line;
    quad->dash = shape.dash;
    quad->blur = shape.blur;
    quad->rays = uint8_t(shape.rays);
    quad->fill = shape.fill.amount;
    quad->around = shape.fill.around;
    if (shape.foot)
        quad->foot_color = shape.foot->WithAlpha(shape.foot->a * alpha).Packed();
}

void FlatBatch::AddLetter(const AtlasPicture& letter, Vec2 foot, float size, const LetterLook& look) {
    // The box is in sizes of the text: with the foot at x = 100 and a size of 20, a left edge of
    // 0.1 stands at 102.
    FlatQuad* quad = AddQuad({foot + letter.box.min * size, foot + letter.box.max * size}, look.color);
    if (!quad)
        return;
    SetPicture(*quad, letter);
    quad->line = look.bolder;
    quad->blur = look.blur;
    if (quad->kind == FlatQuad::kPicture && look.silhouette)
        quad->kind = FlatQuad::kSilhouette;
}

void FlatBatch::Add(const Rect& rect, const Sprite& sprite, const Color& tint, Fill fill, bool silhouette) {
    if (const Frame* frame = sprite.frame()) {
        AddFrame(rect, *frame, tint, fill);
        return;
    }
    const AtlasPicture& picture = *sprite.Picture();
    if (!picture.place.width || fill.amount <= 0)
        return;
    const Vec2 room = rect.Size();
    const float proportion = sprite.Proportion();
    // The largest size with the sprite's proportion that fits into the room. A square sprite in
    // 200 x 100 becomes 100 x 100, with 50 free on either side.
    const Vec2 size(std::min(room.x, room.y * proportion), std::min(room.y, room.x / proportion));
    const Vec2 corner = rect.Center() - size * 0.5f;
    FlatQuad* quad = AddQuad({corner + picture.box.min * size, corner + picture.box.max * size}, tint);
    if (!quad)
        return;
    SetPicture(*quad, picture);
    if (quad->kind == FlatQuad::kPicture && silhouette)
        quad->kind = FlatQuad::kSilhouette;
    quad->fill = fill.amount;
    quad->around = fill.around;
    // On a mirrored batch the picture is turned back in its place, except for one that points
    // along.
    if (IsMirrored() && !sprite.PointsAlong())
        quad->right = -quad->right;
}

void FlatBatch::AddFrame(const Rect& rect, const Frame& frame, const Color& tint, Fill fill) {
    if (frame.shadow > 0) {
        // A little larger than the frame and lower: half as dark at the sides, and hardly there at the top.
        const float blur = frame.shadow_reach * 0.5f, larger = blur * 0.4f;
        // With a reach of 20, the blur is 10 and `larger` is 4: the shadow stands out by 4 at the
        // sides and 9 below, and ends 1 under the top.
        Add({.rect = {rect.min - Vec2(larger, larger + blur * 0.5f), rect.max + Vec2(larger, larger - blur * 0.5f)},
             .color = Color::Hex(0x4A3654, frame.shadow * tint.a),
             .corner = frame.corner + larger,
             .blur = blur});
    }
    if (frame.depth > 0)
        Add({.rect = {rect.min, rect.max - Vec2(0, frame.depth)}, .color = frame.edge * tint, .corner = frame.corner});
    // With a depth of 8 the front leaves 8 of the edge free below. Sunk by 3, it moves down as a
    // whole and leaves 5, while the edge stays where it is.
    const Rect front{rect.min + Vec2(0, frame.depth - frame.sunk), rect.max - Vec2(0, frame.sunk)};
    Add({.rect = front, .color = frame.color * tint, .corner = frame.corner, .rays = frame.rays, .fill = fill});
    if (frame.line_width > 0)
        Add({.rect = front,
             .color = frame.line * tint,
             .corner = frame.corner,
             .line = frame.line_width,
             .dash = frame.dash,
             .fill = fill});
    if (frame.shine > 0) {
        constexpr float kInset = 12, kHeight = 6;
        // The shine ends with the filled part: on a front 200 wide and half full, it runs from 12
        // to 88. When too little is filled, its width is negative and `AddQuad` drops it.
        const float right = front.min.x + front.Size().x * fill.amount - kInset;
        const Vec2 corner(front.min.x + kInset, front.max.y - 2 * kHeight);
        Add({.rect = {corner, {right, corner.y + kHeight}},
             .color = {1, 1, 1, frame.shine * tint.a},
             .corner = kHeight});
    }
}
