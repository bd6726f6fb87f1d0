/*
 * Handles the panel of a house and the list that moves workers into it. The assign button raises
 * an event with the open house; HouseNPCAssignPanel keeps that house, then lets the base class
 * build a row for each worker who isn't lost. A tap in a row moves the worker and rewrites that
 * row and the title, without building the list again.
 */
#include "buildings/panels/house_panels.h"

#include "framework/object_pools.h"
#include "texts/buildings.h"
#include "ui/panels/panels.h"
#include "workers/npc_controllers.h"
#include "workers/panels/npc_lists.h"

void HouseManagementPanel::Started() {
    BuildingManagementPanel::Started();
    _assign_button->on_click.Add(this, &HouseManagementPanel::ShowBaseNPCAssignPanel);
}

void HouseManagementPanel::SetupButtons() {
    BuildingTypeHouse& type = *building().building_type_house;
    // The last argument is false: a house's own upgrades are not capped by a house.
    SetupUpgradeButton(type, type.GetSubIdleAttributes(), type.combined_idle_attribute->combine_costs, false);
}

void HouseManagementPanel::ShowBaseNPCAssignPanel() {
    _show_house_npc_assign_panel->Raise(name(), &building());
}

void HouseManagementPanel::RefreshStats() {
    _npc_all_cheer->Raise(name());
}

// --- Who lives where

void NPCAssignPanel::SetActive(const Payload&) {
    UpdateNPCList();
    _canvas_group_controller->SetActive(true);
    UpdateTitleText();
}

void NPCAssignPanel::UpdateNPCList() {
    _object_pooler_ui->ReturnAll();
    for (NPCController* character : active_npc_controllers->value) {
        // The cast gives null for characters who aren't workers, and that is checked before
        // is_lost is called.
        auto* worker = dynamic_cast<NPCWorkerController*>(character);
        if (!worker || worker->is_lost())
            continue;
        SceneObject& row = *_object_pooler_ui->Get();
        row.MoveToEnd();
        UpdateNPCAssignPanel(*worker, row);
        row.SetActive(true);
    }
}

void HouseNPCAssignPanel::SetActive(const Payload& my_object) {
    if (auto* house = my_object.As<HouseBuildingController>()) {
        // The house has to be stored first, because the base class goes on to fill rows and title,
        // and both read it. Any other payload leaves the panel as it was.
        _curr_house_controller = house;
        NPCAssignPanel::SetActive(my_object);
    }
}

void HouseNPCAssignPanel::UpdateNPCAssignPanel(NPCWorkerController& worker, SceneObject& row) {
    // It is null for a worker without a house, whose row then shows an empty name.
    const Ref<HouseBuildingController> his_house = worker.house_controller;
    Log::Message(
        Format("{0} Comparing {1} to {2}", name(), his_house ? his_house->name() : "", _curr_house_controller->name()),
        this);
    auto& panel = *row.Get<NPCAssignRow>();
    const char* blue = _darkmode_enabled->Value() ? "#B4CFFF" : "#1F4AA8";
    // Someone who lives here already gets a row with an empty callback and "--", so there is
    // nothing to assign; the others get a button that moves them here.
    if (his_house == _curr_house_controller)
        panel.Setup(worker, Format("<color={0}>{1}</color>", blue, td_this_base->text), {}, "--");
    else
        panel.Setup(worker, his_house ? his_house->building_type->translated_name() : "",
                    {&worker, [this, &worker, &row] { AssignNPCToBase(worker, row); }}, td_assign->text);
}

void HouseNPCAssignPanel::AssignNPCToBase(NPCWorkerController& worker, SceneObject& row) {
    worker.UpdateHouse(_curr_house_controller);
    // Each row depends on its own worker's house alone, so the other rows can stay. The title
    // shows a count of residents and has to be written again.
    UpdateNPCAssignPanel(worker, row);
    UpdateTitleText();
}

void HouseNPCAssignPanel::UpdateTitleText() {
    // The translated title receives the house's name as {0} and the count as {1}.
    _title_text->SetText(Format(td_assign_title->text, _curr_house_controller->building_type->translated_name(),
                                _curr_house_controller->num_found_npcs()));
}
