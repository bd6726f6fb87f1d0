/*
 * Tallies money that is earned or spent while a quest step runs. On initialization the action
 * subscribes to one flow of each required currency, and FlowOf lets the subclass choose which.
 * Every amount then passes through UpdateCurrency into the tally, until all goals are met or the
 * action breaks down and the listeners are removed.
 */
#include "quests/actions/currency_actions.h"

#include "economy/currency.h"
#include "engine/core/format.h"
#include "engine/core/rounding.h"

namespace {

// Up to this total, spending is reported as plain sums: 120 of 250 stays so, while a total of 1000
// becomes a percentage.
constexpr double kLargestPlainGoal = 999;

}  // namespace

double CurrencyQuestAction::AmountOf(const CurrencyCostPairing& entry) const {
    // Capped, so that a surplus in one currency can't hide a lack in another: 150 and 20 towards
    // 100 each make 120 of 200, not 170.
    return std::min(TalliedQuestAction::AmountOf(entry), entry.cost);
}

std::pair<double, double> CurrencyQuestAction::Sums() const {
    double amounts = 0, costs = 0;
    for (const CurrencyCostPairing& entry : _required) {
        amounts += AmountOf(entry);
        costs += entry.cost;
    }
    return {amounts, costs};
}

ProgressAndGoal CurrencyQuestAction::GetProgressAndGoal() const {
    const auto [amounts, costs] = Sums();
    return {PercentOfGoal(amounts, costs), 100};
}

bool CurrencyQuestAction::IsActionPossible() const {
    // The check for an empty list must come first, as front() needs an entry.
    return !_required.empty() && Remaining(_required.front()) > 0 && _required.front().currency->Enough(1);
}

std::string CurrencyQuestAction::StatusLine(const CurrencyCostPairing& entry, double amount) const {
    return Format("{0} {1} {2}", action_text(), AmountOfGoal(amount, entry.cost), entry.currency->type->GetName());
}

void CurrencyFlowQuestAction::InitializeQuestStepAction(const Assignment& assignment) {
    QuestAction::InitializeQuestStepAction(assignment);
    SubscribeToCurrencies();
}

void CurrencyFlowQuestAction::SubscribeToCurrencies() {
    // Dropping the old listeners first keeps a second call from counting each amount twice.
    UnsubscribeFromCurrencies();
    for (const CurrencyCostPairing& entry : _required)
        if (Currency* currency = entry.currency; !unsubscribe_from_currencies.Contains(currency))
            unsubscribe_from_currencies[currency] =
                FlowOf(*currency).Add(this, [this, currency](double amount) { UpdateCurrency(*currency, amount); });
}

void CurrencyFlowQuestAction::UnsubscribeFromCurrencies() {
    for (const auto& [currency, listener] : unsubscribe_from_currencies)
        FlowOf(*currency).Remove(listener);
    // Once cleared, a second call finds nothing to remove. That matters because both finishing and
    // Breakdown come here.
    unsubscribe_from_currencies.Clear();
}

void CurrencyFlowQuestAction::UpdateCurrency(const Currency& currency, double amount) {
    if (AddTo(currency.key, amount))
        UpdateStateAndCheck();
}

void CurrencyFlowQuestAction::CheckIfStepIsFinished() {
    if (std::ranges::any_of(_required, [this](const auto& entry) { return Remaining(entry) > 0; }))
        return;
    // Done before finishing, so that money which moves while the step ends no longer reaches the
    // tally.
    UnsubscribeFromCurrencies();
    FinishQuestStepAction();
}

Action<double>& GenerateCurrencyQuestAction::FlowOf(Currency& currency) const {
    return currency.on_currency_given;
}

Action<double>& SpendCurrencyQuestAction::FlowOf(Currency& currency) const {
    return currency.on_currency_purchased;
}

ProgressAndGoal SpendCurrencyQuestAction::GetProgressAndGoal() const {
    const auto [amounts, costs] = Sums();
    return costs <= kLargestPlainGoal ? ProgressAndGoal{ToInt(amounts), ToInt(costs)}
                                      : CurrencyQuestAction::GetProgressAndGoal();
}
