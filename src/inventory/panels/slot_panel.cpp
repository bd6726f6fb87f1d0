/*
 * Runs one tile of an inventory grid: it draws a slot, answers taps and can be carried to another
 * place. Setup hands it the slot and the callbacks that decide what a tap does, and EnableDragDrop
 * those for drops and insertions. Touches arrive through the long press button, and
 * _organize_mode_is_active chooses between tapping and lifting. A lifted tile leaves its grid
 * while a placeholder keeps the gap, until FinishDrag puts it back and reports the new index. The
 * list functions at the end repeat such calls over many tiles.
 */
#include "inventory/panels/slot_panel.h"

#include "economy/currency.h"
#include "engine/canvas/canvas_tweens.h"
#include "engine/canvas/scroll_view.h"
#include "engine/scene/frame_time.h"
#include "framework/event_channels.h"
#include "framework/number_display.h"
#include "inventory/items.h"
#include "ui/settings/styles.h"
#include "ui/texts/translations.h"

namespace {

constexpr double kPressTime = 0.06;
constexpr double kFastTaps = 0.25;  // seconds between taps on a ware of which only the first is meant

// Two above the grid: outside the list that clips it.
SceneObject* AboveTheList(const SceneObject& grid) {
    return grid.parent()->parent();
}

}  // namespace

// A null sprite hides the whole panel, not just the image.
void InventorySlotSubImagePanel::SetImage(const Sprite* sprite) {
    _panel->SetActive(sprite);
    _image->SetSprite(sprite);
}

void InventorySlotSubTextPanel::Set(const std::string& text) {
    _panel->SetActive(!text.empty());
    _text->SetText(text);
}

// --- What it shows

void InventorySlotPanel::Created() {
    // There may be no list around the tile, so the drag code checks this before using it.
    _scroll_rect = object().GetAbove<ScrollView>();
    SetupNormalInteraction();
}

void InventorySlotPanel::Setup(std::shared_ptr<InventorySlot> slot, SlotAction on_click, SlotTest bool_delegate,
                               bool animated) {
    bool was_another = slot != _inventory_slot;  // its count is no change of this one's
    _inventory_slot = std::move(slot);
    _on_click = std::move(on_click);
    _bool_delegate = std::move(bool_delegate);
    // UpdateContent does nothing while this is false, so it has to be set first.
    is_setup = true;
    UpdateContent(animated && !was_another, true);
    UpdateCost(_num_to_purchase);
    UpdateCostColor();
}

// The old routine is stopped first, so repeated calls never leave two of them running. Passing
// false does no more than that; the object itself stays as it is.
void InventorySlotPanel::SetActive(bool active) {
    _update_routine.Stop();
    if (!active || !is_setup)
        return;
    _interactable = IsInteractable();
    UpdateButtonStatus();
    if (object().awake())
        _update_routine = StartRoutine(CheckEverySecond());
}

// Looks again at conditions that can change while the tile is showing. It ends by itself once
// Reset has cleared is_setup.
Routine InventorySlotPanel::CheckEverySecond() {
    while (true) {
        co_await Wait::Seconds(1);
        if (!is_setup)
            co_return;
        CheckLock();
        CheckButtonStatus();
    }
}

void InventorySlotPanel::Reset() {
    // Cleared before the drag is ended, so that the old inventory is not reordered by a tile that
    // is being emptied.
    _insert_slot = {};
    FinishDrag();  // a finger may still carry it
    Setup(_empty_slot, {}, {}, false);
    // Called only to clear the callbacks and pointers. It also turns dragging on, so
    // DisableDragDrop has to come after it.
    EnableDragDrop({}, {}, {}, nullptr, nullptr, 0);
    DisableDragDrop();
    _allow_show_more_info = false;
    SetActive(true);
    SetupNormalInteraction();
    // Comes last because Setup raises the flag and SetActive needs it to repaint. The routine that
    // was just started sees it after a second and ends.
    is_setup = false;
}

void InventorySlotPanel::Reset(bool show_cost) {
    _show_cost = show_cost;
    Reset();
}

std::string InventorySlotPanel::_human_readable_name() const {
    return "[ISP for " + (_inventory_slot && _inventory_slot->item ? _inventory_slot->item->GetName() : "empty") + "]";
}

void InventorySlotPanel::UpdateContent(bool animated, bool use_unlock_condition) {
    if (!is_setup)
        return;
    const Item& item = *_inventory_slot->item;
    _display_name->SetText(item.GetNameSimple(), item.IsRightToLeft());
    UpdateCount(animated);
    const Sprite* icon = item.GetIcon();
    _image->object().SetActive(icon);
    _image->SetSprite(icon);
    if (_sub_image_1)
        _sub_image_1->SetImage(item.GetIconSecondary());
    if (_sub_image_2)
        _sub_image_2->SetImage(item.GetIconTertiary());
    if (_sub_text_1)
        _sub_text_1->Set(item.GetSubText());

    // Takes off a lock left by earlier content before a new one can be put on.
    UpdateUnlockConditions({});
    if (!use_unlock_condition)
        return;
    // A ware is locked by its unmet conditions. A temporary slot is locked without any condition
    // in the list, so CheckLock leaves that lock alone.
    if (_inventory_slot->is_for_sale)
        UpdateUnlockConditions({item.unlock_condition, item.purchase_condition});
    else if (_inventory_slot->is_temp)
        Lock(_td_no_room->text);
}

void InventorySlotPanel::UpdateCount(bool animated) {
    // A count that is cut short could leave the text too large or too small, so the scale is reset
    // as well.
    _count_animation.Kill();
    SceneObject& text = _count->object();
    text.SetLocalScale(1);
    // Unlimited slots count as 0, which shows no number.
    int count = _inventory_slot->unlimited ? 0 : _inventory_slot->count;
    int before = std::exchange(_shown_count, count);
    if (_count_panel)
        _count_panel->SetActive(count != 0);
    // Only a change between two positive counts is animated. From 3 to 5 the text swells to 1.2
    // for 0.6 seconds and shrinks back in 0.4, just as the one-second count ends; from 0 to 5 it
    // is set at once.
    if (!animated || before <= 0 || count <= 0 || before == count) {
        _count->SetText(count == 0 ? "" : Format("{0}", count));
        return;
    }
    Sequence counting;
    counting.Append(Tweens::Scale(text, count > before ? 1.2f : 0.8f, 0.6));
    counting.Join(Tweens::Count(*_count, before, count, 1));
    _count_animation = counting.Insert(0.6, Tweens::Scale(text, 1, 0.4));
}

// The first unmet condition supplies the text of the lock; later ones are not mentioned until it
// is met.
void InventorySlotPanel::UpdateUnlockConditions(const std::vector<ConditionCount>& conditions) {
    _locked_panel->SetActive(false);
    // CheckLock passes this same vector in, so it may be assigned to itself, which a vector
    // allows.
    _unlock_conditions = conditions;
    for (const ConditionCount& condition : conditions)
        if (!condition.IsMet())
            return Lock(condition.GetDescription());
}

void InventorySlotPanel::CheckLock() {
    // The tile is up to date when "all met" and "locked" differ. With one of two conditions unmet
    // and the lock on, that is false against true, and nothing is redrawn.
    if (_unlock_conditions.empty() || std::ranges::all_of(_unlock_conditions, &ConditionCount::IsMet) != is_locked())
        return;
    UpdateUnlockConditions(_unlock_conditions);
    UpdateButtonStatus();
}

void InventorySlotPanel::Lock(const std::string& reason) {
    _locked_panel->SetActive(true);
    _locked_text->SetText(reason);
}

// Emptiness is tested first because the rest reads the item.
bool InventorySlotPanel::HasCost() const {
    return !is_empty() && (_inventory_slot->is_for_sale || _inventory_slot->item->has_cost_to_use) &&
           _inventory_slot->item->CanLevelUp();
}

void InventorySlotPanel::UpdateCost(int num_to_purchase) {
    // Remembered so that later repaints, such as the one after a tap, show the price for the same
    // number.
    _num_to_purchase = num_to_purchase;
    bool is_shown = _show_cost && HasCost();
    std::string text;
    if (is_shown) {
        const Item& item = *_inventory_slot->item;
        text = DisplayNumberConverter::ConvertNumber(item.GetCost(num_to_purchase), 10) +
               item.GetCostCurrency()->type->sprite_string();
    }
    _cost->SetText(text);
    _cost->object().SetActive(is_shown);
    if (_cost_panel)
        _cost_panel->SetActive(is_shown);
}

// Judges by the number last given to UpdateCost, so that call has to come first when the number
// changes.
void InventorySlotPanel::UpdateCostColor() {
    if (!HasCost())
        return;
    const StyleType& style = *_shared_style_type->Value();
    if (!_inventory_slot->item->Enough(_num_to_purchase))
        _cost->SetColor(style.text_inactive_color);
    else
        _cost->SetColor(_text_on_colored_background ? style.text_colored_background_color : style.text_color);
}

void InventorySlotPanel::SetButtonText(const std::string& text) {
    if (_button_text)
        _button_text->SetText(text);
}

// --- Taps

void InventorySlotPanel::CheckButtonStatus() {
    // The exchange stores the new answer while comparing it with the old one, so the tile is
    // repainted only on a change.
    if (bool interactable = IsInteractable(); std::exchange(_interactable, interactable) != interactable)
        UpdateButtonStatus();
}

// Paints from the stored _interactable without asking again, so callers refresh it first. A lock
// greys the background, but the icon fades only when the tile is not interactable.
void InventorySlotPanel::UpdateButtonStatus() {
    const StyleType& style = *_shared_style_type->Value();
    _background_image->SetColor(_interactable && !is_locked() ? style.button_color : style.button_inactive_color);
    if (_fade_image_on_interactable)
        _image->SetColor(_interactable ? Color() : _inactive_color);
    UpdateCostColor();
}

// Runs at creation and on each Reset, so old listeners are removed first; otherwise one tap would
// be handled several times.
void InventorySlotPanel::SetupNormalInteraction() {
    auto only = [this](Event<>& notice, void (InventorySlotPanel::*method)()) {
        notice.RemoveAll();
        notice.Add(this, method);
    };
    only(_long_press_button->onPointerDown, &InventorySlotPanel::HandlePointerDown);
    only(_long_press_button->onShortPress, &InventorySlotPanel::HandleShortPress);
    only(_long_press_button->onPointerUp, &InventorySlotPanel::FinishDrag);
    only(_long_press_button->onPointerUpDragging, &InventorySlotPanel::AnimateRelease);
    _organize_mode_is_active = false;
}

void InventorySlotPanel::HandlePointerDown() {
    if (_organize_mode_is_active)
        StartDrag();
    else
        AnimateTap();
}

void InventorySlotPanel::HandleShortPress() {
    AnimateRelease();
    if (!_organize_mode_is_active)
        OnClick();
}

void InventorySlotPanel::OnClick() {
    // The time is stored even for a tap that is dropped. With taps on a ware at 10.0, 10.2 and
    // 10.4 seconds, both later ones come 0.2 after the one before and are ignored.
    const bool is_fast = FrameTime::Now() - std::exchange(_last_tapped, FrameTime::Now()) < kFastTaps;
    if (_inventory_slot->is_for_sale ? is_fast || PointerEvents::TapsInTurn() == 2 : PointerEvents::IsDoubleTap())
        return;
    // A tap that can't act explains the item instead, if the tile allows it.
    if (!IsInteractable() || is_locked())
        return ShowMoreInfo();
    // The action may set this very tile up anew.
    std::shared_ptr<InventorySlot> slot = _inventory_slot;
    SlotAction action = _on_click;
    action(*slot);
    // Reads the member again, not the local copy, so the tile shows whichever slot it holds after
    // the action.
    UpdateCount(false);
    UpdateCost(_num_to_purchase);
}

void InventorySlotPanel::ShowMoreInfo() {
    if (!is_empty() && _allow_show_more_info)
        _show_slot_info_panel->Raise(name(), this);
}

void InventorySlotPanel::AnimateTap() {
    if (is_empty())
        return;
    _animation.Kill();
    _animation = Tweens::Scale(object(), 0.9f, kPressTime).Eased(Ease::kInOutCubic);
}

void InventorySlotPanel::AnimateRelease() {
    // One touch can call this more than once, and a tile at rest needs nothing. The scale alone is
    // not enough to tell, since a press that has just begun may still be at 1.
    if (object().local_scale() == Vec3(1) && !_animation.IsAlive())
        return;
    _animation.Kill();
    Sequence release;
    release.Append(Tweens::Scale(object(), 1, kPressTime).Eased(Ease::kInOutCubic));
    _animation = release.Join(Tweens::Alpha(*_canvas_group, 1, kPressTime));
}

// --- Dragging

void InventorySlotPanel::EnableDragDrop(InsertAction insert_slot, PairAction on_drop, PairTest can_do_drop_action,
                                        SceneObject* placeholder, Rectangle* dragging_bounds, int max_sibling_index) {
    _insert_slot = std::move(insert_slot);
    _on_drop = std::move(on_drop);
    _can_do_drop_action = std::move(can_do_drop_action);
    _placeholder_object = placeholder;
    _dragging_bounds = dragging_bounds;
    // MovePlaceholder lets the gap go no further than this index.
    _max_sibling_index = max_sibling_index;
    _drag_and_droppable = true;
}

void InventorySlotPanel::EnableDragDrop(PairAction on_swap, SceneObject* placeholder) {
    // The insert and drop callbacks and the bounds stay as they were.
    _on_swap = std::move(on_swap);
    _placeholder_object = placeholder;
    _drag_and_droppable = true;
}

void InventorySlotPanel::SwapToOrganizeMode(bool active) {
    // Stays off for a tile without dragging, so EnableDragDrop has to be called before this.
    _organize_mode_is_active = active && _drag_and_droppable;
}

void InventorySlotPanel::SwapInventorySlots(InventorySlotPanel& other) {
    // The tiles keep their places and exchange only their slots. The callback below therefore gets
    // first the slot that this tile shows now.
    std::swap(_inventory_slot, other._inventory_slot);
    for (InventorySlotPanel* panel : {this, &other}) {
        panel->UpdateContent(false, true);
        panel->UpdateCost(_num_to_purchase);
        panel->UpdateCostColor();
    }
    _on_swap(*_inventory_slot, *other._inventory_slot);
}

void InventorySlotPanel::InsertInventorySlot(InventorySlotPanel& panel, int index) {
    // Local copies keep the slot and the callback alive if the call sets this tile up anew.
    std::shared_ptr<InventorySlot> slot = panel._inventory_slot;
    InsertAction insert = _insert_slot;
    insert(*slot, index);
}

void InventorySlotPanel::StartDrag() {
    if (!IsDragAndDropAllowed() || !_placeholder_object || _placeholder_object->active())
        return;  // another finger carries something: there is one gap for all
    // Keeps the whole tile inside, not just its middle. Bounds of 600 by 800 with a central pivot,
    // a tile of 100 by 100 and no padding give a range from (-250, -350) to (250, 350).
    if (_dragging_bounds) {
        const Vec2 margin = rectangle().size() / 2.f + _dragging_bounds_padding;
        const Vec2 corner = -_dragging_bounds->pivot() * _dragging_bounds->size();
        _dragging_min = corner + margin;
        _dragging_max = corner + _dragging_bounds->size() - margin;
    }
    _animation.Kill();
    Sequence lift;
    lift.Append(Tweens::Scale(object(), 1.1f, kPressTime).Eased(Ease::kInOutCubic));
    _animation = lift.Join(Tweens::Alpha(*_canvas_group, 0.7f, kPressTime));
    _drag_and_drop_initiated = true;
    _drag_highlight->SetEnabled(true);

    // While this is set the tile counts as lifted, and FinishDrag has something to put back.
    _parent_after_drag = object().parent();
    _sibling_index = _original_sibling_index = object().SiblingIndex();
    object().SetParent(AboveTheList(*_parent_after_drag), true);
    object().MoveToEnd();
    _placeholder_object->SetParent(_parent_after_drag);
    // The gap takes the index the tile has just left, so the other tiles don't close up.
    _placeholder_object->SetSiblingIndex(_sibling_index);
    _placeholder_object->SetActive(true);
    // Otherwise the carried tile would itself be found under the pointer and hide the one below.
    _canvas_group->interactable = _canvas_group->takes_pointer = false;
}

// Until the tile is lifted, a swipe that starts on it belongs to the list, which can then scroll.
// Once lifted, the list must stay still under it.
ScrollView* InventorySlotPanel::ScrollViewToHandOnTo() const {
    return _drag_and_drop_initiated ? nullptr : _scroll_rect.get();
}

void InventorySlotPanel::OnInitializePotentialDrag(const PointerEvent& event) {
    if (ScrollView* view = ScrollViewToHandOnTo())
        view->OnInitializePotentialDrag(event);
}

void InventorySlotPanel::OnBeginDrag(const PointerEvent& event) {
    if (ScrollView* view = ScrollViewToHandOnTo())
        view->OnBeginDrag(event);
}

void InventorySlotPanel::OnDrag(const PointerEvent& event) {
    if (ScrollView* view = ScrollViewToHandOnTo())
        view->OnDrag(event);
    if (!_drag_and_drop_initiated)
        return;
    // The order matters: the search measures from the tile's new position, and the gap depends on
    // the tile found.
    FollowPointer(event.position);
    FindTileUnderneath(event);
    MovePlaceholder();
}

void InventorySlotPanel::OnEndDrag(const PointerEvent& event) {
    if (ScrollView* view = ScrollViewToHandOnTo())
        view->OnEndDrag(event);
    FinishDrag();
}

void InventorySlotPanel::FindTileUnderneath(const PointerEvent& event) {
    InventorySlotPanel* nearest = nullptr;
    auto distance = [&](const InventorySlotPanel* tile) {
        return glm::distance(tile->object().position(), object().position());
    };
    // Several tiles can lie under the pointer. The one closest to the carried tile wins, and on a
    // tie the later one.
    for (SceneObject* below : event.ObjectsBelow())
        if (auto* tile = below->Get<InventorySlotPanel>(); tile && (!nearest || distance(tile) <= distance(nearest)))
            nearest = tile;
    if (_isp_underneath == nearest)
        return;
    if (_isp_underneath)
        _isp_underneath->_drag_highlight->SetEnabled(false);
    _isp_underneath = nearest;
    // The highlight tells that letting go here would be accepted, not merely that a tile is there.
    if (nearest && _can_do_drop_action)
        nearest->_drag_highlight->SetEnabled(_can_do_drop_action(*_inventory_slot, *nearest->_inventory_slot));
}

int InventorySlotPanel::GetSiblingIndexForPlaceholder(int placeholder_index, int underneath_index, float distance_x,
                                                      float distance_y, Vec3 dragged, Vec3 underneath) {
    // The axis with the larger distance decides, and onward is positive to the right or downwards,
    // the way indexes grow. With the gap at 2 and the tile below at 5, being 30 to its right moves
    // the gap to 5, while being 30 to its left leaves it at 2.
    float onward = distance_x > distance_y ? dragged.x - underneath.x : underneath.y - dragged.y;
    bool has_passed = underneath_index > placeholder_index ? onward > 0 : onward < 0;
    return has_passed ? underneath_index : placeholder_index;
}

void InventorySlotPanel::MovePlaceholder() {
    // A tile in another grid can't move this grid's gap, because its index means nothing here.
    if (!_isp_underneath || _isp_underneath->object().parent() != _parent_after_drag)
        return;
    const SceneObject& underneath = _isp_underneath->object();
    const Vec3 apart = glm::abs(object().position() - underneath.position());
    _placeholder_object->SetSiblingIndex(GetSiblingIndexForPlaceholder(
        _placeholder_object->SiblingIndex(), std::min(underneath.SiblingIndex(), _max_sibling_index), apart.x, apart.y,
        object().position(), underneath.position()));
    // Read back from the scene, as FinishDrag reports this index after the placeholder has gone.
    _sibling_index = _placeholder_object->SiblingIndex();
}

void InventorySlotPanel::FollowPointer(Vec2 pixel) {
    const Rectangle& space = _dragging_bounds ? *_dragging_bounds : *rectangle().parent();
    const Vec2 wanted = space.FromPointer(pixel);
    const Vec2 place = _dragging_bounds ? glm::clamp(wanted, _dragging_min, _dragging_max) : wanted;
    // Pulling past the upper or lower bound scrolls the list by the excess, one step for each drag
    // event. An excess of -30 over content 1500 high lowers the position by 0.02, if the velocity
    // limit allows 30.
    if (_scroll_rect && place.y != wanted.y) {
        float step = std::clamp(wanted.y - place.y, -_max_scroll_velocity, _max_scroll_velocity);
        float position = _scroll_rect->vertical_position() + step / _scroll_rect->content().height();
        _scroll_rect->SetVerticalPosition(std::clamp(position, 0.f, 1.f));
    }
    object().SetPosition(space.object().ToWorld(Vec3(place, 0)));
}

void InventorySlotPanel::OnDrop(const PointerEvent& event) {
    auto* dragged = event.dragged ? event.dragged->Get<InventorySlotPanel>() : nullptr;
    // A tile that was dragged but never lifted, as when a swipe scrolls the list, is no drop.
    // Temporary slots are refused too.
    if (!IsDragAndDropAllowed() || !dragged || !dragged->_drag_and_drop_initiated || dragged->_inventory_slot->is_temp)
        return;
    // Both slots are held here because the callback may give the tiles other ones.
    std::shared_ptr<InventorySlot> from = dragged->_inventory_slot, to = _inventory_slot;
    PairAction drop = _on_drop;
    drop(*from, *to);
}

void InventorySlotPanel::FinishDrag() {
    AnimateRelease();  // also after a long press, which is neither a tap nor a drag
    // Pointer up and the end of the drag can both arrive for one gesture; the second finds nothing
    // to put back.
    if (!_parent_after_drag)
        return;
    // Cleared before anything else, so a Reset caused by the insertion below can't end the same
    // drag twice.
    SceneObject& grid = *std::exchange(_parent_after_drag, nullptr);
    _drag_highlight->SetEnabled(false);
    if (_placeholder_object) {
        _placeholder_object->SetActive(false);
        // Moved out of the grid, where it would take up an index among the tiles.
        _placeholder_object->SetParent(AboveTheList(grid));
    }
    object().SetParent(&grid);
    // The tile itself goes back to where it came from, and only the slot is to move. Lifted from 2
    // with the gap at 5, the tile returns to 2 and the callback gets 5.
    object().SetSiblingIndex(_original_sibling_index);
    if (InventorySlotPanel* underneath = std::exchange(_isp_underneath, nullptr))
        underneath->_drag_highlight->SetEnabled(false);
    InsertInventorySlot(*this, _sibling_index);
    _canvas_group->interactable = _canvas_group->takes_pointer = true;
    _drag_and_drop_initiated = false;
}

// --- Several

void SlotPanels::Fill(const InventorySlots& slots, const SlotAction& on_click, const SlotTest& is_interactable,
                      const Component& owner) const {
    for (size_t index = 0; index < slots.size(); ++index) {
        // With 12 slots and 10 tiles the first 10 are shown and the rest are dropped with one
        // warning. With fewer slots than tiles, the spare tiles are left untouched.
        if (index == size())
            return Log::Warning(owner.name() + " Too many results returned to display", &owner);
        at(index)->Setup(slots[index], on_click, is_interactable, false);
        at(index)->object().SetActive(true);
    }
}

void SlotPanels::SetActive(bool active) const {
    // Starts or stops each tile's own checks; it doesn't show or hide the objects.
    for (const auto& panel : *this)
        panel->SetActive(active);
}

void SlotPanels::UpdateContent() const {
    // Counts jump to their new value without animation, and locks are worked out again.
    for (const auto& panel : *this)
        panel->UpdateContent(false, true);
}

void SlotPanels::UpdateCost(int num_to_purchase) const {
    for (const auto& panel : *this)
        panel->UpdateCost(num_to_purchase);
}
