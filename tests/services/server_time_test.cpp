// The time that the player can't turn.
#include "services/server_time.h"

#include "engine/platform/backend.h"
#include "engine/platform/local_backend.h"
#include "engine/platform/platform.h"
#include "engine/scene/scene_object.h"
#include "framework/event_channels.h"
#include "persistence/save_containers.h"
#include "support/engine_test.h"

namespace {

// Its clock is right, whatever the player does to his own.
class RightBackend : public LocalBackend {
public:
    using LocalBackend::LocalBackend;
    bool IsLoggedIn() const override { return is_online; }
    // Built on the uptime, which Clock::Set doesn't touch, so it can serve as the measure for
    // Error.
    void GetTime(Callback<DateTime> then, Failed) override { Answer(then, DateTime(2026, 5, 1) + Clock::Uptime()); }
    bool is_online = true;
};

// The backend with the right clock takes the platform's place before a manager is made. Error then
// compares the game's time with the same sum that the backend answers with.
struct ServerTimeTest : EngineTest {
    void Start() override {
        backend = std::make_shared<RightBackend>("");
        platform.backend = backend;
        time = Assets::Create<ServerTime>("time");
        persistent = Assets::Create<UserDataPersistentContainer>("persistent");
        persistent->data->OnLoaded();
        MakeManager();
    }
    // Called again to play the next start, so the event is looked up first and made only if there
    // is none.
    void MakeManager() {
        SceneObject& object = SceneObject::New("BackendTimeManager");
        manager = &object.Add<BackendTimeManager>();
        manager->_server_time = time;
        manager->_user_data_persistent = persistent;
        manager->backend_time_received = Assets::Find<GameEvent>("received");
        if (!manager->backend_time_received)
            manager->backend_time_received = Assets::Create<GameEvent>("received");
    }
    // By how many minutes the game's time is wrong.
    double Error() { return (time->Value() - (DateTime(2026, 5, 1) + Clock::Uptime())).TotalMinutes(); }

    std::shared_ptr<RightBackend> backend;
    ServerTime* time;
    UserDataPersistentContainer* persistent;
    BackendTimeManager* manager;
};

TEST_F(ServerTimeTest, IsRightWhateverTheDeviceSays) {
    int setups = 0;
    // The time isn't known yet, so the callback is kept and must run exactly once when it comes.
    EXPECT_FALSE(time->IsSetup([&] { ++setups; }));
    manager->GetTime();
    RunSeconds(10);
    EXPECT_EQ(setups, 1);
    // In minutes, so 0.02 allows 1.2 seconds.
    EXPECT_NEAR(Error(), 0, 0.02);

    // The device is now a month ahead, and the game's time must not follow it.
    Clock::Set(DateTime(2026, 6, 1));
    StayAway(TimeSpan::FromMinutes(4));
    RunSeconds(1);
    EXPECT_NEAR(Error(), 0, 0.02) << "also after the app has slept";
    StayAway(TimeSpan::FromMinutes(4));
    // The time is asked for anew just after the return. If the sleep were added to a fresh answer
    // as well, the error would be four minutes.
    time->Reset();
    manager->GetTime();
    RunSeconds(1);
    EXPECT_NEAR(Error(), 0, 0.02) << "and when a world is loaded right then";
    EXPECT_TRUE(time->IsServerTimeReceived());
    manager->SaveServerTime();

    // The next start has no network.
    backend->is_online = false;
    // Forgets the time held in memory, so the new manager has only what SaveServerTime left.
    time->Reset();
    Destroy(&manager->object());
    MakeManager();
    manager->GetTime();
    // Checked without running a frame: offline, GetTime sets the time from the save within the
    // call. The flag below stays false, since no server confirmed it.
    EXPECT_NEAR(Error(), 0, 0.02);
    EXPECT_FALSE(time->server_time_received());
}

}  // namespace
