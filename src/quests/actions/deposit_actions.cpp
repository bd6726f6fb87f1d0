/*
 * Lets the player hand in money, items or plants for a quest step. A request that is meant for the
 * action opens a panel, which gets callbacks for what may be chosen and for the confirmation.
 * Nothing is tallied until the confirmation comes back; then the amount is entered and the state
 * is updated and checked. Since time passes in between, the callbacks test again whether the
 * action and its step are still there.
 */
#include "quests/actions/deposit_actions.h"

#include "economy/currency.h"
#include "engine/core/rounding.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "framework/event_channels.h"
#include "framework/loggers.h"
#include "inventory/inventory_requests.h"
#include "inventory/inventory_space.h"
#include "ui/panels/input_dialogs.h"
#include "ui/texts/translations.h"

// --- Money

void ConsumeCurrencyQuestAction::InitiateSelectionForConsumption(const Payload& request) {
    // The callbacks below read the first requirement without asking, so the panel must not open
    // when there is none.
    if (!IsMeantBy(request) || _required.empty())
        return;
    const CurrencyType& type = *_required.front().currency->type;
    // The panel can outlast this action. Its callbacks test the reference and then answer with no
    // or zero.
    const Ref self(this);
    _show_amount_selector_panel->Raise(
        name(),
        AmountSelectorData{.is_interactable = [self](float amount) { return self && self->HaveEnoughCurrency(amount); },
                           .max_available = [self] { return self ? self->GetMaxToDeposit() : 0; },
                           .min_allowed = [self] { return self ? self->GetMinAllowed() : 0; },
                           .confirm_amount_selected = {this, &ConsumeCurrencyQuestAction::ConsumeCurrency},
                           .icon = type.icon,
                           .button_text = _td_deposit->text,
                           .subtext = {},
                           .title = type.GetName()});
}

bool ConsumeCurrencyQuestAction::HaveEnoughCurrency(float amount) const {
    return _required.front().currency->Enough(amount);
}

float ConsumeCurrencyQuestAction::GetMaxToDeposit() const {
    const double most = std::min(Remaining(_required.front()), _required.front().currency->Value);
    const auto offered = float(most);
    // The nearest float can lie above the true limit, and the purse would then refuse the largest
    // amount on offer. A limit of 16777219 turns into 16777220, and the factor brings it down to
    // 16777218.
    return offered > most ? offered * 0.9999999f : offered;
}

void ConsumeCurrencyQuestAction::ConsumeCurrency(float amount_selected) {
    if (!is_live())
        return;
    // The purse may have changed since the panel opened, so it is asked once more.
    if (!HaveEnoughCurrency(amount_selected))
        return _logger->LogWarning(name() + " Depositing more than selected", this);
    Currency& currency = *_required.front().currency;
    const double remaining = Remaining(_required.front());
    // Who comes within one percent of the rest means all of it, if the purse allows. With 1000
    // left, 995 is raised to 1000, because 5 is less than 9.95; 990 stays 990.
    const bool means_all = remaining - amount_selected < amount_selected * 0.01f && currency.Enough(remaining);
    const double amount = means_all ? remaining : std::min<double>(amount_selected, remaining);
    // Payment comes before the tally: if the purchase fails, nothing is counted.
    if (amount <= 0 || !currency.Purchase(amount))
        return;
    // A sum of fractions might stay a hair below the goal.
    _amounts[currency.key] = amount == remaining ? _required.front().cost : AmountOf(_required.front()) + amount;
    UpdateStateAndCheck();
}

// --- Items

void ConsumeItemQuestAction::InitiateSelectionForConsumption(const Payload& request) {
    if (IsMeantBy(request))
        show_inventory_panel_custom_interaction->Raise(
            name(), InventoryCustomInteraction{
                        _shared_is_player->Value(),
                        {this, &ConsumeItemQuestAction::Deposit},
                        [self = Ref(this)](InventorySlot& slot) { return self && self->CanDeposit(slot); }});
}

bool ConsumeItemQuestAction::IsActionPossible() const {
    // One wanted item in the player's hands is enough, whichever entry it belongs to.
    return std::ranges::any_of(_required, [this](const ItemCount& entry) {
        return Remaining(entry) > 0 && _shared_is_player->Value()->HasCountOfItem(entry.item, 1);
    });
}

bool ConsumeItemQuestAction::CanDeposit(const InventorySlot& slot) const {
    return GetMaxAmountToConsume(slot.item) > 0;
}

int ConsumeItemQuestAction::GetMaxAmountToConsume(const Item* item) const {
    // An item that isn't required gives 0, and so does any item once the step is no longer live.
    // CanDeposit relies on this to close the slots.
    auto entry = std::ranges::find(_required, item, &ItemCount::item);
    return entry != _required.end() && is_live() ? ToInt(Remaining(*entry)) : 0;
}

void ConsumeItemQuestAction::Deposit(InventorySlot& slot) {
    // This just asks how many. The slot is passed as a shared pointer, which keeps it alive while
    // the panel is open, and the limit as a function, so that it follows the tally.
    _show_inventory_amount_selected_panel->Raise(
        name(), InventoryAmountSelectedData{.is_from = _shared_is_player->Value(),
                                            .is_to = _is_consume,
                                            .slot = slot.shared_from_this(),
                                            .on_complete = {this, &ConsumeItemQuestAction::RegisterConsumption},
                                            .max_amount = [self = Ref(this)](Item* item) {
                                                return self ? self->GetMaxAmountToConsume(item) : 0;
                                            }});
}

void ConsumeItemQuestAction::RegisterConsumption(int amount, Item* item) {
    // A deposit of nothing, or one that the tally doesn't take, causes no update.
    if (amount != 0 && AddTo(item->GetKey(), amount))
        UpdateStateAndCheck();
}

std::string ConsumeItemQuestAction::StatusLine(const ItemCount& entry, double amount) const {
    return Format("{0} {1}/{2} {3}", action_text(), amount, entry.count, entry.item->GetName());
}

// --- Plants

void ConsumeFloraQuestAction::InitiateSelectionForConsumption(const Payload& request) {
    if (IsMeantBy(request))
        _set_consumption_requirements_and_show->Raise(
            name(),
            FloraConsumptionRequirements{_required, {this, &ConsumeFloraQuestAction::ConsumeFlora}, _amounts, true});
}

bool ConsumeFloraQuestAction::IsActionPossible() const {
    return std::ranges::any_of(_required, [this](const FloraCount& entry) {
        return Remaining(entry) > 0 && !_active_flora->GetActiveControllersOfType(entry.flora, true).empty();
    });
}

void ConsumeFloraQuestAction::ConsumeFlora() {
    if (!is_live())
        return;
    bool has_counted = false;
    // Loops over a copy, as removing plants may change the selection itself. A plant that has gone
    // in the meantime is skipped.
    for (const Ref<FloraController>& plant : std::vector(_flora_selected_for_consumption->value.GetList())) {
        if (!plant)
            continue;
        _logger->Log("Consuming Flora: " + plant->flora_data->GetName(), this);
        // The plant's own kind is tried first, and any plant just if that fails, so that no plant
        // counts twice. Unlike ||, the |= still evaluates its right side after an earlier success.
        has_counted |= AddTo(plant->flora_data->key, 1) || AddTo(_any_flora->key, 1);
        // Removal comes last, because the lines above still read the plant's data.
        plant->Remove(false);
    }
    // One update for the whole selection, so the step can't finish while plants are still being
    // removed.
    if (has_counted)
        UpdateStateAndCheck();
}

std::string ConsumeFloraQuestAction::StatusLine(const FloraCount& entry, double amount) const {
    return Format("{0} {1}/{2} {3}", action_text(), amount, entry.count, entry.flora->flora_type->GetName());
}
