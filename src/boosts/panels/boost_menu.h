// The menu in which boosts are bought, and the rings that show them run down.
#pragma once

#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/core/payload.h"
#include "engine/scene/routine.h"

class Boost;
class CanvasGroupController;
class Currency;
class GameEventString;
class ObjectPoolerUI;
class SharedBoosts;
class Template;

class BoostPanel : public Component {};

// One boost in the menu. It is also what ends the boost, so it sleeps only while the boost can neither run nor be had.
class BoostSection : public Component {
public:
    Ref<Button> _button;
    Ref<Label> _title, _description, _timer_text, _boost_button_increment_text, _boost_button_cost_text;
    Ref<Image> _timer_fill_image, _button_currency_icon, _icon;
    GameEventString* _boost_interaction = nullptr;
    NEEDS(_button, _title, _description, _timer_text, _boost_button_increment_text, _boost_button_cost_text,
          _timer_fill_image, _button_currency_icon, _icon, _boost_interaction);

    void Setup(::Boost* boost);
    // Buys it.
    void Boost();

    // While the menu is open.
    void StartPeriodicUpdates();
    void KillPeriodicUpdates();
    void UpdateTimer();
    void UpdateButtonInteractability(double value = 0);

    void StartBoostShutOffTimer();
    void TurnOffBoost();
    // Drops the purchases that have run out, so that the next one is in force.
    void CheckBoostMultipliers();

protected:
    void Destroyed() override;

private:
    void WakeIfNeeded();
    void UpdateUI();
    Routine UpdateUntilInactive();

    ::Boost* _boost = nullptr;
    double _rests_until = 0;  // the button, after a purchase
    Routine _timer_updater, _shut_off_timer, _shut_off, _queue_upkeep;
};

class BoostMenuPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Currency* _rewarded_currency = nullptr;  // for an ad
    const Template* _boost_section_template = nullptr;
    Ref<SceneObject> _boost_section_parent;
    SharedBoosts* _valid_boosts = nullptr;
    GameEventString* _boost_interaction = nullptr;
    NEEDS(_canvas_group_controller, _rewarded_currency, _boost_section_template, _boost_section_parent, _valid_boosts,
          _boost_interaction);

    // These only keep the sections up to date: the menu comes and goes with its controller.
    void Show() { SetActive(true); }
    void SetActive(bool status);

    void GrantRewardForWatchingAd(const Payload& data);
    void GrantRewardedCurrency(double currency_to_add);

protected:
    void Started() override;
    void Destroyed() override;

private:
    Ref<ObjectPoolerUI> _boost_section_pooler;
    std::vector<Ref<BoostSection>> _boost_sections;
};

// Shows while its boost runs, with at most one purchase's worth of time.
class BoostSectionMini : public Component {
public:
    Boost* boost = nullptr;  // without one it never shows
    Ref<Image> _timer_fill_image, _timer_background_image;
    Ref<CanvasGroupController> _canvas_group_controller;
    float _max_fill_amount = 0.25f;
    float _background_alpha = 0.3f;
    NEEDS(_timer_fill_image, _timer_background_image, _canvas_group_controller);

    void Setup();
    void UpdateFillAmount();
    void StartPeriodicUpdates();
    void KillPeriodicUpdates() { _timer_updater.Stop(); }
    void TurnOffBoost();
    void HandleBoostPurchased();
    void HandleBoostStatusChanged(Boost*) { UpdateFillAmount(); }

protected:
    void Destroyed() override;

private:
    Routine _timer_updater;
};

// The rings of the running boosts lie around one another, the first one inside.
class BoostStatusBar : public Component {
public:
    std::vector<Ref<BoostSectionMini>> _boost_sections;
    Ref<Label> _factor_text;  // of the innermost
    Ref<CanvasGroupController> _factor_panel;
    float _ring_width = 9;
    NEEDS(_factor_text, _factor_panel);

protected:
    void Started() override;

private:
    void Arrange();
};
