// When the game is saved, and when it must not be.
#include <filesystem>

#include "engine/device/files.h"
#include "framework/shared_collections.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "support/game_test.h"
#include "worlds/worlds.h"

namespace {

struct SavingTest : GameTest {
    // Whether this saves the game, and whether into the player's account, too.
    std::string Save(GameEvent* request) {
        Raised();
        Asked("backend");
        request->Raise("test");
        return Saved();
    }
    std::string Saved() {
        if (Raised().find("save_notification") == std::string::npos)
            return "no";
        return Asked("backend").find("store") == std::string::npos ? "here" : "everywhere";
    }
    void SetSeeds(int seeds) { save_current_world->data->ints.Set("seeds", seeds); }
    int Seeds() { return save_current_world->data->ints.Get("seeds"); }
};

TEST_F(SavingTest, BeginsWhenAWorldHasStarted) {
    RunSeconds(1.5);
    EXPECT_EQ(Save(request_cloud_save), "no");
    EXPECT_TRUE(shared_string_save_debug->Value().ends_with("loaded: False; cloud: True"));
    RunSeconds(1);
    EXPECT_EQ(Save(request_cloud_save), "everywhere");
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    RunSeconds(1.5);
    EXPECT_EQ(Save(request_cloud_save), "no");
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
    EXPECT_EQ(Save(request_cloud_save), "everywhere");
    EXPECT_EQ(last_cloud_save_time->Value(), Clock::UtcNow());
    Clock::Set(Clock::UtcNow() + TimeSpan::FromDays(-1));
    EXPECT_EQ(Save(request_local_save), "here") << "the player has set his clock back";

    auto* blocker = Assets::Create<SharedBool>("blocker");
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
    std::string in_the_way = Files::DataFolder() + "/game_key_data_persistent.json.next";
    Files::CreateFolder(in_the_way);
    request_local_save->Raise("test");
    EXPECT_EQ(last_local_save_time->Value(), last_save);
    EXPECT_NE(Complaints(), "");
    std::filesystem::remove(in_the_way);

    Files::Write(Files::DataFolder() + "-backend/offline", "");
    Restart();
    RunSeconds(5);
    DateTime last_cloud_save = last_cloud_save_time->Value();
    request_cloud_save->Raise("test");
    EXPECT_EQ(last_local_save_time->Value(), Clock::UtcNow());
    EXPECT_EQ(last_cloud_save_time->Value(), last_cloud_save);
}

TEST_F(SavingTest, GoesOnByItself) {
    RunSeconds(1);
    std::string saves;
    for (int minute = 1; minute <= 9; ++minute) {
        if (minute <= 4)
            input_mouse_down_time->SetValue(Clock::UtcNow());
        Saved();
        RunSeconds(60);
        saves += Saved() + " ";
    }
    EXPECT_EQ(saves, "everywhere here here everywhere here here everywhere here here ");
    RunSeconds(60);
    EXPECT_EQ(Saved(), "here") << "the player has left";
}

TEST_F(SavingTest, KeepsSavesWithANameOfTheirOwn) {
    RunSeconds(5);
    SetSeeds(7);
    save_specific->Raise("test", "quicksave_1");
    SetSeeds(8);
    EXPECT_EQ(Save(request_local_save), "no") << "a second has not passed";
    RunSeconds(1);
    EXPECT_EQ(Save(request_local_save), "here");

    for (const char* name : {"", "..", "../elsewhere", "quicksave_2"}) {
        load_specific->Raise("test", name);
        EXPECT_NE(Complaints(), "") << name;
    }
    save_specific->Raise("test", "..");
    EXPECT_NE(Complaints(), "");
    EXPECT_EQ(Save(request_cloud_save), "everywhere") << "what could not be loaded is no reason not to save any more";

    load_specific->Raise("test", "quicksave_1");
    EXPECT_EQ(Save(request_cloud_save), "no");
    Files::Write(Files::DataFolder() + "-backend/offline", "");  // the account's save is newer
    RunSeconds(5);
    EXPECT_EQ(Seeds(), 7);
    EXPECT_TRUE(Files::FilesIn(Files::DataFolder() + "/quicksave_1").empty());
}

}  // namespace
