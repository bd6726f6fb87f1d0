// The bank gathers lumen by the minute, whether the game runs or not, until it is full. Each world has its own.
#pragma once

#include <algorithm>
#include <string>

#include "engine/core/date_time.h"
#include "engine/data/asset.h"

class Currency;
class IdleAttribute;
class UserDataWorldContainer;

class IdleIncomeBankManager : public Asset {
public:
    float boost_modifier = 1.5f;  // gems add so many times the amount
    float boost_cost = 100;
    UserDataWorldContainer* _world_container = nullptr;
    std::string _save_string = "idle_income_last_collected";
    IdleAttribute* _max_minutes_to_collect = nullptr;
    Currency *_currency = nullptr, *_boost_currency = nullptr;
    int _min_minutes_to_collect = 1;
    double _earnings_rate_per_minute = 0;

    double Get() const { return _earnings_rate_per_minute; }
    void Load(double earnings_rate_per_minute) { _earnings_rate_per_minute = earnings_rate_per_minute; }
    float EarningsRateAdjusted() const { return std::max(float(_earnings_rate_per_minute), 1.0f); }
    float earnings_rate_per_hour() const { return EarningsRateAdjusted() * 60; }
    float max_minutes() const;

    // It begins to count when it is first asked.
    DateTime LastCollected() const;
    double MinutesSinceLastCollect() const { return (Clock::UtcNow() - LastCollected()).TotalMinutes(); }
    float GetMinutesAway() const { return std::clamp(float(MinutesSinceLastCollect()), 0.0f, max_minutes()); }
    bool AbleToCollect() const { return MinutesSinceLastCollect() > _min_minutes_to_collect; }
    bool IsAtMax() const { return MinutesSinceLastCollect() > double(max_minutes()); }

    float GetCollectValue(bool boosted) const;
    float GetMaxCollectValue() const { return max_minutes() * EarningsRateAdjusted(); }
    bool PurchaseBoost();
    // In the jars, in whole lumen.
    double Room() const;
    // What was paid for may pass the cap. Otherwise the bank keeps what the jars can't hold.
    void Collect(bool boosted);

    void Fields(FieldList& field) override;

private:
    void UpdateLastCollected(double minutes_left);
};
