// The dialog in which the player says how many units of a slot to buy, to throw away, or to hand over. A tap on its
// tile does it.
#pragma once

#include "inventory/panels/slot_panel.h"

class CanvasGroupController;
class GameEvent;
class GameEventString;
class SharedIntButton;
class SharedIntSlider;
class TextInput;

// Keeps the slot, spaces and limits of a request from opening until the tap. The amount itself
// sits in a SharedInt, so the dialog and whatever else holds that object read the same number.
class InventoryAmountSelectedPanel : public Component {
public:
    // What SetTransferToMin sets, and the bound given to the subtracting buttons.
    int _minimum_transfer_amount = 1;
    float _buffer_for_max_value = 1.25f;  // the slider reaches so much further than what there is
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<InventorySlotPanel> _inventory_slot_panel;
    Ref<SceneObject> _not_enough_space_panel;
    Ref<Button> _confirm_button, _min_button, _max_button;
    // May be empty; the slider and the text field work without them.
    std::vector<Ref<SharedIntButton>> _shared_int_buttons;
    Ref<SharedIntSlider> _shared_int_slider;
    SharedInt* _amount_to_transfer = nullptr;
    Ref<Label> _subtext;
    // This label and the next are not in NEEDS; where one is missing, the tile's button gets an
    // empty text.
    TranslationData* _td_get = nullptr;
    TranslationData* _td_confirm = nullptr;
    GameEvent* _hide_inventory_panel_player = nullptr;
    GameEvent* _refresh_inventory_panel_store = nullptr;
    GameEventData* _handle_item_purchased = nullptr;
    GameEventString* _item_purchased_analytics = nullptr;
    Ref<TextInput> _input_field;
    TranslationData* _td_menu_title_inventory = nullptr;
    TranslationData* _td_out_of_space = nullptr;
    NEEDS(_canvas_group_controller, _inventory_slot_panel, _not_enough_space_panel, _confirm_button, _min_button,
          _max_button, _shared_int_slider, _amount_to_transfer, _subtext, _hide_inventory_panel_player,
          _refresh_inventory_panel_store, _handle_item_purchased, _item_purchased_analytics, _input_field);

    // An InventoryAmountSelectedData.
    void SetActive(const Payload& request);
    // Between the spaces of the last request.
    void SetActiveWithSlot(std::shared_ptr<InventorySlot> slot);
    void Hide();
    // Answers for the last request, and hiding does not reset it.
    bool AsksFor(const Currency* currency) const;

    // --- The amount

    // At least 1.
    int GetMaxAvailable(bool consider_space, bool consider_purchase) const;
    int RoomFor(const Item& item) const;
    // Counts room and purchase limit as well, unlike the cap for typed numbers, which looks at
    // stock.
    void SetTransferToMax() { SetAmount(GetMaxAvailable(true, true)); }
    void SetTransferToMin() { SetAmount(_minimum_transfer_amount); }
    void SetTransferToMaxIfOver();
    void UpdateSharedIntButtonsMaxValue();
    void SetupInputField();
    void SetInputFieldText();
    void SetAmountSelected(const std::string& text) { ReceiveSubmittedText(ValidateText(text)); }
    std::string ValidateText(const std::string& text) const;
    void ReceiveSubmittedText(const std::string& text);
    void SubscribeToAmountToTransfer() { FollowAmount(true); }
    void UnsubscribeFromAmountToTransfer() { FollowAmount(false); }

    // --- Doing it

    bool CanTransfer() const;
    // Not a pure query: it also updates the notice, the cost and the confirm button.
    bool IsInteractable(InventorySlot& slot);
    void CheckButtonStatus();
    void DoAction(InventorySlot& slot);

protected:
    void Started() override;

private:
    // Read anew at each call, so code that may change the amount on its way has to keep a copy, as
    // the two buying methods do.
    int amount() const { return _amount_to_transfer->Value(); }
    void SetAmount(int value);
    void FollowAmount(bool active);
    void HandleHidden();
    // Both tell how many were paid for.
    int BuyAndUse(InventorySlot& slot, Item& item);
    int BuyAndKeep(InventorySlot& slot, Item& item);
    void Buy(InventorySlot& slot);
    void Transfer(InventorySlot& slot);

    // Both spaces are null until the first request and are used without a check, so SetActive has
    // to come before SetActiveWithSlot. This class does not delete them.
    InventorySpace* _inventory_space_from = nullptr;
    InventorySpace* _inventory_space_to = nullptr;
    // Shared ownership keeps the stack alive for as long as the dialog refers to it.
    std::shared_ptr<InventorySlot> _inventory_slot;
    bool _is_for_sale = false;
    // Gets the number of units and the item, after a purchase or a move.
    Callback<int, Item*> _on_complete;
    // An extra cap from the caller; when empty, none applies.
    std::function<int(Item*)> _max_amount;
};
