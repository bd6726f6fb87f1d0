// The window that shows an inventory space as a grid of tiles: the bag, the bag beside the store, a compost's heap. A
// tap uses the item, unless the player is tidying or throwing away, or another screen has said what a tap does.
#pragma once

#include "inventory/panels/slot_panel.h"

class CanvasGroupController;
class DynamicFlexibleGridController;
class GridContentResizer;
class ObjectPoolerUI;
class OptionButton;
class RisingTextDisplay;

class InventoryPanel : public Component {
public:
    InventorySpace* _inventory_space_trash = nullptr;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Rectangle> _rect_transform, _interior_bounds, _content;  // the window, where tiles can be dragged, the grid
    Ref<ObjectPoolerUI> _object_pooler_ui;
    Ref<RisingTextDisplay> _rising_text_display;
    Ref<GridContentResizer> _grid_content_resizer;
    Ref<SceneObject> _placeholder_object;  // the gap into which a dragged tile will go
    Ref<SceneObject> _moveable_button, _trash_button, _maximize_button;
    SharedBool* _player_inventory_movable = nullptr;
    SharedBool* _player_inventory_trashable = nullptr;
    SharedBool* _player_inventory_maximizable = nullptr;
    GameEventData* _show_inventory_amount_selected_panel = nullptr;
    Ref<OptionButton> _option_button;
    std::vector<InventorySlotSortOption*> _sort_options;
    Ref<DynamicFlexibleGridController> _dynamic_grid_controller;
    bool _allow_drag_and_drop = true;
    bool _allow_show_more_info = true;
    bool _allow_maximize = false, _allow_trash = false;
    bool _maximize_is_dynamic = false;  // as large as its content
    bool _dynamic_size_has_max = false;
    bool _use_dynamic_grid = false;
    Vec2 _normal_size{0, 600}, _normal_position{0, 300}, _max_size{0, 900};
    Vec2 _dynamic_size_max{0, 800}, _dynamic_size_padding{0, 50};
    NEEDS(_canvas_group_controller, _rising_text_display, _grid_content_resizer);

    // --- Showing

    void ShowSpace(InventorySpace& space);
    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }
    // An InventoryCustomInteraction.
    void SetActiveWithCustomInteraction(const Payload& request);
    void SetActive(bool active);
    void UpdateInventorySpace(InventorySpace* space);
    void Load() { UpdateContents(false); }
    void UpdateContents(bool animated);
    void UpdateContentAndSetActive();
    void ResetAndUpdateContent(int previous_layout);
    void GeneratePanelsToMax();
    void ShowInventoryChange(Item* item, int count);
    void SetDynamicGridActive(bool status);
    const SlotPanels& tiles() const { return _active_slot_list; }

    // --- What its tiles ask

    void DoAction(InventorySlot& slot);
    bool IsInteractable(InventorySlot& slot);
    bool CanCombineStacks(InventorySlot& from, InventorySlot& to) { return to.CanCombineWithSlot(from); }
    void CombineStacks(InventorySlot& from, InventorySlot& to) { to.CombineStack(from); }
    void InsertInventorySlotAtPosition(InventorySlot& slot, int position);
    void SwapInventorySlots(InventorySlot& slot_1, InventorySlot& slot_2);

    // --- Tidying and throwing away. Their buttons switch shared values, which the window follows.

    void SetMoveAction();
    void SetTrashAction();
    void RevertMoveAction();
    void RevertTrashAction();
    void SetNewAction(SlotAction action, SlotTest is_interactable);
    void RevertPreviousAction();
    void ResetAction();
    void ResetPanel();
    void SwapToOrganizeMode(bool active);
    void Move(InventorySlot&) {}  // dragging does it
    bool CanMove(InventorySlot& slot) { return !slot.is_temp; }
    void Trash(InventorySlot& slot);
    bool CanTrash(InventorySlot& slot);
    void SortInventory(int option, bool toggled);

    // --- Its size. It grows upwards.

    void MaximizeWindow();
    Vec2 GetMaxSize() const;
    Vec2 GetAnchoredPosition(float width, float height) const;

    void OnBeforeShow() { UpdateListeners(true); }
    void OnBeforeHide();
    void UpdateListeners(bool active);

protected:
    void Started() override;

private:
    bool _using_dynamic_grid() const { return _dynamic_grid_controller && _use_dynamic_grid; }
    bool _dynamic_index_has_changed_since_last_open() const;
    bool is_organizing() const;
    bool is_trashing() const;
    void CheckTiles();

    InventorySpace* _inventory_space = nullptr;
    SlotPanels _active_slot_list;
    SlotAction _action, _prev_action;
    SlotTest _is_interactable_delegate, _prev_is_interactable_delegate;
    bool _has_new_action = false;  // and the previous one comes back
    int _last_dynamic_index = 0;
};
