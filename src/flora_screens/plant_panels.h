// What comes up when the player taps a plant: one that he has planted, or one that grows wild.
#pragma once

#include <vector>

#include "engine/core/payload.h"
#include "flora_screens/badges.h"

class CanvasGroupController;
class Currency;
class FillBar;
class FloraController;
class FloraConvertToItemConfirmationPanel;
class GameEvent;
class LineRendererHighlightManager;
class SharedFloraControllers;
class SharedInventorySpace;

// It holds one plant, outlined in the garden, until it hides or the plant goes.
class TappedFloraPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    Ref<Image> _icon_ground;  // takes the colour of its line
    Ref<Image> _seed_image, _currency_icon;
    Ref<Label> _production_description, _production_range_text, _production_frequency_text;
    Ref<SceneObject> _action_pending_section;
    Ref<Label> _action_pending_text;
    NEEDS(_canvas_group_controller, _line_renderer_highlight_manager, _production_description, _production_range_text,
          _production_frequency_text, _action_pending_section, _action_pending_text);

    void ClosePanel();
    // Before the panel hides.
    virtual void Hide() { Release(); }
    virtual void UpdateContents() = 0;

protected:
    void Started() override;

    // False when there is nothing new to show: what is no plant or is leaving is ignored, and the plant that it holds
    // already closes it.
    bool Hold(const Payload& tapped);
    void Open();
    void ShowPending(bool pending, const TranslationData* what);

    Ref<FloraController> _flora_controller;

private:
    void Release();
    void Outline(bool on);
};

class FloraManagementPanel : public TappedFloraPanel {
public:
    Ref<Image> _image;
    Ref<Label> _name, _rank, _description, _flora_prestige_bonus;
    Ref<FillBar> _merge_fill, _maturity_fill, _energy_fill;
    Ref<Label> _maturity_text, _energy_text;
    Ref<FloraMaturityBadge> _maturity_badge;                              // its own
    Ref<FloraMaturityBadge> _matured_flora_badge, _juvenile_flora_badge;  // all of its kind
    Ref<FloraLineBadge> _flora_line_badge;
    Ref<Button> _merge_button, _move_button, _trash_button, _flora_icon_button, _journal_button;
    Ref<SceneObject> _merge_unavailable_warning;
    Ref<FloraConvertToItemConfirmationPanel> _flora_convert_to_item_confirmation_panel;
    SharedFloraControllers* _active_flora_controllers = nullptr;
    SharedInventorySpace* _shared_is_player = nullptr;
    GameEventData* _add_flora_to_merge_selection = nullptr;
    GameEventData* _move_flora = nullptr;
    GameEventData* _open_flora_journal_to_entry = nullptr;
    TranslationData* _td_merging = nullptr;  // its other texts run the same way
    NEEDS(_image, _name, _rank, _description, _merge_fill, _maturity_fill, _energy_fill, _maturity_text, _energy_text,
          _maturity_badge, _flora_line_badge, _merge_button, _move_button, _trash_button, _flora_icon_button,
          _journal_button, _flora_convert_to_item_confirmation_panel, _active_flora_controllers, _shared_is_player,
          _add_flora_to_merge_selection, _move_flora, _open_flora_journal_to_entry, _td_merging);

    void Show(const Payload& my_object);
    void Hide() override;
    void UpdateContentsPersistent();
    // What changes while the player looks.
    void UpdateContents() override;
    void UpdateMaturityBadges();

    void HandleMerge() { HandOver(*_add_flora_to_merge_selection); }
    void MoveFlora() { HandOver(*_move_flora); }
    void OpenFloraJournalEntryToThisFlora();
    // The last plant of the garden stays.
    void ShowTrashConfirmationPanel();
    // Into the bag, if there is room.
    void HandleConvertToItem();

protected:
    void Started() override;

private:
    void ShowMaturity(bool animate);
    void ShowEnergy(bool animate);
    void HandOver(GameEventData& channel);
};

// Asks before a plant is dug up.
class FloraConvertToItemConfirmationPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Button> _confirm, _cancel;
    Ref<FloraManagementPanel> _flora_management_panel;
    NEEDS(_canvas_group_controller, _confirm, _cancel, _flora_management_panel);

    void SetActive(bool active);
    void Confirm();
    void Cancel() { SetActive(false); }

protected:
    void Started() override;
};

// There while a plant is being moved, to leave it where it is.
class FloraMovePanel : public Component {
public:
    Ref<Button> _button;
    Ref<CanvasGroupController> _canvas_group_controller;
    GameEvent* _cancel_flora_move = nullptr;
    NEEDS(_button, _canvas_group_controller, _cancel_flora_move);

    void SetActive(bool active);
    void OnClick();

protected:
    void Created() override;
};

// One thing can be done with a wild plant: to discover it, to harvest a known one, or to have a weed pulled.
class WildFloraInteractionPanel : public TappedFloraPanel {
public:
    Ref<Image> _icon;
    Ref<Label> _name_text, _description_text;
    Ref<SceneObject> _seed_panel, _flora_data_section, _flora_recipe_section;
    Ref<SceneObject> _unknown_hint;  // what all the question marks mean
    std::vector<Ref<Image>> _recipe_icons;
    Ref<Button> _button;
    Ref<Label> _button_text, _button_cost_text;
    Ref<Image> _button_currency_icon;
    Ref<CanvasGroupController> _button_cost_section;
    Currency* _lumens = nullptr;
    GameEvent* _wild_flora_interaction_panel_closed = nullptr;
    TranslationData* _td_discover = nullptr;  // its other texts run the same way
    TranslationData* _td_discovered = nullptr;
    TranslationData* _td_remove_weed = nullptr;
    TranslationData* _td_harvest_lumen = nullptr;
    TranslationData* _td_queued = nullptr;
    TranslationData* _td_weed = nullptr;
    TranslationData* _td_wild = nullptr;
    NEEDS(_icon, _name_text, _description_text, _button, _button_text, _button_cost_text, _button_cost_section, _lumens,
          _wild_flora_interaction_panel_closed, _td_discover, _td_discovered, _td_remove_weed, _td_harvest_lumen,
          _td_queued, _td_weed, _td_wild);

    void ShowPanel(const Payload& wild_flora_controller_object);
    void Hide() override;
    void UpdateContents() override;
    void UpdateDynamicContents();
    // Leaves it to a worker. A weed is paid for first, and the next one costs more.
    void Interact();

protected:
    void Started() override;
};
