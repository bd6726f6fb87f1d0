/*
 * Decides when the player is asked for a review and keeps count of the asks in the save. Load
 * restores the counters and, while asks are left, sets a trigger for each condition not yet met. A
 * trigger leads through AskToReview and the quiet moment to AskNow, which counts the ask and
 * raises the prompt's event. A yes comes back through RequestShowReviewPrompt, which records it
 * before the store's flow is requested and launched.
 */
#include "services/notices/reviews.h"

#include "engine/platform/platform.h"
#include "engine/platform/review.h"
#include "framework/event_channels.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "services/notices/quiet_moment.h"
#include "services/play_time.h"

namespace {

constexpr const char *kTimesAsked = "review_times_asked", *kReviewState = "review_state", *kLastAsk = "review_last_ask";

}  // namespace

void ReviewManager::Started() {
    _execution_state->HasCompleted(name(), {this, &ReviewManager::Load});
}

void ReviewManager::Load() {
    const UserDataPersistent& saved = *_user_data_persistent->data;
    const bool was_asked_by_old_tutorial = saved.tutorial_states.Get("review");
    // A save without a counter but with the old tutorial's flag starts at 2, which leaves one ask
    // of the default three.
    _times_asked = saved.ints.Get(kTimesAsked, was_asked_by_old_tutorial ? 2 : 0);
    _review_state = ReviewState(saved.ints.Get(kReviewState));
    // With no ask on record, minus the interval lets the first one pass at once: 0 - (-60) = 60
    // minutes.
    _playtime_minutes_at_last_ask = saved.floats.Get(kLastAsk, -_playtime_minutes_between_asks);
    if (HasAsksLeft())
        SetupTriggers();
}

void ReviewManager::Save() {
    UserDataPersistent& saved = *_user_data_persistent->data;
    saved.ints.Set(kTimesAsked, _times_asked);
    saved.ints.Set(kReviewState, int(_review_state));
    saved.floats.Set(kLastAsk, _playtime_minutes_at_last_ask);
}

void ReviewManager::SetupTriggers() {
    for (const ConditionCount& condition : _review_conditions_list)
        if (!condition.IsMet())
            _review_actions_list.push_back(condition.SetupTrigger({this, &ReviewManager::AskToReview}));
}

void ReviewManager::ClearTriggers() {
    for (const Callback<>& cancel : std::exchange(_review_actions_list, {}))
        cancel();
}

void ReviewManager::AskToReview() {
    _review_interaction->Raise(name(), "try_ask");
    if (MayAsk())
        _quiet_moment->Await({this, &ReviewManager::AskNow});
}

bool ReviewManager::MayAsk() const {
    const float minutes = _playtime->time_played_minutes() - _playtime_minutes_at_last_ask;
    return HasAsksLeft() && minutes >= _playtime_minutes_between_asks;
}

// It counts only now, since he may have left before. Another may have come first.
void ReviewManager::AskNow() {
    // If two asks were queued, the first has just set the last ask to now, so the second finds 0
    // minutes gone and stops here.
    if (!MayAsk())
        return;
    _review_interaction->Raise(name(), "try_ask_succeed");
    ++_times_asked;
    _playtime_minutes_at_last_ask = _playtime->time_played_minutes();
    if (_review_state == ReviewState::Unasked)
        _review_state = ReviewState::Asked;
    Save();
    AskToReviewForce();
}

void ReviewManager::AskToReviewForce() {
    _show_ask_to_review_prompt->Raise(name());
}

void ReviewManager::SetReviewStateTo(ReviewState state) {
    _review_state = state;
    Save();
}

void ReviewManager::RequestShowReviewPrompt() {
    _review_interaction->Raise(name(), "request_review");
    ShowReviewPrompt();
}

// He has agreed, whatever the store makes of it.
void ReviewManager::ShowReviewPrompt() {
    SetReviewStateToAskedAccepted();
    RequestReviewObject();
}

void ReviewManager::RequestReviewObject() {
    platform.review->RequestFlow({this, &ReviewManager::ShowStoreReviewPrompt});
}

void ReviewManager::ShowStoreReviewPrompt(const MaybeError& request_error) {
    if (!request_error)
        platform.review->LaunchFlow({});
}
