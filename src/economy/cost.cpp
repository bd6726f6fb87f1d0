/*
 * Tests and takes payments in currencies, for single prices, lists of them and levels of an
 * attribute. CanPayAll asks each price of a list by itself and then sums the currency prices on a
 * Bill; paying is a separate step that reports nothing back. CostCurrency puts its count through
 * the same Amount for test, payment and texts, so that these agree. For attributes, paying and
 * changing the level are separate calls too, and the caller keeps their order.
 */
#include "economy/cost.h"

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/core/format.h"
#include "framework/number_display.h"

// Prices in one currency run together: 300 and 200 make 500, so with 400 in hand Enough fails,
// though either price alone would pass.
void Bill::Add(const Currency* currency, double amount) {
    _sums[currency] += amount;
}

bool Bill::Enough() const {
    return std::ranges::all_of(_sums, [](const auto& sum) { return sum.first->Enough(sum.second); });
}

void Cost::Fields(FieldList& field) {
    field("id", id);
    field("_display_in_ui", _display_in_ui);
}

void CostCount::Items(FieldList& item) {
    item(cost);
    item(requirement);
    item(count);
}

bool CanPayAll(const std::vector<CostCount>& cost_counts) {
    Bill bill;
    for (const CostCount& price : cost_counts) {
        // The bill alone would not do: a cost that adds nothing to it is tested only here, and a
        // CostCurrency that finds no currency would drop out of the sum and count as payable.
        if (!price.CanPay())
            return false;
        price.cost->AddToBill(bill, price.requirement, price.count);
    }
    return bill.Enough();
}

// Goes on after a price that could not be taken, so the others are gone by then. Ask CanPay first.
void Costs::Pay() const {
    for (const CostCount& price : _cost_counts)
        price.Pay();
}

Sprite* Costs::GetIcon() const {
    return _cost_counts.empty() ? nullptr : _cost_counts.front().Icon();
}

std::vector<IconAndLabel> Costs::GetDisplay() const {
    return DisplayOf(_cost_counts);
}

std::string Costs::GetText() const {
    return JoinTexts(_cost_counts, ", ", [](const CostCount& price) { return price.cost->name(); });
}

// The flag becomes the force of Purchase: with 300 in hand, a price of 500 leaves 0. CanPay does
// not look at the flag and still says no in that case.
void CostCurrency::Pay(Requirement* requirement, float count) const {
    if (Currency* currency = CurrencyOf(requirement))
        currency->Purchase(Amount(count), _overflow_currency_cap);
}

bool CostCurrency::CanPay(Requirement* requirement, float count) const {
    Currency* currency = CurrencyOf(requirement);
    return currency && currency->Enough(Amount(count));
}

Sprite* CostCurrency::GetIcon(Requirement* requirement) const {
    return CurrencyOf(requirement) ? requirement->Icon() : nullptr;
}

std::string CostCurrency::GetLabel(Requirement*, float count) const {
    return Format("{0}", Amount(count));
}

float CostCurrency::PercentageComplete(Requirement* requirement, float count) const {
    Currency* currency = CurrencyOf(requirement);
    return currency ? float(currency->Value / double(Amount(count))) : 0;
}

std::string CostCurrency::ProgressText(Requirement* requirement, float count) const {
    std::string number = DisplayNumberConverter::ConvertNumber(Amount(count), 10);
    Currency* currency = CurrencyOf(requirement);
    return currency ? number + " " + currency->type->sprite_string() : number;
}

void CostCurrency::AddToBill(Bill& bill, Requirement* requirement, float count) const {
    if (Currency* currency = CurrencyOf(requirement))
        bill.Add(currency, Amount(count));
}

void CostCurrency::Fields(FieldList& field) {
    Cost::Fields(field);
    field("_overflow_currency_cap", _overflow_currency_cap);
    field("_use_exponential", _use_exponential);
}

bool CurrencyCostPairing::Enough() const {
    return currency->Enough(cost);
}

bool CurrencyCostPairing::Purchase() const {
    return currency->Purchase(cost);
}

void CurrencyCostPairing::Items(FieldList& item) {
    item(currency);
    item(cost);
}

// A world with no entry under the attribute's key starts it at level 0.
void CurrencyCostPairingIdleAttribute::Load(UserDataWorldContainer* data_world) const {
    cost->LoadCascade(data_world->data->ints.Get(cost->key, 0));
}

void CurrencyCostPairingIdleAttribute::Save(UserDataWorldContainer* data_world) const {
    data_world->data->ints.Set(cost->key, cost->GetCascadeLevel());
}

bool CurrencyCostPairingIdleAttribute::Enough() const {
    return currency->Enough(cost->next_cost());
}

bool CurrencyCostPairingIdleAttribute::HasMoreLevels() const {
    return cost->CanLevelUp();
}

bool CurrencyCostPairingIdleAttribute::Purchase() const {
    return currency->Purchase(cost->next_cost());
}

// Gives back next_cost as it stands at the call, so to undo a bought level, LevelDown has to come
// first. Purchase, in turn, belongs before LevelUp.
void CurrencyCostPairingIdleAttribute::Refund() const {
    currency->Refund(cost->next_cost());
}

void CurrencyCostPairingIdleAttribute::LevelUp() const {
    cost->LevelUp();
}

void CurrencyCostPairingIdleAttribute::LevelDown() const {
    cost->LevelDown();
}

void CurrencyCostPairingIdleAttribute::Items(FieldList& item) {
    item(currency);
    item(cost);
}

ASSET_CLASS(Cost);
ASSET_CLASS(SharedCosts);
ASSET_CLASS(CostCurrency);
