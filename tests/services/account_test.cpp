// The screens for the social login, by taps. To look at them, name a folder in GARDEN_PICTURES.
#include "economy/currency.h"
#include "engine/device/files.h"
#include "engine/platform/device.h"
#include "engine/platform/local_backend.h"
#include "engine/platform/platform.h"
#include "framework/shared_values.h"
#include "persistence/save_containers.h"
#include "persistence/user_data_manager.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/screens.h"
#include "scenes/shared/services.h"
#include "services/account/save_summary.h"
#include "support/garden_test.h"
#include "ui/texts/translations.h"
#include "worlds/worlds.h"

namespace {

// Links, unlinks and chooses between two saves by taps in the account dialogs, against a backend
// that keeps its accounts in a local folder. A test sets the fixture's trouble at any moment, and
// Server looks at it on each call, so the same connection can fail at one step and work at the
// next. PlayOnTwoDevices prepares a rich save under the social login and a poor one on this
// device; afterwards the tests read back what the server holds, through a backend of their own.
// What matters throughout is that no failure, restart or slip loses one of the saves.
enum class Trouble {
    kNone,
    kRecordsFail,
    kRecordsNeverCome,
    kLinkFails,
    kLinkIsUnanswered,
    kLinkIsDoneButFails,
    kUploadFails
};

// Holds a reference to the fixture's trouble and not a copy, so a change in the test takes effect
// at once, on calls already prepared as well. The folder is the same each time, so the accounts
// outlast a restart.
struct Server : LocalBackend {
    explicit Server(const Trouble& trouble) : LocalBackend(Files::DataFolder() + "-backend"), trouble(trouble) {}
    // For kRecordsNeverCome neither callback is called, which leaves the game to its own time
    // limit.
    void GetRecords(Callback<const BackendRecords&> then, Failed failed) override {
        if (trouble == Trouble::kRecordsFail)
            Answer(failed, ServiceError{});
        else if (trouble != Trouble::kRecordsNeverCome)
            LocalBackend::GetRecords(then, failed);
    }
    void StoreRecord(const std::string& key, const std::string& text, RecordPermission permission, Callback<> then,
                     Failed failed) override {
        if (trouble == Trouble::kUploadFails)
            Answer(failed, ServiceError{});
        else
            LocalBackend::StoreRecord(key, text, permission, then, failed);
    }
    // Separates what the server does from what the game hears of it. With kLinkFails nothing is
    // linked. With kLinkIsDoneButFails the link is made, but its success is reported as a failure,
    // and with kLinkIsUnanswered it is made and no word of it comes back.
    void LinkDevice(const std::string& device_id, Callback<> then, Failed failed) override {
        if (trouble == Trouble::kLinkFails)
            return Answer(failed, ServiceError{});
        if (trouble == Trouble::kLinkIsDoneButFails)
            then = [failed] { failed({}); };
        LocalBackend::LinkDevice(device_id, trouble == Trouble::kLinkIsUnanswered ? Callback<>() : then, failed);
    }

    const Trouble& trouble;
};

// Far enough apart to tell from the gems alone whose save has won.
constexpr int kCloudGems = 700, kDeviceGems = 90;

struct AccountTest : GardenTest {
    void Start() override {
        // The platform has to stand before the game starts, for the game logs in while it comes
        // up.
        platform = LocalPlatform();
        platform.backend = std::make_shared<Server>(trouble);
        GardenTest::Start();
    }
    void LogInAtTheNetwork() { Files::Write(Files::DataFolder() + "/social_login.txt", "ada"); }
    // Changes the account behind the game's back. The frame lets the answer arrive before anything
    // is stored under the new one.
    void LogIn(const std::string& device) {
        platform.backend->LogInWithDevice(device, {});
        RunFrame();
    }
    // The tablet's account has the social login. This device has played less, but saved more often.
    void PlayOnTwoDevices() {
        LogInAtTheNetwork();
        LogIn("tablet");
        platform.backend->LinkSocialLogin("ada", false, {});
        // 11100 seconds, which the choice shows as 3:05.
        save_persistent->data->floats.Set("time_played", 3 * 3600 + 300);
        save_persistent->data->doubles.Set("boost_gems", kCloudGems);
        save_current_world->data->doubles.Set("lumen", 12345);
        save_current_world->data->ints.Set("prestige", 2);
        // The tablet is logged in at this moment, so this save goes to its account.
        user_data_manager->Save(true);
        // Both devices share the containers of this one process, so the New Dawns and plants of
        // the tablet must be taken out, or they would be saved for this device too.
        save_current_world->data->ints.Remove("prestige");
        save_current_world->data->flora.Clear();
        LogIn(platform.device->Id());
        boost_gems->Set(kDeviceGems);
        // Makes the save of this device the newer one. The game mustn't take the date as a sign of
        // which save is worth more.
        Clock::Move(TimeSpan::FromMinutes(2));
        request_cloud_save->Raise("test");
    }
    void OpenAccount() {
        Use("Settings");
        Drag("td_settings/List", {0, 1500});
        Play(0.5);
        Use("td_settings/td_account");
    }
    // The choice appears only if the social login already has an account of its own; otherwise the
    // same tap links at once.
    void OpenChoice() {
        OpenAccount();
        Use("td_account/Link");
        Play(0.5);
    }
    void Agree() {
        // Yes takes no tap at first, as a guard against a double tap, so this waits until it does.
        Play(1.5);
        Use("td_account_sure/Yes");
    }
    // The trouble starts after the choice has been shown and before it is confirmed. So the saves
    // could be read for comparison, and only what follows the confirmation fails.
    void KeepTheCloud(Trouble then) {
        Use("Keep cloud");
        trouble = then;
        Agree();
    }
    // In the account that the social login opens, seen from elsewhere.
    SaveSummary SaveOfTheSocialLogin() {
        // A second backend on the same folder sees what the server really holds, whatever the
        // running game believes.
        LocalBackend elsewhere(Files::DataFolder() + "-backend");
        std::optional<SaveSummary> save;
        elsewhere.LogInWithSocialToken("ada", {}, {});
        // The login has to be answered before records are asked for, and the second frame has to
        // bring them before save is read. If they don't come, value() throws and the test fails.
        RunFrame();
        elsewhere.GetRecords(
            [&](const BackendRecords& records) { save = SaveSummary::Of(records, *user_data_manager); }, {});
        RunFrame();
        return save.value();
    }
    double GemsOfTheSocialLogin() { return SaveOfTheSocialLogin().gems; }
    void LookAt(const std::string& dialog, const std::string& name) {
        EXPECT_EQ(Unreadable("Dialogs/" + dialog), "") << name;
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(folder + ("/" + name + " " + dialog) + ".png");
    }

    Trouble trouble = Trouble::kNone;
};

TEST_F(AccountTest, IsLinkedAndUnlinkedAndTellsOfFailures) {
    Use("Settings");
    Drag("td_settings/List", {0, 1500});
    EXPECT_FALSE(Sees("td_settings/td_account")) << "this platform has no social login";
    Use("td_settings/Close");
    LogInAtTheNetwork();
    boost_gems->Set(kDeviceGems);
    OpenAccount();
    // A file of this name makes the backend answer with an error or not at all. After an error the
    // dialog can be closed at once; during silence it stays shut until the wait gives up, within
    // 21 seconds.
    for (std::string fault : {"error", "silent"}) {
        const std::string file = Files::DataFolder() + "-backend/" + fault;
        Files::Write(file, "");
        Use("td_account/Link");
        EXPECT_EQ(WhyNot("Dialogs/td_account/Close").empty(), fault == "error") << fault;
        RunUntil([&] { return !Sees("Waiting for the server"); }, 21);
        EXPECT_TRUE(Says("Dialogs/td_account", "did not work")) << fault;
        Files::Delete(file);
    }

    Use("td_account/Link");
    EXPECT_TRUE(Says("Dialogs/td_account", "is linked"));
    EXPECT_FALSE(Sees("td_account/Problem"));
    // There was no other save, so linking must have sent this device's own.
    EXPECT_EQ(GemsOfTheSocialLogin(), kDeviceGems);
    Use("td_account/Unlink");
    Use("td_account_sure/No");
    EXPECT_TRUE(social_account_is_linked->Value());
    Use("td_account/Unlink");
    Agree();
    EXPECT_FALSE(social_account_is_linked->Value());
    EXPECT_EQ(WhyNot("td_account/Link"), "");
}

TEST_F(AccountTest, NoSlipCostsASaveAndTheDevicesCanBeKept) {
    // The tablet's save takes this plant along before the device's plants are cleared, hence
    // "Plants; 0; 1" below.
    save_current_world->data->flora.Set("only in the cloud", {});
    PlayOnTwoDevices();
    OpenChoice();
    EXPECT_EQ(Read("Saves/td_gems"), "Gems; 90; 700");
    EXPECT_TRUE(Says("Saves", "Hours played; 0:00; 3:05; New Dawns; 0; 2; Plants; 0; 1; Lumen; 0; 12.34k"));
    Use("Keep cloud");
    // The cloud's save has more hours, so nothing is lost by keeping it. The other choice does
    // warn, further down.
    EXPECT_FALSE(Sees("td_account_sure/Warning"));
    EXPECT_NE(WhyNot("td_account_sure/Yes"), "") << "a double tap";
    Play(2);
    // Turning back before Yes must leave both saves as they were, also after a restart.
    PressBack();
    Restart();
    EXPECT_EQ(boost_gems->Value, kDeviceGems);
    EXPECT_EQ(GemsOfTheSocialLogin(), kCloudGems);

    trouble = Trouble::kRecordsFail;
    OpenChoice();
    EXPECT_FALSE(Sees("td_account_choice")) << "nobody chooses blindly";
    EXPECT_TRUE(Says("Dialogs/td_account", "did not work"));
    trouble = Trouble::kNone;
    Use("td_account/Link");
    Play(0.5);
    // The link fails after the player has agreed. The next attempt must offer the same two saves
    // again, with 90 gems still on the device.
    KeepTheCloud(Trouble::kLinkFails);
    EXPECT_TRUE(Says("Dialogs/td_account", "did not work"));
    Use("td_account/Link");
    Play(0.5);
    EXPECT_EQ(Read("Saves/td_gems"), "Gems; 90; 700");

    Use("Keep device");
    EXPECT_TRUE(Says("td_account_sure", "played longer"));
    trouble = Trouble::kUploadFails;
    Agree();
    EXPECT_TRUE(Says("Dialogs/td_account", "did not work"));
    EXPECT_EQ(GemsOfTheSocialLogin(), kCloudGems) << "it stays until this one has arrived";
    trouble = Trouble::kNone;
    Use("td_account/Link");
    Play(0.5);
    Use("Keep device");
    Agree();
    EXPECT_TRUE(Says("Dialogs/td_account", "is linked"));
    EXPECT_EQ(GemsOfTheSocialLogin(), kDeviceGems);
}

// The social login has an account here, but nothing was ever saved in it. Taking it would wipe out
// the device's progress, so its column shows a dash and its button is blocked. The lumen is the
// meadow's 123, though the player is in the hollow.
TEST_F(AccountTest, AnEmptyCloudCannotBeChosenAndTheMeadowIsShownFromTheHollow) {
    LogInAtTheNetwork();
    LogIn("tablet");
    platform.backend->LinkSocialLogin("ada", false, {});
    LogIn(platform.device->Id());
    lumen->Set(123);
    go_to_world->Raise("test", worlds->list[1]);
    Play(8);
    OpenChoice();
    EXPECT_EQ(Read("Saves/td_lumen"), "Lumen; 123; –");
    EXPECT_NE(WhyNot("Keep cloud"), "");
}

TEST_F(AccountTest, IsLinkedOnlyWithAllWorldsAsTheyAreNow) {
    LogInAtTheNetwork();
    trouble = Trouble::kRecordsFail;
    // Starts without the server's records, so the game can't know whether another save exists. It
    // must not offer to link until it does.
    Restart();
    lumen->Set(123);
    go_to_world->Raise("test", worlds->list[1]);
    Play(8);
    OpenAccount();
    EXPECT_TRUE(Says("td_account/Status", "without a connection"));
    EXPECT_FALSE(Sees("td_account/Link"));
    LookAt("td_account", "offline");

    trouble = Trouble::kNone;
    Restart();
    OpenChoice();
    // Linking sends all worlds and not just the one he is in: the meadow's 123 lumen never got to
    // the server while he was offline.
    EXPECT_EQ(SaveOfTheSocialLogin().lumen, 123) << "the meadow, which he has left without a connection";
    // The answer is dropped, so that the search below sees only what is asked from here on.
    Asked("backend");
    request_cloud_save->Raise("test");
    Restart();
    Play(2);
    request_cloud_save->Raise("test");
    EXPECT_EQ(Asked("backend").find("world_1"), std::string::npos) << "once is enough";
}

TEST_F(AccountTest, ACloudSaveThatCannotBeReadIsNeitherTakenNorGivenUp) {
    PlayOnTwoDevices();
    OpenAccount();
    // Wraps the plants as text inside the record's own JSON, so that damage can sit on either
    // level: in the record itself or in the plants within it.
    auto record = [](const std::string& key, const char* plants) {
        return Json::Write(TextMap{{key + "_Save Version", "9"}, {key + "_flora", plants}});
    };
    for (const auto& [key, text] : {std::pair<std::string, std::string>("world_1", "{\"cut"),
                                    {"world_1", "null"},
                                    {"world_1", record("world_1", "{\"cut")},
                                    {"world_1", record("world_1", "null")},
                                    {"world_2", record("world_2", "{\"cut")}}) {
        SCOPED_TRACE(text);
        LogIn("tablet");
        // A sound first world each time, so that in the last case only the second world is
        // damaged. In the others the next line overwrites it.
        platform.backend->StoreRecord("world_1", record("world_1", "{}"), RecordPermission::kPrivate);
        platform.backend->StoreRecord(key, text, RecordPermission::kPrivate);
        LogIn(platform.device->Id());
        Use("td_account/Link");
        Play(0.5);
        // Reading the complaints here also keeps those expected ones apart from the next round's.
        EXPECT_NE(Complaints(), "");
        // Neither a choice nor a link may follow, since either could lose a save that is merely
        // unreadable at present.
        ASSERT_FALSE(Sees("td_account_choice"));
        EXPECT_TRUE(Says("Dialogs/td_account", "did not work"));
    }
}

TEST_F(AccountTest, TheChoiceHoldsThoughTheServerActsOnItOnlyAfterARestart) {
    PlayOnTwoDevices();
    OpenChoice();
    KeepTheCloud(Trouble::kLinkFails);
    // The choice of the cloud has to be remembered on the device, as the link itself has failed
    // and the server knows nothing of it.
    Restart();
    LocalBackend server(Files::DataFolder() + "-backend");
    server.LogInWithSocialToken("ada", {}, {});
    RunFrame();
    // Now the server makes the link after all, without the game's doing. At its next start the
    // game finds itself in the other account and must still honour the choice, so 700 gems and not
    // 90.
    server.LinkDevice(platform.device->Id(), {}, {});
    Restart();
    EXPECT_EQ(boost_gems->Value, kCloudGems);
}

struct CloudChoiceTest : AccountTest, testing::WithParamInterface<Trouble> {};

TEST_P(CloudChoiceTest, TheChosenSaveComesSoonerOrLaterAndIsNeverOverwritten) {
    PlayOnTwoDevices();
    OpenChoice();
    KeepTheCloud(GetParam());
    // He leaves while the game is still waiting, so there is nothing to see before the restart.
    if (GetParam() == Trouble::kLinkIsUnanswered) {
        PressBack();
    } else {
        Play(1);
        RunUntil([&] { return !Sees("Waiting for the server"); }, 21);
        Play(6);
        // A link that is reported as failed but was made still counts: the game has to find the
        // cloud's save there and load it. Only missing records hold it up.
        const bool has_come = GetParam() == Trouble::kNone || GetParam() == Trouble::kLinkIsDoneButFails;
        EXPECT_EQ(boost_gems->Value, has_come ? kCloudGems : kDeviceGems);
        EXPECT_EQ(Sees("td_account/Status"), !has_come);
        EXPECT_TRUE(has_come || Says("td_account/Status", "could not be loaded yet"));
        // The dangerous moment: the device is in the linked account but still has its own 90 gems.
        // An upload now mustn't replace the 700 that the player chose.
        request_cloud_save->Raise("test");
    }
    EXPECT_EQ(GemsOfTheSocialLogin(), kCloudGems);
    trouble = Trouble::kNone;
    Restart();
    EXPECT_EQ(boost_gems->Value, kCloudGems);
    EXPECT_TRUE(social_account_is_linked->Value());
    // Once loaded, the choice is used up. If it were applied at each start, the 5 would turn back
    // into 700.
    boost_gems->Set(5);
    Restart();
    EXPECT_EQ(boost_gems->Value, 5) << "it wins only once";
}
// A link that fails outright is covered above, and a failing upload matters only to those who keep
// the device's save.
INSTANTIATE_TEST_SUITE_P(, CloudChoiceTest,
                         testing::Values(Trouble::kNone, Trouble::kRecordsFail, Trouble::kRecordsNeverCome,
                                         Trouble::kLinkIsUnanswered, Trouble::kLinkIsDoneButFails));

TEST_F(AccountTest, CanBeReadInEachLanguageAndStyle) {
    PlayOnTwoDevices();
    for (size_t number = 0; number < translation_languages->Value().size(); ++number) {
        const TranslationLanguage* language = translation_languages->Value()[number];  // a restart makes them anew
        // Copied, because the language it belongs to doesn't outlast the restart.
        const std::string id = language->id;
        translation_manager->SetNewLanguage(*language);
        Restart();
        // Switches with each language, so both styles come up, though each language is seen in one
        // of them only.
        darkmode_enabled->SetValue(!darkmode_enabled->Value());
        trouble = Trouble::kRecordsFail;
        OpenChoice();
        LookAt("td_account", id);
        trouble = Trouble::kNone;
        Use("td_account/Link");
        Play(0.5);
        LookAt("td_account_choice", id);
        // Keeping the device is the choice with a warning, so there is more text to check. It is
        // never confirmed, so the next language finds both saves again.
        Use("Keep device");
        Play(1.5);
        LookAt("td_account_sure", id);
    }
}

}  // namespace
