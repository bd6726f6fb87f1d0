// Actions about sums of money: so much earned, or so much spent, since the step began.
#pragma once

#include "quests/actions/listed_actions.h"

// Its progress is a percentage.
class CurrencyQuestAction : public TalliedQuestAction<CurrencyCostPairing, double> {
public:
    ProgressAndGoal GetProgressAndGoal() const override;
    // Something of the first currency is still wanted, and the player has some.
    bool IsActionPossible() const;

protected:
    double AmountOf(const CurrencyCostPairing& entry) const override;  // no more than its cost
    std::string StatusLine(const CurrencyCostPairing& entry, double amount) const override;
    // Amounts and costs.
    std::pair<double, double> Sums() const;
};

class CurrencyFlowQuestAction : public CurrencyQuestAction {
public:
    void InitializeQuestStepAction(const Assignment& assignment) override;
    void CheckIfStepIsFinished() override;
    void UpdateCurrency(const Currency& currency, double amount);

protected:
    virtual Action<double>& FlowOf(Currency& currency) const = 0;

private:
    void Breakdown() override { UnsubscribeFromCurrencies(); }
    void SubscribeToCurrencies();
    void UnsubscribeFromCurrencies();

    OrderedMap<Currency*, Callback<double>> unsubscribe_from_currencies;
};

class GenerateCurrencyQuestAction : public CurrencyFlowQuestAction {
    Action<double>& FlowOf(Currency& currency) const override;
};

// Deposits count as spending.
class SpendCurrencyQuestAction : public CurrencyFlowQuestAction {
public:
    ProgressAndGoal GetProgressAndGoal() const override;  // the sum itself, where it is small

private:
    Action<double>& FlowOf(Currency& currency) const override;
    void UpdateState() override { UpdateStateWith(&SpendCurrencyQuestAction::IsActionPossible); }
};
