// Plays the real game, from its start on, and hears which channels are raised.
#pragma once

#include "framework/event_channels.h"
#include "game.h"
#include "support/player_test.h"

class GameTest : public PlayerTest {
protected:
    GameTest();
    ~GameTest() override { channel_raised.Remove(hearing_); }
    void Start() override { Game::Start(); }

    // The channels raised since the last time, in order, with spaces between.
    std::string Raised() { return std::exchange(raised_, {}); }

private:
    Callback<const Asset&> hearing_;
    std::string raised_;
};
