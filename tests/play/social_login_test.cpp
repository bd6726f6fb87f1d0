// The player takes his account to another device with a social login.
#include "engine/device/files.h"
#include "engine/platform/device.h"
#include "engine/platform/local_backend.h"
#include "engine/platform/platform.h"
#include "engine/platform/social.h"
#include "engine/scene/scenes.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/services.h"
#include "services/backend_manager.h"
#include "support/game_test.h"

namespace {

// Plays out what becomes of a player's saves when devices share one social login, with a backend
// that keeps its records in a local folder. The network here counts as started from the beginning
// and gives the same token each time, so whoever logs in with it means the same account. The
// fixture puts it in place at each start, along with a backend that can fail one kind of request.
// Tests mark saves with a number of seeds and read it back to learn whose save was kept.
class Network : public Social {
public:
    void Start(Callback<>) override {}
    bool IsStarted() const override { return true; }
    void ActivateApp() override {}
    void LogEvent(const std::string&, const std::string&, const std::string&, const std::string&) override {}
    void SetAutomaticEvents(bool) override {}
    void SetAdvertiserId(bool) override {}
    std::string Token() const override { return "ada"; }
};

// Answers one kind of request with an error.
class ShakyBackend : public LocalBackend {
public:
    // The records lie in a folder next to the game's data, so another backend object made later
    // finds them again. An empty string matches neither request, and then both work.
    explicit ShakyBackend(std::string fails)
        : LocalBackend(Files::DataFolder() + "-backend"), fails_(std::move(fails)) {}
    void GetRecords(Callback<const BackendRecords&> then, Failed failed) override {
        fails_ == "records" ? Answer(failed, ServiceError{}) : LocalBackend::GetRecords(then, failed);
    }
    void LinkDevice(const std::string& device_id, Callback<> then, Failed failed) override {
        fails_ == "link" ? Answer(failed, ServiceError{}) : LocalBackend::LinkDevice(device_id, then, failed);
    }

private:
    std::string fails_;
};

struct SocialLoginTest : GameTest {
    // The network and backend are put in after the base has started, in place of its own. The
    // backend is made from the field as it is at that moment.
    void Start() override {
        GameTest::Start();
        platform.social = std::make_shared<Network>();
        platform.backend = std::make_shared<ShakyBackend>(fails);
    }
    // The field is set first, because the restart builds the new backend from it.
    void RestartWith(const std::string& failing) {
        fails = failing;
        Restart();
        RunSeconds(3);
    }
    // The frame afterwards lets the request be worked off before the test goes on.
    void Save(int seeds) {
        save_current_world->data->ints.Set("seeds", seeds);
        request_cloud_save->Raise("test");
        RunFrame();
    }
    // As the account of this device has them.
    int SeedsOf(const std::string& device) {
        // Stays -1 if no records arrive, so a missing answer can't pass for an empty save.
        int seeds = -1;
        // Logs in as that device and stays so: whoever saves afterwards does it for this account.
        LogIn(device);
        platform.backend->GetRecords([&](const BackendRecords& records) {
            auto record = Json::Read<TextMap>(*records.texts.Find("world_1"));
            // The ints are JSON text inside the JSON record, so they are read in a second step.
            seeds = *Json::Read<OrderedMap<std::string, int>>(record["world_1_ints"]).Find("seeds");
        });
        RunFrame();
        return seeds;
    }
    // The tablet's account has the social login and 7 seeds. This device's own has a later save with 9.
    void PlayOnTwoDevices() {
        RunSeconds(3);
        LogIn("tablet");
        platform.backend->LinkSocialLogin("ada", false, {});
        Save(7);
        // This device must log in again before it saves, or the 9 would go to the tablet's
        // account.
        LogIn(platform.device->Id());
        Save(9);
    }
    void LogIn(const std::string& device) {
        platform.backend->LogInWithDevice(device, {});
        RunFrame();
    }
    // What comes of it, and whether the account is linked then.
    std::string Do(void (BackendManager::*choice)()) {
        // Drops what was raised earlier, so that the first word below comes from the choice
        // itself.
        Raised();
        (Scenes::Find<BackendManager>()->*choice)();
        RunSeconds(0.1);
        const std::string raised = Raised();
        // Keeps the first channel only. When nothing was raised the text is empty, and the result
        // is just " linked" or " not linked".
        return raised.substr(0, raised.find(' ')) + (social_account_is_linked->Value() ? " linked" : " not linked");
    }

    std::string fails;
};

TEST_F(SocialLoginTest, ThePlayerChoosesWhichSaveToKeep) {
    StandInFor(show_cloud_save_overwrite_confirmation_panel);
    RunSeconds(6);
    const std::string phone = Scenes::Find<BackendManager>()->GetDeviceID();
    // Nobody has the login yet, so it is linked without a question. Below, when the tablet has it,
    // the same call asks the player first.
    EXPECT_EQ(Do(&BackendManager::LinkSocialAccount), " linked");
    EXPECT_EQ(Do(&BackendManager::UnlinkSocialAccount), "logout_of_social_account not linked");

    LogIn("tablet");
    platform.backend->LinkSocialLogin("ada", false, {});
    LogIn(phone);
    EXPECT_EQ(Do(&BackendManager::LinkSocialAccount), "show_cloud_save_overwrite_confirmation_panel not linked");
    EXPECT_EQ(Do(&BackendManager::LinkDeviceToExistingSocialAccountAndOverwriteCloudData), " linked");

    LogIn("tablet");
    // The login belongs to the phone's account by now, from the choice above, so the tablet takes
    // it with true where it passed false before.
    platform.backend->LinkSocialLogin("ada", true, {});
    LogIn(phone);
    EXPECT_EQ(Do(&BackendManager::LinkDeviceToExistingSocialAccountAndOverwriteLocalData),
              "force_download_cloud_save_data linked");
    RunSeconds(6);
}

TEST_F(SocialLoginTest, AnAccountWhoseRecordsNeverCameIsLeftAlone) {
    RunSeconds(3);
    Save(7);
    RestartWith("records");
    // The game couldn't read what the account holds, so this 9 must not replace the 7 there.
    Save(9);
    // A backend that works, over the same folder, is needed to read the records at all.
    platform.backend = std::make_shared<ShakyBackend>("");
    EXPECT_EQ(SeedsOf(platform.device->Id()), 7);
}

TEST_F(SocialLoginTest, ALinkThatFailsLeavesBothAccountsTheirOwn) {
    RestartWith("link");
    PlayOnTwoDevices();
    Scenes::Find<BackendManager>()->LinkDeviceToExistingSocialAccountAndOverwriteLocalData();
    // Saves 10 to 14. The last one has to be in this device's own account, and the tablet's must
    // still hold its 7.
    for (int frame = 0; frame < 5; ++frame)
        Save(10 + frame);
    EXPECT_EQ(SeedsOf("tablet"), 7);
    EXPECT_EQ(SeedsOf(platform.device->Id()), 14);
}

TEST_F(SocialLoginTest, TheChosenSaveWinsThoughItComesOnlyAtTheNextStart) {
    PlayOnTwoDevices();
    // The records can't be read during this run, so the save that the player chooses can't arrive
    // yet.
    RestartWith("records");
    Do(&BackendManager::LinkDeviceToExistingSocialAccountAndOverwriteLocalData);
    RunSeconds(3);
    RestartWith("");
    EXPECT_EQ(save_current_world->data->ints.Get("seeds"), 7);
    // A new number after the chosen save has come. If the choice were still in force, the next
    // start would bring back the 7.
    save_current_world->data->ints.Set("seeds", 8);
    RestartWith("");
    EXPECT_EQ(save_current_world->data->ints.Get("seeds"), 8) << "only once";
}

}  // namespace
