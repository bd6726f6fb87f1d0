/*
 * Checks that stored values outlive a restart and that a damaged preferences file costs no more
 * than its contents. A test writes through Preferences or straight into the file, calls StartAnew
 * to drop what memory holds, and then reads what the disk gives back.
 */
#include "engine/device/preferences.h"

#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/device/files.h"

namespace {

// Forgets what is in memory, as a new start does.
void StartAnew() {
    // Asking for a key while the folder is another one makes Preferences let go of the values it
    // has loaded. The next question after the switch back reads the file again.
    std::string folder = Files::DataFolder();
    Files::SetDataFolder(folder + "/other");
    Preferences::Has("");
    Files::SetDataFolder(folder);
}

TEST(Preferences, LastOverStarts) {
    EXPECT_FALSE(Preferences::Has("drawer"));
    EXPECT_EQ(Preferences::GetInt("drawer", 1), 1);
    Preferences::Set("drawer", 0);
    Preferences::Set("name", "Grün \"&\" \n");
    Preferences::Set("changed", 7);
    // A text replaces the number of the same name, so GetInt later falls back to 3.
    Preferences::Set("changed", "text");
    StartAnew();
    EXPECT_EQ(Preferences::GetInt("drawer", 1), 0);
    EXPECT_EQ(Preferences::GetText("name"), "Grün \"&\" \n");
    EXPECT_EQ(Preferences::GetText("changed"), "text");
    EXPECT_EQ(Preferences::GetInt("changed", 3), 3);
    EXPECT_TRUE(Preferences::Has("drawer") && Preferences::Has("name"));
}

TEST(Preferences, ADamagedFileDoesNotStopTheGame) {
    Log::SetConsole(false);
    for (const char* damaged : {"", "{\"numbers\":{\"a\":1", "[]", "{\"numbers\":{\"a\":\"b\"}}"}) {
        Files::Write(Files::DataFolder() + "/preferences.json", damaged);
        StartAnew();
        EXPECT_FALSE(Preferences::Has("a")) << damaged;
    }
    Log::SetConsole(true);
    Preferences::Set("a", 2);
    StartAnew();
    EXPECT_EQ(Preferences::GetInt("a"), 2);
}

}  // namespace
