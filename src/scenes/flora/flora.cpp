// The plants.
#include "scenes/shared/flora.h"
#include "flora/kinds/catalogue.h"
#include "flora/kinds/flora_lines.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_manager.h"
#include "flora/plants/flora_taps.h"
#include "input/tile_taps.h"
#include "scenes/flora/plant.h"
#include "scenes/input/input.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/worlds.h"
#include "worlds/skins.h"

namespace {

// Wild plants are black only as long as their kind is unknown.
void GiveColors(const FloraData* kind) {
    // Kinds are compared by address, which works as long as a kind is one shared object. Empty
    // places in the list are passed over, and plants that are not wild keep the materials they
    // have.
    for (FloraController* plant : active_flora_controllers->value.GetList())
        if (plant && plant->is_wild && plant->flora_data == kind)
            plant->skin_controller()->RevertSharedMaterials();
}

// However a kind is found: wild, by a merge, by research or as a reward.
void TellOfDiscoveries(FloraLineManager& lines) {
    // A kind that joins valid_flora after this loop gets no handler. The pointer is captured by
    // value, since the loop's variable is gone by the time a kind is found.
    for (FloraData* kind : valid_flora->Value())
        kind->on_discover.Add(&lines, [kind] {
            // The colours come first, so whatever the event sets off already finds the wild plants
            // recoloured.
            GiveColors(kind);
            flora_kind_discovered->Raise(kind->name(), kind->key);
        });
}

// The handlers are added when the component starts and not while AddPlants is still putting the
// scene together.
class WorldsLines : public FloraLineManager {
    void Started() override { TellOfDiscoveries(*this); }
};

void AddPlants(Garden& garden) {
    auto& lines = Put<WorldsLines>(garden.scene, "Flora lines");
    auto& plants = Put<FloraManager>(garden.scene, "Plants");
    plants._controller_model = &kPlant;
    plants._flora_tile = tile_flora;
    When(spawn_flora, plants, &FloraManager::SpawnFloraDataVector3);
    When(spawn_flora_merged, plants, &FloraManager::SpawnFloraDataMergedVector3);
    When(spawn_wild_flora, plants, &FloraManager::SpawnWildFloraDataVector3);
    When(update_skins_with_requirement_data, plants, &FloraManager::UpdateVisualsWithRequirementData);
    When(save_notification, plants, &FloraManager::Save).Then(lines, &FloraLineManager::Save);

    auto& loader = Put<FloraLoader>(plants.object());
    loader._flora_manager = plants;
    loader._execution_state = es_flora;
    loader._es_quests_broadcast = es_quest_broadcast;
}

void AddTaps(Garden& garden) {
    auto& taps = AddTapHandler<FloraInteractionManager>(garden, "Plant taps");
    taps.AddAction(mode_default, flora_tapped);
    taps._move_mode = mode_flora_move;
    taps._curr_interaction_mode = current_interaction_mode;
    taps._tile_type = tile_flora;
    taps._tile_grid_data = illuminated_tiles;
    // Moving takes two taps on different things. move_flora calls Move; then, in mode_flora_move,
    // a tap on a tile raises move_target_tapped, which calls FinalizeMove, unless
    // cancel_flora_move comes first. The tile handler is looked up here, so it has to be in the
    // garden already.
    garden.Find<TileInteractionManager>().AddAction(mode_flora_move, move_target_tapped);
    When(move_flora, taps, &FloraInteractionManager::Move);
    When(move_target_tapped, taps, &FloraInteractionManager::FinalizeMove);
    When(cancel_flora_move, taps, &FloraInteractionManager::CancelMove);

    // Wild plants get an action for the default mode alone, so the modes for moving, merging and
    // giving up have none for them.
    AddTapHandler<WildFloraInteractionManager>(garden, "Wild plant taps").AddAction(mode_default, wild_flora_tapped);
}

}  // namespace

// This has to run before AddMerging, which looks up the FloraInteractionManager that AddTaps
// creates.
void AddFlora(Garden& garden) {
    AddPlants(garden);
    AddTaps(garden);
}
