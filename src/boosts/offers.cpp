/*
 * Checks at intervals whether a special offer is due, sends a moth with it to a random plant and
 * takes her back after a tap or when her time is up. The checks begin only once the save has
 * loaded, because the cooldown for all offers and the wait of each single offer are counted from
 * dates kept there. A sent offer holds a place in _current_offers until SpecialOfferExpired, which
 * for a tapped moth can be long after she has gone, and while the places are full no other offer
 * is sent.
 */
#include "boosts/offers.h"

#include "boosts/boost.h"
#include "boosts/dates.h"
#include "engine/core/random.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "minigames/fairy_animations.h"
#include "ui/texts/translations.h"

namespace {

// Stands in the same map of dates as the offers' own keys, so no offer may use this word as its
// key.
constexpr const char* kAnyOffer = "global";
constexpr float kMoment = 0.1f;  // seconds

// A date ahead of the clock gives a negative span, so the wait then counts as not yet over.
bool IsLongerAgo(DateTime date, float seconds) {
    return (Clock::UtcNow() - date).TotalSeconds() > double(seconds);
}

}  // namespace

// --- An offer

double BoostSpecialOffer::cost() const {
    // A boost that costs 200 with a multiplier of 0.5 comes to 100. The purchase below does not
    // use this figure: it hands the multiplier itself to the boost.
    return double(boost->cost * cost_multiplier);
}

bool BoostSpecialOffer::IsOfferEligible(DateTime time_last_offered) const {
    return boost->is_enabled() && !boost->is_active() &&
           IsLongerAgo(boost->time_last_purchased(), minimum_time_since_last_boost) &&
           IsLongerAgo(time_last_offered, minimum_time_since_last_boost_special_offer);
}

void BoostSpecialOffer::PurchaseBoostSpecialOffer() {
    boost->PurchaseBoost(boost_multiplier, cost_multiplier);
}

void BoostSpecialOffer::Fields(FieldList& field) {
    field("boost", boost);
    field("display_name", display_name);
    field("key", key);
    field("analytics_key", analytics_key);
    field("description", description);
    field.Optional("_td_name", _td_name);
    field.Optional("_td_description", _td_description);
    field("icon", icon);
    field("model", model);
    field("boost_multiplier", boost_multiplier);
    field("duration_of_offer", duration_of_offer);
    field("cost_multiplier", cost_multiplier);
    field("minimum_time_since_last_boost", minimum_time_since_last_boost);
    field("minimum_time_since_last_boost_special_offer", minimum_time_since_last_boost_special_offer);
    field("offer_chance", offer_chance);
}

// --- The moth

void BoostGoblinController::Setup(BoostSpecialOffer* boost_special_offer, SceneObject& visual_game_object,
                                  Callback<> action_to_return) {
    _boost_special_offer = boost_special_offer;
    _visual_game_object = visual_game_object;
    _action_on_return = std::move(action_to_return);
    _animation_controller = visual_game_object.Get<TreasureGoblinAnimationController>();
}

// A duration of 0 starts no timer. The routine is kept so that a press can still stop it.
void BoostGoblinController::SetupReturn() {
    if (const float seconds = _boost_special_offer->duration_of_offer; seconds > 0)
        _pending_return = RoutineHelpers::DoAfterDelay(this, seconds, [this] { Return(); });
}

// The timer ends with the press and not only with the release, or she could leave under the
// player's finger.
void BoostGoblinController::OnMouseButtonDown() {
    if (!_animation_controller)
        return;
    _animation_controller->OnMouseButtonDown();
    StopReturn();
}

void BoostGoblinController::OnMouseButtonUp() {
    if (!_animation_controller)
        return;
    // The way back is handed to the animation instead of being called here.
    _animation_controller->OnMouseButtonUp(_action_on_return);
    StopReturn();
}

void BoostGoblinInteractionManager::HandleObjectPressed(BoostGoblinController& moth, const InteractionModeAction&) {
    moth.OnMouseButtonDown();
}

void BoostGoblinInteractionManager::HandleObjectTapped(BoostGoblinController& moth,
                                                       const InteractionModeAction& action) {
    moth.OnMouseButtonUp();
    Announce(&moth, action);
}

// --- Who sends her

void BoostSpecialOfferManager::Started() {
    _pools = object().Add<ObjectPoolerDictionary>();
    _user_data_persistent->data->IsLoaded({this, &BoostSpecialOfferManager::Setup});
}

void BoostSpecialOfferManager::Setup() {
    Load();
    RoutineHelpers::DoEvery(this, _frequency_of_checks, [this] { CheckForSpecialOffers(); });
}

void BoostSpecialOfferManager::Load() {
    // With no date stored the current time stands in, so a new player first waits out the
    // cooldown.
    _last_special_offer_made =
        Believable(_user_data_persistent->data->special_boost_last_offered.Get(kAnyOffer, Clock::UtcNow()));
}

// Without the check, an early save would write the empty date over the stored one, and the
// cooldown would be forgotten.
void BoostSpecialOfferManager::Save() {
    if (_last_special_offer_made != DateTime::kMin)  // a save may come before the load
        _user_data_persistent->data->special_boost_last_offered.Set(kAnyOffer, _last_special_offer_made);
}

void BoostSpecialOfferManager::CheckForSpecialOffers() {
    // Both tests come before the loop because Triggers is no mere question: it writes a date and
    // may roll the dice.
    if (_active_flora->value.Count() == 0 || !IsEligible())
        return;
    for (BoostSpecialOffer* offer : _boost_special_offers->Value())
        if (Triggers(*offer))
            return SendSpecialOffer(*offer);
}

bool BoostSpecialOfferManager::IsEligible() const {
    return int(_current_offers.size()) < _maximum_active_special_offers &&
           IsLongerAgo(_last_special_offer_made, _global_cooldown_between_special_offers);
}

bool BoostSpecialOfferManager::Triggers(const BoostSpecialOffer& offer) {
    // One that was never made counts as made when it is first thought of.
    auto& dates = _user_data_persistent->data->special_boost_last_offered;
    const DateTime last_offered = Believable(dates.Get(offer.key, Clock::UtcNow()));
    // Stored even if no offer comes of it. Otherwise an offer that was never made would seem to be
    // made just now at every check, and its wait would never end.
    dates.Set(offer.key, last_offered);
    // The dice are rolled only for an offer that is due; a chance of 0.25 then lets about one
    // check in four through.
    return offer.IsOfferEligible(last_offered) && Random::Range(0.0f, 1.0f) < offer.offer_chance;
}

void BoostSpecialOfferManager::SendSpecialOffer(BoostSpecialOffer& offer) {
    _current_offers.push_back(&offer);
    Vec3 position = _active_flora->GetRandomFlora()->object().position();
    position.y += Random::Range(1.0f, 2.0f);
    position.x += Random::Range(0.0f, 1.0f);
    position.z += Random::Range(0.0f, 1.0f);
    SpawnOfferGoblin(offer, position);
    // Both waits count from the sending, not from the tap or the purchase. The offer's own date
    // goes into the save data here, the common one only with Save.
    _last_special_offer_made = Clock::UtcNow();
    _user_data_persistent->data->special_boost_last_offered.Set(offer.key, _last_special_offer_made);
}

void BoostSpecialOfferManager::SpawnOfferGoblin(BoostSpecialOffer& offer, Vec3 position) {
    SceneObject& creature = *_pools->GetSceneObjectAtPosition(_creature_template, position);
    SceneObject& visual = *_pools->GetSceneObjectWithParent(offer.model, &creature);
    auto& moth = *creature.Get<BoostGoblinController>();
    // The callback keeps the offer and the visual because ReturnGoblin needs the model and the
    // object to give the visual back along with the creature.
    moth.Setup(&offer, visual,
               {this, [this, &moth, &offer, visual = Ref(&visual)] { ReturnGoblin(moth, visual, offer); }});
    creature.SetActive(true);
    visual.SetActive(true);
    _boost_goblin_controllers.emplace_back(moth);
    _boost_interaction->Raise(name(), offer.analytics_key + "_spawned");
    // Her time starts 0.1 seconds after she appears, so a duration of 30 keeps her for about 30.1
    // seconds.
    RoutineHelpers::DoAfterDelay(&moth, kMoment, [&moth] { moth.SetupReturn(); });
}

// Her place in the waiting list tells the two ways here apart: ShowSpecialOffer has already
// removed a tapped moth, so her offer stays open for the panel.
void BoostSpecialOfferManager::ReturnGoblin(BoostGoblinController& moth, SceneObject* visual,
                                            BoostSpecialOffer& offer) {
    // Untapped, she takes her offer along, which makes room for the next.
    if (std::erase(_boost_goblin_controllers, &moth))
        SpecialOfferExpired(offer);
    _pools->ReturnAfterDelay(_creature_template, &moth.object(), offer.model, visual, kMoment);
}

// Removing her from the list must come before Return, or ReturnGoblin would take the offer for an
// expired one. It also makes a second call for the same moth do nothing.
void BoostSpecialOfferManager::ShowSpecialOffer(BoostGoblinController& moth) {
    if (!std::erase(_boost_goblin_controllers, &moth))
        return;
    _show_boost_special_offer_panel->Raise(name(), moth.boost_special_offer());
    moth.Return();
}

void BoostSpecialOfferManager::PurchaseSpecialOffer(BoostSpecialOffer& offer) {
    SpecialOfferExpired(offer);
    offer.PurchaseBoostSpecialOffer();
}

// Does nothing for an offer that is not in the list, and removes a single entry if the same offer
// was sent twice.
void BoostSpecialOfferManager::SpecialOfferExpired(BoostSpecialOffer& offer) {
    if (const auto found = std::ranges::find(_current_offers, &offer); found != _current_offers.end())
        _current_offers.erase(found);
}

ASSET_CLASS(BoostSpecialOffer);
ASSET_CLASS(SharedBoostSpecialOffers);
