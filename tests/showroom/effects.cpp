// The effects of the garden, and what moves on the screen: scenes "Effects" and "Motion".
#include "showroom/effects.h"

#include "audio/audio_managers.h"
#include "audio/background_music.h"
#include "economy/currency_counters.h"
#include "economy/currency_flights.h"
#include "effects/particle_effects.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/sprite.h"
#include "engine/scene/scenes.h"
#include "framework/routines.h"
#include "scenes/kit/effects.h"
#include "scenes/kit/look.h"
#include "scenes/kit/sounds.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/screens.h"
#include "ui/messages/combat_texts.h"
#include "ui/messages/rising_texts.h"
#include "ui/widgets/repeated_animations.h"
#include "ui/widgets/touch_helpers.h"

namespace {

// Does it at once, and then again and again.
struct Again : Component {
    double seconds = 3;
    std::function<void()> act;

    // The action comes before the wait, so the first one is immediate. It must be set by the time
    // this runs.
    void Started() override {
        StartRoutine([this]() -> Routine {
            while (true) {
                act();
                co_await Wait::Seconds(seconds);
            }
        });
    }
};
// The fields are filled after Add, so this relies on Started coming later than Add. Callers that
// want the action only once pass 1e9 seconds, which is over thirty years.
void Repeat(SceneObject& object, double seconds, std::function<void()> act) {
    auto& again = object.Add<Again>();
    again.seconds = seconds;
    again.act = std::move(act);
}

SceneObject& Stand(SceneObject& parent, const char* model, Vec3 place) {
    SceneObject& object = SceneObject::New(model, &parent);
    object.SetLocalPosition(place);
    object.Add<MeshRenderer>().SetModel(model);
    return object;
}

// Tiles lie 2.6 apart around the middle of the ground, so {-2, 2} stands at x -5.2 and z 5.2. A
// null model leaves the tile bare for callers that put something of their own on it.
SceneObject& AddTile(SceneObject& ground, Int2 tile, const char* name, const char* model) {
    SceneObject& object = Stand(ground, "tile", Vec3(tile.x * 2.6f, 0, tile.y * 2.6f));
    if (model)
        Stand(object, model, {0, 0.12f, 0}).SetLocalEuler({0, 225, 0});
    SceneObject& sign = SceneObject::New("Name", &object);
    auto& label = sign.Add<WorldLabel>();
    // The corner nearest to a camera turned by 45 degrees, so the model doesn't hide the name.
    sign.SetLocalPosition({-1.15f, 0.1f, -1.15f});
    // The same angles as the camera of the "Effects" scene, which makes the writing face it
    // squarely.
    sign.SetLocalEuler({55, 45, 0});
    label.SetText(name);
    label.SetFontSize(0.45f);
    label.SetEdge(Look::kPlum);
    return object;
}

void AddEffect(SceneObject& ground, Int2 tile, const char* name, const char* model) {
    SceneObject& object = AddTile(ground, tile, name, model);
    // The name on the sign is also the end of the asset's name: "till" needs "effect_till".
    auto* effect = Assets::Get<ParticleEffectDataTemplate>("effect_" + std::string(name));
    // A looping effect is spawned once, since another every 2.5 seconds would pile up on it. The
    // object is captured by reference because it belongs to the scene and outlasts this call.
    Repeat(object, effect->template_.looping ? 1e9 : 2.5, [=, &object] { effect->SpawnParticleEffect(&object); });
}

void AddCombatText(SceneObject& ground, Int2 tile, const char* name, FloatingCombatTextStyle style) {
    SceneObject& object = AddTile(ground, tile, name, nullptr);
    // Each text lasts 1.5 seconds and a new one comes every 0.7, so up to three are seen at once,
    // which shows how a style spreads them.
    Repeat(object, 0.7, [=, &object] {
        FloatingCombatTextManager::GetFloatingCombatText(
            {0, 0.8f, 0}, "+5", {.color = Look::kPlum, .duration = 1.5f, .style = style}, &object);
    });
}

// Only sets the animations up; the caller chooses which one to start. 0.3 up, 0.3 down and 0.4 of
// rest add up to one second, as long as a rotation.
ObjectAnimations3D& AddAnimated(SceneObject& ground, Int2 tile, const char* name, const char* model) {
    SceneObject& object = AddTile(ground, tile, name, nullptr);
    auto& animations = Stand(object, model, {0, 0.2f, 0}).Add<ObjectAnimations3D>();
    animations._up_ease = Ease::kOutQuad;
    animations._down_ease = Ease::kInQuad;
    animations._up_duration = animations._down_duration = 0.3f;
    animations._after_interval = 0.4f;
    animations._rotate_duration = 1;
    animations._distance = 1.25f;
    animations._blink_color = Color::Hex(0xFFBE46);
    return animations;
}

}  // namespace

void BuildEffects(SceneObject& scene, Vec3 middle, Camera& camera) {
    SceneObject& ground = SceneObject::New("Effects", &scene);
    ground.SetLocalPosition(middle);
    // The particles and the combat texts are set up before the tiles, whose repeated actions call
    // on them.
    GameEffects::AddParticles(ground);
    GameEffects::AddCombatTexts(ground, camera);
    AddEffect(ground, {-2, 2}, "till", "soil");
    AddEffect(ground, {-1, 2}, "plant", "stage_sprout");
    AddEffect(ground, {0, 2}, "water", "tulip_2_growing");
    AddEffect(ground, {1, 2}, "weed", "weed");
    AddEffect(ground, {2, 2}, "clear", "rock");
    AddEffect(ground, {-2, 1}, "wild", "daisy_3");
    AddEffect(ground, {-1, 1}, "harvest", "spire_3");
    AddEffect(ground, {0, 1}, "merge", "tulip_4");
    AddEffect(ground, {1, 1}, "discovery", "daisy_5");
    AddEffect(ground, {2, 1}, "build", "lamp");
    AddEffect(ground, {-2, 0}, "upgrade", "lumen_jar");

    AddCombatText(ground, {-1, 0}, "rising", FloatingCombatTextStyle::Rising);
    AddCombatText(ground, {0, 0}, "wide", FloatingCombatTextStyle::RisingWide);
    AddCombatText(ground, {1, 0}, "fountain", FloatingCombatTextStyle::Fountain);

    auto &pulse = AddAnimated(ground, {-2, -1}, "pulse", "gift"),
         &bounce = AddAnimated(ground, {-1, -1}, "bounce", "chestnut");
    auto &rotate = AddAnimated(ground, {0, -1}, "rotate", "gift"),
         &blink = AddAnimated(ground, {1, -1}, "blink", "tulip_2");
    // Goes through Repeat to start the four once the scene is running, not while it is being
    // built. The references are to components of the scene, so they stay good after this function
    // returns.
    Repeat(ground, 1e9, [&] { pulse.Pulse(), bounce.Bounce(), rotate.BounceAndRotate(), blink.Blink(); });
}

namespace {

const Scene kEffects("Effects", [](SceneObject& scene) {
    SceneObject& object = SceneObject::New("Camera", &scene);
    object.SetTag("MainCamera");
    // The angles come before the position, which is worked out from them: 34 back along the view,
    // so that the camera looks straight at the middle.
    object.SetLocalEuler({55, 45, 0});
    object.SetLocalPosition(object.forward() * -34.0f);
    BuildEffects(scene, Vec3(0), object.Add<Camera>());
});

// Found by its icon's name if it was made before, as when the scene is built a second time. The
// known one is returned as it is, and the room given here is then ignored.
Currency* NewCurrency(const char* icon, double room) {
    if (auto* known = Assets::Find<Currency>(icon))
        return known;
    auto* currency = Assets::Create<Currency>(icon);
    currency->type = Assets::Create<CurrencyType>(std::string(icon) + "_type");
    currency->type->icon = Sprites::Find(icon);
    currency->has_max_value = true;
    currency->non_adjusted_max_value = room;
    return currency;
}

CurrencyGroupUIManagerWithFill& AddCounter(Rectangle& place, Currency* currency, const char* icon) {
    Label& value = Look::Pill(place, icon, "");
    value.rectangle().Fill({112, 0, 20, 18});
    auto& counter = place.Add<CurrencyGroupUIManagerWithFill>();
    // Look::Pill makes this child, so it has to be called first; without it the lookup would find
    // nothing to read the image from.
    counter._icon = place.object().FindBelow("Picture")->Get<Image>();
    counter._text = value;
    // Begins at 220, well to the right of the amount, which starts at 112 in the same pill.
    counter._max_text = Look::DimText(place.New("Room").Fill({220, 0, 28, 14}), "", Look::kSmall, Spot::kRight);
    counter._sliced_filled_image = Look::Bar(place.New("Bar").AlongBottom(16, {112, 0, 28, 14}));
    counter._currency = currency;
    counter._currency_almost_full = Assets::Create<GameEvent>("almost_full");
    counter._start_color = Look::kAmber;
    counter._end_color = Look::kRed;
    return counter;
}

const Scene kMotion("Motion", [](SceneObject& scene) {
    SceneObject& eye = SceneObject::New("Camera", &scene);
    eye.SetLocalPosition({0, 0, -20});
    auto& camera = eye.Add<Camera>();
    Rectangle& screen = ScreenCanvas::New("Screen", &scene);

    Currency* lumen = NewCurrency("icon_lumen", 1000);
    Rectangle& pill = screen.New("Lumen").At(Spot::kTopLeft, {430, 88}, {28, 72});
    AddCounter(pill, lumen, "icon_lumen");
    auto& gains = GameEffects::AddRisingTexts(screen.New("Gains").At(Spot::kCenter, Vec2(0), {0, 480}));
    // The coins fly to the icon in the pill, which exists only after AddCounter has filled it.
    auto& flights = GameEffects::AddCurrencyFlights(screen, *pill.object().FindBelow("Icon")->Get<Rectangle>(), camera);

    Rectangle& buttons =
        Look::Card(screen.New("Buttons").AlongTop(400, {28, 620, 28, 0})).AsGrid({440, 120}, Vec2(48), 48);
    // Pairs a name with the method that starts the animation, so another one needs only another
    // pair.
    for (auto [name, start] : {std::pair("Sheen", &ButtonAnimations::Sheen), {"Blink", &ButtonAnimations::Blink}}) {
        Rectangle& button = buttons.New(name);
        Look::Button(button, name);
        auto& animations = GameEffects::AddAnimations(button);
        // The method is copied into the closure, as the pair is gone after the loop, while the
        // animations live on with the button.
        Repeat(button.object(), 1e9, [&animations, start = start] { (animations.*start)(); });
    }
    for (auto [name, start] :
         {std::pair("Pulse", &RepeatedAnimations::Pulse), {"Bounce", &RepeatedAnimations::Bounce}}) {
        Rectangle& button = buttons.New(name);
        auto& animations = GameEffects::AddAnimations(button);
        // Either button empties the counter, so that it can be watched filling again.
        Look::Button(button, name, Look::kSecond).on_click.Add([=] { lumen->Set(0); });
        // The same field is a way to go for Bounce, 24 units, and a factor of size for Pulse, 8
        // percent larger.
        animations._distance = start == &RepeatedAnimations::Bounce ? 24 : 1.08f;
        Repeat(button.object(), 1e9, [&animations, start = start] { (animations.*start)(); });
    }

    GameSounds::Managers audio = GameSounds::Add(scene);
    Rectangle& settings = Look::Card(screen.New("Settings").AlongTop(580, {28, 1080, 28, 0})).AsColumn(20, 48);
    GameSounds::AddVolume(settings.New("Sounds").SetHeight(110), *sound_type_effects);
    GameSounds::AddVolume(settings.New("Music").SetHeight(110), *sound_type_music);
    Rectangle& choice = settings.New("Choice").SetHeight(110);
    GameSounds::AddMusicChoice(choice);
    choice.object().SetActive(false);  // until the saves are read

    // The copied capture keeps the managers and the currency, which are locals here; what lives in
    // the scene is taken by reference.
    Repeat(scene, 1.5, [=, &gains, &flights, &choice, &camera] {
        // The hidden choice doubles as the mark that nothing is loaded yet, so this runs in the
        // first round only. The saves come first because the sounds and the music go by them, and
        // the choice is shown last, when all three are ready.
        if (!choice.object().active()) {
            save_persistent->data->OnLoaded();
            audio.sounds.HandleAppLoaded();
            audio.music.HandleAppLoaded();
            choice.object().SetActive(true);
        }
        gains.ShowValueAndImage(120, Sprites::Find("icon_lumen"));
        // The depth of 20 cancels the camera's place at -20, so the coins start in the plane z =
        // 0, over the middle of the screen's width.
        flights.Spawn(CurrencyPair{120, camera.ViewToWorld({0.5f, 0.72f, 20})});
        // Eight rounds make 960, and the ninth would pass the room of 1000, so the full state is
        // reached after about 12 seconds.
        lumen->Add(120);
        Assets::Get<Sound>("sound_coins")->Play();
    });
});

}  // namespace
