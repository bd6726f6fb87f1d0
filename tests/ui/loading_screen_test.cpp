/*
 * Shows the loading screen with a progress value that the tests move by hand, and measures how
 * long it keeps the player from the game. The fixture builds the screen on an inactive object,
 * hands it its assets and only then activates it. After that a test sets the progress, calls Show
 * and lets time run until the canvas group is no longer active.
 */
#include "ui/panels/loading_screen.h"

#include "scenes/app/loading.h"
#include "support/player_test.h"
#include "ui/texts/translations.h"

namespace {

struct LoadingScreenTest : PlayerTest {
    void Start() override {
        SceneObject& app = SceneObject::New("App");
        app.SetActive(false);
        loading = AddLoadingScreen(app);
        loading->_loading_progress = progress = Assets::Create<SharedFloat>("progress");
        loading->_background_sprites = Assets::Create<SharedSpriteList>("pictures");
        loading->_shared_td_tips = Assets::Create<SharedTranslationData>("tips");
        loading->_shared_td_tips->Value() = {Assets::Create<TranslationData>("tip")};
        loading->_shared_td_tips->Value()[0]->text = "Water them";
        app.SetActive(true);
    }
    // Until the screen lets the game through.
    double SecondsShown() {
        double seconds = 0;
        // The limit of 10 seconds ends the loop for a screen that never closes. Steps of 0.1 are
        // why the tests allow 0.15 either way.
        for (; loading->_canvas_group_controller->is_active() && seconds < 10; seconds += 0.1)
            RunSeconds(0.1);
        return seconds;
    }
    Ref<LoadingPanelController> loading;
    SharedFloat* progress = nullptr;
};

TEST_F(LoadingScreenTest, StaysLongEnoughToBeRead) {
    RunSeconds(4.05);
    EXPECT_EQ(Read("Loading"), "0%; ... 3") << "while the player's data is on its way";
    EXPECT_TRUE(Sees("Waiting/Thing"));
    progress->SetValue(1);
    loading->Show();
    RunSeconds(1);
    // The first wait lasts 2 seconds, so after 1 the bar is at half although the progress is 1.
    // One more second makes 3 in all; the later Show needs 1 + 1 = 2.
    EXPECT_NEAR(loading->_loading_progress_bar->value(), 0.5, 0.02) << "full only when the wait is over";
    EXPECT_NEAR(1 + SecondsShown(), 3, 0.15) << "twice as long the first time, and a second more";
    RunSeconds(2);
    loading->Show();
    EXPECT_NEAR(SecondsShown(), 2, 0.15);
}

TEST_F(LoadingScreenTest, FollowsTheProgress) {
    RunFrame();
    loading->Show();
    progress->SetValue(0.456f);
    // Longer than the shortest wait, so the bar is held back by the progress alone.
    RunSeconds(5);
    EXPECT_TRUE(Sees("Water them"));
    EXPECT_NEAR(loading->_loading_progress_bar->value(), 0.456, 1e-5);
    EXPECT_EQ(loading->_loading_progress_text->text().back(), '%');
    progress->SetValue(1);
    RunSeconds(0.5);
    progress->SetValue(0);
    RunSeconds(2);
    EXPECT_TRUE(Sees("Water them")) << "another world loads before the screen was gone";
    progress->SetValue(1);
    // The last second starts afresh. The half second that had passed before the progress fell back
    // doesn't count, or 0.5 would be left.
    EXPECT_NEAR(SecondsShown(), 1, 0.15);
}

}  // namespace
