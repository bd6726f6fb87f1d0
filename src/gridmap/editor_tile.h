// A cell as the player sees and taps it. It lies buried until it is lit, and then pops up.
#pragma once

#include <vector>

#include "engine/physics/collider.h"
#include "engine/scene/tween.h"
#include "gridmap/coord.h"
#include "gridmap/tile.h"

class CurrentInteractionMode;
class DebugLogger;
class EditorTileMode;
class GameEventData;
class SharedString;
class SkinController;
class TileHighlightManager;
class WorldContainer;
enum class TileHighlightState;

// What a cell tells when it has become of another kind.
struct CellKindChange {
    Coord coord;
    Tile* tile = nullptr;
};

class EditorTile : public Component {
public:
    Tile* type = nullptr;
    Tiles* types = nullptr;
    Vec2 position{0};        // its Coord
    Ref<SceneObject> model;  // none while it lies buried
    GameEventData* _update_decoration = nullptr;
    int index = 0;                               // of its kind among the types
    std::vector<EditorTileMode*> _edit_modes;    // the workshop gives it these
    SharedString* _current_edit_mode = nullptr;  // the name of one of them
    CurrentInteractionMode* _current_interaction_mode = nullptr;
    WorldContainer* _current_world = nullptr;
    DebugLogger* _logger = nullptr;
    NEEDS(types, _update_decoration);

    Coord coord() const { return Int2(position); }
    Collider* collider();

    // As a new one at this place: of no kind, and not risen.
    void Setup(Coord coord);
    // A kind that is not among its types gives the first of them.
    void SetType(Tile* n_type);
    void SpawnModel();
    // All that stands on it, or lies under it.
    std::vector<Collider*> GetOverlappingColliders(LayerSet layer_mask);

    // Without a delay it is there at once.
    void PopAfterDelay(float delay, float animation_duration);
    void Pop(float animation_duration);
    void SetYPositionFinal();

    void SetHighlight(TileHighlightState state);
    void SetHighlight(const CellGrid<TileHighlightState>& tile_grid_object);
    void SetTutorialHighlightActive(bool active);
    void TurnOffHighlight();
    void CheckInteractionMode();

    // For whoever edits a map: it takes the next kind that the edit mode allows.
    void UpdateType();
    void SetEditMode();

private:
    void Started() override;
    void Destroyed() override;
    void ReturnModel();
    void TurnOffBothHighlights();

    EditorTileMode* _edit_mode = nullptr;
    Ref<TileHighlightManager> _highlight_manager;
    Ref<SkinController> _skin_controller;
    Ref<Collider> _collider;
    bool _is_rising = false;  // or has risen
    Tween _pop;
};

// What a click on a cell does while a map is edited.
class EditorTileMode : public Asset {
public:
    // Moves the cell's index to its next kind.
    virtual void UpdateType(EditorTile& editor_tile) = 0;
};
