// Nothing that the player has done is lost, and nothing is paid twice, whenever the program ends.
#include <filesystem>

#include "engine/core/content.h"
#include "engine/core/text.h"
#include "engine/device/files.h"
#include "engine/platform/backend.h"
#include "framework/event_channels.h"
#include "framework/event_listeners.h"
#include "persistence/save_containers.h"
#include "persistence/save_files.h"
#include "persistence/scrambler.h"
#include "persistence/update_user_data_request.h"
#include "persistence/user_data_manager.h"
#include "support/engine_test.h"
#include "support/sudden_end.h"

namespace {

std::string InDataFolder(const std::string& file) {
    return Files::DataFolder() + "/" + file;
}

struct SavesTest : EngineTest {
    void Start() override {
        Assets::Load(ContentFolder() + "/assets/saves");
        manager = Assets::Get<UserDataManager>("user_data_manager");
        persistent = manager->_persistent_container;
        server_side = manager->_server_side_container;
        world = manager->_curr_data_world_container;
    }
    void Load(const BackendRecords* records = nullptr, bool force = false) {
        // The reset lets the same manager load again. The world comes last, because its key is
        // read from the player's data, which has to be there first.
        manager->Reset();
        manager->Load(records, force);
        manager->LoadUserDataWorld(false);
    }
    void RestartAndLoad(const BackendRecords* records = nullptr, bool force = false) {
        Restart();
        Load(records, force);
    }

    void GoTo(const char* world_key) {
        persistent->data->strings.Set("curr_user_data_world", world_key);
        manager->LoadUserDataWorld(false);
    }

    // All containers carry the same number.
    bool Save(int number) {
        persistent->data->ints.Set("number", number);
        server_side->data->doubles.Set("number", number);
        world->data->ints.Set("number", number);
        return manager->Save(false);
    }
    // -1 when they differ.
    int Saved() const {
        // One save writes all three containers, so different numbers mean a mixture of two saves.
        // As -1 is below every number that the tests save, it also fails a check for "at least".
        int number = persistent->data->ints.Get("number");
        return world->data->ints.Get("number") == number && server_side->data->doubles.Get("number") == number ? number
                                                                                                               : -1;
    }
    // What a save sends to the player's account.
    BackendRecords SaveToCloud(bool has_room = true, bool with_other_worlds = false) {
        BackendRecords records;
        SceneObject& object = SceneObject::New("Backend");
        object.SetActive(false);
        // The listener collects each record that the save sends, under its key. The object is
        // inactive until the listener is complete, and it is destroyed before the function
        // returns, because the listener holds a reference to the local records. They are filled
        // even when the save itself finds no room on the disk.
        CreateComponent(object, manager->_send_cloud_save_data, [&](const Payload& payload) {
            auto& sent = payload.Get<UpdateUserDataRequestData>();
            records.texts.Add(sent.user_data.first, sent.user_data.second);
        });
        object.SetActive(true);
        if (with_other_worlds)
            manager->SendOtherWorlds();
        EXPECT_EQ(manager->Save(true), has_room);
        Destroy(&object);
        return records;
    }

    UserDataManager* manager;
    UserDataPersistentContainer* persistent;
    UserDataServerSideContainer* server_side;
    UserDataWorldContainer* world;
};

// --- The form of what is saved

std::string Scrambled(std::string_view text) {
    // Written apart from the tested code, so that the two can be compared. Each UTF-16 unit is
    // combined with 42 by exclusive or: "{" is 123 and becomes 81, which is "Q", and a second pass
    // turns it back into 123.
    std::u16string units = ToUtf16(text);
    for (char16_t& unit : units)
        unit ^= 42;
    return ToUtf8(units);
}

TEST(Scrambler, CombinesEachUnitWithItsKey) {
    for (std::string text :
         {"", "{\"a\": 1}", "*", "Grüße, 庭 and 🌻🌼!", "\xC2\x80\u07FF\u0800\uFFFF\U00010000\U0010FFFF and more"}) {
        // The texts hold the first and last characters of the different UTF-8 lengths, and some
        // that need two UTF-16 units. "*" is 42 itself and becomes a zero, which must not end the
        // string.
        std::string scrambled = EncryptorDecryptor::EncryptDecrypt(text);
        EXPECT_EQ(scrambled, Scrambled(text));
        EXPECT_EQ(EncryptorDecryptor::EncryptDecrypt(scrambled), text);
    }
    // These are not valid UTF-8, so there is no proper scrambled form to compare with. What counts
    // is that two passes give back the very same bytes.
    for (std::string broken : {"\xE5\xBA", "a name cut at \xC3\"", "\xF0\x9F\"}]", "\xFF\xFF\xFF", "a\x80z"})
        EXPECT_EQ(EncryptorDecryptor::EncryptDecrypt(EncryptorDecryptor::EncryptDecrypt(broken)), broken);
}

// The samples hold one of everything, and a line for each field.
std::string Sample(const std::string& file) {
    std::string text = Files::Read(TestsFolder() + "persistence/samples/" + file);
    std::erase(text, '\n');
    return text;
}

TEST_F(SavesTest, FilesAndRecordsKeepTheirForm) {
    const std::string files[] = {"game_key_data_persistent.json", "game_key_data_server_side.json",
                                 "game_key_world_1.json"};
    auto expect_samples = [&] {
        // Time and version are part of the files, so both are fixed before the save. A save raises
        // the version by one: the 6 set here is written as 7, and the SaveToCloud that follows
        // sends 8.
        Clock::Set(DateTime(2026, 5, 1, 18, 30));
        persistent->data->Save_Version.SetValue(6);
        server_side->data->Save_Version.SetValue(6);
        world->data->Save_Version.SetValue(6);
        EXPECT_TRUE(manager->Save(false));
        for (const std::string& file : files)
            EXPECT_EQ(EncryptorDecryptor::EncryptDecrypt(Files::Read(InDataFolder(file))), Sample(file));
    };
    for (const std::string& file : files)
        Files::Write(InDataFolder(file), Scrambled(Sample(file)));
    Load();
    EXPECT_EQ(world->data->flora.Get("flora-1").resource_data.times_produced, 3);
    expect_samples();

    BackendRecords records = SaveToCloud();
    EXPECT_EQ(records.texts["data_server_side"],
              R"({"data_server_side_Data Download Required":"false",)"
              R"("data_server_side_bools":"{\"discord_user\":true}",)"
              R"("data_server_side_doubles":"{\"world_2_lumen_to_grant\":50.0}",)"
              R"("data_server_side_Time Last Saved":"\"2026-05-01T18:30:00.0000000Z\"",)"
              R"("data_server_side_Save Version":"8"})");
    // Both the files and their backups go, so that everything has to come from the records.
    // Cutting five characters takes ".json" off the name before the ending of the backup is added.
    for (const std::string& file : files) {
        Files::Delete(InDataFolder(file));
        Files::Delete(InDataFolder(file.substr(0, file.size() - 5) + "_backup.json"));
    }
    RestartAndLoad(&records);  // on a new phone
    // These two entries belong to the accounting of grants and are not in the samples, so they are
    // taken out before the comparison.
    server_side->data->doubles.Remove("world_2_lumen_to_grant_paid");
    server_side->data->doubles.Remove("grants_version");
    expect_samples();
}

// --- Whatever happens to the files

TEST_F(SavesTest, ADamagedFileGivesWayToItsBackup) {
    // saved is the number expected after the restart, and kept is how many damaged files are put
    // aside instead of being thrown away. With only the file cut, the backup gives 1. With both
    // cut, the world begins at 0 and two files are kept. A missing file leaves nothing to keep.
    struct Case {
        const char* damage;
        bool also_backup = false;
        int saved = 1;
        size_t kept = 1;
    };
    const std::string file = InDataFolder("game_key_world_1.json"),
                      backup = InDataFolder("game_key_world_1_backup.json");
    for (const Case& test :
         {Case{"cut"}, Case{"empty"}, Case{"not scrambled"}, Case{"no content"}, Case{"missing", false, 1, 0},
          Case{"none", false, 2, 0}, Case{"cut", true, 0, 2}, Case{"empty", true, 0, 2}}) {
        SCOPED_TRACE(test.damage);
        for (const std::string& old : Files::FilesIn(Files::DataFolder()))
            Files::Delete(InDataFolder(old));
        RestartAndLoad();
        // Without a backup the save of 1 makes a new one. The save of 2 follows on the same day
        // and leaves it alone, so file and backup differ and the number tells which of them was
        // read.
        Files::Delete(backup);
        world->data->ints.Set("number", 1);
        EXPECT_TRUE(manager->Save(false));
        world->data->ints.Set("number", 2);
        EXPECT_TRUE(manager->Save(false));

        for (const std::string& path : test.also_backup ? std::vector{file, backup} : std::vector{file}) {
            std::string text = Files::Read(path), how = test.damage;
            // "no content" is a well-formed file that can be unscrambled and still counts as
            // damaged. "not scrambled" is the plain text, since EncryptDecrypt undoes itself.
            if (how == "missing")
                Files::Delete(path);
            else if (how == "no content")
                Files::Write(path, Scrambled("{}"));
            else if (how != "none")
                Files::Write(path, how == "cut"     ? text.substr(0, text.size() / 2)
                                   : how == "empty" ? ""
                                                    : EncryptorDecryptor::EncryptDecrypt(text));
        }
        RestartAndLoad();
        EXPECT_EQ(world->data->ints.Get("number"), test.saved);
        EXPECT_EQ(world->data->Save_Version.Value(), test.saved);
        size_t kept = 0;
        for (const std::string& name : Files::FilesIn(Files::DataFolder()))
            kept += name.find("_damaged_2026-05-01_") != std::string::npos;
        EXPECT_EQ(kept, test.kept);
        EXPECT_EQ(Complaints().empty(), test.saved == 2);
        EXPECT_TRUE(manager->Save(false)) << "and the game goes on";
    }
}

TEST_F(SavesTest, WithAFullDiskThePlayerAndHisWorldsStillBelongTogether) {
    Load();
    Save(1);
    // A folder with the name of the file that the save wants to write makes the writing fail, as a
    // full disk would. Removing the folder gives the room back.
    const std::string in_the_way = InDataFolder("game_key_data_persistent.json.next");
    Files::CreateFolder(in_the_way);
    EXPECT_FALSE(Save(2));
    const BackendRecords records = SaveToCloud(false);
    RestartAndLoad(&records);
    EXPECT_EQ(Saved(), 2) << "all from the account, and nothing from the older files";
    EXPECT_NE(Complaints(), "");

    // The world that came from the account has not been written yet when he leaves it. The next
    // save that finds room must write it too, although he is in world_2 by then.
    GoTo("world_2");
    std::filesystem::remove(in_the_way);
    EXPECT_TRUE(manager->Save(false));
    RestartAndLoad();
    GoTo("world_1");
    EXPECT_EQ(Saved(), 2) << "also the world that he was not in when there was room again";
}

TEST_F(SavesTest, ASaveThatWasGivenUpNeverReplacesTheChosenOne) {
    Load();
    Save(7);
    const BackendRecords chosen = SaveToCloud();
    // Several saves in both worlds put the device's save versions ahead of the chosen ones. By
    // version alone the device would win, so only the player's choice can bring back the 7.
    auto play_in_both_worlds = [&] {
        for (const char* key : {"world_2", "world_1"}) {
            GoTo(key);
            for (int save = 0; save < 3; ++save)
                Save(9);
        }
    };

    play_in_both_worlds();
    manager->SetDeviceSaveWins(true);
    RestartAndLoad(&chosen, true);
    EXPECT_EQ(Saved(), 7) << "also after a snapshot";
    GoTo("world_2");
    EXPECT_EQ(world->data->ints.Get("number"), 0) << "the chosen one has never been there";

    play_in_both_worlds();
    const std::string in_the_way = InDataFolder("game_key_data_persistent.json.next");
    Files::CreateFolder(in_the_way);
    RestartAndLoad(&chosen, true);
    std::filesystem::remove(in_the_way);
    EXPECT_NE(Complaints(), "");
    // This load is not forced. The choice made in the failed attempt before still holds, so the 7
    // replaces the 9 on the device.
    RestartAndLoad(&chosen);
    EXPECT_EQ(Saved(), 7) << "though it found no room at first";

    play_in_both_worlds();
    BackendRecords damaged = chosen;
    // Without its last character the world's record can't be read. The world on the device stays,
    // forced or not, and the choice is kept for later: the whole record is taken further down
    // without force, even after another save here.
    damaged.texts["world_1"].pop_back();
    for (bool force : {false, true}) {
        RestartAndLoad(&damaged, force);
        EXPECT_NE(Complaints(), "");
        EXPECT_EQ(world->data->ints.Get("number"), 9) << "better this garden than none";
    }
    Save(9);
    RestartAndLoad(&chosen);
    EXPECT_EQ(world->data->ints.Get("number"), 7) << "the other device has sent it again";

    Save(9);
    // An account that holds no save has nothing to choose, so even a forced load leaves the
    // device's save as it is.
    const BackendRecords no_save{{{"data_server_side", "{}"}}};
    RestartAndLoad(&no_save, true);
    EXPECT_EQ(Saved(), 9);
}

TEST_F(SavesTest, OtherFilesAreReadWithCare) {
    using Amounts = OrderedMap<std::string, int>;
    std::string path = InDataFolder("runs/past_runs_world_1.json");
    for (bool scrambled : {false, true}) {
        // Both forms are tried on the same path. Reading with the wrong one gives nothing and a
        // complaint, not a half-read result.
        EXPECT_TRUE(JSONLoader::Save(path, JSONLoader::ToJson(Amounts{{"rose", 3}}), scrambled));
        EXPECT_FALSE(JSONLoader::Save(path, "", scrambled)) << "nothing must not take the place of something";
        EXPECT_NE(Complaints(), "");
        EXPECT_EQ(JSONLoader::LoadDataFromFilePath<Amounts>(path, scrambled), (Amounts{{"rose", 3}}));
        EXPECT_FALSE(JSONLoader::LoadDataFromFilePath<Amounts>(path, !scrambled));
        EXPECT_NE(Complaints(), "");
    }
    // A missing file is no reason to complain: the only complaint below comes from the text that
    // is cut off. Text that is complete but has a value of the wrong type throws instead.
    EXPECT_FALSE(JSONLoader::LoadDataFromFilePath<Amounts>(path + "x", true));
    EXPECT_FALSE(JSONLoader::LoadDataFromString<Amounts>("{\"rose\":", false));
    EXPECT_EQ(Complaints(), "[JSONLoader] Unable to convert this string to Data");
    EXPECT_THROW(JSONLoader::LoadDataFromString<Amounts>("{\"rose\":true}", false), JsonError);
}

TEST_F(SavesTest, BackupsAreRenewedOnceADay) {
    Load();
    auto backup = [] { return Files::LastChange(InDataFolder("game_key_data_persistent_backup.json")); };
    DateTime start = Clock::UtcNow();
    Save(1);
    EXPECT_EQ(backup(), start);
    // Exactly 24 hours are not enough, one second more is. The save into quicksave_1 also renews
    // the backup of the main folder. When the clock is set back, the backup lies in the future and
    // is renewed at once, as it would otherwise have to wait until the clock has caught up.
    Clock::Move(TimeSpan::FromHours(24));
    Save(2);
    EXPECT_EQ(backup(), start);
    Clock::Move(TimeSpan::FromSeconds(1));
    manager->Save(false, "quicksave_1");
    EXPECT_EQ(backup(), Clock::UtcNow());
    EXPECT_EQ(Files::FilesIn(InDataFolder("quicksave_1")).size(), 3u) << "its folder holds no backups";
    Clock::Set(start);
    Save(3);
    EXPECT_EQ(backup(), start) << "the clock was wrong for a while";
}

TEST_F(SavesTest, WhatIsNotWrittenIsNoSuccess) {
    EXPECT_FALSE(manager->Save(false));
    EXPECT_EQ(Complaints(), "user_data_manager Trying to save but data not loaded; returning");
    Load();
    EXPECT_TRUE(Save(1));
    auto files = Files::FilesIn(Files::DataFolder());
    // A name must be a single folder inside the data folder, and none that the saves use for their
    // own files. The list of files is compared afterwards to show that a refused save leaves
    // nothing behind.
    for (const char* name : {"..", "../elsewhere", "/tmp", "a/b", "a\\b", "moves.json", "game_key_world_1.json.next"}) {
        EXPECT_FALSE(manager->Save(false, name)) << name;
        EXPECT_NE(Complaints(), "");
    }
    EXPECT_EQ(Files::FilesIn(Files::DataFolder()), files);

    std::string in_the_way = InDataFolder("game_key_world_1.json.next");
    Files::CreateFolder(in_the_way);
    EXPECT_FALSE(Save(2));
    EXPECT_NE(Complaints(), "");
    std::filesystem::remove(in_the_way);
    Files::Write(InDataFolder("note"), "");
    Files::CreateFolder(InDataFolder("folder"));
    // A file can't take the place of a folder, so this move fails for good. It must not stay on
    // the list of moves, where it would stop the following saves as well.
    EXPECT_THROW(FileMoves::Run({{"note", "folder"}}), FileError);
    EXPECT_TRUE(Save(1)) << "one move that can't be done is no trouble for later saves";
    RestartAndLoad();
    EXPECT_EQ(Saved(), 1);
}

TEST_F(SavesTest, NothingIsMovedIntoTheFolderOrOutOfIt) {
    // The pairs lead from outside to outside, from outside to inside, and from inside to outside
    // by way of "a/..". They are written into moves.json, which the next start reads to finish
    // open moves. It has to refuse them, leave the source where it is, and still be able to save.
    for (auto [from, to] : {std::pair("../victim", "../moved"), {"../victim", "moved"}, {"victim", "a/../../moved"}}) {
        Files::CreateFolder(InDataFolder("a"));
        Files::Write(InDataFolder(from), "");
        Files::Write(InDataFolder("moves.json"), Json::Write(FileMoves::Moves{{from, to}}));
        RestartAndLoad();
        EXPECT_TRUE(Files::FileExists(InDataFolder(from))) << from << " to " << to;
        EXPECT_NE(Complaints(), "");
        EXPECT_TRUE(Save(1));
    }
}

TEST_F(SavesTest, WhatBelongsTogetherIsWrittenTogether) {
    const std::string files[] = {"game_key_data_persistent.json", "game_key_data_server_side.json",
                                 "game_key_world_1.json"};
    FileMoves::Moves moves;
    for (const std::string& file : files)
        moves["quicksave_1/" + file] = file;
    // The first way saves 2 over 1. The second moves the three files of quicksave_1, which hold 2,
    // over the files that hold 1.
    const std::function<void()> ways[] = {[&] { Save(2); }, [&] { FileMoves::Run(moves); }};
    for (const auto& save : ways) {
        int change = 0, last = 1;
        do {
            RestartAndLoad();
            Save(2);
            manager->Save(false, "quicksave_1");
            Save(1);
            // Each round ends the program one change later, until the save gets through uncut.
            // After a restart the number is 1 or 2 but never a mixture, and once a cut has led to
            // 2, no later cut may lead back to 1. The check for more than four rounds shows that
            // there was really something to cut.
            bool is_cut_short = EndsSuddenly(++change, save);
            RestartAndLoad();
            EXPECT_GE(Saved(), last) << "killed at change " << change;
            last = Saved();
            if (!is_cut_short)
                break;
        } while (true);
        EXPECT_EQ(last, 2);
        EXPECT_GT(change, 4);
    }
}

// --- The player's account

TEST_F(SavesTest, TheHigherSaveVersionWins) {
    // A higher version there is taken whatever the flag says, and equal versions change nothing.
    // Otherwise "true" takes the record without force, "false" cancels the force, and a flag that
    // can't be read leaves the decision to force.
    struct Case {
        int here, there;
        bool force;
        const char* flag;  // what the server's own record says
        bool is_taken;
    };
    for (const Case& test :
         {Case{5, 7, false, "", true}, Case{7, 7, false, "", false}, Case{9, 3, false, "", false},
          Case{9, 3, true, "", true}, Case{9, 3, false, "true", true}, Case{9, 3, true, "false", false},
          Case{3, 9, true, "false", true}, Case{9, 3, true, "perhaps", true}}) {
        UserDataServerSide data;
        data.LoadDefaults(*server_side->data);
        data.Save_Version.SetValue(test.here);
        data.bools.Set("here", true);
        data.doubles.Set("here", 1);
        // The bools can be read and the doubles can't, so a taken record replaces the first and
        // leaves the second. The complaint comes only when the record is taken.
        TextMap record{{"data_server_side_Save Version", std::to_string(test.there)},
                       {"data_server_side_bools", R"({"there":true})"},
                       {"data_server_side_doubles", "{damaged"}};
        if (*test.flag)
            record["data_server_side_Data Download Required"] = test.flag;
        EXPECT_EQ(data.LoadCloudSaveData(record, test.force), test.is_taken);
        EXPECT_EQ(data.Save_Version.Value(), test.is_taken ? test.there : test.here);
        EXPECT_EQ(data.bools.Value().begin()->first, test.is_taken ? "there" : "here");
        EXPECT_EQ(data.doubles.Get("here"), 1) << "one bad entry spoils no other";
        EXPECT_EQ(Complaints().empty(), !test.is_taken);
    }
    BackendRecords records{{{"world_1", "no record"}}};
    Load(&records);
    EXPECT_NE(Complaints(), "");

    Save(1);
    // Version 9 is higher than the device's, so the record is taken, but null is refused as the
    // content of a field. The number 1 on the device stays.
    records.texts["world_1"] = Json::Write(TextMap{{"world_1_Save Version", "9"}, {"world_1_ints", " null"}});
    RestartAndLoad(&records);
    EXPECT_NE(Complaints(), "");
    EXPECT_EQ(Saved(), 1) << "null is not an empty field";
}

// The server's record, with a promise to world_1.
BackendRecords Promise(BackendRecords records, double lumen) {
    // The record is JSON within JSON: the doubles are a text inside a map that is itself a text,
    // so both layers are read and written again. The records are passed by value, and the caller's
    // own stay as they were. The flag makes a load take this record even when its version is
    // lower.
    auto record = Json::Read<TextMap>(records.texts["data_server_side"]);
    auto doubles = Json::Read<OrderedMap<std::string, double>>(record["data_server_side_doubles"]);
    doubles["world_1_lumen_to_grant"] = lumen;
    record["data_server_side_doubles"] = Json::Write(doubles);
    record["data_server_side_Data Download Required"] = "true";
    records.texts["data_server_side"] = Json::Write(record);
    return records;
}

TEST_F(SavesTest, AGrantIsPaidOnce) {
    auto lumen = [&] {
        EXPECT_EQ(world->data->doubles.Get("lumen_lifetime"), world->data->doubles.Get("lumen"));
        return world->data->doubles.Get("lumen");
    };
    Load();
    // "before" is what the server knew before anything was paid. Promises built on it show a
    // server that has not heard of the payment.
    BackendRecords before = SaveToCloud(), promise = Promise(before, 50);
    RestartAndLoad(&promise);
    EXPECT_EQ(lumen(), 50);
    manager->RefreshCloudSaveData(&promise);
    RestartAndLoad();
    EXPECT_EQ(lumen(), 50);
    manager->Save(false);
    RestartAndLoad(&promise);
    EXPECT_EQ(lumen(), 50) << "the server has not heard of it yet";
    // The promise is a total, not an addition: 50 of the 70 are paid, so 20 are added. A smaller,
    // empty or negative promise takes nothing back, and a second 70 adds nothing.
    promise = Promise(before, 70);
    RestartAndLoad(&promise);
    EXPECT_EQ(lumen(), 70) << "it has promised more meanwhile";
    for (double promised : {20, 0, -5, 70}) {
        promise = Promise(before, promised);
        RestartAndLoad(&promise);
        EXPECT_EQ(lumen(), 70) << "what is paid stays paid when it promises " << promised;
    }

    // This promise is built on a save that was sent after the payment, so its 5 come on top of the
    // 70. A refresh does not touch the world that is being played. The 5 arrive with the next
    // load, and loading the same promise again adds nothing.
    promise = Promise(SaveToCloud(), 5);
    manager->RefreshCloudSaveData(&promise);
    EXPECT_EQ(lumen(), 70) << "the current world has to wait";
    manager->Save(false);
    RestartAndLoad();
    EXPECT_EQ(lumen(), 75);
    RestartAndLoad(&promise);
    EXPECT_EQ(lumen(), 75);
}

TEST_F(SavesTest, AGrantToAWorldThatHeIsNotInReachesHisOtherDevice) {
    for (bool restarts : {false, true}) {
        Load();
        const double before = manager->FirstWorld()->doubles.Get("lumen");
        Save(1);
        GoTo("world_2");
        const BackendRecords promise = Promise(SaveToCloud(true, true), 50);
        // A copy from before the grant stands for the world on the other device. It loads the sent
        // record without force, so it gets the 50 only if that record has a higher version than
        // the copy.
        const UserDataWorld on_other_device = *manager->FirstWorld();
        RestartAndLoad(&promise);
        if (restarts)
            RestartAndLoad(&promise);

        BackendRecords sent = SaveToCloud(true, true);
        ASSERT_TRUE(sent.texts.Contains("world_1"));
        UserDataWorld meadow = on_other_device;
        meadow.LoadCloudSaveData(Json::Read<TextMap>(sent.texts["world_1"]), false);
        EXPECT_EQ(meadow.doubles.Get("lumen"), before + 50);
        GoTo("world_1");
        Save(1);
    }
}

TEST_F(SavesTest, AGrantIsPaidOnceWheneverTheProgramEnds) {
    Load();
    BackendRecords promise = Promise(SaveToCloud(), 50);
    int change = 1;
    // The load that pays the grant is ended at its first change, then at its second, and so on
    // until it gets through. After each cut the grant must be there exactly once, first with the
    // server's promise at hand and then from the files alone. The folder is emptied before the
    // next round, because a grant already paid would hide a mistake.
    for (; EndsSuddenly(change, [&] { RestartAndLoad(&promise); }); ++change) {
        for (const BackendRecords* records : {&promise, static_cast<BackendRecords*>(nullptr)}) {
            RestartAndLoad(records);
            EXPECT_EQ(world->data->doubles.Get("lumen"), 50) << "killed at change " << change;
        }
        for (const std::string& file : Files::FilesIn(Files::DataFolder()))
            Files::Delete(InDataFolder(file));
        Restart();
    }
    EXPECT_GT(change, 8);
}

// --- Worlds

TEST_F(SavesTest, ThoseWhoWaitForAWorldAreCalledOnce) {
    int called = 0;
    auto call = [&] { ++called; };
    EXPECT_FALSE(world->data->IsLoaded(Callback<>(call)));
    // The same call is handed over before and after the reset, but it runs only once when the
    // world is loaded. The player's data has its own waiting list and adds 10 before any world is
    // there. Asking when the data is loaded runs the call at once, and loading the world again
    // calls nobody.
    manager->Reset();
    EXPECT_FALSE(world->data->IsLoaded(Callback<>(call)));
    EXPECT_FALSE(persistent->data->IsLoaded(Callback<>([&] { called += 10; })));
    manager->Load();
    EXPECT_EQ(called, 10);
    manager->LoadUserDataWorld(false);
    EXPECT_EQ(called, 11);
    EXPECT_TRUE(world->data->IsLoaded(Callback<>(call)));
    EXPECT_EQ(called, 12);
    manager->Save(false);
    manager->LoadUserDataWorld(false);
    EXPECT_EQ(called, 12);
}

TEST_F(SavesTest, WorldsAreKeptApartAndCanBeginAnew) {
    Load();
    Save(1);
    Save(1);
    persistent->data->strings.Set("curr_user_data_world", "world_2");
    manager->LoadUserDataWorld(false);
    EXPECT_EQ(world->data->ints.Get("number"), 0);
    Save(2);
    persistent->data->strings.Set("curr_user_data_world", "world_1");
    manager->LoadUserDataWorld(false);
    EXPECT_EQ(world->data->ints.Get("number"), 1);

    BackendRecords records = SaveToCloud();
    // The account still holds the old run with several saves behind it. Since the higher version
    // wins, a new run that counted from the start again would lose to it at the next load.
    manager->LoadUserDataWorld(true);
    EXPECT_EQ(world->data->ints.Get("number"), 0);
    manager->Save(false);
    RestartAndLoad(&records);
    EXPECT_EQ(world->data->ints.Get("number"), 0) << "the old run must not come back from the player's account";
    persistent->data->strings.Set("curr_user_data_world", "world_2");
    manager->LoadUserDataWorld(false);
    EXPECT_EQ(world->data->ints.Get("number"), 2);
}

TEST_F(SavesTest, APrestigeTakesTheWorldsPlace) {
    Load();
    world->data->quests.Set("first_rose", {});
    world->data->flora.Set("flora-1", {});
    world->data->analytics.Set("roses", 3);
    Save(1);
    // The next run is prepared in a container of its own and takes the place of the world only
    // with PrestigeUserDataWorld. Analytics and quests go along with it, the flora does not.
    manager->SetupPrestigeUserDataWorld();
    manager->SavePrestigeData();
    manager->_prestige_data_world_container->data->ints.Set("prestige", 1);
    manager->PrestigeUserDataWorld();
    EXPECT_TRUE(manager->SaveUserDataWorld(false));
    BackendRecords records = SaveToCloud();
    for (const BackendRecords* from : {static_cast<const BackendRecords*>(nullptr), &std::as_const(records)}) {
        // The pointer also serves as the force flag: the first round reads the files alone, the
        // second is forced to take the account's records.
        RestartAndLoad(from, from);
        EXPECT_EQ(world->data->ints.Get("prestige"), 1);
        EXPECT_EQ(world->data->analytics.Get("roses"), 3);
        EXPECT_TRUE(world->data->quests.Value().Contains("first_rose"));
        EXPECT_TRUE(world->data->flora.Value().empty());
    }
}

TEST(SaveFields, DefaultsFillWhatIsMissing) {
    DataDictionary<std::string, int> field("field", {{"a", 1}, {"b", 2}});
    // Get only answers with the 5 and stores nothing, while GetAndSaveDefault stores the 3, so a
    // later 7 has no effect. CheckData adds the missing b and leaves the changed a. SetDefault
    // drops everything, also z, and begins again with the defaults.
    EXPECT_EQ(field.Get("x", 5), 5);
    EXPECT_EQ(field.GetAndSaveDefault("z", 3), 3);
    EXPECT_EQ(field.GetAndSaveDefault("z", 7), 3);
    field.Set("a", 9);
    field.CheckData();
    EXPECT_EQ(Json::Write(field), R"({"save_to_cloud":false,"Value":{"z":3,"a":9,"b":2},"name":"field"})");
    field.SetDefault();
    EXPECT_EQ(field.ValueToJson(), R"({"a":1,"b":2})");
}

}  // namespace
