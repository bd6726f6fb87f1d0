#include "engine/canvas/rich_text.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"

namespace {

// Lines of the usual height.
float LinesOf(const RichText& text, float widest = RichText::kAnyWidth) {
    return text.Size(widest).y / RichText("x", text.style()).Size().y;
}

}  // namespace

TEST(RichText, TagsAreReadAndNeverMeasured) {
    struct Case {
        const char *tagged, *same_as;
        int visible;
    };
    for (const Case& c : std::initializer_list<Case>{
             {"<color=blue>Grow</color> <color=\"#D85F4B80\">ripe</color>", "Grow ripe", 8},
             {"<size=\"40\">1<color=red>2<size=40>3</size></color></size>4", "1234", 4},
             {"<sprite name=\"ICON_lumen\"> 30K", "✨ 30K", 4},
             {"a <oops> b <color=nothing>c", "a <oops> b <color=nothing>c", 24},
             {"1 < 2 > 1</b></size>", "1 < 2 > 1", 5},
             {"<sprite name=\"no such thing\">5", "5", 1},
         }) {
        RichText tagged(c.tagged);
        EXPECT_EQ(tagged.Size(), RichText(c.same_as).Size()) << c.tagged;
        EXPECT_EQ(tagged.CountVisible(), c.visible) << c.tagged;
    }
    EXPECT_GT(RichText("<b>5</b>").Size().x, RichText("5").Size().x);
    EXPECT_EQ(RichText("a<size=80>b</size>\nc").Size().y, RichText("x", {.size = 120}).Size().y);
}

TEST(RichText, BreaksWhereTheScriptAllows) {
    struct Case {
        const char* text;
        const char* widest;  // as wide as this
        float lines;
    };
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

    // Given exactly the room it asked for, a text stays as it was.
    for (const char* text : {"Light from your flora. Your jars hold 20K.", "花に水を。 ✨ 5", "حديقة 123 (ripe)"})
        for (float size : {17.3f, 40.f, 44.7f})
            for (float widest : {130.f, 301.f, RichText::kAnyWidth}) {
                RichText rich(text, {.size = size});
                Vec2 asked = rich.Size(widest);
                EXPECT_EQ(rich.Size(asked.x), asked) << text << " " << size << " " << widest;
            }
}
