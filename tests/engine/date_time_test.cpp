/*
 * Checks sums that would leave the range of DateTime, the calendar, the reading and writing of
 * dates, and a clock moved by hand. Dates count in ticks of a ten-millionth of a second, starting
 * at kMin. Clock::Set holds until Release, so a test that sets the clock has to give it back.
 */
#include "engine/core/date_time.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "engine/core/format.h"

namespace {

TEST(DateTime, TheMarkersHoldAgainstAnySum) {
    // Far more ticks than 64 bits can count, so the span and the sums have to stop at a limit
    // instead of wrapping round.
    TimeSpan endless = TimeSpan::FromSeconds(1e300);
    EXPECT_EQ(DateTime::kMax.AddSeconds(10), DateTime::kMax);
    EXPECT_EQ(DateTime::kMin.AddSeconds(-10), DateTime::kMin);
    EXPECT_EQ(DateTime::kMin + endless, DateTime::kMax);
    EXPECT_EQ(DateTime::kMax + -endless, DateTime::kMin);
    EXPECT_EQ(DateTime::kMin + (DateTime::kMax - DateTime::kMin), DateTime::kMax);
    EXPECT_EQ(DateTime::kMin.AddSeconds(10) - DateTime::kMin, TimeSpan::FromSeconds(10));
    // The whole range is just under 3652059 days, so the difference still fits and keeps its sign.
    EXPECT_GT((DateTime::kMin - DateTime::kMax).TotalDays(), -3652060);
}

TEST(DateTime, Calendar) {
    DateTime leap(2028, 2, 29, 23, 59, 59);
    EXPECT_EQ(leap.Weekday(), 2);
    EXPECT_EQ(leap.AddSeconds(1), DateTime(2028, 3, 1));
    // Date drops the time of day. 366 days after 29 February 2028 is 1 March, as 2029 has no 29
    // February.
    EXPECT_EQ(leap.Date() + TimeSpan::FromDays(366), DateTime(2029, 3, 1));
    EXPECT_EQ(DateTime(2026, 5, 3).Weekday(), 0) << "a Sunday";
    EXPECT_EQ(DateTime(1970, 1, 1).ticks, 621355968000000000);
}

TEST(DateTime, ReadsBackWhatItWrites) {
    for (DateTime date : {DateTime::kMin, DateTime::kMax, DateTime(2026, 5, 1, 18, 30, 5),
                          DateTime(DateTime(2026, 5, 1).ticks + 1234567)}) {
        // A value that none of the dates has, so a Parse that writes nothing is noticed.
        DateTime read(1);
        EXPECT_TRUE(DateTime::Parse(date.ToIso(), read));
        EXPECT_EQ(read, date) << date.ToIso();
        EXPECT_TRUE(DateTime::Parse(Format("{0}", date), read));
        EXPECT_EQ(read.ticks, date.ticks / TimeSpan::kSecond * TimeSpan::kSecond) << "whole seconds";
    }
    EXPECT_EQ(DateTime::kMax.ToIso(), "9999-12-31T23:59:59.9999999Z");

    DateTime date;
    EXPECT_TRUE(DateTime::Parse("2026-05-01T18:30:05.25Z", date));
    EXPECT_EQ(date, DateTime(2026, 5, 1, 18, 30, 5) + TimeSpan::FromSeconds(0.25));
    EXPECT_TRUE(DateTime::Parse("2026-05-01T18:30:05", date));
    EXPECT_EQ(date, DateTime(2026, 5, 1, 18, 30, 5));
    // Among them are a 29 February outside a leap year, an hour 24, a point without digits and a
    // month with a sign. A failed Parse must leave date as it was.
    for (const char* wrong : {"", "soon", "2026-02-29T00:00:00Z", "2026-13-01T00:00:00Z", "2026-05-01T24:00:00Z",
                              "2026-05-01T18:30", "2026-05-01T18:30:05.Z", "2026-05-01T18:30:05Z!",
                              "0000-01-01T00:00:00Z", "05/01/26 18:30:05", "2026-+5-01T18:30:05Z"}) {
        EXPECT_FALSE(DateTime::Parse(wrong, date)) << wrong;
        EXPECT_EQ(date, DateTime(2026, 5, 1, 18, 30, 5));
    }
}

TEST(Clock, StandsStillByHand) {
    // The sign in TZ is turned round: EAST-2 is two hours ahead of UTC, so 00:30 is 02:30 there.
    // tzset makes the C library take up the change.
    setenv("TZ", "EAST-2", 1);
    tzset();
    Clock::Set(DateTime(2026, 7, 1, 23));
    Clock::Move(TimeSpan::FromMinutes(90));
    EXPECT_EQ(Clock::UtcNow(), DateTime(2026, 7, 2, 0, 30));
    EXPECT_EQ(Clock::LocalNow(), DateTime(2026, 7, 2, 2, 30));
    Clock::Release();
    unsetenv("TZ");
    tzset();
    EXPECT_LT(std::abs((Clock::UtcNow() - DateTime(1970, 1, 1)).TotalSeconds() - double(std::time(nullptr))), 2);
}

}  // namespace
