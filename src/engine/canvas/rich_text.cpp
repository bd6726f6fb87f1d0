/*
 * Turns a text with tags into glyphs, breaks it into lines and draws it. Shaped::Read splits the
 * text into characters and inks, ShapeParagraph cuts each paragraph into runs, and ShapeRun lets
 * HarfBuzz make glyphs of them. BreakLines needs only the widths of the characters, so another
 * width costs no new shaping, and EachLetter puts the runs of each line in order for Draw.
 * RichText does all this when somebody asks for it and keeps the result until the text, the style
 * or the width changes. While a text is shaped or drawn it uses one workbench that all texts
 * share.
 */
#include "engine/canvas/rich_text.h"

#include <optional>
#include <set>
#include <vector>

#include <fribidi.h>
#include <hb.h>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/render/flat_batch.h"
#include "engine/render/font.h"
#include "engine/render/sprite.h"

namespace {

// These lengths are parts of the letter size. At size 100 a line is 130 high, and its letters
// stand 98 below its top.
constexpr float kLineHeight = 1.3f;
constexpr float kBolder = 0.03f;    // how much wider <b> makes a letter, in sizes
constexpr float kBaseline = 0.98f;  // below the top of a line
constexpr float kMiddle = 0.35f;    // of a letter, above its foot
constexpr float kEdge = 0.055f;     // how far the darker copy of a text peeps out
constexpr float kPictureHeight = 1.17f, kPictureFoot = -0.25f;
// Stands among the codes where a sprite goes, so that codes and characters keep the same indices.
constexpr char32_t kPicture = 0xFFFC;

// What tags can change. Characters refer to it by index, and a new one is made only when a tag
// really changes something.
struct Ink {
    float size;
    bool bold = false;
    std::optional<Color> color;
    bool operator==(const Ink&) const = default;
};

// At kMay and kPhrase a line that is full can end; kPhrase is also good enough for FillLastLine to
// start a line behind it. kMust is a "\n".
enum class End : uint8_t { kNever, kMay, kPhrase, kMust };

// One for each code on the workbench, at the same index. The next text overwrites those codes, so
// what breaking and drawing need to know is kept here.
struct Character {
    uint16_t ink;
    End end = End::kNever;  // whether a line ends behind it
    bool blank = false;
    bool follows = false;  // part of the letter before
    // Counts from 0. Blanks and followers carry the number of the visible letter before them, or
    // -1 when there is none yet.
    int order = 0;         // which of the visible letters it is
    float advance = 0;
    const Sprite* sprite = nullptr;
};

struct Glyph {
    FontFile* file;
    uint32_t index;
    // The first character of the cluster that it draws. A sprite has a glyph too, with neither
    // file nor index.
    int character;
    float advance;
    Vec2 offset;
};

// Neighbours of one direction and one font. Their glyphs stand from left to right.
struct Run {
    int start, end;  // characters
    int first_glyph, end_glyph;
    int level;  // odd ones run from right to left
};

struct Line {
    int start, end;
    float top, width, height;
};

// What is only needed while one text is being shaped, kept so that no text needs memory of its own for it.
struct Workbench {
    std::vector<uint32_t> codes;
    std::vector<FriBidiCharType> kinds;
    std::vector<FriBidiBracketType> brackets;
    std::vector<FriBidiLevel> levels;
    std::vector<const Run*> order;
    hb_buffer_t* letters = hb_buffer_create();
    hb_unicode_funcs_t* unicode = hb_unicode_funcs_get_default();
};
// One for the whole program, so texts can be shaped and drawn by one thread at a time. Its codes
// hold until the next Read.
Workbench& Bench() {
    static Workbench bench;
    return bench;
}

// Everything up to the space counts, "\n" too, as do the no-break, zero-width and ideographic
// spaces. None of them is a visible letter.
bool IsBlank(char32_t c) {
    return c <= ' ' || c == 0xA0 || c == 0x200B || c == 0x3000;
}

// Chinese and Japanese, which are written without blanks.
bool IsIdeograph(char32_t c) {
    // The first range holds kana as well. Hangul syllables lie outside, so Korean is broken at its
    // blanks like other languages.
    return (c >= 0x2E80 && c <= 0xA4CF) || (c >= 0xF900 && c <= 0xFAFF) || (c >= 0xFF00 && c <= 0xFFEF) ||
           (c >= 0x20000 && c <= 0x3FFFF);
}

bool MayEndBetween(char32_t before, char32_t last, char32_t next) {
    constexpr std::u32string_view kNeverFirst =
        U".,:;!?)]}%。、，．：；？！」』）】〕〉》・ー々…‥ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ％";
    constexpr std::u32string_view kNeverLast = U"([{$「『（【〔〈《";
    // A line never starts with a blank: of several in a row, the break comes behind the last.
    if (IsBlank(next))
        return false;
    // In "0 / 1" neither blank lets go, the first because of the slash that follows, the second
    // because of the slash before and the digit behind. In "and / or" the second one does.
    if (last != 0xA0 && IsBlank(last))
        return next != '/' && (before != '/' || next > '9');  // "0 / 1" stays whole
    if (last == '-')
        return before > '9' && next > '9';  // not in "-5" and "3-4"
    if (last >= '0' && last <= '9')
        return false;  // a number stays with what it counts
    // Without blanks one of the two must be an ideograph. Even then a closing mark or small kana
    // does not start a line, and an opening bracket does not end one.
    return (IsIdeograph(last) || IsIdeograph(next)) && kNeverFirst.find(next) == kNeverFirst.npos &&
           kNeverLast.find(last) == kNeverLast.npos;
}

// Where a reader of Japanese pauses: behind a mark or blank, and mostly where the small words behind a noun or verb
// give way to the next one.
bool IsPhraseBetween(char32_t last, char32_t next) {
    // Asked only where a line may end anyway. In "私の本" the hiragana before the kanji makes a
    // phrase end; in "お金" the first letter is on the list of those that belong to what follows.
    constexpr std::u32string_view kMarks = U"、。！？」）：を", kNeverLast = U"おごっりみき";
    auto is_hiragana = [](char32_t c) { return c >= 0x3041 && c <= 0x309F; };
    return IsBlank(last) || kMarks.find(last) != kMarks.npos ||
           (is_hiragana(last) && !is_hiragana(next) && kNeverLast.find(last) == kNeverLast.npos);
}

// A sprite is as high as the colour pictures that a text can hold.
AtlasPicture InText(AtlasPicture sprite, float proportion) {
    // Reaches from 0.25 below the foot of the letters to 0.92 above it, and is as wide as the
    // proportion demands. A picture that is no field gets the whole square as its box. The sprite
    // is a copy, so the one in the atlas stays as it is.
    const Vec2 size = Vec2(proportion, 1) * kPictureHeight, foot(0, kPictureFoot);
    if (!sprite.is_field)
        sprite.box = {Vec2(0), Vec2(1)};
    sprite.box = {foot + sprite.box.min * size, foot + sprite.box.max * size};
    return sprite;
}

// Reads `name=value` and `name="value"`.
bool ReadValue(std::string_view tag, std::string_view name, std::string_view& value) {
    // The value is left untouched unless the name matches, so read_tag can try one name after the
    // other. A single quotation mark is no pair and stays.
    if (!tag.starts_with(name) || tag.size() <= name.size() || tag[name.size()] != '=')
        return false;
    value = tag.substr(name.size() + 1);
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
        value = value.substr(1, value.size() - 2);
    return true;
}

}  // namespace

struct RichText::Shaped {
    std::vector<Character> characters;
    std::vector<Ink> inks;
    std::vector<Glyph> glyphs;
    std::vector<Run> runs;
    int visible = 0;

    bool is_current = false;
    float widest = -1;  // what the lines were broken for; below 0: not yet
    std::vector<Line> lines;
    Vec2 size{0};

    void Shape(std::string_view text, const TextStyle& style);
    void BreakLines(float for_widest);
    template <class Visit>
    void EachLetter(const Rect& room, Vec2 align, Visit visit) const;

private:
    void Read(std::string_view text, float size);
    void ShapeParagraph(int start, int end, const Font& font, bool right_to_left);
    void ShapeRun(int start, int end, int level, FontFile* file, hb_script_t script);
    void AddLine(int start, int end);
    void FillLastLine(Line& before, Line& last);
};

void RichText::Shaped::Read(std::string_view text, float size) {
    auto& codes = Bench().codes;
    codes.clear();
    characters.clear();
    // Never empty from here on, since the last ink is always the one for the next character.
    inks.assign({Ink{size}});
    constexpr float kLargest = 1000;  // texts also come from the server
    int bold = 0;
    std::vector<Color> colors;
    std::vector<float> sizes;

    // The one place where codes and characters grow, always together.
    auto add = [&](char32_t code, const Sprite* sprite = nullptr) {
        codes.push_back(code);
        characters.push_back({.ink = uint16_t(inks.size() - 1), .blank = IsBlank(code), .sprite = sprite});
    };
    // False when this is no tag.
    auto read_tag = [&](std::string_view tag) {
        std::string_view value;
        Color color;
        float number;
        if (tag == "b")
            ++bold;
        else if (tag == "/b")
            bold = std::max(bold - 1, 0);
        else if (ReadValue(tag, "color", value) && Color::Parse(value, color))
            colors.push_back(color);
        else if (ReadValue(tag, "size", value) && ParseNumber(value, number) && number > 0 && number <= kLargest)
            sizes.push_back(number);
        else if (tag == "/color")
            colors.resize(colors.size() - !colors.empty());
        else if (tag == "/size")
            sizes.resize(sizes.size() - !sizes.empty());
        else if (ReadValue(tag, "sprite name", value)) {
            // A name that is not found leaves no character behind, and the log hears of it once
            // for each name. Either way the tag itself is used up.
            if (const Sprite* sprite = Sprites::Find(value))
                add(kPicture, sprite);
            else if (static std::set<std::string> named; named.emplace(value).second)
                Log::Warning("a text wants a sprite that is not there: " + std::string(value));
        } else
            return false;
        // Put together anew from what is open. After a closing tag the size or colour of the tag
        // around it counts again, and that of the text when there is none.
        Ink ink{sizes.empty() ? size : sizes.back(), bold > 0};
        if (!colors.empty())
            ink.color = colors.back();
        if (ink != inks.back())
            inks.push_back(ink);
        return true;
    };

    while (!text.empty()) {
        if (text[0] == '<') {
            // What read_tag does not know stays in the text with its brackets, so "a < b" is shown
            // as written.
            size_t end = text.find('>');
            if (end != text.npos && read_tag(text.substr(1, end - 1))) {
                text.remove_prefix(end + 1);
                continue;
            }
        }
        char32_t code = TakeCharacter(text);
        // A tab becomes one blank, and other control characters, "\r" among them, vanish.
        if (code >= ' ' || code == '\n')
            add(code);
        else if (code == '\t')
            add(' ');
    }
}

void RichText::Shaped::Shape(std::string_view text, const TextStyle& style) {
    Read(text, style.size);
    glyphs.clear();
    runs.clear();
    is_current = true;
    // No real width is below 0, so the next call of RichText::BreakLines breaks the lines anew.
    widest = -1;

    const auto& codes = Bench().codes;
    const int count = int(codes.size());
    const Font& font = style.font ? *style.font : Fonts::Default();
    for (int start = 0; start < count;) {
        // The "\n" itself belongs to no run. It gets neither glyph nor width, only the duty to end
        // the line.
        int end = int(std::find(codes.begin() + start, codes.end(), uint32_t('\n')) - codes.begin());
        if (end > start)
            ShapeParagraph(start, end, font, style.right_to_left);
        if (end < count)
            characters[end].end = End::kMust;
        start = end + 1;
    }

    // Has to wait for the shaping, which finds out what follows a letter. A ligature counts once,
    // and no line ends inside of it.
    visible = 0;
    for (int i = 0; i < count; ++i) {
        Character& character = characters[i];
        if (!character.blank && !character.follows)
            ++visible;
        character.order = visible - 1;
        if (i + 1 < count && character.end != End::kMust && !characters[i + 1].follows &&
            MayEndBetween(i ? codes[i - 1] : 0, codes[i], codes[i + 1]))
            character.end = IsPhraseBetween(codes[i], codes[i + 1]) ? End::kPhrase : End::kMay;
    }
}

void RichText::Shaped::ShapeParagraph(int start, int end, const Font& font, bool right_to_left) {
    Workbench& bench = Bench();
    const size_t count = size_t(end - start);
    const uint32_t* codes = &bench.codes[start];
    // Level 0 throughout means left to right, which saves most texts the work below.
    bench.levels.assign(count, 0);
    // Nothing below the Hebrew letters runs from right to left.
    if (right_to_left || std::any_of(codes, codes + count, [](uint32_t code) { return code >= 0x590; })) {
        bench.kinds.resize(count);
        bench.brackets.resize(count);
        fribidi_get_bidi_types(codes, int(count), bench.kinds.data());
        // "5 / 90" runs like "5/90", and not the other way round between Arabic words.
        for (size_t i = 2; i + 2 < count; ++i)
            if (codes[i] == '/' && codes[i - 1] == ' ' && codes[i + 1] == ' ' &&
                bench.kinds[i - 2] == FRIBIDI_TYPE_EN && bench.kinds[i + 2] == FRIBIDI_TYPE_EN)
                bench.kinds[i - 1] = bench.kinds[i] = bench.kinds[i + 1] = FRIBIDI_TYPE_EN;
        // Comes after the change above, since the brackets are looked up with the kinds.
        fribidi_get_bracket_types(codes, int(count), bench.kinds.data(), bench.brackets.data());
        FriBidiParType direction = right_to_left ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_ON;  // or as its first letter runs
        // When this fails, the paragraph simply runs from left to right.
        if (!fribidi_get_par_embedding_levels_ex(bench.kinds.data(), bench.brackets.data(), int(count), &direction,
                                                 bench.levels.data()))
            bench.levels.assign(count, 0);
    }

    int run_start = start;
    FontFile* run_file = nullptr;
    hb_script_t run_script = HB_SCRIPT_COMMON;
    // The order of the questions matters: a sprite has no file, the wish for a colour picture
    // comes before the font, and only then may a mark or blank stay with the run that is open.
    auto file_for = [&](int i, hb_script_t script) {
        const uint32_t code = bench.codes[i];
        if (characters[i].sprite)
            return static_cast<FontFile*>(nullptr);
        if (i + 1 < end && bench.codes[i + 1] == 0xFE0F && Fonts::Emoji().Has(code))  // asks for the colour picture
            return &Fonts::Emoji();
        // Marks stay with their letter, and blanks with the word before them, so that fewer runs are needed.
        if (run_file && script == HB_SCRIPT_INHERITED)
            return run_file;
        if (run_file && characters[i].blank && run_file != &Fonts::Emoji() && run_file->Has(code))
            return run_file;
        return font.FileFor(code);
    };
    // Does nothing but reset when the run is still empty, as at the first character.
    auto end_run = [&](int at) {
        if (at > run_start)
            ShapeRun(run_start, at, bench.levels[run_start - start], run_file, run_script);
        run_start = at;
        run_script = HB_SCRIPT_COMMON;
    };
    for (int i = start; i < end; ++i) {
        const uint32_t code = bench.codes[i];
        const hb_script_t script =
            code < 0x80 && !isalpha(int(code)) ? HB_SCRIPT_COMMON : hb_unicode_script(bench.unicode, code);
        // Digits, marks and punctuation fit into a run of any script. The first letter that has a
        // script of its own names it.
        const bool is_real = script != HB_SCRIPT_COMMON && script != HB_SCRIPT_INHERITED;
        FontFile* file = file_for(i, script);
        const Ink &ink = inks[characters[i].ink], &ink_before = inks[characters[run_start].ink];
        // Size and bold end a run because ShapeRun takes both from its first character. A colour
        // does not, so letters still join and kern across it. A sprite starts a run, since
        // ShapeRun looks for one only at the start.
        if (file != run_file || characters[i].sprite || ink.size != ink_before.size || ink.bold != ink_before.bold ||
            bench.levels[i - start] != bench.levels[run_start - start] ||
            (is_real && run_script != HB_SCRIPT_COMMON && script != run_script))
            end_run(i);
        run_file = file;
        if (is_real)
            run_script = script;
    }
    end_run(end);
}

void RichText::Shaped::ShapeRun(int start, int end, int level, FontFile* file, hb_script_t script) {
    const int first_glyph = int(glyphs.size());
    const Ink& ink = inks[characters[start].ink];
    if (const Sprite* sprite = characters[start].sprite) {
        float width = ink.size * kPictureHeight * sprite->Proportion();
        characters[start].advance = width;
        glyphs.push_back({nullptr, 0, start, width, Vec2(0)});
    } else if (file) {
        Workbench& bench = Bench();
        hb_buffer_t* letters = bench.letters;
        hb_buffer_clear_contents(letters);
        // HarfBuzz gets all codes and the part to shape. So it sees the neighbours, which matters
        // for joined scripts, and its clusters are indices into the whole text that fit the
        // characters directly.
        hb_buffer_add_codepoints(letters, bench.codes.data(), int(bench.codes.size()), unsigned(start), end - start);
        hb_buffer_set_direction(letters, level % 2 ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_set_script(letters, script == HB_SCRIPT_COMMON ? HB_SCRIPT_LATIN : script);
        hb_shape(file->shaper(), letters, nullptr, 0);

        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(letters, &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(letters, &count);
        // All count as followers until a glyph names them. For "ffi" drawn as one ligature, the
        // first letter gets the whole width, and the other two follow with a width of 0.
        for (int i = start; i < end; ++i)
            characters[i].follows = true;
        // HarfBuzz counts in 65536ths of the letter size: an advance of 32768 at size 40 is 20.
        const float unit = ink.size / 65536;
        for (unsigned i = 0; i < count; ++i) {
            Character& character = characters[infos[i].cluster];
            float advance = float(positions[i].x_advance) * unit;
            // Marks without an advance stay as they are. At size 100 a bold letter becomes 3 wider
            // and moves 1.5 to the right, so that the room is shared by both sides.
            const float bolder = ink.bold && advance > 0 ? ink.size * kBolder : 0;
            advance += bolder;
            character.follows = false;
            // Added up, since one cluster can have several glyphs.
            character.advance += advance;
            glyphs.push_back({file, infos[i].codepoint, int(infos[i].cluster), advance,
                              Vec2(positions[i].x_offset, positions[i].y_offset) * unit + Vec2(bolder * 0.5f, 0)});
        }
    }
    runs.push_back({start, end, first_glyph, int(glyphs.size()), level});
}

// Walks along the characters and goes back to the last good place when a line is too wide. With
// letters of 10, a blank of 5 and a width of 30, "ab cd" reaches 35 at the "c". The line ends
// behind the blank, loses it and is 20 wide, and the "c" is measured again in the next one.
void RichText::Shaped::BreakLines(float for_widest) {
    widest = for_widest;
    lines.clear();
    size = Vec2(0);
    const int count = int(characters.size());
    int start = 0, last_end = 0;
    float width = 0;
    for (int i = 0; i < count; ++i) {
        const Character& character = characters[i];
        width += character.advance;
        int next = 0;  // where the next line starts, when this one is full
        // Blanks may stick out over the edge. Without a good place the line breaks before this
        // very letter, or before the one that it follows. If that is the start of the line, the
        // letter stays though it is too wide, so each line gets on by at least one.
        if (character.end == End::kMust)
            next = i + 1;
        else if (width > widest * 1.0001f && !character.blank)
            for (next = last_end > start ? last_end : i; next > start && characters[next].follows;)
                --next;
        if (next > start) {
            // The "\n" is left out of its line. Elsewhere the blanks before the break go, so that
            // they do not count when the line is aligned.
            int end = character.end == End::kMust ? i : next;
            while (character.end != End::kMust && end > start && characters[end - 1].blank)
                --end;
            AddLine(start, end);
            start = next;
            // What stands behind the break is walked through once more, now as part of the new
            // line.
            i = next - 1;
            width = 0;
        } else if (character.end != End::kNever) {
            last_end = i + 1;
        }
    }
    // An empty text has no line and no size. One that ends with "\n" gets an empty line at its
    // end.
    if (count)
        AddLine(start, count);
    // Looks at the last line of each paragraph. The question for the very last line comes first,
    // because its end is no character any more.
    for (size_t i = 1; i < lines.size(); ++i)
        if (i + 1 == lines.size() || characters[lines[i].end].end == End::kMust)
            FillLastLine(lines[i - 1], lines[i]);
}

// A line of one syllable looks forgotten. It gets the rest of its phrase from the line before.
void RichText::Shaped::FillLastLine(Line& before, Line& last) {
    // Lines of five characters or more are left alone, and none grows beyond sixteen. Only widths
    // and ends change, not tops and heights, hence the two lines must be equally high.
    constexpr int kFewest = 5, kMost = 16;
    // What ends at a blank or a "\n" ends well.
    if (last.end - last.start >= kFewest || before.end != last.start || before.height != last.height)
        return;
    float moved = 0;
    for (int start = last.start - 1; start > before.start + 1 && last.end - start <= kMost; --start) {
        moved += characters[start].advance;
        if (last.width + moved > size.x)  // so a text stays as it is in exactly the room that it asks for
            return;
        // If a phrase starts six characters before a last line of two, these six move down and
        // make it eight.
        if (characters[start - 1].end == End::kPhrase && last.end - start >= kFewest) {
            before.width -= moved;
            last.width += moved;
            last.start = start;
            while (start > before.start && characters[start - 1].blank)
                before.width -= characters[--start].advance;
            before.end = start;
            return;
        }
    }
}

void RichText::Shaped::AddLine(int start, int end) {
    // The height so far is the top of the new line, counted downwards.
    Line line{start, end, size.y, 0, 0};
    for (int i = start; i < end; ++i) {
        line.width += characters[i].advance;
        line.height = std::max(line.height, inks[characters[i].ink].size * kLineHeight);
    }
    if (start == end)  // as high as what stands around it
        line.height = inks[characters[std::min(size_t(start), characters.size() - 1)].ink].size * kLineHeight;
    size = {std::max(size.x, line.width), size.y + line.height};
    lines.push_back(line);
}

// Gives each picture and where it stands, from left to right.
template <class Visit>
void RichText::Shaped::EachLetter(const Rect& room, Vec2 align, Visit visit) const {
    // An alignment of 1 is the top and 0 the bottom. In a room 100 high, a text of 40 at 0.5
    // starts 30 below the upper edge.
    const float top = room.max.y - (1 - align.y) * (room.Size().y - size.y);
    // Shared by all texts, so whoever is visited must not walk through the letters of another text
    // meanwhile.
    std::vector<const Run*>& order = Bench().order;
    for (const Line& line : lines) {
        order.clear();
        // Three runs A, B, C of levels 1, 2, 1 are a number between Hebrew words. Level 2 turns B
        // alone, level 1 turns all three, and they stand as C, B, A.
        int highest = 0;
        for (const Run& run : runs)
            if (run.start < line.end && run.end > line.start) {
                order.push_back(&run);
                highest = std::max(highest, run.level);
            }
        // What runs from right to left is turned around, and what runs the other way inside of that, turned back.
        for (int level = highest; level > 0; --level)
            for (auto begin = order.begin(); begin != order.end();) {
                begin = std::find_if(begin, order.end(), [&](const Run* run) { return run->level >= level; });
                auto end = std::find_if(begin, order.end(), [&](const Run* run) { return run->level < level; });
                std::reverse(begin, end);
                begin = end;
            }

        const float baseline = top - line.top - line.height * (kBaseline / kLineHeight);
        float x = room.min.x + align.x * (room.Size().x - line.width);
        for (const Run* run : order)
            for (int i = run->first_glyph; i < run->end_glyph; ++i) {
                const Glyph& glyph = glyphs[i];
                // A run can go on over several lines, and each line takes its own glyphs out of
                // it.
                if (glyph.character < line.start || glyph.character >= line.end)
                    continue;
                const Sprite* sprite = characters[glyph.character].sprite;
                const Vec2 foot = Vec2(x, baseline) + glyph.offset;
                // A glyph without a picture is not visited, but its width still counts below.
                if (const AtlasPicture* picture = sprite ? sprite->Picture() : glyph.file->Picture(glyph.index))
                    visit(sprite ? InText(*picture, sprite->Proportion()) : *picture, foot, glyph);
                x += glyph.advance;
            }
    }
}

RichText::RichText(std::string_view text, const TextStyle& style) : text_(text), style_(style) {}
// These stand here because Shaped is complete only in this file.
RichText::RichText(RichText&&) noexcept = default;
RichText& RichText::operator=(RichText&&) noexcept = default;
RichText::~RichText() = default;

void RichText::Set(std::string_view text, const TextStyle& style) {
    if (text == text_ && style == style_)
        return;
    text_ = text;
    style_ = style;
    // The old result is kept for its memory and made anew when somebody asks.
    if (shaped_)
        shaped_->is_current = false;
}

// Const for the caller, but it may shape the text on the way, so two threads must not ask the same
// text at once.
RichText::Shaped& RichText::Shape() const {
    if (!shaped_)
        shaped_ = std::make_unique<Shaped>();
    if (!shaped_->is_current)
        shaped_->Shape(text_, style_);
    return *shaped_;
}

const RichText::Shaped& RichText::BreakLines(float widest) const {
    Shaped& shaped = Shape();
    // Only the last width is remembered. Asking for two widths in turn breaks the lines each time,
    // but does not shape them again.
    if (shaped.widest != widest)
        shaped.BreakLines(widest);
    return shaped;
}

Vec2 RichText::Size(float widest) const {
    return BreakLines(widest).size;
}

int RichText::CountVisible() const {
    return Shape().visible;
}

void RichText::Draw(FlatBatch& batch, const Rect& room, const TextLook& look) const {
    const Shaped& shaped = BreakLines(room.Size().x);
    // Kept to be put back at the end, since the batch goes on to draw other things.
    const Mat4 place = batch.place;
    const bool is_mirrored = batch.IsMirrored();
    if (is_mirrored) {  // back again, about the middle of the room
        // In a room from 0 to 200, what would stand at 30 goes to 170 in the mirrored space, and
        // so the letters can be read.
        batch.place[3] += place[0] * (2 * room.Center().x);
        batch.place[0] = -place[0];
    }
    // Left becomes right for a style that runs from right to left and in a mirrored batch. When
    // both are true, it is still turned around once.
    const Vec2 align(style_.right_to_left || is_mirrored ? 1 - look.align.x : look.align.x, look.align.y);
    auto each_shown = [&](auto draw) {
        shaped.EachLetter(room, align, [&](const AtlasPicture& picture, Vec2 foot, const Glyph& glyph) {
            const Character& character = shaped.characters[glyph.character];
            const Ink& ink = shaped.inks[character.ink];
            float size = ink.size;
            // An order of -1 becomes a huge number here and so gets no scale, like all letters
            // beyond the end of the list.
            if (size_t(character.order) < look.scales.size()) {
                const float scale = look.scales[character.order];
                // Scales the letter about its middle. At size 100, with an advance of 60 and a
                // scale of 0.5, the foot moves by 15 and 17.5.
                const Vec2 middle = foot + Vec2(glyph.advance * 0.5f, size * kMiddle);
                foot = middle + (foot - middle) * scale;
                size *= scale;
            }
            // Letters not shown yet have their place all the same, so nothing moves while a text
            // appears bit by bit.
            if (character.order < look.shown)
                draw(picture, foot, size, ink);
        });
    };

    // A round of its own before the letters, so that no edge covers a neighbour. With the look at
    // half its alpha, the edge keeps an eighth of its own.
    if (look.edge)
        each_shown([&](const AtlasPicture& picture, Vec2 foot, float size, const Ink& ink) {
            // It fades first, or it would shine through the letters as a muddy grey.
            const Color color = look.edge->WithAlpha(look.edge->a * look.color.a * look.color.a * look.color.a);
            foot.y -= size * kEdge;
            if (picture.is_field)  // a soft glow around it
                batch.AddLetter(picture, foot, size, {color.WithAlpha(color.a * 0.4f), 0.06f, 0.08f});
            batch.AddLetter(picture, foot, size, {color, ink.bold ? kBolder : 0, 0, true});
        });
    each_shown([&](const AtlasPicture& picture, Vec2 foot, float size, const Ink& ink) {
        // A tag replaces the colour of the look but fades with it: an alpha of 0.8 at half
        // strength becomes 0.4.
        Color color = look.color;
        if (!picture.is_field)
            color = Color().WithAlpha(look.color.a);  // pictures keep their own colours
        else if (ink.color)
            color = ink.color->WithAlpha(ink.color->a * look.color.a);
        batch.AddLetter(picture, foot, size, {color, ink.bold ? kBolder : 0});
    });
    batch.place = place;
}

// The first letter with a direction of its own decides. Digits and marks have none and are passed
// over, and without such a letter the answer is no. Unlike Read, it skips whatever stands between
// "<" and ">", be it a known tag or not.
bool RunsRightToLeft(std::string_view text) {
    while (!text.empty()) {
        if (size_t end = text.find('>'); text[0] == '<' && end != text.npos) {
            text.remove_prefix(end + 1);
            continue;
        }
        const FriBidiCharType type = fribidi_get_bidi_type(TakeCharacter(text));
        if (FRIBIDI_IS_STRONG(type))
            return FRIBIDI_IS_RTL(type);
    }
    return false;
}
