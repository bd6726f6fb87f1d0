/*
 * Pins down the texts that Format makes of a pattern and its arguments. Each case gives the
 * pattern, the values and the exact result, from plain {0} places through number patterns to dates
 * and durations. The expected texts also fix what happens at the edges, such as null, doubled
 * braces, places without an argument, halves and negative zero.
 */
#include "engine/core/format.h"

#include <gtest/gtest.h>

namespace {

struct Carrot : Thing {
    const std::string& name() const override { return called; }
    std::string called = "carrot";
};

TEST(Format, Texts) {
    Carrot carrot;
    Ref<Carrot> ref = &carrot;
    const Thing* nobody = nullptr;
    std::string text = "seed";
    EXPECT_EQ(Format("{1}, {0} and {1}", text, "plot"), "plot, seed and plot");
    // Things are written by their name(), and both kinds of null leave nothing, not even a word
    // for it.
    EXPECT_EQ(Format("{0} {1} {2}{3}{4}.", true, ref, &carrot, nobody, nullptr), "True carrot carrot.");
    EXPECT_EQ(Format("{{0}} {{{0}}} }", 5), "{0} {5} }");
    EXPECT_EQ(Format("{0} {1} {x} {", "only"), "only {1} {x} {") << "what can't be filled stands as it is";
}

TEST(Format, Numbers) {
    // Halves round away from zero: 8.5 gives 9, 0.125 gives 0.13. What rounds to zero loses its
    // minus sign, as -0.4 does. After a semicolon stands the form for negative numbers.
    struct {
        const char* pattern;
        double value;
        const char* text;
    } cases[] = {
        {"{0}", 3, "3"},
        {"{0}", 2.5, "2.5"},
        {"{0}", 0.1 + 0.2, "0.30000000000000004"},
        {"{0}", 250000, "250000"},
        {"{0}", 1e21, "1e+21"},
        {"{0}", -0.0, "0"},
        {"{0}", INFINITY, "Infinity"},
        {"{0:N0}", 1234567.5, "1,234,568"},
        {"{0:N0}", 0.5, "1"},
        {"{0:n0}", -999.6, "-1,000"},
        {"{0:N1}", 1234.25, "1,234.3"},
        {"{0:N2}", 0.125, "0.13"},
        {"{0:N2}", 0.124999, "0.12"},
        {"{0:F0}", -0.4, "0"},
        {"{0:F0}", 8.5, "9"},
        {"{0:F1}", 250.5, "250.5"},
        {"{0:F2}", 1.5, "1.50"},
        {"{0:0.##}", 4, "4"},
        {"{0:0.##}", 0.256, "0.26"},
        {"{0:0.##}d", 3.5, "3.5d"},
        {"{0:#.##}", 0.5, ".5"},
        {"{0:#.##}", 12.345, "12.35"},
        {"{0:#.##}", 0, ""},
        {"{0:+0; -0}", 5, "+5"},
        {"{0:+0; -0}", -5, " -5"},
        {"{0:+0; -0}", 0, "+0"},
    };
    for (auto& c : cases)
        EXPECT_EQ(Format(c.pattern, c.value), c.text) << c.pattern << " of " << c.value;

    EXPECT_EQ(Format("{0} {1}", 0.1f, 1e-7f), "0.1 1e-07");
    EXPECT_EQ(Format("{0} {0:D2} {1:d2} {2:D2} {0:d}", 7, -7, 123), "7 07 -07 123 7");
    // The first number is 2^53 + 1, which a double can't hold, so integers must not pass through
    // one.
    EXPECT_EQ(Format("{0:N0} {1:F2} {2}", 9007199254740993, 12, INT64_MIN),
              "9,007,199,254,740,993 12.00 -9223372036854775808");
    EXPECT_EQ(Format("{0:+0; -0} {0:-0} {1:+0}", -5, 5), " -5 --5 +5");
    // 1e300 has 301 digits, and a comma before each group of three after the first digit makes 100
    // more.
    EXPECT_EQ(Format("{0:N0}", 1e300).size(), 301 + 100);
}

TEST(Format, DatesAndDurations) {
    // One day, 2:03:04 and nine tenths; the fraction is dropped, not rounded up to 5 seconds.
    TimeSpan span = TimeSpan::FromSeconds(26 * 3600 + 3 * 60 + 4.9);
    EXPECT_EQ(Format(R"({0:m\:ss} {0:mm\:ss} {0:h\:mm\:ss} {0:hh\:mm} {0:dd\:hh\:mm\:ss})", span),
              "3:04 03:04 2:03:04 02:03 01:02:03:04");
    EXPECT_EQ(Format("{0:%d}d {0:%h}h {0:%m}m {0:%s}s {0}", span), "1d 2h 3m 4s 1.02:03:04");
    EXPECT_EQ(Format(R"({0:m\:ss} {0})", -TimeSpan::FromSeconds(65)), "1:05 -00:01:05");

    DateTime evening(2026, 5, 1, 18, 3, 9);
    EXPECT_EQ(Format("{0:MM/dd hh:mm:ss}|{0:yyyy-MM-dd_HH-mm-ss}|{0:MM_dd_HHmmss}|{0}", evening),
              "05/01 06:03:09|2026-05-01_18-03-09|05_01_180309|05/01/2026 18:03:09");
    // Midnight and noon are both 12 on the twelve-hour clock, not 00.
    EXPECT_EQ(Format("{0:hh} {1:hh}", evening.Date(), DateTime(2026, 5, 1, 12)), "12 12");
}

}  // namespace
