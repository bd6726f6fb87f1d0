// A player goes from world to world, and finds each as it was.
#include "worlds/worlds.h"
#include "engine/render/daylight.h"
#include "engine/scene/scenes.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/game_clock.h"
#include "persistence/save_containers.h"
#include "persistence/user_data_manager.h"
#include "scenes/shared/app.h"
#include "scenes/shared/gridmap.h"
#include "support/game_test.h"

namespace {

// Walks between two worlds, by the same channel the game uses, and compares a one-line summary of
// where the player is: the world's key, its scene, the seeds and the time played. Seeds serve as a
// mark for each world's own save. The start and each journey take five seconds, and these show up
// in the time of the world that is arrived in.
struct WorldsTest : GameTest {
    void Start() override {
        GameTest::Start();
        RunSeconds(5);
    }
    void GoTo(const char* world) {
        go_to_world->Raise("test", Assets::Get<WorldData>(world));
        RunSeconds(5);
    }
    // Which world it is, what is shown of it, how many seeds there are, and for how long it has been played.
    std::string World() {
        std::string scenes;
        // A scene whose root is there twice is named twice, so "MeadowMeadow" would betray a world
        // that was loaded double.
        for (const char* scene : {"Meadow", "Hollow"})
            for (SceneObject* root : Scenes::Roots())
                if (root->name() == scene)
                    scenes += scene;
        return Format("{0} {1} {2} {3:F0}", current_world->Value()->key, scenes,
                      save_current_world->data->ints.Get("seeds"), time_data->GetTimeInSeconds());
    }
    void SetSeeds(int seeds) { save_current_world->data->ints.Set("seeds", seeds); }
};

TEST_F(WorldsTest, EachKeepsWhatIsItsOwn) {
    EXPECT_EQ(World(), "world_1 Meadow 0 5");
    SetSeeds(7);
    GoTo("world_2");
    EXPECT_EQ(World(), "world_2 Hollow 0 5");
    SetSeeds(3);
    GoTo("world_1");
    // The clock stands still while the player is elsewhere: 5 seconds from the start and 5 since
    // the return make 10, not 15.
    EXPECT_EQ(World(), "world_1 Meadow 7 10");
    GoTo("world_2");
    EXPECT_EQ(World(), "world_2 Hollow 3 10");

    request_local_save->Raise("test");
    Restart();
    // The restart brings another five seconds by itself, 10 + 5 = 15.
    EXPECT_EQ(World(), "world_2 Hollow 3 15");

    int version = save_current_world->data->Save_Version.Value();
    save_persistent->data->tutorial_states.Set("t_dawn_gems", true);
    reset_current_world->Raise("test");
    RunSeconds(5);
    EXPECT_TRUE(save_persistent->data->tutorial_states.Get("t_dawn_gems")) << "it would come again in the Meadow";
    // The reset has emptied this world's seeds and clock; the Meadow, checked last, still has its
    // 7.
    EXPECT_EQ(World(), "world_2 Hollow 0 5");
    EXPECT_EQ(save_current_world->data->Save_Version.Value(), version + 3) << "else the account's copy would win";
    GoTo("world_1");
    EXPECT_EQ(World(), "world_1 Meadow 7 15");
}

TEST_F(WorldsTest, TheLastOfTwoAskedForAtOnceComesWhole) {
    // No frame runs before the next request, so the second journey is asked for while the first is
    // hardly begun.
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    GoTo("world_1");
    EXPECT_EQ(World(), "world_1 Meadow 0 10");
    // The right name isn't enough: the grid, too, must be there for the world that came last.
    EXPECT_EQ(tile_grid_manager->editor_tiles().width(), 20);
    request_local_save->Raise("test");
    // A world that was only half loaded could make the save fail.
    EXPECT_FALSE(save_has_failed->Value());
    Restart();
    EXPECT_EQ(World(), "world_1 Meadow 0 15");
}

TEST_F(WorldsTest, TheHollowHasItsOwnLight) {
    const Daylight evening = Daylight::OfWorld();
    GoTo("world_2");
    EXPECT_NE(Daylight::OfWorld().sun, evening.sun);
    EXPECT_NE(Daylight::OfWorld().mist_near, evening.mist_near);
    GoTo("world_1");
    // Compares the whole light and not just two of its values, so nothing of the Hollow may stay
    // behind.
    EXPECT_TRUE(Daylight::OfWorld() == evening);
}

TEST_F(WorldsTest, HaveTheirNames) {
    auto* world = Assets::Get<WorldData>("world_1");
    EXPECT_EQ(world->title(), "Evening Meadow  - First Lights");
    EXPECT_EQ(world->map_name(), "The meadow by the hill");
}

}  // namespace
