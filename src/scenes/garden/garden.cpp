/*
 * Builds the garden's scene: start signal, progress panel, camera and HUD first, then one call for
 * each subject. The calls get a Garden, which is references to scene, camera and HUD, and can look
 * up through it what an earlier call has put there, so their order counts. When the components
 * start, WorldStart comes last, raises the event of the world's start and then completes the step
 * of the scenes.
 */
#include "scenes/garden/garden.h"

#include "app/execution_progress_panel.h"
#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "persistence/execution_states.h"
#include "scenes/app/settings.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/effects.h"
#include "scenes/kit/look.h"
#include "scenes/wiring.h"
#include "ui/view/cameras.h"

namespace {

// The last component of a world to start: whatever waits for a step of the start-up has said so by now.
class WorldStart : public Component {
public:
    GameEvent* _world_started = nullptr;
    ExecutionState* _es_scenes = nullptr;
    NEEDS(_world_started, _es_scenes);

    static constexpr Places kPlaces{.started = 127};

protected:
    void Started() override {
        _world_started->Raise(name());
        _es_scenes->Complete(name());
    }
};

void AddStartProgress(SceneObject& scene) {
    Rectangle& place = ScreenCanvas::New("Start progress", &scene).New("Panel").At(Spot::kCenter, {800, 1040});
    auto& progress = Put<ExecutionStateProgressPanel>(place.object());
    place.Add<CanvasGroup>();
    progress._canvas_group_controller = place.Add<CanvasGroupController>();
    progress._text = Look::Text(Look::Card(place).New("Steps").Fill(32), "", Look::kSmall, Spot::kTopLeft);
}

const Scene kGarden("Garden", [](SceneObject& scene) {
    // Put in first, yet started last, thanks to its place of 127.
    Put<WorldStart>(scene, "WorldStart");
    AddStartProgress(scene);

    auto& camera = Put<Camera>(scene, "Camera");
    camera.object().SetTag("MainCamera");
    Put<CameraController>(camera.object()).is_base = true;
    GameEffects::AddParticles(scene);
    GameEffects::AddCombatTexts(scene, camera);

    // This and the Garden below are gone when the function returns, while the scene lives on.
    // Callbacks that stay must hold pieces of the scene, not these two.
    Hud hud(scene);
    hud.AddCurrencyFlights(camera);

    Garden garden{scene, camera, hud};
    AddEconomy(garden);
    AddInput(garden);
    AddGridMap(garden);
    AddSections(garden);
    AddInventory(garden);
    AddPlots(garden);
    AddFlora(garden);
    AddMerging(garden);
    AddBuildings(garden);
    AddWorkers(garden);
    AddFloraScreens(garden);
    AddQuests(garden);
    AddBoosts(garden);
    AddMinigames(garden);
    AddWorlds(garden);
    AddServices(garden);
    AddDeveloperTools(garden);
    AddSettings(garden);
    AddTutorial(garden);
});

}  // namespace
