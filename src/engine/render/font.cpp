/*
 * Finds the file that has a character and turns its glyphs into atlas pictures. HarfBuzz looks up
 * and measures glyphs, FreeType draws them, and a file is opened for each of the two when first
 * needed. A glyph is measured first to reserve its place, and the drawing goes to the atlas as a
 * callback: outlines become distance fields, colour glyphs stay bitmaps. Fonts are ordered lists
 * of pointers to files that all of them share.
 */
#include "engine/render/font.h"

#include <set>

#include <ft2build.h>
#include <hb-ot.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "engine/core/log.h"
#include "engine/data/named_things.h"
#include "engine/render/distance_field.h"

// Only the pointers are kept, so both texts must outlive the object, as string literals do.
FontFile::FontFile(const char* path, int number, const char* package)
    : path_(path), number_(number), package_(package) {}

FontFile::~FontFile() {
    if (face_)
        FT_Done_Face(face_);
    hb_font_destroy(shaper_);
}

bool FontFile::Open() {
    // After a failure shaper_ stays null, so later calls return false without trying the disk
    // again.
    if (opened_)
        return shaper_;
    opened_ = true;
    hb_blob_t* file = hb_blob_create_from_file_or_fail(path_);
    if (!file) {
        // Shared by all files, so a package that holds several of them is named once.
        static std::set<std::string_view> named;
        if (named.insert(package_).second)
            Log::Error(std::string("letters may look different or be missing: install the package ") + package_);
        return false;
    }
    hb_face_t* face = hb_face_create(file, unsigned(number_));
    shaper_ = hb_font_create(face);
    hb_font_set_scale(shaper_, 1 << 16, 1 << 16);
    // The font holds on to the face and the face to the file's bytes, so our own references can
    // go.
    hb_face_destroy(face);
    hb_blob_destroy(file);
    return true;
}

bool FontFile::Has(char32_t character) {
    hb_codepoint_t glyph;
    return Open() && hb_font_get_nominal_glyph(shaper_, character, &glyph);
}

// Blanks and failures are kept too, with a width of 0, so they aren't measured again. The returned
// pointer stays good when more glyphs are added, since an unordered_map doesn't move its entries.
const AtlasPicture* FontFile::Picture(uint32_t glyph) {
    auto [found, is_new] = pictures_.try_emplace(glyph);
    if (is_new && Open())
        found->second = AddPicture(glyph);
    return found->second.place.width ? &found->second : nullptr;
}

// Needs a successful Open, as it measures with shaper_. An empty result means that nothing is
// drawn.
AtlasPicture FontFile::AddPicture(uint32_t glyph) {
    if (!face_) {
        static FT_Library library = [] {
            FT_Library made = nullptr;
            FT_Init_FreeType(&made);
            return made;
        }();
        if (FT_New_Face(library, path_, number_, &face_))
            return {};
        // Bitmap fonts can't be set to any size, so the first one they offer is taken and its
        // bounds are scaled by unit below.
        if (FT_HAS_FIXED_SIZES(face_))
            FT_Select_Size(face_, 0);
        else
            FT_Set_Pixel_Sizes(face_, 0, Atlas::kLetterSize);
    }
    if (FT_HAS_FIXED_SIZES(face_)) {
        if (FT_Load_Glyph(face_, glyph, FT_LOAD_COLOR | FT_LOAD_BITMAP_METRICS_ONLY))
            return {};
        const FT_GlyphSlot slot = face_->glyph;
        // bitmap_top counts from the line up to the top row, so 120 rows with a top of 100 begin
        // 20 below the line.
        const Int2 size(slot->bitmap.width, slot->bitmap.rows), corner(slot->bitmap_left, slot->bitmap_top - size.y);
        const float unit = 1 / float(face_->size->metrics.y_ppem);
        return {Atlas::Pictures().Add(size.x, size.y, [=, this] { return DrawEmoji(glyph, size); }),
                false,
                {Vec2(corner) * unit, Vec2(corner + size) * unit}};
    }
    hb_glyph_extents_t extents;
    if (!hb_font_get_glyph_extents(shaper_, glyph, &extents) || !extents.width || !extents.height)
        return {};
    constexpr float kUnit = float(Atlas::kLetterSize) / 65536;
    const Vec2 top_left = Vec2(extents.x_bearing, extents.y_bearing) * kUnit;
    // HarfBuzz measures downwards from the top, so the height is normally negative and this y is
    // the lower one.
    const Vec2 bottom_right = top_left + Vec2(extents.width, extents.height) * kUnit;
    // Rounded outwards, then widened by kReach so that the field has room to fade: an x from 2.3
    // to 20.6 becomes 2 - kReach to 21 + kReach.
    const Int2 low = Int2(glm::floor(Vec2(top_left.x, bottom_right.y))) - Atlas::kReach;
    const Int2 high = Int2(glm::ceil(Vec2(bottom_right.x, top_left.y))) + Atlas::kReach;
    const Int2 size = high - low;
    return {Atlas::Fields().Add(size.x, size.y, [=, this] { return DrawLetter(glyph, low, size); }),
            true,
            {Vec2(low) / float(Atlas::kLetterSize), Vec2(high) / float(Atlas::kLetterSize)}};
}

std::vector<uint8_t> FontFile::DrawLetter(uint32_t glyph, Int2 corner, Int2 size) {
    struct Pen {
        std::vector<Edge> outline;
        Vec2 origin, at{0};

        // FreeType gives 64ths of a pixel: 640 is 10. Taking off the origin moves the outline into
        // the picture.
        Vec2 Point(const FT_Vector* point) const { return Vec2(point->x, point->y) / 64.f - origin; }
        void LineTo(Vec2 to) {
            outline.push_back({at, to});
            at = to;
        }
        void CurveTo(Vec2 b, Vec2 c, Vec2 d) {
            constexpr int kSteps = 5;
            const Vec2 a = at;
            for (int i = 1; i <= kSteps; ++i) {
                const float t = float(i) / kSteps, u = 1 - t;
                // At the last step t is 1 and u is 0, which gives exactly d, so the next edge
                // starts without a gap.
                LineTo(a * u * u * u + b * 3.f * u * u * t + c * 3.f * u * t * t + d * t * t * t);
            }
        }
        static Pen& Of(void* pen) { return *static_cast<Pen*>(pen); }
    };
    // FreeType's order: move, line, curve with one bend, curve with two. Returning 0 goes on,
    // anything else would stop. Moving adds no edge, and FreeType itself draws the line that
    // closes a contour.
    constexpr FT_Outline_Funcs kDraw = {
        [](const FT_Vector* to, void* pen) {
            Pen::Of(pen).at = Pen::Of(pen).Point(to);
            return 0;
        },
        [](const FT_Vector* to, void* pen) {
            Pen::Of(pen).LineTo(Pen::Of(pen).Point(to));
            return 0;
        },
        [](const FT_Vector* bend, const FT_Vector* to, void* pen) {
            const Vec2 from = Pen::Of(pen).at, end = Pen::Of(pen).Point(to);
            const Vec2 middle = Pen::Of(pen).Point(bend);
            // The same curve with two bends, each two thirds of the way to the single one: from 0
            // over 3 to 6 gives 2 and 4.
            Pen::Of(pen).CurveTo(glm::mix(from, middle, 2 / 3.f), glm::mix(end, middle, 2 / 3.f), end);
            return 0;
        },
        [](const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* pen) {
            Pen::Of(pen).CurveTo(Pen::Of(pen).Point(first), Pen::Of(pen).Point(second), Pen::Of(pen).Point(to));
            return 0;
        },
        0,
        0};
    Pen pen{{}, Vec2(corner)};
    // Hinting would shift the outline away from the extents that were measured without it.
    if (!FT_Load_Glyph(face_, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
        FT_Outline_Decompose(&face_->glyph->outline, &kDraw, &pen);
    return DrawField(pen.outline, size.x, size.y, Atlas::kReach);
}

std::vector<uint8_t> FontFile::DrawEmoji(uint32_t glyph, Int2 size) {
    std::vector<uint8_t> texels(size_t(size.x * size.y * 4));
    const FT_Bitmap& bitmap = face_->glyph->bitmap;
    // The bitmap belongs to the face's glyph slot, so the reference shows what this load puts
    // there. If loading fails or the size isn't the measured one, the texels stay transparent.
    if (!FT_Load_Glyph(face_, glyph, FT_LOAD_COLOR) && Int2(bitmap.width, bitmap.rows) == size)
        for (size_t i = 0; i < texels.size(); i += 4) {
            const uint8_t* texel = &bitmap.buffer[i];  // blue comes first
            texels[i] = texel[2];
            texels[i + 1] = texel[1];
            texels[i + 2] = texel[0];
            texels[i + 3] = texel[3];
        }
    return texels;
}

Font::Font(std::string name, std::vector<FontFile*> files) : name_(std::move(name)), files_(std::move(files)) {}

// Files are asked in order and opened on the way, so the later ones stay closed until a character
// needs them.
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

    // Default returns the first. They differ just in the file for Chinese characters, whose
    // numbers pick a font within the same collection.
    Font fonts[4] = {
        {"Quicksand", WithHan(japanese)},
        {"Korean", WithHan(korean)},
        {"Chinese", WithHan(chinese)},
        {"Traditional Chinese", WithHan(traditional)},
    };

    std::vector<FontFile*> WithHan(FontFile& han) {
        // The order is the preference: a character that is in both a text file and the emoji file
        // comes from quicksand or latin first.
        return {&quicksand, &latin, &emoji, &han, &arabic, &hebrew, &thai, &hindi, &symbols, &more_symbols, &maths};
    }
};

FontList& List() {
    static FontList list;
    return list;
}

}  // namespace

NAMED_THINGS(Font, Fonts::Find);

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
