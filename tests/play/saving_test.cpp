// When the game is saved, and when it must not be.
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>
#include <filesystem>

#include "economy/currency.h"
#include "engine/device/app_notices.h"
#include "engine/device/files.h"
#include "engine/engine.h"
#include "engine/scene/routine.h"
#include "engine/scene/scenes.h"
#include "framework/shared_collections.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "support/game_test.h"
#include "worlds/worlds.h"

namespace {

// Asks for saves by raising the game's own channels and tells from the raised channels and the
// backend's requests whether a save was made and how far it went. The tests cover the waits and
// blockers, full disks and an unreachable account, leaving and coming back, and saves with a name.
// The number of seeds serves as a mark: it is set after a save, and its later value tells which
// state was kept. Raised, Asked and Complaints hand out what has gathered since they were last
// read, so the order of reading matters.
struct SavingTest : GameTest {
    // Whether this saves the game, and whether into the player's account, too.
    std::string Save(GameEvent* request) {
        // Both records are emptied first, so that an earlier save is not taken for the answer to
        // this request.
        Raised();
        Asked("backend");
        request->Raise("test");
        return Saved();
    }
    std::string Saved() {
        // The notification tells of a save on this device. A store request to the backend besides
        // makes it "everywhere".
        if (Raised().find("save_notification") == std::string::npos)
            return "no";
        return Asked("backend").find("store") == std::string::npos ? "here" : "everywhere";
    }
    void SetSeeds(int seeds) { save_current_world->data->ints.Set("seeds", seeds); }
    // A folder with the name of the file that is to be written makes the writing fail, as a full
    // disk would. Removing it when it is not there does nothing, so false can be passed at any
    // time.
    void FillDisk(bool full) {
        std::string in_the_way = Files::DataFolder() + "/game_key_data_persistent.json.next";
        full ? Files::CreateFolder(in_the_way) : void(std::filesystem::remove(in_the_way));
    }
    void Use(const Target& target) {
        Tap(target);
        RunSeconds(0.5);
    }
    void OpenSaves() {
        Use("Settings");
        Drag("td_settings/List", {0, 1500});
        RunSeconds(0.5);
        Use("td_settings/td_saves");
    }
    // The program's own loop, with something done in each of its frames. Then the window is closed.
    static void RunAsTheProgram(int frames, std::function<void(int frame)> act) {
        SceneObject& object = SceneObject::New("Machine");
        // The routine has to outlive a change of scenes, or nobody would end the loop below.
        Scenes::KeepForever(object);
        object.Add<Component>().StartRoutine([=]() -> Routine {
            for (int frame = 0; frame < frames; ++frame) {
                co_await Wait::Frame();
                act(frame);
            }
            AppNotices::Quit();
        });
        Engine::Run();
    }
    bool Reloads() { return Raised().find("reload_app") != std::string::npos; }
    int Seeds() { return save_current_world->data->ints.Get("seeds"); }
};

TEST_F(SavingTest, BeginsWhenAWorldHasStarted) {
    // Saving opens somewhere between 1.5 and 2.5 seconds after the start of a world, and each
    // change of world begins the wait anew.
    RunSeconds(1.5);
    EXPECT_EQ(Save(request_cloud_save), "no");
    EXPECT_TRUE(shared_string_save_debug->Value().ends_with("loaded: False; cloud: True"));
    RunSeconds(1);
    EXPECT_EQ(Save(request_cloud_save), "everywhere");
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    RunSeconds(1.5);
    EXPECT_EQ(Save(request_cloud_save), "no");
    // By the next check 3 seconds have passed since the change to world_2 but 1.5 since this
    // reset, so a wait left over from world_2 would show as a save.
    reset_current_world->Raise("test");
    RunSeconds(1.5);
    EXPECT_EQ(Save(request_cloud_save), "no") << "the world before must not open it";
    RunSeconds(1);
    EXPECT_EQ(Save(request_cloud_save), "everywhere");
}

TEST_F(SavingTest, HasItsRules) {
    RunSeconds(5);
    EXPECT_EQ(Save(request_local_save), "here");
    RunSeconds(0.5);
    EXPECT_EQ(Save(request_local_save), "no") << "twice in a second";
    // The limit of one save in a second holds for local requests; the cloud request goes through
    // in the same moment.
    EXPECT_EQ(Save(request_cloud_save), "everywhere");
    RunFrame();
    EXPECT_EQ(last_cloud_save_time->Value(), Clock::UtcNow());
    // The last save now lies a day in the future. Waiting until a second has passed since then
    // would stop local saves for a whole day.
    Clock::Set(Clock::UtcNow() + TimeSpan::FromDays(-1));
    EXPECT_EQ(Save(request_local_save), "here") << "the player has set his clock back";

    auto* blocker = Assets::Create<SharedBool>("blocker");
    // A blocker holds saves back while its value is true; it can stay in the list afterwards.
    saving_blockers->value.Add(blocker);
    blocker->SetValue(true);
    EXPECT_EQ(Save(request_cloud_save), "no");
    EXPECT_TRUE(shared_string_save_debug->Value().ends_with("\nblockers: 1; blocker"));
    blocker->SetValue(false);
    EXPECT_EQ(Save(request_cloud_save), "everywhere");
}

TEST_F(SavingTest, NeverClaimsASaveThatWasNone) {
    RunSeconds(5);
    DateTime last_save = last_local_save_time->Value();
    FillDisk(true);
    request_local_save->Raise("test");
    // The time of the last save may move only when the file was written, as the player is shown
    // this time.
    EXPECT_EQ(last_local_save_time->Value(), last_save);
    EXPECT_NE(Complaints(), "");
    FillDisk(false);

    // With this file there the account cannot be reached, while the disk has room again. So the
    // local time must move and the cloud time must stay.
    Files::Write(Files::DataFolder() + "-backend/offline", "");
    Restart();
    RunSeconds(5);
    DateTime last_cloud_save = last_cloud_save_time->Value();
    request_cloud_save->Raise("test");
    EXPECT_EQ(last_local_save_time->Value(), Clock::UtcNow());
    EXPECT_EQ(last_cloud_save_time->Value(), last_cloud_save);
}

TEST_F(SavingTest, ThePanelShowsOnlySavesThatHappened) {
    RunSeconds(5);
    OpenSaves();
    EXPECT_EQ(Read("Dialogs/td_saves/Times"), "Local Save: –\nCloud Save: –");
    // A full minute makes the text predictable: the save happens on the tap, before Use lets its
    // half second pass.
    Clock::Set(DateTime(2026, 5, 1, 12, 1));
    Files::Write(Files::DataFolder() + "-backend/offline", "");
    Use("Dialogs/td_saves/Save");
    const std::string saved_here = "Local Save: 05/01 12:01:00\nCloud Save: –";
    EXPECT_EQ(Read("Dialogs/td_saves/Times"), saved_here);

    // The failed saves around the restart must not change the time shown, which comes from the
    // save that did succeed.
    FillDisk(true);
    Restart();
    RunSeconds(5);
    OpenSaves();
    EXPECT_EQ(Read("Dialogs/td_saves/Times"), saved_here);
    EXPECT_NE(Complaints(), "");
    FillDisk(false);
}

TEST_F(SavingTest, WhenItFailsThePlayerIsToldAndStays) {
    RunSeconds(5);
    Assets::Get<WorldData>("world_2")->UnlockWorld();
    // These seeds are not saved. Had the game reloaded or changed the world in spite of the
    // failure, they would be gone.
    SetSeeds(7);
    FillDisk(true);
    // The alert still stands after 5 seconds and is gone 2 seconds later, so that each way begins
    // without one. Reading the complaints empties them for the next way, too.
    auto expect_to_stay = [&](const char* way) {
        SCOPED_TRACE(way);
        EXPECT_EQ(Read("Alert panel"), "The game could not be saved. Is your storage full?");
        RunSeconds(5);
        EXPECT_TRUE(Sees("Alert panel")) << "it takes time to read";
        RunSeconds(2);
        EXPECT_EQ(Seeds(), 7);
        EXPECT_NE(Complaints(), "");
        EXPECT_FALSE(Sees("Alert panel"));
    };
    Use("Menu/td_worlds");
    Use("Tabs/td_worlds");
    Use("world_2/Go");
    expect_to_stay("another world");
    Use("Menu/td_worlds");
    EXPECT_FALSE(Sees("world_2/Restart")) << "it would wipe the world that he is in";
    Use("Panels/td_worlds/Close");

    Use("Settings");
    Use("td_settings/td_language");
    Use("Dialogs/Deutsch");
    expect_to_stay("another language");
    // The language must go back to the old one, or the setting would claim a change that did not
    // take place.
    EXPECT_EQ(save_persistent->data->strings.Get("translation_language"), "english");
    Use("Dialogs/td_language/Close");
    Use("Panels/td_settings/Close");

    RunSeconds(6);  // the button rests, since the player's account has taken the save
    OpenSaves();
    EXPECT_EQ(Read("Dialogs/td_saves/Save"), "Save");
    Use("Dialogs/td_saves/Save");
    EXPECT_EQ(Read("Dialogs/td_saves/Save/Caption"), "Seconds until you can save again");
    expect_to_stay("the button");
    Use("Dialogs/td_saves/Close");

    Use("td_settings/td_start_anew");
    Tap("Dialogs/Word");
    Type("Delete");
    Use("Dialogs/Reset");
    expect_to_stay("starting anew");

    save_specific->Raise("test", "quicksave_1");
    EXPECT_FALSE(Sees("Alert panel")) << "its own folder has room";
    // Now the world's file in the snapshot's own folder is blocked, so this save fails for a
    // reason of its own.
    Files::CreateFolder(Files::DataFolder() + "/quicksave_1/game_key_world_1.json.next");
    save_specific->Raise("test", "quicksave_1");
    RunSeconds(0.5);
    expect_to_stay("a snapshot");

    FillDisk(false);
    // With room on the disk, the same change that was refused at first takes place at once.
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    EXPECT_EQ(current_world->Value()->key, "world_2");
}

TEST_F(SavingTest, AFreshWorldThatFindsNoRoomIsToldOf) {
    RunSeconds(5);
    // The disk fills up only when the change is announced. Filled before, it would make the game
    // refuse the change, and there would be no fresh world to save.
    Callback<const Asset&> hearing = channel_raised.Add([&](const Asset& channel) {
        if (channel.name() == "world_about_to_change")
            FillDisk(true);
    });
    // Without room the alert must be there after 6 seconds. When a save succeeds after 3 seconds,
    // the player must hear nothing, though the complaint remains.
    for (bool is_saved_later : {false, true}) {
        reset_current_world->Raise("test");
        RunSeconds(3);
        if (is_saved_later) {
            FillDisk(false);
            request_local_save->Raise("test");
        }
        RunSeconds(3);
        EXPECT_NE(Sees("Alert panel"), is_saved_later);
        EXPECT_FALSE(Sees("Loading/Mist"));
        EXPECT_NE(Complaints(), "");
        FillDisk(false);
        // Gives the first round's alert time to go, as it would be taken for one of the second
        // round.
        RunSeconds(6);
    }
    channel_raised.Remove(hearing);
}

TEST_F(SavingTest, AnErrorOnTheWayIsAFailedSave) {
    RunSeconds(5);
    bool breaks = true;
    // Throws out of the middle of a save, when its listeners are told, as faulty code in one of
    // them might.
    Callback<const Asset&> hearing = channel_raised.Add([&](const Asset& channel) {
        if (breaks && channel.name() == "save_notification")
            throw std::runtime_error("made up");
    });
    SetSeeds(7);
    // Long enough for the save that the game makes by itself each minute.
    RunSeconds(61);
    EXPECT_TRUE(Sees("Alert panel"));
    StayAway(TimeSpan::FromMinutes(6));
    RunSeconds(5);
    EXPECT_FALSE(Reloads()) << "the last save is older";
    EXPECT_NE(Complaints().find("made up"), std::string::npos);

    breaks = false;
    // Another minute brings a save that succeeds, and from then on a long absence may reload the
    // game.
    RunSeconds(60);
    // The listener refers to a local variable, so it must be gone before the test ends.
    channel_raised.Remove(hearing);
    EXPECT_EQ(last_local_save_time->Value(), save_persistent->data->Time_last_saved.Value());
    StayAway(TimeSpan::FromMinutes(6));
    RunSeconds(5);
    EXPECT_TRUE(Reloads());
    EXPECT_EQ(Seeds(), 7);
}

// Between two devices the count decides.
TEST_F(SavingTest, OneLeavingCountsOnce) {
    RunSeconds(5);
    const int before = save_current_world->data->Save_Version.Value();
    // Leaving comes as lost focus, a pause and then the close. The seeds set after the first
    // notice must still be saved, yet the version may rise by one only, or this device would seem
    // further ahead than it is.
    AppNotices::SetFocused(false);
    SetSeeds(7);
    AppNotices::SetPaused(true);
    Restart();
    RunSeconds(1);
    EXPECT_EQ(Seeds(), 7);
    EXPECT_EQ(save_current_world->data->Save_Version.Value(), before + 1);
}

TEST_F(SavingTest, NothingReloadsOverWhatIsNotSaved) {
    // A minute is 240 frames of 0.25 seconds. Each find starts one past the last match, so that no
    // alert is counted twice.
    auto alerts_in = [&](int minutes) {
        for (int frame = 0; frame < minutes * 240; ++frame)
            RunFrame(0.25);
        const std::string raised = Raised();
        EXPECT_EQ(raised.find("reload_app"), std::string::npos);
        int alerts = 0;
        for (size_t at = 0; (at = raised.find("show_alert", at)) != raised.npos; ++at)
            ++alerts;
        return alerts;
    };
    RunSeconds(5);
    Files::Write(Files::DataFolder() + "-backend/offline", "");
    SetSeeds(7);
    FillDisk(true);
    // Several saves fail in two minutes, but one run of failures brings one alert.
    EXPECT_EQ(alerts_in(2), 1);
    StayAway(TimeSpan::FromMinutes(6));
    // Being away does not begin a new run, so there is no second alert, and the unsaved seeds must
    // not be reloaded over.
    EXPECT_EQ(alerts_in(1), 0);
    EXPECT_EQ(Seeds(), 7);

    FillDisk(false);
    // A save that succeeds ends the run without a word; the next failure may alert again.
    EXPECT_EQ(alerts_in(1), 0);
    SetSeeds(8);
    FillDisk(true);
    StayAway(TimeSpan::FromMinutes(6));
    RunSeconds(0.5);
    EXPECT_TRUE(Sees("Alert panel")) << "it is another run of failures, and he is back to see it";
    EXPECT_FALSE(Reloads());

    const DateTime left = Clock::UtcNow();
    AppNotices::SetPaused(true);
    Clock::Move(TimeSpan::FromHours(1));
    // Room is made during the absence. On his return the game can save first and then reload, with
    // the time of his leaving and not of his return as last_played.
    FillDisk(false);
    AppNotices::SetPaused(false);
    RunSeconds(5);
    EXPECT_TRUE(Reloads()) << "he has made room";
    EXPECT_EQ(Seeds(), 8);
    EXPECT_EQ(save_current_world->data->dates.Get("last_played"), left);
    EXPECT_NE(Complaints(), "");

    request_local_save->Raise("test");
    RunSeconds(0.5);
    // The seeds change half a second after a save, when a local request would be refused. The
    // reload must not go back to the older number.
    SetSeeds(9);
    StayAway(TimeSpan::FromMinutes(6));
    RunSeconds(5);
    EXPECT_EQ(Seeds(), 9) << "he has left within a second of a save";
}

TEST_F(SavingTest, AMachineThatSleepsIsAnAbsence) {
    RunSeconds(5);
    SetSeeds(7);
    const DateTime fell_asleep = Clock::UtcNow();
    DateTime last_played;
    // The clock jumps within a frame and no pause is announced, so the game has to notice the gap
    // by itself. The save asked for in that same frame must not put the time of waking into
    // last_played.
    RunAsTheProgram(8, [&](int frame) {
        if (frame == 0) {
            Clock::Move(TimeSpan::FromHours(8));
            request_local_save->Raise("test");  // what is left of the frame knows nothing of it
        }
        last_played = save_current_world->data->dates.Get("last_played");
    });
    EXPECT_TRUE(Reloads());
    EXPECT_EQ(last_played, fell_asleep);
    EXPECT_EQ(Seeds(), 7);

    Restart();
    // Eight frames of a minute each add up to more than the six minutes after which the game
    // reloads elsewhere, but here they pass while it is still starting.
    RunAsTheProgram(8, [](int) { Clock::Move(TimeSpan::FromMinutes(1)); });
    EXPECT_FALSE(Reloads()) << "a very slow load is none, or it would never end";
    EXPECT_EQ(save_current_world->data->dates.Get("last_played"), fell_asleep);
}

TEST_F(SavingTest, ClosingKeepsTheLastMomentAndTheTimeAway) {
    RunSeconds(5);
    request_local_save->Raise("test");
    // Set in the same moment as the save, so closing has to save again in spite of the limit of
    // one save in a second.
    SetSeeds(7);
    Restart();
    RunSeconds(5);
    EXPECT_EQ(Seeds(), 7);

    // If he does not come back before the close, the time of the pause counts; if he does, the
    // time of his return counts, 4 minutes later. Both saves must agree on it.
    for (bool comes_back : {false, true}) {
        DateTime left = Clock::UtcNow();
        AppNotices::SetPaused(true);
        Clock::Move(TimeSpan::FromMinutes(4));
        if (comes_back) {
            AppNotices::SetPaused(false);
            left = Clock::UtcNow();
        }
        Restart();
        RunSeconds(5);
        EXPECT_EQ(save_persistent->data->dates.Get("last_played"), left);
        EXPECT_EQ(save_current_world->data->dates.Get("last_played"), left);
    }
}

TEST_F(SavingTest, ARestartedWorldLeavesWhatAllShare) {
    RunSeconds(5);
    boost_gems->Set(100);
    request_local_save->Raise("test");
    // The save on disk still has 100. Had the reset loaded it again, the 30 spent would be back,
    // so 70 shows that the shared state was kept while the lumen went.
    boost_gems->Purchase(30);
    lumen->Set(500);
    reset_current_world->Raise("test");
    EXPECT_EQ(boost_gems->Value, 70);
    EXPECT_LT(lumen->Value, 500);
    Restart();
    RunSeconds(1);
    EXPECT_EQ(boost_gems->Value, 70);
}

TEST_F(SavingTest, CountersStopAtTheirEnd) {
    constexpr int kMost = std::numeric_limits<int>::max();
    RunSeconds(1);
    save_persistent->data->ints.Set("ask_quality_down", kMost);
    // One more step from the highest int would overflow, which is undefined for signed numbers,
    // and a version that turned negative would lose against any other device.
    save_current_world->data->Save_Version.SetValue(kMost);
    // 160 frames of 0.25 seconds are 40 seconds.
    for (int step = 0; step < 160; ++step)  // until the game has watched its frame rate
        RunFrame(0.25);
    Restart();
    RunSeconds(1);
    EXPECT_EQ(save_persistent->data->ints.Get("ask_quality_down"), kMost);
    EXPECT_EQ(save_current_world->data->Save_Version.Value(), kMost);
}

TEST_F(SavingTest, TwoGamesNeverShareAFolder) {
    int other_game = open(Files::DataFolder().c_str(), O_RDONLY);
    // A lock taken through another opening of the folder conflicts even within one process.
    // LOCK_NB makes the call fail at once, where it would otherwise wait for the running game
    // without end.
    EXPECT_NE(flock(other_game, LOCK_EX | LOCK_NB), 0);
    Game::End();
    EXPECT_EQ(flock(other_game, LOCK_EX | LOCK_NB), 0);
    EXPECT_THROW(Game::Start(), std::runtime_error);
    // Closing the descriptor gives up its lock; without this the restart would fail like the start
    // above.
    close(other_game);
    Restart();
}

TEST_F(SavingTest, GoesOnByItself) {
    RunSeconds(1);
    std::string saves;
    for (int minute = 1; minute <= 9; ++minute) {
        if (minute <= 4)
            input_mouse_down_time->SetValue(Clock::UtcNow());
        // Empties the records, so that each word tells of its own minute.
        Saved();
        RunSeconds(60);
        saves += Saved() + " ";
    }
    // The account gets every third save, in minutes 1, 4 and 7. The tenth would be its turn again,
    // but the last touch was at the beginning of minute 4, almost 7 minutes before, so that save
    // stays here.
    EXPECT_EQ(saves, "everywhere here here everywhere here here everywhere here here ");
    RunSeconds(60);
    EXPECT_EQ(Saved(), "here") << "the player has left";
}

TEST_F(SavingTest, KeepsSavesWithANameOfTheirOwn) {
    RunSeconds(5);
    SetSeeds(7);
    save_specific->Raise("test", "quicksave_1");
    SetSeeds(8);
    // A save with a name counts for the limit of one save in a second as well.
    EXPECT_EQ(Save(request_local_save), "no") << "a second has not passed";
    RunSeconds(1);
    EXPECT_EQ(Save(request_local_save), "here");

    // An empty name, names that lead out of the data folder and one that was not saved must all be
    // refused with a complaint.
    for (const char* name : {"", "..", "../elsewhere", "quicksave_2"}) {
        load_specific->Raise("test", name);
        EXPECT_NE(Complaints(), "") << name;
    }
    save_specific->Raise("test", "..");
    EXPECT_NE(Complaints(), "");
    EXPECT_EQ(Save(request_cloud_save), "everywhere") << "what could not be loaded is no reason not to save any more";

    load_specific->Raise("test", "quicksave_1");
    // Between the request and the load nothing may be saved, or the 8 seeds of the running game
    // would replace the 7 that are to come back.
    EXPECT_EQ(Save(request_cloud_save), "no");
    Files::Write(Files::DataFolder() + "-backend/offline", "");  // the account's save is newer
    RunSeconds(5);
    EXPECT_EQ(Seeds(), 7);
    // Loading uses the snapshot up, so asking for it a second time below finds none and leaves the
    // running game alone.
    EXPECT_TRUE(Files::FilesIn(Files::DataFolder() + "/quicksave_1").empty());

    SetSeeds(9);
    load_specific->Raise("test", "quicksave_1");
    EXPECT_EQ(Complaints(), "SaveManager There is no save \"quicksave_1\"") << "it is used up";
    load_specific->Raise("test", "runs");
    EXPECT_EQ(Complaints(), "SaveManager There is no save \"runs\"") << "the statistics are none";
    RunSeconds(1);
    EXPECT_EQ(Seeds(), 9);

    // The same name is used in both worlds. The second save must clear out the first, whose world
    // file would otherwise stay beside the newer shared data.
    for (const char* world : {"world_1", "world_2"}) {
        go_to_world->Raise("test", Assets::Get<WorldData>(world));
        RunSeconds(5);
        save_specific->Raise("test", "mine");
    }
    EXPECT_EQ(Files::FilesIn(Files::DataFolder() + "/mine"),
              (std::vector<std::string>{"game_key_data_persistent.json", "game_key_data_server_side.json",
                                        "game_key_world_2.json"}))
        << "the first world would go back to what it was";
}

}  // namespace
