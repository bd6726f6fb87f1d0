// The tutorial: its steps run, and the garden answers more and more taps. What the screen shows when, the Hud is told.
#include "scenes/tutorial/tutorial.h"

#include "buildings/building_taps.h"
#include "economy/currency.h"
#include "flora/plants/flora_taps.h"
#include "flora/soil/plots.h"
#include "flora/soil/seeds.h"
#include "flora_screens/plant_panels.h"
#include "input/tile_taps.h"
#include "scenes/garden/hud.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/wiring.h"
#include "tutorial/tutorial_manager.h"
#include "workers/panels/npc_panels.h"

namespace {

const Template kLiveStep("Live step", [](SceneObject& object) {
    object.Add<Rectangle>();
    Put<TutorialStateController>(object).listener = SceneObject::New("Listener", &object);
});

TutorialStateData* Step(std::string_view name) {
    return Assets::Get<TutorialStateData>(name);
}

template <class Handler>
void AllowAfter(Garden& garden, std::string_view step) {
    for (Handler* taps : garden.Find<InputInteractionManager>().object().GetAllBelow<Handler>(true))
        taps->_allow_after_tutorial_state = Step(step);
}

void HoldBackTaps(Garden& garden) {
    AllowAfter<TileInteractionManager>(garden, "t_hello");
    AllowAfter<TilledPlotInteractionManager>(garden, "t_till");
    AllowAfter<FloraInteractionManager>(garden, "t_more");
    AllowAfter<NPCInteractionManager>(garden, "t_more");  // Pim stands on the plot that is to be tapped
    AllowAfter<UpgradeableBuildingInteractionManager>(garden, "t_merge");
    AllowAfter<ResourceStorageBuildingInteractionManager>(garden, "t_merge");
    // What a step has counted on is not taken back.
    auto& plots = garden.Find<TilledPlotInteractionManager>();
    plots._allow_undo_after_tutorial_state = Step("t_more");
    plots._item_type_until_undo = item_type_seed;
    AllowAfter<SeedInteractionManager>(garden, "t_more");
    Hud::AppearAt("t_loot", garden.Find<FloraManagementPanel>()._trash_button->rectangle());  // with the bag
    garden.Find<WildFloraInteractionManager>()._weed_flora_on_state = Step("t_build");
}

// It flies from the middle of the map.
void AddFirstLumen(Garden& garden) {
    auto& gift = Put<CurrencyListener>(garden.scene, "First lumen");
    gift._currency = lumen;
    gift._tutorial_amount = 20;
    When(first_seeds_sown, gift, &CurrencyListener::TutorialAdd);
}

}  // namespace

void AddTutorial(Garden& garden) {
    auto& tutorial = Put<TutorialManager>(garden.scene, "TutorialManager");
    tutorial._execution_state = es_tutorial;
    tutorial._state_controller_pooler = tutorial.object().Add<ObjectPoolerUI>();
    tutorial._state_controller_pooler->Setup(&kLiveStep, &tutorial.object());
    When(save_notification, tutorial, &TutorialManager::SaveState);

    AddTutorialWindow(garden.hud, tutorial);
    AddTutorialArrows(garden);
    HoldBackTaps(garden);
    AddFirstLumen(garden);
}
