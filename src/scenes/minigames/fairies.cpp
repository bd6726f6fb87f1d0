// Fairies: how they look, the sign that one is there, and the panel in which she pays.
#include "minigames/fairies.h"

#include "audio/sound.h"
#include "engine/physics/collider.h"
#include "engine/render/animator.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/render/point_light.h"
#include "engine/render/sprite.h"
#include "framework/garden_layers.h"
#include "minigames/fairy_animations.h"
#include "minigames/panels/card_game.h"
#include "minigames/panels/fairy_panel.h"
#include "minigames/panels/fairy_sign.h"
#include "scenes/garden/hud.h"
#include "scenes/input/input.h"
#include "scenes/kit/captions.h"
#include "scenes/kit/pieces.h"
#include "scenes/minigames/minigames.h"
#include "scenes/services/ads.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/shared/minigames.h"
#include "scenes/shared/services.h"
#include "scenes/shared/worlds.h"
#include "services/ads/watch_ad_button.h"
#include "texts/visitors.h"
#include "ui/widgets/buttons.h"

namespace {

// --- In the garden

const Template kFairy("Fairy", [](SceneObject& fairy) {
    fairy.SetLayer(kVisitorsLayer);
    fairy.Add<TreasureGoblinController>();
    auto& reach = fairy.Add<SphereCollider>();  // wherever she flutters
    // Centre 0.8 and radius 1.3 make the sphere reach from 0.5 below the object's origin to 2.1
    // above it, so a tap still finds her while her body moves about inside it.
    reach.SetRadius(1.3f);
    reach.SetCenter({0, 0.8f, 0});
});

// Hangs the trail on a child of its own, 0.4 above the body's origin, so that the particle system
// can be placed without moving the body.
void AddTrail(SceneObject& body, const Color& color) {
    auto& trail = SceneObject::New("Trail", &body).Add<ParticleSystem>();
    trail.object().SetLocalPosition({0, 0.4f, 0});
    // Starts in the default colour, reaches the fairy's own at 0.4 of the way and ends in that
    // same colour at alpha 0, so that it fades out without changing hue.
    trail.colors = {{{0, Color()}, {0.4f, color}, {1, color.WithAlpha(0)}}};
    trail.rate = 18;
    trail.size = {0.1f, 0.24f};
    trail.speed = {0.1f, 0.5f};
    trail.spread = 180;
    trail.area = Vec3(0.4f);
    trail.gravity = 0.5f;
    // The particles have to stay where they were let go. If they moved along with her, there would
    // be no trail behind her.
    trail.follows_object = false;
}

// The kind is captured by value, as the template outlives the argument. Its colour is looked up
// inside the lambda, when a look is built, and not while the table below is being filled at the
// start of the program.
Template Flying(const std::string& kind) {
    return Template("flying " + kind, [kind](SceneObject& visual) {
        AddFlight(visual, kind, Assets::Get<TreasureGoblinData>(kind)->color);
    });
}

// Each name serves twice, as the model that AddFlight takes and as the key of the
// TreasureGoblinData with the colour. A new kind needs both under one name.
const Template kLooks[] = {Flying("fairy_lumen"), Flying("fairy_lumen_moon"), Flying("fairy_bgem")};

// Puts the sign in the right column of the HUD. It learns of the fairy only from the two events
// wired at the end and holds no reference to her or to the manager.
void AddSign(Hud& hud) {
    Rectangle& place = hud.AddToRightColumn("Visitors");
    place.object().SetName("Fairy sign");
    auto& sign = Put<TreasureGoblinIsActiveDisplay>(place.object());
    sign._canvas_group_controller = Pieces::Panel(place);
    sign._hold_button = place.Add<HoldButton>();
    sign._hold_button->SetSprite(Sprites::Find("round"));
    // The glow is no picture of its own: the round button under the disc plays both parts, so a
    // change to the button's look also changes the glow.
    sign._glow = sign._hold_button;
    sign._icon = Look::Disc(place.New("Disc").At(Spot::kCenter, {116, 110}, {0, 3}), "fairy");
    When(treasure_goblin_spawned, sign, &TreasureGoblinIsActiveDisplay::OnTreasureGoblinSpawned);
    When(treasure_goblin_returned, sign, &TreasureGoblinIsActiveDisplay::OnTreasureGoblinReturned);
}

// --- Her panel

const Template kCard("Playing card", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().SetSize({148, 228});
    auto& card = object.Add<CardController>();
    card._move_when_back_is_showing = true;
    card._checkmark = Sprites::Find("icon_card_picked");
    card._x = Sprites::Find("icon_card_missed");
    card._button = place.Add<Button>();
    // The button only takes the taps and plays the sound. What the player sees are the halo and
    // the two sides, made after it.
    card._button->SetAlpha(0);
    card._button->on_click.Wire(static_cast<Sound*>(sound_discover), &Sound::Play);
    // It reaches 8 beyond the card on each side, 164 by 244 around 148 by 228. Being the first
    // child it lies under both sides, so only that rim shows.
    card._overlay = Look::Icon(place.New("Halo").Fill(-8), "button_second", Look::kAmber);

    // Each side hangs under one parent, so the controller can turn the card by switching two
    // objects and needn't know the parts on them.
    Rectangle& back = place.New("Back");
    card._back_side_parent = back.object();
    card._back = Look::Icon(back.New("Edge"), "picture");
    card._back_interior = Look::Icon(back.New("Interior").Fill(10), "picture");
    Look::Icon(back.New("Star").At(Spot::kCenter, {84, 84}), "icon_star");

    Rectangle& front = place.New("Front");
    card._front_side_parent = front.object();
    Look::Icon(front.New("Paper"), "picture", Look::kSand);
    card._front_icon = Look::Icon(front.New("Icon").At(Spot::kTop, {80, 80}, {0, 20}), "icon_lumen");
    card._front_text = Look::Text(front.New("Value").AlongTop(60, {8, 104, 8, 0}), "", Look::kName, Spot::kCenter);
    card._front_text->SetOneLine(true);
    // This sprite is only what the mark starts with. The controller holds both the picked and the
    // missed one, set above.
    card._success_icon = Look::Icon(front.New("Mark").At(Spot::kBottom, {44, 44}, {0, 14}), "icon_card_missed");
});

void AddSpeech(TreasureGoblinInteractionPanel& panel, Rectangle& card) {
    Rectangle& place = card.New("Speech").SetHeight(230);
    panel._portrait = Look::Picture(place.New("Portrait").At(Spot::kLeft, {230, 230}), "fairy", Look::kPaleLilac);
    // The portrait takes the first 230 and the bubble begins at 270. The gap of 40 is room for the
    // arrow that points at her.
    Rectangle& bubble = Look::Row(place.New("Bubble").Fill({270, 24, 0, 24}));
    Look::Arrow(bubble, Spot::kLeft);
    panel._description = Look::Text(bubble.New("Text").Fill({36, 12}), "");
}

void AddGift(TreasureGoblinInteractionPanel& panel, Rectangle& card) {
    panel._chest_image = Look::Icon(card.New("Gift").SetHeight(120), "icon_gift");
    panel._value_text = Look::Text(card.New("Value").SetHeight(116), "", 80, Spot::kCenter);
    panel._bonus_explanation = Look::DimText(card.New("Explanation").FitHeight(), "", Look::kBody, Spot::kCenter);
    // From 0 with no section unlocked to 500 at 100 sections, which is 5 for each section on
    // average. The sections themselves are given to the panel in AddPanel.
    panel._additional_seconds_by_grid_section_unlocked = {{{0, 0}, {100, 500}}};
}

// Builds the row of cards and the button that deals again. The instructions made here are needed
// later by AddButtons, so this has to run first.
void AddCards(TreasureGoblinInteractionPanel& panel, Rectangle& card) {
    panel._instructions_text = Look::DimText(card.New("Instructions").FitHeight(), "", Look::kBody, Spot::kCenter);
    // The cards are 228 high, so the row leaves 20 above and below them, enough for the 8 by which
    // the halo sticks out.
    Rectangle& cards = card.New("Cards").SetHeight(268).AsRow(18, 0, Spot::kCenter);
    panel._card_game_controller = cards.Add<CardGameController>();
    panel._card_game_controller->_card_controller_model = &kCard;
    // The controller sits on the row itself and puts its cards there, so the row's layout spaces
    // them, whatever their number.
    panel._card_game_controller->_card_controller_parent = cards.object();
    panel._lumen_card_color = Color::Hex(0x7A5A96);
    panel._gems_card_color = Color::Hex(0x3F76A8);

    Rectangle& again = card.New("Deal again").SetHeight(104);
    panel._replay_minigame_button = Look::Button(again, td_deal_again, Look::kSecond);
    Rectangle& price = again.New("Price").At(Spot::kRight, {0, 56}, {28, 0});
    panel._replay_minigame_cost_text = Look::Badge(price, "", Look::kCream, "icon_gempile");
}

// Adds the ways to take the gift, from top to bottom: the ad, the boosted amount at a cost, and
// the plain one. It reads the panel's instructions, so AddCards must have filled them.
void AddButtons(TreasureGoblinInteractionPanel& panel, Rectangle& card) {
    Rectangle& offer = card.New("Ad");
    panel._ad_offer = offer.object();
    panel._watch_ad_button = AddAdOffer(offer, ad_fairy, panel.object());

    // One widget fills three fields of the panel: the button, its main line for the amount and its
    // second line for the cost.
    BasicButton& boosted = Pieces::TwoLines(card.New("Boosted").SetHeight(136));
    panel._collect_bonus_button = boosted._button;
    panel._collect_bonus_amount = boosted._text_main;
    panel._collect_bonus_cost = boosted._text_sub;
    Button& collect = Look::Button(card.New("Collect").SetHeight(136), "", Look::kDone);
    panel._collect_button = collect;
    panel._collect_button_amount = Look::LabelOf(collect);
    collect.on_click.Wire(static_cast<Sound*>(sound_reward), &Sound::Play);

    // It can be pressed once the amount is known, which alone would read as a price. By then the card is picked.
    Captions::Over(collect, td_fairy_collect, [&collect] { return collect.interactable(); });
    auto& instructions = panel._instructions_text->object().Add<CanvasGroup>();
    // The instructions make way as soon as the gift can be collected. Only their alpha changes, so
    // they stay active in the column. The lambda captures local references, but these refer to
    // objects that live on after this function returns.
    collect.on_look_change.Wire(&instructions, [&] { instructions.SetAlpha(collect.interactable() ? 0 : 1); });
}

// Builds the dialog first, then fills the card through the four helpers in the order in which the
// parts stand from top to bottom. AddFairies wires the taps that raise fairy_tapped, which opens
// it.
void AddPanel(Hud& hud) {
    const auto [controller, card, title, close] = hud.AddDialog("", 0, Spot::kBottom);
    SceneObject& place = controller.object();
    place.SetName("Caught fairy");
    auto& panel = Put<TreasureGoblinInteractionPanel>(place);
    panel._canvas_group_controller = controller;
    panel._grid_sections = grid_sections;
    panel._td_fairy_discovered = td_fairy_discovered;
    When(fairy_tapped, panel, &TreasureGoblinInteractionPanel::Show);
    When(save_notification, panel, &TreasureGoblinInteractionPanel::Save);
    // Prestige and a reset of the world share one handler, so a gift still open is treated alike
    // in both cases.
    When(prestige, panel, &TreasureGoblinInteractionPanel::CollectWhatLasts);
    When(reset_current_world, panel, &TreasureGoblinInteractionPanel::CollectWhatLasts);

    // It closes other panels, but only taking her gift closes it: no tap can cost the player that.
    controller.OnBeforeShow.Add(&Put<ExclusiveCanvasGroupAction>(place),
                                &ExclusiveCanvasGroupAction::CloseOtherExclusiveCanvasGroups);
    Look::Part<Button>(place, "Scrim").SetInteractable(false);
    close.object().SetActive(false);
    panel._title = title;
    // The title spans 16 to 156 from the top and stands outside the column. The column's upper
    // padding of 156 keeps its place free, so the two numbers have to change together.
    panel._title->rectangle().AlongTop(140, {48, 16, 48, 0}).StandFree();

    hud.AddGemsTo(controller);
    card.FitHeight().AsColumn(20, {40, 156, 40, 56});
    AddSpeech(panel, card);
    AddGift(panel, card);
    AddCards(panel, card);
    AddButtons(panel, card);

    // It belongs to the whole panel and is made after the card, so it can lie over everything in
    // it. The panel gets the object and decides when it shows.
    auto& blackout = Rectangle::Of(place)->New("Blackout").Add<Image>();
    blackout.SetColor({0, 0, 0, 1});
    panel._blackout_overlay = blackout.object();
}

}  // namespace

// The body with model, trail and light is a child, and the controller on the visual is given that
// child to move. The visual itself can so be placed by others without disturbing the flight.
void AddFlight(SceneObject& visual, const std::string& model, const Color& glow) {
    SceneObject& body = SceneObject::New("Flight", &visual);
    body.SetLocalEuler({0, 225, 0});  // towards the player
    AddModelParts(body, model);
    body.Add<Animator>();
    AddTrail(body, glow);
    body.Add<PointLight>().SetColor(glow);
    visual.Add<LumenFairyAnimationController>()._lumen_fairy = body;
}

// Wires the manager, the taps, the sign and the panel. These parts know each other only through
// events: the manager isn't handed to the sign or the panel.
void AddFairies(Garden& garden) {
    auto& fairies = Put<TreasureGoblinManager>(garden.scene, "Fairies");
    fairies._controller_model = &kFairy;
    fairies._settings = fairy_settings;
    fairies._active_flora = active_flora_controllers;
    fairies._sound_fairyspawn = sound_fairy;
    When(save_notification, fairies, &TreasureGoblinManager::Save);

    // Only taps in the default mode are passed on as fairy_tapped, so she can't be caught by
    // accident while the player is tilling, weeding or placing something.
    AddTapHandlerOverAll<TreasureGoblinInteractionManager>(garden, "Fairy taps").AddAction(mode_default, fairy_tapped);

    AddSign(garden.hud);
    AddPanel(garden.hud);
}
