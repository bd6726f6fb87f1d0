/*
 * Listens to the game's event channels while the fixture lives: one callback notes what is raised,
 * the other fails the test over a channel that needs a listener and has none. Both hold this, so
 * the destructor must remove them.
 */
#include "support/game_test.h"

#include "engine/scene/scenes.h"
#include "services/notices/reviews.h"
#include "support/everyday_warnings.h"

GameTest::GameTest() {
    EverydayWarnings::Allow(true);
    hearing_ = channel_raised.Add([this](const Asset& channel) {
        raised_ += (raised_.empty() ? "" : " ") + channel.name();
        // The flag is read when the world starts, so a fixture can still set it in its
        // constructor.
        if (channel.name() == world_started.name() && !is_asked_for_reviews_)
            if (auto* reviews = Scenes::Find<ReviewManager>())
                reviews->_max_asks = 0;
    });
    missing_ = channel_unheard.Add([this](const Asset& channel) {
        if (SharedAssets::NeedsListener(channel) && std::ranges::count(answered_, channel.name()) == 0)
            ADD_FAILURE() << "Nobody hears " << channel.name();
    });
}

GameTest::~GameTest() {
    EverydayWarnings::Allow(false);
    channel_raised.Remove(hearing_);
    channel_unheard.Remove(missing_);
}
