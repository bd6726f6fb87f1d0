// Dates, lengths of time, and the one clock that every date in the game comes from.
#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

// Counted in ticks of 100 ns. Can be negative.
struct TimeSpan {
    static constexpr int64_t kSecond = 10'000'000;

    int64_t ticks = 0;

    static TimeSpan FromSeconds(double seconds);
    static TimeSpan FromMinutes(double minutes) { return FromSeconds(minutes * 60); }
    static TimeSpan FromHours(double hours) { return FromSeconds(hours * 3600); }
    static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }

    // The parts that a clock shows: 90 minutes are 1 hour and 30 minutes.
    int Days() const { return int(ticks / (kSecond * 86400)); }
    int Hours() const { return int(ticks / (kSecond * 3600) % 24); }
    int Minutes() const { return int(ticks / (kSecond * 60) % 60); }
    int Seconds() const { return int(ticks / kSecond % 60); }
    int Milliseconds() const { return int(ticks / (kSecond / 1000) % 1000); }

    // The whole length in one unit: 90 minutes are 1.5 hours.
    double TotalDays() const { return TotalSeconds() / 86400; }
    double TotalHours() const { return TotalSeconds() / 3600; }
    double TotalMinutes() const { return TotalSeconds() / 60; }
    double TotalSeconds() const { return double(ticks) / kSecond; }

    auto operator<=>(const TimeSpan&) const = default;
    TimeSpan operator-() const { return {-ticks}; }
    TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }
    TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
};

// A date and time from year 1 to 9999, in UTC unless it came from Clock::LocalNow.
struct DateTime {
    // Marks for "never yet" and "not before the end of time". Sums stop at them instead of overflowing.
    static const DateTime kMin;
    static const DateTime kMax;

    int64_t ticks = 0;  // since the year 1

    constexpr DateTime() = default;
    constexpr explicit DateTime(int64_t its_ticks) : ticks(its_ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return TimeOfDay().Hours(); }
    int Minute() const { return TimeOfDay().Minutes(); }
    int Second() const { return TimeOfDay().Seconds(); }
    // Sunday is 0.
    int Weekday() const { return int((ticks / kDay + 1) % 7); }
    // The day at 00:00.
    DateTime Date() const { return DateTime(ticks - ticks % kDay); }
    TimeSpan TimeOfDay() const { return {ticks % kDay}; }

    auto operator<=>(const DateTime&) const = default;
    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const;
    TimeSpan operator-(DateTime earlier) const { return {ticks - earlier.ticks}; }
    DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }

    // "2026-05-01T18:30:00.0000000Z", exact to the tick. `Format("{0}", date)` gives "05/01/2026 18:30:00".
    std::string ToIso() const;
    // Reads both; false leaves the date as it was.
    static bool Parse(std::string_view text, DateTime& date);

private:
    static constexpr int64_t kDay = TimeSpan::kSecond * 86400;
};

inline constexpr DateTime DateTime::kMin{0};
inline constexpr DateTime DateTime::kMax{3155378975999999999};

template <>
struct std::hash<DateTime> {
    size_t operator()(DateTime date) const noexcept { return std::hash<int64_t>()(date.ticks); }
};

namespace Clock {

DateTime UtcNow();
// What the player's wall clock shows. For file names and notifications; never compare it with other dates.
DateTime LocalNow();

// How long the machine has been running, asleep or not. The player can't turn it, as he can the clock.
TimeSpan Uptime();

// From here on the clock shows this and moves by hand only.
void Set(DateTime utc);
// So much time passes.
void Move(TimeSpan span);
// Back to the machine's own time.
void Release();

}  // namespace Clock
