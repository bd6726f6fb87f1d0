// For what should have happened at an earlier moment, when nobody could know of it yet.
#pragma once

#include <functional>

#include "engine/core/date_time.h"

namespace Clock {

// While the action runs, the clock shows this.
void AsIfAt(DateTime utc, const std::function<void()>& action);

}  // namespace Clock
