// The game's pictures by their names, for images and texts alike. content/sprites/ lists them: glyphs of the emoji
// font, PNG files, plain strokes, and frames. Besides, each model of the game has a picture under its own name.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/core/ref.h"
#include "engine/core/vectors.h"
#include "engine/render/atlas.h"
#include "engine/render/pixels.h"

class FieldList;

// A drawn card, button or bar. It fits every rectangle: corners, edges and lines keep their size.
struct Frame {
    Color color;
    float corner = 0;
    Color edge;       // the same shape, which peeps out below
    float depth = 0;  // by so much
    float sunk = 0;   // how far the front is pressed down onto it
    Color line;       // along the edge
    float line_width = 0;
    float dash = 0;    // cuts the line into dashes of this length
    float shine = 0;   // how bright the streak along a bar is
    float shadow = 0;  // how dark it is just below
    float shadow_reach = 45;
    int rays = 0;  // so many beams of light from the middle instead of all this
    void Fields(FieldList& field);
};

// Lines with round ends in a square, which counts from its lower left corner.
struct Strokes {
    float size = 0;
    float width = 0;
    std::vector<std::vector<Vec2>> lines;
    bool points_along = false;
    void Fields(FieldList& field);
};

struct Emoji {
    uint32_t glyph;
};

struct ModelPicture {
    std::string model;
};

class Sprite : public Thing {
public:
    using Look = std::variant<Emoji, std::shared_ptr<const Pixels>, Strokes, Frame, ModelPicture>;

    Sprite(std::string name, Look look);
    ~Sprite() override;
    const std::string& name() const override { return name_; }

    void SetLook(Look look);
    // None when it is no frame.
    const Frame* frame() const;
    // None when it is one. The box counts in parts of the room that the picture gets.
    const AtlasPicture* Picture() const;
    // An arrow in the direction of reading, or against it.
    bool PointsAlong() const;
    // Width divided by height; 1 for a frame.
    float Proportion() const;

private:
    std::string name_;
    Look look_;
    mutable std::optional<AtlasPicture> picture_;
    mutable AtlasPlace pixels_place_;
};

namespace Sprites {

// Upper and lower case don't matter. None when there is no such sprite.
Sprite* Find(std::string_view name);
// A picture that is painted or fetched while the game runs. It takes the place of one with the same name.
Sprite& Add(std::string_view name, Pixels picture);

}  // namespace Sprites
