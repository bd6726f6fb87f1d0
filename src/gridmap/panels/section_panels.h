// Where the player buys the next section, and the list of them all.
#pragma once

#include <vector>

#include "engine/scene/routine.h"
#include "gridmap/section_sign.h"

class Button;
class CanvasGroupController;
class ExecutionState;
class Image;
class Label;
class ObjectPoolerUI;
class Rectangle;
class TranslationData;

// A button with a section's price on it.
class SectionPriceButton : public Component {
public:
    Ref<Button> _button;
    Ref<Label> _cost_text;
    Ref<Image> _cost_image;
    Ref<SceneObject> _cost_section;  // hidden for a section that is free
    Ref<CanvasGroupController> _canvas_group_controller;
    NEEDS(_button, _cost_text, _cost_image, _cost_section, _canvas_group_controller);

protected:
    void ShowPrice(const GridSection& section);
};

// Asks whether he wants to buy what the sign offers. What is free is his at once.
class GridSectionUnlockPanel : public SectionPriceButton {
public:
    GameEventData* _finalize_unlock_grid_section = nullptr;
    Ref<Label> _name, _description;  // may be none
    NEEDS(_finalize_unlock_grid_section);

    // The same sign again closes it.
    void ShowPanel(GridSectionForSaleSection& for_sale_section);
    void UnlockCurrentSection();
    void UnlockSection(GridSection& section);
    void UpdateButtonContents();
    void ClearSection();

protected:
    void Started() override;

private:
    GridSection* _current_section = nullptr;
};

// In place of the sign: a button that stands on its cell, and takes the payment itself.
// In no scene: the game uses GridSectionForSaleSection and GridSectionUnlockPanel.
class GridSectionUnlockButton : public SectionPriceButton {
public:
    GridSections* _grid_sections = nullptr;
    GameEventData* _unlock_grid_section = nullptr;
    SharedFloraControllers* _active_shared_flora_controllers = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    NEEDS(_grid_sections, _unlock_grid_section, _active_shared_flora_controllers, _tile_grid_manager);

    void UpdateButton();
    void UpdateButtonContents() { ShowPrice(*_current_section); }
    void DetermineButtonVisibility();
    void UnlockSection(GridSection& section);

protected:
    void Started() override;
    void Disabled() override;

private:
    void UpdateButtonPosition(const GridSection& section);
    void AnimateIn();
    void AnimateOut();
    Sequence Swell(Vec3 size, Vec3 end);

    Tween _animation;
    bool _visible = false;
    bool _unlocked_section_via_button = false;  // its own purchase is being shown
    GridSection* _current_section = nullptr;
    SectionOfferListener _offer;
};

// --- The list

class GridSectionEntry : public Component {
public:
    Ref<Label> _name, _description, _unlock_cost, _locked_overlay_text;
    Ref<Image> _currency_icon;
    Ref<Image> _icon;                                       // may be none
    Ref<SceneObject> _discovered_section;                   // it is open
    Ref<SceneObject> _unlock_button_section;                // it is not
    Ref<SceneObject> _locked_section;                       // and not for sale either
    Ref<SceneObject> _button_section, _flora_info_section;  // it is for sale
    Ref<Button> _unlock_button;
    float _locked_height = 100, _unlocked_height = 200;  // the second for the one that is next
    Ref<Rectangle> _rect_transform;
    TranslationData* _td_grid_section_plant_more = nullptr;  // tells in which direction texts run
    NEEDS(_name, _description, _unlock_cost, _locked_overlay_text, _currency_icon, _discovered_section,
          _unlock_button_section, _locked_section, _button_section, _flora_info_section, _unlock_button,
          _rect_transform, _td_grid_section_plant_more);

    GridSection& section() const { return *_section; }
    void Setup(GridSection& section, Callback<GridSection&> on_unlock);
    void SetUnlockable(bool status) { _unlockable = status; }
    // Whether the list is shown.
    void SetActive(bool active);
    void UpdateContents();
    void UpdateButtonStatus();
    void Unlock() { _on_unlock(*_section); }

private:
    GridSection* _section = nullptr;
    bool _unlockable = false;
    Callback<GridSection&> _on_unlock;
};

// It takes no payment: whoever hears its request must.
class GridSectionsPanel : public Component {
public:
    const Template* _grid_section_entry_model = nullptr;
    Ref<Rectangle> _entry_holder;
    Color _color;                         // of the bar in the panel
    Color _active_color, _loading_color;  // of the one in the menu: he can pay; not yet
    Ref<Image> _currency_icon, _fill_image, _menu_sliced_fill_image;
    Ref<Label> _next_unlock_progress;
    std::vector<Ref<SceneObject>> _progress;  // all that goes when no section is left
    Ref<CanvasGroupController> _canvas_group_controller;
    GridSections* _grid_sections = nullptr;
    GameEventData* _unlock_grid_section = nullptr;
    GameEventData* _show_notification = nullptr;
    TranslationData* _td_discovered = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_grid_section_entry_model, _entry_holder, _currency_icon, _fill_image, _menu_sliced_fill_image,
          _next_unlock_progress, _canvas_group_controller, _grid_sections, _unlock_grid_section, _show_notification,
          _td_discovered, _execution_state);

    void Setup();
    void SetActive(bool active);
    void DetermineUnlockableEntry();
    void UpdateProgressBar();
    void UpdateProgressBarRepeat();
    void UnlockGridSection(GridSection& section);
    void UpdateAfterUnlock();

protected:
    void Started() override;

private:
    void ShowProgress(const GridSection& next);
    void ShowProgressInMenu(float progress);

    std::vector<Ref<GridSectionEntry>> _entries;
    Ref<GridSectionEntry> _unlockable_entry;
    GridSection* _asked_for = nullptr;  // it is news once it is open: the payment may still fail
    Tween _pulse_tween;
    bool _is_active = false;
};
