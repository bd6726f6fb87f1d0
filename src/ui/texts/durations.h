// Lengths of time with the units of the player's language.
#pragma once

#include <string>

#include "engine/core/date_time.h"

// The two largest units: "1d 5h", "1日 5時間".
std::string DurationText(TimeSpan duration);
