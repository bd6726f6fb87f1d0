// Texts with places to fill: Format("{0} of {1:N0}", name, 1200) gives "Carrot of 1,200".
//
// Numbers    {0} shortest form   {0:N1} 1,234.5   {0:F2} 1234.50   {0:D2} 07   {0:0.##}   {0:+0; -0}
// Durations  {0:h\:mm\:ss}, {0:%d}: the parts, not the totals
// Dates      {0} 05/01/2026 18:30:00   {0:yyyy-MM-dd_HH-mm-ss}   {0:MM/dd hh:mm:ss} with 12 hours
//
// The same everywhere, whatever the machine's language. An exact half is rounded away from zero.
#pragma once

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/core/date_time.h"
#include "engine/core/ref.h"

// Anything that a text can show.
class FormatValue {
public:
    FormatValue(std::nullptr_t) {}
    FormatValue(std::same_as<bool> auto value) : FormatValue(value ? "True" : "False") {}
    template <std::integral T>
        requires(!std::same_as<T, bool> && !std::same_as<T, char>)
    FormatValue(T value) : kind_(kWhole), whole_(int64_t(value)) {}
    FormatValue(float value) : kind_(kFloat), real_(double(value)) {}
    FormatValue(double value) : kind_(kDouble), real_(value) {}
    FormatValue(std::string_view text) : kind_(kText), text_(text) {}
    FormatValue(const std::string& text) : kind_(kText), text_(text) {}
    FormatValue(const char* text) : kind_(kText), text_(text) {}
    FormatValue(DateTime date) : kind_(kDate), whole_(date.ticks) {}
    FormatValue(TimeSpan span) : kind_(kSpan), whole_(span.ticks) {}
    // Shows its name; none shows nothing.
    FormatValue(const Thing* thing) {
        if (thing)
            *this = FormatValue(thing->name());
    }

    void AppendTo(std::string& out, std::string_view pattern) const;

private:
    enum Kind { kNone, kWhole, kFloat, kDouble, kText, kDate, kSpan };

    Kind kind_ = kNone;
    union {
        int64_t whole_ = 0;
        double real_;
        std::string_view text_;
    };
};

std::string FormatValues(std::string_view text, std::initializer_list<FormatValue> values);

// "{{" and "}}" give single braces. A place for which there is no value stands as it is.
template <class... Values>
std::string Format(std::string_view text, const Values&... values) {
    return FormatValues(text, {FormatValue(values)...});
}
