/*
 * Runs a house: it keeps the list of those who live there and restores the stamina of workers who
 * rest. RestWorker lists a worker and starts a routine, and one routine serves everyone in the
 * house, step by step, until the list is empty. The is_resting flag guards that routine, so
 * whatever ends it early must clear the flag, or nobody could rest there again.
 */
#include "buildings/house.h"

#include "buildings/panels/house_signs.h"
#include "engine/render/camera.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "ui/view/cameras.h"
#include "ui/view/face_camera.h"
#include "workers/npc_controllers.h"
#include "workers/stats.h"

ASSET_CLASS(SharedHouseController);

void HouseBuildingController::Load(BuildingData* data) {
    UpgradeableBuildingController::Load(data);
    // A cast to a reference throws for a building of another kind, where a cast to a pointer would
    // give null.
    building_type_house = &dynamic_cast<BuildingTypeHouse&>(*building_type);
    _house_controller_ui->Setup(*this);
    // It is turned only after this, and may be moved later.
    ShowLootWhereToFall();
    on_rotate.AddOnce(this, &HouseBuildingController::ShowLootWhereToFall);
    on_move.AddOnce(this, &HouseBuildingController::ShowLootWhereToFall);
    on_rotate.AddOnce(this, &HouseBuildingController::TurnSignsToCamera);
    on_destroy.Add(this, [this] { is_resting = false; });  // its routine ends, and its object serves again
    RoutineHelpers::DoAfterDelay(this, 1, [this] { TurnSignsToCamera(); });
}

void HouseBuildingController::TurnSignsToCamera() {
    _face_camera_canvas->SetCamera(CameraController::Main());
}

// Hands over a copy of the position, so it has to run again whenever the house turns or moves.
void HouseBuildingController::ShowLootWhereToFall() {
    _house_loot_position->SetValue(spawn_point->position());
}

void HouseBuildingController::Unlock(bool first_unlock) {
    on_unlock();
    if (first_unlock)
        _building_unlocked->Raise(name());
}

void HouseBuildingController::Reveal(float delay, bool is_loading) {
    if (revealed())
        return;
    BuildableObject::Reveal(delay, is_loading);
    _house_revealed->Raise(name());
}

// --- Who lives here

int HouseBuildingController::num_found_npcs() const {
    // An entry whose character is gone isn't counted here, though num_npcs still counts it.
    return int(std::ranges::count_if(_npc_controllers, [](const auto& npc) { return npc && !npc->is_lost(); }));
}

bool HouseBuildingController::RegisterNPC(NPCController* npc_controller) {
    _npc_controllers.emplace_back(npc_controller);
    on_npc_count_changed();
    return true;
}

bool HouseBuildingController::UnregisterNPC(NPCController* npc_controller) {
    auto found = std::find(_npc_controllers.begin(), _npc_controllers.end(), Ref<NPCController>(npc_controller));
    if (found == _npc_controllers.end())
        return false;
    _npc_controllers.erase(found);
    on_npc_count_changed();
    return true;
}

// --- Resting

void HouseBuildingController::RestWorker(NPCWorkerController* controller) {
    // One who got up and came back within a step is still listed.
    if (std::count(_workers_resting.begin(), _workers_resting.end(), Ref<NPCWorkerController>(controller)) == 0) {
        _workers_resting.emplace_back(controller);
        _house_resting_panel->RegisterWorker(*controller);
    }
    TurnSignsToCamera();  // it tilts as the player zooms
    on_resting_npc();
    // If a rest is already under way, the new routine ends at its first check and the running one
    // takes this worker along.
    StartRoutine(RestRoutine());
}

void HouseBuildingController::RestWorkerImmediate(NPCWorkerController* controller, float seconds) {
    // With 5 seconds a step, 50 seconds away give 10 points.
    controller->AddStamina(seconds / _recovery_speed);
}

void HouseBuildingController::FinishWorkerRest(NPCWorkerController* controller) {
    // He leaves the list before he is told to get up, so that whatever FinishRest sets off no
    // longer finds him resting here.
    std::erase(_workers_resting, Ref<NPCWorkerController>(controller));
    _house_resting_panel->UnRegisterWorker(*controller);
    controller->FinishRest();
}

float HouseBuildingController::GetRecoveryValue() const {
    return float(building_type_house->GetIAByKey(_ia_recovery_value->key)->curr_value());
}

// Whole, unless one of them is full before: he doesn't lie there until its end.
float HouseBuildingController::ShareOfNextStep(float recovery) const {
    float share = 1;
    for (NPCWorkerController* worker : _workers_resting)
        if (worker)
            share = std::min(share, worker->stats_controller->stamina->MissingStamina() / recovery);
    return share;
}

Routine HouseBuildingController::RestRoutine() {
    if (std::exchange(is_resting, true))
        co_return;
    // Read once for the whole routine, so a better value counts only after the house has emptied
    // and a new rest begins.
    const float recovery = GetRecoveryValue();
    while (!_workers_resting.empty()) {
        const float share = ShareOfNextStep(recovery);
        co_await Wait::Seconds(double(share * _recovery_speed));
        // Workers may have vanished during the wait, and the loop below uses them without a null
        // check.
        std::erase_if(_workers_resting, [](const auto& worker) { return !worker; });
        std::vector<Ref<NPCWorkerController>> finished;
        // Goes over a copy, and collects the finished ones apart, because FinishWorkerRest erases
        // from the list itself.
        for (NPCWorkerController* worker : std::vector(_workers_resting)) {
            worker->AddStamina(share * recovery);
            if (worker->stats_controller->stamina->IsFull() || !worker->fsm_controller->is_resting)
                finished.emplace_back(worker);
        }
        for (NPCWorkerController* worker : finished)
            FinishWorkerRest(worker);
    }
    is_resting = false;
}
