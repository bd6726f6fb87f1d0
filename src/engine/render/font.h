// The fonts of the game's texts.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/ref.h"
#include "engine/render/atlas.h"

struct hb_font_t;
struct FT_FaceRec_;

// One file of letters. It is opened at its first use; a missing one is named once in the log and has no letters.
class FontFile {
public:
    FontFile(const char* path, int number, const char* package);
    FontFile(const FontFile&) = delete;
    ~FontFile();

    bool Has(char32_t character);
    // Measures letters: 65536 is the size of the text.
    hb_font_t* shaper() { return Open() ? shaper_ : nullptr; }
    // What to draw for a letter. None for a blank.
    const AtlasPicture* Picture(uint32_t glyph);

private:
    bool Open();
    AtlasPicture AddPicture(uint32_t glyph);
    std::vector<uint8_t> DrawLetter(uint32_t glyph, Int2 corner, Int2 size);
    std::vector<uint8_t> DrawEmoji(uint32_t glyph, Int2 size);

    const char* path_;
    int number_;  // within the file
    const char* package_;
    bool opened_ = false;
    hb_font_t* shaper_ = nullptr;
    FT_FaceRec_* face_ = nullptr;
    std::unordered_map<uint32_t, AtlasPicture> pictures_;
};

// A letter that the first file lacks comes from the next one that has it, so a font can write every language. Fonts
// differ in how they write Chinese characters.
class Font : public Thing {
public:
    Font(std::string name, std::vector<FontFile*> files);
    const std::string& name() const override { return name_; }

    // A letter that no file has shows as an empty box of the first one that is there. None when no font is installed.
    FontFile* FileFor(char32_t character) const;

private:
    std::string name_;
    std::vector<FontFile*> files_;
};

namespace Fonts {

// "Quicksand" is the game's own. "Chinese", "Traditional Chinese" and "Korean" are for those languages. None when there
// is no such font.
Font* Find(std::string_view name);
Font& Default();
// The colour pictures.
FontFile& Emoji();

}  // namespace Fonts
