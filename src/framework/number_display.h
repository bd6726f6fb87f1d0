// How players read numbers and times: "1.50k" gold, "3:20" to go, "2h 0m" away.
#pragma once

#include <string>
#include <string_view>

#include "engine/core/date_time.h"

namespace DisplayNumberConverter {

// Cut, never rounded up, and from 999 on with a letter for each thousand: "5.50", "12", "0.99k", "12.34k", "1aa". Below
// the threshold (10 nearly everywhere) a number keeps its decimals.
std::string ConvertNumber(double value, float decimal_threshold);
bool HasDecimal(double value);
// What a player has typed, with the same letters in either case: "1.5k" gives 1500. 0 when it is no number.
double ConvertStringToScore(const std::string& text, int decimal_places);
// 0.125 gives "12%".
std::string ConvertNumberPercent(float fraction);

// As a clock: "1:15", "1:00:00", and days from about four on: "4.5d".
std::string ConvertTime(TimeSpan duration);
// For a time that runs down and is to keep its form: the form that suits it now, and that form for any time.
std::string GetTimeFormatString(TimeSpan duration);
std::string ConvertTimeWithFormat(TimeSpan duration, const std::string& format);

}  // namespace DisplayNumberConverter

namespace TimeSpanExtensions {

struct Units {
    std::string_view days = "d", hours = "h", minutes = "m", seconds = "s";
};

// The two largest units: "1d 5h", "2h 0m", "1m 1s", "9s", and "0.2s" below a second.
std::string GetDisplayTime(TimeSpan duration, const Units& units = {});
// Three of them: "1d 5h 0m".
std::string GetDisplayTimeExact(TimeSpan duration);

}  // namespace TimeSpanExtensions
