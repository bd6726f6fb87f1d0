// The screens of a New Dawn: what it would pay and why, the last question before it, and what its gems buy.
#pragma once

#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class CanvasGroupController;
class Currency;
class FloraDatas;
class FloraRanks;
class GameEvent;
class GameEventString;
class GridContentResizer;
class IdleAttribute;
class IdleButton;
class ObjectPoolerUI;
class PrestigeSettings;
class SharedBool;
class Template;
class TranslationData;

class PrestigeMenuPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    // Shared data and events are raw pointers that start null, while things in the scene are held
    // by Ref.
    PrestigeSettings* _prestige_boost_settings = nullptr;
    Ref<Label> _current_gems_text, _gems_to_earn_text, _new_tot_gems_text, _prestige_minimum_text, _button_get_text;
    Ref<Label> _title_text;
    Ref<Button> _prestige_button;
    // The only link to the confirm panel: neither class holds a pointer to the other, so the
    // question can change without touching this screen.
    GameEvent* _show_prestige_confirm_panel = nullptr;
    Currency* _prestige_gems = nullptr;
    Ref<SceneObject> _locked_overlay;
    TranslationData* _td_menu_title_prestige = nullptr;
    // Fields that the panel's code may count on. One that may stay empty is left out and tested
    // before use, as TalentSlotPanel does with _level_text.
    NEEDS(_canvas_group_controller, _prestige_boost_settings, _current_gems_text, _gems_to_earn_text,
          _new_tot_gems_text, _prestige_minimum_text, _button_get_text, _title_text, _prestige_button,
          _show_prestige_confirm_panel, _prestige_gems, _locked_overlay, _td_menu_title_prestige);

    void UpdatePanel();
    void UpdateText();
    void UpdatePrestigeStatus();
    void DoPrestige();  // asks first

protected:
    void Created() override;
    void Destroyed() override;

private:
    void UpdateGems();
};

// Offers two answers, a plain one and a boosted one that costs _boost_gems. The multiplier is a
// parameter only of PrestigeWithMulti, so both buttons can have handlers without arguments.
class PrestigeConfirmPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Label> _gems_text, _boost_gem_cost_text, _get_bonus_number;
    Ref<Button> _confirm, _confirm_boosted;
    // Unlike a plain GameEvent, this one takes a string along with the sender's name when it is
    // raised.
    GameEventString* _boost_interaction = nullptr;
    GameEvent* _out_of_premium_gems = nullptr;
    PrestigeSettings* _settings = nullptr;
    Currency* _boost_gems = nullptr;
    // Held by pointer because the flag is shared: other code can change it while this panel is
    // open, so its value has to be read at the moment of the click, not remembered from Show. The
    // same goes for _save_has_failed.
    SharedBool* _prestige_in_progress = nullptr;
    GameEvent* _request_cloud_save = nullptr;
    SharedBool* _save_has_failed = nullptr;
    NEEDS(_canvas_group_controller, _gems_text, _boost_gem_cost_text, _get_bonus_number, _confirm, _confirm_boosted,
          _boost_interaction, _out_of_premium_gems, _settings, _boost_gems, _prestige_in_progress, _request_cloud_save,
          _save_has_failed);

    void Show();  // only fills it in
    // Turns off the whole object, not just the canvas group as SkinInfoPanel::Hide does. Since
    // Show only fills the panel in, something else has to activate the object before it is seen
    // again.
    void Hide() { object().SetActive(false); }

    // Nothing is paid, and nothing begins, during a prestige or while the game can't be saved.
    void Confirm();
    void TryBoosted();
    void PrestigeWithMulti(float mult);

protected:
    void Started() override;
    void Destroyed() override;

private:
    bool GetReady();
};

// A row for each rank that pays something.
class PrestigeTokenInfoPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    PrestigeSettings* _prestige_boost_settings = nullptr;
    TranslationData* _td_presige_currency = nullptr;
    TranslationData* _td_discovered = nullptr;
    FloraRanks* _flora_ranks = nullptr;
    FloraDatas* _valid_flora = nullptr;
    Ref<ObjectPoolerUI> _object_pooler_ui;  // of ImageTextPanels
    Ref<GridContentResizer> _content_resizer;
    NEEDS(_canvas_group_controller, _prestige_boost_settings, _td_presige_currency, _td_discovered, _flora_ranks,
          _valid_flora, _object_pooler_ui, _content_resizer);

    void UpdateContents();

protected:
    void Started() override;
    void Destroyed() override;
};

// The upgrades.
class PrestigeDetailsPanel : public Component {
public:
    static constexpr float kRowHeight = 165;

    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Label> _display_name, _description;
    Ref<Button> _close;
    // Not in NEEDS, so it may be empty; code that walks it has to cope with no upgrades at all.
    std::vector<IdleAttribute*> _idle_attributes;
    // Const, because the model is only there to be copied for the rows; changes belong on the
    // buttons in _idle_buttons.
    const Template* _idle_button = nullptr;
    Ref<Rectangle> _idle_button_parent;  // hangs by its middle from the upper edge of its place
    GameEvent* _update_towers = nullptr;
    Currency* _gems_currency = nullptr;
    NEEDS(_canvas_group_controller, _display_name, _description, _close, _idle_button, _idle_button_parent,
          _update_towers, _gems_currency);

    void Show();
    void Hide();
    void UpdateContents();
    void ActionOnUpgrade();

protected:
    void Started() override;

private:
    void AddRows();

    std::vector<Ref<IdleButton>> _idle_buttons;
};
