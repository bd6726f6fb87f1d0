// Prices: a sum of a currency, so many plants, so many items. Features hold a CostCount or a list of them, test it, and
// then pay it.
#pragma once

#include <string>
#include <vector>

#include "economy/requirement.h"

class UserDataWorldContainer;

// Several prices that are to be paid together: two in one currency need the money for both.
class Bill {
public:
    void Add(const Currency* currency, double amount);
    bool Enough() const;

private:
    OrderedMap<const Currency*, double> _sums;
};

// A way to pay. With a requirement of another kind than it expects it can't be paid, and shows nothing.
class Cost : public Asset {
public:
    std::string id;
    bool _display_in_ui = true;

    virtual void Pay(Requirement* requirement, float count) const = 0;
    virtual bool CanPay(Requirement* requirement, float count) const = 0;
    virtual Sprite* GetIcon(Requirement* requirement) const = 0;
    virtual std::string GetLabel(Requirement* requirement, float count) const = 0;
    virtual float PercentageComplete(Requirement* requirement, float count) const = 0;  // may be above 1
    virtual std::string SubtitleText(Requirement*, float) const { return {}; }
    virtual std::string ProgressText(Requirement* requirement, float count) const = 0;
    virtual std::string RequirementText(Requirement*, float) const { return {}; }
    virtual bool HasDiscovered() const { return true; }
    virtual void AddToBill(Bill&, Requirement*, float) const {}
    bool ShouldDisplay() const { return _display_in_ui; }

    void Fields(FieldList& field) override;
};

// One price. In a file: ["cost_currency", "req_lumen", 400]
struct CostCount {
    Cost* cost = nullptr;
    Requirement* requirement = nullptr;
    float count = 0;

    void Pay() const { cost->Pay(requirement, count); }
    bool CanPay() const { return cost->CanPay(requirement, count); }
    Sprite* Icon() const { return cost->GetIcon(requirement); }
    std::string Label() const { return cost->GetLabel(requirement, count); }
    float PercentageComplete() const { return cost->PercentageComplete(requirement, count); }
    std::string SubtitleText() const { return cost->SubtitleText(requirement, count); }
    std::string ProgressText() const { return cost->ProgressText(requirement, count); }
    std::string RequirementText() const { return cost->RequirementText(requirement, count); }
    bool HasDiscovered() const { return cost->HasDiscovered(); }
    std::string DisplayName() const { return requirement->GetName(); }
    bool ShouldDisplay() const { return cost->ShouldDisplay(); }

    void Items(FieldList& item);
};

// Whether there is enough for all of them at once.
bool CanPayAll(const std::vector<CostCount>& cost_counts);

// All that something costs. Files have it as a plain list: field("costs", costs._cost_counts).
struct Costs {
    std::vector<CostCount> _cost_counts;

    int Count() const { return int(_cost_counts.size()); }
    const std::vector<CostCount>& cost_counts() const { return _cost_counts; }
    void Add(const CostCount& reward_pair) { _cost_counts.push_back(reward_pair); }

    bool CanPay() const { return CanPayAll(_cost_counts); }
    void Pay() const;  // without asking

    Sprite* GetIcon() const;  // of the first
    std::vector<IconAndLabel> GetDisplay() const;
    std::string GetText() const;  // for the log
};

class SharedCosts : public SharedAssetList<Cost> {};

class CostCurrency : public Cost {
public:
    bool _overflow_currency_cap = false;  // Pay takes what is there, even if that is too little
    bool _use_exponential = false;        // whatever the requirement says

    void Pay(Requirement* requirement, float count) const override;
    bool CanPay(Requirement* requirement, float count) const override;
    Sprite* GetIcon(Requirement* requirement) const override;
    std::string GetLabel(Requirement* requirement, float count) const override;
    float PercentageComplete(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override;
    void AddToBill(Bill& bill, Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;

private:
    float Amount(float count) const { return AmountOfCount(count, _use_exponential); }
};

// A fixed price. In a file: ["lumen", 400]
struct CurrencyCostPairing {
    Currency* currency = nullptr;
    double cost = 0;

    bool Enough() const;
    bool Purchase() const;

    void Items(FieldList& item);
};

// A price that rises with each level of an attribute.
struct CurrencyCostPairingIdleAttribute {
    Currency* currency = nullptr;
    IdleAttribute* cost = nullptr;

    void Load(UserDataWorldContainer* data_world) const;
    void Save(UserDataWorldContainer* data_world) const;
    bool Enough() const;
    bool HasMoreLevels() const;
    bool Purchase() const;
    void Refund() const;
    void LevelUp() const;
    void LevelDown() const;

    void Items(FieldList& item);
};
