/*
 * Runs a dialog around one shared integer, the amount to buy or move. SetActive stores the
 * request, then SetActiveWithSlot fills the tile, works out the limits and a first amount, and
 * begins to listen to that integer. Each change of it refreshes the tile and the text field. A tap
 * on the tile reaches DoAction, which buys from the slot or moves units between the two spaces.
 * Hiding ends the listening. The limits read the slot and both spaces, so a request has to be
 * stored before any of them is asked for.
 */
#include "inventory/panels/amount_panel.h"

#include <charconv>
#include <optional>

#include "engine/canvas/text_input.h"
#include "inventory/items.h"
#include "texts/common.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/bound_widgets.h"
#include "ui/widgets/buttons.h"

namespace {

constexpr int kNoLimit = 999;

// The number must fill the whole text: "12" gives 12, while "12a", " 5", an empty text and a
// number too large for an int give nothing. A minus sign is accepted.
std::optional<int> WholeNumber(const std::string& text) {
    int number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace

void InventoryAmountSelectedPanel::Started() {
    SetClick(*_max_button, this, &InventoryAmountSelectedPanel::SetTransferToMax);
    SetClick(*_min_button, this, &InventoryAmountSelectedPanel::SetTransferToMin);
    SetupInputField();
    // Hooked to the panel's own event, so a close that does not come through Hide() ends the
    // listening too.
    _canvas_group_controller->OnBeforeHide.Add(this, &InventoryAmountSelectedPanel::HandleHidden);
}

void InventoryAmountSelectedPanel::SetActive(const Payload& request) {
    const auto* wanted = request.As<InventoryAmountSelectedData>();
    if (!wanted)
        return;
    _inventory_space_from = wanted->is_from;
    _inventory_space_to = wanted->is_to;
    _is_for_sale = wanted->is_for_sale;
    _on_complete = wanted->on_complete;
    _max_amount = wanted->max_amount;
    // Must come last, as it reads the spaces, the sale flag and the limit stored above.
    SetActiveWithSlot(wanted->slot);
}

void InventoryAmountSelectedPanel::SetActiveWithSlot(std::shared_ptr<InventorySlot> slot) {
    _inventory_slot = std::move(slot);
    _subtext->SetText(Format(td_from_to->text, _inventory_space_from->GetName(), _inventory_space_to->GetName()));
    InventorySlotPanel& tile = *_inventory_slot_panel;
    tile.ShowCost(_is_for_sale);
    tile.Setup(
        _inventory_slot, {this, &InventoryAmountSelectedPanel::DoAction},
        [this](InventorySlot& shown) { return IsInteractable(shown); }, false);
    tile.SetShowMoreInfo(false);
    // This leaves the amount at its maximum, so the minimum for a sale has to be set after it.
    UpdateSharedIntButtonsMaxValue();
    if (_is_for_sale)
        SetTransferToMin();  // or one tap would spend all that he has
    _canvas_group_controller->SetActive(true);
    tile.SetActive(true);
    SetInputFieldText();
    tile.SetButtonText(TextOr(_is_for_sale ? _td_get : _td_confirm, ""));
    CheckButtonStatus();
    // On a first opening the listeners come after the amount has been set, which is why text and
    // tile are refreshed by hand just before.
    SubscribeToAmountToTransfer();
}

bool InventoryAmountSelectedPanel::AsksFor(const Currency* currency) const {
    // The sale flag is tested first: until the first request it is false and the slot is still
    // null.
    return _is_for_sale && _inventory_slot->item->currency == currency;
}

void InventoryAmountSelectedPanel::Hide() {
    _canvas_group_controller->SetActive(false);
}

void InventoryAmountSelectedPanel::HandleHidden() {
    UnsubscribeFromAmountToTransfer();
    _inventory_slot_panel->SetActive(false);
}

// --- The amount

// A ware that is opened at once never lies in the bag, and what it holds finds its own room.
int InventoryAmountSelectedPanel::RoomFor(const Item& item) const {
    return _is_for_sale && item.use_on_purchase ? kNoLimit : int(_inventory_space_to->GetCapacityAvailable(&item));
}

// Takes the smallest of all limits that apply. With 30 in the slot, a max_count of 50 and room for
// 12, the answer is 12 when space is considered and 30 when it is not.
int InventoryAmountSelectedPanel::GetMaxAvailable(bool consider_space, bool consider_purchase) const {
    const InventorySlot& slot = *_inventory_slot;
    Item* item = slot.item;
    int most = std::min({item->max_count, kNoLimit, _is_for_sale && slot.unlimited ? kNoLimit : slot.count});
    if (consider_space)
        most = std::min(most, RoomFor(*item));
    if (consider_purchase && _is_for_sale)
        most = std::min(most, item->GetMaxCanPurchase());
    for (const ItemMaxAvailable* bound : item->item_max_availables)
        most = std::min(most, bound->Get(*_inventory_space_from, *_inventory_space_to, *item, slot.count));
    if (_max_amount)
        most = std::min(most, _max_amount(item));
    // Comes out as 1 even where a limit says 0, so the result does not prove that one unit can go
    // through. CanTransfer and the item's own test decide that.
    return std::max(most, 1);
}

// Applies no limit of its own, so callers bring the value into range first.
void InventoryAmountSelectedPanel::SetAmount(int value) {
    _shared_int_slider->SetValue(value);
    _amount_to_transfer->SetValue(value);
}

// Needed after a purchase has shrunk the stack. If 10 of 12 were bought, 2 are left, 10 is over
// that, and the amount falls to what stock, room and purchase limit now allow.
void InventoryAmountSelectedPanel::SetTransferToMaxIfOver() {
    if (amount() > GetMaxAvailable(false, false))
        SetTransferToMax();
}

void InventoryAmountSelectedPanel::UpdateSharedIntButtonsMaxValue() {
    Item* item = _inventory_slot->item;
    // With 10 available and a buffer of 1.25 the top is 12, as 12.5 is cut to a whole number. The
    // caller's limit is applied again below because the buffer could have gone past it.
    int top = std::min(item->max_count, int(float(GetMaxAvailable(false, false)) * _buffer_for_max_value));
    if (_max_amount)
        top = std::min(top, _max_amount(item));
    // std::clamp below is undefined when its lower end exceeds the upper, so the top may not drop
    // under 1.
    top = std::max(top, 1);
    // With a top of 1 the slider starts at 0, or both of its ends would be the same.
    _shared_int_slider->SetMinValue(top == 1 ? 0 : 1);
    _shared_int_slider->SetValues(std::clamp(RoomFor(*item), 1, top), top);
    // For a subtracting button the bound is the lowest amount, for the others it is the top.
    for (const auto& button : _shared_int_buttons)
        button->SetMaxValue(button->is_subtraction ? _minimum_transfer_amount : top);
    SetTransferToMax();
}

void InventoryAmountSelectedPanel::SetupInputField() {
    // Only a submitted text sets the amount, so half-typed numbers do not reach it.
    _input_field->on_change.RemoveAll();
    _input_field->on_submit.Add(this, &InventoryAmountSelectedPanel::SetAmountSelected);
    _input_field->content_type = ContentType::kInteger;
    SetInputFieldText();
}

void InventoryAmountSelectedPanel::SetInputFieldText() {
    _input_field->SetText(Format("{0}", amount()));
}

// Caps a typed number by stock and leaves room and purchase limit to the tile's test. With 20
// available "35" becomes "20", "7" stays as it is and "abc" becomes an empty text.
std::string InventoryAmountSelectedPanel::ValidateText(const std::string& text) const {
    std::optional<int> typed = WholeNumber(text);
    if (!typed)
        return {};
    int most = GetMaxAvailable(false, false);
    return most >= std::max(*typed, _minimum_transfer_amount) ? text : Format("{0}", most);
}

// An empty text and a negative number both end as 0, an amount for which DoAction buys and moves
// nothing.
void InventoryAmountSelectedPanel::ReceiveSubmittedText(const std::string& text) {
    SetAmount(std::max(WholeNumber(text).value_or(0), 0));
}

void InventoryAmountSelectedPanel::FollowAmount(bool active) {
    ListenWhile(_amount_to_transfer->OnValueChanged, active, this, &InventoryAmountSelectedPanel::CheckButtonStatus);
    ListenWhile(_amount_to_transfer->OnValueChanged, active, this, &InventoryAmountSelectedPanel::SetInputFieldText);
}

// --- Doing it

bool InventoryAmountSelectedPanel::CanTransfer() const {
    const InventorySlot& slot = *_inventory_slot;
    // This very stack must hold them, not all stacks of the item together: they are taken from it alone.
    return slot.Enough(amount()) && (_inventory_space_to->has_unlimited_space || RoomFor(*slot.item) >= amount());
}

// The tile's test, but with effects of its own: it also sets the space notice, the cost and the
// confirm button, so those follow each time the tile asks.
bool InventoryAmountSelectedPanel::IsInteractable(InventorySlot& slot) {
    bool is_possible = CanTransfer();
    _not_enough_space_panel->SetActive(!is_possible);
    if (_is_for_sale) {
        _inventory_slot_panel->UpdateCost(amount());
        // Comes after the notice has been set, so failing the item's test disables the tile
        // without blaming the space.
        is_possible = is_possible && slot.item->Enough(amount());
    }
    _confirm_button->SetInteractable(is_possible && !_inventory_slot_panel->is_locked());
    return is_possible;
}

void InventoryAmountSelectedPanel::CheckButtonStatus() {
    InventorySlotPanel& tile = *_inventory_slot_panel;
    if (_is_for_sale) {
        tile.UpdateContent(false, true);
        tile.UpdateUnlockCondition(_inventory_slot->item->purchase_condition);
        tile.UpdateCost(amount());
    }
    tile.CheckButtonStatus();
    tile.UpdateButtonStatus();
}

// A sale leaves the dialog open for another purchase and tells the store to refresh even for an
// amount of 0. A transfer closes the dialog.
void InventoryAmountSelectedPanel::DoAction(InventorySlot& slot) {
    if (!_is_for_sale)
        return Transfer(slot);
    if (amount() > 0)
        Buy(slot);
    _refresh_inventory_panel_store->Raise(name());
}

void InventoryAmountSelectedPanel::Buy(InventorySlot& slot) {
    Item& item = *slot.item;  // the slot may be empty afterwards
    int bought = item.use_on_purchase ? BuyAndUse(slot, item) : BuyAndKeep(slot, item);
    // Is told of a failed purchase too, with 0, whereas the analytics event is raised for real
    // ones only.
    _on_complete(bought, &item);
    SetTransferToMaxIfOver();
    CheckButtonStatus();
    if (bought > 0)
        _item_purchased_analytics->Raise(name(), item.GetKey());
}

// Goes unit by unit, because using one can change whether the next can be used. If 5 are wanted
// and the third check fails, 2 have been paid for and used, and 2 is returned.
int InventoryAmountSelectedPanel::BuyAndUse(InventorySlot& slot, Item& item) {
    int used = 0;
    for (const int wanted = amount(); used < wanted; ++used) {
        // Asked before paying, so no unit is bought that cannot be used.
        if (!item.CanUse(nullptr)) {
            ShowOutOfSpace(_td_menu_title_inventory, _td_out_of_space);
            break;
        }
        if (!item.Purchase(1))
            break;
        slot.Remove(1);
        item.Use(nullptr);
    }
    return used;
}

// All or nothing: when the purchase fails the slot keeps its units and 0 is returned. The bought
// units are announced by the event, not added to a space here.
int InventoryAmountSelectedPanel::BuyAndKeep(InventorySlot& slot, Item& item) {
    const int wanted = amount();
    if (!item.Purchase(wanted))
        return 0;
    slot.Remove(wanted);
    _handle_item_purchased->Raise(name(), ItemCount{&item, wanted});
    return wanted;
}

void InventoryAmountSelectedPanel::Transfer(InventorySlot& slot) {
    // Tested again at the tap, since the tile's last answer may be older than the present stock
    // and room.
    if (!CanTransfer())
        return Log::Warning(name() + " Not enough space to transfer", this);
    if (const int moved = amount(); moved > 0) {
        // Read before the removal, which may empty the slot.
        Item* item = slot.item;
        _inventory_space_from->RemoveItemsFromSlot(slot, moved);
        // For the trash the removal is all there is: nothing is added anywhere and the player's
        // panel stays open.
        if (!_inventory_space_to->is_trash) {
            _inventory_space_to->Add(item, moved);
            _hide_inventory_panel_player->Raise(name());
        }
        _on_complete(moved, item);
    }
    Hide();
}
