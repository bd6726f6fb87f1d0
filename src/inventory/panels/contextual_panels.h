// What can be done with a tapped cell, plot or seed: a ring of tools and seeds around it, and a list for when they are
// more than the ring holds. The compost uses the list too.
#pragma once

#include <optional>

#include "inventory/panels/slot_panel.h"

class Camera;
class CanvasGroupController;
class GameEvent;
class GridContentResizer;
class ObjectPoolerUI;
class OptionButton;
class RisingTextDisplay;

// What ring and list share: a tap on a tile uses its item on the target.
class InventoryContextualOffer : public Component {
public:
    SharedInventorySpace* _shared_is = nullptr;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<ObjectPoolerUI> _object_pooler_ui;
    Ref<Camera> _camera;
    Ref<Rectangle> _rect_transform;
    NEEDS(_shared_is, _canvas_group_controller, _object_pooler_ui, _camera, _rect_transform);

    InventorySpace* _inventory_space() const { return _shared_is->Value(); }
    const SlotPanels& tiles() const { return _active_slot_list; }

    virtual void DoAction(InventorySlot& slot);
    virtual bool IsInteractable(InventorySlot& slot);
    virtual void ShowInventoryChange(Item* item, int count);

protected:
    void ListenToTheBag(bool active);
    void FillTiles();

    SlotPanels _active_slot_list;
    InventorySlots _slots;
    Ref<SceneObject> _target;
};

class InventoryContextualPanelRing : public InventoryContextualOffer {
public:
    SharedInventorySpace* _shared_is_invisible = nullptr;  // the tools, which come first
    Ref<Button> _show_more_button;
    Ref<Rectangle> _bounds;      // its tiles stay in here while the target is on the screen
    Vec2 _tile_reach{100, 110};  // from a tile's middle to the end of its name and price
    GameEventData* _show_inventory_panel_contextual_with_item_type = nullptr;
    GameEvent* _deselect_all_dont_alert = nullptr;
    int _max_num_panels = 6;
    float _radius = 200;
    float _ring_position_offset_in_radians = 1;
    NEEDS(_shared_is_invisible, _show_more_button, _bounds, _show_inventory_panel_contextual_with_item_type,
          _deselect_all_dont_alert);

    InventorySpace* _inventory_space_invisible() const { return _shared_is_invisible->Value(); }

    // An InventoryContextualItem.
    void ShowWithItemType(const Payload& request);
    // As its panel shows and hides.
    void SetActive(bool active);
    void ShowInventoryChange(Item* item, int count) override;
    void ShowFullOptions();
    void UpdatePosition();

protected:
    void Started() override;

private:
    void UpdateContents();
    void PlaceOnRing(SceneObject& object, int index);
    Routine FollowTarget();

    InventoryContextualItem _inventory_contextual_item;
    bool _active = false;
    std::optional<Vec2> _target_last_pixel;
    Rect _room;  // around the tiles that are shown, from its middle
    Routine _update_routine;
};

class InventoryContextualPanel : public InventoryContextualOffer {
public:
    SharedVector3* _input_mouse_down_screen_position = nullptr;
    bool _use_dynamic_position = true;  // near the finger
    Vec3 _mouse_position_offset{0, -300, 0};
    Ref<RisingTextDisplay> _rising_text_display;
    Ref<OptionButton> _sort_option_button;
    std::vector<InventorySlotSortOption*> _sort_options;
    Ref<GridContentResizer> _grid_content_resizer;
    Ref<Button> _maximize_button;
    SharedBool* _contextual_inventory_maximizable = nullptr;
    Vec2 _normal_size{0, 425}, _normal_position{0, 0};
    Vec2 _max_size{0, 850}, _max_position{0, 425};
    bool _allow_maximize = false;
    NEEDS(_rising_text_display, _sort_option_button, _grid_content_resizer, _maximize_button);

    // An InventoryContextualItem.
    void ShowWithItemType(const Payload& request);
    // These two keep the target and the action.
    void ShowOfItemType(ItemType* type) { ShowWithItemTypes({type}); }
    void ShowWithItemTypes(const std::vector<ItemType*>& types);
    // An InventoryContextualPanelData.
    void SetActiveWithICPData(const Payload& request);
    // An InventoryCustomInteractionOfType, for this list's own space.
    void SetActiveWithCustomInteraction(const Payload& request);
    void SetActive(bool active);
    void Reset() { Aim(nullptr, {}, {}); }

    void UpdateContents(InventorySlots slots, bool show_cost);
    void UpdatePosition();
    void MaximizeWindow();
    void SortInventory(int option, bool toggled);

    void DoAction(InventorySlot& slot) override;
    bool IsInteractable(InventorySlot& slot) override;
    void ShowInventoryChange(Item* item, int count) override;

protected:
    void Started() override;

private:
    void Aim(SceneObject* target, SlotAction action, SlotTest is_interactable);
    void UpdateListeners(bool active);

    SlotAction _action;
    SlotTest _is_interactable_delegate;
};

// A button that lists the bag's items of one type.
class InventoryTypeOnClick : public Component {
public:
    GameEventData* _show_inventory_contextual_panel = nullptr;
    ItemType* _inventory_item_type = nullptr;
    NEEDS(_show_inventory_contextual_panel, _inventory_item_type);

    void HandleOnClick();
};
