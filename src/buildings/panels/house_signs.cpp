/*
 * Runs the signs over a house. A worker who is registered gets a pooled row that listens to his
 * stamina and redraws its bar at each change; unregistering stops the listening and gives the row
 * back. The unlock button shows until the house is revealed, and its tap reports the purchase,
 * unlocks the house and checks again.
 */
#include "buildings/panels/house_signs.h"

#include "buildings/house.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "ui/panels/panels.h"
#include "ui/widgets/fill_bars.h"
#include "workers/npc_controllers.h"
#include "workers/stats.h"

void HouseRestingNPCPanel::Show(NPCWorkerController& controller) {
    // The listener has to leave the previous worker before _controller is replaced, since it is
    // found through that field.
    UnregisterListener();
    _image->SetSprite(controller.icon());
    _controller = controller;
    UpdateValues();
    controller.stats_controller->stamina->on_has_changed.Add(this, &HouseRestingNPCPanel::UpdateValues);
}

void HouseRestingNPCPanel::UpdateValues() {
    const Stat& stamina = *_controller->stats_controller->stamina;
    _sliced_fill_image->Setup(stamina.current_value(), stamina.default_value(), 0);
}

void HouseRestingNPCPanel::UnregisterListener() {
    if (_controller)
        _controller->stats_controller->stamina->on_has_changed.Remove(this, &HouseRestingNPCPanel::UpdateValues);
}

void HouseRestingNPCPanel::Hide() {
    UnregisterListener();
    _controller = nullptr;
}

void HouseRestingPanel::RegisterWorker(NPCWorkerController& controller) {
    auto* row = _object_pooler_ui->Get<HouseRestingNPCPanel>();
    _npc_panels[controller] = row;
    row->Show(controller);
    row->object().SetActive(true);
}

void HouseRestingPanel::UnRegisterWorker(NPCWorkerController& controller) {
    // Extracting removes the entry and hands it over in one step, so a worker who isn't
    // registered, or is unregistered twice, changes nothing.
    if (auto entry = _npc_panels.extract(controller)) {
        // The row must stop listening before it goes back to the pool, or this worker's stamina
        // would keep redrawing it.
        entry.mapped()->Hide();
        _object_pooler_ui->Return(&entry.mapped()->object());
    }
}

void HouseControllerUI::Setup(HouseBuildingController& house_controller) {
    _house_controller = house_controller;
    SetUnlockButtonStatus();
}

void HouseControllerUI::SetUnlockButtonStatus() {
    // A panel that isn't awake yet is left alone, and its state has to be set by a later call.
    if (_unlock_panel->object().awake())
        _unlock_panel->SetActive(!_house_controller->revealed());
}

void HouseControllerUI::HandleUnlock() {
    _house_purchased_string->Raise(name(), _house_controller->building_type->key);
    _house_controller->Unlock(true);
    // The panel was set from the state before Unlock, so revealed is read again.
    SetUnlockButtonStatus();
}
