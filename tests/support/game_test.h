// Plays the real game, from its start on, and hears which channels are raised. One that needs a listener and has none
// fails the test: its wire is missing.
#pragma once

#include <optional>

#include "framework/event_channels.h"
#include "game.h"
#include "scenes/shared_assets.h"
#include "support/past_the_tutorial.h"
#include "support/player_test.h"

class GameTest : public PlayerTest {
protected:
    GameTest();
    ~GameTest() override;
    void Start() override { Game::Start(); }
    // In a fixture's constructor: the tutorial runs. All other tests play with a save that has it done.
    void BeANewPlayer() { past_the_tutorial_.reset(); }
    // Without it, that question never gets in the way of a test.
    bool is_asked_for_reviews_ = false;

    // The channels raised since the last time, in order, with spaces between.
    std::string Raised() { return std::exchange(raised_, {}); }
    // The test itself answers this channel, in place of a listener.
    void StandInFor(const SharedAssetName& channel) { answered_.push_back(channel.name()); }

private:
    std::optional<PastTheTutorial> past_the_tutorial_{std::in_place};
    std::vector<std::string> answered_;
    Callback<const Asset&> hearing_, missing_;
    std::string raised_;
};
