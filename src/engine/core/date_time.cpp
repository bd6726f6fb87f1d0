/*
 * Turns ticks of 100 ns into calendar dates and back, reads and writes dates as text, and tells
 * the time. A DateTime holds nothing but its ticks since 1 January of year 1, so year, month and
 * day are worked out anew through std::chrono at every call. The clock functions share state:
 * UtcNow asks earlier_moment first, then clock_by_hand, then the system, and LocalNow and Move
 * build on its answer.
 */
#include "engine/core/date_time.h"

#include <chrono>
#include <cmath>
#include <ctime>
#include <limits>
#include <optional>
#include <utility>

#include "engine/core/earlier_moment.h"
#include "engine/core/format.h"

namespace {

using std::chrono::days;
using std::chrono::sys_days;
using std::chrono::year_month_day;

constexpr sys_days kFirstDay = std::chrono::January / 1 / 1;
// sys_days{} is 1 January 1970, 719162 days after kFirstDay. The result, 621355968000000000 ticks,
// turns a count since 1970 into one since year 1 when added.
constexpr int64_t kUnixEpoch = int64_t((sys_days{} - kFirstDay).count()) * 86400 * TimeSpan::kSecond;

year_month_day Calendar(DateTime date) {
    return kFirstDay + days(int(date.ticks / (TimeSpan::kSecond * 86400)));
}

// Walks through a text from left to right.
struct Reader {
    // What is still unread. Skip and Number shorten it from the front, so an empty text at the end
    // means that nothing was left over.
    std::string_view text;

    bool Skip(char c) {
        if (text.empty() || text.front() != c)
            return false;
        text.remove_prefix(1);
        return true;
    }
    // Exactly so many digits.
    bool Number(int digits, int& number) {
        // A failure midway leaves the digits before it consumed and the number half built, so
        // callers must not read on from there as if nothing had happened.
        number = 0;
        for (; digits > 0; --digits) {
            if (text.empty() || text.front() < '0' || text.front() > '9')
                return false;
            number = number * 10 + (text.front() - '0');
            text.remove_prefix(1);
        }
        return true;
    }
};

std::optional<DateTime> clock_by_hand;
// The sum of all spans given to Move. Set leaves it alone: turning the clock isn't time that
// passes.
TimeSpan passed_by_hand;
// Filled only while AsIfAt runs its action. It goes before clock_by_hand.
std::optional<DateTime> earlier_moment;

}  // namespace

TimeSpan TimeSpan::FromSeconds(double seconds) {
    double ticks = seconds * kSecond;
    // NaN would slip through the comparison below, and llround has no defined result for it.
    if (std::isnan(ticks))
        return {};
    constexpr int64_t kLongest = std::numeric_limits<int64_t>::max();
    // As a double kLongest becomes 2^63, one more than an int64_t holds, hence >= and not >. The
    // lower end is -kLongest, which can still be negated.
    if (std::abs(ticks) >= double(kLongest))
        return {ticks > 0 ? kLongest : -kLongest};
    return {std::llround(ticks)};
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    // A day beyond the end of its month runs on into the next: 31 April becomes 1 May. Parse
    // therefore checks the calendar before it builds a date.
    sys_days date = std::chrono::year(year) / month / day;
    ticks = (date - kFirstDay).count() * kDay + ((hour * 60 + minute) * 60 + second) * TimeSpan::kSecond;
}

int DateTime::Year() const {
    return int(Calendar(*this).year());
}
int DateTime::Month() const {
    return int(unsigned(Calendar(*this).month()));
}
int DateTime::Day() const {
    return int(unsigned(Calendar(*this).day()));
}

DateTime DateTime::operator+(TimeSpan span) const {
    // Both checks compare the span with the room that is left, so a sum that would overflow is
    // never computed. With ticks at 100, a span of -100 or less gives kMin.
    if (span.ticks >= kMax.ticks - ticks)
        return kMax;
    if (span.ticks <= -ticks)
        return kMin;
    return DateTime(ticks + span.ticks);
}

DateTime DateTime::operator-(TimeSpan span) const {
    return *this + -span;
}

std::string DateTime::ToIso() const {
    // The added second puts a 1 in front that keeps the leading zeros: 5 ticks become "10000005",
    // and without the first character "0000005".
    std::string fraction = std::to_string(TimeSpan::kSecond + ticks % TimeSpan::kSecond).substr(1);
    return Format("{0:yyyy-MM-ddTHH:mm:ss}.{1}Z", *this, fraction);
}

bool DateTime::Parse(std::string_view text, DateTime& date) {
    Reader reader{text};
    int year, month, day, hour, minute, second;
    int64_t fraction = 0;
    // The fifth character tells the two forms apart: '-' in "2026-05-01", a digit in "05/01/2026".
    bool is_iso = text.size() > 4 && text[4] == '-';
    if (is_iso) {
        if (!(reader.Number(4, year) && reader.Skip('-') && reader.Number(2, month) && reader.Skip('-') &&
              reader.Number(2, day) && reader.Skip('T')))
            return false;
    } else if (!(reader.Number(2, month) && reader.Skip('/') && reader.Number(2, day) && reader.Skip('/') &&
                 reader.Number(4, year) && reader.Skip(' '))) {
        return false;
    }
    if (!(reader.Number(2, hour) && reader.Skip(':') && reader.Number(2, minute) && reader.Skip(':') &&
          reader.Number(2, second)))
        return false;
    if (is_iso) {
        if (reader.Skip('.')) {
            int digit;
            if (!reader.Number(1, digit))
                return false;
            // The first digit is worth 1000000 ticks, the seventh 1: ".25" gives 2000000 + 500000.
            // From the eighth on the unit is 0, so further digits are read but add nothing.
            int64_t unit = TimeSpan::kSecond;
            do
                fraction += digit * (unit /= 10);
            while (reader.Number(1, digit));
        }
        // The Z may be missing, so the answer doesn't matter.
        reader.Skip('Z');
    }
    year_month_day calendar = std::chrono::year(year) / month / day;
    // Year 0 is valid for std::chrono but lies before the first tick, so it needs its own check.
    // The caller's date is written only after all checks have passed.
    if (!reader.text.empty() || !calendar.ok() || year < 1 || hour > 23 || minute > 59 || second > 59)
        return false;
    date = DateTime(DateTime(year, month, day, hour, minute, second).ticks + fraction);
    return true;
}

DateTime Clock::UtcNow() {
    if (earlier_moment)
        return *earlier_moment;
    if (clock_by_hand)
        return *clock_by_hand;
    auto since_epoch = std::chrono::system_clock::now().time_since_epoch();
    return DateTime(kUnixEpoch + std::chrono::duration_cast<std::chrono::nanoseconds>(since_epoch).count() / 100);
}

DateTime Clock::LocalNow() {
    DateTime utc = UtcNow();
    // Whole seconds do, because only the offset is taken from the local time. The fraction stays
    // in utc.
    std::time_t seconds = (utc.ticks - kUnixEpoch) / TimeSpan::kSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    return utc + TimeSpan{local.tm_gmtoff * TimeSpan::kSecond};
}

TimeSpan Clock::Uptime() {
    if (clock_by_hand)
        return passed_by_hand;
    timespec time{};
    // CLOCK_BOOTTIME goes on counting while the machine sleeps, which CLOCK_MONOTONIC doesn't do
    // on Linux.
    clock_gettime(CLOCK_BOOTTIME, &time);
    return {time.tv_sec * TimeSpan::kSecond + time.tv_nsec / 100};
}

void Clock::Set(DateTime utc) {
    clock_by_hand = utc;
}
void Clock::Move(TimeSpan span) {
    // Starts from what UtcNow shows, so moving a clock that was still running also stops it, at
    // now plus the span.
    clock_by_hand = UtcNow() + span;
    passed_by_hand = passed_by_hand + span;
}
void Clock::AsIfAt(DateTime utc, const std::function<void()>& action) {
    // The destructor puts the former moment back even when the action throws. As it keeps what it
    // replaced, calls can be nested.
    struct End {
        std::optional<DateTime> before;
        ~End() { earlier_moment = before; }
    } end{std::exchange(earlier_moment, utc)};
    action();
}

void Clock::Release() {
    clock_by_hand.reset();
}
