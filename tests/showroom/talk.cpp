/*
 * Shows a speaker's portrait and his words for a while. New sets up a hidden studio with its own
 * camera, drawn as an overlay into a part of the screen; Say starts the routine Show, which stands
 * the figure there, types the text, waits and hides both again. The layer kPortraits keeps the
 * cameras apart: the garden's leaves it out, the studio's draws nothing else.
 */
#include "showroom/talk.h"

#include "engine/canvas/canvas_tweens.h"
#include "engine/render/camera.h"
#include "scenes/kit/look.h"
#include "showroom/garden.h"
#include "ui/panels/panels.h"

namespace {

constexpr Layer kPortraits = 20;
const Vec3 kStudio(0, -500, 0);                         // out of sight of everybody else
constexpr Rect kPlace{{0.04f, 0.26f}, {0.34f, 0.46f}};  // on the screen

}  // namespace

Talk& Talk::New(SceneObject& scene, Camera& garden_camera) {
    garden_camera.layers = garden_camera.layers.Without(kPortraits);
    SceneObject& studio = SceneObject::New("Studio", &scene);
    studio.SetActive(false);
    studio.SetLocalPosition(kStudio);
    SceneObject& eye = SceneObject::New("Portrait camera", &studio);
    eye.SetLocalPosition({0, 2, -6});
    eye.SetLocalEuler({5, 0, 0});
    auto& camera = eye.Add<Camera>();
    camera.is_overlay = true;
    camera.field_of_view = 25;
    camera.layers = kPortraits;
    // Corner and size, not two corners: 0.04, 0.26, 0.3, 0.2.
    camera.part = {kPlace.min.x, kPlace.min.y, kPlace.Size().x, kPlace.Size().y};
    garden_camera.overlays.push_back(camera);

    Rectangle& screen = ScreenCanvas::New("Talk", &scene);
    auto& talk = screen.Add<Talk>();
    Rectangle& card = Look::Card(screen.New("Card").AlongBottom(220, {28, 0, 28, 288}));
    card.Add<CanvasGroup>();
    talk.card_ = card.Add<CanvasGroupController>();
    talk.card_->_use_instant_on_awake = true;
    talk.words_ = Look::Text(card.New("Words").Fill({48, 20, 48, 20}), "", Look::kName);
    talk.studio_ = studio;
    return talk;
}

void Talk::Say(const std::string& model, const std::string& text) {
    // An older Show would otherwise go on and hide the new card too early.
    StopAllRoutines();
    StartRoutine(Show(model, text));
}

// Takes its strings by value: a routine can outlive the call that started it, and references might
// not.
Routine Talk::Show(std::string model, std::string text) {
    Destroy(speaker_.get());
    speaker_ = StandFigure(*studio_, model.c_str(), {}, 0);
    speaker_->LookAtFlat(studio_->position() + Vec3(-1.5f, 0, -6));
    speaker_->SetLayerBelow(kPortraits);
    studio_->SetActive(true);
    card_->SetActive(true);
    words_->SetText("");
    // The typing of an earlier Say may still run, and would write into the same label.
    Tweens::KillAllOf(words_->object());
    co_await Tweens::Type(*words_, text, 1).Eased(Ease::kLinear);
    co_await Wait::Seconds(4);
    card_->SetActive(false);
    studio_->SetActive(false);
}
