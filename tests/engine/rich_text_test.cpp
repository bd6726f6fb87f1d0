/*
 * Checks how marked-up text is read, measured, broken into lines, ordered and drawn. RichText
 * takes a text and a style; Size measures it within a width, and Draw adds one quad for a letter
 * or picture to a FlatBatch. The helpers turn these results into something to compare: LinesOf
 * counts lines by their height, and Shown finds out from the quads which letters stand where.
 * Widths are mostly taken from other texts, so few numbers depend on the font.
 */
#include "engine/canvas/rich_text.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/render/flat_batch.h"
#include "engine/render/font.h"

namespace {

// Lines of the usual height.
float LinesOf(const RichText& text, float widest = RichText::kAnyWidth) {
    return text.Size(widest).y / RichText("x", text.style()).Size().y;
}

// What a text shows, line by line from left to right.
std::string Shown(const char* text, const TextStyle& style, float width = 1000) {
    // Draws a text into a batch of its own and sorts the quads from top to bottom, then from left
    // to right. Quads whose middles differ by no more than 30 in height count as one line, since
    // letters do not all have their middles at the same height.
    auto letters_of = [](std::string_view what, const TextStyle& style, float room) {
        FlatBatch batch;
        RichText(what, style).Draw(batch, {Vec2(0), Vec2(room)}, {});
        std::vector<FlatQuad> quads = batch.quads();
        std::sort(quads.begin(), quads.end(), [](const FlatQuad& a, const FlatQuad& b) {
            return std::abs(a.center.y - b.center.y) > 30 ? a.center.y > b.center.y : a.center.x < b.center.x;
        });
        return quads;
    };
    std::string shown;
    float y = 0;
    // A drop of more than 30 from one quad to the next begins a new line, marked by a slash.
    for (const FlatQuad& quad : letters_of(text, style, width)) {
        if (!shown.empty() && y - quad.center.y > 30)
            shown += '/';
        y = quad.center.y;
        // A quad is known by its texels, compared with those of the letter drawn alone. Letters
        // not on this list leave no trace in the result, which is why the expected strings below
        // are shorter than their texts.
        for (const char* letter : {"1", "2", "5", "a", "b", "c", "ש", "ל", "ו", "ם", "(", ")", "水", "や"})
            if (std::equal(quad.texels, quad.texels + 4, letters_of(letter, {}, 1000)[0].texels))
                shown += letter;
    }
    return shown;
}

}  // namespace

TEST(RichText, TagsAreReadAndNeverMeasured) {
    Log::SetConsole(false);  // one sprite is not there
    struct Case {
        const char *tagged, *same_as;
        int visible;
    };
    // Spaces do not count as visible and a picture counts as one. Tags with an unknown name or
    // value stay as plain text: the fourth case counts 1 + 6 + 1 + 15 + 1 = 24. A closing tag
    // without an opening one vanishes, and so does a picture that can't be found.
    for (const Case& c : std::initializer_list<Case>{
             {"<color=blue>Grow</color> <color=\"#D85F4B80\">ripe</color>", "Grow ripe", 8},
             {"<size=\"40\">1<color=red>2<size=40>3</size></color></size>4", "1234", 4},
             {"<sprite name=\"ICON_lumen\"> 30K", "✨ 30K", 4},
             {"a <oops> b <color=nothing>c", "a <oops> b <color=nothing>c", 24},
             {"1 < 2 > 1</b></size>", "1 < 2 > 1", 5},
             {"<sprite name=\"no such thing\">5", "5", 1},
         }) {
        RichText tagged(c.tagged);
        EXPECT_NEAR(tagged.Size().x, RichText(c.same_as).Size().x, 0.2f) << c.tagged;
        EXPECT_EQ(tagged.Size().y, RichText(c.same_as).Size().y) << c.tagged;
        EXPECT_EQ(tagged.CountVisible(), c.visible) << c.tagged;
    }
    Log::SetConsole(true);
    EXPECT_GT(RichText("<b>5</b>").Size().x, RichText("5").Size().x);
    // A line is as high as its largest letter. The first line takes 80 for the b and the second
    // falls back to 40, together as high as one line of 120.
    EXPECT_EQ(RichText("a<size=80>b</size>\nc").Size().y, RichText("x", {.size = 120}).Size().y);
}

TEST(RichText, BreaksWhereTheScriptAllows) {
    struct Case {
        const char* text;
        const char* widest;  // as wide as this
        float lines;
    };
    // The room is exactly as wide as the second text. Spaces at a break need no room, so "one two"
    // is enough for its line. A word moves down whole if it can, and one too long for any line, as
    // the German one, is cut. A sign stays with its number.
    for (const Case& c : std::initializer_list<Case>{
             {"", "", 0},
             {"\n", "", 2},
             {"one\ntwo\n", "one two", 3},
             {"one two  three", "one two", 2},
             {"one two", "one tw", 2},
             {"Donaudampfschiff", "Donau", 3},
             {"-5 to +5", "-5 to +", 2},
             {"庭に花を植えましょう", "庭に花を植", 2},
             {"花です。水です", "花です", 3},  // no line begins with the full stop
             {"「花」「水」", "「花」「", 2},  // nor ends with an opening bracket
             {"مرحبا بكم في الحديقة", "في الحديقة", 2},
         })
        EXPECT_FLOAT_EQ(LinesOf(RichText(c.text), RichText(c.widest).Size().x), c.lines) << c.text;

    // The slash in the expected string marks the line break. The one in the text is not on the
    // list of Shown and leaves no trace.
    EXPECT_EQ(Shown("abc 1 / 2", {}, 140), "abc/12") << "a count stays with its goal";
    EXPECT_EQ(Shown("水を2本や", {}, 130), "水/2や") << "and a number with what it counts";
    EXPECT_EQ(Shown("庭の花に水をやりましょう。", {}, 450), "水/や")
        << "the last line gets a whole phrase, not \"う。\"";

    // Given exactly the room it asked for, a text stays as it was.
    for (const char* text : {"Light from your flora. Your jars hold 20K.", "花に水を。 ✨ 5",
                             "庭の花に水をやりましょう。", "حديقة 123 (ripe)"})
        for (float size : {17.3f, 40.f, 44.7f})
            for (float widest : {130.f, 301.f, RichText::kAnyWidth}) {
                // The odd sizes give widths that are no whole numbers. If Size rounded its width
                // down by ever so little, the last word would no longer fit in the second call and
                // the text would gain a line.
                RichText rich(text, {.size = size});
                Vec2 asked = rich.Size(widest);
                EXPECT_EQ(rich.Size(asked.x), asked) << text << " " << size << " " << widest;
            }
}

TEST(RichText, RunsFromRightToLeft) {
    // Expected strings hold the letters as they stand from left to right, so a Hebrew word appears
    // with its last letter first. The 12 follows the word and therefore stands to its left.
    EXPECT_EQ(Shown("abc שלום 12", {}), "abc12םולש");
    EXPECT_EQ(Shown("שלום 12 abc", {}), "abc12םולש") << "as its first letter runs";
    EXPECT_EQ(Shown("שלום 12 abc", {.right_to_left = true}), "abc12םולש");
    EXPECT_EQ(Shown("abc (5) שלום", {.right_to_left = true}), "םולשabc(5)");
    EXPECT_EQ(Shown("שלום (12) שלום", {.right_to_left = true}, 190), "(12)םולש/םולש");
    EXPECT_EQ(Shown("שלום 5 / 12", {.right_to_left = true}), "512םולש") << "a count comes before its goal, as in 5/12";
    EXPECT_EQ(Shown("abc 12 a", {}, 100), "abc/12a");
}

TEST(RichText, DrawsEachLetterAsAsked) {
    const Rect room{Vec2(0), Vec2(500, 100)};
    FlatBatch batch;
    auto draw = [&](const char* text, const TextLook& look, const TextStyle& style = {}) {
        batch.Clear();
        RichText(text, style).Draw(batch, room, look);
        return batch.quads();
    };
    const Color amber = Color::Hex(0xFFBE46);
    auto plain = draw("12 <color=#D85F4B>3</color> <sprite name=\"icon_lumen\">", {.color = amber.WithAlpha(0.5f)});
    ASSERT_EQ(plain.size(), 4u);
    // Colours are packed as alpha, blue, green, red from the highest byte down, so FFBE46 at half
    // alpha becomes 8046BEFF. Spaces make no quads, so the 3 is at index 2 and the picture at
    // index 3.
    EXPECT_EQ(plain[0].color, 0x8046BEFFu);
    EXPECT_EQ(plain[2].color, 0x804B5FD8u);
    EXPECT_EQ(plain[3].color, 0x80FFFFFFu) << "pictures keep their colours, and fade too";

    const TextLook fading{.color = Color().WithAlpha(0.5f), .edge = Color()};
    // The highest byte is alpha. At half alpha for the text, the edge has to be below a quarter.
    EXPECT_LT(draw("1", fading)[0].color >> 24, 0x40) << "the edge goes before the letter does";

    // There are two scales for three shown letters. A letter grows about its own middle, and one
    // beyond the end of the list keeps its size.
    const float scales[] = {2, 0.5f};
    auto scaled = draw("1234", {.shown = 3, .scales = scales});
    ASSERT_EQ(scaled.size(), 3u);
    auto still = draw("1234", {});
    EXPECT_FLOAT_EQ(scaled[0].half.x, still[0].half.x * 2);
    EXPECT_NEAR(scaled[0].center.x, still[0].center.x, 2);
    EXPECT_NEAR(scaled[0].center.y, still[0].center.y, 2);
    EXPECT_FLOAT_EQ(scaled[2].center.x, still[2].center.x) << "the others stay where they are";

    // Aligned to the end, both kinds of text touch the other side.
    EXPECT_GT(draw("1", {.align = {1, 1}})[0].center.x, 470);
    // An alignment of 1 means the end of the line, which is the left side for text that runs from
    // the right.
    EXPECT_LT(draw("1", {.align = {1, 1}}, {.right_to_left = true})[0].center.x, 30);
    EXPECT_LT(draw("1", {.align = {0, 0}})[0].center.y, 50);
}

TEST(RichText, ShowsWithTheFontsThatAreThere) {
    std::vector<std::string> errors;
    // The listener holds a reference to the local errors, so it must be removed before the test
    // ends.
    auto heard = Log::Written().Add([&](const LogLine& line) { errors.push_back(line.text); });
    FontFile missing("/nowhere/pretty.ttf", 0, "fonts-pretty"), other("/nowhere/prettier.ttf", 0, "fonts-pretty");
    Font font("Pretty", {&missing, &other, &Fonts::Emoji()});
    Font none("None", {&missing});
    Log::SetConsole(false);
    FlatBatch batch;
    RichText("a \u2728", {.font = &font}).Draw(batch, {Vec2(0), Vec2(500)}, {});
    // The files can't be opened, so the a has no picture and the emoji font gives the one quad.
    EXPECT_EQ(batch.quads().size(), 1u);
    EXPECT_EQ(RichText("abc", {.font = &none}).Size().x, 0);
    Log::SetConsole(true);
    Log::Written().Remove(heard);
    // Two missing files and two fonts name the same package, yet it is reported once.
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("install the package fonts-pretty"), std::string::npos);
}
