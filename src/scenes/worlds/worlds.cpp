// What lies beyond one run of this world.
#include "scenes/garden/garden.h"
#include "scenes/wiring.h"
#include "scenes/worlds/lasting_things.h"
#include "scenes/worlds/world_list.h"
#include "worlds/run_statistics.h"

namespace {

void AddRunStatistics(SceneObject& scene) {
    auto& statistics = Put<RunStatSheetManager>(scene, "RunStatSheetManager");
    statistics._directory_path = "runs";
    statistics._execution_state = es_scenes;
    When(save_notification, statistics, &RunStatSheetManager::Save);
    When(reset_current_world, statistics, &RunStatSheetManager::RunFinished);
    When(reload_game_level, statistics, &RunStatSheetManager::RunFinished);
}

}  // namespace

void AddWorlds(Garden& garden) {
    AddRunStatistics(garden.scene);
    AddWorldList(garden.hud);
    AddTalents(garden.hud);
    AddSkins(garden.hud);
}
