// A reward for time away that needs no plants: it notes each minute how fast the player earns, and pays a share of that
// rate for the minutes that he was gone. No world uses it.
#pragma once

#include <string>
#include <vector>

#include "engine/core/date_time.h"
#include "engine/data/asset.h"
#include "engine/scene/routine.h"

class BuildingTypeIdleIncome;
class Currency;
class GameEvent;
class Notifications;
class UserDataWorldContainer;

class IdleIncome : public Asset {
public:
    float boost_modifier = 2;
    float boost_cost = 100;
    float _min_minutes_away = 5;
    float _update_every_x_seconds = 60;
    int _num_rates_to_average = 10;  // with fewer there is no reward
    std::string _save_key;
    std::string _save_string = "idle_income_last_collected";
    bool _ignore_zeros = true;
    Currency *_currency = nullptr, *_boost_currency = nullptr;
    BuildingTypeIdleIncome* _bt_idle_income = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    GameEvent* _show_idle_income_panel = nullptr;
    Notifications* _notifications = nullptr;

    bool can_collect_idle = false;

    struct Sample {
        DateTime time;
        double income = 0;  // since the load
    };

    Currency* currency() const { return _currency; }
    float max_minutes_away() const;
    float idle_income_percent() const;  // as a share of 1
    double earnings_rate_per_hour() const { return GetAverageIncomeRate() * 3600; }

    // The host runs the sampling.
    void Load(Component& host);
    void Save();
    // For the moment from which more time away brings nothing.
    void SetupNotification() const;

    void Add(double value) { _total_income += value; }
    void StartLogging(Component& host);
    void StopLogging(Component&) { _logging.Stop(); }

    // Rates are by the second, the oldest first.
    const std::vector<double>& GetCurrRates() const { return _rates; }
    double GetAverageIncomeRate() const;
    double GetLastRate() const;
    static double GetRateDifference(const Sample& first, const Sample& second);

    double MinutesSinceLastCollect() const;
    float GetMinutesAway() const { return std::min(float(MinutesSinceLastCollect()), max_minutes_away()); }
    bool IsAtMax() const { return MinutesSinceLastCollect() > double(max_minutes_away()); }

    double GetIdleIncomeUncollected() const { return _idle_income_uncollected; }
    double GetCollectValue(bool boosted) const {
        return _idle_income_uncollected * double(boosted ? boost_modifier : 1);
    }
    double GetMaxCollectValue() const { return 1; }
    bool PurchaseBoost();
    // What was paid for may pass the cap.
    void Collect(bool boosted);

    void Fields(FieldList& field) override;

private:
    void SetIdleIncomeUncollected();
    void TakeSample();

    double _total_income = 0;
    std::vector<double> _rates;
    std::vector<Sample> _income_at_time;  // the last two
    double _idle_income_uncollected = 0;
    Routine _logging;
};
