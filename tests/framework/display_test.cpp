// What players and developers read.
#include "engine/core/format.h"
#include "framework/loggers.h"
#include "framework/number_display.h"
#include "support/engine_test.h"

namespace {

using namespace DisplayNumberConverter;

TEST(DisplayTest, Numbers) {
    struct Case {
        double value;
        const char* text;
        float threshold = 10;
    };
    // Digits are cut, not rounded: 12345 gives 12.34k. The next unit begins at 999, which
    // therefore reads 0.99k. Below the threshold two decimals are kept, so 5.5 is 5.50 with 10 but
    // 5 with 0. Though 1.15f lies slightly under 1.15, it must not drop to 1.14.
    for (const Case& test :
         {Case{5.5, "5.50"},     Case{5.004, "5"},       Case{7, "7"},           Case{12.75, "12"},
          Case{998.9, "998"},    Case{999, "0.99k"},     Case{1000, "1k"},       Case{1500, "1.50k"},
          Case{12345, "12.34k"}, Case{250000, "250k"},   Case{250500, "250.5k"}, Case{1234567, "1.23M"},
          Case{8200, "8.20k"},   Case{1.15f, "1.15"},    Case{999999, "0.99M"},  Case{1e15, "1aa"},
          Case{5.5, "5", 0},     Case{1e171, "1.00???"}, Case{1e300, "???"},     Case{INFINITY, "???"},
          Case{NAN, "???"},      Case{-5e12, "-5T"},     Case{-5.5, "-5.50"},    Case{0, "0"}})
        EXPECT_EQ(ConvertNumber(test.value, test.threshold), test.text) << test.value;
    EXPECT_EQ(ConvertNumberPercent(0.125f), "12%");
}

TEST(DisplayTest, TypedNumbers) {
    struct Case {
        const char* text;
        double value;
    };
    // Typed numbers are rounded to the two places asked for, so 1.236 gives 1.24. The units are
    // powers of 1000 in single precision, which is why 1t is not an even 10^12. A unit without a
    // number counts as 0.
    for (const Case& test :
         {Case{"1.5k", 1500}, Case{"2M", 2e6}, Case{"abc", 0}, Case{"1t", 999999995904}, Case{"1.236", 1.24},
          Case{"1,200", 1200}, Case{"2ab", 2 * double(std::pow(1000.0f, 6.0f))}, Case{"ai", 0}, Case{"0bz", 0}})
        EXPECT_EQ(ConvertStringToScore(test.text, 2), test.value) << test.text;
}

TEST(DisplayTest, Times) {
    struct Case {
        double seconds;
        const char* clock;
        const char* units;
        const char* exact;
    };
    // The clock lets hours run past a day, 27:46:40, but shows four full days as 4d. The units
    // stop after the two largest parts, the exact form after three.
    for (const Case& test :
         {Case{0, "0:00", "0.0s", "0.0s"}, Case{0.25, "0:00", "0.2s", "0.2s"}, Case{75, "1:15", "1m 15s", "1m 15s"},
          Case{3599, "59:59", "59m 59s", "59m 59s"}, Case{3600, "1:00:00", "1h 0m", "1h 0m 0s"},
          Case{84599, "23:29:59", "23h 29m", "23h 29m 59s"}, Case{100000, "27:46:40", "1d 3h", "1d 3h 46m"},
          Case{345600, "4d", "4d 0h", "4d 0h 0m"}}) {
        TimeSpan span = TimeSpan::FromSeconds(test.seconds);
        EXPECT_EQ(ConvertTime(span), test.clock);
        EXPECT_EQ(TimeSpanExtensions::GetDisplayTime(span), test.units);
        EXPECT_EQ(TimeSpanExtensions::GetDisplayTimeExact(span), test.exact);
    }
    // The form is taken from the longer span and used for a shorter one, so a countdown from an
    // hour keeps its hours: 0:59:59 and not 59:59.
    std::string form = GetTimeFormatString(TimeSpan::FromSeconds(3600));
    EXPECT_EQ(ConvertTimeWithFormat(TimeSpan::FromSeconds(3599), form), "0:59:59");
}

struct LoggersTest : EngineTest {};

TEST_F(LoggersTest, MuteAndSingleOutMessages) {
    auto* logger = Assets::Create<DebugLogger>("saves");
    logger->LogWarning("switched off");
    logger->_show_logs = true;
    logger->_prefix = "Save";
    logger->_prefix_color = {1, 0, 0, 1};
    logger->LogWarning("done");
    // The warning given before logging was switched on is lost, not kept for later.
    EXPECT_EQ(Complaints(), "<color=#FF0000FF>[Save]</color> done");

    struct Case {
        std::vector<std::string> block_list, filter_list;
        const char* shown;
    };
    logger->_prefix.clear();
    // A filter outranks the block list: with cloud in both, cloud is shown and the rest is not.
    // The leading space remains from the empty prefix.
    for (const Case& test :
         {Case{{"cloud"}, {}, " file;  3"}, Case{{"cloud"}, {"cloud"}, " cloud"}, Case{{}, {"file"}, " file"}}) {
        logger->block_list = test.block_list;
        logger->filter_list = test.filter_list;
        logger->LogWarning("cloud");
        logger->LogWarning("file");
        logger->LogWarning(3);
        EXPECT_EQ(Complaints(), test.shown);
    }
    EXPECT_EQ(DebugLoggerHub::general_logger(), nullptr);
}

}  // namespace
