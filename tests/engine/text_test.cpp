/*
 * Checks how text passes between UTF-8 and UTF-16, how it is counted, cased and sorted, and how
 * numbers are read from it. Most tests walk through a table of inputs and expected results, and
 * they share no state.
 */
#include "engine/core/text.h"

#include <gtest/gtest.h>

#include "engine/core/format.h"

namespace {

TEST(Text, EveryUnitSurvivesUtf8) {
    // A garbled save holds any unit at all, one after the other and in any order.
    for (int key : {0, 0x5A}) {
        std::u16string units;
        // The XOR only reorders the units, so the second round holds the same ones with other
        // neighbours.
        for (int unit = 0; unit < 0x10000; ++unit)
            units += char16_t(unit ^ key);
        // A low surrogate alone, a high one alone, a proper pair and a high one at the very end,
        // where nothing can follow.
        units += u"\xDC00\xD83C\xD83C\xDF31\xD800";
        std::string text = ToUtf8(units);
        EXPECT_TRUE(ToUtf16(text) == units);
        // The length counts UTF-16 units, so a character outside the basic plane counts as two.
        EXPECT_EQ(TextLength(text), units.size());
    }
}

TEST(Text, CountsAndReadsCharacters) {
    struct {
        std::string_view text;
        std::u16string_view units;
    } cases[] = {
        {"", u""},
        {"Gießen", u"Gießen"},
        {"🌱水", u"🌱水"},
        {"a\xFFz", u"a\uFFFDz"},
        {"\xC3", u"\uFFFD"},
        {"\xC0\x80", u"\uFFFD\uFFFD"},    // a zero in disguise
        {"\xE2\x82|", u"\uFFFD\uFFFD|"},  // cut short
        {"\xF5\x80\x80\x80", u"\uFFFD\uFFFD\uFFFD\uFFFD"},
    };
    // Bytes that form no character become one U+FFFD each: F5 80 80 80 gives four.
    for (auto& c : cases) {
        EXPECT_TRUE(ToUtf16(c.text) == c.units) << c.text;
        EXPECT_EQ(TextLength(c.text), c.units.size()) << c.text;
    }
}

TEST(Text, Case) {
    EXPECT_EQ(ToLower("DELETE Écrin ЯБЛОКО"), "delete écrin яблоко");
    EXPECT_EQ(ToUpper("pt-br é"), "PT-BR É");
    std::vector<std::string> names{"beet", "apple pie", "Beet", "Écrin", "apple", "Zinnia", "écran", "Apple"};
    // Letters decide first, then accents and case: "écran" comes before "Écrin" because a is
    // before i, and "apple" before "Apple" because only the case differs.
    std::sort(names.begin(), names.end(), [](auto& a, auto& b) { return CompareForPlayers(a, b, "fr") < 0; });
    EXPECT_EQ(names,
              (std::vector<std::string>{"apple", "Apple", "apple pie", "beet", "Beet", "écran", "Écrin", "Zinnia"}));
    EXPECT_LT(CompareForPlayers("ñame", "nube", "en"), 0);
    EXPECT_GT(CompareForPlayers("ñame", "nube", "es"), 0) << "there it is a letter of its own";
}

TEST(Text, ReadsNumbersOrSaysNo) {
    struct {
        const char* text;
        double value;
    } cases[] = {{"12", 12},      {" -0.5\n", -0.5},  {"+3", 3},
                 {".5", 0.5},     {"1,234", 1234},    {"-1,234,567.25", -1234567.25},
                 {"1e+21", 1e21}, {"999,999", 999999}};
    for (auto& c : cases) {
        double number = 0;
        EXPECT_TRUE(ParseNumber(c.text, number)) << c.text;
        EXPECT_EQ(number, c.value) << c.text;
    }
    // A refused text must leave the number as it was, so one variable goes through the whole list
    // and still has to be 7.
    double kept = 7;
    for (const char* text : {"", " ", "-", "+-1", "ten", "1.5k", "1,5", "1234,567", ",123", "1,,234", "1,234,",
                             "1.5,000", "inf", "nan", "0x10", "1 2", "1e999"})
        EXPECT_FALSE(ParseNumber(text, kept)) << text;
    EXPECT_EQ(kept, 7);

    int whole = 0;
    EXPECT_TRUE(ParseNumber(Format("{0:N0}", -2147483647), whole));
    EXPECT_EQ(whole, -2147483647);
    // One more than the largest int is refused instead of wrapping round.
    EXPECT_FALSE(ParseNumber("2147483648", whole));
    EXPECT_FALSE(ParseNumber("2.5", whole));
    float single = 0;
    EXPECT_TRUE(ParseNumber(Format("{0}", 0.1f), single));
    EXPECT_EQ(single, 0.1f);
}

TEST(Text, Forms) {
    // A blank becomes a plus, so a real plus has to be written as %2B.
    EXPECT_EQ(FormEncode("Hello, garden! 50% + é\n"), "Hello%2C+garden%21+50%25+%2B+%C3%A9%0A");
}

}  // namespace
