// The game starts, whatever the server does, and tells everybody in the right order.
#include <regex>
#include <sstream>

#include "economy/currency.h"
#include "engine/device/files.h"
#include "engine/platform/local_backend.h"
#include "engine/platform/platform.h"
#include "engine/scene/scenes.h"
#include "input/external_data.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/services.h"
#include "support/game_test.h"
#include "worlds/worlds.h"

namespace {

// Lets nobody in before it is told to.
class SlowBackend : public LocalBackend {
public:
    using LocalBackend::LocalBackend;
    // The login is kept and not carried out until a test calls let_in. The arguments are captured
    // by copy, since the references end with this call. A later login replaces the one that is
    // held.
    void LogInWithDevice(const std::string& device_id, Callback<const BackendLogin&> then, Failed failed) override {
        let_in = [=, this] { LocalBackend::LogInWithDevice(device_id, then, failed); };
    }
    std::function<void()> let_in;
};

// Starts the game with the cloud on or off and, if a test wants it, with a backend that holds
// logins back. Both fields are read at each start, so a test sets them first and then restarts.
// What the app raises is then compared with the expected channels, in order.
struct StartUpTest : GameTest {
    void Start() override {
        GameTest::Start();
        external_data->enable_cloud_save = enable_cloud_save;
        // The test shares the backend with the platform, so it can still let the login through
        // later.
        if (slow_backend)
            platform.backend = slow_backend;
    }
    // An empty file with this name in the backend's folder stands for the trouble, and deleting it
    // ends the trouble. The folder is made first, as it may not be there yet.
    void SetServerTrouble(const std::string& kind) {
        Files::CreateFolder(Files::DataFolder() + "-backend");
        Files::Write(Files::DataFolder() + "-backend/" + kind, "");
    }

    // Only the app's own: a garden has much to tell while it loads.
    std::string Raised() {
        static const std::regex of_the_app(
            "app_|application|backend|_user|user_|world_(about|changed|started)|data_assets|loading_screen|"
            "(local|cloud)_save|save_notification|title_data|server_side|unload_game|reload_app");
        // Hides the base's method of the same name, calls it, and splits its text at the spaces. A
        // channel is kept if the pattern fits any part of it, and its order is unchanged.
        std::istringstream all(GameTest::Raised());
        std::string kept;
        for (std::string channel; all >> channel;)
            if (std::regex_search(channel, of_the_app))
                kept += (kept.empty() ? "" : " ") + channel;
        return kept;
    }

    bool enable_cloud_save = true;
    std::shared_ptr<SlowBackend> slow_backend;
};

// The channels of one load, which the starts below share. The parts after it begin with a space so
// that they can be appended.
const std::string kLoad =
    "user_loaded app_loaded world_about_to_change load_data_assets data_assets_loaded world_changed "
    "show_loading_screen";
const std::string kStart = " world_started";
const std::string kAnswers = " send_title_data backend_time_received";
const std::string kFirstTime = " app_loaded_first";

TEST_F(StartUpTest, FromThisDevice) {
    enable_cloud_save = false;
    // The game already started once with the cloud on; the new setting counts from this restart.
    Restart();
    Raised();
    RunSeconds(6);
    EXPECT_EQ(Raised(), "app_loading " + kLoad + kStart + kFirstTime);
    EXPECT_EQ(Asked("backend"), "");
    EXPECT_TRUE(save_persistent->data->dates.Value().Contains("first_opened"));

    Restart();
    Raised();
    RunSeconds(6);
    // The same start as before but without app_loaded_first, which belongs to the first time
    // alone.
    EXPECT_EQ(Raised(), "app_loading " + kLoad + kStart);
}

TEST_F(StartUpTest, FromThePlayersAccount) {
    RunSeconds(6);
    EXPECT_EQ(Raised(), "app_loading backend_login_successful app_loading " + kLoad + kAnswers + kStart + kFirstTime)
        << "a new account has nothing to load";
    // Now the account holds a save, so at the next start send_loaded_user_data stands where the
    // second app_loading was.
    request_cloud_save->Raise("test");
    Restart();
    Raised();
    RunSeconds(6);
    EXPECT_EQ(Raised(), "app_loading backend_login_successful send_loaded_user_data " + kLoad + kAnswers + kStart);
}

TEST_F(StartUpTest, WithoutTheServer) {
    for (const char* trouble : {"offline", "error"}) {
        SetServerTrouble(trouble);
        Restart();
        Raised();
        RunSeconds(4);
        EXPECT_EQ(Raised(), "app_loading app_loading " + kLoad + kStart) << trouble;
        // Taken away again, so that the next round meets one kind of trouble and not two.
        Files::Delete(Files::DataFolder() + "-backend/" + trouble);
    }
}

TEST_F(StartUpTest, WithAServerThatIsTooSlow) {
    slow_backend = std::make_shared<SlowBackend>(Files::DataFolder() + "-backend");
    Restart();
    Raised();
    RunSeconds(20);
    // After 20 seconds it is still waiting for the login. Four seconds later it has gone on with
    // the save of this device, so its patience ends in between.
    EXPECT_EQ(Raised(), "app_loading");
    RunSeconds(4);
    EXPECT_EQ(Raised(), "app_loading " + kLoad + kStart);
    // Forgets the requests made so far; the check at the end counts from here.
    Asked("backend");

    // The answer comes when the world is already being played. The login isn't announced any more,
    // and though the save is raised to be sent, the backend hears of nothing but the login.
    slow_backend->let_in();
    RunSeconds(2);
    request_cloud_save->Raise("test");
    RunSeconds(2);
    // The leading space is cut off because this channel comes first here.
    EXPECT_EQ(Raised(), kFirstTime.substr(1) +
                            " request_cloud_save save_notification send_cloud_save_data "
                            "send_cloud_save_data send_cloud_save_data");
    EXPECT_EQ(Asked("backend"), "log in with the device")
        << "the account may hold a newer save than the one that is played";
}

TEST_F(StartUpTest, FromTheAccountThoughTheFirstLoginWasNeverAnswered) {
    slow_backend = std::make_shared<SlowBackend>(Files::DataFolder() + "-backend");
    Restart();
    // Long enough for the game to have given up waiting and begun without the account.
    RunSeconds(24);
    Raised();
    // The player asks for the account's save while the login is still held. Once let in, the login
    // is announced this time, unlike in the test above.
    force_download_cloud_save_data->Raise("test");
    slow_backend->let_in();
    RunSeconds(4);
    EXPECT_NE(Raised().find("backend_login_successful"), std::string::npos);
}

TEST_F(StartUpTest, FromTheAccountWhenThePlayerWantsItSo) {
    // Looks the number up at each call, so no pointer is kept while the save is loaded anew.
    auto seeds = [] { return &save_current_world->data->ints.Value()["seeds"]; };
    RunSeconds(6);
    *seeds() = 7;
    request_cloud_save->Raise("test");
    RunSeconds(2);
    *seeds() = 9;
    // The account has 7 and this device a later 9. The forced download has to bring back the 7
    // although it is older.
    request_local_save->Raise("test");
    Raised();
    force_download_cloud_save_data->Raise("test");
    RunSeconds(4);
    EXPECT_EQ(Raised(), "force_download_cloud_save_data app_loading backend_login_successful send_loaded_user_data " +
                            kLoad + " unload_game_event send_title_data" + kStart);
    EXPECT_EQ(*seeds(), 7);
    request_local_save->Raise("test");
    Restart();
    RunSeconds(4);
    EXPECT_EQ(*seeds(), 7) << "from now on the newer one counts again";
}

TEST_F(StartUpTest, WithAGiftFromTheServer) {
    // Reads the first world's own container, as the gift names world_1 even in the round where
    // world_2 is played.
    auto lumens = [] { return Assets::Get<UserDataWorldContainer>("save_world_1")->data->doubles.Get("lumen"); };
    int version = 100;
    for (const char* world : {"world_1", "world_2"}) {
        RunSeconds(6);
        go_to_world->Raise("test", Assets::Get<WorldData>(world));
        RunSeconds(6);
        request_cloud_save->Raise("test");
        RunSeconds(1);
        const double before = lumens(), gems_before = boost_gems->Value;
        // The version doubles with each round, to 200 and then 400, so the second gift is newer
        // than the first. The doubles are JSON text inside the JSON, hence the escaped quotes.
        platform.backend->StoreRecord("data_server_side",
                                      R"({"data_server_side_Save Version": ")" + std::to_string(version *= 2) +
                                          R"(",
                                          "data_server_side_Data Download Required": "true",
                                          "data_server_side_doubles": "{\"world_1_lumen_to_grant\": 50, )"
                                          R"(\"world_1_boost_gems_to_grant\": 20}"})",
                                      RecordPermission::kPrivate);
        // The first start takes the gift, the second must leave it alone: the balance is the old
        // one plus 50 both times, not plus 100.
        for (int start = 0; start < 2; ++start) {
            Restart();
            Raised();
            RunSeconds(6);
            EXPECT_EQ(Raised().find("server_side_data_refreshed") != std::string::npos, start == 0) << world;
            EXPECT_EQ(lumens(), before + 50) << world << start;
            EXPECT_EQ(boost_gems->Value, gems_before + 20) << world << start;
            request_cloud_save->Raise("test");
        }
    }
}

TEST_F(StartUpTest, WithGemsThatWerePromisedWhileItRan) {
    RunSeconds(3);
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    RunSeconds(3);
    const double before = boost_gems->Value;
    // Handed straight to the channel while the second world is played, without asking the backend.
    // The gems are for world_1 and must be there after the next start.
    send_loaded_user_server_side_data->Raise("test", BackendRecords{{{"data_server_side", R"({
        "data_server_side_Save Version": "100", "data_server_side_Data Download Required": "true",
        "data_server_side_doubles": "{\"world_1_boost_gems_to_grant\": 20}"})"}}});
    Restart();
    RunSeconds(1);
    EXPECT_EQ(boost_gems->Value, before + 20);
}

TEST_F(StartUpTest, AgainAfterALongAbsence) {
    RunSeconds(6);
    request_local_save->Raise("test");
    RunSeconds(2);
    Raised();
    // Two seconds under five minutes: the game saves, pauses and goes on as it was. With 5.1
    // minutes it loads anew, so the limit lies between.
    StayAway(TimeSpan::FromMinutes(5) - TimeSpan::FromSeconds(2));
    EXPECT_EQ(Raised(),
              "request_local_save save_notification on_application_pause request_local_save save_notification");
    StayAway(TimeSpan::FromMinutes(5.1));
    RunSeconds(4);
    EXPECT_EQ(
        Raised(),
        "request_local_save save_notification on_application_pause request_local_save save_notification reload_app "
        "app_loading backend_login_successful app_loading " +
            kLoad + kAnswers + kStart);
}

TEST_F(StartUpTest, OnlyOnceWhenThePlayerLeavesAgainBeforeTheWorldIsThere) {
    RunSeconds(8);
    // The measure for the loop: a world that was loaded twice would leave more scenes than this.
    const int scenes = Scenes::Count();
    // The second absence follows 1 to 4 frames of a sixtieth of a second after the first, so it
    // falls into different moments of the reload.
    for (int frames = 1; frames <= 4; ++frames) {
        StayAway(TimeSpan::FromHours(1));
        RunSeconds(frames / 60.0);
        StayAway(TimeSpan::FromHours(1));
        RunSeconds(4);
        EXPECT_EQ(Scenes::Count(), scenes) << frames;
    }

    Raised();
    StayAway(TimeSpan::FromHours(1));
    request_local_save->Raise("test");
    // No save_notification follows the request, which means that nothing was saved while the
    // reload is due.
    EXPECT_TRUE(Raised().ends_with("reload_app request_local_save")) << "a save now would forget the hour";
}

}  // namespace
