// Days and minutes played.
#include "services/play_time.h"

#include "framework/event_listeners.h"
#include "persistence/save_containers.h"
#include "support/engine_test.h"

namespace {

// Both events write into one string, a dot for a minute and the text for a milestone, so a single
// comparison checks what was told and in which order.
struct PlayTimeTest : EngineTest {
    void Start() override {
        persistent = Assets::Create<UserDataPersistentContainer>("persistent");
        persistent->data->OnLoaded();
        told = Assets::Create<GameEventString>("told");
        minute = Assets::Create<GameEvent>("minute");
        SceneObject& object = SceneObject::New("Ear");
        // Kept off until both listeners are attached; switching it on then starts them together.
        object.SetActive(false);
        CreateComponent(object, told, [this](const std::string& text) { heard += text + " "; });
        CreateComponent(object, minute, [this] { heard += ". "; });
        object.SetActive(true);
    }

    UserDataPersistentContainer* persistent;
    GameEventString* told;
    GameEvent* minute;
    std::string heard;
};

TEST_F(PlayTimeTest, CountsDaysOnWhichItWasPlayed) {
    // Each round is a new start with the same saves. The days are 0, 0, 1, 4, 5 and 7, so the
    // second start adds nothing and five remain; of these only 1 and 3 are told.
    for (int days_later : {0, 0, 1, 3, 1, 2}) {
        Clock::Move(TimeSpan::FromDays(days_later));
        SceneObject& object = SceneObject::New("PlayerSessionManager");
        auto& sessions = object.Add<PlayerSessionManager>();
        sessions._data_persistent = persistent;
        sessions._day_played_string = told;
        RunFrame();
    }
    EXPECT_EQ(persistent->data->List_sessions.Value().size(), 5u);
    EXPECT_EQ(heard, "1 3 ");
}

TEST_F(PlayTimeTest, TellsMilestonesOnce) {
    auto* playtime = Assets::Create<Playtime>("playtime");
    playtime->_intervals = {1, 2};
    playtime->_data_persistent = persistent;
    playtime->_playtime_one_minute = minute;
    playtime->_playtime_time_played = told;
    auto& host = SceneObject::New("Host").Add<PlayerSessionManager>();
    // Disabled, as it is here only to be handed to StartLogging.
    host.SetEnabled(false);
    playtime->StartLogging(&host);
    // A second call must not count double: two minutes still give two dots.
    playtime->StartLogging(&host);
    RunSeconds(90);
    // Saved at 90 seconds, with one minute full. Load goes back to that, so the next minute is the
    // second again: 2 is told once more, and 1 is not.
    playtime->Save();
    RunSeconds(30);
    EXPECT_EQ(heard, ". 1 . 2 ");
    heard.clear();
    playtime->Load();
    RunSeconds(60);
    EXPECT_EQ(heard, ". 2 ");
}

}  // namespace
