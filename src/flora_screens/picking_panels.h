// While the player picks plants in the garden: what he has picked, what can come of it, and what is still asked for.
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/core/payload.h"
#include "engine/scene/routine.h"

class CanvasGroupController;
class FloraConsumptionManager;
class FloraData;
class FloraEntry;
class FloraSelector;
class GameEvent;
class ImageTextPairing;
class MergeManager;
class MergeRecipe;
class ObjectPoolerUI;

// A picked plant, or all picked ones of a kind.
class FloraSelectionSlot : public Component {
public:
    Ref<Image> _icon, _remove_icon;
    Ref<SceneObject> _count_info_section;
    Ref<Label> _count_text;
    Ref<Button> _button;
    Ref<CanvasGroupController> _canvas_group_controller;
    bool _hide_if_empty = false;
    NEEDS(_icon, _remove_icon, _count_info_section, _count_text, _button, _canvas_group_controller);

    void SetFlora(FloraData* flora_data, const Callback<>& on_click, int count, int max_count);
    void SetAsEmpty();
    void SetInteractable(bool status);

protected:
    void Created() override { _x_color = _remove_icon->color(); }

private:
    Color _x_color;
    FloraData* _flora_data = nullptr;
};

// However it is closed, the picking ends with it.
class FloraSelectionPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    GameEvent* _flora_selection_panel_closed = nullptr;
    Ref<ObjectPoolerUI> _flora_selection_slot_pooler;
    int _flora_selection_slot_count = 3;
    Ref<SceneObject> _selection_panel_text;  // while nothing is picked
    Ref<Label> _explanation_text;
    Ref<Image> _outcome_image;
    const Sprite* _no_recipe_met_sprite = nullptr;
    Ref<Button> _cancel_button, _finalize_selection_button, _auto_select_button;
    const Sprite* _default_merge_button_sprite = nullptr;  // while it can't be used
    const Sprite* _merge_valid_merge_button_sprite = nullptr;
    Ref<Image> _coin_image;
    Ref<Label> _cost_text;
    Color _default_text_color{0, 0, 0, 1}, _insufficient_cost_color{1, 0, 0, 1};
    Ref<Image> _auto_select_button_image;
    Ref<Label> _auto_select_button_text;
    const Sprite* _auto_select_button_deselect_sprite = nullptr;
    std::string _auto_select_text = "Auto-Select", _deselect_all_text = "Deselect All";
    NEEDS(_canvas_group_controller, _flora_selection_slot_pooler, _explanation_text, _outcome_image, _cancel_button,
          _finalize_selection_button, _auto_select_button, _coin_image, _cost_text, _auto_select_button_image,
          _auto_select_button_text);

    // What is no selector is ignored.
    void Show(const Payload& flora_selector);
    void Hide();
    void CancelMerge();

    void SetupSelectionSlots();
    void UpdateContents();
    void UpdateButtonStatus();
    void UpdateButtons();

protected:
    void Started() override;

private:
    void UpdateSlots();
    void UpdateCost();
    Routine FollowFunds();
    void Finish();
    void HandleHiding();

    Ref<FloraSelector> _flora_selector;
    std::vector<Ref<FloraSelectionSlot>> _flora_selection_slots;
    const Sprite* _auto_select_button_default_sprite = nullptr;
    Routine _button_status_routine;
};

// The recipes that are in play, tinted by what is picked and what the garden has.
class MergeRecipeDisplayPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<ObjectPoolerUI> _flora_entry_object_pooler;
    int _max_entries = 10;
    Ref<SceneObject> _no_valid_recipes_text;  // has a label
    Ref<SceneObject> _too_many_recipes_text;
    std::string _no_recipes_message = "No Valid Recipes";
    std::string _undiscovered_message = "Recipes not discovered\nDiscover in Greenhouse";
    Color _success_background_recipe_selected, _failure_background_recipe_selected;
    Color _success_highlight_recipe_possible, _failure_highlight_recipe_possible;
    Color _success_background_ingredient_selected, _failure_background_ingredient_selected;
    Color _success_highlight_ingredient_possible, _failure_highlight_ingredient_possible;
    NEEDS(_canvas_group_controller, _flora_entry_object_pooler, _no_valid_recipes_text, _too_many_recipes_text);

    // What is no MergeManager is ignored, and so is one that has just been cancelled: nothing would hide it again.
    void ShowPanel(const Payload& merge_manager);
    void UpdatePanel();
    // The garden's plants have changed.
    void Refresh();
    void SetActive(bool active);

protected:
    void Started() override;

private:
    void AddEntry(MergeRecipe* recipe);

    Ref<MergeManager> _merge_manager;
    std::vector<Ref<FloraEntry>> _flora_entries;
};

// "1/2" for each kind that is asked for. It comes and goes with the selection's panel.
class FloraConsumptionRequirementsDisplayPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller, _selection_panel_canvas_group;
    Ref<ObjectPoolerUI> _text_image_pooler;
    NEEDS(_canvas_group_controller, _selection_panel_canvas_group, _text_image_pooler);

    void Show(const Payload& flora_consumption_manager);
    void UpdateContents();
    void SetActive(bool status);

protected:
    void Enabled() override;
    void Disabled() override;

private:
    Ref<FloraConsumptionManager> _flora_consumption_manager;
    std::vector<Ref<ImageTextPairing>> _flora_required_displays;
};
