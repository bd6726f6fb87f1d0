// What takes the garden's place for a while: the showcase, also as a screensaver, and the breathing circle.
#include "audio/sound.h"
#include "buildings/house.h"
#include "effects/particle_effects.h"
#include "engine/canvas/layout.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/world_sprite.h"
#include "flora_screens/away_screen.h"
#include "flora_screens/breathing_circle.h"
#include "flora_screens/showcase.h"
#include "flora_screens/showcase_request.h"
#include "input/camera_tools.h"
#include "input/screen_sleep.h"
#include "scenes/flora_screens/plant_pieces.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/input.h"
#include "scenes/shared/services.h"
#include "scenes/wiring.h"
#include "texts/flora_screens.h"
#include "ui/view/cameras.h"

namespace {

constexpr Color kDusk = Color::Hex(0x6F5A84);

Camera& AddOverlayCamera(SceneObject& parent, const char* name) {
    auto& camera = Put<Camera>(parent, name);
    camera.is_overlay = true;
    camera.object().Add<CameraController>();
    return camera;
}

// It sees a wall of dusk with rays on it, and what stands at the stage's middle. Stages lie far below the garden.
SceneObject& AddStageCamera(SceneObject& stage, float rays_height) {
    // The pictures behind the stage hang on this camera, so its reach of 30 has to cover them.
    Camera& camera = AddOverlayCamera(stage, "Stage camera");
    camera.farthest = 30;
    camera.object().SetLocalEuler({20, 45, 0});
    // The angles above must be set first, because forward() follows from them. Backing off 7.6
    // along the line of sight keeps the point 0.45 above the stage's origin in the middle of the
    // picture.
    camera.object().SetLocalPosition(Vec3(0, 0.45f, 0) - camera.object().forward() * 7.6f);
    // The pictures are children of the camera, so they turn with it, and place.z is the distance
    // from it. At 12 and 14 they lie behind the stage's middle, which is 7.6 away.
    auto behind = [&](const char* sprite, Vec3 place, Vec2 size) -> WorldSprite& {
        auto& picture = SceneObject::New(sprite, &camera.object()).Add<WorldSprite>();
        picture.object().SetLocalPosition(place);
        picture.SetSprite(Sprites::Find(sprite));
        picture.SetSize(size);
        return picture;
    };
    behind("picture", {0, 0, 14}, {60, 20}).SetColor(kDusk);
    // Nearer than the wall, or the wall would hide them. The height counts from the middle of the
    // view: 0 centres the rays, the showcase lifts them by 0.6.
    behind("rays", {0, rays_height, 12}, Vec2(9));
    return camera.object();
}

// No finger reaches the garden through it.
Rectangle& AddCover(Rectangle& screen, const char* name) {
    Rectangle& place = screen.New(name);
    // The button has no handler, it just swallows taps. It goes in first, so that buttons added to
    // the place later lie over it and still get theirs.
    place.New("Cover").Add<Button>();
    return place;
}

Label& AddBrightText(Rectangle& place, float size) {
    auto& label = place.Add<Label>();
    label.SetFontSize(size);
    label.SetAlign(Spot::kCenter);
    label.SetColor(Look::kCard);
    return label;
}

FloraRotationAnimationPanel& AddShowcasePanel(Rectangle& screen) {
    Rectangle& place = AddCover(screen, "Showcase");
    auto& panel = place.Add<FloraRotationAnimationPanel>();
    panel._canvas_group_controller = Pieces::Panel(place);
    panel._td_tap = td_tap_prompt;
    // The height of 0 is a mere start, FitHeight takes it from the texts. The distance counts
    // inwards from the edge that spot names: 220 up from the bottom for About, 200 down from the
    // top for Message.
    auto card_at = [&](const char* name, Vec2 spot, float distance) -> Rectangle& {
        return Look::Card(place.New(name).At(spot, {900, 0}, {0, distance})).FitHeight().AsColumn(8, {44, 36});
    };
    Rectangle& about = card_at("About", Spot::kBottom, 220);
    panel._content = about.object();
    panel._title = Look::Text(about.New("Title").FitHeight(), "", 72, Spot::kCenter);
    panel._subtitle = Look::DimText(about.New("Subtitle").FitHeight(), "", Look::kSmall, Spot::kCenter);
    panel._subtitle->object().SetActive(false);  // what it was called while it was unknown
    panel._body = Look::Text(about.New("Body").FitHeight(), "", Look::kBody, Spot::kCenter);
    Rectangle& message = card_at("Message", Spot::kTop, 200);
    panel._additional_text_section = message.object();
    panel._additional_text = Look::Text(message.New("Text").FitHeight(), "", Look::kBody, Spot::kCenter);
    panel._tap_text = AddBrightText(place.New("Prompt").AlongBottom(80, {0, 0, 0, 96}), Look::kTitle);

    // A tap anywhere will do.
    panel._discover_button = place.New("Reveal").Add<Button>();
    panel._discover_button->on_click.Wire(&panel, [] { sound_fairy->Play(); });
    // The button is on the whole place and the cross is a mark in its corner, so a tap beside the
    // cross counts as well.
    Rectangle& close = place.New("Close");
    panel._close_button = close.Add<Button>();
    Look::Icon(close.New("Cross").At(Spot::kTopRight, {56, 56}, {60, 96}), "close", Look::kCard);
    panel._skip_button =
        Look::Button(place.New("Skip").At(Spot::kTopRight, {280, 104}, {28, 72}), td_skip_reveal, Look::kSecond);
    return panel;
}

// Nothing cuts an ad short: a reveal waits for its end, and the screensaver stays away.
class ShowcaseUsher : public Component {
public:
    Ref<FloraRotationAnimationController> _showcase;
    SharedBool* _ad_is_showing = nullptr;
    NEEDS(_showcase, _ad_is_showing);

    // Holds the request back until the ad ends. It is captured by value because the caller's
    // object may be gone by then. Two requests during one ad wait in a routine each, and both
    // reach the showcase.
    void Show(const FloraRotationAnimationData& request) {
        StartRoutine([this, request]() -> Routine {
            while (_ad_is_showing->Value())
                co_await Wait::Frame();
            _showcase->ShowWithData(request);
        });
    }
    // Unlike a reveal, a screensaver asked for during an ad is dropped and not made up for later.
    void ShowScreensaver() {
        if (!_ad_is_showing->Value())
            _showcase->ShowRandomScreensaver(false);
    }
};

void AddPedestal(SceneObject& scene, Rectangle& screen) {
    auto& showcase = Put<FloraRotationAnimationController>(scene, "FloraShowcase");
    // The breathing circle's stage is at -500. With 100 between them and stage cameras that see 30
    // far, neither stage shows up in the other's picture.
    showcase.object().SetPosition({0, -400, 0});
    showcase._panel = AddShowcasePanel(screen);
    showcase._camera = AddStageCamera(showcase.object(), 0.6f);
    showcase._parent = SceneObject::New("Pedestal", &showcase.object());
    showcase._parent->Add<MeshRenderer>().SetModel("pedestal");
    showcase._pedt_flora_wild = Assets::Find<ParticleEffectDataTemplate>("effect_wild");
    showcase._pedt_flora_discovery = Assets::Find<ParticleEffectDataTemplate>("effect_discovery");
    showcase._pedt_animation_discovery = Assets::Find<ParticleEffectDataTemplate>("effect_merge");
    auto& usher = Put<ShowcaseUsher>(showcase.object());
    usher._showcase = showcase;
    // Both events go to the usher and not straight to the showcase, or a request would get past
    // its check for ads.
    When(show_flora_rotation, usher, &ShowcaseUsher::Show);
    When(show_flora_rotation_random, usher, &ShowcaseUsher::ShowScreensaver);
}

// --- The breathing circle

// Looks at the player's first house, for as long as it is on.
class HouseCamera : public Component {
public:
    SharedHouseController* _main_house = nullptr;
    Ref<SceneObject> _camera;
    NEEDS(_main_house, _camera);

    // The house is looked up at each call, and between calls the camera doesn't follow it. With no
    // house it looks at the world's origin. Standing 24 back along the line of sight keeps the
    // house in the middle, and the move comes before the switch so that the first picture is
    // right.
    void SetActive(bool active) {
        const HouseBuildingController* house = _main_house->Value();
        _camera->SetPosition((house ? house->object().position() : Vec3(0)) - _camera->forward() * 24.0f);
        _camera->SetActive(active);
    }
};

void AddHouseCamera(SceneObject& scene) {
    auto& house = Put<HouseCamera>(scene, "HouseCamera");
    Camera& camera = AddOverlayCamera(house.object(), "Camera at the house");
    camera.layers = culling_default->layer_mask;
    camera.object().SetEuler({50, 45, 0});
    // Sleeps until the event asks for it. The HouseCamera component sits on the parent object, so
    // it stays awake to hear that.
    camera.object().SetActive(false);
    house._camera = camera.object();
    When(set_house_camera_active, house, &HouseCamera::SetActive);
}

void AddBreathingCircle(SceneObject& scene, Rectangle& screen) {
    Rectangle& place = AddCover(screen, "Breathing circle");
    auto& panel = place.Add<MeditationCirclePanel>();
    panel._canvas_group_controller = Pieces::Panel(place);
    panel._background_image = Look::Icon(place.New("Background"), "rays");
    panel._background_image->object().SetActive(false);
    Rectangle& circle = place.New("Circle").At(Spot::kCenter, Vec2(820));
    panel._overall_circle = circle.object();
    Look::Icon(circle.New("Ground"), "round", kDusk.WithAlpha(0.6f));
    Look::Icon(circle.New("Ring"), "round_line", Look::kCard);
    // Returns the arm and not the dot, so that turning the arm carries the dot around the ring.
    // The offset puts the dot's centre 6 below the top edge whatever its size: 36 gives 6 - 18 =
    // -12 and -12 + 18 = 6, 68 gives 6 - 34 = -28 and -28 + 34 = 6.
    auto on_ring = [&](const char* name, float size, const Look::Ink& color) -> SceneObject& {
        Rectangle& arm = circle.New(name);
        Look::Icon(arm.New("Dot").At(Spot::kTop, Vec2(size), {0, 6 - size / 2}), "round", color);
        return arm.object();
    };
    panel._resting_points = {on_ring("Empty", 36, Look::kCard), on_ring("Full", 36, Look::kCard)};
    panel._active_point = on_ring("Now", 68, Look::kAmber);
    panel._text = AddBrightText(place.New("Words").At(Spot::kCenter, {640, 120}), 76);
    panel._breath_in_td = td_breathe_in;
    panel._breathe_out_td = td_breathe_out;
    panel._rest_td = td_breath_rest;
    panel._close_button = Look::RoundButton(place.New("Close").At(Spot::kTopRight, {104, 104}, {28, 72}), "close");

    auto& controller = Put<MeditationCircleController>(scene, "MeditationCircle");
    controller.object().SetPosition({0, -500, 0});
    controller._panel = panel;
    controller._camera = AddStageCamera(controller.object(), 0);
    When(show_meditation_circle, controller, &MeditationCircleController::Show);
}

}  // namespace

void AddShowcase(Garden& garden) {
    // Going up from one layer gives the HUD's screen itself, so the toggle sits on the whole HUD
    // and not just on what lies over the garden.
    SceneObject& hud = garden.hud.over_garden().parent()->object();
    hud.Add<CanvasController>();
    Put<MasterCanvasToggle>(hud)._blockers = screen_blockers;

    // A screen apart from the HUD's, so the showcase and the circle don't hang under the object
    // that has the toggle.
    Rectangle& screen = Pieces::Screen("In place of the garden", garden.scene, 1);
    AddPedestal(garden.scene, screen);
    AddBreathingCircle(garden.scene, screen);
    AddHouseCamera(garden.scene);

    auto& away = Put<PlayerAwayController>(garden.scene, "PlayerAwayController");
    away._state = es_final;
    Put<ScreenSleepTimeout>(away.object());
    When(save_notification, away, &PlayerAwayController::SaveSettings);
}
