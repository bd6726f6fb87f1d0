#include "engine/render/font.h"

#include <set>

#include <ft2build.h>
#include <hb-ot.h>
#include FT_FREETYPE_H

#include "engine/core/log.h"

FontFile::~FontFile() {
    if (face_)
        FT_Done_Face(face_);
    hb_font_destroy(shaper_);
}

bool FontFile::Open() {
    if (opened_)
        return shaper_;
    opened_ = true;
    hb_blob_t* file = hb_blob_create_from_file_or_fail(path_);
    if (!file) {
        static std::set<std::string_view> named;
        if (named.insert(package_).second)
            Log::Error(std::string("letters may look different or be missing: install the package ") + package_);
        return false;
    }
    hb_face_t* face = hb_face_create(file, unsigned(number_));
    shaper_ = hb_font_create(face);
    hb_font_set_scale(shaper_, 1 << 16, 1 << 16);
    hb_face_destroy(face);
    hb_blob_destroy(file);
    return true;
}

bool FontFile::Has(char32_t character) {
    hb_codepoint_t glyph;
    return Open() && hb_font_get_nominal_glyph(shaper_, character, &glyph);
}

FT_FaceRec_* FontFile::face() {
    if (!face_ && Open()) {
        static FT_Library library = [] {
            FT_Library made = nullptr;
            FT_Init_FreeType(&made);
            return made;
        }();
        FT_New_Face(library, path_, number_, &face_);
    }
    return face_;
}

FontFile* Font::FileFor(char32_t character) const {
    for (FontFile* file : files_)
        if (file->Has(character))
            return file;
    for (FontFile* file : files_)
        if (file->shaper())
            return file;
    return nullptr;
}

namespace {

#define FONTS "/usr/share/fonts/"

struct FontList {
    FontFile quicksand{FONTS "truetype/quicksand/Quicksand-Bold.ttf", 0, "fonts-quicksand"};
    FontFile emoji{FONTS "truetype/noto/NotoColorEmoji.ttf", 0, "fonts-noto-color-emoji"};
    FontFile latin{FONTS "truetype/noto/NotoSans-Bold.ttf", 0, "fonts-noto-core"};
    FontFile arabic{FONTS "truetype/noto/NotoSansArabic-Bold.ttf", 0, "fonts-noto-core"};
    FontFile hebrew{FONTS "truetype/noto/NotoSansHebrew-Bold.ttf", 0, "fonts-noto-core"};
    FontFile thai{FONTS "truetype/noto/NotoSansThai-Bold.ttf", 0, "fonts-noto-core"};
    FontFile hindi{FONTS "truetype/noto/NotoSansDevanagari-Bold.ttf", 0, "fonts-noto-core"};
    FontFile symbols{FONTS "truetype/noto/NotoSansSymbols-Bold.ttf", 0, "fonts-noto-core"};
    FontFile more_symbols{FONTS "truetype/noto/NotoSansSymbols2-Regular.ttf", 0, "fonts-noto-core"};
    FontFile maths{FONTS "truetype/noto/NotoSansMath-Regular.ttf", 0, "fonts-noto-core"};
    FontFile japanese{FONTS "opentype/noto/NotoSansCJK-Bold.ttc", 0, "fonts-noto-cjk"};
    FontFile korean{FONTS "opentype/noto/NotoSansCJK-Bold.ttc", 1, "fonts-noto-cjk"};
    FontFile chinese{FONTS "opentype/noto/NotoSansCJK-Bold.ttc", 2, "fonts-noto-cjk"};
    FontFile traditional{FONTS "opentype/noto/NotoSansCJK-Bold.ttc", 3, "fonts-noto-cjk"};

    Font fonts[4] = {
        {"Quicksand", WithHan(japanese)},
        {"Korean", WithHan(korean)},
        {"Chinese", WithHan(chinese)},
        {"Traditional Chinese", WithHan(traditional)},
    };

    std::vector<FontFile*> WithHan(FontFile& han) {
        return {&quicksand, &latin, &emoji, &han, &arabic, &hebrew, &thai, &hindi, &symbols, &more_symbols, &maths};
    }
};

FontList& List() {
    static FontList list;
    return list;
}

}  // namespace

Font* Fonts::Find(std::string_view name) {
    for (Font& font : List().fonts)
        if (font.name() == name)
            return &font;
    return nullptr;
}

Font& Fonts::Default() {
    return List().fonts[0];
}

FontFile& Fonts::Emoji() {
    return List().emoji;
}
