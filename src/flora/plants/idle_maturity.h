// The garden grows while the player is away. When he is back, each plant tells what it would have given; collecting
// pays that, and lets the plants ripen by it.
#pragma once

#include <unordered_map>
#include <vector>

#include "boosts/away_reward.h"
#include "engine/scene/component.h"

class ExecutionState;
class FloraController;
class FloraType;
class Notifications;

class IdleMaturity : public AwayReward {
public:
    Currency* _currency = nullptr;
    GameEvent* _show_idle_income_panel = nullptr;
    Notifications* _notifications = nullptr;
    SharedBool* _idle_maturity_in_progress = nullptr;  // a reward waits for the player

    bool can_collect_idle = false;
    // How many of each species will ripen, and how often each plant has given.
    OrderedMap<FloraType*, int> types_matured, types_matured_with_boost;
    std::unordered_map<Ref<FloraController>, int> controllers_with_cycles, controllers_with_cycles_boosted;

    float max_minutes_away() const override;
    Currency* currency() const override { return _currency; }
    double GetIdleIncomeUncollected() const { return _uncollected; }

    void Load() { SetIdleMaturityUncollected(); }
    void SetIdleMaturityUncollected();
    // Which plants the waiting reward will ripen, and by how much. Those that come later have no part in it.
    void Save();
    void Collect(bool with_boost) override;
    void SetInteractedWith() override { _idle_maturity_in_progress->SetValue(false); }
    // For the moment from which more time away brings nothing.
    void SetupNotification() const;

    static double GetIdleIncomeSecondsAdjusted(double seconds, double span) { return WeightedSeconds(seconds, span); }
    void OutputIncomeSecondsAdjusted(double seconds) const { OutputWeightedSeconds(seconds); }

    void ResetConditional() override;
    void Fields(FieldList& field) override;

private:
    struct Growth {
        Ref<FloraController> flora;
        int generation = 0;
        int cycles = 0;
    };

    float maturity_percent() const;
    float lumen_percent() const;
    double InLumen(double produced) const;
    std::string uncollected_key(const std::string& what) const override {
        return _save_key + "_idle_" + what + "_uncollected";
    }
    std::string cycles_key(const std::string& plant) const { return uncollected_key("cycles") + "_" + plant; }
    float SecondsPaidFor(float minutes) const override;
    double AmountFor(float minutes) const override { return InLumen(ProducedIn(SecondsPaidFor(minutes))); }
    int CyclesWith(bool with_boost, int cycles) const { return int(FactorOf(with_boost) * float(cycles)); }
    double GetAmountProducedAndDoMaturity(float seconds);
    void MatureFlora(bool with_boost);
    void ForgetGrowth();

    std::vector<Growth> _flora_production_cycles;
};

class IdleMaturityManager : public Component {
public:
    IdleMaturity* _idle_maturity = nullptr;
    ExecutionState* _execution_state = nullptr;  // after which all plants stand
    NEEDS(_idle_maturity, _execution_state);

    void Save() { _idle_maturity->Save(); }

protected:
    void Started() override;
};
