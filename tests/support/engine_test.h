// The ground for tests in which something lives. Each begins with a new engine and holds time and chance in its hands.
// It fails when it leaves anything behind, or when the log complains and the test doesn't ask about it.
//
//     struct LampTest : EngineTest {};
//
//     TEST_F(LampTest, BurnsForAnHour) {
//         auto& lamp = SceneObject::New("Lamp").Add<Lamp>();
//         RunSeconds(5);
//         EXPECT_TRUE(lamp.is_lit());
//         StayAway(TimeSpan::FromHours(1));
//         EXPECT_EQ(Complaints(), "Lamp has no oil left");
//     }
#pragma once

#include <map>
#include <string>

#include <gtest/gtest.h>

#include "engine/core/content.h"
#include "engine/core/date_time.h"
#include "engine/core/log.h"
#include "engine/device/audio.h"

// Where the tests lie, and the files that they read.
inline std::string TestsFolder() {
    return ContentFolder() + "../tests/";
}

class EngineTest : public testing::Test {
protected:
    EngineTest();
    void SetUp() override { Start(); }
    void TearDown() override;

    // --- Time. The date moves along with the frames, from noon on the first of May 2026.

    static void RunFrame(double seconds = 1.0 / 60);
    static void RunSeconds(double seconds);
    // The app goes to the background and comes back so much later.
    static void StayAway(TimeSpan time);

    // --- The app

    // What the program does when it starts: Game::Start(), for tests that play the real game.
    virtual void Start() {}
    // The player closes the app and starts it again. All that is left of it are its files.
    void Restart();

    // --- What there was to hear since the last time, with "; " between the lines

    // Warnings and errors in the log.
    std::string Complaints();
    // What a stand-in for the platform was asked: Asked("backend") gives "get records; get news". Asked("links") gives
    // what was to be opened.
    std::string Asked(const std::string& stand_in);
    // The names of the sounds that began.
    std::string Sounds();

private:
    static void Close();

    Callback<const LogLine&> reading_log_;
    Callback<const AudioSource&> listening_;
    std::string log_;  // shown when the test fails
    std::string complaints_;
    std::map<std::string, std::string> asked_;
    std::string sounds_;
};
