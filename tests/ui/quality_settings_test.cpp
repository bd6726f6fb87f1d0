/*
 * Runs the game and checks which graphics quality and frame rate it ends up with after a player's
 * choice, a restart, a reload and an automatic check. Choices go in as option keys in shared
 * values. Quality reads back what the drawing and the window really use, and Saved what the
 * persistent save holds. The last two tests add a checker of their own, which picks a quality from
 * the device's facts or offers the settings when frames come too slowly.
 */
#include "ui/settings/quality_settings.h"

#include "engine/device/facts.h"
#include "engine/device/window.h"
#include "engine/render/drawing.h"
#include "input/external_data.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/screens.h"
#include "support/game_test.h"

namespace {

struct QualitySettingsTest : GameTest {
    void Start() override {
        GameTest::Start();
        RunSeconds(4);
    }
    std::string Quality() {
        return Format("{0} at {1}", Drawing::QualityLevels()[size_t(Drawing::Quality())], Window::TargetFrameRate());
    }
    std::string Saved(const std::string& key) { return save_persistent->data->strings.Get(key, "nothing"); }
};

TEST_F(QualitySettingsTest, AreThePlayersChoice) {
    quality_general->SetValue("quality_low");
    EXPECT_EQ(Quality(), "low at 30") << "the frame rate goes with it";
    EXPECT_EQ(Saved("quality_general") + " " + Saved("fps"), "quality_low fps_30");
    // The frame rate can be changed afterwards without touching the quality, but a new choice of
    // quality sets it again. The order of the two matters.
    fps->SetValue("fps_60");
    EXPECT_EQ(Quality(), "low at 60");
    request_local_save->Raise("test");
    // The level is set behind the settings' back, so the saved choice has to be applied anew. If
    // loading it also brought its usual frame rate along, the result would be 30 and not the saved
    // 60.
    Drawing::SetQuality(2);
    Restart();
    EXPECT_EQ(Quality(), "low at 60") << "a load changes nothing else";

    // Unknown keys are complained about and leave quality and frame rate as they were.
    quality_general->SetValue("quality_none");
    fps->SetValue("fps_");
    EXPECT_EQ(Complaints(),
              "QualitySettingsGeneral Option not found quality_none; QualitySettingsFPS Option not found fps_");
    EXPECT_EQ(Quality(), "low at 60");
    quality_general->SetValue("quality_low");
    // The event changes the quality in use but not the player's saved choice, which is still low.
    set_quality->Raise("test", std::string("quality_high"));
    EXPECT_EQ(Quality(), "high at 60");
    EXPECT_EQ(Saved("quality_general"), "quality_low");
    set_quality->Raise("test", nullptr);
    EXPECT_EQ(Complaints(), "QualitySettingsGeneral SetQuality key is null");
}

TEST_F(QualitySettingsTest, AreNotChangedByTheStartOfTheGame) {
    quality_general->SetValue("quality_low");
    RunSeconds(2);
    // Makes sure that the event has really been raised by now, so the choice has outlived it.
    EXPECT_NE(Raised().find("app_loaded_first"), std::string::npos);
    EXPECT_EQ(Quality(), "low at 30");
    request_local_save->Raise("test");
    external_data->enable_cloud_save = false;
    reload_app->Raise("test");
    RunSeconds(1);
    EXPECT_EQ(Quality(), "low at 30");
}

TEST_F(QualitySettingsTest, AreGuessedFromTheDevice) {
    auto& checker = SceneObject::New("checker").Add<QualitySettingsAutoChecker>();
    GiveSharedAssets(checker);
    struct Case {
        int graphics_memory;
        const char* system;
        const char* quality;
    };
    // No memory reported, 0, counts as high and not as low. The system matters as well: the same
    // 8192 gives medium with API-28 and high with API-21.
    for (const Case& device : {Case{1024, "", "quality_low"},
                               {2048, "", "quality_medium"},
                               {8192, "", "quality_high"},
                               {0, "", "quality_high"},
                               {8192, "Android OS 9 / API-28 (PQ3A)", "quality_medium"},
                               {8192, "Android OS 5 / API-21", "quality_high"}}) {
        Facts::Get().graphics_memory = device.graphics_memory;
        Facts::Get().system_name = device.system;
        checker.AutoSetQuality();
        EXPECT_EQ(quality_general->Value(), device.quality) << device.graphics_memory << device.system;
    }
    // Counts the checks, one for each of the six devices.
    EXPECT_EQ(save_persistent->data->ints.Get("auto_set_quality"), 6);
    Complaints();
    // The facts are shared by the whole program, so they are read from the real device again for
    // whatever runs next.
    Facts::Get() = Facts::FindOut();
}

TEST_F(QualitySettingsTest, AreOfferedWhenTheGameIsTooSlow) {
    auto& checker = SceneObject::New("checker").Add<QualitySettingsAutoChecker>();
    GiveSharedAssets(checker);
    int counted = 0;
    // The border lies between 39 and 41 frames a second.
    for (auto [rate, offers] : {std::pair(39, true), {41, false}, {144, false}}) {
        // Reading the events also empties them. Otherwise the offer made at 39 would be found
        // again at 41.
        Raised();
        checker.StartSampling();
        // Runs 35 seconds of game time in frames of equal length, 1365 or so at a rate of 39.
        for (double time = 0; time < 35; time += 1.0 / rate)
            RunFrame(1.0 / rate);
        EXPECT_EQ(Raised().find("show_quality_settings") != std::string::npos, offers) << rate;
        // The count rises with every sampling, whether or not it ends in an offer.
        EXPECT_GT(save_persistent->data->ints.Get("ask_quality_down"), counted);
        counted = save_persistent->data->ints.Get("ask_quality_down");
    }
}

}  // namespace
