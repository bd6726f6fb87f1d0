// What the rewards for time away have in common: each is worked out once when a world has loaded, and waits until the
// player collects it, plainly or multiplied for gems. One that he leaves lying, or has no room for, is added to the
// next.
#pragma once

#include <string>

#include "economy/condition.h"
#include "engine/core/curves.h"
#include "framework/shared_values.h"

class BuildingTypeIdleIncome;
class NPCControllers;
class SharedFloraControllers;
class TalentData;
class UserDataWorldContainer;

class AwayReward : public StateDataAsset {
public:
    // As it was when the reward was worked out: the next save stamps the world as played.
    struct Absence {
        DateTime left, returned;
        float minutes = 0;  // that count
        // Of a reward that was left lying. It was limited by an absence of its own.
        float minutes_kept = 0, seconds_kept = 0;
        double amount_kept = 0;
    };

    ConditionCount condition_is_enabled;
    double max_tier_seconds_away = 86400;
    float boost_modifier = 2;
    float boost_cost = 200;
    float boost_capacity_requirement = 0.1f;  // of the cap: for less, no boost is offered
    KeyedCurve chance_to_show_boost_curve;    // from no time away to the minutes below
    float _boost_capacity_cap_minutes = 480;
    float _min_minutes_away = 5;
    std::string _save_key;
    std::string _save_string = "idle_income_last_collected";
    Currency* _boost_currency = nullptr;
    BuildingTypeIdleIncome* _bt_idle_income = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    SharedFloraControllers* _shared_flora_controllers = nullptr;
    TalentData* _lumen_talent_data = nullptr;  // may be none
    NPCControllers* _active_npcs = nullptr;

    bool collected = false, boosted = false;
    float saved_minutes_away = 0;      // that count
    float saved_seconds_away_adj = 0;  // for which the plants are paid
    Action<bool> OnCollected;          // with whether it was boosted

    virtual float max_minutes_away() const = 0;
    virtual Currency* currency() const = 0;
    Currency* boost_currency() const { return _boost_currency; }

    const Absence& absence() const { return _absence; }
    TimeSpan time_away() const;
    // When the world was last played; now, for a new one.
    DateTime LastCollected() const;
    double SecondsSinceLastCollect() const { return (Clock::UtcNow() - LastCollected()).TotalSeconds(); }
    double MinutesSinceLastCollect() const { return SecondsSinceLastCollect() / 60; }
    float GetMinutesAway() const { return std::min(float(MinutesSinceLastCollect()), max_minutes_away()); }

    double GetCollectValue(bool with_boost) const { return _uncollected * double(FactorOf(with_boost)); }
    double GetMaxCollectValue() const;
    // What a plain collection would pay now: no more than there is room for.
    double GetValueThatFits() const;
    // For all of it, or for a hundredth of the cap. With less, a plain collection leaves the amount lying.
    bool HasRoom() const;
    float GetBoostModifier() const;
    // By chance.
    bool ShouldShowBoost() const;
    bool PurchaseBoost();
    virtual void Collect(bool with_boost) = 0;
    // The player has made up his mind, or found that he lacks the gems.
    virtual void SetInteractedWith() = 0;
    void RestNPCs(bool with_boost);
    // At once, when it has been collected already.
    void AddCollectedListener(const Callback<bool>& callback);

    void ResetUnconditional() override { OnCollected.Clear(); }
    void ResetConditional() override;
    void Fields(FieldList& field) override;

protected:
    // Under which the saves keep its "minutes", "seconds" and "amount" until it is collected.
    virtual std::string uncollected_key(const std::string& what) const = 0;
    virtual float SecondsPaidFor(float minutes) const = 0;
    virtual double AmountFor(float minutes) const = 0;
    // Gives all the minutes that count.
    float MeasureAbsence();
    double ProducedIn(float seconds) const;
    // It grows to twice what the longest absence would bring, but never shrinks.
    double AddToKept(double amount) const;
    // Or forgets it, when there is nothing.
    void KeepUncollected(float minutes, float seconds);
    // Each further tenth of the span counts for less.
    static double WeightedSeconds(double seconds, double span);
    void OutputWeightedSeconds(double seconds) const;
    float FactorOf(bool with_boost) const { return with_boost ? boost_modifier : 1; }
    // What was paid for may pass the cap.
    void Pay(bool with_boost);
    // The time away is used up, even if the amount still waits.
    void FinishCollecting(bool with_boost);

    Absence _absence;
    double _uncollected = 0;
};
