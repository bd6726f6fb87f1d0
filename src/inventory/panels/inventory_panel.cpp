/*
 * Shows the slots of one inventory space as tiles and redraws them when the space reports a
 * change. UpdateContents first brings the number of tiles into line, taking them from a dynamic
 * grid or a pool, then hands each its slot and callbacks. A tap runs the current action, or uses
 * the item if there is none. Moving and trashing are modes kept in shared booleans: each puts its
 * own action in place, restores the earlier one when it ends, and shuts the other out. Hiding
 * removes the listeners and clears every action.
 */
#include "inventory/panels/inventory_panel.h"

#include "inventory/items.h"
#include "inventory/slot_sorting.h"
#include "ui/lists/grid_resizers.h"
#include "ui/lists/switchable_grid.h"
#include "ui/messages/rising_texts.h"
#include "ui/panels/panels.h"
#include "ui/widgets/options.h"

namespace {

void ShowIf(const Ref<SceneObject>& button, bool is_offered) {
    if (button)
        button->SetActive(is_offered);
}

bool IsOn(const SharedBool* flag) {
    // A flag that was not supplied counts as off.
    return flag && flag->Value();
}

}  // namespace

void InventoryPanel::Started() {
    ShowIf(_moveable_button, _allow_drag_and_drop);
    ShowIf(_trash_button, _allow_trash);
    ShowIf(_maximize_button, _allow_maximize);
    if (_option_button)
        _option_button->Setup(InventorySlotSortOption::ShortNames(_sort_options),
                              {this, &InventoryPanel::SortInventory}, name());
    _canvas_group_controller->OnBeforeShow.Add(this, &InventoryPanel::OnBeforeShow);
    _canvas_group_controller->OnBeforeHide.Add(this, &InventoryPanel::OnBeforeHide);
    SetDynamicGridActive(_use_dynamic_grid);
    if (_using_dynamic_grid())
        _dynamic_grid_controller->Setup();
}

void InventoryPanel::SetDynamicGridActive(bool status) {
    if (_dynamic_grid_controller)
        _dynamic_grid_controller->object().SetActive(status);
}

// --- Showing

void InventoryPanel::ShowSpace(InventorySpace& space) {
    // The space comes first, since SetActive fills the tiles from it.
    UpdateInventorySpace(&space);
    SetActive(true);
}

void InventoryPanel::SetActiveWithCustomInteraction(const Payload& request) {
    const auto* wanted = request.As<InventoryCustomInteraction>();
    if (!wanted)
        return;
    // Action and test stay in force until the panel hides, when ResetPanel clears them.
    _action = wanted->action;
    _is_interactable_delegate = wanted->is_interactable;
    ShowSpace(*wanted->inventory_space);
}

void InventoryPanel::UpdateInventorySpace(InventorySpace* space) {
    // Taken off while the pointer still names the old space, which would otherwise go on calling
    // this panel. The new one is listened to only if the panel is open.
    UpdateListeners(false);
    _inventory_space = space;
    UpdateListeners(_canvas_group_controller->is_active());
}

void InventoryPanel::SetActive(bool active) {
    // The layout changed while the panel was closed, so its tiles still belong to the old one.
    // They are handed back there and fetched anew.
    if (active && _dynamic_index_has_changed_since_last_open()) {
        ResetAndUpdateContent(_last_dynamic_index);
        _canvas_group_controller->SetActive(true);
        return;
    }
    // Filled before the panel shows, so the tiles of an earlier space do not appear.
    if (active)
        UpdateContents(false);
    _canvas_group_controller->SetActive(active);
    _active_slot_list.SetActive(active);
    if (active)
        _grid_content_resizer->Do(true);
}

bool InventoryPanel::_dynamic_index_has_changed_since_last_open() const {
    return _using_dynamic_grid() && _dynamic_grid_controller->current_setup()->Value() != _last_dynamic_index;
}

void InventoryPanel::GeneratePanelsToMax() {
    SlotPanels& tiles = _active_slot_list;
    const bool sells_slots = _inventory_space->can_expand && _inventory_space->show_expansion_slot;
    // The flag counts as 0 or 1: a space with 12 slots that also sells one gets 13 tiles.
    const size_t wanted = _inventory_space->slots.size() + sells_slots;
    const bool was_right = tiles.size() == wanted;
    for (; tiles.size() > wanted; tiles.pop_back()) {
        InventorySlotPanel& tile = *tiles.back();
        // Cleared and switched off before it goes back, so the next user does not inherit its
        // slot.
        tile.Reset();
        tile.SetActive(false);
        if (_using_dynamic_grid())
            _dynamic_grid_controller->ReturnGridItemForCurrentSetup(&tile.object());
        else
            _object_pooler_ui->Return(&tile.object());
    }
    while (tiles.size() < wanted) {
        SceneObject* tile = _using_dynamic_grid() ? _dynamic_grid_controller->GetGridItem() : _object_pooler_ui->Get();
        tile->SetActive(true);
        tiles.push_back(tile->Get<InventorySlotPanel>());
        // Remembers the layout the tiles came from; they have to be returned to that one after a
        // switch.
        if (_dynamic_grid_controller)
            _last_dynamic_index = _dynamic_grid_controller->current_setup()->Value();
    }
    _grid_content_resizer->Do(false);
    if (was_right && _maximize_is_dynamic && _allow_maximize && IsOn(_player_inventory_maximizable))
        MaximizeWindow();
}

void InventoryPanel::UpdateContents(bool animated) {
    if (!_inventory_space)
        return;
    GeneratePanelsToMax();
    const InventorySlots& slots = _inventory_space->slots;
    for (size_t index = 0; index < _active_slot_list.size(); ++index) {
        InventorySlotPanel& tile = *_active_slot_list[index];
        // Index 12 in a space of 12 slots lies past the real ones and so is the slot for sale.
        const bool sells_slots = index >= slots.size();
        tile.Setup(
            sells_slots ? _inventory_space->GetExpansionSlot() : slots[index], {this, &InventoryPanel::DoAction},
            [this](InventorySlot& slot) { return IsInteractable(slot); }, animated);
        tile.SetShowMoreInfo(_allow_show_more_info);
        // The slot for sale cannot be dragged, and the last index passed on is that of the last
        // real slot.
        if (_allow_drag_and_drop && !sells_slots)
            tile.EnableDragDrop(
                {this, &InventoryPanel::InsertInventorySlotAtPosition}, {this, &InventoryPanel::CombineStacks},
                [this](InventorySlot& from, InventorySlot& to) { return CanCombineStacks(from, to); },
                _placeholder_object, _interior_bounds, int(slots.size()) - 1);
    }
}

void InventoryPanel::UpdateContentAndSetActive() {
    UpdateContents(true);
    _active_slot_list.SetActive(true);
}

// The tiles return to the layout they came from, not to the current one, and the list is emptied
// before UpdateContents fetches new tiles. Only reached with a dynamic grid in use.
void InventoryPanel::ResetAndUpdateContent(int previous_layout) {
    for (const auto& tile : _active_slot_list) {
        tile->Reset();
        tile->SetActive(false);
    }
    _dynamic_grid_controller->ReturnAllForGridSetup(previous_layout);
    _active_slot_list.clear();
    UpdateContents(false);
    _active_slot_list.SetActive(true);
    _grid_content_resizer->Do(true);
    // New tiles know nothing of a running mode, so it is ended and entered again for them.
    ResetAction();
}

void InventoryPanel::ShowInventoryChange(Item* item, int count) {
    if (count != 0)  // buying a slot takes nothing out of one
        _rising_text_display->ShowValueAndImage(count, item->GetIcon(), true);
    UpdateContentAndSetActive();
}

void InventoryPanel::OnBeforeHide() {
    // Goes before the reset, which sets the shared flags to false and would otherwise call the
    // mode handlers back through the listeners.
    UpdateListeners(false);
    ResetPanel();
    _active_slot_list.SetActive(false);  // whoever has closed it
}

// The same conditions decide about adding and removing, so the settings tested here must not
// change while the panel is listening.
void InventoryPanel::UpdateListeners(bool active) {
    if (!_inventory_space)
        return;
    ListenWhile(_inventory_space->on_item_added, active, this, &InventoryPanel::ShowInventoryChange);
    ListenWhile(_inventory_space->on_item_removed, active, this, &InventoryPanel::ShowInventoryChange);
    ListenWhile(_inventory_space->on_slot_updated, active, this, &InventoryPanel::UpdateContentAndSetActive);
    if (_allow_drag_and_drop && _player_inventory_movable)
        ListenWhile(_player_inventory_movable->OnValueChanged, active, this, &InventoryPanel::SetMoveAction);
    if (_allow_trash && _player_inventory_trashable)
        ListenWhile(_player_inventory_trashable->OnValueChanged, active, this, &InventoryPanel::SetTrashAction);
    if (_allow_maximize && _player_inventory_maximizable)
        ListenWhile(_player_inventory_maximizable->OnValueChanged, active, this, &InventoryPanel::MaximizeWindow);
    if (_using_dynamic_grid())
        ListenWhile(_dynamic_grid_controller->on_setup_changed, active, this, &InventoryPanel::ResetAndUpdateContent);
}

// --- What its tiles ask

void InventoryPanel::DoAction(InventorySlot& slot) {
    // A copy, as the action may replace _action while it is still running.
    if (SlotAction action = _action)
        action(slot);
    else if (slot.CanUse(nullptr))
        slot.Use(nullptr);
    else
        slot.item->TellWhyNot(*_inventory_space);
}

bool InventoryPanel::IsInteractable(InventorySlot& slot) {
    if (_is_interactable_delegate)
        return _is_interactable_delegate(slot);
    // An empty slot has no item and cannot be tapped under this default test.
    return slot.item && slot.item->IsInteractable(slot, nullptr);
}

void InventoryPanel::InsertInventorySlotAtPosition(InventorySlot& slot, int position) {
    _inventory_space->InsertSlotAtPosition(slot, position);
    UpdateContents(false);
}

void InventoryPanel::SwapInventorySlots(InventorySlot& slot_1, InventorySlot& slot_2) {
    _inventory_space->SwapSlots(slot_1, slot_2);
}

// --- Tidying and throwing away

bool InventoryPanel::is_organizing() const {
    return _allow_drag_and_drop && IsOn(_player_inventory_movable);
}

bool InventoryPanel::is_trashing() const {
    return _allow_trash && IsOn(_player_inventory_trashable);
}

// Called when the flag changes, whichever way. Ending the trash mode first matters: its end
// restores the earlier action A, so SetNewAction saves A as the previous one. Otherwise Trash
// would be saved and come back when moving ends.
void InventoryPanel::SetMoveAction() {
    if (!is_organizing()) {
        RevertPreviousAction();
        SwapToOrganizeMode(false);
        return;
    }
    RevertTrashAction();
    SwapToOrganizeMode(true);
    SetNewAction({this, &InventoryPanel::Move}, [this](InventorySlot& slot) { return CanMove(slot); });
}

void InventoryPanel::SetTrashAction() {
    if (!is_trashing())
        return RevertPreviousAction();
    // Also takes the tiles out of their organize look, as SetMoveAction does that once its flag is
    // off.
    RevertMoveAction();
    SetNewAction({this, &InventoryPanel::Trash}, [this](InventorySlot& slot) { return CanTrash(slot); });
}

void InventoryPanel::RevertMoveAction() {
    if (!is_organizing())
        return;
    _player_inventory_movable->SetValue(false);
    // Called directly so that the mode ends even when nobody listens to the flag, as during
    // hiding.
    SetMoveAction();
}

void InventoryPanel::RevertTrashAction() {
    if (!is_trashing())
        return;
    _player_inventory_trashable->SetValue(false);
    SetTrashAction();
}

// Any running mode has to be ended before this call, or its action would be saved as the one to
// return to. With no earlier action the saved one stays empty, and ending the mode brings back
// plain use.
void InventoryPanel::SetNewAction(SlotAction action, SlotTest is_interactable) {
    _has_new_action = true;
    if (_action)
        _prev_action = _action;
    if (_is_interactable_delegate)
        _prev_is_interactable_delegate = _is_interactable_delegate;
    _action = std::move(action);
    _is_interactable_delegate = std::move(is_interactable);
    CheckTiles();
}

void InventoryPanel::RevertPreviousAction() {
    // Without this guard a second call would put the emptied saved action in place of the one just
    // restored.
    if (!std::exchange(_has_new_action, false))
        return;  // a mode that ends for the other one asks twice
    _action = std::exchange(_prev_action, {});
    _is_interactable_delegate = std::exchange(_prev_is_interactable_delegate, {});
    CheckTiles();
}

void InventoryPanel::ResetAction() {
    RevertPreviousAction();
    if (is_trashing())
        SetTrashAction();
    else if (is_organizing())
        SetMoveAction();
}

void InventoryPanel::ResetPanel() {
    // The modes end first, since that switches off the shared flags; what they restore is then
    // cleared as well, custom actions included.
    RevertMoveAction();
    RevertTrashAction();
    _action = _prev_action = {};
    _is_interactable_delegate = _prev_is_interactable_delegate = {};
}

void InventoryPanel::CheckTiles() {
    for (const auto& tile : _active_slot_list)
        tile->CheckButtonStatus();
}

void InventoryPanel::SwapToOrganizeMode(bool active) {
    for (const auto& tile : _active_slot_list)
        tile->SwapToOrganizeMode(active);
}

void InventoryPanel::Trash(InventorySlot& slot) {
    // Nothing is removed here: the request goes to the amount dialog with the trash as its
    // destination. shared_from_this gives it a share in the slot and needs a slot already held by
    // a shared_ptr.
    _show_inventory_amount_selected_panel->Raise(
        name(), InventoryAmountSelectedData{_inventory_space, _inventory_space_trash, slot.shared_from_this(), false});
}

bool InventoryPanel::CanTrash(InventorySlot& slot) {
    return slot.item->type->can_trash;
}

void InventoryPanel::SortInventory(int option, bool toggled) {
    // Sorts the space itself, not just the view, so the order outlasts the panel.
    _inventory_space->Sort(*_sort_options.at(size_t(option)), toggled);
}

// --- Its size

void InventoryPanel::MaximizeWindow() {
    const Vec2 size = IsOn(_player_inventory_maximizable) ? GetMaxSize() : _normal_size;
    _rect_transform->SetSizeDelta(size);
    _rect_transform->SetAnchoredPosition(GetAnchoredPosition(size.x, size.y));
}

Vec2 InventoryPanel::GetMaxSize() const {
    if (!_content || !_maximize_is_dynamic)
        return _max_size;
    // Takes the normal width and the content's height. With a width of 600, content 900 high, a
    // padding of (0, 50) and a maximum of (800, 700), the size is (600, 950) and is cut to (600,
    // 700).
    const Vec2 size = Vec2(_normal_size.x, _content->height()) + _dynamic_size_padding;
    return _dynamic_size_has_max ? glm::min(size, _dynamic_size_max) : size;
}

Vec2 InventoryPanel::GetAnchoredPosition(float /*width*/, float height) const {
    // Moves up by half the growth: from 400 to 900 high that is 250, which keeps the lower edge in
    // place for a panel positioned by its middle.
    return _normal_position + Vec2(0, (height - _normal_size.y) / 2);
}
