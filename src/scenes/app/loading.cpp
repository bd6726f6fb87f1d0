/*
 * Builds the loading screen piece by piece and hands the pieces to a LoadingPanelController, which
 * runs them from then on. What is created later lies over what came before, so the order of the
 * blocks is also the order from back to front. Most pieces are panels of their own, so that the
 * controller can show and hide them separately.
 */
#include "scenes/app/loading.h"

#include "engine/canvas/canvas.h"
#include "engine/render/camera.h"
#include "engine/render/sprite.h"
#include "scenes/kit/look.h"
#include "ui/panels/loading_screen.h"

namespace {

constexpr Color kDusk = Color::Hex(0x4A3654), kMist = Color::Hex(0xC9B6D6);
constexpr int kOverAll = 1000;

// The panel takes its first state at once instead of fading into it.
CanvasGroupController& AddPanel(Rectangle& place) {
    place.Add<CanvasGroup>();
    auto& panel = place.Add<CanvasGroupController>();
    panel._use_instant_on_awake = true;
    return panel;
}

Rectangle& AddGround(Rectangle& place, const Color& color) {
    place.Add<Image>().SetColor(color);
    return place;
}

// Gives the upper image, still without a sprite; the caller or the controller has to choose one.
// Both share one centre, so the rays of 1500 stand out evenly around the thing of 700.
Image& AddPicture(Rectangle& place) {
    place.New("Rays").At(Spot::kCenter, Vec2(1500), {0, 160}).Add<Image>().SetSprite(Sprites::Find("rays"));
    return place.New("Thing").At(Spot::kCenter, Vec2(700), {0, 160}).Add<Image>();
}

}  // namespace

LoadingPanelController& AddLoadingScreen(SceneObject& scene) {
    Rectangle& screen = ScreenCanvas::New("Loading", &scene, kOverAll);
    auto& loading = screen.Add<LoadingPanelController>();
    loading._canvas_group_controller = AddPanel(screen);
    // The screen as a whole is there from the first moment; the panels within it keep their
    // default.
    loading._canvas_group_controller->_start_active = true;
    AddGround(screen.New("Mist"), kMist);
    loading._black_background = AddPanel(AddGround(screen.New("Mist before and after"), kMist));

    Rectangle& picture = screen.New("Picture");
    loading._background_image_controller = AddPanel(picture);
    loading._background_image = AddPicture(picture);

    Rectangle& progress = screen.New("Progress").AlongBottom(150, {140, 0, 140, 420});
    loading._loading_progress_text = Look::Text(progress.New("Percent").AlongTop(70), "0%", Look::kName, Spot::kCenter);
    loading._loading_progress_text->SetColor(Look::kPlum);
    Rectangle& bar = progress.New("Bar").AlongBottom(28);
    loading._loading_progress_bar = bar.Add<Slider>();
    // The slider serves as a mere bar: the player can't drag it, and it gets no handle.
    loading._loading_progress_bar->SetInteractable(false);
    loading._loading_progress_bar->SetParts(&Look::Bar(bar.New("Filled")), nullptr);

    Rectangle& tip = Look::Card(screen.New("Tip").AlongBottom(200, {90, 0, 90, 160}));
    loading._tip_section = AddPanel(tip);
    loading._tip_text = Look::Text(tip.New("Text").Fill({48, 24}), "", Look::kBody, Spot::kCenter);

    // Until the player's data is there, and with it his language.
    Rectangle& waiting = screen.New("Waiting");
    AddPicture(waiting).SetSprite(Sprites::Find("tulip_4"));
    loading._default_loading_text_section = AddPanel(waiting);
    loading._default_loading_text =
        Look::Text(waiting.New("Text").AlongBottom(80, {0, 0, 0, 280}), "...", Look::kName, Spot::kCenter);
    loading._default_loading_text->SetColor(Look::kPlum);
    // Created last, so that it covers the waiting text and the picture too.
    loading._black_background_overlay = AddPanel(AddGround(screen.New("Dusk over all"), kDusk));

    SceneObject& camera = SceneObject::New("Loading camera", &scene);
    loading._loading_camera = camera.Add<Camera>();
    // Without layers the camera draws no objects and just fills the view with its background, in
    // the same colour as the dusk above.
    loading._loading_camera->layers = {};
    loading._loading_camera->background = kDusk;
    return loading;
}
