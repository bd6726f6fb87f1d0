#include "quests/actions/timed_actions.h"

#include <charconv>
#include <cmath>

#include "engine/core/rounding.h"
#include "framework/loggers.h"
#include "framework/number_display.h"
#include "framework/routines.h"
#include "persistence/game_clock.h"
#include "quests/actions/listed_actions.h"

using DisplayNumberConverter::ConvertTime;

namespace {

constexpr float kLongWait = 3600;  // seconds; it is looked at only twice a minute

}  // namespace

// --- A wait

void SecondsQuestAction::InitializeQuestStepAction(const Assignment& assignment) {
    QuestAction::InitializeQuestStepAction(assignment);
    if (!IsFinished())
        _countdown_routine =
            RoutineHelpers::DoEvery(this, _seconds_required < kLongWait ? 1 : 30, [this] { HandleTimePassed(); });
}

void SecondsQuestAction::SetupRequirements(const std::vector<RequirementCount>& requirements) {
    _seconds_required = 0;
    for (const RequirementCount& entry : requirements) {
        if (auto* unit = dynamic_cast<RequirementSeconds*>(entry.requirement))
            _seconds_required = unit->seconds * entry.count;
        else
            WarnOfRequirement(entry, ClassName<RequirementSeconds>(), true);
    }
    if (_seconds_required == 0)
        _logger->LogWarning(name() + " Wait seconds is 0... issue here...", this);
}

void SecondsQuestAction::SetQuestStepActionState(const std::string& state) {
    if (!DateTime::Parse(state, _start_time)) {
        ResetData();
        WarnOfUnreadableState();
        GiveUpOnSavedState();
    }
    ForgetTheFuture();
    UpdateState();
}

void SecondsQuestAction::HandleTimePassed() {
    ForgetTheFuture();
    UpdateStateAndCheck();
}

// After the clock was set back, the wait would not begin until it had caught up again.
void SecondsQuestAction::ForgetTheFuture() {
    _start_time = std::min(_start_time, Clock::UtcNow());
}

void SecondsQuestAction::CheckIfStepIsFinished() {
    if (!IsFinished())
        return;
    _countdown_routine.Stop();
    FinishQuestStepAction();
}

void SecondsQuestAction::SetActionAsCompleted() {
    if (IsFinished())
        return;
    _start_time = Clock::UtcNow().AddSeconds(-1.25 * _seconds_required);
    UpdateState();
}

TimeSpan SecondsQuestAction::TimeWaited() const {
    return std::max(TimeSpan(), std::min(time_elapsed(), max_time_span()));
}

ProgressAndGoal SecondsQuestAction::GetProgressAndGoal() const {
    if (IsFinished())
        return {100, 100};
    return {ToInt(RoundHalfEven(float(TimeWaited().TotalSeconds() / _seconds_required * 100))), 100};
}

std::string SecondsQuestAction::GetStatus() const {
    return Format("{0} {1} / {2}", action_text(), ConvertTime(TimeWaited()), ConvertTime(max_time_span()));
}

// --- A limit

void RSSTimeLimitQuestAction::SetupRequirements(const std::vector<RequirementCount>& requirements) {
    _seconds_required = _seconds_passed = 0;
    for (const RequirementCount& entry : requirements) {
        if (dynamic_cast<RequirementSeconds*>(entry.requirement))
            _seconds_required = entry.count;
        else
            WarnOfRequirement(entry, ClassName<RequirementSeconds>(), false);
    }
    SubscribeToTime();
}

void RSSTimeLimitQuestAction::SubscribeToTime() {
    _time_data->OnTimeChanged1s.AddOnce(this, &RSSTimeLimitQuestAction::UpdateTimePassed);
}

void RSSTimeLimitQuestAction::UnsubscribeFromTime() {
    _time_data->OnTimeChanged1s.Remove(this, &RSSTimeLimitQuestAction::UpdateTimePassed);
}

void RSSTimeLimitQuestAction::SetQuestStepActionState(const std::string& state) {
    float saved = 0;
    if (std::from_chars(state.data(), state.data() + state.size(), saved).ec == std::errc() && std::isfinite(saved))
        _seconds_passed = saved;
    UpdateState();
}

void RSSTimeLimitQuestAction::UpdateTimePassed() {
    if (!is_live())
        return;
    _seconds_passed = _time_data->GetTimeInSeconds();
    CheckIfStepIsFinished();
    if (_seconds_passed >= _seconds_required) {
        UnsubscribeFromTime();
        FailQuestStepAction();
    }
}

void RSSTimeLimitQuestAction::CheckIfStepIsFinished() {
    UpdateState();
    if (_seconds_passed < _seconds_required)
        FinishQuestStepAction();
}

void RSSTimeLimitQuestAction::SetActionAsCompleted() {
    _seconds_passed = _seconds_required + 0.01f;
    UpdateState();
}

ProgressAndGoal RSSTimeLimitQuestAction::GetProgressAndGoal() const {
    return {PercentOfGoal(_seconds_passed, _seconds_required), 100};
}

const Sprite* RSSTimeLimitQuestAction::GetIcon() const {
    return _time_data->icon;
}

std::string RSSTimeLimitQuestAction::GetTimeText(double seconds) {
    return ConvertTime(TimeSpan::FromSeconds(Truncate(seconds)));
}

std::string RSSTimeLimitQuestAction::GetStatus() const {
    return GetTimeText(std::max(_seconds_required - _seconds_passed, 0.0)) + " " + action_text();
}

std::string RSSTimeLimitQuestAction::GetState() const {
    return Format("{0}", _seconds_passed);
}
