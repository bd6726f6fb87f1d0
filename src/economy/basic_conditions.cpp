/*
 * Answers for money, channels, watched ads and time whether a condition is met, how far it has
 * come and what should wake its listener. Methods that need a certain kind of requirement cast to
 * it, and fall back to false, 0 or an empty callback when it is another. Conditions based on
 * WatchedCondition only pick the signal to hear, while the others build their own listener or
 * trigger.
 */
#include "economy/basic_conditions.h"

#include "economy/currency.h"
#include "engine/core/rounding.h"
#include "framework/game_events_manager.h"
#include "framework/number_display.h"
#include "framework/routines.h"
#include "persistence/game_clock.h"

using namespace DisplayNumberConverter;
using namespace GameEventListenerExtensions;

namespace {

// Shared by the plain channel and the ad condition. A null requirement, or one that isn't a
// RequirementGameEvent, gives an empty callback and sets up no listener.
Callback<> HearPlainChannel(Requirement* requirement, Callback<> on_raised) {
    auto* channel = dynamic_cast<RequirementGameEvent*>(requirement);
    return channel ? SetupGameEventListener(channel->game_event, on_raised) : Callback<>();
}

}  // namespace

// One signal serves both the current amount and the lifetime earnings. False means that there was
// no currency or that the watch refused it.
bool CurrencyCondition::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    Currency* currency = CurrencyOf(requirement);
    return currency && watch.Hear(currency->on_currency_changed);
}

bool ConditionCurrencyCurrent::IsMet(Requirement* requirement, float count) const {
    Currency* currency = CurrencyOf(requirement);
    return currency && currency->Value > double(count);
}

int ConditionCurrencyCurrent::Progress(Requirement* requirement, float) const {
    Currency* currency = CurrencyOf(requirement);
    // Only the progress goes through ToInt; IsMet compares the amount itself, so the two can
    // differ by a fraction.
    return currency ? ToInt(currency->Value) : 0;
}

bool ConditionLifetimeEarnings::IsMet(Requirement* requirement, float count) const {
    Currency* currency = CurrencyOf(requirement);
    // Unlike the current amount, the exact count is enough here: 100 earned meets a count of 100.
    return currency && currency->Value_lifetime >= double(count);
}

int ConditionLifetimeEarnings::Progress(Requirement* requirement, float) const {
    Currency* currency = CurrencyOf(requirement);
    return currency ? ToInt(currency->Value_lifetime) : 0;
}

Callback<> ConditionGameEvent::SetupListener(Requirement* requirement, float, Callback<> on_progress) const {
    return HearPlainChannel(requirement, on_progress);
}

Callback<> ConditionGameEventData::SetupListener(Requirement* requirement, float, Callback<> on_progress) const {
    auto* channel = dynamic_cast<RequirementGameEventData*>(requirement);
    return channel ? SetupGameEventDataListener(channel->game_event_data, on_progress) : Callback<>();
}

Callback<> ConditionGameEventString::SetupListener(Requirement* requirement, float, Callback<> on_progress) const {
    auto* channel = dynamic_cast<RequirementGameEventString*>(requirement);
    return channel ? SetupGameEventStringListener(channel->game_event_string, on_progress, requirement) : Callback<>();
}

int ConditionAdWatchedLifetime::NumAdsWatched() const {
    return _user_data_persistent->data->ints.Get("ad_watched_count");
}

Callback<> ConditionAdWatchedLifetime::SetupListener(Requirement* requirement, float, Callback<> on_progress) const {
    return HearPlainChannel(requirement, on_progress);
}

std::string ConditionAdWatchedLifetime::GetDescription(Requirement*, float count) const {
    return Format("{0} {1}", action_text(), count);
}

std::string ConditionAdWatchedLifetime::ProgressText(Requirement* requirement, float count) const {
    // The number watched isn't capped: 7 ads against a goal of 5 end the text with (7 / 5).
    return Format("{0} ({1} / {2})", action_text(), NumAdsWatched(), Goal(requirement, count));
}

void ConditionAdWatchedLifetime::Fields(FieldList& field) {
    Condition::Fields(field);
    field("_user_data_persistent", _user_data_persistent);
}

int ConditionTimeComplete::GetTime() const {
    return ToInt(_time_type == TimeType::Current ? _time_data->GetTimeInSeconds()
                                                 : _time_data->GetTimeInSecondsLifetime());
}

bool ConditionTimeComplete::Watch(Requirement*, float, ConditionWatch& watch) const {
    // This decides only how often listeners are woken. IsMet reads the clock whenever it is asked,
    // so with Minute a time that is reached between two ticks is reported at the next one.
    return watch.Hear(_update_every == UpdateEveryEnum::Second ? _time_data->OnTimeChanged1s
                                                               : _time_data->OnTimeChanged1m);
}

std::string ConditionTimeComplete::GetDescription(Requirement* requirement, float count) const {
    return ConvertTime(TimeSpan::FromSeconds(Goal(requirement, count))) + " " + action_text();
}

std::string ConditionTimeComplete::ProgressText(Requirement* requirement, float count) const {
    const int goal = Goal(requirement, count);
    // The format is chosen from the goal and used for both times, so that they look alike. The
    // elapsed time stops at the goal: 75 seconds against 60 are shown as 60 of 60.
    const std::string format = GetTimeFormatString(TimeSpan::FromSeconds(goal));
    const auto shown = [&](int seconds) { return ConvertTimeWithFormat(TimeSpan::FromSeconds(seconds), format); };
    return shown(std::min(GetTime(), goal)) + " / " + shown(goal) + " " + action_text();
}

void ConditionTimeComplete::Fields(FieldList& field) {
    Condition::Fields(field);
    field("_time_data", _time_data);
    field("_time_type", _time_type);
    field("_update_every", _update_every);
    field("_is_time_limit", _is_time_limit);
}

int ConditionTimed::Goal(Requirement* requirement, float) const {
    auto* delay = dynamic_cast<RequirementSeconds*>(requirement);
    // The delay lies in the requirement, so the count is ignored; another kind of requirement
    // gives a goal of 0.
    return delay ? ToInt(delay->seconds) : 0;
}

// Borrows a pooled object to carry the delay and returns the callback that gives it back. Nothing
// here returns the object when the delay runs out, so the caller must run that callback after the
// trigger as well as to cancel it.
Callback<> ConditionTimed::SetupTrigger(Requirement* requirement, float, Callback<> on_triggered, Callback<>) const {
    auto* delay = dynamic_cast<RequirementSeconds*>(requirement);
    if (!delay)
        return {};
    Ref<SceneObject> host = GameEventsManager::instance->GetListener();
    host->SetName(Format("GameEventListener_{0}", delay->seconds));
    // The host must be awake before the routine starts on it, since sleep ends its routines.
    host->SetActive(true);
    RoutineHelpers::DoAfterDelay(host->Get<PooledObjectController>(), delay->seconds, on_triggered);
    // Back in the pool it sleeps, which ends the routine. After that it may be another's.
    return [host]() mutable {
        // The exchange empties the captured host at the first call, so calling again does nothing
        // and can't release an object that the pool has since lent to another.
        if (SceneObject* own = std::exchange(host, nullptr))
            RemoveGameEventListener(own);
    };
}

// One line for each condition that is used by itself; the shared bases CurrencyCondition and
// ChannelCondition have none.
ASSET_CLASS(ConditionAlwaysTrue);
ASSET_CLASS(ConditionButtonPress);
ASSET_CLASS(ConditionCurrencyCurrent);
ASSET_CLASS(ConditionLifetimeEarnings);
ASSET_CLASS(ConditionGameEvent);
ASSET_CLASS(ConditionGameEventData);
ASSET_CLASS(ConditionGameEventString);
ASSET_CLASS(ConditionAdWatchedLifetime);
ASSET_CLASS(ConditionTimeComplete);
ASSET_CLASS(ConditionTimed);
