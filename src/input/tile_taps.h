// A tap on a cell that is lit and free: it gets an outline, and the ring offers what can be done there.
#pragma once

#include "gridmap/editor_tile.h"
#include "input/tap_routing.h"

class GameEvent;
class ItemUseType;
class TileGridManager;

class TileInteractionManager : public SceneObjectInteractionManager<EditorTile> {
public:
    GameEvent* _tile_selected = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    LineRendererHighlightManager* _highlight_manager = nullptr;
    Layer _layer = 14;
    Layer _exclusive_selection_layer = 16;
    Tile* _empty_tile = nullptr;  // the kind of a free cell
    ItemUseType* _inventory_item_use_type = nullptr;
    NEEDS(_tile_selected, _tile_grid_manager, _highlight_manager, _empty_tile, _inventory_item_use_type);

    // Then only cells on the exclusive layer answer.
    void SetExclusiveSelectionLayerActive(bool active) { _is_exclusive = active; }
    bool IsSpaceOccupied(const SceneObject& tile) const;
    void DeselectDontAlert() { HandleObjectDeselected(); }

    bool IsInteractionAllowed(EditorTile& tile) override;
    void HandleObjectTapped(EditorTile& tile, const InteractionModeAction& action) override;
    void HandleObjectDeselected() override;

private:
    void Highlight(bool on);

    Ref<EditorTile> _editor_tile;
    bool _is_exclusive = false;
    bool _setting_tile = false;  // those who hear of the tap can't deselect it yet
};
