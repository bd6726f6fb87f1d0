// Enough of a save for the player to know it again: what all worlds share, and his first world.
#pragma once

#include <optional>

#include "engine/core/date_time.h"

class UserDataManager;
struct BackendRecords;

struct SaveSummary {
    DateTime saved;
    TimeSpan played;
    int plants = 0;
    int prestiges = 0;
    double lumen = 0;
    double gems = 0;

    // As it was last saved.
    static SaveSummary OfThisDevice(const UserDataManager& saves);
    // None when they hold no save. Throws a JsonError when any part of it can't be read.
    static std::optional<SaveSummary> Of(const BackendRecords& records, const UserDataManager& saves);
};
