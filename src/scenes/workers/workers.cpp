#include "scenes/workers/workers.h"

#include "buildings/builder.h"
#include "scenes/garden/garden.h"
#include "scenes/input/input.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/input.h"
#include "scenes/shared/workers.h"
#include "scenes/wiring.h"
#include "workers/panels/npc_panels.h"

void AddWorkers(Garden& garden) {
    auto& spawner = Put<NPCSpawner>(garden.scene, "Characters");
    When(spawn_npc_data, spawner, &NPCSpawner::Spawn);

    auto& loader = Put<NPCLoader>(garden.scene, "NPCLoader");
    loader._execution_state = es_workers;
    loader._user_data_world_container = save_current_world;
    loader.building_builder = garden.Find<BuildingBuilder>();
    When(house_revealed, loader, &NPCLoader::SpawnStartingNPCIfNoNPCExist);

    AddTapHandler<NPCInteractionManager>(garden, "Character taps").AddAction(mode_default, show_npc_details_panel);
    auto& lost = AddTapHandler<NPCInteractionManager>(garden, "Lost worker taps");
    lost._is_lost = true;
    lost.AddAction(mode_default, lost_npc_tapped);

    AddWorkerDetails(garden);
    AddRecruiting(garden);
    AddSpeech(garden);
    AddWorkerLists(garden);
}
