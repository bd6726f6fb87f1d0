// Whoever has no component of his own can hear the real game's channels.
#include "framework/game_events_manager.h"
#include "scenes/shared/app.h"
#include "support/game_test.h"

namespace {

struct ListeningTest : GameTest {};

TEST_F(ListeningTest, ListenersCanBeBorrowed) {
    RunSeconds(1);
    int heard = 0;
    Callback<> end = GameEventListenerExtensions::SetupGameEventListener(world_changed, [&] { ++heard; });
    world_changed->Raise("test");
    end();
    world_changed->Raise("test");
    EXPECT_EQ(heard, 1);
}

}  // namespace
