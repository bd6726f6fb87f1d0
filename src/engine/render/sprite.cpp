/*
 * Reads the sprite files into one list by name and turns a look into an atlas picture when it is
 * first asked for. Sprites::Find and Sprites::Add go through List, which loads the folder on first
 * use; Sprite::Picture then makes the picture and keeps it until SetLook drops it. Frames have no
 * picture and are reached through Sprite::frame. The list is a std::map, so a sprite keeps its
 * address while others are added.
 */
#include "engine/render/sprite.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>

#include <hb.h>

#include "engine/core/content.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/data/json.h"
#include "engine/render/distance_field.h"
#include "engine/render/drawing.h"
#include "engine/render/font.h"
#include "engine/render/models.h"

NAMED_THINGS(Sprite, Sprites::Find);

void Frame::Fields(FieldList& field) {
    field("color", color);
    field("corner", corner);
    field("edge", edge);
    field("depth", depth);
    field("sunk", sunk);
    field("line", line);
    field("line_width", line_width);
    field("dash", dash);
    field("shine", shine);
    field("shadow", shadow);
    field("shadow_reach", shadow_reach);
    field("rays", rays);
}

void Strokes::Fields(FieldList& field) {
    field("size", size);
    field("width", width);
    field("lines", lines);
    field("points_along", points_along);
}

namespace {

constexpr float kEmojiMargin = 0.06f;  // what a glyph leaves free around its picture, which is to fill its room

struct SpriteFile {
    OrderedMap<std::string, std::string> emoji, pictures;
    OrderedMap<std::string, Strokes> strokes;
    OrderedMap<std::string, Frame> frames;
    void Fields(FieldList& field) {
        field("emoji", emoji);
        field("pictures", pictures);
        field("strokes", strokes);
        field("frames", frames);
    }
};

// Several characters can make one picture.
Emoji ReadEmoji(const std::string& text) {
    hb_font_t* font = Fonts::Emoji().shaper();
    if (!font)
        return {0};
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, int(text.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    // After shaping, codepoint holds the font's glyph index, not a character. Just the first glyph
    // is taken, so characters that the font doesn't join lose the rest.
    Emoji emoji{count ? glyphs[0].codepoint : 0};
    hb_buffer_destroy(buffer);
    return emoji;
}

using SpriteList = std::map<std::string, Sprite>;

void ReadSprites(const std::filesystem::path& file, SpriteList& sprites) {
    auto complain = [&](const std::string& what) { Log::Error("sprites/" + file.filename().string() + ": " + what); };
    SpriteFile entries;
    for (const std::string& what : Json::ReadFile(file, entries))
        complain(what);
    auto add = [&](const std::string& name, Sprite::Look look) {
        // The key is in lower case, while the sprite keeps its name as written. The first of two
        // equal names wins: within a file emoji come before pictures, strokes and frames; between
        // files it depends on the folder's order, which the standard leaves open.
        if (!sprites.try_emplace(ToLower(name), name, std::move(look)).second)
            complain("there is a sprite called \"" + name + "\" already");
    };
    for (auto& [name, emoji] : entries.emoji)
        add(name, ReadEmoji(emoji));
    for (auto& [name, path] : entries.pictures) {
        // One clear pixel stands in when the file can't be loaded, so the sprite still exists.
        Pixels picture(1, 1);
        try {
            picture = Pixels::Load(ContentFolder() + path);
        } catch (const std::exception& error) {
            complain("pictures." + name + ": " + error.what() + ". It must be a PNG file");
        }
        add(name, std::make_shared<Pixels>(std::move(picture)));
    }
    for (auto& [name, strokes] : entries.strokes)
        add(name, strokes);
    for (auto& [name, frame] : entries.frames)
        add(name, frame);
}

SpriteList Load() {
    SpriteList sprites;
    std::error_code no_folder;  // then each sprite is missed where it is asked for
    for (const auto& entry : std::filesystem::directory_iterator(ContentFolder() + "sprites", no_folder))
        ReadSprites(entry.path(), sprites);
    return sprites;
}

SpriteList& List() {
    static SpriteList list = Load();
    return list;
}

std::vector<uint8_t> DrawStrokes(const Strokes& strokes, int size) {
    // Texels for each unit of the strokes, with kReach left free on every side: 64 texels between
    // the margins and a size of 32 make 2.
    const float unit = (float(size) - 2 * Atlas::kReach) / strokes.size;
    // The field must reach half a stroke farther, because its distances start at the middle of the
    // line and are moved to the stroke's edge below.
    const float half_width = strokes.width * 0.5f * unit, reach = Atlas::kReach + half_width;
    std::vector<Edge> lines;  // there and back, so that nothing lies inside
    for (const auto& line : strokes.lines)
        for (size_t i = 0; i + 1 < line.size(); ++i) {
            const Vec2 from = line[i] * unit + float(Atlas::kReach), to = line[i + 1] * unit + float(Atlas::kReach);
            lines.push_back({from, to});
            lines.push_back({to, from});
        }
    std::vector<uint8_t> field = DrawField(lines, size, size, reach);
    for (uint8_t& texel : field) {
        // 128 stands for the middle of the line and lower values for more distance. Taken from
        // half the width, this is 0 on the stroke's edge, which becomes 128 in the new field.
        const float inside = half_width - float(128 - texel) / 127 * reach;
        texel = uint8_t(std::lround(std::clamp(128 + inside / Atlas::kReach * 127, 0.f, 255.f)));
    }
    return field;
}

std::vector<uint8_t> Premultiplied(const Pixels& pixels) {
    std::vector<uint8_t> texels = pixels.bytes;
    // i | 3 is the index of the pixel's alpha: 5 leads to 7. Adding 127 rounds to the nearest, so
    // colour 200 with alpha 128 gives 100.
    for (size_t i = 0; i < texels.size(); ++i)
        if (i % 4 != 3)
            texels[i] = uint8_t((texels[i] * texels[i | 3] + 127) / 255);
    return texels;
}

}  // namespace

Sprite::Sprite(std::string name, Look look) : name_(std::move(name)), look_(std::move(look)) {}
Sprite::~Sprite() = default;

// pixels_place_ is kept, so that a new picture of the same size can be painted over the old one. A
// pointer that Picture returned before must not be used any more.
void Sprite::SetLook(Look look) {
    look_ = std::move(look);
    picture_.reset();
}

const Frame* Sprite::frame() const {
    return std::get_if<Frame>(&look_);
}

const AtlasPicture* Sprite::Picture() const {
    if (frame())
        return nullptr;
    if (picture_)
        return &*picture_;
    // The empty picture is not stored in picture_, so a later call tries again once drawing is
    // possible.
    if (std::holds_alternative<ModelPicture>(look_) && !Drawing::IsPossible()) {
        static const AtlasPicture nothing;
        return &nothing;
    }
    picture_.emplace();
    if (auto* emoji = std::get_if<Emoji>(&look_)) {
        if (const AtlasPicture* glyph = Fonts::Emoji().Picture(emoji->glyph))
            *picture_ = *glyph;
        picture_->box = {Vec2(-kEmojiMargin), Vec2(1 + kEmojiMargin)};
    } else if (auto* pixels = std::get_if<std::shared_ptr<const Pixels>>(&look_)) {
        auto paint = [pixels = *pixels] { return Premultiplied(*pixels); };
        const int width = (*pixels)->width, height = (*pixels)->height;
        if (pixels_place_.width == width && pixels_place_.height == height)
            Atlas::Pictures().Repaint(pixels_place_, paint);
        else
            pixels_place_ = Atlas::Pictures().Add(width, height, paint);
        *picture_ = {pixels_place_, false, {Vec2(0), Vec2(1)}};
    } else if (auto* model = std::get_if<ModelPicture>(&look_)) {
        constexpr int kSize = 256;
        auto pixels = std::make_shared<Pixels>(Drawing::TakePicture(Models::Get(model->model), kSize));
        *picture_ = {
            Atlas::Pictures().Add(kSize, kSize, [pixels] { return pixels->bytes; }), false, {Vec2(0), Vec2(1)}};
    } else if (auto* strokes = std::get_if<Strokes>(&look_)) {
        constexpr int kSize = 64 + 2 * Atlas::kReach;
        // The 64 inner texels cover the square from 0 to 1, and the margin lies outside it in the
        // same proportion.
        constexpr float kMargin = Atlas::kReach / 64.f;
        *picture_ = {Atlas::Fields().Add(kSize, kSize, [strokes = *strokes] { return DrawStrokes(strokes, kSize); }),
                     true,
                     {Vec2(-kMargin), Vec2(1 + kMargin)}};
    }
    return &*picture_;
}

bool Sprite::PointsAlong() const {
    const auto* strokes = std::get_if<Strokes>(&look_);
    return strokes && strokes->points_along;
}

// Makes the picture if there is none yet. 200 by 100 gives 2; a frame, or a picture without
// height, counts as square.
float Sprite::Proportion() const {
    const AtlasPicture* picture = Picture();
    return picture && picture->place.height ? float(picture->place.width) / float(picture->place.height) : 1;
}

Sprite* Sprites::Find(std::string_view name) {
    auto found = List().find(ToLower(name));
    if (found != List().end())
        return &found->second;
    // A model gets its sprite when first asked for, and a listed sprite of that name goes before
    // it. Names are compared here as spelled, without lowering the case.
    for (const std::string& model : Models::Names())
        if (model == name)
            return &List().try_emplace(model, model, ModelPicture{model}).first->second;
    return nullptr;
}

Sprite& Sprites::Add(std::string_view name, Pixels picture) {
    // A sprite already in the list keeps its address and name and just changes its look, so those
    // who hold a pointer to it get the new picture.
    Sprite& sprite = List().try_emplace(ToLower(name), std::string(name), Emoji()).first->second;
    sprite.SetLook(std::make_shared<Pixels>(std::move(picture)));
    return sprite;
}
