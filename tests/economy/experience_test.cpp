/*
 * Checks how experience turns into levels, first on the player's track and its ring on screen,
 * then on a track that is loaded by key for one worker at a time. Gold earned and gold spent both
 * feed the player's lifetime sum, and level and progress follow from that sum.
 */
#include "economy/experience.h"

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "economy/panels/experience_bars.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "support/garden_test.h"

namespace {

struct ExperienceTest : GardenTest {};

// The first levels take 89, 100 and 112.
TEST_F(ExperienceTest, ThePlayerRisesByGoldEarnedAndSpent) {
    Tap("More/Handle");
    Play(1);
    gold->Add(120);
    gold->Purchase(100);
    EXPECT_EQ(xp_player->lifetime_xp(), 220);
    Play(0.2);
    EXPECT_EQ(Read("td_player_level"), "Level; 2");

    // 220 - 89 - 100 leaves 31 of the 112 for the next level, and this must survive the restart.
    Restart();
    Play(2.5);
    EXPECT_EQ(Read("td_player_level"), "Level; 2");
    const Image& ring = *Find<XPSystemUI>("td_player_level")._fill_image_alt;
    EXPECT_FLOAT_EQ(ring.fill(), 31.f / 112);

    // 31 + 81 = 112 completes the level exactly, so the ring has to end at 0.
    xp_player->Add(81);
    xp_player->Refresh();
    Play(1.9);
    EXPECT_GT(ring.fill(), 0.9f) << "it fills up before it begins anew";
    Play(2.3);
    EXPECT_EQ(ring.fill(), 0);

    gold->Add(500);
    Play(0.2);
    EXPECT_EQ(Read("td_player_level"), "Level; 6") << "one gain can bring several";
}

TEST_F(ExperienceTest, EachWorkerHasATrackOfHisOwn) {
    auto* track = Assets::Create<XPSystemWorld>("xp");
    track->_key = "xp";
    track->_xp_idle_attribute_template = xp_player->_xp_idle_attribute;
    track->_user_data_world_container = save_current_world;
    int level_ups = 0;
    track->action_on_level_up.Add([&] { ++level_ups; });
    track->LoadWithKey("w1");
    // 200 passes both 89 and 189, yet the action runs once for the whole gain.
    track->Add(200);
    EXPECT_EQ(level_ups, 1) << "one at a time";
    track->Save();
    EXPECT_EQ(save_current_world->data->doubles.Get("xp_w1_lifetime_xp"), 200);

    // The same track now serves another key, so w1 had to be saved first. On its return 200 - 189
    // leaves 11.
    track->LoadWithKey("w2");
    EXPECT_EQ(track->curr_level(), 0);
    track->LoadWithKey("w1");
    EXPECT_EQ(track->curr_level(), 2);
    EXPECT_EQ(track->curr_xp(), 11);
    EXPECT_EQ(xp_player->curr_level(), 0);

    track->Add(1e9);
    track->Save();
    track->LoadWithKey("w1");
    level_ups = 0;
    track->Add(1e9);
    EXPECT_EQ(level_ups, 0) << "there is no level above the last";
    EXPECT_EQ(track->progress_to_level(), 1);

    XPSystemColors shades;
    shades.colors = {Color::Hex(0), Color::Hex(1), Color::Hex(2), Color::Hex(3), Color::Hex(4)};
    EXPECT_EQ(shades.GetColorTier(3, 10), Color::Hex(1));
    EXPECT_EQ(shades.GetColor(9), Color::Hex(4));
}

}  // namespace
