/*
 * Puts two settings panels on a bare screen and drives them from outside. The first follows two
 * shared times, one for local and one for cloud saves: a new value rewrites its text and switches
 * the save button off for a while, which the clock then ends. The second compares what is typed
 * with a word and switches its button on or off with each letter. Both are added to inactive
 * objects and get their fields before they are activated.
 */
#include "ui/settings/save_panels.h"

#include "scenes/kit/look.h"
#include "support/player_test.h"

namespace {

struct SavePanelsTest : PlayerTest {
    void Start() override { screen = ScreenCanvas::New("Screen"); }
    Ref<Rectangle> screen;
};

TEST_F(SavePanelsTest, TheButtonRestsAfterASave) {
    auto* local = Assets::Create<SharedDateTime>("local");
    auto* cloud = Assets::Create<SharedDateTime>("cloud");
    SceneObject& object = screen->New("Saves").object();
    object.SetActive(false);
    auto& saves = object.Add<OptionalSavePanel>();
    saves._save_button = Look::Button(screen->New("Button").At(Spot::kCenter, {300, 120}), "Save");
    saves._button_text = Look::LabelOf(*saves._save_button);
    for (Ref<Label>* label : {&saves._text, &saves._curr_time_text, &saves._debug_string})
        *label = Look::Text(screen->New("Text"), "");
    saves._last_local_save_time = local;
    saves._last_cloud_save_time = cloud;
    saves._shared_string_save_debug = Assets::Create<SharedString>("readout");
    object.SetActive(true);
    RunFrame();
    EXPECT_EQ(saves._text->text(), "Loading...");

    // Half past six in the evening, so that the text below shows the twelve-hour form: 18 becomes
    // 06.
    DateTime saved(2026, 5, 1, 18, 30, 5);
    Clock::Set(saved);
    local->SetValue(saved);
    cloud->SetValue(saved);
    EXPECT_EQ(saves._text->text(), "<b>Local Save:</b> 05/01 06:30:05\n<b>Cloud Save:</b> 05/01 06:30:05");
    EXPECT_FALSE(saves._save_button->interactable());
    // The button rests for ten seconds: after 3.5 there are 6.5 left, shown as 7, and after 11 it
    // has its own text again.
    RunSeconds(3.5);
    EXPECT_EQ(saves._button_text->text(), "7");
    RunSeconds(7.5);
    EXPECT_EQ(saves._button_text->text(), "Save");
    EXPECT_TRUE(saves._save_button->interactable());

    cloud->SetValue(Clock::UtcNow());
    EXPECT_FALSE(saves._save_button->interactable());
    // The save now lies a day ahead. A rest counted from it would last a day, so the panel has to
    // let go of a time in the future.
    Clock::Set(saved + TimeSpan::FromDays(-1));
    RunSeconds(1.1);
    EXPECT_TRUE(saves._save_button->interactable()) << "the player has set his clock back";
}

TEST_F(SavePanelsTest, ResetWantsItsWord) {
    SceneObject& object = screen->New("Reset").object();
    object.SetActive(false);
    auto& confirm = object.Add<ConfirmResetPanel>();
    confirm._input_field = Look::Field(screen->New("Word").At(Spot::kCenter, {600, 120}));
    confirm._confirm_button = Look::Button(screen->New("Confirm").At(Spot::kBottom, {600, 120}), "Reset");
    object.SetActive(true);
    RunFrame();
    EXPECT_FALSE(confirm._confirm_button->interactable());
    Tap("Word");
    // Capitals don't matter, but the word must be complete, and the space typed later spoils it
    // because nothing is trimmed.
    Type("DELet");
    EXPECT_FALSE(confirm._confirm_button->interactable());
    Type("e");
    EXPECT_TRUE(confirm._confirm_button->interactable());
    Type(" ");
    EXPECT_FALSE(confirm._confirm_button->interactable());
}

}  // namespace
