// The conditions that need nothing of the garden: money, channels, time, and two that never change.
#pragma once

#include "economy/watched_condition.h"

class TimeData;
class UserDataPersistentContainer;

class ConditionAlwaysTrue : public Condition {
public:
    bool IsMet(Requirement*, float) const override { return true; }
    int Progress(Requirement*, float) const override { return 0; }
    int Goal(Requirement*, float) const override { return 1; }
    std::string ProgressText(Requirement*, float) const override { return "0/1"; }
};

// Only its owner's own button gets past it.
class ConditionButtonPress : public Condition {
public:
    bool IsMet(Requirement*, float) const override { return false; }
    Callback<> SetupTrigger(Requirement*, float, Callback<>, Callback<>) const override { return {}; }
    int Progress(Requirement*, float) const override { return 0; }
    int Goal(Requirement*, float) const override { return 1; }
    std::string ProgressText(Requirement*, float) const override { return "0/1"; }
};

// --- Money. The count is the amount itself, never an exponent.

class CurrencyCondition : public WatchedCondition {
protected:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
};

// More than the count: just so much is not enough.
class ConditionCurrencyCurrent : public CurrencyCondition {
public:
    bool IsMet(Requirement* requirement, float count) const override;
    int Progress(Requirement* requirement, float count) const override;
};

class ConditionLifetimeEarnings : public CurrencyCondition {
public:
    bool IsMet(Requirement* requirement, float count) const override;
    int Progress(Requirement* requirement, float count) const override;
};

// --- Channels. They are never met: their trigger calls at every raise, until it is ended.

class ChannelCondition : public Condition {
public:
    bool IsMet(Requirement*, float) const override { return false; }
    int Progress(Requirement*, float) const override { return 0; }
    Callback<> SetupTrigger(Requirement* requirement, float count, Callback<> on_triggered, Callback<>) const override {
        return SetupListener(requirement, count, on_triggered);
    }
};

class ConditionGameEvent : public ChannelCondition {
public:
    Callback<> SetupListener(Requirement* requirement, float count, Callback<> on_progress) const override;
};

class ConditionGameEventData : public ChannelCondition {
public:
    Callback<> SetupListener(Requirement* requirement, float count, Callback<> on_progress) const override;
};

class ConditionGameEventString : public ChannelCondition {
public:
    Callback<> SetupListener(Requirement* requirement, float count, Callback<> on_progress) const override;
};

// So many ads were ever watched. Its listener needs the channel that tells of one as the requirement.
class ConditionAdWatchedLifetime : public Condition {
public:
    UserDataPersistentContainer* _user_data_persistent = nullptr;

    int NumAdsWatched() const;

    bool IsMet(Requirement*, float count) const override { return float(NumAdsWatched()) >= count; }
    int Progress(Requirement*, float) const override { return NumAdsWatched(); }
    Callback<> SetupListener(Requirement* requirement, float count, Callback<> on_progress) const override;
    std::string GetDescription(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;
};

// --- Time

// The game's clock has reached the count, in seconds; or, as a limit, not yet.
class ConditionTimeComplete : public WatchedCondition {
public:
    enum class TimeType { Current, Lifetime };
    enum class UpdateEveryEnum { Second, Minute };

    TimeData* _time_data = nullptr;
    TimeType _time_type = TimeType::Current;
    UpdateEveryEnum _update_every = UpdateEveryEnum::Second;
    bool _is_time_limit = false;

    int GetTime() const;

    bool IsMet(Requirement*, float count) const override { return (float(GetTime()) < count) == _is_time_limit; }
    int Progress(Requirement*, float) const override { return GetTime(); }
    std::string GetDescription(Requirement* requirement, float count) const override;
    std::string ProgressText(Requirement* requirement, float count) const override;

    void Fields(FieldList& field) override;

private:
    bool Watch(Requirement* requirement, float count, ConditionWatch& watch) const override;
    bool TriggerReportsProgress() const override { return true; }
    bool FiresAtOnceIfMet() const override { return !_is_time_limit; }
};

// Never met: its trigger calls once, the requirement's seconds after it was set up.
class ConditionTimed : public Condition {
public:
    bool IsMet(Requirement*, float) const override { return false; }
    int Progress(Requirement*, float) const override { return 0; }
    int Goal(Requirement* requirement, float count) const override;
    Callback<> SetupTrigger(Requirement* requirement, float count, Callback<> on_triggered,
                            Callback<> on_progress) const override;
};
