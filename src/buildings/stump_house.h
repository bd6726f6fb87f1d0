// The stump: the shopkeeper comes with it, and goes where it goes.
#pragma once

#include "buildings/buildable_object.h"

class NPCShopkeeperController;
class SpawnObjectNPC;

class StumpHouseBuildingController : public UpgradeableBuildingController {
public:
    SpawnObjectNPC* _spawn_object_npc = nullptr;
    Vec3 _spawn_offset{0};
    NEEDS(_spawn_object_npc);

    void Load(BuildingData* data) override;
    void RegisterShopkeeper(NPCShopkeeperController* npc_shopkeeper_controller);
    void UpdateShopkeeperPosition();

private:
    Ref<NPCShopkeeperController> _npc_shopkeep_controller;
};
