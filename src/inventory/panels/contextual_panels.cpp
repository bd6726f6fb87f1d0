/*
 * Offers the items that fit a tapped target, as a ring around it or as a list. A request names an
 * item type or a use type, the matching slots are gathered, and pooled tiles are filled with them.
 * A tap goes through DoAction, which by default uses the item on the target and closes the view.
 * The ring follows its target by a routine and, when it cannot hold everything, passes its request
 * on through an event. The list can carry a caller's action and test instead. Both listen to the
 * bag while they are open.
 */
#include "inventory/panels/contextual_panels.h"

#include <numbers>

#include "engine/render/camera.h"
#include "framework/object_pools.h"
#include "inventory/items.h"
#include "inventory/slot_sorting.h"
#include "ui/lists/grid_resizers.h"
#include "ui/messages/rising_texts.h"
#include "ui/panels/panels.h"
#include "ui/view/off_screen.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/options.h"

namespace {

// The item type wins when a request names both; the use type counts only without it.
InventorySlots SlotsFor(const InventoryContextualItem& request, const InventorySpace& space) {
    return request.type ? space.GetSlotsOfType(request.type) : space.GetSlotsOfUseType(request.use_type);
}

// The lower end wins where they cross.
float Between(float value, float lower, float upper) {
    return value < lower ? lower : std::min(value, upper);
}

}  // namespace

// Both refusals return before anything is used or closed, so the player can pick another tile.
void InventoryContextualOffer::DoAction(InventorySlot& slot) {
    if (!slot.EnoughToUse())
        return Log::Warning(
            name() + " DoAction - Trying to use item with not enough count; shouldn't have gotten here. Silent failing",
            this);
    if (!slot.CanUse(_target)) {
        // The player hears the reason here; the log line below is not shown to him by this code.
        slot.item->TellWhyNot(*_inventory_space());
        return Log::Warning(name() + " DoAction - Can't use item", this);
    }
    slot.Use(_target);
    _active_slot_list.UpdateContent();
    _active_slot_list.SetActive(false);
    _canvas_group_controller->SetActive(false);
}

bool InventoryContextualOffer::IsInteractable(InventorySlot& slot) {
    return slot.item->IsInteractable(slot, _target);
}

void InventoryContextualOffer::ShowInventoryChange(Item*, int count) {
    if (count != 0)
        _active_slot_list.UpdateContent();
}

// The space is looked up at every call, so the call that ends the listening must find the same one
// as the call that began it.
void InventoryContextualOffer::ListenToTheBag(bool active) {
    InventorySpace* bag = _inventory_space();
    if (!bag)
        return;
    for (auto* notice : {&bag->on_item_added, &bag->on_item_removed})
        ListenWhile(*notice, active, this, &InventoryContextualOffer::ShowInventoryChange);
}

void InventoryContextualOffer::FillTiles() {
    // Although the base class is named here, DoAction and IsInteractable are virtual, so the
    // list's own versions are the ones that run.
    _active_slot_list.Fill(
        _slots, {this, &InventoryContextualOffer::DoAction},
        [this](InventorySlot& slot) { return IsInteractable(slot); }, *this);
}

// --- The ring

void InventoryContextualPanelRing::Started() {
    SetClick(*_show_more_button, this, &InventoryContextualPanelRing::ShowFullOptions);
    // Runs before the panel changes state, whoever changes it, so routine and listeners keep in
    // step with it.
    _canvas_group_controller->OnBeforeSetActive.Add(this, &InventoryContextualPanelRing::SetActive);
}

void InventoryContextualPanelRing::ShowWithItemType(const Payload& request) {
    const auto* wanted = request.As<InventoryContextualItem>();
    if (!wanted)
        return;
    // An open ring is closed first, which stops its routine and listeners before the new target is
    // stored.
    if (_active)
        _canvas_group_controller->SetActive(false, true);
    _inventory_contextual_item = *wanted;
    _target = wanted->game_object;
    // Without a target, or without any type, an open ring has been closed by now and no new one
    // opens.
    if (!_target || (!wanted->type && !wanted->use_type))
        return;
    // Has to precede the showing: SetActive wakes only those tiles whose objects have been
    // switched on here.
    UpdateContents();
    _canvas_group_controller->SetActive(true);
}

void InventoryContextualPanelRing::UpdateContents() {
    SlotPanels& tiles = _active_slot_list;
    // Tiles are fetched from the pool once and kept, so later openings only reset them.
    while (int(tiles.size()) < _max_num_panels)
        tiles.push_back(_object_pooler_ui->Get<InventorySlotPanel>());
    for (const auto& tile : tiles)
        tile->Reset();

    // The slots of the invisible space go in first and so get the first places.
    _slots = SlotsFor(_inventory_contextual_item, *_inventory_space_invisible());
    for (auto& slot : SlotsFor(_inventory_contextual_item, *_inventory_space()))
        _slots.push_back(std::move(slot));
    // With 8 slots and 6 tiles the last tile gives up its place to the button, leaving five tiles
    // and the button.
    const bool has_more = _slots.size() > tiles.size();
    _show_more_button->object().SetActive(has_more);
    FillTiles();

    _room = {};
    const int last = int(tiles.size()) - 1;
    for (int index = 0; index <= last; ++index) {
        InventorySlotPanel& tile = *tiles[size_t(index)];
        // The first tile stays even when nothing fits, so the ring is not blank. This must be
        // settled before placing, as only active objects widen the room.
        tile.object().SetActive((index == 0 || !tile.is_empty()) && !(has_more && index == last));
        PlaceOnRing(tile.object(), index);
    }
    PlaceOnRing(_show_more_button->object(), last);
}

void InventoryContextualPanelRing::PlaceOnRing(SceneObject& object, int index) {
    // Spreads the places evenly. With the defaults, index 0 sits at 1 radian, about (108, 168),
    // and each further one is 60 degrees on.
    float angle = 2 * std::numbers::pi_v<float> * float(index) / float(_active_slot_list.size()) +
                  _ring_position_offset_in_radians;
    const Vec2 place = _radius * Vec2(std::cos(angle), std::sin(angle));
    object.SetLocalPosition(Vec3(place, 0));
    // Grows the box by the tile's reach on every side, so a tile at (108, 168) pushes its upper
    // corner to (208, 278).
    if (object.active())
        _room = {glm::min(_room.min, place - _tile_reach), glm::max(_room.max, place + _tile_reach)};
}

void InventoryContextualPanelRing::SetActive(bool active) {
    _active = active;
    // Forgetting the pixel makes the next UpdatePosition place the ring even if the target has not
    // moved.
    _target_last_pixel.reset();
    // Stopped in both cases, so that showing again cannot leave two routines running.
    _update_routine.Stop();
    for (const auto& tile : _active_slot_list)
        if (tile->object().active())
            tile->SetActive(active);
    ListenToTheBag(active);
    if (active)
        _update_routine = StartRoutine(FollowTarget());
    else
        _deselect_all_dont_alert->Raise(name());
}

// Tiles that have run empty disappear, the first one included, and the rest keep their places
// because nothing is laid out anew.
void InventoryContextualPanelRing::ShowInventoryChange(Item* item, int count) {
    InventoryContextualOffer::ShowInventoryChange(item, count);
    for (const auto& tile : _active_slot_list)
        if (tile->is_empty())
            tile->object().SetActive(false);
}

// Positions the ring once before it tests anything. It ends when the target is gone or no longer
// awake, or when can_use says no; an empty can_use sets no condition.
Routine InventoryContextualPanelRing::FollowTarget() {
    const auto& can_use = _inventory_contextual_item.can_use;
    do {
        UpdatePosition();
        co_await Wait::FixedStep();
    } while (_target && _target->awake() && (!can_use || can_use()));
    // Leads back into SetActive, which stops this very routine, so no step that still has to run
    // belongs after it.
    _canvas_group_controller->SetActive(false);
}

void InventoryContextualPanelRing::UpdatePosition() {
    if (!_target)
        return;
    const Vec2 pixel(_camera->WorldToScreen(_target->position()));
    // Stores the new pixel and compares the old one in a single step. An empty optional equals no
    // pixel, so the first call after opening always goes on.
    if (std::exchange(_target_last_pixel, pixel) == pixel)
        return;
    const Vec2 place =
        _rect_transform->parent()->FromPointer(pixel) + OffScreen::ShiftIntoBounds(*_camera, pixel, _room, *_bounds);
    _rect_transform->object().SetLocalPosition(Vec3(place, 0));
}

void InventoryContextualPanelRing::ShowFullOptions() {
    _show_inventory_panel_contextual_with_item_type->Raise(name(), _inventory_contextual_item);
    _canvas_group_controller->SetActive(false);
}

// --- The list

void InventoryContextualPanel::Started() {
    _maximize_button->object().SetActive(_allow_maximize);
    _sort_option_button->Setup(InventorySlotSortOption::ShortNames(_sort_options),
                               {this, &InventoryContextualPanel::SortInventory}, name());
    _canvas_group_controller->OnBeforeSetActive.Add(this, &InventoryContextualPanel::UpdateListeners);
}

// Empty functions bring back the base behaviour: use the item on the target, and ask the item
// whether it can be tapped.
void InventoryContextualPanel::Aim(SceneObject* target, SlotAction action, SlotTest is_interactable) {
    _target = target;
    _action = std::move(action);
    _is_interactable_delegate = std::move(is_interactable);
}

void InventoryContextualPanel::ShowWithItemType(const Payload& request) {
    const auto* wanted = request.As<InventoryContextualItem>();
    if (!wanted)
        return;
    // Done before the types are checked, so a request without any still replaces the target and
    // drops an earlier action.
    Aim(wanted->game_object, {}, {});
    if (!wanted->type && !wanted->use_type)
        return;
    UpdateContents(SlotsFor(*wanted, *_inventory_space()), wanted->show_cost);
    SetActive(true);
}

void InventoryContextualPanel::ShowWithItemTypes(const std::vector<ItemType*>& types) {
    UpdateContents(_inventory_space()->GetSlotsOfType(types), false);
    SetActive(true);
}

void InventoryContextualPanel::SetActiveWithICPData(const Payload& request) {
    if (const auto* wanted = request.As<InventoryContextualPanelData>()) {
        // The list stands in as its own target, which matters where the action or the test is left
        // empty and the base version runs.
        Aim(&object(), wanted->inventory_slot_action, wanted->is_interactable);
        ShowWithItemTypes(wanted->valid_item_types);
    }
}

void InventoryContextualPanel::SetActiveWithCustomInteraction(const Payload& request) {
    const auto* wanted = request.As<InventoryCustomInteractionOfType>();
    if (!wanted || wanted->inventory_space != _inventory_space())
        return;
    Aim(&object(), wanted->action, wanted->is_interactable);
    ShowOfItemType(wanted->type);
}

void InventoryContextualPanel::SetActive(bool active) {
    // Placed only on opening, so the list stays put while it is open.
    if (active && _use_dynamic_position)
        UpdatePosition();
    _active_slot_list.SetActive(active);
    _canvas_group_controller->SetActive(active);
}

void InventoryContextualPanel::UpdateListeners(bool active) {
    ListenToTheBag(active);
    if (_allow_maximize && _contextual_inventory_maximizable)
        ListenWhile(_contextual_inventory_maximizable->OnValueChanged, active, this,
                    &InventoryContextualPanel::MaximizeWindow);
    if (!active)
        _active_slot_list.SetActive(false);  // whoever has closed it
}

// Keeps exactly one tile for each slot, unlike the ring with its fixed number. The grid is
// measured again only when that number has changed.
void InventoryContextualPanel::UpdateContents(InventorySlots slots, bool show_cost) {
    SlotPanels& tiles = _active_slot_list;
    if (tiles.size() != slots.size()) {
        while (tiles.size() < slots.size())
            tiles.emplace_back(_object_pooler_ui->Get<InventorySlotPanel>())->object().SetActive(true);
        // Each tile goes back to the pool before pop_back drops the reference to it.
        for (; tiles.size() > slots.size(); tiles.pop_back())
            _object_pooler_ui->Return(&tiles.back()->object());
        _grid_content_resizer->Do(true);
    }
    for (const auto& tile : tiles)
        tile->Reset(show_cost);
    _slots = std::move(slots);
    FillTiles();
}

// Works in pixels, as the pointer and the screen area do, hence the scaling of size and offset. On
// a screen 1000 wide and 2000 high that starts at 0, a list of 400 by 400 pixels is kept between
// 400 and 700 across and between 200 and 1120 up.
void InventoryContextualPanel::UpdatePosition() {
    const ScreenArea screen = _camera->Area();
    const float pixels = ScreenCanvas::PixelsPerUnit();
    const Vec2 size = _rect_transform->size() * pixels;
    const Vec3 wanted = _input_mouse_down_screen_position->Value() + _mouse_position_offset * pixels;
    _rect_transform->object().SetPosition(
        {Between(wanted.x, screen.x + size.x, screen.x + 0.9f * screen.width - size.x / 2),
         Between(wanted.y, screen.y + 0.1f * screen.height, screen.y + 0.66f * screen.height - size.y / 2), wanted.z});
}

void InventoryContextualPanel::MaximizeWindow() {
    const bool is_large = _contextual_inventory_maximizable->Value();
    _rect_transform->SetSizeDelta(is_large ? _max_size : _normal_size);
    _rect_transform->SetAnchoredPosition(is_large ? _max_position : _normal_position);
}

void InventoryContextualPanel::SortInventory(int option, bool toggled) {
    // Orders the slots shown here and assigns them back to the list; at() throws if the option is
    // not among the sort options.
    _slots = _sort_options.at(size_t(option))->Sort(_slots, toggled);
    FillTiles();
    // Follows the panel's state, so sorting while it is closed does not wake the tiles.
    _active_slot_list.SetActive(_canvas_group_controller->is_active());
}

void InventoryContextualPanel::DoAction(InventorySlot& slot) {
    if (!_action)
        return InventoryContextualOffer::DoAction(slot);
    // A copy, because the action may lead to a new request that replaces _action while it is still
    // running.
    SlotAction action = _action;
    action(slot);
    _active_slot_list.UpdateContent();
    SetActive(false);
}

bool InventoryContextualPanel::IsInteractable(InventorySlot& slot) {
    return _is_interactable_delegate ? _is_interactable_delegate(slot) : InventoryContextualOffer::IsInteractable(slot);
}

void InventoryContextualPanel::ShowInventoryChange(Item* item, int count) {
    if (count != 0)
        _rising_text_display->ShowValueAndImage(count, item->GetIcon(), true);
    InventoryContextualOffer::ShowInventoryChange(item, count);
}

void InventoryTypeOnClick::HandleOnClick() {
    // The payload is the bare item type, not an InventoryContextualItem, and receivers have to
    // unpack it as such.
    _show_inventory_contextual_panel->Raise(name(), _inventory_item_type);
}
