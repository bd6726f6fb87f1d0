// The build menu: tabs with a row for each building on offer. A row buys it, or takes one that was bought and never
// placed, and hands it to the builder.
#pragma once

#include "buildings/buildable_object.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"

class BuildingGameEventDataButton;
class CanvasGroupController;
class CurrencyCostPairingUI;
class ObjectPoolerUI;

// A row.
class BuildingBuildPanel : public Component {
public:
    Ref<Rectangle> _rect_transform;
    float _height = 0, _height_with_two_prices = 0;
    Ref<Image> _icon;
    Ref<Label> _name, _description, _count, _button_text, _locked_overlay_text;
    Ref<Label> _tally;  // how many stand, of a kind that can be built more than once
    Ref<SceneObject> _cost_currency_panel;
    std::vector<Ref<CurrencyCostPairingUI>> _currency_cost_pairing_uis;  // one for each price
    Ref<Button> _button;
    Ref<Button> _building_management_button;  // opens the panel of one that stands
    Ref<Image> _locked_overlay;
    Ref<SceneObject> _terms;  // texts and button, which make way for it
    Ref<Label> _locked_name;
    Ref<SceneObject> _all_built;  // in the button's place, when there is nothing left to buy or to place
    Ref<BuildingGameEventDataButton> _building_info_button;
    GameEventData* _build_building = nullptr;
    GameEventString* _building_purchased_analytics = nullptr;
    BuildableObjects* _curr_buildable_objects = nullptr;
    TranslationData* _td_build = nullptr;
    TranslationData* _td_free = nullptr;
    NEEDS(_rect_transform, _icon, _name, _description, _count, _tally, _button_text, _locked_overlay_text,
          _cost_currency_panel, _currency_cost_pairing_uis, _button, _building_management_button, _locked_overlay,
          _terms, _locked_name, _all_built, _building_info_button, _build_building, _building_purchased_analytics,
          _curr_buildable_objects, _td_build, _td_free);

    void Setup(BuildingData* building_data, Callback<> on_click);
    // While it is, it looks four times a second whether the money has come.
    void SetActive(bool active);
    void StopUpdateRoutine() { _update_routine.Stop(); }

    void Refresh() { SetupCostPairings(); }
    void SetupCostPairings();
    void UpdateCostPairings();
    void UpdateButtonStatus();
    void UpdateOverlay();

    void Build();
    void ShowManagementPanel();

private:
    void Created() override;
    Routine UpdateRoutine();

    BuildingData* _building_data = nullptr;
    Callback<> _on_click;
    bool _is_building_free = false;
    Routine _update_routine;
};

// A tab.
class BuildingContentPanel : public Component {
public:
    BuildingDatas* _building_datas = nullptr;
    Ref<ObjectPoolerUI> _object_pooler_ui;            // of rows
    Ref<ObjectPoolerUI> _object_pooler_placeholders;  // they fill a short list up
    int _minimum_buttons = 4;
    Ref<CanvasGroupController> _canvas_group_controller;
    GameEvent* _hide_builder_panel = nullptr;
    NEEDS(_building_datas, _object_pooler_ui, _object_pooler_placeholders, _canvas_group_controller,
          _hide_builder_panel);

    void Show();
    void Hide();
    // Its rows are at work only while both it and the menu show.
    void UpdateActiveState(bool menu_is_shown);
    void SetupButtons();
    void OnClick();

private:
    void Created() override;

    std::vector<Ref<BuildingBuildPanel>> _builder_buttons;
    bool _is_active = false;
    bool _is_setup = false;
    bool _menu_is_shown = false;
};

class BuilderPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    std::vector<Ref<BuildingContentPanel>> _building_content_panels;
    NEEDS(_canvas_group_controller, _building_content_panels);

    void Show() { UpdateTabs(true); }
    void Hide() { UpdateTabs(false); }
    void OnClick();  // closes the menu

private:
    void Started() override;
    void UpdateTabs(bool is_shown);
};

// Shows while something can be bought. It looks twice a minute, and whenever money is spent.
class BuilderPanelNotificationDot : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    std::vector<BuildingDatas*> _buildings;
    ExecutionState* _execution_state = nullptr;
    BuildableObjects* _curr_buildable_objects = nullptr;
    NEEDS(_canvas_group_controller, _buildings, _execution_state, _curr_buildable_objects);

    // What can be bought, or waits to be put up.
    void DetermineWhichBuildingsShouldNotify();

private:
    void Started() override;
    void StartLooking();
};
