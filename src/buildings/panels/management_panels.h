// The panel that a tap on a building opens: it names and outlines the building, sells its next level and offers to
// move it.
#pragma once

#include "buildings/buildable_object.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class BuildingGameEventDataButton;
class CanvasGroupController;
class CombinedIdleButton;
class ObjectPoolerUI;

// What all of them do.
class BuildingManagementPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Image> _icon;
    Ref<Label> _title_text, _subtitle_text;
    Ref<Button> _move_button;
    Ref<BuildingGameEventDataButton> _building_info_button;
    Ref<CombinedIdleButton> _combined_idle_button;  // none where there are no levels
    GameEventData* _move_building = nullptr;
    NEEDS(_canvas_group_controller, _icon, _title_text, _subtitle_text, _move_button, _building_info_button,
          _move_building);

    // Takes a building of the panel's kind. The one that it shows already closes it.
    virtual void Show(const Payload& my_object);
    virtual void Move();
    // As soon as the panel begins to fade.
    virtual void Hide();
    // After a level has been bought.
    virtual void LevelUp() {}

protected:
    void Started() override;
    void Open(BuildableObject& building);

    virtual bool Fits(const Payload& my_object) const = 0;
    virtual void ShowOutline(bool active) { _building->ShowHighlight(active); }
    virtual void UpdateContent();
    virtual void SetupButtons() {}
    virtual GameEvent* shown_event() const = 0;  // may be none

    void SetupUpgradeButton(BuildingTypeUpgradeable& type, const std::vector<IdleAttribute*>& sub_attributes,
                            bool combine_costs, bool is_capped_by_house);

    Ref<BuildableObject> _building;  // none while it is hidden
};

template <class Building>
class BuildingManagementPanelOf : public BuildingManagementPanel {
protected:
    Building& building() const { return static_cast<Building&>(*_building); }
    bool Fits(const Payload& my_object) const override { return my_object.As<Building>(); }
};

class DecorationManagementPanel : public BuildingManagementPanelOf<DecorationController> {
public:
    Ref<Button> _remove_button;
    GameEvent* _decoration_management_panel_shown = nullptr;
    GameEventData* _remove_building = nullptr;
    NEEDS(_remove_button, _decoration_management_panel_shown, _remove_building);

    void Remove();

private:
    void Started() override;
    GameEvent* shown_event() const override { return _decoration_management_panel_shown; }
};

// For any kind with levels, and with the buttons that the kind brings.
class UpgradeableBuildingManagementPanel : public BuildingManagementPanelOf<UpgradeableBuildingController> {
public:
    Ref<ObjectPoolerUI> _object_pooler_ui;  // of ButtonDetailsButton
    NEEDS(_object_pooler_ui, _combined_idle_button);

    BuildingTypeUpgradeable* type() const { return building().building_type_upgradeable; }
    void LevelUp() override { building().LevelUp(); }

private:
    void SetupButtons() override;
    GameEvent* shown_event() const override { return type()->management_panel_shown; }
};

// For a moon dial whose levels are not for sale.
// In no scene: the game uses UpgradeableBuildingManagementPanel.
class IdleProgressionManagementPanel : public BuildingManagementPanelOf<IdleProgressionBuildingController> {
public:
    GameEvent* _idle_income_management_panel_shown = nullptr;
    NEEDS(_idle_income_management_panel_shown);

    void LevelUp() override { building().LevelUp(); }

private:
    GameEvent* shown_event() const override { return _idle_income_management_panel_shown; }
};
