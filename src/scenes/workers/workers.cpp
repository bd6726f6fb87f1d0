/*
 * Sets up the workers of the garden: a spawner, a loader and a keeper of absent workers go into
 * the scene, get what they need and are hooked to the events they answer. Two tap handlers then
 * turn taps into events, and four further functions add the rest. The loader looks up the
 * BuildingBuilder here, so that has to be in the garden before AddWorkers runs.
 */
#include "scenes/workers/workers.h"

#include "buildings/builder.h"
#include "scenes/garden/garden.h"
#include "scenes/input/input.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/input.h"
#include "scenes/shared/workers.h"
#include "scenes/wiring.h"
#include "workers/panels/npc_panels.h"

namespace {

// Returns the handler so that the caller can narrow it, as is done for the lost workers with
// _is_lost.
NPCInteractionManager& AddTaps(Garden& garden, std::string name, GameEventData* tapped) {
    auto& taps = AddTapHandler<NPCInteractionManager>(garden, std::move(name));
    taps.AddAction(mode_default, tapped);
    taps._auto_interact = true;  // there is always some ground behind his head
    return taps;
}

}  // namespace

void AddWorkers(Garden& garden) {
    auto& spawner = Put<NPCSpawner>(garden.scene, "Characters");
    spawner._facing = {-1, 0, -1};  // at the player
    When(spawn_npc_data, spawner, &NPCSpawner::Spawn);

    auto& loader = Put<NPCLoader>(garden.scene, "NPCLoader");
    loader._execution_state = es_workers;
    loader._user_data_world_container = save_current_world;
    loader.building_builder = garden.Find<BuildingBuilder>();
    When(house_revealed, loader, &NPCLoader::SpawnStartingNPCIfNoNPCExist);

    auto& absent = Put<AbsentWorkers>(garden.scene, "AbsentWorkers");
    absent._user_data_world_container = save_current_world;
    absent._user_data_prestige = save_prestige_world;
    When(reset_npc_levels, absent, &AbsentWorkers::ResetLevels);
    When(save_notification_prestige, absent, &AbsentWorkers::SavePrestige);

    AddTaps(garden, "Character taps", show_npc_details_panel);
    AddTaps(garden, "Lost worker taps", lost_npc_tapped)._is_lost = true;

    AddWorkerDetails(garden);
    AddRecruiting(garden);
    AddSpeech(garden);
    AddWorkerLists(garden);
}
