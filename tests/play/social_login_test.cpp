// The player takes his account to another device with a social login.
#include "engine/platform/backend.h"
#include "engine/platform/platform.h"
#include "engine/platform/social.h"
#include "engine/scene/scenes.h"
#include "scenes/shared/services.h"
#include "services/backend_manager.h"
#include "support/game_test.h"

namespace {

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

struct SocialLoginTest : GameTest {
    void Start() override {
        GameTest::Start();
        platform.social = std::make_shared<Network>();
    }
    void LogIn(const std::string& device) {
        platform.backend->LogInWithDevice(device, {});
        RunFrame();
    }
    // What comes of it, and whether the account is linked then.
    std::string Do(void (BackendManager::*choice)()) {
        Raised();
        (Scenes::Find<BackendManager>()->*choice)();
        RunSeconds(0.1);
        const std::string raised = Raised();
        return raised.substr(0, raised.find(' ')) + (social_account_is_linked->Value() ? " linked" : " not linked");
    }
};

TEST_F(SocialLoginTest, ThePlayerChoosesWhichSaveToKeep) {
    StandInFor(show_cloud_save_overwrite_confirmation_panel);
    RunSeconds(6);
    const std::string phone = Scenes::Find<BackendManager>()->GetDeviceID();
    EXPECT_EQ(Do(&BackendManager::LinkSocialAccount), " linked");
    EXPECT_EQ(Do(&BackendManager::UnlinkSocialAccount), "logout_of_social_account not linked");

    LogIn("tablet");
    platform.backend->LinkSocialLogin("ada", false, {});
    LogIn(phone);
    EXPECT_EQ(Do(&BackendManager::LinkSocialAccount), "show_cloud_save_overwrite_confirmation_panel not linked");
    EXPECT_EQ(Do(&BackendManager::LinkDeviceToExistingSocialAccountAndOverwriteCloudData), " linked");

    LogIn("tablet");
    platform.backend->LinkSocialLogin("ada", true, {});
    LogIn(phone);
    EXPECT_EQ(Do(&BackendManager::LinkDeviceToExistingSocialAccountAndOverwriteLocalData),
              "force_download_cloud_save_data linked");
    RunSeconds(6);
}

}  // namespace
