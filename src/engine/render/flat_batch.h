// Flat things in the order in which they lie over each other: shapes with round corners, pictures, letters. All of a
// batch is drawn in one call. It stays as it is until it is cleared, so fill it again only when something has changed.
//
//     batch.Clear();
//     batch.place = …;                                     // where the own units of what follows lie
//     batch.Add({.rect = card, .color = kCard, .corner = 44});
//     batch.Add(icon, *Sprites::Find("icon_lumen"));
//     title.Draw(batch, room, {.color = kText});           // a RichText
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/vectors.h"

class Sprite;
struct AtlasPicture;
struct Frame;

// Shows only a part: from the left, or around the middle from the top on.
struct Fill {
    float amount = 1;
    bool around = false;
};

struct FlatShape {
    Rect rect;
    Color color;
    std::optional<Color> foot;  // it blends into this colour from top to bottom
    float corner = 0;           // its radius. A larger one than fits makes round ends
    float line = 0;             // draws only a line of this width, inside the edge
    float dash = 0;             // cuts it into dashes of about this length
    float blur = 0;             // fades out over so much on both sides of the edge
    int rays = 0;               // so many beams of light from the middle instead, which fade to the sides
    Fill fill;
};

struct LetterLook {
    Color color;
    float bolder = 0;         // how much wider its strokes are, in sizes
    float blur = 0;           // in sizes
    bool silhouette = false;  // also pictures show nothing but the colour
};

// One drawn rectangle.
struct FlatQuad {
    Vec3 center, right, up;  // from the middle to the sides
    Vec2 half;               // the same in own units, which all below count in
    float line, dash, blur, fill;
    Vec4 clip;  // middle and half size
    float clip_corner, corner;
    uint32_t color, foot_color;
    uint16_t texels[4];  // left, top, right, bottom
    enum Kind : uint8_t { kShape, kField, kPicture, kSilhouette } kind;
    uint8_t page, around, rays;
};

class FlatBatch {
public:
    FlatBatch();
    ~FlatBatch();
    FlatBatch(const FlatBatch&) = delete;

    void Clear();

    // These hold for what is added from then on.
    Mat4 place{1};
    float alpha = 1;
    // Then pictures and texts are turned back, so that they can be read.
    bool IsMirrored() const { return glm::determinant(glm::mat3(place)) < 0; }
    // Nothing shows outside of this, measured in the batch's space. Only for what lies flat in it.
    void SetClip(const Rect& rect, float corner = 0);
    void EndClip() { SetClip(kEverywhere); }

    void Add(const FlatShape& shape);
    // A picture keeps its proportions and stands in the middle; a frame fills the rectangle. A silhouette shows nothing
    // but the tint.
    void Add(const Rect& rect, const Sprite& sprite, const Color& tint = {}, Fill fill = {}, bool silhouette = false);

    // Its foot is where it stands on its line.
    void AddLetter(const AtlasPicture& letter, Vec2 foot, float size, const LetterLook& look);

    const std::vector<FlatQuad>& quads() const { return quads_; }
    // Never the same after a change, nor for two batches.
    uint64_t version() const { return version_; }
    const std::shared_ptr<const void>& life() const { return life_; }

private:
    FlatQuad* AddQuad(const Rect& rect, const Color& color, float margin = 0);
    void AddFrame(const Rect& rect, const Frame& frame, const Color& tint, Fill fill);

    static constexpr Rect kEverywhere{Vec2(-1e9f), Vec2(1e9f)};

    std::vector<FlatQuad> quads_;
    Rect clip_ = kEverywhere;
    float clip_corner_ = 0;
    uint64_t version_ = 0;
    std::shared_ptr<const void> life_;
};
