// The rested bonus: moonlight that gathers while the player is away. Plants and the compost spend it to give more.
#pragma once

#include "boosts/away_reward.h"
#include "engine/scene/component.h"

class ExecutionState;
class TimeData;

class RestedXP : public AwayReward {
public:
    ConditionCount min_time_before_active;
    float flora_maturity_boost_rate = 1.5f;
    float flora_production_boost_rate = 2;
    float compost_boost_rate = 2;
    Currency* _currency_rested_xp = nullptr;
    GameEvent* _show_rested_xp_panel = nullptr;
    SharedBool* _rested_xp_in_progress = nullptr;  // a bonus waits for the player
    SharedBool* _rested_xp_status = nullptr;       // some is left
    float _max_away_minutes_not_unlocked = 60;     // while it is not enabled

    bool can_collect = false;

    float max_minutes_away() const override;
    float rested_xp_rate() const;
    Currency* currency() const override { return _currency_rested_xp; }
    double value_uncollected() const { return _uncollected; }

    void Load();
    void SetUncollected();
    void Collect(bool with_boost) override;
    void SetInteractedWith() override { _rested_xp_in_progress->SetValue(false); }
    // It also drains by itself, one a second.
    void TimePassed(float seconds);
    void UpdateRestedXPStatus();

    float GetPercentLeft() const;
    std::string GetPercentLeftString() const;
    std::string GetTimeCurrString() const;
    std::string GetTimeMaxString() const;

    static double GetIdleSecondsAdjusted(double seconds_away, double max_seconds_away) {
        return WeightedSeconds(seconds_away, max_seconds_away);
    }
    void OutputIdleSecondsAdjusted(double seconds_away) const { OutputWeightedSeconds(seconds_away); }

    void ResetConditional() override;
    void Fields(FieldList& field) override;

private:
    std::string uncollected_key(const std::string& what) const override {
        return _save_key + "_rested_" + what + "_uncollected";
    }
    float SecondsPaidFor(float minutes) const override;
    double AmountFor(float minutes) const override { return ProducedIn(SecondsPaidFor(minutes)); }
};

// Works the bonus out when the world stands, and lets it drain.
class RestedXPManager : public Component {
public:
    RestedXP* _rested_xp = nullptr;
    ExecutionState* _execution_state = nullptr;
    TimeData* _time_data = nullptr;
    NEEDS(_rested_xp, _execution_state, _time_data);

    void OneSecondPassed() { _rested_xp->TimePassed(1); }

protected:
    void Started() override;
};
