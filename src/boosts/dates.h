// Waiting for a date on a clock that the player can turn.
#pragma once

#include <functional>

#include "engine/core/date_time.h"
#include "engine/scene/routine.h"

// For a saved date that can't lie more than so long ahead. One that was written under a clock that ran days or years
// ahead is brought back, or the player would wait that long. A little less is sat out, so that nothing is paid twice.
DateTime Believable(DateTime saved, TimeSpan longest_wait = {}, DateTime now = Clock::UtcNow());

// A saved date that is brought back so, but knows where it belongs: it returns there once the clock is right again.
struct MovedDate {
    DateTime date;
    DateTime true_date = {};  // counts only while it is later

    // True when that has changed the date.
    bool MakeBelievable(TimeSpan longest_wait, DateTime now = Clock::UtcNow());
};

// Once the clock has passed the date, also when the game stood still meanwhile.
Routine DoAfterDate(Component& host, DateTime date, std::function<void()> action,
                    std::function<DateTime()> clock = Clock::UtcNow);
