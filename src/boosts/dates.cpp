/*
 * Keeps waits bearable when the clock is turned: saved dates too far ahead are pulled back, and a
 * running wait looks at the clock again and again.
 */
#include "boosts/dates.h"

#include <algorithm>
#include <utility>

namespace {

constexpr double kDaysSatOut = 2;
constexpr double kSecondsBetweenLooks = 10;

Routine WaitFor(DateTime date, std::function<void()> action, std::function<DateTime()> clock) {
    // With 25 seconds to go it looks after 10, 20 and 25, so a clock set forward is noticed within
    // ten seconds.
    do
        co_await Wait::Seconds(std::clamp((date - clock()).TotalSeconds(), 0.0, kSecondsBetweenLooks));
    while (clock() <= date);
    action();
}

}  // namespace

DateTime Believable(DateTime saved, TimeSpan longest_wait, DateTime now) {
    // For a longest wait of 8 hours, a date 2 days ahead stays, but one 3 days ahead becomes 8
    // hours from now.
    const DateTime latest = now + longest_wait;
    return saved > latest + TimeSpan::FromDays(kDaysSatOut) ? latest : saved;
}

bool MovedDate::MakeBelievable(TimeSpan longest_wait, DateTime now) {
    const DateTime before = date;
    date = Believable(before, longest_wait, now);
    // The true date returns only once the moved one has passed and it lies within the longest wait
    // itself; it is cleared then, so it can't return twice.
    if (date != before)
        true_date = std::max(true_date, before);
    else if (date <= now && true_date <= now + longest_wait)
        date = std::max(date, std::exchange(true_date, {}));
    return date != before;
}

Routine DoAfterDate(Component& host, DateTime date, std::function<void()> action, std::function<DateTime()> clock) {
    return host.StartRoutine(WaitFor(date, std::move(action), std::move(clock)));
}
