// Actions for which the player hands something over. The button of the action's row asks for it; the action opens the
// right picker, and adds what the player has given. All three take a QuestDepositRequest.
#pragma once

#include "quests/actions/currency_actions.h"

class InventorySlot;
class InventorySpace;
class SharedInventorySpace;

// Only its first currency can be deposited.
class ConsumeCurrencyQuestAction : public CurrencyQuestAction {
public:
    GameEventData* _show_amount_selector_panel = nullptr;
    TranslationData* _td_deposit = nullptr;
    NEEDS(_show_amount_selector_panel, _td_deposit);

    void InitiateSelectionForConsumption(const Payload& request);
    // Within a hundredth of what is left, it is all that is left, if the player has that.
    void ConsumeCurrency(float amount_selected);
    bool HaveEnoughCurrency(float amount) const;
    float GetMaxToDeposit() const;
    float GetMinAllowed() const { return 1; }

private:
    void UpdateState() override { UpdateStateWith(&ConsumeCurrencyQuestAction::IsActionPossible); }
};

class ConsumeItemQuestAction : public TalliedQuestAction<ItemCount> {
public:
    GameEventData* _show_inventory_amount_selected_panel = nullptr;
    GameEventData* show_inventory_panel_custom_interaction = nullptr;
    SharedInventorySpace* _shared_is_player = nullptr;
    InventorySpace* _is_consume = nullptr;  // where the items go
    NEEDS(_show_inventory_amount_selected_panel, show_inventory_panel_custom_interaction, _shared_is_player,
          _is_consume);

    void InitiateSelectionForConsumption(const Payload& request);
    bool IsActionPossible() const;
    bool CanDeposit(const InventorySlot& slot) const;
    void Deposit(InventorySlot& slot);
    int GetMaxAmountToConsume(const Item* item) const;
    void RegisterConsumption(int amount, Item* item);

private:
    void UpdateState() override { UpdateStateWith(&ConsumeItemQuestAction::IsActionPossible); }
    std::string StatusLine(const ItemCount& entry, double amount) const override;
};

class ConsumeFloraQuestAction : public FloraQuestAction<TalliedQuestAction<FloraCount>> {
public:
    SharedFloraControllers* _active_flora = nullptr;
    SharedFloraControllers* _flora_selected_for_consumption = nullptr;
    GameEventData* _set_consumption_requirements_and_show = nullptr;
    NEEDS(_active_flora, _flora_selected_for_consumption, _set_consumption_requirements_and_show);

    void InitiateSelectionForConsumption(const Payload& request);
    bool IsActionPossible() const;
    // All that is picked leaves the garden. A plant counts for "any" only when its own kind is not listed.
    void ConsumeFlora();

private:
    void UpdateState() override { UpdateStateWith(&ConsumeFloraQuestAction::IsActionPossible); }
    std::string StatusLine(const FloraCount& entry, double amount) const override;
};
