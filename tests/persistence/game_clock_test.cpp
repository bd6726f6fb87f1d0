// The clock of a world's play time.
#include "persistence/game_clock.h"

#include "engine/scene/scene_object.h"
#include "framework/shared_values.h"
#include "persistence/save_containers.h"
#include "support/engine_test.h"

namespace {

struct GameClockTest : EngineTest {
    void Start() override {
        time = Assets::Create<TimeData>("time");
        time->SetTimeScale(1);
        time->OnTimeChanged.Add([this] { ticks += "."; });
        time->OnTimeChanged1s.Add([this] { ticks += "s"; });
        time->OnTimeChanged1m.Add([this] { ticks += "m"; });
    }
    std::string After(float seconds) {
        ticks.clear();
        time->IncrementTimeInSeconds(seconds);
        return ticks;
    }

    TimeData* time;
    std::string ticks;
};

// With 3.5 seconds on the clock three whole seconds have passed, but each call reports only one of
// them. The other two follow with the next two calls, and the fourth has none left. The minute
// tick comes in the same call as a second tick, and the plain tick is last.
TEST_F(GameClockTest, CatchesUpOneTickAFrame) {
    EXPECT_EQ(After(1), ".") << "more than a second is needed";
    EXPECT_EQ(After(2.5f), "s.");
    EXPECT_EQ(After(0.01f), "s.");
    EXPECT_EQ(After(0.01f), "s.");
    EXPECT_EQ(After(0.01f), ".");
    EXPECT_EQ(After(60), "sm.");
    time->SetTimeScale(0);
    EXPECT_EQ(After(0), "s.") << "those that it still owes";
}

TEST_F(GameClockTest, IsKeptWithTheWorld) {
    auto* speed = Assets::Create<SharedFloat>("speed");
    auto* world = Assets::Create<UserDataWorldContainer>("world");
    SceneObject& object = SceneObject::New("Clock");
    object.SetActive(false);
    auto& keeper = object.Add<TimeKeeper>();
    keeper._time_data = time;
    keeper._shared_time_scale = speed;
    // One world serves as both, so InitiateTimer can read back what Save and SavePrestige have
    // written.
    keeper._data_world = keeper._prestige_data_world = world;
    object.SetActive(true);

    speed->SetValue(2);
    keeper.InitiateTimer();
    // Ten seconds at double speed make 20. Neither speed 0 nor the pause adds to that.
    RunSeconds(10);
    EXPECT_NEAR(time->GetTimeInSeconds(), 20, 1e-3);
    speed->SetValue(0);
    RunSeconds(10);
    speed->SetValue(1);
    keeper.Pause(true);
    RunSeconds(10);
    EXPECT_NEAR(time->GetTimeInSeconds(), 20, 1e-3);

    keeper.Save();
    keeper.SetTime(1, 2, 3);
    // One day, two hours and three minutes: 86400 + 7200 + 180. SavePrestige keeps this as the
    // lifetime, while the time itself returns to the 20 that Save wrote before.
    EXPECT_EQ(time->GetTimeInSeconds(), 93780);
    keeper.SavePrestige();
    keeper.InitiateTimer();
    EXPECT_NEAR(time->GetTimeInSeconds(), 20, 1e-3);
    EXPECT_EQ(time->GetTimeInSecondsLifetime(), 93780);
}

}  // namespace
