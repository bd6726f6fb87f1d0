/*
 * Spawns an NPC at an offset from the building once its data is loaded, and passes the building's
 * moves on to the shopkeeper.
 */
#include "buildings/stump_house.h"

#include "workers/npc_controllers.h"

void StumpHouseBuildingController::Load(BuildingData* data) {
    UpgradeableBuildingController::Load(data);
    _spawn_object_npc->Spawn(object().position() + _spawn_offset, 0.1f);
    on_move.AddOnce(this, &StumpHouseBuildingController::UpdateShopkeeperPosition);
}

void StumpHouseBuildingController::RegisterShopkeeper(NPCShopkeeperController* npc_shopkeeper_controller) {
    _npc_shopkeep_controller = npc_shopkeeper_controller;
}

void StumpHouseBuildingController::UpdateShopkeeperPosition() {
    // A move before RegisterShopkeeper has supplied one is ignored.
    if (_npc_shopkeep_controller)
        _npc_shopkeep_controller->UpdateAnchoredPosition();
}
