/*
 * Decides what a tap on a plant leads to. PlantTapHandler narrows the tapped objects to one plant,
 * and the managers then announce the action or act on it themselves. Moving takes two calls that
 * share _flora_controller and _its_generation: Move remembers the plant and outlines the cells it
 * may go to, and FinalizeMove shifts tile and plant, or gives up through CancelMove. For wild
 * plants a running minigame gets the tap first, and weeds may have to wait for the tutorial.
 */
#include "flora/plants/flora_taps.h"

#include "flora/kinds/catalogue.h"
#include "gridmap/editor_tile.h"
#include "gridmap/illuminated_tiles.h"
#include "gridmap/tile_grid_manager.h"
#include "input/outlines.h"
#include "inventory/inventory_requests.h"
#include "minigames/minigame.h"
#include "persistence/save_containers.h"
#include "texts/flora.h"
#include "tutorial/tutorial_state.h"
#include "worlds/worlds.h"

const Sprite* PlantTapHandler::GetSprite(FloraController& flora) {
    return flora.flora_data->flora_type->current_icon();
}

std::vector<InteractionData> PlantTapHandler::GetInteractionData(const TappedObjects& objects,
                                                                 InteractionModeType type) {
    // Only the first tapped plant is passed on, so plants that overlap under the finger do not all
    // offer their actions.
    const auto front = std::ranges::find_if(objects, [&](SceneObject* tapped) { return GetScript(tapped); });
    if (front == objects.end())
        return {};
    std::vector<InteractionData> candidates = SceneObjectInteractionManager::GetInteractionData({*front}, type);
    // Adds to the flag and never clears it: the mark of a depleted plant always interacts at once,
    // and other candidates keep what they had.
    for (InteractionData& candidate : candidates)
        candidate.auto_interact |= candidate.game_object == GetScript(*front)->_scene_object_flora_depleted;
    return candidates;
}

std::vector<InteractionData> FloraInteractionManager::GetInteractionData(const TappedObjects& objects,
                                                                         InteractionModeType type) {
    // An outlined plant wins over one that comes earlier: with A not outlined and B outlined as a
    // valid selection, a tap on both goes to B. If none is outlined, the usual choice applies. The
    // calls name PlantTapHandler, as without it this method would call itself.
    if (!_curr_interaction_mode->value->allow_multi_interact)
        for (SceneObject* tapped : objects)
            if (FloraController* plant = GetScript(tapped))
                if (const HighlightState outline = _line_renderer_highlight_manager->StateOf(plant->object());
                    outline != HighlightState::Off && outline != HighlightState::InvalidSelection)
                    return PlantTapHandler::GetInteractionData({tapped}, type);
    return PlantTapHandler::GetInteractionData(objects, type);
}

void FloraInteractionManager::HandleObjectTapped(FloraController& flora, const InteractionModeAction& action) {
    if (!IsInteractionAllowed(flora))
        return;
    flora.HandleTendTap();
    if (!flora.ignore_standard_input)
        Announce(&flora, action);
}

void FloraInteractionManager::Move(const Payload& payload) {
    auto* flora = payload.As<FloraController>();
    if (!flora)
        return;
    _curr_interaction_mode->SetInteractionMode(_move_mode);
    const CellGrid<bool> valid = _tile_grid_manager->GetValidBuildLocations(flora->object().position());
    std::vector<LineRendererHighlightData> outlines;
    valid.ForEachCell([&](Coord cell) {
        // A cell must pass both tests to be outlined. FinalizeMove asks IsFree again, since the
        // cell may have changed by the time it is tapped.
        if (!valid[cell] || !IsFree(cell))
            return;
        EditorTile& tile = *_tile_grid_manager->editor_tiles()[cell];
        outlines.push_back(_line_renderer_highlight_manager->GetLineRendererHighlightData(
            tile.object(), *tile.collider(), HighlightState::ValidSelection));
    });
    _line_renderer_highlight_manager->SetHighlights(std::move(outlines), true);
    _flora_controller = flora;
    _its_generation = flora->generation();
}

bool FloraInteractionManager::IsFree(Coord cell) const {
    const Tile* tile = _tile_grid_manager->tile_grid->GetTileAtCoord(cell);
    auto is = [&](const char* name) { return tile->Name() == name; };
    // The test for a missing tile must stay in front, because the name check reads the tile. A
    // cell without a tile counts as not free.
    return tile && _tile_grid_data->IsIlluminated(cell) &&
           std::ranges::none_of(
               std::array{TileNames::kFlora, TileNames::kObstacle, TileNames::kSeed, TileNames::kTilledPlot}, is);
}

void FloraInteractionManager::FinalizeMove(const Payload& payload) {
    const auto* tapped = payload.As<InventoryContextualItem>();
    if (!tapped || !tapped->game_object)
        return;
    // The generation also changes when the plant is dug up, so that cancels the move as well.
    if (!_flora_controller || _flora_controller->generation() != _its_generation)
        return CancelMove();  // it has merged meanwhile

    const GridSizeData& grid = _tile_grid_manager->grid();
    const Coord cell = grid.PositionToCoord(tapped->game_object->position());
    const Vec3 target = grid.CoordToPosition(cell);
    // MoveTile stands last because it changes the grid, and so runs only for a free cell. If
    // either refuses, the plant stays chosen and the mode stays on, so the player can tap another
    // cell. The plant itself follows only after its tile has moved.
    if (!IsFree(cell) ||
        !_tile_grid_manager->MoveTile(_flora_controller->object().position(), {1, 0, 1}, target, _tile_type))
        return _show_alert->Raise(name(), td_cannot_move_there->text);
    std::exchange(_flora_controller, nullptr)->MoveTo(target);
    _curr_interaction_mode->SetDefaultMode();
}

void FloraInteractionManager::CancelMove() {
    // _its_generation may keep its old number, as FinalizeMove tests the plant first.
    _flora_controller = nullptr;
    _curr_interaction_mode->SetDefaultMode();
    _line_renderer_highlight_manager->TurnOffAllHighlights(true);
}

void WildFloraInteractionManager::HandleObjectTapped(FloraController& flora, const InteractionModeAction& action) {
    if (!IsInteractionAllowed(flora))
        return;
    // A running minigame takes the tap even from a weed that the tutorial still holds back.
    if (flora.minigame_controller)
        flora.minigame_controller->OnObjectSelected(&flora.object());
    else if (!flora.flora_data->is_weed() || AreWeedsAllowed())
        Announce(&flora, action);
}

void WildFloraInteractionManager::HandleObjectPressed(FloraController& flora, const InteractionModeAction&) {
    if (flora.minigame_controller)
        flora.minigame_controller->OnObjectSelected(&flora.object());
}

bool WildFloraInteractionManager::AreWeedsAllowed() const {
    // Weeds are allowed if no tutorial state is set, if this world does not restrict actions, or
    // once the state is recorded. The order matters: the last test reads the key of
    // _weed_flora_on_state, which the first has shown to be there.
    return !_weed_flora_on_state || !_world_container->Value()->gameplay_data->restrict_actions_based_on_tutorial ||
           _data_persistent->data->tutorial_states.Get(_weed_flora_on_state->key);
}
