/*
 * Fills the numbered places of a text, writing each value by its kind. FormatValues walks from
 * brace to brace and hands the pattern behind the colon to FormatValue::AppendTo, which picks the
 * writer. Patterned numbers go through AppendNumber, which passes on to AppendMasked what isn't a
 * letter with an optional digit; both take their rounded digits from Digits. Dates and durations
 * share AppendParts. The writers append to one string and don't depend on the locale.
 */
#include "engine/core/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/core/text.h"

namespace {

// A number written out with so many decimals, in two pieces without a sign.
class Digits {
public:
    // A whole number has only zeros as decimals. One more is written where the point would be, and
    // Split leaves it out: 7 with two decimals is "7000" in the buffer, cut into "7" and "00".
    Digits(int64_t value, int decimals) {
        // Negated as unsigned, because the lowest int64_t has no positive counterpart.
        uint64_t size = value < 0 ? 0 - uint64_t(value) : uint64_t(value);
        char* end = std::to_chars(buffer_, std::end(buffer_), size).ptr;
        Split(std::fill_n(end, decimals ? decimals + 1 : 0, '0'), decimals);
        is_negative = value < 0;
    }
    Digits(double value, int decimals) {
        double size = std::abs(value);
        Split(Write(size, decimals), decimals);
        auto is_zero = [](char c) { return c == '0'; };
        // The sign is judged after rounding: -0.004 with two decimals is "0.00", not "-0.00".
        is_negative = value < 0 && !(std::all_of(whole.begin(), whole.end(), is_zero) &&
                                     std::all_of(fraction.begin(), fraction.end(), is_zero));
    }
    // whole and fraction point into the object's own buffer_, so a copy would look into the other
    // object.
    Digits(const Digits&) = delete;

    bool is_negative;
    std::string_view whole;
    std::string_view fraction;

private:
    // Writes the rounded size to the start of buffer_ and returns its end. The quick way leaves
    // the point's place unset, which is harmless because Split skips that character.
    char* Write(double size, int decimals) {
        // Most numbers are small and far from a half: whole numbers do for them, in a fraction of the library's time.
        constexpr int64_t kPowers[] = {1, 10, 100};
        if (decimals < std::ssize(kPowers) && size < 1e9) {
            // Adding a half and cutting off rounds: 1234.567 with two decimals gives 123457.2, so
            // 123457 units, split into 1234 and 57.
            const double scaled = size * double(kPowers[decimals]) + 0.5;
            int64_t units = int64_t(scaled);
            // A rest close to 0 or 1 means that the size is close to a half. There the error of
            // the multiplication could tip the result, so the slower way decides.
            if (const double rest = scaled - double(units); rest > 0.001 && rest < 0.999) {
                char* point = std::to_chars(buffer_, std::end(buffer_), units / kPowers[decimals]).ptr;
                for (int i = decimals; i > 0; --i, units /= 10)
                    point[i] = char('0' + units % 10);
                return decimals ? point + decimals + 1 : point;
            }
        }
        // The library rounds an exact half to the even digit. It is one when size * 2^(decimals + 1) is an odd number.
        if (std::fmod(std::ldexp(size, decimals + 1), 2) == 1)
            size = std::nextafter(size, HUGE_VAL);
        // 0.125 with two decimals arrives here just above the half and becomes 0.13. Unchanged it
        // would become 0.12.
        return std::to_chars(buffer_, std::end(buffer_), size, std::chars_format::fixed, decimals).ptr;
    }
    void Split(const char* end, int decimals) {
        whole = {buffer_, size_t(end - buffer_) - size_t(decimals ? decimals + 1 : 0)};
        fraction = {end - decimals, size_t(decimals)};
    }

    // With a point and the 15 decimals that Mask permits at most, 325 characters are needed.
    char buffer_[352];  // the largest double has 309 digits
};

void AppendGrouped(std::string& out, std::string_view digits) {
    for (size_t i = 0; i < digits.size(); ++i) {
        // A comma stands where the digits still to come are a multiple of three: in "1200" before
        // the 2.
        if (i > 0 && (digits.size() - i) % 3 == 0)
            out += ',';
        out += digits[i];
    }
}

// "0" stands for a digit, "#" for one that is left out when it says nothing.
struct Mask {
    // "+0.0#" gives "+" before, at least one whole digit, two decimals to round to, and one
    // decimal that must stay.
    explicit Mask(std::string_view pattern) {
        size_t begin = std::min(pattern.find_first_of("0#."), pattern.size());
        size_t end = pattern.find_last_of("0#.") + 1;
        before = pattern.substr(0, begin);
        if (begin == pattern.size())
            return;
        after = pattern.substr(end);
        std::string_view places = pattern.substr(begin, end - begin);
        size_t dot = std::min(places.find('.'), places.size());
        least_whole = size_t(std::count(places.begin(), places.begin() + ptrdiff_t(dot), '0'));
        std::string_view fraction = places.substr(std::min(dot + 1, places.size()));
        decimals = int(std::min<size_t>(fraction.size(), 15));
        // Without a "0" find_last_of gives npos, and npos + 1 is 0: all decimals may then go.
        least_fraction = fraction.find_last_of('0') + 1;
    }

    std::string_view before, after;
    size_t least_whole = 0;
    int decimals = 0;
    size_t least_fraction = 0;
};

template <class Number>
void AppendMasked(std::string& out, Number value, std::string_view pattern) {
    size_t split = pattern.find(';');
    Mask mask(pattern.substr(0, split));
    Digits digits(value, mask.decimals);
    // Asked after rounding, so a number that rounds to zero keeps to the first pattern.
    if (digits.is_negative) {
        // The second pattern gets the number without its sign and must bring its own, as "+0; -0"
        // does.
        if (split != std::string_view::npos)
            return AppendMasked(out, -value, pattern.substr(split + 1));
        out += '-';
    }
    // A lone zero counts as no digit, so the mask decides: 0.5 is ".5" under "#.#" and "0.5" under
    // "0.#".
    std::string_view whole = digits.whole == "0" ? "" : digits.whole;
    std::string_view fraction = digits.fraction;
    // Under "0.##" 1.50 becomes "1.5", and 2.00 loses its whole fraction and with it the point.
    while (fraction.size() > mask.least_fraction && fraction.back() == '0')
        fraction.remove_suffix(1);
    out += mask.before;
    out.append(mask.least_whole - std::min(mask.least_whole, whole.size()), '0');
    out += whole;
    if (!fraction.empty())
        (out += '.') += fraction;
    out += mask.after;
}

template <class Number>
void AppendNumber(std::string& out, Number value, std::string_view pattern) {
    char kind = char(pattern[0] | 0x20);  // in lower case
    bool has_count = pattern.size() == 2 && IsDigit(pattern[1]);
    // A letter followed by anything but a single digit is read as a mask.
    if ((kind != 'n' && kind != 'f' && kind != 'd') || (pattern.size() > 1 && !has_count))
        return AppendMasked(out, value, pattern);

    // For "d" this is the least number of whole digits, for "n" and "f" the number of decimals.
    int count = has_count ? pattern[1] - '0' : kind == 'd' ? 1 : 2;
    Digits digits(value, kind == 'd' ? 0 : count);
    if (digits.is_negative)
        out += '-';
    // The sign is already out, so the zeros come behind it: -7 under "D3" is "-007".
    if (kind == 'd')
        out.append(size_t(std::max(0, count - int(digits.whole.size()))), '0');
    if (kind == 'n')
        AppendGrouped(out, digits.whole);
    else
        out += digits.whole;
    if (!digits.fraction.empty())
        (out += '.') += digits.fraction;
}

// The fewest digits that read back as the same number.
template <class Number>
void AppendShortest(std::string& out, Number value) {
    Number size = std::abs(value);
    bool is_handy = size == 0 || (size >= Number(1e-5) && size < Number(1e15));
    char buffer[64];
    // Negative zero equals 0 too, so it is replaced here and shows no minus.
    char* end = std::to_chars(buffer, std::end(buffer), value == 0 ? 0 : value,
                              is_handy ? std::chars_format::fixed : std::chars_format::scientific)
                    .ptr;
    out.append(buffer, end);
}

// NaN and the infinities must be caught first, as they have no digits to lay out. A float goes
// back to its own type for the shortest form: 0.1f is "0.1", while its double would need
// "0.10000000149011612".
void AppendReal(std::string& out, double value, bool is_float, std::string_view pattern) {
    if (std::isnan(value))
        out += "NaN";
    else if (std::isinf(value))
        out += value < 0 ? "-Infinity" : "Infinity";
    else if (!pattern.empty())
        AppendNumber(out, value, pattern);
    else if (is_float)
        AppendShortest(out, float(value));
    else
        AppendShortest(out, value);
}

// Puts a number for each run of one letter, at least as long as the run; `part` gives -1 for a letter without meaning.
template <class Part>
void AppendParts(std::string& out, std::string_view pattern, Part part) {
    for (size_t i = 0; i < pattern.size();) {
        char letter = pattern[i];
        // A percent sign vanishes. A backslash vanishes too, but the character behind it is
        // written as it is, even if it is a letter with a meaning.
        if (letter == '%' || letter == '\\') {
            if (letter == '\\' && i + 1 < pattern.size())
                out += pattern[++i];
            ++i;
            continue;
        }
        int number = part(letter);
        if (number < 0) {
            out += letter;
            ++i;
            continue;
        }
        // A run that reaches the end of the pattern gives npos, which min turns into the pattern's
        // size.
        size_t run = std::min(pattern.find_first_not_of(letter, i), pattern.size()) - i;
        std::string digits = std::to_string(number);
        out.append(run - std::min(run, digits.size()), '0');
        out += digits;
        i += run;
    }
}

void AppendDate(std::string& out, DateTime date, std::string_view pattern) {
    AppendParts(out, pattern.empty() ? "MM/dd/yyyy HH:mm:ss" : pattern, [date](char letter) {
        switch (letter) {
            case 'y': return date.Year();
            case 'M': return date.Month();
            case 'd': return date.Day();
            case 'H': return date.Hour();
            // Midnight and noon both show 12: hour 0 gives 11 % 12 + 1, and hour 13 gives 24 % 12
            // + 1, which is 1.
            case 'h': return (date.Hour() + 11) % 12 + 1;
            case 'm': return date.Minute();
            case 's': return date.Second();
            default: return -1;
        }
    });
}

void AppendSpan(std::string& out, TimeSpan span, std::string_view pattern) {
    if (pattern.empty()) {
        if (span.ticks < 0)
            out += '-';
        pattern = span.Days() ? "d.hh:mm:ss" : "hh:mm:ss";
    }
    AppendParts(out, pattern, [span](char letter) {
        switch (letter) {
            // The parts of a negative span are negative, and AppendParts would take such a number
            // for a letter without meaning.
            case 'd': return std::abs(span.Days());
            case 'h': return std::abs(span.Hours());
            case 'm': return std::abs(span.Minutes());
            case 's': return std::abs(span.Seconds());
            default: return -1;
        }
    });
}

}  // namespace

// kind_ tells which member of the union is valid. Dates and spans travel as ticks in whole_; a
// text ignores its pattern.
void FormatValue::AppendTo(std::string& out, std::string_view pattern) const {
    switch (kind_) {
        case kNone: break;
        case kText: out += text_; break;
        case kWhole: AppendNumber(out, whole_, pattern.empty() ? "d" : pattern); break;
        case kFloat:
        case kDouble: AppendReal(out, real_, kind_ == kFloat, pattern); break;
        case kDate: AppendDate(out, DateTime(whole_), pattern); break;
        case kSpan: AppendSpan(out, TimeSpan{whole_}, pattern); break;
    }
}

std::string FormatValues(std::string_view text, std::initializer_list<FormatValue> values) {
    std::string out;
    out.reserve(text.size() + 16 * values.size());
    while (true) {
        // find_first_of would call the library for every letter.
        const auto brace =
            size_t(std::ranges::find_if(text, [](char c) { return c == '{' || c == '}'; }) - text.begin());
        if (brace == 1)  // most often a blank
            out += text[0];
        else if (brace > 1)
            out += text.substr(0, brace);
        if (brace == text.size())
            return out;
        text.remove_prefix(brace);

        size_t index = 0, at = 1;
        // At most three digits are read, so the index can't overflow.
        for (; at < text.size() && IsDigit(text[at]) && at < 4; ++at)
            index = index * 10 + size_t(text[at] - '0');
        // The first closing brace ends the place, so a pattern can't contain one.
        size_t close = at < text.size() && text[at] == '}' ? at : text.find('}', at);
        bool is_place = text[0] == '{' && at > 1 && close != std::string_view::npos && index < values.size() &&
                        (close == at || text[at] == ':');
        if (is_place) {
            // In "{1:N0}" at is 2 and close is 5, which leaves "N0" as the pattern.
            values.begin()[index].AppendTo(out, close == at ? "" : text.substr(at + 1, close - at - 1));
            text.remove_prefix(close + 1);
        } else {
            out += text[0];
            // A doubled brace is consumed whole and gives one. Otherwise only the brace is written
            // and the rest is read on as plain text, so "{7}" without such a value comes out
            // unchanged.
            text.remove_prefix(text.size() > 1 && text[1] == text[0] ? 2 : 1);
        }
    }
}
