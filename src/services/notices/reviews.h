// Asks the player for a review in the store: when he has achieved something, seldom, and never again once he has
// agreed.
#pragma once

#include <vector>

#include "economy/condition.h"
#include "engine/platform/service.h"
#include "engine/scene/component.h"

class ExecutionState;
class GameEvent;
class GameEventString;
class Playtime;
class QuietMoment;
class UserDataPersistentContainer;

enum class ReviewState { Unasked, Asked, Asked_Accepted, Asked_Refused };  // saves hold the numbers

class ReviewManager : public Component {
public:
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    Playtime* _playtime = nullptr;
    GameEvent* _show_ask_to_review_prompt = nullptr;
    GameEventString* _review_interaction = nullptr;
    std::vector<ConditionCount> _review_conditions_list;  // each leads to one attempt, at the moment when it is met
    int _max_asks = 3;
    float _playtime_minutes_between_asks = 60;
    ExecutionState* _execution_state = nullptr;
    Ref<QuietMoment> _quiet_moment;
    NEEDS(_user_data_persistent, _playtime, _show_ask_to_review_prompt, _review_interaction, _execution_state,
          _quiet_moment);

    void AskToReview();
    // At once, whatever he has been asked before, and without counting.
    void AskToReviewForce();

    // The player's answers.
    void RequestShowReviewPrompt();
    void SetReviewStateToAskedAccepted() { SetReviewStateTo(ReviewState::Asked_Accepted); }
    void SetReviewStateToAskRefused() { SetReviewStateTo(ReviewState::Asked_Refused); }
    void SetReviewStateTo(ReviewState state);

protected:
    void Started() override;
    void Destroyed() override { ClearTriggers(); }

private:
    void Load();
    void Save();
    void SetupTriggers();
    void ClearTriggers();
    bool HasAsksLeft() const { return _times_asked < _max_asks && _review_state != ReviewState::Asked_Accepted; }
    bool MayAsk() const;
    void AskNow();
    void ShowReviewPrompt();
    void RequestReviewObject();
    void ShowStoreReviewPrompt(const MaybeError& request_error);

    int _times_asked = 0;
    ReviewState _review_state = ReviewState::Unasked;
    float _playtime_minutes_at_last_ask = 0;
    std::vector<Callback<>> _review_actions_list;  // what cancels the triggers
};
