// What a tap on a plant does, and how one is moved to another cell.
#pragma once

#include "flora/plants/flora_controller.h"
#include "gridmap/coord.h"
#include "input/tap_routing.h"

class IlluminatedTiles;
class Tile;
class TileGridManager;
class UserDataPersistentContainer;

// Of the plants under a finger, the player means the one in front, and nothing else when he has hit the sign over it.
class PlantTapHandler : public SceneObjectInteractionManager<FloraController> {
public:
    const Sprite* GetSprite(FloraController& flora) override;
    std::vector<InteractionData> GetInteractionData(const TappedObjects& objects, InteractionModeType type) override;
};

// Waters a plant that needs it, and tells the mode's channel.
class FloraInteractionManager : public PlantTapHandler {
public:
    InteractionMode* _move_mode = nullptr;
    GameEventData* _show_alert = nullptr;
    CurrentInteractionMode* _curr_interaction_mode = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    Tile* _tile_type = nullptr;
    IlluminatedTiles* _tile_grid_data = nullptr;
    NEEDS(_move_mode, _show_alert, _curr_interaction_mode, _tile_grid_manager, _line_renderer_highlight_manager,
          _tile_type, _tile_grid_data);

    bool IsInteractionAllowed(FloraController& flora) override { return !flora.is_wild && !flora.is_removing; }
    // While plants are picked, one that has an outline is meant, even through the leaves of one that has none.
    std::vector<InteractionData> GetInteractionData(const TappedObjects& objects, InteractionModeType type) override;
    void HandleObjectTapped(FloraController& flora, const InteractionModeAction& action) override;

    // With the plant: outlines the cells that it can go to.
    void Move(const Payload& payload);
    // With the InventoryContextualItem of the tapped cell.
    void FinalizeMove(const Payload& payload);
    void CancelMove();

private:
    bool IsFree(Coord cell) const;

    Ref<FloraController> _flora_controller;  // that is being moved
    int _its_generation = 0;
};

class WildFloraInteractionManager : public PlantTapHandler {
public:
    TutorialStateData* _weed_flora_on_state = nullptr;  // weeds wait for this step, where the world says so
    UserDataPersistentContainer* _data_persistent = nullptr;
    NEEDS(_data_persistent, _world_container);

    bool IsInteractionAllowed(FloraController& flora) override { return flora.is_wild && !flora.is_removing; }
    void HandleObjectTapped(FloraController& flora, const InteractionModeAction& action) override;
    // A weed that waits to be pulled by hand is taken hold of at once, or the drag would move the garden.
    void HandleObjectPressed(FloraController& flora, const InteractionModeAction& action) override;

private:
    bool AreWeedsAllowed() const;
};
