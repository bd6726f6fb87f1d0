// What lies beyond one run of this world.
#include "scenes/worlds/worlds.h"

#include "engine/scene/routine.h"
#include "engine/scene/scenes.h"
#include "scenes/garden/garden.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"
#include "scenes/worlds/lasting_things.h"
#include "texts/worlds.h"
#include "ui/messages/reward_alerts.h"
#include "ui/panels/loading_screen.h"
#include "worlds/run_statistics.h"
#include "worlds/world_manager.h"
#include "worlds/world_unlocks.h"
#include "worlds/worlds.h"

namespace {

// Holds news back until the loading screen has gone, behind which nobody would see them.
class PatientNews : public Component {
public:
    GameEventData* _show_notification = nullptr;
    NEEDS(_show_notification);

    void Show(const RewardAlertInfo& news) { StartRoutine(ShowAfterLoading(news)); }

private:
    // Takes the news by value: the routine goes on frames later, when what Show was given by
    // reference may be gone.
    Routine ShowAfterLoading(RewardAlertInfo news) {
        // cover is tested again in every frame, since the loading screen may be destroyed during
        // the wait; then, or if it is not active to begin with, the news goes out.
        const Ref<CanvasGroupController> cover = Scenes::Find<LoadingPanelController>()->_canvas_group_controller;
        while (cover && cover->is_active())
            co_await Wait::Frame();
        _show_notification->Raise(name(), news);
    }
};

void AddUnlocks(SceneObject& scene) {
    auto& unlocks = Put<WorldUnlockManager>(scene, "WorldUnlockManager");
    unlocks._data_persistent_container = save_persistent;
    // Not the plain notification: a world may open while the loading screen is still up, so the
    // news goes by way of PatientNews.
    unlocks._show_notification = show_notification_after_loading;
    unlocks._execution_state = es_world_ready;
    unlocks._td_unlocked = td_world_is_open;
}

void AddRunStatistics(SceneObject& scene) {
    auto& statistics = Put<RunStatSheetManager>(scene, "RunStatSheetManager");
    statistics._directory_path = "runs";
    statistics._execution_state = es_scenes;
    When(save_notification, statistics, &RunStatSheetManager::Save);
    // A run can end by a reset or by a reload of the level. Where the scene has no WorldManager,
    // only the reload counts.
    if (auto* manager = Scenes::Find<WorldManager>())
        manager->OnReset.Add(&statistics, &RunStatSheetManager::RunFinished);
    When(reload_game_level, statistics, &RunStatSheetManager::RunFinished);
}

}  // namespace

void AddWorlds(Garden& garden) {
    AddRunStatistics(garden.scene);
    When(show_notification_after_loading, Put<PatientNews>(garden.scene, "PatientNews"), &PatientNews::Show);
    AddUnlocks(garden.scene);
    // The tab for the worlds is added before the one for the New Dawn, both to the same frame, so
    // this order is that of the tabs.
    AddWorldSelection(garden.hud);
    AddNewDawn(garden.scene, garden.hud);
    if (current_world->Value()->gameplay_data->world_conditions)
        AddRace(garden.scene, garden.hud);
    AddTalents(garden.hud);
    AddSkins(garden.hud);
}
