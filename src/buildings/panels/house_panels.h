// A house's panel, and the list in which workers are moved into it.
#pragma once

#include "buildings/house.h"
#include "buildings/panels/management_panels.h"

class NPCControllers;
class SharedBool;

class HouseManagementPanel : public BuildingManagementPanelOf<HouseBuildingController> {
public:
    Ref<Button> _assign_button;
    GameEvent* _npc_all_cheer = nullptr;
    GameEvent* _house_management_panel_shown = nullptr;
    // Carries the open house, the one kind of payload that HouseNPCAssignPanel::SetActive accepts.
    GameEventData* _show_house_npc_assign_panel = nullptr;
    // The base Hide copes with a missing _combined_idle_button, but SetupButtons uses it
    // unchecked, so it is required here.
    NEEDS(_assign_button, _combined_idle_button, _npc_all_cheer, _house_management_panel_shown,
          _show_house_npc_assign_panel);

    void ShowBaseNPCAssignPanel();
    void LevelUp() override { building().LevelUp(); }
    // Only raises _npc_all_cheer; nothing in the panel itself is redrawn.
    void RefreshStats();

private:
    void Started() override;
    void SetupButtons() override;
    GameEvent* shown_event() const override { return _house_management_panel_shown; }
};

// A row for each worker. Whoever is still lost, and the shopkeeper, can't be assigned to anything.
class NPCAssignPanel : public Component {
public:
    Ref<Label> _title_text;
    Ref<ObjectPoolerUI> _object_pooler_ui;  // of rows
    Ref<CanvasGroupController> _canvas_group_controller;
    NPCControllers* active_npc_controllers = nullptr;
    NEEDS(_title_text, _object_pooler_ui, _canvas_group_controller, active_npc_controllers);

    // Fills the list before it becomes visible. The payload is not read here, so an override that
    // needs it must store it before calling this.
    virtual void SetActive(const Payload& my_object);
    void UpdateNPCList();

protected:
    // Also runs for a row that is already filled, so an implementation has to set everything the
    // row shows.
    virtual void UpdateNPCAssignPanel(NPCWorkerController& worker, SceneObject& row) = 0;
    virtual void UpdateTitleText() = 0;
};

class HouseNPCAssignPanel : public NPCAssignPanel {
public:
    SharedBool* _darkmode_enabled = nullptr;
    NEEDS(_darkmode_enabled);

    void SetActive(const Payload& my_object) override;  // a house
    // The row must be the one that shows this worker, as it is rewritten after the move.
    void AssignNPCToBase(NPCWorkerController& worker, SceneObject& row);

private:
    void UpdateNPCAssignPanel(NPCWorkerController& worker, SceneObject& row) override;
    void UpdateTitleText() override;

    // Stays set after the panel closes, until another house is passed in; rows and title use it
    // without a null check.
    Ref<HouseBuildingController> _curr_house_controller;
};
