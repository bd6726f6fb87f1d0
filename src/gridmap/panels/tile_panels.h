// Panels about cells: what is highlighted, and what can be done with a free one.
#pragma once

#include "input/outlines.h"

class Button;
class CanvasGroupController;
class DebugLogger;
class GameEvent;
class GameEventData;
class ItemUseType;
class ObjectPoolerUI;

// Lists the kinds of things that are outlined in the garden. Closing it clears them.
class TileGridHighlightStatusPanel : public Component {
public:
    float _alpha = 1;
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<ObjectPoolerUI> _highlighted_category_info_pooler;  // of rows with an ImageTextPairing
    Ref<Button> _close_button;
    DebugLogger* _logger = nullptr;
    NEEDS(_line_renderer_highlight_manager, _canvas_group_controller, _highlighted_category_info_pooler, _close_button);

    void ShowPanel(const HighlightedCategories& categories_highlighted);
    void HidePanel();
    void HidePanelSilent();

private:
    void Created() override;
};

// In no scene: the game uses TileInteractionManager and the ring.
class TileInteractionPanel : public Component {
public:
    Ref<Button> _button;  // tills
    Ref<CanvasGroupController> _canvas_group_controller;
    GameEvent* _deselect_tile = nullptr;
    GameEventData* _spawn_tilled_land = nullptr;
    GameEventData* _show_inventory_panel_contextual_with_item_type = nullptr;
    ItemUseType* _inventory_item_use_type = nullptr;
    Vec3 _current_tile_position{0};
    NEEDS(_button, _canvas_group_controller, _deselect_tile, _spawn_tilled_land,
          _show_inventory_panel_contextual_with_item_type, _inventory_item_use_type);

    void Show(SceneObject& tile_data);
    void SetTileToBeTilled(Vec3 position);
    void Hide();

private:
    void Started() override;
};
