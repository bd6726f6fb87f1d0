// What comes up over the game, to be looked at: "News", "Short news", "Question", "Alert", "Loading".
#include "scenes/kit/messages.h"

#include "engine/canvas/canvas.h"
#include "engine/render/sprite.h"
#include "engine/scene/scenes.h"
#include "scenes/app/loading.h"
#include "scenes/kit/look.h"
#include "ui/messages/alerts.h"
#include "ui/messages/reward_alerts.h"
#include "ui/panels/loading_screen.h"
#include "ui/panels/modal_window.h"
#include "ui/texts/translations.h"

namespace {

// Does it once the scene has started.
struct Show : Component {
    // Called unchecked at the start, so it has to be filled in while the scene is being built.
    // ShowAtStart does both in one step.
    std::function<void()> show;
    void Started() override { show(); }
};

// The function runs after the scene's builder has returned. What it captures by reference must
// therefore belong to the scene, as the panels below do, and never be a local value of the
// builder.
void ShowAtStart(SceneObject& scene, std::function<void()> show) {
    SceneObject::New("Show", &scene).Add<Show>().show = std::move(show);
}

Rectangle& NewScreen(SceneObject& scene) {
    Rectangle& screen = ScreenCanvas::New("Screen", &scene);
    // Made before the messages, so that they come over it and not behind it.
    screen.New("Ground").Add<Image>().SetColor(Color::Hex(0x9AA55A));
    return screen;
}

const Scene kNews("News", [](SceneObject& scene) {
    auto& news = Messages::AddRewards(NewScreen(scene));
    ShowAtStart(scene, [&] {
        news.ShowPanel(RewardAlertInfo("New flora!", "<b>Daisy III</b>\n<size=36>Two daisies became one</size>",
                                       Sprites::Find("daisy_3")));
    });
});

const Scene kShortNews("Short news", [](SceneObject& scene) {
    auto& news = Messages::AddRewards(NewScreen(scene));
    ShowAtStart(scene, [&] { news.ShowPanel(RewardAlertInfo("+50 gold", Sprites::Find("icon_gold"))); });
});

const Scene kQuestion("Question", [](SceneObject& scene) {
    auto& window = Messages::AddModalWindow(NewScreen(scene));
    ShowAtStart(scene, [&] {
        // Built only when shown, and with callbacks that do nothing: the buttons are there to be
        // looked at.
        ModalWindowOptions question(
            ModalWindowOptions::Message, "It goes into your bag. Plant it again on any tilled plot.",
            Sprites::Find("tulip_3"), [] {}, "Dig up", false, [] {}, "Keep");
        // The header has its own flag, set here along with its text.
        question.show_header_area = true;
        question.header_text = "Dig up this tulip?";
        window.ShowModalWindow(question);
    });
});

const Scene kAlert("Alert", [](SceneObject& scene) {
    Messages::AddAlerts(NewScreen(scene));
    // Show is static and gets no panel, so AddAlerts must have set one up on this screen before.
    ShowAtStart(scene, [] { AlertSystem::Show("Your jars are full of lumen. Build one more!"); });
});

const Scene kLoading("Loading", [](SceneObject& scene) {
    auto& loading = AddLoadingScreen(scene);
    // The screen reads its progress, pictures and tips from shared assets. All of them are made
    // and filled here, while the scene is built, so that Show finds them in place.
    loading._loading_progress = Assets::Create<SharedFloat>("progress");
    loading._background_sprites = Assets::Create<SharedSpriteList>("pictures");
    loading._background_sprites->Value() = {Sprites::Find("daisy_5")};
    loading._shared_td_tips = Assets::Create<SharedTranslationData>("tips");
    auto* tip = Assets::Create<TranslationData>("tip");
    tip->text = "Two ripe plants of a kind can become a finer one.";
    loading._shared_td_tips->Value() = {tip};
    ShowAtStart(scene, [&] {
        loading.Show();
        // Set after Show, so the bar moves on a screen that is already up, to 45.6 percent.
        loading._loading_progress->SetValue(0.456f);
    });
});

}  // namespace
