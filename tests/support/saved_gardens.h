// Gardens as the model player has left them, in tests/gardens/: "early" after ten minutes, and "late" at the end of his
// first run, when the New Dawn has just come within reach. tools/saved_garden shows them, and makes them anew.
//
//     struct LateTest : GardenTest {
//         LateTest() { LaySavedGarden("late"); }
//     };
#pragma once

#include <string>

#include "engine/core/content.h"
#include "engine/core/date_time.h"
#include "engine/data/json.h"
#include "engine/device/files.h"

inline std::string SavedGardenFolder(const std::string& garden) {
    return ContentFolder() + "../tests/gardens/" + garden;
}

// The save files alone: no backups, and nothing of the device or the account.
inline void CopySaveFiles(const std::string& from, const std::string& to) {
    Files::CreateFolder(to);
    for (const std::string& name : Files::FilesIn(from))
        if (name.starts_with("game_key_") && name.ends_with(".json") && !name.ends_with("_backup.json"))
            Files::Write(to + "/" + name, Files::Read(from + "/" + name));
}

// Before the game starts, into a data folder that is not the player's own. The clock is set to the moment when the
// garden was left: move it on for a return after an absence.
inline void LaySavedGarden(const std::string& garden) {
    CopySaveFiles(SavedGardenFolder(garden), Files::DataFolder());
    Clock::Set(Json::Read<DateTime>(Files::Read(SavedGardenFolder(garden) + "/left_at.json")));
}

// What the game has saved last takes that garden's place.
inline void KeepAsSavedGarden(const std::string& garden) {
    CopySaveFiles(Files::DataFolder(), SavedGardenFolder(garden));
    Files::Write(SavedGardenFolder(garden) + "/left_at.json", Json::Write(Clock::UtcNow()));
}
