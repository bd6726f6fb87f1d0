// The tile that shows one slot: in the ring, in the bag, on the store's shelf. A tap does what its owner says, or else
// tells what the item is. While the bag is being tidied, tiles are dragged.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "economy/condition.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"
#include "framework/listening.h"
#include "inventory/inventory_requests.h"
#include "inventory/inventory_space.h"

class GameEventData;
class ScrollView;
class SharedStyleType;

// A badge on a tile, which is there only while it has a picture.
class InventorySlotSubImagePanel : public Component {
public:
    Ref<Image> _image;
    Ref<SceneObject> _panel;
    NEEDS(_image, _panel);

    void SetImage(const Sprite* sprite);
};

// The same with a text.
class InventorySlotSubTextPanel : public Component {
public:
    Ref<Label> _text;
    Ref<SceneObject> _panel;
    NEEDS(_text, _panel);

    void Set(const std::string& text);
};

class InventorySlotPanel : public Element, public DragHandler, public DropHandler {
public:
    using PairAction = Callback<InventorySlot&, InventorySlot&>;  // the dragged one first
    using PairTest = std::function<bool(InventorySlot&, InventorySlot&)>;
    using InsertAction = Callback<InventorySlot&, int>;

    bool is_setup = false;
    bool _fade_image_on_interactable = true;
    bool _show_cost = true;
    float _dragging_bounds_padding = 10;
    float _max_scroll_velocity = 200;  // canvas units for each move of the finger
    Ref<Label> _display_name, _count, _cost, _locked_text, _button_text;
    Ref<Image> _image, _background_image, _drag_highlight;
    Color _inactive_color{1, 1, 1, 0.5f};
    Ref<SceneObject> _locked_panel, _cost_panel, _count_panel;
    Ref<CanvasGroup> _canvas_group;
    Ref<LongPressButton> _long_press_button;
    Ref<InventorySlotSubImagePanel> _sub_image_1, _sub_image_2;
    Ref<InventorySlotSubTextPanel> _sub_text_1;
    std::shared_ptr<InventorySlot> _empty_slot;
    GameEventData* _show_slot_info_panel = nullptr;
    SharedStyleType* _shared_style_type = nullptr;
    TranslationData* _td_no_room = nullptr;  // on a slot beyond the bag's size
    bool _text_on_colored_background = false;
    NEEDS(_display_name, _count, _cost, _locked_text, _image, _background_image, _drag_highlight, _locked_panel,
          _canvas_group, _long_press_button, _show_slot_info_panel, _shared_style_type, _td_no_room);

    // --- What it shows

    void Setup(std::shared_ptr<InventorySlot> slot, SlotAction on_click, SlotTest bool_delegate, bool animated);
    // While active it asks once a second whether it can be tapped, and whether it is still locked.
    void SetActive(bool active);
    void Reset();
    void Reset(bool show_cost);

    const std::shared_ptr<InventorySlot>& inventory_slot() const { return _inventory_slot; }
    bool is_empty() const { return !_inventory_slot || _inventory_slot->item == _empty_slot->item; }
    bool is_locked() const { return _locked_panel->active(); }
    std::string _human_readable_name() const;

    void UpdateContent(bool animated, bool use_unlock_condition);
    void UpdateCount(bool animated);
    void UpdateUnlockCondition(const ConditionCount& condition) { UpdateUnlockConditions({condition}); }
    // The first that is not met locks it.
    void UpdateUnlockConditions(const std::vector<ConditionCount>& conditions);
    bool HasCost() const;
    void ShowCost(bool active) { _show_cost = active; }
    void UpdateCost(int num_to_purchase);
    void UpdateCostColor();
    void SetButtonText(const std::string& text);

    // --- Taps

    bool IsInteractable() const { return _bool_delegate && _bool_delegate(*_inventory_slot); }
    bool ButtonIsInteractable() const { return IsInteractable(); }
    void CheckButtonStatus();
    void UpdateButtonStatus();
    void SetupNormalInteraction();
    void OnClick();
    void SetShowMoreInfo(bool active) { _allow_show_more_info = active; }
    void ShowMoreInfo();
    void AnimateTap();
    void AnimateRelease();

    // --- Dragging

    void EnableDragDrop(InsertAction insert_slot, PairAction on_drop, PairTest can_do_drop_action,
                        SceneObject* placeholder, Rectangle* dragging_bounds, int max_sibling_index);
    void EnableDragDrop(PairAction on_swap, SceneObject* placeholder);
    void DisableDragDrop() { _drag_and_droppable = false; }
    bool IsDragAndDropAllowed() const { return _drag_and_droppable && !_inventory_slot->is_temp; }
    // A press picks the tile up, and a tap does nothing.
    void SwapToOrganizeMode(bool active);
    void SwapInventorySlots(InventorySlotPanel& other);
    void InsertInventorySlot(InventorySlotPanel& panel, int index);
    // The gap moves to the tile underneath once the dragged one has passed its middle.
    static int GetSiblingIndexForPlaceholder(int placeholder_index, int underneath_index, float distance_x,
                                             float distance_y, Vec3 dragged, Vec3 underneath);

    void OnDrop(const PointerEvent& event) override;
    void OnInitializePotentialDrag(const PointerEvent& event) override;
    void OnBeginDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent& event) override;

protected:
    void Created() override;

private:
    Routine CheckEverySecond();
    void CheckLock();
    void Lock(const std::string& reason);
    void HandlePointerDown();
    void HandleShortPress();
    void StartDrag();
    void FindTileUnderneath(const PointerEvent& event);
    void MovePlaceholder();
    void FollowPointer(Vec2 pixel);
    void FinishDrag();
    ScrollView* ScrollViewToHandOnTo() const;

    std::shared_ptr<InventorySlot> _inventory_slot;
    std::vector<ConditionCount> _unlock_conditions;
    SlotTest _bool_delegate;
    SlotAction _on_click;
    Routine _update_routine;
    Tween _animation, _count_animation;
    int _shown_count = 0;
    int _num_to_purchase = 1;
    double _last_tapped = -1;  // by the frames' clock, also when it ignored the tap
    bool _interactable = false;
    bool _allow_show_more_info = true;

    PairTest _can_do_drop_action;
    PairAction _on_swap, _on_drop;
    InsertAction _insert_slot;
    Ref<SceneObject> _parent_after_drag, _placeholder_object;
    Ref<Rectangle> _dragging_bounds;
    Ref<ScrollView> _scroll_rect;
    Ref<InventorySlotPanel> _isp_underneath;
    int _sibling_index = 0, _original_sibling_index = 0, _max_sibling_index = 0;
    Vec2 _dragging_min{0}, _dragging_max{0};  // of its middle, within the bounds
    bool _drag_and_droppable = false;
    bool _drag_and_drop_initiated = false;
    bool _organize_mode_is_active = false;
};

// The tiles that a screen holds, in the order of their slots.
class SlotPanels : public std::vector<Ref<InventorySlotPanel>> {
public:
    // Each slot gets the tile at its place, which wakes. Slots beyond the last tile are left out with a warning.
    void Fill(const InventorySlots& slots, const SlotAction& on_click, const SlotTest& is_interactable,
              const Component& owner) const;
    void SetActive(bool active) const;
    void UpdateContent() const;
    void UpdateCost(int num_to_purchase) const;
};
