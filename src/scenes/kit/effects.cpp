/*
 * Makes the game's visual effects: particle templates, texts and icons that rise or fly, and the
 * pulse and sheen of a button. The particle templates are put together from a few builders for
 * crumbs, dust, stars and motes, which all start in AddSystem and differ in numbers and colours.
 * The functions in GameEffects create the managers that use the templates and give them their
 * camera, canvas or colours. Only AddParticles also connects its manager to channels; the others
 * leave that to whoever calls them.
 */
#include "scenes/kit/effects.h"

#include "economy/currency_flights.h"
#include "effects/particle_effects.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/render/camera.h"
#include "engine/render/particle_system.h"
#include "engine/render/sprite.h"
#include "engine/scene/template.h"
#include "framework/shared_values.h"
#include "scenes/kit/look.h"
#include "scenes/wiring.h"
#include "ui/messages/combat_texts.h"
#include "ui/messages/rising_texts.h"
#include "ui/view/face_camera.h"
#include "ui/widgets/repeated_animations.h"

namespace {

// --- Particles

constexpr uint32_t kGold = 0xFFD66E, kPaleGold = 0xFFF696;

// The colour shifts during the first 60 percent of a particle's life at constant alpha, then keeps
// its hue and fades to nothing. With an alpha of 0.6, a particle at 80 percent of its life is at
// 0.3.
Gradient FadeOut(uint32_t from, uint32_t to, float alpha = 1) {
    return {{{0, Color::Hex(from, alpha)}, {0.6f, Color::Hex(to, alpha)}, {1, Color::Hex(to, 0)}}};
}

ParticleSystem& AddSystem(SceneObject& effect, const char* name) {
    SceneObject& object = SceneObject::New(name, &effect);
    object.SetLocalPosition({0, 0.3f, 0});  // else the ground would hide half of it
    auto& particles = object.Add<ParticleSystem>();
    // Without a rate a system gives off nothing by itself, so each builder must set either a burst
    // or a rate.
    particles.rate = 0;
    particles.SetDuration(0.5f);
    return particles;
}

// Crumbs that fly up and fall down again.
void AddCrumbs(SceneObject& effect, uint32_t from, uint32_t to, int count, float reach) {
    // Speed, gravity and life belong together. A crumb shot straight up at 3.6 rises 3.6 * 3.6 /
    // 18 = 0.72 and is back after 2 * 3.6 / 9 = 0.8 seconds, the longest life; at 2 it takes 0.44,
    // about the shortest. Change one of them alone and crumbs vanish in the air or sink into the
    // ground.
    auto& crumbs = AddSystem(effect, "Crumbs");
    crumbs.burst = count;
    crumbs.seconds = {0.45f, 0.8f};
    crumbs.size = {0.08f, 0.17f};
    crumbs.speed = {2, 3.6f};
    crumbs.spread = 50;
    crumbs.area = {reach, 0, reach};
    crumbs.gravity = 9;
    crumbs.colors = FadeOut(from, to);
    crumbs.shines = false;
}

// Soft clouds near the ground.
void AddDust(SceneObject& effect, uint32_t color, int count, float reach) {
    auto& dust = AddSystem(effect, "Dust");
    dust.burst = count;
    dust.seconds = {0.6f, 1.1f};
    dust.size = {0.3f, 0.6f};
    dust.speed = {0.4f, 1};
    // So wide a spread sends the clouds sideways more than up, and the nearly flat area below
    // keeps their start at the ground.
    dust.spread = 85;
    dust.area = {reach, 0.05f, reach};
    // Both colours are the same, so dust only fades and never changes its hue.
    dust.colors = FadeOut(color, color, 0.6f);
    dust.shines = false;
}

// Stars that burst out and hang in the air for a moment.
void AddStars(SceneObject& effect, int count, float speed) {
    auto& stars = AddSystem(effect, "Stars");
    stars.burst = count;
    stars.seconds = {0.6f, 1.2f};
    stars.size = {0.08f, 0.22f};
    // The argument is the highest speed and the slowest star has 40 percent of it: 3.5 gives 1.4
    // to 3.5.
    stars.speed = {speed * 0.4f, speed};
    stars.spread = 80;
    // A sixth of the crumbs' gravity, which is why stars seem to hang.
    stars.gravity = 1.5f;
    stars.colors = FadeOut(kPaleGold, kGold);
}

// Lights that rise slowly, as long as the effect lasts.
ParticleSystem& AddMotes(SceneObject& effect, float rate, float reach, float speed) {
    auto& motes = AddSystem(effect, "Motes");
    // Motes have a rate and no burst: they come one after another, not all at once.
    motes.rate = rate;
    motes.seconds = {1.2f, 2.2f};
    motes.size = {0.06f, 0.17f};
    motes.speed = {speed * 0.5f, speed};
    motes.spread = 15;
    motes.area = {reach, 0.1f, reach};
    motes.colors = FadeOut(kPaleGold, kGold);
    return motes;
}

const Template kSoil("Soil", [](SceneObject& effect) {
    AddCrumbs(effect, 0xC07562, 0x99554A, 22, 0.6f);
    AddDust(effect, 0xE0B49A, 7, 0.6f);
});
const Template kLeaves("Leaves", [](SceneObject& effect) {
    AddCrumbs(effect, 0xA4BB79, 0x4F7F55, 14, 0.3f);
    // The same browns as in the soil effect, so that a little earth flies up with the leaves.
    AddCrumbs(effect, 0xC07562, 0x99554A, 8, 0.4f);
});
const Template kThorns("Thorns", [](SceneObject& effect) {
    AddCrumbs(effect, 0xA05E7C, 0x7D4763, 18, 0.4f);
    AddDust(effect, 0xE7C4D2, 5, 0.4f);
});
const Template kStones("Stones", [](SceneObject& effect) {
    AddCrumbs(effect, 0xE3CADB, 0xC9ABC2, 20, 0.7f);
    AddDust(effect, 0xF2DAD6, 8, 0.7f);
});
const Template kSteam("Steam", [](SceneObject& effect) {
    auto& steam = AddMotes(effect, 4, 0.4f, 0.7f);
    // These lines must follow AddMotes, which has already set small golden lights; here they
    // become large, pale clouds without shine.
    steam.size = {0.2f, 0.4f};
    steam.colors = FadeOut(0xFFF7E8, 0xCFE3B8, 0.45f);
    steam.shines = false;
});
const Template kSparkles("Sparkles", [](SceneObject& effect) { AddMotes(effect, 6, 0.8f, 0.5f); });
const Template kGain("Gain", [](SceneObject& effect) { AddStars(effect, 10, 2); });
const Template kBurst("Burst", [](SceneObject& effect) {
    AddStars(effect, 30, 3.5f);
    AddMotes(effect, 30, 0.7f, 0.8f);
});
const Template kWonder("Wonder", [](SceneObject& effect) {
    AddStars(effect, 40, 4);
    auto& motes = AddMotes(effect, 40, 1.2f, 1.6f);
    // Replaces the half second from AddSystem, so the motes go on after the stars have burst.
    motes.SetDuration(2.5f);
    motes.colors = FadeOut(0xFFFFFF, 0xD5D0F5);
});
const Template kBuildersDust("Builders' dust", [](SceneObject& effect) {
    AddDust(effect, 0xFFF7E8, 26, 1.6f);
    AddCrumbs(effect, 0xC67E57, 0x97604F, 14, 1.2f);
});
const Template kPillar("Pillar", [](SceneObject& effect) { AddMotes(effect, 22, 1.5f, 1.4f); });

// --- Texts

// As large as others in the world when their size is 3.
constexpr float kUnitsOfCombatText = 0.25f;

const Template kCombatText("Combat text", [](SceneObject& object) {
    auto& text = object.Add<FloatingCombatText>();
    // The letters have an object of their own so that the scale below shrinks only them, and not
    // the root with the text's motion and its turn to the camera.
    SceneObject& letters = SceneObject::New("Letters", &object);
    text._text = letters.Add<WorldLabel>();
    text._text->SetEdge(Look::kCard);
    letters.SetLocalScale(kUnitsOfCombatText);
    // Every mode among the assets is handed to each text, so a new mode needs no change here.
    text._modes = Assets::All<FloatingCombatTextMode>();
    object.Add<FaceCamera>();
});

const Template kRisingText("Rising text", [](SceneObject& object) {
    auto& text = object.Add<RisingText>();
    // The size of 0 is no mistake in the layout: Fit makes the rectangle as large as its words,
    // around the centre.
    text._text = Look::Text(text.rectangle().At(Spot::kCenter, Vec2(0)).Fit(), "", Look::kTitle);
    text._text->SetEdge(Look::kPlum);
    // The icon below has the same offset, so a text and an icon end at the same height.
    text._end_position_offset = {0, 130};
});
const Template kRisingIcon("Rising icon", [](SceneObject& object) {
    auto& icon = object.Add<RisingImage>();
    icon._image = icon.rectangle().At(Spot::kCenter, {60, 60}).Add<Image>();
    // Otherwise a rising icon would catch taps meant for what lies beneath it.
    icon._image->takes_pointer = false;
    icon._end_position_offset = {0, 130};
});

const Template kFlyingIcon("Flying icon", [](SceneObject& object) {
    Rectangle& icon = object.Add<Image>().rectangle().At(Spot::kBottomLeft, {72, 72});
    // Positions count from the screen's lower left corner, and with this pivot they mean the
    // icon's middle. It has to come after At, which places the icon by its corner.
    icon.SetPivot(Spot::kCenter);
    object.Get<Image>()->SetSprite(Sprites::Find("icon_lumen"));
    object.Get<Image>()->takes_pointer = false;
});

}  // namespace

ParticleEffectsManager& GameEffects::AddParticles(SceneObject& world) {
    auto& manager = Put<ParticleEffectsManager>(world, "Effects");
    // The manager follows a shared time scale, so effects can be slowed or sped up from elsewhere.
    manager.time_scale = effects_time_scale;
    When(spawn_particle_effect, manager, &ParticleEffectsManager::Spawn);
    When(return_particle_effect, manager, &ParticleEffectsManager::ReturnEarly);
    When(return_all_particle_effects, manager, &ParticleEffectsManager::ReturnAll);
    return manager;
}

// No channel is connected here, so the caller needs the returned manager to show any text.
FloatingCombatTextManager& GameEffects::AddCombatTexts(SceneObject& world, Camera& camera) {
    auto& manager = Put<FloatingCombatTextManager>(world, "Combat texts");
    manager._floating_combat_text_template = &kCombatText;
    manager._camera = camera;
    return manager;
}

// The display is added to the place itself, so the caller decides with that rectangle where
// changes rise.
RisingTextDisplay& GameEffects::AddRisingTexts(Rectangle& place) {
    auto& display = place.Add<RisingTextDisplay>();
    display._text_template = &kRisingText;
    display._image_template = &kRisingIcon;
    display._rect_transform = place.object();
    display._normal = Look::kCard;
    display._low = Color::Hex(0xF59A8C);
    display._high = Color::Hex(0xFFD57F);
    return display;
}

CurrencyAnimationUIManager& GameEffects::AddCurrencyFlights(Rectangle& screen, Rectangle& counter, Camera& camera) {
    // The icons fly in a rectangle of their own under the screen, while the counter, which may lie
    // elsewhere, marks where they end.
    Rectangle& place = screen.New("Flying currency");
    auto& flights = place.Add<CurrencyAnimationUIManager>();
    flights._template = &kFlyingIcon;
    flights._rect_transform = place.object();
    flights._final_transform = counter.object();
    flights._camera = camera;
    // The canvas is looked for upward from the screen, so the screen must already be part of one.
    flights._canvas = screen.object().GetAbove<Canvas>();
    flights.random_adjustment = 50;
    return flights;
}

ButtonAnimations& GameEffects::AddAnimations(Rectangle& button) {
    auto& animations = button.Add<ButtonAnimations>();
    animations._up_ease = animations._down_ease = Ease::kInOutSine;
    // Up and down take equally long and use the same ease, so the pulse is symmetrical: 0.25 +
    // 0.25 = 0.5 seconds, with 1 second as the interval after it.
    animations._up_duration = animations._down_duration = 0.25f;
    animations._after_interval = 1;
    animations._distance = 1.08f;
    animations._blink_color = Color::Hex(0xFFC9A0);

    Rectangle& light = button.New("Light");
    // The stripe is 260 long and leans by 20 degrees, so it sticks out of a button. The mask cuts
    // it to the rounded shape.
    light.Add<Mask>().SetCorner(36);
    auto& stripe = light.New("Stripe").SetSize({46, 260}).Add<Image>();
    stripe.SetColor({1, 1, 1, 0.45f});
    stripe.takes_pointer = false;
    stripe.object().SetLocalEuler({0, 0, -20});
    // Hidden until the animation sends it across; otherwise a still stripe would lie on the
    // button.
    stripe.object().SetActive(false);
    animations._sheen = stripe.object();
    return animations;
}
