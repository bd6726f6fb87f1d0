// Special offers: now and then a moth comes to a plant, with a boost that is cheaper or stronger than in the menu.
#pragma once

#include <string>
#include <vector>

#include "engine/core/date_time.h"
#include "engine/scene/routine.h"
#include "framework/shared_collections.h"
#include "input/tap_routing.h"

// Describes the special offers as assets, the moth who carries one, and the manager who decides
// when she comes. The manager lends a creature from a pool and gives her, through Setup, the offer
// and a callback that takes her back. Her timer and the showing of the offer both end in that
// callback. The tap itself passes through the interaction manager, which lets the moth react first
// and then announces her.
class Boost;
class GameEventString;
class ObjectPoolerDictionary;
class SharedFloraControllers;
class Template;
class TranslationData;
class TreasureGoblinAnimationController;
class UserDataPersistentContainer;

class BoostSpecialOffer : public Asset {
public:
    Boost* boost = nullptr;
    std::string display_name;
    // Under this key the save remembers when the offer was last made, so two offers with the same
    // key would share one wait.
    std::string key;
    std::string analytics_key;
    std::string description;
    TranslationData *_td_name = nullptr, *_td_description = nullptr;
    Sprite* icon = nullptr;
    const Template* model = nullptr;  // of who brings it
    // Given to the boost on purchase together with cost_multiplier; 1 changes nothing.
    float boost_multiplier = 1;
    float duration_of_offer = 0;  // seconds for which she stays, and again once she was tapped
    float cost_multiplier = 1;
    // Counted from the last purchase of the boost itself, whether or not it came from an offer.
    float minimum_time_since_last_boost = 0;  // seconds
    // In seconds too, but counted from the last time this offer was sent.
    float minimum_time_since_last_boost_special_offer = 0;
    // From 0 to 1, and rolled anew at each check that finds the offer due.
    float offer_chance = 0;

    double cost() const;
    bool IsOfferEligible(DateTime time_last_offered) const;
    void PurchaseBoostSpecialOffer();

    void Fields(FieldList& field) override;
};

// Of several that are due, the first comes.
class SharedBoostSpecialOffers : public SharedList<BoostSpecialOffer*> {};

// The moth.
class BoostGoblinController : public Component {
public:
    BoostSpecialOffer* boost_special_offer() const { return _boost_special_offer; }

    void Setup(BoostSpecialOffer* boost_special_offer, SceneObject& visual_game_object, Callback<> action_to_return);
    // With an offer that has no duration she stays until she is tapped.
    void SetupReturn();
    void StopReturn() { _pending_return.Stop(); }
    // Needs a Setup before it, which supplies the callback.
    void Return() { _action_on_return(); }

    void OnMouseButtonDown();
    void OnMouseButtonUp();

private:
    BoostSpecialOffer* _boost_special_offer = nullptr;
    Ref<TreasureGoblinAnimationController> _animation_controller;
    Ref<SceneObject> _visual_game_object;
    Callback<> _action_on_return;
    Routine _pending_return;
};

class BoostGoblinInteractionManager : public SceneObjectInteractionManager<BoostGoblinController> {
public:
    void HandleObjectPressed(BoostGoblinController& moth, const InteractionModeAction&) override;
    void HandleObjectTapped(BoostGoblinController& moth, const InteractionModeAction& action) override;
    const Sprite* GetSprite(BoostGoblinController& moth) override { return moth.boost_special_offer()->icon; }
};

class BoostSpecialOfferManager : public Component {
public:
    float _frequency_of_checks = 1800;  // seconds
    // Counts offers that are still open, not moths in sight: a tapped one keeps its place until it
    // is bought or expires.
    int _maximum_active_special_offers = 1;
    // Runs beside the check interval: with both at 1800, an offer that just misses the cooldown
    // waits for the next check, up to half an hour more.
    float _global_cooldown_between_special_offers = 1800;
    const Template* _creature_template = nullptr;
    SharedBoostSpecialOffers* _boost_special_offers = nullptr;
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    GameEventData* _show_boost_special_offer_panel = nullptr;
    SharedFloraControllers* _active_flora = nullptr;
    GameEventString* _boost_interaction = nullptr;
    NEEDS(_creature_template, _boost_special_offers, _user_data_persistent, _show_boost_special_offer_panel,
          _active_flora, _boost_interaction);

    void Load();
    void Save();

    void CheckForSpecialOffers();
    // The garden must have a plant.
    void SendSpecialOffer(BoostSpecialOffer& offer);
    void ShowSpecialOffer(BoostGoblinController& moth);
    void PurchaseSpecialOffer(BoostSpecialOffer& offer);
    void SpecialOfferExpired(BoostSpecialOffer& offer);

protected:
    void Started() override;

private:
    void Setup();
    bool IsEligible() const;
    // Also stores a date for the offer, so calling it has an effect even when it answers no.
    bool Triggers(const BoostSpecialOffer& offer);
    void SpawnOfferGoblin(BoostSpecialOffer& offer, Vec3 position);
    void ReturnGoblin(BoostGoblinController& moth, SceneObject* visual, BoostSpecialOffer& offer);

    Ref<ObjectPoolerDictionary> _pools;
    // In step with _boost_goblin_controllers only until a tap, which takes the moth out there and
    // leaves the offer here.
    std::vector<BoostSpecialOffer*> _current_offers;
    std::vector<Ref<BoostGoblinController>> _boost_goblin_controllers;  // that wait for a tap
    DateTime _last_special_offer_made;
};
