// What a tap on a building does: it opens the building's panel.
#pragma once

#include "buildings/compost.h"
#include "buildings/house.h"
#include "buildings/storage.h"
#include "input/tap_routing.h"

// Raises the mode's channel with the building.
template <class Building>
class BuildingInteractionManager : public SceneObjectInteractionManager<Building> {
public:
    void HandleObjectTapped(Building& building, const InteractionModeAction& action) override {
        this->Announce(&building, action);
    }
};

// The same, and a ring shows the building's own icon.
template <class Building>
class PicturedBuildingInteractionManager : public BuildingInteractionManager<Building> {
public:
    const Sprite* GetSprite(Building& building) override { return building.building_data->GetIcon(); }
};

class CompostBuildingInteractionManager : public PicturedBuildingInteractionManager<CompostBuildingController> {};
class DecorationInteractionManager : public PicturedBuildingInteractionManager<DecorationController> {};
class ResourceStorageBuildingInteractionManager : public PicturedBuildingInteractionManager<ResourceStorageController> {
};

// Opens the panel that the building's kind names, in each mode that it has an action for.
class UpgradeableBuildingInteractionManager : public PicturedBuildingInteractionManager<UpgradeableBuildingController> {
public:
    void HandleObjectTapped(UpgradeableBuildingController& building, const InteractionModeAction&) override {
        building.ShowManagementPanel();
    }
};

// These buildings answer to that one too: a router has it or these, or each tap would open a ring.
// In no scene: the game uses UpgradeableBuildingInteractionManager.
class HouseInteractionListener : public BuildingInteractionManager<HouseBuildingController> {};
// In no scene: the game uses UpgradeableBuildingInteractionManager.
class DailyQuestBuildingInteractionManager : public BuildingInteractionManager<DailyQuestBuildingController> {};
// In no scene: the game uses UpgradeableBuildingInteractionManager.
class IdleProgressionBuildingInteractionManager : public BuildingInteractionManager<IdleProgressionBuildingController> {
};
