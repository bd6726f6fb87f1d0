// The map, its board, and taps on the trees and rocks.
#include "scenes/shared/gridmap.h"
#include "economy/currency.h"
#include "engine/physics/collider.h"
#include "engine/scene/template.h"
#include "gridmap/generation/generation_methods.h"
#include "gridmap/generation/map_initializer.h"
#include "gridmap/panels/node_panels.h"
#include "gridmap/snapping.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/execution_states.h"
#include "scenes/garden/hud.h"
#include "scenes/input/input.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/economy.h"
#include "texts/map.h"

namespace {

// Trees and rocks differ here only in the animation. The holder gets the collider that taps are
// meant for, and a grid object of the obstacle type, by which it counts on the board.
void BuildNode(SceneObject& holder, const char* animation) {
    auto& node = Put<NodeController>(holder);
    node._user_data_world_container = save_current_world;
    node.animation_index = Assets::Get<AnimationIndex>(animation);
    node._cost = 3;
    node.interaction_collider = holder.Add<BoxCollider>();
    node.interaction_collider->SetSize({1.8f, 1.6f, 1.8f});
    // With a height of 1.6 the box reaches from -0.1 to 1.5, so it begins slightly below the
    // holder's origin.
    node.interaction_collider->SetCenter({0, 0.7f, 0});
    holder.Add<TileGridObject>()._tile_type = tile_obstacle;
}

const Template kTree("Tree", [](SceneObject& holder) { BuildNode(holder, "anim_chop"); });
const Template kRock("Rock", [](SceneObject& holder) { BuildNode(holder, "anim_mine"); });

const Template kTerrainDecoration("Terrain decoration", [](SceneObject& holder) {
    holder.Add<DesignNodeController>();
    holder.Add<SphereCollider>();  // by which the light finds it
});

// The initializer and the generator read the same current_world, and the initializer and the
// sequence manager share es_map. Nothing is generated here: this only ties the steps to the
// execution state and to their events.
void AddMap(SceneObject& scene) {
    auto& initializer = Put<MapInitializer>(scene, "MapInitializer");
    initializer._world_container = current_world;
    initializer._fallback_pathfinder = dijkstras_pathfinder;
    es_map->HasStarted(initializer.name(), {&initializer, &MapInitializer::InitializeMap});

    auto& generator = Put<Generator>(scene, "Generator");
    generator._world_container = current_world;
    When(set_map_seed_data, generator, &Generator::GenerateGrid);

    auto& stages = Put<MapSequenceManager>(scene, "MapSequenceManager");
    stages._execution_state = es_map;
    When(map_sequence_ready, stages, &MapSequenceManager::SetupMapSequence);
}

void AddBoard(SceneObject& scene) {
    auto& board = Put<TileGridController>(scene, "Board");
    board._holder = board.object();
    board._execution_state = es_board;
    When(remove_object_across_tiles, board, &TileGridController::RemoveObjectAcrossTiles);
    Put<Snapping>(scene, "Snapping");
}

// Fills a strip with two faces in the same place, the offer with its price and the note that it is
// paid. The panel gets the objects of both, so that it can switch between them.
NodeRemovalPanel& AddRemoval(Rectangle& place) {
    auto& removal = place.Add<NodeRemovalPanel>();
    removal._canvas_group_controller = Pieces::Panel(place);
    removal._gold_currency = gold;

    Look::Row(place);
    Rectangle& offer = place.New("Offer").Fill();
    removal._offer = offer.object();
    // The right margin of 344 keeps the text clear of the button, which takes up 20 + 300 there,
    // and leaves a gap of 24. The time below has the same margin.
    Look::Text(offer.New("Text").AlongTop(64, {36, 18, 344, 0}), td_clear_node, Look::kName);
    Look::Icon(offer.New("Clock").At(Spot::kBottomLeft, {44, 44}, {32, 24}), "icon_time");
    removal._time_text = Look::DimText(offer.New("Time").AlongBottom(52, {84, 0, 344, 20}), "");
    removal._clear_button = Look::Button(offer.New("Clear").At(Spot::kRight, {300, 112}, {20, 4}),
                                         Format("{0}", NodeRemovalPanel::kPrice), Look::kPrice, "icon_gold");
    removal._paid_note = Look::Text(place.New("Paid").Fill(24), td_node_is_paid, Look::kBody, Spot::kCenter).object();
    return removal;
}

// Builds the sheet about a tapped tree or rock, with the removal strip at its foot. The garden's
// hud must exist by now.
void AddNodePanels(Garden& garden) {
    Hud::Sheet sheet = garden.hud.AddSheet("Tree or rock", 472);
    auto& about = Put<NodeManagementPanel>(sheet.controller.object());
    about._canvas_group_controller = sheet.controller;
    // The picture and the description both end 256 below the top (36 + 220 and 120 + 136). The
    // strip begins at 472 - 36 - 156 = 280, so a change of the sheet's height moves only the strip
    // and the gap of 24 above it.
    about._image =
        Look::Picture(sheet.card.New("Picture").At(Spot::kTopLeft, {220, 220}, {36, 36}), "tree", Look::kLeaf);
    about._name = Look::Text(sheet.card.New("Name").AlongTop(72, {288, 40, 150, 0}), "", Look::kTitle);
    about._description =
        Look::DimText(sheet.card.New("About").AlongTop(136, {288, 120, 140, 0}), "", Look::kSmall, Spot::kTopLeft);
    sheet.close.on_click.Wire(&about, &NodeManagementPanel::ClosePanel);

    NodeRemovalPanel& removal = AddRemoval(sheet.card.New("Removal").AlongBottom(156, 36));
    CanvasGroupController& offer = *removal._canvas_group_controller;
    // Ties the two together: once the sheet has hidden, the offer is switched off and does not
    // stay active inside it; once the offer has hidden, the sheet closes as well.
    sheet.controller.OnAfterHide.Add(&offer, &CanvasGroupController::SetActiveFromInspector, false);
    offer.OnAfterHide.Add(&about, &NodeManagementPanel::ClosePanel);

    AddTapHandler<NodeInteractionManager>(garden, "Node taps").AddAction(mode_default, node_tapped);
    // One tap serves both panels, the strip first and then the sheet around it. The handler raises
    // node_tapped for the default mode only.
    When(node_tapped, removal, &NodeRemovalPanel::Show).Then(about, &NodeManagementPanel::Show);
}

}  // namespace

void AddGridMap(Garden& garden) {
    AddMap(garden.scene);
    AddBoard(garden.scene);
    AddNodePanels(garden);
}
