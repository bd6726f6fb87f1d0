// Houses: each worker belongs to one, and walks there to rest when he is tired.
#pragma once

#include <vector>

#include "buildings/buildable_object.h"
#include "engine/scene/routine.h"

class FaceCamera;
class HouseControllerUI;
class HouseRestingPanel;
class NPCController;
class NPCWorkerController;

class HouseBuildingController : public UpgradeableBuildingController {
public:
    BuildingTypeHouse* building_type_house = nullptr;  // its own copy
    Ref<SceneObject> spawn_point, rest_point;
    Action<> on_unlock, on_npc_count_changed, on_resting_npc;
    Ref<HouseControllerUI> _house_controller_ui;
    Ref<HouseRestingPanel> _house_resting_panel;
    GameEvent* _building_unlocked = nullptr;
    GameEvent* _house_revealed = nullptr;
    SharedVector3* _house_loot_position = nullptr;
    IdleAttribute* _ia_recovery_value = nullptr;  // only its key counts: the house has its own
    Ref<FaceCamera> _face_camera_canvas;
    float _recovery_speed = 5;  // seconds for each whole step of a rest
    bool is_resting = false;
    NEEDS(spawn_point, rest_point, _house_controller_ui, _house_resting_panel, _building_unlocked, _house_revealed,
          _house_loot_position, _ia_recovery_value, _face_camera_canvas);

    void Load(BuildingData* data) override;
    void Unlock(bool first_unlock);
    void Reveal(float delay, bool is_loading) override;

    // --- Who lives here. There is room for all.

    int num_npcs() const { return int(_npc_controllers.size()); }
    int num_found_npcs() const;  // without those who are still lost
    bool RegisterNPC(NPCController* npc_controller);
    bool UnregisterNPC(NPCController* npc_controller);

    // --- Resting

    const std::vector<Ref<NPCWorkerController>>& workers_resting() const { return _workers_resting; }
    void RestWorker(NPCWorkerController* controller);
    // For the time that the game was closed: one point of stamina a step, whatever the house's level.
    void RestWorkerImmediate(NPCWorkerController* controller, float seconds);
    void FinishWorkerRest(NPCWorkerController* controller);
    float GetRecoveryValue() const;  // stamina for each step

private:
    void ShowLootWhereToFall();
    void TurnSignsToCamera();
    float ShareOfNextStep(float recovery) const;
    Routine RestRoutine();

    std::vector<Ref<NPCController>> _npc_controllers;
    std::vector<Ref<NPCWorkerController>> _workers_resting;
};

// The house that new workers move into.
class SharedHouseController : public Shared<Ref<HouseBuildingController>> {};
