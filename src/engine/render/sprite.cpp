#include "engine/render/sprite.h"

#include <fstream>
#include <map>
#include <sstream>

#include <hb.h>
#include <rapidjson/document.h>

#include "engine/core/content.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/render/font.h"

namespace {

// One picture can be written with several characters.
uint32_t ReadEmoji(std::string_view text) {
    hb_font_t* font = Fonts::Emoji().shaper();
    if (!font)
        return 0;
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, text.data(), int(text.size()), 0, int(text.size()));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(font, buffer, nullptr, 0);
    unsigned count = 0;
    const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    uint32_t emoji = count ? glyphs[0].codepoint : 0;
    hb_buffer_destroy(buffer);
    return emoji;
}

std::map<std::string, Sprite> Load() {
    std::map<std::string, Sprite> sprites;
    std::ifstream file(ContentFolder() + "sprites.json");
    std::stringstream text;
    text << file.rdbuf();
    rapidjson::Document list;
    list.Parse(text.str().c_str());
    for (const auto& entry : list.GetObject())
        sprites.try_emplace(ToLower(entry.name.GetString()), entry.name.GetString(),
                            ReadEmoji(entry.value.GetString()));
    return sprites;
}

}  // namespace

float Sprite::WidthInText() const {
    hb_font_t* font = Fonts::Emoji().shaper();
    return font ? float(hb_font_get_glyph_h_advance(font, emoji_)) / 65536 : 0;
}

Sprite* Sprites::Find(std::string_view name) {
    static std::map<std::string, Sprite> sprites = Load();
    auto found = sprites.find(ToLower(name));
    if (found != sprites.end())
        return &found->second;
    Log::Warning("there is no sprite \"" + std::string(name) + "\"");
    return nullptr;
}
