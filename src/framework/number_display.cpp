/*
 * Turns numbers and durations into short texts for players, and such number texts back into
 * numbers. Large numbers are divided by 1000 until they are small, and the count of divisions
 * picks the suffix; ConvertStringToScore goes the other way with the same list. For durations,
 * ConvertTime first picks a key by length, and ConvertTimeWithFormat turns the key into a layout.
 * Decimals of shortened numbers are cut to hundredths before they are written.
 */
#include "framework/number_display.h"

#include <limits>
#include <vector>

#include "engine/core/format.h"
#include "engine/core/rounding.h"
#include "engine/core/text.h"

namespace {

// One for each thousand: none, k, M, B, T, aa to az, ba to bz.
const std::vector<std::string>& Suffixes() {
    // Built on the first call and then shared. The index is the power of 1000, so "M" at 2 means a
    // million.
    static const auto suffixes = [] {
        std::vector<std::string> list{"", "k", "M", "B", "T"};
        for (char first : {'a', 'b'})
            for (char second = 'a'; second <= 'z'; ++second)
                list.push_back({first, second});
        return list;
    }();
    return suffixes;
}

// A cast to int beyond its range has no defined result, so ConvertNumber compares with this before
// it casts.
constexpr double kLargestInt = std::numeric_limits<int>::max();

// 8.2 times 100 is a hair less than 820, and many a price has gone through a float before.
double Hundredths(double value) {
    // The most that rounding to a float can take off, relative to the value. It lifts the
    // 819.99998 that comes from a float 8.2 just over 820 before the rest is cut.
    constexpr double kFloatError = double(std::numeric_limits<float>::epsilon()) / 2;
    return Truncate(value * 100 * (1 + kFloatError));
}

float CutToHundredths(double value) {
    return float(Hundredths(value)) / 100;
}

struct TimeForm {
    double from_seconds;
    const char* key;
};
// Must fall from entry to entry, as the first that fits is taken. The last one fits every duration
// and so ends the search.
constexpr TimeForm kTimeForms[] = {{338400, "338400"}, {84600, "84600"}, {36000, "36000"},
                                   {3600, "3600"},     {600, "600"},     {-HUGE_VAL, "default"}};

// Tenths are cut, not rounded: 270 milliseconds give 0.2.
std::string Tenths(TimeSpan duration, std::string_view unit) {
    return Format("{0}.{1}{2}", duration.Seconds(), std::abs(duration.Milliseconds() / 100), unit);
}

}  // namespace

std::string DisplayNumberConverter::ConvertNumber(double value, float decimal_threshold) {
    // Only negative numbers beyond an int go this way. Smaller ones count as below 999 further
    // down and get no suffix: -5000 becomes "-5,000".
    if (value < -kLargestInt)
        return "-" + ConvertNumber(-value, decimal_threshold);
    if (value >= 0 && value < 999 && value == int(value))  // most of all that are shown
        return std::to_string(int(value));
    if (value < 999) {
        // Less than a hundredth above a whole number counts as whole. Otherwise 3.456 with a
        // threshold of 10 becomes "3.45".
        bool is_whole = value - RoundDown(value) < double(0.01f);
        return value >= double(decimal_threshold) || is_whole ? Format("{0:N0}", ToInt(value))
                                                              : Format("{0:F2}", CutToHundredths(value));
    }
    size_t thousands = 0;
    // 1234567 is divided twice, to 1.234567, and ends as "1.23M".
    do {
        value /= 1000;
        ++thousands;
    } while (value >= 999 && thousands < Suffixes().size());
    // Asked the other way round because NaN fails every comparison and has to end here too.
    if (!(value * 100 <= kLargestInt))  // far beyond the last suffix, or no number
        return "???";
    // Here the count is one past the last suffix, so this must return before the list is read.
    if (thousands == Suffixes().size())
        return Format("{0:F2}???", CutToHundredths(value));
    const std::string& suffix = Suffixes()[thousands];
    if (!HasDecimal(value))
        return std::to_string(int(value)) + suffix;
    if (value >= 100)
        return Format("{0:F1}{1}", CutToHundredths(value), suffix);
    // Digits are taken one by one, so that zeros stay: 1050 gives 105 hundredths and "1.05k".
    const int hundredths = int(Hundredths(value));
    const char decimals[] = {'.', char('0' + hundredths / 10 % 10), char('0' + hundredths % 10)};
    std::string text = std::to_string(hundredths / 100);
    text.append(decimals, 3) += suffix;
    return text;
}

bool DisplayNumberConverter::HasDecimal(double value) {
    return value != std::trunc(value);
}

double DisplayNumberConverter::ConvertStringToScore(const std::string& text, int decimal_places) {
    std::string digits = ToLower(text);
    float factor = 1;
    // From the last one on, since "ak" is no k.
    for (size_t thousands = Suffixes().size(); --thousands > 0;) {
        // The loop stops before index 0, whose empty suffix would be found in any text.
        std::string suffix = ToLower(Suffixes()[thousands]);
        if (size_t at = digits.find(suffix); at != std::string::npos) {
            digits.erase(at, suffix.size());
            factor = std::pow(1000.0f, float(thousands));
            break;
        }
    }
    float number = 0;
    ParseNumber(digits, number);
    double places = std::pow(10, decimal_places);
    // Rounds before the factor comes in: "1.256k" with two places becomes 1.26 and then 1260.
    double rounded = RoundHalfEven(double(number) * places) / places;
    // Zero times an infinite factor would be NaN.
    return rounded == 0 ? 0 : rounded * double(factor);  // the largest factors are infinite
}

std::string DisplayNumberConverter::ConvertNumberPercent(float fraction) {
    // A half goes to the even number: 0.125 becomes "12%".
    return Format("{0}%", ToInt(double(RoundHalfEven(fraction * 100))));
}

std::string DisplayNumberConverter::ConvertTime(TimeSpan duration) {
    return ConvertTimeWithFormat(duration, GetTimeFormatString(duration));
}

std::string DisplayNumberConverter::GetTimeFormatString(TimeSpan duration) {
    const TimeForm* form = kTimeForms;
    while (duration.TotalSeconds() < form->from_seconds)
        ++form;
    return form->key;
}

std::string DisplayNumberConverter::ConvertTimeWithFormat(TimeSpan duration, const std::string& format) {
    if (format == "338400")
        return Format("{0:0.##}d", duration.TotalDays());
    // Hours are counted in total, since the hours of a time format start again after each day:
    // 90000 seconds become "25:00:00".
    if (format == "84600")
        return Format(R"({0}:{1:mm\:ss})", RoundDown(duration.TotalHours()), duration);
    if (format == "36000")
        return Format(R"({0:hh\:mm\:ss})", duration);
    if (format == "3600")
        return Format(R"({0:h\:mm\:ss})", duration);
    // Any unknown key gets the shortest layout too, as in "1:30" for 90 seconds.
    return Format(format == "600" ? R"({0:mm\:ss})" : R"({0:m\:ss})", duration);
}

std::string TimeSpanExtensions::GetDisplayTime(TimeSpan duration, const Units& units) {
    // Shows the largest unit that isn't zero and the next one. In a negative duration every part
    // is negative, so only the first keeps its sign: "-1h 30m".
    if (duration.Days())
        return Format("{0}{1} {2}{3}", duration.Days(), units.days, std::abs(duration.Hours()), units.hours);
    if (duration.Hours())
        return Format("{0}{1} {2}{3}", duration.Hours(), units.hours, std::abs(duration.Minutes()), units.minutes);
    if (duration.Minutes())
        return Format("{0}{1} {2}{3}", duration.Minutes(), units.minutes, std::abs(duration.Seconds()), units.seconds);
    // Zero, parts of a second and negative seconds are shown with tenths.
    return duration.Seconds() > 0 ? Format("{0}{1}", duration.Seconds(), units.seconds)
                                  : Tenths(duration, units.seconds);
}

std::string TimeSpanExtensions::GetDisplayTimeExact(TimeSpan duration) {
    // From an hour up there are three units, so 3725 seconds become "1h 2m 5s"; shorter durations
    // look as in GetDisplayTime.
    if (duration.Days())
        return Format("{0}d {1}h {2}m", duration.Days(), std::abs(duration.Hours()), std::abs(duration.Minutes()));
    if (duration.Hours())
        return Format("{0}h {1}m {2}s", duration.Hours(), std::abs(duration.Minutes()), std::abs(duration.Seconds()));
    return GetDisplayTime(duration);
}
