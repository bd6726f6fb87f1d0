// The moth, the card with her offer, and its countdown.
#include "boosts/offers.h"

#include "boosts/panels/offer_panel.h"
#include "engine/physics/collider.h"
#include "framework/garden_layers.h"
#include "scenes/boosts/boosts.h"
#include "scenes/garden/hud.h"
#include "scenes/input/input.h"
#include "scenes/kit/pieces.h"
#include "scenes/minigames/minigames.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "texts/boosts.h"

namespace {

// Sets up the moth that carries an offer, the dialog with its terms, and the countdowns in the
// right column. These parts meet through shared events: a tap on the moth goes to the manager's
// ShowSpecialOffer, the dialog opens on an event of its own, and purchase and expiry reach the
// manager the same way. AddOffers is the entry and makes the manager first, then the tap handler
// and the dialog.
const Template kMoth("Moth", [](SceneObject& moth) {
    moth.SetLayer(kVisitorsLayer);
    moth.Add<BoostGoblinController>();
    auto& reach = moth.Add<SphereCollider>();  // wherever she flutters
    reach.SetRadius(1.3f);
    // With the centre raised by 0.6, the sphere reaches from 0.7 below the moth's origin to 1.9
    // above it.
    reach.SetCenter({0, 0.6f, 0});
});

const Template kFlyingMoth("flying moth", [](SceneObject& visual) { AddFlight(visual, "moth", Look::kAmber); });

const Template kOfferTimer("Offer timer", [](SceneObject& object) {
    Rectangle& place = Hud::MakeEntry(object.Add<Rectangle>());
    auto& timer = object.Add<OfferTimer>();
    // The controller goes on the parent of the rectangle that MakeEntry returns, so hiding it
    // takes the whole entry along, time label included.
    timer._canvas_group_controller = Pieces::Panel(*place.parent());
    timer._background = Look::Icon(place.New("Track"), "round", Look::kEdge);
    // Made after the track, so that the red ring is drawn over the one that stays full.
    Image& fill = Look::Icon(place.New("Fill"), "round", Look::kRed);
    fill.SetFillsAround(true);
    timer._timer = {fill};
    timer._button = Look::DiscButton(place.New("Open").At(Spot::kCenter, {110, 104}, {0, 3}), "moth");
    // Found by name among the parts that DiscButton has just made, so it has to come after that
    // call.
    timer._icon = Look::Part<Image>(place, "Picture");
    timer._timer_text = {Look::Count(place.New("Time").At(Spot::kBottom, {136, 48}, {0, -26}), "", Look::kPlum)};
});

void AddPanel(Hud& hud) {
    const auto [controller, card, title, close] = hud.AddDialog("", 820);
    controller.object().SetName("Offer");
    hud.AddGemsTo(controller);
    auto& panel = Put<BoostSpecialOfferPanel>(controller.object());
    panel._premium_gems = boost_gems;
    panel._panel_cgc = controller;
    panel._title = title;
    panel._close_button = close;
    // A controller of its own lets the close button come and go while the dialog stays open.
    panel._close_cgc = Pieces::Panel(panel._close_button->rectangle());
    When(show_boost_special_offer_panel, panel, &BoostSpecialOfferPanel::ShowOffer);

    Rectangle& timers = hud.AddGroupToRightColumn("Offers");
    // This controller covers the whole group, while each countdown under it has its own.
    panel._overall_cgc = Pieces::Panel(timers);
    panel._offer_timer_parent = timers.object();
    panel._offer_timer_template = &kOfferTimer;

    // From the top of the 820 high card: wares 164 to 424, text 436 to 556, time 562 to 618, and
    // the buttons from 820 - 52 - 120 = 648. A change to one height has to be carried through the
    // rest.
    Rectangle& wares = Look::Row(card.New("Wares").AlongTop(260, {48, 164, 48, 0})).AsRow(64, 22, Spot::kCenter);
    Look::Picture(wares.New("Moth").SetSize({216, 216}), "moth", Look::kPaleLilac);
    panel._button_icon = Look::Icon(wares.New("Boost").SetSize({150, 150}), "icon_boost");
    panel._bonus_offer_text = Look::Text(wares.New("Bonus").SetSize({220, 216}), "", Look::kBody, Spot::kCenter);
    panel._description = Look::Text(card.New("About").AlongTop(120, {48, 436, 48, 0}), "", Look::kBody, Spot::kCenter);
    Rectangle& time = card.New("Time").At(Spot::kTop, {0, 56}, {0, 562});
    panel._timer_text = Look::Badge(time, "", Look::kSand, "icon_time");

    Rectangle& buttons = card.New("Buttons").AlongBottom(120, {48, 0, 48, 52}).AsRow(24);
    panel._cancel_button = Look::Button(buttons.New("Later"), td_offer_later, Look::kSecond);
    Rectangle& buy = buttons.New("Buy");
    // The label and the icon are taken out of the finished button below, so that price and
    // currency can be set for each offer.
    panel._confirm_button = Look::Button(buy, "0", Look::kMain, "icon_gempile");
    panel._boost_cost_text = Look::LabelOf(*panel._confirm_button);
    panel._cost_icon = Look::Part<Image>(buy, "Picture");
}

}  // namespace

void AddOffers(Garden& garden) {
    auto& offers = Put<BoostSpecialOfferManager>(garden.scene, "Moths");
    offers._frequency_of_checks = 120;  // no visit lasts half an hour
    offers._global_cooldown_between_special_offers = 10800;
    offers._creature_template = &kMoth;
    offers._active_flora = active_flora_controllers;
    When(offer_creature_tapped, offers, &BoostSpecialOfferManager::ShowSpecialOffer);
    When(purchase_special_offer, offers, &BoostSpecialOfferManager::PurchaseSpecialOffer);
    When(special_offer_expired, offers, &BoostSpecialOfferManager::SpecialOfferExpired);
    When(save_notification, offers, &BoostSpecialOfferManager::Save);

    // An action is added for the default mode alone; in other modes this handler raises no offer.
    AddTapHandlerOverAll<BoostGoblinInteractionManager>(garden, "Moth taps")
        .AddAction(mode_default, offer_creature_tapped);
    AddPanel(garden.hud);
}
