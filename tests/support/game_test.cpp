#include "support/game_test.h"

GameTest::GameTest() {
    hearing_ =
        channel_raised.Add([this](const Asset& channel) { raised_ += (raised_.empty() ? "" : " ") + channel.name(); });
}
