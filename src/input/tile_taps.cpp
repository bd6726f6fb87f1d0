/*
 * Reacts to a tap on an editor tile by remembering it, announcing an offer for it and outlining
 * it. The _setting_tile flag spans the announcements, and HandleObjectDeselected returns early
 * while it is set.
 */
#include "input/tile_taps.h"

#include "framework/event_channels.h"
#include "gridmap/tile_grid_manager.h"
#include "input/outlines.h"
#include "inventory/inventory_requests.h"

bool TileInteractionManager::IsSpaceOccupied(const SceneObject& tile) const {
    // A cell is free only if a footprint of 1 by 1 may be built there and the grid holds the empty
    // kind at that place.
    return !_tile_grid_manager->IsLocationBuildable(tile.position(), 1, 1) ||
           _tile_grid_manager->tile_grid->GetTileAtPosition(tile.position()) != _empty_tile;
}

bool TileInteractionManager::IsInteractionAllowed(EditorTile& tile) {
    return tile.object().layer() == (_is_exclusive ? _exclusive_selection_layer : _layer) &&
           !IsSpaceOccupied(tile.object());
}

void TileInteractionManager::HandleObjectTapped(EditorTile& tile, const InteractionModeAction& action) {
    // Takes the outline off the old tile, so it must run before _editor_tile is replaced. A
    // refused tap clears the old choice too.
    HandleObjectDeselected();
    if (!IsInteractionAllowed(tile))
        return;
    _setting_tile = true;
    _editor_tile = tile;
    InventoryContextualItem offer(_inventory_item_use_type, tile.object(), false);
    offer.can_use = [self = Ref(this), cell = Ref(tile.object())] {  // a weed may come up there
        return self && !self->IsSpaceOccupied(*cell);
    };
    Announce(offer, action);
    _tile_selected->Raise(name());
    if (_current_interaction_mode->value == action.interaction_mode)  // else the tap has ended a move
        Highlight(true);
    _setting_tile = false;
}

void TileInteractionManager::HandleObjectDeselected() {
    if (_setting_tile)
        return;
    _tile_grid_manager->RefreshVisualWaypoints();
    // Needs the old tile, so it comes before the pointer is cleared.
    Highlight(false);
    _editor_tile = nullptr;
}

void TileInteractionManager::Highlight(bool on) {
    if (_editor_tile && _editor_tile->collider())
        _highlight_manager->SetHighlight(_editor_tile->object(), *_editor_tile->collider(),
                                         on ? HighlightState::NeutralSelection : HighlightState::Off, false);
}
